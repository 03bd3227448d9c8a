// One player's first weeks by taps, from the intro on. What only time would bring is put into the city.
//
// Between the chapters both the client and the server end: the next one starts on the same device, with the
// stored world.
#include "data/db/city.h"
#include "data/tile_type.h"
#include "features/dungeon_run/dungeon_steps.h"
#include "features/guidance/follow_the_hand.h"
#include "features/guidance/new_player.h"
#include "game/driver/replicas.h"
#include "game/features/player/player_module.h"

namespace {

using namespace std::chrono_literals;

/// What a chapter leaves to the next one, in the build folder.
const std::string Kept = "journey";

// The chapters run in the order they stand here and hand on two things through the folder: the
// world file, which is given to the story by its path, and the device's data, which is copied in
// at the start and out at the end. A later chapter therefore can't run before an earlier one has
// passed.
class Journey : public NewPlayerStory, protected DungeonSteps {
 protected:
  static constexpr int64_t Merlin = 101;

  // WorldFile is called while the base class is being constructed, so a first chapter has emptied
  // the folder before the story gets its path. DungeonSteps comes second because it takes the
  // player that the story owns.
  explicit Journey(bool isFirst = false)
      : NewPlayerStory(WorldFile(isFirst)), DungeonSteps(player), _isFirst(isFirst) {
    if (!_isFirst) {
      // This throws when no earlier chapter has left a device folder, and the test then fails
      // before its first tap.
      std::filesystem::copy(Kept + "/device", device.path + "/data",
                            std::filesystem::copy_options::recursive);
      // Preferences read before the copy would still be those of an empty device.
      engine::Preferences::Reload();
    }
  }

  // A later chapter skips the new player's SetUp, since its player already exists in the stored
  // world.
  void SetUp() override { _isFirst ? NewPlayerStory::SetUp() : Story::SetUp(); }

  // A failed chapter leaves at once, so the device folder of the chapter before stays as it was.
  // Otherwise the client is compared with the server before the story is torn down, and the
  // preferences are saved before the folder is copied, or the copy would miss them.
  void TearDown() override {
    if (HasFailure()) {
      return;
    }
    EXPECT_EQ(DifferencesToServer(Uid()), "");
    NewPlayerStory::TearDown();
    engine::Preferences::Save();
    // Without this, copying onto files that exist would be an error, and files deleted during this
    // chapter would come back in the next.
    std::filesystem::remove_all(Kept + "/device");
    std::filesystem::copy(device.path + "/data", Kept + "/device", std::filesystem::copy_options::recursive);
  }

  /// His city becomes as large as Merlin's, with his stores and his troops, and his beasts as strong.
  void WeeksPass() {
    // Merlin's tiles are taken over whole; with the uid replaced they become rows of the player.
    const Json buildings = server.Rows("city_tile", {Merlin});
    for (Json building : buildings.Items()) {
      building.Set("uid", Uid());
      player.Put("city_tile", building);
    }
    // Tables with fewer than four columns leave the rest of the array null, which the loop below
    // skips: "city" names one column and leaves three null.
    constexpr std::pair<const char*, std::array<const char*, 4>> grown[] = {
        {"city_ext", {"basic_resource", "composite_resource", "special_resource", "city_troop"}},
        {"beast_altar", {"xp", "beast_level"}},
        {"city", {"level"}}};
    for (const auto& [table, columns] : grown) {
      const Json merlins = server.Rows(table, {Merlin})[0];
      // The row holds just the uid and the listed columns, so other values of Merlin's, such as
      // the place of his city on the map, are not handed over.
      Json own = Json::Object({{"uid", Uid()}});
      for (const char* column : columns) {
        if (column != nullptr) {
          own.Set(column, merlins[column]);
        }
      }
      player.Put(table, own);
    }
  }

  /// Lessons come whenever something new has opened, some only when a window closes.
  Driver& TakeLessons() {
    // The windows are closed before the condition is checked, because closing one may start the
    // next lesson. The second of waiting gives it time to do so, and the round then begins again.
    do {
      player.Wait(3s);
      TakeLesson();
      player.CloseWindows().Wait(1s);
    } while (ModuleRefer::NewbieModule().IsRunning());
    return player;
  }

