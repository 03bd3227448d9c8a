// CommonStoreMediator: one item shop, with its keeper, its categories and its goods.
#include "data/config/shop.h"
#include "framework/service/successor_request.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_cell.h"
#include "game/features/shop/goods/store_events.h"
#include "game/features/shop/goods/store_groups.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/costs/currency_bar.h"

namespace {

/// "all", then the shop's own categories.
std::vector<std::string> CategoriesOf(const std::string& shopGroup) {
  // A category belongs to the shop when the row its Group leads to has the shop's Id. One whose
  // group has no row is logged and left out, and the others still show.
  auto rows = ConfigRefer::ShopCategoryConfig().All([&](const ShopCategoryConfigCell& category) {
    const ShopGroupConfigCell* shop = category.Group2Cell();
    if (!shop) {
      NLogger::Error("ShopGroupConfigCell is null, internal_id: {0}", category.Group);
    }
    return shop && shop->Id == shopGroup;
  });
  // Stable, so that categories of equal priority keep the order of the config. "all" is put in
  // front afterwards and takes no part in the sorting.
  std::ranges::stable_sort(rows, {}, &ShopCategoryConfigCell::Priority);
  std::vector<std::string> categories{StoreCatgory::All};
  std::ranges::transform(rows, std::back_inserter(categories), &ShopCategoryConfigCell::Id);
  return categories;
}

/// The player's level that unlocks this shop's goods.
int32_t LevelFor(const std::string& shopGroup) {
  const IStoreGroup* group = StoreGroupUtils::GetStoreGroup(shopGroup);
  // A shop without a group gives 0 every time, so Tick never sees its level change.
  return group ? group->GetLimitProperty() : 0;
}

}  // namespace

// What one tab is fed. The window makes all of them anew at each choice, as the selection is kept
// there.
struct StoreCategoryTab {
  std::string shopCatgory;
  bool isSelected = false;
  Delegate<void(const std::string& category)> onChosen;
};

class StoreToggleButton : public Part<StoreCategoryTab> {
 public:
  using Self = StoreToggleButton;

  static void Describe(WindowDescription<Self>& part) {
    Pane tab = part.Size(0, 52).Stack().Name("p_btn_category").On("sp_card_dark").Grow();
    tab.OnClick(&Self::OnClicked).Cover(BIND(_selected), "sp_card_on");
    tab.Text(BIND(_label)).Small().Bold().Centered();
  }

 private:
  void OnFeed(const StoreCategoryTab& tab) override {
    SetVisible(_selected, tab.isSelected);
    if (tab.shopCatgory == StoreCatgory::All) {
      _label->SetText(Utils::I18N("id_all"));
    } else if (const auto* category = ConfigRefer::ShopCategoryConfig().Find(tab.shopCatgory)) {
      _label->SetText(Utils::I18N(category->Name));
    }
  }
  void OnClicked() {
    const StoreCategoryTab tab = Item();  // choosing it feeds all tabs again
    tab.onChosen(tab.shopCatgory);
  }

  Ref<engine::SceneObject> _selected;
  Ref<engine::Text> _label;
};

REGISTER_PART(StoreToggleButton);

// UpdateUI turns the window to a shop, at opening or when CommonStoreReopenEvent names one;
// SwitchStoreType picks a category within it, and ShowGoods fills the grid from what StoreModule
// holds. Goods are asked for in UpdateUI and Tick, and shown once ShopChangedEvent comes.
class CommonStoreMediator : public Window<CommonStoreParameter> {
 public:
  using Self = CommonStoreMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr int MostCategories = 7;

  void OnOpen(const CommonStoreParameter& given) override;
  void OnShow() override;
  void OnClose() override { _currencyBar->Release(); }
  void UpdateUI(const std::string& shopGroup);
  void OnCategoryChosen(const std::string& category);
  void SwitchStoreType(const std::string& storeType);
  void OnShopChanged();
  void ShowGoods();
  void Tick();
  void OnOtherStoreClicked() { Open<StoreMainPageUIMediator>({.preMediator = this}); }

  Ref<engine::Text> _storeTitle;
  Ref<CurrencyBar> _currencyBar;
  Ref<engine::Image> _imageNpc;
  Ref<engine::Text> _shopSlogan;
  Ref<PartList> _categoryTabs;
  Ref<TableView> _storeGrid;

  std::string _shopGroup;
  std::vector<std::string> _categories;
  std::string _curStoreType = StoreCatgory::All;
  // The level for which sales were last asked for. Tick compares it with the present one to notice
  // that the player has levelled up while the window is open.
  int32_t _askedForLevel = 0;
  int64_t _nextChange = 0;  // in server seconds; 0 when none is known
  SuccessorRequest _nextSales;
};

REGISTER_WINDOW(CommonStoreMediator);

void CommonStoreMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_storeTitle)).Sample([] {
    return CommonStoreParameter{.shopGroup = ShopGroupName::ITEM_SHOP};
  });
  window.Header().Part(BIND(_currencyBar));
  auto [keeper, shelves] = window.Columns(1, 4);
  keeper.Stage().Grow().Image(BIND(_imageNpc)).Size(224, 224).At(Edge::Bottom, {0, 3});
  keeper.Card().Paragraph(BIND(_shopSlogan)).Centered().Lines(3);
  keeper.Foot().Button("id_uppercase_other_shops", &Self::OnOtherStoreClicked).Blue();
  shelves.Repeat<StoreToggleButton>(BIND(_categoryTabs), MostCategories);
  shelves.List<StoreCell>(BIND(_storeGrid), 2).Empty("store_no_goods").Awaited();
}

