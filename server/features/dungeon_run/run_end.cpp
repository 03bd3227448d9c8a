// The end of a run: its score, what the player takes home, resets and sweeps.
#include "server/features/dungeon_run/run_end.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "server/db/dungeon_package.h"
#include "server/db/user_info_ext.h"
#include "server/features/dungeon/maze.h"
#include "server/features/dungeon_run/ranking.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/features/shop/orders.h"
#include "server/op/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/table/benefits.h"
#include "server/table/dungeon_difficult.h"
#include "server/table/dungeon_item.h"
#include "server/table/dungeon_main.h"
#include "server/table/dungeon_secret.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// The same key that StartRun sets to 0. Its count is filled in by EndRun, since pieces come and go
// during a run.
constexpr const char* Equipment = "dungeon_score_type_1_name";

/// By score type: the points of a single one, as the client has them.
OrderedMap<std::string, int64_t> PointsAt(const DungeonDifficulty& difficulty) {
  const int64_t monster = WholeConstant("dungeon_monster_score_base"),
                boss = WholeConstant("dungeon_boss_score_base");
  // Monsters worn down by a skill are worth a part of the full points, cut to a whole number: 15
  // at a rate of 0.5 gives 7.
  const auto worn = [](int64_t points, const char* rate) {
    return static_cast<int64_t>(static_cast<double>(points) * Constant(rate));
  };
  OrderedMap<std::string, int64_t> points{
      {Equipment, WholeConstant("dungeon_get_equip_score_base")},
      {feat::Monster, monster},
      {feat::Boss, boss},
      {feat::WornMonster, worn(monster, "dungeon_monster_grind_score_rate")},
      {feat::WornBoss, worn(boss, "dungeon_boss_grind_score_rate")},
      {feat::HiddenPlace, WholeConstant("dungeon_find_hide_score")}};
  for (auto& [type, each] : points) {
    constexpr double Inexactness = 1e-9;  // 2.2 * 100 is a little more than 220
    // Rounded up, after the cut for worn monsters: 15 at a rate of 0.5 is first 7, and a factor of
    // 1.5 makes it 10.5 and then 11. Without the small deduction, a product that should be exactly
    // 220 could become 221.
    each = static_cast<int64_t>(std::ceil(difficulty.scoreFactor * static_cast<double>(each) - Inexactness));
  }
  return points;
}

// A worn piece counts as one, a packed stack by its quantity; consumables and items without a row
// count nothing. Two worn pieces and a stack of 3 weapons make 5.
int64_t EquipmentOf(Call& call, const db::BeastDungeon& squad) {
  int64_t count = 0;
  for (const auto& [kind, item] : squad.equipment) {
    count += item != 0;
  }
  for (const auto* entry : call.All<db::DungeonPackage>()) {
    const auto* item = FindRow<table::DungeonItem>(entry->i_item);
    const bool isOwn = entry->uid == call.uid && entry->is_secret == squad.is_secret;
    count += isOwn && item && item->Type != "consumable" ? entry->quantity : 0;
  }
  return count;
}

// Only the types in PointsAt bring points; another key in the stats adds nothing. Four monsters at
// 10 and a boss at 100 make 140.
int64_t ScoreOf(const db::BeastDungeon& squad, const DungeonDifficulty& difficulty) {
  int64_t score = 0;
  for (const auto& [type, points] : PointsAt(difficulty)) {
    score += squad.stats.Get(type) * points;
  }
  return score;
}

