// MarchSpeedUpMediator: two items that hurry a march, to use or to buy. It closes when the march arrives.
#include "data/config/items.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/march/details/march_samples.h"
#include "game/features/march/quick_offer.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"
#include "game/ui/shop_links.h"
#include "net/requests/item.h"

/// One of the items.
class MarchSpeedUpRenderer : public BaseComponent {
 public:
  using Self = MarchSpeedUpRenderer;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const std::string& shopId, MarchRow march);

 private:
  void UpdateUI();
  void Hurry(const Ref<engine::Button>& button, Delegate<void()> order) const;
  void OnUse();
  void OnBuyAndUse();

  Ref<BaseIcon> _itemIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Button> _userButton;
  Ref<engine::Button> _buyAndUseButton;
  Ref<PriceTag> _price;

  // _item stays null when there is no such offer or the offer leads to no item. SetData then hides
  // the whole row and doesn't subscribe, so UpdateUI and the handlers can follow both pointers
  // unchecked.
  const ShopLinkConfigCell* _offer = nullptr;
  const ItemlistConfigCell* _item = nullptr;
  MarchRow _march;
  // The count at the last update, which lets UpdateUI notice the moment when the last item goes.
  int64_t _owned = 0;
  RecentChange _sale;  // instead of the last item that he had
};

REGISTER_PART(MarchSpeedUpRenderer);

void MarchSpeedUpRenderer::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow().Size(0, 120);
  row.Part(BIND(_itemIcon)).Size(88, 88);
  Pane texts = row.Column().Grow();
  texts.Text(BIND(_itemName, "p_item_name")).Bold();
  texts.Paragraph(BIND(_itemDesc, "p_text_item_discription")).Small().Lines(2).Size(0, 52);
  // The two buttons share one place, and UpdateUI shows one at a time.
  Pane buttons = row.Stack().Size(200, 80);
  buttons.Button(BIND(_userButton, "p_btn_use"), "id_uppercase_use", &Self::OnUse).Green();
  buttons.Button(BIND(_buyAndUseButton, "p_btn_buy_and_use"), "id_uppercase_buy_&_use", &Self::OnBuyAndUse)
      .Yellow()
      .Price(BIND(_price));
}

void MarchSpeedUpRenderer::SetData(const std::string& shopId, MarchRow march) {
  _march = std::move(march);
  _offer = QuickOffer(shopId);
  _item = _offer ? _offer->Itemid2Cell() : nullptr;
  Object().SetActive(_item != nullptr);
  if (_item != nullptr) {
    Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::UpdateUI);
    UpdateUI();
  }
}

void MarchSpeedUpRenderer::UpdateUI() {
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(_item->InternalId);
  _itemIcon->FeedData(IconOf::Item(_item->InternalId, owned));
  _itemName->SetText(_item->LocColorName());
  _itemDesc->SetText(_item->LocDescription());
  _price->ShowDiamonds(_offer->Price);
  // exchange stores the new count and returns the old one. From 1 to 0 marks the change; from 2 to
  // 1 doesn't, nor does opening the window with 0, because _owned starts at 0.
  if (std::exchange(_owned, owned) > 0 && owned <= 0) {
    _sale.Mark();
  }
  SetVisible(_userButton, owned > 0);
  SetVisible(_buyAndUseButton, owned <= 0);
}

/// While the order before was under way, the march may have turned home.
void MarchSpeedUpRenderer::Hurry(const Ref<engine::Button>& button, Delegate<void()> order) const {
  // The state is copied at the tap, but the row is shared, so the two can differ when the order's
  // turn comes. A march tapped on its way out that has since turned to goHome, or has no time
  // left, brings a toast and spends nothing.
  DoWhenFree(button, [march = _march, way = _march->state, order = std::move(order)] {
    march->state == way && march->Remaining() > 0 ? order() : Toast("toast_closed_too_soon");
  });
}

void MarchSpeedUpRenderer::OnUse() {
  // Captures values and not this, so the order doesn't depend on the renderer still existing when
  // it runs.
  Hurry(_userButton, [item = _item->InternalId, march = _march, button = _userButton] {
    ModuleRefer::InventoryModule().UseItemNotBagView(
        std::make_shared<ItemUseMarchSpeedUpParameter>(item, 1, march->march_id, march->uid), button);
  });
}

