// What the player's buildings do: research, training, healing; and the player's bag.
#include <gtest/gtest.h>

#include <algorithm>

#include "base/json.h"
#include "data/config/buildings.h"
#include "data/config/research.h"
#include "data/db/package.h"
#include "framework/core/event_manager.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/military/training/training_module.h"
#include "support/rules_test.h"

using namespace Brimwork;

namespace {

// Checks the rules of research, training, healing and the bag without a window. The fixture hands
// small config tables to RulesTest, then sends the rows of player 7 through Receive(); a test
// sends further rows the same way and asks the modules what they make of them. The constants
// repeat the InternalId values of those tables, so a number changed in one place has to be changed
// in the other. Expected values are worked out from the tables, which makes their levels, times
// and costs part of the tests.
constexpr int Hospital = 800003;
constexpr int Farming = 301, Swords = 302;                    // research groups
constexpr int Farming1 = 311, Farming2 = 312, Swords1 = 321;  // their levels
constexpr int Recruit = 401, Veteran = 402;                   // troops
constexpr int Food = 501;

class CityWork : public RulesTest {
 protected:
  // The tables go in with the base class, before the body sends rows that refer to them. The last
  // argument, 7, is the uid that the rows must carry to count as the player's own.
  CityWork()
      : RulesTest(
            {{"building_type",
              R"([{"InternalId": 800001, "Id": "university"}, {"InternalId": 800002, "Id": "barracks"},
                                       {"InternalId": 800003, "Id": "hospital"}])"},
             {"buildings", R"([{"InternalId": 51, "Id": "u1", "Type": 800001, "Level": 1},
                                   {"InternalId": 52, "Id": "u2", "Type": 800001, "Level": 2},
                                   {"InternalId": 53, "Id": "b1", "Type": 800002, "Level": 1},
                                   {"InternalId": 54, "Id": "b5", "Type": 800002, "Level": 5}])"},
             {"research_tree", R"([{"InternalId": 30, "Id": "research_tree_battle", "Position": 1}])"},
             {"research_group", R"([{"InternalId": 301, "Id": "farming", "Tree": 30, "Tier": 1, "Row": 1},
                                        {"InternalId": 302, "Id": "swords", "Tree": 30, "Tier": 2, "Row": 1}])"},
             {"research_main", R"([
      {"InternalId": 311, "Id": "farming1", "Group": 301, "Level": 1, "Priority": 1, "BuildingReq": [51], "Benefits": {"benefit_id": 9, "benefit_value": 0.1}},
      {"InternalId": 312, "Id": "farming2", "Group": 301, "Level": 2, "Priority": 2, "BuildingReq": [52], "Benefits": {"benefit_id": 9, "benefit_value": 0.3}},
      {"InternalId": 321, "Id": "swords1", "Group": 302, "Level": 1, "Priority": 3, "ResearchReq": [311], "Benefits": {"benefit_id": 8, "benefit_value": 1}}])"},
             {"unit_type", R"([{"InternalId": 41, "Id": "infantry", "BuildingType": 800002}])"},
             {"unit_type_class", R"([{"InternalId": 42, "Id": "sword", "ParentType": 41}])"},
             {"unit_stats", R"([
      {"InternalId": 401, "Id": "recruit", "TroopClass": 42, "Tier": 1, "ReqBuildingLevel": 1, "TrainingTime": 10,
       "TrainingResource": {"501": 4}, "HealingTime": 3, "HealingResource": {"501": 2}},
      {"InternalId": 402, "Id": "veteran", "TroopClass": 42, "Tier": 2, "ReqBuildingLevel": 5, "TrainingTime": 30}])"},
             {"resource_main", R"([{"InternalId": 501, "Id": "resource_food"}])"},
             {"itemlist", R"([{"InternalId": 601, "Id": "key", "InventoryType": "inventory", "Priority": 2},
                                  {"InternalId": 602, "Id": "map", "InventoryType": "inventory", "Priority": 1},
                                  {"InternalId": 603, "Id": "hidden", "Priority": 3}])"}},
            7) {
    // The starting city: a university and a barracks of level 1, 100 food, 30 recruits and 12
    // wounded ones, none of them being healed. Several expectations below rest on these numbers.
    Receive(R"({"city_ext": [{"uid": 7, "basic_resource": {"501": 100}, "total_troop": {"401": 30},
                              "hospital_troop": {"401": {"total": 12, "healing": 0}}}],
                "user_info_ext": [{"uid": 7}],
                "city_tile": [{"uid": 7, "i_slot": 1, "i_building_type": 800001, "i_building": 51, "level": 1},
                              {"uid": 7, "i_slot": 2, "i_building_type": 800002, "i_building": 53, "level": 1},
                              {"uid": 7, "i_slot": 3, "i_building_type": 800003, "level": 1}]})");
  }

  // Wraps table rows into the block form, so that {"research": [...]} is received as {"set":
  // {"research": [...]}}.
  static void Receive(const std::string& rows) { ReceiveBlock(Json::Parse("{\"set\": " + rows + "}")); }
};

