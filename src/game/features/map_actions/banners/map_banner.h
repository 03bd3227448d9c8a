// MapBanner: the sign over something on the kingdom map, such as a city's name or a monster's level.
#pragma once

#include "base/ref.h"
#include "engine/scene/component.h"
#include "game/features/kingdom/tiles/map_tile_view.h"

class U2DTextMesh;

class MapBanner : public engine::Component, public IMapTileReceiver {
 public:
  void SetTile(MapTile& tile) override;
  static void Describe(engine::ComponentDescription<MapBanner>& type);

 private:
  Ref<U2DTextMesh> _text;
};
