// The answer of the login, step by step, and a few pushes that concern the whole game.
#include "game/startup/call_init_module.h"

#include "data/db/city.h"
#include "data/db/user_info.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/joining/alliance_recommend_module.h"
#include "game/features/beast/beast_module.h"
#include "game/features/chat/community/community_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/city/city_module.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/shell/feature_open_module.h"
#include "game/startup/europe_module.h"
#include "game/startup/missed_results.h"
#include "game/startup/restart_error_popup_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/startup/startup_loader_module.h"
#include "game/ui/marquee_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/alliance.h"
#include "net/requests/call.h"
#include "net/requests/loader.h"
#include "net/requests/player.h"
#include "sdk/device/outside_kits.h"
#include "sdk/distribution_manager.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_payment.h"
#include "sdk/pl_push.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/platform/deep_link_util.h"

// Sends the login call and works through its answer in a fixed order: token and ids first, then
// the check for the player's rows, the per-user values, the two data queries and last the event
// for the rest of the game. The same path serves a login and a re-synchronisation; is_sync_data
// decides which steps are left out. A second strand collects two flags, contacts and alliance
// members, from separate events and loads the private chat history once both are set and the
// real-time service is up. The remaining handlers turn server pushes into a restart or a marquee
// line.
REGISTER_MODULE(CallInitModule);

namespace {

// Both ways to fail end here, a refused call and an answer without the player's rows. The caller
// returns right after it, so no CallInitEvent follows.
void ReportFailedInit(const std::string& details) {
  NLogger::Error("[CallInitModule]OnInitResponse: CallInit failed.{0}", details);
  NewbieModule::TraceExLog("CallInit failed");
  Utils::RestartForNetError(LogException::ERROR_CALLINIT_FAILED, {}, "ERROR_CALLINIT_FAILED");
}

void TakeUserStatus(const UserStatus& status) {
  ModuleRefer::PlayerModule().LastNotifyLevel = status.last_notify_level;
  ModuleRefer::BeastModule().LastNotifyLevel = status.beast_last_notify_level;
  ModuleRefer::PlayerModule().AllianceJoined = status.alliance_join == 1;
  ModuleRefer::CommunityModule().IsGotReward = status.social_like_reward == 1;
  // Inverted, unlike the flags above: 0 from the server gives true here.
  ModuleRefer::CityModule().FirstUsingExtraBuildingQueue = status.early_free_build_queue == 0;
}

// Dereferences UserInfo() and City() unchecked. That holds because EnterUser runs just for a uid
// other than 0, after ApplyInit has found both rows.
void TellCustomerSupport(const PlayerModule& player) {
  const UserInfoDatabaseCell& user = *player.UserInfo();
  const std::string server = std::to_string(player.City()->current_kid);
  const std::string account = std::to_string(player.Kvid());
  std::string language = user.language;
  // Works on a copy: "pt-BR" goes to SetSDKLanguage as "pt_BR", while SetUserInfo below still gets
  // the user's own spelling with the hyphen.
  std::ranges::replace(language, '-', '_');
  CustomerSupportKit& support = *CustomerSupportKit::Current();
  support.SetServerId(server);
  support.SetSDKLanguage(language);
  support.SetUserInfo({.name = user.name,
                       .serverId = server,
                       .accountId = account,
                       .userId = std::to_string(user.uid),
                       .level = std::to_string(player.City()->level),
                       .vipLevel = std::to_string(ModuleRefer::VipModule().UserVipLevel()),
                       .isPaying = user.is_pay != 0,
                       .language = user.language});
  DistributionManager::Instance().forgetCustomerSupportMessage();  // it may be another account's
  support.SetUnreadMessageFetchUid(account);
}

// Has the same precondition as TellCustomerSupport. The server named here is the user's kid, not
// the city's current_kid that support is given, so the two reports can name different servers.
void TellPublisher(const PlayerModule& player) {
  const UserInfoDatabaseCell& user = *player.UserInfo();
  const std::string uid = std::to_string(player.Uid());
  const std::string server = std::to_string(user.kid);
  const std::string level = std::to_string(player.City()->level);
  const std::string vip = std::to_string(ModuleRefer::VipModule().UserVipLevel());
  PLAttributionHelper::GetInstance().gameServerUserLoggedIn(uid, server, level, vip, user.language);
  PLBI::GetInstance().gameServerUserLoggedIn(uid, {}, server, level, vip, user.language);
  PLPayment::GetInstance().gameServerUserLoggedIn(uid, {}, server, level, vip, user.language);
  PLBI::GetInstance().setBIExtendJobj("pl_tag", ToText(user.pl_tag));
}

}  // namespace

