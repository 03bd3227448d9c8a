// PlayerModule: the rules of a player's progress, and what is asked of the server about players.
#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/system/preferences.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/message_boxes.h"
#include "game/ui/messages.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/whereabouts.h"
#include "net/requests/city.h"
#include "net/requests/player.h"
#include "sdk/pl_internal.h"
#include "util/localization/i18n.h"

namespace {

// Applies the rules of the local player's progress and carries questions about players to the
// server. ListenToAnswers pairs request types with handlers, so a sending method only sends and
// the outcome reaches its handler later. News of a level starts in CheckLordLevelup, which weighs
// the user's row against LastNotifyLevel and _alreadyDisplay; a city cleared away starts in
// CheckCityAway and ends in a request for a new place. A caller who wants the answer hands over a
// callback, which travels with the request and is taken out of the response by the handler.
constexpr int32_t SecondsOfADay = 86400;

bool IsMapOpen() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::MAP_SWITCH);
}

}  // namespace

// The callbacks given to SetLanguage, UpdateSignature and GetPlayerInfo are called by these
// handlers, so without its line here such a request would go out and its caller would hear
// nothing.
void PlayerModule::ListenToAnswers() {
  Listen().Answer<CityReplaceParameter>(&PlayerModule::OnCityReplaceCallback);
  Listen().Answer<PlayerNotifyLastLevelParameter>(&PlayerModule::OnNotifyPlayerLevelupCallback);
  Listen().Answer<PlayerSetLanguageParameter>(&PlayerModule::OnResponseCallback);
  Listen().Answer<PlayerUpdateSignatureParameter>(&PlayerModule::OnResponseCallback);
  Listen().Answer<PlayerGetInfoParameter>(&PlayerModule::OnPlayerGetInfoCallback);
  Listen().Answer<PlayerChangeEquipmentGroupParameter>(&PlayerModule::OnPlayerChangeGroupCallBack);
}

// Rules.

bool PlayerModule::CheckTransferKingdom(bool showToast) const {
  const auto& constants = ConfigRefer::GameConfigsConfig();
  const int32_t maxLevel = constants.GetIntValue(GameConfigNameConstant::NEW_PLAYER_TELEPORT_MAX_LEVEL, 5);
  // The limit itself still passes: with the default of 5, level 5 goes on and level 6 is refused.
  // As this test comes first, a player above the limit is told of the level and not of the
  // conditions below.
  if (StrongholdLevel() > maxLevel) {
    if (showToast) {
      Toast("toast_relocator_change_zone_base_limit", "0", maxLevel);
    }
    return false;
  }
  // Widened before the multiplication, because from 24,856 days on the seconds no longer fit into
  // 32 bits. The default of 3 days gives 259,200 seconds, and the last of them still counts.
  const int64_t limit =
      int64_t{constants.GetIntValue(GameConfigNameConstant::NEW_PLAYER_TELEPORT_MAX_DAYS, 3)} * SecondsOfADay;
  // Without a user row the answer is no, with the toast about registration.
  const bool isAllowed = UserInfo() && ServerTime::Now() <= UserInfo()->ctime + limit;
  if (!isAllowed && showToast) {
    Toast("toast_relocator_rookie_registration_limit");
  }
  // The alliance is mentioned only to players who meet the other conditions, so nobody is told to
  // leave one in vain.
  if (isAllowed && IsInAllince()) {
    if (showToast) {
      Toast("toast_relocator_leave_alliance_first");
    }
    return false;
  }
  return isAllowed;
}

// Leaves no trace when it returns early, so a level gained outside the city can still be announced
// by a later call.
void PlayerModule::CheckLordLevelup() {
  if (!UserInfo() || LastNotifyLevel >= UserInfo()->level || !CityUtils::IsPlayerInCity()) {
    return;
  }
  const int32_t level = UserInfo()->level;  // several levels gained at once are one piece of news
  // LastNotifyLevel rises when an answer of the server comes in. Until then this list keeps
  // repeated calls from announcing the same level again.
  if (std::find(_alreadyDisplay.begin(), _alreadyDisplay.end(), level) != _alreadyDisplay.end()) {
    return;
  }
  // After a jump from 7 to 10 only 10 is noted and shown.
  _alreadyDisplay.push_back(level);
  ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::PlayerLevelupUIMediator,
                                               AsParameter(LordLevelupParameter{level}));
  CheckSystemNotification();
}

