// Stars and skills, and the benefits and power that all growth brings.
#include "server/features/beast/growth.h"

#include "server/features/buildings/buildings.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/player/lord.h"
#include "server/op/beast.h"
#include "server/rules/operation.h"
#include "server/table/beast.h"
#include "server/table/beast_equipment.h"
#include "server/table/beast_level.h"

namespace server {
namespace {

// SkillConfig pairs each skill type with the rank that opens it. A type is taught at level 1 only
// when the beast has no skill of that type at any level, so calling this again changes nothing,
// and a skill already raised to level 4 isn't joined by its level 1. After a reset has emptied the
// list, the same check teaches the first levels anew.
void TeachSkillsOfRank(db::Beast& beast) {
  for (const auto& [type, rank] : Row<table::Beast>(beast.i_beast).SkillConfig) {
    const auto isOfType = [type = type](int64_t id) {
      return Row<table::BeastSkillMain>(id).SkillType == type;
    };
    const auto* first = LevelOfBeastSkill(type, 1);
    if (first && rank <= beast.rank && std::ranges::none_of(beast.skill, isOfType)) {
      beast.skill.push_back(first->InternalId);
    }
  }
}

/// The client adds those of the level by itself.
void SumBeastBenefits(db::Beast& beast) {
  // Rebuilt from nothing each time; otherwise the sums below would grow with every call.
  beast.benefits = {};
  const auto add = [&](const char* source, const std::vector<Benefit>& benefits) {
    for (const Benefit& benefit : benefits) {
      beast.benefits[benefit.benefit_id][source] += benefit.benefit_value;
    }
  };
  // Only the row of the present star counts, and that row must exist: UpgradeStar checks for it
  // before it settles the beast.
  add("star", StarOfBeast(beast.i_beast, beast.star)->Benefits);
  // Unlike stars, ranks add up: a beast of rank 3 has the ExtraBenefit of ranks 1, 2 and 3.
  for (int64_t rank = 1; rank <= beast.rank; ++rank) {
    add("rank", RankOfBeast(beast.i_beast, rank)->ExtraBenefit);
  }
  // Pieces of passed ranks still count, so a promotion that empties the equipment takes no benefit
  // away.
  for (const int64_t piece : PiecesOfBeast(beast)) {
    add("equipment", Row<table::BeastEquipment>(piece).Benefits);
  }
  for (const int64_t skill : beast.skill) {
    add("skill", Row<table::BeastSkillMain>(skill).Benefits);
  }
}

}  // namespace

const table::BeastRank* RankOfBeast(int64_t beastId, int64_t rank) {
  return FindRow<table::BeastRank>(
      [=](const table::BeastRank& row) { return row.BeastType == beastId && row.Rank == rank; });
}

const table::BeastStar* StarOfBeast(int64_t beastId, int64_t star) {
  return FindRow<table::BeastStar>(
      [=](const table::BeastStar& row) { return row.BeastType == beastId && row.Star == star; });
}

const table::BeastSkillMain* LevelOfBeastSkill(int64_t typeId, int64_t level) {
  return FindRow<table::BeastSkillMain>(
      [=](const table::BeastSkillMain& row) { return row.SkillType == typeId && row.Level == level; });
}

int64_t PieceForSlot(const table::BeastRank& rank, int64_t slot) {
  // Guards the index below, where slots 1 to 3 become 0 to 2.
  RequireCount(slot, std::size(BeastSlots));
  return std::array{rank.Equipment_1, rank.Equipment_2, rank.Equipment_3}[slot - 1];
}

std::vector<int64_t> PiecesOfBeast(const db::Beast& beast) {
  std::vector<int64_t> pieces;
  // The present rank is left out, as its pieces count only once worn. A beast of rank 3 with one
  // piece on gives 3 + 3 + 1 = 7 pieces.
  for (int64_t rank = 1; rank < beast.rank; ++rank) {
    for (const int64_t slot : BeastSlots) {
      pieces.push_back(PieceForSlot(*RankOfBeast(beast.i_beast, rank), slot));
    }
  }
  for (const auto& [slot, piece] : beast.equipment) {
    pieces.push_back(piece);
  }
  return pieces;
}

// Skills come first because the benefits are summed from the list that teaching may have extended.
void SettleBeast(Call& call, db::Beast& beast) {
  TeachSkillsOfRank(beast);
  SumBeastBenefits(beast);
  CountBeastPower(call);
}

void CountBeastPower(Call& call) {
  // The level is shared, but its power counts once for each summoned beast. With 100 for the
  // level, two beasts with 50 for rank and 20 for star give 2 × 170 = 340.
  const int64_t ofLevel = Row<table::BeastLevel>(std::to_string(LevelOfBeasts(call))).BattlePower;
  int64_t power = 0;
  for (const db::Beast* beast : call.All<db::Beast>(call.uid)) {
    // Beasts that were only offered have rows too, but bring no power.
    if (beast->is_unlock == 1) {
      power += ofLevel + RankOfBeast(beast->i_beast, beast->rank)->BattlePower +
               StarOfBeast(beast->i_beast, beast->star)->BattlePower;
    }
  }
  SetPower(call, &db::UserInfoExt::beast_battle_power, power);
}

OPERATION(Beast, UpgradeStar) {
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  // Read before the star goes up, to be compared with the new row's value below.
  const int64_t before = StarOfBeast(beast.i_beast, beast.star)->EvolveTime;
  const auto* next = StarOfBeast(beast.i_beast, ++beast.star);
  Require(next != nullptr, "This beast has all its stars.");
  // A star's row holds the price of reaching that star, which is also what TakeStars gives back.
  Pay(call, next->StarExp);
  SettleBeast(call, beast);
  // Several stars can share one EvolveTime; the alliance hears only of those that raise it.
  if (next->EvolveTime > before) {  // the number on the beast's star
    TellAlliance(call, "beast_evolve_time_up",
                 Json::Object({{"i_beast", beast.i_beast}, {"evolve_time", next->EvolveTime}}));
  }
}

OPERATION(Beast, UpgradeSkillLevel) {
  db::Beast& beast = call.Edit(OwnBeast(call, in.i_beast));
  // The request names the row of the skill at its present level. Once the skill has been raised,
  // the old id is no longer in the list and is refused.
  const auto learned = std::ranges::find(beast.skill, in.i_beast_skill_main);
  Require(learned != beast.skill.end(), refusal::NotFound);
  const auto& skill = Row<table::BeastSkillMain>(*learned);
  const auto* next = LevelOfBeastSkill(skill.SkillType, skill.Level + 1);
  Require(next != nullptr, "This skill is at its highest level.");
  Require(LevelOfBeasts(call) >= next->BeastLevelReq, refusal::Locked);
  // Both costs stand in the row of the level to be reached. The new id then takes the old one's
  // place in the list, so the beast keeps one entry for each skill type.
  Pay(call, next->SkillExpReq + next->ItemReq);
  *learned = next->InternalId;
  SettleBeast(call, beast);
}

}  // namespace server
