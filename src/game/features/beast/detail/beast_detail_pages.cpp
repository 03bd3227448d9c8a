// Fills the pages of the detail window.
#include "game/features/beast/detail/beast_detail_pages.h"

#include "data/config/benefits.h"
#include "data/config/squad.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/benefit_sum.h"
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"
#include "game/features/economy/benefits/benefit_module.h"

// Fills the pages of the detail window from the internal id of one of the player's own beasts. The
// benefit page gathers level, star, ranks and worn equipment into one BenefitSum and lists the
// result. The explore page shows two dungeon values and the skills, and remembers the id for the
// skill window that its button opens. SetData has to be called again for new values, since the
// pages listen to no database.
REGISTER_PART(BeastBenefitComponent);
REGISTER_PART(BeastExploreComponent);
REGISTER_PART(BeastDescriptionTitleComponent);

namespace {

using SkillWithRank = std::pair<int32_t, int32_t>;

// The sort is stable, so skills of equal rank keep the map's order: (11, 3), (12, 1), (13, 3)
// becomes (12, 1), (11, 3), (13, 3).
std::vector<SkillWithRank> ByUnlockRank(const OrderedMap<int32_t, int32_t>& skills) {
  std::vector<SkillWithRank> sorted(skills.begin(), skills.end());
  std::ranges::stable_sort(sorted, {}, &SkillWithRank::second);
  return sorted;
}

// Puts the benefit's name before the calculated value. Without a row for benefitId the name stays
// empty and the number still appears.
std::string ValueText(const char* benefitId, const char* calculation, int32_t beastId) {
  const auto* benefit = ConfigRefer::BenefitsConfig().Find(benefitId);
  const double value =
      ModuleRefer::BenefitModule().GetDungeonValue(calculation, Beasts::PlayerUid(), beastId, 0);
  return (benefit ? benefit->LocName() : "") + " " +
         NumUtils::FormatBenefit(value, "integer", 0, RoundOffType::TRUNC_MANTISSA);
}

}  // namespace

void BeastBenefitComponent::Describe(WindowDescription<Self>& part) {
  BeastLooks::DarkScroll(part).Repeat<BeastBenefitValueComponent>(BIND(_valueCreator));
}

void BeastBenefitComponent::SetData(int32_t beastInternalId) {
  const BeastPointer beast = Beasts::Own(beastInternalId);
  const BeastStarConfigCell* star = beast ? Beasts::StarRow(beastInternalId, beast->star) : nullptr;
  BenefitSum sum;
  // It is all or nothing: a beast that the player lacks, or whose star has no row, passes on an
  // empty sum, not one with the level alone.
  if (star && Beasts::RowOf(beastInternalId)) {
    // The level belongs to the owner's altar, so it is looked up by uid and not read from the
    // beast.
    const int32_t level = ModuleRefer::BeastModule().GetBeastAltarLevel(beast->uid);
    sum.AddLevel(level).Add(star->Benefits).AddRanks(*beast, 0).AddWorn(*beast);
  }
  BeastBenefitValueComponent::ListEffective(*_valueCreator, sum.List());
}

void BeastExploreComponent::Describe(WindowDescription<Self>& part) {
  Pane values = part.Card().Bold().Spacing(0);
  values.Amount("sp_icon_health", BIND(_healthText));
  values.Amount("sp_icon_attack", BIND(_attackText));
  part.Scroll().Repeat<BeastDungeonSkillRenderer>(BIND(_items));
  part.Button("id_uppercase_skills", &Self::OnSkillClick).Name("p_btn_explore_skills").Size(0, 56);
}

void BeastExploreComponent::SetData(int32_t beastInternalId) {
  _beastInternalId = beastInternalId;
  UpdateSkills(Beasts::Own(beastInternalId), *_items);
  _healthText->SetText(HealthText(beastInternalId));
  _attackText->SetText(AttackText(beastInternalId));
}

std::string BeastExploreComponent::HealthText(int32_t beastInternalId) {
  return ValueText("prop_dungeon_hitpoint_base_value", "calc_dungeon_hitpoint", beastInternalId);
}

std::string BeastExploreComponent::AttackText(int32_t beastInternalId) {
  return ValueText("prop_dungeon_attack_base_value", "calc_dungeon_attack", beastInternalId);
}

void BeastExploreComponent::UpdateSkills(const BeastPointer& beastCell, PartList& items) {
  constexpr int32_t normalAttack = 2;
  // Cleared before the check below, so that a missing beast leaves an empty list and not the
  // previous one's skills.
  items.Clear();
  const BeastConfigCell* beast = beastCell ? Beasts::RowOf(beastCell->i_beast) : nullptr;
  if (!beast) {
    return;
  }
  for (const auto& [id, rank] : ByUnlockRank(beast->SquadSkillConfig)) {
    const auto* skill = ConfigRefer::BeastSquadSkillConfig().Find(id);
    // Squad skills of type 2 and those without a row are left out. The dungeon skills below are
    // added unchecked.
    if (skill && skill->Type != normalAttack) {
      // Both ranks go along: the one that the beast has and the one that the skill needs.
      items.Add<BeastDungeonSkillRenderer>().SetSquadSkill(id, beastCell->rank, rank);
    }
  }
  for (const auto& [id, rank] : ByUnlockRank(beast->DungeonSkillConfig)) {
    items.Add<BeastDungeonSkillRenderer>().SetDungeonSkill(id, beastCell->rank, rank);
  }
}

void BeastExploreComponent::OnSkillClick() {
  Open<BeastDungeonSkillUIMediator>({.beastInternalId = _beastInternalId});
}
