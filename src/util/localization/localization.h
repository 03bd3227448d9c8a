// Localization: every text that the player sees, by key, in the language that the player plays in.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "util/localization/language_settings.h"

class Localization : public Singleton<Localization>, public IManager {
 public:
  using Parameters = std::vector<std::pair<std::string, std::string>>;  // name, value; filled in this order

  static constexpr const char* TAV_LANGUAGE = "TAV_LANGUAGE";
  static constexpr const char* DEBUG_MODE_KEY = "Localization_DebugMode";
  static constexpr size_t CAPICITY = 15000;
  static constexpr const char* LocalLanguagesPath = "GameAssets/Languages";

  Localization() { ClearAll(); }

  /// The player's choice; without one the device's language if the game has it, otherwise English. Kept from
  /// then on.
  std::string CurrentLanguage();
  /// What is no plain file name is refused.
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
  void LoadConfig(const std::string& path);
  void ReloadLoadingLanguage();
  void ReloadInGameLanguage();
  // Texts that are there already stay, unless the new ones replace them.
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

  LanguageSettings _configs;
  bool _debugMode = false;
  std::unordered_map<std::string, std::string, TextHash, std::equal_to<>> _allTerms;
};
