// The level that all beasts share and the military rank follow their experience; and the beasts of the
// accounts.
#include <limits>

#include "server/db/beast_altar.h"
#include "server/db/user_status.h"
#include "server/features/beast/growth.h"
#include "server/features/beast/potentials.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/op/beast.h"
#include "server/op/beast_study.h"
#include "server/rules/operation.h"
#include "server/table/beast_arrival.h"
#include "server/table/beast_level.h"
#include "server/table/beast_military_rank.h"
#include "server/table/first_beast.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

/// The next level, if the experience reaches it and the building allows it.
const table::BeastLevel* ReachedBeastLevel(Call& call, const db::BeastAltar& altar) {
  // Levels are found by their number as text. There is no row after the highest level, so growth
  // ends there.
  const auto* next = FindRow<table::BeastLevel>(std::to_string(altar.beast_level + 1));
  const bool isReached =
      next && altar.xp >= next->Exp && HasBuildings(call, {IdOf<table::Buildings>(next->BuildingReq)});
  return isReached ? next : nullptr;
}

/// Beasts that are there from the start come without a mail.
using BeastArrives = void (*)(Call&, int64_t beastId);

/// What a level adds to the full stamina, the beasts get at once, unless they are exhausted.
void RaiseBeastLevel(Call& call, db::BeastAltar& altar) {
  // Taken before the level rises, as the difference is what the beasts get. If full stamina goes
  // from 100 to 110, a beast with 40 has 50 afterwards, and one with 0 stays at 0.
  const int64_t stamina = FullStamina(call);
  ++altar.beast_level;
  for (const db::Beast* beast : call.All<db::Beast>(call.uid)) {
    if (beast->stamina > 0) {
      call.Edit(*beast).stamina += FullStamina(call) - stamina;
    }
  }
  CountBeastPower(call);
}

// Goes through the ranks once and takes each that follows the current one, so rows in ascending
// order can bring several ranks in one call. A rank also asks for a beast level, so the levels
// must have risen before.
void RaiseMilitaryRank(Call& call, db::BeastAltar& altar, BeastArrives arrive) {
  for (const auto& rank : Rows<table::BeastMilitaryRank>()) {
    if (rank.Rank == altar.military + 1 && altar.military_exp >= rank.Exp &&
        altar.beast_level >= rank.BeastReq) {
      altar.military = rank.Rank;
      SetBenefits(call, "beast_military", rank.Benefit);
      if (rank.UnlockBeast != 0) {
        arrive(call, rank.UnlockBeast);
      }
    }
  }
}

/// Gives the rewards of the levels that it has risen by.
Amounts GrowAltar(Call& call, BeastArrives arrive) {
  // The rewards are returned, not granted, so that the caller decides about them:
  // GrowAltarOfPlayer grants them, FoundAltar lets them go.
  auto& altar = call.Own<db::BeastAltar>();
  Amounts rewards;
  altar.beast_level = LevelOfBeasts(call);
  // One level at a time, because each has its own experience, building and reward.
  while (const auto* level = ReachedBeastLevel(call, altar)) {
    RaiseBeastLevel(call, altar);
    rewards += AmountsOf(level->Reward);
  }
  RaiseMilitaryRank(call, altar, arrive);
  for (const auto& arrival : Rows<table::BeastArrival>()) {
    // Every growth goes through all the arrivals up to the level, not just the new ones, so
    // `arrive` is called again for beasts that have come before and must bear it. Without the
    // building none arrives.
    if (arrival.Level <= altar.beast_level && BestBuilding(call, "dinosaur_center")) {
      arrive(call, std::stoll(arrival.Id));
    }
  }
  return rewards;
}

/// The player's first beast hatches on the altar. All others wait for it.
void HatchOrAnnounceBeast(Call& call, int64_t beastId) {
  // While the first beast is hatching, another one starts no second job. OnFirstBeastHatched grows
  // the altar again, which brings up the arrivals by level once more.
  if (!call.All<db::Beast>(call.uid).empty()) {
    AnnounceBeast(call, beastId);
  } else if (FindJob(call, JobKind::FirstBeast) == nullptr) {
    StartJob(call, JobKind::FirstBeast, WholeConstant("first_beast_time_seconds"),
             Json::Object({{"i_beast", beastId}}));
  }
}

/// The first goods come before the altar has a level, and earn no rewards.
void GrowAltarOfPlayer(Call& call) {
  const auto* altar = call.Find<db::BeastAltar>(call.uid);
  if (altar && altar->beast_level > 0) {
    // The new level is stored before the rewards are granted, so if they bring experience and lead
    // back here, no level is rewarded twice.
    Grant(call, GrowAltar(call, &HatchOrAnnounceBeast));
  }
}

