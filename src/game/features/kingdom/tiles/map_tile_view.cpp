// A view hands its orders on to its assets.
#include "game/features/kingdom/tiles/map_tile_view.h"

#include "game/features/kingdom/tiles/map_tile.h"

// Passes show, hide and refresh on to the view's assets in list order. A tile must be set before
// Show; without a MapTile the view stays invisible, and Refresh does nothing.
void MapTileView::SetTile(ITile* tile) {
  _mapTile = dynamic_cast<MapTile*>(tile);
}

ITile* MapTileView::GetTile() const {
  return _mapTile;
}

void MapTileView::Show() {
  _visible = _mapTile != nullptr;
  if (!_visible) return;
  for (const auto& asset : _assets) asset->Show(*this);
}

void MapTileView::Hide() {
  _visible = false;
  for (const auto& asset : _assets) asset->Hide();
}

void MapTileView::Refresh() {
  if (!_visible) return;
  for (const auto& asset : _assets) asset->Refresh();
}

// The view must have a tile. The static cast relies on SetTile, which keeps only a MapTile or
// null.
MapTile& TileOf(const ITileView& view) {
  return static_cast<MapTile&>(*view.GetTile());
}
