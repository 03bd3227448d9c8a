// Cut scenes: chains of steps that take the squad and the camera over for a while.
#pragma once

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "game/features/dungeon/exploration/step_chain.h"

class BaseCutScene;

/// A move that is given to the squad as a whole, or to one of its beasts.
struct CutSceneParameter {
  int32_t i_beast = -1;  // below 1: the whole squad
  int32_t i_dungeon_skill = -1;
  bool canCancel = false;  // by the player's next order
  engine::Vector3 targetPos{0};
  /// True once the squad's leader or that beast has stopped, false when another order came first.
  Delegate<void(bool)> OnComplete;
};

class CutSceneBaseNode : public ChainStep {
 public:
  explicit CutSceneBaseNode(BaseCutScene& cutScene) : _cutScene(cutScene) {}

 protected:
  DungeonMediator& Mediator() const;

  BaseCutScene& _cutScene;  // owns the node
};

class BaseCutScene : public StepChain {
 public:
  using StepChain::StepChain;

  template <class Node>
  Node& AddNode() {
    return Add<Node>(*this);
  }
};

inline DungeonMediator& CutSceneBaseNode::Mediator() const {
  return _cutScene.Mediator();
}
