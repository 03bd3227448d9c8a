// AttackTimesData: the player's attacks on the throne's monsters, of which each comes back after a while.
#pragma once

#include <cstdint>

#include "framework/core/listeners.h"
#include "util/format/second_timer.h"

class AttackTimesData : public SecondTimer {
 public:
  /// Whether the monsters of the locks are there, the daily one, or none.
  enum class State { Default = 0, Step1 = 1, Step3 = 2 };

  State state = State::Default;
  int32_t used = 0;  // those that the player has left
  int32_t total = 0;
  int64_t time = 0;  // those that are still recovering

  /// Watches the player's row, and raises "wonder_attack_data_changed" when attacks come or go.
  void CheckInit();
  void Calc(State present);
  void SetDefault() { Calc(State::Default); }

  /// Seconds of the server's clock; those of a recovery that is over count as 0.
  static int32_t Recovering(int64_t recoverTime);

 private:
  void OnTrigger() override;
  void OnUserChanged();

  int64_t _last_wonder_monster_recover_time = 0;
  Listeners _listeners{this};
};
