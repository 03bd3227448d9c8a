// The war for the throne. Monsters hold a new throne behind five locks: one at each tower, the last at the
// throne. After that peace and fights alternate, and whoever holds the throne long enough in a fight rules
// until the next.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/throne_event.h"
#include "server/db/tower_gun.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/news.h"
#include "server/features/login/players.h"
#include "server/features/mail/mail.h"
#include "server/features/march/reports.h"
#include "server/features/military/pension.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/points.h"
#include "server/features/throne/throne.h"
#include "server/op/kingdom_war.h"

namespace server {
namespace {

// Drives the throne and its towers through peace and fights, and lets troops take, hold and lose
// them. NextChange says when the throne is due, and changePhase then ends the fights, crowns a
// leader or begins new fights. Marches and rallies arrive in Storm or Reinforce, which both lead
// to Settle; the first troops on an empty site seize it, and Leave takes them out again. A held
// tower has a gun that fires at a foreign garrison in the throne. ThroneSiteOn gives a copy of a
// site, and several methods rely on its being older than their own changes.
std::string AllianceName(Call& call, int64_t allianceId) {
  const auto* alliance = call.Find<db::Alliance>(allianceId);
  return alliance ? alliance->name : "";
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
    // The holder is cleared before the garrison goes home, so that Leave, finding none, only takes
    // the marches out and doesn't write that somebody left.
    site.owner_uid = site.owner_alliance_id = 0;
    // A copy, because marches that leave are erased from the row's own troops.
    SendGarrisonHome(call, site.kid, Amounts(site.troops));
    site.protected_end_time = peaceEnd;
    site.state_change_time = 0;
  };
  reset(throne);
  for (const db::WonderTower* tower : call.All<db::WonderTower>(throne.kid)) {
    reset(call.Edit(*tower));
  }
}

/// Tells the leader of the winners that he now appoints the king, and where.
void CallUponLeader(Call& call, int64_t alliance) {
  if (const auto* winner = call.Find<db::Alliance>(alliance)) {
    Call leader = call.As(winner->alliance_creator_id);
    db::Mail& mail =
        DeliverMail(leader, "throne_won", {MailComponent("banner"), MailComponent("button", "throne_hq")});
    const int64_t hours = WholeConstant("kingdom_war_appoint_king_time") / Hour;
    mail.param.Set("subject", Json::Array({std::to_string(hours)}));
  }
}

/// The alliance that has held out appoints the next king. If its leader doesn't, he becomes king himself.
void EndFights(Call& call, db::Wonder& throne) {
  // Read first, since SetSites sets the holder to 0 on all sites. The log line with the owner's
  // name has to come before it for the same reason.
  const int64_t winner = throne.owner_alliance_id;
  WriteLog(call, winner, LogCategory::Battle, "wonder_occupy", {NameOf(call, throne.owner_uid)},
           PlaceInLog({throne.kid, throne.map_x, throne.map_y}));
  SetSites(call, throne, ThroneState::protecte, call.Now() + WholeConstant("kingdom_war_peace_duration"));
  Dethrone(call, throne);
  throne.king_alliance_id = winner;
  // Set after SetSites, which has just zeroed it. In a fight this field is the moment when the
  // holder wins; in peace it is the deadline for naming a king.
  throne.state_change_time = call.Now() + WholeConstant("kingdom_war_appoint_king_time");
  Proclaim(call, throne.kid, "id_news_throne_won", {AllianceName(call, winner)});
  CallUponLeader(call, winner);
}

bool IsKingMissing(const db::Wonder& throne) {
  return throne.state == ThroneState::protecte && throne.king_alliance_id != 0 && throne.king_uid == 0;
}

void CrownLeader(Call& call, db::Wonder& throne) {
  const auto* alliance = call.Find<db::Alliance>(throne.king_alliance_id);
  if (alliance == nullptr) {
    // The alliance is gone, so nobody is left to name a king. With 0 here IsKingMissing turns
    // false and NextChange moves on to the end of the peace; otherwise the deadline that has
    // passed would stay due.
    throne.king_alliance_id = 0;
    return;
  }
  Call leader = call.As(alliance->alliance_creator_id);
  Crown(leader);
}

// Nothing is due while monsters hold the throne or while a fight has no holder. In peace without a
// king the earlier time counts: with the deadline at 100 and the peace ending at 80, the result is
// 80. The leader is then crowned first, and the fights follow because the end of the peace is
// still due.
int64_t NextChange(const db::Wonder& throne) {
  if (throne.state == ThroneState::fighting) {
    return throne.owner_alliance_id != 0 ? throne.state_change_time : Never;
  }
  return throne.state != ThroneState::protecte ? Never
         : IsKingMissing(throne)               ? std::min(throne.state_change_time, throne.protected_end_time)
                                               : throne.protected_end_time;
}

// Asks in the same order as NextChange, so that each due time meets its own case. The last branch
// is the end of a peace, as the remaining states are never due.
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
  // An empty site has alliance 0, which the player's can't be here, so it counts as an enemy's: it
  // can be attacked but not reinforced. For a player of alliance 7 at a site held by 7, only
  // asFriend = true fits.
  return site && site->state == ThroneState::fighting && alliance != 0 &&
         (site->alliance == alliance) == asFriend;
}

