// What the rows of beasts and their dungeon work out.
#include "data/database_world.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/dungeon.h"

namespace {

// Checks what the rows of beasts, their altar and their dungeon runs derive, partly with the help
// of static tables. Each helper writes the given columns into one fixed row of the player and
// returns its cell. Columns from earlier calls stay, so a test moves a beast from state to state
// by naming just what changes, and must reset whatever would get in the way.
class BeastRows : public DatabaseWorld {
 protected:
  std::shared_ptr<BeastDatabaseCell> Beast(const std::string& columns) {
    Set("beast", "{'uid':ME,'i_beast':1,'is_unlock':1," + columns + "}");
    return DBRefer::BeastDatabase().FindCell(PlayerUid, 1);
  }
  std::shared_ptr<BeastAltarDatabaseCell> Altar(const std::string& columns) {
    Set("beast_altar", "{'uid':ME," + columns + "}");
    return DBRefer::BeastAltarDatabase().FindCell(PlayerUid);
  }
  std::shared_ptr<BeastDungeonDatabaseCell> DungeonRun(const std::string& columns) {
    Set("beast_dungeon", "{'uid':ME,'is_secret':1," + columns + "}");
    return DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(1);
  }
};

TEST_F(BeastRows, AreSortedByWhatTheyDo) {
  const std::vector order{BeastStateEnum::Beast_In_Ready, BeastStateEnum::Beast_In_March};
  // The states are combined as flags, 5 = 4 + 1.
  EXPECT_EQ(Beast("'is_defend':1")->GetAllStateRet(), 5);  // on the wall, and without stamina
  // The states in the list come out in its order, ready as 2 and marching as 3. Healing is not in
  // the list and gets 1, below both.
  EXPECT_EQ(Beast("'is_defend':0,'stamina':3")->GetStateOrderValue(order), 2);
  EXPECT_EQ(Beast("'march_id':4")->GetStateOrderValue(order), 3);
  EXPECT_EQ(Beast("'march_id':0,'is_healing':1")->GetStateOrderValue(order), 1);
}

TEST_F(BeastRows, OneOfTwoMayGuardTheWall) {
  const BeastDatabase& beasts = DBRefer::BeastDatabase();
  Beast("'stamina':1");
  // Beast 2 is still locked, which leaves one usable beast. Beast 3 belongs to user 7, so neither
  // its stamina nor its place on the wall counts for the player.
  Set("beast", "{'uid':ME,'i_beast':2},{'uid':7,'i_beast':3,'is_unlock':1,'stamina':1,'is_defend':1}");
  EXPECT_FALSE(beasts.CanGarrison());
  EXPECT_TRUE(beasts.CanAnyUnlock());
  Set("beast", "{'uid':ME,'i_beast':2,'is_unlock':1}");
  EXPECT_TRUE(beasts.CanGarrison());
  for (const char* obstacle : {"'is_defend':1", "'is_healing':1", "'march_id':4", "'stamina':0"}) {
    // The obstacle repeats a column that was just reset, and the last mention wins. Beast 2 has no
    // stamina and cannot step in, so each obstacle alone is enough to refuse.
    Beast(std::string("'stamina':1,'is_defend':0,'is_healing':0,'march_id':0,") + obstacle);
    EXPECT_FALSE(beasts.CanGarrison()) << obstacle;
  }
}

TEST_F(BeastRows, RankUpWithAllSlotsFilledAndTheLevelReached) {
  // Rank 1 names the equipment for its three slots, while the level needed to reach rank 2 stands
  // in the row of rank 2.
  Table("beast_rank",
        "{'InternalId':1,'Id':'a','BeastType':1,'Rank':1,'Equipment_1':301,'Equipment_2':302,'Equipment_3':"
        "303},"
        "{'InternalId':2,'Id':'b','BeastType':1,'Rank':2,'LevelReq':5}");
  Table("beast_equipment", "{'InternalId':302,'Id':'claw','ItemId':40,'ComposeReq':{'41':2}}");
  Table("function_open", "{'InternalId':1,'Id':'beast_equip','Type':1,'Param':'0'}");
  Altar("'beast_level':5");
  // Slot 2 is empty and "x" is no slot number, so the 5 is dropped.
  const auto beast = Beast("'rank':1,'equipment':{'1':301,'x':5,'3':303}");
  EXPECT_THAT(beast->GetAllEquipment(), ElementsAre(301, 303));
  EXPECT_FALSE(beast->CanUpgradeRank() || beast->CanAnyForge());
  // Two of item 41 are just what 302, the piece for the empty slot, takes to compose.
  Set("package", "{'uid':ME,'i_item':41,'quantity':2}");
  EXPECT_TRUE(DBRefer::BeastDatabase().CanAnyEquip());

  Beast("'equipment':{'1':301,'2':302,'3':303}");
  // The material is still there, but no slot is left to forge for.
  EXPECT_FALSE(beast->CanAnyForge());
  EXPECT_TRUE(beast->CanUpgradeRank());
  Altar("'beast_level':4");
  EXPECT_FALSE(beast->CanUpgradeRank());
  Altar("'beast_level':99");
  // There is no row for rank 3, so even level 99 does not help.
  EXPECT_FALSE(Beast("'rank':2")->CanUpgradeRank()) << "the last rank";
}

TEST_F(BeastRows, TheNextStarCostsGeneFragments) {
  // The price of a star stands in the row of the star to be reached: 30 fragments for star 2, so
  // 29 are too few. Star 2 has no successor and cannot be upgraded.
  Table("beast_star",
        "{'InternalId':1,'Id':'a','BeastType':1,'Star':1},{'InternalId':2,'Id':'b','BeastType':1,'Star':2,'"
        "StarExp':{'9':30}}");
  Altar("'gene_fragment':29");
  EXPECT_FALSE(Beast("'star':1")->CanUpgradeStar());
  Altar("'gene_fragment':30");
  EXPECT_TRUE(DBRefer::BeastDatabase().CanAnyUpgradeStar());
  EXPECT_FALSE(Beast("'star':2")->CanUpgradeStar());
}

TEST_F(BeastRows, ALevelPastTheTableGivesWhatTheLastOneGives) {
  Table("beast_level",
        "{'InternalId':1,'Id':'1','Benefits':[{'benefit_id':4,'benefit_value':1}]},"
        "{'InternalId':2,'Id':'2','Benefits':[{'benefit_id':4,'benefit_value':2},{'benefit_id':4,'benefit_"
        "value':3}]}");
  // Level 0 is before the first row and gives nothing.
  EXPECT_THAT(Entries(Altar("'beast_level':0")->Benefits()), IsEmpty());
  EXPECT_EQ(Altar("'beast_level':1")->GetValueByExclude(4, {}), 1);
  const auto altar = Altar("'beast_level':9,'squad':{'1':101,'2':102}");
  // Level 9 falls back to level 2, which names benefit 4 twice; the later value, 3, replaces the 2
  // and is not added to it.
  EXPECT_THAT(Entries(altar->Benefits()), ElementsAre(Pair(4, 3)));
  EXPECT_EQ(altar->GetValueByExclude(4, {}), 3);
  // The altar's benefits count under the source "level", so excluding that leaves 0.
  EXPECT_EQ(altar->GetValueByExclude(4, {"level"}), 0);
  // The answer is the slot that holds the beast, and 0 stands for none, also when the squad comes
  // as an array.
  EXPECT_EQ(altar->GetBeastInStudySquad(102), 2);
  EXPECT_EQ(Altar("'squad':[]")->GetBeastInStudySquad(102), 0);
}

TEST_F(BeastRows, TheSquadOfADungeonRun) {
  Table("benefits", "{'InternalId':4,'Id':'prop_dungeon_equipment_attack_percent'}");
  const auto run = DungeonRun(
      "'squad':{'3':7,'1':0,'2':12,'4':7},'attack':[{'i_beast':7,'skill':[1,2]}],"
      "'benefit':{'4':{'equipment':0.15,'level':0.05}}");
  // Slots are searched by number, not in the order of the row: slot 1 holds 0 and is empty, so
  // slot 2 with beast 12 is the first valid one.
  EXPECT_EQ(run->GetFirstValidBeast(), 12);
  // Beast 7 stands in slots 3 and 4, and the later slot remains in the map.
  EXPECT_EQ(run->GetBeast2SlotMap().Get(7), 4);
  EXPECT_THAT(run->Attackers().at(0).skill, ElementsAre(1, 2));
  // Only the part from equipment counts, without the 0.05 from the level. The matching defense
  // benefit has no entry and gives 0.
  EXPECT_EQ(run->GetEquipmentAttackPercet(), 0.15);
  EXPECT_EQ(run->GetEquipmentDefensePercent(), 0);
}

TEST_F(BeastRows, ExplorationSkillsAreListedOldestFirst) {
  const auto run = DungeonRun(
      "'beast_dungeon_skill':{'7':{'21':{'charge':2,'timestamp':9}},'8':null,'9':{'22':{'timestamp':3}}}");
  // Skill 22 has timestamp 3 and goes before 21 with 9, although it comes later in the row. The
  // null entry for 8 is skipped.
  EXPECT_THAT(Each(run->ExploreSkillInfos(), &ExploreSkillInfo::skill_id), ElementsAre(22, 21));
  EXPECT_EQ(run->GetSkillCharge(7, 21), 2);
  // Skill 22 is listed under 9, not 7, so asking for it there gives no charge, just like asking
  // below the null entry.
  EXPECT_EQ(run->GetSkillCharge(8, 21) + run->GetSkillCharge(7, 22), 0);
}

TEST_F(BeastRows, MonstersOfARoomOutliveTheirColumn) {
  Set("dungeon", "{'uid':ME,'monster':{'4':[{'i_monster':1},{'i_monster':2}]}}");
  const auto dungeon = DBRefer::DungeonDatabase().GetMyDungeon(0);
  const auto monsters = dungeon->GetMonsterOverrideData(4);
  EXPECT_EQ(dungeon->GetMonsterOverrideData(5), nullptr);
  // Clears the column while the test still holds the monsters of room 4. A new request finds
  // nothing, but the data handed out before must stay valid and unchanged.
  Set("dungeon", "{'uid':ME,'monster':null}");
  EXPECT_EQ(dungeon->GetMonsterOverrideData(4), nullptr);
  EXPECT_THAT(Each(*monsters, &DungeonActorData::i_monster), ElementsAre(1, 2));
}

}  // namespace
