// What the server refuses on the map: places that are taken, marks that are there already, and too many digs.
#include "server/db/alliance_invite_apply.h"
#include "server/db/bookmark.h"
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/mail.h"
#include "server/db/package.h"
#include "server/db/trade_sell_slot.h"
#include "server/db/treasure_map.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/wonder.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/goods.h"
#include "server/features/kingdom/cities.h"
#include "server/features/march/marches.h"
#include "server/op/bookmark.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/op/map.h"
#include "server/op/march.h"
#include "server/op/pvp.h"
#include "server/op/treasury_map.h"
#include "server/table/kingdom_war_king_title.h"
#include "server/table/mail.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using MapActions = SeasonedServerTest;

// Sends orders that act on the map for a player of the seasoned fixture, and checks which are
// refused and what the accepted ones leave in the server's rows. Other lords act through
// call.As(), so that allies and enemies march to his city. Skip() lets marches arrive and return.
// Many tests repeat one order after changing a single circumstance, which shows what the refusal
// depends on.
TEST_F(MapActions, ACityMovesOnlyToFreeGroundAndNotWhileItsTroopsAreOut) {
  const auto home = Own<db::City>();
  const Tile site = Ask([&](Call& call) { return *FreeSiteNear(call, {1, home.map_x + 9, home.map_y}, 2); });
  op::ItemUseItem move{.i_item = GoodsId("item_targettele"), .amount = 1, .map_x = site.x, .map_y = site.y};
  const int64_t items = Has("item_targettele");

  // One tile further on both axes still overlaps the ground on which the city stands now.
  op::ItemUseItem onItself = move;
  onItself.map_x = home.map_x + 1;
  onItself.map_y = home.map_y + 1;
  EXPECT_TRUE(IsRefused(onItself, "Your city can't stand there."));
  EXPECT_EQ(Has("item_targettele"), items);

  // The troops go to the very site chosen for the city. Once they camp there, the refusal still
  // speaks of marches, so these are looked at before the ground is.
  Do(op::MarchStartMarch{
      .x = site.x, .y = site.y, .troops = {{GoodsId("infantry_t1"), 10}}, .type = "encamp", .confirm = true});
  EXPECT_TRUE(IsRefused(move, "Call your marches home first."));
  Skip(Hour);
  EXPECT_TRUE(IsRefused(move, "Call your marches home first."));  // they camp there
}

TEST_F(MapActions, ACityThatMovesSendsItsGuestsHomeAndWaitsForItsEnemies) {
  constexpr int64_t Merlin = 101, Morgana = 104;
  const auto home = Own<db::City>();
  // Sends ten of the first kind of troops that the lord has, since not every lord need have the
  // same kinds. The order runs in his name, through a call of his own.
  const auto comes = [&](int64_t lord, const char* type) {
    With([&](Call& call) {
      const int64_t unit = call.Get<db::CityExt>(lord).city_troop.front().first;
      call.As(lord).Run(
          op::MarchStartMarch{.x = home.map_x, .y = home.map_y, .troops = {{unit, 10}}, .type = type});
    });
  };
  const op::ItemUseItem move{.i_item = GoodsId("item_randomtele"), .amount = 1};
  const auto marchesOfMerlin = [](Call& call) {
    Call merlin = call.As(Merlin);
    return OwnMarches(merlin).size();
  };
  comes(Merlin, "reinforce");
  Skip(Day);
  EXPECT_EQ(Ask(marchesOfMerlin), 0U) << "neighbours don't stay for ever";
  comes(Merlin, "reinforce");
  Skip(Hour);
  comes(Morgana, "attack");
  // Merlin's help was sent as well, but it is the attack that holds the city back.
  EXPECT_TRUE(IsRefused(move, "Your city can't move while an enemy is on the way to it."));
  Skip(2 * Hour);
  With([&](Call& call) {  // who leaves the alliance with his help under way is no enemy
    Call leaver = call.As(Merlin);
    // Ends Merlin's earlier marches, so that the one sent next is the only one to be found at the
    // end.
    for (const db::March* march : OwnMarches(leaver)) {
      EndMarch(call, *march);
    }
  });
  // This march is still under way when Merlin is dismissed. It keeps its type and must not be
  // taken for an enemy's merely because he is no longer in the alliance.
  comes(Merlin, "reinforce");
  With([&](Call& call) {
    Call leaver = call.As(Merlin);
    Dismiss(leaver);
  });
  Do(move);
  With([&](Call& call) {
    Call merlin = call.As(Merlin);
    const auto marches = OwnMarches(merlin);
    ASSERT_EQ(marches.size(), 1U);
    EXPECT_EQ(marches.front()->state, MarchState::goHome);
  });
}

