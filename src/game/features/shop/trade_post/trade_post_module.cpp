// The trade post's requests, its market, and the way there.
#include "game/features/shop/trade_post/trade_post_module.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/game_configs.h"
#include "data/config/trading.h"
#include "data/db/city.h"
#include "data/db/trade.h"
#include "data/db/vault.h"
#include "data/tile_type.h"
#include "framework/core/data_utils.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_module.h"
#include "net/requests/trade.h"

// Keeps the market, the black list and the nearest trade post, and sends the orders of the trade.
// Answers to fetching, refreshing and buying goods pass through one handler, which updates the
// shared state before the windows are told. Trade marches need a nearest post, which has to be
// found first through UpdateNeareastTradePost or WithTradePost. That search asks for the list of
// posts and picks the closest open one for the player's city. A change of player drops both the
// market and the post at the next load of goods.
REGISTER_MODULE(TradePostModule, Wake::BeforeFirstData);

namespace {

void TellOfGoods() {
  RaiseEvent(EventConstant::TRADE_GOODS_FETCHED);
}

// Builds a handler that ignores rows of other players and marks the red point with the current
// server time. It captures the pointer and not the text, so the name must outlive the
// subscription.
auto MarkOwnRows(const char* redPoint) {
  return [redPoint](const auto& row) {
    if (row->uid == ModuleRefer::PlayerModule().Uid()) {
      ModuleRefer::RedPointModule().UpdateRedPoint(redPoint, static_cast<uint64_t>(ServerTime::Now()));
    }
  };
}

// Compares squared distances, which order the posts just as real ones would. From (10, 10) a post
// at (13, 14) scores 9 + 16 = 25 and beats one at (16, 10) with 36. A post without a state row
// counts as closed, and of equally near posts the first is taken.
const TradingPostConfigConfigCell* NearestOpenPost(int32_t kid, int32_t x, int32_t y) {
  const auto posts =
      ConfigRefer::TradingPostConfigConfig().All([kid](const TradingPostConfigConfigCell& post) {
        const auto state = DBRefer::TradeDatabase().FindCell(kid, post.InternalId);
        return state && state->unlock == 1;
      });
  const auto nearest = std::ranges::min_element(posts, {}, [x, y](const auto* post) {
    return (x - post->CoordinateX) * (x - post->CoordinateX) +
           (y - post->CoordinateY) * (y - post->CoordinateY);
  });
  return nearest == posts.end() ? nullptr : *nearest;
}

}  // namespace

void TradePostModule::OnRegister() {
  // The payload is stored before the event goes out, because listeners redraw from
  // MarketGoodsList.
  const auto takeGoods = [this](const BaseServiceResponse& response) {
    HandleTradingGoodsPayload(response.payload);
    TellOfGoods();
  };
  Listen().Success<TradeGetGoodsParameter>(takeGoods);
  Listen().Success<TradeRefreshGoodsParameter>(takeGoods);
  Listen().Success<TradeBuyParameter>(takeGoods);
  Listen().On(DBRefer::UserTradeWarehouseDatabase().OnChanged,
              MarkOwnRows(HudRedPointId::ID_TRADEPOST_WAREHOUSE));
  Listen().On(DBRefer::TradeSellSlotDatabase().OnChanged, MarkOwnRows(HudRedPointId::ID_TRADEPOST_SELL));
  // This bounds the search in GetUnlockItemConfigIds.
  TradePostMaxLevel = ConfigRefer::BuildingsConfig().MaxLevel(
      ConfigRefer::BuildingTypeConfig().s2i(CityConstant::MARKETPLACE));
}

int64_t TradePostModule::AutoRefreshCD() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::TRADING_POST_SYSTEM_REFRESH_CD,
                                                      0);
}

int64_t TradePostModule::ManualRefreshCD() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::TRADING_POST_REFRESH_CD, 0);
}

// With a last refresh at 1000 and a cooldown of 300, the result at 1200 is 100 and at 1300 it is
// 0.
int64_t TradePostModule::ManualRefreshCountdown() const {
  return LastManualRefreshTime + ManualRefreshCD() - ServerTime::Now();
}

