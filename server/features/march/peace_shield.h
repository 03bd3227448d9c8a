// What marches meet at a city: a peace shield keeps attackers away and ends when its owner attacks, and smoke
// hides the city from scouts.
#pragma once

#include "server/db/city.h"
#include "server/features/hud/jobs.h"
#include "server/rules/tables.h"

namespace server {

inline bool HasPeaceShield(Call& call, int64_t uid) {
  const auto* city = call.Find<db::City>(uid);
  return city != nullptr && city->peace_shield_job_id != 0;
}

/// Whether a smoke screen keeps scouts away.
inline bool IsUnderSmoke(Call& call, int64_t uid) {
  const auto* city = call.Find<db::City>(uid);
  return city != nullptr && city->anti_scout_job_id != 0;
}

inline void BreakPeaceShield(Call& call) {
  if (!HasPeaceShield(call, call.uid)) {
    return;
  }
  if (const auto* job = call.Find<db::UserJob>(call.uid, call.Get<db::City>(call.uid).peace_shield_job_id)) {
    CancelJob(call, *job);
  }
  call.Own<db::City>().peace_shield_job_id = 0;
  call.Own<db::City>().peace_shield_cd_time = call.Now() + WholeConstant("break_shield_add_cd");
}

}  // namespace server
