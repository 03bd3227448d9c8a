// Steps of a guide: each waits until the thing to press is there, points at it and waits for the press. Those
// about the city are in guide_city_steps.h.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "framework/core/listeners.h"
#include "game/base/city_events.h"
#include "game/features/guidance/guide/guide_module.h"

class BeastDatabaseCell;

enum class GuideStatus : int {
  Invalid = 0,
  Initialize = 1,
  Running = 2,
  Completed = 3,
  Failure = 4,
  Outdated = 5,  // the way is another one by now
};

class GuideStep : public BrimObject {
 public:
  /// Derived steps listen here for what completes them.
  virtual void OnEnter();
  virtual void OnExit();
  /// Once a frame while the step is neither completed nor failed.
  virtual void OnExecute() = 0;

  GuideStatus Status() const { return _guideStatus; }
  bool IsComplete() const { return _guideStatus == GuideStatus::Completed; }
  bool IsFailure() const { return _guideStatus == GuideStatus::Failure; }

 protected:
  void MarkComplete() { End(GuideStatus::Completed); }
  void MarkFailure() { End(GuideStatus::Failure); }
  /// The step fails in its next turn, unless it is complete by then.
  void SuggestFailure() { suggestFailure = true; }

  /// Points at something in a window, once that has settled and if it is still there.
  static void PointLater(Ref<engine::SceneObject> target, float seconds);

  GuideStatus _guideStatus = GuideStatus::Invalid;
  bool suggestFailure = false;
  Listeners _listeners{this};  // until OnExit

 private:
  void End(GuideStatus status);
};

/// A control of a window; a press on any other button ends the guide.
class GuideStep_HintMediatorUI : public GuideStep {
 public:
  std::string uiMediatorName;
  std::string uiButtonName;   // empty: what the window hands over as the module's CacheTarget
  std::string s_target_type;  // what the window shows first
  int64_t target_count = 0;
  std::function<bool()> conditionCallBack;  // without it, the guide ends at this step

  void OnEnter() override;
  void OnExecute() override;

 private:
  void OnSpecialButtonClick(const SpecialButtonClickEvent& click);
  void OnUIButtonClick();
  void OnResearchTreeClick(const ResearchTreeClickEvent& click);
};

/// A button of the main screen.
class GuideStep_HintSceneUI : public GuideStep {
 public:
  std::string uiMediatorName;
  std::string uiButtonName;
  bool autoClose = false;  // any button completes it
  GuideMode mode = GuideMode::Right;

  void OnEnter() override;
  void OnExecute() override;
};

/// A control of the window that raises the beasts' level; any button completes it.
class GuideStep_HintBeastMainLevelUI : public GuideStep {
 public:
  std::string uiMediatorName;
  std::string uiButtonName;

  void OnEnter() override;
  void OnExecute() override;
};

/// The card of the beast whose rank is nearest to a level, but not at it.
class GuideStep_HintBeastMainRankUI : public GuideStep {
 public:
  std::string uiMediatorName;
  int32_t level = 0;

  void OnEnter() override;
  void OnExecute() override;

 protected:
  /// What is compared with the level; none leaves the beast out.
  virtual std::optional<int32_t> StageOf(const BeastDatabaseCell& beast) const;

 private:
  /// Its id; empty when there is none.
  std::string NearestBeast() const;
};

/// The same with the beasts' stars.
class GuideStep_HintBeastMainStarUI : public GuideStep_HintBeastMainRankUI {
 protected:
  std::optional<int32_t> StageOf(const BeastDatabaseCell& beast) const override;
};
