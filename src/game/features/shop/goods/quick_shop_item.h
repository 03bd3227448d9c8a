// QuickShopItem: an item that a window uses from the bag or, when there is none, buys and uses at once.
//
//   const QuickShopItem _item{"item_lord_rename"};
//   _item.Use<ItemUseLordRenameParameter>(_buttonUse, name);
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "framework/service/send_request.h"

class ItemBuyAndUseGoodsParameter;
class ItemUseItemParameter;
class ShopLinkConfigCell;

class QuickShopItem {
 public:
  /// Its offer is that of the row "shop_quick_<itemId>".
  explicit QuickShopItem(std::string itemId) : _itemId(std::move(itemId)) {}

  int32_t InternalId() const;
  int64_t Owned() const;
  /// In diamonds; 0 without an offer.
  int64_t Price() const;

  // None without an offer. `target`: the arguments of the request behind the item and its amount.
  template <class Request, class... A>
  SentRequest Use(const Lockable& lockable, A... target) const {
    return SendUse(std::make_shared<Request>(InternalId(), 1, target...), lockable);
  }
  template <class Request, class... A>
  std::optional<SentRequest> BuyAndUse(const Lockable& lockable, A... target) const {
    const int32_t offer = OfferId();
    return offer ? std::optional(SendBuyAndUse(std::make_shared<Request>(offer, 1, target...), lockable))
                 : std::nullopt;
  }

 private:
  const ShopLinkConfigCell* Offer() const;
  int32_t OfferId() const;
  static SentRequest SendUse(std::shared_ptr<ItemUseItemParameter> request, const Lockable& lockable);
  static SentRequest SendBuyAndUse(std::shared_ptr<ItemBuyAndUseGoodsParameter> request,
                                   const Lockable& lockable);

  std::string _itemId;
};
