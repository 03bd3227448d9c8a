// AllianceStoreUIMediator: what the alliance has in stock, for the members' honour, and what its officers can
// buy for it.
#include "data/config/gifts.h"
#include "data/config/items.h"
#include "data/db/alliance_economy.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/ui/icons/icon_of.h"
#include "net/requests/alliance_store.h"

// Shows the alliance's store as two tabs, one of goods in stock for the player's honour and one of
// goods that officers can add with the alliance's fund. Choosing a tab calls Show on its page,
// which gathers StoreGoods and hands them to its list, whose cells draw them in OnFeed. The honour
// page waits for rows from the server, while the fund page is built from the config table alone. A
// click on a cell checks what the player may do, then opens the purchase window, with the stock
// row from the honour page and without one from the fund page.
struct StoreGoods {
  const AllianceShopConfigCell* shopInfo = nullptr;
  std::shared_ptr<AllianceStoreDatabaseCell> stock;  // none on the page of the funds
};

/// The look that the goods of both pages share.
class AllianceStoreItem : public ListCell<StoreGoods> {
 public:
  using Self = AllianceStoreItem;
  static void Describe(WindowDescription<Self>& cell);

 protected:
  // Takes the name from the cell's current item, so it is for use from OnFeed. A config row
  // without an item leaves the name blank. A click on the icon is passed to OnItemClick, the same
  // as one on the card around it.
  void ShowIcon(std::shared_ptr<BaseIcon::BaseIconData> icon);
  void ShowPrice(const char* currency, int64_t price, int64_t (*owned)());
  virtual void OnItemClick() = 0;

  /// The price, or why the goods can't be had yet.
  void ShowLock(bool isLocked) {
    // The flag serves as the index of the state, in the order of Describe: false is the price,
    // true the unlock hint.
    _pricePanel->Show(isLocked);
    SetVisible(_lockPanel, isLocked);
  }

  Ref<engine::Text> _levelLimit;

 private:
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<StateSwitch> _pricePanel;
  Ref<PriceTag> _itemPrice;
  Ref<engine::SceneObject> _lockPanel;
};

void AllianceStoreItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 216).Card().Name("p_btn_slot").Centered().OnClick(&Self::OnItemClick);
  card.Part(BIND(_baseIcon, "p_avatar_item")).Size(104, 104);
  card.Text(BIND(_itemName, "p_text_item_name")).Bold();
  Pane prices = card.States(BIND(_pricePanel));
  prices.Part(BIND(_itemPrice, "p_value_currency"));
  prices.Text(BIND(_levelLimit, "p_text_unlock_hint")).Small();
  card.Image(BIND(_lockPanel, "p_item_locked"), "sp_icon_lock").Size(40, 40).At(Edge::TopRight);
}

void AllianceStoreItem::ShowIcon(std::shared_ptr<BaseIcon::BaseIconData> icon) {
  const auto* item = Item().shopInfo->Item2Cell();
  _itemName->SetText(item ? item->LocColorName() : "");
  icon->SetIcon(*_baseIcon, Weakly(this, &AllianceStoreItem::OnItemClick));
}

void AllianceStoreItem::ShowPrice(const char* currency, int64_t price, int64_t (*owned)()) {
  _itemPrice->Show(currency, price, owned);
}

/// Bought with the player's honour.
class AllianceStoreHonorItem : public AllianceStoreItem {
 public:
  using Self = AllianceStoreHonorItem;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<AllianceStoreItem>(); }

 private:
  void OnFeed(const StoreGoods& goods) override {
    // The stock row is dereferenced unchecked here, which holds because the honour page puts one
    // into each of its StoreGoods.
    ShowIcon(IconOf::Item(goods.shopInfo->Item, goods.stock->quantity));
    ShowPrice("sp_icon_alliance_honor", goods.shopInfo->HonorPrice, &OwnHonor);
    ShowLock(false);
  }

  void OnItemClick() override {
    // Compares with the price of a single unit, and having exactly that much is enough. How many
    // units fit the honour and the stock is left to the purchase window.
    if (OwnHonor() >= Item().shopInfo->HonorPrice) {
      // Passing the stock row is what makes the purchase window charge honour.
      Open<AllianceStorePurchaseUIMediator>({Item().shopInfo, Item().stock});
    } else {
      Toast("toast_alliance_shop_insufficient_honor");
    }
  }
};

