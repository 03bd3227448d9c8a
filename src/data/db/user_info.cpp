#include "data/db/user_info.h"

#include "data/config/equipment.h"
#include "data/config/lord.h"
#include "data/db/alliance.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

namespace {

constexpr int32_t kNotificationKinds = 11;

LordProfileConfigCell* ProfileOf(const std::string& portrait) {
  return portrait.empty() ? nullptr : ConfigRefer::LordProfileConfig().Find(portrait);
}

/// The suit group of an equipment, 0 without one.
int32_t SuitGroupOf(int32_t equipment) {
  const EquipmentMainConfigCell* row = ConfigRefer::EquipmentMainConfig().Find(equipment);
  const EquipmentGroupConfigCell* group = row ? row->EquipmentGroup2Cell() : nullptr;
  return group ? group->SuitGroup : 0;
}

}  // namespace

void UserInfoDatabaseCell::ActiveTalentInfo::ReadJson(const Json& token) {
  active_time = token["active_time"].AsLong();
  job_id = token["job_id"].AsLong();
}

std::string UserInfoDatabaseCell::LocPlTag() const { return Utils::I18N(pl_tag_local_key); }

std::shared_ptr<AllianceDatabaseCell> UserInfoDatabaseCell::alliance() const {
  return DBRefer::AllianceDatabase().FindCell(alliance_id);
}

std::shared_ptr<AllianceExtDatabaseCell> UserInfoDatabaseCell::allianceExt() const {
  return DBRefer::AllianceExtDatabase().FindCell(alliance_id);
}

std::string UserInfoDatabaseCell::FullNameWithAllianceAcronym() const {
  const auto own = alliance();
  return own ? "[" + own->acronym + "] " + name : name;
}

std::string UserInfoDatabaseCell::FullNameWithZone() const {
  return "[" + Utils::I18N("id_zone_num", "0", kid) + "] " + FullNameWithAllianceAcronym();
}

std::string UserInfoDatabaseCell::ImagePath() const {
  const LordProfileConfigCell* profile = ProfileOf(portrait);
  return profile ? profile->Image : "";
}

std::string UserInfoDatabaseCell::PortraitPath() const {
  const LordProfileConfigCell* profile = ProfileOf(portrait);
  return profile ? profile->Portrait : "";
}

void UserInfoDatabaseCell::OnPropertyChanged() {
  nfd_dirty = true;
  sti_isdirty = true;
  eqm_isdirty = true;
}

void UserInfoDatabaseCell::ParseNotifications() const {
  OrderedMap<int32_t, bool> sent;
  if (notification_config.IsNull() || !DataUtils::TryParse(notification_config, sent)) return;
  for (int32_t kind = 0; kind < kNotificationKinds; ++kind) notificationDict[kind] = sent.Get(kind, true);
}

const OrderedMap<int32_t, bool>& UserInfoDatabaseCell::Notifications() const {
  if (std::exchange(nfd_dirty, false)) ParseNotifications();
  return notificationDict;
}

void UserInfoDatabaseCell::ParseSettings() const {
  OrderedMap<int32_t, bool> sent;
  if (setting.IsNull() || !DataUtils::TryParse(setting, sent)) return;
  for (const auto& [key, value] : sent) settingDict[key] = value;
}

bool UserInfoDatabaseCell::GetSettingValue(int32_t key) const {
  if (std::exchange(sti_isdirty, false)) ParseSettings();
  return settingDict.Get(key, true);
}

void UserInfoDatabaseCell::ParseSuitMap() const {
  suitMap.clear();
  for (const auto& [place, equipped] : *equipmentMap)
    if (const int32_t group = SuitGroupOf(equipped)) ++suitMap[group];
}

void UserInfoDatabaseCell::ParseEquipmentMap() const {
  OrderedMap<std::string, int32_t> worn;
  if (equipment.IsObject()) DataUtils::TryParse(equipment, worn);
  if (!equipmentMap) {
    equipmentMap = std::move(worn);
    ParseSuitMap();
    return;
  }
  // One piece taken off and one put on are reported, the last of each.
  int32_t removed = 0;
  int32_t added = 0;
  for (const auto& [place, old] : *equipmentMap) {
    const int32_t* now = worn.Find(place);
    if (now && *now == old) continue;
    removed = old;
    if (now) added = *now;
  }
  const int32_t removedCount = removed ? suitMap.Get(SuitGroupOf(removed)) : 0;
  for (const auto& [place, equipped] : worn)
    if (!equipmentMap->contains(place)) added = equipped;

  equipmentMap = std::move(worn);
  ParseSuitMap();
  if (uid != ModuleRefer::PlayerModule().Uid()) return;
  if (removed) RaiseSuitEvent(removed, removedCount, false);
  if (added) RaiseSuitEvent(added, suitMap.Get(SuitGroupOf(added)), true);
}

void UserInfoDatabaseCell::RaiseSuitEvent(int32_t equipped, int32_t count, bool isAdd) const {
  SuitMarqueeEvent event(SuitMarqueeEvent::CHANGE_SUIT);
  event.suit_count = count;
  event.equip_config = ConfigRefer::EquipmentMainConfig().Find(equipped);
  event.isAdd = isAdd;
  EventManager::Instance().TriggerEvent(event);
}

void UserInfoDatabaseCell::UpdateEquipment() const {
  if (std::exchange(eqm_isdirty, false)) ParseEquipmentMap();
}

OrderedMap<std::string, int32_t> UserInfoDatabaseCell::EquipmentMap() const {
  UpdateEquipment();
  return equipmentMap.value_or(OrderedMap<std::string, int32_t>());
}

OrderedMap<int32_t, int32_t> UserInfoDatabaseCell::SuitMap() const {
  UpdateEquipment();
  return suitMap;
}

int32_t UserInfoDatabaseCell::GetEquipmentIDbyPos(int32_t pos) const { return EquipmentMap().Get(std::to_string(pos), -1); }

bool UserInfoDatabaseCell::IsDressed(int32_t configid) const {
  return std::ranges::any_of(EquipmentMap(), [configid](const auto& entry) { return entry.second == configid; });
}

int32_t UserInfoDatabaseCell::GetSuitCountByEquipID(int32_t i_equip) const { return suitMap.Get(SuitGroupOf(i_equip)); }

std::optional<UserInfoDatabaseCell::ActiveTalentInfo> UserInfoDatabaseCell::GetTalentInfo(int32_t talentId) const {
  ActiveTalentInfo info;
  const Json* talent = active_talent.Find(std::to_string(talentId));
  if (!talent || !DataUtils::TryParse(*talent, info)) return std::nullopt;
  return info;
}

std::shared_ptr<UserInfoDatabaseCell> UserInfoDatabase::GetUserInfoByChannel(int64_t channel) const {
  const auto found = _channel2UserInfoDict.find(channel);
  return found == _channel2UserInfoDict.end() ? nullptr : found->second;
}

void UserInfoDatabase::NotifyPropertiesChanged() {
  _channel2UserInfoDict.clear();
  for (UserInfoDatabaseCell* user : Rows()) {
    if (user->chat_channel <= 0) continue;
    if (!_channel2UserInfoDict.emplace(user->chat_channel, Shared(user)).second)
      NLogger::Warn("Duplicate User Channel, User Id {0} Channel Id {1}", user->uid, user->chat_channel);
  }
}