/// A good run lets the player sweep its difficulty, a won one opens the next.
void OpenDifficulties(Call& call, const DungeonDifficulty& difficulty, int64_t score, bool isWon) {
  db::BeastDungeon& progress = ProgressIn(call, 0);
  // plunder_max_difficult holds an InternalId, so depths can only be compared through its row.
  // There is no row as long as nothing can be swept, and then a good enough score on any
  // difficulty sets it.
  const auto* sweepable = FindRow<table::DungeonDifficult>(progress.plunder_max_difficult);
  const auto& played = Row<table::DungeonDifficult>(difficulty.id);
  if (score >= played.PlunderMinScore && (!sweepable || sweepable->Difficult < played.Difficult)) {
    progress.plunder_max_difficult = played.InternalId;
  }
  // Winning an easier difficulty again opens nothing. The count may go one past the last row;
  // Enter then finds no difficulty for it and refuses.
  if (isWon && played.Difficult == progress.max_difficult) {
    ++progress.max_difficult;
    const auto& wards = Rows<table::DungeonSecret>();
    // The ward's depth is capped by the deepest row, because EnterSecret needs a row for exactly
    // that depth. The table must not be empty, as the result is dereferenced.
    const auto& deepest = *std::ranges::max_element(wards, {}, &table::DungeonSecret::Difficult);
    // Once it is open, the secret ward is as deep as what the squad has mastered, not as what comes next.
    const bool isWardOpen = progress.max_difficult > WholeConstant("dungeon_secret_unlock_dungeon_diff");
    // If the ward unlocks at 3, winning 2 sets it to 3, which is what EnterSecret asks for.
    // Winning 3 leaves it at 3, and winning 4 makes it 4.
    ProgressIn(call, 1).max_difficult =
        std::min(isWardOpen ? played.Difficult : progress.max_difficult, deepest.Difficult);
    // Has to follow the increase above, since the places of both squads depend on the new
    // max_difficult.
    OpenPlaces(call);
  }
}

int64_t PeriodOfResets() {
  return WholeConstant("dungeon_enter_times_recover_speed") * Day;
}

// reset_recover_time, the moment when the last spent reset is back, is what counts; reset_num is
// derived from it. A period that has begun still costs a whole reset: with 3 days each, 4 days
// missing mean 2 resets missing, so 1 of 3 is left. The maximum is worked out anew, as benefits
// can change it.
void CountResets(Call& call, db::BeastDungeon& progress) {
  const int64_t missing = std::max<int64_t>(0, progress.reset_recover_time - call.Now());
  progress.reset_max = BoostedDown(call, "calc_dungeon_enter_times");
  progress.reset_num =
      std::max<int64_t>(0, progress.reset_max - (missing + PeriodOfResets() - 1) / PeriodOfResets());
}

void UseReset(Call& call, db::BeastDungeon& progress) {
  // The stored number may be out of date, so it is counted before the check, and again below once
  // the time has moved.
  CountResets(call, progress);
  Require(progress.reset_num > 0, "No reset is left.");
  // Resets come back one after another. With 2 days still to wait and a period of 3, the new time
  // is 5 days away; if none was missing, the old time is past and the wait starts now.
  progress.reset_recover_time = std::max(call.Now(), progress.reset_recover_time) + PeriodOfResets();
  CountResets(call, progress);
}

bool IsHidden(const db::Dungeon& run, int64_t room) {
  return std::ranges::find(run.maze.hidden_path, room) != run.maze.hidden_path.end();
}

/// How much of a floor is still to be done, by its rooms with monsters or chests: 1 where nobody has been yet.
double ShareLeft(const db::Dungeon& run) {
  // A set, so that a room with both monsters and a chest counts once.
  std::set<int64_t> left;
  for (const auto* guarded : {&run.maze_ext.monster_list, &run.maze_ext.boss_list}) {
    for (const auto& [room, group] : *guarded) left.insert(room);
  }
  for (const auto& [room, chest] : run.maze_ext.treasure_list) {
    if (!IsHidden(run, room)) left.insert(room);
  }
  // An explored room in which something is left belongs to the part still to be done, and must not
  // be counted on both sides.
  const auto done = std::ranges::count_if(run.maze_ext.explored_list,
                                          [&left](int64_t room) { return !left.contains(room); });
  // Six rooms left and two done give 0.75. A floor with nothing left gives 0, which also avoids
  // dividing 0 by 0.
  return left.empty() ? 0 : static_cast<double>(left.size()) / static_cast<double>(std::ssize(left) + done);
}

