// A folder of its own for the tables that a test writes.
#pragma once

#include <unistd.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <string>

#include "data/config/config_refer.h"
#include "engine/system/application.h"

class TablesFolder {
 public:
  TablesFolder() { engine::Application::SetPersistentDataPath(_path); }
  ~TablesFolder() { std::filesystem::remove_all(_path); }
  TablesFolder(const TablesFolder&) = delete;
  TablesFolder& operator=(const TablesFolder&) = delete;

  /// The table's file, without its ending: "VipLevelConfig" is read from vip_level.json.
  static std::string FileOf(std::string_view name) {
    std::string file;
    for (const char c : name.substr(0, name.size() - std::string_view("Config").size())) {
      if (std::isupper(static_cast<unsigned char>(c)) && !file.empty() && file.back() != '_') file += '_';
      file += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    }
    return file;
  }
  bool Has(const std::string& file) const { return std::filesystem::exists(Path(file)); }
  void Write(const std::string& file, const std::string& rows) const {
    std::filesystem::create_directories(Path(file).parent_path());
    std::ofstream(Path(file)) << rows;
  }
  void WriteAllEmpty() const {
    for (const std::string_view name : ConfigRefer::Names()) Write(FileOf(name), "[]");
  }

 private:
  std::filesystem::path Path(const std::string& file) const {
    return _path / "GameAssets/Config" / (file + ".json");
  }

  std::filesystem::path _path =
      std::filesystem::temp_directory_path() / ("tables_" + std::to_string(::getpid()));
};
