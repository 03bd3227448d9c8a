/*
 * Works out a march's next phase from its current one and the facts about it, without keeping any
 * state. The row's state is first mapped to a wanted phase. A pushed result can then send a
 * marching attack into the fight or home; otherwise the wanted phase is taken only if PhaseRules
 * allows it and nothing holds the march up.
 */
#include "game/features/march/map/march_phase.h"

#include <cstdint>

namespace {

using enum MarchPhase;

template <class... Phases>
constexpr uint32_t AnyOf(Phases... phases) {
  // One bit for each phase, numbered by its enum value: GoHome is 7 and Done is 9, so Endings is
  // 128 + 512 = 640. An empty list gives 0, a phase that nothing follows. The mask has room for 32
  // phases.
  return (0U | ... | (1U << static_cast<int>(phases)));
}

constexpr uint32_t Arrivals =
    AnyOf(Encamping, Gathering, Rallying, Reinforcing, Building, Demolishing, Defending, Repairing,
          HoldingMiniWonder, HoldingSuperMine, GatheringSuperMine, HoldingWonder);
constexpr uint32_t Endings = AnyOf(GoHome, Done);

// NextPhase and NameOf index the table by phase unchecked, so a new phase needs an entry at its
// own position. No entry lists Fighting, which is reached only through a result.
struct PhaseRule {
  std::string_view name;
  uint32_t followers;  // the states to which the row can lead from this one
};

// clang-format off
constexpr PhaseRule PhaseRules[] = {  // in the order of MarchPhase
    {"MarchStateUnknown",            Arrivals | AnyOf(Marching, GoHome, RallyAttacking)},
    {"MarchStateMarching",           Arrivals | Endings},
    {"MarchStateRallying",           AnyOf(RallyAttacking, GoHome)},
    {"MarchStateRallyAttacking",     AnyOf(GoHome)},
    {"MarchStateEncamping",          Endings},
    {"MarchStateGathering",          Endings},
    {"MarchStateReinforcing",        AnyOf(GoHome)},
    {"MarchStateGoHome",             AnyOf(Done)},
    {"MarchStateFighting",           Arrivals | Endings},  // the winners may stay as a garrison
    {"MarchStateDone",               AnyOf()},
    {"MarchStateBuilding",           Endings | AnyOf(Defending)},
    {"MarchStateDefending",          Endings},
    {"MarchStateDemolishing",        Endings},
    {"MarchStateRepairing",          Endings},
    {"MarchStateHoldingMiniWonder",  Endings},
    {"MarchStateHoldingSuperMine",   Endings},
    {"MarchStateGatheringSuperMine", Endings},
    {"MarchStateHoldingWonder",      Endings},
};
// clang-format on

/// Unknown for the states of a row that have none of their own.
MarchPhase PhaseOfRow(MarchDatabaseCell::EnumState state) {
  // Indexed by the row's state, so the order must follow EnumState. Since no rule has Unknown as a
  // follower, a state that maps to it leaves the march in its phase.
  static constexpr MarchPhase phases[] = {
      Unknown,          Unknown,   Marching,           Encamping, HoldingWonder, HoldingMiniWonder,
      HoldingSuperMine, Gathering, GatheringSuperMine, Rallying,  Reinforcing,   RallyAttacking,
      GoHome,           Done,      Repairing,          Building,  Defending,     Demolishing};
  const auto index = static_cast<size_t>(state);
  return index < std::size(phases) ? phases[index] : Unknown;
}

bool IsAttack(MarchDatabaseCell::EnumType type) {
  using enum MarchDatabaseCell::EnumType;
  return type == dig || type == attack || type == rally_attack || type == wonder_monster_attack;
}

}  // namespace

MarchPhase NextPhase(MarchPhase phase, const MarchFacts& facts) {
  const MarchPhase wanted = PhaseOfRow(facts.state);
  // Comes before the rules, so a win or defeat shows the fight even if the row already says
  // GoHome. A row that wants Encamping skips this and goes through the rules.
  if (phase == Marching && wanted != Encamping && IsAttack(facts.type) && facts.result != MarchResult::None) {
    return facts.result == MarchResult::Return ? GoHome : Fighting;
  }
  // If the row turns to GoHome 3 seconds into a fight, the phase stays Fighting until the show
  // time is over, and only then follows.
  const bool isHeldUp =
      (phase == Fighting && !facts.isShowTimeOver) || (phase == RallyAttacking && facts.isRallyAttackDrawn);
  const bool isFollower = (PhaseRules[static_cast<size_t>(phase)].followers & AnyOf(wanted)) != 0;
  return isFollower && !isHeldUp ? wanted : phase;
}

std::string_view NameOf(MarchPhase phase) {
  return PhaseRules[static_cast<size_t>(phase)].name;
}