/// A sweep begins on the floor on which the squad is. It brings what lies in the chests from there on, but for
/// those that only a blast reaches, and the coins of that part.
void FinishSweep(Call& call, const db::UserJob&) {
  db::BeastDungeon& progress = ProgressIn(call, 0);
  db::Dungeon& run = FloorOf(call, 0);
  const auto& difficulty = Row<table::DungeonDifficult>(run.i_difficult);
  double swept = 0;  // floors
  // Floors count from 1 and DungeonId from 0. The first pass takes the floor as the squad left it,
  // so its share may be below 1; the later floors are made in the same row, one after the other.
  for (auto floor = static_cast<size_t>(run.dungeon_floor); floor <= difficulty.DungeonId.size(); ++floor) {
    if (floor > static_cast<size_t>(run.dungeon_floor)) {
      run.i_dungeon = difficulty.DungeonId[floor - 1];
      MakeFloor(call, run);
    }
    const double share = ShareLeft(run);
    for (const auto& [room, chest] : run.maze_ext.treasure_list) {
      if (!IsHidden(run, room)) PutIntoBackpack(call, 0, chest);
    }
    // A floor's monsters are scaled by the share that was left: 0.75 of 10 is 7.5 and counts as 8.
    const auto monsters = static_cast<double>(Row<table::DungeonMain>(run.i_dungeon).PlunderMonsterNum);
    progress.stats[feat::Monster] += std::llround(share * monsters);
    swept += share;
  }
  // As long as the job's id is set, Reset, Plunder and RequireNoRun answer that the squad is busy.
  progress.plunder_job_id = 0;
  // The coins are for a whole difficulty and are rounded once, at the end. With 1000 coins and 4
  // floors, half of the third floor and all of the fourth make 1.5 floors and 375 coins.
  progress.coin += std::llround(static_cast<double>(difficulty.PlunderCoinNum) * swept /
                                static_cast<double>(difficulty.DungeonId.size()));
  // Comes last, because the score is counted from the backpack and the stats filled above.
  EndRun(call, 0, run_state::Swept);
}

/// Empties the squad's hands for the next run.
void ClearRun(Call& call, int64_t secret) {
  for (const auto* entry : call.All<db::DungeonPackage>()) {
    if (entry->uid == call.uid && entry->is_secret == secret) {
      call.Remove(*entry);
    }
  }
  // The row of the run has to go with the rest: a secret squad is Playing again right away, and
  // together with a leftover run IsDown would still see it in the caves.
  if (const auto* run = call.Find<db::Dungeon>(call.uid, secret)) {
    call.Remove(*run);
  }
  // A copy and not a reference, since the row it comes from is about to be written anew.
  const db::BeastDungeon old = ProgressIn(call, secret);
  // Fields not named here fall back to their defaults: hp, coins, stats, equipment, benefits and
  // secret energy end with the run. A new field that should outlast a run must be added to this
  // list. The normal dungeon then waits for a reset, while the secret one has none and can be
  // entered again.
  call.Add(db::BeastDungeon{.uid = old.uid,
                            .is_secret = old.is_secret,
                            .max_difficult = old.max_difficult,
                            .squad = old.squad,
                            .reset_num = old.reset_num,
                            .reset_recover_time = old.reset_recover_time,
                            .reset_max = old.reset_max,
                            .state = secret ? run_state::Playing : run_state::Settled,
                            .plunder_max_difficult = old.plunder_max_difficult,
                            .ctime = old.ctime});
}

/// The rewards that the player has chosen; each id stands for one stack.
Amounts ChosenRewards(Call& call, const op::BeastDungeonTakeItem& in) {
  // The limit is on stacks, not on pieces: a stack of 20 takes one place.
  Require(std::ssize(in.item_list) <= BoostedDown(call, "calc_dungeon_take_reward_num"), refusal::TooMany);
  std::vector<const db::DungeonPackage*> stacks = call.All<db::DungeonPackage>();
  std::erase_if(stacks, [&](const db::DungeonPackage* stack) {
    return stack->uid != call.uid || stack->is_secret != in.is_secret || stack->take_away == 0;
  });
  Amounts rewards;
  for (const int64_t item : in.item_list) {
    // Each stack found is struck off, so naming an id twice needs two stacks of it. Stacks of 5
    // and 3 then add up to 8, and a third mention is refused.
    const auto stack = std::ranges::find(stacks, item, &db::DungeonPackage::i_item);
    Require(stack != stacks.end(), refusal::LackOfItems);
    rewards[item] += (*stack)->quantity;
    stacks.erase(stack);
  }
  return rewards;
}