void TradePostModule::LoadTradePostGoodsList() {
  // The exchange stores the new uid and yields the old one, so a switch of player is noticed once.
  // Without the reset the new player would see the former one's market and march to his post.
  if (const int64_t uid = ModuleRefer::PlayerModule().Uid(); std::exchange(_lastUid, uid) != uid) {
    MarketGoodsList.clear();
    _nearestTradePost = nullptr;
  }
  // With a last refresh at 1000 and a cooldown of 600, the held list serves until 1599 and is
  // asked for again from 1600. An empty list is asked for every time.
  if (!MarketGoodsList.empty() && ServerTime::Now() < LastAutoRefreshTime + AutoRefreshCD()) {
    TellOfGoods();
  } else {
    SendRequest(TradeGetGoodsParameter(), Lockable::Screen());
  }
}

// A payload may be partial: a field it lacks leaves the held value as it was, so answers to
// different requests can share this handler.
void TradePostModule::HandleTradingGoodsPayload(const Json& payload) {
  if (const Json* isOpen = payload.Find("trade_switch")) {
    IsOpenTime = isOpen->AsInt() != 0;
    if (!IsOpenTime) {
      ShowMessage("id_uppercase_oops", "trade_hub_temp_closed_tip");
    }
  }
  LastAutoRefreshTime = payload["auto_refresh_time"].AsLong(LastAutoRefreshTime);
  LastManualRefreshTime = payload["last_refresh_time"].AsLong(LastManualRefreshTime);
  if (const Json* goods = payload.Find("good_list")) {
    MarketGoodsList = DataUtils::ToObject<std::vector<TradePostGoodsData>>(*goods);
    std::ranges::stable_sort(MarketGoodsList, {}, [](const TradePostGoodsData& one) {
      // Goods without a row sort as priority 0.
      return TradingRow::Find(one.config_id).value_or(TradingRow()).Priority;
    });
  }
  // The list is replaced as a whole. An empty object therefore lifts every ban, while a missing
  // one keeps the bans in force.
  if (const Json* forbidden = payload.Find("item_switch")) {
    _blackList.clear();
    for (const auto& [configId, value] : forbidden->Members()) {
      // The row ids are the keys of the object, as text; the values aren't looked at.
      _blackList.push_back(Json(configId).AsInt());
    }
  }
}

void TradePostModule::RequestRefreshGoods(Lockable lockable) {
  SendRequest(TradeRefreshGoodsParameter(), lockable);
}

// The market itself is brought up to date by the listener from OnRegister. The returned request
// lets the caller follow its own purchase as well.
SentRequest TradePostModule::RequestBuyGoods(int64_t item_id, int64_t batch_size, int64_t price,
                                             int64_t quantity, Lockable lockable) {
  return SendRequest(TradeBuyParameter(item_id, batch_size, price, quantity), lockable);
}

void TradePostModule::RequestInSellList() {
  SendRequest(TradeInSellParameter(), Lockable::Screen());
}

void TradePostModule::RequestSlotUnlock(Lockable lockable) {
  SendRequest(TradeUnlockTradeSlotByDiamondParameter(), lockable);
}

void TradePostModule::RequestDelist(int32_t slot_id, Lockable lockable) {
  SendRequest(TradeDelistParameter(slot_id), lockable);
}

void TradePostModule::RequestRelist(int32_t slot_id, Lockable lockable) {
  SendRequest(TradeResellParameter(slot_id), lockable);
}

TradePostModule::SentMarch TradePostModule::RequestListGoods(int32_t slotId, int32_t item_id, int64_t amount,
                                                             int64_t price, Lockable lockable) {
  return StartTradeMarch(TRADE_LIST_GOODS, slotId, item_id, amount, price, lockable);
}

TradePostModule::SentMarch TradePostModule::RequestRetrieveOnSaleGoods(int32_t slot_id, Lockable lockable) {
  return StartTradeMarch(TRADE_RETRIEVE_SOLD, slot_id, 0, 0, 0, lockable);
}

TradePostModule::SentMarch TradePostModule::RequestRetrieveBoughtGoods(Lockable lockable) {
  return StartTradeMarch(TRADE_RETRIEVE_BOUGHT_GOODS, 0, 0, 0, 0, lockable);
}

