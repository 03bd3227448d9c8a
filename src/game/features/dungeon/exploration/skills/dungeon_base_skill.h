// DungeonBaseSkill: an exploration skill of a beast or an item, as a chain of steps that find its target, ask
// the server and show what happens.
//
// A skill is made once for a visit of the dungeon, and started again for each use. A step that is done at
// once is noticed in the next frame.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "game/features/dungeon/exploration/step_chain.h"

class DungeonBaseSkill;
class DungeonRoom;
class DungeonSkillConfigCell;

class DungeonSkillBaseNode : public ChainStep {
 public:
  explicit DungeonSkillBaseNode(DungeonBaseSkill& skill) : _skill(skill) {}

 protected:
  DungeonMediator& Mediator() const;

  DungeonBaseSkill& _skill;  // owns the node
};

class DungeonBaseSkill : public StepChain {
 public:
  DungeonBaseSkill(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : StepChain(mediator), _config(config) {}

  int32_t ItemID = -1;  // the item that is used up; -1 for a beast's skill

  const DungeonSkillConfigCell& Config() const { return _config; }
  int32_t BeastID() const { return _iBeast; }
  void SetBeast(int32_t beastId) { _iBeast = beastId; }
  /// Where the beast strikes; none for what needs no place.
  std::optional<engine::Vector3> TargetPosition() const { return _targetPos; }
  void SetTargetPosition(engine::Vector3 position) { _targetPos = position; }

  /// Ends the running step, and lets the next skill begin.
  void Cancel();
  void BackToLastNode();

  /// The rooms behind the doors of the one in which the beast is.
  std::vector<DungeonRoom*> GetAroundConnectivityRooms() const;

  template <class Node>
  Node& AddNode() {
    return Add<Node>(*this);
  }

 private:
  const DungeonSkillConfigCell& _config;
  int32_t _iBeast = 0;
  std::optional<engine::Vector3> _targetPos;
};
