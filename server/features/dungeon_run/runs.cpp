// The squad, and its way down through the floors until the run is over.
#include "server/features/dungeon_run/runs.h"

#include <algorithm>

#include "server/features/beast/beasts.h"
#include "server/features/beast/growth.h"
#include "server/features/buildings/buildings.h"
#include "server/features/dungeon/maze.h"
#include "server/features/dungeon_run/run_end.h"
#include "server/features/economy/benefits.h"
#include "server/op/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/table/beast.h"
#include "server/table/beast_level.h"
#include "server/table/dungeon_difficult.h"
#include "server/table/dungeon_monster_group.h"
#include "server/table/dungeon_secret.h"
#include "server/table/dungeon_skill.h"

namespace server {
namespace {

// A place of the squad holds a beast's id, 0 when it is empty, or Locked. A test for more than 0
// therefore finds exactly the places with a beast.
constexpr int64_t PlacesOfSquad = 3, Locked = -1;

template <class Row>
DungeonDifficulty DifficultyFrom(const Row& row) {
  DungeonDifficulty difficulty{.id = row.InternalId,
                               .difficult = row.Difficult,
                               .floors = row.DungeonId,
                               .monsterCoins = row.NormalMonsterCoinNumBase,
                               .bossCoins = row.BossCoinNumBase,
                               .hiddenCoins = row.SpecialWayGetCoinNumBase};
  // Checked at compile time: a table without the column ScoreFactor keeps the factor of 1.
  if constexpr (requires { row.ScoreFactor; }) {
    difficulty.scoreFactor = row.ScoreFactor;
  }
  return difficulty;
}

// Joins the benefits of the beast's star, its rank and the common level of the player's beasts.
// The first list is copied, so adding to it leaves the table alone. A benefit found in several of
// them appears several times.
std::vector<Benefit> BenefitsBelow(Call& call, const db::Beast& beast) {
  std::vector<Benefit> benefits = StarOfBeast(beast.i_beast, beast.star)->DungeonBenefits;
  for (const auto* more : {&RankOfBeast(beast.i_beast, beast.rank)->DungeonBenefits,
                           &Row<table::BeastLevel>(std::to_string(LevelOfBeasts(call))).DungeonBenefits}) {
    benefits.insert(benefits.end(), more->begin(), more->end());
  }
  return benefits;
}

// Fixes a beast's strength for one run. The result is stored in the squad, so growth during the
// run does not change its attack or hitpoints.
DungeonActorData FighterFrom(Call& call, const db::Beast& beast) {
  const std::vector<Benefit> benefits = BenefitsBelow(call, beast);
  DungeonActorData fighter{.i_beast = beast.i_beast,
                           .attack = Boosted(call, "calc_dungeon_attack", 0, benefits)};
  fighter.hp = fighter.max_hp = static_cast<int64_t>(Boosted(call, "calc_dungeon_hitpoint", 0, benefits));
  for (const auto& [skill, rank] : Row<table::Beast>(beast.i_beast).SquadSkillConfig) {
    // A skill that asks for rank 3 is left out at rank 2.
    if (rank <= beast.rank) {
      fighter.skill.push_back(skill);
    }
  }
  return fighter;
}

/// The exploration skills that the squad's beasts have learnt, all ready.
void ChargeSkills(Call& call, db::BeastDungeon& squad) {
  squad.beast_dungeon_skill.clear();
  for (const DungeonActorData& fighter : squad.attack) {
    // Looks up the beast as it is now: a rank gained during a run can bring a new exploration
    // skill on the next floor, unlike the fighter's values.
    const auto& beast = OwnBeast(call, fighter.i_beast);
    // Made even for a beast that has learnt nothing, so that every fighter has an entry.
    auto& skills = squad.beast_dungeon_skill[fighter.i_beast].emplace();
    for (const auto& [skill, rank] : Row<table::Beast>(fighter.i_beast).DungeonSkillConfig) {
      if (rank <= beast.rank) {
        skills[skill] = {.charge = Row<table::DungeonSkill>(skill).Charge, .timestamp = call.Now()};
      }
    }
  }
}

// Skips empty and locked places. The squad shares one pool of hitpoints, the sum of its fighters'
// and full at the start: 300 and 200 make 500.
void GatherSquad(Call& call, db::BeastDungeon& squad) {
  squad.attack.clear();
  squad.max_hp = 0;
  for (const auto& [place, beast] : squad.squad) {
    if (beast > 0) {
      squad.attack.push_back(FighterFrom(call, OwnBeast(call, beast)));
      squad.max_hp += squad.attack.back().max_hp;
    }
  }
  Require(!squad.attack.empty(), "Choose a beast for your squad first.");
  squad.hp = squad.max_hp;
  // Goes through squad.attack, so the fighters must be gathered first.
  ChargeSkills(call, squad);
}

db::Dungeon& EnterFloor(Call& call, db::Dungeon& run, int64_t floor) {
  run.dungeon_floor = floor;
  // Floors count from 1 and the list from 0; at() throws for a floor outside it. The id is set
  // before MakeFloor builds the floor in the same row.
  run.i_dungeon = DifficultyOf(run.i_difficult).floors.at(static_cast<size_t>(floor - 1));
  MakeFloor(call, run);
  return run;
}

// All three conditions are needed. A finished run keeps its row until the rewards are taken, and a
// sweep has both the row and the state Playing, so only its job tells it apart.
bool IsDown(Call& call, const db::BeastDungeon& progress) {
  return progress.state == run_state::Playing && progress.plunder_job_id == 0 &&
         call.Find<db::Dungeon>(call.uid, progress.is_secret);
}

void GoDown(Call& call, int64_t secret) {
  db::BeastDungeon& squad = SquadIn(call, secret);
  db::Dungeon& run = FloorOf(call, secret);
  Require(IsWayDownFree(run), "The way down is guarded.");
  // With 4 floors, the squad goes from 3 to 4, and leaving 4 wins the run. A new floor readies the
  // exploration skills but heals nobody.
  if (run.dungeon_floor < std::ssize(DifficultyOf(run.i_difficult).floors)) {
    EnterFloor(call, run, run.dungeon_floor + 1);
    ChargeSkills(call, squad);
  } else {
    EndRun(call, secret, run_state::Victory);
  }
}

void RequireNoRun(Call& call, const db::BeastDungeon& progress) {
  Require(!IsDown(call, progress), "Your squad is in the caves.");
  // IsDown is false during a sweep, so that case needs its own refusal.
  Require(progress.plunder_job_id == 0, refusal::Busy);
}

const OnDeed countHiddenRoom(deed::FoundHiddenRoom, [](Call& call, const Deed& found) {
  CountFeat(call, found.subject, feat::HiddenPlace);
});
// AssignBeast takes a place without an entry as locked, so a player who has not won yet needs his
// first place written here.
const OnLogin openPlaces(&OpenPlaces);

}  // namespace

// The normal table is asked first, so an id must not occur in both tables: the secret row would
// never be found.
DungeonDifficulty DifficultyOf(int64_t id) {
  const auto* normal = FindRow<table::DungeonDifficult>(id);
  return normal ? DifficultyFrom(*normal) : DifficultyFrom(Row<table::DungeonSecret>(id));
}

db::BeastDungeon& ProgressIn(Call& call, int64_t secret) {
  Require(secret == 0 || secret == 1, refusal::BadArgument);
  auto& progress = call.Own<db::BeastDungeon>(secret);
  // The first difficulty is open from the start, whatever the row held.
  progress.max_difficult = std::max<int64_t>(progress.max_difficult, 1);
  return progress;
}

// Both squads get their places by the progress in the normal dungeon. The first place is open in
// any case, and one that no difficulty unlocks stays locked.
void OpenPlaces(Call& call) {
  const int64_t reached = ProgressIn(call, 0).max_difficult;
  for (int64_t place = 1; place <= PlacesOfSquad; ++place) {
    const auto* opensAt = FindRow<table::DungeonDifficult>(
        [=](const table::DungeonDifficult& row) { return row.UnlockBeastSlot == place; });
    const bool isOpen = place == 1 || (opensAt && reached >= opensAt->Difficult);
    for (const int64_t secret : {0, 1}) {
      int64_t& beast = ProgressIn(call, secret).squad[place];
      // A place that opens goes from -1 to 0, and a beast already there stays. A place that is not
      // open loses whatever it held.
      beast = !isOpen ? Locked : std::max<int64_t>(beast, 0);
    }
  }
}

db::BeastDungeon& SquadIn(Call& call, int64_t secret) {
  auto& progress = ProgressIn(call, secret);
  Require(IsDown(call, progress), "Your squad is not in the caves.");
  return progress;
}

bool IsSquadIn(Call& call, int64_t secret) {
  return IsDown(call, ProgressIn(call, secret));
}

db::Dungeon& FloorOf(Call& call, int64_t secret) {
  return call.Edit<db::Dungeon>(call.uid, secret);
}

void CountFeat(Call& call, int64_t secret, const std::string& feat, int64_t count) {
  auto& squad = ProgressIn(call, secret);
  const DungeonDifficulty difficulty = DifficultyOf(FloorOf(call, secret).i_difficult);
  squad.stats[feat] += count;
  // Worn monsters bring the same coins as fresh ones; only their points differ. Three monsters at
  // 5 coins add 15.
  squad.coin += count * (feat == feat::HiddenPlace                      ? difficulty.hiddenCoins
                         : feat == feat::Boss || feat == feat::WornBoss ? difficulty.bossCoins
                                                                        : difficulty.monsterCoins);
}

void HealSquad(db::BeastDungeon& squad, double share) {
  // Cut to whole hitpoints: a share of 0.25 of 1001 heals 250.
  const auto healed = static_cast<int64_t>(share * static_cast<double>(squad.max_hp));
  squad.hp = std::min(squad.max_hp, squad.hp + healed);
}

void StartRun(Call& call, int64_t secret, int64_t difficultyId) {
  db::BeastDungeon& squad = ProgressIn(call, secret);
  GatherSquad(call, squad);
  squad.stats = {};
  // The types are listed at 0 so that the summary names them even if nothing was done for them.
  // They match the keys of PointsAt.
  for (const char* feat : {"dungeon_score_type_1_name", feat::Monster, feat::Boss, feat::WornMonster,
                           feat::WornBoss, feat::HiddenPlace}) {
    squad.stats[feat] = 0;
  }
  // The row must exist with its difficulty before EnterFloor, which reads the list of floors from
  // it.
  EnterFloor(call, call.Add(db::Dungeon{.uid = call.uid, .is_secret = secret, .i_difficult = difficultyId}),
             1);
}

OPERATION(BeastDungeon, AssignBeast) {
  db::BeastDungeon& progress = ProgressIn(call, in.is_secret);
  RequireNoRun(call, progress);
  const int64_t beast = OwnBeast(call, in.i_beast).i_beast;
  // The default makes an unknown slot count as locked, so the assignment below cannot create a
  // place that OpenPlaces has not opened.
  Require(progress.squad.Get(in.slot, Locked) != Locked, refusal::Locked);
  // A beast can stand in one place of a squad. Only this dungeon's squad is searched, so the other
  // one may have the same beast. Whoever holds the chosen slot is replaced.
  Require(std::ranges::none_of(progress.squad, [=](const auto& place) { return place.second == beast; }),
          refusal::AlreadyDone);
  progress.squad[in.slot] = beast;
}

OPERATION(BeastDungeon, CancelAssignBeast) {
  db::BeastDungeon& progress = ProgressIn(call, in.is_secret);
  RequireNoRun(call, progress);
  // One test refuses an empty, a locked and an unknown slot.
  Require(progress.squad.Get(in.slot, Locked) > 0, refusal::NotFound);
  progress.squad[in.slot] = 0;
}

OPERATION(BeastDungeon, Enter) {
  const db::BeastDungeon& progress = ProgressIn(call, 0);
  // Coming back to a run under way starts nothing new, and the difficulty sent along is not looked
  // at.
  if (IsDown(call, progress)) {
    return ReturnBlasts(call, 0);  // the client has the floor
  }
  RequireNoRun(call, progress);
  Require(progress.state == run_state::Playing, "Reset the caves first.");
  const auto* difficulty = FindRow<table::DungeonDifficult>(
      [&](const table::DungeonDifficult& row) { return row.Difficult == in.diffcult; });
  // Both conditions matter: max_difficult can be past the last row, and a row can be deeper than
  // what is open.
  Require(difficulty && in.diffcult <= progress.max_difficult, refusal::Locked);
  Require(StrongholdLevel(call) >= difficulty->CityLevel, refusal::Locked);
  StartRun(call, 0, difficulty->InternalId);
  Report(call, deed::Explored, difficulty->InternalId);
}

OPERATION(BeastDungeon, EnterSecret) {
  const db::BeastDungeon& progress = ProgressIn(call, 1);
  if (IsDown(call, progress)) {
    return ReturnBlasts(call, 1);  // the client has the floor
  }
  // After a secret run the state stays at its result until TakeItem clears it, so the rewards come
  // before the next visit.
  Require(progress.state == run_state::Playing, refusal::NotReady);
  Require(progress.max_difficult >= WholeConstant("dungeon_secret_unlock_dungeon_diff"), refusal::Locked);
  SpendSecretEnergy(call);
  // The player has no choice of depth here: the ward is entered at its max_difficult.
  const auto* difficulty = FindRow<table::DungeonSecret>(
      [&](const table::DungeonSecret& row) { return row.Difficult == progress.max_difficult; });
  Require(difficulty, refusal::NotFound);
  StartRun(call, 1, difficulty->InternalId);
}

OPERATION(BeastDungeon, EnterNext) {
  GoDown(call, 0);
  // Adds something only if the last floor was left and the run is won.
  AddSummary(call);
}

OPERATION(BeastDungeon, EnterNextSecret) {
  GoDown(call, 1);
}

OPERATION(BeastDungeon, Battle) {
  db::BeastDungeon& squad = SquadIn(call, in.is_secret);
  db::Dungeon& run = FloorOf(call, in.is_secret);
  Require(HasMonsters(run, in.room), "There is nobody to fight here.");
  // A lost fight and a squad without hitpoints both end the run as a defeat, and the room stays as
  // it is.
  if (in.param.is_win == 0 || in.param.hp == 0) {
    squad.hp = 0;
    EndRun(call, in.is_secret, run_state::Defeat);
  } else {
    squad.hp = std::min(in.param.hp, squad.max_hp);
    const bool wereWorn = run.monster.contains(in.room);  // only a skill leaves a room's monsters there
    // A boss room counts as one feat, while other rooms count the sum over their monster group.
    if (run.maze_ext.boss_list.contains(in.room)) {
      CountFeat(call, in.is_secret, wereWorn ? feat::WornBoss : feat::Boss);
    } else {
      const int64_t group = run.maze_ext.monster_list.Get(in.room);
      CountFeat(call, in.is_secret, wereWorn ? feat::WornMonster : feat::Monster,
                Sum(Row<table::DungeonMonsterGroup>(group).MonsterId));
    }
    // Comes after the feat is counted, since the room's boss and monster lists are read for it.
    ClearRoom(call, run, in.room);
  }
  if (in.is_secret == 0) {
    AddSummary(call);
  }
}

}  // namespace server
