// Whatever scene the player is in, the game can lose its connection there and begin anew.
#include "framework/core/scene_manager.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "support/story.h"

namespace {

// The server is told to drop the player by uid, so the game has to notice the loss by itself. Each
// scene goes through the same round: go there, lose the connection, regain it, restart.
class EveryScene : public Story {
 protected:
  void LoseConnection() const {
    const Json drop = Json::Object({{"action", "drop"}, {"uid", ModuleRefer::PlayerModule().Uid()}});
    server.Ask("/control/gate", drop.Write());
  }

  void Restart() {
    Utils::RestartGame();
    // Waiting until the old scene is left keeps Arrive from taking the old arrival for the new
    // one.
    player.Until("the scene is left", [] { return !Driver::HasArrived(); }).Arrive();
    player.Until("the game is connected", &IsConnected).CloseWindows();
  }
};

TEST_F(EveryScene, SurvivesALostConnectionAndARestart) {
  for (const std::string& scene : Driver::Scenes()) {
    SCOPED_TRACE(scene);
    player.GoTo(scene);
    LoseConnection();
    player.Until("the loss is noticed", [] { return !IsConnected(); })
        .Until("it is connected again", &IsConnected);
    // Regaining the connection must not move the player, whereas the restart below ends in the
    // city.
    EXPECT_EQ(SceneManager::Instance().CurrentScene(), SceneManager::Instance().FindScene(scene));
    Restart();
    EXPECT_TRUE(IsIn<CityState>());
  }
}

}  // namespace
