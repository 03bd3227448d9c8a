// The offers for real money, as the server sends them.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"

class IapPackageConfigCell;
class IapPackageGroupConfigCell;

/// One package on offer.
class IAPPackageData {
 public:
  using List = std::vector<std::shared_ptr<IAPPackageData>>;

  std::string s_iap_package;
  std::string s_iap_package_group;
  int32_t end_time = 0;  // server seconds; below 1 for an offer without end
  int32_t pay_times = 0;
  int32_t display_priority = 0;  // the lowest is recommended
  int32_t is_in_more = 0;        // 0: always on the store's page
  Json more_packages;

  void ReadJson(const Json& token);

  bool IsTimeLimtPackage() const { return end_time > 0; }
  int64_t GetLeftTime() const;
  bool HasExpired() const { return IsTimeLimtPackage() && GetLeftTime() == 0; }
  /// The tables know the package, and the player hasn't bought it as often as they allow.
  bool IsBuyable() const;
  bool HoldsDiamonds() const;
  IapPackageConfigCell* IapPackageCell() const;
  IapPackageGroupConfigCell* IapPackageGroupCell() const;
  /// Further packages of the group, which end with this one; null when the server named none.
  const List* MorePackages();

 private:
  std::optional<List> _morePackages;
};

/// One pack of diamonds on offer.
struct IAPDiamondData {
  std::string s_iap_gold_package;
  int32_t ex_diamond = 0;  // granted on top, for the time being

  void ReadJson(const Json& token);
};

/// The time in which the custom lottery runs, in server seconds.
struct IAPDiyLottery {
  int32_t i_group = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;

  void ReadJson(const Json& token);
  bool IsInDiyLotteryEvt() const;
};