// The common end of the three march orders; they pass 0 for whatever their type has no use for. It
// doesn't search for a post itself, so an order given too early yields none and is only logged.
// WithTradePost spares callers that case.
TradePostModule::SentMarch TradePostModule::StartTradeMarch(int32_t type, int32_t slot, int32_t item,
                                                            int64_t number, int64_t price,
                                                            Lockable lockable) {
  if (_nearestTradePost == nullptr) {
    NLogger::Warn("No trade post found");
    return std::nullopt;
  }
  return SendRequest(
      TradeStartTradeMarchParameter(_nearestTradePost->CoordinateX, _nearestTradePost->CoordinateY, type,
                                    slot, item, number, price),
      lockable);
}

void TradePostModule::LoadTradeStatus() {
  SendRequest(TradeGetBubbleStatusParameter());
}

// Success and failure both end in the one callback, told apart by its argument.
void TradePostModule::LoadTradePostList(Delegate<void(bool)> callback, const Lockable& lockable) {
  SendRequest(TradeGetTradeListParameter(), lockable)
      .Then(this, [callback] { callback(true); })
      .Else(this, [callback] { callback(false); });
}

void TradePostModule::GetNearestAvailableTradePost(int32_t kid, int32_t x, int32_t y, OnTradePost callback,
                                                   const Lockable& lockable) {
  // Everything is captured by value because the answer comes after this call has returned. The
  // state of the posts is read only then.
  const auto choose = [=](bool success) {
    if (success) callback(NearestOpenPost(kid, x, y));
  };
  LoadTradePostList(choose, lockable);
}

// Without a city there is no place to measure from, so nothing is sent and `then` doesn't run.
void TradePostModule::UpdateNeareastTradePost(const Lockable& lockable, Delegate<void()> then) {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city) {
    return;
  }
  const auto keep = [this, then](const TradingPostConfigConfigCell* nearest) {
    // The post is stored before the signal and before `then`, since both may lead to code that
    // reads it, such as GetTradeMarchTime or StartTradeMarch.
    _nearestTradePost = nearest;
    nearestTradePostChanged();
    if (then) {
      // A caller without `then` gets no toast, which keeps a mere update in the background quiet.
      nearest != nullptr ? then() : Toast("trade_hub_temp_closed_tip");
    }
  };
  GetNearestAvailableTradePost(city->kid, city->map_x, city->map_y,
                               Weakly<const TradingPostConfigConfigCell*>(this, keep), lockable);
}

// A known post lets the order run within this call. Otherwise it waits for the search and is
// dropped if no post is open or the request fails.
void TradePostModule::WithTradePost(const Lockable& button, Delegate<void()> order) {
  if (_nearestTradePost != nullptr) {
    order();
  } else {
    UpdateNeareastTradePost(button, std::move(order));
  }
}

float TradePostModule::GetTradeMarchTime() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (_nearestTradePost == nullptr || !city) {
    return 0;
  }
  const Coordinate home(city->kid, city->map_x, city->map_y);
  // Posts carry only x and y here, so the city's kingdom is used for both ends of the way.
  const Coordinate post(city->kid, _nearestTradePost->CoordinateX, _nearestTradePost->CoordinateY);
  return MarchUtils::CalculateMarchTime(city->kid, MarchUtils::CenterOfThing(home, TileType::City, 0),
                                        MarchUtils::CenterOfThing(post, TileType::TradeHub, 0),
                                        ModuleRefer::StaticMapDataModule().PvPTerrains(),
                                        MarchUtils::GetTradeSpeed());
}

std::string TradePostModule::GetTradeMarchTimeText() const {
  // The cast cuts fractions: 95.8 seconds are shown as 95.
  return _nearestTradePost ? Utils::FormatSimpleTime(static_cast<int64_t>(GetTradeMarchTime())) : "";
}

void TradePostModule::GotoMiniMap(MiniMapItemType mapType) {
  ModuleRefer::MiniMapModule().ShowOnly(mapType);
  MiniMapModule::OpenMiniMap(MiniMapParam::BackToCity());
}
