// For scripts: configuration tables, the game's and their own. A row is a table of column name to value.
#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "framework/service/config_manager.h"
#include "game/shell/lua/bindings/manager_binding.h"
#include "game/shell/lua/config_hook_manager.h"
#include "game/shell/lua/lua_config.h"
#include "game/shell/lua/lua_manager.h"

namespace {

/// What a table's own class may use of its base: scripts reach every table through the base.
struct TableInside : ConfigTable {
  // The member pointer is named through TableInside, because C++ lets a derived class reach a
  // protected member only through its own type. Its type still belongs to ConfigTable, so it works
  // on any table without casting the object. The result refers to the table's own rows and is no
  // copy.
  static const std::vector<ConfigRow*>& Rows(const ConfigTable& table) {
    return table.*&TableInside::dataArray;
  }
  template <class Id>
  static ConfigRow* Find(const ConfigTable& table, Id id) {
    // The cast picks the overload of FindOrAsk, so Id must match its parameter exactly. Text
    // therefore needs `const std::string&` spelled out, as deduction would give a plain
    // std::string.
    return (table.*static_cast<ConfigRow* (ConfigTable::*)(Id) const>(&TableInside::FindOrAsk))(id);
  }
};

/// One of the game's tables in a script's hands.
struct GameTable : Managed {
  // The shared pointer keeps the table alive for as long as a script holds the wrapper, even after
  // RemoveConfig.
  explicit GameTable(std::shared_ptr<ConfigTable> given) : table(std::move(given)) {}

  Json Columns(const IConfigCell* row) const {
    // A missing row becomes a null Json. The cast relies on the rows handed in being ConfigRow
    // objects.
    return row ? table->ToJson(static_cast<const ConfigRow&>(*row)) : Json();
  }
  template <class Rows>
  Json ColumnsOfAll(const Rows& rows) const {
    // Starting from an array gives scripts an empty list, not a null value, when there are no
    // rows.
    Json all = Json::Array();
    for (const auto* row : rows) {
      all.Add(Columns(row));
    }
    return all;
  }

  /// By number or by name.
  Json FindCell(const LuaValue& id) const {
    return Columns(IsNumber(id) ? table->FindCell(lua_conversion::From<int32_t>(id))
                                : table->FindCell(TextOf(id)));
  }
  /// The same, but the hooks are asked for a missing one.
  Json Find(const LuaValue& id) const {
    return Columns(IsNumber(id) ? TableInside::Find(*table, lua_conversion::From<int32_t>(id))
                                : TableInside::Find<const std::string&>(*table, TextOf(id)));
  }
  // The rows are converted anew at each read, so changes made by a script don't reach the table,
  // and a loop should read the property once and keep the result.
  Json DataArray() const { return ColumnsOfAll(TableInside::Rows(*table)); }
  template <class Key>
  LuaTable RowsBy(LuaEnvironment& caller, Key ConfigRow::*key) const {
    // `key` selects the field to index by, ConfigRow::Id or ConfigRow::InternalId. If two rows
    // share a key, the later one in dataArray replaces the earlier one.
    const LuaTable rows = caller.NewTable();
    for (const ConfigRow* row : TableInside::Rows(*table)) {
      rows.Set(lua_conversion::To(caller, row->*key), caller.ToValue(Columns(row)));
    }
    return rows;
  }

  std::shared_ptr<ConfigTable> table;

