// Decides battles by the square law: an army's strength is all its blows times all that it can bear.
#include <algorithm>
#include <cmath>

#include "server/features/battle/battle.h"
#include "server/features/battle/battle_log.h"
#include "server/features/beast/beasts.h"
#include "server/features/economy/benefits.h"
#include "server/rules/operation.h"
#include "server/table/benefit_calc.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type.h"
#include "server/table/unit_type_class.h"

namespace server {
namespace {

// Rounded up when applied: a beaten player's army of 5 loses 4, and a single soldier falls.
constexpr double LossAtWhichPlayersFlee = 0.75;
/// The winner loses less than players who flee, also if his enemies have fought to the last.
constexpr double DearestVictory = 0.9 * LossAtWhichPlayersFlee;
/// Luck changes a side's strength by up to so many percent, either way.
constexpr int64_t LuckInPercent = 10;

// Decides two things: whether benefits count in the fight, and whether the army flees when it is
// beaten.
bool IsLedByPlayer(const Army& army) {
  return army.side.type == side_type::Player;
}

// Only the first beast brings its benefits, and only to a player's army. FactorOfBeasts counts
// every beast of any army.
std::vector<Benefit> BenefitsOfBeasts(Call& call, const Army& army) {
  if (!IsLedByPlayer(army) || army.beasts.empty()) {
    return {};
  }
  Call lord = call.As(army.side.uid);
  return BenefitsOfBeast(lord, army.beasts.front().i_beast);
}

/// A unit's value with the benefits of the player who leads it and of his beast.
double WithBenefits(Call& call, const Army& army, int64_t calculationId, int64_t value,
                    const std::vector<Benefit>& ofBeasts) {
  // Monsters fight with the bare values of the table, and so does a unit whose calculation has no
  // row.
  const auto* calculation = FindRow<table::BenefitCalc>(calculationId);
  if (!IsLedByPlayer(army) || calculation == nullptr) {
    return static_cast<double>(value);
  }
  Call lord = call.As(army.side.uid);
  return Boosted(lord, calculation->Id, static_cast<double>(value), ofBeasts);
}

/// What troops are worth against this enemy: the percentage for each kind of soldiers counts by its share.
double FactorAgainst(const Amounts& enemy, const OrderedMap<std::string, int64_t>& percentByKind) {
  // If 30 of 100 enemies are of a kind that counts 20 percent and the others count 0, this is 600,
  // and the factor is 1 + 600 / 10000 = 1.06. Against nobody the divisor is still 100, so the
  // factor is 1.
  int64_t countered = 0;
  for (const auto& [id, count] : enemy) {
    const auto& kind = Row<table::UnitTypeClass>(Row<table::UnitStats>(id).TroopClass);
    countered += count * percentByKind.Get(Row<table::UnitType>(kind.ParentType).Id);
  }
  return 1 + static_cast<double>(countered) / (100 * static_cast<double>(std::max<int64_t>(1, Sum(enemy))));
}

// A beast of level 10, rank 2 and star 1 adds 10 + 10 + 8 + 2 = 30 percent, which makes 1.3. The
// percentages of several beasts are added, not multiplied; without beasts the factor is 1.
double FactorOfBeasts(const Army& army) {
  int64_t percent = 100;
  for (const BattleBeast& beast : army.beasts) {
    percent += 10 + beast.level + 4 * beast.rank + 2 * beast.star;
  }
  return static_cast<double>(percent) / 100;
}

// Both sums grow with the number of soldiers, so twice the troops are four times as strong. An
// army without troops has strength 0, whatever its beasts.
double StrengthOf(Call& call, const Army& army, const Amounts& enemy) {
  const std::vector<Benefit> ofBeasts = BenefitsOfBeasts(call, army);
  double blows = 0;
  double endurance = 0;
  for (const auto& [id, count] : army.troops) {
    const auto& unit = Row<table::UnitStats>(id);
    const auto& kind = Row<table::UnitTypeClass>(unit.TroopClass);
    const auto soldiers = static_cast<double>(count);
    blows += soldiers * FactorAgainst(enemy, kind.CounterDamageIncrease) *
             (WithBenefits(call, army, kind.Attack, unit.Attack, ofBeasts) +
              WithBenefits(call, army, kind.Damage, unit.Damage, ofBeasts));
    endurance += soldiers * FactorAgainst(enemy, kind.CounterDamageDecrease) *
                 (WithBenefits(call, army, kind.Defense, unit.Defense, ofBeasts) +
                  WithBenefits(call, army, kind.Health, unit.Health, ofBeasts));
  }
  // One draw for the whole side, from 0.9 to 1.1 in steps of a hundredth.
  const double luck = static_cast<double>(100 - LuckInPercent + call.Random(2 * LuckInPercent + 1)) / 100;
  return blows * endurance * army.cover * FactorOfBeasts(army) * luck;
}

// Takes the fallen from the front: 50 out of 30 in front and 40 behind them are all 30 and then
// 20. A fraction is dropped, and no unit loses more than it has.
Amounts FirstToFall(const Amounts& troops, double howMany) {
  auto left = static_cast<int64_t>(howMany);
  Amounts fallen;
  for (const int64_t id : InOrderOfFalling(troops)) {
    if (left > 0) {
      left -= fallen[id] = std::min(left, troops.Get(id));
    }
  }
  return fallen;
}

}  // namespace

// An exact tie goes to the defender, also when neither side has any strength.
Battle Fight(Call& call, const Army& attacker, const Army& defender) {
  const double attack = StrengthOf(call, attacker, defender.troops);
  const double defence = StrengthOf(call, defender, attacker.troops);
  Battle battle{.isAttackerWin = attack > defence};
  const Army& winner = battle.isAttackerWin ? attacker : defender;
  const Army& loser = battle.isAttackerWin ? defender : attacker;

  // From 0 for a walkover to 1 for equal strength. The 1.0 keeps two armies without strength from
  // dividing 0 by 0.
  const double evenness = std::min(attack, defence) / std::max({attack, defence, 1.0});
  const double losersShare = IsLedByPlayer(loser) ? LossAtWhichPlayersFlee : 1;
  // By the square law the winner keeps the root of the difference. Strengths of 400 and 300 give
  // an evenness of 0.75 and a root of 0.5, so half the winners fall, or 0.375 of them if the loser
  // is a player who flees. The winner's number is rounded down and the loser's up.
  const double winnersShare = std::min(losersShare * (1 - std::sqrt(1 - evenness)), DearestVictory);
  (battle.isAttackerWin ? battle.attackerFallen : battle.defenderFallen) =
      FirstToFall(winner.troops, std::floor(winnersShare * static_cast<double>(Sum(winner.troops))));
  (battle.isAttackerWin ? battle.defenderFallen : battle.attackerFallen) =
      FirstToFall(loser.troops, std::ceil(losersShare * static_cast<double>(Sum(loser.troops))));

  // The log is told from the winner and the fallen, so both must be settled by now.
  battle.log = WriteBattleLog(attacker, defender, battle);
  battle.attackers = {FighterOf(call, attacker, battle.attackerFallen)};
  battle.defenders = {FighterOf(call, defender, battle.defenderFallen)};
  return battle;
}

}  // namespace server
