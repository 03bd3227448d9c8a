// The quests of the HUD: the chapter's slot, the recommended quest, and a finger for whoever does nothing.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/ui/base_component.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declared only, since this header names them just inside Ref and shared_ptr; code that reaches
// into them needs their full types.
class ChapterQuestGroupDatabaseCell;
class HudRedPoint;
class UserQuestDatabaseCell;

class QuestChapterSlot : public BaseComponent {
 public:
  using Self = QuestChapterSlot;
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateChapterInfo();
  void OnChapterQuestClick();

  Ref<engine::Button> _questChapterButton;
  Ref<engine::Text> _questChapterLabel;
  Ref<HudRedPoint> _hudRedPoint;
  Ref<engine::SceneObject> _normalEffect;
  Ref<engine::SceneObject> _finishEffect;
  Ref<engine::SceneObject> _infoGo;
  Ref<engine::SceneObject> _lockedGo;
  Ref<engine::SceneObject> _unlockBeastGo;
  Ref<engine::Image> _beastIcon;
};

class QuestNormalSlot : public BaseComponent {
 public:
  using Self = QuestNormalSlot;
  void FeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClaimQuestBtn();

  Ref<engine::Text> _staminaValue;  // the quest's name
  Ref<engine::SceneObject> _finish;
  Ref<engine::SceneObject> _normalEffect;
  Ref<engine::SceneObject> _finishEffect;
};

// The events that report new data all end in DrawSlots, while the ticks and the two timers serve
// the finger. Keep the two apart: drawing must not depend on how long the player has been idle.
class HudQuestChapterMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = HudQuestChapterMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  /// Measures how long nothing has happened.
  class IdleTimer {
   public:
    // Drops the start time; only Arm brings the timer back into use.
    void Stop() { _start = Stopped; }
    void Arm() { _start = Armed; }
    /// Starts an armed one; true once it has run for `seconds`.
    bool HasPassed(float seconds);

   private:
    // Negative, so neither can be taken for a start time, which counts from 0 upward.
    static constexpr double Stopped = -2, Armed = -1;
    // Armed from the beginning: a new timer needs no call to Arm before its first HasPassed.
    double _start = Armed;
  };

  using ChapterRows = std::vector<std::shared_ptr<ChapterQuestGroupDatabaseCell>>;
  using QuestRows = std::vector<std::shared_ptr<UserQuestDatabaseCell>>;

  void DrawSlots();
  // This handler and the two below it drop their argument. DrawSlots takes none and works from the
  // present state, so it doesn't matter which rows changed or in what order the events arrive.
  void OnQuestRefresh(const IEvent&) { DrawSlots(); }
  void OnChaptersChanged(const ChapterRows&) { DrawSlots(); }
  void OnQuestsChanged(const QuestRows&) { DrawSlots(); }
  void OnWindowOpens(const IEvent& event);
  void OnTutorialStart(const IEvent&);
  void OnTutorialEnd(const IEvent&);
  void OnFingerLife(const IEvent& event);
  void OnCityChanged(const IEvent&);

  bool IsLevelInRange() const;
  bool IsBusy() const;
  void PointAt(const std::string& name);

  Ref<engine::SceneObject> _placeholder;
  Ref<QuestChapterSlot> _questChapterSlot;
  Ref<QuestNormalSlot> _questNormalSlot;
  // Two timers, so that one can be stopped or started over while the other runs on.
  IdleTimer _builderTimer;
  IdleTimer _chapterTimer;
  float _waitTime = 0;
  // Both limits are 0 until they are set.
  int32_t _minLimitLevel = 0;
  int32_t _maxLimitLevel = 0;
};
