// ResourceNotEnoughMediator: lists what is missing and lets the player pay for it.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/costs/resource_need.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

// Lists what the player lacks for something, prices it in diamonds and tells the asker whether he
// agrees. ResourceNotEnoughParameter stores the total needs and subtracts the current stock on
// each query, so rows and price shrink as the player collects. The window turns these queries into
// ResourceNotEnoughItemData rows, which the cells draw, and GoodsChangedEvent makes Follow rebuild
// them or close the window. Confirming, closing and opening the bag report through Invoke, and
// _isAgreed keeps the window open between the click and its execution.
struct ResourceNotEnoughItemData {
  int32_t id = 0;
  bool isResource = false;
  int64_t amount = 0;
  Delegate<void()> useOwn = {};  // set while the bag holds some
};

// One row of the list: icon, name, missing amount, price and a button to the bag. The price and
// the button are hidden where they don't apply.
class ResourceNotEnoughItemCell : public ListCell<ResourceNotEnoughItemData> {
 public:
  using Self = ResourceNotEnoughItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ResourceNotEnoughItemData& row) override;
  // Calls useOwn without a test, which relies on OnFeed hiding the button while useOwn is empty.
  void OnUseBtn() { Item().useOwn(); }
  /// In diamonds; 0 for what has no price.
  static int64_t PriceOf(const ResourceNotEnoughItemData& row);

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
  Ref<engine::Image> _diamondIcon;
  Ref<engine::Text> _diamondValue;
  Ref<engine::Button> _useBtn;
};

// The window itself. It keeps no copy of the missing amounts; they are asked of Given() whenever
// rows or price are needed.
class ResourceNotEnoughMediator : public Window<ResourceNotEnoughParameter> {
 public:
  using Self = ResourceNotEnoughMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResourceNotEnoughParameter& given) override;
  void InitText();
  void InitItems();
  void Follow();
  void OpenBag(const ResourceMainConfigCell& resource);
  int64_t TotalPrice() const;
  void OnCloseBtn();
  void OnConfirmBtn();
  void Confirm();

  Ref<engine::Button> _closeBtn;
  Ref<engine::Button> _confirmBtn;
  Ref<PriceTag> diamondCost;
  Ref<engine::Text> _description;
  Ref<engine::Text> _title;
  Ref<engine::Text> _panelTitle;
  Ref<engine::Text> _confirmText;
  Ref<TableView> _tableView;
  bool _isAgreed = false;  // the player has, and the deed waits for its turn
};

REGISTER_WINDOW(ResourceNotEnoughMediator);
REGISTER_PART(ResourceNotEnoughItemCell);

namespace {

// Goes through the quick resource offers and looks for an item whose Para1 names this resource and
// of which the player has at least one. Items without such an offer aren't found, even if the bag
// holds them.
bool IsInBag(const ResourceMainConfigCell& resource) {
  const auto offers = ConfigRefer::ShopLinkConfig().GetByShopLocation(ShopLocation::QUICK_RESOURCE);
  return std::ranges::any_of(offers, [&resource](const ShopLinkConfigCell* offer) {
    const auto* item = offer->Itemid2Cell();
    return item && item->Para1 == resource.Id &&
           DBRefer::PackageDatabase().GetUserItemCount(item->InternalId) > 0;
  });
}

}  // namespace

namespace {

int64_t OwnedResource(int32_t resource) {
  return ModuleRefer::ResourceModule().GetResourceAmount(resource);
}

int64_t OwnedItem(int32_t item) {
  return DBRefer::PackageDatabase().GetUserItemCount(item);
}

// Translates the offer into its item before counting. An unknown offer counts as 0 owned, so its
// whole need stays missing.
int64_t OwnedOfOffer(int32_t offer) {
  const auto* row = ConfigRefer::ShopLinkConfig().Find(offer);
  return row ? OwnedItem(row->Itemid) : 0;
}

// Callers give what is missing, but the map stores the total need. With 30 owned, a first lack of
// 20 stores 50; another 10 for the same id makes 60, because the stock is added just once.
void AddLacking(Amounts& needed, int32_t id, int64_t count, int64_t (*owned)(int32_t)) {
  // The right side of a compound assignment is evaluated first, so contains still sees the map
  // before needed[id] inserts the entry.
  needed[id] += needed.contains(id) ? count : owned(id) + count;
}

// Compares the stored totals with the stock of this moment: of 60 needed and 45 owned, 15 are
// missing. Once the stock reaches the need, the id is left out, so an empty result means that
// nothing is missing.
Amounts Lacking(const Amounts& needed, int64_t (*owned)(int32_t)) {
  Amounts lacking;
  for (const auto& [id, count] : needed) {
    if (const int64_t missing = count - owned(id); missing > 0) {
      lacking[id] = missing;
    }
  }
  return lacking;
}

}  // namespace