void Seize(Call& call, const db::March& march) {
  const bool isTower = ThingAt(call, EndOf(march))->resource_type == tile_type::WonderTower;
  if (!isTower) {
    Proclaim(call, march.kid, "id_news_throne_seized", {NameOf(call, march.uid)});
    if (constexpr size_t MostHelpers = 5; !IsNeighbour(call, march.uid)) {
      CallNeighboursTo(call, EndOf(march), "reinforce", MostHelpers);
    }
  }
  WriteLog(call, march.owner_alliance_id, LogCategory::Battle,
           isTower ? "wonder_tower_occupy" : "wonder_occupying", {NameOf(call, march.uid)},
           PlaceInLog(EndOf(march)));
  EditThroneSite(call, EndOf(march), [&](auto& site) {
    site.owner_uid = march.uid;
    site.owner_alliance_id = march.owner_alliance_id;
    // The full time runs anew with each seizure. Allies who arrive later don't touch it, because
    // Settle seizes only an empty site.
    site.state_change_time = call.Now() + WholeConstant("kingdom_war_throne_occupy_duration");
    // The parameter is auto&, so decltype gives a reference type. Compared with plain
    // db::WonderTower this would never be true, and no tower would get its gun.
    if constexpr (std::is_same_v<decltype(site), db::WonderTower&>) {
      call.Make<db::TowerGun>(site.kid, site.tower_id).next_shot =
          call.Now() + WholeConstant("kingdom_war_tower_interval");
    }
  });
}

void Settle(Call& call, db::March& march) {
  const auto site = ThroneSiteOn(call, ThingAt(call, EndOf(march)));
  // A site lists one march for each player, by his uid. A second one has to merge with the first,
  // or the entry below would overwrite it.
  if (JoinOwnTroops(call, march, site->troops)) {
    return;
  }
  if (site->troops.empty()) {
    Seize(call, march);
  }
  EditThroneSite(call, EndOf(march), [&](auto& site) { site.troops[march.uid] = march.march_id; });
  Stay(call, march, MarchState::holding_wonder);
  BeginStay(call, march);
}

void Reinforce(Call& call, db::March& march) {
  const bool isFirst = ThroneSiteOn(call, ThingAt(call, EndOf(march)))->troops.empty();
  RecordAtThrone(call, EndOf(march), isFirst ? "hold" : "reinforce", {NameOf(call, march.uid)});
  Settle(call, march);
}

