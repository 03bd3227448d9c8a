// One button for each page.
#include "game/startup/settings/setting_main_page_window.h"

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "engine/ui/widgets.h"
#include "framework/core/event_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/startup/text_window.h"

REGISTER_WINDOW(SettingMainPageUIMediator);

namespace {

void Open(const std::string& window) {
  UIManager::Instance().Open(window);
}

void OpenText(const char* title, const char* content) {
  UIManager::Instance().Open(UINameConstant::TextUIMediator,
                             std::make_shared<TextUIMediator::Parameter>(title, content));
}

bool HasMoreGames() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::PLAY_MORE_BUTTUON_DISPLAY, 0) ==
         1;
}

void TellGuide(const char* button) {
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::SettingMainPageUIMediator, button));
}

}  // namespace

void SettingMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_settings");
  window.Child("p_group_entries");
  const auto entry = [&window](const char* button, const char* text, const char* label,
                               void (Self::*method)()) {
    window.Child<engine::Button>(button).In("p_group_entries").Click(method);
    window.Child<engine::Text>(text).In(button).Label(label);
  };
  entry("p_btn_game_settings", "p_text_game_settings", "id_game_settings", &Self::OnSettingClick);
  entry("p_btn_account", "p_text_account", "id_account", &Self::OnAccountClick);
  entry("p_btn_notifications", "p_text_notifications", "id_notifications", &Self::OnNotificationClick);
  entry("p_btn_language", "p_text_language", "id_language", &Self::OnLanguageClick);
  entry("p_btn_community", "p_text_community", "id_community", &Self::OnCommunityClick);
  entry("p_btn_terms_of_service", "p_text_terms_of_service", "id_terms_of_service", &Self::OnTermOfService);
  entry("p_btn_privacy_policy", "p_text_privacy_policy", "id_privacy_policy", &Self::OnPrivacyPolicy);
  window.Bind(FIELD(_moreGames), "p_btn_more_games").In("p_group_entries").Click(&Self::OnMoreGame);
  window.Child<engine::Text>("p_text_more_games").In("p_btn_more_games").Label("id_more_games");
}

void SettingMainPageUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _moreGames->Object().SetActive(HasMoreGames());
}

void SettingMainPageUIMediator::OnSettingClick() {
  Open(UINameConstant::SettingGameUIMediator);
}

void SettingMainPageUIMediator::OnAccountClick() {
  TellGuide("p_btn_account");
  Open(UINameConstant::AccountMainPageUIMediator);
}

void SettingMainPageUIMediator::OnNotificationClick() {
  Open(UINameConstant::SettingNotificationUIMediator);
}

void SettingMainPageUIMediator::OnLanguageClick() {
  Open(UINameConstant::SettingLanguageUIMediator);
}

void SettingMainPageUIMediator::OnCommunityClick() {
  TellGuide("p_btn_community");
  Open(UINameConstant::CommunityUIMediator);
}

void SettingMainPageUIMediator::OnTermOfService() {
  OpenText("id_uppercase_terms_of_service", "settings_terms_of_service_content");
}

void SettingMainPageUIMediator::OnPrivacyPolicy() {
  OpenText("id_uppercase_privacy_policy", "settings_privacy_policy_content");
}

void SettingMainPageUIMediator::OnMoreGame() {
  if (HasMoreGames()) {
    Open(UINameConstant::MoreGameUIMediator);
  }
}
