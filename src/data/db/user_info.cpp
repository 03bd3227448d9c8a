// Names, settings and worn equipment of players.
#include "data/db/user_info.h"

#include "data/config/equipment.h"
#include "data/config/lord.h"
#include "data/db/alliance.h"
#include "data/db/json_columns.h"
#include "data/notification_constant.h"
#include "framework/core/n_logger.h"
#include "util/localization/i18n.h"

namespace {

using Switches = OrderedMap<int32_t, bool>;
using WornPieces = OrderedMap<std::string, int32_t>;  // by position

LordProfileConfigCell* ProfileOf(const std::string& portrait) {
  return portrait.empty() ? nullptr : ConfigRefer::LordProfileConfig().Find(portrait);
}

/// The suit group of an equipment, 0 without one.
int32_t SuitGroupOf(int32_t equipment) {
  // Either lookup can come back null, and both cases end as group 0, which the callers treat as no
  // suit.
  const EquipmentMainConfigCell* row = ConfigRefer::EquipmentMainConfig().Find(equipment);
  const EquipmentGroupConfigCell* group = row ? row->EquipmentGroup2Cell() : nullptr;
  return group ? group->SuitGroup : 0;
}

/// One piece that was taken off and one that was put on, the last of each; 0 for none.
struct EquipmentChange {
  int32_t removed = 0;
  int32_t added = 0;
};

EquipmentChange Compare(const WornPieces& before, const WornPieces& after) {
  // The first pass finds positions that were emptied or hold another piece, the second those that
  // were newly filled. From {1: 10, 2: 20} to {1: 11, 3: 30}, taken in that order, 10 gives way to
  // 11, then 20 is removed and 30 added, so the result is removed 20, added 30.
  EquipmentChange change;
  for (const auto& [position, old] : before) {
    const int32_t* now = after.Find(position);
    if (now && *now == old) continue;
    change.removed = old;
    if (now) change.added = *now;
  }
  for (const auto& [position, piece] : after)
    if (!before.contains(position)) change.added = piece;
  return change;
}

}  // namespace

std::string UserInfoDatabaseCell::LocPlTag() const {
  return Utils::I18N(pl_tag_local_key);
}

std::shared_ptr<AllianceDatabaseCell> UserInfoDatabaseCell::alliance() const {
  return DBRefer::AllianceDatabase().FindCell(alliance_id);
}

std::shared_ptr<AllianceExtDatabaseCell> UserInfoDatabaseCell::allianceExt() const {
  return DBRefer::AllianceExtDatabase().FindCell(alliance_id);
}

std::string UserInfoDatabaseCell::FullNameWithAllianceAcronym() const {
  const auto own = alliance();
  // A player whose alliance row isn't found gets the bare name.
  return own ? Format("[{0}] {1}", own->acronym, name) : name;
}

std::string UserInfoDatabaseCell::FullNameWithZone() const {
  return Format("[{0}] {1}", Utils::I18N("id_zone_num", "0", kid), FullNameWithAllianceAcronym());
}

std::string UserInfoDatabaseCell::ImagePath() const {
  const LordProfileConfigCell* profile = ProfileOf(portrait);
  return profile ? profile->Image : "";
}

std::string UserInfoDatabaseCell::PortraitPath() const {
  const LordProfileConfigCell* profile = ProfileOf(portrait);
  return profile ? profile->Portrait : "";
}

// Only marks the three parsed views as stale. Each is parsed again when a getter next asks for it,
// so suit events also wait until then.
void UserInfoDatabaseCell::OnPropertyChanged() {
  nfd_dirty = true;
  sti_isdirty = true;
  eqm_isdirty = true;
}

void UserInfoDatabaseCell::ParseNotifications() const {
  // A kind that the server doesn't mention is on. If the column can't be decoded, the switches
  // stay as they were.
  if (const auto sent = JsonColumn::Decode<Switches>(notification_config))
    for (const int32_t kind : SettingConstant::NOTIFICATIONS) notificationDict[kind] = sent->Get(kind, true);
}

const OrderedMap<int32_t, bool>& UserInfoDatabaseCell::Notifications() const {
  if (std::exchange(nfd_dirty, false)) ParseNotifications();
  return notificationDict;
}

void UserInfoDatabaseCell::ParseSettings() const {
  // Lays the sent switches over the old ones: a key that is no longer sent keeps its last value.
  for (const auto& [key, value] : JsonColumn::OrEmpty<Switches>(setting)) settingDict[key] = value;
}

