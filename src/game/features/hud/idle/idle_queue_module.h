// IdleQueueModule: chooses the one thing that the player is reminded of, and remembers what he has looked at.
#pragma once

#include <set>
#include <string>

#include "framework/core/module_manager.h"
#include "game/features/hud/idle/parameters.h"

class IdleQueueModule : public BaseModule {
 public:
  static constexpr float THRESHOLD = 300;  // seconds until idle queues are mentioned again

  void OnRegister() override;

  void MarkTip(const IdleQueueHint& hint);
  void RemoveMarkTip(const IdleQueueHint& hint) { _tipsMap.erase(KeyOf(hint)); }
  bool IsTipMarked(const IdleQueueHint& hint) const { return _tipsMap.contains(KeyOf(hint)); }
  /// Idle queues may be mentioned again from now on.
  void ResetTimer();

  /// Whether the stronghold is high enough for reminders.
  bool IsTipsLimitOK() const;
  /// The text of the most urgent reminder that is not marked, and what it is about; both empty without one.
  std::string GetHintText(IdleQueueHint& hint) const;

  float IdleQueueTimer = 0;  // seconds since the last reset

 private:
  void Tick(float delta);
  /// What the player has looked at may be mentioned again when it comes the next time.
  void ForgetWhatIsOver();
  /// All idle queues of one type share a mark.
  static std::string KeyOf(const IdleQueueHint& hint);

  std::set<std::string> _tipsMap;
};
