// Choosing the language, reading its texts and looking them up.
#include "util/localization/localization.h"

#include <re2/re2.h>

#include "base/unicode.h"
#include "engine/assets/asset_path.h"
#include "engine/system/package_files.h"
#include "engine/system/preferences.h"
#include "engine/system/system_info.h"
#include "engine/text/display_order.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/io_utils.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"

namespace {

/// Puts a flat object's members straight into the dictionary. What came before a fault stays.
class TermReader : public JsonEvents {
 public:
  // The views handed to `add` last only for the call, so it has to copy what it keeps.
  explicit TermReader(std::function<void(std::string_view key, std::string_view text)> add)
      : _add(std::move(add)) {}

  // Lets in the outermost object alone: a nested one raises the depth to 2 and is refused.
  bool OnObjectBegin() override { return ++_depth == 1; }
  bool OnObjectEnd() override { return true; }
  bool OnArrayBegin() override { return false; }
  bool OnArrayEnd() override { return false; }
  bool OnKey(std::string_view key) override {
    // Copied, since the value arrives in a later call.
    _key = key;
    return true;
  }
  bool OnText(std::string_view text) override {
    // At depth 0 a value stands outside any object and has no key.
    if (_depth == 1) {
      _add(_key, text);
    }
    return _depth == 1;
  }
  bool OnInteger(int64_t value) override { return OnText(std::to_string(value)); }
  bool OnDouble(double value) override { return OnText(ToText(value)); }
  bool OnBool(bool value) override { return OnText(ToText(value)); }
  // Null adds nothing, so a term read earlier keeps its text.
  bool OnNull() override { return _depth == 1; }

 private:
  std::function<void(std::string_view, std::string_view)> _add;
  std::string _key;
  int _depth = 0;
};

/// A mark that makes a line run as it was written, whoever is named in it; none for a line without letters.
std::string_view DirectionOf(std::string_view line) {
  static const RE2 notWritten(R"(<[^<>]*>|\{[^{}]*\})");
  std::string written(line);
  // Takes out tags and placeholders, whose letters aren't part of the wording: "<b>{name}</b> won"
  // leaves " won".
  RE2::GlobalReplace(&written, notWritten, "");
  const std::u16string words = ToUtf16(written);
  // A line such as "{0}/{1}" has no letters of its own, so the appended Hebrew letter decides the
  // second test and no mark is set.
  return engine::BeginsOnTheRight(words)               ? "\u200F"
         : engine::BeginsOnTheRight(words + u'\u05D0') ? ""  // the added letter is the first one
                                                       : "\u200E";
}

/// Fills the placeholders of a line. What looks like one in a value stays: players name themselves "{1}".
template <class Find>
std::string FillLine(std::string_view text, Find&& find) {
  std::string filled;
  while (!text.empty()) {
    // Without a brace this is the text's length, so the rest is copied and the loop ends.
    const size_t begin = std::min(text.find('{'), text.size());
    const size_t end = text.find('}', begin);
    filled.append(text.substr(0, begin));
    text.remove_prefix(begin);
    const std::string* value =
        end == std::string_view::npos ? nullptr : find(text.substr(1, end - begin - 1));
    // An unknown name gives up only its brace, and the search goes on behind it: in "{a{0}" the
    // name "a{0" is unknown, yet {0} is still filled.
    const size_t taken = value ? end - begin + 1 : std::min<size_t>(text.size(), 1);
    filled.append(value ? *value : text.substr(0, taken));
    text.remove_prefix(taken);
  }
  return filled;
}

template <class Find>
std::string Fill(std::string_view text, Find&& find) {
  std::string filled;
  while (!text.empty()) {
    // The line keeps its break: "ab\ncd" gives "ab\n", then "cd". The minimum covers a last line
    // without one.
    const std::string_view line = text.substr(0, std::min(text.find('\n'), text.size() - 1) + 1);
    const std::string shown = FillLine(line, find);
    // The filled line decides whether a mark is needed, the unfilled one which: an English line
    // with a Hebrew name in it gets the left-to-right mark.
    if (engine::HasLettersToTheLeft(ToUtf16(shown))) {
      filled += DirectionOf(line);
    }
    filled += shown;
    text.remove_prefix(line.size());
  }
  return filled;
}

}  // namespace

// A stored choice that isn't offered is replaced by the device's language or the default, and the
// replacement is handed on to be stored.
std::string Localization::CurrentLanguage() {
  std::string language = engine::Preferences::GetString(TAV_LANGUAGE);
  if (!IsOffered(language)) {
    language = GetLocalizationLanguage();
    SetCurrentLanguage(language);
  }
  return language;
}

/// Before the settings are read, any language may be one. It names files, so it has to be a plain name.
bool Localization::IsOffered(const std::string& language) const {
  const auto& offered = _configs.localization;
  return engine::IsPlainFileName(language) &&
         (offered.empty() || std::ranges::find(offered, language) != offered.end());
}

// Changes the stored choice only; the terms in memory stay until Reload.
void Localization::SetCurrentLanguage(const std::string& language) {
  if (!IsOffered(language)) {
    NLogger::Error("[Localization]\"{0}\" is no language of the game", language);
    return;
  }
  engine::Preferences::SetString(TAV_LANGUAGE, language);
  engine::Preferences::Save();
}