TEST_F(CityWork, AGroupThatWasNeverResearchedStartsAtItsFirstLevel) {
  const ResearchModule& research = ModuleRefer::ResearchModule();
  EXPECT_EQ(research.GroupCurrentLevel(Farming), 0);
  EXPECT_EQ(research.GetNextResearchId(Farming), Farming1);
  EXPECT_EQ(research.GetCurrentResearchId(Farming), 0);
  // Two rows of research_main belong to group 301, hence the 2; with no research row for the
  // player the level is 0.
  EXPECT_EQ(research.GetLevelDesc(Farming), "0/2");
  EXPECT_DOUBLE_EQ(research.GetBenefitValue(Farming), 0);
  EXPECT_DOUBLE_EQ(research.GetNextBenefitValue(Farming), 0.1);
}

TEST_F(CityWork, ARunningLevelIsTheNextOneAndNotYetLearned) {
  // The row already names level 2 (312), but its job 77 is still running. The learned level is
  // therefore 2 - 1 = 1, and the benefit stays at the 0.1 of farming1.
  Receive(R"({"research": [{"uid": 7, "i_research_group": 301, "i_research": 312, "job_id": 77}]})");
  const ResearchModule& research = ModuleRefer::ResearchModule();
  EXPECT_EQ(research.GroupCurrentLevel(Farming), 1);
  EXPECT_EQ(research.GetNextResearchId(Farming), Farming2);
  EXPECT_EQ(research.GetCurrentResearchId(Farming), Farming1);
  EXPECT_DOUBLE_EQ(research.GetBenefitValue(Farming), 0.1);
  // The same row without a job means that level 2 is learned. It is the last one, so there is no
  // next id and no research time.
  Receive(R"({"research": [{"uid": 7, "i_research_group": 301, "i_research": 312, "job_id": 0}]})");
  EXPECT_TRUE(research.IsMaxLevel(Farming));
  EXPECT_EQ(research.GetNextResearchId(Farming), 0);
  EXPECT_EQ(research.GetResearchTime(Farming), 0);
  EXPECT_FALSE(research.GroupCanResearch(Farming));
}

TEST_F(CityWork, AGroupIsLockedUntilWhatItNeedsIsThere) {
  ResearchModule& research = ModuleRefer::ResearchModule();
  EXPECT_FALSE(research.IsLock(Farming));
  EXPECT_TRUE(research.IsLock(Swords));
  EXPECT_TRUE(research.IsLock(Farming, Swords));
  // Farming1 asks for building 51, which stands in slot 1. Swords1 asks for farming1 and is not
  // yet on offer.
  ASSERT_EQ(research.GetRecommendResearches().size(), 1u);
  EXPECT_EQ(research.GetRecommendResearches()[0]->InternalId, Farming1);
  Receive(R"({"research": [{"uid": 7, "i_research_group": 301, "i_research": 311, "job_id": 0}]})");
  EXPECT_FALSE(research.IsLock(Swords));
  EXPECT_FALSE(research.GroupCanResearch(Farming));  // the university is too small for its second level
  ASSERT_EQ(research.GetRecommendResearches().size(), 1u);
  // Farming2 comes before swords1 by priority (2 against 3), but needs building 52 and is passed
  // over.
  EXPECT_EQ(research.GetRecommendResearches()[0]->InternalId, Swords1);
}

