// PackageOffer: a package of the catalogue together with its rows, as every window that sells it needs it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/config/records.h"
#include "game/features/shop/iap/iap_package_data.h"

class IapPlatformConfigCell;

struct PackageOffer {
  IAPPackageData package;
  const IapPackageConfigCell* row = nullptr;
  const IapPackageGroupConfigCell* group = nullptr;
  const IapPlatformConfigCell* payment = nullptr;  // null for a package that only diamonds buy

  /// None when the tables lack the package or its group.
  static std::optional<PackageOffer> Of(const IAPPackageData& package);
  /// A package of the tables, for the windows' samples.
  static IAPPackageData Sample(const std::string& group);

  /// The lottery's currency if it is wanted and there is any, the items, then the alliance's items.
  std::vector<Reward> Rewards(bool withLotteryCurrency = true) const;
  /// How often it can still be bought; 0 for a package without a limit.
  int32_t Remaining() const;
  /// Empty for a package without a limit.
  std::string LimitText() const;
  std::string Slogan() const;

  void BuyWithMoney() const;
  void BuyWithDiamonds() const;
};

/// Whether purchases bring the lottery's currency at present.
bool IsLotteryRunning();
