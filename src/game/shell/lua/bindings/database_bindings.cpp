// For scripts: the client's databases, the game's and their own.
#include "framework/service/database_manager.h"
#include "game/shell/lua/bindings/manager_binding.h"
#include "game/shell/lua/lua_database.h"

namespace {

// Lets scripts register, find and fill databases through the one DatabaseManager. ManagerBinding
// supplies the calls common to managers, and those for databases are chained onto it. A script
// makes a LuaDatabase with New and hands it to RegisterDatabase, which takes it as an IDatabase;
// LuaDatabase names BaseDatabase as its base for that reason. Rows are objects of their own, bound
// last.
const LuaBinding databases =
    ManagerBinding<DatabaseManager>("DatabaseManager")
        .Function("RegisterDatabase",
                  [](std::shared_ptr<IDatabase> database) {
                    return DatabaseManager::Instance().RegisterDatabase(std::move(database));
                  })
        .Function("RetrieveDatabase",
                  [](const std::string& name) { return DatabaseManager::Instance().RetrieveDatabase(name); })
        .OfInstance("RemoveDatabase", &DatabaseManager::RemoveDatabase)
        // Scripts know no classes: they name one by a data set that it holds already.
        .Function("RegisterDatabaseMap",
                  [](const std::string& name, const std::string& like) {
                    const DatabaseType* type = DatabaseManager::Instance().TypeOf(like);
                    // TypeOf gives null for a name it doesn't know. The throw happens while the
                    // arguments are evaluated, before RegisterDatabaseMap is entered, so a wrong
                    // name in like registers nothing.
                    DatabaseManager::Instance().RegisterDatabaseMap(
                        name, type ? *type : throw std::invalid_argument("no data set " + like));
                  })
        .OfInstance("UnRegisterAllDatabaseMap", &DatabaseManager::UnRegisterAllDatabaseMap)
        .OfInstance("ReceiveData", &DatabaseManager::ReceiveData);

const LuaBinding anyDatabase = LuaBinding::Of<IDatabase>("BaseDatabase")
                                   .Function("OnRegister", &IDatabase::OnRegister)
                                   .Function("OnRemove", &IDatabase::OnRemove)
                                   .Function("Release", [](IDatabase& self) { self.Release(); })
                                   .Property("Name", &IDatabase::Name);

const LuaBinding scriptedDatabase =
    LuaBinding::Of<LuaDatabase>("LuaDatabase", "BaseDatabase")
        .Function("New", &LuaDatabase::Make)
        .Function("GetAllLuaDatabaseCell", &LuaDatabase::GetAllLuaDatabaseCell)
        .Property("Lua", &LuaDatabase::Lua);

// PrimaryKey reads KeyText, so scripts see the key as text, and there is no setter for it. Data is
// bound as a field.
const LuaBinding scriptedRow = LuaBinding::Of<LuaDatabaseCell>("LuaDatabaseCell")
                                   .Function("New", &LuaDatabaseCell::Make)
                                   .Function("Modify", &LuaDatabaseCell::Modify)
                                   .Function("Release", &LuaDatabaseCell::Release)
                                   .Property("Lua", &LuaDatabaseCell::Lua)
                                   .Property("PrimaryKey", &LuaDatabaseCell::KeyText)
                                   .Field("Data", &LuaDatabaseCell::Data);

}  // namespace
