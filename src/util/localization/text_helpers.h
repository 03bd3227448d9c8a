// Fitting, splitting and checking texts, and the small vocabularies of the interface.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/component.h"

namespace engine {
class Text;
}

namespace Utils {

/// The publisher's message for an error number.
std::string TranslateSdkErrorNo(int error);

/// Shows a text in one line; what doesn't fit is cut off with "...".
void TextOutOfWrap(engine::Text& uiText, std::string_view msg);

/// Shows a long text in several copies of a template, since one widget can't hold it. Lines stay whole.
void SplitText(std::string_view description, engine::SceneObject& templateObject);

/// False for the halves of characters outside the basic plane, such as emoji.
bool isValidateCharacter(char16_t codePoint);

/// "I" to "XX"; empty for other numbers.
std::string GetRomaNumeralsBelowTen(int i);

/// The sprite of the badge for ranks 1 to 3; empty for others.
std::string GetRankImage(int rank);

std::string EnsureEndingSlash(std::string_view text);

/// A random number that is never negative.
int64_t RandomLong();

}  // namespace Utils

/// Puts one text in the player's language on an object of its template.
class UITextLocalization : public engine::Component {
 public:
  void OnBegin() override;
  static void Describe(engine::ComponentDescription<UITextLocalization>& type);

 private:
  std::string child;         // name of the object with the text
  std::string localization;  // key
};
