// TrainingUIMediator: trains troops in a building, or shows what it trains.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/building_samples.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/military/training/parameters.h"
#include "game/features/military/training/training_cases.h"
#include "game/ui/kit.h"
#include "game/ui/preview/model_preview.h"
#include "net/requests/city.h"
#include "util/localization/text_helpers.h"

namespace {

// The defaults are the pose of a unit whose class or type can't be found.
struct SoldierPose {
  float scale = 1;
  float yaw = -10;
};

// Follows the unit to its class and then to the parent type, either of which may be null. Without
// a type the result is scale 1 and yaw -10. Cavalry gets scale 1 and yaw -20, but
// cavalry_triceratops_rider shrinks to 0.55. Every other type gets 1.3, with yaw 15 for
// ranged_sniper and -10 for the rest.
SoldierPose PoseOf(const UnitStatsConfigCell& unit) {
  constexpr float PREVIEW_SCALE0 = 1.3f;
  constexpr float PREVIEW_SCALE1 = 0.55f;
  const auto* troopClass = unit.TroopClass2Cell();
  const auto* type = troopClass ? troopClass->ParentType2Cell() : nullptr;
  if (type == nullptr) {
    return {};
  }
  if (type->Id == "cavalry") {
    return {.scale = troopClass->Id == "cavalry_triceratops_rider" ? PREVIEW_SCALE1 : 1, .yaw = -20};
  }
  return {.scale = PREVIEW_SCALE0, .yaw = troopClass->Id == "ranged_sniper" ? 15.f : -10.f};
}

}  // namespace

// SelectUnit fills this by position, so the field order matters. Unit is not owned and must not be
// null, since both OnFeed and the click handler dereference it.
struct TrainingItemData {
  int32_t BuildingSlotId = 0;
  const UnitStatsConfigCell* Unit = nullptr;
  bool Selected = false;
  Delegate<void(int32_t unitInternalId)> ClickCallback;
};

/// One kind of troops in the list.
class TrainingItem : public ListCell<TrainingItemData> {
 public:
  using Self = TrainingItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const TrainingItemData& item) override;
  // Reports the unit without touching the row's own look; the highlight moves when SelectUnit
  // hands the table new items.
  void OnButtonClicked() { Item().ClickCallback(Item().Unit->InternalId); }

  Ref<engine::SceneObject> _rootSelected;
  Ref<engine::Image> _imageTroopIcon;
  Ref<engine::Text> _textTroopName;
  Ref<engine::Text> _textTroopLevel;
  Ref<engine::SceneObject> _rootOnGoing;
  Ref<engine::SceneObject> _rootLocked;
};

REGISTER_PART(TrainingItem);

void TrainingItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 108).CardRow().Name("p_btn_troop").OnClick(&Self::OnButtonClicked);
  card.Cover(BIND(_rootSelected), "sp_card_on");
  card.Image(BIND(_imageTroopIcon)).Size(80, 80);
  Pane texts = card.Column();
  texts.Text(BIND(_textTroopName)).Bold();
  texts.Text(BIND(_textTroopLevel)).Small();
  // This mark and the lock share one corner and OnFeed switches each by its own test, so they stay
  // readable only as long as a locked kind is not in training.
  card.Image(BIND(_rootOnGoing), "sp_icon_time").Size(36, 36).At(Edge::BottomRight);
  card.Image(BIND(_rootLocked), "sp_icon_lock").Size(36, 36).At(Edge::BottomRight);
}

// Sets every mark to shown or hidden on each feed, so nothing remains from an item the row held
// before.
void TrainingItem::OnFeed(const TrainingItemData& item) {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const UnitStatsConfigCell& unit = *item.Unit;
  SetVisible(_rootSelected, item.Selected);
  SetVisible(_rootOnGoing, training.IsOnTraining(item.BuildingSlotId, unit.InternalId));
  SetVisible(_rootLocked, !training.IsUnlocked(unit.InternalId));
  _textTroopName->SetText(unit.LocName());
  _textTroopLevel->SetText(Utils::GetRomaNumeralsBelowTen(unit.Tier));
  ShowSprite(_imageTroopIcon, unit.ImagePath());
}

// Clicks, goods and benefits changes and changes of the building's tile all end in SelectUnit,
// which rebuilds the rows, the facts and the lower panel from the current state of the training
// module. State that should appear on screen therefore belongs in that path and not in a single
// event handler.
class TrainingUIMediator : public Window<BuildingWorkParameter> {
 public:
  using Self = TrainingUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Units = std::vector<UnitStatsConfigCell*>;
  // Listed in the order in which Describe adds the panels to _cases. ShowCase passes only these
  // values, so both orders have to change together.
  enum class Case { Normal, OnGoing, Locked };

