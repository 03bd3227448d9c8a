// A level's perks are the benefits of its row, and the features whose constants name it or a lower level.
#include "game/features/player/vip/vip_benefit_pairs.h"

#include <algorithm>
#include <array>

#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "game/base/game_config_name_constant.h"
#include "util/localization/i18n.h"

namespace {

struct FeaturePerk {
  const char* text;
  const char* levelConstant;
};

// Each feature's text, with the name of the constant that holds the level from which it is open.
constexpr std::array FeaturePerks{
    FeaturePerk{"vip_explorer_challenge_skip", GameConfigNameConstant::CITY_PVE_SKIP_BATTLE_VIP_LEVEL},
    FeaturePerk{"vip_explorer_challenge_speedup", GameConfigNameConstant::CITY_PVE_SPEEDUP_BATTLE_VIP_LEVEL},
    FeaturePerk{"vip_quick_switch_equip", GameConfigNameConstant::ONE_KEY_CHANGE_EQUIP_NEED_VIP_LEVEL},
    FeaturePerk{"vip_quick_switch_talent", GameConfigNameConstant::DOUBLE_TALENT_VIP_LEVEL},
};

// When the lower level lacks the benefit, the left side still gets a copy of it, marked isNull, so
// that the cell can find its name. A rise from 5 to 8 sets isBetter; 8 on both sides doesn't.
VipBenefitPair CompareBenefit(const Benefit& benefit, const VipConfigCell* lower) {
  const Benefit* before = lower ? lower->BenefitDict().Get(benefit.benefit_id, nullptr) : nullptr;
  return {{.benefit = before ? *before : benefit, .isNull = before == nullptr},
          {.benefit = benefit, .isBetter = benefit.benefit_value != (before ? before->benefit_value : 0)}};
}

// Smaller comes first. New features get 0 because they never set isBetter, new benefits 10,
// changed values 100, and the rest 1000.
int PriorityOf(const VipBenefitPair& pair) {
  if (pair.leftData.isNull) {
    return pair.rightData.isBetter ? 10 : 0;
  }
  return pair.rightData.isBetter ? 100 : 1000;
}

}  // namespace

std::vector<VipBenefitPair> GetBenefitPairs(int32_t lvLeft, int32_t lvRight) {
  std::vector<VipBenefitPair> pairs;
  for (const FeaturePerk& perk : FeaturePerks) {
    const int32_t level = ConfigRefer::GameConfigsConfig().GetIntValue(perk.levelConstant, 0);
    // With a constant of 5, level 4 leaves the feature out, level 5 shows it as new, and level 7
    // shows it on both sides.
    if (lvRight >= level) {
      const std::string text = Utils::I18N(perk.text);
      pairs.push_back({{.isNull = lvRight == level, .customDesc = text}, {.customDesc = text}});
    }
  }
  const VipConfig& levels = ConfigRefer::VipConfig();
  if (const VipConfigCell* higher = levels.GetVipConfig(lvRight)) {
    for (const Benefit& benefit : higher->Benefits) {
      pairs.push_back(CompareBenefit(benefit, levels.GetVipConfig(lvLeft)));
    }
  }
  // Being stable, the sort keeps perks of equal priority in the order of the table and the
  // configuration.
  std::ranges::stable_sort(pairs, {}, &PriorityOf);
  return pairs;
}
