// The reminders that the device shows while the game is away: one builder for each kind.
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/common.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/map_block.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/bookmark.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "data/db/vault.h"
#include "data/notification_constant.h"
#include "framework/core/server_time.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/setting_module.h"
#include "sdk/pl_push.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

namespace {

/// Schedules one reminder. Name, value, ... fill its text. Nothing happens without its row or with less than
/// a second.
template <class... A>
void Schedule(const char* kind, int64_t delay, int32_t slot, const A&... arguments) {
  const NotificationConfigCell* row = ConfigRefer::NotificationConfig().Find(kind);
  // A delay below 1 covers callers with nothing to wait for: a time already past gives zero or
  // less, and CreateResourceNotification passes 0 when no tile is filling. They needn't check the
  // time themselves.
  if (row == nullptr || delay < 1) {
    return;
  }
  // The kind and the slot travel with the reminder, for HandleNotificationFocus to read. The
  // narrowing to int leaves ample room: the longest delay of CreateAFKNotifications is 20 days, or
  // 1,728,000 seconds.
  PLPush::GetInstance().displayLocalNotification("", "", Utils::I18N(row->Localization, arguments...),
                                                 SettingModule::CreateMsgData(kind, slot), row->Sound,
                                                 static_cast<int>(delay));
}

// Goes from the building's row to its type and takes the name from there. An empty result stands
// for a missing row or type, and the callers then schedule nothing.
std::string BuildingName(int32_t i_building) {
  const auto* building = ConfigRefer::BuildingsConfig().Find(i_building);
  const auto* type = building ? building->Type2Cell() : nullptr;
  return type ? type->LocName() : std::string();
}

}  // namespace

void SettingModule::CancalNotificaions() {
  PLPush::GetInstance().cleanAllNotificaiton();
}

// Builds the whole set anew from the current data. The clearing has to come first, or it would
// take the new reminders with it. City, battle and reward reminders each depend on their setting,
// while those for a long absence are set regardless.
void SettingModule::SetLocalNotifications() {
  CancalNotificaions();
  if (IsNotificationOn(SettingConstant::NOTIFICATION_CITY)) {
    for (const auto& job : DBRefer::UserJobDatabase().All()) {
      CreateJobNotification(job);
    }
    CreateResourceNotification();
    CreateVaultNotifications();
    CreateStaminaFullNotification();
    CreateLimitMissionNotification();
    CreateAllianceCDNotification();
  }
  if (IsNotificationOn(SettingConstant::NOTIFICATION_BATTLE)) {
    CreateCityProtectNotification();
  }
  if (IsNotificationOn(SettingConstant::NOTIFICATION_REWARD)) {
    CreateTimerChestNotification();
  }
  CreateAFKNotifications();
}

// Picks the builder by the job's type. A type without a case gets no reminder, so a new kind of
// job needs a case here as well as a builder.
void SettingModule::CreateJobNotification(const std::shared_ptr<IJob>& job) {
  switch (job->JobType()) {
    case UserJobConstant::BUILDING_CONSTRUCTION:
      return CreateConstructionNotification(job);
    case UserJobConstant::BUILDING_TRANSFORM:
      return CreateTransformNotification(job);
    case UserJobConstant::TRAIN_TROOP:
      return CreateTrainTroopsNotification(job);
    case UserJobConstant::RESOURCE_COMBINE:
      return CreateResourceCombineNotification(job);
    case UserJobConstant::RESEARCH:
      return CreateResearchNotification(job);
    case UserJobConstant::FORGE_EQUIPMENT:
      return CreateForgeEquipmentNotification(job);
  }
}

// Without trace data the name stays empty and nothing is set. The slot is passed on so that the
// reminder can lead back to the building.
void SettingModule::CreateConstructionNotification(const std::shared_ptr<IJob>& job) {
  const auto data = ConstructionTraceData::GetData(job);
  if (const std::string name = data ? BuildingName(data->i_building) : std::string(); !name.empty()) {
    Schedule(NotificationConstant::NOTIFICATION_BUILD_FINISH, job->LeftTime(), data->i_slot, "1", name);
  }
}

// Works as for a construction, but names the building that results from the change, i_to_building.
void SettingModule::CreateTransformNotification(const std::shared_ptr<IJob>& job) {
  const auto data = TransformTraceData::GetData(job);
  if (const std::string name = data ? BuildingName(data->i_to_building) : std::string(); !name.empty()) {
    Schedule(NotificationConstant::NOTIFICATION_TRANSFORM_FINISH, job->LeftTime(), data->i_slot, "1", name);
  }
}

void SettingModule::CreateTrainTroopsNotification(const std::shared_ptr<IJob>& job) {
  const auto data = TrainTroopTraceData::GetData(job);
  if (const auto* unit = data ? ConfigRefer::UnitStatsConfig().Find(data->i_troop) : nullptr) {
    Schedule(NotificationConstant::NOTIFICATION_TRAIN_FINISH, job->LeftTime(), data->i_slot, "0",
             unit->LocName(), "1", data->troop_count);
  }
}

void SettingModule::CreateResourceCombineNotification(const std::shared_ptr<IJob>& job) {
  const auto data = ResourceCombineTraceData::GetData(job);
  if (const auto* resource = data ? ConfigRefer::ResourceMainConfig().Find(data->i_resource) : nullptr) {
    Schedule(NotificationConstant::NOTIFICATION_MANUFACTURE_FINISH, job->LeftTime(), data->i_slot, "0",
             resource->LocName(), "1", data->count);
  }
}

