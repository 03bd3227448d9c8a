// SettingMainPageUIMediator: the first page of the settings, which leads to all others.
#include "data/config/game_configs.h"
#include "framework/core/event_manager.h"
#include "game/base/city_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/account/parameters.h"
#include "game/startup/text_window.h"
#include "game/ui/kit.h"

// Shows a grid of buttons, each leading to another window. Describe builds the grid and ties a
// click to its method, which opens a window by name or by type. The entry for more games depends
// on the game's configuration: it is checked when the page opens, to show or hide the button, and
// once more at the click. The account and community entries also raise an event with the button's
// name before they open their windows.
class SettingMainPageUIMediator : public Window<> {
 public:
  using Self = SettingMainPageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { SetVisible(_moreGames, HasMoreGames()); }
  static bool HasMoreGames();
  void OnSettingClick() { UIManager::Instance().Open(UINameConstant::SettingGameUIMediator); }
  void OnAccountClick();
  void OnNotificationClick() { UIManager::Instance().Open(UINameConstant::SettingNotificationUIMediator); }
  void OnLanguageClick() { UIManager::Instance().Open(UINameConstant::SettingLanguageUIMediator); }
  void OnCommunityClick();
  void OnTermOfService() {
    // The title's key comes first, then the content's; the text window gets both as its parameter.
    Open<TextUIMediator>({"id_uppercase_terms_of_service", "settings_terms_of_service_content"});
  }
  void OnPrivacyPolicy() {
    Open<TextUIMediator>({"id_uppercase_privacy_policy", "settings_privacy_policy_content"});
  }
  void OnMoreGame();

  Ref<engine::Button> _moreGames;
};

REGISTER_WINDOW(SettingMainPageUIMediator);

void SettingMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_settings");
  Pane menu = window.Grid(4);
  // Gives the entries the same size and form. The name is what an entry is known by elsewhere, so
  // it has to be unique in the grid.
  const auto entry = [&](Binding button, const char* name, const char* sprite, const char* label,
                         OwnerMethod<> onClick) {
    menu.IconButton(std::move(button), sprite, onClick).Name(name).Caption(label).Size(0, 240);
  };
  // The empty binding means that no field refers to the button, as nothing has to be changed on it
  // later.
  entry({}, "p_btn_game_settings", "sp_icon_settings", "id_game_settings", &Self::OnSettingClick);
  entry({}, "p_btn_account", "sp_icon_item_key", "id_account", &Self::OnAccountClick);
  entry({}, "p_btn_notifications", "sp_icon_bell", "id_notifications", &Self::OnNotificationClick);
  entry({}, "p_btn_language", "sp_icon_language", "id_language", &Self::OnLanguageClick);
  entry({}, "p_btn_community", "sp_icon_alliance_help", "id_community", &Self::OnCommunityClick);
  entry({}, "p_btn_terms_of_service", "sp_icon_item_scroll", "id_terms_of_service", &Self::OnTermOfService);
  entry({}, "p_btn_privacy_policy", "sp_icon_lock", "id_privacy_policy", &Self::OnPrivacyPolicy);
  // Bound to a field, unlike the others, because OnOpen shows or hides it.
  entry(BIND(_moreGames), "p_btn_more_games", "sp_icon_gift", "id_more_games", &Self::OnMoreGame);
}

bool SettingMainPageUIMediator::HasMoreGames() {
  // The fallback of 0 hides the entry when the configuration has no value, and a value such as 2
  // hides it as well.
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::PLAY_MORE_BUTTUON_DISPLAY, 0) ==
         1;
}

namespace {

void TellGuide(const char* button) {
  // The button's name has to be the one given in Describe, or a listener that goes by the name
  // won't recognise it.
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::SettingMainPageUIMediator, button));
}

}  // namespace

void SettingMainPageUIMediator::OnAccountClick() {
  // Raised first, so the event goes out before the new window is asked for.
  TellGuide("p_btn_account");
  Open<AccountMainPageUIMediator>();
}

void SettingMainPageUIMediator::OnCommunityClick() {
  TellGuide("p_btn_community");
  Open<CommunityUIMediator>();
}

void SettingMainPageUIMediator::OnMoreGame() {
  // The button's visibility is set just once for each opening, so the click asks the configuration
  // again.
  if (HasMoreGames()) {
    UIManager::Instance().Open(UINameConstant::MoreGameUIMediator);
  }
}