// The handlers bound with Answer take the result flag and must deal with a failure themselves; the
// one bound with Success takes no result at all.
void CallInitModule::OnRegister() {
  Listen().Answer<CallInitParameter>(&CallInitModule::OnInitResponse);
  Listen().Success<AllianceGetAllianceMemberInfoParameter>(&CallInitModule::OnAllianceMemberInfo);
  Listen().Answer<PlayerExchangeDeepLinkParameter>(&CallInitModule::OnCodeExchanged);
  Listen().Event(EventConstant::CONTACTS_UPDATE, &CallInitModule::OnContactsUpdate);
  Listen().Event(EventConstant::LYR_RECONNECTED, &CallInitModule::OnReconnected);
  Listen().Push(PushConstant::CLIENT_RESTART, [] { Utils::RestartGame(); });
  Listen().Push(PushConstant::SYSTEM_MARQUEE_PUSH, &CallInitModule::OnAnnouncement);
  Listen().Push(PushConstant::CUSTOM_MARQUEE_PUSH, &CallInitModule::OnAnnouncementWithKey);
}

// The waiting routine touches this module's flags when it resumes, so it must not outlive the
// module.
void CallInitModule::OnRemove() {
  engine::StopRoutine(_historyWait);
}

// Just stores the values. EnterUser reads them when a login is answered, so they must be set
// before that; a re-synchronisation does not connect again and ignores them.
void CallInitModule::SetLyrParam(const std::string& host, int port, int projectId, int timeout, bool direct) {
  _lyrHost = host;
  _lyrPort = port;
  _lyrProjectId = projectId;
  _lyrTimeout = timeout;
  _direct = direct;
}

// The callback travels with the request as its user data, and OnInitResponse takes it out again.
void CallInitModule::CallInit(bool empty_city, bool is_sync_data, InitCallback callback) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  SendRequest(CallInitParameter(player.Kvid(), GameSettings::LastKID(), player.PassportSessionKey,
                                Localization::Instance().CurrentLanguage(),
                                PLPush::GetInstance().getPushDeviceMessage(), empty_city, is_sync_data),
              {}, CallInitUserData{std::move(callback)});
}

void CallInitModule::OnInitResponse(bool result, const BaseServiceResponse& response) {
  // Stands before the check of the result, so the caller hears of a failure too, ahead of the
  // restart.
  if (const auto* userData = response.UserDataAs<CallInitUserData>()) {
    userData->callback(result, response);
  }
  if (!result) {
    ReportFailedInit(response.payload.Write());
    return;
  }
  CallInitEvent event;
  event.payload = InitResponse::Decode(response.payload);
  event.param = response.ParamAs<CallInitParameter>();
  // An answer that cannot be decoded skips ApplyInit but still raises the event, with an empty
  // payload, so listeners must check it. If the request's parameter is missing, the answer counts
  // as a login, here and below.
  if (event.payload && !ApplyInit(*event.payload, event.param && event.param->is_sync_data)) {
    ReportFailedInit(" The player's rows are missing.");  // not the payload: it holds the tokens
    return;
  }
  if (!event.param || !event.param->is_sync_data) {
    MissedResults::Take(response.payload["last_results"]);
  }
  // Raised last, so that listeners find the modules already filled and the queries already sent.
  RaiseEvent(event);
  RaiseEvent(EventConstant::LUA_MODEL_INIT);
}

// On false the token, the logger's uid and the player's uid have already changed, but none of the
// per-user values has been taken over. The caller has to treat that as a failed login.
bool CallInitModule::ApplyInit(const InitResponse& init, bool is_sync_data) {
  ServiceManager::Instance().Token = init.token;
  LoggerManager::Instance().Uid = init.uid;
  PlayerModule& player = ModuleRefer::PlayerModule();
  player.Release();
  player.SetUid(init.uid);
  // With uid 0 there is no player yet, so no rows are demanded. EnterUser is then skipped as well,
  // while the general values and LoadOtherGameData still have their turn.
  if (init.uid != 0 && (!player.UserInfo() || !player.City())) {
    return false;
  }
  TakeUserStatus(init.user_status);
  ModuleRefer::FeatureOpenModule().SetInitFeatureState(init.feature);
  ModuleRefer::VipModule().ConsecutiveLoginDays = init.consecutive_login_days;
  if (init.uid != 0) {
    EnterUser(init, is_sync_data);
  }
  ModuleRefer::WorldModule().MaxKid = init.max_kid;
  ModuleRefer::AllianceTechModule().SetTechCd(init.alliance_donation);
  ModuleRefer::HeadquaterModule().kingdomWarFlagGroup = init.kingdom_war_flag_group;
  ModuleRefer::ModModule().SetQuestionnaireUrl(init.mod_questionnaire_url);
  LoadOtherGameData();
  return true;
}

