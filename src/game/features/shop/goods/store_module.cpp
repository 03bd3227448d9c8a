// The shops' requests.
#include "game/features/shop/goods/store_module.h"

#include "game/base/module_catalogue.h"
#include "net/requests/item.h"

REGISTER_MODULE(StoreModule);

void StoreModule::BuyAndUseItem(std::shared_ptr<ItemBuyAndUseGoodsParameter> request, Lockable lockable) {
  SentRequest(std::move(request), lockable, {});
}
