// What the tables say of an offered package.
#include "game/features/shop/iap/package_offer.h"

#include "data/config/purchase.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/kit.h"

// Joins an offered package with its table rows and derives rewards, texts and orders from them. Of
// is the way in: it gives nothing unless both the package's and the group's row are found, so the
// other methods use these two unchecked. Only payment may be null, as it is for a PayId of 0, and
// whoever needs it has to test it.
std::optional<PackageOffer> PackageOffer::Of(const IAPPackageData& package) {
  const IapPackageConfigCell* row = package.IapPackageCell();
  const IapPackageGroupConfigCell* group = package.IapPackageGroupCell();
  if (row == nullptr || group == nullptr) {
    return std::nullopt;
  }
  return PackageOffer{package, row, group, row->PayId != 0 ? row->PayId2Cell() : nullptr};
}

IAPPackageData PackageOffer::Sample(const std::string& group) {
  // The result is dereferenced, so the catalogue must have a package for the sample group.
  return *ModuleRefer::IAPModule().GetIapPackageForBuy(ConfigRefer::IapPackageGroupConfig().s2i(group));
}

std::vector<Reward> PackageOffer::Rewards(bool withLotteryCurrency) const {
  std::vector<Reward> rewards;
  // The currency is added only for a package with a payment, and in front, so that a shortened
  // list still shows it.
  if (const auto currency = withLotteryCurrency && payment ? row->GetCurrencyReward() : std::nullopt) {
    rewards.push_back(*currency);
  }
  rewards.insert(rewards.end(), row->RewardItem.begin(), row->RewardItem.end());
  rewards.insert(rewards.end(), row->AllianceRewardItem.begin(), row->AllianceRewardItem.end());
  return rewards;
}

int32_t PackageOffer::Remaining() const {
  // Four purchases against a Times of 3 give 0, not -1.
  return std::max(0, row->Times - package.pay_times);
}

std::string PackageOffer::LimitText() const {
  const bool comesAgain = group->LastTime > 0 && group->ValidateValue_0 == 0;  // that of a level doesn't
  // Times 3 with one bought reads as 2 remaining. Times 1 reads as once only, unless the group
  // comes again, in which case it is counted as 1; the max keeps the number from falling to 0.
  return row->Infinite() ? ""
         : row->Times == 1 && !comesAgain
             ? Utils::I18N("id_once_only")
             : Utils::I18N("id_only_num_remaining", "0", std::max(1, Remaining()));
}

std::string PackageOffer::Slogan() const {
  return Utils::I18N(row->RewardResource > 0 ? "iap_diamond_content_extra_num" : "iap_diamond_content_num",
                     "0", AmountFormat::Whole(row->BonusDiamond));
}

void PackageOffer::BuyWithMoney() const {
  ModuleRefer::IAPModule().RequestPackageSubmitOrder(row->Id, group->Id, package);
}

void PackageOffer::BuyWithDiamonds() const {
  ModuleRefer::IAPModule().RequestDiamondBuy(*row, *group, package);
}

bool IsLotteryRunning() {
  const auto& lottery = ModuleRefer::IAPModule().DiyLotteryInfo;
  // Without lottery data the answer is false.
  return lottery && lottery->IsInDiyLotteryEvt();
}
