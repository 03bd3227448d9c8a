// Points come from items and from each day's first login, time from items. The time is a job.
#include "server/features/player/vip.h"

#include <algorithm>

#include "server/db/user_info.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/jobs.h"
#include "server/features/inventory/items.h"
#include "server/features/military/formations.h"
#include "server/features/player/lord.h"
#include "server/rules/operation.h"
#include "server/table/vip.h"

namespace server {
namespace {

// The last row whose points are reached wins, so the table must list its rows by rising
// TotalVipPoint. Null means that no VIP job is noted or that the points don't reach a row.
const table::Vip* ActiveVipRow(Call& call) {
  const auto& lord = call.Get<db::UserInfoExt>(call.uid);
  const table::Vip* reached = nullptr;
  for (const auto& row : Rows<table::Vip>()) {
    if (lord.vip_job_id != 0 && row.TotalVipPoint <= lord.vip_points) {
      reached = &row;
    }
  }
  return reached;
}

void UpdateVipBenefits(Call& call) {
  const table::Vip* row = ActiveVipRow(call);
  // Without an active row an empty list is set under the same key, in place of the benefits of a
  // level that has ended.
  SetBenefits(call, "vip", row ? row->Benefits : std::vector<Benefit>());
  UpdateFormations(call);
}

// Points add up even while VIP isn't running; they bring benefits only once AddVipTime has noted a
// job.
void GainVipPoints(Call& call, int64_t points) {
  call.Own<db::UserInfoExt>().vip_points += points;
  UpdateVipBenefits(call);
}

/// To the highest level.
int64_t PointsLeft(Call& call, const table::Itemlist&) {
  const auto& highest = *std::ranges::max_element(Rows<table::Vip>(), {}, &table::Vip::TotalVipPoint);
  return highest.TotalVipPoint - call.Get<db::UserInfoExt>(call.uid).vip_points;
}

void RewardLogin(Call& call, const Deed& login) {
  // The first day in a row has subject 1 and earns the base alone. With a base of 200 and an
  // increment of 50, the third day earns 300, unless the maximum is lower.
  const int64_t points = WholeConstant("vip_base_point_reward") +
                         (login.subject - 1) * WholeConstant("vip_incremental_point_reward");
  GainVipPoints(call, std::min(points, WholeConstant("vip_point_reward_max")));
}

void AddVipTime(Call& call, const ItemUse& use) {
  if (const db::UserJob* running = FindJob(call, JobKind::Vip)) {
    // A running job keeps its id and just ends later, so vip_job_id needs a change only when a job
    // is started.
    call.Edit(*running).time_end += use.Value();
  } else {
    call.Own<db::UserInfoExt>().vip_job_id = StartJob(call, JobKind::Vip, use.Value());
  }
  UpdateVipBenefits(call);
}

void EndVip(Call& call, const db::UserJob&) {
  // The id must be cleared before the update, because ActiveVipRow tells by it whether VIP runs.
  // The points stay for the next time.
  call.Own<db::UserInfoExt>().vip_job_id = 0;
  UpdateVipBenefits(call);
}

const OnItemUse addVipPoints(
    "vip_points", [](Call& call, const ItemUse& use) { GainVipPoints(call, use.Value()); }, &PointsLeft);
const OnItemUse addVipTime("vip_time", &AddVipTime);
const OnJobEnd endVip(JobKind::Vip, &EndVip);
const OnDeed rewardLogin(deed::LoggedIn, &RewardLogin);
const OnNewPlayer firstVipPoints([](Call& call, Account account) {
  call.Own<db::UserInfoExt>().vip_points = ByAccount(account, 0, 0, 800);
});

}  // namespace

int64_t ActiveVipLevel(Call& call) {
  const table::Vip* row = ActiveVipRow(call);
  return row ? row->Level : 0;
}

}  // namespace server