TEST_F(MapActions, AClearedCityGetsAnotherPlaceOnceAndLeavesItsEnemiesBehind) {
  constexpr int64_t Morgana = 104;
  // Refused as long as the city has not been cleared. The test sets clear_away to 2 by hand, and
  // the order puts it back to 0, so it works once for each clearing.
  EXPECT_TRUE(IsRefused(op::CityReplace{}, refusal::NotAllowed));
  const auto before = Own<db::City>();
  With([&](Call& call) {
    const int64_t unit = call.Get<db::CityExt>(Morgana).city_troop.front().first;
    call.As(Morgana).Run(
        op::MarchStartMarch{.x = before.map_x, .y = before.map_y, .troops = {{unit, 10}}, .type = "attack"});
    call.Own<db::City>().clear_away = 2;
  });
  EXPECT_EQ(Do(op::PvpGetIncomingMarchList{}).Size(), 1U);
  Do(op::CityReplace{});
  // The attack is gone from the list because the city no longer stands where it leads.
  EXPECT_EQ(Do(op::PvpGetIncomingMarchList{}).Size(), 0U);
  const auto after = Own<db::City>();
  EXPECT_NE(std::pair(after.map_x, after.map_y), std::pair(before.map_x, before.map_y));
  EXPECT_EQ(after.clear_away, 0);
}

TEST_F(MapActions, TheTroopsOfAClearedCityComeHomeToItsNewPlace) {
  const auto before = Own<db::City>();
  Do(op::MarchStartMarch{.x = before.map_x,
                         .y = before.map_y + 30,
                         .troops = {{GoodsId("infantry_t1"), 10}},
                         .type = "encamp",
                         .confirm = true});
  // Reads a fresh copy at each use, as the march changes with the recall and again with the city's
  // move.
  const auto march = [&] { return Ask([](Call& call) { return *OwnMarches(call).front(); }); };
  Skip(Day);
  // Recalled first, the march already has the old place as its goal when the city is replaced. Its
  // end must then follow the city, or the troops would come home to empty ground.
  Do(op::MarchRecallMarch{.k = before.kid, .march_id = march().march_id});
  With([](Call& call) { call.Own<db::City>().clear_away = 2; });
  Do(op::CityReplace{});
  const auto after = Own<db::City>();
  EXPECT_EQ(std::pair(march().end_x, march().end_y), std::pair(after.map_x, after.map_y));
}

