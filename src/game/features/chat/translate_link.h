// TranslateLink: a line below a player's message that translates it, and back.
#pragma once

#include <string>

#include "framework/ui/rich_text.h"
#include "game/ui/kit.h"

class TranslateLink : public BaseComponent {
 public:
  using Self = TranslateLink;
  static void Describe(WindowDescription<Self>& part);

  /// Shows the text in its label. An unknown language is left to the translator.
  void SetText(RichText& label, std::string text, std::string language);

 private:
  void OnTranslateClick();
  void ShowText(bool isTranslated);

  Ref<engine::Button> _translateButton;
  Ref<engine::Text> _textTranslate;
  Ref<RichText> _label;
  std::string _text;
  std::string _language;    // of the text
  std::string _targetText;  // the translation, once it has come
  bool _translated = false;
};
