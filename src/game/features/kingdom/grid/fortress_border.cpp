// From a fortress's row to the mesh of its border.
#include "game/features/kingdom/grid/fortress_border.h"

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

// Shows the zone of an alliance building as a coloured band on the ground. The block tile holds a
// shared database row; its Show takes one or two templates from the map's pool and has the
// ZoneBorderMesh on each build itself from the row's border tiles. That component chooses a pivot,
// lays one quad along each flagged tile edge into three buffers and hands them to a mesh that it
// keeps for later builds. Hide gives the objects back to the pool.
REGISTER_COMPONENT(ZoneBorderMesh);

using engine::Vector3;

namespace {

struct QuadCorners {
  Vector3 lowerLeft, upperLeft, upperRight, lowerRight;
};

// The tile's own position is its lower left corner. A tile's Y runs along the world's z axis,
// since the world's y points up.
QuadCorners GetQuadCorners(const ZoneBorderTileData& tile, const MapDimensions& map) {
  const Vector3 origin = MapUtils::ConvertTileCoordinateToWorldPosition(tile.location, map);
  const Vector3 across(map.UnitsPerTileX, 0, 0);
  const Vector3 along(0, 0, map.UnitsPerTileY);
  return {origin, origin + along, origin + across + along, origin + across};
}

/// Whether the centre lies on the zone's side of each of the tile's inner corners. Only x decides.
bool ShouldCenterAsPivot(Vector3 center, const ZoneBorderTileData& tile, const MapDimensions& map) {
  // A tile without inner corners passes. With an inner corner on the right of a tile from x 10 to
  // 20, a centre at x 25 fails, and BuildMesh then looks for a corner as pivot.
  const QuadCorners corners = GetQuadCorners(tile, map);
  return (!(tile.upperLeft || tile.lowerLeft) || center.x >= corners.lowerLeft.x) &&
         (!(tile.upperRight || tile.lowerRight) || center.x <= corners.lowerRight.x);
}

/// The zone's inner corner that is nearest to the centre.
Vector3 GetNearestPivot(Vector3 center, std::span<const ZoneBorderTileData> borders,
                        const MapDimensions& map) {
  Vector3 pivot = center;
  float best = std::numeric_limits<float>::max();
  for (const ZoneBorderTileData& tile : borders) {
    const QuadCorners corners = GetQuadCorners(tile, map);
    for (const auto& [isInner, corner] : {std::pair(tile.upperLeft, corners.upperLeft),
                                          {tile.upperRight, corners.upperRight},
                                          {tile.lowerRight, corners.lowerRight},
                                          {tile.lowerLeft, corners.lowerLeft}}) {
      // Equal distances keep the corner found first. If no corner is an inner one, the centre
      // itself is returned.
      if (const float distance = glm::distance(corner, center); isInner && distance < best) {
        best = distance;
        pivot = corner;
      }
    }
  }
  return pivot;
}

}  // namespace

void BlockTileAllianceFortressBorder::SetData(const DataObject& data, engine::Transform* parent) {
  _cell = data.Shared<AllianceFortressDatabaseCell>();
  _parent = parent;
}

AABB BlockTileAllianceFortressBorder::BoundingBox() const {
  if (!_cell) return {};
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  const Coordinate& origin = _cell->Origin();
  // The end is the tile just past the zone, because a position marks a tile's lower left corner:
  // from X 10 with length 5 the zone holds tiles 10 to 14, and the corner of tile 15 is its far
  // edge.
  const Coordinate end(origin.K, origin.X + _cell->Length(), origin.Y + _cell->Length());
  return {MapUtils::ConvertTileCoordinateToWorldPosition(origin, map),
          MapUtils::ConvertTileCoordinateToWorldPosition(end, map)};
}

void BlockTileAllianceFortressBorder::Show() {
  if (!_cell) return;
  const bool isOwn = _cell->alliance_id == ModuleRefer::PlayerModule().AllianceID();
  const engine::Color color = isOwn ? engine::Color(0, 1, 0) : engine::Color(1, 0, 0);
  GameObjectPool& pool = GridMapSystem::Pool();
  _mainAsset = CreateFortressBorder(STATIC_BORDER_NAME, color, *_cell, pool, _parent.Get());
  // Both bands are built from the same row and differ in their template. Hide must come before the
  // next Show, which overwrites these references.
  if (isOwn) _sideAsset = CreateFortressBorder(DYNAMIC_BORDER_NAME, color, *_cell, pool, _parent.Get());
}

void BlockTileAllianceFortressBorder::Hide() {
  // The exchange empties the reference, so a second Hide doesn't hand over an object that is
  // already back in the pool.
  GridMapSystem::Pool().Destroy(std::exchange(_mainAsset, nullptr).Get());
  GridMapSystem::Pool().Destroy(std::exchange(_sideAsset, nullptr).Get());
}

