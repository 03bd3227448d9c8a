/*
 * Lets the player page through his treasure maps of one kind, go to the place of one, or discard
 * it. The package row holds how many he has and the ids of the opened ones; an id leads to a
 * treasure row with the location. Arrows, card clicks and a list that stops at an opened map lead
 * to UpdateTreasureMap, which has a map opened if need be and then calls ShowMap. That sets
 * _mapData and _currentMapIndex, on which the buttons and the list rely. Open must come first: it
 * sets the kind and starts the listeners that Close ends.
 */
#include "game/features/map_actions/intelligence/treasure_map_view.h"

#include <algorithm>
#include <cmath>

#include "data/config/items.h"
#include "data/config/map_block.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/db/bookmark.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "engine/math/random.h"
#include "engine/ui/canvas.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/kingdom_map_utils.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/treasure_hunt.h"
#include "game/features/map_actions/monsters/monster_reward_item.h"
#include "game/features/player/player_module.h"

namespace {

std::shared_ptr<TreasureMapDatabaseCell> TreasureOf(int64_t mapId) {
  return DBRefer::TreasureMapDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), mapId);
}

/// In tiles, from the middle of the player's city.
int64_t DistanceTo(const Coordinate& place) {
  StaticMapDataModule& data = ModuleRefer::StaticMapDataModule();
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city) return 0;
  const engine::Vector3 home = MapUtils::CalculateCenterPosition(
      data.Terrains(), data.Buildings(), data.Configs(), city->Location(), TileType::City, 0);
  const engine::Vector3 there = MapUtils::ConvertTileCoordinateToWorldPosition(place, data.PvPTerrains());
  // World units divided by the width of a tile, then rounded: 304 units at 10 a tile give 30.
  return std::lround(glm::distance(home, there) / data.PvPTerrains().UnitsPerTileX);
}

}  // namespace

// A card of the list, with either the distance to the treasure or the label of a new map. A click
// only hands back the index, and the view decides what to do with it.
class IntelligenceSelectionRenderer : public ListCell<IntelligenceSelection> {
 public:
  using Self = IntelligenceSelectionRenderer;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const IntelligenceSelection& map) override;
  void OnButtonClicked() { Item().callback(Item().index); }

  Ref<engine::Text> _orderText;
  Ref<engine::SceneObject> _selected;
  Ref<engine::SceneObject> _viewed;
  Ref<engine::SceneObject> _unviewed;
  Ref<engine::Text> _distance;
};
REGISTER_PART(IntelligenceSelectionRenderer);

void IntelligenceSelectionRenderer::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(104, 76)
                  .Card()
                  .Name("p_intelligence_monster_button")
                  .Centered()
                  .OnClick(&Self::OnButtonClicked);
  card.Cover(BIND(_selected, "p_slot_selected"), "sp_card_on");
  card.Text(BIND(_orderText, "p_value_order_number")).Bold();
  card.Column(BIND(_viewed, "p_case_viewed")).Text(BIND(_distance, "p_distance")).Small();
  card.Column(BIND(_unviewed, "p_case_unviewed")).Text("intel_new_map").Small();
}

void IntelligenceSelectionRenderer::OnFeed(const IntelligenceSelection& map) {
  _orderText->SetText(AmountFormat::Whole(map.index + 1));
  SetVisible(_selected, map.isSelected);
  SetVisible(_viewed, map.mapId != 0);
  SetVisible(_unviewed, map.mapId == 0);
  const auto treasure = TreasureOf(map.mapId);
  _distance->SetText(treasure ? AmountFormat::Whole(DistanceTo(treasure->Location())) + Utils::I18N("id_km")
                              : "");
}

REGISTER_PART(TreasureMapView);

