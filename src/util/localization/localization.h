// Localization: every text that the player sees, by key, in the language that the player plays in.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/assets/file_check.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "util/localization/language_settings.h"

class Localization : public Singleton<Localization>, public IManager {
 public:
  using Parameters = std::vector<std::pair<std::string, std::string>>;  // name, value

  static constexpr const char* TAV_LANGUAGE = "TAV_LANGUAGE";
  static constexpr const char* DEBUG_MODE_KEY = "Localization_DebugMode";
  static constexpr size_t CAPICITY = 15000;
  static constexpr const char* LocalLanguagesPath = "GameAssets/Languages";
  static constexpr const char* DEFAULT_LANGUAGE = "en";

  Localization() { ClearAll(); }

  /// The player's choice; without one that the game has, the device's language or English. Kept from then on.
  std::string CurrentLanguage();
  /// A language that the game doesn't have is refused.
  void SetCurrentLanguage(const std::string& language);
  std::string GetLocalizationLanguage() const;
  /// The code for the device's language, empty when the settings have none.
  std::string GetSystemLanguage() const;
  const std::vector<std::string>& Localizations() const { return _configs.localization; }
  const std::vector<std::string>& Translators() const { return _configs.translator; }

  /// While it is on, every lookup gives the key itself.
  bool DebugMode() const { return _debugMode; }
  void SetDebugMode(bool value);

  /// Where a language's texts lie; empty for a code that is no plain file name.
  static std::string GetLanguageFilePath(const std::string& language, bool isLoadingLanguage);
  /// A text that every file of this kind has.
  static FileCheck GetLanguageFileCheck(bool isLoadingLanguage);
  void LoadConfig(const std::string& path);
  // The texts are English where the language has no file. Those that are there already stay, unless the new
  // ones replace them.
  void ReloadLoadingLanguage() { Reload(true); }
  void ReloadInGameLanguage() { Reload(false); }
  void MergeWithJsonFile(const std::string& jsonFilePath);
  void MergeWithJsonText(std::string_view jsonText);
  void ClearAll();

  /// The text of a key; a missing one gives the key itself. The flag asks for nothing that texts don't do by
  /// themselves.
  std::string Get(std::string_view key, bool FixForRTL = false) const;
  /// Fills {name}, one parameter after the other: a value may hold the placeholder of a later one.
  std::string GetWithPara(std::string_view key, const Parameters& param) const;
  /// Fills {0}, {1}, ...
  std::string GetWithMultyContents(std::string_view key, const std::vector<std::string>& param) const;

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override {}
  void Release() override {}

 private:
  struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
  };

  bool IsOffered(const std::string& language) const;
  void Reload(bool isLoadingLanguage);

  LanguageSettings _configs;
  bool _debugMode = false;
  std::unordered_map<std::string, std::string, TextHash, std::equal_to<>> _allTerms;
};