 private:
  // Whatever isn't a string counts as a number and goes through the conversion to int32_t.
  static bool IsNumber(const LuaValue& id) { return !std::holds_alternative<std::string>(id); }
};

struct ItemTable : GameTable {
  using GameTable::GameTable;
  // The unchecked cast holds because ForScripts makes an ItemTable only after a dynamic_cast to
  // ItemlistConfig has succeeded.
  const ItemlistConfig& Items() const { return static_cast<const ItemlistConfig&>(*table); }
};

std::shared_ptr<Managed> ForScripts(const std::shared_ptr<IConfig>& config) {
  const auto table = std::dynamic_pointer_cast<ConfigTable>(config);
  // A table written by scripts is passed on unwrapped. Null, or some other kind of IConfig, comes
  // out as null.
  if (!table) {
    return std::dynamic_pointer_cast<LuaConfig>(config);
  }
  return dynamic_cast<ItemlistConfig*>(table.get()) ? std::make_shared<ItemTable>(table)
                                                    : std::make_shared<GameTable>(table);
}

/// One of the game's tables is loaded by asking for it.
std::shared_ptr<Managed> RetrieveTable(const std::string& name) {
  ConfigRefer::GetConfig(name);
  // The answer comes from the manager, so tables that scripts registered themselves are found here
  // as well.
  return ForScripts(ConfigManager::Instance().RetrieveConfig(name));
}

std::shared_ptr<Managed> RemoveTable(const std::string& name) {
  // The wrapper is made first and holds a share of the table, so the script can go on using it
  // after the reset.
  const auto removed = ForScripts(ConfigManager::Instance().RemoveConfig(name));
  ConfigRefer::Reset();  // it may remember that table
  return removed;
}

const LuaBinding configs = ManagerBinding<ConfigManager>("ConfigManager")
                               .Function("RegisterConfig",
                                         [](std::shared_ptr<LuaConfig> config) {
                                           // Scripts can register only a LuaConfig; the game's
                                           // tables reach them through RetrieveConfig.
                                           ConfigManager::Instance().RegisterConfig(std::move(config));
                                         })
                               .Function("RetrieveConfig", &RetrieveTable)
                               .Function("RemoveConfig", &RemoveTable)
                               .Function("Path", [] { return std::string(ConfigManager::Path); });

// The script name "BaseConfig" is repeated as the parent of "ItemlistConfig" below, so the two
// texts must stay the same.
const LuaBinding gameTable =
    LuaBinding::Of<GameTable>("BaseConfig")
        .Function("OnRegister", [](GameTable& self) { self.table->OnRegister(); })
        .Function("OnRemove", [](GameTable& self) { self.table->OnRemove(); })
        .Function("Release", [](GameTable& self) { self.table->Release(); })
        .Function("FindCell", &GameTable::FindCell)
        .Function("Find", &GameTable::Find)
        .Function("s2i", [](GameTable& self, const std::string& id) { return self.table->s2i(id); })
        .Function("i2s", [](GameTable& self, int32_t id) { return self.table->i2s(id); })
        .Property("Name", [](GameTable& self) { return self.table->Name(); })
        .Property("dataArray", &GameTable::DataArray)
        .Property(
            "datasById",
            [](GameTable& self) { return self.RowsBy(*LuaManager::Instance().LuaEnv(), &ConfigRow::Id); })
        .Property("datasByInternalId", [](GameTable& self) {
          // The getter is given only the wrapper, so the environment for the new Lua table comes
          // from LuaManager.
          return self.RowsBy(*LuaManager::Instance().LuaEnv(), &ConfigRow::InternalId);
        });

// With "BaseConfig" as its parent, an item table offers FindCell, dataArray and the rest besides
// its own searches.
const LuaBinding itemTable =
    LuaBinding::Of<ItemTable>("ItemlistConfig", "BaseConfig")
        .Function("FilterItems",
                  [](ItemTable& self, const std::string& type) {
                    return self.ColumnsOfAll(self.Items().FilterItems(type));
                  })
        .Function("GetResourceBoostItem",
                  [](ItemTable& self, int32_t buildingType) {
                    // A single row or null comes back here, while the two other searches give a
                    // list that may be empty.
                    return self.Columns(self.Items().GetResourceBoostItem(buildingType));
                  })
        .Function("GetItemsByBuffId", [](ItemTable& self, int32_t buff) {
          return self.ColumnsOfAll(self.Items().GetItemsByBuffId(buff));
        });

// Bound without a wrapper, since ForScripts hands out the LuaConfig itself.
const LuaBinding scriptedTable = LuaBinding::Of<LuaConfig>("LuaConfig")
                                     .Function("New", &LuaConfig::Make)
                                     .Function("OnRegister", &LuaConfig::OnRegister)
                                     .Function("OnRemove", &LuaConfig::OnRemove)
                                     .Function("Release", &LuaConfig::Release)
                                     .Function("LoadJsonString", &LuaConfig::LoadJsonString)
                                     .Property("Lua", &LuaConfig::Lua)
                                     .Property("Name", &LuaConfig::Name);

const LuaBinding hooks = LuaBinding::Of<ConfigHookManager>("ConfigHookManager")
                             .OfInstance("StartUp", &ConfigHookManager::StartUp)
                             .Function("RegistHook", [](ConfigHookManager& self, GameTable& config) {
                               // The hook manager gets a plain reference to the unwrapped table
                               // and no share in its ownership.
                               self.RegistHook(*config.table);
                             });

}  // namespace
