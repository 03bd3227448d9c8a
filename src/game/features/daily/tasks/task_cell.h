// DailyActivityItemCell: a task and how far it is.
#pragma once

#include "data/activity_items.h"
#include "game/ui/kit.h"

/// One task; tables of other features give their own.
class DailyActivityItemCell : public ListCell<IActivityItemCell> {
 public:
  using Self = DailyActivityItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const IActivityItemCell& task) override;
  void OnCellClick();
  bool IsUnlocked() const;
  std::string LockHint() const;

  Ref<engine::Image> _activityIcon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _completeProgress;
  Ref<engine::Text> _ongoingProgress;
  Ref<engine::SceneObject> _lockedGo;
  Ref<engine::Text> _lockedHint;
};
