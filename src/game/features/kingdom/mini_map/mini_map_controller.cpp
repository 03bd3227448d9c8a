// The layers of a slice, and the markers of the player and his alliance.
#include "game/features/kingdom/mini_map/mini_map_controller.h"

#include "data/db/alliance_fortress.h"
#include "data/db/alliance_roster.h"
#include "data/db/city.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/mini_map/mini_map_markers.h"
#include "game/features/kingdom/mini_map/mini_map_plotters.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/mesh/u2d_text_mesh.h"

// Turns a slice of the mini map into the centre and back. Reset gives it the kingdom coordinates
// from which its id and position are worked out; Activate then shows layers and groups, marks the
// player's city and asks for the kingdom's map data. The answer draws the alliance's markers and
// sets the plotters to work. Markers made here are kept in one list for Deactivate to destroy, and
// Release raises a count that voids answers still under way.
REGISTER_COMPONENT(MiniMapController);

using engine::Vector2;

void MiniMapController::Describe(engine::ComponentDescription<MiniMapController>& type) {
  using Self = MiniMapController;
  type.Field("yourself", &Self::Yourself);
  type.Field("leader", &Self::Leader);
  type.Field("member", &Self::Member);
  type.Field("fortress", &Self::Fortress);
  type.Field("myWorld", &Self::MyWorld);
  type.Field("theirWorld", &Self::TheirWorld);
  type.Field("otherWorld", &Self::OtherWorld);
  type.Field("border", &Self::Border);
  type.Field("location", &Self::Location);
  type.Field("arrows", &Self::ArrowControl);
  type.Field("tradePosts", &Self::_strategicSportControl);
  type.Field("miniWonders", &Self::_miniWonderControl);
  type.Field("superMines", &Self::_superMineControl);
  type.Field("resources", &Self::_resourceLegendItem);
  type.Field("alliance", &Self::_allianceLegendItem);
  type.Field("right", &Self::_rightArrow);
  type.Field("left", &Self::_leftArrow);
  type.Field("bottom", &Self::_bottomArrow);
  type.Field("top", &Self::_topArrow);
}

int32_t MiniMapController::Kid() const {
  return HelixArrayCalaculater::GetIndex(m_KingdomX, m_KingdomY);
}

Vector2 MiniMapController::Origin() const {
  return MiniMapUtils::CalculateKingdomPixelOrigin(m_KingdomX, m_KingdomY);
}

// Adds the tile's share of the map to the kingdom's place in the grid and scales the sum by Inner.
// Since y is lowered by one, a kingdom reaches from kingdomY - 1 up to kingdomY: the middle of
// kingdom (2, 3) lies at (2.5, 2.5) times Inner.
Vector2 MiniMapController::ConvertKXYToWorldPoint(int32_t kingdomX, int32_t kingdomY, int32_t tileX,
                                                  int32_t tileY) {
  const MapDimensions& map = ModuleRefer::StaticMapDataModule().Terrains();
  const Vector2 share = Vector2(tileX, tileY) / Vector2(map.TilesPerMapX, map.TilesPerMapY);
  return (Vector2(kingdomX, kingdomY - 1) + share) * MiniMapSystem::Inner;
}

Vector2 MiniMapController::ConvertXYToWorldPoint(int32_t tileX, int32_t tileY) const {
  return ConvertKXYToWorldPoint(m_KingdomX, m_KingdomY, tileX, tileY);
}

void MiniMapController::MoveGameObject(const Coordinate& location, engine::SceneObject& object) const {
  object.Place().SetPosition({ConvertXYToWorldPoint(location.X, location.Y), 0});
}

void MiniMapController::MoveLocationTo(const Coordinate& location) const {
  Location->SetActive(location.K == Kid());
  MoveGameObject(location, *Location);
}

void MiniMapController::Reset(int32_t kingdomX, int32_t kingdomY) {
  // Origin works from these two, so they are set before the slice is placed.
  m_KingdomX = kingdomX;
  m_KingdomY = kingdomY;
  Place().SetLocalPosition({Origin(), 0});
  Deactivate();
}

void MiniMapController::Deactivate() {
  // ShowLayer reads this flag. Were it still set, the slice would get the layer of a foreign
  // centre.
  isCenter = false;
  ShowLayer(false);
  for (const auto& part : {Border, Location, ArrowControl}) part->SetActive(false);
  Release();
  // The list is emptied before its markers go, so it keeps no reference to a destroyed one. The
  // plotters' markers aren't in it; Release has dealt with them.
  for (const auto& marker : std::exchange(_allPlotObject, {})) engine::DestroyNow(marker);
}

void MiniMapController::Release() {
  ++_releases;
  for (MiniMapLegendItem* group : Object().GetAllInChildren<MiniMapLegendItem>(true)) group->Release();
  for (MiniMapPlotter* plotter : Object().GetAllInChildren<MiniMapPlotter>(true)) plotter->Release();
}

