// Counts, prices and comparisons from the beasts' tables.
#include "game/features/beast/growth/beast_plans.h"

#include <cmath>

#include "data/config/shop.h"
#include "game/features/beast/armory/beast_materials.h"
#include "game/features/beast/growth/benefit_sum.h"

// Works out from the tables what growth would cost or bring, without changing any beast or the
// bag. It covers experience items, the benefits of the next rank, the materials and money for
// missing pieces, and the steps of a class of stars. Here the count is rounded up and capped: with
// 300 experience an item and room for 1,000, four fit, but a player who wants 3 gets 3. Negative
// room gives 0, and items without experience are not limited.
int64_t ItemsThatFit(int64_t wanted, int64_t itemExp, int64_t room) {
  if (itemExp <= 0) {
    return wanted;
  }
  const float fitting = std::ceil(static_cast<float>(room) / static_cast<float>(itemExp));
  return fitting < static_cast<float>(wanted) ? static_cast<int64_t>(std::max(fitting, 0.f)) : wanted;
}

std::vector<BenefitChange> ChangesOfNextRank(const BeastDatabaseCell& beast) {
  const BeastRankConfigCell* rank = Beasts::RankRow(beast.i_beast, beast.rank);
  const BeastRankConfigCell* nextRank = Beasts::RankRow(beast.i_beast, beast.rank + 1);
  const BenefitSum kept = BenefitSum().AddRanks(beast, 1);
  const BenefitSum now = BenefitSum(kept).AddWorn(beast);
  std::vector<BenefitChange> changes;
  for (const Benefit& benefit : now.List()) {
    changes.push_back({benefit});
  }
  // Without a next rank the changes go out with `next` unset, which tells the caller that there is
  // nothing to compare.
  if (!rank || !nextRank) {
    return changes;
  }
  // Starts from `kept` and not from `now`, or the worn pieces would count twice. All pieces of the
  // present rank are added, even for slots that are still empty.
  const BenefitSum next = BenefitSum(kept).AddPieces(*rank).Add(nextRank->ExtraBenefit);
  // Benefits that only the next rank brings are added with a present value of 0, after those the
  // beast already has.
  for (const auto& [id, value] : next.Values()) {
    if (!now.Values().contains(id)) {
      changes.push_back({{id, 0}});
    }
  }
  for (BenefitChange& change : changes) {
    change.next = Benefit{change.current.benefit_id, next.Values().Get(change.current.benefit_id)};
  }
  // Must follow the loop above, which gives every change its `next`; the test dereferences it.
  std::erase_if(changes, [](const BenefitChange& change) {
    return change.current.benefit_value == 0 && change.next->benefit_value == 0;
  });
  return changes;
}

bool HasPieceToWear(const BeastDatabaseCell& beast) {
  return std::ranges::any_of(Beasts::Slots, [&](int32_t slot) {
    const auto* piece = Beasts::PieceFor(beast.i_beast, beast.rank, slot);
    return beast.GetEquipment(slot) == 0 && piece && Beasts::OwnedCount(piece->ItemId) > 0;
  });
}

QuickUpgradePlan::QuickUpgradePlan(const BeastDatabaseCell& beast, const BeastRankConfigCell& rank) {
  // The needs of all empty slots are summed before pricing. Two slots that each take 3 of one item
  // ask for 6 at once.
  Amounts needs;
  for (const int32_t slot : Beasts::Slots) {
    if (beast.GetEquipment(slot) == 0) {
      GetEquipmentMaterials(rank.GetEquipment(slot), needs);
    }
  }
  for (const auto& [item, count] : needs) {
    needMoney += GetRecursionPrice(item, count);
  }
}

void QuickUpgradePlan::GetEquipmentMaterials(int32_t i_equipment, Amounts& materialMap) {
  if (const auto* piece = ConfigRefer::BeastEquipmentConfig().FindLinked(i_equipment)) {
    for (const auto& [item, count] : piece->ComposeReq) {
      materialMap[item] += count;
    }
  }
}

/// An item that is reached twice serves only once, as on the server.
int64_t QuickUpgradePlan::GetRecursionPrice(int32_t i_item, int64_t need) {
  // What earlier calls have taken is no longer available. With 5 needed and 2 left, 2 are taken
  // and 3 are missing; if each is made of 4 lower ones, the next call asks for 12 of those.
  const int64_t taken = std::min(need, Beasts::OwnedCount(i_item) - consumed.Get(i_item));
  if (taken > 0) {
    consumed[i_item] += taken;
  }
  const int64_t missing = need - taken;
  if (missing <= 0) {
    return 0;
  }
  // Only the first cost of a recipe is followed. The descent ends at an item that the bag covers
  // or that has no recipe; the latter is bought, or adds 0 if the shop has no offer.
  if (const auto recipe = BeastMaterials::RecipeOf(i_item)) {
    const auto& [lower, each] = recipe->cost.front();
    return GetRecursionPrice(lower, each * missing);
  }
  const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(i_item);
  return offer ? missing * offer->Price : 0;
}

std::optional<StarProgress> StarProgress::Of(int32_t beastId, int32_t star, int64_t genes) {
  const BeastStarConfig& stars = ConfigRefer::BeastStarConfig();
  const BeastStarConfigCell* current = stars.GetByInternalIdAndStar(beastId, star);
  if (!current) {
    return std::nullopt;
  }
  // The class has a first and a last star, since `current` is one of them.
  const BeastStarConfigCell* evolution = stars.GetMinStarWithEvolve(beastId, current->EvolveTime + 1);
  const int32_t first = stars.GetMinStarWithEvolve(beastId, current->EvolveTime)->Star;
  // The bar ends at the first star of the next class. The last class has none, so its own highest
  // star is the end.
  const int32_t end =
      (evolution ? evolution : stars.GetMaxStarWithEvolve(beastId, current->EvolveTime))->Star;
  StarProgress progress{.evolveTime = current->EvolveTime, .share = Beasts::Share(star - first, end - first)};
  // Happens only in the last class, as the first star of a next class already counts as that
  // class. The empty steps are how callers recognise the top.
  if (star == end) {
    return progress;
  }
  // For a class from star 5 to 10 and a beast at 7 with 100 genes, 6 and 7 are got. If 8 costs 60
  // and 9 costs 50, 40 genes remain after 8, which can be got, and -10 after 9, which cannot.
  for (int32_t step = first + 1; step <= end; ++step) {
    if (const BeastStarConfigCell* row = stars.GetByInternalIdAndStar(beastId, step)) {
      genes -= step > star ? row->GetStartExp() : 0;
      const Mark mark = step <= star ? Mark::AlreadyGot : genes >= 0 ? Mark::CanGet : Mark::CannotGet;
      progress.steps.push_back({Beasts::Share(step - first, end - first), mark, row == evolution});
    }
  }
  return progress;
}