  // Leaves the windows alone, unlike TakeLessons, so it can also be used in the middle of a
  // dungeon fight.
  void TakeLesson() {
    while (ModuleRefer::NewbieModule().IsRunning()) {
      FollowTheHand(player);
      player.Wait(3s);
    }
  }

  /// A lesson may have led back to the city.
  Driver& OnTheMap() {
    TakeLessons();
    // Without the kingdom button the map is taken to be open already, and there is nothing to tap.
    return player.Count("p_btn_kingdom") > 0 ? player.Tap("p_btn_kingdom").Arrive() : player;
  }

  Driver& WatchBattle() {
    player.Until(
        "the battle ends", [&] { return player.Count("BattleEndMediator") > 0; }, 120s);
    return player.Tap("p_btn_leave");
  }

  /// Stronger ones only face whoever has beaten the weaker.
  Coordinate NearestWeakMonster() const {
    // Distances are compared as squares, which spares the root: from a city at 10, 10 a monster at
    // 13, 14 has 9 + 16 = 25. Of two equally near the first in the table wins, and with no monster
    // of level 1 a default Coordinate comes back.
    const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
    const Json tiles = server.Rows("kingdom_map", {1});
    Coordinate nearest;
    int64_t least = INT64_MAX;
    for (const Json& tile : tiles.Items()) {
      const int64_t x = tile["map_x"].AsInt() - home.X;
      const int64_t y = tile["map_y"].AsInt() - home.Y;
      const bool isWeakMonster = tile["resource_type"].AsInt() == static_cast<int>(TileType::Monster) &&
                                 tile["resource_level"].AsInt() == 1;
      if (isWeakMonster && x * x + y * y < least) {
        least = x * x + y * y;
        nearest = {1, tile["map_x"].AsInt(), tile["map_y"].AsInt()};
      }
    }
    return nearest;
  }

 private:
  // Static, because it runs before the members of Journey exist; for the same reason it gets the
  // constructor's parameter and not _isFirst.
  static std::string WorldFile(bool isNew) {
    if (isNew) {
      std::filesystem::remove_all(Kept);
      std::filesystem::create_directory(Kept);
    }
    return Kept + "/world.sqlite";
  }

  const bool _isFirst;
};

class FirstWeek : public Journey {
 protected:
  FirstWeek() : Journey(true) {}

  void PassTheTutorial() {
    player.Tap("p_btn_skip");
    FollowTheHand(player);
    player.Arrive();
    // How many lines there are to answer is left open: the taps go on until the chapter's quests
    // are shown.
    while (player.Count("ChapterQuestUIMediator") == 0) {
      player.Tap("p_btn_response");
    }
    FollowTheHand(player);
    player.Wait(3s).CloseWindows();
  }
};

// The city grows right after the tutorial, so the buildings tapped from here on are those copied
// from Merlin.
TEST_F(FirstWeek, FromTheIntroToTheFirstHero) {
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
}

using SecondWeek = Journey;

TEST_F(SecondWeek, ABeastAnAllianceAHuntWithItsReplayAndARally) {
  // TakeLessons closes the windows, so the way to the beasts is walked anew for each visit.
  const auto beasts = [&]() -> Driver& {
    return TakeLessons().TapBuilding("dinosaur_center").Tap("city_building_beast_info");
  };
  // The food is bought on the way: from the level-up window to the store and back, then used up at
  // once.
  beasts().Tap("p_btn_level_up").Tap("p_btn_store").Tap("p_btn_buy[Meal]").Tap("StoreBuyMediator/p_btn_buy");
  player.Tap("p_comp_btn_back_full_screen").Tap("p_btn_max").Tap("p_btn_use");
  player.Sees("BeastMainPageUIMediator/p_btn_level_up").Skip(1min);  // the first beast hatches
  beasts().Tap("[SUMMON]").Tap("p_btn_continue");
  beasts().Tap("[SUMMON]").Tap("p_btn_continue");
  // The next line's TakeLessons closes this window again, which is why the alliance button is
  // tapped twice.
  TakeLessons().Tap("p_btn_alliance");
  TakeLessons().Tap("p_btn_alliance").Tap("[Open Road]").Tap("p_btn_join");

  OnTheMap();
  const Coordinate lair = NearestWeakMonster();
  OnTheMap()
      .TapTile(lair.X, lair.Y)
      .Tap("p_btn_attack")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_march_1")
      .Skip(1h);
  TakeLessons().Tap("p_btn_mail").Tap("[Reports]").Tap("p_btn_slot#1").Tap("p_btn_replay");
  WatchBattle().Sees("MailDetailUIMediator").Arrive();
  // His place is read from the server, so the test doesn't depend on fixed coordinates.
  const Json morgana = server.Rows("city", {104})[0];
  OnTheMap().TapTile(morgana["map_x"].AsInt(), morgana["map_y"].AsInt()).Tap("kingdom_castle_rally");
  player.Tap("p_btn_set").Tap("p_btn_equalize_1").Tap("p_btn_march_1").Skip(1h);
  TakeLessons().Tap("p_btn_city").Arrive();
}

class ThirdWeek : public Journey {
 protected:
  /// On a first visit somebody may have a lot to say.
  Driver& HearOut() {
    // A dialog needs a moment to open; without the wait the loop could find none and end too
    // early.
    player.Wait(1s);
    while (player.Count("TalkDialogUIMediator") > 0) {
      player.Tap("TalkDialogUIMediator/p_btn_response");
    }
    return player;
  }

