// The chest is shut, glows while it can be opened, and stands open once it was.
#include "game/features/daily/tasks/chest_slot.h"

#include "data/config/daily_reward.h"
#include "game/features/daily/tasks/parameters.h"

// Draws one step of a score bar as a chest with its score beneath. Feeding sets what stays the
// same for a step, the score and the divider, while UpdateChest sets what changes with the
// player's progress. A click goes to the callback if one was set, and otherwise opens the rewards
// window.
REGISTER_PART(DailyActivityChestSlot);

void DailyActivityChestSlot::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(ActivitySlotSize.x, ActivitySlotSize.y)
                  .Stack()
                  .Name("p_btn_slot")
                  .Grow()
                  .OnClick(&Self::OnChestClick);
  slot.Image(BIND(_vfx, "p_vfx_ui_daily_activity_slot"), "sp_glow")
      .Size(128, 128)
      .At(Edge::Top, {0, -28})
      .Tinted({1, 0.5f, 0, 1});  // strong enough for paper
  // The shut and the open chest have the same size and place, so UpdateChest can swap them without
  // a jump.
  slot.Image(BIND(_chestClosedGo, "p_daily_activity_chest_closed"), "sp_icon_daily_chest_closed")
      .Size(72, 72)
      .At(Edge::Top, {0, 0});
  slot.Image(BIND(_chestOpenGo, "p_daily_activity_chest_open"), "sp_icon_daily_chest_open")
      .Size(72, 72)
      .At(Edge::Top, {0, 0});
  slot.Image(BIND(_devideBar, "p_daily_activity_divider_bar"), "sp_daily_divider")
      .Size(6, 26)
      .At(Edge::Bottom, {0, 30});
  slot.Text(BIND(_points, "p_daily_activity_divider_value"))
      .Bold()
      .Centered()
      .Size(ActivitySlotSize.x, 26)
      .At(Edge::Bottom, {0, 0});
}

void DailyActivityChestSlot::OnFeed(const IActivityProgressItem& step) {
  // The step whose score equals the total is the end of the bar, and has nothing behind it to
  // divide.
  SetVisible(_devideBar, step.GetScore() != ConfigRefer::DailyRewardConfig().TotalScore());
  _points->SetText(AmountFormat::Whole(step.GetScore()));
}

// The point passed in is not used; the item itself is asked for its state. For a
// DailyRewardConfigCell a claimed chest can't be claimable too, so an open one doesn't glow.
void DailyActivityChestSlot::UpdateChest(int32_t) {
  SetVisible(_chestClosedGo, !Item().IsActivityClaimed());
  SetVisible(_chestOpenGo, Item().IsActivityClaimed());
  SetVisible(_vfx, Item().IsActivityCanClaim());
}

void DailyActivityChestSlot::OnChestClick() {
  if (_onCellClick) {
    _onCellClick(Item());
  } else if (const auto* chest = dynamic_cast<const DailyRewardConfigCell*>(&Item())) {
    Open<DailyActivityRewardsUIMediator>({.cell = chest});
  }
}
