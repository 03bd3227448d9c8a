// Whose goods the player's windows follow.
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "support/rules_test.h"

using OwnGoods = RulesTest;

/// The server also sends the rows of allies and of whoever is met on the map.
TEST_F(OwnGoods, OthersRowsChangeNothing) {
  int changes = 0;
  const auto count = [&changes](const IEvent&) { ++changes; };
  for (const char* event : {GoodsChangedEvent::NAME, EventConstant::RESOURCE_CHANGED}) {
    EventManager::Instance().AddListener(event, count);
  }
  ModuleRefer::ResourceModule();
  const auto changesAfter = [&changes](const char* database, int64_t uid) {
    changes = 0;
    Feed(database, "[" + Json::Object({{"uid", uid}}).Write() + "]");
    return changes;
  };
  constexpr int64_t Ally = 101;
  for (const auto& [database, expected] :
       {std::pair{"user_info_ext", 2}, {"city_ext", 2}, {"beast_altar", 1}}) {
    EXPECT_EQ(changesAfter(database, Ally), 0) << database;
    EXPECT_EQ(changesAfter(database, Player), expected) << database;
  }
}
