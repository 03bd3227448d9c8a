// The war for the throne. Monsters hold a new throne behind five locks: one at each tower, the last at the throne.
// After that peace and fights alternate, and whoever holds the throne long enough in a fight rules until the next.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/city_ext.h"
#include "server/db/throne_event.h"
#include "server/db/throne_score.h"
#include "server/db/tower_gun.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/economy/benefits.h"
#include "server/features/login/players.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/op/kingdom_war.h"
#include "server/op/march.h"
#include "server/table/kingdom_war_pve_kill.h"
#include "server/table/kingdom_war_pve_kill_score.h"
#include "server/table/kingdom_war_pvp_score.h"

namespace server {
namespace {

constexpr int64_t Towers = 4;
constexpr int64_t PointsPerThousandFallen = 100;

Tile PlaceOfSite(const auto& site) {
  return {site.kid, site.map_x, site.map_y};
}

std::string AllianceName(Call& call, int64_t allianceId) {
  const auto* alliance = call.Find<db::Alliance>(allianceId);
  return alliance ? alliance->name : "";
}

db::ThroneScore& ScoreOf(Call& call, int64_t uid) {
  return call.Make<db::ThroneScore>(HomeKingdom, uid);
}

// ---- Whose turn it is ----

void SendGarrisonHome(Call& call, int64_t kid, const Amounts& troops) {
  for (const db::March* march : GarrisonOf(call, kid, troops)) {
    GoHome(call, *march);
  }
}

/// Sets all five sites, without their troops.
void SetSites(Call& call, db::Wonder& throne, ThroneState state, int64_t peaceEnd) {
  const auto reset = [&](auto& site) {
    site.state = static_cast<decltype(site.state)>(state);
    site.owner_uid = site.owner_alliance_id = 0;
    SendGarrisonHome(call, site.kid, Amounts(site.troops));
    site.protected_end_time = peaceEnd;
    site.state_change_time = 0;
  };
  reset(throne);
  for (const db::WonderTower* tower : call.All<db::WonderTower>(throne.kid)) {
    reset(call.Edit(*tower));
  }
}

void BeginFights(Call& call, db::Wonder& throne) {
  ++throne.fight_index;
  for (const db::ThroneScore* row : call.All<db::ThroneScore>(throne.kid)) {
    db::ThroneScore& score = call.Edit(*row);
    score.died = score.kill = score.hold = 0;
  }
  SetSites(call, throne, ThroneState::fighting, 0);
}

/// The alliance that has held out appoints the next king. If its leader doesn't, he becomes king himself.
void EndFights(Call& call, db::Wonder& throne) {
  const int64_t winner = throne.owner_alliance_id;
  SetSites(call, throne, ThroneState::protecte, call.Now() + WholeConstant("kingdom_war_peace_duration"));
  Dethrone(call, throne);
  throne.king_alliance_id = winner;
  throne.state_change_time = call.Now() + WholeConstant("kingdom_war_appoint_king_time");
}

bool IsKingMissing(const db::Wonder& throne) {
  return throne.state == ThroneState::protecte && throne.king_alliance_id != 0 && throne.king_uid == 0;
}

void CrownLeader(Call& call, db::Wonder& throne) {
  const auto* alliance = call.Find<db::Alliance>(throne.king_alliance_id);
  if (alliance == nullptr) {
    throne.king_alliance_id = 0;
    return;
  }
  Call leader = call.As(alliance->alliance_creator_id);
  Crown(leader);
}

int64_t NextChange(const db::Wonder& throne) {
  if (throne.state == ThroneState::fighting) {
    return throne.owner_alliance_id != 0 ? throne.state_change_time : Never;
  }
  return throne.state != ThroneState::protecte ? Never
         : IsKingMissing(throne)               ? std::min(throne.state_change_time, throne.protected_end_time)
                                               : throne.protected_end_time;
}

const OnDue<db::Wonder> changePhase(&NextChange, [](Call& call, db::Wonder& throne) {
  if (throne.state == ThroneState::fighting) {
    EndFights(call, throne);
  } else if (IsKingMissing(throne)) {
    CrownLeader(call, throne);
  } else {
    BeginFights(call, throne);
  }
});

/// Everybody in the kingdom sees who rules and who fights.
template <class Site>
void BringGarrison(const Site& site, Sharing& sharing) {
  BringPlayer(sharing, site.owner_uid);
  sharing.Bring<db::Alliance>(site.owner_alliance_id);
  for (const auto& [uid, march] : site.troops) {
    sharing.Bring<db::March>(site.kid, uid, march);
  }
}
const Shared<db::Wonder> throneGarrison([](const db::Wonder& throne, Sharing& sharing) {
  BringGarrison(throne, sharing);
  BringPlayer(sharing, throne.king_uid);
  sharing.Bring<db::Alliance>(throne.king_alliance_id);
});
const Shared<db::WonderTower> towerGarrison(&BringGarrison<db::WonderTower>);

// ---- Troops at the throne ----

/// Whether the player can send troops there, as an enemy or as a friend of its holder.
bool IsFoughtOver(Call& call, const db::KingdomMap* target, bool asFriend) {
  const auto site = ThroneSiteOn(call, target);
  const int64_t alliance = AllianceOf(call);
  return site && site->state == ThroneState::fighting && alliance != 0 && (site->alliance == alliance) == asFriend;
}

void Seize(Call& call, const db::March& march) {
  EditThroneSite(call, EndOf(march), [&](auto& site) {
    site.owner_uid = march.uid;
    site.owner_alliance_id = march.owner_alliance_id;
    site.state_change_time = call.Now() + WholeConstant("kingdom_war_throne_occupy_duration");
    if constexpr (std::is_same_v<decltype(site), db::WonderTower&>) {
      call.Make<db::TowerGun>(site.kid, site.tower_id).next_shot =
          call.Now() + WholeConstant("kingdom_war_tower_interval");
    }
  });
}

void Settle(Call& call, db::March& march) {
  if (ThroneSiteOn(call, ThingAt(call, EndOf(march)))->troops.empty()) {
    Seize(call, march);
  }
  EditThroneSite(call, EndOf(march), [&](auto& site) { site.troops[march.uid] = march.march_id; });
  Stay(call, march, MarchState::holding_wonder);
}

void Reinforce(Call& call, db::March& march) {
  const bool isFirst = ThroneSiteOn(call, ThingAt(call, EndOf(march)))->troops.empty();
  RecordAtThrone(call, EndOf(march), isFirst ? "hold" : "reinforce", {NameOf(call, march.uid)});
  Settle(call, march);
}

/// Points for each minute of the stay.
void RewardStay(Call& call, const db::March& march) {
  const int64_t level = call.Get<db::UserInfo>(march.uid).city_level;
  const auto* rate = FindRow<table::KingdomWarPvpScore>([level](const table::KingdomWarPvpScore& row) {
    return row.Type == "defend" && row.Param == level;
  });
  if (rate != nullptr) {
    int64_t& hold = ScoreOf(call, march.uid).hold;
    hold = std::min(rate->Max, hold + (call.Now() - march.start_time) / Minute * rate->Score);
  }
}

/// Without its last troops a site is nobody's again. One that has been lost is already.
void Leave(Call& call, db::March& march) {
  const auto held = ThroneSiteOn(call, ThingAt(call, EndOf(march)));
  if (!held || held->troops.Get(march.uid) != march.march_id) {
    return;
  }
  RewardStay(call, march);
  EditThroneSite(call, EndOf(march), [&](auto& site) {
    site.troops.erase(march.uid);
    if (site.troops.empty() && site.owner_alliance_id != 0) {
      site.owner_uid = site.owner_alliance_id = 0;
      RecordAtThrone(call, EndOf(march), "leave", {NameOf(call, march.uid)});
    } else if (!site.troops.empty() && site.owner_uid == march.uid) {
      site.owner_uid = site.troops.begin()->first;
    }
  });
}

void CountFight(Call& call, const std::vector<Fighter>& fighters, const Amounts& killed, const Amounts& lost) {
  const auto players = std::max<int64_t>(1, std::ssize(fighters));
  for (const Fighter& fighter : fighters) {
    db::ThroneScore& score = ScoreOf(call, fighter.told.uid);
    score.kill += Sum(killed) * PointsPerThousandFallen / 1000 / players;
    score.died += Sum(lost) * PointsPerThousandFallen / 1000 / players;
  }
}

/// Gives whether the garrison is beaten, and on its way home.
bool BeatGarrison(Call& call, db::March& march, const ThroneSite& site) {
  const auto garrison = GarrisonOf(call, march.kid, site.troops);
  if (garrison.empty()) {
    return true;
  }
  const std::string defender = AllianceName(call, site.alliance);
  const Battle battle = Assault(call, march, {.marches = garrison});
  CountFight(call, battle.attackers, battle.defenderFallen, battle.attackerFallen);
  CountFight(call, battle.defenders, battle.attackerFallen, battle.defenderFallen);
  ReportRaid(call, march, battle);
  RecordAtThrone(call, EndOf(march), battle.isAttackerWin ? "battle_win" : "battle_lost",
                 {NameOf(call, march.uid), defender});
  if (battle.isAttackerWin) {
    EditThroneSite(call, EndOf(march), [](auto& lost) { lost.owner_uid = lost.owner_alliance_id = 0; });
    for (const db::March* beaten : garrison) {
      GoHome(call, *beaten);
    }
  }
  return battle.isAttackerWin;
}

void Storm(Call& call, db::March& march) {
  const auto site = ThroneSiteOn(call, ThingAt(call, EndOf(march)));
  if (!BeatGarrison(call, march, *site)) {
    return WithdrawFromFight(call, march);
  }
  if (site->troops.empty()) {
    RecordAtThrone(call, EndOf(march), "hold", {NameOf(call, march.uid)});
  }
  for (db::March* settler : SettleAfterFight(call, march, MarchType::reinforce, MarchSubType::wonder_reinforce)) {
    Settle(call, *settler);
  }
}

const MarchKind stormingThrone(
    {.type = MarchType::attack,
     .subType = MarchSubType::wonder_attack,
     .suits = [](Call& call, const db::KingdomMap* target) { return IsFoughtOver(call, target, false); },
     .arrive = &Storm,
     .isHostile = true});
const MarchKind reinforcingThrone(
    {.type = MarchType::reinforce,
     .subType = MarchSubType::wonder_reinforce,
     .suits = [](Call& call, const db::KingdomMap* target) { return IsFoughtOver(call, target, true); },
     .start = [](Call& call, db::March& march) { RequirePlaceForMarch(call, march); },
     .arrive = &Reinforce,
     .leave = &Leave});
const RallyTarget rallyOnThrone(
    {.type = rally_type::Pvp,
     .suits = [](Call& call, const db::KingdomMap& target) { return IsFoughtOver(call, &target, false); },
     .fight = &Storm,
     .nameOfTarget = [](Call&, const db::Rally&) { return std::string("id_uppercase_institute"); },
     .isHostile = true});

/// Only allies hold a site together.
const OnDeed leaveThrone(deed::LeftAlliance, [](Call& call, const Deed&) {
  for (const db::March* march : OwnMarches(call)) {
    if (march->state == MarchState::holding_wonder) {
      GoHome(call, *march);
    }
  }
});

// ---- A tower fires at whoever holds the throne, unless he holds the tower too ----

void HitGarrison(Call& call, const Amounts& troops, int64_t kid) {
  for (const db::March* row : GarrisonOf(call, kid, troops)) {
    db::March& march = call.Edit(*row);
    Amounts fallen;
    for (const auto& [unit, count] : march.troops) {
      if (const int64_t hit = count * WholeConstant("kingdom_war_tower_attack") / 100; hit > 0) {
        fallen[unit] = std::min(hit, WholeConstant("kingdom_war_tower_attack_max"));
      }
    }
    Call owner = call.As(march.uid);
    march.troops -= fallen;
    march.troops_sentto_hospital += SufferLosses(owner, fallen).wounded;
  }
}

const OnDue<db::TowerGun> fireAtThrone(&db::TowerGun::next_shot, [](Call& call, db::TowerGun& gun) {
  const auto& tower = call.Get<db::WonderTower>(gun.kid, gun.tower_id);
  if (tower.owner_alliance_id == 0) {
    return call.Remove(gun);
  }
  gun.next_shot = call.Now() + WholeConstant("kingdom_war_tower_interval");
  const auto& throne = call.Get<db::Wonder>(gun.kid);
  if (throne.owner_alliance_id != 0 && throne.owner_alliance_id != tower.owner_alliance_id) {
    HitGarrison(call, throne.troops, gun.kid);
    call.Push(Audience::Kingdom(gun.kid), "wonder_tower_attack",
              Json::Object({{"tower_id", gun.tower_id}, {"kid", gun.kid}}));
  }
});

// ---- Monsters ----

bool IsGuarded(Call& call, const db::KingdomMap* target) {
  const auto site = ThroneSiteOn(call, target);
  return site && AllianceOf(call) != 0 &&
         (site->state == ThroneState::monster_occupied || (site->tower == 0 && site->state == ThroneState::protecte));
}

const table::KingdomWarPveKill& GuardianOf(const ThroneSite& site) {
  const char* const ofThrone = site.state == ThroneState::protecte ? "6" : "5";
  return Row<table::KingdomWarPveKill>(site.tower != 0 ? std::to_string(site.tower) : ofThrone);
}

/// They come back one by one.
void SpendAttack(Call& call) {
  const int64_t recovery = WholeConstant("kingdom_boss_attack_times_recover_speed");
  int64_t& recovered = call.Own<db::UserInfoExt>().wonder_monster_recover_time;
  const int64_t begin = std::max(recovered, call.Now());
  const int64_t underWay = (begin - call.Now() + recovery - 1) / recovery;
  Require(underWay < BoostedDown(call, "calc_kingdom_boss_attack_times"), "You have no attacks on these monsters left.");
  recovered = begin + recovery;
}

/// The last lock is worth more every day.
int64_t PointsForKill(Call& call, const table::KingdomWarPveKill& guardian, const db::Wonder& throne) {
  if (throne.lock_num != 1) {
    return guardian.KillScore;
  }
  const auto& days = Rows<table::KingdomWarPveKillScore>();
  const int64_t day = std::clamp<int64_t>((call.Now() - throne.open_time + Day - 1) / Day, 1, std::ssize(days));
  return std::max(guardian.KillScore, days[static_cast<size_t>(day) - 1].KillScore);
}

/// Monsters come to the next lock; behind the last one the fights begin.
void OpenLock(Call& call, const Tile& place) {
  db::Wonder& throne = call.Edit<db::Wonder>(place.kid);
  EditThroneSite(call, place, [](auto& site) { site.state = decltype(site.state)::unlock; });
  --throne.lock_num;
  if (throne.lock_num <= 0) {
    BeginFights(call, throne);
  } else if (throne.lock_num == 1) {
    throne.state = ThroneState::monster_occupied;
  } else {
    call.Edit<db::WonderTower>(throne.kid, Towers + 2 - throne.lock_num).state = db::WonderTower::EnumState::monster_occupied;
  }
}

void FightGuardian(Call& call, db::March& march) {
  const Tile place = EndOf(march);
  const auto site = ThroneSiteOn(call, ThingAt(call, place));
  const auto& guardian = GuardianOf(*site);
  const Battle battle = FightMarch(call, march, ArmyOfMonster(guardian.BossId));
  const int64_t points = Sum(battle.defenderFallen) * PointsPerThousandFallen / 1000 +
                         (battle.isAttackerWin ? PointsForKill(call, guardian, call.Get<db::Wonder>(place.kid)) : 0);
  const auto parts = PartsOf(call, march);
  for (const db::March* part : parts) {
    ScoreOf(call, part->uid).pve += points / std::ssize(parts);
  }
  if (battle.isAttackerWin) {
    call.Edit(*parts.front()).rewards += AmountsOf(guardian.KillReward);
    call.Edit<db::Wonder>(place.kid).kingdom_coin += WholeConstant("kingdom_war_tribute");
  }
  WithdrawFromFight(call, march);
  ReportHunt(call, march, battle, {.npc = guardian.BossId});
  if (battle.isAttackerWin && site->state == ThroneState::monster_occupied) {
    OpenLock(call, place);
  }
}

const MarchKind huntingGuardian({.type = MarchType::wonder_monster_attack,
                                 .subType = MarchSubType::wonder_monster_attack,
                                 .suits = &IsGuarded,
                                 .start = [](Call& call, db::March&) { SpendAttack(call); },
                                 .arrive = &FightGuardian,
                                 .isAgainstMonsters = true});
const RallyTarget rallyOnGuardian(
    {.type = rally_type::KingdomWar,
     .suits = [](Call& call, const db::KingdomMap& target) { return IsGuarded(call, &target); },
     .enlist = [](Call& member, const db::Rally&) { SpendAttack(member); },
     .fight = &FightGuardian,
     .nameOfTarget = [](Call&, const db::Rally&) { return std::string("id_uppercase_institute"); }});

// ---- Neighbours take part ----

constexpr int64_t TroopsOfNeighbour = 600;  // of each kind

void SendToThrone(Call& neighbour) {
  const auto* throne = neighbour.Find<db::Wonder>(HomeKingdom);
  if (throne == nullptr || throne->state != ThroneState::fighting || AllianceOf(neighbour) == 0) {
    return;
  }
  const auto towers = neighbour.All<db::WonderTower>(HomeKingdom);
  const auto choice = static_cast<size_t>(neighbour.Random(std::ssize(towers) + 1));
  const Tile goal = choice < towers.size() ? PlaceOfSite(*towers[choice]) : PlaceOfSite(*throne);
  const bool isOurs = ThroneSiteOn(neighbour, ThingAt(neighbour, goal))->alliance == AllianceOf(neighbour);
  op::MarchStartMarch order{.x = goal.x, .y = goal.y, .type = isOurs ? "reinforce" : "attack"};
  for (const auto& [unit, count] : neighbour.Get<db::CityExt>(neighbour.uid).city_troop) {
    order.troops[unit] = std::min(count, TroopsOfNeighbour);
  }
  neighbour.Run(order);
}

const Habit fightForThrone("fight_for_throne", 20 * Minute, &SendToThrone);

}  // namespace

std::optional<ThroneSite> ThroneSiteOn(Call& call, const db::KingdomMap* thing) {
  if (thing == nullptr) {
    return {};
  }
  const auto describe = [](int64_t tower, const auto* site) -> std::optional<ThroneSite> {
    if (site == nullptr) {
      return {};
    }
    return ThroneSite{tower, static_cast<ThroneState>(site->state), site->owner_alliance_id, site->troops};
  };
  switch (thing->resource_type) {
    case tile_type::Wonder:
      return describe(0, call.Find<db::Wonder>(thing->kid));
    case tile_type::WonderTower:
      return describe(thing->resource_id, call.Find<db::WonderTower>(thing->kid, thing->resource_id));
    default:
      return {};
  }
}

void RecordAtThrone(Call& call, const Tile& place, std::string_view kind, std::vector<std::string> param) {
  auto& event = call.Make<db::ThroneEvent>(place.kid, place.x, place.y, call.NextId("throne_event"));
  event.time = call.Now();
  event.kind = kind;
  event.param = std::move(param);
}

OPERATION(KingdomWar, GetBattleLog) {
  constexpr size_t LinesTold = 50;
  const db::KingdomMap* site = ThingAt(call, {in.kingdom_id, in.map_x, in.map_y});
  Require(ThroneSiteOn(call, site).has_value(), refusal::NotFound);
  Json list = Json::Array();
  const auto events = call.All<db::ThroneEvent>(site->kid, site->map_x, site->map_y);
  for (auto event = events.rbegin(); event != events.rend() && list.Size() < LinesTold; ++event) {
    list.Add(Json::Object({{"time", (*event)->time}, {"key", (*event)->kind}, {"param", ToJson((*event)->param)}}));
  }
  call.payload = Json::Object({{"list", std::move(list)}});
}

}  // namespace server
