// SavingPotModule: the pot that the player's activities fill, and that he empties for free or buys.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "framework/ui/kit/window_parameter.h"

class IapPiggyPackageConfigCell;

DECLARE_WINDOW(SavingPotUIMediator, void);
DECLARE_WINDOW(SavingPotRewardUIMediator, void);

class SavingPotModule : public BaseModule {
 public:
  /// The points that fill a pot, and those in the present one.
  static int64_t ScoreLimit();
  static int64_t CurrentScore();
  static bool IsFull() { return CurrentScore() >= ScoreLimit(); }
  /// Whether the player must still wait for a free pot; `text` tells how long.
  static bool GetCDTime(std::string& text);

  /// Null when the table lacks it.
  static const IapPiggyPackageConfigCell* Package();
  static std::string PriceText();

  SentRequest SendFreeSavingPot(Lockable lockable, int64_t diamond);

  void OnRegister() override;
};
