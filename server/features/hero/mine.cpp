// The heroes' mines: floors that dig, managers and supervisors who hurry them, and crystals that come by
// themselves.
#include "server/features/hero/mine.h"

#include <cmath>

#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hero/heroes.h"
#include "server/op/beast_mine.h"
#include "server/rules/operation.h"
#include "server/table/beast_mine.h"
#include "server/table/benefits.h"
#include "server/table/hero_mine_skill.h"
#include "server/table/hero_mine_type.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

constexpr int64_t Unlocking = 1;  // a floor's status
constexpr int64_t Unlocked = 2;

// What a mine has dug since the last collection: speed per hour times the time gone by, in whole
// crystals, and no more than the mine still holds. At speed 120, half an hour gives 60, but a mine
// with 50 left gives 50. The time comes from last_collect_time, which all mines of a player share.
int64_t Produced(const HeroMineDBData& mines, const HeroMineData& mine, int64_t now) {
  return std::min(mine.resource_amt, mine.gather_speed * (now - mines.last_collect_time) / Hour);
}

// Each change to the mines goes through here, because the collection settles what was dug at the
// old speeds before anything alters them. Without it, a new speed would also count for the time
// already past. A player without mines gets an empty set that starts counting now.
HeroMineDBData& MinesToEdit(Call& call) {
  CollectCrystals(call);
  auto& mines = call.Own<db::CityExt>().beast_mine;
  if (!mines) {
    mines.emplace().last_collect_time = call.Now();
  }
  return *mines;
}

HeroMineData& MineOf(HeroMineDBData& mines, int64_t index) {
  HeroMineData* mine = mines.mine_list.Find(index);
  Require(mine != nullptr, refusal::NotFound);
  return *mine;
}

// A floor that is still being opened is refused just like one that doesn't exist.
HeroMineFloorData& FloorOf(HeroMineData& mine, int64_t number) {
  HeroMineFloorData* floor = mine.floor_list.Find(number);
  Require(floor != nullptr && floor->status == Unlocked, refusal::NotFound);
  return *floor;
}

// The refusal is AlreadyDone because a missing row means that the floor has no such level: this is
// what an upgrade beyond the highest level meets.
const table::BeastMine& LevelOf(int64_t floor, int64_t level) {
  const auto* row = FindRow<table::BeastMine>(
      [&](const table::BeastMine& one) { return one.MineFloor == floor && one.MineLevel == level; });
  Require(row != nullptr, refusal::AlreadyDone);
  return *row;
}

// Values of the same benefit add up, and none gives 0, so callers can use 1 plus the sum as a
// factor.
double SumOf(const std::vector<Benefit>& benefits, std::string_view benefit) {
  double sum = 0;
  for (const Benefit& one : benefits) {
    sum += one.benefit_id == IdOf<table::Benefits>(benefit) ? one.benefit_value : 0;
  }
  return sum;
}

/// A manager hurries the whole mine, a supervisor his floor while his skill works.
void CountSpeeds(Call& call, HeroMineData& mine) {
  // The manager's benefits are looked up once and then counted for each open floor.
  std::vector<Benefit> managed;
  if (mine.manager_hero_id > 0) {
    managed = Row<table::HeroMineSkill>(KindOf(OwnHero(call, mine.manager_hero_id)).MineSkill).Benefit;
  }
  double speed = 0;
  for (auto& [number, floor] : mine.floor_list) {
    if (floor.status != Unlocked) {
      continue;
    }
    std::vector<Benefit> benefits = managed;
    // From its very end second on, the skill no longer counts. ChangeMines relies on this when it
    // recounts the speeds at that moment.
    if (floor.skill_end_time > call.Now()) {
      const auto& own = Row<table::HeroMineSkill>(floor.i_hero_mine_skill).Benefit;
      benefits.insert(benefits.end(), own.begin(), own.end());
    }
    const auto& level = LevelOf(number, floor.level);
    floor.excavate_speed = level.Excavate * (1 + SumOf(benefits, "mine_excavate_speed"));
    floor.transport_speed = level.Transport * (1 + SumOf(benefits, "mine_transport_speed"));
    // A crystal has to be dug and then carried, so the times for both add up, not the speeds.
    // Digging 60 and carrying 30 per hour gives 1 / (1/60 + 1/30) = 20, which is always less than
    // the slower of the two.
    floor.gather_speed = 1 / (1 / floor.excavate_speed + 1 / floor.transport_speed);
    speed += floor.gather_speed;
  }
  // The fraction is dropped only after all floors are added: two floors of 20.6 give 41, not 40.
  mine.gather_speed = static_cast<int64_t>(speed);
  // Counts from now, so resource_amt must have been settled up to now. With 1000 left at 400 per
  // hour the mine is empty in two and a half hours. A mine that doesn't dig would divide by zero
  // and gets the present time instead.
  mine.gather_finish_time =
      call.Now() + (mine.gather_speed > 0 ? mine.resource_amt * Hour / mine.gather_speed : 0);
}

