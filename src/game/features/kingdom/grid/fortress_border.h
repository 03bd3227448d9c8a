// The band along the border of the zone that an alliance's fortress or tower claims.
#pragma once

#include <array>

#include "data/db/alliance_fortress.h"
#include "engine/animation/animation.h"
#include "engine/render/mesh_renderer.h"
#include "game/features/kingdom/grid/grid_map_system.h"

/// Red for other alliances; green, with a second band that moves, for the player's.
class BlockTileAllianceFortressBorder : public IBlockTile {
 public:
  static constexpr const char* STATIC_BORDER_NAME = "kingdom_fortress_border";
  static constexpr const char* DYNAMIC_BORDER_NAME = "kingdom_fortress_border_dynamic";

  void SetData(const DataObject& data, engine::Transform* parent) override;
  Coordinate Location() const override { return _cell->Location(); }
  AABB BoundingBox() const override;
  void Show() override;
  void Hide() override;

  /// Null when the pool doesn't know the template.
  static engine::SceneObject* CreateFortressBorder(const std::string& name, engine::Color color,
                                                   const AllianceFortressDatabaseCell& fortress,
                                                   GameObjectPool& pool, engine::Transform* parent);

 private:
  std::shared_ptr<AllianceFortressDatabaseCell> _cell;
  Ref<engine::SceneObject> _mainAsset;
  Ref<engine::SceneObject> _sideAsset;
  Ref<engine::Transform> _parent;
};

/// Builds the band from the tiles on the zone's outline. It lies inside them.
class ZoneBorderMesh : public engine::Component {
 public:
  float borderWidth = 2;

  void BuildMesh(const AllianceFortressDatabaseCell& fortressData);
  /// `center` is the middle of the building.
  void BuildMesh(std::span<const ZoneBorderTileData> borders, engine::Vector3 center,
                 const MapDimensions& map);
  void SetColor(engine::Color color);

  void OnBegin() override;
  void OnEnable() override;
  static void Describe(engine::ComponentDescription<ZoneBorderMesh>& type);

 private:
  void InitOnce();
  /// One quad along an edge; `side` points into the zone.
  void GenerateMesh(engine::Vector3 start, engine::Vector3 end, engine::Vector3 side);

  Ref<engine::MeshFilter> m_MeshFilter;
  Ref<engine::MeshRenderer> m_MeshRenderer;
  Ref<engine::Animation> m_Animation;
  std::vector<engine::Vector3> m_BorderVertices;
  std::vector<engine::Vector2> m_BorderUVs;
  std::vector<int> m_BorderTriangles;
  std::shared_ptr<engine::Mesh> m_Mesh;
  bool m_Start = false;
};
