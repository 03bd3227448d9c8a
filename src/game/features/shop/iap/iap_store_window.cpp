// IAPStoreUIMediator: the shop for real money, with a page of packages and one of diamonds.
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/iap/iap_diamond_page.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/costs/currency_bar.h"

// Shows the shop on two tabs and fills it from the catalogue of IAPModule. A catalogue update or a
// change of tab leads to UpdateUI, which refreshes the diamond page or gives the table the result
// of Panels. Panels filters the packages and marks the last one when others are held back; the
// button on that panel raises IAP_SHOW_MORE, upon which the window sets _showsMore and builds the
// list again. The panels follow their validity themselves, frame by frame.
struct IAPPackagePanelData {
  PackageOffer offer;
  bool offersMore = false;  // the last panel, while packages are held back
};

class IAPPackagePanelCell : public ListCell<IAPPackagePanelData> {
 public:
  using Self = IAPPackagePanelCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  static constexpr size_t MostRewards = 3;

  void OnFeed(const IAPPackagePanelData& panel) override;
  void Tick() { _validity->ShowOrReload(Item().offer.package); }
  void OnContentsClick() { Open<IAPStoreInfoUIMediator>({.iapPackageData = Item().offer.package}); }
  // The list can be dereferenced because OnFeed shows this button only when there is one with
  // something in it.
  void OnRelevantClick() { Open<IAPRelevantPackageUIMediator>({*Item().offer.package.MorePackages()}); }
  // The cell doesn't know its window, so the wish travels as an event that IAPStoreUIMediator
  // listens for.
  void OnMoreClick() { RaiseEvent(EventConstant::IAP_SHOW_MORE); }

  Ref<PackagePicture> _picture;
  Ref<engine::Text> _name;
  Ref<engine::Text> _slogan;
  Ref<engine::Text> _description;
  Ref<PartList> _rewards;
  Ref<PackageValidity> _validity;
  Ref<engine::Text> _limit;
  Ref<PackageBuyButtons> _buyButtons;
  Ref<engine::Button> _relevantButton;
  Ref<engine::Button> _moreButton;
};

REGISTER_PART(IAPPackagePanelCell);

void IAPPackagePanelCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 330).CardRow().Grow();
  card.Part(BIND(_picture)).Size(300, 300);
  Pane about = card.Column().Share(1).Spacing(4);
  about.Heading(BIND(_name)).Large();
  about.Text(BIND(_slogan)).Bold();
  about.Text(BIND(_description)).Small();
  about.Repeat<IAPPackageItem>(BIND(_rewards)).Spacing(2);

  Pane buying = card.Column().Share(1);
  Pane terms = buying.Row();
  terms.Part(BIND(_validity)).Share(1);
  terms.Text(BIND(_limit, "p_text_limit")).Share(1).Bold().AlignRight();
  Pane links = buying.Row().Centered().Small();
  links.Button("id_uppercase_more", &Self::OnContentsClick);
  links.Button(BIND(_relevantButton, "p_btn_relevant"), "iap_related_packs", &Self::OnRelevantClick);
  buying.Part(BIND(_buyButtons));
  buying.Row()
      .Centered()
      .Button(BIND(_moreButton, "p_btn_more_packs"), "iap_uppercase_more_packs", &Self::OnMoreClick)
      .Yellow();
}

void IAPPackagePanelCell::OnFeed(const IAPPackagePanelData& panel) {
  const PackageOffer& offer = panel.offer;
  _picture->Feed(offer);
  _name->SetText(offer.group->LocName());
  _slogan->SetText(offer.Slogan());
  _description->SetText(offer.row->LocDesc());
  _limit->SetText(offer.LimitText());
  _buyButtons->Feed(offer);

  std::vector<Reward> rewards = offer.Rewards(IsLotteryRunning());
  // Five rewards are cut to three, while two stay two: without the min, resize would fill a short
  // list up with blank rewards. The lottery's currency stands first in the list, so it survives
  // the cut and takes one of the places.
  rewards.resize(std::min(rewards.size(), MostRewards));
  _rewards->SetItems(rewards);

  // Goes through Item() because MorePackages isn't const, as it parses its list on the first call,
  // and panel is.
  const IAPPackageData::List* relevant = Item().offer.package.MorePackages();
  SetVisible(_relevantButton, relevant && !relevant->empty());
  SetVisible(_moreButton, panel.offersMore);
  // Called once directly, so that the cell shows the validity of its new package without waiting
  // for the next frame.
  Tick();
  Listen().EveryFrame(&Self::Tick);
}

class IAPStoreUIMediator : public Window<IAPStoreParameter> {
 public:
  using Self = IAPStoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IAPStoreParameter& given) override;
  void OnClose() override;
  void OnTabChosen(int page);
  void OnIapListUpdate();
  void UpdateUI();
  std::vector<IAPPackagePanelData> Panels();
  bool ScrollTo(const std::string& group);

  Ref<CurrencyBar> _currencyBar;
  Ref<TabPages> _tabs;
  Ref<TableView> _packageTable;
  Ref<IAPStoreDiamondPage> _diamondPage;

  // Once true it stays true while the window lives, so later catalogue updates keep showing the
  // packages that were held back.
  bool _showsMore = false;
};

