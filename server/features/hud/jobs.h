// Jobs: a player's timed work. The feature that starts one registers what happens at its end.
#pragma once

#include "server/db/user_job.h"
#include "server/rules/call.h"
#include "server/rules/refusal.h"

namespace server {

/// As the client knows them.
enum class JobKind {
  PeaceShield = 1,
  Construction = 2,
  Transform = 3,
  MaterialBoost = 4,
  EnergyBoost = 5,
  AmmoBoost = 6,
  GoldBoost = 7,
  Training = 8,
  RecoverCityState = 9,
  Composition = 10,
  HeroSkillBoost = 11,
  HiredBuilder = 12,
  Research = 13,
  Forging = 14,
  Healing = 15,
  Repair = 16,
  CityBuff = 17,
  RallyAttack = 18,
  BeastHealing = 19,
  FireClearAway = 20,
  FirstBeast = 21,
  Vip = 22,
  DungeonSweep = 23,  // the client finds it by its id
  Hiding = 24,  // the client knows it only as the dugout's task
  AllianceAid = 25,  // the client finds it by its id, too
};

namespace refusal {
inline constexpr Refusal WorkIsOver("This work is over already.");
}  // namespace refusal

inline JobKind KindOf(const db::UserJob& job) {
  return static_cast<JobKind>(job.event_type);
}

/// Gives the job's id. `trace` is what the client and the job's end need to know of it.
int64_t StartJob(Call& call, JobKind kind, int64_t seconds, Json trace = Json::Object());

/// Refuses an id that is none of this player's jobs.
const db::UserJob& JobOf(Call& call, int64_t jobId);
/// The player's first job of a kind; null without one.
const db::UserJob* FindJob(Call& call, JobKind kind);

/// Takes time off a job, and finishes it if none is left.
void ShortenJob(Call& call, const db::UserJob& job, int64_t seconds);
/// The same, as the player's own deed.
void SpeedUpJob(Call& call, const db::UserJob& job, int64_t seconds);
void FinishJob(Call& call, const db::UserJob& job);
/// Takes a job away without what it would have brought.
void CancelJob(Call& call, const db::UserJob& job);

/// When a job of this kind is finished, by time or otherwise. Its row is gone by then.
struct OnJobEnd {
  OnJobEnd(JobKind kind, void (*hook)(Call&, const db::UserJob&));
};

/// When any job is finished or cancelled, ahead of OnJobEnd: for rows that hold its id.
struct OnJobGone {
  explicit OnJobGone(void (*hook)(Call&, const db::UserJob&));
};

}  // namespace server
