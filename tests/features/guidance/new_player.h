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

  /// Taps what the tutorial shows, until a window of that name opens or, without one, until the tutorial is over.
  void FollowTheHand(const std::string& until = "") {
    const auto isOver = [&] {
      return until.empty() ? !Tutorial().IsRunning() : UIManager::Instance().IsOpened(until);
    };
    player.Until("the tutorial begins", [] { return Tutorial().IsRunning(); }, std::chrono::seconds(60));
    for (int taps = 0; !isOver(); ++taps) {
      ASSERT_LT(taps, 120) << "it goes round in circles";
      std::string target;
      player.Until("the tutorial shows something to tap", [&] {
        for (const char* name : {"TutorialUIMediator/p_btn_response", "p_talk", "p_tutorial_click",
                                 "PveCityBattleResultUIMediator/[id_uppercase_confirm]"}) {
          if (target.empty() && player.Count(name) > 0) {
            target = name;
          }
        }
        return !target.empty() || isOver();
      }, std::chrono::seconds(90));
      if (!target.empty()) {
        player.Tap(target);
      }
    }
  }
};
