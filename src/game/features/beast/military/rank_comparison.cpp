// Compares the perks of two military ranks.
#include "game/features/beast/military/rank_comparison.h"

#include "data/config/beast_rank.h"
#include "game/features/player/vip/vip_benefit_item_cell.h"

// Pairs the perks of one rank with those of the rank above it and pages through such pairs. OnFeed
// and both arrows go through ShowMilitaryRank, which keeps _curRank within bounds and has
// ComparePerks build a flat list. That list alternates lower and higher entries, so the table of
// two columns sets partners side by side.
REGISTER_PART(BeastMilitaryRightComponent);

std::vector<VipBenefitItemData> ComparePerks(const std::vector<VipBenefitItemData>& lower,
                                             const std::vector<VipBenefitItemData>& higher) {
  std::vector<VipBenefitItemData> added, raised, kept;
  // Copied, since isBetter is written here while the source stays const. A perk that stands in
  // lower alone is left out. With A 5, B 3 in lower and A 8, B 3, C 1 in higher, the result is C
  // as null, C 1, A 5, A 8, B 3, B 3.
  for (VipBenefitItemData perk : higher) {
    // Searches from the back, so of duplicates in lower the last one counts.
    const auto partner = std::find_if(lower.rbegin(), lower.rend(), [&](const VipBenefitItemData& other) {
      return other.customDesc == perk.customDesc && other.benefit.benefit_id == perk.benefit.benefit_id;
    });
    if (partner == lower.rend()) {
      VipBenefitItemData lacking = perk;
      lacking.isNull = perk.isBetter = true;
      // Goes in at the front, so new perks come out in reverse: C before D in higher gives D's
      // pair first.
      added.insert(added.begin(), {lacking, perk});
    } else {
      perk.isBetter = perk.benefit.benefit_value > partner->benefit.benefit_value;
      auto& group = perk.isBetter ? raised : kept;
      group.insert(group.end(), {*partner, perk});
    }
  }
  added.insert(added.end(), raised.begin(), raised.end());
  added.insert(added.end(), kept.begin(), kept.end());
  return added;
}

void BeastMilitaryRightComponent::Describe(WindowDescription<Self>& part) {
  Pane top = part.CardRow().Centered();
  const auto side = [&top](Binding badge, Binding name) {
    Pane row = top.Row().Share(1);
    row.Image(std::move(badge)).Size(64, 64);
    row.Heading(std::move(name)).Fit();
  };
  side(BIND(_military1Badge), BIND(_military1Name, "p_text_military_1"));
  side(BIND(_military2Badge), BIND(_military2Name, "p_text_military_2"));
  top.IconButton(BIND(_lastMilitaryBtn, "p_btn_last"), "sp_icon_arrow_left", &Self::OnLastMilitaryClick)
      .At(Edge::Left);
  top.IconButton(BIND(_nextMilitaryBtn, "p_btn_next"), "sp_icon_arrow_right", &Self::OnNextMilitaryClick)
      .At(Edge::Right);
  part.List<VipBenefitItemCell>(BIND(_tableView), 2);
}

void BeastMilitaryRightComponent::ShowMilitaryRank(int32_t rank) {
  const BeastMilitaryRankConfig& ranks = ConfigRefer::BeastMilitaryRankConfig();
  // The floor of 1 is applied last. With a top rank of 10, rank 10 becomes 9, shown as the pair of
  // 9 and 10, and rank 0 becomes 1.
  _curRank = std::max(std::min(rank, ranks.GetMaxRank() - 1), 1);
  _tableView->clear();
  SetVisible(_lastMilitaryBtn, _curRank != 1);
  SetVisible(_nextMilitaryBtn, _curRank + 1 < ranks.GetMaxRank());
  const auto* lower = ranks.GetRankConfigCell(_curRank);
  const auto* higher = ranks.GetRankConfigCell(_curRank + 1);
  if (!lower || !higher) {
    return;
  }
  _military1Name->SetText(lower->LocName());
  _military2Name->SetText(higher->LocName());
  ShowSprite(_military1Badge, lower->Image);
  ShowSprite(_military2Badge, higher->Image);
  _tableView->SetItems(ComparePerks(lower->GetBenefitItems(), higher->GetBenefitItems()));
}