  /// Whoever stands in the way is fought.
  void GoThroughTheFloor() {
    player.Sees("TalkDialogUIMediator");  // after the squad's first steps
    HearOut();
    // The rooms to walk through come from the maze as the server has stored it, in the order of
    // its main path.
    const Json path = server.Rows("dungeon", {Uid(), 0})[0]["maze"]["main_path"];
    for (const Json& room : path.Items()) {
      // A fight can stop the squad on its way, so the same room is asked for until the squad
      // stands in it.
      while (RoomOfSquad() != room.AsInt()) {
        GoToRoom(room.AsInt());
        // A lesson can break into a fight. Waiting then ends early, TakeLesson clears it, and the
        // loop waits for the fight again with a fresh 60 seconds; without a lesson TakeLesson does
        // nothing.
        while (IsFighting()) {
          player.Until(
              "the fight ends or explains itself",
              [] { return !IsFighting() || ModuleRefer::NewbieModule().IsRunning(); }, 60s);
          TakeLesson();
        }
      }
    }
    // The squad now stands in the last room of the path, and tapping that room offers the way down
    // to the second floor.
    TapInMaze(Scene().Grid()->GetRoomPosition(RoomOfSquad()));
    player.Tap("[id_uppercase_confirm]").Arrive().Sees("p_text_chapter", "*2/2");
  }
};

TEST_F(ThirdWeek, APurchaseAFloorOfTheDungeonAndAnExpedition) {
  TakeLessons()
      .Tap("p_btn_package")
      .Tap("p_btn_buy_money")
      .Sees("IAPPackageBuySuccessUIMediator")
      .CloseWindows();
  player.Tap("tree_unlock_area_forest").Wait(3s).Tap("tree_unlock_area_forest").Tap("p_btn_unlock");
  TakeLessons();
  OpenGate("city_dungedon_explore");
  AssignBeastTo("p_item_slot1");
  AssignBeastTo("p_item_slot2");
  player.Tap("p_btn_enter").Arrive();
  GoThroughTheFloor();
  player.Tap("p_btn_settings").Tap("p_btn_stepout").Tap("p_btn_confirm_red").Arrive();

  TakeLessons().Tap("citybuilding_expedition").Arrive().Tap("p_click_button");
  HearOut().Tap("p_btn_attack").Tap("p_btn_march");
  WatchBattle().Tap("CityPveFirstWinUIMediator/p_btn_confirm").Tap("p_comp_btn_close_full_screen");
  player.Arrive().Wait(2s);
}

}  // namespace
