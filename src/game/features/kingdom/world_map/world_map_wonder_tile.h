// WorldMapWonderTile: one kingdom on the board, with the roads to its older neighbours.
#pragma once

#include "framework/ui/base_component.h"
#include "util/coordinate.h"

class ActiveKingdom;
class U2DTextMesh;
namespace engine {
class SpriteRenderer;
}

class WorldMapWonderTile : public BaseComponent {
 public:
  /// Takes an ActiveKingdom.
  void OnFeedData(const DataObject& data) override;
  void OnClick() const;
  static void Describe(engine::ComponentDescription<WorldMapWonderTile>& type);

 private:
  void ShowRoads();
  /// `step` leads from this kingdom's zone to a neighbour's.
  void ShowRoadTo(const WorldCoordinate& zone, const WorldCoordinate& step);
  /// `to` lies right of `from`, or above it.
  static void ShowRoad(engine::SceneObject& root, const WorldCoordinate& from, const WorldCoordinate& to);
  void UpdateKingdomInfo(int64_t kid);

  Ref<engine::SpriteRenderer> _cityImage;
  Ref<U2DTextMesh> _cityZone;
  Ref<engine::SceneObject> _roadLeft;
  Ref<engine::SceneObject> _roadRight;
  Ref<engine::SceneObject> _roadTop;
  Ref<engine::SceneObject> _roadBottom;
  Ref<engine::SceneObject> _currentMark;
  Ref<engine::SpriteRenderer> _flag;
  Ref<U2DTextMesh> _serverGroup;
  Ref<U2DTextMesh> _textKing;
  Ref<engine::SceneObject> _hotTag;
  Ref<U2DTextMesh> _hotText;
  std::shared_ptr<ActiveKingdom> _kingdomData;
};