// What goes over the maximum is lost: 95 and 10 with a maximum of 100 make 100.
void SaveSecretEnergy(Call& call, int64_t energy) {
  auto& user = call.Own<db::UserInfoExt>();
  user.dungeon_secret_energy =
      std::min(user.dungeon_secret_energy + energy, WholeConstant("dungeon_secret_energy_max"));
}

const OnJobEnd finishSweep(JobKind::DungeonSweep, &FinishSweep);
// Due when the next reset comes back, not the last one. With 3 missing, a period of 3 days and all
// back on day 9, the first returns on day 9 - 2 * 3 = 3, and CountResets then finds 2 missing.
const OnDue<db::BeastDungeon> bringResetBack(
    [](const db::BeastDungeon& progress) {
      const int64_t missing = progress.reset_max - progress.reset_num;
      return missing > 0 ? progress.reset_recover_time - (missing - 1) * PeriodOfResets() : Never;
    },
    &CountResets);
const OnDeed thankForFirstPayment(deed::PaidMoney, [](Call& call, const Deed&) {
  SetBenefits(call, "first_payment", {{IdOf<table::Benefits>("dungeon_enter_times"), 1}});
});
// Time has passed and benefits may have changed since the number was last stored.
const OnLogin countResets([](Call& call) { CountResets(call, ProgressIn(call, 0)); });
const OnNewPlayer seasonedExplorer(
    [](Call& call, Account account) {
      if (account == Account::Seasoned) {
        // A seasoned player starts as if he had already won once: difficulty 2 is open in both
        // dungeons, difficulty_1 can be swept, and the energy added is the price of one secret
        // run.
        ProgressIn(call, 0).max_difficult = ProgressIn(call, 1).max_difficult = 2;
        ProgressIn(call, 0).plunder_max_difficult = IdOf<table::DungeonDifficult>("difficulty_1");
        SaveSecretEnergy(call, WholeConstant("dungeon_secret_energy_cost"));
      }
    },
    OnNewPlayer::Stage::Last);

}  // namespace

// The state is set for both dungeons, but a secret run ends there, with no score, ranking or
// progress. The row of the run stays, since the summary and TakeItem still need it.
void EndRun(Call& call, int64_t secret, int64_t state) {
  db::BeastDungeon& squad = ProgressIn(call, secret);
  squad.state = state;
  if (secret == 1) {
    return;
  }
  const DungeonDifficulty difficulty = DifficultyOf(FloorOf(call, secret).i_difficult);
  // Must be counted before ScoreOf reads the stats.
  squad.stats[Equipment] = EquipmentOf(call, squad);
  // Kept with the squad until TakeItem pays it out. Winning difficulty 3 brings 3; a defeat or a
  // sweep brings 0.
  squad.secret_energy = state == run_state::Victory ? difficulty.difficult : 0;
  const int64_t score = ScoreOf(squad, difficulty);
  // A sweep gets a score for its summary, but neither enters the ranking nor opens anything.
  if (state != run_state::Swept) {
    std::vector<int64_t> beasts;
    for (const DungeonActorData& fighter : squad.attack) {
      beasts.push_back(fighter.i_beast);
    }
    EnterScore(call, score, beasts);
    OpenDifficulties(call, difficulty, score, state == run_state::Victory);
  }
}

// Does nothing while the state is Playing or Settled, so an operation can call it after any step
// without asking whether the run has ended.
void AddSummary(Call& call) {
  const db::BeastDungeon& squad = ProgressIn(call, 0);
  if (squad.state == run_state::Playing || squad.state == run_state::Settled) {
    return;
  }
  const DungeonDifficulty difficulty = DifficultyOf(FloorOf(call, 0).i_difficult);
  // This replaces the whole answer, so it comes first. "score" is then overwritten: the week's
  // best gives way to the score of this run.
  call.payload = PlaceInRanking(call);
  call.payload.Set("score", ScoreOf(squad, difficulty));
  call.payload.Set("stats", ToJson(squad.stats));
  call.payload.Set("stats_score", ToJson(PointsAt(difficulty)));
}

void SpendSecretEnergy(Call& call) {
  auto& user = call.Own<db::UserInfoExt>();
  user.dungeon_secret_energy -= WholeConstant("dungeon_secret_energy_cost");
  Require(user.dungeon_secret_energy >= 0, "You lack secret energy.");
}

