// Players' first weeks by taps, from the intro on. What only time would bring is put into the city.
#include "data/db/city.h"
#include "data/db/dungeon.h"
#include "data/tile_type.h"
#include "features/dungeon_run/dungeon_steps.h"
#include "features/guidance/follow_the_hand.h"
#include "features/guidance/new_player.h"
#include "game/driver/replicas.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

using namespace std::chrono_literals;

// Plays a player's weeks through taps and then compares the client with the server, where an empty
// string from DifferencesToServer means that they agree. The template puts the shared helpers on
// top of whichever story a week starts from. Progress that taps can't bring is copied from
// Merlin's rows, and TakeLessons then clears away the guidance this sets off, so that the next tap
// reaches the game. Restarts check the same agreement again once the client has loaded its data
// anew.
template <class Start>
class WeekOf : public Start {
 protected:
  using Start::player;
  using Start::server;
  static constexpr int64_t Merlin = 101;

  static int64_t Uid() { return ModuleRefer::PlayerModule().Uid(); }

  /// His city becomes as large as Merlin's, with his stores and his troops.
  void WeeksPass() {
    for (const char* table : {"city_tile", "city_ext", "user_info_ext"}) {
      const Json rows = server.Rows(table, {Merlin});
      for (const Json& row : rows.Items()) {
        const bool isBuilding = std::string_view(table) == "city_tile";
        // A building's row is taken whole. For the other tables the object starts empty, so none
        // of Merlin's further columns slip into what is put.
        Json own = isBuilding ? row : Json::Object();
        if (std::string_view(table) == "city_ext") {
          for (const char* column :
               {"basic_resource", "composite_resource", "special_resource", "city_troop"}) {
            own.Set(column, row[column]);
          }
        }
        // Comes after the copying, since a building's row still carries Merlin's uid and would
        // otherwise be put back as his.
        own.Set("uid", Uid());
        player.Put(table, own);
      }
    }
    // Only the level is taken from Merlin's city: its row also says where the city stands on the
    // map.
    player.Put("city", Json::Object({{"uid", Uid()}, {"level", server.Rows("city", {Merlin})[0]["level"]}}));
  }

  /// Lessons come whenever something new has opened.
  Driver& TakeLessons() {
    // A lesson needs a moment to begin. Asked at once, IsRunning could still say no, and the
    // lesson would cover the next tap. The wait within the loop does the same for a lesson that
    // follows another.
    player.Wait(3s);
    while (ModuleRefer::NewbieModule().IsRunning()) {
      FollowTheHand(player);
      player.Wait(3s);
    }
    return player.CloseWindows();
  }

  Coordinate NearestMonster() const {
    const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
    const Json tiles = server.Rows("kingdom_map", {1});
    Coordinate nearest;
    int64_t least = INT64_MAX;
    for (const Json& tile : tiles.Items()) {
      const int64_t x = tile["map_x"].AsInt() - home.X;
      const int64_t y = tile["map_y"].AsInt() - home.Y;
      // Squares are enough for comparing: a lair 3 and 4 tiles away gives 25 and beats one 6 tiles
      // straight ahead with 36. Of equally near ones the first stays, and without any monster the
      // result is a default Coordinate.
      if (tile["resource_type"].AsInt() == static_cast<int>(TileType::Monster) && x * x + y * y < least) {
        least = x * x + y * y;
        nearest = {1, tile["map_x"].AsInt(), tile["map_y"].AsInt()};
      }
    }
    return nearest;
  }

  void PassTheTutorial() {
    player.Tap("p_btn_skip");
    FollowTheHand(player);
    player.Arrive();
    // The number of replies isn't fixed here; the quest window's appearance ends the talk.
    while (player.Count("ChapterQuestUIMediator") == 0) {
      player.Tap("p_btn_response");
    }
    FollowTheHand(player);
    player.Wait(3s).CloseWindows();
  }
};

using FirstWeek = WeekOf<NewPlayerStory>;

TEST_F(FirstWeek, FromTheIntroToTheFirstHeroAndARestart) {
  PassTheTutorial();
  WeeksPass();
  TakeLessons().TapBuilding("barracks").Tap("city_building_upgrade").Tap("p_btn_build");
  TakeLessons()
      .TapBuilding("stables")
      .Tap("city_building_training")
      .Tap("p_btn_train")
      .SeesNo("TrainingUIMediator");
  TakeLessons()
      .TapBuilding("university")
      .Tap("city_building_research")
      .Tap("p_suggestion_1")
      .Tap("p_btn_research");
  TakeLessons().Tap("citybuilding_hero_altar").Tap("city_building_hero_summon").Tap("p_comp_free");
  player.Sees("p_btn_continue").Tap("p_btn_continue");
  EXPECT_EQ(DifferencesToServer(Uid()), "");

  Utils::RestartGame();
  // Uid is 0 once the old session's data is gone. Without this wait, Arrive could be content with
  // the game that is about to close.
  player.Until("the game starts again", [] { return Uid() == 0; }).Arrive();
  EXPECT_EQ(DifferencesToServer(Uid()), "");
}

