// The shops' requests and what follows their answers.
#include "game/features/shop/goods/store_module.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_groups.h"
#include "game/ui/amount_format.h"
#include "game/ui/toast_module.h"
#include "net/requests/item.h"

// Fetches the shops' limited goods, sends purchases and brings the local state in line with the
// answers. Each request carries a small record of what was asked, which the handlers set up in
// OnRegister read back. Raw records are kept by shop in storeDataDB; UpdateShopData arranges them
// into allShopItems and then raises ShopChangedEvent. The counter _purchases joins both paths: a
// shop's answer is used only if no answer to BuyItem came in after it was asked. The tier lookups
// at the end measure the player's value against the table.
REGISTER_MODULE(StoreModule);

namespace {

// A shop without a group counts as 0, so the lookups that use this need no null test of their own.
int32_t LimitPropertyOf(int32_t shopGroup) {
  const IStoreGroup* group = StoreGroupUtils::GetStoreGroup(shopGroup);
  return group ? group->GetLimitProperty() : 0;
}

}  // namespace

void StoreModule::OnRegister() {
  Listen().Success<ItemGetShopInfoParameter>(&StoreModule::OnShopInfo);
  Listen().Success<ItemBuyGoodsParameter>(&StoreModule::OnBought);
  Listen().Success<ItemBuyAndUseGoodsParameter>(&StoreModule::OnBoughtAndUsed);
}

std::vector<ShopGroupConfigCell*> StoreModule::AllShops() const {
  return ConfigRefer::ShopGroupConfig().All([](const auto& shop) { return shop.IfShopListDisplay; });
}

const std::vector<ShopCellData>& StoreModule::AllShopItems(const std::string& shopGroup) {
  return AllShopItems(ConfigRefer::ShopGroupConfig().s2i(shopGroup));
}

void StoreModule::RequestData(const std::string& shopGroup) {
  // Question stamps the request with the present _purchases, which OnShopInfo compares when the
  // answer arrives.
  SendRequest(ItemGetShopInfoParameter(shopGroup), {}, Question(shopGroup));
}

void StoreModule::RequestNextSales(const std::string& shopGroup) {
  SendQuietly(ItemGetShopInfoParameter(shopGroup), Question(shopGroup));
}

/// What was asked before a purchase was answered may still hold what has been bought.
void StoreModule::OnShopInfo(const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<ItemGetShopInfoUserData>();
  // Without the record it is unknown which shop the answer belongs to, so it is dropped.
  if (asked == nullptr) {
    return;
  }
  // Suppose the shop was asked at a count of 3 and a purchase was answered meanwhile, which makes
  // it 4. The answer is then dropped and the shop asked again, now stamped with 4. This repeats
  // until no purchase falls between question and answer.
  if (asked->purchases != _purchases) {
    RequestNextSales(asked->shopGroup);
    return;
  }
  const int32_t shopGroup = ConfigRefer::ShopGroupConfig().s2i(asked->shopGroup);
  // A reference into the map, so the assignment below replaces the shop's stored list as a whole.
  // The first answer for a shop creates its entry here.
  ShopItemInfo::List& records = storeDataDB[shopGroup];
  records = DataUtils::ToObject<ShopItemInfo::List>(response.payload);
  // Null entries must go before the list is used: the search in OnBought reads i_shop through each
  // pointer.
  std::erase(records, nullptr);
  UpdateShopData(shopGroup);
}

void StoreModule::UpdateShopData(int32_t shopGroup) {
  // Rebuilds the shop's whole list with the player's value and the server's time of this moment.
  // The elements are replaced, so references to single cells from AllShopItems must not be kept
  // across this call. The event comes last, so that its listeners read the new list.
  allShopItems[shopGroup] =
      ArrangeShop(storeDataDB[shopGroup], shopGroup, LimitPropertyOf(shopGroup), ServerTime::Now());
  RaiseEvent(ShopChangedEvent());
}

SentRequest StoreModule::BuyItem(int32_t shopId, int64_t count, int64_t price) {
  return SendRequest(ItemBuyGoodsParameter(shopId, count, price), {}, BuyItemUserData{shopId, count});
}

