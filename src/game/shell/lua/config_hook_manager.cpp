// Asks the hook script for missing rows, once for each.
#include "game/shell/lua/config_hook_manager.h"

#include <sstream>

#include "base/json.h"
#include "data/config/config_refer.h"
#include "framework/core/n_logger.h"

void ConfigHookManager::StartUp() {
  _script.Bind(this, "Hook/ConfigHook.lua");
  _hookStringAction = _script.Table().GetFunction("HookStringAction");
  _hookIntAction = _script.Table().GetFunction("HookIntAction");
  const std::string hotfixList = TextOf(_script.Call("HotfixList"));
  if (hotfixList.empty()) {
    return;
  }
  std::istringstream tables(hotfixList);
  for (std::string name; std::getline(tables, name, ';');) {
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
  const auto known = _rows.find({name, id});
  return known != _rows.end() ? known->second.get() : Keep(name, id, _hookStringAction(name, id));
}

IConfigCell* ConfigHookManager::WhenNoIntConfigFind(const std::string& name, int32_t internalId) {
  const std::string id = "#" + std::to_string(internalId);
  const auto known = _rows.find({name, id});
  return known != _rows.end() ? known->second.get() : Keep(name, id, _hookIntAction(name, int64_t{internalId}));
}

IConfigCell* ConfigHookManager::Keep(const std::string& name, const std::string& id, const LuaValue& columns) {
  const auto* table = dynamic_cast<ConfigTable*>(ConfigRefer::GetConfig(name));
  const Json row = ToJson(columns);
  return table && row.IsObject() ? (_rows[{name, id}] = table->MakeRow(row)).get() : nullptr;
}

void ConfigHookManager::Test() {
  if (const IConfig* items = ConfigRefer::GetConfig("ItemlistConfig")) {
    if (const IConfigCell* row = items->FindCell(0)) {
      NLogger::Log(row->GetId());
    }
  }
}