OPERATION(BeastDungeon, GetInfo) {
  const db::BeastDungeon& progress = ProgressIn(call, 0);
  // progress refers to the same row, so the answer goes out with the resets counted for this
  // moment.
  CountResets(call, ProgressIn(call, 0));
  call.payload = PlaceInRanking(call);
  if (progress.state != run_state::Swept) {  // the gate shows the week's score until the sweep is settled
    AddSummary(call);
  }
}

OPERATION(BeastDungeon, GetSecret) {
  ProgressIn(call, 1);
}

// What happens depends on the state. A settled dungeon spends a reset and can be entered again; a
// squad in the caves gives up, which counts as a defeat; a run that is already over just shows its
// summary once more.
OPERATION(BeastDungeon, Reset) {
  db::BeastDungeon& progress = ProgressIn(call, 0);
  // A sweep also runs in the state Playing, so without this check a reset would be taken for
  // giving up.
  Require(progress.plunder_job_id == 0, refusal::Busy);
  if (progress.state == run_state::Settled) {
    UseReset(call, progress);
    progress.state = run_state::Playing;
    call.payload = {};  // an object would be the summary of a run
    return;
  }
  if (progress.state == run_state::Playing) {
    // Called for its refusal: Playing also means that no run has begun yet, and then there is
    // nothing to end.
    SquadIn(call, 0);
    EndRun(call, 0, run_state::Defeat);
  }
  AddSummary(call);
}

OPERATION(BeastDungeon, Plunder) {
  db::BeastDungeon& progress = ProgressIn(call, 0);
  const auto* highest = FindRow<table::DungeonDifficult>(progress.plunder_max_difficult);
  const auto* difficulty = FindRow<table::DungeonDifficult>(
      [&](const table::DungeonDifficult& row) { return row.Difficult == in.difficult; });
  // The player names a depth, while the progress holds a row's id, so both are looked up and
  // compared by Difficult.
  Require(highest && difficulty && difficulty->Difficult <= highest->Difficult, refusal::Locked);
  Require(progress.state == run_state::Playing && progress.plunder_job_id == 0, refusal::Busy);
  if (IsSquadIn(call, 0)) {  // that run ends: its points count, and its finds wait with those of the sweep
    // FinishSweep takes the difficulty from the row of the run, so a sweep can only carry on in
    // the one where the squad already is.
    Require(FloorOf(call, 0).i_difficult == difficulty->InternalId, refusal::Busy);
    EndRun(call, 0, run_state::Defeat);
    // EndRun has set Defeat, but FinishSweep is still to come and the dungeon must not look
    // finished before it. The stats start again for the sweep's own score, while coins already
    // earned stay and the sweep adds to them.
    progress.state = run_state::Playing;
    progress.stats = {};
  } else {  // the client reads the swept difficulty from the row of a run
    call.Add(db::Dungeon{.uid = call.uid, .i_difficult = difficulty->InternalId, .dungeon_floor = 1});
    FloorOf(call, 0).i_dungeon = difficulty->DungeonId.front();
    MakeFloor(call, FloorOf(call, 0));
  }
  // From here on IsDown is false although the run has a row, so the squad can neither fight nor go
  // down during the sweep.
  progress.plunder_job_id = StartJob(call, JobKind::DungeonSweep, WholeConstant("dungeon_plunder_cost_time"));
}

OPERATION(BeastDungeon, TakeItem) {
  const db::BeastDungeon& progress = ProgressIn(call, in.is_secret);
  const bool isOver = progress.state != run_state::Playing && progress.state != run_state::Settled;
  // A secret run has no reset: the player leaves it with what he takes.
  Require(isOver || (in.is_secret == 1 && call.Find<db::Dungeon>(call.uid, 1)), refusal::NotReady);
  // Paid before ClearRun, which removes the stacks and rewrites the row that progress refers to.
  // Coins and secret energy are read before that too.
  Grant(call, ChosenRewards(call, in));
  // Coins come on top of the chosen rewards and take up none of their number.
  if (progress.coin > 0) {
    Grant(call, IdOf<table::ResourceMain>("resource_dungeon_coin"), progress.coin);
  }
  SaveSecretEnergy(call, progress.secret_energy);
  ClearRun(call, in.is_secret);
}

}  // namespace server
