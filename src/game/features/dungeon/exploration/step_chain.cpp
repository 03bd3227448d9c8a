// Goes from one step to the next.
#include "game/features/dungeon/exploration/step_chain.h"

// Runs the steps in order by one index; before Start it is -1, after the last step the list's
// size, and both give null here.
std::shared_ptr<ChainStep> StepChain::CurrentNode() const {
  const bool isRunning = _currentNode >= 0 && _currentNode < std::ssize(_allNodes);
  return isRunning ? _allNodes[static_cast<size_t>(_currentNode)] : nullptr;
}

void StepChain::Start() {
  _isEnd = false;
  _currentNode = 0;
  if (const auto node = CurrentNode()) {
    node->Start();
  }
}

void StepChain::Update() {
  const auto node = CurrentNode();
  if (!node) {
    return;
  }
  node->Update();
  if (!node->IsEnd()) {
    return;
  }
  node->End();
  // The next step starts in this call but gets its first Update in the following one.
  ++_currentNode;
  if (const auto next = CurrentNode()) {
    next->Start();
  } else {
    End();
  }
}

void StepChain::Release() {
  for (const auto& node : _allNodes) node->Release();
  _allNodes.clear();
}
