// What a squad does in a maze: chests, switches, blasts and the skills of its beasts.
#include "server/db/beast_dungeon.h"
#include "server/db/dungeon.h"
#include "server/db/dungeon_package.h"
#include "server/features/dungeon/maze.h"
#include "server/op/beast_dungeon.h"
#include "server/table/beast.h"
#include "server/table/dungeon_monster_group.h"
#include "server/table/dungeon_skill.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// A squad of two beasts explores a small fixed maze, and each test tries one kind of action in it.
// The fixture enters a dungeon normally and then overwrites the generated maze, so that rooms,
// monsters and chests are known. Operations change the stored floor and run, which the tests read
// back or edit directly to set up a situation. Reaching a room depends on the paths, on opened
// switches and on walls blown up before.
constexpr int64_t Normal = 0;
// Rooms are numbered row by row, four to a row: 4 lies below the entrance 0, 5 to the right of 4,
// and 8 below 4.
constexpr int64_t Wolves = 1, Switch = 4, Hidden = 5, Chest = 2, Treasure = 8;
// Four rooms of 8 cells and one closing wall make 33. A cell is numbered as row * 33 + column, so
// Wall is 12 * 33 + 8 = 404.
constexpr int64_t CellsInRow = 33;
/// In the middle of the wall between the switch's room and the hidden one.
constexpr int64_t Wall = 12 * CellsInRow + 8;

class ExplorationTest : public SeasonedServerTest {
 protected:
  const int64_t rex = IdOf<table::Beast>("beast_tyrannosaurus");  // strikes, and rests
  const int64_t trike = IdOf<table::Beast>("beast_triceratops");  // rams walls
  const int64_t genes = GoodsId("item_beast_genes_20");

  ExplorationTest() {
    With([](Call& call) { RunLoginHooks(call); });
    // The squad is put together before it enters. The maze can be replaced only afterwards,
    // because entering creates the row that is edited here.
    Do(op::BeastDungeonAssignBeast{.i_beast = rex, .slot = 1});
    Do(op::BeastDungeonAssignBeast{.i_beast = trike, .slot = 2});
    Do(op::BeastDungeonEnter{.diffcult = 1});
    With([&](Call& call) {
      auto& run = call.Edit<db::Dungeon>(uid, Normal);
      run.maze = {.width = 4,
                  .height = 4,
                  .main_path = {0, Wolves, Chest, 6},
                  .branch_path = {{0, Switch}},
                  .treasure_path = {{Switch, Treasure}},
                  .hidden_path = {Hidden}};
      // Clears the contents of the generated maze, whose monsters and chests would otherwise
      // remain in rooms of the new one.
      run.maze_ext = {};
      run.maze_ext.monster_list[Wolves] = IdOf<table::DungeonMonsterGroup>("pack_of_wolves");
      run.maze_ext.gear_list[Switch] = Treasure;
      for (const int64_t room : {Wolves, Chest, Treasure, Hidden})
        run.maze_ext.treasure_list[room] = {{genes, 2}};
    });
  }

  db::Dungeon Floor() { return Own<db::Dungeon>(Normal); }
  int64_t CarriedGenes() {
    return Ask([&](Call& call) {
      int64_t count = 0;
      for (const auto* stack : call.All<db::DungeonPackage>())
        count += stack->i_item == genes ? stack->quantity : 0;
      return count;
    });
  }
  op::BeastDungeonPlayBeastSkill Skill(int64_t beast, const char* skill, int64_t room = 0) {
    return {.i_beast = beast, .i_skill = IdOf<table::DungeonSkill>(skill), .room = room};
  }
  void WinFight() {
    // The result of the fight is passed in as a client would report it. Sending the current health
    // means that the squad wins unhurt.
    Do(op::BeastDungeonBattle{.room = Wolves,
                              .param = {.is_win = 1, .hp = Own<db::BeastDungeon>(Normal).hp}});
  }
};

TEST_F(ExplorationTest, AChestIsOpenedOnceAndNotUnderTheEyesOfMonsters) {
  EXPECT_TRUE(IsRefused(op::BeastDungeonOpenChest{.room = Wolves}, refusal::NotAllowed));
  // Empties the queue of messages, so that the update checked below must come from opening the
  // chest.
  Received();
  const Json payload = Do(op::BeastDungeonOpenChest{.room = Chest});
  EXPECT_EQ(payload["reward"][std::to_string(genes)].AsLong(), 2);
  EXPECT_EQ(CarriedGenes(), 2);
  EXPECT_TRUE(Received()["data"]["set"].Has("dungeon"));
  EXPECT_TRUE(IsRefused(op::BeastDungeonOpenChest{.room = Chest}, refusal::AlreadyDone));
  WinFight();
  Do(op::BeastDungeonOpenChest{.room = Wolves});
  EXPECT_EQ(CarriedGenes(), 4);
}

TEST_F(ExplorationTest, ASwitchOpensItsTreasureRoom) {
  // The treasure room stays locked until the switch linked to it in gear_list is used. A room
  // without a switch gives NotFound, and a used switch can't be used again.
  EXPECT_TRUE(IsRefused(op::BeastDungeonOpenChest{.room = Treasure}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::BeastDungeonUnlockTreasure{.room = Chest}, refusal::NotFound));
  Do(op::BeastDungeonUnlockTreasure{.room = Switch});
  EXPECT_TRUE(IsRefused(op::BeastDungeonUnlockTreasure{.room = Switch}, refusal::AlreadyDone));
  Do(op::BeastDungeonOpenChest{.room = Treasure});
}

