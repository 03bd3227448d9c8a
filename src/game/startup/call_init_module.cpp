// The answer of the login, step by step, and a few pushes that concern the whole game.
#include "game/startup/call_init_module.h"

#include "data/db/city.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/feature_open/feature_open_module.h"
#include "game/features/newbie/newbie_module.h"
#include "game/features/kingdom/world_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/europe_module.h"
#include "game/startup/game_settings.h"
#include "game/startup/startup_loader_module.h"
#include "game/ui/marquee_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/call.h"
#include "net/requests/loader.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_payment.h"
#include "sdk/pl_push.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"

REGISTER_MODULE(CallInitModule);

namespace {

/// Modules that take what the loader queries bring: they must listen before the queries are sent.
constexpr const char* LoaderListeners[] = {
    "WorldModule",
    "ContactsChatModule",
    "DailyPackageModule",
    "ResearchModule",
    "LimitedTimeChestModule",
    "ChatModule",
    "BookmarkModule",
    "VaultModule",
    "AllianceRecommendModule",
    "DiyLotteryModule",
    "WarListModule",
    "AllianceVaultModule",
    "BeastDungeonModule",
    "TradePostModule",
    "AllianceModule",
    "AllianceTechModule",
    "CityPVEModule",
    "HudActivitiesModule",
    "WoundedCompensationModule",
    "ResistanceDonationModule",
    "FeatureOpenModule",
    "LevelGiftModule",
};

}  // namespace

void CallInitModule::OnRegister() {
  ServiceManager& services = ServiceManager::Instance();
  services.AddResponseCallback(CallInitParameter::SERVICE_EVENT_NAME,
                               To<&CallInitModule::OnInitResponse>(this));
  services.AddResponseCallback(PushConstant::CLIENT_RESTART, To<&CallInitModule::OnRestartPush>(this));
  services.AddResponseCallback(PushConstant::SYSTEM_MARQUEE_PUSH, To<&CallInitModule::OnAnnouncement>(this));
  services.AddResponseCallback(PushConstant::CUSTOM_MARQUEE_PUSH,
                               To<&CallInitModule::OnAnnouncementWithKey>(this));
}

void CallInitModule::OnRemove() {
  ServiceManager& services = ServiceManager::Instance();
  services.RemoveResponseCallback(CallInitParameter::SERVICE_EVENT_NAME,
                                  To<&CallInitModule::OnInitResponse>(this));
  services.RemoveResponseCallback(PushConstant::CLIENT_RESTART, To<&CallInitModule::OnRestartPush>(this));
  services.RemoveResponseCallback(PushConstant::SYSTEM_MARQUEE_PUSH,
                                  To<&CallInitModule::OnAnnouncement>(this));
  services.RemoveResponseCallback(PushConstant::CUSTOM_MARQUEE_PUSH,
                                  To<&CallInitModule::OnAnnouncementWithKey>(this));
}

void CallInitModule::SetLyrParam(const std::string& host, int port, int projectId, int timeout, bool direct) {
  _lyrHost = host;
  _lyrPort = port;
  _lyrProjectId = projectId;
  _lyrTimeout = timeout;
  _direct = direct;
}

void CallInitModule::CallInit(bool empty_city, bool is_sync_data, InitCallback callback) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  ServiceManager::Instance().Send(std::make_shared<CallInitParameter>(
                                      player.Kvid(), GameSettings::LastKID(), player.PassportSessionKey,
                                      Localization::Instance().CurrentLanguage(),
                                      PLPush::GetInstance().getPushDeviceMessage(), empty_city, is_sync_data),
                                  {}, CallInitUserData{std::move(callback)});
}

void CallInitModule::OnInitResponse(bool result, const BaseServiceResponse& response) {
  if (const auto* userData = response.UserDataAs<CallInitUserData>()) {
    userData->callback(result, response);
  }
  const auto param = response.ParamAs<CallInitParameter>();
  const bool isSynchronising = param && param->is_sync_data;
  if (!result || (response.payload.IsObject() && !ApplyInit(response.payload, isSynchronising))) {
    NLogger::Error("[CallInitModule]OnInitResponse: CallInit failed.{0}", response.payload.Write());
    NewbieModule::TraceExLog("CallInit failed");
    Utils::RestartForNetError(LogException::ERROR_CALLINIT_FAILED, {}, "ERROR_CALLINIT_FAILED");
    return;
  }
  CallInitEvent event;
  event.payload = response.payload.IsObject() ? response.payload : Json();
  event.param = param;
  EventManager::Instance().TriggerEvent(event);
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::LUA_MODEL_INIT));
}