void MarchSpeedUpRenderer::OnBuyAndUse() {
  // The buy button appears in the very place of the use button when the last item goes, so a quick
  // tap meant for using could land here. Until _sale counts the change as seen, such a tap buys
  // nothing.
  if (!_sale.IsSeen()) {
    return;
  }
  // Checked before anything is ordered: a player who can't pay the price is led to the shop
  // instead.
  if (_price->IsLacking()) {
    return Utils::OpenIAPDefaultShop();
  }
  // The purchase names the offer, where OnUse names the item.
  Hurry(_buyAndUseButton, [offer = _offer->InternalId, march = _march, button = _buyAndUseButton] {
    ModuleRefer::StoreModule().BuyAndUseItem(
        std::make_shared<ItemBuyAndUseMarchSpeedUpParameter>(offer, 1, march->march_id, march->uid), button);
  });
}

class MarchSpeedUpMediator : public Window<MarchSpeedUpParameter> {
 public:
  using Self = MarchSpeedUpMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MarchSpeedUpParameter& given) override;
  void Tick();
  template <class Request>
  void OnSpedUp(const BaseServiceResponse& response);

  Ref<engine::Slider> _slider;
  Ref<engine::Text> _remainingText;
  Ref<MarchSpeedUpRenderer> _renderer25;
  Ref<MarchSpeedUpRenderer> _renderer50;
  MarchDatabaseCell::EnumState _way{};  // there or back, as the player has seen it
};

REGISTER_WINDOW(MarchSpeedUpMediator);

void MarchSpeedUpMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_march_speedup").Size(760, 0).Sample([] {
    return MarchSpeedUpParameter{SampleMarch()};
  });
  Pane timer = window.Row();
  timer.Image("sp_icon_march_queue_marching").Size(48, 48);
  timer.Bar(BIND(_slider, "p_progress_bar_time")).Caption(BIND(_remainingText, "p_progress_bar_time_value"));
  window.Text("march_speedup_select_tip").Centered();
  window.Part(BIND(_renderer25, "p_item_slot_25"));
  window.Part(BIND(_renderer50, "p_item_slot_50"));
}

template <class Request>
void MarchSpeedUpMediator::OnSpedUp(const BaseServiceResponse& response) {
  // The listeners are set on the general requests for using and buying items, so this cast picks
  // out the ones that sped up a march; other items play no sound here.
  if (response.ParamAs<Request>()) {
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_MARCH_SPEED_UP);
  }
}

void MarchSpeedUpMediator::OnOpen(const MarchSpeedUpParameter& given) {
  // Without a march, _way keeps its default, and the Tick at the end closes the window.
  if (given.march) {
    _way = given.march->state;
  }
  _renderer25->SetData(ShopQuickName::SHOP_QUICK_ITEM_MARCH_SPEED_25PT, given.march);
  _renderer50->SetData(ShopQuickName::SHOP_QUICK_ITEM_MARCH_SPEED_100PT, given.march);
  Listen().EveryFrame(&Self::Tick);
  Listen().Success<ItemUseItemParameter>(&Self::OnSpedUp<ItemUseMarchSpeedUpParameter>);
  Listen().Success<ItemBuyAndUseGoodsParameter>(&Self::OnSpedUp<ItemBuyAndUseMarchSpeedUpParameter>);
  // Fills the bar at once instead of waiting for the first frame.
  Tick();
}

/// After a fight, or when it has been called back, a march is on its way home at once.
/// Whoever goes on tapping doesn't pay for that.
void MarchSpeedUpMediator::Tick() {
  using enum MarchDatabaseCell::EnumState;
  const MarchRow& march = Given().march;
  const bool isMoving = march && (march->state == marching || march->state == goHome);
  // _way is what the march was doing when the window opened. A march that went from marching to
  // goHome is still moving but no longer matches, so the window closes before an item is spent on
  // the way back.
  if (!isMoving || march->state != _way || march->Remaining() == 0) {
    return CloseSelf();
  }
  _slider->SetValue(march->Progress());
  _remainingText->SetText(Utils::FormatSimpleTime(march->Remaining()));
}
