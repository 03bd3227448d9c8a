// The states of a march on the map, and what leads from one to another. They follow the state of the march's
// row, except that a fight is shown for a while of its own.
#pragma once

#include <string_view>

#include "data/db/march.h"

enum class MarchPhase {
  Unknown,
  Marching,
  Rallying,
  RallyAttacking,
  Encamping,
  Gathering,
  Reinforcing,
  GoHome,
  Fighting,
  Done,
  Building,
  Defending,
  Demolishing,
  Repairing,
  HoldingMiniWonder,
  HoldingSuperMine,
  GatheringSuperMine,
  HoldingWonder,
};

/// What the server has pushed about a march's arrival.
enum class MarchResult { None = 0, Win = 1, Defeat = 2, Return = 3 };

/// All that the next state depends on.
struct MarchFacts {
  MarchDatabaseCell::EnumState state{};
  MarchDatabaseCell::EnumType type{};
  MarchResult result = MarchResult::None;
  bool isShowTimeOver = false;      // of the fight
  bool isRallyAttackDrawn = false;  // members go home only after their rally's attack has gone
};

/// `phase` itself when nothing leads on.
MarchPhase NextPhase(MarchPhase phase, const MarchFacts& facts);
std::string_view NameOf(MarchPhase phase);
