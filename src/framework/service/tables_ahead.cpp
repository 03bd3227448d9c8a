// The thread, and what it shares with the main thread.
#include "framework/service/tables_ahead.h"

#include <exception>

#include "engine/system/files.h"
#include "engine/system/package_files.h"
#include "framework/assets/io_utils.h"

namespace Brimwork {

namespace {

/// An empty file is an error once somebody needs the table, which may never be. A file of the package is
/// copied to where the table reads it.
bool HasRows(const IConfig& table) {
  constexpr std::string_view NoRows = "[]\n";
  const std::string path = dynamic_cast<const ConfigTable&>(table).GetConfigPath();
  const std::string file = IOUtils::GetExternalFullGameAssetPath(path);
  if (!IOUtils::HaveGameAssetInDocument(path)) {
    engine::PackageFiles::Extract(path, file);
  }
  return engine::ReadStartOfFile(file, NoRows.size() + 1).value_or("").size() > NoRows.size();
}

}  // namespace

std::unique_ptr<TablesAhead>& TablesAhead::Current() {
  static std::unique_ptr<TablesAhead> current;
  return current;
}

void TablesAhead::Begin(std::vector<ConfigType> types) {
  std::erase_if(types, [](const ConfigType& type) {
    return ConfigManager::Instance().RetrieveConfig(type.name) != nullptr;
  });
  Current() = std::make_unique<TablesAhead>(std::move(types));
}

TablesAhead::TablesAhead(std::vector<ConfigType> types)
    : _worker([this, types = std::move(types)](const std::stop_token& stop) {
        for (const ConfigType& type : types) {
          if (stop.stop_requested()) return;
          Load(type);
        }
      }) {}

void TablesAhead::Load(const ConfigType& type) {
  {
    const std::lock_guard lock(_mutex);
    if (_taken.contains(type.name) || _loaded.contains(type.name)) return;
    _beingLoaded = type.name;
  }
  std::shared_ptr<IConfig> table;
  try {
    const std::shared_ptr<IConfig> made(type.make());
    if (HasRows(*made)) {
      made->OnRegister();
      table = made;
    }
  } catch (const std::exception&) {
    // Whoever asks for it hears of that.
  }
  {
    const std::lock_guard lock(_mutex);
    _beingLoaded = {};
    if (table) _loaded.emplace(type.name, std::move(table));
  }
  _hasLoaded.notify_all();
}

std::shared_ptr<IConfig> TablesAhead::Take(std::string_view name) {
  std::unique_lock lock(_mutex);
  _hasLoaded.wait(lock, [&] { return _beingLoaded != name; });
  _taken.insert(name);
  const auto loaded = _loaded.extract(name);
  return loaded ? loaded.mapped() : nullptr;
}

}  // namespace Brimwork
