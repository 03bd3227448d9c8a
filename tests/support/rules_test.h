// RulesTest: what modules work out, on tables and rows that a test writes, and without the game.
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <string>

#include "data/config/config_refer.h"
#include "data/db/db_refer.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "support/tables_folder.h"

class RulesTest : public testing::Test {
 protected:
  using Tables = std::map<std::string, std::string>;  // rows by table; all others are empty
  static constexpr int64_t Player = 5001;

  explicit RulesTest(const Tables& rows = {}, int64_t player = Player) {
    tables.WriteAllEmpty();
    for (const auto& [table, content] : rows) {
      tables.Write(table, content);
    }
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(player);
  }
  ~RulesTest() override {
    ModuleManager::Instance().Release();
    EventManager::Instance().Reset();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  /// A data block that is later than all before it: {"set": {"user_info": [...]}}.
  static void ReceiveBlock(const Json& block) { DatabaseManager::Instance().ReceiveData(block, ++_stamp); }
  static void Feed(const char* database, const std::string& rows) {
    ReceiveBlock(Json::Object({{"set", Json::Object({{database, Json::Parse(rows)}})}}));
  }
  /// An answer or a push of the server.
  static void Answer(const std::string& name, const std::string& payload, bool result = true) {
    ServiceManager::Instance().DispatchCallback(name, result, ServiceResponse(nullptr, Json::Parse(payload)));
  }

  TablesFolder tables;

 private:
  inline static int64_t _stamp = 1000;
};
