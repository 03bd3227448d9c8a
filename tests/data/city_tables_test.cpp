// What the tables of the city work out: buildings, slots, resources, troops, buffs and badges.
#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/city_buff.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/config/troops.h"
#include "data/table_world.h"
#include "engine/frame.h"

namespace {

// Gives config tables a few rows, puts the player into a state and compares the rows that a lookup
// picks or the costs it works out. Rows are numbered from 1 in the order in which they are
// written, and columns that link tables hold these numbers. A result of 0 from Number means that
// no row was found. Buildings, items, benefits and the player's level are changed between checks,
// so the order of the steps within a test matters.
class CityTables : public TableWorld {
 protected:
  // Sends every column each time. A row that left out the job would keep the earlier one, and a
  // slot would seem busy in later steps.
  void Build(int32_t slot, int32_t type, int32_t level, int64_t job = 0) {
    Set("city_tile", "{'uid':ME,'i_slot':" + std::to_string(slot) +
                         ",'i_building_type':" + std::to_string(type) + ",'level':" + std::to_string(level) +
                         ",'job_id':" + std::to_string(job) + "}");
  }
  // The number must be that of an existing row, since the result is dereferenced at once.
  static const BuildingsConfigCell& Building(int32_t number) {
    return *ConfigRefer::BuildingsConfig().Find(number);
  }
};

TEST_F(CityTables, BuildingsByTypeAndLevel) {
  Rows("building_type", {"'Id':'house'"});
  // The rows of type 1 stand in falling order of level, so a lookup that relied on the position
  // would be noticed.
  Rows("buildings", {"'Type':1,'Level':2,'LevelDisplay':'_2'", "'Type':2,'Level':9",
                     "'Type':1,'Level':1,'BenefitId':[{'benefit_id':4,'benefit_value':1},"
                     "{'benefit_id':4,'benefit_value':3}]"});
  const BuildingsConfig& buildings = ConfigRefer::BuildingsConfig();
  EXPECT_EQ(Number(buildings.GetBy(1, 1)), 3);
  EXPECT_EQ(Number(buildings.GetBy(1, 9)), 0);
  // The list keeps the order of the table and isn't sorted by level.
  EXPECT_THAT(Numbers(buildings.GetByType(1)), ElementsAre(1, 3));
  EXPECT_EQ(buildings.MaxLevel(1), 2);
  // A type without buildings gives -1.
  EXPECT_EQ(buildings.MaxLevel(3), -1);
  // The name joins the Id of the building's type with LevelDisplay. Row 3 has none and gets no
  // ending.
  EXPECT_EQ(Building(1).PrefabName(), "citybuilding_house_2");
  EXPECT_EQ(Building(3).PrefabName(), "citybuilding_house");
  // Benefit 4 is listed twice and the later entry counts: 3, not 1 or the sum of 4.
  EXPECT_EQ(Building(3).GetBenefitValue(4), 3);
}

TEST_F(CityTables, CostsFollowTheBenefitsFromFrameToFrame) {
  // Resource 1 is gold, 2 is composite and 3 is ammo, which gets no benefit below. Resource 4 has
  // neither id nor type, so its cost stays as it is.
  Rows("resource_main", {"'Id':'resource_gold'", "'Type':'composite_resource'", "'Id':'resource_ammo'", ""});
  Rows("buildings", {"'BuildTime':101,'ResourceCost':{'2':11,'1':101,'3':10,'4':10}", ""});
  const auto boost = [this](double share) {
    Boost({"calc_building_gold_cost", "calc_building_composite_resource_cost", "calc_building_time_cost"},
          share);
  };
  boost(-0.5);
  // Halves are rounded up: 11 becomes 5.5 and then 6, and 101 becomes 51. The costs also keep the
  // order in which the row lists them.
  EXPECT_THAT(Entries(Building(1).FixedResourceCost()),
              ElementsAre(Pair(2, 6), Pair(1, 51), Pair(3, 10), Pair(4, 10)));
  EXPECT_EQ(Building(1).FixedBuildTime(), 51);
  // A building without a BuildTime still takes 1 second.
  EXPECT_EQ(Building(2).FixedBuildTime(), 1);
  boost(1);
  // The cost of this frame is kept, so the new benefit doesn't show until the frame has moved on.
  // Then 101 doubles to 202.
  EXPECT_EQ(Building(1).FixedResourceCost().Get(1), 51);
  engine::Step(0.01f);
  EXPECT_EQ(Building(1).FixedResourceCost().Get(1), 202);
}

TEST_F(CityTables, FinishingAtOnceCostsTheTimeAndWhatIsLacking) {
  Rows("game_configs", {"'Id':'construction_seconds_per_diamond','Value':'60'"});
  Rows("resource_main", {"'QuickBuyPerDiamond':10"});
  Rows("shop_link", {"'Itemid':5,'Price':100"});
  Rows("buildings", {"'BuildTime':120,'ResourceCost':{'1':300},'ReqShop':{'1':5}"});
  Own(5, 1);
  // 120 seconds at 60 per diamond cost 2, and 300 of the resource at 10 per diamond cost 30. Of 5
  // required items 1 is owned, so 4 are bought at 100.
  EXPECT_EQ(Building(1).InstantDiamond(), 2 + 30 + 400);
}

TEST_F(CityTables, EveryEntryOfAConditionMustBeMet) {
  // ReqShop names rows of this table, while ReqItem names items directly. Shop row 1 therefore
  // asks for item 5, the same item that ReqItem asks for.
  Rows("shop_link", {"'Itemid':5", "'Itemid':6"});
  Rows("resource_main", {""});
  Rows("buildings", {"'Type':1,'Level':3",
                     "'ReqBuilding':[1],'ReqShop':{'1':2,'2':1},'ReqItem':{'5':3},'ResourceCost':{'1':1},"
                     "'ReqResearch':[1]"});
  const auto met = [](const BuildingsConfigCell& row) {
    return std::vector{row.CheckBuildingConditions(), row.CheckShopItemConditions(),
                       row.CheckIapItemConditions(), row.CheckResourceConditions(),
                       row.CheckResearcheConditions()};
  };
  // A row without requirements meets them all.
  EXPECT_THAT(met(Building(1)), testing::Each(true));
  // The requirement is building row 1, a level 3 of type 1, so a level 2 isn't enough. Owning item
  // 6 fulfils just one of the two shop entries.
  Build(1, 1, 2);
  Own(6, 1);
  EXPECT_THAT(met(Building(2)), testing::Each(false));
  Build(1, 1, 3);
  Own(5, 2);
  // Two of item 5 satisfy the shop entry but not the 3 of ReqItem. The resource and the research
  // are still missing.
  EXPECT_THAT(met(Building(2)), ElementsAre(true, true, false, false, false));
}

TEST_F(CityTables, SuggestTheNextBuilding) {
  Rows("building_type", {"'Id':'house','CityZone':1", "'CityZone':2"});
  // Two houses are allowed at this level of the stronghold, and slots 1 and 2 can take them. Slot
  // 3 is for the building of zone 2.
  Rows("rural_building_num", {"'StrongholdLevel':1,'House':2"});
  Rows("rural_slot",
       {"'SlotType':1,'SlotGroup':1", "'SlotType':1,'SlotGroup':1", "'SlotType':2,'SlotGroup':1"});
  Set("city_ext", "{'uid':ME,'block_info':{'1':200}}");
  // The larger LevelUpPriority goes first, as row 3 shows once item 9 is there. Rows 1, 2 and 4
  // tie at 5.
  Rows("buildings", {"'Type':1,'Level':1,'LevelUpPriority':5", "'Type':1,'Level':2,'LevelUpPriority':5",
                     "'Type':1,'Level':3,'LevelUpPriority':6,'ReqItem':{'9':1}",
                     "'Type':2,'Level':1,'LevelUpPriority':5"});
  const auto suggested = [](bool excludeMaxLevel) {
    return Number(ConfigRefer::BuildingsConfig().GetNextSugguestBuilding(excludeMaxLevel));
  };
  EXPECT_EQ(suggested(true), 1);  // of two equals the earlier type
  Build(1, 1, 2);
  EXPECT_EQ(suggested(true), 1);  // there is room for a second one, and the first lacks a deed
  Build(1, 1, 1);
  Build(2, 1, 2);
  // Both houses stand, so an upgrade has to be found. The level 2 in slot 2 lacks item 9 for level
  // 3, so the level 1 in slot 1 goes on to row 2.
  EXPECT_EQ(suggested(true), 2);
  Own(9, 1);
  EXPECT_EQ(suggested(true), 3);  // the higher building goes on
  Build(2, 1, 2, 7);
  EXPECT_EQ(suggested(true), 2);  // a builder works there already
  Build(2, 1, 3);
  // One house is at the top level now. With `true` its type steps back, even though slot 1 could
  // still be upgraded, and type 2 gets its turn.
  EXPECT_EQ(suggested(true), 4);
  // With `false` the tie at 5 goes to the earlier type again.
  EXPECT_EQ(suggested(false), 2);
  Build(3, 2, 1);
  EXPECT_EQ(suggested(true), 2);  // nothing else is left
  Build(1, 1, 3);
  EXPECT_EQ(suggested(true), 0);
  Delete("city_tile", "{'uid':ME,'i_slot':3}");
  // Slot 3 is empty again, so row 4 can be built.
  EXPECT_EQ(suggested(true), 4);
  Build(3, 1, 3);
  EXPECT_EQ(suggested(true), 0);  // something else stands where it could
}

TEST_F(CityTables, WhatASlotMayHoldAndABuildingMayBecome) {
  Rows("rural_slot", {"'SlotType':1,'SlotGroup':3", "'SlotType':2,'SlotGroup':3"});
  Rows("rural_slot_type", {"'Id':'field'", "'Id':'hill'"});
  Rows("building_type",
       {"'CityZone':2,'MaxLevel':1,'Transform':4", "'CityZone':2,'Transform':4", "'MaxLevel':1"});
  const BuildingTypeConfig& types = ConfigRefer::BuildingTypeConfig();
  // Type 2 has the right zone but no MaxLevel, and type 3 has no zone.
  EXPECT_THAT(Numbers(types.GetBuildingsCanBuild(2)), ElementsAre(1));
  // Types with the same Transform number can become each other, and the type that asks isn't
  // listed. Here a missing MaxLevel doesn't matter.
  EXPECT_THAT(Numbers(*types.GetBuildingsCanTransform(1)), ElementsAre(2));
  // Without a Transform number there is no list at all, so the result must be checked before it is
  // dereferenced.
  EXPECT_FALSE(types.GetBuildingsCanTransform(3));
  // A text asks by the Id of the slot type, a number by SlotGroup.
  EXPECT_THAT(Numbers(ConfigRefer::RuralSlotConfig().GetSlotsList("hill")), ElementsAre(2));
  EXPECT_THAT(Numbers(ConfigRefer::RuralSlotConfig().GetSlotsList(3)), ElementsAre(1, 2));
}

TEST_F(CityTables, HowManyRuralBuildingsAndFromWhichLevel) {
  Rows("building_type", {"'Id':'house'", "'Id':'wall'"});
  // The columns carry the names of building types. Of two rows for the same level the later one
  // counts, which gives 4.
  Rows("rural_building_num", {"'StrongholdLevel':2,'House':3", "'StrongholdLevel':2,'House':4"});
  Rows("presets", {"'SlotId':1,'UnlockLevel':9", "'SlotId':1,'UnlockLevel':5,'Type':'building_locked'"});
  const RuralBuildingNumConfig& counts = ConfigRefer::RuralBuildingNumConfig();
  EXPECT_EQ(counts.GetRuralBuildingNum(1, 2), 4);
  // A type without a column gives 1, and so does a level without a row, which is also logged.
  EXPECT_EQ(counts.GetRuralBuildingNum(2, 2), 1);
  EXPECT_EQ(counts.GetRuralBuildingNum(1, 3), 1);
  EXPECT_EQ(log.Count("cannot find rural building num, stronghold level 3"), 1);
  // The level comes from the 'building_locked' row, not from the row without a type. A slot
  // without any row gives 0.
  EXPECT_EQ(ConfigRefer::PresetsConfig().GetBuildingUnlockLevel(1), 5);
  EXPECT_EQ(ConfigRefer::PresetsConfig().GetBuildingUnlockLevel(2), 0);
}

TEST_F(CityTables, ComposedResources) {
  Rows("resource_sub_type", {"'Id':'armor','CombineBuildingReq':8", "'Id':'plain'"});
  Rows("resource_main", {"'SubType':1,'CombineTime':60", "'SubType':2,'CombineTime':60"});
  // The benefit's name contains the Id of the sub type, so it halves the time of resource 1 from
  // 60 to 30.
  Boost({"calc_compose_resource_armor_time"}, -0.5);
  const ResourceMainConfig& resources = ConfigRefer::ResourceMainConfig();
  EXPECT_THAT(Numbers(resources.GetByBuildingType(8)), ElementsAre(1));
  // 'plain' requires no building, but its resource isn't filed under 0.
  EXPECT_EQ(resources.GetByBuildingType(0), nullptr);
  EXPECT_EQ(resources.Find(1)->FinalCombineTime(), 30);
  // No benefit belongs to 'plain', so its time stays at 60 and the sub type is logged.
  EXPECT_EQ(resources.Find(2)->FinalCombineTime(), 60);
  EXPECT_EQ(log.Count("error sub type 2"), 1);
}

TEST_F(CityTables, TroopsByClassTypeAndBuilding) {
  Rows("unit_type", {"'Priority':2,'BuildingType':7", "'Priority':1,'BuildingType':7"});
  // Class 3 names a type that doesn't exist. Its unit, and the one without a class, must not
  // disturb the lookups.
  Rows("unit_type_class", {"'ParentType':1", "'ParentType':1", "'ParentType':9"});
  Rows("unit_stats", {"'TroopClass':1,'Tier':1", "'TroopClass':2,'Tier':2", "'TroopClass':3", ""});
  const UnitStatsConfig& troops = ConfigRefer::UnitStatsConfig();
  // Both types share building 7, and the smaller Priority wins.
  EXPECT_EQ(Number(ConfigRefer::UnitTypeConfig().GetByBuildingType(7)), 2);
  EXPECT_THAT(ConfigRefer::UnitTypeClassConfig().GetAllUnitTypeClassWithType(1), ElementsAre(1, 2));
  // Units of a type come with the higher tier first.
  EXPECT_THAT(Numbers(troops.GetAllUnitWithUnitType(1)), ElementsAre(2, 1));
  // A class that is asked for twice gives its unit twice, and the order isn't that of the request.
  EXPECT_THAT(Numbers(troops.GetAllUnitWithUnitTypeClass({2, 1, 2})), ElementsAre(1, 2, 2));
  EXPECT_THAT(Numbers(troops.GetByBuildingType(7)), ElementsAre(1, 2));
  EXPECT_EQ(troops.GetByBuildingType(0), nullptr);
}

TEST_F(CityTables, BuffListsAndMenuGates) {
  Rows("city_buff_group",
       {"'Type':'battle','Priority':2", "'Type':'economic'", "'Type':'battle','Priority':1", ""});
  Rows("city_buff_main", {"'Group':1", "'Group':2", "'Group':1"});
  Rows("function_open", {"'Type':1,'Param':'3'"});
  Rows("circle_menu_button", {"", "'FunctionOpen':1"});
  // Groups are sorted by Priority, so row 3 comes before row 1.
  EXPECT_THAT(Numbers(ConfigRefer::CityBuffGroupConfig().GetBuffGroups("battle")), ElementsAre(3, 1));
  // 'other' is no type in the table. It finds the economic group and leaves out row 4, which has
  // no type.
  EXPECT_THAT(Numbers(ConfigRefer::CityBuffGroupConfig().GetBuffGroups("other")), ElementsAre(2));
  EXPECT_THAT(Numbers(ConfigRefer::CityBuffMainConfig().GetBuffs(1)), ElementsAre(1, 3));
  EXPECT_EQ(ConfigRefer::CityBuffMainConfig().GetBuffs(3), nullptr);
  ReachLevel(2);
  EXPECT_TRUE(ConfigRefer::CircleMenuButtonConfig().Find(1)->IsFeatureOpen());
  // The gate asks for 3 and the player has reached 2. Button 1 has no gate and is open.
  EXPECT_FALSE(ConfigRefer::CircleMenuButtonConfig().Find(2)->IsFeatureOpen());
}

TEST_F(CityTables, TheLevelsOfABadge) {
  Rows("itemlist", {"", "", "", "", ""});
  // The badges run 1, 2, 3 with Exp 10, 50 and 90. Badge 4 leads to item 5, which exists in
  // itemlist but is no badge.
  Rows("building_badge_main",
       {"'Level':2,'Exp':10,'Next':2", "'Level':3,'Exp':50,'Next':3", "'Level':4,'Exp':90", "'Next':5"});
  const BuildingBadgeMainConfig& badges = ConfigRefer::BuildingBadgeMainConfig();
  EXPECT_EQ(Number(badges.GetNextLevelBadgeMainConfigCell(1, 4)), 3);
  EXPECT_EQ(Number(badges.GetNextLevelBadgeMainConfigCell(1, 1)), 2);  // at least one step
  // The chain ends at level 4, so level 5 can't be reached. The log names the missing successor as
  // 0.
  EXPECT_EQ(Number(badges.GetNextLevelBadgeMainConfigCell(1, 5)), 0);
  EXPECT_EQ(log.Count("the badge 1 level 5 next badge 0 not found"), 1);
  // Exp is counted from the start of the chain, so the difference is needed: 90 - 10.
  EXPECT_EQ(badges.GetExpToLevel(1, 4), 80);
  // Badge 2 has level 3 already, so nothing is needed.
  EXPECT_EQ(badges.GetExpToLevel(2, 3), 0);
  EXPECT_EQ(badges.GetMaxLevelByInternalId(1), 4);
  EXPECT_EQ(Number(badges.GetBadgeMaxLevelConfigCell(1)), 3);
  EXPECT_EQ(Number(badges.GetBadgeMaxLevelConfigCell(4)), 0);  // its next item is no badge
  EXPECT_EQ(badges.Find(3)->GetExpToNextLevel(), 0);

  // From badge 1 to badge 2 it takes 50 - 10 = 40, so 39 is one short.
  Set("user_info_ext", "{'uid':ME,'building_badge_exp':39}");
  EXPECT_FALSE(badges.Find(1)->HasExpToNextLevel());
  Set("user_info_ext", "{'uid':ME,'building_badge_exp':40}");
  EXPECT_TRUE(badges.Find(1)->HasExpToNextLevel());
}

TEST_F(CityTables, LevelsThatRunInACircleEnd) {
  Rows("itemlist", {"", ""});
  // The two badges name each other. A walk that simply followed Next would never return.
  Rows("building_badge_main", {"'Level':1,'Next':2", "'Level':1,'Next':1"});
  EXPECT_EQ(ConfigRefer::BuildingBadgeMainConfig().GetMaxLevelByInternalId(1), 1);
  EXPECT_NE(ConfigRefer::BuildingBadgeMainConfig().GetBadgeMaxLevelConfigCell(1), nullptr);
}

}  // namespace
