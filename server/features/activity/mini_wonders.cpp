// The war for the mini wonders: alliances hold them with garrisons, and whoever holds one at the end has won
// it.
#include "server/features/activity/mini_wonders.h"

#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/alliance_ext.h"
#include "server/db/mini_wonder.h"
#include "server/db/mini_wonder_owner.h"
#include "server/db/user_info.h"
#include "server/features/activity/events.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/activity.h"
#include "server/op/map.h"
#include "server/table/block_tile.h"
#include "server/table/event_schedule.h"
#include "server/table/mini_wonder_config.h"

namespace server {
namespace {

// A wonder's row says who stands in it now (the owner fields, and the troops by player) and who
// won it last (the win fields). Marches arrive through Storm, also for rallies, or through
// Reinforce; if they may stay, they enter by MoveIn, and MoveOut takes them out again. The event
// opens the wonders for the fight, and at its end CloseWonders turns holders into winners and
// sends the garrisons home. ShareBlessings then gives the winners' alliances their benefits.
// RememberOwners invents earlier winners for a kingdom.
constexpr std::string_view MiniWonderWar = "MiniWonderWar";
using WonderState = db::MiniWonder::EnumState;

const db::MiniWonder* WonderAt(Call& call, const Tile& tile) {
  const db::KingdomMap* thing = ThingAt(call, tile);
  return thing && thing->resource_type == tile_type::MiniWonder
             ? call.Find<db::MiniWonder>(thing->kid, thing->resource_id)
             : nullptr;
}

/// Whether the call's player can send troops there, as an enemy or as a friend of its holder.
bool IsContested(Call& call, const db::KingdomMap* target, bool asFriend) {
  const auto* wonder = target && target->resource_type == tile_type::MiniWonder
                           ? call.Find<db::MiniWonder>(target->kid, target->resource_id)
                           : nullptr;
  const int64_t alliance = AllianceOf(call);
  // A wonder that nobody holds has owner 0 and counts as an enemy's: for alliance 5, 0 == 5 is
  // false, so it can be attacked but not reinforced. Without the test for alliance 0, a player
  // without an alliance would pass for a friend there.
  return wonder && wonder->state == WonderState::fighting && alliance != 0 &&
         (wonder->owner_alliance_id == alliance) == asFriend;
}

void MoveIn(Call& call, db::March& march) {
  db::MiniWonder& wonder = call.Edit(*WonderAt(call, EndOf(march)));
  if (JoinOwnTroops(call, march, wonder.troops)) {
    return;
  }
  // Asked before the march is entered below. The first one in sets owner and alliance; those who
  // follow leave them as they are.
  if (wonder.troops.empty()) {
    wonder.owner_uid = march.uid;
    wonder.owner_alliance_id = march.owner_alliance_id;
  }
  wonder.troops[march.uid] = march.march_id;
  Stay(call, march, MarchState::holding_mini_wonder);
}

/// Without its last troops it is nobody's again.
void MoveOut(Call& call, db::March& march) {
  const db::MiniWonder* held = WonderAt(call, EndOf(march));
  // Another march of the same player may be the one that stands here: if the troops hold march 12
  // for him, the leaving of march 15 must not remove it.
  if (held == nullptr || held->troops.Get(march.uid) != march.march_id) {
    return;
  }
  db::MiniWonder& wonder = call.Edit(*held);
  wonder.troops.erase(march.uid);
  if (wonder.troops.empty()) {
    wonder.owner_uid = wonder.owner_alliance_id = 0;
  } else if (wonder.owner_uid == march.uid) {
    // The holder has gone but others stay: the first of them takes his place, and the alliance
    // remains.
    wonder.owner_uid = wonder.troops.begin()->first;
  }
}

/// Whether the war still goes on there, and the alliance itself or nobody holds it.
bool IsOpenTo(const db::March& march, const db::MiniWonder& wonder) {
  // Asked on arrival, with the alliance noted in the march, because the war may have ended or the
  // holder changed while it was on its way.
  return wonder.state == WonderState::fighting &&
         (wonder.troops.empty() || wonder.owner_alliance_id == march.owner_alliance_id);
}

void Reinforce(Call& call, db::March& march) {
  IsOpenTo(march, *WonderAt(call, EndOf(march))) ? MoveIn(call, march) : TurnBack(call, march);
}

/// All who have fought in a rally stay.
void Conquer(Call& call, db::March& march) {
  for (db::March* settler :
       SettleAfterFight(call, march, MarchType::reinforce, MarchSubType::mini_wonder_reinforce)) {
    MoveIn(call, *settler);
  }
}

void LogStorming(Call& call, const db::March& march, int64_t holders, bool isWon) {
  const Json place = PlaceInLog(EndOf(march));
  const std::string attacker = NameOf(call, march.uid);
  WriteLog(call, march.owner_alliance_id, LogCategory::Battle,
           isWon ? "facility_attack_success" : "facility_attack_fail", {attacker}, place);
  WriteLog(call, holders, LogCategory::Battle, isWon ? "facility_defense_fail" : "facility_defense_success",
           {attacker}, place);
}

void Storm(Call& call, db::March& march) {
  const db::MiniWonder& wonder = *WonderAt(call, EndOf(march));
  // There is nobody to fight: the wonder is empty, or the own alliance has taken it meanwhile.
  if (IsOpenTo(march, wonder)) {
    return Conquer(call, march);
  }
  if (wonder.state != WonderState::fighting) {
    return TurnBack(call, march);
  }
  const auto garrison = GarrisonOf(call, wonder.kid, wonder.troops);
  const Battle battle = Assault(call, march, {.marches = garrison});
  // Logged before the garrison goes home, for MoveOut clears the owner's alliance that is named
  // here.
  LogStorming(call, march, wonder.owner_alliance_id, battle.isAttackerWin);
  ReportRaid(call, march, battle);
  if (!battle.isAttackerWin) {
    return WithdrawFromFight(call, march);
  }
  // The garrison must be out before Conquer, because MoveIn sets a new owner only for an empty
  // wonder.
  for (const db::March* beaten : garrison) {
    GoHome(call, *beaten);
  }
  Conquer(call, march);
}

const MarchKind storming(
    {.type = MarchType::attack,
     .subType = MarchSubType::mini_wonder_attack,
     .suits = [](Call& call, const db::KingdomMap* target) { return IsContested(call, target, false); },
     .arrive = &Storm,
     .leave = &MoveOut,
     .isHostile = true});
const MarchKind reinforcing(
    {.type = MarchType::reinforce,
     .subType = MarchSubType::mini_wonder_reinforce,
     .suits = [](Call& call, const db::KingdomMap* target) { return IsContested(call, target, true); },
     .start = [](Call& call, db::March& march) { RequirePlaceForTroops(call, march); },
     .arrive = &Reinforce,
     .leave = &MoveOut});
const RallyTarget rallyOnShrine(
    {.type = rally_type::Pvp,
     .suits = [](Call& call, const db::KingdomMap& target) { return IsContested(call, &target, false); },
     .fight = &Storm,
     .nameOfTarget = [](Call&, const db::Rally&) { return Row<table::BlockTile>("mini_wonder").TileName; },
     .isHostile = true});

Json TellOfWar(Call& call, const db::EventRun& run) {
  const auto wonders = call.All<db::MiniWonder>(KingdomOf(call));
  const auto fights = std::ranges::count(wonders, WonderState::fighting, &db::MiniWonder::state);
  return Json::Object({{"fighting_num", run.phase == event_phase::Running ? fights : 0}});
}

void OpenWonders(Call& call, db::EventRun& run) {
  for (const db::MiniWonder* row : call.All<db::MiniWonder>()) {
    db::MiniWonder& wonder = call.Edit(*row);
    // The win fields stay untouched, so the last winners keep their benefits during the war.
    wonder.state = WonderState::fighting;
    wonder.state_change_time = run.end_time;
  }
}

/// What a shrine gives counts for all members of the alliance that has won it, until the next war is over.
void ShareBlessings(Call& call) {
  constexpr const char* Source = "mini_wonder";
  // First takes this source out of every alliance, then gives it anew by the win fields. Calling
  // it again therefore doesn't add the values twice.
  for (const db::AllianceExt* alliance : call.All<db::AllianceExt>()) {
    auto& benefits = call.Edit(*alliance).benefits;
    // A copy to walk over, since entries are erased from the original on the way.
    const auto before = benefits;
    for (const auto& [id, sources] : before) {
      benefits[id].erase(Source);
      if (benefits[id].empty()) {
        benefits.erase(id);
      }
    }
  }
  for (const db::MiniWonder* wonder : call.All<db::MiniWonder>()) {
    // Fails for a wonder that nobody has won, and for winners that have been disbanded since.
    if (call.Find<db::Alliance>(wonder->win_alliance_id)) {
      auto& benefits = call.Make<db::AllianceExt>(wonder->win_alliance_id).benefits;
      for (const Benefit& benefit : Row<table::MiniWonderConfig>(wonder->i_mini_wonder_id).Benefit) {
        // Added up, as an alliance can win several wonders with the same benefit: 5 and 5 give 10.
        benefits[benefit.benefit_id][Source] += benefit.benefit_value;
      }
    }
  }
}

void CloseWonders(Call& call, db::EventRun& run) {
  // The same sum by which MoveOn plans the next run, so peace lasts until the next war's start.
  const int64_t nextWar = run.end_time + Row<table::EventSchedule>(run.schedule).DaysBetween * Day;
  for (const db::MiniWonder* row : call.All<db::MiniWonder>()) {
    db::MiniWonder& wonder = call.Edit(*row);
    wonder.state = WonderState::protecte;
    wonder.state_change_time = wonder.protected_end_time = nextWar;
    // Must be noted before the garrison is sent home, as MoveOut sets the owner fields to 0 with
    // the last march.
    wonder.win_uid = wonder.owner_uid;
    wonder.win_alliance_id = wonder.owner_alliance_id;
    // A wonder without a holder, or whose alliance is gone, leaves no entry in the history or the
    // log.
    if (const auto* alliance = call.Find<db::Alliance>(wonder.owner_alliance_id)) {
      auto& owner = call.Make<db::MiniWonderOwner>(wonder.kid, wonder.i_mini_wonder_id, run.end_time);
      owner.user_name = call.Get<db::UserInfo>(wonder.owner_uid).name;
      owner.symbol_code = alliance->symbol_code;
      WriteLog(call, alliance->alliance_id, LogCategory::Battle, "facility_occupy_success", {},
               PlaceInLog({wonder.kid, wonder.map_x, wonder.map_y}));
    }
    for (const db::March* march : GarrisonOf(call, wonder.kid, wonder.troops)) {
      GoHome(call, *march);
    }
  }
  // After the loop, since it needs the winners of all wonders.
  ShareBlessings(call);
}

const EventKind miniWonderWar({.name = MiniWonderWar,
                               .tellsPauses = true,
                               .tell = &TellOfWar,
                               .begin = &OpenWonders,
                               .end = &CloseWonders});

/// In worlds that were begun earlier, a shrine that has been won doesn't know how long it is at peace.
const OnLogin tellHowLongPeaceLasts([](Call& call) {
  for (const db::MiniWonder* wonder : call.All<db::MiniWonder>()) {
    // CloseWonders sets both times alike, so the one can stand in for the other. Once copied, the
    // test fails and the row is left alone.
    if (wonder->state == WonderState::protecte && wonder->protected_end_time == 0) {
      call.Edit(*wonder).protected_end_time = wonder->state_change_time;
    }
  }
});

/// By then all of the neighbours' alliances have been founded.
const OnNewPlayer rememberOwners(
    [](Call& call, Account) {
      // The history itself is the mark that this has been done: with an entry there, later players
      // change nothing.
      if (!IsNeighbour(call, call.uid) && call.All<db::MiniWonderOwner>(HomeKingdom).empty()) {
        RememberOwners(call, HomeKingdom);
      }
    },
    OnNewPlayer::Stage::Last);

}  // namespace

void RememberOwners(Call& call, int64_t kid) {
  const auto alliances = AlliancesIn(call, kid);
  int64_t turn = 0;
  for (const db::MiniWonder* row : call.All<db::MiniWonder>(kid)) {
    // The turn runs on over weeks and wonders, so up to four alliances alternate. With four, the
    // first wonder gets alliances 0, 1 and 2, the second 3, 0 and 1. Without alliances the loop
    // isn't entered, which also keeps the remainder below from dividing by zero.
    for (int64_t week = 1; week <= 3 && !alliances.empty(); ++week, ++turn) {
      const db::Alliance& alliance =
          *alliances[static_cast<size_t>(turn) % std::min<size_t>(4, alliances.size())];
      auto& owner = call.Make<db::MiniWonderOwner>(kid, row->i_mini_wonder_id, call.Today() - 7 * week * Day);
      owner.user_name = call.Get<db::UserInfo>(alliance.alliance_creator_id).name;
      owner.symbol_code = alliance.symbol_code;
      // Week 1 is the latest war, so its winner is the one whose benefits count now.
      if (week == 1) {
        db::MiniWonder& wonder = call.Edit(*row);
        wonder.win_uid = alliance.alliance_creator_id;
        wonder.win_alliance_id = alliance.alliance_id;
      }
    }
  }
  ShareBlessings(call);
}

OPERATION(Activity, GetMiniWonderWar) {
  const db::EventRun* run = RunningEvent(call, MiniWonderWar);
  Require(run != nullptr, refusal::NotFound);
  call.payload = TellOfWar(call, *run);
}

OPERATION(Map, GetMiniWonderInfo) {
  call.Get<db::MiniWonder>(in.kingdom_id, in.resource_id);
  call.payload = Json::Object({{"capacity", WholeConstant("kingdom_building_garrison_capacity")}});
}

OPERATION(Map, GetMiniWonderOwnerList) {
  Json history = Json::Array();
  const auto owners = call.All<db::MiniWonderOwner>(in.kingdom_id, in.resource_id);
  // Walked from the back, which relies on rows sorted by time: the latest war gets index 0.
  for (auto owner = owners.rbegin(); owner != owners.rend(); ++owner) {
    history.Add(Json::Object({{"time", (*owner)->time},
                              {"user_name", (*owner)->user_name},
                              {"symbol_code", (*owner)->symbol_code},
                              {"index", history.Size()}}));
  }
  call.payload = Json::Object({{"history", history}});
}

}  // namespace server
