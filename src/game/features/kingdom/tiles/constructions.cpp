// The portal's boss comes and goes; the fortress shows its damage.
#include "game/features/kingdom/tiles/constructions.h"

#include "data/config/alliance_building.h"
#include "data/config/npc.h"
#include "data/db/alliance.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_portal.h"
#include "data/db/kingdom_map.h"
#include "framework/core/server_time.h"
#include "game/features/kingdom/tiles/map_tile_views.h"
#include "game/features/map_actions/banners/alliance_symbol.h"
#include "game/ui/preview/model_preview.h"

// Reads the rows of an alliance's portal or fortress and switches what the model shows. A portal
// has a boss, the remains of a killed one for a while, or nothing; SetData picks ShowBoss or
// ShowNoBoss, and _isClearingDue tells that the timed clearing is running. The fortress keeps no
// such state and compares its durability anew at each SetData.
REGISTER_COMPONENT(AlliancePortalMediator);
REGISTER_COMPONENT(AllianceFortressMediator);

namespace {

constexpr float DeadBossStays = 15;  // seconds

}  // namespace

void AlliancePortalMediator::Describe(engine::ComponentDescription<AlliancePortalMediator>& type) {
  type.Field("preview", &AlliancePortalMediator::_preview);
}

void AlliancePortalMediator::SetData(MapTile& tile) {
  _tile = &tile;
  const auto portal = tile.Row() ? DBRefer::AlliancePortalDatabase().FindCell(tile.AllianceID()) : nullptr;
  if (!portal) return;
  if (portal->i_alliance_boss > 0) {
    ShowBoss(static_cast<int32_t>(portal->i_alliance_boss));
  } else {
    ShowNoBoss(*portal);
  }
}

void AlliancePortalMediator::ShowBoss(int32_t bossId) {
  const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(bossId);
  const auto* figure = boss ? boss->AllianceBoss2Cell() : nullptr;
  if (!figure) return;
  // The last boss's clearing must not take the new one away, nor may its corpse stand for it.
  if (_isClearingDue) ClearPreview();
  // Leaves a boss that already stands alone instead of loading it again. The model's name isn't
  // enough, because ClearPreview keeps _currentModel.
  if (figure->Model == _currentModel && _preview->Has3DModel()) return;
  _currentModel = figure->Model;
  _preview->SetModel(_currentModel, engine::Vector3(0), engine::Vector3(1),
                     Weakly<engine::SceneObject*>(this, &AlliancePortalMediator::OnBossLoaded));
}

void AlliancePortalMediator::OnBossLoaded() {
  // The model may arrive after Reset or while the tile has no view; the cast then gets null and
  // nothing turns.
  if (const auto* view = dynamic_cast<MapTileViewAlliancePortal*>(_tile ? _tile->View() : nullptr)) {
    view->RotationOnce();
  }
}

void AlliancePortalMediator::ShowNoBoss(AlliancePortalDatabaseCell& portal) {
  // Reading the kill also clears it in the row, so only one call sees it; from then on
  // _isClearingDue carries it.
  const bool wasKilled = std::exchange(portal.BossWasKilled, false);
  const bool isOver = portal.boss_end_time < ServerTime::Now();
  if (isOver || (!wasKilled && !_isClearingDue)) {
    // Clears at once when the boss's time is over, or when there is neither a fresh kill nor a
    // clearing under way.
    ClearPreview();
  } else if (!std::exchange(_isClearingDue, true)) {
    // Only the first call after a kill starts the 15 seconds; later ones find the flag set and
    // don't prolong them.
    _delayedClearing.After(DeadBossStays, &AlliancePortalMediator::ClearPreview);
  }
}

void AlliancePortalMediator::ClearPreview() {
  // An early clearing must end the timer too, or it would later remove a boss that has come since.
  _delayedClearing.End();
  _isClearingDue = false;
  _preview->Clear();
}

void AlliancePortalMediator::Reset() {
  ClearPreview();
  _currentModel.clear();
  _tile = nullptr;
}

void AllianceFortressMediator::Describe(engine::ComponentDescription<AllianceFortressMediator>& type) {
  type.Field("good", &AllianceFortressMediator::_good);
  type.Field("bad", &AllianceFortressMediator::_bad);
  type.Field("symbol", &AllianceFortressMediator::_symbol);
}

void AllianceFortressMediator::SetData(MapTile& tile) {
  if (!tile.Row()) return;
  const auto fortress = DBRefer::AllianceFortressDatabase().FindCell(tile.AllianceID(), tile.ResourceId());
  const auto* building = ConfigRefer::AllianceBuildingsConfig().Find(tile.ResourceId());
  // If either is missing, the model keeps the look it had.
  if (fortress && building) {
    // With a maximum of 1000, a durability of 999 already shows the damaged model.
    const bool isWhole = fortress->durability >= building->MaxDurability;
    _good->SetActive(isWhole);
    _bad->SetActive(!isWhole);
    _symbol->Object().SetActive(isWhole);
  }
  if (const auto alliance = DBRefer::AllianceDatabase().FindCell(tile.AllianceID())) {
    // Set even while the symbol is hidden, so that it is right once the fortress is whole again.
    _symbol->SetSymbol(alliance->symbol_code);
  }
}

void AllianceFortressMediator::UpdateForUI() {
  // No tile is given here, so there is no alliance whose symbol could be shown.
  _symbol->Object().SetActive(false);
}