TEST_F(MapActions, OnlyANewcomerMovesToAnotherKingdom) {
  op::ItemUseItem move{.i_item = GoodsId("item_beginnertele"), .amount = 1, .kingdom_id = 7};
  Give("item_beginnertele", 2);
  // He holds the item, so the refusal is owed to the player being no newcomer.
  EXPECT_TRUE(IsRefused(move, refusal::Locked));

  uid = AddPlayer(Account::New);
  Give("item_beginnertele", 2);
  // Goods at the trading post hold him back. The row is added and removed by hand, so that nothing
  // else differs between this refusal and the later success.
  With([](Call& call) { call.Add(db::TradeSellSlot{.kid = 1, .uid = call.uid, .slot_id = 1}); });
  EXPECT_TRUE(IsRefused(move, "Fetch your goods from the trading post first."));
  With([](Call& call) { call.Remove(call.Get<db::TradeSellSlot>(1, call.uid, 1)); });
  constexpr int64_t Coven = 2;
  // From here he gets an application, a title and an opened map, all bound to his old kingdom. The
  // move has to drop the first two and take the map along.
  With([](Call& call) {
    call.Add(db::AllianceInviteApply{.kid = HomeKingdom, .alliance_id = Coven, .uid = call.uid});
  });
  const int64_t title = IdOf<table::KingdomWarKingTitle>("title_marshal");
  With([&](Call& call) {
    // A title is kept twice, with the player and with the kingdom's wonder, and both must be
    // emptied when he leaves.
    call.Own<db::UserInfo>().title = title;
    call.Edit<db::Wonder>(HomeKingdom).titles[title].uid = call.uid;
  });
  Give("item_map_grove", 1);
  Do(op::TreasuryMapOpen{.i_item = GoodsId("item_map_grove")});
  Do(move);
  const auto city = Own<db::City>();
  // Within 15 tiles on each axis: offsets of 15 and 3 are near, 16 and 0 are not.
  const auto isNear = [&](const auto& place) {
    return std::max(std::abs(place.map_x - city.map_x), std::abs(place.map_y - city.map_y)) <= 15;
  };
  // The treasure's place has been moved too, or he would have to dig in a kingdom that he has
  // left.
  EXPECT_TRUE(isNear(Ask([](Call& call) { return *call.All<db::TreasureMap>(call.uid).front(); })));
  EXPECT_TRUE(Ask([&](Call& call) {
    const auto things = ThingsAround(call, {city.kid, city.map_x, city.map_y}, 15);
    return std::ranges::any_of(things, [&](const db::KingdomMap* thing) {
      return thing->resource_type == tile_type::Monster && thing->resource_level <= HighestPrey(call);
    });
  })) << "he finds a monster that he may hunt";
  EXPECT_EQ(Own<db::UserInfo>().title, 0);
  EXPECT_EQ(Find<db::Wonder>(HomeKingdom)->titles.Get(title).uid, 0);
  // The kingdom stands in the player's row and in the city's, and the two have to agree.
  EXPECT_EQ(Own<db::UserInfo>().kid, 7);
  EXPECT_EQ(Own<db::UserInfo>().pl_tag, 2);
  EXPECT_EQ(Own<db::City>().kid, 7);
  EXPECT_FALSE(Find<db::AllianceInviteApply>(HomeKingdom, Coven, uid));
  // He still holds the second teleport but lives in kingdom 7 already.
  EXPECT_TRUE(IsRefused(move, refusal::BadArgument));
  Skip(2 * Day);
  // Two days after the move the item is still there; after nine it is gone without having been
  // used.
  EXPECT_GT(Has("item_beginnertele"), 0);
  Skip(7 * Day);
  EXPECT_EQ(Has("item_beginnertele"), 0) << "it could never be used again";
}

TEST_F(MapActions, APlaceIsMarkedOnce) {
  const op::BookmarkAdd mark{.map_kid = 1, .map_x = 5, .map_y = 6, .name = "Ambush", .type = 2};
  Do(mark);
  EXPECT_TRUE(IsRefused(mark, refusal::AlreadyDone));
  // Blanks don't count as a name. They are also cut off at the ends, as " Trap " shows further
  // down.
  EXPECT_TRUE(IsRefused(op::BookmarkAdd{.map_kid = 1, .map_x = 5, .map_y = 7, .name = "  "},
                        "A bookmark needs a name."));
  // Mark 3 exists and 99 doesn't. The whole order is refused, so 3 must still be there.
  EXPECT_TRUE(IsRefused(op::BookmarkTrash{.mark_id = {3, 99}}, refusal::NotFound));
  EXPECT_EQ(Own<db::Bookmark>(3).name, "Ambush");  // nothing by half
  const int64_t made = Own<db::Bookmark>(3).mtime;
  Skip(Hour);
  Do(op::BookmarkModify{.mark_id = 3, .name = " Trap ", .type = 2});
  EXPECT_EQ(Own<db::Bookmark>(3).name, "Trap");
  // mtime follows the latest change and not the making of the mark.
  EXPECT_EQ(Own<db::Bookmark>(3).mtime, made + Hour);
}

