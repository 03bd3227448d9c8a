// Asks for a translation once, and then switches between the texts.
#include "game/features/chat/translate_link.h"

#include "framework/service/ui_locker.h"
#include "game/base/module_refer.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/translation/nlp_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/widgets/language_renderer.h"
#include "util/ui/ui_utils.h"

REGISTER_PART(TranslateLink);

void TranslateLink::Describe(WindowDescription<Self>& part) {
  constexpr engine::Color LinkColor{0.18f, 0.39f, 0.52f};
  Pane link = part.Row(BIND(_translateButton, "p_btn_translate")).OnClick(&Self::OnTranslateClick);
  link.Text(BIND(_textTranslate, "p_text_translate")).Small().Tinted(LinkColor);
}

// Has to come before any click, since ShowText writes through `_label`. Clearing the old
// translation makes the next click ask for one of the new text.
void TranslateLink::SetText(RichText& label, std::string text, std::string language) {
  _label = &label;
  _text = std::move(text);
  _language = std::move(language);
  _targetText.clear();
  ShowText(false);
}

void TranslateLink::ShowText(bool isTranslated) {
  _translated = isTranslated;
  // Both texts take the same path through the emoji module, so switching keeps the emojis.
  ModuleRefer::EmojiModule().ShowText(*_label, UIUtils::AsWritten(isTranslated ? _targetText : _text));
  _textTranslate->SetText(isTranslated ? Utils::I18N("chat_translated_lang", "0",
                                                     LanguageUtils::GetTranslatedLanguageName(_language))
                                       : Utils::I18N("chat_original_lang"));
}

void TranslateLink::OnTranslateClick() {
  // The first click finds neither and goes on to the request. The second finds `_translated` set
  // and shows the original; the third finds `_targetText` filled and shows it without another
  // request. After a failure both are still unset, so a click asks again.
  if (_translated || !_targetText.empty()) {
    ShowText(!_translated);
    return;
  }
  const std::vector lock{Ref(engine::RectOf(_translateButton->Object()))};
  UILocker::DoLock(lock);
  const auto show = [this](bool success, const std::string& text, const std::string& language) {
    if (success) {
      _targetText = text;
      // The language that came with the answer replaces the one given to SetText, and the caption
      // then names it.
      _language = language;
      ShowText(true);
    } else {
      Toast("toast_translation_failed");
    }
  };
  ModuleRefer::NLPModule().TranslateAsyc(
      ModuleRefer::PlayerModule().Uid(), _text, GameSettings::TranslatorLocale(), _language,
      [lock, show = Weakly<bool, const std::string&, const std::string&>(this, show)](
          bool success, const std::string& text, const std::string& language) {
        // Unlocking stands outside the weakly bound `show`, so that the button's lock doesn't
        // depend on this component.
        UILocker::DoUnlock(lock);
        show(success, text, language);
      });
}
