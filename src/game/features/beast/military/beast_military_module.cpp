// Works out what a reset gives back, and sends it.
#include "game/features/beast/military/beast_military_module.h"

#include <algorithm>

#include "data/config/benefits.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "net/requests/beast.h"

// Takes a beast's reset from the first check to the display of the refund. TryReset checks the
// player's military rank and whether the beast is at home, works out the refund into
// resourceItemDict and opens the reset window. SendResetReq sends the request for the chosen kind,
// and OnResetResponse shows the refund and raises an event. The dictionary has to keep its content
// from TryReset until the answer, as PlayCollectinUI shows what it holds.
REGISTER_MODULE(BeastMilitaryModule);

namespace {

// Adds up the rows from star 0 to the beast's own, both included: star 2 gives back rows 0, 1 and
// 2. Missing rows and counts that aren't positive add nothing.
void GetItemFromResetStar(const BeastDatabaseCell& beast, ResourceItemDict& refund) {
  for (int32_t star = 0; star <= beast.star; ++star) {
    if (const BeastStarConfigCell* row = Beasts::StarRow(beast.i_beast, star)) {
      for (const auto& [id, count] : row->StarExp) {
        if (count > 0) {
          refund.Add(id, count);
        }
      }
    }
  }
}

// A null piece adds nothing, so the callers can pass on the result of a lookup unchecked.
void GetItemFromEquipment(const BeastEquipmentConfigCell* piece, ResourceItemDict& refund) {
  if (piece) {
    for (const auto& [id, count] : piece->ComposeReq) {
      refund.Add(id, count);
    }
  }
}

// Gives back the materials of the pieces worn now and of a full set for each lower rank. At rank 3
// that means the worn pieces plus the sets of ranks 2 and 1; at rank 1 only the worn pieces count.
void GetItemFromResetRank(const BeastDatabaseCell& beast, ResourceItemDict& refund) {
  for (const int32_t slot : Beasts::Slots) {
    GetItemFromEquipment(ConfigRefer::BeastEquipmentConfig().FindLinked(beast.GetEquipment(slot)), refund);
  }
  for (int32_t rank = beast.rank - 1; rank >= 1; --rank) {
    for (const int32_t slot : Beasts::Slots) {
      GetItemFromEquipment(Beasts::PieceFor(beast.i_beast, rank, slot), refund);
    }
  }
}

void GetItemFromResetSkill(const BeastDatabaseCell& beast, ResourceItemDict& refund) {
  const BeastSkillMainConfig& levels = ConfigRefer::BeastSkillMainConfig();
  const auto add = [&refund](const auto& price) {
    for (const auto& [id, count] : price) refund.Add(id, count);
  };
  for (const int32_t skill : beast.AllSkills()) {
    // Walks down from the skill's present level to 2, so a skill at level 4 returns the prices of
    // 4, 3 and 2. Level 1 returns nothing, and a level that isn't found ends the walk.
    for (const auto* level = levels.Find(skill); level && level->Level >= 2;
         level = levels.GetSkillMainByTypeAndLevel(level->SkillType, level->Level - 1)) {
      add(level->SkillExpReq);
      add(level->ItemReq);
    }
  }
}

}  // namespace

void BeastMilitaryModule::OnRegister() {
  Listen().Answer<BeastResetParameter>(&BeastMilitaryModule::OnResetResponse);
  Listen().Answer<BeastResetRankParameter>(&BeastMilitaryModule::OnResetResponse);
  Listen().Answer<BeastResetStarParameter>(&BeastMilitaryModule::OnResetResponse);
  Listen().Answer<BeastResetSkillParameter>(&BeastMilitaryModule::OnResetResponse);
}

// A player without an altar counts as rank 0.
int32_t BeastMilitaryModule::CurRank() const {
  const auto altar = Beasts::OwnAltar();
  return altar ? altar->military : 0;
}

bool BeastMilitaryModule::IsMaxRank() const {
  return CurRank() == ConfigRefer::BeastMilitaryRankConfig().GetMaxRank();
}

// Tells whether a rank above the player's gives more of the benefit than the present one. A
// benefit that a rank lacks counts as 0: none now and 5 later is true, 5 now and 5 later is false.
bool BeastMilitaryModule::IsRaisedLater(const char* benefit) const {
  const BeastMilitaryRankConfig& ranks = ConfigRefer::BeastMilitaryRankConfig();
  const auto amountIn = [id = ConfigRefer::BenefitsConfig().s2i(benefit)](const auto& rank) {
    const auto entry = std::ranges::find(rank.Benefit, id, &Benefit::benefit_id);
    return entry == rank.Benefit.end() ? 0 : entry->benefit_value;
  };
  const auto* own = ranks.GetRankConfigCell(CurRank());
  const auto amount = own ? amountIn(*own) : 0;
  return ranks.First([&](const auto& rank) { return rank.Rank > CurRank() && amountIn(rank) > amount; }) !=
         nullptr;
}

