// The running program: its folders, its frame rate, and how it meets the device.
#pragma once

#include <string>

namespace engine {

enum class Platform { Linux, Android, IPhone };

namespace Application {

/// The folder that the program may write to. By default below the user's data folder; made on first use.
const std::string& PersistentDataPath();
void SetPersistentDataPath(std::string path);

/// The read-only folder that is delivered with the program: plain files, and built-in assets below
/// "Resources".
const std::string& PackagePath();
void SetPackagePath(std::string path);
inline const std::string& StreamingAssetsPath() {
  return PackagePath();
}

Platform CurrentPlatform();

/// Frames for each second that the main loop aims at.
int TargetFrameRate();
void SetTargetFrameRate(int value);

/// Whether the program goes on while another window has the focus.
bool RunInBackground();
void SetRunInBackground(bool value);

/// Opens an address in the user's browser. Only http, https and mail addresses are opened.
bool OpenUrl(const std::string& url);

/// Asks the main loop to end after this frame.
void Quit();
bool IsQuitting();

/// True in builds for development, where test scenes and tools are at hand.
bool IsDevelopmentBuild();

}  // namespace Application

}  // namespace engine
