// TablesAhead: loads tables on a thread of its own until the main thread asks for them.
#pragma once

#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string_view>
#include <thread>
#include <vector>

#include "framework/service/config_manager.h"

namespace Brimwork {

class TablesAhead {
 public:
  /// For the tables that ConfigManager doesn't have yet, one after the other. It takes them from here, and
  /// ends this with its run.
  static void Begin(std::vector<ConfigType> types);

  explicit TablesAhead(std::vector<ConfigType> types);

  /// Hands a table out, once; waits for one that is just being read. None when its turn hasn't come, or when
  /// it can't be loaded: then it is the caller's to load, and to complain of.
  std::shared_ptr<IConfig> Take(std::string_view name);

  static std::unique_ptr<TablesAhead>& Current();

 private:
  void Load(const ConfigType& type);

  std::mutex _mutex;
  std::condition_variable _hasLoaded;
  std::string_view _beingLoaded;
  std::map<std::string_view, std::shared_ptr<IConfig>> _loaded;
  std::set<std::string_view> _taken;
  std::jthread _worker;  // last: it uses all of the above
};

}  // namespace Brimwork
