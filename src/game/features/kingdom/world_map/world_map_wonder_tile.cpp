// What a kingdom's tile shows, and which of its pieces of road.
#include "game/features/kingdom/world_map/world_map_wonder_tile.h"

#include "engine/render/sprite_renderer.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/world_map/world_map_utils.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"

// Fills one tile of the board from an ActiveKingdom: picture, texts, marks, position and roads.
// OnFeedData keeps the shared kingdom, and the road choice and the click later read its number
// from there. Roads follow from the numbering on the spiral alone, and the piece to show is found
// by a name made of two group cells. Zone name, king and flag are asked of WorldModule by number
// instead of being read from the kingdom passed in.
REGISTER_COMPONENT(WorldMapWonderTile);

namespace {

/// Column and row within the zone's group: "21".
std::string CellOf(const WorldCoordinate& zone) {
  return std::to_string(WorldMapUtils::GetTileXInGroup(zone.X)) +
         std::to_string(WorldMapUtils::GetTileYInGroup(zone.Y));
}

}  // namespace

void WorldMapWonderTile::Describe(engine::ComponentDescription<WorldMapWonderTile>& type) {
  using Self = WorldMapWonderTile;
  type.Field("cityImage", &Self::_cityImage);
  type.Field("cityZone", &Self::_cityZone);
  type.Field("roadLeft", &Self::_roadLeft);
  type.Field("roadRight", &Self::_roadRight);
  type.Field("roadTop", &Self::_roadTop);
  type.Field("roadBottom", &Self::_roadBottom);
  type.Field("currentMark", &Self::_currentMark);
  type.Field("flag", &Self::_flag);
  type.Field("serverGroup", &Self::_serverGroup);
  type.Field("textKing", &Self::_textKing);
  type.Field("hotTag", &Self::_hotTag);
  type.Field("hotText", &Self::_hotText);
}

void WorldMapWonderTile::OnFeedData(const DataObject& data) {
  _kingdomData = data.Shared<ActiveKingdom>();
  // Without a kingdom the tile keeps what it showed before, and OnClick falls back to kingdom 1.
  if (!_kingdomData) return;
  const ActiveKingdom& kingdom = *_kingdomData;
  SpriteManager::Instance().LoadSprite(WorldMapUtils::GetCityImagePath(kingdom.portrait), _cityImage,
                                       "sp_icon_missing");
  _serverGroup->SetText(Utils::I18N(kingdom.pl_tag_local_key));
  _currentMark->SetActive(kingdom.k == ModuleRefer::PlayerModule().Kid());
  _hotTag->SetActive(kingdom.hot > 0);
  _hotText->SetText(Utils::I18N("id_hot"));
  // The zone is worked out from the kingdom's number, so the position needs nothing else from the
  // server.
  Place().SetLocalPosition(WorldMapUtils::GetPosition(kingdom.KingdomX(), kingdom.KingdomY()));
  ShowRoads();
  UpdateKingdomInfo(kingdom.k);
}

/// One road leads to the kingdom before this one on the spiral, another one towards the spiral's middle.
void WorldMapWonderTile::ShowRoads() {
  // The steps below only switch roads on, so a tile that is fed again must first lose its old
  // ones.
  for (const auto& root : {_roadLeft, _roadRight, _roadTop, _roadBottom}) root->SetActive(false);
  const WorldModule& world = ModuleRefer::WorldModule();
  const int32_t kid = _kingdomData->k;
  const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(kid);
  const WorldCoordinate back = HelixArrayCalaculater::GetCoordinate(kid - 1) - zone;
  // Active means a number from 0 to MaxKid, so kingdom 0 gets no road back, and the neighbour's
  // own data need not have arrived.
  if (world.IsKingdomActive(kid - 1)) ShowRoadTo(zone, back);

  // This is the step back turned by a quarter, counter-clockwise with y pointing up: back (-1, 0)
  // gives inwards (0, -1).
  const WorldCoordinate inwards(-back.Y, back.X);
  const int32_t inner = HelixArrayCalaculater::GetIndex(zone.X + inwards.X, zone.Y + inwards.Y);
  // A neighbour with a higher number is dropped here, which leaves that road to the newer
  // kingdom's tile.
  if (world.IsKingdomActive(inner) && inner < kid) ShowRoadTo(zone, inwards);
}

void WorldMapWonderTile::ShowRoadTo(const WorldCoordinate& zone, const WorldCoordinate& step) {
  if (step.X > 0) ShowRoad(*_roadRight, zone, zone + step);
  // For steps to the left or down the ends are swapped, so that the pair runs left to right or
  // bottom to top: zone (4, 2) with step (-1, 0) gives from (3, 2) and to (4, 2).
  if (step.X < 0) ShowRoad(*_roadLeft, zone + step, zone);
  if (step.Y > 0) ShowRoad(*_roadTop, zone, zone + step);
  if (step.Y < 0) ShowRoad(*_roadBottom, zone + step, zone);
}

void WorldMapWonderTile::ShowRoad(engine::SceneObject& root, const WorldCoordinate& from,
                                  const WorldCoordinate& to) {
  root.SetActive(true);
  const std::string name = CellOf(from) + "_" + CellOf(to);
  // Exactly the pieces with the matching name stay visible: cells 11 and 21 give "11_21". If no
  // child bears that name, the root is active but shows no piece.
  for (const auto& piece : root.Place().Children()) piece->SetActive(piece->Name() == name);
}

void WorldMapWonderTile::UpdateKingdomInfo(int64_t kid) {
  const WorldModule& world = ModuleRefer::WorldModule();
  _cityZone->SetText(world.GetZoneName(kid));
  // The king's line disappears for a kingdom that WorldModule has no entry for.
  _textKing->Object().SetActive(world.FindKingdomByID(kid) != nullptr);
  _textKing->SetText(world.GetMapDiaplayKingName(kid));
  const std::string flag = world.GetZoneFlag(kid);
  // Hiding the flag when there is none keeps a reused tile from showing the flag of its former
  // kingdom.
  _flag->Object().SetActive(!flag.empty());
  if (!flag.empty()) SpriteManager::Instance().LoadSprite(flag, _flag, "sp_icon_missing");
}

void WorldMapWonderTile::OnClick() const {
  WorldMapUtils::GotoKingdom(_kingdomData ? _kingdomData->k : 1);
}
