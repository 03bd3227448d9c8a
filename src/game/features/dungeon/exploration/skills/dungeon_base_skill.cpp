// Runs the steps of a skill.
#include "game/features/dungeon/exploration/skills/dungeon_base_skill.h"

#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon/exploration/skills/dungeon_skill_manager.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

DungeonMediator& DungeonSkillBaseNode::Mediator() const {
  return _skill.Mediator();
}

std::shared_ptr<DungeonSkillBaseNode> DungeonBaseSkill::CurrentNode() const {
  const bool isRunning = _currentNode >= 0 && _currentNode < std::ssize(_allSkillNodes);
  return isRunning ? _allSkillNodes[static_cast<size_t>(_currentNode)] : nullptr;
}

void DungeonBaseSkill::Start() {
  _isEnd = false;
  _currentNode = 0;
  if (const auto node = CurrentNode()) {
    node->Start();
  }
}

void DungeonBaseSkill::Update() {
  const auto node = CurrentNode();
  if (!node) {
    return;
  }
  node->Update();
  if (!node->IsEnd()) {
    return;
  }
  node->End();
  ++_currentNode;
  if (const auto next = CurrentNode()) {
    next->Start();
  } else {
    End();
  }
}

void DungeonBaseSkill::Cancel() {
  if (const auto node = CurrentNode()) {
    node->End();
  }
  _mediator.DungeonSkillManager().OnSkillCancel();
}

void DungeonBaseSkill::BackToLastNode() {
  const auto node = CurrentNode();
  if (node && _currentNode > 0) {
    node->End();
    --_currentNode;
    CurrentNode()->Start();
  }
}

void DungeonBaseSkill::Release() {
  for (const auto& node : _allSkillNodes) node->Release();
  _allSkillNodes.clear();
}

std::vector<DungeonRoom*> DungeonBaseSkill::GetAroundConnectivityRooms() const {
  const DungeonGrid& grid = _mediator.DungeonGrid();
  const DungeonCruiseController& squad = _mediator.DungeonCruiseController();
  const DungeonCruiseUnit* unit = squad.GetUnit(_iBeast);
  // An item is used where the squad's leader is.
  const int32_t room = grid.GetCell(unit ? unit->Position() : squad.CurrentPosition()).RoomIndex();
  return grid.GetRoom(room) ? grid.GetAroundConnectivityRoom(room) : std::vector<DungeonRoom*>();
}