// Expects a slice that Deactivate has cleared. Nothing here removes earlier markers, so a second
// call in a row could add the same ones again.
void MiniMapController::Activate(bool isMine) {
  isCenter = true;
  ShowLayer(isMine);
  Border->SetActive(true);
  // Release has switched the groups' objects off, so the search must reach inactive children too.
  for (MiniMapLegendItem* group : Object().GetAllInChildren<MiniMapLegendItem>(true)) {
    group->Init();
    group->OnActivate(isMine || group->ItemType() != MiniMapItemType::Alliance);
  }
  UpdateWorld();
  LabelResourceZones();
}

void MiniMapController::MarkMyKingdom(const ActiveKingdom* myKingdom) {
  ShowLayer(myKingdom && myKingdom->KingdomX() == m_KingdomX && myKingdom->KingdomY() == m_KingdomY);
}

// Exactly one of the three layers is on. The player's own kingdom comes first, so isCenter matters
// only when isMine is false.
void MiniMapController::ShowLayer(bool isMine) {
  MyWorld->SetActive(isMine);
  TheirWorld->SetActive(!isMine && isCenter);
  OtherWorld->SetActive(!isMine && !isCenter);
}

void MiniMapController::LabelResourceZones() const {
  for (int level = 1; level <= 8; ++level) {
    // Zones are found by name, Resource1 to Resource8; one that is absent or has no label is
    // passed over.
    const engine::Transform* zone = _resourceLegendItem->Place().Find("Resource" + std::to_string(level));
    if (auto* label = zone ? zone->Object().GetInChildren<U2DTextMesh>(true) : nullptr) {
      label->SetText(Utils::I18N("id_resources_lv_num", "0", level));
    }
  }
}

void MiniMapController::UpdateArrow(Kingdom left, Kingdom right, Kingdom bottom, Kingdom top) {
  ArrowControl->SetActive(true);
  _leftArrow->SetArrow(std::move(left));
  _rightArrow->SetArrow(std::move(right));
  _bottomArrow->SetArrow(std::move(bottom));
  _topArrow->SetArrow(std::move(top));
}

void MiniMapController::UpdateWorld() {
  MoveLocationTo(Object().GetInParents<MiniMapSystem>()->Param().StartLocation());
  // This marker hangs on the slice itself and not on the alliance's group, so it stays when that
  // group is hidden.
  if (const auto& city = ModuleRefer::PlayerModule().City()) {
    CreateObject(TileType::City, city->Location(), *Yourself, Place());
  }
  // The slice may have been released, or moved to another kingdom, before the answer comes. If the
  // request went out at count 3 and Release has made it 4, the answer is dropped and draws
  // nothing.
  ModuleRefer::MiniMapModule().GetMapData(Kid(), Weakly<bool>(this, [this, askedAt = _releases] {
                                            if (askedAt == _releases) OnMapData();
                                          }));
}

void MiniMapController::OnMapData() {
  UpdateAllianceMember();
  UpdateAllicanceFortress();
  _strategicSportControl->Initialize(m_KingdomX, m_KingdomY);
  _miniWonderControl->Initialize(m_KingdomX, m_KingdomY);
  // Comes before the mines' Initialize, which reads the module's list for this kingdom and draws
  // nothing if there is none.
  ModuleRefer::SuperMineModule().OnGetAllSuperMine(Kid());
  _superMineControl->Initialize(m_KingdomX, m_KingdomY);
}

void MiniMapController::UpdateAllianceMember() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (!player.Alliance()) return;
  for (const auto& member : DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(player.AllianceID())) {
    const auto city = DBRefer::CityDatabase().FindCell(member->uid);
    // The player's own city has its marker from UpdateWorld. Members without a city row, or with
    // clear_away set, get none.
    if (member->uid == player.Uid() || !city || city->clear_away != 0) continue;
    const bool isLeader = member->title == AllianceModule::AllianceTitle::LORD;
    CreateObject(TileType::City, city->Location(), isLeader ? *Leader : *Member,
                 _allianceLegendItem->Place());
  }
}

void MiniMapController::UpdateAllicanceFortress() {
  const auto buildings = DBRefer::AllianceFortressDatabase().GetAllianceFortressByAllianceId(
      ModuleRefer::PlayerModule().AllianceID());
  const auto fortress = std::ranges::find_if(buildings, &AllianceFortressDatabaseCell::IsFortress);
  if (fortress == buildings.end()) return;
  CreateObject(TileType::AllianceFortress, (*fortress)->Location(), *Fortress, _allianceLegendItem->Place());
}

engine::SceneObject* MiniMapController::CreateObject(TileType tileType, const Coordinate& location,
                                                     const engine::SceneObject& model,
                                                     engine::Transform& parent) {
  // Callers pass places of any kingdom and leave the sorting to this test: a member whose city is
  // elsewhere simply gets no marker.
  if (location.K != Kid()) return nullptr;
  return _allPlotObject.emplace_back(&PlaceMiniMapMarker(model, parent, tileType, location)).Get();
}
