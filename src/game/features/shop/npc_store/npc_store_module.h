// NpcStoreModule: the city's market stall, whose goods the server draws. An `index` names one of its slots.
#pragma once

#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/ui/icons/icon_of.h"

class NpcStoreConfigCell;
class NpcStoreGroupConfigCell;

class NpcStoreModule : public BaseModule {
 public:
  using OnFetched = Delegate<void(bool isReady)>;
  static constexpr int32_t GROUP_TYPE_RESOURCE = 1;
  static constexpr int32_t GROUP_TYPE_DIAMOND = 2;

  /// The goods have been fetched.
  bool isReady = false;

  /// Asks for the goods unless they are ready; else it answers at once.
  void FetchData(OnFetched callback);
  /// The goods of a new day.
  void FetchNext(OnFetched callback);
  /// "refresh_total" follows.
  SentRequest Refresh(Lockable lockable);
  /// NpcStoreEvent follows.
  void Buy(int32_t index, Lockable lockable);

  /// When all its goods were last drawn; 0 without a stall.
  int64_t LastDraw() const;
  /// Seconds until the day's new goods; below 0 when they are overdue.
  int64_t GetRefreshTime() const;
  /// Diamonds; 0 is free.
  int32_t GetRefreshPrice() const;
  bool IsCanShowOtherResource() const;

  std::vector<int32_t> GetTotalGoodIndex() const;
  /// Null for a slot without goods, of which the others give nothing.
  const NpcStoreConfigCell* GetConfigCell(int32_t index) const;
  IconOf::Data GetRewardIconData(int32_t index) const;
  std::string GetName(int32_t index) const;
  int32_t GetCount(int32_t index) const;
  /// Before the discount, and with it.
  int32_t GetPrice(int32_t index) const;
  int32_t GetNowPrice(int32_t index) const;
  int32_t GetCostType(int32_t index) const;
  std::string GetCostResourceIcon(int32_t index) const;
  int32_t GetDiscountLevel(int32_t index) const;
  bool IsMaxDiscountLevel(int32_t index) const;
  bool CanBuy(int32_t index) const;

  void OnRegister() override;
  void OnRemove() override { isReady = false; }

 private:
  const NpcStoreGroupConfigCell* GroupOf(int32_t index) const;
  void OnGoodsList(bool success, const BaseServiceResponse& response);
};
