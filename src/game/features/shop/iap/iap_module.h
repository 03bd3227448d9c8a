// IAPModule: the catalogue of what the game offers for real money, and the package that it recommends.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "game/features/shop/iap/iap_package_data.h"

class IAPModule : public BaseModule {
 public:
  // Each is none until an answer has brought it.
  std::optional<IAPPackageData::List> PackageList;  // those that can be bought, in the server's order
  std::optional<std::vector<IAPDiamondData>> DiamondList;
  std::shared_ptr<IAPDiyLottery> DiyLotteryInfo;

  void OnRegister() override;
  void OnRemove() override;

  /// Asks for the catalogue; without `send` it only notes that one is on its way.
  void LoadIAPList(bool send);

  /// The offer of a group of packages; null without one.
  std::shared_ptr<IAPPackageData> GetIapPackageForBuy(int32_t packageGroupInternalId) const;
  bool AnyPackageAvaiable() const;
  /// Drawn once, and kept for as long as it can be bought.
  std::shared_ptr<IAPPackageData> GetRecommondPackageData();
  void ClearRecommendPackageData() { _recommendPackage = nullptr; }

 private:
  void OnGetIapPackages(bool result, const BaseServiceResponse& response);
  void TakePackages(const Json& packages);
  std::shared_ptr<IAPPackageData> DrawRecommendation() const;

  std::shared_ptr<IAPPackageData> _recommendPackage;
  bool _isLoading = false;
};
