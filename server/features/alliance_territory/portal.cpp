// The portal of an alliance: members charge it, an officer calls a boss, and rallies fight him until he falls
// or leaves.
#include "server/features/alliance_territory/portal.h"

#include <cmath>

#include "server/db/boss_damage.h"
#include "server/db/city_ext.h"
#include "server/db/portal_donor.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/features/mail/mail.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_boss.h"
#include "server/table/alliance_boss_main.h"
#include "server/table/alliance_boss_rank_section_type.h"
#include "server/table/alliance_portal_donate.h"
#include "server/table/npc_monster.h"

namespace server {
namespace {

using Portal = db::AlliancePortal;

// Cost, reward, cool-down times and the energy limit all come from this one row. Donate stops at
// its PowerMax and SummonBoss asks for the same PowerMax, so a boss can be called exactly when the
// portal is full.
const table::AlliancePortalDonate& Donation() {
  return Row<table::AlliancePortalDonate>("alliance_portal_donate_1");
}

// Checks the title first, then that the portal is finished, and returns it for editing, so Donate
// and SummonBoss can change it directly.
Portal& RequirePortal(Call& call, int64_t leastTitle) {
  const int64_t alliance = RequireTitle(call, leastTitle).alliance_id;
  const auto* portal = call.Find<Portal>(alliance);
  Require(portal && portal->state == Portal::EnumState::complete, "Your alliance has no portal.");
  return call.Edit(*portal);
}

/// A donor who has waited long enough has no cool-down any more.
Json CoolDownOf(Call& call) {
  const auto* donor = call.Find<db::PortalDonor>(call.uid);
  // A missing donor and an expired cool-down both give 0. The next line relies on that: it reads
  // the donor only when the end isn't 0, and then there is one.
  const int64_t end = donor && donor->cd > call.Now() ? donor->cd : 0;
  return Json::Object({{"cd", end}, {"can_donation", end != 0 ? donor->can_donation : 0}});
}

// ---- The boss ----

/// Stronger than any single army: it takes several rallies.
Amounts TroopsOfBoss(const table::AllianceBossMain& boss) {
  constexpr int64_t HealthOfOneArmy = 100'000;
  // Whole armies only: a health of 250'000 gives twice the monster's troops, and anything below
  // 200'000 gives them once.
  return ArmyOfMonster(boss.AllianceBoss).troops * std::max<int64_t>(1, boss.Health / HealthOfOneArmy);
}

/// Those who have fought him, the strongest first.
std::vector<const db::BossDamage*> RankingOf(Call& call, int64_t allianceId) {
  auto ranking = call.All<db::BossDamage>(allianceId);
  // Equal scores keep the order in which they were read, and still get different ranks, because
  // callers count positions.
  std::ranges::stable_sort(ranking, std::greater(), &db::BossDamage::score);
  return ranking;
}

// Runs for a slain boss and for one who has left. The gifts for the kill depend on isSlain, those
// for the rank don't. Rewards are drawn anew for each fighter, so two of them can get different
// ones.
void RewardFighters(Call& call, const Portal& portal, const table::AllianceBossMain& boss, bool isSlain) {
  int64_t rank = 0;
  for (const db::BossDamage* damage : RankingOf(call, portal.alliance_id)) {
    ++rank;
    Amounts gift;
    if (isSlain) {
      gift += AmountsOf(boss.KillRewardsItem) + AmountsOf(boss.KillRewardsResource) +
              DrawRewards(call, boss.RewardCollect);
    }
    for (const auto& section : Rows<table::AllianceBossRankSectionType>()) {
      // Both ends of a section belong to it: with RankMin 2 and RankMax 5, ranks 2 and 5 are
      // rewarded and rank 6 isn't.
      if (section.AttackRankRewardGroup == boss.AttackRankRewardGroup && section.RankMin <= rank &&
          rank <= section.RankMax) {
        gift += AmountsOf(section.RankReward) + AmountsOf(section.RankResource);
      }
    }
    // Whoever ends up with nothing, such as a rank outside the sections when the boss has left,
    // gets no mail at all.
    if (!gift.empty()) {
      Call fighter = call.As(damage->uid);
      AttachGift(fighter, DeliverMail(fighter, isSlain ? "portal_boss_slain" : "portal_boss_gone"), gift);
    }
  }
}

/// The ranking stays until the next boss comes.
void EndBoss(Call& call, Portal& portal, bool isSlain) {
  // The row has to be looked up before i_alliance_boss is cleared below.
  const auto& boss = Row<table::AllianceBossMain>(portal.i_alliance_boss);
  RewardFighters(call, portal, boss, isSlain);
  if (isSlain) {
    auto& alliance = call.Edit<db::Alliance>(portal.alliance_id);
    // Only a boss at the alliance's highest level opens the next one: slaying level 3 at
    // boss_level 3 gives 4, while slaying level 2 at boss_level 5 leaves 5.
    alliance.boss_level = std::max(alliance.boss_level, boss.BossLevel + 1);
  }
  // Zero means that no boss is here. It stops the timer of leavePortal, turns back marches that
  // arrive later, and lets SummonBoss pass once cd_time is over and the energy is back.
  portal.i_alliance_boss = 0;
  portal.boss_hp = 0;
  portal.cd_time = call.Now() + boss.CdTime;
  CallOffRallies(call, {portal.kid, portal.map_x, portal.map_y});
}

/// What one rally has done, to each of its members.
void ReportAttack(Call& call, const db::March& attack, const Portal& portal, const Battle& battle,
                  const std::vector<int64_t>& damages, int64_t damage) {
  // The portal already holds the health after this fight, so left_hp is what remains and damage is
  // what this rally alone took.
  Json defender = Json::Object(
      {{"i_alliance_boss", portal.i_alliance_boss}, {"reduce_hp", damage}, {"left_hp", portal.boss_hp}});
  std::vector<Json> stats;
  // The damages are matched to the attackers by index, so both lists must keep the same order.
  for (size_t i = 0; i < battle.attackers.size(); ++i) {
    const BattlePlayer& told = battle.attackers[i].told;
    Json member = FaceOf(call, told.uid);
    member.Set("troops_num", Sum(told.start_troops));
    member.Set("damage", damages[i]);
    stats.push_back(MailComponent("alliance_boss_stats", "", std::move(member)));
  }
  // Unlike reduce_hp, total_damage covers all rallies against this boss: with a Health of 500'000
  // and 350'000 left it is 150'000.
  const Json result = Json::Object(
      {{"i_alliance_boss", portal.i_alliance_boss},
       {"rally_times", portal.boss_rally_times},
       {"total_damage", Row<table::AllianceBossMain>(portal.i_alliance_boss).Health - portal.boss_hp},
       {"msg_key", portal.boss_hp > 0 ? "mail_portal_boss_stands" : "mail_portal_boss_slain"}});
  // Everyone gets a mail of his own with the figures of all members; only AddOwnPart differs by
  // reader.
  for (const Fighter& fighter : battle.attackers) {
    Call reader = call.As(fighter.told.uid);
    db::Mail& mail = DeliverMail(
        reader, "portal_report",
        {MailComponent("banner"),
         MailComponent("alliance_boss_overview", "",
                       Json::Object({{"attacker", FaceOf(call, attack.uid)}, {"defender", defender}}))});
    for (const Json& member : stats) {
      mail.data.Add(member);
    }
    mail.data.Add(MailComponent("alliance_boss_result_detail", "", result));
    mail.data.Add(TroopsSummary(battle, Role::Attacker));
    AddOwnPart(reader, mail, battle.attackers);
    mail.data.Add(DetailsButton(battle, Role::Attacker));
  }
}

// The boss's troops are what is really fought; his health is worked out from them afterwards. The
// losses stay in the portal, so the next rally meets him as this one left him.
void FightPortalBoss(Call& call, db::March& attack) {
  const auto* row = call.Find<Portal>(attack.owner_alliance_id);
  if (row == nullptr || row->i_alliance_boss == 0) {
    return TurnBack(call, attack);  // another rally was faster
  }
  Portal& portal = call.Edit(*row);
  const auto& boss = Row<table::AllianceBossMain>(portal.i_alliance_boss);
  Army army = ArmyOfMonster(boss.AllianceBoss);
  // The monster's own troops are replaced by those still standing from the larger army that
  // SummonBoss gave him.
  army.troops = portal.boss_troops;
  army.isWornDown = true;
  const Battle battle = FightMarch(call, attack, army);
  portal.boss_troops -= battle.defenderFallen;
  // Health follows the share of troops left: with a Health of 500'000 and 7'000 of 10'000 troops
  // standing, 350'000 remain. Multiplying first keeps the share from being rounded to 0, and the
  // max avoids a division by zero.
  const int64_t left =
      boss.Health * Sum(portal.boss_troops) / std::max<int64_t>(1, Sum(portal.boss_start_troops));
  // Taken as the drop in health, so the damages of all rallies add up to the boss's full Health
  // when he falls.
  const int64_t damage = portal.boss_hp - left;
  portal.boss_hp = left;
  ++portal.boss_rally_times;

  int64_t strength = 0;
  for (const Fighter& fighter : battle.attackers) {
    strength += Sum(fighter.told.start_troops);
  }
  std::vector<int64_t> damages;
  for (const Fighter& fighter : battle.attackers) {
    // Shared by the troops that each member brought, not by what they felled: of 150'000 damage,
    // 3'000 troops get 112'500 and 1'000 troops get 37'500. Fractions are dropped.
    damages.push_back(damage * Sum(fighter.told.start_troops) / std::max<int64_t>(1, strength));
    db::BossDamage& score = call.Make<db::BossDamage>(portal.alliance_id, fighter.told.uid);
    score.i_boss = portal.i_alliance_boss;
    // Scores add up over the rallies against one boss; SummonBoss removes them before the next.
    score.score += damages.back();
  }
  ReportAttack(call, attack, portal, battle, damages, damage);
  WriteLog(call, portal.alliance_id, LogCategory::Event, left == 0 ? "boss_attack_win" : "boss_attack_fail",
           {NameOf(call, attack.uid)}, PlaceInLog(EndOf(attack)));
  WithdrawFromFight(call, attack);
  // This must come last: EndBoss clears i_alliance_boss, which the report still needs, and hands
  // out rewards by scores that must include this rally.
  if (left == 0) {
    EndBoss(call, portal, true);
  }
}

// The tile's type is checked before its alliance_id is used to look for a portal. Only members of
// the portal's own alliance may rally against the boss.
bool IsOwnPortalWithBoss(Call& call, const db::KingdomMap& thing) {
  const auto* portal =
      thing.resource_type == tile_type::AlliancePortal ? call.Find<Portal>(thing.alliance_id) : nullptr;
  return portal && portal->i_alliance_boss != 0 && portal->alliance_id == AllianceOf(call);
}

// Counted from when the player joined this alliance. The limit itself is enough: with a constant
// of 24, someone may take part exactly 24 hours after joining.
void RequireOldFriend(Call& call, const db::Rally& rally) {
  const int64_t joined = call.Get<db::AllianceRoster>(rally.alliance_id, call.uid).join_time;
  Require(call.Now() >= joined + WholeConstant("alliance_boss_need_join_alliance_time") * Hour,
          "You joined this alliance too recently.");
}

// Ties the functions above to rallies of this type. The name is read from the portal's present
// boss, so it can be asked for only while he is there.
const RallyTarget portalBoss({.type = rally_type::AllianceBoss,
                              .suits = &IsOwnPortalWithBoss,
                              .enlist = &RequireOldFriend,
                              .fight = &FightPortalBoss,
                              .nameOfTarget = [](Call& call, const db::Rally& rally) {
                                const auto& portal = call.Get<Portal>(rally.alliance_id);
                                const auto& boss = Row<table::AllianceBossMain>(portal.i_alliance_boss);
                                return Row<table::NpcMonster>(boss.AllianceBoss).Name;
                              }});

// The boss leaves at the boss_end_time that SummonBoss has set. If he is slain earlier, the
// cleared i_alliance_boss turns the due time into Never, so he isn't ended twice.
const OnDue<Portal> leavePortal(
    [](const Portal& portal) { return portal.i_alliance_boss != 0 ? portal.boss_end_time : Never; },
    [](Call& call, Portal& portal) { EndBoss(call, portal, false); });

/// Every alliance can call the weakest boss.
void OpenFirstBoss(Call& call, const Deed& joined) {
  auto& alliance = call.Edit<db::Alliance>(joined.subject);
  // This runs whenever someone joins, so the max keeps a level that the alliance has already
  // earned.
  alliance.boss_level = std::max<int64_t>(1, alliance.boss_level);
}

/// Members who are neighbours give something now and then.
void ChargePortal(Call& call) {
  // The cost is granted first, so that Donate can take it from the neighbour like from anyone
  // else.
  Grant(call, Donation().ItemCost);
  call.Run(op::AllianceBossDonate{});
}

/// Neighbours only help in the rallies against him.
int64_t PowerOfPlayers(Call& call, int64_t allianceId) {
  int64_t power = 0;
  for (const int64_t uid : MembersOf(call, allianceId)) {
    power += IsNeighbour(call, uid) ? 0 : PowerOf(call.Get<db::CityExt>(uid).total_troop);
  }
  return power;
}

/// The strongest one whom its players can beat, or else the weakest.
const table::AllianceBossMain& SuitableBoss(Call& call, const db::Alliance& alliance) {
  // Sorted by power rather than by level. Of two bosses with equal power, the first one read is
  // kept.
  std::map<int64_t, const table::AllianceBossMain*> byPower;
  for (const auto& boss : Rows<table::AllianceBossMain>()) {
    if (boss.BossLevel <= alliance.boss_level) {
      byPower.emplace(PowerOf(TroopsOfBoss(boss)), &boss);
    }
  }
  // Finds the first boss who is stronger than the players, then steps back one. With powers 100,
  // 300 and 900, players of 500 or of exactly 300 get the 300, and players of 50 get the 100. At
  // least one boss must be within the alliance's boss_level, or there is nothing to return.
  const auto tooStrong = byPower.upper_bound(PowerOfPlayers(call, alliance.alliance_id));
  return *(tooStrong == byPower.begin() ? tooStrong : std::prev(tooStrong))->second;
}

// Energy, cool-down and a boss who is already here aren't looked at: SummonBoss checks them
// itself.
void CallBossAsLeader(Call& neighbour) {
  for (const int64_t uid : LeadersOfPlayers(neighbour)) {
    Call leader = neighbour.As(uid);
    const auto& boss = SuitableBoss(neighbour, neighbour.Get<db::Alliance>(AllianceOf(leader)));
    Intend(neighbour, uid, 1, op::AllianceBossSummonBoss{.i_alliance_boss = boss.InternalId});
  }
}

const OnDeed openFirstBoss(deed::JoinedAlliance, &OpenFirstBoss);
const Habit chargePortal("charge_portal", 2 * Minute, &ChargePortal);
const Habit callBossAsLeader("call_portal_boss", 10 * Minute, &CallBossAsLeader);

}  // namespace

// Counts as a boss who has left: ranks are rewarded, but there are no gifts for a kill and no new
// level.
void SendBossAway(Call& call, Portal& portal) {
  if (portal.i_alliance_boss != 0) {
    EndBoss(call, portal, false);
  }
}

OPERATION(AllianceBoss, GetInfo) {
  RequireTitle(call, title::Vassal);
  call.payload.Set("cool_down", CoolDownOf(call));
}

OPERATION(AllianceBoss, Donate) {
  Portal& portal = RequirePortal(call, title::Vassal);
  const auto& donation = Donation();
  db::PortalDonor& donor = call.Own<db::PortalDonor>();
  // The lock is can_donation, not cd: a player may give again while cd still runs, as long as
  // can_donation is 0 or past.
  Require(call.Now() >= donor.can_donation, "You have to wait before you can give again.");
  Require(portal.energy < donation.PowerMax, "The portal is full.");
  Pay(call, donation.ItemCost);
  Grant(call, donation.Reward);
  // What goes beyond PowerMax is lost, while the donor still pays and is rewarded in full.
  portal.energy = std::min(donation.PowerMax, portal.energy + donation.RewardAlliancePortalPowerValue);
  donor.cd = std::max(donor.cd, call.Now()) + donation.AddCdTime;
  // The lock comes as soon as one more gift would exceed MaxCdTime, and lasts until the whole
  // cool-down is over. With AddCdTime 10 and MaxCdTime 30, gifts in quick succession bring cd to
  // 10, 20 and 30; only after the third is 30 + 10 more than 30, so the donor waits 30.
  donor.can_donation = donor.cd - call.Now() + donation.AddCdTime > donation.MaxCdTime ? donor.cd : 0;
  call.payload.Set("cool_down", CoolDownOf(call));
}

OPERATION(AllianceBoss, ClearDonateCd) {
  db::PortalDonor& donor = call.Own<db::PortalDonor>();
  Require(donor.cd > call.Now(), refusal::AlreadyDone);
  // Begun units are paid in full: 150 left at a DiamondTimeRatio of 60 is 2.5, which costs 3
  // diamonds.
  const double minutes = static_cast<double>(donor.cd - call.Now()) /
                         static_cast<double>(std::max<int64_t>(1, Donation().DiamondTimeRatio));
  PayDiamonds(call, static_cast<int64_t>(std::ceil(minutes)));
  donor.cd = donor.can_donation = 0;
}

OPERATION(AllianceBoss, SummonBoss) {
  Portal& portal = RequirePortal(call, title::Duke);
  const auto& boss = Row<table::AllianceBossMain>(in.i_alliance_boss);
  const auto& alliance = call.Get<db::Alliance>(portal.alliance_id);
  Require(alliance.boss_level >= boss.BossLevel, refusal::Locked);
  Require(portal.i_alliance_boss == 0, "The boss is here already.");
  Require(call.Now() >= portal.cd_time, refusal::NotReady);
  Require(portal.energy >= Donation().PowerMax, "The portal needs more energy.");
  // EndBoss has left the last ranking for members to read. It goes now, so that scores for the new
  // boss start from nothing.
  for (const db::BossDamage* old : call.All<db::BossDamage>(portal.alliance_id)) {
    call.Remove(*old);
  }
  portal.energy = 0;
  portal.i_alliance_boss = boss.InternalId;
  portal.boss_hp = boss.Health;
  portal.boss_end_time = call.Now() + boss.LastTime;
  portal.boss_rally_times = 0;
  // boss_start_troops stays fixed as the measure for the health, while FightPortalBoss wears
  // boss_troops down.
  portal.boss_start_troops = portal.boss_troops = TroopsOfBoss(boss);
  WriteLog(call, portal.alliance_id, LogCategory::Event, "boss_start", {NameOf(call, call.uid)},
           PlaceInLog({portal.kid, portal.map_x, portal.map_y}));
  PostNotice(call, alliance.chat_channel, "alliance_boss_start",
             Json::Object({{"i_alliance_boss", boss.InternalId}}));
}

OPERATION(AllianceBoss, GetDamageRank) {
  const int64_t alliance = RequireTitle(call, title::Vassal).alliance_id;
  Json list = Json::Array();
  // Both stay 0 if nobody has fought; own also stays 0 for a member who isn't in the list.
  int64_t own = 0, boss = 0;
  for (const db::BossDamage* damage : RankingOf(call, alliance)) {
    const auto& user = call.Get<db::UserInfo>(damage->uid);
    const int64_t rank = std::ssize(list.Items()) + 1;
    list.Add(Json::Object({{"uid", damage->uid},
                           {"rank", rank},
                           {"name", user.name},
                           {"portrait", user.portrait},
                           {"icon", user.icon},
                           {"score", damage->score}}));
    own = damage->uid == call.uid ? rank : own;
    // Taken from the scores, because the portal no longer knows its boss once he is gone while the
    // ranking remains.
    boss = damage->i_boss;
  }
  call.payload = Json::Object({{"list", std::move(list)}, {"i_boss_id", boss}, {"self_rank", own}});
}

}  // namespace server
