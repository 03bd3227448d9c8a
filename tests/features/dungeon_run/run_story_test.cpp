// Runs through the dungeon, from the gate in the city back to it.
#include "data/config/beast.h"
#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "data/config/items.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "engine/camera/camera.h"
#include "features/dungeon_run/dungeon_steps.h"
#include "features/guidance/follow_the_hand.h"
#include "game/base/feature_name_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/cut_scene_manager.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/story.h"

using namespace std::chrono_literals;
using engine::Vector3;

namespace {

/// Rooms 0 to 3 lie side by side: the entrance, wolves, a chest and the way down.
constexpr const char* Row = R"({"width": 4, "height": 1, "main_path": [0, 1, 2, 3], "branch_path": [],
    "treasure_path": [], "hidden_path": []})";

// Plays dungeon runs by taps, from the gate in the city to the summary and back. A test opens the
// gate, assigns beasts and enters; FindFloor then steps out, replaces the stored floor with a
// small known one and goes on with the run, so that the squad meets it. Fight and GoDown name
// rooms by number and therefore rely on that floor. Tests that need a state which taps do not
// bring quickly write it into the player's rows or skip time.
class RunStory : public Story, protected DungeonSteps {
 protected:
  // Story is the first base and so is built first; the steps can take its player here.
  RunStory() : DungeonSteps(player) {}

  // Both slots belong to the window of the gate, so call it after OpenGate and before the tap that
  // enters.
  void AssignBeasts() {
    AssignBeastTo("p_item_slot1");
    AssignBeastTo("p_item_slot2");
  }

  /// The floor that the squad finds when it goes on with its run.
  void MakeFloor() {
    const auto wolves = ConfigRefer::DungeonMonsterGroupConfig().s2i("pack_of_wolves");
    const auto potion = ConfigRefer::DungeonItemConfig().s2i("item_dungeon_hp_potion");
    const auto claws = ConfigRefer::DungeonItemConfig().s2i("dungeon_claws_iron");
    Json contents = Json::Parse(R"({"boss_list": {}, "event_list": {}, "gear_list": {}, "gear_state": [],
                                    "bomb_list": [], "explored_list": []})");
    // Keys are room numbers as text. Room 1 is a fight room for as long as it has an entry here.
    contents.Set("monster_list", Json::Object({{"1", wolves}}));
    // Maps item ids to amounts. The tests count on them: one potion of two is used, the claws are
    // worn, and the two genes are what the player has more of at the end.
    const Json chest = Json::Object({{std::to_string(potion), 2},
                                     {std::to_string(claws), 1},
                                     {std::to_string(BeastSamples::Item("item_beast_genes_20")), 2}});
    contents.Set("treasure_list", Json::Object({{"2", chest}}));
    // The 0 in is_secret picks the row of the ordinary dungeon; the secret one is not touched.
    // Only the maze and its contents are written, so the chapter reached stays as it was.
    player.Put(
        "dungeon",
        Json::Object({{"uid", Uid()}, {"is_secret", 0}, {"maze", Json::Parse(Row)}, {"maze_ext", contents}}));
  }

  /// Steps out, and finds that floor when it goes on.
  void FindFloor() {
    // The squad leaves the scene before the row changes, since the floor is built from the row on
    // entering.
    player.Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();
    MakeFloor();
    OpenGate("city_dungedon_explore");
    player.Sees("p_text_enter", "id_uppercase_continue_explore").Tap("p_btn_enter").Arrive();
    // Arriving is not enough: a cut scene may still play, and the steps after this one need a
    // squad that can walk.
    player.Until(
        "the squad is free", [&] { return !Mediator().cutSceneManager().IsPlaying(); }, 20s);
  }

  /// From the city on, with a new run.
  void BeginFirstFight() {
    // Returns while the fight is still going on, unlike Fight(), so that a test can step in
    // halfway.
    OpenGate("city_dungedon_explore");
    AssignBeasts();
    player.Tap("p_btn_enter").Arrive();
    FindFloor();
    GoToRoom(1);
    player.Until("the fight has begun", [&] { return IsFighting(); });
  }

  void Fight() {
    GoToRoom(1);
    // Before the fight starts IsFighting() is false as well, so without this wait the next one
    // would be over at once.
    player.Until("the fight has begun", [&] { return IsFighting(); });
    player.Until(
        "the fight is over", [&] { return !IsFighting(); }, 60s);
  }

  // Leaves the waiting to the caller, because the outcome differs: the first descent leads to the
  // next floor, the one from the last floor to the summary.
  void GoDown() {
    GoToRoom(3);
    TapInMaze(Scene().Grid()->GetRoomPosition(3));
    player.Tap("[id_uppercase_confirm]");
  }
};