engine::SceneObject* BlockTileAllianceFortressBorder::CreateFortressBorder(
    const std::string& name, engine::Color color, const AllianceFortressDatabaseCell& fortress,
    GameObjectPool& pool, engine::Transform* parent) {
  engine::SceneObject* band = pool.Create(name, parent);
  // An object without the mesh component is still returned, unbuilt, so that the caller can give
  // it back.
  if (auto* mesh = band ? band->Get<ZoneBorderMesh>() : nullptr) {
    mesh->BuildMesh(fortress);
    mesh->SetColor(color);
  }
  return band;
}

void ZoneBorderMesh::Describe(engine::ComponentDescription<ZoneBorderMesh>& type) {
  type.Field("borderWidth", &ZoneBorderMesh::borderWidth);
  type.Field("meshFilter", &ZoneBorderMesh::m_MeshFilter);
  type.Field("meshRenderer", &ZoneBorderMesh::m_MeshRenderer);
  type.Field("animation", &ZoneBorderMesh::m_Animation);
}

void ZoneBorderMesh::OnBegin() {
  m_Start = true;
  OnEnable();
}

void ZoneBorderMesh::OnEnable() {
  // An OnEnable before OnBegin does nothing; OnBegin sets the flag and then calls this itself.
  // Later calls start the animation again.
  if (m_Start && m_Animation) m_Animation->Play();
}

void ZoneBorderMesh::InitOnce() {
  if (!m_Mesh) m_Mesh = std::make_shared<engine::Mesh>("GeneratedMesh");
}

void ZoneBorderMesh::BuildMesh(const AllianceFortressDatabaseCell& fortressData) {
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  // The kind of building decides where the centre lies relative to its location.
  const TileType type = fortressData.IsFortress() ? TileType::AllianceFortress : TileType::AllianceTower;
  BuildMesh(fortressData.Borders(),
            MapUtils::CalculateBuildingCenterPosition(map, fortressData.Location(), type), map);
}

void ZoneBorderMesh::BuildMesh(std::span<const ZoneBorderTileData> borders, Vector3 center,
                               const MapDimensions& map) {
  InitOnce();
  m_BorderVertices.clear();
  m_BorderUVs.clear();
  m_BorderTriangles.clear();

  // The moving band grows out of the pivot.
  const bool isCentered = std::ranges::all_of(
      borders, [&](const ZoneBorderTileData& tile) { return ShouldCenterAsPivot(center, tile, map); });
  // With no border tiles the test holds for all of them, so the centre is taken and the mesh stays
  // empty.
  const Vector3 pivot = isCentered ? center : GetNearestPivot(center, borders, map);
  // The vertices below are stored relative to the pivot, so the object has to stand there for the
  // band to lie on its tiles.
  Place().SetLocalPosition(pivot);

  for (const ZoneBorderTileData& tile : borders) {  // edges run clockwise, seen from above
    const QuadCorners at = GetQuadCorners(tile, map);
    if (tile.up) GenerateMesh(at.upperLeft - pivot, at.upperRight - pivot, -engine::forward);
    if (tile.down) GenerateMesh(at.lowerRight - pivot, at.lowerLeft - pivot, engine::forward);
    if (tile.left) GenerateMesh(at.lowerLeft - pivot, at.upperLeft - pivot, engine::right);
    if (tile.right) GenerateMesh(at.upperRight - pivot, at.lowerRight - pivot, -engine::right);
  }
  // Cleared first, since the old triangles may refer to vertices that a smaller zone no longer
  // has.
  m_Mesh->Clear();
  m_Mesh->SetVertices(m_BorderVertices);
  m_Mesh->SetUvs(m_BorderUVs);
  m_Mesh->SetTriangles(m_BorderTriangles);
  m_MeshFilter->mesh = m_Mesh;
}

void ZoneBorderMesh::GenerateMesh(Vector3 start, Vector3 end, Vector3 side) {
  // Indices count from the quad's first vertex: the second quad starts at 4 and gets the triangles
  // 4, 5, 6 and 4, 6, 7. Start, end and the two inner points keep the clockwise turn that the
  // caller's edge direction gives.
  const int first = static_cast<int>(m_BorderVertices.size());
  const Vector3 inwards = side * borderWidth;
  m_BorderVertices.insert(m_BorderVertices.end(), {start, end, end + inwards, start + inwards});
  m_BorderUVs.insert(m_BorderUVs.end(), {{1, 0}, {0, 0}, {0, 1}, {1, 1}});
  m_BorderTriangles.insert(m_BorderTriangles.end(),
                           {first, first + 1, first + 2, first, first + 2, first + 3});
}

void ZoneBorderMesh::SetColor(engine::Color color) {
  m_MeshRenderer->OwnMaterial().SetColor("_Color", color);
}
