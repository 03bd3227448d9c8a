#include "data/db/alliance_portal.h"

#include "data/config/alliance_building.h"
#include "data/config/map.h"
#include "data/db/alliance.h"
#include "data/db/march.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_portal/alliance_portal_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

void AlliancePortalDatabaseCell::OnPropertyChanged() {
  _garrison = ReadGarrison(troops);
  if (_lastBoss != 0 && i_alliance_boss == 0) BossWasKilled = true;
  _lastBoss = i_alliance_boss;
}

int64_t AlliancePortalDatabaseCell::CDLeftTime() const {
  return std::max<int64_t>(0, cd_time - ServerTime::Instance().ServerTimestampInSeconds());
}

int64_t AlliancePortalDatabaseCell::EndLeftTime() const {
  return std::max<int64_t>(0, boss_end_time - ServerTime::Instance().ServerTimestampInSeconds());
}

std::string AlliancePortalDatabaseCell::State() const {
  switch (state) {
    case EnumState::building:
      return Utils::I18N("building_status_under_construction");
    case EnumState::un_complete:
      return Utils::I18N("building_status_unfinished");
    case EnumState::complete:
      return CompleteState();
  }
  return "";
}

std::string AlliancePortalDatabaseCell::CompleteState() const {
  if (i_alliance_boss > 0) return Utils::I18N("id_in_progress");
  const AlliancePortalDonateConfigCell* donation =
      ConfigRefer::AlliancePortalDonateConfig().Find("alliance_portal_donate_1");
  if (!donation || energy < donation->PowerMax) return Utils::I18N("alliance_portal_not_ready_status");
  if (CDLeftTime() == 0) return Utils::I18N("id_can_be_opened");
  return Utils::I18N("id_cooldown") + " : " + Utils::FormattedSeconds(CDLeftTime());
}

std::string AlliancePortalDatabaseCell::FullNameWithoutState() const {
  const auto owner = DBRefer::AllianceDatabase().FindCell(alliance_id);
  return owner ? "[" + owner->acronym + "]" + Name() : Name();
}

std::string AlliancePortalDatabaseCell::FullName() const {
  if (!DBRefer::AllianceDatabase().FindCell(alliance_id)) return "";
  const bool isUnfinished = state == EnumState::building || state == EnumState::un_complete;
  return isUnfinished ? FullNameWithoutState() + "(" + State() + ")" : FullNameWithoutState();
}

AllianceBuildingsConfigCell* AlliancePortalDatabaseCell::AllianceBuilding() const {
  return ConfigRefer::AllianceBuildingsConfig().Find(static_cast<int32_t>(i_alliance_building));
}

Coordinate AlliancePortalDatabaseCell::GetLocation() const {
  return Coordinate(static_cast<int32_t>(kid), static_cast<int32_t>(map_x), static_cast<int32_t>(map_y));
}

AllianceBuildingState AlliancePortalDatabaseCell::GetState() const {
  return state == EnumState::building   ? AllianceBuildingState::building
         : state == EnumState::complete ? AllianceBuildingState::complete
                                        : AllianceBuildingState::un_complete;
}

void AlliancePortalDatabaseCell::Demolish(int32_t mapX, int32_t mapY) {
  ModuleRefer::AlliancePortalModule().SendTakeBackAllianceBuild(mapX, mapY);
}

void AlliancePortalDatabaseCell::SendTroops(const Coordinate& location, const KingdomMapDatabaseCell& mapCell) {
  SendTroopsToAllianceBuilding(location, mapCell, static_cast<int32_t>(MarchDatabaseCell::EnumType::build));
}