// Needs the user's row, which CheckLordLevelup has tested before it calls this.
void PlayerModule::CheckSystemNotification() {
  const int32_t checkLevel =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::NOTIFICATION_CHECK_LEVEL, 0);
  const std::string asked = engine::Preferences::GetString(AccountConstant::SYSTEM_NOTIFICATION_SETTING);
  // The preference holds the time of the last offer, so a number other than zero means that the
  // player has been asked before.
  if (UserInfo()->level != checkLevel || Json(asked).AsLong() != 0 || PLInternal::isNotificationEnable()) {
    return;
  }
  ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::MessageBoxTwoMediator,
                                               AsParameter(GetNotificationParameter()));
}

MessageBoxTwoParameter PlayerModule::GetNotificationParameter() {
  // Building the parameter already counts as asking: the time is stored before the box appears, so
  // cancelling doesn't bring the offer back.
  engine::Preferences::SetString(AccountConstant::SYSTEM_NOTIFICATION_SETTING,
                                 std::to_string(ServerTime::Now()));
  return {.title = Utils::I18N("notification_open_title"),
          .content = Utils::I18N("notification_open_description"),
          .confirmText = Utils::I18N("id_uppercase_go_to"),
          .cancelText = Utils::I18N("id_uppercase_cancel"),
          .confirmCallback = [] { PLInternal::openNotificationSetting(); },
          .buttonState = MessageBoxButtonState::cancelGreen};
}

// With the map open the player is told first, and the request waits until the notice closes.
// Otherwise it is sent at once, without a word.
void PlayerModule::CheckCityAway() {
  if (!City() || !City()->IsCompensateClearAway()) {
    return;
  }
  if (IsMapOpen()) {
    // The city's row may change again while the notice waits or is open.
    static std::weak_ptr<UIMediator::UIParameter> told;
    // The weak pointer watches the notice without keeping it alive. As long as something still
    // holds the parameter, further changes of the row add no second box; afterwards a new loss can
    // be told again.
    if (told.expired()) {
      const auto notice = AsParameter(GetReplaceOpenParameter());
      told = notice;
      ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::MessageBoxOneMediator, notice);
    }
  } else {
    SendRandomPlaceCity();
  }
}

MessageBoxOneParameter PlayerModule::GetReplaceOpenParameter() {
  return {.Title = Utils::I18N("id_uppercase_oops"),
          .Content = Utils::I18N("wall_defense_destroyed_description"),
          .ButtonText = Utils::I18N("id_uppercase_confirm"),
          // Closing the box calls it, too, after a confirmation.
          .CloseCallback = To<&PlayerModule::RandomPlaceCity>(this)};
}

// Runs when the notice closes. Dialogs and popups go first, so that they don't cover the map when
// OnCityReplaceCallback moves the view.
void PlayerModule::RandomPlaceCity() {
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  SendRandomPlaceCity();
}

void PlayerModule::SendRandomPlaceCity() {
  SendRequest(CityReplaceParameter());
}

void PlayerModule::OnCityReplaceCallback(bool success, const BaseServiceResponse&) {
  // With the map closed nothing follows here, and the view stays where it is.
  if (success && IsMapOpen() && City()) {
    const Coordinate place(static_cast<int32_t>(Kid()), City()->map_x, City()->map_y);
    GotoUtils::GotoMapLocation(place, [](const Coordinate& seen, engine::Vector3) {
      // Looked up on arrival instead of being captured, since the map may be gone by then; the
      // animation is then left out.
      if (const auto map = KingdomMediator::Find()) {
        map->PlayMoveInAnimation(seen);
      }
    });
  }
}

void PlayerModule::SendNotifyPlayerLevelup(int32_t level) {
  SendRequest(PlayerNotifyLastLevelParameter(level));
}

