// The four resets that military ranks allow. Each gives back what the client has listed.
#include "server/db/beast_altar.h"
#include "server/features/beast/growth.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/op/beast.h"
#include "server/rules/operation.h"
#include "server/table/beast_equipment.h"
#include "server/table/beast_military_rank.h"

namespace server {
namespace {

using Military = table::BeastMilitaryRank;

Amounts TakeStars(db::Beast& beast) {
  Amounts refund;
  // Sets the star to 0 and walks down from the old one: star 3 refunds the rows 3, 2, 1 and 0.
  for (int64_t star = std::exchange(beast.star, 0); star >= 0; --star) {
    refund += StarOfBeast(beast.i_beast, star)->StarExp;
  }
  return refund;
}

Amounts TakeRanks(db::Beast& beast) {
  Amounts refund;
  // Must come before the rank and the equipment are cleared, since both decide which pieces the
  // list holds.
  for (const int64_t piece : PiecesOfBeast(beast)) {
    refund += Row<table::BeastEquipment>(piece).ComposeReq;
  }
  beast.equipment = {};
  beast.rank = 1;
  return refund;
}

Amounts TakeSkills(db::Beast& beast) {
  Amounts refund;
  for (const int64_t id : std::exchange(beast.skill, {})) {
    const auto& skill = Row<table::BeastSkillMain>(id);
    // Stops at 2 because TeachSkillsOfRank gives level 1 for nothing. A skill of level 4 refunds
    // levels 4, 3 and 2.
    for (int64_t level = skill.Level; level >= 2; --level) {
      const auto* learnt = LevelOfBeastSkill(skill.SkillType, level);
      refund += learnt->SkillExpReq + learnt->ItemReq;
    }
  }
  return refund;
}

// `isAllowed` names the column of the military rank that permits this reset, and `steps` are the
// parts to take back. Each step changes the beast and returns what had been spent on it.
void ResetBeast(Call& call, int64_t beastId, bool Military::*isAllowed, std::string_view price,
                std::initializer_list<Amounts (*)(db::Beast&)> steps) {
  db::Beast& beast = call.Edit(OwnBeast(call, beastId));
  const int64_t rank = call.Get<db::BeastAltar>(call.uid).military;
  Require(
      FindRow<Military>([&](const Military& row) { return row.Rank == rank && row.*isAllowed; }) != nullptr,
      "Your beast master rank doesn't allow this reset.");
  Require(beast.march_id == 0, "This beast is not in your city.");
  Amounts refund;
  for (const auto take : steps) {
    refund += take(beast);
  }
  // A beast with nothing spent on it is refused here, before any diamonds are paid.
  Require(Sum(refund) > 0, "There is nothing to reset.");
  PayDiamonds(call, BoostedDown(call, price));
  Grant(call, refund);
  // Works out benefits and power for the lowered beast, and teaches it again the first levels that
  // its rank opens.
  SettleBeast(call, beast);
}

}  // namespace

OPERATION(Beast, ResetStar) {
  ResetBeast(call, in.i_beast, &Military::ResetStar, "calc_beast_star_reset", {&TakeStars});
}

OPERATION(Beast, ResetRank) {
  // The skills go along with the rank, since TeachSkillsOfRank only adds and would leave those
  // that the lower rank doesn't open.
  ResetBeast(call, in.i_beast, &Military::ResetRankAndSkill, "calc_beast_rank_reset",
             {&TakeRanks, &TakeSkills});
}

OPERATION(Beast, ResetSkill) {
  ResetBeast(call, in.i_beast, &Military::ResetSkill, "calc_beast_skill_reset", {&TakeSkills});
}

OPERATION(Beast, Reset) {
  ResetBeast(call, in.i_beast, &Military::ResetAll, "calc_beast_triple_reset",
             {&TakeStars, &TakeRanks, &TakeSkills});
}

}  // namespace server
