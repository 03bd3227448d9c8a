// A mark tells once a day that there are new packages.
#include "game/features/daily/packages/daily_package_button.h"

#include "data/config/game_configs.h"
#include "data/db/city_tile.h"
#include "data/db/row_time.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/daily/packages/parameters.h"
#include "game/features/hud/entries/day_mark.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

// Runs the main screen's button for the daily packages: whether it is visible, the countdown to
// the end of the offer, and the red point. Module events and city changes redraw all of it, while
// a tick each second rewrites the countdown and, once the end is due, asks the module for the next
// offer; the answer comes back as DAILY_PACKAGE_UPDATE. A click opens the window on the tab that
// has something to sell and clears the mark.
REGISTER_PART(HudDailyPackageBtn);

namespace {

constexpr DayMark DailyPackageMark("redpoint_daily_package");

bool AreDailyPackagesOpen() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::IAP_DAILY_RECHARGE);
}

/// Players of lower levels aren't bothered with the mark.
bool IsMarkAllowed() {
  // The limit itself is included: with a limit of 5, a stronghold of level 5 gets the mark and one
  // of level 4 does not.
  return ModuleRefer::PlayerModule().StrongholdLevel() >=
         ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::RED_DOT_IAP_DAILY_LEVEL_LIMIT,
                                                      0);
}

}  // namespace

void HudDailyPackageBtn::Describe(WindowDescription<Self>& part) {
  Pane button =
      EntryLook::Button(part, BIND(_dailyPackageButton, "p_btn_daily_package"), &Self::OnDailyPackageClick);
  EntryLook::Picture(button.Image("sp_icon_daily_package"));
  Pane frame = button.Stack(BIND(_timeFrame)).Grow();
  EntryLook::Caption(frame, BIND(_dailyPackageTime, "p_value_daily_package_time"));
  EntryLook::Point(button, BIND(_dailyPackageRedPoint, "p_notification_daily_package"));
}

void HudDailyPackageBtn::OnShow() {
  Listen().Event(EventConstant::DAILY_PACKAGE_UPDATE, &Self::UpdateDailyPackages);
  Listen().Event(EventConstant::DAILY_IAP_NOT_OPEN, &Self::OnDailyIapNotOpen);
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, &Self::UpdateDailyPackages);
  Listen().Event<DayChangedEvent>(&Self::ShowMark);
  Listen().EverySecond(&Self::UpdateDailyPackagesTime);
  // Each showing starts with a fresh record of what has been asked for, before the first update
  // below makes use of it.
  _successor = {};
  UpdateDailyPackages();
}

void HudDailyPackageBtn::OnHide() {
  Listen().End();
  _dailyPackageRedPoint->Release();
}

void HudDailyPackageBtn::UpdateDailyPackages() {
  const DailyPackageModule& packages = ModuleRefer::DailyPackageModule();
  const bool isOpen = AreDailyPackagesOpen();
  ShowMark();
  SetVisible(_dailyPackageButton, isOpen);
  SetVisible(_timeFrame, isOpen && packages.LeftPackages() >= 1 && !packages.IsClose());
  UpdateDailyPackagesTime();
}

void HudDailyPackageBtn::UpdateDailyPackagesTime() {
  DailyPackageModule& packages = ModuleRefer::DailyPackageModule();
  // While the offer is closed the text stays as it was and no next offer is asked for.
  if (packages.IsClose()) {
    return;
  }
  const int64_t end = packages.RefreshTime();
  _dailyPackageTime->SetText(Utils::FormatSimpleTime(RowTime::Until(end)));
  if (_successor.IsDue(end)) {
    // Not forced, so the module drops the call if an answer is already on its way.
    packages.LoadDailyPackages(false, true);
  }
}

void HudDailyPackageBtn::OnDailyIapNotOpen() {
  // The module raises this event for whatever is_close the server sends, while IsClose holds just
  // for 1. Hence the state is asked again here and not taken as closed.
  SetVisible(_dailyPackageButton, AreDailyPackagesOpen());
  SetVisible(_timeFrame, AreDailyPackagesOpen() && !ModuleRefer::DailyPackageModule().IsClose());
}

void HudDailyPackageBtn::ShowMark() {
  SetVisible(_dailyPackageRedPoint, IsMarkAllowed());
  _dailyPackageRedPoint->FeedData(HudRedPointId::ID_DAILY_PACKAGE,
                                  IsMarkAllowed() && DailyPackageMark.IsDue() ? 1 : 0, true);
}

void HudDailyPackageBtn::OnDailyPackageClick() {
  using TabType = DailyPackageParameter::TabType;
  const DailyPackageModule& packages = ModuleRefer::DailyPackageModule();
  const bool isOnOffer = packages.LeftPackages() >= 1 && !packages.IsClose() && AreDailyPackagesOpen();
  Open<DailyPackageUIMediator>({.tab = isOnOffer ? TabType::Daily : TabType::Hot});
  // A player below the level limit has not seen the mark, so it is left due. If they reach the
  // level later that day, it still appears.
  if (IsMarkAllowed()) {
    DailyPackageMark.Clear();
  }
  ShowMark();
}
