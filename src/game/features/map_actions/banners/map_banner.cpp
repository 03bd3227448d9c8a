#include "game/features/map_actions/banners/map_banner.h"

#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/mesh/u2d_text_mesh.h"

REGISTER_COMPONENT(MapBanner);

void MapBanner::Describe(engine::ComponentDescription<MapBanner>& type) {
  type.Field("text", &MapBanner::_text);
}

void MapBanner::SetTile(MapTile& tile) {
  const auto& row = tile.GetData();
  if (!_text || !row) return;
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const bool isPlayers = row->owner_id != 0;
  const auto owner = isPlayers ? DBRefer::UserInfoDatabase().FindCell(row->owner_id) : nullptr;
  _text->SetText(owner ? owner->FullNameWithAllianceAcronym()
                       : Utils::I18N("id_lv") + std::to_string(row->resource_level));
  _text->SetColor(!isPlayers                      ? MapUtils::NEUTRAL_NAME_COLOR
                  : row->owner_id == player.Uid() ? MapUtils::PLAYER_NAME_COLOR
                  : row->AllianceID() > 0 && row->AllianceID() == player.AllianceID()
                      ? MapUtils::ALLY_NAME_COLOR
                      : MapUtils::ENEMY_NAME_COLOR);
  // Below the picture, which stands in the middle of the tiles.
  const WorldCoordinate size = tile.GetSize();
  _text->Place().SetLocalPosition({2.5f * size.X, 0, 2.5f * size.Y});
}
