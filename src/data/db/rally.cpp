// Members and phases of rallies.
#include "data/db/rally.h"

#include "base/parse_number.h"
#include "data/db/json_columns.h"
#include "data/db/march.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "util/localization/i18n.h"

namespace {

using March = std::shared_ptr<MarchDatabaseCell>;

/// The attack; before it the last member for whom the others wait.
March MarchUnderWay(const RallyDatabaseCell& rally) {
  using enum RallyDatabaseCell::EnumState;
  // Only the state marching uses the rally's own march; states other than this and wait_attack end
  // with null.
  March last = rally.state == marching ? rally.RallyAttackMarch() : nullptr;
  if (rally.state == wait_attack) {
    for (const auto& [user, march] : rally.Marches()) {
      const bool isComing = march && march->state == MarchDatabaseCell::EnumState::marching;
      // Keeps the latest arrival among members still on the road: ends at 100, 140 and 120 select
      // 140. Members who have arrived are ignored.
      if (isComing && (!last || last->end_time < march->end_time)) last = march;
    }
  }
  return last;
}

}  // namespace

// Maps users to march ids. Keys that are no number count as user 0 and are skipped, and so are
// slots with march 0. If two keys read as the same user, the first with a march stays.
OrderedMap<int64_t, int64_t> RallyDatabaseCell::GetJoiners() const {
  OrderedMap<int64_t, int64_t> joiners;
  for (const Json::Member& member : slots_info.Members()) {
    const int64_t user = ToLong(member.Key()).value_or(0);
    if (user == 0 || joiners.contains(user)) continue;
    if (const auto march = DataUtils::ToObject<int64_t>(member.value)) joiners[user] = march;
  }
  return joiners;
}

// Unlike GetJoiners, this keeps users whose march isn't found, with a null pointer, so test each
// march before use.
OrderedMap<int64_t, std::shared_ptr<MarchDatabaseCell>> RallyDatabaseCell::Marches() const {
  OrderedMap<int64_t, std::shared_ptr<MarchDatabaseCell>> marches;
  for (const auto& [user, march] : JsonColumn::Numbered<int64_t, int64_t>(slots_info))
    marches[user] = DBRefer::MarchDatabase().GetMarch(march);
  return marches;
}

std::shared_ptr<MarchDatabaseCell> RallyDatabaseCell::RallyAttackMarch() const {
  return DBRefer::MarchDatabase().FindCell(kid, uid, march_id);
}

std::shared_ptr<UserInfoDatabaseCell> RallyDatabaseCell::UserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(uid);
}

// While the rally gathers, its own deadline counts; afterwards the end of the march that
// MarchUnderWay picks. Without such a march the answer is 0, which makes CanShow hide the rally.
int64_t RallyDatabaseCell::Remaining() const {
  if (state == EnumState::rallying) return RowTime::Until(time_end);
  const March march = MarchUnderWay(*this);
  return march ? RowTime::Until(march->end_time) : 0;
}

// Chooses its source exactly as Remaining does, so that the bar and the countdown describe the
// same phase. Change the two together.
float RallyDatabaseCell::Progress() const {
  if (state == EnumState::rallying) return RowTime::Progress(time_start, time_end);
  const March march = MarchUnderWay(*this);
  return march ? march->Progress() : 0;
}

// A rally that isn't done is hidden too when nothing is running, for example in wait_attack once
// no member is marching any more.
bool RallyDatabaseCell::CanShow() const {
  return state != EnumState::done && Remaining() > 0;
}

std::string RallyDatabaseCell::GetStateDescription() const {
  switch (state) {
    case EnumState::rallying:
      return Utils::I18N("id_rallying");
    case EnumState::wait_attack:
      return Utils::I18N("id_waitting_attack");
    case EnumState::marching:
      return Utils::I18N("id_marching");
    // Covers done and any state number without a case above.
    default:
      return Utils::I18N("id_rally_done");
  }
}

std::shared_ptr<RallyDatabaseCell> RallyDatabase::FindCell(int64_t rallyId) const {
  return First([rallyId](const RallyDatabaseCell& rally) { return rally.rally_id == rallyId; });
}

// The kingdom belongs to the position, since the same x and y can occur in another one.
std::shared_ptr<RallyDatabaseCell> RallyDatabase::FindCell(int64_t kid, int32_t x, int32_t y) const {
  return First([=](const RallyDatabaseCell& rally) {
    return rally.kid == kid && rally.map_x == x && rally.map_y == y;
  });
}

// Null means either that the rally is unknown or that its attack march is.
std::shared_ptr<MarchDatabaseCell> RallyDatabase::GetRallyAttackMarch(int64_t rallyId) const {
  const auto rally = FindCell(rallyId);
  return rally ? rally->RallyAttackMarch() : nullptr;
}