// Two lookups lead to the name: the research row, then its group. Each passes a null on, so a gap
// at either step ends without a reminder.
void SettingModule::CreateResearchNotification(const std::shared_ptr<IJob>& job) {
  const auto data = ResearchTraceData::GetData(job);
  const auto* research = data ? ConfigRefer::ResearchMainConfig().Find(data->i_research) : nullptr;
  if (const auto* group = research ? research->Group2Cell() : nullptr) {
    Schedule(NotificationConstant::NOTIFICATION_RESEARCH_FINISH, job->LeftTime(), 0, "1", group->LocName());
  }
}

// Slot 0 is enough here, since the way back finds the forge by the reminder's kind and doesn't go
// by the slot.
void SettingModule::CreateForgeEquipmentNotification(const std::shared_ptr<IJob>& job) {
  const auto data = ForgeEquipmentTraceData::GetData(job);
  const auto* equipment = data ? ConfigRefer::EquipmentMainConfig().Find(data->i_equipment) : nullptr;
  if (const auto* item = equipment ? EquipmentDataExtensions::GetEquipmentItem(*equipment) : nullptr) {
    Schedule(NotificationConstant::NOTIFICATION_FORGE_FINISH, job->LeftTime(), 0, "0", item->LocName());
  }
}

// Sets a single reminder for all basic resource tiles, at the time when the first of them is full.
// MaxStorage counts here as seconds: a tile last collected at 1000 with a storage of 600 is full
// at 1600, so at 1200 it has 400 left. Another with 250 left replaces it, together with its slot.
void SettingModule::CreateResourceNotification() {
  int64_t soonest = 0;
  int32_t slot = 0;
  for (const auto& tile :
       DBRefer::CityTileDatabase().All([](const auto& row) { return row.IsBasicResource(); })) {
    const auto* building = ConfigRefer::BuildingsConfig().Find(tile->i_building);
    const int64_t left = building ? tile->LastCollectTime() + building->MaxStorage - ServerTime::Now() : 0;
    // Zero in soonest means that no tile has been chosen yet. Tiles that are already full, or
    // whose building has no row, are passed over.
    if (left > 0 && (soonest == 0 || left < soonest)) {
      soonest = left;
      slot = tile->i_slot;
    }
  }
  Schedule(NotificationConstant::NOTIFICATION_RESOURCE_BUILDING_FULL, soonest, slot);
}

void SettingModule::CreateVaultNotifications() {
  const auto vault = DBRefer::UserVaultDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  if (vault && vault->IsVaultId()) {
    Schedule(NotificationConstant::NOTIFICATION_TREASURY_CAN_GET, vault->GetNextWithDrawDelta(), 0);
  }
}

void SettingModule::CreateStaminaFullNotification() {
  Schedule(NotificationConstant::NOTIFICATION_LORD_STAMINA_FULL_FOR_NORMAL,
           ModuleRefer::StaminaModule().FullInSeconds(), 0);
}

// The delay is what remains until next_start_time; a start that has passed gives zero or less, and
// Schedule drops it.
void SettingModule::CreateLimitMissionNotification() {
  const auto quest = DBRefer::TimerQuestDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  if (quest && ModuleRefer::TimerQuestModule().IsTimerQuestUnlock()) {
    Schedule(NotificationConstant::NOTIFICATION_LIMIT_MISSION_CAN_GET,
             quest->next_start_time - ServerTime::Now(), 0);
  }
}

/// Only a wait that keeps the player from donating has an end worth telling.
void SettingModule::CreateAllianceCDNotification() {
  const AllianceTechModule& tech = ModuleRefer::AllianceTechModule();
  if (tech.NeedClearCD()) {
    Schedule(NotificationConstant::NOTIFICATION_ALLIANCE_DONATE_CD_FINISH, tech.LeftTime(), 0);
  }
}

// The shield's end is read from its job. Without a city, or a job of that id, there is no
// reminder.
void SettingModule::CreateCityProtectNotification() {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (const auto shield = city ? ModuleRefer::JobModule().GetUserJob(city->peace_shield_job_id) : nullptr) {
    Schedule(NotificationConstant::NOTIFICATION_PROTECTION_TIME_UP, shield->LeftTime(), 0);
  }
}

void SettingModule::CreateTimerChestNotification() {
  const auto chest = DBRefer::IntelligenceDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  const auto* refresh =
      chest ? ConfigRefer::IntelligenceRefreshConfig().Find(static_cast<int32_t>(chest->i_intelligence))
            : nullptr;
  // Has to stand before the read of begin() below, since an empty reward has no first entry. Of
  // several rewards, the text names just the first.
  if (refresh == nullptr || refresh->RewardId.empty()) {
    return;
  }
  const auto& [itemId, count] = *refresh->RewardId.begin();
  if (const auto* item = ConfigRefer::ItemlistConfig().Find(itemId)) {
    Schedule(NotificationConstant::NOTIFICATION_INTELLIGENCE_REFRESH, chest->active_time - ServerTime::Now(),
             0, "0", item->LocName(), "1", count);
  }
}

// Seven reminders of one kind, counted from this call: the one for day 3 comes after 3 * 86,400 =
// 259,200 seconds. As SetLocalNotifications clears before it builds, each of its calls starts the
// series over.
void SettingModule::CreateAFKNotifications() {
  for (const int days : {1, 2, 3, 5, 10, 15, 20}) {
    Schedule(NotificationConstant::NOTIFICATION_CALLBACK, days * Utils::ONE_DAY_IN_SECONDS, 0);
  }
}

// HandleNotificationFocus reads no_id and slot_id by these names, so a change of either must be
// made in both places.
std::string SettingModule::CreateMsgData(const std::string& s_notification, int i_slot) {
  return Json::Object({{"dave", Json::Object({{"no_id", s_notification}, {"slot_id", i_slot}})}}).Write();
}
