// What tests of database rows stand on: all databases, empty tables that a test may fill, and a local player.
#pragma once

#include <gmock/gmock.h>

#include <algorithm>
#include <string>

#include "base/json.h"
#include "base/ordered_map.h"
#include "data/db/row_time.h"
#include "framework/core/event_manager.h"
#include "support/log_capture.h"
#include "support/rules_test.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

/// JSON may be written with single quotes here, and ME stands for the local player's id.
class DatabaseWorld : public RulesTest {
 protected:
  static constexpr int64_t PlayerUid = 4294967303;  // more than 32 bits

  DatabaseWorld() : RulesTest({}, PlayerUid) {}

  /// Gives a table its rows, before its first use.
  void Table(const std::string& file, const std::string& rows) {
    tables.Write(file, Spelled("[" + rows + "]"));
  }

  /// Applies a data block that is later than all before it.
  void Receive(const std::string& block) {
    std::string problem;
    const Json data = Json::Parse(Spelled(block), &problem);
    ASSERT_EQ(problem, "") << block;
    ReceiveBlock(data);
  }
  void Set(const std::string& name, const std::string& rows) {
    Receive("{'set':{'" + name + "':[" + rows + "]}}");
  }
  void Delete(const std::string& name, const std::string& rows) {
    Receive("{'del':{'" + name + "':[" + rows + "]}}");
  }

  static void Listen(const std::string& event, const EventListener& listener) {
    EventManager::Instance().AddListener(event, listener);
  }

  /// What `read(now)` gives while the server's clock stays at that second: a run that it overtakes is
  /// repeated.
  template <class Read>
  static auto AtOneSecond(Read read) {
    while (true) {
      const int64_t now = ServerTime::Now();
      auto result = read(now);
      if (ServerTime::Now() == now) {
        return result;
      }
    }
  }

  /// A map in a form that matchers take.
  template <class K, class V>
  static std::vector<std::pair<K, V>> Entries(const OrderedMap<K, V>& map) {
    return {map.begin(), map.end()};
  }

  /// One column of each row.
  template <class Rows, class Column>
  static std::vector<int64_t> Each(const Rows& rows, Column column) {
    std::vector<int64_t> values;
    for (const auto& row : rows) {
      values.push_back(std::invoke(column, row));
    }
    return values;
  }

  LogCapture log;

 private:
  static std::string Spelled(std::string text) {
    std::ranges::replace(text, '\'', '"');
    for (size_t place; (place = text.find("ME")) != std::string::npos;) {
      text.replace(place, 2, std::to_string(PlayerUid));
    }
    return text;
  }
};
