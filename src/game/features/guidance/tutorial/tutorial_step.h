// TutorialStep: runs the nodes of one step, one after another.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/features/guidance/tutorial/base_node.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

class TutorialStep {
 public:
  explicit TutorialStep(TutorialStepData data);

  void Start();
  void Update(float delta);
  /// Ends all nodes, whether they have begun or not.
  void Cancel();
  bool IsFinish() const { return _isFinish; }
  bool ContainsStep(const std::string& nodeName) const;
  bool UsesFakeData() const { return _tutorialData.allNodes.front()->baseData.use_fake_data != 0; }
  /// Applies what the offline server would have answered during the step, and shows nothing.
  void QuickExecute() const;

 private:
  void StartNode(size_t index);

  TutorialStepData _tutorialData;
  std::vector<std::shared_ptr<BaseNode>> _allNodes;
  size_t _currentIndex = 0;
  bool _isFinish = false;
};
