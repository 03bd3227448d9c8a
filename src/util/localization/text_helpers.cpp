// Fitting, splitting and checking texts.
#include "util/localization/text_helpers.h"

#include "base/format.h"
#include "base/unicode.h"
#include "engine/math/random.h"
#include "engine/scene/transform.h"
#include "engine/text/letter_bounds.h"
#include "engine/ui/text.h"
#include "util/localization/i18n.h"
#include "util/scene/object_helpers.h"

namespace Utils {

// Prepares texts for widgets and supplies small lookups for the interface. Lengths are counted in
// UTF-16 units, while the strings themselves are UTF-8, so cutting a text means converting it
// there and back. UITextLocalization looks its text up once, when it begins, and does not follow a
// later change of language.
std::string TranslateSdkErrorNo(int error) {
  return I18N(Format("PLSDK_{0}", error));
}

void TextOutOfWrap(engine::Text& uiText, std::string_view msg) {
  std::string line(msg);
  std::replace(line.begin(), line.end(), '\n', ' ');
  uiText.SetText(line);
  // The preferred width belongs to the text in the widget, so the whole line has to be set first.
  // The lower limit of 1 avoids a division by zero.
  const float ratio =
      std::clamp(uiText.Rectangle().Size().x / std::max(1.0f, uiText.PreferredWidth()), 0.0f, 1.0f);
  if (ratio >= 1) {
    return;
  }
  const std::u16string characters = ToUtf16(line);
  size_t count = static_cast<size_t>(ratio * static_cast<float>(characters.size()));
  // With half the width available, 40 units give 20, then 19, and the search for a letter's bound
  // starts at 20. Zero stays zero, since the unsigned count would wrap.
  count = count > 0 ? count - 1 : 0;
  const size_t end = engine::PreviousLetterBound(characters, count + 1);  // no letter loses its marks
  uiText.SetText(ToUtf8(std::u16string_view(characters).substr(0, end)) + "...");
}

void SplitText(std::string_view description, engine::SceneObject& templateObject) {
  constexpr size_t MostCharacters = 2000;
  const auto show = [&templateObject](std::string& chunk) {
    engine::SceneObject& copy = DuplicateGameObject(templateObject);
    copy.SetActive(true);
    if (auto* text = copy.Get<engine::Text>()) {
      text->SetText(chunk);
    }
    chunk.clear();
  };
  if (description.empty()) {
    return;
  }
  std::string chunk;
  // A last line without a break ends at the text's size, which puts start one past it and ends the
  // loop.
  for (size_t start = 0; start <= description.size();) {
    const size_t end = std::min(description.find('\n', start), description.size());
    chunk.append(description.substr(start, end - start)).push_back('\n');
    if (Utf16Length(chunk) > MostCharacters) {
      show(chunk);
    }
    start = end + 1;
  }
  show(chunk);
}

bool isValidateCharacter(char16_t codePoint) {
  return codePoint < 0xD800 || codePoint > 0xDFFF;
}

std::string GetRomaNumeralsBelowTen(int i) {
  constexpr const char* Numerals[] = {"I",  "II",  "III",  "IV",  "V",  "VI",  "VII",  "VIII",  "IX",  "X",
                                      "XI", "XII", "XIII", "XIV", "XV", "XVI", "XVII", "XVIII", "XIX", "XX"};
  return i >= 1 && i <= 20 ? Numerals[i - 1] : "";
}

std::string GetRankImage(int rank) {
  return rank >= 1 && rank <= 3 ? Format("sp_icon_no{0}", rank) : "";
}

std::string EnsureEndingSlash(std::string_view text) {
  return std::string(text).append(text.ends_with('/') ? "" : "/");
}

int64_t RandomLong() {
  constexpr int32_t End = std::numeric_limits<int32_t>::max();
  const int64_t low = engine::SharedRandom().Range(0, End);
  // Both halves stay below 2^31, so the upper one, shifted by 32, leaves the sign bit clear.
  return int64_t{engine::SharedRandom().Range(0, End)} << 32 | low;
}

}  // namespace Utils

REGISTER_COMPONENT(UITextLocalization);

void UITextLocalization::Describe(engine::ComponentDescription<UITextLocalization>& type) {
  type.Field("child", &UITextLocalization::child);
  type.Field("localization", &UITextLocalization::localization);
}

void UITextLocalization::OnBegin() {
  engine::SceneObject* object = Utils::FindChild(&Object(), child);
  // A missing child, or one without a text, is passed over silently.
  if (auto* text = object ? object->Get<engine::Text>() : nullptr) {
    text->SetText(Utils::I18N(localization));
  }
}