using SecondWeek = WeekOf<YoungStory>;

TEST_F(SecondWeek, ABeastAnAllianceAHuntWithItsReplayAndARally) {
  TakeLessons().TapBuilding("dinosaur_center").Tap("city_building_beast_info").Tap("p_btn_level_up");
  player.Tap("p_btn_max").Tap("p_btn_use");
  TakeLessons()
      .Tap("p_btn_alliance")
      .CloseWindows()
      .Tap("p_btn_alliance")
      .Tap("[Open Road]")
      .Tap("p_btn_join");

  TakeLessons().Tap("p_btn_kingdom").Arrive();
  const Coordinate lair = NearestMonster();
  // The skipped hour lets the march fight, so that its report is there when the mail is opened.
  TakeLessons()
      .TapTile(lair.X, lair.Y)
      .Tap("p_btn_attack")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_march_1")
      .Skip(1h);
  TakeLessons().Open("MailMainUIMediator").Tap("[Reports]").Tap("p_btn_slot#1").Tap("p_btn_replay");
  player.Until(
      "the battle ends", [&] { return player.Count("BattleEndMediator") > 0; }, 120s);
  player.Tap("p_btn_leave").Sees("MailDetailUIMediator").Arrive();
  const Json morgana = server.Rows("city", {104})[0];
  TakeLessons().TapTile(morgana["map_x"].AsInt(), morgana["map_y"].AsInt()).Tap("kingdom_castle_rally");
  player.Tap("p_btn_set").Tap("p_btn_equalize_1").Tap("p_btn_march_1").Skip(1h);

  TakeLessons().Tap("p_btn_city").Arrive();
  EXPECT_EQ(DifferencesToServer(Uid()), "");
}

/// On a server that remembers him.
class ThirdWeek : private TemporaryFolder, public Story, protected DungeonSteps {
 protected:
  // The order of the bases matters: the folder exists before Story puts the world's file into it
  // and is removed after Story has ended, and DungeonSteps gets a player that is already built.
  ThirdWeek() : Story("seasoned", path + "/world.sqlite"), DungeonSteps(player) {}

  static int64_t Uid() { return ModuleRefer::PlayerModule().Uid(); }

  void RestartWithTheServer() {
    server.Stop();
    server.Start();
    Utils::RestartGame();
    player.Until("the game starts again", [] { return Uid() == 0; }).Arrive().CloseWindows();
  }

  /// Whoever stands in the way on the way down is fought.
  void GoThroughTheFloor() {
    const Json path = server.Rows("dungeon", {Uid(), 0})[0]["maze"]["main_path"];
    for (const Json& room : path.Items()) {
      // One order to go may not be enough, as a fight can stop the squad on its way. It is sent
      // again until it stands in the room.
      while (RoomOfSquad() != room.AsInt()) {
        GoToRoom(room.AsInt());
        player.Until(
            "no fight is under way", [] { return !IsFighting(); }, 60s);
      }
    }
    TapInMaze(Scene().Grid()->GetRoomPosition(RoomOfSquad()));
    player.Tap("[id_uppercase_confirm]").Arrive().Sees("p_text_chapter", "*2/2");
  }
};

TEST_F(ThirdWeek, APurchaseAFloorOfTheDungeonAndAnExpeditionWithARestartOfAllInBetween) {
  player.Tap("p_btn_package").Tap("p_btn_buy_money").Sees("IAPPackageBuySuccessUIMediator").CloseWindows();
  RestartWithTheServer();
  EXPECT_EQ(DifferencesToServer(Uid()), "");

  OpenGate("city_dungedon_explore");
  AssignBeasts();
  player.Tap("p_btn_enter").Arrive();
  GoThroughTheFloor();
  RestartWithTheServer();

  player.Tap("city_expedition").Arrive().TapAt({320, 250}).Tap("p_btn_attack").Tap("p_btn_march");
  player.Tap("p_btn_end").Tap("CityPveFirstWinUIMediator/p_btn_confirm").Tap("p_comp_btn_close_full_screen");
  player.Arrive().Wait(2s);
  EXPECT_EQ(DifferencesToServer(Uid()), "");
}

}  // namespace