REGISTER_WINDOW(IAPStoreUIMediator);

void IAPStoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_store").Sample([] { return IAPStoreParameter{}; });
  window.Header().Part(BIND(_currencyBar));
  Pane tabs = window.Tabs(BIND(_tabs), &Self::OnTabChosen);
  tabs.Page("id_uppercase_iap_packs")
      .List<IAPPackagePanelCell>(BIND(_packageTable))
      .Empty("iap_no_packages_available_description");
  tabs.Page("id_uppercase_diamonds").Part(BIND(_diamondPage)).Grow();
}

void IAPStoreUIMediator::OnOpen(const IAPStoreParameter& given) {
  _tabs->Select(given.page);
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  _currencyBar->ShowAddButton(false);
  ModuleRefer::IAPModule().LoadIAPList(true);
  ModuleRefer::IAPModule().ResetBoughtRecord();
  Listen().Event(EventConstant::IAP_LIST_UPDATE, &Self::OnIapListUpdate);
  Listen().Event(EventConstant::IAP_SHOW_MORE, [this] {
    _showsMore = true;
    UpdateUI();
  });
  Listen().EveryFrame([this] {
    // The diamond page has no listener of its own here; the window drives it, and only while its
    // tab is chosen.
    if (_tabs->Selected<IAPPage>() == IAPPage::Diamond) {
      _diamondPage->Tick();
    }
  });
}

void IAPStoreUIMediator::OnClose() {
  ModuleRefer::IAPModule().TryShowAccountBinding();
  _currencyBar->Release();
  _packageTable->clear();
}

void IAPStoreUIMediator::OnTabChosen(int) {
  // UpdateUI returns before it reaches the table when the diamond tab is chosen, so without this
  // the old panels would stay in it.
  _packageTable->clear();
  UpdateUI();
}

void IAPStoreUIMediator::OnIapListUpdate() {
  UpdateUI();
  // Has to follow UpdateUI, since ScrollTo searches the panels that the table holds now. The group
  // to focus comes second, so it decides the final position when both are found.
  ScrollTo(ModuleRefer::IAPModule().LastBuyPackageGroup);
  if (Given().focusePackageGroup != nullptr && ScrollTo(Given().focusePackageGroup->Id)) {
    // Forgotten only once it was found: a group that isn't listed yet gets another try at the next
    // update, and one already shown doesn't pull the player back again.
    Given().focusePackageGroup = nullptr;
  }
}

void IAPStoreUIMediator::UpdateUI() {
  if (_tabs->Selected<IAPPage>() == IAPPage::Diamond) {
    _diamondPage->Refresh();
    return;
  }
  _packageTable->SetItems(Panels());
}

/// Packages marked is_in_more are held back until the player asks for them, unless there are no others.
std::vector<IAPPackagePanelData> IAPStoreUIMediator::Panels() {
  const IAPModule& catalogue = ModuleRefer::IAPModule();
  // Asked before PackageList is dereferenced below.
  if (!catalogue.AnyPackageAvaiable()) {
    return {};
  }
  // A copy of the list, so the erasing below leaves the catalogue whole; the packages themselves
  // are shared with it.
  IAPPackageData::List packages = *catalogue.PackageList;
  // Drops what the tables don't know, what is sold out and what holds diamonds. The first test
  // also makes it possible to dereference the result of Of further down.
  std::erase_if(packages, [](const auto& package) {
    return !PackageOffer::Of(*package) || !package->IsBuyable() || package->HoldsDiamonds();
  });
  const auto isInMore = [](const auto& package) { return package->is_in_more != 0; };
  // If each remaining package is marked, they are shown at once; holding them back would leave no
  // panel to carry the button that asks for more.
  _showsMore = _showsMore || std::ranges::all_of(packages, isInMore);
  // Of five packages with two marked, three stay, the count of 2 makes holdsBack true, and the
  // third panel gets the button. With none marked the count is 0 and no panel gets it.
  const bool holdsBack = !_showsMore && std::erase_if(packages, isInMore) > 0;

  std::vector<IAPPackagePanelData> panels;
  for (const auto& package : packages) {
    panels.push_back({*PackageOffer::Of(*package), holdsBack && package == packages.back()});
  }
  return panels;
}

/// False when the page has no panel of that group.
bool IAPStoreUIMediator::ScrollTo(const std::string& group) {
  // On the diamond tab the cleared table has no panels, so the answer is false and a group to
  // focus goes on waiting.
  for (int index = 0; index < _packageTable->GetDataCount(); ++index) {
    if (_packageTable->GetChild<IAPPackagePanelData>(index)->offer.group->Id == group) {
      _packageTable->SetDataVisible(_packageTable->getChild(index));
      return true;
    }
  }
  return false;
}