TEST_F(RunStory, TheSquadGoesDownFightsAndComesHomeWithItsFinds) {
  const int32_t genes = BeastSamples::Item("item_beast_genes_20");
  // The player may own genes already, so the end is compared with this count and not with zero.
  const int64_t before = Beasts::OwnedCount(genes);
  OpenGate("city_dungedon_explore");
  AssignBeasts();
  player.Tap("p_btn_enter").Arrive();
  FindFloor();
  player.Tap("p_mini_map_rt").Drag("BeastDungeonMinimapUIMeidator/p_renderImage", {-150, 0}).Wait(1s);
  player.Sees("BeastDungeonMinimapUIMeidator").CloseWindows();  // he has only looked around
  // Dragging the map must not have sent the squad anywhere: it still stands at the entrance.
  EXPECT_EQ(RoomOfSquad(), 0);
  Fight();
  EXPECT_TRUE(engine::FindActive("sfx_battle_victory"));
  GoToRoom(2);
  const auto chest = Scene().Grid()->GetRoom(2)->GetElement<DungeonElementTreasure>();
  player.Hurry("BeastDungeon:OpenChest");
  TapInMaze(Scene().Grid()->GetCellCenter(chest->location));
  // Until Calm() the order for the chest is under way. The backpack opened meanwhile is empty, and
  // fills without being opened again.
  player.Wait(2s).Tap("p_btn_inventory").SeesNo("p_item_avatar").Calm().Sees("p_item_avatar#2");
  // The finds of the chest do not cover the backpack; their window comes once it is closed.
  player.SeesNo("BeastDungeonOpenChestUIMediator").Close("BeastDungeonBackpackUIMediator");
  player.Sees("BeastDungeonOpenChestUIMediator").CloseWindows();

  // The answer to the potion leaves what is chosen by then.
  player.Tap("p_btn_inventory").Tap("p_item_avatar#1").Hurry("BeastDungeon:UseItem").Tap("p_btn_use");
  player.Tap("p_item_avatar#2").Sees("p_btn_equip").Calm();
  // One potion is left and keeps its entry, while the claws leave the list as they are put on, so
  // there is no second entry any more.
  player.Tap("p_btn_equip").SeesNo("p_item_avatar#2").CloseWindows();
  player.Tap("p_btn_equipment_1").Sees("p_tag_equipped").CloseWindows();

  GoDown();
  player.Arrive().Sees("p_text_chapter", "*2/2");
  FindFloor();
  Fight();
  // Written just before the last descent, so that the summary starts from a known 9 and shows 10
  // after the run.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"dungeon_secret_energy", 9}}));
  GoDown();
  player.Sees("_textResult", "id_uppercase_victory").SeesNo("p_comp_btn_close_full_screen");
  player.Sees("_textEnergy", "*9 → 10").Tap("p_btn_next");  // there is room for no more
  player.Hold("BeastDungeonSummaryUIMediator/p_item_avatar", 1s).Sees("[Genes: 20]").Close("TipsMediator");
  // Confirming with nothing chosen brings a question instead of the way home. The test goes back,
  // chooses and confirms again.
  player.Tap("p_btn_confirm").Sees("MessageBoxTwoMediator/p_text_content", "*can still choose 1.*");
  player.Tap("[dungeon_leave_choose_again_button]");
  player.Tap("BeastDungeonSummaryUIMediator/p_item_avatar").Tap("p_btn_confirm").Arrive();
  // One choice takes the whole stack of 2 from the first floor's chest; the chest on the second
  // floor is not tapped.
  EXPECT_EQ(Beasts::OwnedCount(genes), before + 2);

  // A week later the ranking has closed, and its reward waits behind the bubble.
  player.CloseWindows().Skip(7 * 24h).Wait(2s).CloseWindows().Tap("p_bubble");
  player.Tap("BeastDungeonRankRewardUIMediator/p_btn_claim").CloseWindows();
  OpenGate("city_dungedon_explore");
  player.Tap("p_btn_reset").Sees("p_btn_enter").Sees("p_level_and_ratio_info");
}

