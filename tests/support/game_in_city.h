// The whole game, from the city on.
#pragma once

#include "framework/core/server_time.h"
#include "framework/service/database_manager.h"
#include "support/game_fixture.h"

class GameInCity : public GameTest {
 protected:
  using GameTest::GameTest;

  void SetUp() override { ASSERT_TRUE(StartAndArrive()); }

  /// A part of an open window; throws when there is none.
  template <class T>
  static T& Part(std::string_view window, std::string_view name) {
    const auto object = UIManager::Instance().FindGameObject(window, name);
    T* part = object ? object->GetInChildren<T>(true) : nullptr;
    return part ? *part : throw std::runtime_error(std::string(window) + " has no " + std::string(name));
  }

  static int64_t Now() { return ServerTime::Now(); }

  /// As if the server had sent this row.
  static void Receive(const char* table, const Json& row) {
    DatabaseManager::Instance().ReceiveData(
        Json::Object({{"set", Json::Object({{table, Json::Array({row})}})}}),
        ServerTime::Instance().ServerTimestampInMilliseconds());
  }
};
