// Reads offers, and tells which of them can still be had.
#include "game/features/shop/iap/iap_package_data.h"

#include <algorithm>

#include "data/config/purchase.h"
#include "data/db/row_time.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"

// Turns the server's JSON into offers and answers what the shop asks of them: time, purchases
// left, contents. An offer keeps just the ids of its table rows and looks them up at each
// question; a missing row counts as not buyable and without diamonds. Nested packages stay raw
// JSON until MorePackages is first called, so ReadJson has to come before that.
void IAPPackageData::ReadJson(const Json& token) {
  s_iap_package = token["s_iap_package"].AsText();
  s_iap_package_group = token["s_iap_package_group"].AsText();
  end_time = token["end_time"].AsInt();
  pay_times = token["pay_times"].AsInt();
  display_priority = token["display_priority"].AsInt();
  is_in_more = token["is_in_more"].AsInt();
  more_packages = token["more_packages"];
}

int64_t IAPPackageData::GetLeftTime() const {
  return RowTime::Until(end_time);
}

bool IAPPackageData::IsBuyable() const {
  const IapPackageConfigCell* row = IapPackageCell();
  // With Times at 3, a pay_times of 2 still passes and 3 doesn't; an Infinite row ignores the
  // count.
  return row != nullptr && (row->Infinite() || pay_times < row->Times);
}

bool IAPPackageData::HoldsDiamonds() const {
  const IapPackageConfigCell* row = IapPackageCell();
  return row != nullptr && row->RewardResource > 0;
}

IapPackageConfigCell* IAPPackageData::IapPackageCell() const {
  return ConfigRefer::IapPackageConfig().Find(s_iap_package);
}

IapPackageGroupConfigCell* IAPPackageData::IapPackageGroupCell() const {
  return ConfigRefer::IapPackageGroupConfig().Find(s_iap_package_group);
}

const IAPPackageData::List* IAPPackageData::MorePackages() {
  if (more_packages.IsNull()) {
    return nullptr;
  }
  // Parsed on the first call and kept, so later calls return the same list.
  if (!_morePackages) {
    _morePackages = DataUtils::ToObject<List>(more_packages);
    // Null entries have to go first, because the loop below dereferences each one.
    std::erase(*_morePackages, nullptr);
    for (const auto& package : *_morePackages) {
      package->s_iap_package_group = s_iap_package_group;
      package->end_time = end_time;
      package->display_priority = display_priority;
    }
  }
  return &*_morePackages;
}

void IAPDiamondData::ReadJson(const Json& token) {
  s_iap_gold_package = token["s_iap_gold_package"].AsText();
  ex_diamond = token["ex_diamond"].AsInt();
}

void IAPDiyLottery::ReadJson(const Json& token) {
  i_group = token["i_group"].AsInt();
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
}

bool IAPDiyLottery::IsInDiyLotteryEvt() const {
  const int64_t now = ServerTime::Now();
  // Both ends are exclusive: with 100 and 200 the lottery runs from 101 to 199.
  return start_time < now && now < end_time;
}