TEST_F(RunStory, ASweepAndTheSecretWardBringFindsToo) {
  Open<BeastDungeonRankUIMediator>({});
  player.Sees("[id_no_rankings_yet_tip]").CloseWindows().Hurry("BeastDungeon:GetInfo");
  OpenGate("city_dungedon_explore");
  // The gate's information is still on its way when the player turns to the mail, so the entry
  // window must not open over it.
  player.Tap("HudLowerRightMediator/p_btn_mail").Calm().SeesNo("BeastDungeonEntryUIMediator");
  player.Hurry("BeastDungeon:GetInfo");
  // Three touches follow each other while the answer is out, and the last one counts: the entry
  // opens and the store does not.
  OpenGate("city_dungedon_store");
  OpenGate("city_dungedon_explore");
  player.Calm().Sees("BeastDungeonEntryUIMediator").SeesNo("CommonStoreMediator");
  OpenGate("city_dungedon_explore");
  player.Tap("p_btn_sweep").Tap("BeastDungeonSweepUIMediator/p_btn_sweep").CloseWindows();
  player.SeesNo("p_glow_2");  // the gate glows while nobody is down there
  EXPECT_TRUE(ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BEAST_MINE))
      << "it opened with a deeper run";
  OpenGate("city_dungedon_hide_challenge");
  AssignBeasts();
  player.Tap("p_btn_enter").Arrive();
  // Remembered before the sweep ends, to show that its end leaves the floor of the secret run
  // alone.
  const std::vector<int32_t> way = Scene().Grid()->DungeonData().maze.main_path;
  player.Skip(30min);  // the sweep ends
  EXPECT_EQ(Scene().Grid()->DungeonData().maze.main_path, way);
  player.Tap("p_btn_settings").Tap("p_btn_sweep").Sees("[dungeon_sweep_secret_tip]").CloseWindows();
  player.Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();
  OpenGate("city_dungedon_hide_challenge");
  player.Sees("p_value_enter", "0").Tap("p_btn_enter").Arrive();  // this run is paid for
  // Giving up ends the secret run, whereas stepping out above only paused it.
  player.Tap("p_btn_settings").Tap("p_btn_exit").Tap("p_btn_confirm_red");
  player.Tap("p_btn_confirm").Arrive();

  OpenGate("city_dungedon_explore");
  player.Sees("p_value_current_points", "0");  // a sweep has no part in the week's ranking
  player.Tap("p_btn_sweep").Sees("p_value_coin", "100").Tap("p_btn_sweep_complete").Tap("p_btn_next");
  // Here the question is answered by leaving, where the first story went back to choose again.
  player.Tap("p_item_avatar#1").Tap("p_btn_confirm").Tap("[dungeon_leave_confirm_button]");
  player.SeesNo("BeastDungeonSummaryUIMediator");
}