TEST_F(MapActions, TheSearchesFindTheNextPreyOfEachLevelWhereverItBegins) {
  // Gives 0 for an empty answer, so a search that finds nothing fails at every level tested here.
  const auto highest = [](const Json& found) {
    int64_t level = 0;
    for (const Json& thing : found.Items()) {
      level = std::max(level, thing["resource_level"].AsLong());
    }
    return level;
  };
  for (int64_t level = 1; level <= 10; ++level) {
    // With monster_level one below, the level tried is the highest that he may hunt: 0 opens level
    // 1, and 9 opens level 10.
    With([&](Call& call) { call.Own<db::UserInfo>().monster_level = level - 1; });
    EXPECT_EQ(highest(Do(op::MapFindNearbyTile{.type = "monster", .max_level = level})), level);
    EXPECT_EQ(Do(op::MapFindNearbyMaxLevelMonster{})["resource_level"].AsLong(), level);
  }
  // monster_level is still 9 from the loop, so this is a monster of level 10.
  const Json first = Do(op::MapFindNearbyMaxLevelMonster{});
  Do(op::MarchStartMarch{.x = first["map_x"].AsLong(),
                         .y = first["map_y"].AsLong(),
                         .troops = {{GoodsId("infantry_t1"), 10}},
                         .type = "attack"});
  EXPECT_NE(Do(op::MapFindNearbyMaxLevelMonster{}), first) << "that one is attacked already";
  const Json others = Do(op::MapFindNearbyTile{.type = "monster", .max_level = 10});
  for (const Json& other : others.Items()) {
    EXPECT_TRUE(other["map_x"] != first["map_x"] || other["map_y"] != first["map_y"]);
  }
  // Changes the type of the march in place, so that its goal and all else stay as they were. The
  // search must then give the same monster again.
  With([](Call& call) { call.Edit(*OwnMarches(call).at(0)).type = MarchType::scout; });
  EXPECT_EQ(Do(op::MapFindNearbyMaxLevelMonster{}), first) << "a scout leaves it to the troops";
  for (int64_t level = 1; level <= 5; ++level) {
    EXPECT_EQ(highest(Do(op::MapFindNearbyTile{.type = "gve", .max_level = level})), level);
  }
}

TEST_F(MapActions, TenDigsADayAndOneOpenedMapForEachItem) {
  const int64_t item = GoodsId("item_map_grove");
  const int64_t maps = Has("item_map_grove");
  // Opening doesn't use the item up, but each opened map needs one of its own. With as many open
  // as he has items, one more is refused.
  for (int64_t i = 0; i < maps; ++i) Do(op::TreasuryMapOpen{.i_item = item});
  EXPECT_TRUE(IsRefused(op::TreasuryMapOpen{.i_item = item}, refusal::AlreadyDone));

  const auto treasure = Own<db::TreasureMap>(1);
  const op::MarchStartMarch dig{
      .x = treasure.map_x, .y = treasure.map_y, .troops = {{GoodsId("infantry_t1"), 10}}, .type = "dig"};
  op::MarchStartMarch elsewhere = dig;
  // Free ground two tiles or so from the treasure, so that nothing but the missing map speaks
  // against the dig.
  const auto bare = Ask([&](Call& call) { return FreeSiteNear(call, {1, dig.x + 2, dig.y}, 1).value(); });
  elsewhere.x = bare.x;
  elsewhere.y = bare.y;
  EXPECT_TRUE(IsRefused(elsewhere, "None of your treasure maps leads there."));
  for (int i = 0; i < 10; ++i) {  // ten men never win
    Do(dig);
    // Ten rounds take 3 hours and 20 minutes. A lost dig leaves the map open, so the same order
    // can be sent again.
    Skip(20 * Minute);
  }
  EXPECT_EQ(Own<db::UserInfoExt>().dig_monster["count"].AsLong(), 10);
  EXPECT_TRUE(IsRefused(dig, refusal::TooMany));
  // The next day's count starts anew, and the same dig is accepted.
  Skip(Day);
  Do(dig);
  EXPECT_EQ(Has("item_map_grove"), maps);
}

TEST_F(MapActions, AnOpenedMapStaysWithItsOwnerUntilHeHasDug) {
  const int64_t item = GoodsId("item_map_grove");
  const int64_t maps = Has("item_map_grove");
  // With a single item the payment below would be for nothing at all.
  ASSERT_GT(maps, 1);
  Do(op::TreasuryMapOpen{.i_item = item});
  // One item is bound to the opened map, so not all can be taken. All but one can: of 3, 2 are
  // paid.
  EXPECT_THROW(TakeAll("item_map_grove"), Refused);
  With([&](Call& call) { Pay(call, {{item, maps - 1}}); });

  const auto treasure = Own<db::TreasureMap>(1);
  const op::MarchStartMarch dig{
      .x = treasure.map_x, .y = treasure.map_y, .troops = {{GoodsId("infantry_t3"), 1000}}, .type = "dig"};
  Do(dig);
  // The second march leaves one second after the first for the same treasure. The first one takes
  // it, and with it the item and the opened map, so the second finds nothing and brings a mail
  // about it.
  Skip(1);
  Do(dig);
  Skip(Hour);
  EXPECT_EQ(Has("item_map_grove"), 0);
  EXPECT_FALSE(Find<db::TreasureMap>(uid, 1));
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
            IdOf<table::Mail>("came_too_late"));
}

