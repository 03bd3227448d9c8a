// StoreMainPageUIMediator: the list of shops.
#include "data/config/common.h"
#include "data/config/shop.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_events.h"
#include "game/features/shop/goods/store_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"

// Lists the shops and leads the player into the one he picks. StoreMainPageUIMediator makes one
// entry for each shop that StoreModule offers and adds a callback to it; the list item draws the
// shop and calls back with its Id when clicked. The list is filled on opening and again at each
// GoodsChangedEvent. A pick returns to the shop window if that one opened the page, and otherwise
// opens a new one.
struct StoreMainPageEntry {
  const ShopGroupConfigCell* shop = nullptr;
  Delegate<void(const std::string& shopGroup)> onSelect;
};

/// A locked shop says what opens it, and can be looked at all the same.
class StoreMainPageListItem : public ListCell<StoreMainPageEntry> {
 public:
  using Self = StoreMainPageListItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const StoreMainPageEntry& entry) override;
  static bool IsLocked(const ShopGroupConfigCell& shop);
  static std::string GetLockDesc(const ShopGroupConfigCell& shop);
  // The lock is not tested here, so a click on a locked shop is passed on like any other.
  void OnClick_item_slot() { Item().onSelect(Item().shop->Id); }

  Ref<engine::Image> _iconStoreType;
  Ref<engine::Text> _textStoreType;
  Ref<engine::Text> _textStoreDiscription;
  Ref<engine::SceneObject> _lockedGO;
  Ref<engine::Text> _textLockedDiscription;
  Ref<engine::Image> _iconCurrency;
  Ref<engine::Text> _valueCurrency;
};

REGISTER_PART(StoreMainPageListItem);

void StoreMainPageListItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 280).CardRow().Name("p_btn_shop").Grow().OnClick(&Self::OnClick_item_slot);
  card.Stage().Size(240, 240).Image(BIND(_iconStoreType));
  Pane about = card.Column();
  about.Heading(BIND(_textStoreType)).Large();
  about.Paragraph(BIND(_textStoreDiscription)).Lines(3);
  // The lock row and the description above share the column; OnFeed shows one of them and hides
  // the other.
  Pane lock = about.Row(BIND(_lockedGO));
  lock.Image("sp_icon_lock").Size(40, 40);
  lock.Paragraph(BIND(_textLockedDiscription)).Lines(3);
  about.Amount(BIND(_iconCurrency), BIND(_valueCurrency)).Bold();
}

void StoreMainPageListItem::OnFeed(const StoreMainPageEntry& entry) {
  const ShopGroupConfigCell& shop = *entry.shop;
  _textStoreType->SetText(Utils::I18N(shop.ShopName));
  ShowSprite(_iconStoreType, shop.ShopPic);
  const auto currency = CurrencyUtils::GetCurrency(shop.Currency);
  ShowSprite(_iconCurrency, currency->GetIcon());
  // Kept as a function because the timer below needs it again. It copies currency, since the timer
  // runs after OnFeed has returned.
  const auto showValue = [this, currency] {
    _valueCurrency->SetText(AmountFormat::Whole(currency->GetValue()));
  };
  // The direct call fills in the amount before the first second has passed.
  showValue();
  // Only a currency that reports continuous change gets a timer. For the others the amount is
  // renewed when GoodsChangedEvent sets the list again.
  if (currency->IsContiuneChange()) {
    Listen().EverySecond(showValue);
  }

  const bool isLocked = IsLocked(shop);
  SetVisible(_lockedGO, isLocked);
  SetVisible(_textStoreDiscription, !isLocked);
  _textLockedDiscription->SetText(isLocked ? GetLockDesc(shop) : "");
  _textStoreDiscription->SetText(Utils::I18N(shop.ShopDescr));
}

bool StoreMainPageListItem::IsLocked(const ShopGroupConfigCell& shop) {
  // An OpenLevel of 0 means that no feature guards the shop, so the lookup is skipped. A null
  // feature counts as open, whether it was skipped or not found.
  const auto* feature = shop.OpenLevel != 0 ? shop.OpenLevel2Cell() : nullptr;
  return feature && !ModuleRefer::FeatureOpenModule().IsFeatureOpen(feature->Id);
}

std::string StoreMainPageListItem::GetLockDesc(const ShopGroupConfigCell& shop) {
  // OnFeed asks for this only after IsLocked has returned true, which means that the feature was
  // found.
  const auto* feature = shop.OpenLevel2Cell();
  return feature ? feature->LocDesc() : "";
}

class StoreMainPageUIMediator : public Window<std::optional<StoreMainPageParameter>> {
 public:
  using Self = StoreMainPageUIMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_shops");
    window.List<StoreMainPageListItem>(BIND(_list), 2);
  }

 private:
  void OnOpen() override;
  void ListShops();
  void OnSelectItem(const std::string& shopGroup);

  Ref<TableView> _list;
};

REGISTER_WINDOW(StoreMainPageUIMediator);

void StoreMainPageUIMediator::OnOpen() {
  // The first filling is a direct call, as the listener reacts only to later changes.
  ListShops();
  Listen().Event<GoodsChangedEvent>(&Self::ListShops);
}

void StoreMainPageUIMediator::ListShops() {
  std::vector<StoreMainPageEntry> entries;
  for (const ShopGroupConfigCell* shop : ModuleRefer::StoreModule().AllShops()) {
    // The delegate leads back to this window, so the item can report a click without knowing who
    // shows it.
    entries.push_back({shop, To<&Self::OnSelectItem>(this)});
  }
  _list->SetItems(entries);
}

void StoreMainPageUIMediator::OnSelectItem(const std::string& shopGroup) {
  const Ref<UIMediator> opener = Given().preMediator;
  // If a shop window opened this page, it is used again instead of putting a second one on top.
  // The page steps back first and raises the event after that, so the shop window is in front
  // again when it is told which shop to show.
  if (opener && opener->Property.UIName() == UINameConstant::CommonStoreMediator) {
    UIManager::Instance().BackToPrevious();
    RaiseEvent(CommonStoreReopenEvent(shopGroup));
  } else {
    // Reached when there is no opener or when the opener is some other window.
    Open<CommonStoreMediator>({.shopGroup = shopGroup});
  }
}