Amounts ResourceNotEnoughParameter::AllLackResources() const {
  return Lacking(_neededResources, &OwnedResource);
}
// The keys are offers and the stock is that of the offers' items, hence OwnedOfOffer instead of
// OwnedItem.
Amounts ResourceNotEnoughParameter::AllNeedShopItems() const {
  return Lacking(_neededShopItems, &OwnedOfOffer);
}
Amounts ResourceNotEnoughParameter::AllNeedIapItems() const {
  return Lacking(_neededIapItems, &OwnedItem);
}

// The owner function has to be the one that AllLackResources uses, since the stock added here is
// subtracted there. The same pairing holds for the other two kinds.
void ResourceNotEnoughParameter::AddLackResource(int32_t i_resource, int64_t count) {
  AddLacking(_neededResources, i_resource, count, &OwnedResource);
}
void ResourceNotEnoughParameter::AddLackShopItem(int32_t i_shop, int64_t count) {
  AddLacking(_neededShopItems, i_shop, count, &OwnedOfOffer);
}
void ResourceNotEnoughParameter::AddLackIapItem(int32_t i_item, int64_t count) {
  AddLacking(_neededIapItems, i_item, count, &OwnedItem);
}

// If both callbacks are set, both are called, the plain one first. The diamonds reach callback2
// alone.
void ResourceNotEnoughParameter::Invoke(bool result, int64_t diamond) const {
  if (callback) {
    callback(result);
  }
  if (callback2) {
    callback2(result, diamond);
  }
}

void ResourceNotEnoughMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_text_title")).Size(760, 640).Sample([] {
    ResourceNotEnoughParameter missing;
    for (const char* name : {ResourceConstant::GOLD, ResourceConstant::MATERIAL}) {
      if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(name)) {
        constexpr int64_t Cost = 9'000'000;
        // AddLackResource adds the stock again, so the stored need is 9,000,000 whatever the
        // player has. A richer player gives a negative count here, and the resource then isn't
        // listed.
        missing.AddLackResource(resource->InternalId, Cost - OwnedResource(resource->InternalId));
      }
    }
    return missing;
  });
  window.CloseButton(BIND(_closeBtn, "p_btn_close"), &Self::OnCloseBtn);
  window.Paragraph(BIND(_description, "p_text_description")).Centered();
  window.Heading(BIND(_panelTitle, "p_text_panel_heading")).Small();
  window.List<ResourceNotEnoughItemCell>(BIND(_tableView, "p_table_items"));
  window.Foot()
      .Button(BIND(_confirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmBtn)
      .Caption(BIND(_confirmText, "p_text_confirm"))
      .Price(BIND(diamondCost, "p_text_diamond_cost"));
}

void ResourceNotEnoughMediator::OnOpen(const ResourceNotEnoughParameter&) {
  InitText();
  InitItems();
  Listen().Event<GoodsChangedEvent>(&Self::Follow);
  RaiseEvent(EventConstant::CONSTRUCTION_NOT_ENOUGH_OPEN);
}

void ResourceNotEnoughMediator::InitText() {
  // Texts given by the asker are shown as they are; the standard ones are ids and go through I18N.
  const auto show = [](const Ref<engine::Text>& text, const std::string& given, const char* standard) {
    text->SetText(given.empty() ? Utils::I18N(standard) : given);
  };
  show(_title, Given().LocTitle, "id_uppercase_insufficient_resources");
  show(_description, Given().LocDescription, "id_insufficient_resources_description");
  show(_panelTitle, Given().LocSecondryTitle, "id_missing_resources");
  show(_confirmText, Given().LocBtnText, "id_uppercase_get_and_use");
}

// Leaves out the items of AllNeedIapItems: they appear in the list, but the confirm button doesn't
// charge for them.
int64_t ResourceNotEnoughMediator::TotalPrice() const {
  return FormulaHelper::Resources2Diamond(Given().AllLackResources()) +
         FormulaHelper::ShopItems2Diamond(Given().AllNeedShopItems());
}

