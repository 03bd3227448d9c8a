// IAPModule: the catalogue of what the game offers for real money, the package that it recommends, and
// orders.
#pragma once

#include <any>
#include <memory>
#include <optional>
#include <vector>

#include "data/config/records.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/service_response.h"
#include "framework/service/successor_request.h"
#include "game/base/amounts.h"
#include "game/features/shop/iap/iap_package_data.h"

class IAPModule : public BaseModule {
 public:
  // Each is none until an answer has brought it.
  std::optional<IAPPackageData::List> PackageList;  // those that can be bought, in the server's order
  std::optional<std::vector<IAPDiamondData>> DiamondList;
  std::shared_ptr<IAPDiyLottery> DiyLotteryInfo;
  std::string LastBuyPackageGroup;  // until the catalogue has told what follows it

  void OnRegister() override;

  /// Asks for the catalogue; without `send` it only notes that one is on its way.
  void LoadIAPList(bool send);
  /// The same when the offers have changed: an answer that is on its way may not know of it, and doesn't count.
  void ReloadIAPList();
  /// Asks for what follows a package whose time is over, now and then until it comes.
  void ReloadWhenExpired(const IAPPackageData& package);
  /// The same for whatever the catalogue still holds, as for a button that no package is left to show.
  void ReloadWhenAnyExpired();

  /// The packages that hold diamonds.
  IAPPackageData::List DiamondPackage() const;
  /// The packages for levels of the stronghold that still have time, the highest level first.
  IAPPackageData::List LevelGiftPackage() const;
  /// The offer of a group of packages; null without one.
  std::shared_ptr<IAPPackageData> GetIapPackageForBuy(int32_t packageGroupInternalId) const;
  bool AnyPackageAvaiable() const;
  /// Drawn once, and kept for as long as it can be bought.
  std::shared_ptr<IAPPackageData> GetRecommondPackageData();
  void ClearRecommendPackageData() { _recommendPackage = nullptr; }

  // What an order's answer says of the offers that follow it.
  void UpdateIapPackage(const IAPPackageData& next);
  void UpdateIapDiamond(const IAPDiamondData& next);

  // Orders for real money. "paymentSuccess" or "paymentFail" follows.
  void RequestPackageSubmitOrder(const std::string& id, const std::string& s_package_group,
                                 const IAPPackageData& packageData);
  SentRequest RequestGoldSubmitOrder(const std::string& id);
  SentRequest RequestSavingPotSubmitOrder();
  /// Asks the player first.
  void RequestDiamondBuy(const IapPackageConfigCell& cell, const IapPackageGroupConfigCell& groupCell,
                         const IAPPackageData& packageData);

  void ResetBoughtRecord() { _hasBought = false; }
  /// Once a day, a player who has paid since that reset is advised to bind his account.
  void TryShowAccountBinding() const;

 private:
  static std::vector<Reward> ContentsOf(const IAPPackageData& package);

  /// Goes with the order of a package. The catalogue may be replaced before the payment is over.
  struct IapSender {
    IAPPackageData packageData;
    std::vector<Reward> contents = ContentsOf(packageData);  // as they are offered when it is ordered
  };

  /// False while another question for the catalogue is under way.
  bool BeginLoading();
  Amounts ContentsOfPack(const std::string& id) const;
  SentRequest SubmitOrder(const std::string& id, int32_t payType, const std::string& group,
                          std::any sender = {});
  void OnSubmitOrder(bool result, const BaseServiceResponse& response);
  void OnDiamondBuy(const BaseServiceResponse& response);
  /// A late payment comes when the player has gone on: then the news waits until he is free.
  void HandlePaymentSuccess(std::optional<IapSender> sender, bool isAwaited);
  void OnLotteryChanged();
  void OnGetIapPackages(bool result, const BaseServiceResponse& response);
  void TakePackages(const Json& packages);
  std::shared_ptr<IAPPackageData> DrawRecommendation() const;

  std::shared_ptr<IAPPackageData> _recommendPackage;
  bool _isLoading = false;
  bool _isOutdated = false;  // what is loading was asked for before the last change
  SuccessorRequest _successors;
  bool _hasBought = false;
};
