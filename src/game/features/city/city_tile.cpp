// Follows the player's buildings in one slot.
#include "game/features/city/city_tile.h"

#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "engine/scene/scene_object.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/player/player_module.h"

// Keeps the view of one slot in step with the building rows. Create makes the tile and subscribes
// it, SetData names the slot, and Show builds the view. Row events then lead to UpdateCityTile,
// which swaps the view when the building id differs from the last one. The tile listens until
// Release, even while hidden, so its view is kept current, but ShowTileView lets it appear only in
// the Show state.
std::shared_ptr<CityTile> CityTile::Create(engine::SceneObject& root) {
  const auto tile = std::make_shared<CityTile>(root);
  tile->Listen();
  return tile;
}

CityTile::CityTile(engine::SceneObject& root) : _root(&root) {}

void CityTile::Listen() {
  _listeners.Event<CityTileAddEvent>(&CityTile::OnTileAdded);
  _listeners.Event(EventConstant::CITY_TILE_BATCH_MODIFY, &CityTile::OnTilesModified);
  _listeners.Event<CityTileDeleteEvent>(&CityTile::OnTileDeleted);
  _listeners.Event<CityTileClickEvent>(&CityTile::OnTileClicked);
  _listeners.Event(EventConstant::HEAL_JOB_CHANGED, &CityTile::OnHealJobChanged);
}

void CityTile::Release() {
  if (_tileView) {
    _tileView->Release();
  }
  _listeners.End();
}

void CityTile::SetData(const std::any& data) {
  const auto* cell = std::any_cast<const RuralSlotConfigCell*>(&data);
  _cell = cell ? *cell : nullptr;
}

int32_t CityTile::GetSlotId() const {
  return _cell ? _cell->InternalId : 0;
}

bool CityTile::IsTileAvaliable() const {
  return _cell && CityUtils::IsAreaOpen(_cell->SlotGroup);
}

engine::Transform* CityTile::GetBubbleTransform() const {
  const BaseCityBubbleView* bubble = _tileView ? _tileView->GetBubbleView() : nullptr;
  return bubble ? bubble->Transform() : nullptr;
}

void CityTile::Reset() {
  if (_tileView) {
    _tileView->Reset();
  }
  // Forgets the id, so that the next UpdateCityTile makes a new view even if the same building
  // still stands here.
  _currentBuildingId = INVALID_TILE_ID;
}

// In a closed area nothing changes, not even the state, so a tile that was refused here needs
// another Show after the area has opened.
void CityTile::Show() {
  if (IsTileAvaliable()) {
    _displayState = Status::Show;
    UpdateCityTile();
    ShowTileView();
  }
}

void CityTile::Hide() {
  _displayState = Status::Hide;
  if (_tileView) {
    _tileView->Hide();
  }
}

void CityTile::ShowTileView() {
  if (_displayState == Status::Show && _tileView) {
    _tileView->Show();
  }
}

void CityTile::UpdateCityTile() {
  const auto row = DBRefer::CityTileDatabase().GetBySlotId(GetSlotId());
  // A missing row counts as building 0. If building 12 is removed, 0 differs from 12, so the old
  // view is released and the factory is asked for the empty slot.
  const int32_t buildingId = row ? row->i_building : EMPTY_TILE_ID;
  if (buildingId == _currentBuildingId) {
    return;
  }
  if (_tileView) {
    _tileView->Release();
  }
  _tileView = TileViewFactory::CreateCityTileView(buildingId);
  // Remembered even when the factory gives no view, so it isn't asked again until the id changes.
  _currentBuildingId = buildingId;
  if (_tileView) {
    _tileView->SetTile(this);
    _tileView->Create();
  }
}

// The current building id stays as it is, so row events that bring the same id don't replace the
// previewed view.
void CityTile::ShowPreviewTile(int32_t i_building_type, int32_t level) {
  if (_tileView) {
    _tileView->displayMode = CityTileView::DisplayMode::Preview;
    _tileView->SetPreviewInfo(ConfigRefer::BuildingsConfig().GetBy(i_building_type, level));
    _tileView->Reset();
  }
}

void CityTile::ResetToPreviousTile() {
  if (_tileView && _tileView->displayMode == CityTileView::DisplayMode::Preview &&
      !ModuleRefer::BuildingsModule().IsBuildingSending(GetSlotId())) {
    _tileView->displayMode = CityTileView::DisplayMode::Normal;
    _tileView->Reset();
  }
}

// True means that a view exists, not that the row is for this slot: views also hear of changes in
// the player's other slots. Callers rely on it to use _tileView unchecked.
bool CityTile::TakeRow(const CityTileEvent& event) {
  const auto& row = event.cell;
  if (row->uid != ModuleRefer::PlayerModule().Uid() || !IsTileAvaliable()) {
    return false;
  }
  if (row->i_slot == GetSlotId()) {
    UpdateCityTile();
    ShowTileView();
  }
  return _tileView != nullptr;
}

void CityTile::OnTileAdded(const CityTileEvent& event) {
  if (TakeRow(event)) {
    _tileView->OnCityTileAdded();
  }
}

void CityTile::OnTileDeleted(const CityTileEvent& event) {
  if (TakeRow(event)) {
    _tileView->OnCityTileDelete();
  }
}

// This event brings no row, so the tile looks up its own; the view is told even if the building is
// the same, as its level may differ.
void CityTile::OnTilesModified() {
  if (!IsTileAvaliable()) {
    return;
  }
  UpdateCityTile();
  ShowTileView();
  if (_tileView) {
    _tileView->OnCityTileModified();
  }
}

void CityTile::OnHealJobChanged() {
  if (_tileView) {
    _tileView->OnHealJobChanged();
  }
}

void CityTile::OnTileClicked(const CityTileClickEvent& event) {
  if (_displayState == Status::Show && _tileView && _root && event.slotId == GetSlotId()) {
    const auto view = _tileView;  // what the tap does may put another one here
    view->OnClick(*_root);
  }
}
