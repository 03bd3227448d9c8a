// The windows of the intelligence station: the player's treasure maps, the courier's parcel, and where to get
// more.
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/parameters.h"
#include "game/features/map_actions/intelligence/treasure_map_view.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/sound_when_done.h"

namespace {

constexpr const char* TreasureMap = "treasury_map_attack";

// A row whose item is not in the table does not count as a treasure map.
bool IsTreasureMap(const PackageDatabaseCell& row) {
  const auto* item = row.GetItemConfigCell();
  return item && item->Type == TreasureMap;
}

bool IsMarketOpen() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BUILDING_MARKETPLACE);
}

// Gives the sample windows a map the player owns, or 0 if there is none. The windows then show an
// empty name if no item is found.
int32_t SampleMap() {
  const auto maps = DBRefer::PackageDatabase().GetItemListByType(TreasureMap);
  return maps.empty() ? 0 : maps.front()->i_item;
}

}  // namespace

// A frame around TreasureMapView, which the map list also uses. Here the view is given CloseSelf
// as its callback, so it can end the whole window; in the list it gets ResetDetailPanel instead,
// and the window stays.
class IntelligenceMonsterUIMediator : public Window<IntelligenceMonsterParameter> {
 public:
  using Self = IntelligenceMonsterUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Dialog().Title(BIND(_title)).Size(900, 0).Sample([] {
      return IntelligenceMonsterParameter{.itemId = SampleMap()};
    });
    window.Part(BIND(_view, "ui_intelligence_monster"));
  }

 private:
  void OnOpen(const IntelligenceMonsterParameter& given) override {
    const auto* map = ConfigRefer::ItemlistConfig().Find(given.itemId);
    _title->SetText(map ? map->LocName() : "");
    _view->Open(given.itemId, Weakly(this, &Self::CloseSelf));
  }
  void OnClose() override { _view->Close(); }

  Ref<engine::Text> _title;
  Ref<TreasureMapView> _view;
};
REGISTER_WINDOW(IntelligenceMonsterUIMediator);

// A snapshot for one card. isSelected does not follow the window's choice by itself, so
// UpdateItems must build the items anew when the choice changes.
struct TreasureMapItem {
  std::shared_ptr<PackageDatabaseCell> package;
  bool isSelected = false;
  Delegate<void(int32_t itemId)> callback;
};

class IntelligenceItemRenderer : public ListCell<TreasureMapItem> {
 public:
  using Self = IntelligenceItemRenderer;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 108).CardRow().Name("p_response").OnClick(&Self::OnSelected);
    card.Cover(BIND(_selected), "sp_card_on");
    card.Part(BIND(_baseIcon, "p_item_avatar")).Size(84, 84);
    card.Text(BIND(_itemName, "p_text_slot_name")).Bold();
  }

 private:
  void OnFeed(const TreasureMapItem& item) override {
    const auto icon =
        BaseIconDataUtils::CreateItemIconData(item.package->i_item, item.package->quantity, true, false);
    // The icon gets the same handler as the card around it, so a tap on the picture chooses the
    // map too.
    if (icon) icon->SetIcon(*_baseIcon, Weakly(this, &Self::OnSelected));
    const auto* config = item.package->GetItemConfigCell();
    _itemName->SetText(config ? config->LocName() : "");
    SetVisible(_selected, item.isSelected);
  }
  // Only reports the item to the window. The highlight moves when the window feeds its list again.
  void OnSelected() { Item().callback(Item().package->i_item); }

  Ref<engine::SceneObject> _selected;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
};
REGISTER_PART(IntelligenceItemRenderer);

// The list of maps at the left and the chosen one at the right are held together by _selectedItem.
// A tap sets it, rebuilds the list for the highlight, and then shows the detail, at once or after
// the server has opened the map.
class IntelligenceMapListUIMediator : public Window<> {
 public:
  using Self = IntelligenceMapListUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { _detail->Close(); }
  void UpdateItems();
  void OnPackageChanged(const std::shared_ptr<PackageDatabaseCell>& row);
  void ResetDetailPanel();
  void OnSelected(int32_t itemId);
  void ShowDetail(int32_t itemId);
  void OnGetMoreClick() { Open<IntelligenceMapGetMoreUIMediator>(); }

