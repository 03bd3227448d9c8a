// LanguageRenderer: one language of a list to choose from.
#pragma once

#include <string>
#include <string_view>

#include "base/delegate.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"

namespace LanguageUtils {
/// The name of a language in the player's own language.
std::string GetLanguageName(std::string_view locale);
std::string GetTranslatedLanguageName(std::string_view locale);
}  // namespace LanguageUtils

class LanguageRenderer : public BaseComponent {
 public:
  using Self = LanguageRenderer;
  using Callback = Delegate<void(LanguageRenderer&)>;

  /// The callback hears when the language is chosen.
  void Set(const std::string& locale, Callback callback);
  const std::string& Locale() const { return _locale; }
  bool Selected() const;
  void SetSelected(bool isSelected);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnToggleChanged();

  Ref<engine::Text> _name;
  Ref<engine::Toggle> _toggle;
  std::string _locale;
  Callback _callback;
};
