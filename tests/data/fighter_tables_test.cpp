// What the tables of beasts, heroes, monsters and dungeons work out.
#include "data/config/beast.h"
#include "data/config/beast_equipment.h"
#include "data/config/beast_rank.h"
#include "data/config/beast_skill.h"
#include "data/config/benefits.h"
#include "data/config/city_pve.h"
#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/config/npc.h"
#include "data/table_world.h"
#include "game/features/dungeon_run/backpack/backpack_tip_data.h"
#include "game/features/player/vip/vip_benefit_item_data.h"

namespace {

// Writes small hand-made rows into the config tables of beasts, heroes, monsters and dungeons,
// then checks the values, texts and rows that their methods derive from them. A row is known by
// its place in the list, counted from 1, so Find(1) is the first one written, and a link such as
// 'SkillType':1 points at a row in the same way. Number turns a found row back into that place and
// gives 0 where none was found. The constructor writes two benefits that the tests lean on: number
// 1 is labelled speed, number 2 is the base hit points in dungeons. Changing their order changes
// results in several tests.
class FighterTables : public TableWorld {
 protected:
  FighterTables() {
    Rows("benefits",
         {"'Type':'integer','LocKey':'speed'", "'Id':'prop_dungeon_hitpoint_base_value','Type':'integer'"});
  }
};

TEST_F(FighterTables, BenefitsAndPossibleRewardsAsText) {
  // The bare value loses its sign and reads 5, while the full description keeps it and reads speed
  // -5, so one text can't stand in for the other.
  const Benefit slower{1, -5};
  EXPECT_EQ(slower.BenefitValueString(), "5");
  EXPECT_EQ(slower.LocFullDesc(), "speed -5");
  Rows("buff", {"'Benefit':1,'Value':-5"});
  EXPECT_EQ(ConfigRefer::BuffConfig().Find(1)->ValueDisplay(), "<color=#FF0000FF>-5</color>");
  // The third field decides whether the amount is shown. At 1 the text is x 5; at 0.999 it is
  // already hidden, so a nearly certain reward must not be rounded up to a certain one.
  EXPECT_EQ((RandomReward{1, 5, 1}.CountStr()), "x 5");
  EXPECT_EQ((RandomReward{1, 5, 0.999}.CountStr()), "x???");
}

TEST_F(FighterTables, PowerAndStagesOfBeasts) {
  Rows("beast_level", {"'BattlePower':3,'DungeonRecommendPower':4"});
  // Min and max compare Star, not the order of rows: among beast type 1 at EvolveTime 1, the
  // second row has the lowest star and the first the highest. The fourth row has a higher star
  // still, 5, but belongs to type 2 and must not be picked.
  Rows("beast_star", {"'BeastType':1,'Star':2,'EvolveTime':1,'StarExp':{'9':6,'1':7}",
                      "'BeastType':1,'Star':1,'EvolveTime':1,'BattlePower':8",
                      "'BeastType':1,'Star':3,'EvolveTime':2", "'BeastType':2,'Star':5,'EvolveTime':1"});
  EXPECT_EQ(ConfigRefer::BeastLevelConfig().GetBattlePower(1), 3);
  EXPECT_EQ(ConfigRefer::BeastLevelConfig().GetDungeonPower(1), 4);
  // A level without a row gives a power of 0 rather than an error.
  EXPECT_EQ(ConfigRefer::BeastLevelConfig().GetBattlePower(0), 0);
  const BeastStarConfig& stars = ConfigRefer::BeastStarConfig();
  EXPECT_EQ(stars.GetBattlePower(1, 1), 8);
  EXPECT_EQ(Number(stars.GetMinStarWithEvolve(1, 1)), 2);
  EXPECT_EQ(Number(stars.GetMaxStarWithEvolve(1, 1)), 1);
  EXPECT_EQ(Number(stars.GetMaxStarWithEvolve(1, 3)), 0);
  // The starting experience is the value of the pair written first, 6 under key 9, and not that of
  // the smallest key, which would be 7.
  EXPECT_EQ(stars.Find(1)->GetStartExp(), 6);
}

TEST_F(FighterTables, RanksOfBeasts) {
  // The rows are out of order by both Rank and LevelReq, which makes their sequence matter below.
  Rows("beast_rank", {"'Rank':2,'LevelReq':5,'Equipment_3':7", "'Rank':4,'LevelReq':20,'Equipment_1':7",
                      "'Rank':3,'LevelReq':10,'Equipment_2':8"});
  const BeastRankConfig& ranks = ConfigRefer::BeastRankConfig();
  // Level 4 meets no requirement and gives rank 1, which has no row. Level 5 just meets the first.
  // Level 99 meets all three and gives 3, the Rank of the row written last, not the highest Rank,
  // 4.
  EXPECT_THAT(Each(std::vector{4, 5, 99}, [&](int32_t level) { return ranks.GetRankByLevel(level); }),
              ElementsAre(1, 2, 3));
  // The answer is the number of the Equipment column holding the piece. Piece 7 stands in column 3
  // of the first row and column 1 of the second, and the earlier row wins; piece 9 is in none and
  // gives 0.
  EXPECT_THAT(Each(std::vector{7, 8, 9}, [&](int32_t piece) { return ranks.GetEquipmentType(piece); }),
              ElementsAre(3, 2, 0));
}

TEST_F(FighterTables, MilitaryRanksAllowResets) {
  Rows("beast_military_rank", {"'Rank':1,'ResetSkill':true", "'Rank':2,'ResetRankAndSkill':true",
                               "'Rank':3,'ResetStar':true,'ResetAll':true,'Benefit':[{'benefit_id':1}]"});
  const BeastMilitaryRankConfig& ranks = ConfigRefer::BeastMilitaryRankConfig();
  // The search begins with the given rank itself, so rank 1 can answer 1.
  EXPECT_EQ(ranks.GetNextRankCanResetSkill(1), 1);
  // From rank 2 on no row has ResetSkill. The ResetRankAndSkill flag of rank 2 doesn't count here,
  // so the answer is -1.
  EXPECT_EQ(ranks.GetNextRankCanResetSkill(2), -1);
  EXPECT_EQ(ranks.GetNextRankCanResetRank(1), 2);
  EXPECT_EQ(ranks.GetNextRankCanResetAll(1), 3);
  EXPECT_FALSE(ranks.CanResetStar(4));
  const auto items = ranks.Find(3)->GetBenefitItems();
  // Rank 3 yields its one benefit and then one line for each of its two reset flags, star before
  // all. The assertion stops the test before items is indexed out of range.
  ASSERT_EQ(items.size(), 3u);
  EXPECT_EQ(items[1].customDesc, "beast_rank_unlock_reset_enhance");
  EXPECT_EQ(items[2].customDesc, "beast_rank_unlock_reset_all");
}

TEST_F(FighterTables, SkillsOfBeasts) {
  Rows("beast_skill_type", {"'Description':'skill'"});
  // The first row asks only for items and the second only for a resource, so each of the two
  // checks can be seen to ignore the other's cost.
  Rows("beast_skill_main",
       {"'SkillType':1,'Level':2,'BeastLevelReq':3,'SkillStrength':3,'DisplaySecondRate':1.5,"
        "'Benefits':[{'benefit_id':1,'benefit_value':8}],'ItemReq':{'5':2}",
        "'SkillType':1,'Level':3,'BeastLevelReq':9,'SkillExpReq':{'1':1}"});
  Text("skill", "{0} and {1}");
  const BeastSkillMainConfig& skills = ConfigRefer::BeastSkillMainConfig();
  const BeastSkillMainConfigCell& level = *skills.GetSkillMainByTypeAndLevel(1, 2);
  // The first placeholder is SkillStrength times DisplaySecondRate: 3 times 1.5 is 4.5, shown as
  // 5. The second is the benefit's value.
  EXPECT_EQ(level.SkillType2Cell()->GetLocDesc(level), "5 and 8");
  // At beast level 8 only the row asking for level 3 counts; the other asks for 9.
  EXPECT_EQ(skills.GetLevelCount(1, 8), 1);
  // Below the lowest requirement, 3, the highest skill level is still 1, though no row is reached.
  EXPECT_EQ(skills.GetMaxSkillByLevel(2), 1);
  EXPECT_EQ(skills.GetMaxSkillByLevel(9), 3);
  EXPECT_THAT(Each(skills.Rows(), &BeastSkillMainConfigCell::CheckResourceRequirements), ElementsAre(1, 0));
  EXPECT_FALSE(level.CheckItemRequirements());
  // Two is exactly what ItemReq asks for, so this tests the boundary: having just enough is
  // enough.
  Own(5, 2);
  EXPECT_TRUE(level.CheckItemRequirements());
}

TEST_F(FighterTables, PotentialsOfBeasts) {
  Rows("itemlist", {"", "", ""});
  Rows("beast_study_main", {"'Next':2,'Exp':5,'ItemConsumeProduct':{'9':1},'ResourceConsumeProduct':{'4':2}",
                            "'Next':3,'Exp':12", ""});
  Rows("beast_study_type", {"'Priority':2", "'Priority':1", "'Priority':2"});
  const BeastStudyMainConfig& potentials = ConfigRefer::BeastStudyMainConfig();
  // The chain of Next is followed to its end, from 1 through 2 to 3. Item 4 starts no chain and
  // gives 0.
  EXPECT_EQ(Number(potentials.GetMaxCellForItemId(1)), 3);
  EXPECT_EQ(Number(potentials.GetMaxCellForItemId(4)), 0);
  // Exp is a running total, so the step is the next row's 12 less this row's 5.
  EXPECT_EQ(potentials.Find(1)->GetExpToNextLevel(), 7);
  EXPECT_TRUE(potentials.Find(3)->HasExpToNextLevel());
  // Items and resources are merged into one list, items first, whatever their keys.
  EXPECT_THAT(Entries(potentials.Find(1)->GetResourceConsumeProduct()), ElementsAre(Pair(9, 1), Pair(4, 2)));
  const auto place = [](int32_t type) {
    return ConfigRefer::BeastStudyTypeConfig().GetSquadIndexByStudyType(type);
  };
  // Places go by rising Priority and start at 1. Type 2 has priority 1 and comes first; types 1
  // and 3 tie at 2 and keep the order of their rows; an unknown type gives -1.
  EXPECT_THAT(Each(std::vector{1, 2, 3, 4}, place), ElementsAre(2, 1, 3, -1));
}

TEST_F(FighterTables, MaterialsOfBeastEquipment) {
  Rows("beast_material_type_level", {"'Id':'70','Type':5,'Level':1", "'Id':'71','Type':1,'Level':2"});
  Rows("beast_equipment", {"'ComposeReq':{'70':2}", ""});
  const BeastMaterialTypeLevelConfig& grid = ConfigRefer::BeastMaterialTypeLevelConfig();
  // The arguments are level, then type. Swapped, as in the next check, they ask for a cell that
  // doesn't exist and give 0.
  EXPECT_EQ(grid.GetBeastMaterialId(2, 1), 71);
  EXPECT_EQ(grid.GetBeastMaterialId(1, 2), 0);
  // The two maxima are found independently: level 2 comes from material 71 and type 5 from
  // material 70, so no single material need have both.
  EXPECT_EQ(std::pair(grid.MaxBeastMaterialLevel(), grid.MaxBeastMaterialType()), std::pair(2, 5));
  int32_t level = 0;
  int32_t type = 0;
  grid.GetBeastMaterialInfo(70, level, type);
  EXPECT_EQ(std::pair(level, type), std::pair(1, 5));
  // One of the two pieces needed is too few, while the second equipment has no ComposeReq and can
  // be forged with nothing.
  Own(70, 1);
  EXPECT_THAT(Each(ConfigRefer::BeastEquipmentConfig().Rows(), &BeastEquipmentConfigCell::CanForge),
              ElementsAre(0, 1));
}

TEST_F(FighterTables, HeroesTellTheirSkillsInHours) {
  Rows("hero_parliament_skill_type", {"'Description':'council','ParliamentSkillCd':3600"});
  Rows("hero_parliament_skill", {"'SkillType':1,'Param1':5400"});
  const std::string benefits =
      "'Benefit':[{'benefit_id':1,'benefit_value':2},{'benefit_id':1,'benefit_value':3}]";
  // The same two benefits go into three skills that differ in kind, so the differing texts come
  // from SkillType. The third has none and its text stays empty.
  Rows("hero_mine_skill",
       {"'SkillType':'manager_skill'," + benefits,
        "'SkillType':'supervisor_skill','SkillDescription':'mine','Param2':9000," + benefits, benefits});
  Rows("hero", {"'ParliamentSkill':1,'MineSkill':1", "'MineSkill':2", "'MineSkill':3"});
  Text("council", "{0} h every {1} h");
  Text("mine", "{0}|{1}|{2}");
  const HeroConfig& heroes = ConfigRefer::HeroConfig();
  // Both times are stored in seconds and shown in hours: 5400 / 3600 is 1.5 and 3600 / 3600 is 1.
  EXPECT_EQ(heroes.Find(1)->LocParliamentSkill(), "1.5 h every 1 h");
  EXPECT_EQ(heroes.Find(2)->LocParliamentSkill(), "");
  // A manager's skill gives one signed line per benefit and doesn't add up the two entries for the
  // same benefit.
  EXPECT_EQ(heroes.Find(1)->LocMineSkill(), "speed +2\nspeed +3");
  // A supervisor's skill fills its own template instead: the benefit values joined by a comma go
  // first, and Param2 ends it as 9000 / 3600, or 2.5 hours.
  EXPECT_EQ(heroes.Find(2)->LocMineSkill(), "2,3|0|2.5");
  EXPECT_EQ(heroes.Find(3)->LocMineSkill(), "");
}

TEST_F(FighterTables, HeroesHaveALastLevelAndASummonByQuality) {
  Rows("hero_main", {"'Next':2", "", "'Next':3"});
  Rows("hero", {"'DefaultHero':1,'Quality':2", "'DefaultHero':3,'Quality':4,'RecruitEffect':'own'", ""});
  const auto heroes = ConfigRefer::HeroConfig().Rows();
  // A walk along Next must treat a row that names itself as the end, or it would never finish. The
  // third hero has no DefaultHero and so no last level.
  EXPECT_THAT(Each(heroes, [](const HeroConfigCell* hero) { return Number(hero->MaxMainCell()); }),
              ElementsAre(2, 3, 0));  // the second one's level leads to itself
  EXPECT_EQ(heroes[0]->SummonEffect(), "vfx_p_summon_hero_lv2");
  // RecruitEffect replaces the effect chosen by quality but not the sound, which still follows the
  // quality.
  EXPECT_EQ(heroes[1]->SummonEffect(), "own");
  EXPECT_EQ(heroes[1]->SummonSound(), "sfx_hero_summon_quality_rare");
}

TEST_F(FighterTables, TheCouncilKnowsItsKindsByName) {
  Rows("hero_parliament_type", {"'Id':'6'", "'Id':'7'"});
  Rows("hero_parliament_skill_type", {"'Id':'build_speedup'", "'Id':'gather_speedup'", "'Id':'other'"});
  EXPECT_EQ(ConfigRefer::HeroParliamentTypeConfig().Find(1)->CategoryType(), HeroicCategoryType::HT_6);
  // A name that matches no category falls back to All and is logged, so a bad row widens the
  // choice instead of stopping the game.
  EXPECT_EQ(ConfigRefer::HeroParliamentTypeConfig().Find(2)->CategoryType(), HeroicCategoryType::All);
  EXPECT_THAT(Each(ConfigRefer::HeroParliamentSkillTypeConfig().Rows(),
                   &HeroParliamentSkillTypeConfigCell::IsSpeedUp),
              ElementsAre(1, 0, 0));
  EXPECT_EQ(log.Count("HeroicCategoryType ERROR:7"), 1);
  // Two of the three rows aren't speed-ups, yet only one unknown name is reported, so a 0 from
  // IsSpeedUp doesn't by itself mean that the name is unknown.
  EXPECT_EQ(log.Count("unknown HeroParliamentSkillTypeConfigCell.Id:"), 1);
}

TEST_F(FighterTables, DungeonsOpenSlotsAndRewardRanks) {
  Rows("dungeon_difficult",
       {"'Difficult':6,'UnlockBeastSlot':3", "'Difficult':10", "'Difficult':3,'UnlockBeastSlot':2"});
  Rows("dungeon_rank_reward", {"'RankMin':1,'RankMax':3", "'RankMin':5,'RankMax':9"});
  EXPECT_EQ(ConfigRefer::DungeonDifficultConfig().MaxDifficulty(), 10);
  // Slot 1 comes first with difficulty 0 although no row mentions it. The others follow in row
  // order, and difficulty 10, which opens no slot, is left out.
  EXPECT_THAT(Entries(ConfigRefer::DungeonDifficultConfig().GetUnlockDifficulties()),
              ElementsAre(Pair(1, 0), Pair(3, 6), Pair(2, 3)));
  const auto band = [](int64_t rank) {
    return Number(ConfigRefer::DungeonRankRewardConfig().GetCellByRank(rank));
  };
  // Both ends of a band belong to it, and rank 4 falls in the gap between two bands. 4294967297 is
  // 2^32 + 1: cut to 32 bits it would become 1 and wrongly win the first band, so the rank must
  // stay 64 bits wide.
  EXPECT_THAT(Each(std::vector<int64_t>{0, 3, 4, 5, 4294967297}, band), ElementsAre(0, 1, 0, 2, 0));
}

TEST_F(FighterTables, MonstersAndTheirLoot) {
  // The two troops add up to 4,000,000,000, beyond the 2,147,483,647 that a signed 32-bit integer
  // holds, so the sum has to be made in a wider type.
  Rows("npc_monster", {"'Troops':{'1':2000000000,'2':2000000000}"});
  Rows("dungeon_monster", {"'Benefit':[{'benefit_id':2,'benefit_value':50}]"});
  Rows("dungeon_item", {"'Type':'gadget','Name':'ring'", "'Type':'Weapon'"});
  Text("dungeon_equipment_type_num", "Kind: {0}");
  EXPECT_EQ(ConfigRefer::NpcMonsterConfig().Find(1)->TroopsCount(), 4'000'000'000);
  // Health is read from the benefit list through benefit 2 of the fixture. Nothing there concerns
  // attack, which is therefore 0.
  EXPECT_EQ(ConfigRefer::DungeonMonsterConfig().Find(1)->Health(), 50);
  EXPECT_EQ(ConfigRefer::DungeonMonsterConfig().Find(1)->Attack(), 0);
  const auto tip = ConfigRefer::DungeonItemConfig().Find(1)->CreateTipData();
  EXPECT_EQ(tip.name + "|" + tip.type, "ring|Kind: id_dungeon_accessories");
  // The capitalised name matches no item type and gives None.
  EXPECT_EQ(ConfigRefer::DungeonItemConfig().Find(2)->GetItemType(), DungeonItemConfigCell::ItemType::None);
}

TEST_F(FighterTables, ExpeditionLevelsByChapter) {
  // Levels point at a chapter by its row, while callers ask by ChapterNumber: chapter 7 is row 1,
  // and mixing the two up would find nothing.
  Rows("city_pve_chapter", {"'ChapterNumber':7", "'ChapterNumber':8"});
  Rows("city_pve_main",
       {"'Chapter':1,'Priority':2,'CostPlunderTicket':{'9':1,'5':3}", "'Chapter':1,'Priority':1", ""});
  const CityPveMainConfig& levels = ConfigRefer::CityPveMainConfig();
  EXPECT_EQ(Number(ConfigRefer::CityPveChapterConfig().GetByChapterNum(8)), 2);
  // The level is matched with Priority, so level 1 is the second row.
  EXPECT_EQ(Number(levels.GetByChapterAndLevel(7, 1)), 2);
  EXPECT_EQ(Number(levels.GetByChapterAndLevel(8, 1)), 0);
  EXPECT_EQ(levels.GetChapterAllLevels(7)->size(), 2u);
  // Of the two pairs the ticket is 5 at a cost of 3, not the pair written first.
  EXPECT_EQ(std::pair(levels.Find(1)->GetTicketId(), levels.Find(1)->GetTicketCost()), std::pair(5, 3));
}

}  // namespace
