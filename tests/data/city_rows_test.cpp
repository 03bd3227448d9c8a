// What the rows of a city work out: buildings, troops, the inventory, the month card and trade.
#include "data/database_world.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "data/db/rewards.h"
#include "data/db/trade.h"
#include "data/db/vault.h"

namespace {

// Fills static tables, applies JSON rows for the local player and compares what the rows then
// compute with numbers worked out by hand. The constructor writes the two building tables before a
// test body runs, because a table must have its rows before its first use. Player rows may be set
// again at any point, and a later block changes the row that is already there. Checks that depend
// on the clock run inside AtOneSecond, so that a tick between setting and asking can't move a
// value over its limit. Several tests add another player's rows to show which lookups are limited
// to the local player.
class CityRows : public DatabaseWorld {
 protected:
  // These equal the InternalId values of the table below. Lookups are tried both with these
  // numbers and with the text ids.
  static constexpr int32_t House = 1, AmmoPlant = 2;

  CityRows() {
    Table("building_type",
          "{'InternalId':1,'Id':'house','MaxLevel':10},{'InternalId':2,'Id':'ammo_plant'},"
          "{'InternalId':3,'Id':'forge'}");
    // Building 11 belongs to type 1 and 21 to type 2. The collecting test needs the first with its
    // CollectMin, and the transformation test needs the second as its target.
    Table(
        "buildings",
        "{'InternalId':11,'Id':'house_1','Type':1,'CollectMin':60},{'InternalId':21,'Id':'ammo_1','Type':2}");
  }
  static CityTileDatabase& Tiles() { return DBRefer::CityTileDatabase(); }
  // Looks the row up anew on each call. A test must set a city_ext row first, since the result is
  // dereferenced without a check.
  static std::shared_ptr<CityExtDatabaseCell> City() {
    return DBRefer::CityExtDatabase().FindCell(PlayerUid);
  }
};

TEST_F(CityRows, LookupsByLevelSeeOnlyThePlayersBuildings) {
  // The other player's level 8 in slot 1 is a decoy: it would be closer to 10 than the local
  // player's level 3. Slots 2 and 3 tie at level 10, and slot 4 has no level.
  Set("city_tile",
      "{'uid':2,'i_slot':1,'i_building_type':1,'level':8},{'uid':ME,'i_slot':1,'i_building_type':1,'level':3}"
      ","
      "{'uid':ME,'i_slot':2,'i_building_type':1,'level':10},{'uid':ME,'i_slot':3,'i_building_type':1,'level':"
      "10},"
      "{'uid':ME,'i_slot':4,'i_building_type':2}");
  // The given level is itself excluded, so both houses at 10 drop out and the level 3 in slot 1
  // remains.
  EXPECT_EQ(Tiles().GetClosest("house", 10), Tiles().GetBySlotId(1));
  // With 11 the two houses at level 10 qualify, and the earlier slot wins the tie.
  EXPECT_EQ(Tiles().GetClosest(House, 11), Tiles().GetBySlotId(2));
  // A building without a level isn't found here even below 1, though GetMaxLevelCell returns the
  // same one.
  EXPECT_EQ(Tiles().GetClosest(AmmoPlant, 1), nullptr);
  EXPECT_EQ(Tiles().GetMaxLevelCell("house"), Tiles().GetBySlotId(2));
  EXPECT_EQ(Tiles().GetMaxLevelCell(AmmoPlant), Tiles().GetBySlotId(4));
  // A type that the player hasn't built gives 0.
  EXPECT_EQ(Tiles().GetMaxLevelOf("forge"), 0);
  // Level 3 is below the type's MaxLevel of 10, while slot 2 has reached it.
  EXPECT_TRUE(Tiles().GetBySlotId(1)->CanUpgrade());
  EXPECT_FALSE(Tiles().GetBySlotId(2)->CanUpgrade());
}

TEST_F(CityRows, ABuildingInTransformationCountsAsBoth) {
  // The target is a row of the buildings table: 21 has type 2, so the job leads from a house to an
  // ammo plant.
  Set("user_job", "{'uid':ME,'job_id':5,'event_type':3,'trace':{'i_to_building':21}}");
  Set("city_tile", "{'uid':ME,'i_slot':1,'i_building_type':1,'job_id':5}");
  // With true the target of the running job counts beside the type that the tile still has. With
  // false just the tile's own type counts, which is why the last check gives 0.
  EXPECT_EQ(Tiles().GetBuildingsCountByType(House, true), 1);
  EXPECT_EQ(Tiles().GetBuildingsCountByType(AmmoPlant, true), 1);
  EXPECT_EQ(Tiles().GetBuildingsCountByType(AmmoPlant, false), 0);
}

TEST_F(CityRows, TheConstructionJobIsSpedUpBeforeTheWorkJob) {
  Set("user_job", "{'uid':ME,'job_id':5,'event_type':2},{'uid':ME,'job_id':6,'event_type':8}");
  // Slot 1 has both jobs, slot 2 just the work job and slot 3 none, so the slots differ in nothing
  // but the job that answers.
  Set("city_tile",
      "{'uid':ME,'i_slot':1,'job_id':5,'task_job_id':6},{'uid':ME,'i_slot':2,'task_job_id':6},{'uid':ME,'i_"
      "slot':3}");
  EXPECT_TRUE(Tiles().GetBySlotId(1)->CanSpeedup(""));
  // Job 6 would accept this kind, as slot 2 shows, but job 5 answers first and refuses it.
  EXPECT_FALSE(Tiles().GetBySlotId(1)->CanSpeedup("training_speedup"));
  EXPECT_TRUE(Tiles().GetBySlotId(2)->CanSpeedup("training_speedup"));
  EXPECT_FALSE(Tiles().GetBySlotId(3)->CanSpeedup(""));
}

TEST_F(CityRows, ResourcesCanBeCollectedAfterTheirShortestTime) {
  // Builds a tile that was last updated `since` seconds ago and asks it within the same second.
  // `columns` comes after the default columns, so an obstacle repeats a name and counts on the
  // later value winning. It must end with a comma.
  const auto canCollect = [this](int64_t since, const std::string& columns) {
    return AtOneSecond([&](int64_t now) {
      Set("city_tile", "{'uid':ME,'i_slot':1,'i_building_type':1,'i_building':11,'job_id':0,'status':0," +
                           columns + "'in_building':{'update_time':" + std::to_string(now - since) + "}}");
      return Tiles().GetBySlotId(1)->CanCollectRightnow();
    });
  };
  // CollectMin is 60 and has to be exceeded: 60 seconds are too few, 61 are enough.
  EXPECT_FALSE(canCollect(60, ""));
  EXPECT_TRUE(canCollect(61, ""));
  // Each obstacle blocks a tile that would otherwise be ready: a job, another status, another
  // building type, and a building that the table doesn't have.
  for (const char* obstacle : {"'job_id':4,", "'status':1,", "'i_building_type':3,", "'i_building':99,"}) {
    EXPECT_FALSE(canCollect(61, obstacle)) << obstacle;
  }

  // The loop left a blocked tile behind. Without a ready one the `false` below would prove
  // nothing.
  ASSERT_TRUE(canCollect(5000, ""));
  const auto tile = Tiles().GetBySlotId(1);
  const auto afterCollecting = AtOneSecond([&](int64_t now) {
    // This moves the last collect time to now, so the wait starts again although no new row has
    // arrived.
    tile->UpdateClientCollectTime();
    return std::pair(tile->CanCollectRightnow(), now - tile->LastCollectTime());
  });
  EXPECT_THAT(afterCollecting, Pair(false, 0));
}

TEST_F(CityRows, TroopsAreCountedByUnitAndType) {
  Table("unit_type", "{'InternalId':1,'Id':'infantry'}");
  Table("unit_type_class", "{'InternalId':2,'Id':'pikes','ParentType':1}");
  // Unit 1001 leads through class 2 to type 1, 'infantry'. Unit 1002 has no row here, so it counts
  // in totals but belongs to no type: 12 in all, 5 infantry.
  Table("unit_stats", "{'InternalId':1001,'Id':'pike','TroopClass':2}");
  Set("city_ext",
      "{'uid':ME,'total_troop':{'1001':5,'1002':7},'block_info':{'4':200},"
      "'hospital_troop':{'1001':{'total':3,'healing':1},'1002':{'total':4}}}");
  EXPECT_EQ(City()->GetTotalTroopCount(), 12);
  EXPECT_EQ(City()->GetTotalTroopCount(1002), 7);
  EXPECT_EQ(City()->GetTotalTroopCount("infantry"), 5);
  // The totals 3 and 4 are added. The one being healed is already part of its 3.
  EXPECT_EQ(City()->GetTroopCountInHospital(), 7);

  // An empty map may arrive as a list or as null, and both forms clear the troop maps.
  Set("city_ext", "{'uid':ME,'total_troop':[],'hospital_troop':null,'block_info':[]}");
  EXPECT_EQ(City()->GetTotalTroopCount() + City()->GetTroopCountInHospital(), 0);
  EXPECT_EQ(City()->SlotGroupStatus(4), 200) << "the only map that stays";
}

TEST_F(CityRows, RecycledResourcesAddUpAndLeaveOutWhatIsBroken) {
  // '3' and '03' are the same number, so their totals merge to 10 + 1. 'x' is no number and the
  // value of '4' is no object, so both are dropped, with a single message in the log.
  Set("city_ext",
      "{'uid':ME,'level_gift':[10,5,7],"
      "'recycle_resource':{'3':{'total':10,'repairing':4},'03':{'total':1},'x':{},'4':7}}");
  ASSERT_EQ(City()->GetRecycleResources().size(), 1u);
  EXPECT_EQ(City()->GetRecycleResources().Get(3).total, 11);
  EXPECT_EQ(City()->GetRecycleResources().Get(3).healing, 4);
  EXPECT_EQ(log.Count("[CityExtDatabaseCellEx] recycle_resource format error"), 1);
  // The levels come back in ascending order, not as they were sent.
  EXPECT_THAT(DBRefer::CityExtDatabase().GetLevelGiftRecord(PlayerUid), ElementsAre(5, 7, 10));
}

TEST_F(CityRows, TheDaysTradeIsSplitByKindOfGoods) {
  // The third name holds both markers. It is filed as a response, and just the response marker is
  // cut out, which leaves 'item_request_weight_x'. 'other' has no marker and is left out.
  Set("city_ext",
      "{'uid':ME,'alliance_trade':{'list':{'item_request_weight_gold':5,'item_reponse_weight_gold':6,"
      "'item_request_weight_item_reponse_weight_x':7,'other':8}}}");
  const auto trade = City()->AllianceUserTrade();
  EXPECT_THAT(Entries(trade->userRequestMap), ElementsAre(Pair("gold", 5)));
  EXPECT_THAT(Entries(trade->userReponseMap), ElementsAre(Pair("gold", 6), Pair("item_request_weight_x", 7)));
}

TEST_F(CityRows, AChangedHeroMineIsToldUntilItIsRead) {
  int told = 0;
  Listen(CityExtDatabaseCell::HeroMineDataChanged, [&](const IEvent&) { ++told; });
  Set("city_ext", "{'uid':ME}");
  EXPECT_EQ(told, 0);
  Set("city_ext", "{'uid':ME,'beast_mine':{'mine_list':{'1':{'floor_list':{'2':{'level':3}}}}}}");
  // Nothing about the mine changes here, yet the event is sent a second time because the data
  // hasn't been read.
  Set("city_ext", "{'uid':ME,'gold':1}");
  EXPECT_EQ(told, 2);
  // Reading the data ends the repeated telling, so the next block stays silent.
  EXPECT_EQ(City()->HeroMineDBData()->mine_list.Get(1).floor_list.Get(2).level, 3);
  Set("city_ext", "{'uid':ME,'gold':2}");
  EXPECT_EQ(told, 2);
}

TEST_F(CityRows, ItemsAreFoundByWhatTheTableSays) {
  Table("itemlist",
        "{'InternalId':1,'Id':'a','Type':'resource','Category':'c','InventoryType':'i','Para1':'gold','Para2'"
        ":'p'},"
        "{'InternalId':2,'Id':'b','Type':'resource','InventoryType':'i','Para1':'ammo'},"
        "{'InternalId':3,'Id':'c','Type':'goldboost','Para1':'gold'}");
  // A badge is tied to an item by its text id: '9' stands for item 9, which has no row in
  // itemlist.
  Table("building_badge_main", "{'InternalId':70,'Id':'9','Type':4}");
  Set("package",
      "{'uid':ME,'i_item':1,'quantity':5,'property':[5,9,{}]},{'uid':ME,'i_item':2,'quantity':7},"
      "{'uid':ME,'i_item':3},{'uid':ME,'i_item':9,'quantity':100},{'uid':2,'i_item':1,'quantity':20}");
  const PackageDatabase& bag = DBRefer::PackageDatabase();
  const auto items = [](const auto& rows) { return Each(rows, &PackageDatabaseCell::i_item); };
  EXPECT_EQ(bag.GetUserItemCount(1), 5);
  // The sum runs over the rows of both players: 5 + 7 + 20. GetUserItemCount above stays with the
  // local player's 5.
  EXPECT_EQ(bag.GetItemCountByType("resource", "i"), 32);
  EXPECT_EQ(bag.GetItemCountByPara2("resource", "p"), 25);
  EXPECT_THAT(items(bag.GetItemListByCategory("c")), ElementsAre(1));
  EXPECT_THAT(items(bag.GetItemListByResource("gold")), ElementsAre(1, 1));
  EXPECT_THAT(items(bag.GetBadgeListByBuildingType(4)), ElementsAre(9));
  // Item 3 came without a quantity, so it doesn't count as owned here, but GetResourceBoostItem
  // still returns its row.
  EXPECT_FALSE(bag.HasItemByType("goldboost"));
  EXPECT_EQ(bag.GetResourceBoostItem(House), bag.FindCell(PlayerUid, 3));
  EXPECT_EQ(bag.GetResourceBoostItem(AmmoPlant), nullptr);

  const auto map = bag.FindCell(PlayerUid, 1);
  // Positions start at 1. Those outside the list, and a value that is no number, give 0.
  EXPECT_THAT(Each(std::array{-1, 0, 1, 2, 3}, [&](int32_t index) { return map->GetProperty(index); }),
              ElementsAre(0, 5, 9, 0, 0));
}

TEST_F(CityRows, AMonthCardPaysOnceADayUntilItsLastSecond) {
  const UserMonthCardDatabase& cards = DBRefer::UserMonthCardDatabase();
  // Without a row both questions are answered with false.
  EXPECT_FALSE(cards.HaveValidMonthCard() || cards.TodayHaveReward());
  Set("user_month_card", "{'uid':ME,'i_iap_month_card':1}");
  const auto look = [&](int64_t endsIn, int64_t claimedSinceMidnight) {
    return AtOneSecond([&](int64_t now) {
      cards.GetDefaultCell()->expiration_date = now + endsIn;
      // The first part is the midnight that began the current UTC day, so -1 means claimed
      // yesterday and 0 claimed today.
      cards.GetDefaultCell()->last_award_time = now - now % 86400 + claimedSinceMidnight;
      return std::tuple(cards.HaveValidMonthCard(), cards.GetLeftDay(), cards.TodayHaveReward());
    });
  };
  // Days are rounded up: 86401 seconds make 2 days and 86400 make 1. At 0 seconds the card is
  // still valid with 0 days left, and one second later it isn't.
  EXPECT_EQ(look(86401, -1), std::tuple(true, 2, true));
  EXPECT_EQ(look(86400, 0), std::tuple(true, 1, false));
  EXPECT_EQ(look(0, -1), std::tuple(true, 0, true));
  EXPECT_EQ(look(-1, -1), std::tuple(false, 0, false));
}

TEST_F(CityRows, ADepositIsFreeFromItsSecondOn) {
  for (const int64_t left : {1, 0, -1}) {
    const auto state = AtOneSecond([=](int64_t now) {
      UserVaultDatabaseCell vault;
      vault.expire_time = now + left;
      return std::pair(vault.IsCanWithDraw(), vault.GetNextWithDrawDelta());
    });
    // At the very second of expiry the deposit is free, and the remaining time never goes below 0.
    EXPECT_THAT(state, Pair(left <= 0, left > 0 ? 1 : 0));
  }
}

TEST_F(CityRows, StoresAndTradePosts) {
  Set("npc_store", "{'uid':ME,'goods':{'10':70,'x':1,'2':71}}");
  const auto store = DBRefer::NpcStoreDatabase().FindCell(PlayerUid);
  // The order is numeric, 2 before 10, and 'x' is dropped.
  EXPECT_THAT(store->GetAllGoods(), ElementsAre(2, 10));
  // A good that isn't on offer counts as 0, which leaves the 70 of good 10.
  EXPECT_EQ(store->GetNpcGoodId(10) + store->GetNpcGoodId(9), 70);

  // The row with kingdom 0 must not match a player whose kingdom is still unknown. Later two rows
  // belong to kingdom 2, and the one without 'unlock' is locked.
  Set("trade",
      "{'kid':0,'trade_id':1},{'kid':2,'trade_id':1,'unlock':1},{'kid':2,'trade_id':2},{'kid':3,'trade_id':"
      "1}");
  EXPECT_EQ(DBRefer::TradeDatabase().TotalTradePostAmount(), 0) << "the player's kingdom isn't known yet";
  Set("user_info", "{'uid':ME,'kid':2}");
  EXPECT_EQ(DBRefer::TradeDatabase().TotalTradePostAmount(), 2);
  EXPECT_EQ(DBRefer::TradeDatabase().LockedTradePostAmount(), 1);
}

}  // namespace