  void OnOpen(const BuildingWorkParameter& given) override;
  void OnClose() override { _modelPreview->Release(); }
  Units::const_iterator FirstChoice() const;
  // Selecting the same unit again refreshes counts, marks and panel but keeps the player's choice
  // and the model already loaded.
  void UpdateUI() { SelectUnit(_selectUnitId); }
  void SelectUnit(int32_t unitInternalId);
  void ShowCase();
  void ShowFacts(const UnitStatsConfigCell& unit);
  void UpdateModel(const UnitStatsConfigCell& unit);
  void OnButtonTroopInfoClicked() { Open<TrainingTroopInfoUIMediator>({.UnitInternalId = _selectUnitId}); }
  void OnCityTileDataChanged(const std::shared_ptr<CityTileDatabaseCell>& row);

  Ref<engine::Text> _textTitle;
  Ref<TableView> _tableView;
  Ref<CustomizationPreview> _modelPreview;
  Ref<engine::Text> _textTroopName;
  Ref<engine::Image> _imageTroopIcon;
  Ref<engine::Text> _textTroopType;
  Ref<engine::Text> _textTroopDesc;
  Ref<engine::Text> _textOwnAmount;
  Ref<StateSwitch> _cases;
  Ref<TrainingNormalCaseComponent> _trainingNormalCaseComponent;
  Ref<TrainingOnGoingCaseComponent> _trainingOnGoingCaseComponent;
  Ref<TrainingLockedCaseComponent> _trainingLockedCaseComponent;

  // Pointers to configuration cells, not owned. The order counts: it is the row order, and
  // FirstChoice searches along it.
  Units _units;
  int32_t _selectUnitId = 0;
  // The unit whose model is in the preview, 0 before the first one.
  int32_t _modelInternalId = 0;
};

REGISTER_WINDOW(TrainingUIMediator);

void TrainingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_textTitle)).Sample([] {
    return BuildingSamples::Work(CityConstant::BARRACKS);
  });
  auto [left, right] = window.Columns(1, 3);
  left.List<TrainingItem>(BIND(_tableView));

  auto [picture, facts] = right.Columns(1, 1);
  picture.Preview(BIND(_modelPreview)).Grow();
  Pane card = facts.Card().Grow();
  card.Heading(BIND(_textTroopName)).Large();
  card.Amount(BIND(_imageTroopIcon), BIND(_textTroopType));
  card.Paragraph(BIND(_textTroopDesc));
  card.Space();
  Pane owned = card.Row();
  owned.Text(BIND(_textOwnAmount)).Bold();
  owned.Button("id_uppercase_info", &Self::OnButtonTroopInfoClicked);

  Pane cases = right.States(BIND(_cases)).Size(0, 230);
  cases.Part(BIND(_trainingNormalCaseComponent));
  cases.Part(BIND(_trainingOnGoingCaseComponent));
  cases.Part(BIND(_trainingLockedCaseComponent));
}

// Either early return comes before the listeners are added, so no event handler runs on a window
// that has no units.
void TrainingUIMediator::OnOpen(const BuildingWorkParameter& given) {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  const auto* type = training.GetBuildingTrainUnitType(given.i_building);
  const auto* building = type ? type->BuildingType2Cell() : nullptr;
  // Covers both a building that trains nothing and a type without a building cell.
  if (building == nullptr) {
    return;
  }
  _textTitle->SetText(building->LocNameUppercase());
  _units = training.GetAllUnitStatsConfigCellWithUnitType(type->InternalId);
  // FirstChoice would return the end iterator for an empty list, and the code below dereferences
  // its result.
  if (_units.empty()) {
    return;
  }
  const auto first = FirstChoice();
  SelectUnit((*first)->InternalId);
  // Has to follow SelectUnit, which creates the rows. It adds one row per unit in the order of
  // _units, so the iterator's distance from the start is also the row index.
  _tableView->FocusOnData(_tableView->getChild(static_cast<int>(first - _units.begin())));

  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  Listen().Event<BenefitsChangedEvent>(&Self::UpdateUI);
  Listen().On(DBRefer::CityTileDatabase().OnModify, &Self::OnCityTileDataChanged);
  // The normal panel is told directly, because the on-going panel is the one on display while a
  // batch runs.
  Listen().Success<CityCancelTrainParameter>(
      [this] { _trainingNormalCaseComponent->FollowCancelledBatch(); });
}

