// NewPlayerStory: a player whom the server doesn't know yet.
#pragma once

#include "framework/ui/ui_manager.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "support/story.h"

class NewPlayerStory : public Story {
 protected:
  NewPlayerStory() : Story("new") {}

  void SetUp() override {
    engine::SharedRandom().Seed(1);
    player.TolerateErrors(false);
    player.Frames().TakeOverClocks();
    StartGame();
    player.Until("the intro begins", [this] { return player.Count("p_btn_skip") > 0; }, std::chrono::seconds(60));
  }

  static NewbieModule& Tutorial() { return ModuleRefer::NewbieModule(); }

  /// Taps only what the tutorial shows, until the condition holds or the tutorial is over.
  void FollowTheHand(const std::function<bool()>& until = [] { return false; }) {
    constexpr const char* shown[] = {"TutorialUIMediator/p_btn_response", "p_talk", "p_tutorial_click",
                                     "PveCityBattleResultUIMediator/[id_uppercase_confirm]"};
    player.Until("the tutorial begins", [] { return Tutorial().IsRunning(); }, std::chrono::seconds(60));
    const auto isOver = [&] { return until() || !Tutorial().IsRunning(); };
    for (int taps = 0; !isOver(); ++taps) {
      ASSERT_LT(taps, 120) << "it goes round in circles";
      const char* target = nullptr;
      player.Until("the tutorial shows something to tap", [&] {
        const auto found = std::ranges::find_if(shown, [this](const char* name) { return player.Count(name) > 0; });
        target = found == std::end(shown) ? nullptr : *found;
        return target != nullptr || isOver();
      }, std::chrono::seconds(90));
      if (target != nullptr) {
        player.Tap(target);
      }
    }
  }

  /// The last node of the tutorial that has ended.
  static std::string LastNode() { return engine::Preferences::GetString("COMPLETE_STEP"); }
};
