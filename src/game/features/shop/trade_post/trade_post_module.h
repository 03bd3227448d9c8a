// TradePostModule: the market of the nearest trade post, where players buy from and sell to each other.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/shop/trade_post/trade_goods.h"

class TradingPostConfigConfigCell;
enum class MiniMapItemType;
struct CompoundTabButtonsData;

class TradePostModule : public BaseModule {
 public:
  // What a trade march is for.
  static constexpr int32_t TRADE_LIST_GOODS = 1;
  static constexpr int32_t TRADE_RETRIEVE_SOLD = 2;
  static constexpr int32_t TRADE_RETRIEVE_BOUGHT_GOODS = 3;
  using OnTradePost = Delegate<void(const TradingPostConfigConfigCell* nearest)>;

  /// The nearest trade post is known, and so is the time of the way.
  Signal<> nearestTradePostChanged;

  std::vector<TradePostGoodsData> MarketGoodsList;  // by priority
  int64_t LastAutoRefreshTime = 0;                  // server seconds
  int64_t LastManualRefreshTime = 0;
  bool IsOpenTime = false;
  int64_t SlotsMax = 0;
  int32_t TradeStatus = 0;  // above 0: the trade post has news for the player
  int32_t TradePostMaxLevel = 0;

  // Seconds.
  static int64_t AutoRefreshCD();
  static int64_t ManualRefreshCD();
  /// At 0 or below the player may refresh.
  int64_t ManualRefreshCountdown() const;

  /// Raises "trade_goods_fetched" while the list is fresh; else asks for it, and the window takes the answer.
  void LoadTradePostGoodsList();
  void HandleTradingGoodsPayload(const Json& payload);
  void RequestRefreshGoods(Lockable lockable);
  SentRequest RequestBuyGoods(int64_t item_id, int64_t batch_size, int64_t price, int64_t quantity,
                              Lockable lockable);

  void RequestInSellList();
  void RequestSlotUnlock(Lockable lockable);
  void RequestDelist(int32_t slot_id, Lockable lockable);
  void RequestRelist(int32_t slot_id, Lockable lockable);
  // Trade marches. Without a nearest trade post nothing is sent. `amount` and `price` are those of batches.
  using SentMarch = std::optional<SentRequest>;  // none when there is no trade post to march to
  SentMarch RequestListGoods(int32_t slotId, int32_t item_id, int64_t amount, int64_t price,
                             Lockable lockable);
  SentMarch RequestRetrieveOnSaleGoods(int32_t slot_id, Lockable lockable);
  SentMarch RequestRetrieveBoughtGoods(Lockable lockable);
  /// Asks for TradeStatus; the building in the city takes the answer.
  void LoadTradeStatus();

  /// The level of the player's trading post.
  static int32_t TradePostLevel();
  bool IsConfigIdForbidden(int32_t configId) const;
  bool IsItemIdForbidden(int32_t itemId) const;
  int32_t GetGoodReq(int32_t configId) const;
  /// Whether the windows list these goods in that category.
  bool IsListedIn(int32_t configId, int32_t category) const;
  /// The goods of the first level from `level` on that opens any, and that level.
  std::vector<int32_t> GetUnlockItemConfigIds(int32_t level, int32_t& outLevel) const;
  /// What the player owns, then what he lacks, then what is locked.
  std::vector<SalableGoodsData> FindSalableGoods() const;
  CompoundTabButtonsData GenerateCompoundTabButtonsData() const;
  /// What lies in the player's warehouse.
  std::vector<WarehouseData> GetUserWarehouseDataList() const;

  void LoadTradePostList(Delegate<void(bool success)> callback, const Lockable& lockable = {});
  /// The callback gets null when none is open, and isn't called when the server doesn't tell.
  void GetNearestAvailableTradePost(int32_t kid, int32_t x, int32_t y, OnTradePost callback,
                                    const Lockable& lockable = {});
  /// `then` follows if there is one. The player is told when there isn't.
  void UpdateNeareastTradePost(const Lockable& lockable = {}, Delegate<void()> then = {});
  /// For orders that need the nearest trade post: at once, or as soon as the server has told it.
  void WithTradePost(const Lockable& button, Delegate<void()> order);
  /// Seconds of one way; 0 without a nearest trade post.
  float GetTradeMarchTime() const;
  /// Empty then.
  std::string GetTradeMarchTimeText() const;
  void GotoMiniMap(MiniMapItemType mapType);

  void OnRegister() override;

 private:
  SentMarch StartTradeMarch(int32_t type, int32_t slot, int32_t item, int64_t number, int64_t price,
                            Lockable lockable);

  std::vector<int32_t> _blackList;
  const TradingPostConfigConfigCell* _nearestTradePost = nullptr;
  int64_t _lastUid = 0;  // whose market is held
};