TEST_F(CityWork, TroopsOpenWithTheirBuilding) {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  EXPECT_TRUE(training.IsUnlocked(Recruit));
  EXPECT_FALSE(training.IsUnlocked(Veteran));
  // The barracks row of level 5 (54) answers to the veteran's ReqBuildingLevel of 5; the city has
  // the one of level 1.
  EXPECT_EQ(training.GetUnitRequireBuilding(Veteran)->Level, 5);
  // Units reach their type by way of the class: 401 and 402 have class 42, whose parent is type
  // 41.
  EXPECT_EQ(training.GetAllUnitStatsConfigCellWithUnitType(41).size(), 2u);
  EXPECT_EQ(training.GetCurrentOwnUnitCount(Recruit), 30);
}

TEST_F(CityWork, ABarracksTrainsOneBatchAtATime) {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  TrainingModule::TrainingInfo info;
  EXPECT_TRUE(training.CanTrain("infantry"));
  EXPECT_FALSE(training.GetTrainingInfoByBuildingSlotId(2, info));
  // The job and the tile that points to it by task_job_id 5 come in one block. The trace names
  // slot 2 and the troops, from which the training info is filled.
  Receive(R"({"user_job": [{"uid": 7, "job_id": 5, "event_type": 8, "time_start": 100, "time_end": 160,
                            "trace": {"i_troop": 401, "troop_count": 6, "i_slot": 2}}],
              "city_tile": [{"uid": 7, "i_slot": 2, "i_building_type": 800002, "i_building": 53, "level": 1, "task_job_id": 5}]})");
  EXPECT_FALSE(training.CanTrain("infantry"));
  EXPECT_TRUE(training.IsOnTraining(2, Recruit));
  ASSERT_TRUE(training.GetTrainingInfoByBuildingSlotId(2, info));
  EXPECT_EQ(info.trainingCount, 6);
  // 160 - 100 = 60 seconds, which is also what six recruits at 10 seconds take.
  EXPECT_EQ(info.totalTime, 60);
}

TEST_F(CityWork, HealingCostsWhatTheChosenTroopsNeed) {
  HealModule& heal = ModuleRefer::HealModule();
  EXPECT_EQ(heal.TellHealStatus(Hospital), HealModule::Status::Waiting);
  EXPECT_EQ(heal.GetTotalUnits(Hospital), 12);
  const auto chosen = std::make_shared<SoldierInfo>();
  chosen->unitId = Recruit;
  chosen->selectedCount = 5;
  const auto none = std::make_shared<SoldierInfo>();
  // Its selectedCount is not set. The veteran must add nothing to the cost and not be counted as a
  // kind.
  none->unitId = Veteran;
  const HealModule::Cost cost = heal.CalculateHealCost({chosen, none});
  // Five recruits at 3 seconds make 15, and at 2 food each they make 10.
  EXPECT_EQ(cost.seconds, 15);
  EXPECT_EQ(cost.count, 5);
  EXPECT_EQ(cost.kinds, 1);
  EXPECT_EQ(cost.resources.Get(Food), 10);
}

TEST_F(CityWork, TheBagMarksWhatIsNew) {
  // Of these three rows one shows in the bag: item 603 has no InventoryType and 602 belongs to
  // player 8.
  Receive(R"({"package": [{"uid": 7, "i_item": 601, "quantity": 2}, {"uid": 7, "i_item": 603, "quantity": 1},
                          {"uid": 8, "i_item": 602, "quantity": 1}]})");
  InventoryModule& bag = ModuleRefer::InventoryModule();
  ASSERT_EQ(bag.GetAllInventoryData().size(), 1u);  // neither another player's things nor hidden ones
  EXPECT_EQ(bag.GetRedPoint(), 0);
  Receive(R"({"package": [{"uid": 7, "i_item": 602, "quantity": 1}]})");
  ASSERT_EQ(bag.GetAllInventoryData().size(), 2u);
  // The map came later than the key but has priority 1 against 2, so it stands first.
  EXPECT_EQ(bag.GetAllInventoryData()[0]->item->i_item, 602);  // in the order of the table
  EXPECT_EQ(bag.GetRedPoint(), 1);
  Receive(R"({"package": [{"uid": 7, "i_item": 601, "quantity": 1}]})");
  EXPECT_EQ(bag.GetRedPoint(), 1);  // less of a thing is nothing new
  Receive(R"({"package": [{"uid": 7, "i_item": 601, "quantity": 5}]})");
  // The key went from 1 to 5 and is marked again; with the map, still unseen, that makes two.
  EXPECT_EQ(bag.GetRedPoint(), 2);
  bag.ClearAllNews();
  EXPECT_EQ(bag.GetRedPoint(), 0);
}

}  // namespace
