// Languages by name.
#include "game/ui/widgets/language_renderer.h"

#include "base/format.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "util/localization/i18n.h"

REGISTER_PART(LanguageRenderer);

std::string LanguageUtils::GetLanguageName(std::string_view locale) {
  return Utils::I18N(Format("id_lang_{0}", locale));
}

std::string LanguageUtils::GetTranslatedLanguageName(std::string_view locale) {
  return Utils::I18N(Format("translated_lang_{0}", locale));
}

void LanguageRenderer::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Size(260, 64);
  part.Bind(FIELD(_toggle), "p_toggle").Optional().ToggleChanged(&Self::OnToggleChanged).Size(48, 48);
  part.Bind(FIELD(_name), "p_text_name").Size(150, 48);
}

void LanguageRenderer::Set(const std::string& locale, Callback callback) {
  _locale = locale;
  _callback = std::move(callback);
  _name->SetText(LanguageUtils::GetLanguageName(locale));
}

engine::Toggle& LanguageRenderer::Toggle() {
  if (!_toggle) {
    _toggle = Object().GetInChildren<engine::Toggle>(true);
  }
  return *_toggle;
}

bool LanguageRenderer::Selected() {
  return Toggle().IsOn();
}

void LanguageRenderer::SetSelected(bool isSelected) {
  Toggle().SetIsOn(isSelected);
}

void LanguageRenderer::OnToggleChanged() {
  if (Selected() && _callback) {
    _callback(*this);
  }
}
