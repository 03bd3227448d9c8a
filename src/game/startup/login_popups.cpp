// The condition of each greeting.
#include "game/startup/login_popups.h"

#include <optional>

#include "data/city_constant.h"
#include "data/config/game_configs.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/user_info.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/activity_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/center/parameters.h"
#include "game/features/activity/compensation/wounded_compensation_module.h"
#include "game/features/daily/sign_in/daily_signin_module.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/shell/goto_utils.h"
#include "game/startup/missed_results.h"
#include "game/ui/message_boxes.h"
#include "sdk/account_manager.h"
#include "sdk/pl_internal.h"
#include "util/format/player_prefs_ex.h"

namespace LoginPopups {
namespace {

using Popup = std::optional<Workload>;

Popup If(bool isDue, const char* uiName) {
  return isDue ? Popup({uiName, nullptr}) : std::nullopt;
}

// RecallMissedBattle has to come first: ResultWindow is asked only once a battle has been found.
Popup MissedBattle() {
  if (!ModuleRefer::CityPVEModule().RecallMissedBattle()) {
    return std::nullopt;
  }
  auto [uiName, uiParam] = ModuleRefer::CityPVEModule().ResultWindow();
  return Workload{uiName, std::move(uiParam)};
}

// A Null answer means that nothing was missed. Missed allows the clocks 2 seconds: for a player
// waiting since 1000, an answer of 998 counts and one of 997 doesn't. The mark isn't cleared here,
// so the same answer can be found again until NoteSeen is called.
Popup MissedSweep() {
  const Json answer = MissedResults::Missed(MissedResults::Sweep);
  return answer.IsNull() ? std::nullopt
                         : Popup({UINameConstant::PveCitySweepResultUIMediator,
                                  AsParameter(SweepRewardParameter::Read(answer))});
}

Popup MissedSummon() {
  const auto summon = ModuleRefer::HeroModule().MissedSummon();
  return summon ? Popup({UINameConstant::HeroicSummonResultUIMediator, AsParameter(*summon)}) : std::nullopt;
}

/// The city was cleared away while nobody was there: it needs a new place.
Popup CityRelocation() {
  constexpr int ClearedAway = 1;
  PlayerModule& player = ModuleRefer::PlayerModule();
  if (!player.City() || player.City()->clear_away != ClearedAway) {
    return std::nullopt;
  }
  // This branch acts instead of asking: it requests a random place and returns nothing, so that
  // Evaluate goes on to the next news.
  if (!GotoUtils::IsGotoKingdomActive()) {
    player.SendRandomPlaceCity();  // whoever has never seen the map needn't be told
    return std::nullopt;
  }
  return Workload{UINameConstant::MessageBoxOneMediator, AsParameter(player.GetReplaceOpenParameter())};
}

Popup WoundedCompensation() {
  return If(ModuleRefer::WoundedCompensationModule().IsWoundedCompensationCanStart(),
            UINameConstant::WoundedCompensationUIMediator);
}

Popup DailySignin() {
  // Without sign-in data nothing is due.
  const auto& signin = ModuleRefer::DailySigninModule().DailySigninData();
  return If(signin && !signin->todayClaimed, UINameConstant::DailySigninUIMediator);
}

/// Once for each gold event.
Popup GoldEventGuide() {
  // What is stored is the time of showing, not the event. If an event that began at 1000 is shown
  // at 1500, it no longer passes start_time > lastShown, while one that begins at 2000 does. The
  // end time itself is no longer part of an event.
  const int64_t now = ServerTime::Now();
  const int64_t lastShown = PlayerPrefsEx::GetLongByUid(ActivityConstant::LAST_SHOW_GOLD_EVENT);
  for (const auto& activity : ModuleRefer::ActivityModule().ActivityList()) {
    const bool isRunning = activity->start_time <= now && now < activity->end_time;
    if (isRunning && activity->event_name == ActivityConstant::ACTIVITY_GOLD_EVENT &&
        activity->start_time > lastShown) {
      PlayerPrefsEx::SetLongByUid(ActivityConstant::LAST_SHOW_GOLD_EVENT, now);
      return Workload{UINameConstant::ActivityGuideUIMediator, AsParameter(ActivityGuideParameter{activity})};
    }
  }
  return std::nullopt;
}

Popup PurchaseRecommendation() {
  constexpr int32_t LastLevelWithoutOffers = 5;
  // The level must exceed the constant, so offers begin at level 6.
  return If(ModuleRefer::IAPModule().GetRecommondPackageData() &&
                ModuleRefer::PlayerModule().StrongholdLevel() > LastLevelWithoutOffers,
            UINameConstant::IAPRecommendUIMediator);
}

Popup NotificationPrompt() {
  constexpr int64_t SecondsOfADay = 86400;
  const GameConfigsConfig& constants = ConfigRefer::GameConfigsConfig();
  const int32_t checkLevel = constants.GetIntValue(GameConfigNameConstant::NOTIFICATION_CHECK_LEVEL, 0);
  PlayerModule& player = ModuleRefer::PlayerModule();
  // Leaves out players below the level and devices on which notifications are enabled already.
  if (!player.UserInfo() || player.UserInfo()->level < checkLevel || PLInternal::isNotificationEnable()) {
    return std::nullopt;
  }
  // The period is given in days: with 3, the question returns 259,200 seconds after the last one
  // at the earliest. Unlike the gold event's time, this one is read without the player's id.
  const int64_t lastAsked = PlayerPrefsEx::GetLong(AccountConstant::SYSTEM_NOTIFICATION_SETTING);
  if (ServerTime::Now() - lastAsked <
      constants.GetIntValue(GameConfigNameConstant::NOTIFICATION_CHECK_PERIOD, 0) * SecondsOfADay) {
    return std::nullopt;
  }
  return Workload{UINameConstant::MessageBoxTwoMediator, AsParameter(player.GetNotificationParameter())};
}

// Needs all three: walls of the required level, a stored count below 1, and no account bound yet.
Popup AccountBindingGuide() {
  return If(DBRefer::CityTileDatabase().GetMaxLevelOf(CityConstant::WALLS) >=
                    AccountConstant::GUIDE_TRIGGER_WALL_LEVEL &&
                PlayerPrefsEx::GetIntByUid(AccountConstant::BINDING_GUIDE) < 1 &&
                !AccountManager::Instance().AnyAccountBinded(),
            UINameConstant::AccountBindGuideUIMediator);
}

}  // namespace

// The kinds don't exclude each other, so up to three windows come back, in the order battle,
// sweep, summon.
std::vector<Workload> EvaluateMissedResults() {
  std::vector<Workload> missed;
  for (const auto result : {&MissedBattle, &MissedSweep, &MissedSummon}) {
    if (Popup popup = result()) {
      missed.push_back(std::move(*popup));
    }
  }
  return missed;
}

std::vector<Workload> Evaluate() {
  std::vector<Workload> due;
  // The order is the priority. The first news that is due ends the loop, and those behind it
  // aren't even called. That matters because GoldEventGuide marks its event as shown when it
  // returns a window; called needlessly, it would use up an event that nobody sees.
  for (const auto news :
       {&CityRelocation, &WoundedCompensation, &DailySignin, &GoldEventGuide, &PurchaseRecommendation}) {
    if (Popup popup = news()) {
      due.push_back(std::move(*popup));
      break;
    }
  }
  // Both reminders may follow, so the longest row has three windows.
  for (const auto reminder : {&NotificationPrompt, &AccountBindingGuide}) {
    if (Popup popup = reminder()) {
      due.push_back(std::move(*popup));
    }
  }
  return due;
}

}  // namespace LoginPopups
