// Story: a test that plays the game as a player does, from the city on (game/driver/driver.h has the steps).
//
//   using HealingStory = Story;
//   TEST_F(HealingStory, TheWoundedRecover) {
//     player.TapBuilding("hospital").Tap("city_building_heal").Tap("p_btn_heal").Skip(1h);
//     player.Sees("p_value_wounded", "0");
//   }
//
// An error that the game logs, or a problem that the server reports, fails it unless player.ExpectError has
// named it. The neighbours keep still, and the clocks of the game and of the server move only with the
// frames.
#pragma once

#include "engine/math/random.h"
#include "support/game_in_city.h"

class Story : public GameInCity {
 protected:
  /// Monday, 7 January 2030, 06:00 UTC: no story meets the day's change unless it skips there.
  static constexpr int64_t StartTime = 1'893'996'000;

  /// The server forgets its world when it ends, unless a file is given for it.
  explicit Story(const std::string& account = "seasoned", const std::string& worldFile = "")
      : GameInCity(account, {"--still", "--time", std::to_string(StartTime), "--world", worldFile}) {}

  void SetUp() override {
    engine::SharedRandom().Seed(1);
    player.TolerateErrors(false);
    player.Frames().TakeOverClocks();
    StartGame();
    player.Arrive().Until("the game is connected", &IsConnected).CloseWindows();
    if (const char* faults = getenv("FAULTS")) {
      const char* seed = getenv("SEED");
      server.Faults(faults, seed ? std::stoi(seed) : 1);
    }
  }

  void TearDown() override {
    if (getenv("FAULTS")) {
      CheckRecovery();
    }
    if (!HasFailure() && !IsSkipped()) {
      player.Finish();
    }
  }

  /// Also after a failure, which may only mean that a step has met its fault.
  void CheckRecovery();

  // What the player has, as the client knows it.
  static int64_t Uid();
  static int64_t Diamonds();
  static int32_t ItemId(const std::string& item);
  static int64_t Owned(const std::string& item);
  /// From now on he has so many.
  void Own(const std::string& item, int64_t count);
};

/// For locks and first times.
class YoungStory : public Story {
 protected:
  YoungStory() : Story("young") {}
};
