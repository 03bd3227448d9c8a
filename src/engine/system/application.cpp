// The running program on Linux.
#include "engine/system/application.h"

#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/system/files.h"

// Keeps the program's settings, finds its folders and hands addresses to the desktop. A folder's
// default is worked out when its getter first meets an empty path, so a path set earlier prevents
// that. Quit only raises a flag, which the main loop has to ask for.
extern char** environ;

namespace engine::Application {

namespace {

std::string persistentDataPath;
std::string packagePath;
int targetFrameRate = 60;
bool runInBackground = false;
bool isQuitting = false;

std::string Environment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::string DefaultDataPath() {
  // An empty variable counts as a missing one. With HOME as /home/user and no XDG_DATA_HOME this
  // gives /home/user/.local/share/client.
  const std::string data = Environment("XDG_DATA_HOME");
  return (data.empty() ? Environment("HOME") + "/.local/share" : data) + "/client";
}

/// The package lies beside the program, or in the build folder above it.
std::string DefaultPackagePath() {
  std::error_code problem;
  // The link leads to the running executable, so the result doesn't depend on the working
  // directory.
  const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", problem);
  for (const char* place : {"package", "../content/package"}) {
    const std::filesystem::path path = (program.parent_path() / place).lexically_normal();
    if (std::filesystem::is_directory(path, problem)) {
      return path.string();
    }
  }
  // Returned even though no such folder was found; the path isn't empty, so PackagePath won't
  // search again.
  return (program.parent_path() / "package").string();
}

}  // namespace

const std::string& PersistentDataPath() {
  if (persistentDataPath.empty()) {
    // Goes through the setter, which also makes the folder.
    SetPersistentDataPath(DefaultDataPath());
  }
  return persistentDataPath;
}

void SetPersistentDataPath(std::string path) {
  persistentDataPath = std::move(path);
  std::error_code problem;
  if (!std::filesystem::exists(persistentDataPath, problem)) {  // a home stays open to whom it was open to
    MakePrivateFolder(persistentDataPath);  // failing that, the first file can't be written either
  }
}

const std::string& PackagePath() {
  if (packagePath.empty()) {
    packagePath = DefaultPackagePath();
  }
  return packagePath;
}

void SetPackagePath(std::string path) {
  packagePath = std::move(path);
}

Platform CurrentPlatform() {
  return Platform::Linux;
}

int TargetFrameRate() {
  return targetFrameRate;
}
void SetTargetFrameRate(int value) {
  targetFrameRate = value;
}

bool RunInBackground() {
  return runInBackground;
}
void SetRunInBackground(bool value) {
  runInBackground = value;
}

bool OpenUrl(const std::string& url) {
  // The comparison is exact, so a scheme in capitals is refused.
  if (!url.starts_with("https://") && !url.starts_with("http://") && !url.starts_with("mailto:")) {
    return false;
  }
  // The address is one argument of its own: no shell reads it.
  std::string program = "xdg-open";
  // The argument list wants writable characters, hence the copies.
  std::string address = url;
  char* arguments[] = {program.data(), address.data(), nullptr};
  pid_t process = 0;
  if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
    return false;
  }
  // Somebody has to wait for the child, or it would remain as a zombie after its end. A thread
  // does it, so the caller goes on at once; true means only that the process was started.
  std::thread([process] { waitpid(process, nullptr, 0); }).detach();
  return true;
}

void Quit() {
  isQuitting = true;
}
bool IsQuitting() {
  return isQuitting;
}

// Follows NDEBUG, the macro that also turns assert off.
bool IsDevelopmentBuild() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}

}  // namespace engine::Application
