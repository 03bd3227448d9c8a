// One preference each.
#include "game/startup/settings/game_settings.h"

#include "util/format/player_prefs_ex.h"
#include "util/localization/localization.h"

namespace GameSettings {
namespace {

/// Only 1 means on.
bool IsOn(const char* key, bool isOnByDefault) {
  // The default counts just for a key without a stored value. With isOnByDefault true, a missing
  // key gives 1 and so on, while a stored 2 gives off.
  return PlayerPrefsEx::GetInt(key, isOnByDefault ? 1 : 0) == 1;
}
void Switch(const char* key, bool isOn) {
  // Off is written as 0 and the key is kept: without it, a switch that is on by default would come
  // back on.
  PlayerPrefsEx::SetInt(key, isOn ? 1 : 0);
}

}  // namespace

int64_t LastKID() {
  return PlayerPrefsEx::GetLong(LAST_KID, 0);
}
void SetLastKID(int64_t kid) {
  PlayerPrefsEx::SetLong(LAST_KID, kid);
}
bool MusicOn() {
  return IsOn(MUSIC_ON, true);
}
void SetMusicOn(bool isOn) {
  Switch(MUSIC_ON, isOn);
}
bool SfxOn() {
  return IsOn(SFX_ON, true);
}
void SetSfxOn(bool isOn) {
  Switch(SFX_ON, isOn);
}
bool UseWWW() {
  return IsOn(USE_WWW, false);
}
void SetUseWWW(bool isOn) {
  Switch(USE_WWW, isOn);
}
bool EnableLog() {
  return IsOn(ENABLE_LOG, false);
}
void SetEnableLog(bool isOn) {
  Switch(ENABLE_LOG, isOn);
}
bool EnableOtaDownload() {
  return IsOn(ENABLE_OTA, false);
}
void SetEnableOtaDownload(bool isOn) {
  Switch(ENABLE_OTA, isOn);
}
bool EnableLyr() {
  return IsOn(ENABLE_LYR, true);
}
void SetEnableLyr(bool isOn) {
  Switch(ENABLE_LYR, isOn);
}
bool DebugOn() {
  return IsOn(DEBUG_OPTIONS, false);
}
void SetDebugOn(bool isOn) {
  Switch(DEBUG_OPTIONS, isOn);
}

std::string TranslatorLocale() {
  // Until the player picks a language, this follows the language of the game, which is asked for
  // again at each call.
  return PlayerPrefsEx::GetString(TRANSLATOR_LOCALE, Localization::Instance().GetLocalizationLanguage());
}
void SetTranslatorLocale(const std::string& language) {
  // From here on the stored choice wins, even when the language of the game changes.
  PlayerPrefsEx::SetString(TRANSLATOR_LOCALE, language);
}

}  // namespace GameSettings
