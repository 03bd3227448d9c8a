// Switches that take effect at once, and those that the server keeps.
#include "game/startup/settings/setting_module.h"

#include "data/db/user_info.h"
#include "data/notification_constant.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/io_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "net/requests/player.h"

// Applies the settings and stores them, and passes those that the server keeps on to it. A setter
// for a device setting does two things: it changes the running system, such as the volume, and
// writes the value through GameSettings. The getters read the stored value back, so the module
// holds no copy. Equipment and notification settings are read from the user's record and changed
// by requests.
REGISTER_MODULE(SettingModule, Wake::AtBoot);

void SettingModule::OnRegister() {
  // Feeds the stored values through their own setters: the volumes, the transport and the log
  // level have to be set anew in each run.
  SetMusicOn(MusicOn());
  SetSfxOn(SfxOn());
  SetUseWWW(UseWWW());
  SetEnableLog(EnableLog());
  OpenMonthNotification = true;
  GameFacade::Instance().onApplicationPause.Add(To<&SettingModule::OnApplicationPause>(this));
}

void SettingModule::OnRemove() {
  // Builds the same delegate as OnRegister did, so that it is found and taken out; otherwise a
  // pause would still call the removed module.
  GameFacade::Instance().onApplicationPause.Remove(To<&SettingModule::OnApplicationPause>(this));
}

bool SettingModule::MusicOn() const {
  return GameSettings::MusicOn();
}
void SettingModule::SetMusicOn(bool isOn) {
  // The switch is a volume of 1 or 0, with nothing between.
  SoundManager::Instance().SetBgmVolume(isOn ? 1.0f : 0.0f);
  GameSettings::SetMusicOn(isOn);
}

bool SettingModule::SfxOn() const {
  return GameSettings::SfxOn();
}
void SettingModule::SetSfxOn(bool isOn) {
  SoundManager::Instance().SetSfxVolume(isOn ? 1.0f : 0.0f);
  GameSettings::SetSfxOn(isOn);
}

bool SettingModule::UseWWW() const {
  return GameSettings::UseWWW();
}
void SettingModule::SetUseWWW(bool isOn) {
  IOManager::Instance().SetUseWWW(isOn);
  GameSettings::SetUseWWW(isOn);
}

bool SettingModule::EnableLog() const {
  return GameSettings::EnableLog();
}
void SettingModule::SetEnableLog(bool isOn) {
  GameSettings::SetEnableLog(isOn);
  // Off doesn't silence the log: errors are still written.
  NLogger::SetSeverity(static_cast<int>(isOn ? LogSeverity::Trace : LogSeverity::Error));
}

bool SettingModule::EnableOtaDownload() const {
  return GameSettings::EnableOtaDownload();
}
void SettingModule::SetEnableOtaDownload(bool isOn) {
  GameSettings::SetEnableOtaDownload(isOn);
  AssetBundleSynchro::Instance().RequestUpdateOta = isOn;
}

SentRequest SettingModule::SetDisplayEquipment(bool isShown, const Lockable& lockable) {
  // Keys of a JSON object are strings, so the number of the setting is turned into text.
  const Json setting = Json::Object({{std::to_string(SettingConstant::Permit_OtherEquipment), isShown}});
  // Nothing is stored here. The caller gets the request, to react if it isn't done.
  return SendRequest(PlayerSetSettingParameter(setting), lockable);
}

bool SettingModule::IsNotificationOn(int notificationGroup) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  // Without a record, or with no groups in it, every group counts as off.
  if (!user || user->Notifications().empty()) {
    return false;
  }
  // A group that is missing among others counts as on: if just group 2 is stored, as off, then 2
  // gives false and 3 gives true.
  return user->Notifications().Get(notificationGroup, true);
}

SentRequest SettingModule::RequestSaveNotificationConfig(int notificationGroup, bool turnOn,
                                                         const Lockable& lockable) {
  return SendRequest(PlayerSetNotificationConfigParameter(notificationGroup, turnOn), lockable);
}

void SettingModule::OnApplicationPause(bool pause) {
  // Local notifications are set when the player leaves and cancelled on return, so they are
  // pending only while the game is paused.
  if (pause) {
    SetLocalNotifications();
  } else {
    CancalNotificaions();
  }
}
