// Members of this feature's table and database rows that need the game's modules.
#include <cmath>

#include "data/config/beast.h"
#include "data/config/beast_rank.h"
#include "data/config/beast_skill.h"
#include "data/db/beast.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_benefit_item_data.h"
#include "util/localization/i18n.h"

namespace {

/// Accepts the local player's beasts that pass the test.
template <class Test>
auto Own(Test test) {
  // The player's uid is read once, when the predicate is built, and kept by value together with
  // the test. The result can therefore be handed to Any or First without referring to this
  // function's locals.
  return [player = ModuleRefer::PlayerModule().Uid(), test](const BeastDatabaseCell& beast) {
    return beast.uid == player && test(beast);
  };
}

}  // namespace

std::vector<VipBenefitItemData> BeastMilitaryRankConfigCell::GetBenefitItems() const {
  std::vector<VipBenefitItemData> items;
  // Benefits come first and the reset texts after them. An entry carries either a benefit or a
  // customDesc, as the two loops fill different fields.
  for (const ::Benefit& benefit : Benefit) items.emplace_back().benefit = benefit;
  const std::pair<bool, const char*> resets[] = {
      {ResetSkill, "beast_rank_unlock_reset_skill"},
      {ResetStar, "beast_rank_unlock_reset_enhance"},
      {ResetRankAndSkill, "beast_rank_unlock_reset_plugin"},
      {ResetAll, "beast_rank_unlock_reset_all"},
  };
  for (const auto& [isAllowed, text] : resets)
    if (isAllowed) items.emplace_back().customDesc = Utils::I18N(text);
  return items;
}

// Builds pairs of placeholder and text: "0" is the strength, and the benefits follow from "1" in
// their configured order.
std::vector<std::pair<std::string, std::string>> BeastSkillTypeConfigCell::GetDescParam(
    const BeastSkillMainConfigCell& level) {
  const auto strength = static_cast<float>(level.SkillStrength * level.DisplaySecondRate);
  // Rounds up, so a strength of 12.1 is shown as 13.
  std::vector<std::pair<std::string, std::string>> texts{
      {"0", std::to_string(static_cast<int64_t>(std::ceil(strength)))}};
  for (const Benefit& benefit : level.Benefits)
    texts.emplace_back(
        std::to_string(texts.size()),
        BenefitExtension::GetBenefitDescription(benefit.benefit_id, benefit.benefit_value, false, false));
  return texts;
}

bool BeastSkillMainConfigCell::CheckResourceRequirements() const {
  // A level without resource needs passes, since all_of is true for an empty list.
  return std::ranges::all_of(SkillExpReq, [](const auto& need) {
    return ModuleRefer::ResourceModule().GetResourceAmount(need.first) >= need.second;
  });
}

bool BeastStudyMainConfigCell::HasExpToNextLevel() const {
  return ModuleRefer::BeastStudyModule().ExpOwn() >= GetExpToNextLevel();
}

bool BeastDatabaseCell::CanUpgradeStar() const {
  const BeastStarConfig& stars = ConfigRefer::BeastStarConfig();
  const auto* now = stars.GetByInternalIdAndStar(static_cast<int32_t>(i_beast), star);
  const auto* next = stars.GetByInternalIdAndStar(static_cast<int32_t>(i_beast), star + 1);
  // Both star rows must exist. A beast at star 3 needs rows 3 and 4, so at the last star the
  // answer is false however many genes are owned.
  return now && next && ModuleRefer::BeastModule().GetGeneCount() >= next->GetStartExp();
}

bool BeastDatabase::IsUserOwnBeast(int32_t i_beast) const {
  return Any(
      Own([=](const BeastDatabaseCell& beast) { return beast.is_unlock == 1 && beast.i_beast == i_beast; }));
}

BeastDatabase::RowPointer BeastDatabase::GetBeastInGarrison() const {
  return First(Own([](const BeastDatabaseCell& beast) { return beast.is_defend == 1; }));
}

BeastDatabase::RowPointer BeastDatabase::GetBeastHealing() const {
  return First(Own([](const BeastDatabaseCell& beast) { return beast.is_healing == 1; }));
}

bool BeastDatabase::CanGarrison() const {
  // Nothing can be garrisoned when the player has fewer than two beasts or when one is already
  // defending.
  if (GetAllBeastsByUid(ModuleRefer::PlayerModule().Uid()).size() < 2 || GetBeastInGarrison()) return false;
  // One beast that meets all four conditions is enough: not healing, unlocked, at least 1 stamina
  // and no march.
  return Any(Own([](const BeastDatabaseCell& beast) {
    return beast.is_healing == 0 && beast.is_unlock >= 1 && beast.stamina >= 1 && beast.march_id == 0;
  }));
}

bool BeastDatabase::CanAnyUnlock() const {
  // Looks for a row that exists with is_unlock still 0; a beast without a row does not count.
  return Any(Own([](const BeastDatabaseCell& beast) { return beast.is_unlock == 0; }));
}

bool BeastDatabase::CanAnyEquip() const {
  // The check for open equipment comes first, so no beast is examined while that feature is
  // closed.
  return Beasts::IsEquipmentOpen() &&
         Any(Own([](const BeastDatabaseCell& beast) { return beast.is_unlock == 1 && beast.CanAnyForge(); }));
}

bool BeastDatabase::CanAnyUpgradeRank() const {
  return Beasts::IsEquipmentOpen() && Any(Own([](const BeastDatabaseCell& beast) {
           return beast.is_unlock == 1 && beast.CanUpgradeRank();
         }));
}

bool BeastDatabase::CanAnyUpgradeStar() const {
  // Locked beasts are left out before CanUpgradeStar looks up their star rows.
  return Any(
      Own([](const BeastDatabaseCell& beast) { return beast.is_unlock == 1 && beast.CanUpgradeStar(); }));
}
