// Registration and look-up of configuration tables.
#include "framework/service/config_manager.h"

#include <stdexcept>

#include "framework/core/time_utils.h"
#include "framework/service/tables_ahead.h"

namespace Brimwork {

// Keeps one table per name, loads it on first request and lets released tables live on for one
// more round. A request by type looks in the map first, then among the tables waiting in
// TablesAhead, and only then makes a table and loads it through OnRegister. The mutex guards both
// containers and is not recursive, so OnRegister and OnRemove run outside it.
void ConfigManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("ConfigManager Initialize");
  TablesAhead::Current().reset();
  const std::lock_guard lock(_mutex);
  _configDict.clear();
  _retired.clear();
}

void ConfigManager::Reset() {
  TimeUtils::UpdateRecord("ConfigManager Reset");
  Release();
}

void ConfigManager::Release() {
  TimeUtils::UpdateRecord("ConfigManager Release");
  TablesAhead::Current().reset();
  const std::lock_guard lock(_mutex);
  _retired.clear();  // whoever held rows of the run before the last has gone by now
  for (auto& [name, config] : _configDict) {
    // Runs under the lock, so a table's Release must not call back into the manager.
    config->Release();
    _retired.push_back(std::move(config));
  }
  _configDict.clear();
}

std::shared_ptr<IConfig> ConfigManager::RegisterConfig(const ConfigType& type) {
  std::shared_ptr<IConfig> config = RetrieveConfig(type.name);
  if (config) {
    return config;
  }
  if (TablesAhead* ahead = TablesAhead::Current().get()) {
    config = ahead->Take(type.name);
  }
  if (config) {
    // A table from TablesAhead goes straight into the map; OnRegister is not called for it here.
    const std::lock_guard lock(_mutex);
    _configDict.emplace(config->Name(), config);
  } else {
    config.reset(type.make());
    RegisterConfig(config);
  }
  return config;
}

void ConfigManager::RegisterConfig(std::shared_ptr<IConfig> config) {
  {
    const std::lock_guard lock(_mutex);
    if (!_configDict.emplace(config->Name(), config).second) {
      throw std::logic_error(config->Name() + " has been registed");
    }
  }
  // The lock is released by now, so a table may look up others while it loads.
  try {
    config->OnRegister();
  } catch (...) {
    const std::lock_guard lock(_mutex);
    _configDict.erase(config->Name());  // a later attempt may find a better file
    throw;
  }
}

std::shared_ptr<IConfig> ConfigManager::RetrieveConfig(std::string_view name) const {
  const std::lock_guard lock(_mutex);
  const auto entry = _configDict.find(name);
  return entry == _configDict.end() ? nullptr : entry->second;
}

std::shared_ptr<IConfig> ConfigManager::RemoveConfig(const std::string& name) {
  std::shared_ptr<IConfig> config;
  {
    const std::lock_guard lock(_mutex);
    const auto entry = _configDict.find(name);
    if (entry == _configDict.end()) {
      return nullptr;
    }
    config = std::move(entry->second);
    _configDict.erase(entry);
  }
  // The table bypasses _retired: the manager's reference passes to the caller.
  config->OnRemove();
  return config;
}

}  // namespace Brimwork
