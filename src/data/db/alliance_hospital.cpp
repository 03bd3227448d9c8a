#include "data/db/alliance_hospital.h"

#include "data/config/alliance_building.h"
#include "data/config/troops.h"
#include "data/db/alliance_roster.h"
#include "data/db/march.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_hospital/alliance_hospital_module.h"

void AllianceHospitalTroopSub::ReadJson(const Json& token) {
  total = token["total"].AsLong();
  healing = token["healing"].AsLong();
}

void AllianceHospitalJobInfo::ReadJson(const Json& token) {
  jobId = token["jobId"].AsLong();
  timeStart = token["timeStart"].AsLong();
  timeEnd = token["timeEnd"].AsLong();
}

int64_t AllianceHospitalTroopData::TotalWounded() const {
  int64_t sum = 0;
  for (const AllianceHospitalTroopSub& troops : troopDetails) sum += troops.total;
  return sum;
}

bool AllianceHospitalTroopData::IsHealing() const {
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  return jobInfo && jobInfo->timeStart <= now && now <= jobInfo->timeEnd;
}

int64_t AllianceHospitalTroopData::LeftSeconds() const {
  return IsHealing() ? jobInfo->timeEnd - ServerTime::Instance().ServerTimestampInSeconds() : 0;
}

float AllianceHospitalTroopData::HealingProgress() const {
  if (!IsHealing()) return 0;
  const int64_t whole = std::max<int64_t>(1, jobInfo->timeEnd - jobInfo->timeStart);
  const int64_t past = ServerTime::Instance().ServerTimestampInSeconds() - jobInfo->timeStart;
  return std::clamp(static_cast<float>(past) / static_cast<float>(whole), 0.0f, 1.0f);
}

bool AllianceHospitalDatabaseCell::HasTroop(int64_t uid) const {
  const auto garrison = Troops();
  return garrison && garrison->contains(uid);
}

int64_t AllianceHospitalDatabaseCell::GetMarchId(int64_t uid) const {
  const auto garrison = Troops();
  return garrison ? garrison->Get(uid) : 0;
}

std::optional<std::vector<AllianceHospitalTroopSub>> AllianceHospitalDatabaseCell::GetAllianceMemberTroopSubs(
    int64_t uid) const {
  const auto wounded = HospitalTroops();
  const auto* own = wounded ? wounded->Find(uid) : nullptr;
  if (!own) return std::nullopt;
  std::vector<AllianceHospitalTroopSub> troops;
  for (const auto& [unit, count] : *own) troops.emplace_back(count).troopId = unit;
  std::ranges::stable_sort(troops, {}, [](const AllianceHospitalTroopSub& entry) {
    const UnitStatsConfigCell* unit = ConfigRefer::UnitStatsConfig().Find(entry.troopId);
    return unit ? unit->Priority : 0;
  });
  return troops;
}

std::optional<AllianceHospitalJobInfo> AllianceHospitalDatabaseCell::GetAllianceMemberJobInfo(int64_t uid) const {
  const auto jobs = HospitalJobInfos();
  const AllianceHospitalJobInfo* job = jobs ? jobs->Find(uid) : nullptr;
  return job ? std::optional(*job) : std::nullopt;
}

AllianceHospitalTroopData AllianceHospitalDatabaseCell::GetMemberTroopData(int64_t uid) const {
  return {uid, GetAllianceMemberTroopSubs(uid).value_or(std::vector<AllianceHospitalTroopSub>()),
          GetAllianceMemberJobInfo(uid)};
}

std::optional<std::vector<AllianceHospitalTroopData>> AllianceHospitalDatabaseCell::GetAllianceHospitalTroopsData()
    const {
  const auto wounded = HospitalTroops();
  if (!wounded) return std::nullopt;
  struct Entry {
    int32_t title;
    int64_t wounded;
    AllianceHospitalTroopData data;
  };
  std::vector<Entry> entries;
  for (const auto& [uid, troops] : *wounded) {
    AllianceHospitalTroopData data = GetMemberTroopData(uid);
    const int64_t total = data.TotalWounded();
    if (total <= 0) continue;
    const auto member = DBRefer::AllianceRosterDatabase().FindCell(alliance_id, uid);
    entries.push_back({member ? member->title : 0, total, std::move(data)});
  }
  std::ranges::stable_sort(entries, [](const Entry& a, const Entry& b) {
    return a.title != b.title ? a.title > b.title : a.wounded > b.wounded;
  });
  std::vector<AllianceHospitalTroopData> members;
  for (Entry& entry : entries) members.push_back(std::move(entry.data));
  return members;
}

AllianceBuildingsConfigCell* AllianceHospitalDatabaseCell::AllianceBuilding() const {
  return ConfigRefer::AllianceBuildingsConfig().Find(static_cast<int32_t>(i_alliance_building));
}

Coordinate AllianceHospitalDatabaseCell::GetLocation() const {
  return Coordinate(static_cast<int32_t>(kid), static_cast<int32_t>(map_x), static_cast<int32_t>(map_y));
}

MarchesByUid AllianceHospitalDatabaseCell::GetAllMarches() const {
  const auto garrison = Troops();
  return garrison ? *garrison : MarchesByUid();
}

void AllianceHospitalDatabaseCell::Demolish(int32_t mapX, int32_t mapY) {
  ModuleRefer::AllianceHospitalModule().Demolish(mapX, mapY);
}

void AllianceHospitalDatabaseCell::SendTroops(const Coordinate& location, const KingdomMapDatabaseCell& mapCell) {
  SendTroopsToAllianceBuilding(location, mapCell, static_cast<int32_t>(MarchDatabaseCell::EnumType::build));
}
