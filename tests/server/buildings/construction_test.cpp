// Builders, their speed-ups, and the land.
#include "server/db/city_ext.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/tasks.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/table/building_type.h"
#include "server/table/rural_slot.h"
#include "server/table/rural_slot_group.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// The account starts with a stronghold of level 9, so its next upgrade, to level 10, is the long
// job that most tests here work with.
class Construction : public ServerTest {
 protected:
  const int64_t stronghold = SlotOf("stronghold");
  const table::Buildings& next = Row<table::Buildings>("stronghold_10");

  static op::CityAddObject Order(const char* type, const char* slot) {
    return {.i_building_type = IdOf<table::BuildingType>(type), .i_slot = IdOf<table::RuralSlot>(slot)};
  }
  // Gives the id of the job that the tile now waits for, which the speed-ups ask for.
  int64_t Upgrade(int64_t slot) {
    Do(op::CityUpgradeObject{.i_slot = slot});
    return Own<db::CityTile>(slot).job_id;
  }
};

TEST_F(Construction, AnUpgradeEndsByItselfAndIsTold) {
  const auto before = Own<db::UserInfoExt>();
  Upgrade(stronghold);
  // Empties what the order itself has sent, so that the next call shows just what came with the
  // end of the work.
  Received();
  Skip(next.BuildTime);
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("\"build_complete\""));
  EXPECT_EQ(Own<db::CityTile>(stronghold).level, 10);
  EXPECT_EQ(Own<db::UserInfo>().city_level, 10);
  EXPECT_EQ(Own<db::CityExt>().free_queue_job_id, 0);
  // A row holds the whole power of its level, so the player gains the difference to level 9. The
  // experience is per upgrade and is added in full.
  EXPECT_EQ(Own<db::UserInfoExt>().battle_power - before.battle_power,
            next.BattlePower - Row<table::Buildings>("stronghold_9").BattlePower);
  EXPECT_EQ(Own<db::UserInfoExt>().xp, before.xp + next.HeroXp);
}

TEST_F(Construction, ASecondJobNeedsTheHiredBuilderForAllItsTime) {
  const op::ItemUseItem hire{.i_item = GoodsId("item_build_queue_middle"), .amount = 1};  // for two days
  Give("item_build_queue_middle", 2);
  // Keeps the free builder at work, so the second order needs a hired one.
  Upgrade(stronghold);
  const op::CityUpgradeObject second{.i_slot = SlotOf("barracks")};
  EXPECT_TRUE(IsRefused(second, "No builder is free."));
  Do(hire);
  // The stronghold is long done, and the hired builder has one minute left. The house takes the
  // free builder, so the barracks would need the hired one for longer than he stays.
  Skip(2 * Day - Minute);
  Do(Order("house", "1106"));
  EXPECT_TRUE(IsRefused(second, "The hired builder leaves before this would be done."));
  // Hiring again adds to the time that is left, which covers the whole work on the barracks.
  Do(hire);
  Do(second);
  EXPECT_NE(Own<db::CityExt>().pay_queue_job_id, 0);
  Skip(3 * Day);
  EXPECT_EQ(Own<db::CityExt>().pay_queue_status, 0);
}

TEST_F(Construction, TheFirstHireIsFreeOnceTheStrongholdAllowsASecondBuilder) {
  // All later requests come from this new player, whose stronghold is still too low.
  uid = AddPlayer(Account::New);
  EXPECT_TRUE(IsRefused(op::CityEarlyFreeQueue{}, refusal::Locked));
  With([this](Call& call) { SetBuilding(call, stronghold, Row<table::Buildings>("stronghold_4")); });
  Do(op::CityEarlyFreeQueue{});
  EXPECT_TRUE(IsRefused(op::CityEarlyFreeQueue{}, refusal::AlreadyDone));
}

TEST_F(Construction, ABeginnersWatchtowerIsLockedUntilHisStrongholdHasGrown) {
  uid = AddPlayer(Account::New);
  const int64_t tower = SlotOf("watchtower");
  // The locked tower counts as busy for an upgrade, until CityUnlockBuild has released it.
  EXPECT_TRUE(IsRefused(op::CityUpgradeObject{.i_slot = tower}, refusal::Busy));
  // Level 6 is one too low for the tower, and level 7 is enough.
  With([this](Call& call) { SetBuilding(call, stronghold, Row<table::Buildings>("stronghold_6")); });
  EXPECT_TRUE(IsRefused(op::CityUnlockBuild{.i_slot = tower}, refusal::Locked));
  With([this](Call& call) { SetBuilding(call, stronghold, Row<table::Buildings>("stronghold_7")); });
  Do(op::CityUnlockBuild{.i_slot = tower});
  Upgrade(tower);
}

