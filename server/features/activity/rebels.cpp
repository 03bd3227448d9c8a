// The rebels' event. An officer challenges them, and they come wave by wave against the alliance's cities.
#include <algorithm>
#include <ranges>

#include "server/db/alliance.h"
#include "server/db/alliance_fortress.h"
#include "server/db/city.h"
#include "server/db/rebel_invasion.h"
#include "server/db/rebel_ranking.h"
#include "server/db/rebel_score.h"
#include "server/db/user_info.h"
#include "server/features/activity/events.h"
#include "server/features/activity/rewards.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/chat/chat.h"
#include "server/features/inventory/items.h"
#include "server/features/mail/mail.h"
#include "server/features/march/combat.h"
#include "server/features/march/reinforcement.h"
#include "server/features/march/reports.h"
#include "server/features/military/warlike_neighbours.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/activity.h"
#include "server/table/event_fallen_knight_difficult.h"
#include "server/table/event_fallen_knight_group.h"
#include "server/table/event_fallen_knight_main.h"
#include "server/table/event_fallen_knight_rank_reward.h"
#include "server/table/event_fallen_knight_score_req.h"

namespace server {
namespace {

// StartKnight creates the alliance's RebelInvasion, and BeginWave sends its first marches. When
// next_time comes, NextWave begins the following wave, or shares out the spoils once the table has
// no more. Meanwhile each march that arrives comes to Besiege, which lets the defenders fight and
// adds the points to both the invasion and the player's RebelScore. EndInvasions ranks alliances
// and players by these points when the event ends. A march carries its wave in its uid, as
// NoPlayer plus the level, and by that the fight finds the wave again.
constexpr std::string_view Rebels = "Knight";
constexpr int64_t AllianceRanking = 0, PlayerRanking = 1;
constexpr size_t NamesKept = 5;
constexpr int64_t LastChance = 12 * Hour;  // before the event's end

const table::EventFallenKnightMain* WaveNumbered(int64_t level) {
  // Null past the last wave, which is how NextWave notices the end. The levels must count from 1
  // without gaps, as BeginWave uses each up to the current one.
  return FindRow<table::EventFallenKnightMain>(
      [=](const table::EventFallenKnightMain& wave) { return wave.Level == level; });
}

const table::EventFallenKnightDifficult& Difficulty(const db::RebelInvasion& invasion) {
  return Row<table::EventFallenKnightDifficult>(std::to_string(invasion.difficult));
}

int64_t BestScoreOf(Call& call, int64_t alliance) {
  // Goes over the invasions of all runs, past ones too; 0 if the alliance has none.
  int64_t best = 0;
  for (const db::RebelInvasion* invasion : call.All<db::RebelInvasion>()) {
    best = invasion->alliance_id == alliance ? std::max(best, invasion->score) : best;
  }
  return best;
}

const db::RebelInvasion* InvasionOf(Call& call, const db::EventRun& run) {
  return call.Find<db::RebelInvasion>(run.run_id, AllianceOf(call));
}

Json TellOfRebels(Call& call, const db::EventRun& run) {
  const db::RebelInvasion* invasion = InvasionOf(call, run);
  Json told = invasion ? ToJson(*invasion) : Json::Object();
  told.Set("max_score", BestScoreOf(call, AllianceOf(call)));
  return told;
}

Army ArmyOfWave(const db::RebelInvasion& invasion, const table::EventFallenKnightMain& wave) {
  Army army = ArmyOfMonster(wave.NpcId);
  // The monster gives the mix of troops, the wave their number. Multiplying before dividing loses
  // little: three kinds of 100 each and 1000 wanted give 333 each, and the 1 missing goes to the
  // first kind. The monster needs at least one kind of troops, as the first is used unasked.
  const auto wanted =
      static_cast<int64_t>(static_cast<double>(wave.TroopCount) * Difficulty(invasion).TroopsRate);
  army.troops = army.troops * wanted / std::max<int64_t>(1, Sum(army.troops));
  army.troops.begin()->second += wanted - Sum(army.troops);  // what the division has left over
  return army;
}

/// The challenge's difficulty doesn't count: whoever is strong enough for a wave gets what was called.
bool IsSparedBy(Call& call, const table::EventFallenKnightMain& wave, int64_t uid) {
  return !IsNeighbour(call, uid) && IsSpared(call, uid, wave.TroopCount);
}

/// The commanders each choose a city, those of real players first.
std::vector<int64_t> TargetsOf(Call& call, int64_t alliance, const table::EventFallenKnightMain& wave,
                               int64_t commanders) {
  std::vector<int64_t> members = MembersOf(call, alliance);
  // The order matters: spared members go first, then real players move to the front, and then the
  // list is cut. With 3 commanders, 4 neighbours and 2 players of whom one is spared, the targets
  // are the other player and 2 neighbours.
  std::erase_if(members, [&](int64_t uid) { return IsSparedBy(call, wave, uid); });
  std::ranges::stable_partition(members, [&](int64_t uid) { return !IsNeighbour(call, uid); });
  // At least one is wanted even if the table says 0, but the list can be shorter, or empty if
  // everybody is spared.
  members.resize(std::min(members.size(), static_cast<size_t>(std::max<int64_t>(1, commanders))));
  return members;
}

/// The one that a wave of that type marches against; null without any.
const db::AllianceFortress* FortressOf(Call& call, int64_t alliance) {
  const auto fortresses = call.All<db::AllianceFortress>(alliance);
  const auto standing = std::ranges::find_if(
      fortresses, [](const db::AllianceFortress* fortress) { return fortress->complete_time > 0; });
  return standing == fortresses.end() ? nullptr : *standing;
}

int64_t TimeOnTheWay(const table::EventFallenKnightMain& wave) {
  constexpr int64_t LastPartOfWave = 4;  // of which a quarter is left when the rebels arrive
  // An InvadeTime of 400 gives 300 on the way. The quarter is what is rounded down: 10 gives 10 -
  // 2 = 8.
  return wave.InvadeTime - wave.InvadeTime / LastPartOfWave;
}

db::March& SendRebels(Call& call, const db::RebelInvasion& invasion, const table::EventFallenKnightMain& wave,
                      const Tile& goal) {
  // The level goes into the uid; Besiege and ReportDefence subtract NoPlayer to get it back. What
  // the march is aimed at is left to SendWave, which completes the returned row.
  auto& march = call.Make<db::March>(goal.kid, NoPlayer + wave.Level, call.NextId("march"));
  march.type = MarchType::attack;
  march.start_troops = march.troops = ArmyOfWave(invasion, wave).troops;
  march.opp_alliance_id = invasion.alliance_id;
  march.start_x = invasion.x;
  march.start_y = invasion.y;
  march.end_x = goal.x;
  march.end_y = goal.y;
  march.speed = 1;
  Stay(call, march, MarchState::marching, TimeOnTheWay(wave));
  return march;
}

void SendWave(Call& call, const db::RebelInvasion& invasion, const table::EventFallenKnightMain& wave) {
  constexpr int64_t AgainstFortress = 3;
  // Without a standing fortress such a wave goes on below and attacks cities instead.
  const auto* fortress = wave.Type == AgainstFortress ? FortressOf(call, invasion.alliance_id) : nullptr;
  if (fortress != nullptr) {
    auto& march = SendRebels(call, invasion, wave, {fortress->kid, fortress->map_x, fortress->map_y});
    march.sub_type = MarchSubType::alliance_building_attack;
    // opp_uid isn't set here, and by that DefendersAgainst tells a fortress from a city.
    march.opp_id = fortress->i_alliance_building;
    march.opp_resource_type = tile_type::AllianceFortress;
    return;
  }
  for (const int64_t uid : TargetsOf(call, invasion.alliance_id, wave, wave.CommanderCount)) {
    const auto& city = call.Get<db::City>(uid);
    auto& march = SendRebels(call, invasion, wave, {city.kid, city.map_x, city.map_y});
    march.sub_type = MarchSubType::city_attack;
    march.opp_uid = march.opp_id = uid;
    march.opp_resource_type = tile_type::City;
  }
}

/// Where the next wave gathers: some way off, on open ground. Without a city to attack it stays where it is.
void MoveCamp(Call& call, db::RebelInvasion& invasion, const table::EventFallenKnightMain& wave) {
  // For a wave against cities this is the first one that SendWave picks too, so the camp lies near
  // a place that is attacked.
  const std::vector<int64_t> targets = TargetsOf(call, invasion.alliance_id, wave, 1);
  if (targets.empty()) {
    return;
  }
  const auto& city = call.Get<db::City>(targets.front());
  const Tile wish{city.kid, city.map_x + 12 + call.Random(10), city.map_y - 12 + call.Random(24)};
  // If no free site is found, the wish itself is taken.
  const Tile camp = FreeSiteNear(call, wish, 2).value_or(wish);
  invasion.x = camp.x;
  invasion.y = camp.y;
}

void BeginWave(Call& call, db::RebelInvasion& invasion) {
  const auto& wave = *WaveNumbered(invasion.level);
  // Added up from the first attack and not from now, so delays don't pile up. With waves of 300
  // and 400, the one after level 2 is due at attack_time + 700.
  invasion.next_time = invasion.attack_time;
  for (int64_t level = 1; level <= invasion.level; ++level) {
    invasion.next_time += WaveNumbered(level)->InvadeTime;
  }
  // Before the marches are sent, for they start at the camp.
  MoveCamp(call, invasion, wave);
  SendWave(call, invasion, wave);
}

/// Those of every level that is reached.
Amounts SpoilsFor(Call& member, int64_t own, int64_t alliance) {
  Amounts spoils;
  for (const auto& level : Rows<table::EventFallenKnightScoreReq>()) {
    // Both scores must suffice, and every row reached adds its share. With 120 own points and 900
    // of the alliance, a row asking 100 and 500 counts, one asking 200 and 800 doesn't.
    if (own >= level.NeedSelfScore && alliance >= level.NeedAllianceScore) {
      spoils += AmountsOf(level.RewardItem) + AmountsOf(level.RewardResource) +
                DrawRewards(member, level.RewardCollect);
    }
  }
  return spoils;
}

void ShareSpoils(Call& call, const db::RebelInvasion& invasion) {
  for (const int64_t uid : MembersOf(call, invasion.alliance_id)) {
    Call member = call.As(uid);
    // A member without a row has 0 points and can still get the levels that ask none of his own.
    const auto* own = call.Find<db::RebelScore>(invasion.run_id, uid);
    const Amounts spoils =
        IsNeighbour(call, uid) ? Amounts() : SpoilsFor(member, own ? own->score : 0, invasion.score);
    if (!spoils.empty()) {
      // NextWave has already counted past the last wave, so level - 1 is the last one that came.
      PutAside(member, "rebels_beaten", spoils, {std::to_string(invasion.level - 1)});
    }
  }
}

void NextWave(Call& call, db::RebelInvasion& invasion) {
  // Counted up before asking whether such a wave exists. At the end the level is thus one past the
  // last wave, and is_end keeps the row from coming due again.
  ++invasion.level;
  if (WaveNumbered(invasion.level) == nullptr) {
    invasion.is_end = 1;
    ShareSpoils(call, invasion);
  } else {
    BeginWave(call, invasion);
  }
  // Sent for a further wave and for the end alike, and after the changes, so that the members get
  // the new state.
  call.Push(Audience::Alliance(invasion.alliance_id), "fallen_knight_next_attack", ToJson(invasion));
}

/// What each defender has lost. They share the kills by their numbers, and the first has led them: his are the
/// points.
std::vector<Json> DefendersInReport(Call& call, const Battle& battle, double killed, int64_t score) {
  int64_t all = 0;
  for (const Fighter& fighter : battle.defenders) {
    all += Sum(fighter.told.start_troops);
  }
  std::vector<Json> sections;
  for (const Fighter& fighter : battle.defenders) {
    const BattlePlayer& told = fighter.told;
    // Shares go by the troops a defender began with. If half of the rebels fell, defenders with
    // 300 and 100 troops get 37 and 12 percent, rounded down. The 1 keeps a defence without troops
    // from dividing by zero.
    const double share =
        static_cast<double>(Sum(told.start_troops)) / static_cast<double>(std::max<int64_t>(1, all));
    Json status = FaceOf(call, told.uid);
    status.Set("lost_troops", Sum(fighter.Dead()));
    status.Set("wounded_troops", Sum(told.wounded_troops));
    status.Set("power_lost", PowerOf(fighter.Dead()));
    status.Set("kill_ratio", static_cast<int64_t>(100 * killed * share));
    // The first defender gets the score, and exchange leaves 0 for those who follow.
    status.Set("score", std::exchange(score, 0));
    sections.push_back(MailComponent("knight_memeber_stats", "", std::move(status)));
  }
  return sections;
}

/// Everybody who has defended the place gets it.
void ReportDefence(Call& owner, const db::March& march, const Battle& battle, double killed, int64_t score) {
  const int64_t level = march.uid - NoPlayer;
  const int64_t percent = static_cast<int64_t>(100 * killed);
  Json defender = FaceOf(owner, owner.uid);
  defender.Set("key", "mail_knights_met");
  defender.Set("param", Json::Array({std::to_string(level)}));
  const Json knights = Json::Object({{"k", march.kid},
                                     {"x", march.start_x},
                                     {"y", march.start_y},
                                     {"level", level},
                                     {"start_troops", Sum(march.start_troops)},
                                     {"lost_troops", Sum(battle.attackerFallen)},
                                     {"lost_ratio", std::to_string(percent) + "%"}});
  const Json overview =
      MailComponent("knight_overview", "", Json::Object({{"attacker", knights}, {"defender", defender}}));
  // Built once, since every reader gets the same sections; his own part is added for each in the
  // loop.
  const std::vector<Json> defenders = DefendersInReport(owner, battle, killed, score);
  for (const Fighter& fighter : battle.defenders) {
    Call reader = owner.As(fighter.told.uid);
    db::Mail& mail = DeliverMail(reader, "knights_report", {ReplayBanner(battle, Role::Defender), overview});
    for (const Json& section : defenders) {
      mail.data.Add(section);
    }
    AddOwnPart(reader, mail, battle.defenders);
  }
}

/// A city, or the troops in a fortress.
Garrison DefendersAgainst(Call& call, const db::March& march) {
  if (march.opp_uid != 0) {
    Call owner = call.As(march.opp_uid);
    return {owner.uid, ReinforcementsOf(owner)};
  }
  // If the fortress has gone since, the garrison is empty and Besiege ends without a fight.
  const auto* fortress = call.Find<db::AllianceFortress>(march.opp_alliance_id, march.opp_id);
  return {.marches =
              fortress ? GarrisonOf(call, fortress->kid, fortress->troops) : std::vector<const db::March*>()};
}

/// The points go by how many of them fall, to the city's owner or to the one who leads the fortress's troops.
void Besiege(Call& call, db::March& march) {
  const db::EventRun* run = RunningEvent(call, Rebels);
  const auto* held = run ? call.Find<db::RebelInvasion>(run->run_id, march.opp_alliance_id) : nullptr;
  const auto* wave = WaveNumbered(march.uid - NoPlayer);
  const Garrison garrison = DefendersAgainst(call, march);
  // Nothing happens, and no points are given, when the event is over, the invasion has been
  // removed, or a fortress has no troops in it.
  if (held == nullptr || wave == nullptr || (garrison.cityOwner == 0 && garrison.marches.empty())) {
    return;
  }
  if (garrison.cityOwner != 0 && IsSparedBy(call, *wave, garrison.cityOwner)) {
    return;  // he has raised a shield, or lost too many soldiers since the wave set out
  }
  Call owner = call.As(garrison.cityOwner != 0 ? garrison.cityOwner : garrison.marches.front()->uid);
  Army army = ArmyOfMonster(wave->NpcId);
  army.side.name = "Rebels";  // the replay has no row's name for an attacker
  // The march has the number that ArmyOfWave scaled by the difficulty; the monster alone has just
  // the mix.
  army.troops = march.troops;
  const Battle battle = Withstand(call, army, garrison);
  Announce(call, march, battle.isAttackerWin ? "march_win" : "march_defeat");
  // The fallen as a share of those who came, so it must be taken before the march loses them
  // below.
  const double killed = static_cast<double>(Sum(battle.attackerFallen)) /
                        static_cast<double>(std::max<int64_t>(1, Sum(march.troops)));
  march.troops -= battle.attackerFallen;
  // A wave worth 1000, half of it killed, at a rate of 1.5 gives 750; fractions are dropped.
  const auto score =
      static_cast<int64_t>(static_cast<double>(wave->Score) * killed * Difficulty(*held).ScoreRate);
  call.Edit(*held).score += score;
  // Relies on Make giving back a row that exists, so a player's points add up over the waves. He
  // gets the same score that the alliance got above.
  auto& own = call.Make<db::RebelScore>(run->run_id, owner.uid);
  own.alliance_id = march.opp_alliance_id;
  own.score += score;
  ReportDefence(owner, march, battle, killed, score);
}

void Retreat(Call& call, db::March& march) {
  // Kept before the start is overwritten, since start and end change places.
  const Tile camp = StartOf(march);
  march.start_x = march.end_x;
  march.start_y = march.end_y;
  march.end_x = camp.x;
  march.end_y = camp.y;
  Stay(call, march, MarchState::goHome, FightSeconds + 30);
  // The stay covers the fight and the way back; start_time is put off so that the rebels set out
  // after the fight.
  march.start_time += FightSeconds;
}

struct NamedScore {
  std::string name;
  int64_t score;
  int64_t id = 0;  // of the alliance or the player
};

void KeepRanking(Call& call, int64_t kind, int64_t time, const std::vector<NamedScore>& places) {
  auto& ranking = call.Make<db::RebelRanking>(kind, time);
  for (const NamedScore& place : places) {
    // Takes the first names as they come, so the places must be sorted already. The points aren't
    // kept.
    if (ranking.names.size() < NamesKept) {
      ranking.names.push_back(place.name);
    }
  }
}

std::vector<NamedScore> RankedAlliances(Call& call, int64_t run) {
  std::vector<NamedScore> places;
  for (const db::RebelInvasion* invasion : call.All<db::RebelInvasion>(run)) {
    // An alliance that no longer exists gets no place.
    if (const auto* alliance = call.Find<db::Alliance>(invasion->alliance_id)) {
      places.push_back({alliance->name, invasion->score, alliance->alliance_id});
    }
  }
  std::ranges::stable_sort(places, std::greater(), &NamedScore::score);
  return places;
}

std::vector<NamedScore> RankedPlayers(Call& call, int64_t run) {
  std::vector<NamedScore> places;
  for (const db::RebelScore* own : call.All<db::RebelScore>(run)) {
    places.push_back({call.Get<db::UserInfo>(own->uid).name, own->score, own->uid});
  }
  std::ranges::stable_sort(places, std::greater(), &NamedScore::score);
  return places;
}

void RewardRank(Call& call, int64_t uid, int64_t kind, int64_t rank) {
  const auto* won =
      FindRow<table::EventFallenKnightRankReward>([=](const table::EventFallenKnightRankReward& row) {
        // RankWith gives 0 to those without points, and 0 would otherwise pass the test against
        // RankMax.
        return rank > 0 && row.Type == kind && rank <= row.RankMax;
      });
  if (won != nullptr && !IsNeighbour(call, uid)) {
    std::vector<Reward> prize = won->RewardItem;
    prize.insert(prize.end(), won->RewardResource.begin(), won->RewardResource.end());
    Call member = call.As(uid);
    PutAside(member, kind == AllianceRanking ? "rebels_alliance_rank" : "rebels_rank", AmountsOf(prize),
             {std::to_string(rank)});
  }
}

/// Counts from 1; those with equal points share a rank. 0 without points.
int64_t RankWith(int64_t score, const std::vector<NamedScore>& places) {
  // Counts who is better, so the places needn't be sorted: 900, 700, 700 and 300 get the ranks 1,
  // 2, 2 and 4.
  return score == 0
             ? 0
             : 1 + std::ranges::count_if(places, [=](const NamedScore& one) { return one.score > score; });
}

void EndInvasions(Call& call, db::EventRun& run) {
  const auto alliances = RankedAlliances(call, run.run_id);
  const auto players = RankedPlayers(call, run.run_id);
  KeepRanking(call, AllianceRanking, run.end_time, alliances);
  KeepRanking(call, PlayerRanking, run.end_time, players);
  for (const NamedScore& alliance : alliances) {
    for (const int64_t uid : MembersOf(call, alliance.id)) {
      // Whoever is a member at this moment is rewarded by the alliance's rank, even with no points
      // of his own.
      RewardRank(call, uid, AllianceRanking, RankWith(alliance.score, alliances));
    }
  }
  for (const NamedScore& player : players) {
    RewardRank(call, player.id, PlayerRanking, RankWith(player.score, players));
  }
}

/// Other alliances fight as well, unseen.
void LetOthersFight(Call& call, db::EventRun& run) {
  for (const db::Alliance* alliance : call.All<db::Alliance>()) {
    const auto members = MembersOf(call, alliance->alliance_id);
    const bool isPlayed = std::ranges::any_of(members, [&](int64_t uid) { return !IsNeighbour(call, uid); });
    // Alliances with a real player must challenge the rebels themselves: a row made here would
    // make StartKnight refuse them as already done. Alliance 1 is left out too.
    if (isPlayed || alliance->alliance_id == 1) {
      continue;
    }
    auto& invasion = call.Make<db::RebelInvasion>(run.run_id, alliance->alliance_id);
    invasion.attack_time = run.start_time;
    // Marked as ended, so no wave comes due for it; the scores drawn below are the whole fight.
    invasion.is_end = invasion.difficult = 1;
    for (const int64_t uid : members) {
      auto& own = call.Make<db::RebelScore>(run.run_id, uid);
      own.alliance_id = alliance->alliance_id;
      own.score = 40 + call.Random(400);
      invasion.score += own.score;
    }
  }
}

const EventKind rebels(
    {.name = Rebels, .tell = &TellOfRebels, .begin = &LetOthersFight, .end = &EndInvasions});
const OnDue<db::RebelInvasion> nextWave(
    [](const db::RebelInvasion& invasion) { return invasion.is_end ? Never : invasion.next_time; },
    &NextWave);
/// Where neighbours lead, they begin it, and with the weakest rebels: not every member is strong.
void ChallengeAsLeader(Call& neighbour) {
  for (const int64_t leader : LeadersOfPlayers(neighbour)) {
    Intend(neighbour, leader, 1, op::ActivityStartKnight{.difficult = 1});
  }
}
const Habit challengeAsLeader("challenge_rebels", 10 * Minute, &ChallengeAsLeader);
const OnDeed leaveRuins(deed::Disbanded, [](Call& call, const Deed& disbanded) {
  // With the row gone no further wave comes due, and rebels still on their way find no invasion in
  // Besiege and don't fight.
  for (const db::RebelInvasion* invasion : call.All<db::RebelInvasion>()) {
    if (invasion->alliance_id == disbanded.subject) {
      call.Remove(*invasion);
    }
  }
});

MarchKind SiegeKind(MarchSubType subType) {
  // The test in suits lets in just the uids above NoPlayer, such as SendRebels makes from the
  // levels, so ordinary players can't send such a march.
  return MarchKind(
      {.type = MarchType::attack,
       .subType = subType,
       .suits = [](Call& call, const db::KingdomMap* target) { return call.uid > NoPlayer && target; },
       .arrive = &Besiege,
       .disperse = &Retreat,
       .hasTroops = false,
       .isOfRebels = true});
}
const MarchKind sieges[] = {SiegeKind(MarchSubType::city_attack),
                            SiegeKind(MarchSubType::alliance_building_attack)};
const OnNewWorld pastRankings([](Call& call) {
  // KeepRanking neither sorts nor keeps points, so the order written below is the order that is
  // stored.
  const int64_t lastTime = call.Today() - 7 * Day;
  KeepRanking(call, AllianceRanking, lastTime,
              {{"Thornwood Coven", 4200}, {"Round Table", 3900}, {"Open Road", 1800}, {"Iron Crown", 900}});
  KeepRanking(call, PlayerRanking, lastTime,
              {{"Morgana", 1700}, {"Merlin", 1650}, {"Arwen", 820}, {"Percival", 640}, {"Bors", 500}});
});

}  // namespace

OPERATION(Activity, StartKnight) {
  const db::Alliance& alliance = RequireTitle(call, title::Duke);
  const db::EventRun* run = RunningEvent(call, Rebels);
  const auto* group = run ? FindRow<table::EventFallenKnightGroup>(run->i_group) : nullptr;
  // The hours count from the start of the run: with an EventTime of 72, the last challenge is
  // possible 60 hours after it.
  Require(group != nullptr && call.Now() <= run->start_time + group->EventTime * Hour - LastChance,
          "The rebels have left.");
  // One challenge per run: the row remains after the last wave.
  Require(call.Find<db::RebelInvasion>(run->run_id, alliance.alliance_id) == nullptr, refusal::AlreadyDone);
  // Asked for the first wave alone; a later one may find no city and then sends nobody against
  // any.
  Require(!TargetsOf(call, alliance.alliance_id, *WaveNumbered(1), 1).empty(),
          "The rebels find no city to attack: they spare those that are small, badly defended or shielded.");
  const auto& difficulty = Row<table::EventFallenKnightDifficult>(std::to_string(in.difficult));
  // Past runs count as well. The score must be above the limit: with 500 asked, 501 opens the
  // difficulty and 500 doesn't; 0 asks nothing.
  Require(difficulty.RequireScore == 0 || BestScoreOf(call, alliance.alliance_id) > difficulty.RequireScore,
          refusal::Locked);
  auto& invasion = call.Make<db::RebelInvasion>(run->run_id, alliance.alliance_id);
  // BeginWave works from attack_time, difficult and level, so they must be set before it is
  // called.
  invasion.attack_time = call.Now();
  invasion.difficult = in.difficult;
  invasion.level = 1;
  BeginWave(call, invasion);
  WriteLog(call, alliance.alliance_id, LogCategory::Event, "fallen_knight_start",
           {call.Get<db::UserInfo>(call.uid).name});
  TellAlliance(call, "fallen_knight_start", Json::Object({{"time", TimeOnTheWay(*WaveNumbered(1))}}));
  call.Push(Audience::Alliance(alliance.alliance_id), "fallen_knight_start", EntryOf(call, *run));
}

OPERATION(Activity, GetKnightInfo) {
  const db::EventRun* run = RunningEvent(call, Rebels);
  Require(run != nullptr, refusal::NotFound);
  call.payload = TellOfRebels(call, *run);
}

OPERATION(Activity, GetKnightScoreAndRank) {
  const db::EventRun* run = RunningEvent(call, Rebels);
  // Without a running event this tells zeros, where GetKnightInfo refuses.
  const auto* invasion = run ? InvasionOf(call, *run) : nullptr;
  const auto* own = run ? call.Find<db::RebelScore>(run->run_id, call.uid) : nullptr;
  call.payload = Json::Object(
      {{"user_score", own ? own->score : 0},
       {"user_rank", own ? RankWith(own->score, RankedPlayers(call, run->run_id)) : 0},
       {"alliance_score", invasion ? invasion->score : 0},
       {"alliance_rank", invasion ? RankWith(invasion->score, RankedAlliances(call, run->run_id)) : 0}});
}

// The latest event first.
OPERATION(Activity, GetKnightHistory) {
  const auto tell = [&call](int64_t kind) {
    const auto rankings = call.All<db::RebelRanking>(kind);
    Json history = Json::Array();
    for (const db::RebelRanking* ranking : std::views::reverse(rankings)) {
      history.Add(Json::Object({{"time", ranking->time}, {"rank", ToJson(ranking->names)}}));
    }
    return history;
  };
  call.payload =
      Json::Object({{"alliance_history", tell(AllianceRanking)}, {"user_history", tell(PlayerRanking)}});
}

}  // namespace server
