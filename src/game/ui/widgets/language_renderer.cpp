// Languages by name.
#include "game/ui/widgets/language_renderer.h"

#include "base/format.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "util/localization/i18n.h"

REGISTER_PART(LanguageRenderer);

std::string LanguageUtils::GetLanguageName(std::string_view locale) {
  // The locale completes the key: "en" looks up "id_lang_en".
  return Utils::I18N(Format("id_lang_{0}", locale));
}

std::string LanguageUtils::GetTranslatedLanguageName(std::string_view locale) {
  return Utils::I18N(Format("translated_lang_{0}", locale));
}

void LanguageRenderer::Describe(WindowDescription<Self>& part) {
  part.Size(0, 76);
  part.CardRow()
      .Toggle(BIND(_toggle, "p_toggle"), "", &Self::OnToggleChanged)
      .Caption(BIND(_name, "p_text_name"));
}

void LanguageRenderer::Set(const std::string& locale, Callback callback) {
  // Cleared before the toggle and its group are touched, so that a row used again cannot report to
  // its former owner while it is being set up.
  _callback = {};
  SetSelected(false);
  // Searched for among the parents, so the row has to be in its list before Set is called.
  _toggle->SetGroup(Object().GetInParents<engine::ToggleGroup>(true));
  _locale = locale;
  _callback = std::move(callback);
  _name->SetText(LanguageUtils::GetLanguageName(locale));
}

bool LanguageRenderer::Selected() const {
  return _toggle->IsOn();
}

void LanguageRenderer::SetSelected(bool isSelected) {
  _toggle->SetIsOn(isSelected);
}

void LanguageRenderer::OnToggleChanged() {
  // The toggle also reports being switched off, for instance when another language of the group is
  // chosen. That must not count as a choice.
  if (Selected() && _callback) {
    _callback(*this);
  }
}
