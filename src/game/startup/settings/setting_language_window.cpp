// Two lists to choose from. Another language for the game takes a restart.
#include "game/startup/settings/setting_language_window.h"

#include <algorithm>

#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(SettingLanguageUIMediator);

namespace {

using Renderers = std::vector<Ref<LanguageRenderer>>;

LanguageRenderer* Find(const Renderers& renderers, const std::string& code) {
  const auto found =
      std::find_if(renderers.begin(), renderers.end(),
                   [&code](const Ref<LanguageRenderer>& one) { return one && one->Locale() == code; });
  return found == renderers.end() ? nullptr : found->Get();
}

void Clear(Renderers& renderers) {
  for (const auto& old : std::exchange(renderers, {})) {
    if (old) {
      old->Object().SetActive(false);
      old->Place().SetParent(nullptr, false);
      engine::Destroy(&old->Object());
    }
  }
}

void Fill(Renderers& renderers, const std::vector<std::string>& codes, const Ref<engine::SceneObject>& cell,
          const Ref<engine::SceneObject>& grid, const LanguageRenderer::Callback& callback) {
  Clear(renderers);
  cell->SetActive(false);
  for (const std::string& code : codes) {
    if (Find(renderers, code) == nullptr) {
      auto* renderer = BrimGUIUtils::AttachChild<LanguageRenderer>(grid.Get(), cell.Get());
      renderer->Set(code, callback);
      renderers.emplace_back(renderer);
    }
  }
}

void Select(const Renderers& renderers, const std::string& code) {
  if (LanguageRenderer* renderer = Find(renderers, code)) {
    renderer->SetSelected(true);
  }
}

/// The server names the language at every login, so it has to agree first.
void RestartIn(const std::string& code) {
  ModuleRefer::PlayerModule().SetLanguage(code, [code](bool isSet, const BaseServiceResponse&) {
    if (isSet) {
      Localization::Instance().SetCurrentLanguage(code);
      Localization::Instance().ReloadLoadingLanguage();
      Utils::RestartGame();
    }
  });
}

}  // namespace

void SettingLanguageUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_settings");
  window.Child<engine::Text>("p_text_language_title_game").Label("id_language");
  window.Bind(FIELD(_gameGrid), "p_language_game_grid").Grid().Choices();
  window.Bind(FIELD(_gameCell), "p_language_game_cell").In("p_language_game_grid").Hidden();
  window.Child<LanguageRenderer>("p_language_game_cell").In("p_language_game_grid").Hidden();
  window.Child<engine::Text>("p_text_language_title_chat").Label("id_chat_translation_language");
  window.Bind(FIELD(_chatGrid), "p_language_chat_grid").Grid().Choices();
  window.Bind(FIELD(_chatCell), "p_language_chat_cell").In("p_language_chat_grid").Hidden();
  window.Child<LanguageRenderer>("p_language_chat_cell").In("p_language_chat_grid").Hidden();
}

void SettingLanguageUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  UpdateGameLanguages();
  UpdateChatLanguages();
  SelectGameLanguage(Localization::Instance().CurrentLanguage());
  SelectChatLanguage(GameSettings::TranslatorLocale());
}

void SettingLanguageUIMediator::UpdateGameLanguages() {
  Fill(_gameLanguages, Localization::Instance().Localizations(), _gameCell, _gameGrid,
       To<&Self::OnGameLanguageChanged>(this));
}

void SettingLanguageUIMediator::UpdateChatLanguages() {
  Fill(_chatLanguages, Localization::Instance().Translators(), _chatCell, _chatGrid,
       To<&Self::OnChatLanguageChanged>(this));
}

void SettingLanguageUIMediator::SelectGameLanguage(const std::string& code) {
  Select(_gameLanguages, code);
}

void SettingLanguageUIMediator::SelectChatLanguage(const std::string& code) {
  Select(_chatLanguages, code);
}

void SettingLanguageUIMediator::OnGameLanguageChanged(LanguageRenderer& renderer) {
  const std::string old = Localization::Instance().CurrentLanguage();
  const std::string code = renderer.Locale();
  if (code == old) {
    return;
  }
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_warning");
  box->content = Utils::I18N("settings_changed_restart_game_prompt");
  box->confirmText = Utils::I18N("id_uppercase_yes");
  box->cancelText = Utils::I18N("id_uppercase_no");
  box->buttonState = MessageBoxButtonState::cancelGreen;
  box->confirmCallback = [code] { RestartIn(code); };
  box->onPopupCloseCallback = Delegate<void(bool)>::While(this, [this, old](bool isConfirmed) {
    if (!isConfirmed) {
      SelectGameLanguage(old);
    }
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

void SettingLanguageUIMediator::OnChatLanguageChanged(LanguageRenderer& renderer) {
  GameSettings::SetTranslatorLocale(renderer.Locale());
}
