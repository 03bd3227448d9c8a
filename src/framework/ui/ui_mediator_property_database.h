// The window registry file: comma-separated text, a header of field names, one window a line.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/ui_mediator_property.h"

namespace Brimwork {

class UIMediatorPropertyDatabase {
 public:
  static constexpr const char* DEFAULT_CSV_FILE_PATH = "content/prefab/_static/ui/uiregister_source.csv.txt";
  static constexpr const char* DEFAULT_UI_NAME_CS_FILE_PATH = "src/game/base/ui_name_constant.h";

  void LoadFromCSVText(std::string_view text);
  void LoadFromCSVFile(const std::string& path);
  void SaveToCsvFile(const std::string& path) const;

  /// Keeps the first registration of a name and logs an error for any later one.
  void AddUIMediatorProperty(UIMediatorProperty property);
  bool ContainsUIMediatorProperty(std::string_view name) const;
  void RemoveUIMediatorProperty(std::string_view name);
  std::vector<UIMediatorProperty> AllUIMediatoryProperty() const { return _allProperties; }

  /// The values of a line. Empty cells are dropped, so that later values move up.
  static std::vector<std::string> ParseAllValueInLine(std::string_view line);
  static std::string SerializeAllValueToLine(const std::vector<std::string>& values);

 private:
  std::vector<UIMediatorProperty> _allProperties;  // in file order: later registrations win in the UI manager
};

}  // namespace Brimwork
