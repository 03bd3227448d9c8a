// What lies on a slice of the mini map: markers, their groups, and the arrows to the neighbours.
#pragma once

#include "data/tile_type.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"

class ActiveKingdom;
class U2DTextMesh;
namespace engine {
class SpriteRenderer;
}

/// The part of a marker that can be tapped.
class MiniMapLandMark : public engine::Component {
 public:
  Coordinate location;
  TileType tileType = TileType::None;

  /// The tile that a tap selects: of a city or a trade post the one in its middle.
  Coordinate Location() const;
  /// Empty without a label.
  std::string Text() const;
  void SetText(std::string_view text);
  void PlayClick();

  static void Describe(engine::ComponentDescription<MiniMapLandMark>& type);

 private:
  Ref<U2DTextMesh> _text;
};

/// Copies a marker's template to a tile, facing the camera. `parent` lies in a slice.
engine::SceneObject& PlaceMiniMapMarker(const engine::SceneObject& model, engine::Transform& parent,
                                        TileType tileType, const Coordinate& location);

/// A group of markers that comes and goes with the option of its kind.
class MiniMapLegendItem : public BrimBehaviour {
 public:
  void Init();
  void OnActivate(bool isMine = true);
  void Release() override;
  MiniMapItemType ItemType() const { return _itemType; }

  static void Describe(engine::ComponentDescription<MiniMapLegendItem>& type);

 private:
  void OnShowStatusChanged() { OnActivate(); }

  MiniMapItemType _itemType = MiniMapItemType::None;
  Listeners _listeners{this};
};

/// Leads to the kingdom beyond one edge of the centre.
class MiniMapArrow : public engine::Component {
 public:
  /// Without a kingdom the arrow hides.
  void SetArrow(std::shared_ptr<ActiveKingdom> kingdom);
  void UpdateUI();
  void OnClick();

  static void Describe(engine::ComponentDescription<MiniMapArrow>& type);

 private:
  Ref<U2DTextMesh> _label;
  Ref<engine::SpriteRenderer> _flag;
  std::shared_ptr<ActiveKingdom> _activeKingdom;
};