bool UserInfoDatabaseCell::GetSettingValue(int32_t key) const {
  if (std::exchange(sti_isdirty, false)) ParseSettings();
  // A setting that was never sent counts as on.
  return settingDict.Get(key, true);
}

void UserInfoDatabaseCell::ParseSuitMap() const {
  // Counts worn pieces by suit group from equipmentMap, which must be up to date by now. Two
  // pieces of group 7 and one without a suit give {7: 2}.
  suitMap.clear();
  if (!equipmentMap) return;
  for (const auto& [place, equipped] : *equipmentMap)
    if (const int32_t group = SuitGroupOf(equipped)) ++suitMap[group];
}

void UserInfoDatabaseCell::ParseEquipmentMap() const {
  const auto worn = JsonColumn::Decode<WornPieces>(equipment);
  // Null only before the first look: later, a lord without a value has worn nothing.
  const auto before = std::exchange(equipmentMap, worn ? worn : std::make_shared<const WornPieces>());
  // On the first look there is nothing to compare with, so both ids stay 0 and no event is raised
  // for what the lord already wore.
  const auto [removed, added] =
      before ? Compare(*before, equipmentMap ? *equipmentMap : WornPieces()) : EquipmentChange();
  // Must come before ParseSuitMap, as it reads the old counts; the count for the added piece must
  // come after. Taking off one of three pieces of a suit thus reports 3, the count with that piece
  // still on.
  const int32_t removedCount = GetSuitCountByEquipID(removed);
  ParseSuitMap();
  const int32_t addedCount = GetSuitCountByEquipID(added);
  // Two pieces outside any suit match as well, with group 0 on both sides, so swapping them raises
  // nothing.
  const bool isSameSuit = SuitGroupOf(removed) == SuitGroupOf(added) && removedCount == addedCount;
  if (isSameSuit) return;  // as after an enhancement: the suit gives what it gave
  if (removed) RaiseSuitEvent(removed, removedCount, false);
  if (added) RaiseSuitEvent(added, addedCount, true);
}

void UserInfoDatabaseCell::UpdateEquipment() const {
  // The flag is cleared before the parse, so a getter called during it uses the maps as they stand
  // and doesn't start it again.
  if (std::exchange(eqm_isdirty, false)) ParseEquipmentMap();
}

OrderedMap<std::string, int32_t> UserInfoDatabaseCell::EquipmentMap() const {
  UpdateEquipment();
  return equipmentMap ? *equipmentMap : WornPieces();
}

OrderedMap<int32_t, int32_t> UserInfoDatabaseCell::SuitMap() const {
  UpdateEquipment();
  return suitMap;
}

int32_t UserInfoDatabaseCell::GetEquipmentIDbyPos(int32_t pos) const {
  // Positions are text in the map. An empty one gives -1, not 0.
  return EquipmentMap().Get(std::to_string(pos), -1);
}

bool UserInfoDatabaseCell::IsDressed(int32_t configid) const {
  return std::ranges::any_of(EquipmentMap(),
                             [configid](const auto& entry) { return entry.second == configid; });
}

int32_t UserInfoDatabaseCell::GetSuitCountByEquipID(int32_t i_equip) const {
  // Reads suitMap as it is, without UpdateEquipment. ParseEquipmentMap relies on this to get the
  // counts before and after a change.
  return suitMap.Get(SuitGroupOf(i_equip));
}

std::optional<UserInfoDatabaseCell::ActiveTalentInfo> UserInfoDatabaseCell::GetTalentInfo(
    int32_t talentId) const {
  const auto info = JsonColumn::Decode<ActiveTalentInfo>(active_talent[std::to_string(talentId)]);
  return info ? std::optional(*info) : std::nullopt;
}

std::shared_ptr<UserInfoDatabaseCell> UserInfoDatabase::GetUserInfoByChannel(int64_t channel) const {
  const auto found = _channel2UserInfoDict.find(channel);
  return found == _channel2UserInfoDict.end() ? nullptr : found->second;
}

void UserInfoDatabase::NotifyPropertiesChanged() {
  // Built anew each time, so a player who left a channel is no longer found under it.
  _channel2UserInfoDict.clear();
  for (UserInfoDatabaseCell* user : Rows()) {
    if (user->chat_channel <= 0) continue;
    // emplace doesn't overwrite: the first row with a channel keeps it, and later ones are only
    // logged.
    if (!_channel2UserInfoDict.emplace(user->chat_channel, Shared(user)).second)
      NLogger::Warn("Duplicate User Channel, User Id {0} Channel Id {1}", user->uid, user->chat_channel);
  }
}
