// The registry of configuration tables: ConfigRefer::ItemlistConfig().Find(id). A table's accessor is declared
// beside its class ("data/config/items.h"), so a new table compiles anew only what uses that file.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace Brimwork {
class IConfig;
}

/// Every accessor loads its table on the first use. Main thread only; keep no reference across a restart.
namespace ConfigRefer {

/// The table that holds the row of this number, whether or not the row exists; null when no table does.
Brimwork::IConfig* GetConfig(int32_t internalId);
/// The table of that class name ("ItemlistConfig"), null when there is none.
Brimwork::IConfig* GetConfig(std::string_view name);
bool IsResource(int32_t internalId);
/// The class names of all tables, also of those without an accessor.
std::vector<std::string_view> Names();
/// Forgets the tables, after the configuration manager has dropped them.
void Reset();

}  // namespace ConfigRefer
