// The council: one seat for each kind of work, and the skills of those who sit there.
#include <algorithm>
#include <cmath>
#include <limits>

#include "server/db/hero_parliament.h"
#include "server/db/march.h"
#include "server/db/super_mine.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/production.h"
#include "server/features/economy/reservists.h"
#include "server/features/hero/heroes.h"
#include "server/features/hud/jobs.h"
#include "server/features/march/marches.h"
#include "server/op/hero.h"
#include "server/record/skill_work.h"
#include "server/rules/operation.h"
#include "server/table/block_resource_tile.h"
#include "server/table/hero_parliament_skill.h"
#include "server/table/hero_parliament_skill_type.h"
#include "server/table/hero_parliament_type.h"
#include "server/table/resource_main.h"
#include "server/table/super_mine_refresh.h"

namespace server {
namespace {

// Keeps who sits in the council and turns the skills of the seated heroes into shortened jobs or
// goods. In the player's db::HeroParliament row, titles_info maps a type of seat to a hero's id,
// and skill_cd maps it to the time from which its skill can be used again. Each change of a seat
// is followed by CountHeroes, because benefits depend on who sits. UseSkill checks the seat and
// its cooldown, goes either through WorkOf and ShortenWork or through GainsOf and Grant, and sets
// the new cooldown last.
db::HeroParliament& Council(Call& call) {
  return call.Own<db::HeroParliament>();
}

struct Digging {
  int64_t resource = 0;                                  // none for a march that doesn't dig
  int64_t supply = std::numeric_limits<int64_t>::max();  // when it set to work; a super mine ends by time
};

// The march's state tells the two kinds of mine apart. A super mine gives only its resource and
// keeps the default supply, so the supply never limits it in Gathered. Whatever else the march is
// doing gives resource 0.
Digging DiggingOf(Call& call, const db::March& march) {
  const db::KingdomMap* mine = ThingAt(call, EndOf(march));
  if (mine != nullptr && march.state == MarchState::gathering && mine->resource_id != 0) {
    return {Row<table::BlockResourceTile>(mine->resource_id).ResourceType, mine->resource_amt};
  }
  const auto* superMine = mine != nullptr && march.state == MarchState::gathering_super_mine
                              ? call.Find<db::SuperMine>(mine->kid, mine->map_x, mine->map_y)
                              : nullptr;
  return {superMine ? Row<table::SuperMineRefresh>(superMine->building_id).ResourceType : 0};
}

/// What the player's gatherers dig in that time, as far as they can carry it and the mines have it.
Amounts Gathered(Call& call, int64_t seconds) {
  Amounts gains;
  for (const db::March* march : OwnMarches(call)) {
    const auto [resource, supply] = DiggingOf(call, *march);
    if (resource == 0) {
      continue;
    }
    // Rounds up: a rate of 0.25 makes 3 of 10 seconds, not 2.
    const auto dugIn = [rate = march->battle_log["gather_rate"].AsDouble()](int64_t time) {
      return static_cast<int64_t>(std::ceil(rate * static_cast<double>(time)));
    };
    // Load divided by weight: 1000 at a weight of 5 is room for 200. The max keeps a weight of 0
    // out of the division.
    const int64_t room =
        LoadOf(call, *march) / std::max<int64_t>(1, Row<table::ResourceMain>(resource).Weight);
    // Room and supply are counted from the start of the digging, so what has been dug since comes
    // off. Room 200, supply 150 and 60 already dug leave 90.
    const int64_t left = std::min(room, supply) - dugIn(call.Now() - march->start_time);
    // The march digs only until its end: of 3600 seconds asked for, 600 count if it ends in 600.
    const int64_t gain = std::min(left, dugIn(std::min(seconds, march->end_time - call.Now())));
    // A march that is full or past its end comes out at 0 or below, and mustn't reduce what others
    // dig of the same resource.
    if (gain > 0) {
      gains[resource] += gain;
    }
  }
  return gains;
}

Amounts GainsOf(Call& call, std::string_view skill, int64_t seconds) {
  if (skill == "production_speedup") return ProductionIn(call, seconds);
  if (skill == "gather_speedup") return Gathered(call, seconds);
  // An hourly rate, cut to a whole number: 100 an hour over one and a half hours make 150. Any
  // skill not tested above ends up here.
  const auto reservists = static_cast<int64_t>(ReservistsPerHour(call) * static_cast<double>(seconds) / Hour);
  return {
      {IdOf<table::ResourceMain>("resource_reservist"), std::min(reservists, RoomLeftForReservists(call))}};
}

/// Shortens all of the player's jobs of a kind, and tells how.
Json ShortenWork(Call& call, JobKind kind, int64_t seconds) {
  // Copies, so that the second loop doesn't walk over rows that SpeedUpJob is changing.
  std::vector<db::UserJob> jobs;
  for (const db::UserJob* job : call.All<db::UserJob>(call.uid)) {
    if (KindOf(*job) == kind) {
      jobs.push_back(*job);
    }
  }
  Json work = Json::Object();
  for (const db::UserJob& job : jobs) {
    // Written before the job is shortened, so that it shows the old end. An end at 10000 and 3600
    // seconds give from 10000 to 6400, even if 6400 has already passed.
    work.Set(std::to_string(job.job_id), ToJson(SkillWork{.event_type = job.event_type,
                                                          .from = job.time_end,
                                                          .to = job.time_end - seconds,
                                                          .trace = job.trace}));
    SpeedUpJob(call, JobOf(call, job.job_id), seconds);
  }
  return work;
}

// No value means that the skill gives goods, and UseSkill turns to GainsOf. A new skill that
// shortens work has to be entered here, or it would bring reservists.
std::optional<JobKind> WorkOf(std::string_view skill) {
  if (skill == "build_speedup") return JobKind::Construction;
  if (skill == "train_speedup") return JobKind::Training;
  if (skill == "research_speedup") return JobKind::Research;
  return std::nullopt;
}

}  // namespace

// Looks only at the seat for the hero's own kind, since TakeSeat gives him no other.
bool IsSeated(Call& call, const db::Hero& hero) {
  const auto* council = call.Find<db::HeroParliament>(call.uid);
  return council != nullptr && council->titles_info.Get(KindOf(hero).ParliamentType) == hero.hero_id;
}

// Replaces whoever sits there; a caller who doesn't want that checks first, as ParliamentTitleSet
// does. CountHeroes has to follow the write, because it asks IsSeated about each hero.
void TakeSeat(Call& call, const db::Hero& hero) {
  const auto& seat = Row<table::HeroParliamentType>(KindOf(hero).ParliamentType);
  Require(StrongholdLevel(call) >= seat.UnlockStrongholdLevel, refusal::Locked);
  Council(call).titles_info[seat.InternalId] = hero.hero_id;
  CountHeroes(call);
}

void LeaveSeat(Call& call, const db::Hero& hero) {
  // Without this check, a hero who isn't seated would clear the seat of another one with the same
  // type.
  if (IsSeated(call, hero)) {
    Council(call).titles_info.erase(KindOf(hero).ParliamentType);
    CountHeroes(call);
  }
}

OPERATION(Hero, ParliamentTitleSet) {
  const db::Hero& hero = OwnHero(call, in.hero_id);
  Require(Council(call).titles_info.Get(KindOf(hero).ParliamentType) == 0, refusal::Busy);
  TakeSeat(call, hero);
}

OPERATION(Hero, ParliamentTitleReplace) {
  const db::Hero& hero = OwnHero(call, in.hero_id);
  Require(KindOf(hero).ParliamentType == in.i_hero_parliament_type, refusal::BadArgument);
  Require(!IsSeated(call, hero), refusal::AlreadyDone);
  TakeSeat(call, hero);
}

OPERATION(Hero, ParliamentTitleCancel) {
  Require(Council(call).titles_info.erase(in.i_hero_parliament_type), refusal::NotFound);
  CountHeroes(call);
}

/// He leaves the mine, too, so that he has nothing left to do.
OPERATION(Hero, CancelAllTitle) {
  const db::Hero& hero = OwnHero(call, in.hero_id);
  LeaveSeat(call, hero);
  LeaveMine(call, hero.hero_id);
}

OPERATION(Hero, UseSkill) {
  const auto& seat = Row<table::HeroParliamentType>(in.i_hero_parliament_type);
  const auto& type = Row<table::HeroParliamentSkillType>(seat.SkillType);
  db::HeroParliament& council = Council(call);
  Require(council.titles_info.Get(seat.InternalId) != 0, refusal::Locked);
  // The cooldown belongs to the seat, not to the hero, so replacing him doesn't make the skill
  // ready sooner.
  Require(council.skill_cd.Get(seat.InternalId) <= call.Now(), refusal::NotReady);
  const auto& skill = Row<table::HeroParliamentSkill>(
      KindOf(OwnHero(call, council.titles_info.Get(seat.InternalId))).ParliamentSkill);
  if (const auto work = WorkOf(type.Id)) {
    call.payload = ShortenWork(call, *work, skill.Param1);
  } else {
    const Amounts gains = GainsOf(call, type.Id, skill.Param1);
    // Gains can hold an entry of 0, such as reservists when there is no room for more, so it isn't
    // enough to look for an empty map. A refusal here leaves the cooldown unspent.
    Require(std::ranges::any_of(gains, [](const auto& gain) { return gain.second > 0; }), refusal::NotReady);
    Grant(call, gains);
    call.payload = ToJson(gains);
  }
  // Reached with an empty payload when a skill for work finds no job of its kind.
  Require(!call.payload.IsEmpty(), refusal::NotReady);
  Council(call).skill_cd[seat.InternalId] = call.Now() + type.ParliamentSkillCd;
}

}  // namespace server