void TreasureMapView::Describe(WindowDescription<Self>& part) {
  auto [left, right] = part.Columns(3, 2);
  Pane picture = left.Stack(BIND(_viewport, "p_viewport")).With<engine::Mask>().Size(0, 180);
  picture.Image(BIND(_map, "p_map"), "treasure/sp_treasure_map").Size(1440, 880).At(Edge::Middle, {});
  picture.Image("treasure/sp_treasure_cross").Size(72, 72).At(Edge::Middle, {});
  picture.Cover({}, "treasure/sp_treasure_edge");
  picture.IconButton(BIND(_arrowLeftButton, "p_btn_last"), "sp_icon_arrow_left", &Self::OnPrevPressed)
      .Size(52, 52)
      .At(Edge::Left);
  picture.IconButton(BIND(_arrowRightButton, "p_btn_next"), "sp_icon_arrow_right", &Self::OnNextPressed)
      .Size(52, 52)
      .At(Edge::Right);
  Pane list = left.List<IntelligenceSelectionRenderer>(BIND(_table, "p_tableView")).Sideways().Size(0, 92);
  list.Column().Name("p_RelativeGameObj").Size(2, 2).At(Edge::Middle, {});
  right.Heading(BIND(_titleText, "p_value_title")).Centered();
  Pane card = right.Card();
  card.Figure("id_coordinates", BIND(_coordsText, "p_value_coordinate"));
  card.Figure("id_battle_power", BIND(_powerText, "p_value_battle_power"), "sp_icon_power");
  right.Paragraph(BIND(_hint, "p_text_position_hint")).Centered().Small();

  part.Heading("id_chance_to_get");
  part.Repeat<MonsterRewardItem>(BIND(_rewards, "p_items_container"), 3);

  Pane foot = part.Foot();
  foot.Button("id_uppercase_discard", &Self::OnDiscardPressed).Name("p_btn_discard").Red();
  foot.Button(BIND(_gotoButton, "p_btn_position"), "id_uppercase_locate", &Self::OnGotoPressed);
}

std::shared_ptr<PackageDatabaseCell> TreasureMapView::Maps() const {
  return DBRefer::PackageDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), _itemId);
}

int32_t TreasureMapView::Quantity() const {
  const auto maps = Maps();
  return maps ? static_cast<int32_t>(maps->quantity) : 0;
}

void TreasureMapView::Open(int32_t itemId, Delegate<void()> onEmpty) {
  // Ends the listeners of an earlier kind and clears its state, so the fields are set only after
  // it.
  Close();
  _itemId = itemId;
  _onEmpty = std::move(onEmpty);
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::OnPackageChanged);
  Listen().EveryFrame(&Self::UpdateCredits);
  _table->AddFocusEvent(To<&Self::OnAutoFocus>(this));
  UpdateCredits();
  UpdateStaticInfo();
  UpdateItemList();
  UpdateTreasureMap(0);
}

void TreasureMapView::Close() {
  Listen().End();
  // Removes the same focus handler that Open adds; otherwise opening again would add it twice.
  if (_table) _table->RemoveFocusEvent(To<&Self::OnAutoFocus>(this));
  _selections.clear();
  _itemId = 0;
  _currentMapIndex = 0;
  _mapData = nullptr;
  _onEmpty = {};
}

void TreasureMapView::UpdateCredits() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // A count left from yesterday is taken as 0, so a new day starts afresh without a change to the
  // row.
  const int32_t digs = user && !user->digMonster.IsYesterday() ? user->digMonster.count : 0;
  const int32_t left = IntelligenceModule::TIMES_FOR_ONE_DAY - digs;
  BrimGUIUtils::ButtonEnable(*_gotoButton, left > 0);
  if (left > 0) {
    _hint->SetText(Utils::I18N("intel_num_times_remaining", 0, left));
  } else {
    // The seconds since the day began by server time; at 3600, with a day of 86400, the text
    // announces a wait of 82800 seconds.
    const int64_t today = ServerTime::Now() % Utils::ONE_DAY_IN_SECONDS;
    _hint->SetText(Utils::I18N("intel_num_time_required", 0,
                               Utils::FormatSimpleTime(Utils::ONE_DAY_IN_SECONDS - today)));
  }
}