  Ref<TableView> _itemList;
  Ref<engine::SceneObject> _noSelection;
  Ref<TreasureMapView> _detail;
  Ref<engine::Button> _getMoreButton;
  // 0 while nothing is chosen.
  int32_t _selectedItem = 0;
};
REGISTER_WINDOW(IntelligenceMapListUIMediator);

void IntelligenceMapListUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_intel_post");
  auto [left, right] = window.Columns(1, 2);
  left.List<IntelligenceItemRenderer>(BIND(_itemList, "p_group")).Empty("intel_no_intel_tip").Awaited();
  left.Button(BIND(_getMoreButton, "p_btn_get_more"), "id_uppercase_get_more_intel", &Self::OnGetMoreClick);
  Pane detail = right.Card().Grow();
  Pane hint = detail.Column(BIND(_noSelection, "p_no_selection")).Centered().Grow();
  hint.Image("sp_icon_item_map").Size(120, 120);
  hint.Paragraph("intel_select_tip");
  // Shares the card with the hint above. ResetDetailPanel shows the hint and ShowDetail the view,
  // and each hides the other.
  detail.Part(BIND(_detail, "ui_intelligence_monster")).Hidden();
}

void IntelligenceMapListUIMediator::OnOpen() {
  ResetDetailPanel();
  // Read only here, so a market that opens meanwhile leaves the button grey until the window is
  // opened again.
  SetGray(_getMoreButton, !IsMarketOpen());
  // The answer's payload is not used. Success is only the signal to build the list, which
  // UpdateItems reads from the package database.
  ModuleRefer::IntelligenceModule().GetMapList(
      Weakly<bool, const BaseServiceResponse&>(this, [this](bool success) {
        if (success) UpdateItems();
      }));
  // Keeps the list right after opening, for instance when a map is used up or a new one arrives.
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::OnPackageChanged);
}

void IntelligenceMapListUIMediator::UpdateItems() {
  auto maps = DBRefer::PackageDatabase().GetItemListByType(TreasureMap);
  // Rows can remain with a quantity of 0, and those must not appear as maps to choose.
  std::erase_if(maps, [](const auto& map) { return map->quantity <= 0; });
  // Highest priority first. The sort is stable, so maps of equal priority keep the order in which
  // the database gave them.
  std::ranges::stable_sort(maps, std::ranges::greater(),
                           [](const auto& map) { return map->GetItemConfigCell()->Priority; });
  std::vector<TreasureMapItem> items;
  for (const auto& map : maps) {
    items.push_back({map, map->i_item == _selectedItem, Weakly<int32_t>(this, &Self::OnSelected)});
  }
  _itemList->SetItems(items);
}

void IntelligenceMapListUIMediator::OnPackageChanged(const std::shared_ptr<PackageDatabaseCell>& row) {
  // Only the player's own treasure maps matter here; a change in another item would rebuild the
  // list for nothing.
  if (row->uid == ModuleRefer::PlayerModule().Uid() && IsTreasureMap(*row)) UpdateItems();
}

// Used in three places: on opening, before each new choice, and as the callback given to the
// detail view. It empties the choice, so a detail still awaited from the server is dropped by
// ShowDetail.
void IntelligenceMapListUIMediator::ResetDetailPanel() {
  _selectedItem = 0;
  SetVisible(_noSelection, true);
  SetVisible(_detail, false);
  _detail->Close();
}

/// The first map of a kind is opened before its place can be shown.
void IntelligenceMapListUIMediator::OnSelected(int32_t itemId) {
  // The order matters. The reset sets _selectedItem to 0, so the new id must be stored after it,
  // and UpdateItems comes last because it compares each map with that id.
  ResetDetailPanel();
  _selectedItem = itemId;
  UpdateItems();
  const auto maps = DBRefer::PackageDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), itemId);
  // A row that has properties was opened before, so its detail can be shown without a request.
  if (maps && maps->PropertyCount() > 0) {
    ShowDetail(itemId);
  } else {
    // The id is captured with the callback, so ShowDetail can compare what was asked for with what
    // is chosen when the answer comes.
    ModuleRefer::IntelligenceModule().Open(itemId, Weakly(this, [this, itemId] { ShowDetail(itemId); }));
  }
}

