// Making, learning, raising and breaking down potentials, and the squads in which they work.
#include "server/features/beast/potentials.h"

#include "server/db/beast_altar.h"
#include "server/features/beast/growth.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/player/lord.h"
#include "server/op/beast_study.h"
#include "server/rules/operation.h"
#include "server/table/beast.h"
#include "server/table/beast_study_main.h"
#include "server/table/beast_study_type.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

using Potential = table::BeastStudyMain;

constexpr Refusal RankTooLowForPotentials("This beast's rank is too low for potentials.");

const table::ResourceMain& StudyExp() {
  return Row<table::ResourceMain>("resource_beast_study_exp");
}

// An item's id, written as text, is the key of its potential. A beast's i_study holds the
// InternalId instead, so going back to an item takes the row's Id.
const Potential& PotentialOfItem(Call& call, int64_t item) {
  RequireFeature(call, "beast_study");
  return Row<Potential>(std::to_string(item));
}

const table::BeastStudyType& StudyTypeOf(int64_t beastId) {
  return Row<table::BeastStudyType>(Row<table::Beast>(beastId).StudyType);
}

/// Only the potentials of beasts in squads count.
void SettleSquads(Call& call) {
  std::vector<Benefit> benefits;
  int64_t power = 0;
  for (const auto& [place, beast] : call.Get<db::BeastAltar>(call.uid).squad) {
    // A beast without a potential finds no row here and adds nothing, though it may stand in a
    // squad.
    if (const auto* potential = FindRow<Potential>(OwnBeast(call, beast).i_study)) {
      benefits.insert(benefits.end(), potential->Benefits.begin(), potential->Benefits.end());
      power += potential->BattlePower;
    }
  }
  // Benefits and power are worked out for all squads at once, so this has to run after each change
  // to a squad or to a beast's i_study.
  SetBenefits(call, "beast_study", benefits);
  SetPower(call, &db::UserInfoExt::beast_squad_battle_power, power);
}

/// Refuses a beast that has learned none.
const Potential& TakePotential(Call& call, int64_t beastId) {
  // The exchange clears i_study and hands its old value to the lookup in one step. The result is a
  // table row, so it can still be used once the beast has lost the potential.
  const auto& potential = Row<Potential>(std::exchange(call.Edit(OwnBeast(call, beastId)).i_study, 0));
  SettleSquads(call);
  return potential;
}

// Overwrites what the beast had. Callers first take the old potential away, or it would be lost.
void GivePotential(Call& call, int64_t beastId, const Potential& potential) {
  call.Edit(OwnBeast(call, beastId)).i_study = potential.InternalId;
  SettleSquads(call);
}

/// Pays for the next level and gives it.
const Potential& PayForNextLevel(Call& call, const Potential& potential, int64_t offer) {
  Require(potential.Next != 0, "This potential is at its highest level.");
  const Potential& next = PotentialOfItem(call, potential.Next);
  // Exp is the total up to a level, so only the difference is paid: from 300 to 500 costs 200.
  Pay(call, {{StudyExp().InternalId, next.Exp - potential.Exp}}, {.diamonds = offer});
  return next;
}

}  // namespace

int64_t SquadOfBeast(int64_t beastId) {
  const auto& own = StudyTypeOf(beastId);
  return std::ranges::count_if(Rows<table::BeastStudyType>(), [&](const table::BeastStudyType& type) {
    // Counts the types that sort up to and including the beast's own. With priorities 10, 20 and
    // 30, the type with 20 gets place 2. Types of equal priority are told apart by the address of
    // their rows, so no two share a place.
    return std::pair(type.Priority, &type) <= std::pair(own.Priority, &own);
  });
}

OPERATION(BeastStudy, Assign) {
  RequireFeature(call, "beast_study");
  const db::Beast& beast = OwnBeast(call, in.i_beast);
  Require(in.slot_id == SquadOfBeast(beast.i_beast), "This squad takes other beasts.");
  // Learning checks the rank too, but a reset can put a beast back to rank 1 while it keeps its
  // potential. A beast without one may join at any rank.
  Require(beast.i_study == 0 || beast.rank >= StudyTypeOf(beast.i_beast).Rank, RankTooLowForPotentials);
  // A place holds one beast, so the newcomer replaces whoever was there.
  call.Own<db::BeastAltar>().squad[in.slot_id] = in.i_beast;
  SettleSquads(call);
}

OPERATION(BeastStudy, CancelAssign) {
  Amounts& squads = call.Own<db::BeastAltar>().squad;
  Require(squads.Get(in.slot_id) != 0, refusal::NotFound);
  squads.erase(in.slot_id);
  SettleSquads(call);
}

OPERATION(BeastStudy, Learn) {
  const Potential& potential = PotentialOfItem(call, in.i_item);
  const db::Beast& beast = OwnBeast(call, in.i_beast);
  const auto& type = StudyTypeOf(in.i_beast);
  Require(potential.Type == type.InternalId, "This potential is for another type of beast.");
  Require(beast.rank >= type.Rank, RankTooLowForPotentials);
  Pay(call, {{in.i_item, 1}});
  if (beast.i_study != 0) {
    // The old potential returns to the bag as an item before the new one overwrites it.
    call.Run(op::BeastStudyCancelLearn{.i_beast = in.i_beast});
  }
  GivePotential(call, in.i_beast, potential);
}

OPERATION(BeastStudy, CancelLearn) {
  Grant(call, std::stoll(TakePotential(call, in.i_beast).Id), 1);
}

OPERATION(BeastStudy, Breakdown) {
  // As Exp is a total, breaking a potential down returns the experience of all its levels, not
  // just the last.
  Grant(call, StudyExp().InternalId, TakePotential(call, in.i_beast).Exp);
}

OPERATION(BeastStudy, Sell) {
  RequireCount(in.amount);
  const Potential& potential = PotentialOfItem(call, in.i_item);
  Pay(call, {{in.i_item, in.amount}});
  Grant(call, StudyExp().InternalId, Times(potential.Exp, in.amount));
}

OPERATION(BeastStudy, Upgrade) {
  // The experience is paid first, then the item of the old level is swapped for that of the next.
  const Potential& next = PayForNextLevel(call, PotentialOfItem(call, in.i_item), in.diamond);
  Pay(call, {{in.i_item, 1}});
  Grant(call, std::stoll(next.Id), 1);
}

OPERATION(BeastStudy, UpgradeByBeast) {
  // The innermost call runs first: the potential leaves the beast, the next level is paid for, and
  // the beast gets it. The squads are settled at both ends, the second time with the new level.
  GivePotential(call, in.i_beast, PayForNextLevel(call, TakePotential(call, in.i_beast), in.diamond));
}

OPERATION(BeastStudy, Combine) {
  RequireCount(in.amount);
  const Potential& potential = PotentialOfItem(call, in.i_item);
  Require(potential.Drawing != 0, "There is no blueprint for this potential.");
  // Items and resources are joined into one price and multiplied by the amount, so the diamonds
  // offered apply to the whole.
  Pay(call, (potential.ItemConsumeProduct + potential.ResourceConsumeProduct) * in.amount,
      {.diamonds = in.diamond});
  Grant(call, in.i_item, in.amount);
}

}  // namespace server
