// QuickSearchUIMediator: finds monsters, camps and mines near the player's city.
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/city_ext.h"
#include "data/db/user_info.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/features/military/search/found_tile.h"
#include "game/features/military/search/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"
#include "net/requests/map.h"

// Searches the server for targets on three pages, each of which keeps its own last answer. OnOpen
// works out the ranges of levels and sets up the monster and camp pages, then selects the first
// tab. OnPageToggled passes on to the ShowPage of the page, which searches only if it holds no
// answer. The answer comes back through SendFindNearTile to the page's UpdataCachedData, which
// fills the table. The resource page gets all mines at once and filters them for its inner tabs.
class QuickSearchItemCell : public ListCell<KingdomMapDatabaseCell> {
 public:
  using Self = QuickSearchItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const KingdomMapDatabaseCell& tile) override;
  void OnGotoClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _targetName;
  Ref<engine::Text> _place;
  Ref<engine::Text> _remainingText;
  Ref<engine::Text> _distanceValue;
};

REGISTER_PART(QuickSearchItemCell);

void QuickSearchItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 108).CardRow();
  card.Image(BIND(_icon)).Size(84, 84);
  Pane what = card.Column().Share(3);
  what.Text(BIND(_targetName, "p_text_target_name")).Bold();
  what.Text(BIND(_remainingText)).Small();
  Pane where = card.Column().Share(2);
  where.Text(BIND(_place));
  where.Figure("id_distance", BIND(_distanceValue, "p_value_distance"));
  card.Button("id_uppercase_goto", &Self::OnGotoClick).Name("p_btn_goto").Green();
}

void QuickSearchItemCell::OnFeed(const KingdomMapDatabaseCell& tile) {
  ShowSprite(_icon, FoundTile::IconOf(tile));
  _targetName->SetText(FoundTile::NameOf(tile));
  _place->SetText(Utils::I18N("id_k_x_y", "0", tile.kid, "1", tile.map_x, "2", tile.map_y));
  // Only a tile with an amount left shows this line. The text is emptied too, so that a row given
  // another tile keeps no old amount.
  SetVisible(_remainingText, tile.resource_amt > 0);
  _remainingText->SetText(tile.resource_amt > 0
                              ? Utils::I18N("id_resources_remaining") + AmountFormat::Short(tile.resource_amt)
                              : "");
  // One tile is shown as one kilometre: a tile 12 tiles away reads 12 and the unit.
  _distanceValue->SetText(AmountFormat::Whole(FoundTile::DistanceTo(tile)) + Utils::I18N("id_km"));
}

void QuickSearchItemCell::OnGotoClick() {
  FoundTile::GoTo(Item());
  CloseWindow<QuickSearchUIMediator>();
}

namespace {

constexpr const char* ChannelName = "QuickSearch";

/// An answer is dropped when its page has been left: the page searches again when it is next shown, as after
/// a refusal.
template <class Page>
void SendFindNearTile(Page& page, MapFindNearbyTileParameter search, Lockable lockable) {
  SendRequest(std::move(search), lockable).Then(&page, [&page](const BaseServiceResponse& response) {
    // OnSearch has set _hasCachedData to false, and only UpdataCachedData sets it again. Skipping
    // the call for a hidden page therefore is what makes its next ShowPage search anew.
    if (page.Object().ActiveInHierarchy()) {
      page.UpdataCachedData(FoundTile::Read(response.payload));
    }
  });
}

}  // namespace

/// Monsters or camps up to a level.
class QuickSearchMonsterGvePage : public BaseComponent {
 public:
  using Self = QuickSearchMonsterGvePage;
  static void Describe(WindowDescription<Self>& part);

  /// The first search is for `level`.
  void Init(const char* type, const char* hint, int32_t level, int32_t maxLevel, const char* emptyHint);
  /// Searches unless it has done so before.
  void ShowPage();
  // Public because SendFindNearTile, which stands outside the class, hands the answer over here.
  void UpdataCachedData(const FoundTile::List& tiles);

 private:
  void OnSearch();

  Ref<TableView> _tableView;
  Ref<engine::Text> _noContentText;
  Ref<engine::Text> _levelDiscription;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _searchBtn;