TEST_F(Construction, WhatMayNotBeBuiltIsRefused) {
  // Each order breaks a different rule. The slot 1012 comes up twice: it is wrong for a house, but
  // for the barracks it is their number that stands in the way.
  EXPECT_TRUE(IsRefused(Order("house", "1012"), "This building can't stand here."));
  EXPECT_TRUE(IsRefused(Order("house", "1101"), "Something stands here already."));
  EXPECT_TRUE(IsRefused(Order("house", "1201"), refusal::Locked));
  EXPECT_TRUE(IsRefused(Order("barracks", "1012"), "Your city has no room for more of these."));
  EXPECT_TRUE(IsRefused(op::CityUpgradeObject{.i_slot = SlotOf("walls")}, refusal::Locked));
  // An instant upgrade without any diamonds offered.
  EXPECT_TRUE(IsRefused(op::CityUpgradeObject{.instant = true, .i_slot = stronghold}, refusal::OfferTooLow));
}

TEST_F(Construction, ABuildingAtWorkIsNotRebuiltUnlessItIsAPlant) {
  const int64_t barracks = SlotOf("barracks"), house = SlotOf("house");
  Do(op::CityTrainTroop{.i_troop = GoodsId("infantry_t1"), .count = 10, .i_slot = barracks});
  EXPECT_TRUE(IsRefused(op::CityUpgradeObject{.i_slot = barracks}, refusal::Busy));
  // The boosted house is at work just like the barracks, but a plant may be upgraded all the same.
  Do(op::CityBoostResourceBuilding{house});
  Do(op::CityUpgradeObject{.i_slot = house});
}

TEST_F(Construction, ACancelledSiteIsEmptyAgain) {
  const auto order = Order("house", "1106");
  Do(order);
  // The site stands as a tile of level 0 from the order on. Cancelling removes the tile
  // altogether, so the same order can be given again.
  EXPECT_EQ(Own<db::CityTile>(order.i_slot).level, 0);
  Do(op::CityCancelBuild{order.i_slot});
  EXPECT_FALSE(Find<db::CityTile>(uid, order.i_slot));
  Do(order);
}

TEST_F(Construction, OnlyTheLastMinutesAreFree) {
  const int64_t job = Upgrade(stronghold);  // 2 000 seconds, of which 300 are free
  EXPECT_TRUE(IsRefused(op::CityFreeSpeedup{job}, refusal::NotReady));
  EXPECT_TRUE(
      IsRefused(op::ItemUseItem{.i_item = GoodsId("item_training_speedup_15m"), .amount = 1, .job_id = job},
                "This item speeds up other work."));
  // Six times 5 minutes are 1800 seconds. That leaves 200 of the 2000, which is within the free
  // 300.
  Do(op::ItemUseItem{.i_item = GoodsId("item_building_speedup_5m"), .amount = 6, .job_id = job});
  Do(op::CityFreeSpeedup{job});
  EXPECT_EQ(Own<db::CityTile>(stronghold).level, 10);
}

TEST_F(Construction, DiamondsFinishOnlyOnesOwnJob) {
  const int64_t job = Upgrade(stronghold);
  const int64_t diamonds = Has("resource_diamond");
  // Acts as another player for one request and keeps the owner's id to switch back. For the
  // stranger, the job looks as if it didn't exist any more.
  const int64_t owner = std::exchange(uid, AddPlayer());
  EXPECT_TRUE(IsRefused(op::CitySpeedUpByDiamond{job, 100}, "This work is over already."));
  uid = owner;
  // The price is 29: an offer of 28 is refused, and of an offer of 100 just 29 are taken.
  EXPECT_TRUE(IsRefused(op::CitySpeedUpByDiamond{job, 28}, refusal::OfferTooLow));
  Do(op::CitySpeedUpByDiamond{job, 100});
  EXPECT_EQ(Has("resource_diamond"), diamonds - 29);
  EXPECT_EQ(Own<db::CityTile>(stronghold).level, 10);
}

