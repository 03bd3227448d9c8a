// Takes the server's catalogue, and draws the recommendation from it.
#include "game/features/shop/iap/iap_module.h"

#include <algorithm>
#include <limits>

#include "data/config/purchase.h"
#include "framework/core/data_utils.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/features/shop/iap/iap_helper.h"
#include "net/requests/player.h"
#include "util/format/math_utils.h"

// Keeps the catalogue in step with the server and picks the package to recommend. Requests pass
// through BeginLoading, which lets one out at a time, and the answer lands in OnGetIapPackages,
// which takes over its parts and raises IAP_LIST_UPDATE. Alliance and lottery events, expired
// packages and orders lead to a reload. The recommendation points into PackageList, so
// TakePackages moves it to the new list's package of the same group.
REGISTER_MODULE(IAPModule);

namespace {

// The result shares ownership with the list, so it outlives a catalogue that replaces that list.
// No list and no match both give null.
template <class Test>
std::shared_ptr<IAPPackageData> FirstPackage(const std::optional<IAPPackageData::List>& packages, Test test) {
  if (!packages) {
    return nullptr;
  }
  const auto found = std::ranges::find_if(*packages, [&test](const auto& package) { return test(*package); });
  return found == packages->end() ? nullptr : *found;
}

}  // namespace

void IAPModule::OnRegister() {
  Listen().Answer<PlayerGetIapPackagesParameter>(&IAPModule::OnGetIapPackages);
  Listen().Answer<PlayerSubmitOrderParameter>(&IAPModule::OnSubmitOrder);
  Listen().Success<PlayerDiamondBuyIapParameter>(&IAPModule::OnDiamondBuy);
  // Some packages are only for allies.
  Listen().Event(EventConstant::JOIN_ALLIANCE, &IAPModule::ReloadIAPList);
  Listen().Event(EventConstant::LEAVE_ALLIANCE, &IAPModule::ReloadIAPList);
  Listen().Event(EventConstant::LOTTERY_ENABLE_STATE_CHANGE, &IAPModule::OnLotteryChanged);
  Listen().EverySecond([] { IAPHelper::TellOfEarlierPurchases(); });
}

void IAPModule::LoadIAPList(bool send) {
  // BeginLoading stands first on purpose: even without `send` it sets the flag, so later calls ask
  // nothing until an answer clears it.
  if (BeginLoading() && send) {
    SendRequest(PlayerGetIapPackagesParameter());
  }
}

void IAPModule::ReloadIAPList() {
  // Must be read before BeginLoading, which sets _isLoading itself. If a load is under way,
  // nothing is sent now, and OnGetIapPackages asks again because of this mark.
  _isOutdated = _isLoading;
  if (BeginLoading()) {
    SendQuietly(PlayerGetIapPackagesParameter());  // the player hasn't asked for it
  }
}

bool IAPModule::BeginLoading() {
  // The exchange sets the flag and returns its old value. The Uid is tested first, so that a call
  // while it is 0 leaves the flag alone and doesn't block later loads.
  return ModuleRefer::PlayerModule().Uid() != 0 && !std::exchange(_isLoading, true);
}

/// Packages promise the lottery's currency only while it runs.
void IAPModule::OnLotteryChanged() {
  const bool isGoing = ModuleRefer::DiyLotteryModule().State() == DiyLotteryActivityState::DIY_GOING;
  // Reloads only when the catalogue disagrees with the lottery: running while the last answer
  // brought no info, or over while the info is still there.
  if (PackageList && isGoing != (DiyLotteryInfo != nullptr)) {
    ReloadIAPList();
  }
}

void IAPModule::ReloadWhenExpired(const IAPPackageData& package) {
  // The order matters: BeginLoading sets the flag, so it may run only when the request will really
  // be sent.
  if (package.HasExpired() && _successors.IsDue(package.end_time) && BeginLoading()) {
    SendQuietly(PlayerGetIapPackagesParameter());
  }
}

void IAPModule::ReloadWhenAnyExpired() {
  if (PackageList) {
    // At most one request goes out, since the first that starts loading makes BeginLoading refuse
    // the rest.
    std::ranges::for_each(*PackageList, [this](const auto& package) { ReloadWhenExpired(*package); });
  }
}

void IAPModule::OnGetIapPackages(bool result, const BaseServiceResponse& response) {
  // Cleared for a failed answer too, or no catalogue would be asked for again.
  _isLoading = false;
  if (std::exchange(_isOutdated, false)) {
    ReloadIAPList();
    // With a list in hand the outdated answer is dropped and the new one awaited. Without any, it
    // is still used, as better than nothing.
    if (PackageList) {
      return;
    }
  }
  const Json& catalogue = response.payload;
  if (!result || !catalogue.IsObject()) {
    return;
  }
  if (const Json* packages = catalogue.Find("package")) {
    TakePackages(*packages);
  } else {
    _recommendPackage = nullptr;
  }
  if (const Json* diamonds = catalogue.Find("gold")) {
    DiamondList = DataUtils::ToObject<std::vector<IAPDiamondData>>(*diamonds);
  }
  DiyLotteryInfo = DataUtils::ToObject<std::shared_ptr<IAPDiyLottery>>(catalogue["diy_lottery"]);
  RaiseEvent(EventConstant::IAP_LIST_UPDATE);
  // Cleared last, so the group is still there while the event is raised.
  LastBuyPackageGroup.clear();
}