bool IsManager(const db::Hero& hero) {
  return Row<table::HeroMineType>(KindOf(hero).MineType).Id == "manager";
}

int64_t CountManagers(const HeroMineDBData& mines) {
  return std::ranges::count_if(mines.mine_list,
                               [](const auto& mine) { return mine.second.manager_hero_id > 0; });
}

/// A supervisor whose skill cools down can't leave his floor.
void LeavePosts(Call& call, HeroMineDBData& mines, int64_t heroId) {
  for (auto& [index, mine] : mines.mine_list) {
    if (mine.manager_hero_id == heroId) {
      mine.manager_hero_id = 0;
      CountSpeeds(call, mine);
    }
    for (auto& [number, floor] : mine.floor_list) {
      if (floor.supervisor_hero_id == heroId) {
        Require(floor.skill_cd <= call.Now(), refusal::Busy);
        // The skill goes with the supervisor, even if it is still set as running.
        floor.supervisor_hero_id = floor.i_hero_mine_skill = floor.skill_end_time = 0;
        CountSpeeds(call, mine);
      }
    }
  }
}

// Takes the hero from his old post first, so that he never leads two mines, and then puts him in
// place of whoever leads this one.
void LeadMine(Call& call, int64_t index, int64_t heroId) {
  const db::Hero& hero = OwnHero(call, heroId);
  Require(IsManager(hero), refusal::NotAllowed);
  HeroMineDBData& mines = MinesToEdit(call);
  LeavePosts(call, mines, heroId);
  HeroMineData& mine = MineOf(mines, index);
  mine.manager_hero_id = heroId;
  // Counted after the change, so that replacing a manager works at the limit. With two allowed and
  // two mines led, a new hero in one of them still makes two, while leading a third mine makes
  // three and is refused.
  Require(CountManagers(mines) <= BoostedDown(call, "calc_mine_overseer_num"), refusal::TooMany);
  CountSpeeds(call, mine);
}

void LeadFloor(Call& call, int64_t index, int64_t number, int64_t heroId) {
  const db::Hero& hero = OwnHero(call, heroId);
  Require(!IsManager(hero), refusal::NotAllowed);
  HeroMineDBData& mines = MinesToEdit(call);
  HeroMineFloorData& floor = FloorOf(MineOf(mines, index), number);
  // This guards the floor's present supervisor, who can't be replaced while his skill cools down.
  // LeavePosts makes the same check for the floor that the new hero comes from.
  Require(floor.skill_cd <= call.Now(), refusal::Busy);
  // Must come before the hero is written to the floor, or it would clear his new post as well.
  LeavePosts(call, mines, heroId);
  floor.supervisor_hero_id = heroId;
  // The floor keeps its own copy of the skill's id, which CountSpeeds and UseSupervisorSkill read
  // without looking up the hero.
  floor.i_hero_mine_skill = KindOf(hero).MineSkill;
  floor.skill_end_time = 0;
  CountSpeeds(call, MineOf(mines, index));
}

HeroMineFloorData NewFloor(int64_t status, int64_t unlockedAt) {
  return {.level = 1, .status = status, .unlock_end_time = unlockedAt};
}

/// When the next floor opens or the next skill ends.
int64_t NextChange(const Json& row) {
  int64_t next = 0;
  const Json& mineList = row["beast_mine"]["mine_list"];
  for (const Json::Member& mine : mineList.Members()) {
    for (const Json::Member& floor : mine.value["floor_list"].Members()) {
      const bool isOpening = floor.value["status"].AsLong() == Unlocking;
      const int64_t time = floor.value[isOpening ? "unlock_end_time" : "skill_end_time"].AsLong();
      if (time > 0 && (next == 0 || time < next)) {
        next = time;
      }
    }
  }
  return next;
}

