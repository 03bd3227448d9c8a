// The dugout hides troops for a time. They leave the city, and stay the player's.
#include "server/db/beast.h"
#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/military/troops.h"
#include "server/op/city.h"
#include "server/rules/operation.h"
#include "server/table/building_type.h"
#include "server/table/dugout_time.h"

namespace server {
namespace {

/// As many as march at most, with the beast that leads the most.
int64_t Room(Call& call) {
  int64_t room = MarchCapacity(call);
  for (const db::Beast* beast : call.All<db::Beast>(call.uid)) {
    if (beast->is_unlock == 1) {
      room = std::max(room, MarchCapacity(call, beast->i_beast));
    }
  }
  return room;
}

void ComeOut(Call& call, const db::UserJob& job) {
  if (KindOf(job) == JobKind::Hiding) {
    BringHomeTroops(call, std::exchange(call.Own<db::CityExt>().hided_troops, {}));
  }
}

const OnJobGone comeOut(&ComeOut);

}  // namespace

OPERATION(City, HideTroop) {
  RequireFeature(call, "dugout");
  const db::CityTile& dugout = IdleBuildingIn(call, in.i_slot, IdOf<table::BuildingType>("dugout"));
  const auto& time = Row<table::DugoutTime>(in.i_duration);
  SendOutTroops(call, in.troops);
  RequireCount(Sum(in.troops), Room(call));
  call.Own<db::CityExt>().hided_troops = in.troops;
  StartTask(call, dugout, JobKind::Hiding, time.HideTime, Json::Object());
}

OPERATION(City, RecallTroop) {
  const db::UserJob& hiding = TaskIn(call, in.i_slot, JobKind::Hiding);
  int64_t& lastRecall = call.Own<db::CityExt>().last_recall_time;
  Require(call.Now() >= lastRecall + WholeConstant("dugout_recall_cooldown"), refusal::NotReady);
  CancelJob(call, hiding);
  lastRecall = call.Now();
}

}  // namespace server