void CallInitModule::EnterUser(const InitResponse& init, bool is_sync_data) {
  PlayerModule& player = ModuleRefer::PlayerModule();
  player.ProfanityFilter = init.ProfanityFilter();
  // Language, real-time connection and user agreement belong to a login. A re-synchronisation
  // leaves them as they are in the running game, and renews just the filter and the reports to the
  // SDKs.
  if (!is_sync_data) {
    Localization::Instance().SetCurrentLanguage(player.UserInfo()->language);
    if (GameSettings::EnableLyr()) {
      ServiceManager::Instance().ConnectLyr(_lyrHost, _lyrPort, _lyrProjectId,
                                            player.UserInfo()->chat_channel, init.chat_token, _lyrTimeout,
                                            _direct);
    }
    ModuleRefer::EuropeModule().ShouldShowUserAgreement = init.show_user_agreement;
  }
  TellCustomerSupport(player);
  TellPublisher(player);
  // CallInit sent the stored value with the request. Once a known player is in, it is reset, so
  // the next call sends 0 unless something sets it again.
  GameSettings::SetLastKID(0);
}

void CallInitModule::LoadOtherGameData() {
  // These take what the two queries bring: they must listen before those are sent.
  ModuleCatalogue::WakeAll(Wake::BeforeFirstData);
  // So must these. The tutorial's offline server answers before Send returns.
  ModuleRefer::DailyPackageModule().LoadDailyPackages(true, false);
  ModuleRefer::StartupLoaderModule().LoadData();
  // Without an alliance there is no member list to wait for. With the flag set here, the contacts
  // alone are enough for TryLoadP2PHistory.
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    _allianceMembersReady = true;
  }
  SendRequest(LoaderMainParameter());
  SendRequest(LoaderBranchParameter());
  ModuleRefer::AllianceRecommendModule().FirstLoginCheckRecommend();
  DeepLinkUtil::ExecuteCodeExchange();
}

void CallInitModule::OnCodeExchanged(bool success, const BaseServiceResponse& response) {
  if (!success && RestartErrorPopupModule::IsAnyNew()) {
    return;  // the connection was lost, so the server may not have heard of it: the restart asks once more
  }
  const std::string* code = DeepLinkUtil::DeepLinkParams().Find(DeepLinkUtil::ACTION_CODE);
  // The link may have changed while the request was under way. If "A1" was sent and the stored
  // code is now "B2", B2 stays for its own exchange. A matching code is used up even when the
  // server refused it, so it is not tried at each login.
  if (code != nullptr && response.ParamAs<PlayerExchangeDeepLinkParameter>()->code == *code) {
    DeepLinkUtil::UseUp(DeepLinkUtil::ACTION_CODE);
  }
}

void CallInitModule::OnContactsUpdate() {
  _contactsReady = true;
  TryLoadP2PHistory();
}

void CallInitModule::OnAllianceMemberInfo() {
  _allianceMembersReady = true;
  TryLoadP2PHistory();
}

/// Private lines that came meanwhile are in the history. Only some scenes log in anew, which would load it.
void CallInitModule::OnReconnected() {
  _allianceMembersReady = true;  // they are known since the login
  // The flag above was cleared by the last history load. With it set again, the next
  // CONTACTS_UPDATE is enough to start another.
  ModuleRefer::ContactsChatModule().LoadContacts();
}

// Called after either flag is set, so contacts and members may come in any order and the later one
// starts the wait. While a wait is running no second one starts, since its load will cover the
// newer update too.
void CallInitModule::TryLoadP2PHistory() {
  if (_contactsReady && _allianceMembersReady && !engine::IsRoutineRunning(_historyWait)) {
    _historyWait = CoroutineManager::Start(LoadP2PHistoryOnceConnected());
  }
}

// Looks once a second until the real-time service is ready. The flags are cleared after the wait,
// not before, so updates that came meanwhile are served by this one load; a later load needs both
// flags anew.
engine::Routine CallInitModule::LoadP2PHistoryOnceConnected() {
  while (!ServiceManager::Instance().IsLyrReady()) {
    co_await engine::Seconds(1);
  }
  _contactsReady = _allianceMembersReady = false;
  ModuleRefer::ContactsChatModule().LoadAllP2PHistory();
}

void CallInitModule::OnAnnouncement(const Json& announcement) {
  // An announcement without a text in the current language is dropped; there is no fallback to
  // another language.
  if (const Json* text = announcement["content"].Find(Localization::Instance().CurrentLanguage())) {
    ModuleRefer::MarqueeModule().AddMarqueeHorizontal(text->AsText());
  }
}

void CallInitModule::OnAnnouncementWithKey(const Json& announcement) {
  if (!announcement.IsObject()) {
    return;
  }
  // The arguments keep the order of "param", because the translated text gets them as a list,
  // without names.
  std::vector<std::string> arguments;
  for (const Json& argument : announcement["param"].Items()) {
    arguments.push_back(argument.AsText());
  }
  ModuleRefer::MarqueeModule().AddMarqueeHorizontal(Utils::I18N(announcement["key"].AsText(), arguments));
}