/// The unit that a guide leads to; else the last of those that are open from the start of the list.
auto TrainingUIMediator::FirstChoice() const -> Units::const_iterator {
  // Compares the guide's target with the text id of each unit; a target that is no unit of this
  // building gives the end iterator and the choice falls through to the locks.
  const auto advised =
      std::ranges::find(_units, ModuleRefer::GuideModule().TargetType, &UnitStatsConfigCell::Id);
  if (advised != _units.end()) {
    return advised;
  }
  const auto locked = std::ranges::find_if_not(
      _units, [](const auto* unit) { return ModuleRefer::TrainingModule().IsUnlocked(unit->InternalId); });
  // Here locked is the first unit that is not open. With open, open, locked it is at index 2 and
  // the result is index 1; with all open it is the end and the result is the last unit. If the
  // very first unit is locked there is nothing before it, so that locked unit is returned.
  return locked == _units.begin() ? locked : std::prev(locked);
}

// The id is stored before anything is drawn because ShowCase reads it. Facts and model are updated
// from within the loop, so an id that is not in _units leaves both as they are and highlights no
// row.
void TrainingUIMediator::SelectUnit(int32_t unitInternalId) {
  _selectUnitId = unitInternalId;
  std::vector<TrainingItemData> items;
  for (const auto* unit : _units) {
    items.push_back({Given().i_slot, unit, unit->InternalId == unitInternalId, To<&Self::SelectUnit>(this)});
    if (items.back().Selected) {
      ShowFacts(*unit);
      UpdateModel(*unit);
    }
  }
  _tableView->SetItems(items);
  ShowCase();
}

// A running batch takes precedence over the selection: while the slot is busy, even a click on a
// locked unit leaves the on-going panel up. Only a free slot lets the lock decide between the
// other two.
void TrainingUIMediator::ShowCase() {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  if (training.IsUnderTraining(Given().i_slot)) {
    _cases->Show(Case::OnGoing);
    _trainingOnGoingCaseComponent->SetBuildingSlotId(Given().i_slot);
  } else if (training.IsUnlocked(_selectUnitId)) {
    // Must be asked before Show changes the state. Going from OnGoing to Normal means that the
    // batch has ended since the last refresh, and the normal panel is told so once, before it gets
    // its unit.
    if (_cases->Shown<Case>() == Case::OnGoing) {
      _trainingNormalCaseComponent->FollowBatch();
    }
    _cases->Show(Case::Normal);
    _trainingNormalCaseComponent->SetSelectedUnit(Given().i_building, Given().i_slot, _selectUnitId);
  } else {
    _cases->Show(Case::Locked);
    _trainingLockedCaseComponent->SetSelectedUnit(_selectUnitId);
  }
}

void TrainingUIMediator::ShowFacts(const UnitStatsConfigCell& unit) {
  // Asked anew on each call, so a goods event that leads here through UpdateUI brings the count up
  // to date.
  const int64_t owned = ModuleRefer::TrainingModule().GetCurrentOwnUnitCount(unit.InternalId);
  _textOwnAmount->SetText(Utils::I18N("id_own_num", "1", AmountFormat::Short(owned)));
  _textTroopName->SetText(unit.LocName());
  if (const auto* troopClass = unit.TroopClass2Cell()) {
    ShowSprite(_imageTroopIcon, troopClass->Icon);
    _textTroopType->SetText(Utils::I18N(troopClass->Name));
    _textTroopDesc->SetText(Utils::I18N(troopClass->Description));
  }
}

void TrainingUIMediator::UpdateModel(const UnitStatsConfigCell& unit) {
  // The exchange stores the new id and returns the old one. If they are equal the model is already
  // in place, so frequent refreshes do not reload it or reset its pose.
  if (std::exchange(_modelInternalId, unit.InternalId) == unit.InternalId) {
    return;
  }
  const std::string folder = "Prefab/Soldier/";
  const SoldierPose pose = PoseOf(unit);
  // The old soldier goes first so that its equipment does not stay on the next one; the new body
  // is then set before its equipment is added.
  _modelPreview->Clear();
  _modelPreview->m_StartOffset = pose.yaw;
  _modelPreview->SetModel(folder + unit.Art_3d, engine::Vector3(0), engine::Vector3(pose.scale));
  for (const std::string& equipment : unit.ArtEquipment) {
    _modelPreview->AddCustomization(folder + equipment);
  }
}

void TrainingUIMediator::OnCityTileDataChanged(const std::shared_ptr<CityTileDatabaseCell>& row) {
  // The database reports changes of any tile, and only the one in this window's slot matters here.
  if (row->i_slot == Given().i_slot) {
    UpdateUI();
  }
}
