// The device's own settings: keys with a number or a text, kept in one file below the writable folder.
#pragma once

#include <string>
#include <string_view>

namespace engine::Preferences {

/// Names, before the first use, the text that must never be missing: values without it are damaged, and a
/// copy that has it takes their place.
struct Vital {
  explicit Vital(const char* key);
};

// A key of another kind reads as the default.
int GetInt(std::string_view key, int defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);
std::string GetString(std::string_view key, std::string_view defaultValue = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);

bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
void DeleteAll();

/// Writes what has changed. The program also does that by itself when it is paused and when it ends.
void Save();
/// The same without a wait for the disk, which may be slow. While an earlier one goes on, it does nothing: the
/// program asks again every second.
void SaveInBackground();

/// Whether damage has cost the vital text. Holds until AcceptLoss, also over the program's end.
bool WereLost();
void AcceptLoss();

/// Forgets what is in memory, so that the next use reads the file again.
void Reload();

}  // namespace engine::Preferences