void IntelligenceMapListUIMediator::ShowDetail(int32_t itemId) {
  if (itemId != _selectedItem) return;  // the player has chosen another one meanwhile
  SetVisible(_noSelection, false);
  SetVisible(_detail, true);
  _detail->Open(itemId, Weakly(this, &Self::ResetDetailPanel));
}

// Shows the parcel from its parameter and does not ask the module again, so the opener must
// already know the item and its count.
class IntelligenceCollectUIMediator : public Window<IntelligenceCollectParameter> {
 public:
  using Self = IntelligenceCollectUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_collect_intel").Size(480, 0).Sample([] {
      return IntelligenceCollectParameter{.itemId = SampleMap(), .count = 1};
    });
    window.Column().Centered().Part(BIND(_baseIcon, "p_item_avatar"));
    window.Text(BIND(_itemName, "p_text_item_name")).Centered().Bold();
    window.Foot().Button("id_uppercase_collect", &Self::OnCollectClick).Name("p_btn_collect");
  }

 private:
  void OnOpen(const IntelligenceCollectParameter& given) override {
    _baseIcon->FeedData(BaseIconDataUtils::CreateItemIconData(given.itemId, given.count, true, false));
    const auto* item = ConfigRefer::ItemlistConfig().Find(given.itemId);
    _itemName->SetText(item ? item->LocColorName() : "");
  }
  void OnCollectClick();
  void ExplainTreasureMaps();

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
};
REGISTER_WINDOW(IntelligenceCollectUIMediator);

void IntelligenceCollectUIMediator::OnCollectClick() {
  // Looked up before the parcel is taken and the window closed, as the type is still needed
  // afterwards.
  const auto* item = ConfigRefer::ItemlistConfig().Find(Given().itemId);
  const SentRequest request =
      PlayWhenDone(PrefabPathConstant::SFX_CLAIM, ModuleRefer::IntelligenceModule().Collect());
  // If the request did not go out, the window stays open and the player can tap again. Otherwise
  // it closes without waiting for the answer; IntelligenceModule shows the gains when that comes.
  if (request.Result() != ServiceResult::Sent) return;
  CloseSelf();
  if (item && item->Type == TreasureMap) ExplainTreasureMaps();
}

/// Only the first time.
void IntelligenceCollectUIMediator::ExplainTreasureMaps() {
  NewbieModule& tutorials = ModuleRefer::NewbieModule();
  // The module decides whether the lesson is still due; this window keeps no record of it.
  if (tutorials.ShouldOpen()) tutorials.Begin(NewbieModule::SequenceTreasury);
}

class IntelligenceMapGetMoreUIMediator : public Window<> {
 public:
  using Self = IntelligenceMapGetMoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnGotoTrade();
  void OnGotoShop();
};
REGISTER_WINDOW(IntelligenceMapGetMoreUIMediator);

void IntelligenceMapGetMoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_get_more_intel").Size(720, 0);
  window.Paragraph("intel_obtain_tip_1");
  Pane trade = window.CardRow();
  trade.Paragraph("intel_obtain_tip_2");
  trade.Button("id_uppercase_go_to", &Self::OnGotoTrade).Name("p_btn_go_to_trade").Size(170, 0);
  Pane shop = window.CardRow();
  shop.Paragraph("intel_obtain_tip_3");
  shop.Button("id_uppercase_go_to", &Self::OnGotoShop).Name("p_btn_go_to_shop").Size(170, 0);
}

void IntelligenceMapGetMoreUIMediator::OnGotoTrade() {
  // While the market is locked the player is told the level it needs, and this window stays open,
  // so the shop can still be chosen.
  if (!IsMarketOpen()) {
    return Toast("toast_trade_goods_unlocked_lv", 0,
                 ModuleRefer::FeatureOpenModule().GetFeatureLevel(FeatureNameConstant::BUILDING_MARKETPLACE));
  }
  // Closed first, so this window is not left beneath the trade post.
  CloseSelf();
  Open<TradePostUIMediator>(TradePostParameter());
}

// Unlike the trade post, the shop is opened without testing for a feature, and directly at the
// group of items.
void IntelligenceMapGetMoreUIMediator::OnGotoShop() {
  CloseSelf();
  Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP});
}
