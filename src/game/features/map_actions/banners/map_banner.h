// MapBanner: root of the signs that float over things on the kingdom map. A banner is pooled: it is fed with
// a tile for one showing, released, and fed with another.
#pragma once

#include "engine/render/color.h"
#include "framework/ui/base_component.h"

class KingdomMapDatabaseCell;
class U2DTextMesh;

class MapBanner : public BaseComponent {
 public:
  /// Takes a MapTile.
  void OnFeedData(const DataObject& data) final;

 protected:
  /// Sets everything that the last showing may have changed.
  virtual void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) = 0;

  static engine::Color OwnerNameColor(const KingdomMapDatabaseCell& row);
  static engine::Color AllianceBuildingColor(int64_t allianceId);
};