TEST_F(RunStory, TheFirstRunExplainsItselfAndItsFightWaits) {
  // Only these three lessons count as learnt, so those of the dungeon are still to come.
  const Json lessonsOfTheCity =
      Json::Parse(R"({"dugout": 1, "resistance_donation": 1, "goto_dungeon_store": 1})");
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"feature_tutorial", lessonsOfTheCity}}));
  OpenGate("city_dungedon_explore");
  AssignBeasts();
  player.Tap("p_btn_enter").Arrive().Sees("TalkDialogUIMediator");
  EXPECT_FALSE(Mediator().cutSceneManager().IsPlaying()) << "it lies above the words, which take no taps";
  player.Tap("TalkDialogUIMediator/p_btn_response");
  // Taps on until the talk is gone, whatever the number of its lines.
  while (player.Count("TalkDialogUIMediator") > 0) {
    player.Tap("TalkDialogUIMediator/p_btn_response");
  }
  FindFloor();
  GoToRoom(1);
  FollowTheHand(player);
  EXPECT_TRUE(ModuleRefer::NewbieModule().CheckFinished(NewbieModule::SequenceDungeonSkill));
  // The lesson has held the fight up; if it were not released, this would run into its 60 seconds.
  player.Until(
      "the fight goes on to its end", [&] { return !IsFighting(); }, 60s);
}

TEST_F(RunStory, ARunThatEndsInAFightEndsTheFightToo) {
  BeginFirstFight();
  player.Tap("p_btn_settings").Tap("p_btn_exit").Tap("p_btn_confirm_red");
  // The wait is as long as a fight may take elsewhere in these stories, so one that went on unseen
  // would have time to end and report.
  player.Sees("BeastDungeonSummaryUIMediator").Wait(60s).SeesNo("MessageBoxOneMediator");
  EXPECT_EQ(ModuleRefer::BeastDungeonModule().GetCoins(0), 0) << "nobody has won";
  player.Tap("p_btn_next").Tap("p_btn_confirm").Arrive();
}

TEST_F(RunStory, AWonFightNeedsNotBeWonAgainAfterARestart) {
  BeginFirstFight();
  // The reports of the battle get lost, so the server still has the wolves when the game restarts.
  server.Faults(R"([{"kind": "lose", "match": "BeastDungeon:Battle"}])");
  player.Frames().SetImpatient(true);
  player.Until(
      "the fight is won", [] { return DungeonBattleController::Instance().Status() == BattleStatus::PreEnd; },
      60s);
  Utils::RestartGame();
  // Lifted before the game is back, so that the repeated report gets through.
  server.Faults("[]");
  player.Frames().SetImpatient(false);
  ASSERT_TRUE(LeavesAndArrives());
  // Reads the server's own row and not the client's copy; the key is the player and is_secret 0.
  const auto wolves = [this] { return server.Rows("dungeon", {Uid(), 0})[0]["maze_ext"]["monster_list"]; };
  player.Until("the server knows", [&] { return wolves().IsEmpty(); }).CloseWindows();
  OpenGate("city_dungedon_explore");
  player.Tap("p_btn_enter").Arrive().Wait(1s);
  EXPECT_FALSE(Scene().Grid()->GetRoom(1)->IsFightRoom());
}

TEST_F(RunStory, ALostFightEndsTheRun) {
  OpenGate("city_dungedon_explore");
  player.Tap("p_btn_last");
  AssignBeasts();
  player.Sees("p_value_current_level", "* 1")
      .Sees("p_text_current_ratio", "* 1")
      .Tap("p_btn_enter")
      .Arrive();  // at the depth that was chosen
  // With 1 hp left the squad loses to the wolves. It is set after entering, when the run exists.
  player.Put("beast_dungeon", Json::Object({{"uid", Uid()}, {"is_secret", 0}, {"hp", 1}}));
  FindFloor();
  GoToRoom(1);
  player.Until(
      "the run is over", [] { return UIManager::Instance().IsOpened("BeastDungeonSummaryUIMediator"); }, 60s);
  player.Sees("_textResult", "id_uppercase_defeat").Tap("p_btn_next").Tap("p_btn_confirm").Arrive();
  OpenGate("city_dungedon_explore");
  player.Sees("p_btn_reset").CloseWindows();
  // The finished run has not been reset by hand, so the way into the scene has to do it.
  player.GoTo("BeastDungeonScene");  // resets it first
}

}  // namespace