ResourceItemDict BeastMilitaryModule::RefundOf(int32_t beastInternalId, MilitaryResetOp op) {
  using enum MilitaryResetOp;
  ResourceItemDict refund;
  const BeastPointer beast = Beasts::Own(beastInternalId);
  if (!beast) {
    return refund;
  }
  if (op == ResetStar || op == ResetAll) {
    GetItemFromResetStar(*beast, refund);
  }
  if (op == ResetRank || op == ResetAll) {
    GetItemFromResetRank(*beast, refund);
  }
  // Skills are refunded with each kind of reset but that of the star, so ResetRank returns their
  // prices too.
  if (op != ResetStar) {
    GetItemFromResetSkill(*beast, refund);
  }
  return refund;
}

/// From the player's own rank on; -1 when none does.
int32_t BeastMilitaryModule::FirstRankAllowing(MilitaryResetOp op) const {
  using Ranks = BeastMilitaryRankConfig;
  // op serves as the index, so the order here has to follow the values of MilitaryResetOp.
  constexpr std::array lookups{&Ranks::GetNextRankCanResetStar, &Ranks::GetNextRankCanResetRank,
                               &Ranks::GetNextRankCanResetSkill, &Ranks::GetNextRankCanResetAll};
  return (ConfigRefer::BeastMilitaryRankConfig().*lookups[static_cast<size_t>(op)])(CurRank());
}

void BeastMilitaryModule::TryReset(int32_t beastInternalId, MilitaryResetOp op) {
  // Emptied before the checks, so that a refused reset doesn't leave the refund of an earlier one
  // behind.
  resourceItemDict->Clear();
  // The player's own rank as the result means that the reset is allowed now. A higher rank is
  // named in the message; -1 stops the reset as well.
  if (const int32_t allowing = FirstRankAllowing(op); allowing != CurRank()) {
    return ShowMessageBox(allowing);
  }
  if (const BeastPointer beast = Beasts::Own(beastInternalId); beast && beast->march_id != 0) {
    return Toast("toast_beast_not_in_base");
  }
  *resourceItemDict = RefundOf(beastInternalId, op);
  Open<BeastMilitaryResetUIMediator>(
      {.items = resourceItemDict, .op = op, .beastInternlId = beastInternalId});
}

void BeastMilitaryModule::ShowMessageBox(int32_t nxtRank) {
  const auto* rank = ConfigRefer::BeastMilitaryRankConfig().GetRankConfigCell(nxtRank);
  // When no rank allows the reset there is none to name, so no box opens.
  if (!rank) {
    return;
  }
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("beast_reset_rank_too_low"),
                               .Content = Utils::I18N("beast_reset_rank_tip", "0", rank->LocName()),
                               .ButtonText = Utils::I18N("beast_control_rank_view_button"),
                               .ConfirmCallback = [] { Open<BeastMilitaryRankUIMediator>(); }});
}

SentRequest BeastMilitaryModule::SendResetReq(int32_t beastInternalId, MilitaryResetOp op) {
  const auto send = [](auto request) { return SendRequest(std::move(request), Lockable::Screen()); };
  switch (op) {
    case MilitaryResetOp::ResetStar:
      return send(BeastResetStarParameter(beastInternalId));
    case MilitaryResetOp::ResetRank:
      return send(BeastResetRankParameter(beastInternalId));
    case MilitaryResetOp::ResetSkill:
      return send(BeastResetSkillParameter(beastInternalId));
    // Covers ResetAll, and gives the function a result for any value of op.
    default:
      return send(BeastResetParameter(beastInternalId));
  }
}

void BeastMilitaryModule::PlayCollectinUI() {
  HudItemCollectionParameter gains;
  // Takes the refund worked out before the request. RefundOf can't be asked again here, since it
  // reads the beast's present star, rank and skills, which the reset may already have changed.
  gains.allItems = resourceItemDict->GetItem();
  gains.allResources = resourceItemDict->GetResource();
  Open<HudItemCollectionMediator>(std::move(gains));
}

void BeastMilitaryModule::OnResetResponse(bool success) {
  if (success) {
    PlayCollectinUI();
  }
  // Raised after a failure too, so listeners learn that the request has ended, not that it
  // succeeded.
  RaiseEvent(EventConstant::RESET_BEAST_MILITARY_DONE);
}
