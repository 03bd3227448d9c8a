// SingleItemUseOrBuyMediator: uses one item, or buys and uses it for diamonds when the player has none.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/item_header.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"
#include "net/requests/item.h"
#include "util/ui/ui_utils.h"

// Shows one item with a use button if the player owns any, or a button that buys and uses it for
// diamonds if not. OnOpen finds the item and its shop offer, and UpdateUI draws the state of the
// bag, again after each change of goods. Clicks go through DoWhenFree to UseItem or BuyAndUseItem,
// and the window closes once a request is sent. UpdateUI and both of these read the configuration
// pointers unchecked, so they rely on OnOpen having found them.
class SingleItemUseOrBuyMediator : public Window<SingleItemUseOrBuyParameter> {
 public:
  using Self = SingleItemUseOrBuyMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const SingleItemUseOrBuyParameter& given) override;
  void UpdateUI(const SingleItemUseOrBuyParameter& given);
  void OnGoodsChanged();
  void OnUseClick() { DoWhenFree(*this, _useButton, Weakly(this, &Self::UseItem)); }
  void OnBuyAndUseClick() {
    // OnGoodsChanged marks _sale when this button takes the place of the use button. The check
    // keeps a click that was meant for using from spending diamonds.
    if (_sale.IsSeen()) DoWhenFree(*this, _buyAndUseButton, Weakly(this, &Self::BuyAndUseItem));
  }
  void UseItem();
  void BuyAndUseItem();
  void CloseIfSent(const SentRequest& request);

  Ref<engine::Text> _title;
  Ref<ItemHeader> _item;
  Ref<engine::Text> _own;
  Ref<engine::Button> _useButton;
  Ref<engine::Text> _useText;
  Ref<engine::Button> _buyAndUseButton;
  Ref<engine::Text> _buyAndUseText;
  Ref<PriceTag> _price;
  RecentChange _sale;  // instead of the last item that he had

  // Both pointers are set in OnOpen and refer to configuration rows that this window does not own.
  const ItemlistConfigCell* _itemConfigCell = nullptr;
  const ShopLinkConfigCell* _shopConfigCell = nullptr;
};

REGISTER_WINDOW(SingleItemUseOrBuyMediator);

void SingleItemUseOrBuyMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Sample([] {
    return SingleItemUseOrBuyParameter{.ItemId = ItemName::ITEM_MARCH_RECALL};
  });
  window.Part(BIND(_item));
  window.Text(BIND(_own)).Centered().Bold();
  // Both buttons start hidden, and UpdateUI shows the one that fits. If OnOpen finds no offer,
  // neither appears.
  Pane use = window.Foot().Button(BIND(_useButton, "p_btn_use"), "", &Self::OnUseClick).Green().Hidden();
  use.Caption(BIND(_useText, "p_text_use"), "id_uppercase_use");
  Pane buy =
      window.Foot().Button(BIND(_buyAndUseButton, "p_btn_get_and_use"), "", &Self::OnBuyAndUseClick).Hidden();
  buy.Caption(BIND(_buyAndUseText, "p_text_get_and_use"), "id_uppercase_buy_&_use");
  buy.Price(BIND(_price));
}

void SingleItemUseOrBuyMediator::OnOpen(const SingleItemUseOrBuyParameter& given) {
  _itemConfigCell = ConfigRefer::ItemlistConfig().Find(given.ItemId);
  _shopConfigCell = _itemConfigCell
                        ? ConfigRefer::ShopLinkConfig().GetNormalByItemId(_itemConfigCell->InternalId)
                        : nullptr;
  // UpdateUI reads the offer's price even when the item is owned, so without an offer nothing is
  // drawn and no event is listened to.
  if (_shopConfigCell != nullptr) {
    UpdateUI(given);
    Listen().Event<GoodsChangedEvent>(&Self::OnGoodsChanged);
  }
}

/// An order under way may have used the last one.
void SingleItemUseOrBuyMediator::OnGoodsChanged() {
  // The button's visibility records whether the last drawing found one owned. It must be read
  // before UpdateUI overwrites it.
  const bool hadOne = _useButton->Object().ActiveSelf();
  UpdateUI(Given());
  // Going from 1 to 0 marks the change; going from 2 to 1, or staying at 0, does not.
  if (hadOne && !_useButton->Object().ActiveSelf()) {
    _sale.Mark();
  }
}

void SingleItemUseOrBuyMediator::UpdateUI(const SingleItemUseOrBuyParameter& given) {
  _title->SetText(given.Title.empty() ? _itemConfigCell->LocName() : given.Title);
  // One label replaces both captions, so it has to suit using as well as buying. If it is empty,
  // the captions from Describe stay.
  if (!given.UseButtonLabel.empty()) {
    _useText->SetText(given.UseButtonLabel);
    _buyAndUseText->SetText(given.UseButtonLabel);
  }
  _item->Show(IconOf::Item(_itemConfigCell->InternalId));
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(_itemConfigCell->InternalId);
  const std::string own = Utils::I18N("id_own_num", "1", AmountFormat::Whole(owned));
  _own->SetText(owned > 0 ? own : UIUtils::Colorful(own, ColorConstant::TEXT_RED));
  // The two conditions are opposites, so exactly one button is visible after each drawing.
  SetVisible(_useButton, owned > 0);
  SetVisible(_buyAndUseButton, owned <= 0);
  _price->ShowDiamonds(_shopConfigCell->Price);
}

void SingleItemUseOrBuyMediator::UseItem() {
  // The request object is shared with the caller. The item and the amount are written into it,
  // replacing whatever the caller had put there, and its other arguments are kept.
  if (const auto& request = Given().ItemUserParam) {
    request->i_item = _itemConfigCell->InternalId;
    request->amount = 1;
    CloseIfSent(ModuleRefer::InventoryModule().UseItemNotBagView(request, {}));
  } else if (const auto sent = ModuleRefer::SingleItemUseModule().OnUseItem(Given().ItemId)) {
    CloseIfSent(*sent);
  } else {
    CloseSelf();  // another window leads on
  }
}

void SingleItemUseOrBuyMediator::BuyAndUseItem() {
  // This comes before the request is touched: if it fails, nothing is sent and the window stays
  // open.
  if (!AffordDiamonds(_shopConfigCell->Price)) {
    return;
  }
  if (const auto& request = Given().ItemBuyUserParam) {
    // Buying goes by the id of the shop offer, while UseItem fills in the id of the item.
    request->i_shop = _shopConfigCell->InternalId;
    request->amount = 1;
    CloseIfSent(ModuleRefer::StoreModule().BuyAndUseItem(request, {}));
  } else {
    CloseIfSent(ModuleRefer::SingleItemUseModule().OnBuyAndUseItem(Given().ItemId));
  }
}

/// Another command may be under way: then nothing is used.
void SingleItemUseOrBuyMediator::CloseIfSent(const SentRequest& request) {
  // With any other result the window stays open, so the player can try again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
