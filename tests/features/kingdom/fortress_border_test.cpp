// The bands around the zones of alliances.
#include "game/features/kingdom/grid/fortress_border.h"

#include "map_story.h"

using engine::Vector3;

namespace {

/// The band of tiles in kingdom 1, ten units each.
class Band {
 public:
  // Builds a real object from a small template, in which "." points the border at the MeshFilter
  // beside it. The mesh exists once the constructor is done, so the tests can read it without
  // running a frame.
  Band(const std::vector<ZoneBorderTileData>& tiles, Vector3 center)
      : _template(engine::ReadTemplate(Json::Parse(R"({"components": [{"type": "MeshFilter"},
            {"type": "ZoneBorderMesh", "fields": {"meshFilter": "."}}]})"),
                                       "band")),
        _object(&engine::Instantiate(*_template)) {
    _object->Get<ZoneBorderMesh>()->BuildMesh(
        tiles, center, {.UnitsPerTileX = 10, .UnitsPerTileY = 10, .TilesPerMapX = 100, .TilesPerMapY = 100});
  }
  // Destroyed at once and not at the end of a frame, as these tests run none.
  ~Band() { engine::DestroyNow(_object); }

  Vector3 Pivot() const { return _object->Place().LocalPosition(); }
  const engine::Mesh& Mesh() const { return *_object->Get<engine::MeshFilter>()->mesh; }

 private:
  // Must stay declared before _object, which is instantiated from it: members are initialised in
  // the order of their declaration.
  std::shared_ptr<engine::SceneObject> _template;
  Ref<engine::SceneObject> _object;
};

}  // namespace

TEST(ZoneBorderMesh, EachEdgeIsAQuadInsideItsTile) {
  // Tile (2, 3) begins at (20, 0, 30), which is also the given centre, so the vertices count from
  // the tile's own corner. Each band reaches 2 units inwards from the edge, from 10 to 8. The two
  // quads overlap in the corner where they meet.
  const Band band({{.location = {1, 2, 3}, .up = true, .right = true}}, {20, 0, 30});
  EXPECT_EQ(band.Mesh().Vertices(), (std::vector<Vector3>{{0, 0, 10},
                                                          {10, 0, 10},
                                                          {10, 0, 8},
                                                          {0, 0, 8},  // up
                                                          {10, 0, 10},
                                                          {10, 0, 0},
                                                          {8, 0, 0},
                                                          {8, 0, 10}}));
  // Counts indices: two quads of two triangles with three corners each.
  EXPECT_EQ(band.Mesh().Triangles().size(), 12u);
}

TEST(ZoneBorderMesh, ThePivotIsTheCentreUnlessThatLiesBeyondAnInnerCorner) {
  // The upper right corner of tile (2, 2) lies at (30, 0, 30), as (2 + 1) * 10. The second centre
  // below is replaced by exactly that point, while the first is kept.
  const std::vector<ZoneBorderTileData> tiles{{.location = {1, 2, 2}, .upperRight = true},
                                              {.location = {1, 8, 8}, .upperRight = true}};
  EXPECT_EQ(Band(tiles, {25, 0, 90}).Pivot(), Vector3(25, 0, 90));
  EXPECT_EQ(Band(tiles, {35, 0, 15}).Pivot(), Vector3(30, 0, 30));
}

TEST_F(MapStory, AnAlliancesZoneIsDrawnInItsColourAndFollowsItsRow) {
  const auto fortressOf = [](bool isOwn) {
    return DBRefer::AllianceFortressDatabase().First([isOwn](const AllianceFortressDatabaseCell& row) {
      return row.IsFortress() && (row.alliance_id == ModuleRefer::PlayerModule().AllianceID()) == isOwn;
    });
  };
  // Bands are told apart only by place: the mesh is relative to its object, so the centre of its
  // bounds plus the object's position must lie within one unit of the fortress. Returns null if no
  // band fits.
  const auto bandAt = [](const char* name, const AllianceFortressDatabaseCell& fortress) {
    const Vector3 middle = Map().ViewPointOf(fortress.Location());
    for (engine::SceneObject* band : OnMap(name)) {
      if (glm::distance(band->Get<engine::MeshFilter>()->mesh->GetBounds().center + band->Place().Position(),
                        middle) < 1) {
        return band->Get<engine::MeshRenderer>();
      }
    }
    return static_cast<engine::MeshRenderer*>(nullptr);
  };
  const auto own = fortressOf(true);
  const auto other = fortressOf(false);
  ASSERT_TRUE(own && other);
  ASSERT_TRUE(bandAt("kingdom_fortress_border", *other));
  EXPECT_EQ(bandAt("kingdom_fortress_border", *other)->SharedMaterial()->GetColor("_Color"),
            engine::Color(1, 0, 0));
  // Only the player's own fortress has the dynamic band as well, as the loop further down shows.
  EXPECT_FALSE(bandAt("kingdom_fortress_border_dynamic", *other));

  // Goes far enough away that no band is left, so those found at the player's own fortress have
  // been made anew.
  LookAt({1, 600, 600});
  AwaitOnMap("kingdom_fortress_border", 0);
  LookAt(own->Location());
  for (const char* name : {"kingdom_fortress_border", "kingdom_fortress_border_dynamic"}) {
    ASSERT_TRUE(bandAt(name, *own)) << name;
    EXPECT_EQ(bandAt(name, *own)->SharedMaterial()->GetColor("_Color"), engine::Color(0, 1, 0));
  }

  // The alliance and the building identify the row; only the one column given changes with each
  // call.
  const auto change = [&](const char* column, Json value) {
    player.Put("alliance_fortress", Json::Object({{"alliance_id", own->alliance_id},
                                                  {"i_alliance_building", own->i_alliance_building},
                                                  {column, std::move(value)}}));
  };
  change("zone_border",
         Json::Parse(R"({"area": [0, 0, 0, 0, 0, 96, 96, 0, 0, 0, 0, 0]})"));  // only its own tiles
  // Eight edges of four vertices each, as around a square of two by two tiles.
  EXPECT_EQ(bandAt("kingdom_fortress_border", *own)->ShownMesh()->Vertices().size(), 8u * 4);
  change("state", static_cast<int>(AllianceFortressDatabaseCell::EnumState::repairing));
  AwaitOnMap("vfx_kingdom_alliance_fortress_under_construction", 1);
  change("state", static_cast<int>(AllianceFortressDatabaseCell::EnumState::demolishing));
  AwaitOnMap("vfx_kingdom_alliance_fortress_under_destruction", 1);
  // The effect of the former state has to vanish, not merely be joined by the new one.
  AwaitOnMap("vfx_kingdom_alliance_fortress_under_construction", 0);

  // A fortress with almost no durability left shows p_bad, once the map has had a second to follow
  // the row.
  change("durability", 1);
  player.Wait(1s);
  EXPECT_TRUE(engine::FindActive("p_bad"));
}
