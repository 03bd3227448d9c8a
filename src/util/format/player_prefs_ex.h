// PlayerPrefsEx: the one door to the settings that are kept on the device, with values of their own for each
// player.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace PlayerPrefsEx {

/// The user id before anybody has logged in.
inline constexpr int64_t INVALIED_USER_ID = 0;

/// The current player, as the player module knows it.
int64_t Uid();

int GetInt(std::string_view key, int defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);
std::string GetString(std::string_view key, std::string_view defaultValue = "");
int64_t GetLong(std::string_view key, int64_t defaultValue = 0);
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);
void SetLong(std::string_view key, int64_t value);
bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
void DeleteAll();
void Save();

/// The key followed by the current player's id.
std::string UserKey(std::string_view key);

// The player's own values. Before the login nothing is stored, and reads give the default.
int GetIntByUid(std::string_view key, int defaultValue = 0);
float GetFloatByUid(std::string_view key, float defaultValue = 0);
/// Nothing before the login, unless a default is given.
std::optional<std::string> GetStringByUid(std::string_view key, std::optional<std::string> defaultValue = {});
int64_t GetLongByUid(std::string_view key, int64_t defaultValue = 0);
void SetIntByUid(std::string_view key, int value);
void SetFloatByUid(std::string_view key, float value);
void SetStringByUid(std::string_view key, std::string_view value);
void SetLongByUid(std::string_view key, int64_t value);
bool HasUidKey(std::string_view key);
void DeleteKeyByUid(std::string_view key);

/// Notes that the player was reminded today, by the server's day.
void SetUidDailyReminded(std::string_view key);
bool ShouldDailyRemindByUid(std::string_view key);

}  // namespace PlayerPrefsEx
