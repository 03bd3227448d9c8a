// StepChain: what cut scenes and exploration skills have in common: steps that are done one after the other.
//
// A step that is done at once is noticed in the next frame, so every step lasts a frame at least.
#pragma once

#include <memory>
#include <vector>

#include "framework/core/brim_object.h"

class DungeonMediator;

class ChainStep : public BrimObject {
 public:
  virtual void Start() = 0;
  /// Also when the chain is cancelled during the step.
  virtual void End() {}
  virtual bool IsEnd() const { return _isEnd; }
  virtual void Update() {}
  virtual void Init() {}

 protected:
  bool _isEnd = false;
};

class StepChain : public BrimObject {
 public:
  explicit StepChain(DungeonMediator& mediator) : _mediator(mediator) {}

  // What it is about.
  int32_t CellIndex = 0;
  int32_t RoomIndex = 0;

  DungeonMediator& Mediator() const { return _mediator; }
  bool IsEnd() const { return _isEnd; }
  bool CanUse() const { return true; }

  virtual void Start();
  virtual void Update();
  virtual void End() { _isEnd = true; }
  void Release() override;

 protected:
  /// A step is made with the chain that it belongs to.
  template <class Node, class Chain>
  Node& Add(Chain& chain) {
    const auto node = std::make_shared<Node>(chain);
    node->Init();
    _allNodes.push_back(node);
    return *node;
  }
  std::shared_ptr<ChainStep> CurrentNode() const;

  int32_t _currentNode = -1;

 private:
  DungeonMediator& _mediator;
  bool _isEnd = false;
  std::vector<std::shared_ptr<ChainStep>> _allNodes;
};
