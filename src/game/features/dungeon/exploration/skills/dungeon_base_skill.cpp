// What a skill can do beside going through its steps.
#include "game/features/dungeon/exploration/skills/dungeon_base_skill.h"

#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

// Lets a skill stop, step back and look around from where its beast stands. Nodes reach the
// mediator through the skill that owns them. Cancel ends the running node before it tells the
// manager, which then forgets the skill.
DungeonMediator& DungeonSkillBaseNode::Mediator() const {
  return _skill.Mediator();
}

void DungeonBaseSkill::Cancel() {
  if (const auto node = CurrentNode()) {
    node->End();
  }
  Mediator().DungeonSkillManager().OnSkillCancel();
}

void DungeonBaseSkill::BackToLastNode() {
  const auto node = CurrentNode();
  // The first step has none before it, so nothing happens there. From step 2, that step is ended
  // before step 1 starts again.
  if (node && _currentNode > 0) {
    node->End();
    --_currentNode;
    CurrentNode()->Start();
  }
}

std::vector<DungeonRoom*> DungeonBaseSkill::GetAroundConnectivityRooms() const {
  const DungeonGrid& grid = Mediator().DungeonGrid();
  const DungeonCruiseController& squad = Mediator().DungeonCruiseController();
  const DungeonCruiseUnit* unit = squad.GetUnit(_iBeast);
  // An item is used where the squad's leader is.
  const int32_t room = grid.GetCell(unit ? unit->Position() : squad.CurrentPosition()).RoomIndex();
  // An unknown room gives an empty list.
  return grid.GetRoom(room) ? grid.GetAroundConnectivityRoom(room) : std::vector<DungeonRoom*>();
}
