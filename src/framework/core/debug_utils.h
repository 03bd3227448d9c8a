// DebugUtils: writes a whole list into the log, as one line.
#pragma once

#include <string>

#include "base/format.h"
#include "engine/log.h"

namespace Brimwork {

class DebugUtils {
 public:
  /// "desc:a,b,c,", each item as its own text or as `toString` gives it.
  template <class Items, class F>
  static void LogEnumerable(const Items& items, const std::string& desc, F toString) {
    std::string line = desc + ":";
    for (const auto& item : items) {
      line.append(toString(item)).append(",");
    }
    engine::Log(engine::LogKind::Error, line);
  }
  template <class Items>
  static void LogEnumerable(const Items& items, const std::string& desc) {
    LogEnumerable(items, desc, [](const auto& item) { return ToText(item); });
  }
};

}  // namespace Brimwork
