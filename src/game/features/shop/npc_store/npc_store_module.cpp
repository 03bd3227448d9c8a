// Fetches, refreshes and buys the stall's goods.
#include "game/features/shop/npc_store/npc_store_module.h"

#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/rewards.h"
#include "framework/service/quiet_request.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/goods_name.h"
#include "net/requests/player.h"

REGISTER_MODULE(NpcStoreModule);

namespace {

std::shared_ptr<NpcStoreDatabaseCell> OwnStall() {
  return DBRefer::NpcStoreDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

int32_t RewardOf(const NpcStoreConfigCell& goods) {
  return goods.ItemReward > 0 ? goods.ItemReward : goods.ResourceReward;
}

template <class Row>
int32_t ColumnOf(const Row* row, int32_t Row::*column) {
  return row ? row->*column : 0;
}

}  // namespace

void NpcStoreModule::OnRegister() {
  Listen().Answer<PlayerNpcStoreGoodsListParameter>(&NpcStoreModule::OnGoodsList);
  Listen().Success<PlayerNpcStoreRefreshGoodsParameter>([] { RaiseEvent(EventConstant::REFRESH_TOTAL); });
}

void NpcStoreModule::FetchData(OnFetched callback) {
  if (isReady) {
    callback(true);
  } else {
    SendRequest(PlayerNpcStoreGoodsListParameter(), Lockable::Screen(), std::move(callback));
  }
}

void NpcStoreModule::FetchNext(OnFetched callback) {
  isReady = false;
  SendQuietly(PlayerNpcStoreGoodsListParameter(), std::move(callback));
}

void NpcStoreModule::OnGoodsList(bool success, const BaseServiceResponse& response) {
  isReady = isReady || success;
  if (const auto* callback = response.UserDataAs<OnFetched>()) {
    (*callback)(isReady);
  }
}

SentRequest NpcStoreModule::Refresh(Lockable lockable) {
  return SendRequest(PlayerNpcStoreRefreshGoodsParameter(), lockable);
}

void NpcStoreModule::Buy(int32_t index, Lockable lockable) {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  SendRequest(PlayerNpcStoreBuyGoodsParameter(index, goods ? goods->InternalId : 0), lockable)
      .Then(this, [index] {
        NpcStoreEvent event(NpcStoreEvent::ONG_GOOD_CHANGED);
        event.Index = index;
        RaiseEvent(event);
      });
}

int64_t NpcStoreModule::LastDraw() const {
  const auto stall = OwnStall();
  return stall ? stall->last_sync_time : 0;
}

int64_t NpcStoreModule::GetRefreshTime() const {
  constexpr int64_t SecondsOfADay = 86400;
  const auto stall = OwnStall();
  if (!stall) {
    return 0;
  }
  const int64_t drawn = stall->last_sync_time;
  const int64_t midnight = drawn - drawn % SecondsOfADay + SecondsOfADay;
  return midnight - std::max(drawn, ServerTime::Now());
}

int32_t NpcStoreModule::GetRefreshPrice() const {
  const auto& prices = ConfigRefer::NpcStoreRefreshPriceConfig();
  const auto stall = OwnStall();
  const int64_t number = std::min<int64_t>((stall ? stall->refresh_times : 0) + 1, prices.Count());
  const std::string id = "npc_store_refresh_price_" + std::to_string(number);
  const NpcStoreRefreshPriceConfigCell* price = prices.Find(id);
  NLogger::Assert(price != nullptr, "can not find refresh price cell and id is {0}", id);
  return price ? price->Price : 0;
}

bool NpcStoreModule::IsCanShowOtherResource() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >=
         ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::BASIC_RESOURCE_UNLOCK_LEVEL, 0);
}

std::vector<int32_t> NpcStoreModule::GetTotalGoodIndex() const {
  const auto stall = OwnStall();
  return stall ? stall->GetAllGoods() : std::vector<int32_t>();
}

const NpcStoreConfigCell* NpcStoreModule::GetConfigCell(int32_t index) const {
  const auto stall = OwnStall();
  NLogger::Assert(stall != nullptr, "can not found database goods");
  const NpcStoreConfigCell* goods =
      stall ? ConfigRefer::NpcStoreConfig().Find(stall->GetNpcGoodId(index)) : nullptr;
  NLogger::Assert(!stall || goods, "can not found config goods");
  return goods;
}

const NpcStoreGroupConfigCell* NpcStoreModule::GroupOf(int32_t index) const {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  return goods ? goods->GroupId2Cell() : nullptr;
}

IconOf::Data NpcStoreModule::GetRewardIconData(int32_t index) const {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  return goods ? IconOf::Goods(RewardOf(*goods)) : nullptr;
}

std::string NpcStoreModule::GetName(int32_t index) const {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  return goods ? GoodsName::ColoredOf(RewardOf(*goods)) : "";
}

int32_t NpcStoreModule::GetCount(int32_t index) const {
  return ColumnOf(GetConfigCell(index), &NpcStoreConfigCell::RewardValue);
}

int32_t NpcStoreModule::GetPrice(int32_t index) const {
  return ColumnOf(GetConfigCell(index), &NpcStoreConfigCell::InitCostValue);
}

int32_t NpcStoreModule::GetNowPrice(int32_t index) const {
  return ColumnOf(GetConfigCell(index), &NpcStoreConfigCell::CurrentCostValue);
}

int32_t NpcStoreModule::GetCostType(int32_t index) const {
  return ColumnOf(GroupOf(index), &NpcStoreGroupConfigCell::GroupType);
}

int32_t NpcStoreModule::GetDiscountLevel(int32_t index) const {
  return ColumnOf(GroupOf(index), &NpcStoreGroupConfigCell::DiscountLevel);
}

std::string NpcStoreModule::GetCostResourceIcon(int32_t index) const {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  const ResourceMainConfigCell* resource =
      goods && goods->CostResource > 0 ? goods->CostResource2Cell() : nullptr;
  return resource ? resource->Icon : "";
}

bool NpcStoreModule::IsMaxDiscountLevel(int32_t index) const {
  const int32_t level = GetDiscountLevel(index);
  return !ConfigRefer::NpcStoreGroupConfig().First(
      [level](const auto& group) { return group.DiscountLevel > level; });
}

bool NpcStoreModule::CanBuy(int32_t index) const {
  const NpcStoreConfigCell* goods = GetConfigCell(index);
  return goods &&
         ModuleRefer::ResourceModule().GetResourceAmount(goods->CostResource) >= goods->CurrentCostValue;
}
