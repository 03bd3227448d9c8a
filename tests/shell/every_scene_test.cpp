// Whatever scene the player is in, the game can lose its connection there, begin anew and go on for hours.
#include <algorithm>
#include <chrono>

#include "engine/frame.h"
#include "framework/core/scene_manager.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/heap.h"
#include "support/story.h"

namespace {

using namespace std::chrono_literals;

class EveryScene : public Story {
 protected:
  void LoseConnection() const {
    const Json drop = Json::Object({{"action", "drop"}, {"uid", ModuleRefer::PlayerModule().Uid()}});
    server.Ask("/control/gate", drop.Write());
  }

  void Restart() {
    Utils::RestartGame();
    player.Until("the scene is left", [] { return !Driver::HasArrived(); }).Arrive();
    player.Until("the game is connected", &IsConnected).CloseWindows();
  }

  /// The usual time of a frame in the city, in milliseconds.
  static double FrameTime() {
    std::array<double, 101> times{};
    for (double& time : times) {
      const auto start = std::chrono::steady_clock::now();
      engine::Step(0.04f);
      time = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    return times[times.size() / 2];
  }

  /// Notes what the city takes now, and prints it.
  void Measure(const char* after) {
    player.Wait(2s);  // the city's last pictures
    {
      const std::lock_guard guard(log.lock);
      log.lines = {};
    }
    heap.push_back(AllocatedBytes());
    std::printf("%s: %.1f MB, a frame takes %.2f ms\n", after, static_cast<double>(heap.back()) / 1e6, FrameTime());
  }

  /// Between two rounds, with 2 % for what comes and goes.
  bool HasGrown(size_t early, size_t late) const {
    const auto least = [this](size_t round) { return std::min(heap[round], heap[round - 1]); };
    return least(late) > least(early) + least(early) / 50;
  }

  std::vector<size_t> heap;
};

TEST_F(EveryScene, SurvivesALostConnectionAndARestart) {
  for (const std::string& scene : Driver::Scenes()) {
    SCOPED_TRACE(scene);
    player.GoTo(scene);
    LoseConnection();
    player.Until("the loss is noticed", [] { return !IsConnected(); }).Until("it is connected again", &IsConnected);
    EXPECT_EQ(SceneManager::Instance().CurrentScene(), SceneManager::Instance().FindScene(scene));
    Restart();
    EXPECT_TRUE(IsIn<CityState>());
  }
}

TEST_F(EveryScene, AHundredChangesAndTenRestartsLeaveNothingBehind) {
  constexpr size_t Rounds = 15;
  for (size_t round = 0; round < Rounds; ++round) {
    for (const std::string& scene : Driver::Scenes()) {
      player.GoTo(scene);
    }
    player.GoTo("CityScene");
    Measure("all scenes");
  }
  EXPECT_FALSE(HasGrown(4, Rounds - 1));
  for (int i = 0; i < 10; ++i) {
    Restart();
    Measure("restart");
  }
  EXPECT_FALSE(HasGrown(Rounds + 3, heap.size() - 1));
}

}  // namespace
