// Events of the battle replay.
#pragma once

#include <cstdint>
#include <string>

#include "game/base/generic_event.h"

// Carries what happens in a replay as small objects, each with a NAME text and plain public
// fields. Some are made empty and filled in by the sender, so their fields have defaults; the
// others demand their values in the constructor and have no defaults.
class BattleStartEvent : public NamedEvent<BattleStartEvent> {
 public:
  static constexpr const char* NAME = "BattleStart";

  std::string attackerName;
  std::string defenderName;
  bool meIsAttacker = false;
};

class BattleEndEvent : public NamedEvent<BattleEndEvent> {
 public:
  static constexpr const char* NAME = "BattleEnd";

  // False until the sender sets it, so an event left as made reads as a battle that the attacker
  // didn't win.
  bool isAttackerWin = false;
  int64_t attackerKilled = 0;
  int64_t defenderKilled = 0;
};

class MoraleEvent : public NamedEvent<MoraleEvent> {
 public:
  static constexpr const char* NAME = "MoraleEvent";
  MoraleEvent(float attack, float defend) : attackMorale(attack), defendMorale(defend) {}

  float attackMorale;
  float defendMorale;
};

class AutoViewEvent : public NamedEvent<AutoViewEvent> {
 public:
  static constexpr const char* NAME = "AutoViewEvent";
  explicit AutoViewEvent(bool open) : autoOpen(open) {}

  bool autoOpen;
};

class BattleSpeedEvent : public NamedEvent<BattleSpeedEvent> {
 public:
  static constexpr const char* NAME = "BattleSpeedEvent";
  // In speed(speed) the outer name is the field and the inner one the parameter.
  explicit BattleSpeedEvent(float speed) : speed(speed) {}

  float speed;
};

class WatchTowerEvent : public NamedEvent<WatchTowerEvent> {
 public:
  static constexpr const char* NAME = "WatchTowerEvent";

  bool enable = false;
  bool enableButton = false;
};