// Builds the rows anew from the current lacks: shop items first, then the other items, then
// resources. An offer without a config row gets no row in the list.
void ResourceNotEnoughMediator::InitItems() {
  std::vector<ResourceNotEnoughItemData> rows;
  for (const auto& [offer, amount] : Given().AllNeedShopItems()) {
    if (const auto* row = ConfigRefer::ShopLinkConfig().Find(offer)) {
      rows.push_back({row->Itemid, false, amount});
    }
  }
  for (const auto& [item, amount] : Given().AllNeedIapItems()) {
    rows.push_back({item, false, amount});
  }
  for (const auto& [resource, amount] : Given().AllLackResources()) {
    const auto* row = ConfigRefer::ResourceMainConfig().Find(resource);
    rows.push_back({resource, true, amount});
    if (row != nullptr && IsInBag(*row)) {
      // Set on the row that was just added. OnFeed shows the bag button for rows that have this
      // delegate.
      rows.back().useOwn = Weakly(this, [this, row] { OpenBag(*row); });
    }
  }
  if (!rows.empty()) {  // else an agreed deed waits, and its list stays
    _tableView->SetItems(rows);
  }
  diamondCost->ShowDiamonds(TotalPrice());
}

/// What the player has collected meanwhile needn't be bought. What he has agreed to is done all the same.
void ResourceNotEnoughMediator::Follow() {
  if (!_isAgreed && Given().AllLackResources().empty() && Given().AllNeedShopItems().empty() &&
      Given().AllNeedIapItems().empty()) {
    // Goes the way of the close button, so the asker is told false although nothing is missing any
    // more.
    OnCloseBtn();
  } else {
    InitItems();
  }
}

/// What the player has comes first.
void ResourceNotEnoughMediator::OpenBag(const ResourceMainConfigCell& resource) {
  // The asker hears false before the other window opens. The resource is a config row, so it
  // doesn't depend on this window.
  OnCloseBtn();
  ResourceNeed::OpenGetMore(resource);
}

void ResourceNotEnoughMediator::OnConfirmBtn() {
  // Set before the order is handed over, because goods may change while it waits and Follow would
  // otherwise close the window.
  _isAgreed = true;
  DoWhenFree(*this, _confirmBtn, [this] { Confirm(); });
}

void ResourceNotEnoughMediator::Confirm() {
  // The wait is over, so from here on Follow may close the window again, for instance after a
  // visit to the shop.
  _isAgreed = false;
  if (diamondCost->IsLacking()) {
    Utils::OpenIAPDefaultShop();
    // The window stays open here, so the asker can be called again later, by another confirmation
    // or by closing.
    Given().Invoke(false, 0);
  } else {
    // Whoever asks adds the price of the offers.
    Given().Invoke(true, FormulaHelper::Resources2Diamond(Given().AllLackResources()));
    CloseSelf();
  }
}

void ResourceNotEnoughMediator::OnCloseBtn() {
  Given().Invoke(false, 0);
  CloseSelf();
}

void ResourceNotEnoughItemCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 92).CardRow();
  row.Part(BIND(_baseIcon, "p_icon_root")).Size(68, 68);
  Pane texts = row.Column().Spacing(2);
  texts.Text(BIND(_name, "p_text_name")).Bold();
  texts.Text(BIND(_amount, "p_text_amount"));
  row.Image(BIND(_diamondIcon, "p_icon_diamond"), "sp_icon_diamond").Size(32, 32);
  row.Text(BIND(_diamondValue, "p_text_diamond")).Size(120, 0);
  row.Button(BIND(_useBtn, "p_btn_use"), "id_uppercase_backpack", &Self::OnUseBtn).Size(130, 52);
}

// An item costs its normal price times the amount. A resource is priced as a list of one, so its
// row follows the same rounding as the total.
int64_t ResourceNotEnoughItemCell::PriceOf(const ResourceNotEnoughItemData& row) {
  if (!row.isResource) {
    return ConfigRefer::ShopLinkConfig().GetNormalItemPrice(row.id) * row.amount;
  }
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(row.id);
  Amounts lacking;
  lacking[row.id] = row.amount;
  // Tested beforehand, because Resources2Diamond asserts that a resource has a rate, while here
  // one without a rate is merely shown without a price.
  return resource && resource->QuickBuyPerDiamond > 0 ? FormulaHelper::Resources2Diamond(lacking) : 0;
}

void ResourceNotEnoughItemCell::OnFeed(const ResourceNotEnoughItemData& row) {
  const auto icon = row.isResource ? IconOf::Resource(row.id) : IconOf::Item(row.id);
  _baseIcon->FeedData(icon);
  _name->SetText(icon->GetName());
  _amount->SetText("× " + AmountFormat::Whole(row.amount));
  const int64_t price = PriceOf(row);
  SetVisible(_diamondIcon, price > 0);
  SetVisible(_useBtn, static_cast<bool>(row.useOwn));
  // Resources get a multiplication sign before their price, items don't, and a price of 0 leaves
  // the text empty.
  _diamondValue->SetText(price > 0 ? (row.isResource ? "× " : "") + AmountFormat::Whole(price) : "");
}
