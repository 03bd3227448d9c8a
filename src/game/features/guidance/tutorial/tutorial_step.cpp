// From node to node.
#include "game/features/guidance/tutorial/tutorial_step.h"

#include <algorithm>

#include "game/features/guidance/tutorial/fake_http_data.h"
#include "game/features/guidance/tutorial/newbie_module.h"

// Plays the nodes in the order of the step's data, one at a time. Update polls the current node:
// while it is unfinished it receives the frame's time; once finished it is traced, ended and
// saved, and the next one starts. Rows for which Make returns null get no node, so _currentIndex
// counts made nodes, not rows.
TutorialStep::TutorialStep(TutorialStepData data) : _tutorialData(std::move(data)) {
  for (const auto& row : _tutorialData.allNodes) {
    if (auto node = BaseNode::Make(row)) {
      _allNodes.push_back(std::move(node));
    }
  }
}

void TutorialStep::Start() {
  StartNode(0);
}

void TutorialStep::StartNode(size_t index) {
  _currentIndex = index;
  // One past the last node means the end: with two nodes, index 2 finishes the step, and a step
  // without nodes finishes at once in Start.
  _isFinish = index == _allNodes.size();
  if (!_isFinish) {
    _allNodes[index]->OnStart();
  }
}

void TutorialStep::Update(float delta) {
  if (_isFinish) {
    return;
  }
  BaseNode& node = *_allNodes[_currentIndex];
  if (!node.IsFinish()) {
    node.Update(delta);
    return;
  }
  NewbieModule::TraceBiEvent(node.Data->order, node.Data->baseData.id, 1);
  node.OnEnd();
  node.SaveToPrefs();
  if (!_isFinish) {  // whoever heard of that end may have cancelled the step
    StartNode(_currentIndex + 1);
  }
}

void TutorialStep::Cancel() {
  _isFinish = true;
  for (const auto& node : _allNodes) {
    node->OnEnd();
  }
}

bool TutorialStep::ContainsStep(const std::string& nodeName) const {
  return std::ranges::any_of(_tutorialData.allNodes,
                             [&nodeName](const auto& row) { return row->baseData.id == nodeName; });
}

void TutorialStep::QuickExecute() const {
  for (const auto& row : _tutorialData.allNodes) {
    if (const RequestSequence* record = FakeHttpData::Instance().GetResponseById(row->baseData.id)) {
      record->Replay();
    }
  }
}
