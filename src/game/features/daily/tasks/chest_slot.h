// DailyActivityChestSlot: a chest on a score bar, with the score that opens it.
#pragma once

#include "game/features/activity/center/activity_progress_bar.h"

// Lets a score bar handle a chest through IActivitySlotItem, while Part does the feeding and holds
// the step that is shown.
class DailyActivityChestSlot : public Part<IActivityProgressItem>, public IActivitySlotItem {
 public:
  using Self = DailyActivityChestSlot;
  static void Describe(WindowDescription<Self>& part);

  void FeedData(const DataObject& step) override { Part::FeedData(step); }
  void UpdateChest(int32_t point) override;
  void SetClickCallBack(ActivityStepAction action) override { _onCellClick = std::move(action); }
  // Has to come after feeding, because OnFeed sets the divider's visibility again from the score.
  void LastUI() override { SetVisible(_devideBar, false); }

 protected:
  void OnFeed(const IActivityProgressItem& step) override;

 private:
  void OnChestClick();

  Ref<engine::SceneObject> _chestOpenGo;
  Ref<engine::SceneObject> _chestClosedGo;
  Ref<engine::Text> _points;
  Ref<engine::SceneObject> _devideBar;
  Ref<engine::SceneObject> _vfx;

  // Empty unless the owner sets it; OnChestClick then falls back to the rewards window.
  ActivityStepAction _onCellClick;
};
