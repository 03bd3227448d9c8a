// LanguageSettings: the languages that the game offers, and which of them suits which device.
#pragma once

#include <string>
#include <vector>

#include "base/json.h"

namespace engine {
enum class SystemLanguage;
}

/// A language of the device, and the code of the game's texts for it.
struct LanguageData {
  std::string locale;
  engine::SystemLanguage language{};  // a number or a name in the file

  void ReadJson(const Json& token);
};

struct LanguageSettings {
  std::vector<LanguageData> languages;
  std::vector<std::string> localization;  // codes that the game can be played in
  std::vector<std::string> translator;    // codes that chat can be translated to

  void ReadJson(const Json& token);
};
