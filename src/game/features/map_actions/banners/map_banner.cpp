// What banners share, and those of resources, monsters and rebel camps.
#include "game/features/map_actions/banners/map_banner.h"

#include "data/config/map.h"
#include "data/config/npc.h"
#include "data/db/kingdom_map.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/mesh/u2d_text_mesh.h"

namespace {

// Turns a map tile into a call of the banner's own Show and supplies the colours that tell the
// player's things from his allies' and from others'. The small banners for mines, monsters and
// rebel camps build on this. They read the map's row and the config, and subscribe to nothing, so
// they change only when they are fed again.
bool IsHeldByPlayer(const KingdomMapDatabaseCell& row) {
  return row.owner_id == ModuleRefer::PlayerModule().Uid();
}

bool IsHeldByAlly(const KingdomMapDatabaseCell& row) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Membership is checked first so that two missing alliances with equal ids don't count as
  // allies.
  return player.IsInAllince() && row.AllianceID() == player.AllianceID();
}

}  // namespace

void MapBanner::OnFeedData(const DataObject& data) {
  // Data that isn't a MapTile, or a tile without a row, is ignored, so Show may rely on a row that
  // isn't null.
  if (const MapTile* tile = data.As<MapTile>(); tile && tile->Row()) Show(tile->Row());
}

engine::Color MapBanner::OwnerNameColor(const KingdomMapDatabaseCell& row) {
  // The player comes before the ally test, since his own things normally belong to his alliance
  // too and would get the ally colour.
  if (IsHeldByPlayer(row)) return MapUtils::PLAYER_NAME_COLOR;
  return IsHeldByAlly(row) ? MapUtils::ALLY_NAME_COLOR : MapUtils::NEUTRAL_NAME_COLOR;
}

engine::Color MapBanner::AllianceBuildingColor(int64_t allianceId) {
  return allianceId == ModuleRefer::PlayerModule().AllianceID() ? engine::Color(0, 1, 1)
                                                                : engine::Color::White();
}

/// A mine's level, and a ball in the colour of whoever gathers there.
class PVPResourceBanner : public MapBanner {
 public:
  static void Describe(engine::ComponentDescription<PVPResourceBanner>& type) {
    type.Field("level", &PVPResourceBanner::_level);
    type.Field("ball", &PVPResourceBanner::_ball);
    type.Field("sword", &PVPResourceBanner::_sword);
  }

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override {
    _level->SetText(std::to_string(row->resource_level));
    // Owner 0 means that nobody gathers here; the colour set next then has no visible effect.
    _ball->Object().SetActive(row->owner_id != 0);
    _ball->SetColor(IsHeldByPlayer(*row) ? MapUtils::PLAYER_INDICATOR_COLOR
                    : IsHeldByAlly(*row) ? MapUtils::ALLY_NAME_COLOR
                                         : MapUtils::ENEMY_INDICATOR_COLOR);
    // A mine without a gatherer passes this test too, so the sword relies on the ball being
    // switched off above.
    _sword->SetActive(!IsHeldByPlayer(*row) && !IsHeldByAlly(*row));
  }

  Ref<U2DTextMesh> _level;
  Ref<U2DSpriteMesh> _ball;
  Ref<engine::SceneObject> _sword;  // lies on the ball
};
REGISTER_COMPONENT(PVPResourceBanner);

/// A name and a level.
class NamedMapBanner : public MapBanner {
 public:
  // Serves both subclasses below, which declare no fields of their own and write only through
  // ShowTexts.
  static void Describe(engine::ComponentDescription<NamedMapBanner>& type) {
    type.Field("userName", &NamedMapBanner::_userName);
    type.Field("level", &NamedMapBanner::_level);
  }

 protected:
  void ShowTexts(const std::string& name, int32_t level) {
    _userName->SetText(name);
    _level->SetText(std::to_string(level));
  }

 private:
  Ref<U2DTextMesh> _userName;
  Ref<U2DTextMesh> _level;
};

class PVPMonsterBanner : public NamedMapBanner {
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override {
    const auto* monster = ConfigRefer::MonsterConfig().Find(row->resource_id);
    // Either lookup may find nothing; the name is then empty, but the level still shows because it
    // comes from the map's row.
    const auto* npc = monster ? monster->MonsterInfo2Cell() : nullptr;
    ShowTexts(npc ? npc->LocalizedName() : "", row->resource_level);
  }
};
REGISTER_COMPONENT(PVPMonsterBanner);

class PVPGveBanner : public NamedMapBanner {
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override {
    // All camps share one translated name and differ only in level.
    ShowTexts(Utils::I18N("id_gve_camp"), row->resource_level);
  }
};
REGISTER_COMPONENT(PVPGveBanner);