// Runs when the time from NextChange has come. MinesToEdit first collects at the old speeds, then
// floors open and skills end, and the speeds are counted anew.
void ChangeMines(Call& call) {
  for (auto& [index, mine] : MinesToEdit(call).mine_list) {
    for (auto& [number, floor] : mine.floor_list) {
      if (floor.status == Unlocking && floor.unlock_end_time <= call.Now()) {
        floor.status = Unlocked;
      }
      if (floor.skill_end_time <= call.Now()) {
        // Without this reset, NextChange would keep giving the same past time.
        floor.skill_end_time = 0;
      }
    }
    CountSpeeds(call, mine);
  }
}

// The rule is added while the program starts. The comma expression only gives the constant a
// value, so that the call can stand in an initializer.
const bool changeMines =
    (AddDueRule(db::CityExt::Table, &NextChange, [](Call& call, const Json&) { ChangeMines(call); }), true);

HeroMineData& OpenNextMine(Call& call) {
  HeroMineDBData& mines = MinesToEdit(call);
  const auto count = static_cast<int64_t>(mines.mine_list.size());
  Require(count < BoostedDown(call, "calc_beast_mine_num"), refusal::Locked);
  // Mines are numbered from 1 without gaps, so the size plus one is the next free number: after
  // three mines comes number 4.
  HeroMineData& mine = mines.mine_list[count + 1];
  mine.resource_amt = WholeConstant("hero_mine_capacity");
  mine.floor_list[1] = NewFloor(Unlocked, call.Now());
  CountSpeeds(call, mine);
  return mine;
}

/// The seasoned player's first mine has two floors.
const OnNewPlayer openFirstMine(
    [](Call& call, Account account) {
      if (account == Account::Seasoned) {
        HeroMineData& mine = OpenNextMine(call);
        mine.floor_list[2] = NewFloor(Unlocked, call.Now());
        // OpenNextMine counted the speeds with one floor only, so they are counted again with the
        // second.
        CountSpeeds(call, mine);
      }
    },
    OnNewPlayer::Stage::Features);

}  // namespace

// Adds what each mine has dug since the last collection to the stored number. It only reads, so
// asking for the number changes nothing.
int64_t Crystals(Call& call) {
  const auto& city = call.Get<db::CityExt>(call.uid);
  int64_t crystals = city.beast_mine_resource;
  if (city.beast_mine) {
    for (const auto& [index, mine] : city.beast_mine->mine_list) {
      crystals += Produced(*city.beast_mine, mine, call.Now());
    }
  }
  return crystals;
}

void CollectCrystals(Call& call) {
  const auto* city = call.Find<db::CityExt>(call.uid);
  // At the same second nothing new can have been dug, so repeated calls within one request write
  // nothing.
  if (city == nullptr || !city->beast_mine || city->beast_mine->last_collect_time == call.Now()) {
    return;
  }
  auto& edited = call.Own<db::CityExt>();
  // The sum must be taken before the loop lowers resource_amt and before last_collect_time moves,
  // because Produced depends on both. A mine with 50 left that dug 40 adds 40 here and keeps 10.
  edited.beast_mine_resource = Crystals(call);
  for (auto& [index, mine] : edited.beast_mine->mine_list) {
    mine.resource_amt -= Produced(*edited.beast_mine, mine, call.Now());
  }
  // Comes after the loop, as each mine still needs the old time there.
  edited.beast_mine->last_collect_time = call.Now();
}

bool IsInMine(Call& call, int64_t heroId) {
  const auto& mines = call.Get<db::CityExt>(call.uid).beast_mine;
  return mines && std::ranges::any_of(mines->mine_list, [&](const auto& mine) {
           return mine.second.manager_hero_id == heroId ||
                  std::ranges::any_of(mine.second.floor_list, [&](const auto& floor) {
                    return floor.second.supervisor_hero_id == heroId;
                  });
         });
}

void LeaveMine(Call& call, int64_t heroId) {
  // Checking first avoids editing, or even creating, mines for a hero who has no post there.
  if (IsInMine(call, heroId)) {
    LeavePosts(call, MinesToEdit(call), heroId);
  }
}

OPERATION(BeastMine, UnlockMine) {
  RequireFeature(call, "beast_mine");
  OpenNextMine(call);
}

