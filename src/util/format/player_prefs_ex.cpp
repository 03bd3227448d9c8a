// Settings on the device. 64-bit numbers are kept as texts, since the store's numbers are smaller.
#include "util/format/player_prefs_ex.h"

#include <charconv>

#include "engine/system/preferences.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

namespace PlayerPrefsEx {

using namespace engine;

// Forwards typed reads and writes to the engine's preferences and adds two layers on top: 64-bit
// numbers travel as decimal text, and the ByUid functions put the current player's id behind the
// key. The typed ByUid functions first compare that id with INVALIED_USER_ID and then go through
// the plain ones, so a value is found again only under the id that wrote it. The daily reminder is
// such a value, holding the server's day number.
int64_t Uid() {
  return ModuleRefer::PlayerModule().Uid();
}

int GetInt(std::string_view key, int defaultValue) {
  return Preferences::GetInt(key, defaultValue);
}
float GetFloat(std::string_view key, float defaultValue) {
  return Preferences::GetFloat(key, defaultValue);
}
std::string GetString(std::string_view key, std::string_view defaultValue) {
  return Preferences::GetString(key, defaultValue);
}

// The whole text has to be one number: "12" gives 12, while an empty text, "12x" and a number too
// large for 64 bits all give the default.
int64_t GetLong(std::string_view key, int64_t defaultValue) {
  const std::string text = Preferences::GetString(key);
  int64_t value = 0;
  const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
  return problem == std::errc() && end == text.data() + text.size() ? value : defaultValue;
}

void SetInt(std::string_view key, int value) {
  Preferences::SetInt(key, value);
}
void SetFloat(std::string_view key, float value) {
  Preferences::SetFloat(key, value);
}
void SetString(std::string_view key, std::string_view value) {
  Preferences::SetString(key, value);
}
void SetLong(std::string_view key, int64_t value) {
  Preferences::SetString(key, std::to_string(value));
}
bool HasKey(std::string_view key) {
  return Preferences::HasKey(key);
}
void DeleteKey(std::string_view key) {
  Preferences::DeleteKey(key);
}
void DeleteAll() {
  Preferences::DeleteAll();
}
void Save() {
  Preferences::Save();
}

// Nothing stands between the two parts: "gift" and id 42 make "gift42". Another form would no
// longer find values already stored.
std::string UserKey(std::string_view key) {
  return std::string(key) + std::to_string(Uid());
}

namespace {

bool IsLoggedIn() {
  return Uid() != INVALIED_USER_ID;
}

}  // namespace

int GetIntByUid(std::string_view key, int defaultValue) {
  return IsLoggedIn() ? GetInt(UserKey(key), defaultValue) : defaultValue;
}

float GetFloatByUid(std::string_view key, float defaultValue) {
  return IsLoggedIn() ? GetFloat(UserKey(key), defaultValue) : defaultValue;
}

// An absent default is passed on as the empty text, so after the login the result holds a text in
// every case.
std::optional<std::string> GetStringByUid(std::string_view key, std::optional<std::string> defaultValue) {
  return IsLoggedIn() ? GetString(UserKey(key), defaultValue.value_or("")) : defaultValue;
}

int64_t GetLongByUid(std::string_view key, int64_t defaultValue) {
  return IsLoggedIn() ? GetLong(UserKey(key), defaultValue) : defaultValue;
}

void SetIntByUid(std::string_view key, int value) {
  if (IsLoggedIn()) {
    SetInt(UserKey(key), value);
  }
}

void SetFloatByUid(std::string_view key, float value) {
  if (IsLoggedIn()) {
    SetFloat(UserKey(key), value);
  }
}

void SetStringByUid(std::string_view key, std::string_view value) {
  if (IsLoggedIn()) {
    SetString(UserKey(key), value);
  }
}

void SetLongByUid(std::string_view key, int64_t value) {
  if (IsLoggedIn()) {
    SetLong(UserKey(key), value);
  }
}

bool HasUidKey(std::string_view key) {
  return HasKey(UserKey(key));
}
void DeleteKeyByUid(std::string_view key) {
  DeleteKey(UserKey(key));
}

void SetUidDailyReminded(std::string_view key) {
  SetLongByUid(key, ServerTime::Instance().ServerTimestampInDays());
}

// A missing mark reads as 0, which lies before today's number, so the first reminder is due. A
// mark from day 20000 keeps this false until day 20001.
bool ShouldDailyRemindByUid(std::string_view key) {
  return IsLoggedIn() && GetLongByUid(key) < ServerTime::Instance().ServerTimestampInDays();
}

}  // namespace PlayerPrefsEx