REGISTER_PART(AllianceStoreHonorItem);

/// Bought for the stock, with the alliance's funds.
class AllianceStoreFundItem : public AllianceStoreItem {
 public:
  using Self = AllianceStoreFundItem;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<AllianceStoreItem>(); }

 private:
  // A player without an alliance counts as locked. Reaching the level is enough: goods that need
  // level 5 are locked at 4 and open at 5.
  bool Locked() const {
    const auto alliance = ModuleRefer::PlayerModule().Alliance();
    return !alliance || alliance->level < Item().shopInfo->AllianceLv;
  }

  void OnFeed(const StoreGoods& goods) override {
    ShowIcon(IconOf::Item(goods.shopInfo->Item));
    ShowPrice("sp_icon_alliance_fund", goods.shopInfo->FundPrice, &OwnFund);
    _levelLimit->SetText(Utils::I18N("toast_alliance_level_num_unlock", "0", goods.shopInfo->AllianceLv));
    ShowLock(Locked());
  }

  void OnItemClick() override {
    const AllianceShopConfigCell& goods = *Item().shopInfo;
    // The first condition that fails picks the message: the alliance's level, then the fund, then
    // the player's rank. A member of low rank therefore hears of missing funds first if both are
    // lacking.
    if (Locked()) {
      Toast("toast_alliance_level_num_unlock", "0", goods.AllianceLv);
    } else if (OwnFund() < goods.FundPrice) {
      Toast("toast_alliance_shop_insufficient_funds");
    } else if (!ModuleRefer::PlayerModule().IsR4orAbove()) {
      Toast("toast_alliance_r4_needed");
    } else {
      // The stock row stays null, which tells the purchase window to spend the fund and add to the
      // store.
      Open<AllianceStorePurchaseUIMediator>({.configCell = &goods});
    }
  }
};

REGISTER_PART(AllianceStoreFundItem);

/// What the alliance has in stock.
class AllianceStoreHonorComponent : public BaseComponent {
 public:
  using Self = AllianceStoreHonorComponent;
  static void Describe(WindowDescription<Self>& part) {
    part.List<AllianceStoreHonorItem>(BIND(_content, "p_content"), 5)
        .Empty("alliance_shop_empty_tip")
        .Awaited();
  }

  /// Asks for the stock anew.
  void Show(const Lockable& lockable) {
    // Both listeners are set before the request goes out. The list is filled by a change of the
    // rows and also by the success of the request, so an answer that changes no rows still sets
    // it.
    Listen().On(DBRefer::AllianceStoreDatabase().OnBatchChanged, &Self::UpdateData);
    Listen().Success<AllianceStoreGetGoodsListParameter>(&Self::UpdateData);
    ModuleRefer::AllianceModule().GetGoodList(lockable);
  }

 private:
  void UpdateData();

  Ref<TableView> _content;
};

REGISTER_PART(AllianceStoreHonorComponent);

void AllianceStoreHonorComponent::UpdateData() {
  std::vector<StoreGoods> goods;
  for (const auto& stock :
       DBRefer::AllianceStoreDatabase().GetAllianceGoods(ModuleRefer::PlayerModule().AllianceID())) {
    // Stock whose goods have no config row is left out, since the cells dereference shopInfo
    // without a check.
    if (const auto* info = ConfigRefer::AllianceShopConfig().Find(static_cast<int32_t>(stock->i_goods))) {
      goods.push_back({info, stock});
    }
  }
  _content->SetItems(goods);
}

/// What officers can buy for the stock.
class AllianceStoreFundComponent : public BaseComponent {
 public:
  using Self = AllianceStoreFundComponent;
  static void Describe(WindowDescription<Self>& part) {
    part.List<AllianceStoreFundItem>(BIND(_content, "p_content"), 5);
  }

