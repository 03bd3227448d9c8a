// LuaScriptLoader: finds scripts by module name. "ui.login" is the file ui/login.lua below the scripts'
// folder.
#pragma once

#include <optional>
#include <string>

#include "game/shell/lua/signed_scripts.h"

class LuaScriptLoader {
 public:
  /// Takes the downloaded scripts as the bundles have them now.
  static void Reload() { _downloaded = SignedScripts::Read(); }

  /// The downloaded script, or else the one of the package.
  static std::optional<std::string> LoadFromAssetManager(const std::string& filePath);
  /// A loose file, for trying scripts out. Nobody has signed it: a release reads only the package's own.
  static std::optional<std::string> LoadFromGameAssets(const std::string& filePath);
  /// The text of a script that an object names; empty, with an error in the log, when there is none.
  static std::string LoadLuaString(const std::string& luaScriptPath);

 private:
  static inline SignedScripts::Texts _downloaded;
};