void OnFirstBeastHatched(Call& call, const db::UserJob& job) {
  AnnounceBeast(call, job.trace["i_beast"].AsLong());
  GrowAltarOfPlayer(call);
}

// Other gains can't raise a level or a rank, so they don't set off a walk through the tables.
void OnBeastExperience(Call& call, const Deed& gain) {
  if (gain.subject == IdOf<table::ResourceMain>("resource_beast_exp") ||
      gain.subject == IdOf<table::ResourceMain>("resource_beast_military_exp")) {
    GrowAltarOfPlayer(call);
  }
}

// Experience may have been enough for a level that only waited for its building, so building has
// to check again.
void OnAltarBuilt(Call& call, const Deed& built) {
  if (Row<table::Buildings>(built.subject).Id.starts_with("dinosaur_center_")) {
    GrowAltarOfPlayer(call);
  }
}

// Stamina is a share of the full amount: a fitness of 0.5 with 120 as full gives 60. The row must
// name a rank that the beast has, since the result of RankOfBeast is used unchecked as soon as a
// piece is worn.
void GiveFirstBeast(Call& call, const table::FirstBeast& first) {
  db::Beast& beast = call.Add(db::Beast{.uid = call.uid,
                                        .i_beast = first.Beast,
                                        .rank = first.Rank,
                                        .star = first.Star,
                                        .stamina = std::llround(first.Fitness * FullStamina(call)),
                                        .is_unlock = 1});
  for (int64_t slot = 1; slot <= first.Worn; ++slot) {
    beast.equipment[slot] = PieceForSlot(*RankOfBeast(first.Beast, first.Rank), slot);
  }
  SettleBeast(call, beast);
  // Takes the steps a player would, in their order: the potential is owned, then learned, then
  // assigned to the slot of the beast's squad.
  if (first.Potential != 0) {
    Grant(call, first.Potential, 1);
    call.Run(op::BeastStudyLearn{.i_item = first.Potential, .i_beast = first.Beast});
    call.Run(op::BeastStudyAssign{.i_beast = first.Beast, .slot_id = SquadOfBeast(first.Beast)});
  }
}

// The altar grows first, because the beasts' stamina is reckoned from its full amount. The beasts
// come through OfferBeast, without a hatching job, and the level reached here counts as already
// notified.
void FoundAltar(Call& call, Account account) {
  GrowAltar(call, &OfferBeast);
  call.Own<db::UserStatus>().beast_last_notify_level = LevelOfBeasts(call);
  for (const auto& first : Rows<table::FirstBeast>()) {
    if (AccountNamed(first.Account) == account) {
      GiveFirstBeast(call, first);
    }
  }
}

// These objects register their handlers by being constructed; nothing else refers to them.
const OnDeed onBeastExperience(deed::Gained, &OnBeastExperience);
const OnDeed onAltarBuilt(deed::Built, &OnAltarBuilt);
const OnJobEnd onFirstBeastHatched(JobKind::FirstBeast, &OnFirstBeastHatched);
const OnNewPlayer foundAltar(&FoundAltar, OnNewPlayer::Stage::Last);

}  // namespace

// How much more of a resource can still serve: if the highest row asks for 1000 and the player
// owns 400, it is 600. It falls below 0 for a player who owns more than that. Resources other than
// the two kinds of experience have no limit here.
int64_t UsefulForBeasts(Call& call, int64_t resource) {
  const auto upTo = [&](const auto& levels) {
    int64_t highest = 0;
    for (const auto& level : levels) {
      highest = std::max(highest, level.Exp);
    }
    return highest - Owned(call, resource);
  };
  if (resource == IdOf<table::ResourceMain>("resource_beast_exp")) {
    return upTo(Rows<table::BeastLevel>());
  }
  return resource == IdOf<table::ResourceMain>("resource_beast_military_exp")
             ? upTo(Rows<table::BeastMilitaryRank>())
             : std::numeric_limits<int64_t>::max();
}

OPERATION(Beast, NotifyLastLevel) {
  RequireCount(in.level, LevelOfBeasts(call));
  int64_t& notified = call.Own<db::UserStatus>().beast_last_notify_level;
  // The mark never goes down: after 7, a late message about level 5 leaves it at 7, and the client
  // is told 7.
  notified = std::max(notified, in.level);
  call.payload.Set("beast_last_notify_level", notified);
}

}  // namespace server