/// Without its last troops a site is nobody's again. One that has been lost is already.
void Leave(Call& call, db::March& march) {
  const auto held = ThroneSiteOn(call, ThingAt(call, EndOf(march)));
  if (!held || held->troops.Get(march.uid) != march.march_id) {
    return;
  }
  CountStay(call, march);
  EditThroneSite(call, EndOf(march), [&](auto& site) {
    site.troops.erase(march.uid);
    // The last march out of a held site clears the holder; out of a site already lost it is only
    // erased. If the owner goes and others remain, the first entry left takes over, while the
    // alliance and the running time stay as they are.
    if (site.troops.empty() && site.owner_alliance_id != 0) {
      site.owner_uid = site.owner_alliance_id = 0;
      RecordAtThrone(call, EndOf(march), "leave", {NameOf(call, march.uid)});
    } else if (!site.troops.empty() && site.owner_uid == march.uid) {
      site.owner_uid = site.troops.begin()->first;
    }
  });
}

/// Gives whether the garrison is beaten, and on its way home.
bool BeatGarrison(Call& call, db::March& march, const ThroneSite& site) {
  const auto garrison = GarrisonOf(call, march.kid, site.troops);
  if (garrison.empty()) {
    return true;
  }
  const std::string defender = AllianceName(call, site.alliance);
  const Battle battle = Assault(call, march, {.marches = garrison});
  CountBattle(call, battle);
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
  // This is the copy from before the battle, so it is empty only if nobody stood there on arrival.
  // After a won battle the log has its battle_win instead.
  if (site->troops.empty()) {
    RecordAtThrone(call, EndOf(march), "hold", {NameOf(call, march.uid)});
  }
  // The stormers become reinforcements, the kind that has Leave as its way out. Settle reads the
  // site anew for each: the first to find it empty seizes it, and later ones join.
  for (db::March* settler :
       SettleAfterFight(call, march, MarchType::reinforce, MarchSubType::wonder_reinforce)) {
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
     .start = [](Call& call, db::March& march) { RequirePlaceForTroops(call, march); },
     .arrive = &Reinforce,
     .leave = &Leave});
const RallyTarget rallyOnThrone(
    {.type = rally_type::Pvp,
     .suits = [](Call& call, const db::KingdomMap& target) { return IsFoughtOver(call, &target, false); },
     .fight = &Storm,
     .nameOfTarget = &NameOfThroneSite,
     .isHostile = true});

/// Only allies hold a site together.
const OnDeed leaveThrone(deed::LeftAlliance, [](Call& call, const Deed&) {
  for (const db::March* march : OwnMarches(call)) {
    // The state that Settle has given; marches still under way are left alone here.
    if (march->state == MarchState::holding_wonder) {
      GoHome(call, *march);
    }
  }
});

// ---- A tower fires at whoever holds the throne, unless he holds the tower too ----

Amounts FelledByShot(const Amounts& troops) {
  Amounts fallen;
  for (const auto& [unit, count] : troops) {
    // A percentage of each kind, rounded down, then capped. At 5 percent and a cap of 100, 19
    // soldiers lose none (95 / 100 is 0), 600 lose 30, and 4000 lose 100 instead of 200.
    if (const int64_t hit = count * WholeConstant("kingdom_war_tower_attack") / 100; hit > 0) {
      fallen[unit] = std::min(hit, WholeConstant("kingdom_war_tower_attack_max"));
    }
  }
  return fallen;
}

/// Only of the first shot at a march: the tower goes on firing.
void ReportShot(Call& owner, const db::March& march, const db::WonderTower& tower) {
  int64_t& told = owner.Make<db::ThroneScore>(march.kid, owner.uid).march_under_fire;
  // Stores this march and compares it with the one told before: after 0, march 7 brings a mail,
  // its next hits bring none, and a later march 9 brings one again.
  if (std::exchange(told, march.march_id) != march.march_id) {
    SetPlace(DeliverMail(owner, "tower_fires", {MailComponent("banner")}), tower.kid, tower.map_x,
             tower.map_y);
  }
}

