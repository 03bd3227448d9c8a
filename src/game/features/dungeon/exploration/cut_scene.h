// Cut scenes: chains of steps that take the squad and the camera over for a while.
//
// A step that is done at once is noticed in the next frame, so every step lasts a frame at least.
#pragma once

#include <memory>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "framework/core/brim_object.h"

class DungeonMediator;
class BaseCutScene;

/// A move that is given to the squad as a whole, or to one of its beasts.
struct CutSceneParameter {
  int32_t i_beast = -1;  // below 1: the whole squad
  int32_t i_dungeon_skill = -1;
  bool canCancel = false;  // by the player's next order
  engine::Vector3 targetPos{0};
  /// True once a unit has stopped, false when another order came first.
  Delegate<void(bool)> OnComplete;
};

class CutSceneBaseNode : public BrimObject {
 public:
  explicit CutSceneBaseNode(BaseCutScene& cutScene) : _cutScene(cutScene) {}

  virtual void Start() = 0;
  virtual void End() {}
  virtual bool IsEnd() const { return _isEnd; }
  virtual void Update() {}
  virtual void Init() {}

 protected:
  DungeonMediator& Mediator() const;

  bool _isEnd = false;
  BaseCutScene& _cutScene;  // owns the node
};

class BaseCutScene : public BrimObject {
 public:
  explicit BaseCutScene(DungeonMediator& mediator) : _mediator(mediator) {}

  int32_t CellIndex = 0;
  int32_t RoomIndex = 0;

  DungeonMediator& dungeonMediator() const { return _mediator; }
  bool IsEnd() const { return _isEnd; }
  bool CanUse() const { return true; }

  virtual void Start();
  virtual void Update();
  virtual void End() { _isEnd = true; }
  void Release() override;

  template <class Node>
  Node& AddNode() {
    const auto node = std::make_shared<Node>(*this);
    node->Init();
    _allNodes.push_back(node);
    return *node;
  }

 private:
  DungeonMediator& _mediator;
  bool _isEnd = false;
  std::vector<std::shared_ptr<CutSceneBaseNode>> _allNodes;
  int32_t _currentNode = -1;
};