bool CallInitModule::ApplyInit(const Json& init, bool is_sync_data) {
  const int64_t uid = init["uid"].AsLong();
  ServiceManager::Instance().Token = init["token"].AsText();
  LoggerManager::Instance().Uid = uid;
  PlayerModule& player = ModuleRefer::PlayerModule();
  player.Release();
  player.SetUid(uid);
  if (uid != 0 && (!player.UserInfo() || !player.City())) {
    return false;
  }
  ModuleRefer::WorldModule().MaxKid = init["max_kid"].AsLong();
  const Json& status = init["user_status"];
  player.LastNotifyLevel = status["last_notify_level"].AsInt();
  player.AllianceJoined = status["alliance_join"].AsInt() == 1;
  const Json& feature = init["feature"];
  if (uid != 0) {
    player.ProfanityFilter = feature["profanity_filter"].AsBool();
  }
  ModuleRefer::FeatureOpenModule().SetInitFeatureState(
      {.profanity_filter = feature["profanity_filter"].AsBool(),
       .alliance_ceremony = feature["alliance_ceremony"].AsBool()});
  if (uid != 0) {
    EnterUser(init, is_sync_data);
  }
  LoadOtherGameData();
  return true;
}

void CallInitModule::EnterUser(const Json& init, bool is_sync_data) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto& user = player.UserInfo();
  if (!is_sync_data) {
    Localization::Instance().SetCurrentLanguage(user->language);
    if (GameSettings::EnableLyr()) {
      ServiceManager::Instance().ConnectLyr(_lyrHost, _lyrPort, _lyrProjectId, user->chat_channel,
                                            init["chat_token"].AsText(), _lyrTimeout, _direct);
    }
    ModuleRefer::EuropeModule().ShouldShowUserAgreement = init["show_user_agreement"].AsBool();
  }
  const std::string uid = std::to_string(player.Uid());
  const std::string server = std::to_string(user->kid);
  const std::string level = std::to_string(player.City()->level);
  const std::string vip = "0";
  PLAttributionHelper::GetInstance().gameServerUserLoggedIn(uid, server, level, vip, user->language);
  PLBI::GetInstance().gameServerUserLoggedIn(uid, {}, server, level, vip, user->language);
  PLPayment::GetInstance().gameServerUserLoggedIn(uid, {}, server, level, vip, user->language);
  PLBI::GetInstance().setBIExtendJobj("pl_tag", ToText(user->pl_tag));
  GameSettings::SetLastKID(0);
}

void CallInitModule::LoadOtherGameData() {
  for (const char* module : LoaderListeners) {
    ModuleCatalogue::Wake(module);
  }
  ServiceManager::Instance().Send(std::make_shared<LoaderMainParameter>());
  ServiceManager::Instance().Send(std::make_shared<LoaderBranchParameter>());
  ModuleRefer::StartupLoaderModule().LoadData();
}

void CallInitModule::OnRestartPush(bool, const BaseServiceResponse&) {
  Utils::RestartGame();
}

void CallInitModule::OnAnnouncement(bool result, const BaseServiceResponse& response) {
  const Json* text = response.payload["content"].Find(Localization::Instance().CurrentLanguage());
  if (result && text != nullptr) {
    ModuleRefer::MarqueeModule().AddMarqueeHorizontal(text->AsText());
  }
}

void CallInitModule::OnAnnouncementWithKey(bool result, const BaseServiceResponse& response) {
  if (!result || !response.payload.IsObject()) {
    return;
  }
  std::vector<std::string> arguments;
  for (const Json& argument : response.payload["param"].Items()) {
    arguments.push_back(argument.AsText());
  }
  ModuleRefer::MarqueeModule().AddMarqueeHorizontal(Utils::I18N(response.payload["key"].AsText(), arguments));
}