void CommonStoreMediator::OnOpen(const CommonStoreParameter& given) {
  UpdateUI(given.shopGroup);
  Listen().Event<ShopChangedEvent>(&Self::OnShopChanged);
  Listen().EverySecond(&Self::Tick);
  Listen().Event<CommonStoreReopenEvent>(
      [this](const CommonStoreReopenEvent& event) { UpdateUI(event.ShopGroup); });
}

/// The mine's ore grows without an event.
void CommonStoreMediator::OnShow() {
  ListenWhileShown().EveryFrame([this] { _currencyBar->RefreshData(); });
}

void CommonStoreMediator::UpdateUI(const std::string& shopGroup) {
  // The list still counts as filled when another shop's goods are asked for.
  _storeGrid->Get<EmptyHint>()->SetEnabled(_shopGroup.empty());
  // This and the categories must be set before SwitchStoreType, which makes the tabs and picks the
  // goods from them.
  _shopGroup = shopGroup;
  _categories = CategoriesOf(shopGroup);
  // The category asked for at opening may not be one of this shop's, above all after a change of
  // shop; then all goods are shown.
  const bool hasStart = std::ranges::find(_categories, Given().startCatgory) != _categories.end();
  SwitchStoreType(hasStart ? Given().startCatgory : StoreCatgory::All);
  const ShopGroupConfigCell* shop = ConfigRefer::ShopGroupConfig().Find(shopGroup);
  if (shop == nullptr) {
    return;
  }
  _currencyBar->FeedData(CurrencyUtils::GetCurrency(shop->Currency));
  _storeTitle->SetText(Utils::I18N(shop->ShopName));
  _shopSlogan->SetText(Utils::I18N(shop->NpcSlogan));
  ShowSprite(_imageNpc, shop->NpcImage);
  // Noted along with the full request, so that Tick doesn't ask again for the same level.
  _askedForLevel = LevelFor(shopGroup);
  ModuleRefer::StoreModule().RequestData(shopGroup);
}

void CommonStoreMediator::OnCategoryChosen(const std::string& category) {
  // A tap on the chosen tab does nothing; otherwise it would throw the grid back to the top.
  if (category != _curStoreType) {
    SwitchStoreType(category);
  }
}

void CommonStoreMediator::SwitchStoreType(const std::string& storeType) {
  _curStoreType = storeType;
  std::vector<StoreCategoryTab> tabs;
  for (const std::string& category : _categories) {
    // Every tab is fed again, because the one that loses the selection has to change too.
    tabs.push_back({category, category == storeType, To<&Self::OnCategoryChosen>(this)});
  }
  _categoryTabs->SetItems(tabs);
  // Before the first answer nobody knows whether the shelves are empty.
  if (!ModuleRefer::StoreModule().AllShopItems(_shopGroup).empty() || _storeGrid->IsFilled()) {
    // Also reached with no goods at all when the grid was filled before: the former shop's goods
    // must not stay on the shelves.
    ShowGoods();
  }
  _storeGrid->MoveToTop();
}

void CommonStoreMediator::OnShopChanged() {
  // From here on an empty grid means that there are no goods, and not that the answer is still on
  // its way.
  _storeGrid->Get<EmptyHint>()->SetEnabled(true);
  ShowGoods();
}

/// Goods marked IsLimitShop are sold beside the daily packages instead.
void CommonStoreMediator::ShowGoods() {
  std::vector<ShopCellData> cells = ModuleRefer::StoreModule().AllShopItems(_shopGroup);
  _nextChange = NextChangeOf(cells, ServerTime::Now());  // also of the shelves that aren't shown
  // Drops goods sold elsewhere, those whose Visible isn't 1, and those of other categories. Under
  // "all" the category isn't compared.
  std::erase_if(cells, [this](const ShopCellData& cell) {
    const ShopLinkConfigCell& link = *cell.baseConfig;
    return link.IsLimitShop || link.Visible != 1 ||
           (_curStoreType != StoreCatgory::All && link.Category != _curStoreType);
  });
  _storeGrid->SetItems(cells);
}

/// A sale includes the second at which it ends.
void CommonStoreMediator::Tick() {
  const int32_t level = LevelFor(_shopGroup);
  // The exchange stores the new level while comparing with the old one: going from 9 to 10 asks
  // once, and a second later 10 meets 10 and nothing is sent.
  if (std::exchange(_askedForLevel, level) != level) {
    ModuleRefer::StoreModule().RequestNextSales(_shopGroup);
  }
  // With a change at 1000 the goods are still on sale at 1000, and the request is first possible
  // at 1001. The time test then stays true every second until ShowGoods sets a new moment, so
  // IsDue decides whether to ask.
  if (ServerTime::Now() > _nextChange && _nextSales.IsDue(_nextChange)) {
    ModuleRefer::StoreModule().RequestNextSales(_shopGroup);
  }
}