OPERATION(BeastMine, ResetMine) {
  HeroMineData& mine = MineOf(MinesToEdit(call), in.mine_index);
  // A mine is filled up again only once it has been dug empty, so no crystals are lost by the
  // reset.
  Require(mine.gather_finish_time <= call.Now(), refusal::NotReady);
  mine.resource_amt = WholeConstant("hero_mine_capacity");
  CountSpeeds(call, mine);
}

OPERATION(BeastMine, UnlockFloor) {
  HeroMineData& mine = MineOf(MinesToEdit(call), in.mine_index);
  const auto count = static_cast<int64_t>(mine.floor_list.size());
  // Floors open strictly in order: with two floors, only number 3 is accepted.
  Require(in.floor == count + 1, refusal::BadArgument);
  Require(count < BoostedDown(call, "calc_beast_mine_floor"), refusal::Locked);
  // The last floor is the newest one, so this lets only one floor at a time be opened in a mine.
  Require(mine.floor_list.back().second.status == Unlocked, refusal::Busy);
  const auto& level = LevelOf(in.floor, 1);
  // Speeds needn't be counted here, since a floor that is opening digs nothing until ChangeMines
  // opens it.
  mine.floor_list[in.floor] = NewFloor(Unlocking, call.Now() + level.UnlockTime);
  Pay(call, {{IdOf<table::ResourceMain>("resource_beast_mine"), level.UnlockCost}});
}

OPERATION(BeastMine, UpgradeFloor) {
  HeroMineData& mine = MineOf(MinesToEdit(call), in.mine_index);
  HeroMineFloorData& floor = FloorOf(mine, in.floor);
  // The price stands in the row of the level to be reached: going from level 3 to 4 pays the
  // UnlockCost of level 4.
  const auto& level = LevelOf(in.floor, floor.level + 1);
  floor.level = level.MineLevel;
  CountSpeeds(call, mine);
  Pay(call, {{IdOf<table::ResourceMain>("resource_beast_mine"), level.UnlockCost}});
}

OPERATION(BeastMine, AssignManager) {
  // Only an empty post can be assigned. ReplaceManager does the same work without this check.
  Require(MineOf(MinesToEdit(call), in.mine_index).manager_hero_id <= 0, refusal::Busy);
  LeadMine(call, in.mine_index, in.hero_id);
}

OPERATION(BeastMine, ReplaceManager) {
  LeadMine(call, in.mine_index, in.hero_id);
}

OPERATION(BeastMine, CancelManager) {
  HeroMineData& mine = MineOf(MinesToEdit(call), in.mine_index);
  Require(mine.manager_hero_id > 0, refusal::NotFound);
  mine.manager_hero_id = 0;
  CountSpeeds(call, mine);
}

OPERATION(BeastMine, AssignSupervisor) {
  Require(FloorOf(MineOf(MinesToEdit(call), in.mine_index), in.floor).supervisor_hero_id <= 0, refusal::Busy);
  LeadFloor(call, in.mine_index, in.floor, in.hero_id);
}

OPERATION(BeastMine, ReplaceSupervisor) {
  LeadFloor(call, in.mine_index, in.floor, in.hero_id);
}

OPERATION(BeastMine, CancelSupervisor) {
  HeroMineDBData& mines = MinesToEdit(call);
  const int64_t hero = FloorOf(MineOf(mines, in.mine_index), in.floor).supervisor_hero_id;
  // Must be checked before LeavePosts, which would take hero 0 for the supervisor of each empty
  // floor.
  Require(hero > 0, refusal::NotFound);
  LeavePosts(call, mines, hero);
}

OPERATION(BeastMine, UseSupervisorSkill) {
  HeroMineData& mine = MineOf(MinesToEdit(call), in.mine_index);
  HeroMineFloorData& floor = FloorOf(mine, in.floor);
  Require(floor.supervisor_hero_id > 0, refusal::NotFound);
  Require(floor.skill_cd <= call.Now(), refusal::NotReady);
  const auto& skill = Row<table::HeroMineSkill>(floor.i_hero_mine_skill);
  // Both times count from now, so the cooldown includes the time that the skill works. With Param1
  // 600 and Param2 3600, a skill used at 1000 ends at 1600 and is ready again at 4600.
  floor.skill_end_time = call.Now() + skill.Param1;
  floor.skill_cd = call.Now() + skill.Param2;
  CountSpeeds(call, mine);
}

}  // namespace server
