// Reads the language settings. What doesn't fit throws, so that a broken file is dropped as a whole.
#include "util/localization/language_settings.h"

#include <algorithm>
#include <stdexcept>

#include "engine/system/system_info.h"
#include "framework/core/data_utils.h"

namespace {

// Fills the language structures from parsed JSON. ReadMember handles a single member: null leaves
// the value as it was, and a value that can't be parsed throws, which ends the whole read. A
// language may be given by name or by number; a name's position in this table is its enum value,
// so the order here has to follow engine::SystemLanguage.
constexpr std::string_view LanguageNames[] = {"Afrikaans",
                                              "Arabic",
                                              "Basque",
                                              "Belarusian",
                                              "Bulgarian",
                                              "Catalan",
                                              "Chinese",
                                              "Czech",
                                              "Danish",
                                              "Dutch",
                                              "English",
                                              "Estonian",
                                              "Faroese",
                                              "Finnish",
                                              "French",
                                              "German",
                                              "Greek",
                                              "Hebrew",
                                              "Hungarian",
                                              "Icelandic",
                                              "Indonesian",
                                              "Italian",
                                              "Japanese",
                                              "Korean",
                                              "Latvian",
                                              "Lithuanian",
                                              "Norwegian",
                                              "Polish",
                                              "Portuguese",
                                              "Romanian",
                                              "Russian",
                                              "SerboCroatian",
                                              "Slovak",
                                              "Slovenian",
                                              "Spanish",
                                              "Swedish",
                                              "Thai",
                                              "Turkish",
                                              "Ukrainian",
                                              "Vietnamese",
                                              "ChineseSimplified",
                                              "ChineseTraditional",
                                              "Unknown"};
// Stops the build when a language is added before Unknown in the enum but not here. It compares
// the count alone, so the order has to be kept by hand.
static_assert(std::size(LanguageNames) == static_cast<size_t>(engine::SystemLanguage::Unknown) + 1);

// The type comes from the member that is passed in, so one function serves texts, enums and lists.
template <class T>
void ReadMember(const Json& token, std::string_view name, T& value) {
  // Null is tested first because a member may be left out; only a value that is there and doesn't
  // fit is an error.
  if (!token[name].IsNull() && !Brimwork::DataUtils::TryParse(token[name], value)) {
    throw std::runtime_error(std::string(name) + " can't be read");
  }
}

}  // namespace

// A throw can leave the members before it already filled, so the caller has to drop the object
// then.
void LanguageData::ReadJson(const Json& token) {
  ReadMember(token, "locale", locale);
  // The match is exact, case included: "English" is found, "english" is not.
  const auto* named = std::ranges::find(LanguageNames, token["language"].Text());
  if (named != std::end(LanguageNames)) {
    // The distance from the start is the value: "Afrikaans" gives 0, "Arabic" 1, "Chinese" 6.
    language = static_cast<engine::SystemLanguage>(named - LanguageNames);
  } else {
    ReadMember(token, "language", language);
  }
}

// A list left out stays as it was, empty in a new object. An empty `localization` makes
// Localization::IsOffered accept any plain file name.
void LanguageSettings::ReadJson(const Json& token) {
  ReadMember(token, "languages", languages);
  ReadMember(token, "localization", localization);
  ReadMember(token, "translator", translator);
}
