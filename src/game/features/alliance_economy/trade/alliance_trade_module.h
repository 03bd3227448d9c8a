// AllianceTradeModule: items and resources that the members of an alliance ask of each other, and the limits
// of the day.
//
// Limits are weights. Functions with a `base_value` give how many units of that weight fit, rounded down;
// what is left may be negative.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "data/db/alliance_economy.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/alliance_economy/parameters.h"

class CityTileDatabaseCell;

class AllianceTradeModule : public BaseModule {
 public:
  using Self = AllianceTradeModule;
  using Wish = std::shared_ptr<AllianceTradeDatabaseCell>;
  using Wishes = std::vector<Wish>;
  using WishesByMember = OrderedMap<int64_t, Wishes>;

  static constexpr const char* resourceType = "resource";  // the trade_type; items have those of their groups
  static constexpr const char* goodsType = "item";
  static constexpr const char* allType = "all";
  static constexpr const char* goldType = "gold";  // by which the day's totals know gold

  // ---- Requests ----
  Wish GetPlayerResourceTradeData() const { return GetPlayerItemTradeData(resourceType); }
  Wish GetPlayerItemTradeData(const std::string& type) const;
  /// The others' open requests for resources.
  Wishes GetAllianceResourceTradeData() const;
  /// Everybody's requests for items, in the order in which the members first appear.
  WishesByMember GetTradeGroupByUID() const;
  /// The members of that title among them. Who has left the alliance counts as title 0.
  WishesByMember GetTradeGroupByAllianceTitle(int32_t title, const WishesByMember& map) const;
  Wishes FindAllItemTradeByUID(int64_t uid) const;

  // ---- Asking for items ----
  int64_t GetItemRequestMaxWeight() const;
  int64_t GetItemTodayRequsetLimit() const { return GetItemRequestMaxWeight(); }
  int64_t GetItemRequestAlreadyLimitWeight(const std::string& type) const;
  int64_t GetItemRequestLeftCount(const std::string& type, int32_t base_value) const;

  // ---- Sending items ----
  int64_t GetItemTodayResponseLimit(int64_t base_value) const;
  int64_t GetUserTodayReponseValue(const std::string& type, int64_t base_value) const;
  int64_t GetUserTodayLeftReponseValue(const std::string& type, int64_t base_value) const;

  // ---- Gold, and what a caravan carries ----
  int64_t GetGoldRequsetLimitWeight() const;
  int64_t GetGoldTodayRequsetLimit() const { return GetGoldRequsetLimitWeight(); }
  int64_t GetGoldRequestLimitCount() const;
  int64_t GetUserTodayRequestValue(const std::string& type, int64_t base_value) const;
  int64_t GetUserTodayLeftRequestValue(const std::string& type, int64_t base_value, int64_t weight) const;
  int64_t GetTradeMarchWeight(int64_t weight) const;
  /// Seconds from the player's city to a city of his kingdom.
  float GetTradeMarchTime(int32_t target_x, int32_t target_y) const;

  // ---- Requests to the server ----
  SentRequest SendAskRss(const Lockable& lockable, int64_t i_resource, int64_t amount) const;
  SentRequest SendAskItem(const Lockable& lockable, int64_t i_item, int64_t amount) const;
  SentRequest SendCancelAsk(const Lockable& lockable, int64_t jobid) const;
  /// None without a free place for the caravan, which the player is told.
  std::optional<SentRequest> SendOfferRss(const Lockable& lockable, int64_t uid, int64_t i_resource,
                                          int64_t amount) const;
  SentRequest SendOfferItem(const Lockable& lockable, int64_t uid, int64_t i_item, int64_t amount) const;
  SentRequest SendGetTradeLog(const std::string& type, int64_t page) const;
  /// Nothing is sent for an empty type.
  void SendGetTradeLogResource(const std::string& type, int64_t page) const;

  // ---- The windows. Outside an alliance a toast says that one is needed ----
  void OpenTradeItemUI() const;
  void OpenTradeResourceUI(AllianceAidPage resType) const;
  /// On the page that has something to show.
  void OpenAllianceTrade() const;
  /// Where the player asks for items.
  void OpenRequestWindow() const;

  /// The player's marketplace; null without one.
  std::shared_ptr<CityTileDatabaseCell> CityTile() const;
  /// True until the player has opened the trade today.
  bool ShouldDailyRemind() const;
  void SetDailyReminded() const;

  void OnRegister() override;

  /// What was asked for has changed: the windows fill themselves again.
  void OnAskMessageCallBack() const;
  void OnCancelMessageCallBack() const { OnAskMessageCallBack(); }
  /// The sender's windows follow OnResourceCallBack, so a caravan's departure alone changes nothing.
  void OnOfferRssCallBack() const {}

 private:
  void OnResourceCallBack(bool isSent) const;
};