void PlayerModule::OnNotifyPlayerLevelupCallback(bool success, const BaseServiceResponse& response) {
  if (!success) {
    return;
  }
  if (const Json* level = response.payload.Find("last_notify_level")) {
    // The level never falls: with 8 held, a late answer of 7 leaves 8. The check afterwards
    // announces the user's level if it is still above that.
    LastNotifyLevel = std::max(LastNotifyLevel, level->AsInt());
    CheckLordLevelup();
  }
}

// Other players.

void PlayerModule::GetPlayerInfo(int64_t uid, Ref<engine::RectTransform> lockable, OnAnswer onsuccess) {
  SendRequest(PlayerGetInfoParameter(uid), lockable, std::move(onsuccess));
}

void PlayerModule::OnPlayerGetInfoCallback(bool success, const BaseServiceResponse& response) {
  const auto* callback = response.UserDataAs<OnAnswer>();
  // A failure is dropped without a call, so a caller must not count on its callback to end a state
  // of waiting.
  if (success && callback && *callback) {
    (*callback)(response);
  }
}

// A known row is handed over before this method returns, and an unknown one only after the
// server's answer, so a caller must be ready for both. The known row is not asked for anew.
void PlayerModule::GetPlayerInfo(int64_t uid, OnPlayer onsuccess) {
  if (const auto known = DBRefer::UserInfoDatabase().FindCell(uid)) {
    onsuccess(known);
  } else {
    RequestPlayerInfo(uid, std::move(onsuccess));
  }
}

// Asks even if the row is known. The callback gets what the table holds after the answer, which
// may be no row at all, and isn't called when the request fails.
void PlayerModule::RequestPlayerInfo(int64_t uid, OnPlayer onsuccess) {
  GetPlayerInfo(uid, {}, OnAnswer([uid, callback = std::move(onsuccess)](const BaseServiceResponse&) {
                  callback(DBRefer::UserInfoDatabase().FindCell(uid));
                }));
}

void PlayerModule::ViewPlayerInfo(int64_t uid, Ref<engine::RectTransform> lockable) {
  // The player's own profile opens without a request.
  if (uid == _uid) {
    Open<PlayerProfileUIMediator>();
    return;
  }
  // The place is noted when the request is sent and compared when the answer comes.
  GetPlayerInfo(uid, lockable, OnAnswer([uid, here = Whereabouts()](const BaseServiceResponse& response) {
                  if (here.IsSame()) {  // otherwise the player is doing something else by now
                    Open<PlayerProfileOtherUIMediator>(OtherProfileParameter::Of(uid, response.payload));
                  }
                }));
}

// Requests for the local player.

void PlayerModule::SetLanguage(const std::string& language, OnResult callback) {
  SendRequest(PlayerSetLanguageParameter(language), Lockable::Screen(), std::move(callback));
}

void PlayerModule::UpdateSignature(const std::string& signature, OnResult callback) {
  SendRequest(PlayerUpdateSignatureParameter(signature), Lockable::Screen(), std::move(callback));
}

// Passes failures on as well, unlike OnPlayerGetInfoCallback, so a window can stay open after a
// refusal.
void PlayerModule::OnResponseCallback(bool success, const BaseServiceResponse& response) {
  const auto* callback = response.UserDataAs<OnResult>();
  if (callback && *callback) {
    (*callback)(success, response);
  }
}

void PlayerModule::CheckCityName(const std::string& name) {
  SendRequest(CityCheckCityNameParameter(name));
}

void PlayerModule::SendChangeEquipGroup(int32_t group, Ref<engine::RectTransform> lockable) {
  SendRequest(PlayerChangeEquipmentGroupParameter(group), lockable);
}

void PlayerModule::OnPlayerChangeGroupCallBack(bool success, const BaseServiceResponse&) {
  if (success) {
    Toast("toast_quick_equip_success");
  }
}

void PlayerModule::LoadCodeExchange(const std::string& code) {
  SendRequest(PlayerExchangeCodeParameter(code));
}

void PlayerModule::LoadDeepLinkExchange(const std::string& code) {
  SendRequest(PlayerExchangeDeepLinkParameter(code));
}