  void Show() {
    // The rows come from the config table, so the list can be filled at once. A change of the
    // alliance's row fills it again, because a new level can unlock goods.
    Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, &Self::UpdateData);
    UpdateData();
  }

 private:
  void UpdateData();

  Ref<TableView> _content;
};

REGISTER_PART(AllianceStoreFundComponent);

/// By the alliance's level that they need, their quality and their priority.
void AllianceStoreFundComponent::UpdateData() {
  const auto all = ConfigRefer::AllianceShopConfig().Rows();
  std::vector<const AllianceShopConfigCell*> rows(all.begin(), all.end());
  // Keys are compared from left to right, ascending: goods for level 1 with quality 3 come before
  // goods for level 2 with quality 1. A row without an item counts as quality and priority 0, and
  // ties keep the order of the table.
  std::ranges::stable_sort(rows, {}, [](const AllianceShopConfigCell* row) {
    const auto* item = row->Item2Cell();
    return std::tuple(row->AllianceLv, item ? item->Quality : 0, item ? item->Priority : 0);
  });
  std::vector<StoreGoods> goods;
  for (const AllianceShopConfigCell* row : rows) {
    goods.push_back({.shopInfo = row});
  }
  _content->SetItems(goods);
}

// Holds the two balances above the tabs and the two pages below them. A page gets its data only
// when its tab is chosen, not when the window is built.
class AllianceStoreUIMediator : public Window<std::optional<AllianceStoreParameter>, MembersOnly> {
 public:
  using Self = AllianceStoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // A tab's index is cast to this type, so the order here must match the order in which Describe
  // adds the pages.
  enum class Page { Honor, Fund };

  void OnOpen(const AllianceStoreParameter& given) override;
  void OnClose() override;
  void OnToggleChanged(int page);
  void ShowPurses();

  Ref<engine::Text> _honorValue;
  Ref<engine::Text> _fundValue;
  Ref<TabPages> _toggles;
  Ref<AllianceStoreHonorComponent> _honorPanel;
  Ref<AllianceStoreFundComponent> _fundPanel;
};

REGISTER_WINDOW(AllianceStoreUIMediator);

void AllianceStoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_shop");
  Pane purse = window.Header();
  purse.Amount("sp_icon_alliance_fund", BIND(_fundValue, "p_value_fund"));
  purse.Amount("sp_icon_alliance_honor", BIND(_honorValue, "p_currency_count"));
  Pane pages = window.Tabs(BIND(_toggles), &Self::OnToggleChanged);
  pages.Page("id_uppercase_shop", "p_tab_honor").Part(BIND(_honorPanel, "p_content_honor")).Grow();
  pages.Page("id_uppercase_alliance_stock", "p_tab_fund").Part(BIND(_fundPanel, "p_content_fund")).Grow();
}

void AllianceStoreUIMediator::OnOpen(const AllianceStoreParameter& given) {
  // Either database redraws both balances, so a purchase made from the window opened on top shows
  // here without reopening the store.
  Listen().On(DBRefer::UserInfoExtDatabase().OnBatchChanged, &Self::ShowPurses);
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::ShowPurses);
  ShowPurses();
  _toggles->Select(given.isHonorPage ? Page::Honor : Page::Fund);
}

void AllianceStoreUIMediator::OnToggleChanged(int page) {
  // The honour page sends a request and gets the tabs as its Lockable. The fund page asks the
  // server for nothing and needs none.
  static_cast<Page>(page) == Page::Honor ? _honorPanel->Show(_toggles) : _fundPanel->Show();
}

void AllianceStoreUIMediator::ShowPurses() {
  _honorValue->SetText(AmountFormat::Whole(OwnHonor()));
  _fundValue->SetText(AmountFormat::Whole(OwnFund()));
}

/// The alliance's own window closes too when the player leaves, and may take the store with it first.
void AllianceStoreUIMediator::OnClose() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // An ordinary close by a member shows no message. Without the player's row it can't be told
  // whether they left, so that case stays silent too.
  if (player.UserInfo() && !player.IsInAllince()) {
    ShowMessage("id_uppercase_oops", "alliance_member_no_longer");
  }
}