TEST_F(MapActions, TroopsComeHomeAlsoIfTheServerFailsAtTheirGoal) {
  const auto troops = Own<db::CityExt>().city_troop;
  Do(op::TreasuryMapOpen{.i_item = GoodsId("item_map_grove")});
  const auto treasure = Own<db::TreasureMap>(1);
  Do(op::MarchStartMarch{
      .x = treasure.map_x, .y = treasure.map_y, .troops = {{GoodsId("infantry_t3"), 1000}}, .type = "dig"});
  // Removes the item behind the server's back, which makes the dig fail when the troops arrive.
  With([](Call& call) { call.Remove(call.Get<db::Package>(call.uid, GoodsId("item_map_grove"))); });
  Skip(Hour);
  // Exactly one problem is expected, so a second failure on the way home would show as well.
  EXPECT_THAT(Problems(), testing::ElementsAre(testing::HasSubstr("a due row of march failed")));
  // Compares the troops with the copy taken before the march: none are lost, and none are added
  // twice.
  EXPECT_EQ(Own<db::CityExt>().city_troop, troops);
}

TEST_F(MapActions, TheAlliancesTeleportKeepsItsDistanceFromOtherCities) {
  const Json site = Do(op::MapFindMapSlotForTeleport{.target_kid = HomeKingdom, .type = "allianceteleport"});
  const Tile place{HomeKingdom, site["map_x"].AsLong(), site["map_y"].AsLong()};
  EXPECT_TRUE(Ask([&](Call& call) { return HasRoomForCity(call, place); }));
}

TEST_F(MapActions, TheAlliancesTeleportFindsNoPlaceForACityWhoseTroopsAreOut) {
  const auto home = Own<db::City>();
  const Tile ground = Ask([&](Call& call) {
    return *FreeSiteNear(call, {home.kid, home.map_x, home.map_y}, 1);
  });
  Do(op::MarchStartMarch{
      .x = ground.x, .y = ground.y, .troops = {{GoodsId("infantry_t3"), 10}}, .type = "encamp"});
  // Refused at the search already, before an item has been used.
  EXPECT_TRUE(IsRefused(op::MapFindMapSlotForTeleport{.target_kid = HomeKingdom, .type = "allianceteleport"},
                        "Call your marches home first."));
}

TEST_F(MapActions, TheAlliancesTeleportBringsNoLowLordToBlackEarth) {
  With([&](Call& call) {
    // Puts the cities of all his allies on black earth, so that a place close to them would lie
    // there too. His own city stays where it is.
    for (const int64_t ally : MembersOf(call, AllianceOf(call))) {
      if (ally == uid) continue;
      db::City& city = call.Edit<db::City>(ally);
      city.map_x = FirstBlackEarth + 5;
      city.map_y = FirstBlackEarth + 50;
    }
  });
  // The order of the two matters: he is left at level 1, for which the last check refuses a
  // teleport to black earth with a place named outright.
  for (const bool mayLiveThere : {true, false}) {
    With([&](Call& call) { call.Own<db::UserInfo>().level = mayLiveThere ? 60 : 1; });
    const Json site =
        Do(op::MapFindMapSlotForTeleport{.target_kid = HomeKingdom, .type = "allianceteleport"});
    EXPECT_EQ(IsBlackEarth({HomeKingdom, site["map_x"].AsLong(), site["map_y"].AsLong()}), mayLiveThere);
  }
  EXPECT_TRUE(IsRefused(op::ItemUseItem{.i_item = GoodsId("item_alliancetele"),
                                        .amount = 1,
                                        .map_x = FirstBlackEarth + 8,
                                        .map_y = FirstBlackEarth + 50},
                        refusal::Locked));
}

}  // namespace
}  // namespace server