std::string Localization::GetLocalizationLanguage() const {
  const std::string language = GetSystemLanguage();
  // The list has to be filled, because with an empty one IsOffered would accept any plain name.
  return !_configs.localization.empty() && IsOffered(language) ? language : DEFAULT_LANGUAGE;
}

std::string Localization::GetSystemLanguage() const {
  if (_configs.languages.empty()) {
    return "";
  }
  const engine::SystemLanguage language = engine::SystemInfo::Language();
  // Chinese is settled by the tag and not by the configured locales: "zh-Hans-SG" or no tag gives
  // "zh-CN", "zh-HK" gives "zh-TW".
  if (language == engine::SystemLanguage::Chinese) {
    const std::string tag = engine::SystemInfo::LanguageTag();
    const bool isSimplified = tag.empty() || tag == "zh-CN" || tag == "zh-SG" || tag.starts_with("zh-Hans");
    return isSimplified ? "zh-CN" : "zh-TW";
  }
  for (const LanguageData& data : _configs.languages) {
    if (data.language == language) {
      return data.locale;
    }
  }
  return "";
}

void Localization::SetDebugMode(bool value) {
  if (_debugMode != value) {
    _debugMode = value;
    engine::Preferences::SetInt(DEBUG_MODE_KEY, value ? 1 : 0);
  }
}

std::string Localization::GetLanguageFilePath(const std::string& language, bool isLoadingLanguage) {
  if (!engine::IsPlainFileName(language)) {
    return "";
  }
  return Format("{0}/{1}/language_{2}.json", LocalLanguagesPath, isLoadingLanguage ? "Loading" : "InGame",
                language);
}

void Localization::LoadConfig(const std::string& path) {
  std::string problem;
  const Json token = Json::Parse(AssetManager::Instance().LoadText(path), &problem);
  // Parsed into an object of its own, so that a broken file leaves the earlier settings whole.
  LanguageSettings settings;
  if (DataUtils::TryParse(token, settings)) {
    _configs = std::move(settings);
  } else {
    NLogger::Error("[LanguageModule]LoadConfig: {0}",
                   problem.empty() ? path + " holds no settings" : problem);
  }
}

FileCheck Localization::GetLanguageFileCheck(bool isLoadingLanguage) {
  return HasText(isLoadingLanguage ? "loading_base" : "toast_not_enough_material");
}

void Localization::Reload(bool isLoadingLanguage) {
  // The current language comes first and the default only steps in when no texts were found for
  // it; the two are not mixed. Terms already held stay unless the new texts replace them.
  for (const std::string& language : {CurrentLanguage(), std::string(DEFAULT_LANGUAGE)}) {
    const std::string path = GetLanguageFilePath(language, isLoadingLanguage);
    std::optional<std::string> texts = ReadKept(path, GetLanguageFileCheck(isLoadingLanguage));
    if (!texts) {
      // Without leaving a copy, which would pass for the downloaded file that was there before.
      texts = engine::PackageFiles::Read(path);
    }
    if (texts) {
      MergeWithJsonText(*texts);
      return;
    }
  }
  NLogger::Error("[Localization]there are no texts");
}

void Localization::MergeWithJsonFile(const std::string& jsonFilePath) {
  MergeWithJsonText(IOUtils::ReadGameAssetAsText(jsonFilePath));
}

void Localization::MergeWithJsonText(std::string_view jsonText) {
  TermReader reader([this](std::string_view key, std::string_view text) {
    // The later text wins, so the order in which files are merged matters.
    const auto found = _allTerms.find(key);
    if (found != _allTerms.end()) {
      found->second = text;
    } else {
      _allTerms.emplace(key, text);
    }
  });
  if (!ParseJson(jsonText, reader)) {
    NLogger::Error("Localization::MergeWithJsonText() Error: Json Text Not Valid.");
  }
}

void Localization::ClearAll() {
  _allTerms.clear();
  // Makes room at once, so that the next load doesn't rehash again and again.
  _allTerms.reserve(CAPICITY);
}

// In debug mode the key itself is shown, just as for a missing term.
std::string Localization::Get(std::string_view key, bool) const {
  if (!_debugMode) {
    const auto found = _allTerms.find(key);
    if (found != _allTerms.end() && !key.empty()) {
      return found->second;
    }
  }
  return std::string(key);
}

std::string Localization::GetWithPara(std::string_view key, const Parameters& param) const {
  return Fill(Get(key), [&param](std::string_view name) {
    // With a name given twice the first entry counts. The pointer leads into `param`, which
    // outlives the call to Fill.
    const auto found = std::ranges::find(param, name, [](const auto& entry) { return entry.first; });
    return found == param.end() ? nullptr : &found->second;
  });
}

std::string Localization::GetWithMultyContents(std::string_view key,
                                               const std::vector<std::string>& param) const {
  return Fill(Get(key), [&param](std::string_view name) {
    for (size_t i = 0; i < param.size(); ++i) {
      // Names are compared as text: with two values {0} and {1} are filled, while {2} and {00}
      // stay as written.
      if (name == std::to_string(i)) {
        return &param[i];
      }
    }
    return static_cast<const std::string*>(nullptr);
  });
}

void Localization::Initialize(const std::shared_ptr<BrimObject>&) {
  _debugMode = engine::Preferences::GetInt(DEBUG_MODE_KEY) > 0;
}
