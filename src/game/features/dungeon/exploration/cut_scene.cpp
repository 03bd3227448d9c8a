// Goes from one step of a cut scene to the next.
#include "game/features/dungeon/exploration/cut_scene.h"

DungeonMediator& CutSceneBaseNode::Mediator() const {
  return _cutScene.dungeonMediator();
}

void BaseCutScene::Start() {
  _isEnd = false;
  _currentNode = 0;
  if (!_allNodes.empty()) {
    _allNodes.front()->Start();
  }
}

// Ends at most one step a call, and starts the next in that same call, so a step begun here gets
// its first Update on the following tick. After the last step `_currentNode` equals the count, and
// further calls do nothing until Start.
void BaseCutScene::Update() {
  if (_currentNode < 0 || _currentNode >= std::ssize(_allNodes)) {
    return;
  }
  CutSceneBaseNode& node = *_allNodes[static_cast<size_t>(_currentNode)];
  node.Update();
  if (!node.IsEnd()) {
    return;
  }
  node.End();
  if (++_currentNode < std::ssize(_allNodes)) {
    _allNodes[static_cast<size_t>(_currentNode)]->Start();
  } else {
    End();
  }
}

void BaseCutScene::Release() {
  for (const auto& node : _allNodes) node->Release();
  _allNodes.clear();
}