  std::string _type;
  int64_t _cacheSliderValue = 0;  // the level of the last search
  // False while an answer is awaited as well as before the first search, so ShowPage calls
  // OnSearch in both cases.
  bool _hasCachedData = false;
};

REGISTER_PART(QuickSearchMonsterGvePage);

void QuickSearchMonsterGvePage::Describe(WindowDescription<Self>& part) {
  part.Grow().List<QuickSearchItemCell>(BIND(_tableView)).Empty(BIND(_noContentText)).Awaited();
  Pane foot = part.CardRow();
  foot.Text(BIND(_levelDiscription)).Share(2);
  foot.Part(BIND(_slider, "p_group_slider")).Share(4);
  foot.Button(BIND(_searchBtn, "p_btn_search"), "id_uppercase_search", &Self::OnSearch).Green();
}

// Must run before the first ShowPage, since OnSearch takes its level from the slider and its kind
// from _type.
void QuickSearchMonsterGvePage::Init(const char* type, const char* hint, int32_t level, int32_t maxLevel,
                                     const char* emptyHint) {
  _type = type;
  _levelDiscription->SetText(Utils::I18N(hint) + std::to_string(maxLevel));
  _slider->Setup(level, 1, maxLevel, 1);
  _noContentText->SetText(Utils::I18N(emptyHint));
}

// With an answer at hand, the slider goes back to the level that the listed tiles were searched
// for. After a search for level 5, a slider moved to 9 without searching stands at 5 again when
// the page is next shown.
void QuickSearchMonsterGvePage::ShowPage() {
  if (_hasCachedData) {
    _slider->SetCurMoveCount(_cacheSliderValue);
  } else {
    OnSearch();
  }
}

void QuickSearchMonsterGvePage::OnSearch() {
  _hasCachedData = false;  // what is listed doesn't belong to the level that is searched now
  _cacheSliderValue = _slider->CurMoveCount();
  // The last two arguments are the filters that the resource page takes from its toggles; here
  // both are off.
  SendFindNearTile(*this, MapFindNearbyTileParameter(_type, _cacheSliderValue, false, false), _searchBtn);
}

void QuickSearchMonsterGvePage::UpdataCachedData(const FoundTile::List& tiles) {
  _hasCachedData = true;
  _tableView->SetItems(tiles);
  _tableView->MoveToTop();
}

/// Mines of the four resources. One search finds them all.
class QuickSearchResourcePage : public BaseComponent {
 public:
  using Self = QuickSearchResourcePage;
  // The order must be that of the tabs in Describe, as OnPageToggled casts the number of the tab
  // to this type.
  enum class ResourcePage { Page_Gold, Page_Ammo, Page_Energy, Page_Material };
  static void Describe(WindowDescription<Self>& part);

  void ShowPage();
  void UpdataCachedData(const FoundTile::List& tiles);

 private:
  void SelectGuided();
  void OnSearch();
  void OnPageToggled(int index);
  static const char* ResourceOf(ResourcePage page);

  Ref<TabPages> _toggleList;
  Ref<TableView> _tableView;
  Ref<engine::Toggle> _toggle1;
  Ref<engine::Toggle> _toggle2;
  Ref<engine::Button> _searchBtn;

  // The whole last answer, with the mines of every tab. A new search doesn't clear it, so the tabs
  // go on showing the old mines until the next answer replaces them.
  FoundTile::List _cacheTiles;
  // The filters of the last search.
  bool _cacheValue1 = false;
  bool _cacheValue2 = false;
  bool _hasCachedData = false;
};

REGISTER_PART(QuickSearchResourcePage);

void QuickSearchResourcePage::Describe(WindowDescription<Self>& part) {
  part.Grow();
  part.Tabs(BIND(_toggleList), &Self::OnPageToggled)
      .Tab("id_gold")
      .Tab("id_ammo")
      .Tab("id_energy")
      .Tab("id_material");
  part.List<QuickSearchItemCell>(BIND(_tableView))
      .Empty("kingdom_quick_search_resource_none_description")
      .Awaited();
  Pane foot = part.CardRow();
  foot.Toggle(BIND(_toggle1), "kingdom_quick_search_with_owner");
  foot.Toggle(BIND(_toggle2), "kingdom_quick_search_only_full");
  foot.Button(BIND(_searchBtn, "p_btn_search"), "id_uppercase_search", &Self::OnSearch).Green();
}

