// What protects a city: its wall, and the dugout.
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/features/buildings/walls.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/table/dugout_time.h"
#include "tests/server/server_test.h"

namespace server {

using ShelterTest = SeasonedServerTest;

// Time and items act here on a city's wall and on the troops in its dugout. Fires are started
// directly through SetWallOnFire, while repairs, extinguishers and hiding go through the player's
// operations. Skip then lets the fire, the waiting times and the stay in the dugout run on before
// the stored city is read again.
TEST_F(ShelterTest, AFireEatsTheWallUntilItIsOutAndRepairsTakeTime) {
  const int64_t whole = Own<db::CityExt>().city_defense_value;
  ASSERT_GT(whole, 1000);
  With([](Call& call) { SetWallOnFire(call); });
  Skip(10 * Minute);
  Give("item_extinguisher", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_extinguisher"), .amount = 1});
  EXPECT_EQ(Own<db::CityExt>().city_defense_value, whole - 100);
  EXPECT_EQ(Own<db::City>().state, db::City::EnumState::normal);

  With([](Call& call) { SetWallOnFire(call); });
  Skip(Hour);  // it burns for 30 minutes
  // The fire costs 10 points a minute: 100 in the first ten minutes, then 300 in the 30 minutes
  // that the second one lasts. The other half of the hour costs nothing.
  EXPECT_EQ(Own<db::CityExt>().city_defense_value, whole - 400);
  Do(op::CityAddCityDefenseValue{});
  EXPECT_EQ(Own<db::CityExt>().city_defense_value, whole - 300);
  // One repair adds 100 points, and the next has to wait although the wall is still 300 short.
  EXPECT_TRUE(IsRefused(op::CityAddCityDefenseValue{}, refusal::NotReady));
}

TEST_F(ShelterTest, ACityWhoseWallBurnsDownIsClearedAwayUnlessTheWallIsMendedInTime) {
  const int64_t whole = Own<db::CityExt>().city_defense_value;
  const auto burn = [&] {  // the wall lasts ten minutes
    With([](Call& call) {
      call.Own<db::CityExt>().city_defense_value = 100;
      SetWallOnFire(call);
    });
  };
  burn();
  Skip(5 * Minute);
  Do(op::CityAddCityDefenseValue{});  // which lasts ten minutes more
  // Five minutes leave 50 points, and the repair makes them 150, enough for 15 minutes. The city
  // therefore still stands after 14 and is gone after 16.
  Skip(14 * Minute);
  EXPECT_EQ(Own<db::City>().clear_away, 0);
  Skip(2 * Minute);
  EXPECT_EQ(Own<db::City>().clear_away, 2);
  EXPECT_EQ(Own<db::City>().state, db::City::EnumState::normal);
  Do(op::CityReplace{});
  EXPECT_EQ(Own<db::CityExt>().city_defense_value, whole);

  burn();
  Give("item_extinguisher", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_extinguisher"), .amount = 1});
  // The extinguisher stops the fire before the 100 points are used up, so even an hour later
  // nothing is cleared away.
  Skip(Hour);
  EXPECT_EQ(Own<db::City>().clear_away, 0);
}

TEST_F(ShelterTest, HiddenTroopsLeaveTheCityAndComeBackByThemselvesOrWhenRecalled) {
  const auto soldier = *Own<db::CityExt>().city_troop.begin();
  const auto atHome = [&] { return Own<db::CityExt>().city_troop.Get(soldier.first); };
  const op::CityHideTroop hide{.i_slot = SlotOf("dugout"),
                               .troops = {{soldier.first, 10}},
                               .i_duration = IdOf<table::DugoutTime>("dugout_2h")};
  Do(hide);
  EXPECT_EQ(atHome(), soldier.second - 10);
  EXPECT_TRUE(IsRefused(hide, refusal::Busy));
  Do(op::CityRecallTroop{.i_slot = SlotOf("dugout")});
  EXPECT_EQ(atHome(), soldier.second);
  Do(hide);
  // The first recall worked at once, but it starts a waiting time that outlasts the second hiding.
  // These troops have to stay until their two hours are over.
  EXPECT_TRUE(IsRefused(op::CityRecallTroop{.i_slot = SlotOf("dugout")}, refusal::NotReady));
  Skip(3 * Hour);
  EXPECT_EQ(atHome(), soldier.second);
  EXPECT_TRUE(Own<db::CityExt>().hided_troops.empty());
}

}  // namespace server
