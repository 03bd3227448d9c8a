// Steps of a guide: each waits until the thing to press is there, points at it and waits for the press.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/core/event_manager.h"
#include "game/features/guidance/guide/guide_module.h"

class CityPveMainConfigCell;

enum class GuideStatus : int { Invalid = 0, Initialize = 1, Running = 2, Completed = 3, Failure = 4 };

class GuideStep : public BrimObject {
 public:
  static constexpr const char* COMPLETE = "guide_step_complete";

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

  GuideStatus _guideStatus = GuideStatus::Invalid;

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
  std::function<bool()> conditionCallBack;  // when it no longer holds, the step fails
  float delay = 0.1f;                       // seconds that the window gets to settle

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnSpecialButtonClick(const IEvent& event);
  void OnUIButtonClick(const IEvent&);
  void OnResearchTreeClick(const IEvent& event);

  bool _suggestFailure = false;
};

/// A button of the HUD.
class GuideStep_HintSceneUI : public GuideStep {
 public:
  std::string uiMediatorName;
  std::string uiButtonName;
  bool autoClose = false;  // any button completes it
  GuideMode mode = GuideMode::Right;

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnSpecialButtonClick(const IEvent& event);
  void OnUIButtonClick(const IEvent&);
};

/// A slot of the city: the empty place, or a button in the building's circle menu.
class GuideStep_HintTile : public GuideStep {
 public:
  int32_t i_slot = 0;
  std::string uiButtonName;

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnBlankSlotClick(const IEvent& event);
  void OnCircleMenuClick(const IEvent& event);
  void OnTouchCircleReady(const IEvent&);
};

/// An area of the city that can be cleared.
class GuideStep_HintSlotGroup : public GuideStep {
 public:
  int32_t i_rural_group = 0;

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnGroupClick(const IEvent& event);
};

/// A level of the expedition, on its map.
class GuideStep_HintCityPveLevel : public GuideStep {
 public:
  const CityPveMainConfigCell* cityPveMainConfigCell = nullptr;

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnLevelClick(const IEvent& event);
};

/// Anything else that stands in the city.
class GuideStep_HintCityObject : public GuideStep {
 public:
  std::function<engine::SceneObject*()> find;  // null as long as it isn't there
  std::string completedBy;                     // an event
  std::string menuButton;                      // of the circle menu that a tap on the object opens

  void OnEnter() override;
  void OnExit() override;
  void OnExecute() override;

 private:
  void OnMenuReady(const IEvent&);
  void OnEvent(const IEvent&) { MarkComplete(); }
};
