// SearchPVPUIMediator: the monsters and camps nearest to the player's city, without a choice of levels.
#include "data/tile_type.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/military/search/found_tile.h"
#include "game/features/military/search/parameters.h"
#include "game/features/military/search/search_pve_module.h"
#include "game/ui/kit.h"

// Lists what one server request finds, split over two tabs. OnOpen picks the first tab and sends
// the request; its answer is kept whole in _tiles. Both the answer and a change of tab go through
// OnToggleChanged, which filters the kept tiles by type into the table, so changing tabs costs no
// new request. A row's button turns the map to its tile and closes the window.
class SearchPVPItemRenderer : public ListCell<KingdomMapDatabaseCell> {
 public:
  using Self = SearchPVPItemRenderer;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const KingdomMapDatabaseCell& tile) override;
  void OnGotoClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _targetName;
  Ref<engine::Text> _place;
};

REGISTER_PART(SearchPVPItemRenderer);

void SearchPVPItemRenderer::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 92).CardRow();
  card.Image(BIND(_icon)).Size(68, 68);
  card.Text(BIND(_targetName, "p_text_target_name")).Bold().Share(3);
  card.Text(BIND(_place)).Share(2);
  card.Button("id_uppercase_goto", &Self::OnGotoClick).Name("p_btn_goto").Green();
}

void SearchPVPItemRenderer::OnFeed(const KingdomMapDatabaseCell& tile) {
  ShowSprite(_icon, FoundTile::IconOf(tile));
  _targetName->SetText(FoundTile::NameOf(tile));
  _place->SetText(Utils::I18N("id_k_x_y", "0", tile.kid, "1", tile.map_x, "2", tile.map_y));
}

void SearchPVPItemRenderer::OnGotoClick() {
  FoundTile::GoTo(Item());
  CloseWindow<SearchPVPUIMediator>();
}

class SearchPVPUIMediator : public Window<std::optional<SearchPVPParameter>> {
 public:
  using Self = SearchPVPUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const SearchPVPParameter& given) override;
  void OnToggleChanged(int index);
  void OnFindNearbyMonster(const BaseServiceResponse& response);
  void UpdateItems(TileType type);

  Ref<TabPages> _toggles;
  Ref<TableView> _table;
  Ref<engine::Text> _hint;

  std::optional<FoundTile::List> _tiles;  // none until the server has answered
};

REGISTER_WINDOW(SearchPVPUIMediator);

namespace {

constexpr const char* MONSTER = "monster";
constexpr const char* GVE = "gve";

struct Category {
  const char* name;
  TileType type;
  const char* emptyHint;
};
// Indexed by the number of the tab, so the rows must stay in the order in which Describe adds the
// tabs: 0 for monsters, 1 for camps. A tab without a row here would be read past the end of the
// array.
constexpr Category Categories[] = {{MONSTER, TileType::Monster, "kingdom_quick_search_pve_none_description"},
                                   {GVE, TileType::GveCamp, "kingdom_quick_search_gve_none_description"}};

}  // namespace

void SearchPVPUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_nearby").Size(860, 600).Scene("KingdomScene");
  window.Tabs(BIND(_toggles), &Self::OnToggleChanged)
      .Tab("id_uppercase_monsters")
      .Tab("id_uppercase_new_dawn_camps", "p_tab_gve");
  window.List<SearchPVPItemRenderer>(BIND(_table)).Empty(BIND(_hint)).Awaited();
}

void SearchPVPUIMediator::OnOpen(const SearchPVPParameter& given) {
  _toggles->Select(given.defaultPage == GVE ? 1 : 0);
  ModuleRefer::SearchPVEModule().FindNearbyMonster().Then(this, &Self::OnFindNearbyMonster);
}

// An answer without tiles still leaves a list in _tiles, if an empty one, and so counts as
// answered. The selected tab is then run again, since a run before the answer leaves the table
// alone.
void SearchPVPUIMediator::OnFindNearbyMonster(const BaseServiceResponse& response) {
  _tiles = FoundTile::Read(response.payload);
  OnToggleChanged(_toggles->Selected());
}

void SearchPVPUIMediator::OnToggleChanged(int index) {
  const Category& category = Categories[index];
  NLogger::Log("[SearchPVPUIMediator]OnToggleChanged: {0}", category.name);
  if (ModuleRefer::GuideModule().TargetType == category.name) {
    RaiseEvent(SpecialButtonClickEvent(UINameConstant::QuickSearchUIMediator, "p_tab_gve"));
  }
  UpdateItems(category.type);
  // One text serves both tabs, so it changes with the tab, even before the answer is there.
  _hint->SetText(Utils::I18N(category.emptyHint));
}

void SearchPVPUIMediator::UpdateItems(TileType type) {
  if (!_tiles) return;
  // Works on a copy, as _tiles must keep both kinds for the other tab; only the pointers are
  // copied. With 3 monsters and 2 camps found, tab 1 erases the monsters and shows 2 rows, still
  // in the order of the answer.
  FoundTile::List shown = *_tiles;
  std::erase_if(shown,
                [type](const auto& tile) { return static_cast<TileType>(tile->resource_type) != type; });
  _table->SetItems(shown);
  _table->MoveToTop();
}
