// Rebates and limits of purchase packages.
#include "data/config/purchase.h"

#include "data/config/lottery.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_module.h"
#include "util/localization/i18n.h"

namespace {

constexpr int32_t kLevelPackage = 3;  // a value of IapPackageGroupConfigCell::Type

std::optional<Reward> RebateOf(const IapPlatformConfigCell* product) {
  const auto lottery = product ? ModuleRefer::IAPModule().DiyLotteryInfo : nullptr;
  const DiyLotteryGroupConfigCell* group =
      lottery ? ConfigRefer::DiyLotteryGroupConfig().Find(lottery->i_group) : nullptr;
  if (!group) return std::nullopt;
  const auto count = static_cast<int32_t>(product->ChargeRebateCurrencyRate * group->ActivityItemNumBase);
  return Reward{group->ActivityItem, std::max(1, count)};
}

}  // namespace

std::optional<Reward> IapPackageConfigCell::GetCurrencyReward() const {
  return RebateOf(PayId2Cell());
}
std::optional<Reward> IapGoldPackageConfigCell::GetCurrencyReward() const {
  return RebateOf(PayId2Cell());
}

std::string IapGoldPackageConfigCell::LocLimit() const {
  return Type == 1 ? Utils::I18N("id_once_only") : Type == 2 ? Utils::I18N("id_once_daily") : "";
}

bool IapPackageGroupConfig::HasLevelPackage(int32_t level) const {
  return First([level](const IapPackageGroupConfigCell& row) {
    return row.Type == kLevelPackage && row.ValidateValue_0 == level;
  });
}

IapPackageGroupConfigCell* IapPackageGroupConfig::GetIapPackageForBuy(int32_t internalId) const {
  return FindLoaded(internalId);
}