void StoreModule::OnBought(const BaseServiceResponse& response) {
  const auto* bought = response.UserDataAs<BuyItemUserData>();
  if (bought == nullptr) {
    return;
  }
  // Counted before the lookups below, so a purchase makes earlier shop answers outdated even if
  // its goods are not found in the table.
  ++_purchases;
  const ShopLinkConfigCell* link = ConfigRefer::ShopLinkConfig().Find(bought->shopID);
  if (link != nullptr) {
    const ShopItemInfo::List& records = storeDataDB[link->Group];
    const auto record = std::ranges::find(records, bought->shopID, &ShopItemInfo::i_shop);
    // Only goods with a record have a stock to lower. It is lowered here without asking the server
    // again: a remainder of 5 and a buyCount of 2 leave 3, and the shop is arranged anew at once.
    if (record != records.end()) {
      (*record)->remainder -= static_cast<int32_t>(bought->buyCount);
      UpdateShopData(link->Group);
    }
  }
  const ItemlistConfigCell* item = link ? link->Itemid2Cell() : nullptr;
  if (item != nullptr) {
    ModuleRefer::ToastModule().AddBasicToast(
        {.icon = item->ImageCentral, .title = "id_buy_success", .content = "id_already_bought_item"},
        {"0", item->LocName(), "1", AmountFormat::Whole(bought->buyCount)});
  }
  // Raised even if the table has no such goods or item, since the purchase has been made. Only the
  // toast and the flying icon need the item.
  RaiseEvent(ShopBuyEvent(bought->shopID));
  if (item != nullptr) {
    FlyIn(item->InternalId, bought->buyCount);
  }
}

SentRequest StoreModule::BuyAndUseItem(std::shared_ptr<ItemBuyAndUseGoodsParameter> request,
                                       Lockable lockable) {
  // Must be filled before the return below moves the request away, as the pointer is empty
  // afterwards.
  const BuyUseUserData bought{static_cast<int32_t>(request->i_shop), request->amount};
  return {std::move(request), lockable, bought};
}

void StoreModule::OnBoughtAndUsed(const BaseServiceResponse& response) {
  const auto* bought = response.UserDataAs<BuyUseUserData>();
  const ShopLinkConfigCell* link = bought ? ConfigRefer::ShopLinkConfig().Find(bought->shopID) : nullptr;
  const ItemlistConfigCell* item = link ? link->Itemid2Cell() : nullptr;
  // One test covers three cases: no record, no goods in the table and no item, because each null
  // above leads to the next.
  if (item == nullptr) {
    return;
  }
  const int64_t used = response.payload["consume_item_amount"].AsLong();  // no more than he needed
  // The toast names the amount from the answer if it is above 0, and otherwise the amount asked
  // for. With 10 asked for, an answer of 7 shows 7 and an answer of 0 shows 10.
  ModuleRefer::ToastModule().AddBasicToast(
      {.icon = item->ImageCentral,
       .title = Utils::I18N("toast_item_used_title"),
       .content = "toast_item_used_description"},
      {"0", item->LocName(), "1", AmountFormat::Whole(used > 0 ? used : bought->buyCount)});
  RaiseEvent(ShopBuyEvent(bought->shopID));
  RaiseEvent(ItemUseEvent(item->InternalId));
}

ShopMainConfigCell* StoreModule::GetShopMainConfigCell(int32_t shopGroup, int32_t id) const {
  return ConfigRefer::ShopMainConfig().GetAvaliableCell(id, LimitPropertyOf(shopGroup));
}

// For a caller that already holds the group, which saves finding it by the shop's number.
ShopMainConfigCell* StoreModule::GetShopMainConfigCell(const IStoreGroup& group, int32_t id) const {
  return ConfigRefer::ShopMainConfig().GetAvaliableCell(id, group.GetLimitProperty());
}

// ShowItemInfo passes this index along with GetAllCells, so it has to count in the order of that
// list.
int32_t StoreModule::GetMaxBuyCellIndex(int32_t shopGroup, int32_t id) const {
  return ConfigRefer::ShopMainConfig().GetAvaliableCellIndex(id, LimitPropertyOf(shopGroup));
}

int64_t StoreModule::GetMaxBuyNumber(int32_t shopGroup, int32_t id) const {
  const ShopMainConfigCell* tier = GetShopMainConfigCell(shopGroup, id);
  return tier ? tier->MaxBuyNumber : 0;
}

std::vector<ShopMainConfigCell*> StoreModule::GetAllCells(int32_t id) const {
  const auto* tiers = ConfigRefer::ShopMainConfig().GetCells(id);
  // Returns a copy of the list, but the cells it points to still belong to the table. An unknown
  // id gives an empty list.
  return tiers ? *tiers : std::vector<ShopMainConfigCell*>();
}

void StoreModule::ShowItemInfo(const ShopCellData& cell) const {
  const ShopLinkConfigCell& link = *cell.baseConfig;
  // The heading and the wording of the levels come from the group, so without one no window is
  // opened.
  if (const IStoreGroup* group = StoreGroupUtils::GetStoreGroup(link.Group)) {
    Open<StoreInfoMediator>({.title = Utils::I18N("id_uppercase_purchase_limit"),
                             .levelText = group->GetLimitPropertyName(),
                             .datalist = GetAllCells(link.InternalId),
                             .current = GetMaxBuyCellIndex(link.Group, link.InternalId),
                             .storeGroup = link.Group});
  }
}
