// The files in which the device keeps a floor: where the squad is, and what it has seen.
#include <filesystem>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "framework/core/data_utils.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/fog/fog_of_war.h"
#include "util/format/player_prefs_ex.h"

namespace {

/// Each player of the device has his own.
std::string FolderOf(const char* kind, int32_t secret) {
  // Kind "FogOfWar", secret 0 and player 123 give the folder "FogOfWar0/123" below the persistent
  // data path.
  return engine::Application::PersistentDataPath() + "/" + kind + std::to_string(secret) + "/" +
         std::to_string(PlayerPrefsEx::Uid());
}

template <class T>
std::optional<T> LoadFile(const std::string& folder, int64_t timestamp) {
  // The timestamp is the whole file name, so a state is found only with the same timestamp under
  // which it was saved.
  const std::string name = "/" + std::to_string(timestamp);
  std::optional<std::string> text = engine::ReadWholeFile(folder + name);
  if (!text) {  // older versions have kept the files of all players in the folder above
    // For the folder "Dungeon0/123" the parent is "Dungeon0", so the second try reads "Dungeon0/"
    // and the timestamp. The player's own file is preferred when both exist.
    text = engine::ReadWholeFile(std::filesystem::path(folder).parent_path().string() + name);
  }
  if (!text) {
    return std::nullopt;
  }
  // A damaged text reads as Null, with a warning.
  const Json token = DataUtils::FromJson<Json>(*text);
  T value{};
  // A value that can't be parsed completely is dropped, so the caller gets either a parsed state
  // or none.
  return !token.IsNull() && DataUtils::TryParse(token, value) ? std::optional(std::move(value))
                                                              : std::nullopt;
}

void DeleteFolder(const std::string& path) {
  // With an error code remove_all reports a failure there and doesn't throw. A folder that doesn't
  // exist counts as no error.
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}

}  // namespace

void DungeonSaveState::ReadJson(const Json& token) {
  x = DataUtils::ToObject<float>(token["x"]);
  y = DataUtils::ToObject<float>(token["y"]);
  z = DataUtils::ToObject<float>(token["z"]);
  openRooms = DataUtils::ToObject<std::vector<int32_t>>(token["openRooms"]);
  // A text without this key leaves the list as it was, which is empty for a state that LoadFile
  // has just made.
  if (token.Has("enteredRooms")) {
    enteredRooms = DataUtils::ToObject<std::vector<int32_t>>(token["enteredRooms"]);
  }
}

Json DungeonSaveState::ToJson() const {
  // The keys have to match those in ReadJson, or a saved state loses the field when it is loaded.
  return Json::Object({{"x", static_cast<double>(x)},
                       {"y", static_cast<double>(y)},
                       {"z", static_cast<double>(z)},
                       {"openRooms", DataUtils::FromObject(openRooms)},
                       {"enteredRooms", DataUtils::FromObject(enteredRooms)}});
}

std::string DungeonUtils::GetDungeonSavePath(int32_t secret) {
  return FolderOf("Dungeon", secret);
}

std::string DungeonUtils::GetFogOfWarSavePath(int32_t secret) {
  return FolderOf("FogOfWar", secret);
}

void DungeonUtils::SaveDungeonState(const DungeonSaveState& state, int32_t secret, int64_t timestamp) {
  engine::ReplaceFile(GetDungeonSavePath(secret) + "/" + std::to_string(timestamp), state.ToJson().Write());
}

std::optional<DungeonSaveState> DungeonUtils::LoadDungeonState(int32_t secret, int64_t timestamp) {
  return LoadFile<DungeonSaveState>(GetDungeonSavePath(secret), timestamp);
}

void DungeonUtils::DeleteDungeonState(int32_t secret) {
  // The folder holds the files of all timestamps, so this removes every state kept there for this
  // player and this secret, not just the latest.
  DeleteFolder(GetDungeonSavePath(secret));
}

void DungeonUtils::SaveFogOfWar(const FogOfWar& fogOfWar, int32_t secret, int64_t timestamp) {
  Json rows = Json::Array();
  // The rows go by y and the cells in them by x: GetVisible(3, 1) is stored at rows[1][3].
  for (int32_t y = 0; y < fogOfWar.Height(); ++y) {
    Json row = Json::Array();
    for (int32_t x = 0; x < fogOfWar.Width(); ++x) row.Add(fogOfWar.GetVisible(x, y));
    rows.Add(std::move(row));
  }
  engine::ReplaceFile(GetFogOfWarSavePath(secret) + "/" + std::to_string(timestamp), rows.Write());
}

std::optional<std::vector<std::vector<uint8_t>>> DungeonUtils::LoadFogOfWar(int32_t secret,
                                                                            int64_t timestamp) {
  // The result is indexed [y][x], as it was saved. Its size isn't compared with a fog here, so the
  // caller has to mind a different width or height.
  return LoadFile<std::vector<std::vector<uint8_t>>>(GetFogOfWarSavePath(secret), timestamp);
}

void DungeonUtils::DeleteFogOfWar(int32_t secret) {
  DeleteFolder(GetFogOfWarSavePath(secret));
}