void TreasureMapView::UpdateStaticInfo() {
  // From the item over its Para1 to the attack config, and from there to the monster. Each step
  // may find nothing and then leaves the following ones null.
  const auto* item = ConfigRefer::ItemlistConfig().Find(_itemId);
  const auto* treasure = item ? ConfigRefer::IntelligenceAttackConfig().Find(item->Para1) : nullptr;
  const auto* monster = treasure ? treasure->Monster2Cell() : nullptr;
  // Cleared before the early return, so that the rewards of another kind don't remain.
  _rewards->Clear();
  _powerText->SetText(monster ? AmountFormat::Whole(monster->RecommendedPower) : "");
  if (!treasure) return;
  std::vector<MonsterReward> rewards;
  for (const auto& [id, count] : treasure->ItemReward) rewards.push_back({.itemId = id});
  for (const auto& [id, count] : treasure->ResourceReward) {
    if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
      rewards.push_back({.sprite = resource->Icon, .name = resource->LocName()});
    }
  }
  _rewards->SetItems(rewards);
}

/// The opened maps, and one more when there are others.
void TreasureMapView::UpdateItemList() {
  const auto maps = Maps();
  _selections.clear();
  const int32_t opened = maps ? maps->PropertyCount() : 0;
  // With 2 maps opened out of 5 the list gets 3 cards, the last for the next new map; with 5 out
  // of 5 it gets 5. Without a package row Quantity is 0, so the loop doesn't run and maps isn't
  // read.
  for (int32_t i = 0; i < std::min(opened + 1, Quantity()); ++i) {
    _selections.push_back(std::make_shared<IntelligenceSelection>(
        IntelligenceSelection{.mapId = maps->GetProperty(i),
                              .index = i,
                              .callback = Weakly<int32_t>(this, &Self::UpdateTreasureMap)}));
  }
  _table->SetItems(_selections);
  FocusOn(_currentMapIndex);
}

void TreasureMapView::FocusOn(int32_t index) {
  for (const auto& map : _selections) {
    const bool isSelected = map->index == index;
    if (std::exchange(map->isSelected, isSelected) != isSelected) _table->updateChild(map);
    if (isSelected) _table->SetFocusData(map);
  }
}

/// A new map is only opened when the player asks for it, not because the list has stopped there.
void TreasureMapView::OnAutoFocus(const DataObject& item) {
  const auto map = item.Shared<IntelligenceSelection>();
  // FocusOn moves the list itself and may bring the focus back here; the check for the map already
  // shown ends that circle.
  if (!map || map->index == _currentMapIndex) return;
  if (map->mapId != 0 || map->index < 1) {
    UpdateTreasureMap(map->index);
  } else {
    FocusOn(_currentMapIndex);
  }
}

void TreasureMapView::UpdateTreasureMap(int32_t index) {
  const auto maps = Maps();
  if (!maps || maps->quantity <= 0) {
    // Copied first, since the callback may lead to Close, which empties _onEmpty while it runs.
    const auto onEmpty = _onEmpty;
    return onEmpty();
  }
  // The arrows pass the index minus or plus 1 unchecked; the clamp keeps it within the stack.
  index = std::clamp(index, 0, Quantity() - 1);
  // With 2 opened out of 5, asking for index 4 opens index 2, the next in turn.
  if (index >= maps->PropertyCount()) {
    index = maps->PropertyCount();  // maps are opened one after the other
    const auto show = [this, index, itemId = _itemId] {
      const auto now = Maps();
      // The answer comes later: by then the view may show another kind, or the map may not be
      // among the opened ones yet. The check of the count also keeps this from asking for the same
      // map again and again.
      if (_itemId == itemId && now && index < now->PropertyCount()) UpdateTreasureMap(index);
    };
    return ModuleRefer::IntelligenceModule().Open(_itemId, Weakly(this, show));
  }
  ShowMap(index);
}

void TreasureMapView::ShowMap(int32_t index) {
  const auto map = TreasureOf(Maps()->GetProperty(index));
  // The picture moves only when the treasure row is another one, so a package change that leaves
  // the same map in view doesn't make it jump.
  const bool isOther = std::exchange(_mapData, map) != map;
  // Set before FocusOn, because OnAutoFocus compares with it.
  _currentMapIndex = index;
  UpdateMapUI();
  FocusOn(index);
  if (isOther) MovePicture();
}

