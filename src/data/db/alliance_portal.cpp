// States of an alliance's portal and its boss.
#include "data/db/alliance_portal.h"

#include "data/config/alliance_building.h"
#include "data/config/map.h"
#include "data/db/alliance.h"
#include "data/db/json_columns.h"
#include "data/db/row_time.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

// Derives the portal's status texts, names and building state from its row, and notices when its
// boss disappears. OnPropertyChanged compares the boss column with the value kept from the
// previous change. State hands a completed portal on to CompleteState, which tells a running
// fight, missing energy, readiness and cooldown apart.
void AlliancePortalDatabaseCell::OnPropertyChanged() {
  _garrison = JsonColumn::FromObject<MarchesByUid>(troops);
  // This has to run before _lastBoss is overwritten: a change from 7 to 0 sets the flag, while 0
  // to 7 or 7 to 9 doesn't.
  if (_lastBoss != 0 && i_alliance_boss == 0) BossWasKilled = true;
  _lastBoss = i_alliance_boss;
}

int64_t AlliancePortalDatabaseCell::CDLeftTime() const {
  return RowTime::Until(cd_time);
}

int64_t AlliancePortalDatabaseCell::EndLeftTime() const {
  return RowTime::Until(boss_end_time);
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
  // A missing donation row counts as not ready, since there is no PowerMax to compare the energy
  // with.
  if (!donation || energy < donation->PowerMax) return Utils::I18N("alliance_portal_not_ready_status");
  if (CDLeftTime() == 0) return Utils::I18N("id_can_be_opened");
  return Utils::I18N("id_cooldown") + " " + Utils::FormatSimpleTime(CDLeftTime());
}

std::string AlliancePortalDatabaseCell::FullNameWithoutState() const {
  const auto owner = DBRefer::AllianceDatabase().FindCell(alliance_id);
  return owner ? Format("[{0}]{1}", owner->acronym, Name()) : Name();
}

std::string AlliancePortalDatabaseCell::FullName() const {
  const auto owner = DBRefer::AllianceDatabase().FindCell(alliance_id);
  // Without a known alliance the result is empty here, whereas FullNameWithoutState falls back to
  // the plain name.
  if (!owner) return "";
  return IsUnfinished() ? Format("[{0}]{1}({2})", owner->acronym, Name(), State()) : FullNameWithoutState();
}

AllianceBuildingState AlliancePortalDatabaseCell::GetState() const {
  // Values other than building and complete are reported as un_complete, while State gives an
  // empty text for values it doesn't know.
  return state == EnumState::building   ? AllianceBuildingState::building
         : state == EnumState::complete ? AllianceBuildingState::complete
                                        : AllianceBuildingState::un_complete;
}
