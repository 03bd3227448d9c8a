// Asks the hook script for missing rows, and makes rows of its answers.
#include "game/shell/lua/config_hook_manager.h"

#include <sstream>

#include "base/json.h"
#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "framework/core/n_logger.h"

// Binds the hook script, takes its two functions and hooks each listed table that exists. From
// then on a failed lookup in such a table ends in Supply, which asks the script once for a good
// answer and keeps the row. The functions are taken before the hooks are set, as a lookup may need
// them at once.
void ConfigHookManager::StartUp() {
  _script.Bind(this, _luaScriptPath);
  hookStringAction = _script.Table().GetFunction("HookStringAction");
  hookIntAction = _script.Table().GetFunction("HookIntAction");
  std::istringstream hotfixList(TextOf(_script.Call("HotfixList")));
  // "a;b" and "a;b;" both give two names, and an empty text gives none.
  for (std::string name; std::getline(hotfixList, name, ';');) {
    if (IConfig* table = ConfigRefer::GetConfig(name)) {
      RegistHook(*table);
    }
  }
  Test();
}

void ConfigHookManager::RegistHook(IConfig& config) {
  config._whenNoStringConfigFind = To<&ConfigHookManager::WhenNoStringConfigFind>(this);
  config._WheNoIntConfigFindDelegate = To<&ConfigHookManager::WhenNoIntConfigFind>(this);
}

IConfigCell* ConfigHookManager::WhenNoStringConfigFind(const std::string& name, const std::string& id) {
  return Supply(hookStringAction, name, id);
}

IConfigCell* ConfigHookManager::WhenNoIntConfigFind(const std::string& name, int32_t internalId) {
  return Supply(hookIntAction, name, int64_t{internalId});
}

IConfigCell* ConfigHookManager::Supply(const LuaFunction& hook, const std::string& name, const RowId& id) {
  // Text and number ids are different keys: "5" and 5 are kept as two rows.
  if (const auto known = _rows.find({name, id}); known != _rows.end()) {
    return known->second.get();
  }
  const LuaValue columns = std::visit([&](const auto& given) { return hook(name, given); }, id);
  const auto* table = dynamic_cast<ConfigTable*>(ConfigRefer::GetConfig(name));
  if (table == nullptr || !std::holds_alternative<LuaTable>(columns)) {
    return nullptr;
  }
  try {
    // MakeRow runs before anything is inserted, so an answer that it rejects leaves no entry and
    // the script is asked again next time.
    return _rows.try_emplace({name, id}, table->MakeRow(ToJson(columns))).first->second.get();
  } catch (const std::exception& problem) {
    NLogger::Error("[Lua] {0} has no row for {1}: {2}", _luaScriptPath, name, problem.what());
    return nullptr;
  }
}

void ConfigHookManager::Test() {
  if (const auto* row = ConfigRefer::ItemlistConfig().Find(0)) {
    NLogger::Log(row->Id);
  }
}