// The guided tab is selected first, whether or not a search follows. The toggles then go back to
// the filters that the kept mines were searched with, so that toggles and list agree.
void QuickSearchResourcePage::ShowPage() {
  SelectGuided();
  if (_hasCachedData) {
    _toggle1->SetIsOn(_cacheValue1);
    _toggle2->SetIsOn(_cacheValue2);
  } else {
    OnSearch();
  }
}

/// A guide to one of the resources names it.
void QuickSearchResourcePage::SelectGuided() {
  // Without a match the tab stays as the player left it.
  for (const ResourcePage page : {ResourcePage::Page_Gold, ResourcePage::Page_Ammo, ResourcePage::Page_Energy,
                                  ResourcePage::Page_Material}) {
    if (ModuleRefer::GuideModule().TargetType == ResourceOf(page)) {
      _toggleList->Select(page);
    }
  }
}

void QuickSearchResourcePage::OnSearch() {
  _hasCachedData = false;
  _cacheValue1 = _toggle1->IsOn();
  _cacheValue2 = _toggle2->IsOn();
  // This page offers no choice of level and sends 0 in its place. The resource isn't sent either,
  // as the tabs sort the answer out here.
  SendFindNearTile(*this, MapFindNearbyTileParameter("resource", 0, _cacheValue1, _cacheValue2), _searchBtn);
}

void QuickSearchResourcePage::UpdataCachedData(const FoundTile::List& tiles) {
  // Must be set before OnPageToggled is called: for an empty answer that method would otherwise
  // return early, and the table would never be given its empty list.
  _hasCachedData = true;
  _cacheTiles = tiles;
  OnPageToggled(_toggleList->Selected());
}

const char* QuickSearchResourcePage::ResourceOf(ResourcePage page) {
  switch (page) {
    case ResourcePage::Page_Gold:
      return ResourceConstant::GOLD;
    case ResourcePage::Page_Ammo:
      return ResourceConstant::AMMO;
    case ResourcePage::Page_Energy:
      return ResourceConstant::ENERGY;
    case ResourcePage::Page_Material:
      return ResourceConstant::MATERIAL;
  }
  // Each enumerator returns above, so only a number outside the enum gets here.
  return "";
}

void QuickSearchResourcePage::OnPageToggled(int index) {
  // Returns only if there is neither an answer nor a list from an earlier search. During a
  // repeated search the old mines can still be switched between tabs.
  if (!_hasCachedData && _cacheTiles.empty()) return;  // the answer will fill the page
  // As a string_view it is compared with the resource's Id by characters, not by address.
  const std::string_view active = ResourceOf(static_cast<ResourcePage>(index));
  FoundTile::List shown = _cacheTiles;
  // A tile whose mine or resource isn't in the configuration is dropped from every tab. From an
  // answer with 5 gold and 2 ammo mines, tab 0 keeps the 5 and tab 1 the 2; _cacheTiles still
  // holds all 7.
  std::erase_if(shown, [&](const auto& tile) {
    const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(tile->resource_id);
    const auto* resource = mine ? mine->ResourceType2Cell() : nullptr;
    return !resource || resource->Id != active;
  });
  _tableView->SetItems(shown);
  _tableView->MoveToTop();
}

class QuickSearchUIMediator : public Window<std::optional<QuickSearchParameter>> {
 public:
  using Self = QuickSearchUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const QuickSearchParameter& given) override;
  void OnPageToggled(int index);
  void OnNearbyClicked();
  static int32_t GetMaxMonsterLevel();
  /// The highest level up to `most` that one march of the player is strong enough for.
  static int32_t MonsterLevelWithinReach(int32_t most);

  Ref<TabPages> _toggleList;
  Ref<QuickSearchMonsterGvePage> _monsterPage;
  Ref<QuickSearchMonsterGvePage> _gvePage;
  Ref<QuickSearchResourcePage> _resourcePage;
};

REGISTER_WINDOW(QuickSearchUIMediator);

void QuickSearchUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_search").Scene("KingdomScene");
  window.Header().Button("id_uppercase_nearby", &Self::OnNearbyClicked).Name("p_btn_nearby").Size(170, 48);
  Pane tabs = window.Tabs(BIND(_toggleList), &Self::OnPageToggled);
  tabs.Page("id_uppercase_monsters", "p_tab_monster").Part(BIND(_monsterPage)).Grow();
  tabs.Page("id_uppercase_new_dawn_camps", "p_tab_gve").Part(BIND(_gvePage)).Grow();
  tabs.Page("id_uppercase_resource_tiles", "p_tab_resource").Part(BIND(_resourcePage)).Grow();
}

