// Speed-ups: a member's deeds of the day give points, and each full charge of them brings items to all.
#include "server/db/alliance_speedup.h"
#include "server/db/alliance_speedup_notice.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_speedup.h"
#include "server/table/alliance_speedup_deed.h"
#include "server/table/alliance_speedup_task.h"
#include "server/table/itemlist.h"

namespace server {
namespace {

struct SpeedUpKind {
  std::string name;  // as the item and the benefits spell it
  int64_t AllianceSpeedUP::*receivedToday;
};
const SpeedUpKind SpeedUpKinds[] = {{"building", &AllianceSpeedUP::receive_building},
                                    {"research", &AllianceSpeedUP::receive_research}};

AllianceSpeedUP& DayRecord(Call& call) {
  return call.Own<db::UserInfoExt>().alliance_speedup;
}

int64_t UnpaidCharges(Call& call) {
  const AllianceSpeedUP& record = call.Get<db::UserInfoExt>(call.uid).alliance_speedup;
  return record.score / WholeConstant("alliance_speedup_charge") - record.settlement_num;
}

int64_t PointsFor(const table::AllianceSpeedupTask& task, int64_t progress) {
  return progress / task.Value * task.Score;
}

/// As many as fit into the player's store and his limit for the day.
void ReceiveSpeedUps(Call& call, const SpeedUpKind& kind, int64_t count) {
  const int64_t item = IdOf<table::Itemlist>("item_alliance_" + kind.name + "_speedup");
  const std::string limit = "calc_alliance_" + kind.name + "_speedup_";
  int64_t& today = DayRecord(call).*kind.receivedToday;
  count = std::min({count, BoostedDown(call, limit + "save") - Owned(call, item),
                    BoostedDown(call, limit + "receive") - today});
  if (count > 0) {
    today += count;
    Grant(call, item, count);
  }
}

void PayCharges(Call& call, int64_t charges) {
  DayRecord(call).settlement_num += charges;
  for (const int64_t uid : MembersOf(call, AllianceOf(call))) {
    Call member = call.As(uid);
    for (const SpeedUpKind& kind : SpeedUpKinds) {
      const std::string share =
          "calc_alliance_" + kind.name + (uid == call.uid ? "_get" : "_send") + "_speedup";
      ReceiveSpeedUps(member, kind, charges * BoostedDown(call, share));
    }
  }
}

/// The notice doesn't ride in the answer: the client would drop its reply while its own command is running.
void NoticeFullCharge(Call& call) {
  if (UnpaidCharges(call) > 0 && !call.Find<db::AllianceSpeedupNotice>(call.uid)) {
    call.Own<db::AllianceSpeedupNotice>().time = call.Now() + 2;
  }
}

void TellOfFullCharge(Call& call, db::AllianceSpeedupNotice& notice) {
  if (UnpaidCharges(call) <= 0 || AllianceOf(call) == 0 || IsNeighbour(call, call.uid) ||
      !IsOnline(call, call.uid)) {
    call.Remove(notice);
    return;
  }
  call.Push("alliance_speedup", Json::Object());
  notice.time = call.Now() + WholeConstant("alliance_speedup_notification_cool_down");
}

void AdvanceTask(Call& call, const table::AllianceSpeedupTask& task, int64_t count) {
  const int64_t most = task.MaxScore > 0 ? task.MaxScore / task.Score * task.Value : MaxCount;
  int64_t& progress = call.Own<db::AllianceSpeedup>(task.InternalId).progress;
  const int64_t before = std::exchange(progress, std::min(progress + count, most));
  DayRecord(call).score += PointsFor(task, progress) - PointsFor(task, before);
  NoticeFullCharge(call);
}

void CountSpeedUpDeed(Call& call, const Deed& done) {
  for (const auto& rule : Rows<table::AllianceSpeedupDeed>()) {
    const auto& task = Row<table::AllianceSpeedupTask>(rule.Task);
    if (rule.Deed == done.kind.name && AllianceOf(call) != 0 && StrongholdLevel(call) >= task.UnlockLevel) {
      AdvanceTask(call, task, done.count);
    }
  }
}

/// Everybody has got what the others owe him before the first of them begins his new day: it counts for the
/// limit of the old one.
void BeginSpeedUpDay(Call& call) {
  for (const int64_t uid : MembersOf(call, AllianceOf(call))) {
    Call member = call.As(uid);
    if (const int64_t charges = UnpaidCharges(member); charges > 0) {
      PayCharges(member, charges);
    }
  }
  for (const db::AllianceSpeedup* progress : call.All<db::AllianceSpeedup>(call.uid)) {
    call.Remove(*progress);
  }
  DayRecord(call) = {};
}

const OnDeed countSpeedUpDeed(&CountSpeedUpDeed);
const OnDue<db::AllianceSpeedupNotice> tellOfFullCharge(&db::AllianceSpeedupNotice::time, &TellOfFullCharge);
const OnLogin noticeFullCharge(&NoticeFullCharge);
const OnDayChange beginSpeedUpDay(&BeginSpeedUpDay);

const Habit fillCharge("fill_speedup_charge", 15 * Minute, [](Call& neighbour) {
  DayRecord(neighbour).score += WholeConstant("alliance_speedup_charge");
  neighbour.Run(op::AllianceSpeedupReceive{});
});

}  // namespace

OPERATION(AllianceSpeedup, GetList) {
  for (const db::AllianceSpeedup* progress : call.All<db::AllianceSpeedup>(call.uid)) {
    call.Show(*progress);
  }
}

// The client sends this by itself, so having nothing to receive is no refusal.
OPERATION(AllianceSpeedup, Receive) {
  if (const int64_t charges = UnpaidCharges(call); charges > 0 && AllianceOf(call) != 0) {
    PayCharges(call, charges);
  }
}

}  // namespace server
