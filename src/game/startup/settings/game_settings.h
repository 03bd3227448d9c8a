// GameSettings: the player's switches and values that stay on the device.
#pragma once

#include <cstdint>
#include <string>

namespace GameSettings {

inline constexpr const char* LAST_KID = "last_kid";
inline constexpr const char* MUSIC_ON = "music_on";
inline constexpr const char* SFX_ON = "sfx_on";
inline constexpr const char* USE_WWW = "use_www";
inline constexpr const char* ENABLE_LOG = "enable_log";
inline constexpr const char* ENABLE_OTA = "enable_ota";
inline constexpr const char* ENABLE_LYR = "enable_lyr";
inline constexpr const char* DEBUG_OPTIONS = "debug_options";
inline constexpr const char* TRANSLATOR_LOCALE = "chat_tran_loc";

/// The kingdom that a new game was started in; 0 otherwise.
int64_t LastKID();
void SetLastKID(int64_t kid);
bool MusicOn();
void SetMusicOn(bool isOn);
bool SfxOn();
void SetSfxOn(bool isOn);
/// The older HTTP transport.
bool UseWWW();
void SetUseWWW(bool isOn);
bool EnableLog();
void SetEnableLog(bool isOn);
/// Downloads in the background.
bool EnableOtaDownload();
void SetEnableOtaDownload(bool isOn);
/// The real-time connection.
bool EnableLyr();
void SetEnableLyr(bool isOn);
bool DebugOn();
void SetDebugOn(bool isOn);
/// The language that chats and mails are translated to.
std::string TranslatorLocale();
void SetTranslatorLocale(const std::string& language);

}  // namespace GameSettings
