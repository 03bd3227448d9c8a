// SettingModule: applies the player's settings, and turns running timers into reminders while the game is
// away.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class IJob;

namespace engine {
class RectTransform;
}

class SettingModule : public BaseModule {
 public:
  bool OpenMonthNotification = false;  // until the month card's window has been opened

  void OnRegister() override;
  void OnRemove() override;

  bool MusicOn() const;
  void SetMusicOn(bool isOn);
  bool SfxOn() const;
  void SetSfxOn(bool isOn);
  bool UseWWW() const;
  void SetUseWWW(bool isOn);
  bool EnableLog() const;
  void SetEnableLog(bool isOn);
  bool EnableOtaDownload() const;
  void SetEnableOtaDownload(bool isOn);
  /// Whether others may look at the player's equipment; kept by the server.
  SentRequest SetDisplayEquipment(bool isShown, const Lockable& lockable);

  /// The groups of reminders that the player switches, kept by the server.
  bool IsNotificationOn(int notificationGroup) const;
  SentRequest RequestSaveNotificationConfig(int notificationGroup, bool turnOn, const Lockable& lockable);

  /// Replaces all reminders by those for the timers that run now.
  void SetLocalNotifications();
  void CancalNotificaions();
  /// Takes the player to the place that a reminder was about, if one opened the game.
  void HandleNotificationFocus();

  /// What a reminder brings back when it opens the game.
  static std::string CreateMsgData(const std::string& s_notification, int i_slot);

 private:
  void OnApplicationPause(bool pause);

  // In local_notifications.cpp.
  void CreateJobNotification(const std::shared_ptr<IJob>& job);
  void CreateConstructionNotification(const std::shared_ptr<IJob>& job);
  void CreateTransformNotification(const std::shared_ptr<IJob>& job);
  void CreateTrainTroopsNotification(const std::shared_ptr<IJob>& job);
  void CreateResourceCombineNotification(const std::shared_ptr<IJob>& job);
  void CreateResearchNotification(const std::shared_ptr<IJob>& job);
  void CreateForgeEquipmentNotification(const std::shared_ptr<IJob>& job);
  void CreateResourceNotification();
  void CreateVaultNotifications();
  void CreateStaminaFullNotification();
  void CreateLimitMissionNotification();
  void CreateAllianceCDNotification();
  void CreateCityProtectNotification();
  void CreateTimerChestNotification();
  void CreateAFKNotifications();
};
