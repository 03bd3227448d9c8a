// ConfigManager: makes each configuration table on its first use, keeps it, and hands it out.
#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/service/config_base.h"

namespace Brimwork {

/// A table class: the name under which its table is registered, and how one is made.
struct ConfigType {
  std::string_view name;
  /// A new table for the manager to own. A smart pointer for each of 252 classes takes seconds to compile.
  IConfig* (*make)();

  template <class T>
  static constexpr ConfigType Of() {
    return {T::NAME, []() -> IConfig* { return new T; }};
  }
};

class ConfigManager : public Singleton<ConfigManager>, public IManager {
 public:
  static constexpr const char* Path = "GameAssets";

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  /// Forgets all tables. Their rows stay in memory until the next Initialize: windows that close later still
  /// show some of them.
  void Release() override;

  /// The table of class T, loaded on first use. Throws when its file does not parse; the next call tries
  /// again.
  template <class T>
  T& RetrieveConfig() {
    return static_cast<T&>(*RetrieveConfig(ConfigType::Of<T>()));
  }
  /// As above, but throws when the table is there already.
  template <class T>
  T& RegisterConfig() {
    const auto config = std::make_shared<T>();
    RegisterConfig(config);
    return *config;
  }

  /// For a class that is known at run time only. Both give the table that is there already.
  std::shared_ptr<IConfig> RetrieveConfig(const ConfigType& type) { return RegisterConfig(type); }
  std::shared_ptr<IConfig> RegisterConfig(const ConfigType& type);
  /// Registers a table under its name and loads it; throws when the name is taken.
  void RegisterConfig(std::shared_ptr<IConfig> config);
  /// The loaded table of that name, or null.
  std::shared_ptr<IConfig> RetrieveConfig(std::string_view name) const;
  std::shared_ptr<IConfig> RemoveConfig(const std::string& name);

 private:
  mutable std::mutex _mutex;  // other threads look tables up by name
  std::map<std::string, std::shared_ptr<IConfig>, std::less<>> _configDict;
  std::vector<std::shared_ptr<IConfig>> _retired;
};

}  // namespace Brimwork
