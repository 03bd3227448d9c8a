// NewPlayerStory: a player whom the server doesn't know yet.
#pragma once

#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "support/story.h"

// Starts the game as somebody unknown to the server, confirms the agreement and stops where the
// intro can be skipped, so each test goes on from there. LastNode() tells tests how far the hand
// has led.
class NewPlayerStory : public Story {
 protected:
  explicit NewPlayerStory(const std::string& worldFile = "") : Story("new", worldFile) {}

  void SetUp() override {
    // Seed and clocks are set before StartGame, so the start itself already runs under the test's
    // control.
    engine::SharedRandom().Seed(1);
    player.TolerateErrors(false);
    player.Frames().TakeOverClocks();
    StartGame();
    player.Until(
        "the agreement is shown",
        [] { return UIManager::Instance().IsOpened(UINameConstant::UserAgreementUIMediator); },
        std::chrono::seconds(60));
    player.Tap("UserAgreementUIMediator/p_btn_confirm");
    player.Until(
        "the intro begins", [this] { return player.Count("p_btn_skip") > 0; }, std::chrono::seconds(60));
  }

  static NewbieModule& Tutorial() { return ModuleRefer::NewbieModule(); }

  /// The last node of the tutorial that has ended.
  static std::string LastNode() { return engine::Preferences::GetString("COMPLETE_STEP"); }
};
