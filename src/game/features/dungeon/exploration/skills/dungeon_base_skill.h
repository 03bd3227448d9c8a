// DungeonBaseSkill: an exploration skill of a beast or an item, as a chain of steps that find its target, ask the server
// and show what happens.
//
// A skill is made once for a visit of the dungeon, and started again for each use. A step that is done at once is
// noticed in the next frame.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "framework/core/brim_object.h"

class DungeonBaseSkill;
class DungeonMediator;
class DungeonRoom;
class DungeonSkillConfigCell;

class DungeonSkillBaseNode : public BrimObject {
 public:
  explicit DungeonSkillBaseNode(DungeonBaseSkill& skill) : _skill(skill) {}

  virtual void Start() = 0;
  /// Also when the skill is cancelled during the step.
  virtual void End() {}
  virtual bool IsEnd() const { return _isEnd; }
  virtual void Update() {}
  virtual void Init() {}

 protected:
  DungeonMediator& Mediator() const;

  bool _isEnd = false;
  DungeonBaseSkill& _skill;  // owns the node
};

class DungeonBaseSkill : public BrimObject {
 public:
  DungeonBaseSkill(const DungeonSkillConfigCell& config, DungeonMediator& mediator)
      : _config(config), _mediator(mediator) {}

  int32_t CellIndex = 0;  // what the player has chosen
  int32_t RoomIndex = 0;
  int32_t ItemID = -1;  // the item that is used up; -1 for a beast's skill

  const DungeonSkillConfigCell& Config() const { return _config; }
  DungeonMediator& Mediator() const { return _mediator; }
  int32_t BeastID() const { return _iBeast; }
  void SetBeast(int32_t beastId) { _iBeast = beastId; }
  /// Where the beast strikes; none for what needs no place.
  std::optional<engine::Vector3> TargetPosition() const { return _targetPos; }
  void SetTargetPosition(engine::Vector3 position) { _targetPos = position; }
  bool IsEnd() const { return _isEnd; }
  bool CanUse() const { return true; }

  virtual void Start();
  virtual void Update();
  virtual void End() { _isEnd = true; }
  /// Ends the running step, and lets the next skill begin.
  void Cancel();
  void BackToLastNode();
  void Release() override;

  /// The rooms behind the doors of the one in which the beast is.
  std::vector<DungeonRoom*> GetAroundConnectivityRooms() const;

  template <class Node>
  Node& AddNode() {
    const auto node = std::make_shared<Node>(*this);
    node->Init();
    _allSkillNodes.push_back(node);
    return *node;
  }

 private:
  std::shared_ptr<DungeonSkillBaseNode> CurrentNode() const;

  const DungeonSkillConfigCell& _config;
  DungeonMediator& _mediator;
  bool _isEnd = false;
  int32_t _iBeast = 0;
  std::optional<engine::Vector3> _targetPos;
  std::vector<std::shared_ptr<DungeonSkillBaseNode>> _allSkillNodes;
  int32_t _currentNode = -1;
};