/// It counts like a battle with whoever holds the tower.
void HitGarrison(Call& call, const db::WonderTower& tower, const Amounts& troops) {
  Call gunner = call.As(tower.owner_uid);
  Battle shot{.attackers = {FighterOf(gunner, ArmyOfPlayer(gunner, {}), {})}};
  for (const db::March* row : GarrisonOf(call, tower.kid, troops)) {
    db::March& march = call.Edit(*row);
    Call owner = call.As(march.uid);
    const Amounts fallen = FelledByShot(march.troops);
    shot.defenders.push_back(FighterOf(owner, ArmyOfPlayer(owner, march.troops), fallen));
    shot.defenderFallen += fallen;
    // Must follow the lines above: the fallen are a share of the full count, and the fighter is
    // described with the army he had before the shot.
    march.troops -= fallen;
    march.troops_sentto_hospital += SufferLosses(owner, fallen).wounded;
    EarnPension(owner, {}, fallen);
    if (Sum(fallen) > 0) {
      ReportShot(owner, march, tower);
    }
  }
  EarnPension(gunner, shot.defenderFallen, {});
  CountBattle(call, shot);
}

const OnDue<db::TowerGun> fireAtThrone(&db::TowerGun::next_shot, [](Call& call, db::TowerGun& gun) {
  const auto& tower = call.Get<db::WonderTower>(gun.kid, gun.tower_id);
  // The gun of a tower that nobody holds goes away, and Seize makes a new one. This also ends the
  // firing after a fight, since SetSites clears all holders.
  if (tower.owner_alliance_id == 0) {
    return call.Remove(gun);
  }
  gun.next_shot = call.Now() + WholeConstant("kingdom_war_tower_interval");
  const auto& throne = call.Get<db::Wonder>(gun.kid);
  if (throne.owner_alliance_id != 0 && throne.owner_alliance_id != tower.owner_alliance_id) {
    HitGarrison(call, tower, throne.troops);
    call.Push(Audience::Kingdom(gun.kid), "wonder_tower_attack",
              Json::Object({{"tower_id", gun.tower_id}, {"kid", gun.kid}}));
  }
});

}  // namespace

void BeginFights(Call& call, db::Wonder& throne) {
  ++throne.fight_index;
  ForgetWarPoints(call, throne.kid);
  // Holders are cleared here, so NextChange gives Never until somebody seizes the throne. The
  // rivals are called afterwards, as troops can be sent only to a site in the fighting state.
  SetSites(call, throne, ThroneState::fighting, 0);
  Proclaim(call, throne.kid, "id_news_throne_fights");
  CallRivalsToThrone(call, throne.kid);
}

std::optional<ThroneSite> ThroneSiteOn(Call& call, const db::KingdomMap* thing) {
  if (thing == nullptr) {
    return {};
  }
  const auto describe = [](int64_t tower, const auto* site) -> std::optional<ThroneSite> {
    if (site == nullptr) {
      return {};
    }
    // A copy, which later changes to the row don't reach. The cast needs the tower's states to
    // have the same numbers as the throne's.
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

std::string NameOfThroneSite(Call& call, const db::Rally& rally) {
  const auto site = ThroneSiteOn(call, ThingAt(call, {rally.kid, rally.map_x, rally.map_y}));
  return site && site->tower != 0 ? "throne_rally_tower" : "throne_rally_throne";
}

void RecordAtThrone(Call& call, const Tile& place, std::string_view kind, std::vector<std::string> param) {
  auto& event = AddToLog<db::ThroneEvent>(call, "throne_event", place.kid, place.x, place.y);
  event.time = call.Now();
  event.kind = kind;
  event.param = std::move(param);
}

OPERATION(KingdomWar, GetBattleLog) {
  const db::KingdomMap* site = ThingAt(call, {in.kingdom_id, in.map_x, in.map_y});
  // Also refuses an empty tile, so that site is not null below.
  Require(ThroneSiteOn(call, site).has_value(), refusal::NotFound);
  Json list = Json::Array();
  const auto events = call.All<db::ThroneEvent>(site->kid, site->map_x, site->map_y);
  for (auto event = events.rbegin(); event != events.rend() && list.Size() < LinesOfLog; ++event) {
    list.Add(Json::Object(
        {{"time", (*event)->time}, {"key", (*event)->kind}, {"param", ToJson((*event)->param)}}));
  }
  call.payload = Json::Object({{"list", std::move(list)}});
}

}  // namespace server
