// SettingMainPageUIMediator: the first page of the settings, which leads to all others.
#pragma once

#include "framework/ui/window_description.h"

// Declares the first page of the settings, with one click method for each entry of the menu.
class SettingMainPageUIMediator : public UIMediator {
 public:
  using Self = SettingMainPageUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSettingClick();
  void OnAccountClick();
  void OnNotificationClick();
  void OnLanguageClick();
  void OnCommunityClick();
  void OnTermOfService();
  void OnPrivacyPolicy();
  void OnMoreGame();

  // Kept in a field, since the entry isn't shown to every player; the other entries need no more
  // than their click methods.
  Ref<engine::Button> _moreGames;
};