TEST_F(Construction, ASwitchedPlantKeepsItsLevelAndGivesWhatItHeld) {
  const int64_t slot = SlotOf("house");
  const int64_t gold = Has("resource_gold");
  EXPECT_TRUE(
      IsRefused(op::CityTransformBuild{slot, IdOf<table::BuildingType>("barracks")}, refusal::NotAllowed));
  Do(op::CityTransformBuild{slot, IdOf<table::BuildingType>("ammo_plant")});
  // The gold that lay in the house is paid out when the switch is ordered, before the house is
  // gone.
  EXPECT_GT(Has("resource_gold"), gold);
  // A copy taken while the job still runs, as its end is needed below.
  const auto job = Own<db::UserJob>(Own<db::CityTile>(slot).job_id);
  const int64_t points = Ask([](Call& call) { return DailyPoints(call); });
  Skip(Hour);
  EXPECT_EQ(Ask([](Call& call) { return DailyPoints(call); }), points);  // it counts for nothing
  EXPECT_EQ(Own<db::CityTile>(slot).i_building, IdOf<table::Buildings>("ammo_plant_6"));
  // The new plant produces from the moment the switch was done, not from when it was ordered or
  // first looked at.
  EXPECT_EQ(Own<db::CityTile>(slot).in_building["update_time"].AsLong(), job.time_end);
}

TEST_F(Construction, AnOlderCityGetsWhatEverybodyHasByNow) {
  const int64_t slot = SlotOf("delivery_hall");
  With([=](Call& call) {
    // Takes the hall away and puts a forge in its slot, so the login hooks have to find another
    // place for it.
    call.Remove(call.Get<db::CityTile>(call.uid, slot));
    call.Own<db::CityTile>(slot).i_building_type = IdOf<table::BuildingType>("forge");
    RunLoginHooks(call);
  });
  EXPECT_NE(SlotOf("delivery_hall"), slot);
}

TEST_F(Construction, AWorkshopMayTakeAPlantsPlaceAndGivesItBackWithWhatIsFinished) {
  const int64_t slot = SlotOf("house");
  Do(op::CityTransformBuild{slot, IdOf<table::BuildingType>("armor_factory")});
  Skip(Hour);
  // The rest of the test has no meaning unless the factory has taken over the very slot of the
  // house.
  ASSERT_EQ(SlotOf("armor_factory"), slot);
  // Leaves 7 finished pieces in the factory that nobody has collected. The switch back has to hand
  // them over at once.
  With([=](Call& call) { LeaveInBuilding(call, slot, {{GoodsId("resource_armor_t1"), 7}}); });
  const int64_t armour = Has("resource_armor_t1");
  Do(op::CityTransformBuild{slot, IdOf<table::BuildingType>("house")});
  EXPECT_EQ(Has("resource_armor_t1"), armour + 7);
}

using SeasonedConstruction = SeasonedServerTest;

TEST_F(SeasonedConstruction, DeedsAndPlansComeBackWholeWhenTheWorkIsCancelled) {
  // Each upgrade takes one of its own special item. With exactly one in the bag, a count of 0
  // shows that it was paid, and 1 that it came back whole.
  for (const auto& [building, thing] :
       {std::pair("storehouse", "item_land_deed"), std::pair("stronghold", "item_master_plan")}) {
    TakeAll(thing);
    Give(thing, 1);
    Do(op::CityUpgradeObject{.i_slot = SlotOf(building)});
    EXPECT_EQ(Has(thing), 0);
    // This also frees the builder for the second pass.
    Do(op::CityCancelBuild{SlotOf(building)});
    EXPECT_EQ(Has(thing), 1);
  }
}

TEST_F(Construction, AreasAreReclaimedInTheirOrderAndOnce) {
  const int64_t forest = IdOf<table::RuralSlotGroup>("area_forest");
  // The hills have to wait for the forest.
  EXPECT_TRUE(IsRefused(op::CityBlockCanUnlock{IdOf<table::RuralSlotGroup>("area_hills")}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::CityBlockUnlock{forest}, refusal::Locked)) << "it lies under clouds";
  // Reclaiming takes two steps: this one clears the clouds, and the next opens the land.
  Do(op::CityBlockCanUnlock{forest});
  Do(op::CityBlockUnlock{forest});
  EXPECT_TRUE(IsRefused(op::CityBlockUnlock{forest}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::CityBlockCanUnlock{forest}, refusal::AlreadyDone));
  // The slot 1201 lies in the forest, and a house is refused there as long as the area is closed.
  Do(Order("house", "1201"));
}

}  // namespace
}  // namespace server