void IAPModule::TakePackages(const Json& packages) {
  IAPPackageData::List offered;
  // Answers that can't be parsed leave the old list and recommendation as they are.
  if (!DataUtils::TryParse(packages, offered)) {
    return;
  }
  // Null entries go here, which is why the loops over PackageList dereference its packages
  // unchecked.
  std::erase_if(offered, [](const auto& package) { return !package || !package->IsBuyable(); });
  PackageList = std::move(offered);
  if (_recommendPackage) {
    // The search still reads the old recommendation, which is replaced only when it returns. If
    // its group is gone, the result is null.
    _recommendPackage = FirstPackage(PackageList, [this](const IAPPackageData& package) {
      return package.s_iap_package_group == _recommendPackage->s_iap_package_group;
    });
  }
}

void IAPModule::UpdateIapPackage(const IAPPackageData& next) {
  // value_or copies the list but not the packages, which are shared, so the changes reach
  // PackageList and the recommendation too.
  for (const auto& package : PackageList.value_or(IAPPackageData::List())) {
    if (package->s_iap_package_group == next.s_iap_package_group) {
      package->s_iap_package = next.s_iap_package;
      package->pay_times = next.pay_times;
      package->end_time = next.end_time;
      package->display_priority = next.display_priority;
    }
  }
}

void IAPModule::UpdateIapDiamond(const IAPDiamondData& next) {
  if (!DiamondList) {
    return;
  }
  // Packs are held by value, unlike packages, so the one to change must be found in the list
  // itself. An unknown id changes nothing.
  const auto pack =
      std::ranges::find(*DiamondList, next.s_iap_gold_package, &IAPDiamondData::s_iap_gold_package);
  if (pack != DiamondList->end()) {
    pack->ex_diamond = next.ex_diamond;
  }
}

IAPPackageData::List IAPModule::DiamondPackage() const {
  auto packages = PackageList.value_or(IAPPackageData::List());
  std::erase_if(packages, [](const auto& package) { return !package->HoldsDiamonds(); });
  return packages;
}

IAPPackageData::List IAPModule::LevelGiftPackage() const {
  auto packages = PackageList.value_or(IAPPackageData::List());
  std::erase_if(packages, [](const auto& package) {
    return package->GetLeftTime() <= 0 || !LevelGiftModule::IsLevelPackage(*package);
  });
  // Stable, so packages of equal level keep the server's order.
  std::ranges::stable_sort(packages, std::greater(), [](const auto& package) {
    return package->IapPackageGroupCell()->ValidateValue_0;
  });
  return packages;
}

std::shared_ptr<IAPPackageData> IAPModule::GetIapPackageForBuy(int32_t packageGroupInternalId) const {
  const auto* group = ConfigRefer::IapPackageGroupConfig().GetIapPackageForBuy(packageGroupInternalId);
  return FirstPackage(PackageList, [group](const IAPPackageData& package) {
    return group != nullptr && package.IapPackageGroupCell() == group;
  });
}

bool IAPModule::AnyPackageAvaiable() const {
  const auto first = FirstPackage(PackageList, [](const IAPPackageData& package) {
    return package.IapPackageCell() != nullptr && !package.HasExpired();
  });
  return first && first->IsBuyable();
}

std::shared_ptr<IAPPackageData> IAPModule::GetRecommondPackageData() {
  if (_recommendPackage && !_recommendPackage->HasExpired() && _recommendPackage->IsBuyable()) {
    return _recommendPackage;
  }
  const auto drawn = AnyPackageAvaiable() ? DrawRecommendation() : nullptr;
  // When nothing is drawn the caller gets null, but the old recommendation stays, and TakePackages
  // can still move it to its group's next package.
  if (drawn) {
    _recommendPackage = drawn;
  }
  return drawn;
}

/// By their groups' weights, among the packages of the best rank.
std::shared_ptr<IAPPackageData> IAPModule::DrawRecommendation() const {
  // The lowest number is the best rank. PackageList needs no check, because the caller has already
  // found a package in it.
  int32_t minPriority = std::numeric_limits<int32_t>::max();
  for (const auto& package : *PackageList) {
    if (package->IsBuyable()) {
      minPriority = std::min(minPriority, package->display_priority);
    }
  }
  IAPPackageData::List candidates;
  std::vector<int> weights;
  for (const auto& package : *PackageList) {
    if (package->display_priority != minPriority) {
      continue;
    }
    const IapPackageGroupConfigCell* group = package->IapPackageGroupCell();
    if (group == nullptr) {
      return nullptr;
    }
    candidates.push_back(package);
    weights.push_back(group->ChestDisplayRate);
  }
  // Candidates and weights grow side by side, so the index drawn from one fits the other. With
  // priorities 3, 1, 1 and rates 50, 30, 10, only the last two take part, weighted 30 to 10.
  return candidates.empty() ? nullptr : candidates[static_cast<size_t>(MathUtils::RandomByWeight(weights))];
}
