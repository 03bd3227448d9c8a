#include "game/features/shop/goods/item_offer.h"

#include "data/config/shop.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/shop_links.h"

// Looks up the item's normal shop link and opens the purchase window at its price, or the packages
// without one.
void OfferItem(int32_t item) {
  if (const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item)) {
    Open<StoreBuyMediator>(
        {.baseConfig = offer, .price = offer->Price, .currencyType = offer->CurrencyType()});
  } else {
    Utils::OpenIAPDefaultShop();
  }
}
