// From module names to texts. Scripts go by their whole paths, other than assets: many may be called "main".
#include "game/shell/lua/lua_script_loader.h"

#include <algorithm>

#include "engine/assets/asset_path.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "engine/system/application.h"
#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"

namespace {

// With the folder "LuaScript/", "ui.login" gives "LuaScript/ui/login.lua". The name must come
// without its ending, since "login.lua" would turn into "login/lua.lua".
std::string ScriptPath(const std::string& folder, std::string module) {
  std::ranges::replace(module, '.', '/');
  return folder + module + ".lua";
}

}  // namespace

std::optional<std::string> LuaScriptLoader::LoadFromAssetManager(const std::string& filePath) {
  const std::string path = ScriptPath("LuaScript/", filePath);
  // Looks up the lowered path, so the letter case of a require does not matter here, and a
  // downloaded text hides the packaged one.
  if (const auto found = _downloaded.find(engine::Lower(path)); found != _downloaded.end()) {
    return found->second;
  }
  const auto packaged = std::dynamic_pointer_cast<engine::TextAsset>(engine::Resources::Load(path));
  // The cast is null for an asset that is no text too, and the caller then gets no value.
  return packaged ? std::optional(std::string(packaged->Text())) : std::nullopt;
}

std::optional<std::string> LuaScriptLoader::LoadFromGameAssets(const std::string& filePath) {
  const std::string path = ScriptPath("GameAssets/LuaScript/", filePath);
  auto text = engine::Application::IsDevelopmentBuild() ? IOUtils::ReadGameAsset(path)
                                                        : IOUtils::ReadStreamingAsset(path);
  if (!text) {
    NLogger::Error("LoadFromStreamingAssetsPath({0}) Exception: {1}", path, "no such file");
  }
  return text;
}

std::string LuaScriptLoader::LoadLuaString(const std::string& luaScriptPath) {
  constexpr std::string_view Ending = ".lua";
  std::string module = luaScriptPath;
  // Removes the ending wherever it occurs, searching on from the same place because the erase
  // moves the rest down: "ui/login.lua" becomes "ui/login".
  for (size_t at = module.find(Ending); at != std::string::npos; at = module.find(Ending, at)) {
    module.erase(at, Ending.size());
  }
  std::optional<std::string> text = LoadFromAssetManager(module);
  NLogger::Assert(text.has_value(), "Can Not Find Lua Script: {0}", module);
  // Without a script the result is an empty text, so Bind runs an empty chunk.
  return std::move(text).value_or("");
}