void TreasureMapView::UpdateMapUI() {
  _titleText->SetText(Utils::I18N("id_uppercase_intel") + " (" + AmountFormat::Whole(_currentMapIndex + 1) +
                      "/" + AmountFormat::Whole(Quantity()) + ")");
  _coordsText->SetText(_mapData ? _mapData->Location().ToShortString() : "");
  SetVisible(_arrowLeftButton, _currentMapIndex > 0);
  SetVisible(_arrowRightButton, _currentMapIndex < Quantity() - 1);
}

/// The picture is the same for all maps; another part of it makes them look different.
void TreasureMapView::MovePicture() {
  constexpr float Shift = 640;
  // Half of what the picture exceeds the view by, so that no edge of it comes into sight: a height
  // of 880 over 180 leaves 350 up and down. Shift caps this: a width of 1440 over 100 would leave
  // 670, and 640 is used.
  const auto room = [](float map, float view) { return std::max(0.0f, (map - view) / 2); };
  const engine::Vector2 limit(std::min(Shift, room(_map->Size().x, _viewport->Size().x)),
                              std::min(Shift, room(_map->Size().y, _viewport->Size().y)));
  static engine::Random chance(1);
  _map->SetLocalPosition({chance.Range(-limit.x, limit.x), chance.Range(-limit.y, limit.y), 0});
}

void TreasureMapView::OnPackageChanged(const std::shared_ptr<PackageDatabaseCell>& row) {
  if (row->i_item != _itemId || row->uid != ModuleRefer::PlayerModule().Uid()) return;
  if (Quantity() <= 0) {
    const auto onEmpty = _onEmpty;
    return onEmpty();
  }
  // Found before the list is rebuilt, because UpdateItemList focuses _currentMapIndex.
  _currentMapIndex = IndexOfShown();
  UpdateItemList();
  ShowMap(_currentMapIndex);
}

/// Troops use maps up, and all that stand behind them move on.
int32_t TreasureMapView::IndexOfShown() const {
  const auto maps = Maps();
  const int32_t opened = maps ? maps->PropertyCount() : 0;
  // With 11, 12 and 13 opened and 13 shown, using up 11 moves 13 from index 2 to 1. If 13 itself
  // goes, the clamp below turns 2 into 1, where 12 stands.
  for (int32_t i = 0; _mapData && i < opened; ++i) {
    if (maps->GetProperty(i) == _mapData->map_id) return i;
  }
  return std::clamp(_currentMapIndex, 0, std::max(0, opened - 1));
}

void TreasureMapView::OnGotoPressed() {
  if (_mapData) TreasureHunt::InternalGoto(_mapData->map_id);
}

void TreasureMapView::OnDiscardPressed() {
  if (!_mapData) return;
  // The map is captured now, so the answer concerns the one he was asked about even if another is
  // shown by then.
  Ask("id_uppercase_warning", "intel_discard_confirm")
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes(this, [this, map = _mapData] { Discard(*map); });
}

void TreasureMapView::Discard(const TreasureMapDatabaseCell& map) {
  // The location and the index are copied, as the row may be gone when the answer arrives.
  ModuleRefer::IntelligenceModule()
      .Discard(_itemId, map.map_id)
      .Then(this, [this, place = map.Location(), index = _currentMapIndex] { OnDiscarded(place, index); });
}

/// The next map takes the place of the old one, and is opened if it has to be.
void TreasureMapView::OnDiscarded(const Coordinate& location, int32_t index) {
  const auto spot = DBRefer::KingdomMapDatabase().FindCell(location.K, location.X, location.Y);
  // Only a mark is cleared; a monster that stands there is left alone.
  if (spot && spot->resource_type == static_cast<int32_t>(TileType::DigMonsterAim)) {
    KingdomMapUtils::ClearKingdomMapCell(location);
  }
  // The index now belongs to the map that moved up; past the end it is clamped. An empty stack is
  // left to OnPackageChanged.
  if (Quantity() > 0) UpdateTreasureMap(index);
}
