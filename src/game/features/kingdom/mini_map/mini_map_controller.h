// MiniMapController: one kingdom's slice of the mini map. Only the slice in the centre has markers.
#pragma once

#include <vector>

#include "data/tile_type.h"
#include "engine/math/vector.h"
#include "framework/core/brim_behaviour.h"
#include "util/coordinate.h"

class ActiveKingdom;
class MiniMapArrow;
class MiniMapLegendItem;
class MiniMapMiniWonder;
class MiniMapSuperMine;
class MiniMapTradePost;

class MiniMapController : public BrimBehaviour {
 public:
  using Kingdom = std::shared_ptr<ActiveKingdom>;

  /// Moves the slice to a zone, and blanks it.
  void Reset(int32_t kingdomX, int32_t kingdomY);
  /// Makes it the centre.
  void Activate(bool isMine);
  void Deactivate();
  /// With null no slice is the player's.
  void MarkMyKingdom(const ActiveKingdom* myKingdom);
  void UpdateArrow(Kingdom left, Kingdom right, Kingdom bottom, Kingdom top);
  void Release() override;

  static engine::Vector2 ConvertKXYToWorldPoint(int32_t kingdomX, int32_t kingdomY, int32_t tileX,
                                                int32_t tileY);
  engine::Vector2 ConvertXYToWorldPoint(int32_t tileX, int32_t tileY) const;
  /// The location's kingdom is not looked at.
  void MoveGameObject(const Coordinate& location, engine::SceneObject& object) const;
  /// The mark of the place that the player looks at, or looked at before. It is hidden in other kingdoms.
  void MoveLocationTo(const Coordinate& location) const;
  /// A marker; null for a place in another kingdom.
  engine::SceneObject* CreateObject(TileType tileType, const Coordinate& location,
                                    const engine::SceneObject& model, engine::Transform& parent);
  engine::Vector2 Origin() const;

  static void Describe(engine::ComponentDescription<MiniMapController>& type);

 private:
  int32_t Kid() const;
  void ShowLayer(bool isMine);
  void LabelResourceZones() const;
  void UpdateWorld();
  void OnMapData();
  void UpdateAllianceMember();
  void UpdateAllicanceFortress();

  // Templates of markers.
  Ref<engine::SceneObject> Yourself;
  Ref<engine::SceneObject> Leader;
  Ref<engine::SceneObject> Member;
  Ref<engine::SceneObject> Fortress;

  Ref<engine::SceneObject> MyWorld;
  Ref<engine::SceneObject> TheirWorld;  // a centre that isn't the player's kingdom
  Ref<engine::SceneObject> OtherWorld;  // a kingdom around the centre
  Ref<engine::SceneObject> Border;
  Ref<engine::SceneObject> Location;
  Ref<engine::SceneObject> ArrowControl;
  Ref<MiniMapTradePost> _strategicSportControl;
  Ref<MiniMapMiniWonder> _miniWonderControl;
  Ref<MiniMapSuperMine> _superMineControl;
  Ref<MiniMapLegendItem> _resourceLegendItem;
  Ref<MiniMapLegendItem> _allianceLegendItem;
  Ref<MiniMapArrow> _rightArrow;
  Ref<MiniMapArrow> _leftArrow;
  Ref<MiniMapArrow> _bottomArrow;
  Ref<MiniMapArrow> _topArrow;

  int32_t m_KingdomX = 0;
  int32_t m_KingdomY = 0;
  bool isCenter = false;
  int32_t _releases = 0;  // an answer that was asked for before the last one is out of date
  std::vector<Ref<engine::SceneObject>> _allPlotObject;
};
