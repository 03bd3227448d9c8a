// Shows and hides tiles.
#include "game/features/dungeon/tiles/dungeon_tile.h"

#include <stdexcept>

#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon/tiles/dungeon_grid_view.h"
#include "game/features/dungeon/tiles/dungeon_tile_view.h"

// Gives a tile its view when it is shown and takes it away when it is hidden. The subclasses
// decide where views come from: cells and rooms use the factories of the grid view, by type, while
// a trigger makes its own. A place without a room counts as visible but has no view, so a forced
// refresh can still give it one later.
void DungeonTile::Show() {
  _visible = true;
  _view = CreateTileView();
  if (_view) {
    _view->SetTile(this);
    _view->Show();
  }
}

void DungeonTile::Hide() {
  // The member is already empty while the view is being hidden, so a second call finds nothing to
  // do.
  if (const auto view = std::exchange(_view, nullptr)) {
    view->Hide();
    DestoryTileView(view);
  }
  _visible = false;
}

void DungeonTile::Refresh(bool force) {
  // A hidden tile needs no refresh, as Show will make a new view anyway.
  if (!_visible) {
    return;
  }
  if (force) {
    Hide();
    Show();
  } else if (_view) {
    _view->Refresh();
  }
}

void DungeonTile::SetData(const std::any&) {
  throw std::logic_error("a tile of a maze has no data");
}

std::any DungeonTile::GetData() const {
  throw std::logic_error("a tile of a maze has no data");
}

void DungeonTile::Reset() {
  throw std::logic_error("a tile of a maze has no data");
}

const DungeonCell& DungeonCellTile::GetCell() const {
  return _gridView.Grid()->GetCell(_location);
}

engine::Vector3 DungeonCellTile::GetPosition() const {
  return _gridView.Grid()->GetCellCenter(_location);
}

void DungeonCellTile::OnEnableChanged() {
  // Without a view there is nothing to switch.
  if (_visible && _view) {
    if (GetCell().Enabled()) {
      _view->OnEnable();
    } else {
      _view->OnDisable();
    }
  }
}

std::shared_ptr<DungeonTileView> DungeonCellTile::CreateTileView() {
  return _gridView.CellFactory().Create(GetCell().CellType());
}

void DungeonCellTile::DestoryTileView(std::shared_ptr<DungeonTileView> view) {
  _gridView.CellFactory().Destroy(GetCell().CellType(), std::move(view));
}

DungeonRoom* DungeonRoomTile::GetRoom() const {
  return _gridView.Grid()->GetRoom(_location.X, _location.Y);
}

engine::Vector3 DungeonRoomTile::GetPosition() const {
  const float pitch = _gridView.Grid()->RoomPitch();
  // The half moves from the corner to the middle: with a pitch of 20, room (2, 0) lies at x 50 and
  // z 10.
  return {(static_cast<float>(_location.X) + 0.5f) * pitch, 0,
          (static_cast<float>(_location.Y) + 0.5f) * pitch};
}

std::shared_ptr<DungeonTileView> DungeonRoomTile::CreateTileView() {
  const DungeonRoom* room = GetRoom();
  return room ? _gridView.RoomFactory().Create(room->type) : nullptr;
}

void DungeonRoomTile::DestoryTileView(std::shared_ptr<DungeonTileView> view) {
  if (const DungeonRoom* room = GetRoom()) {
    _gridView.RoomFactory().Destroy(room->type, std::move(view));
  }
}

// Comes from no factory, so there is nothing to give back: the view goes with its last shared
// pointer.
std::shared_ptr<DungeonTileView> DungeonRoomTileTrigger::CreateTileView() {
  return std::make_shared<DungeonRoomTileViewTrigger>();
}
