// FollowTheHand: does only what the tutorial shows.
#pragma once

#include <algorithm>
#include <functional>

#include "game/features/guidance/tutorial/newbie_module.h"
#include "support/story.h"

/// Until the condition holds or the tutorial is over.
inline void FollowTheHand(Driver& player, const std::function<bool()>& until = [] { return false; }) {
  // The order matters: when several of these are on the screen, the first in the list is tapped.
  constexpr const char* shown[] = {"TutorialUIMediator/p_btn_response", "p_talk", "p_tutorial_click",
                                   "PveCityBattleResultUIMediator/[id_uppercase_confirm]"};
  const NewbieModule& tutorial = ModuleRefer::NewbieModule();
  player.Until("the tutorial begins", [&] { return tutorial.IsRunning(); }, std::chrono::seconds(60));
  const auto isOver = [&] { return until() || !tutorial.IsRunning(); };
  for (int taps = 0; !isOver(); ++taps) {
    // ASSERT_LT returns from this function alone; the calling test goes on, with the failure
    // noted.
    ASSERT_LT(taps, 120) << "it goes round in circles";
    const char* target = nullptr;
    // The wait also ends when the tutorial does or the caller's condition holds. Then target is
    // still null, nothing is tapped, and the loop's own check stops it.
    player.Until(
        "the tutorial shows something to tap",
        [&] {
          const auto found =
              std::ranges::find_if(shown, [&player](const char* name) { return player.Count(name) > 0; });
          target = found == std::end(shown) ? nullptr : *found;
          return target != nullptr || isOver();
        },
        std::chrono::seconds(90));
    if (target != nullptr) {
      player.Tap(target);
    }
  }
}
