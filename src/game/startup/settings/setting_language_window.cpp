// SettingLanguageUIMediator: the languages of the game, and those that chats and mails are translated to.
#include <algorithm>

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/kit.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/localization/localization.h"

// Shows two lists of languages, one for the game and one for translations, and handles a choice in
// either. OnOpen fills the lists and then marks the present languages. A translation language is
// simply stored on the device. A game language is confirmed by the player, then accepted by the
// server, and only then set, after which the game restarts.
class SettingLanguageUIMediator : public Window<> {
 public:
  using Self = SettingLanguageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnGameLanguageChanged(LanguageRenderer& renderer);
  void OnChatLanguageChanged(LanguageRenderer& renderer);

  Ref<PartList> _gameLanguages;
  Ref<PartList> _chatLanguages;
};

REGISTER_WINDOW(SettingLanguageUIMediator);

namespace {

void Fill(PartList& list, const std::vector<std::string>& codes, const LanguageRenderer::Callback& callback) {
  // Lets the list be filled again without doubling its entries.
  list.Clear();
  for (size_t i = 0; i < codes.size(); ++i) {
    // Looks for the code among those before it and adds it only if it isn't there: "en", "fr",
    // "en" gives two entries, in the order of their first appearance.
    if (std::find(codes.begin(), codes.begin() + static_cast<ptrdiff_t>(i), codes[i]) ==
        codes.begin() + static_cast<ptrdiff_t>(i)) {
      list.Add<LanguageRenderer>().Set(codes[i], callback);
    }
  }
}

void Select(const PartList& list, const std::string& code) {
  for (size_t i = 0; i < list.Count(); ++i) {
    // Marks a match and unmarks nothing; that is left to the toggle group that the list is laid
    // out with. A code that isn't in the list changes nothing.
    if (auto& renderer = list.At<LanguageRenderer>(i); renderer.Locale() == code) {
      renderer.SetSelected(true);
    }
  }
}

/// The server names the language at every login, so it has to agree first.
void RestartIn(const std::string& code) {
  // The answer comes later, so the code is captured by value, and nothing of the window is needed
  // by then. On a refusal the language stays and the game goes on.
  ModuleRefer::PlayerModule().SetLanguage(code, [code](bool isSet, const BaseServiceResponse&) {
    if (isSet) {
      // The new language is set before the loading texts are reloaded, and both are done before
      // the restart.
      Localization::Instance().SetCurrentLanguage(code);
      Localization::Instance().ReloadLoadingLanguage();
      Utils::RestartGame();
    }
  });
}

}  // namespace

void SettingLanguageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_settings");
  const auto choice = [&](const char* sprite, const char* title, Binding languages) {
    Pane card = window.Column().On("sp_inset").Grow();
    Pane heading = card.Row();
    heading.Image(sprite).Size(48, 48);
    heading.Heading(title).AlignLeft();
    // The toggle group makes the renderers of one list a single choice, apart from those of the
    // other list.
    card.Repeat<LanguageRenderer>(std::move(languages), 4).With<engine::ToggleGroup>();
  };
  choice("sp_icon_language", "id_language", BIND(_gameLanguages, "p_language_game_grid"));
  choice("sp_icon_chat", "id_chat_translation_language", BIND(_chatLanguages, "p_language_chat_grid"));
}

void SettingLanguageUIMediator::OnOpen() {
  Fill(*_gameLanguages, Localization::Instance().Localizations(),
       Weakly<LanguageRenderer&>(this, &Self::OnGameLanguageChanged));
  Fill(*_chatLanguages, Localization::Instance().Translators(),
       Weakly<LanguageRenderer&>(this, &Self::OnChatLanguageChanged));
  // Select searches the renderers that Fill has added, so it has to come after it.
  Select(*_gameLanguages, Localization::Instance().CurrentLanguage());
  Select(*_chatLanguages, GameSettings::TranslatorLocale());
}

void SettingLanguageUIMediator::OnGameLanguageChanged(LanguageRenderer& renderer) {
  const std::string old = Localization::Instance().CurrentLanguage();
  const std::string code = renderer.Locale();
  // Choosing the current language asks nothing. This also keeps Select from raising the question
  // when it marks the current language, on opening or after a no.
  if (code != old) {
    Ask("id_uppercase_warning", "settings_changed_restart_game_prompt")
        .Risky()
        .Buttons("id_uppercase_yes", "id_uppercase_no")
        .OnNo(this, [this, old] { Select(*_gameLanguages, old); })
        .OnYes([code] { RestartIn(code); });
  }
}

void SettingLanguageUIMediator::OnChatLanguageChanged(LanguageRenderer& renderer) {
  // Needs neither a question nor a restart, unlike the language of the game.
  GameSettings::SetTranslatorLocale(renderer.Locale());
}
