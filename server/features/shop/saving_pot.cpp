// The saving pot. The activity "pot_<deed>" turns that deed into points, up to a limit each day.
#include "server/db/saving_pot.h"

#include "server/db/user_info_ext.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/orders.h"
#include "server/op/saving_pot.h"
#include "server/rules/operation.h"
#include "server/table/iap_piggy_package.h"
#include "server/table/saving_pot_acitivity.h"

namespace server {
namespace {

const table::IapPiggyPackage& PotPackage() {
  return Row<table::IapPiggyPackage>("iap_diamond_piggybank");
}

/// The score counts all pots so far.
int64_t ScoreOfFullPot(const SavingPot& pot) {
  // The score isn't set back when a pot is emptied; the goal moves up instead. With a limit of
  // 1000 and two pots emptied, the third is full at 3000.
  return WholeConstant("piggy_bank_score_limit") * (pot.claim_num + 1);
}

// Keeps score and is_full in step. Points beyond a full pot are lost.
void SetScore(SavingPot& pot, int64_t score) {
  pot.score = std::min(score, ScoreOfFullPot(pot));
  pot.is_full = pot.score == ScoreOfFullPot(pot);
}

/// One that isn't full keeps its points.
void EmptyPot(Call& call, int64_t diamonds) {
  SavingPot& pot = call.Own<db::UserInfoExt>().saving_pot;
  // Raising claim_num is what empties the pot: a score of 1000 out of 1000 becomes 1000 on the way
  // to 2000.
  if (pot.is_full) {
    ++pot.claim_num;
    pot.is_full = false;
  }
  Grant(call, DiamondId(), diamonds);
}

void EarnPoints(Call& call, const Deed& deed) {
  // This hears of every deed; those without a "pot_" row in the table end here.
  const auto* activity = FindRow<table::SavingPotAcitivity>("pot_" + std::string(deed.kind.name));
  const auto* player = activity ? call.Find<db::UserInfoExt>(call.uid) : nullptr;
  if (player == nullptr || player->saving_pot.refresh_time == 0) {
    return;  // he is still being made, or is a neighbour
  }
  int64_t& progress = call.Own<db::SavingPot>(activity->InternalId).progress;
  const int64_t stepsBefore = progress / activity->Value;
  // Progress is counted in units of the deed, and points are given per whole step. With a Value of
  // 10, a Score of 5 and a MaxScore of 50, progress stops at 100. Going from 95 by 20 ends at 100,
  // which is one new step and 5 points. Units short of a step are kept for the next deed.
  progress = std::min(progress + deed.count, activity->MaxScore / activity->Score * activity->Value);
  if (const int64_t steps = progress / activity->Value - stepsBefore; steps > 0) {
    SavingPot& pot = call.Edit(*player).saving_pot;
    SetScore(pot, pot.score + steps * activity->Score);
  }
}

// Setting progress back is what makes MaxScore a daily limit. The points already in the pot stay.
void ForgetActivities(Call& call) {
  for (const auto* activity : call.All<db::SavingPot>(call.uid)) {
    call.Edit(*activity).progress = 0;
  }
}

void GiveFirstPot(Call& call, Account account) {
  if (!IsNeighbour(call, call.uid)) {
    SavingPot& pot = call.Own<db::UserInfoExt>().saving_pot;
    pot.refresh_time = call.Now();
    SetScore(pot, ScoreOfFullPot(pot) * ByAccount(account, 0, 40, 95) / 100);
  }
}

const OnDeed earnPoints(&EarnPoints);
const OnDayChange forgetActivities(&ForgetActivities);
// Comes last because it sets refresh_time, without which EarnPoints ignores deeds. So those done
// while the player is being made fill no pot.
const OnNewPlayer firstPot(&GiveFirstPot, OnNewPlayer::Stage::Last);
// Buying needs neither a full pot nor the end of the waiting time, and adds ExDiamond to what a
// claim gives.
const OrderKind potOrders(
    pay_type::SavingPot, [](Call&, const db::GameOrder&) { return PotPackage().PayId; },
    [](Call& call, const db::GameOrder&) { EmptyPot(call, PotPackage().Diamond + PotPackage().ExDiamond); });

}  // namespace

// The player's rows reach him without being asked for.
OPERATION(SavingPot, GetInfo) {}

OPERATION(SavingPot, Claim) {
  SavingPot& pot = call.Own<db::UserInfoExt>().saving_pot;
  Require(pot.score >= ScoreOfFullPot(pot), "The pot isn't full yet.");
  Require(pot.cd_time <= call.Now(), refusal::NotReady);
  // The wait is given in hours and holds back the next claim, even if the pot fills up sooner.
  pot.cd_time = call.Now() + WholeConstant("piggy_bank_internal") * Hour;
  EmptyPot(call, PotPackage().Diamond);
}

}  // namespace server
