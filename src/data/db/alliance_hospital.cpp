// The wounded in an alliance's hospital, by member.
#include "data/db/alliance_hospital.h"

#include "data/config/troops.h"
#include "data/db/alliance_roster.h"
#include "data/db/row_time.h"

namespace {

// Tells who has wounded troops in an alliance's hospital, in what order to show them, and how far
// their healing is. GetAllianceHospitalTroopsData walks the wounded by member and has
// GetMemberTroopData join each member's sorted units with an optional healing job. Both sort
// functions reduce their rows to keys and leave the three-way result to CompareKeys, where a
// negative number puts the first argument in front. The time queries of a member's data all depend
// on IsHealing, so outside the job's time span they give zero.
template <class Key>
int32_t CompareKeys(const Key& x, const Key& y) {
  return x < y ? -1 : y < x ? 1 : 0;
}

}  // namespace

int64_t AllianceHospitalTroopData::TotalWounded() const {
  int64_t sum = 0;
  for (const AllianceHospitalTroopSub& troops : troopDetails) sum += troops.total;
  return sum;
}

bool AllianceHospitalTroopData::IsHealing() const {
  const int64_t now = ServerTime::Now();
  // Both ends belong to the job, so it still counts as healing in the second of timeEnd.
  return jobInfo && jobInfo->timeStart <= now && now <= jobInfo->timeEnd;
}

int64_t AllianceHospitalTroopData::LeftSeconds() const {
  return IsHealing() ? RowTime::Until(jobInfo->timeEnd) : 0;
}

float AllianceHospitalTroopData::HealingProgress() const {
  if (!IsHealing()) return 0;
  // The end is kept at least one second after the start, so the span is never zero: a job from 100
  // to 100 is measured from 100 to 101.
  return RowTime::Progress(jobInfo->timeStart, std::max(jobInfo->timeEnd, jobInfo->timeStart + 1));
}

int32_t AllianceHospitalDatabaseCell::SortUnitFunc(const AllianceHospitalTroopSub& x,
                                                   const AllianceHospitalTroopSub& y) {
  const auto priority = [](const AllianceHospitalTroopSub& troops) {
    const UnitStatsConfigCell* unit = ConfigRefer::UnitStatsConfig().Find(troops.troopId);
    // Units that the config doesn't know sort as priority 0.
    return unit ? unit->Priority : 0;
  };
  return CompareKeys(priority(x), priority(y));
}

int32_t AllianceHospitalDatabaseCell::MemberSortFunc(const AllianceHospitalTroopData& x,
                                                     const AllianceHospitalTroopData& y) const {
  const auto weight = [this](const AllianceHospitalTroopData& data) {
    const auto member = DBRefer::AllianceRosterDatabase().FindCell(alliance_id, data.uid);
    return std::pair(member ? member->title : 0, data.TotalWounded());
  };
  // The arguments are swapped to sort downwards: title decides first and the number of wounded
  // only breaks ties, so title 4 with 10 wounded comes before title 3 with 900.
  return CompareKeys(weight(y), weight(x));
}

std::optional<std::vector<AllianceHospitalTroopSub>> AllianceHospitalDatabaseCell::GetAllianceMemberTroopSubs(
    int64_t uid) const {
  const auto wounded = HospitalTroops();
  const auto* own = wounded ? wounded->Find(uid) : nullptr;
  // No value means that the member has no entry, which differs from an entry without units.
  if (!own) return std::nullopt;
  std::vector<AllianceHospitalTroopSub> troops;
  for (const auto& [unit, count] : *own) troops.emplace_back(count).troopId = unit;
  std::ranges::stable_sort(troops, [](const auto& x, const auto& y) { return SortUnitFunc(x, y) < 0; });
  return troops;
}

std::optional<AllianceHospitalJobInfo> AllianceHospitalDatabaseCell::GetAllianceMemberJobInfo(
    int64_t uid) const {
  const auto jobs = HospitalJobInfos();
  const AllianceHospitalJobInfo* job = jobs ? jobs->Find(uid) : nullptr;
  return job ? std::optional(*job) : std::nullopt;
}

AllianceHospitalTroopData AllianceHospitalDatabaseCell::GetMemberTroopData(int64_t uid) const {
  return {uid, GetAllianceMemberTroopSubs(uid).value_or(std::vector<AllianceHospitalTroopSub>()),
          GetAllianceMemberJobInfo(uid)};
}

std::optional<std::vector<AllianceHospitalTroopData>>
AllianceHospitalDatabaseCell::GetAllianceHospitalTroopsData() const {
  const auto wounded = HospitalTroops();
  if (!wounded) return std::nullopt;
  std::vector<AllianceHospitalTroopData> members;
  // Members whose entry adds up to zero wounded are left out, so the result can be an empty list
  // although the hospital has entries.
  for (const auto& [uid, troops] : *wounded)
    if (auto data = GetMemberTroopData(uid); data.TotalWounded() > 0) members.push_back(std::move(data));
  std::ranges::stable_sort(members,
                           [this](const auto& x, const auto& y) { return MemberSortFunc(x, y) < 0; });
  return members;
}

MarchesByUid AllianceHospitalDatabaseCell::GetAllMarches() const {
  const auto garrison = Troops();
  return garrison ? *garrison : MarchesByUid();
}