TEST_F(ExplorationTest, ABlastNeedsASkillWhichWonFightsRefill) {
  const auto hiddenRooms = [&] {
    return Own<db::BeastDungeon>(Normal).stats.Get("dungeon_score_type_6_name");
  };
  EXPECT_TRUE(IsRefused(op::BeastDungeonUseBomb{.pos = Wall}, refusal::NotReady));
  EXPECT_TRUE(IsRefused(Skill(rex, "dungeon_ram"), refusal::NotFound));
  Do(Skill(trike, "dungeon_ram"));
  // This is the first position beyond the last cell. Its refusal doesn't use up the prepared
  // blast, since the next one still works.
  EXPECT_TRUE(IsRefused(op::BeastDungeonUseBomb{.pos = CellsInRow * CellsInRow}, refusal::BadArgument));
  EXPECT_TRUE(IsRefused(op::BeastDungeonOpenChest{.room = Hidden}, refusal::Locked));
  Do(op::BeastDungeonUseBomb{.pos = Wall});
  Do(op::BeastDungeonOpenChest{.room = Hidden});
  // The blast at the wall joins the hidden room to the explored part, which is what makes its
  // chest accessible.
  EXPECT_EQ(Floor().maze_ext.bomb_list, std::vector<int64_t>{Wall});
  EXPECT_EQ(hiddenRooms(), 1);
  EXPECT_TRUE(IsRefused(op::BeastDungeonUseBomb{.pos = Wall}, refusal::NotReady));

  for (int64_t won = 0; won < Row<table::DungeonSkill>("dungeon_ram").Charge; ++won) {
    // The skill must still be refused before each win, including the last one needed, so it takes
    // exactly Charge fights to refill.
    EXPECT_TRUE(IsRefused(Skill(trike, "dungeon_ram"), refusal::NotReady)) << won;
    With([&](Call& call) {
      // A won fight removes the wolves, so they are put back for the next round.
      call.Edit<db::Dungeon>(uid, Normal).maze_ext.monster_list[Wolves] =
          IdOf<table::DungeonMonsterGroup>("pack_of_wolves");
    });
    WinFight();
  }
  Do(Skill(trike, "dungeon_ram"));
  Do(op::BeastDungeonUseBomb{.pos = Wall});
  EXPECT_EQ(hiddenRooms(), 1);  // found but once
}

TEST_F(ExplorationTest, NobodyGoesDownPastMonstersButAroundThem) {
  EXPECT_TRUE(IsRefused(op::BeastDungeonEnterNext{}, "The way down is guarded."));
  const int64_t beforeTheWayDown = 12 * CellsInRow + 16;  // in the wall between the hidden room and it
  With([&](Call& call) {
    // The holes are written directly, without skills. They open the way 0, 4, 5, 6, which avoids
    // the wolves in room 1.
    call.Edit<db::Dungeon>(uid, Normal).maze_ext.bomb_list = {Wall, beforeTheWayDown};
  });
  Do(op::BeastDungeonEnterNext{});
  EXPECT_EQ(Floor().dungeon_floor, 2);
}

TEST_F(ExplorationTest, AnAmbushHurtsButLeavesTheLastBlowToTheSquad) {
  EXPECT_TRUE(IsRefused(Skill(rex, "dungeon_strike", Chest), refusal::NotFound));
  for (int strike = 0; strike < 4; ++strike) {
    With([&](Call& call) {
      // Called directly, as the operation would need a charged skill for each of the four strikes.
      ApplyExploration(call, call.Edit<db::Dungeon>(uid, Normal), Row<table::DungeonSkill>("dungeon_strike"),
                       Wolves);
    });
    const std::vector<DungeonActorData> wolves = Floor().monster[Wolves];
    ASSERT_FALSE(wolves.empty());
    for (const DungeonActorData& wolf : wolves) {
      EXPECT_LT(wolf.hp, wolf.max_hp);
      // However often they are struck, the wolves keep at least one point of health, so a fight is
      // still needed to clear the room.
      EXPECT_GE(wolf.hp, 1);
    }
  }
  WinFight();
  const auto stats = Own<db::BeastDungeon>(Normal).stats;
  // A win over weakened wolves is entered under type 4 and not under type 2.
  EXPECT_EQ(stats.Get("dungeon_score_type_4_name"), 3) << "worn down";
  EXPECT_EQ(stats.Get("dungeon_score_type_2_name"), 0);
}

TEST_F(ExplorationTest, ARestIsKeptForASquadThatIsHurt) {
  EXPECT_TRUE(IsRefused(Skill(trike, "dungeon_rest"), "Your squad is in full health."));
  // Health is lowered by hand. The refusal before has not cost the skill its charge, as the same
  // beast can rest right after it.
  With([&](Call& call) { call.Edit<db::BeastDungeon>(uid, Normal).hp = 1; });
  Do(Skill(trike, "dungeon_rest"));
  EXPECT_GT(Own<db::BeastDungeon>(Normal).hp, 1);
}

TEST_F(ExplorationTest, AScoutFindsOnlyRoomsThatExist) {
  With([&](Call& call) {
    auto& skills = *call.Edit<db::BeastDungeon>(uid, Normal).beast_dungeon_skill[rex];
    // The beast gets this skill for the test, with charge to spare, so that a refusal can't come
    // from a lack of it.
    skills[IdOf<table::DungeonSkill>("dungeon_scout")] = {.charge = 9};
  });
  // Room 9 would fit into the grid of 16, but no path of this maze contains it. The refused
  // attempt leaves no trace in explored_list.
  EXPECT_TRUE(IsRefused(Skill(rex, "dungeon_scout", Treasure + 1), refusal::NotFound));
  Do(Skill(rex, "dungeon_scout", Treasure));
  EXPECT_EQ(Floor().maze_ext.explored_list, std::vector<int64_t>{Treasure});
}

}  // namespace
}  // namespace server