void QuickSearchUIMediator::OnOpen(const QuickSearchParameter& given) {
  int32_t highestCamp = 1;
  // Starting from 1 keeps the slider's range valid even if no camp is configured.
  for (const auto* camp : ConfigRefer::GveTileConfigConfig().Rows()) {
    highestCamp = std::max(highestCamp, camp->TileLevel);
  }
  const int32_t highestMonster = GetMaxMonsterLevel();
  // The monsters start at the level the player can beat, the camps at their highest. The same top
  // level limits both the slider and the search for the starting level, so the start can't lie
  // above the range.
  _monsterPage->Init("monster", "id_recommended_lv", MonsterLevelWithinReach(highestMonster), highestMonster,
                     "kingdom_quick_search_pve_none_description");
  _gvePage->Init("gve", "id_max_level", highestCamp, highestCamp,
                 "kingdom_quick_search_gve_none_description");
  // Comes after both Init calls, because showing a page may search at once with what the slider
  // says.
  _toggleList->Select(given.startPage);
}

/// Monsters and camps of all levels, without a search.
void QuickSearchUIMediator::OnNearbyClicked() {
  CloseSelf();
  Open<SearchPVPUIMediator>();
}

// One level above the player's monster_level, but no higher than the configuration goes. With
// monsters up to 30, a player at 6 gets 7 and one at 30 gets 30. Before the user's data is there,
// the highest configured level counts.
int32_t QuickSearchUIMediator::GetMaxMonsterLevel() {
  int32_t highest = 1;
  for (const auto* monster : ConfigRefer::MonsterConfig().Rows()) {
    highest = std::max(highest, monster->Level);
  }
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? std::min(user->monster_level + 1, highest) : highest;
}

// Puts together one march from the soldiers outside the hospital and compares its power with what
// each monster recommends. The maximum is set before MaxSelection, which fills the march. Without
// city data nobody is subtracted.
int32_t QuickSearchUIMediator::MonsterLevelWithinReach(int32_t most) {
  const auto soldiers = ModuleRefer::TroopFormationModule().GetSoldierInfos();
  if (const auto& city = ModuleRefer::PlayerModule().CityExt()) {
    for (const auto& soldier : soldiers) {  // who lies in the hospital counts among them
      soldier->totalCount -= city->GetHospitalTroops().Get(soldier->unitId).total;
    }
  }
  TroopSelection army(soldiers);
  army.SetMaximum(TroopSelection::CapacityWith(0));
  army.MaxSelection();
  int32_t level = 1;
  // Takes the highest level that fits, even if a monster below it is too strong. With a power of
  // 5000 and recommended powers of 4000 at level 3, 6000 at level 4 and 4800 at level 5, the
  // result is 5. If nothing fits, it stays 1.
  for (const auto* monster : ConfigRefer::MonsterConfig().Rows()) {
    const auto* kind = monster->MonsterInfo2Cell();
    if (monster->Level <= most && kind && kind->RecommendedPower <= army.Power()) {
      level = std::max(level, monster->Level);
    }
  }
  return level;
}

void QuickSearchUIMediator::OnPageToggled(int index) {
  // Names, tabs and QuickSearchPage must share one order, as the same index picks the name here
  // and is cast to the enum below.
  static constexpr const char* names[] = {"Page_Monster", "Page_Gve", "Page_Resource"};
  NLogger::LogChannel(ChannelName, "the page is active {0}", names[index]);
  switch (static_cast<QuickSearchPage>(index)) {
    case QuickSearchPage::Page_Monster:
      _monsterPage->ShowPage();
      break;
    case QuickSearchPage::Page_Gve:
      _gvePage->ShowPage();
      break;
    case QuickSearchPage::Page_Resource:
      _resourcePage->ShowPage();
      break;
  }
  if (ModuleRefer::GuideModule().TargetType == names[index]) {
    RaiseEvent(SpecialButtonClickEvent(UINameConstant::QuickSearchUIMediator, "p_tab_gve"));
  }
}
