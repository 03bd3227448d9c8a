// ActivityProgressBar: a score on a bar along which the rewards stand that it opens.
//
//   _bar->Feed(ActivityProgressBarData{.ScoreStep = steps});
//   _bar->SetCurPoint(score);
#pragma once

#include <vector>

#include "data/activity_items.h"
#include "game/ui/kit.h"

using ActivityStepAction = Delegate<void(const IActivityProgressItem& step)>;

inline constexpr engine::Vector2 ActivitySlotSize{88, 128};

/// What stands for one reward, and is fed with it.
class IActivitySlotItem {
 public:
  virtual ~IActivitySlotItem() = default;
  virtual void FeedData(const DataObject& step) = 0;
  virtual void UpdateChest(int32_t point) = 0;
  virtual void SetClickCallBack(ActivityStepAction action) = 0;
  /// It is the one at the end of the bar.
  virtual void LastUI() = 0;
};

struct ActivityProgressBarData {
  ActivityStepAction OnCellClick;  // if set, it runs instead of the slots' own action
  std::vector<const IActivityProgressItem*> ScoreStep;
  int32_t Width = 906;  // as the bar is described
};

class ActivityProgressBar : public Part<ActivityProgressBarData> {
 public:
  using Self = ActivityProgressBar;
  static void Describe(WindowDescription<Self>& part);

  void SetCurPoint(int32_t point);

 protected:
  /// For a bar of another width, or with slots of another class: an IActivitySlotItem of ActivitySlotSize.
  template <class SlotClass, class Bar>
  static void DescribeWith(WindowDescription<Bar>& part, int32_t width = ActivityProgressBarData().Width) {
    DescribeTrack(part, static_cast<float>(width))
        .Part({})
        .template With<SlotClass>()
        .Name("p_daily_activity_slot")
        .Size(ActivitySlotSize.x, ActivitySlotSize.y)
        .At(Edge::BottomLeft, {0, 0})
        .Hidden();
  }

 private:
  static Pane DescribeTrack(Pane part, float width);
  void OnFeed(const ActivityProgressBarData& data) override;
  void InitSlots();
  int32_t MaxScore() const;  // at least 1

  Ref<engine::Slider> _progress;
  Ref<engine::Text> _points;
  Ref<PartList> _slots;

  std::vector<const IActivityProgressItem*> _steps;  // the lowest score first
};
