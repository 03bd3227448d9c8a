// Client objects whose work a downloaded script does: modules, tables, databases, requests and events.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/config_base.h"
#include "framework/service/service_parameter.h"
#include "framework/service/text_keyed_database.h"
#include "game/shell/lua/lua_script.h"

/// A module. Only one can be registered at a time, since modules are known by their class.
class LuaModule : public BaseModule {
 public:
  static std::shared_ptr<LuaModule> Make(std::string moduleName, std::string luaScriptPath);

  void OnRegister() override { _script.Call("OnRegister"); }
  void OnRemove() override;
  void Release() override { _script.Drop(); }
  const LuaTable& Lua() const { return _script.Table(); }
  const std::string& Name() const { return _moduleName; }

 private:
  std::string _moduleName;
  std::string _luaScriptPath;
  LuaScript _script;
};

/// A configuration table that keeps its rows in its script.
class LuaConfig : public BrimObject, public IConfig {
 public:
  static std::shared_ptr<LuaConfig> Make(std::string name, std::string configFile, std::string luaScriptPath);

  const std::string& Name() const override { return _name; }
  void OnRegister() override { _script.Call("OnRegister"); }
  void OnRemove() override;
  void Release() override;
  IConfigCell* FindCell(int32_t) const override { return nullptr; }
  IConfigCell* FindCell(const std::string&) const override { return nullptr; }
  std::string GetConfigPath() const;
  /// The text of the table's file, for the script to read.
  std::string LoadJsonString() const;
  const LuaTable& Lua() const { return _script.Table(); }

 private:
  std::string _name;
  std::string _configFile;
  std::string _luaScriptPath;
  LuaScript _script;
};

/// A row that its script keeps as a table of column name to value.
class LuaDatabaseCell : public BaseDatabaseCell {
 public:
  static std::shared_ptr<LuaDatabaseCell> Make(std::vector<std::string> allPrimaryKey, const std::string& jsonString);

  bool Modify(const Json& data, int64_t updateTime) override;
  void Release() override { _script.Drop(); }
  /// The texts of the key columns, joined by "_".
  std::string KeyText() const override;
  const LuaTable& Lua() const { return _script.Table(); }

  LuaTable Data;

 private:
  std::vector<std::string> _allPrimaryKey;
  LuaScript _script;
};

/// A database whose rows a script reads.
class LuaDatabase : public BaseDatabase<LuaDatabaseCell> {
 public:
  static std::shared_ptr<LuaDatabase> Make(std::string name, std::vector<std::string> primaryKey,
                                           std::string luaScriptPath);

  const std::string& Name() const override { return _name; }
  void OnRegister() override;
  void OnRemove() override;
  void Release() override;
  std::vector<std::shared_ptr<LuaDatabaseCell>> GetAllLuaDatabaseCell() const { return All(); }
  const LuaTable& Lua() const { return _script.Table(); }

 protected:
  DatabaseRow Parse(const Json& token) override;

 private:
  std::string _name;
  std::vector<std::string> _primaryKey;
  std::string _luaScriptPath;
  LuaScript _script;
};

/// A server request built by a script.
class LuaServiceParameter : public ServiceParameter {
 public:
  LuaServiceParameter(std::string service, std::string method, std::string url)
      : ServiceParameter(std::move(service), std::move(method), std::move(url)) {}

  void SetServiceType(ServiceType serviceType) { _serviceType = serviceType; }
  void SetArguments(const std::string& jsonString);
  std::string GetServiceEventName() const override { return GetService() + ":" + GetMethod(); }
  ServiceType GetServiceType() const override { return _serviceType; }

 protected:
  void WriteArguments(Json& arguments) const override;

 private:
  Json _args;
  ServiceType _serviceType = ServiceType::REQUEST;
};

class LuaEvent : public Managed, public IEvent {
 public:
  LuaEvent(std::string eventType, LuaValue parameter)
      : Parameter(std::move(parameter)), _eventType(std::move(eventType)) {}
  std::string GetEventType() const override { return _eventType; }

  LuaValue Parameter;

 private:
  std::string _eventType;
};

class LuaWatchTowerGoingParam : public Managed {
 public:
  explicit LuaWatchTowerGoingParam(bool isGoing) : isWatchTowerGoing(isGoing) {}
  bool isWatchTowerGoing;
};
