// Gaining, raising and dismissing heroes.
#include "server/features/hero/heroes.h"

#include "server/db/hero_parliament.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/lord.h"
#include "server/op/beast_mine.h"
#include "server/op/hero.h"
#include "server/rules/operation.h"
#include "server/table/first_hero.h"
#include "server/table/hero_main.h"
#include "server/table/hero_recruit.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Adds heroes, raises them and breaks them up into experience, and keeps the player's power and
// benefits in step with them. A hero's row names his kind (i_hero) and the row of his level
// (i_hero_main). The levels form a chain through Next, and their Exp is a running total, from
// which both the price of an upgrade and the yield of a dismissal are taken. New heroes come in
// through GainHero, and a change of heroes, levels or seats has to be followed by CountHeroes.
int64_t HeroExperience() {
  return IdOf<table::ResourceMain>("resource_hero_exp");
}

// Decompose refuses such heroes, so that no seat or mine is left with the id of a removed one.
bool IsBusy(Call& call, const db::Hero& hero) {
  return IsSeated(call, hero) || IsInMine(call, hero.hero_id);
}

/// All levels at once are for players who have summoned often, and for heroes who have fewer than five left.
void RequireFullUpgrade(Call& call, int64_t levels) {
  constexpr int64_t FewLevels = 5;
  int64_t summons = 0;
  // Pools not marked IsCount add nothing. The row read here is the one that GiveFirstHeroes
  // creates for each new player.
  for (const auto& [pool, count] : call.Get<db::HeroParliament>(call.uid).group_summon_count) {
    summons += Row<table::HeroRecruit>(pool).IsCount ? count : 0;
  }
  Require(levels < FewLevels || summons >= WholeConstant("hero_one_key_full_need_recruit_time"),
          refusal::Locked);
}

/// The level that an upgrade leads to; null for a hero who has none left.
const table::HeroMain* TargetOf(const table::HeroMain& level, std::string_view type) {
  // MaxCount only has to exceed the length of the chain, whose end stops the loop. An unknown type
  // gives 0 and is refused.
  const int64_t steps = type == "one_level"    ? 1
                        : type == "five_level" ? 5
                        : type == "full_level" ? MaxCount
                                               : 0;
  Require(steps > 0, refusal::BadArgument);
  const table::HeroMain* target = &level;
  for (int64_t step = 0; step < steps; ++step) {
    // The end of the chain is no refusal: "five_level" with two levels left leads to the last one,
    // and the player pays for two.
    const auto* next = FindRow<table::HeroMain>(target->Next);
    if (next == nullptr) {
      break;
    }
    target = next;
  }
  return target == &level ? nullptr : target;
}

void GiveFirstHeroes(Call& call, Account account) {
  call.Own<db::HeroParliament>();  // without it the client shows no council
  if (IsNeighbour(call, call.uid)) {
    return;
  }
  for (const auto& first : Rows<table::FirstHero>()) {
    if (AccountNamed(first.Account) != account) {
      continue;
    }
    const int64_t hero = GainHero(call, first.Level);
    if (first.Seated) {
      call.Run(op::HeroParliamentTitleSet{.hero_id = hero});
    }
    // The floor decides first: mine 2 with floor 3 makes him a supervisor there, mine 2 with floor
    // 0 its manager, and 0 for both leaves him without a mine.
    if (first.Floor > 0) {
      call.Run(
          op::BeastMineAssignSupervisor{.mine_index = first.Mine, .floor = first.Floor, .hero_id = hero});
    } else if (first.Mine > 0) {
      call.Run(op::BeastMineAssignManager{.mine_index = first.Mine, .hero_id = hero});
    }
  }
}

// The last stage, because seating a hero checks the stronghold's level, which has to be there by
// then.
const OnNewPlayer giveFirstHeroes(&GiveFirstHeroes, OnNewPlayer::Stage::Last);
// An item of the type "hero" turns into heroes at once. Its Para1 names the level they start at,
// and an amount of 3 makes three heroes with ids of their own.
const OnGrant grantHero(
    [](int64_t id) {
      const auto* item = FindRow<table::Itemlist>(id);
      return item != nullptr && item->Type == "hero";
    },
    [](Call& call, int64_t id, int64_t amount) {
      for (int64_t n = 0; n < amount; ++n) {
        GainHero(call, IdOf<table::HeroMain>(Row<table::Itemlist>(id).Para1));
      }
    });

}  // namespace

const table::Hero& KindOf(const db::Hero& hero) {
  return Row<table::Hero>(hero.i_hero);
}

const db::Hero& OwnHero(Call& call, int64_t heroId) {
  return call.Get<db::Hero>(call.uid, heroId);
}

// Stores the level along with its Group, the hero's kind. The row must be added before
// CountHeroes, which goes through the stored heroes and would otherwise miss his power.
int64_t GainHero(Call& call, int64_t levelId) {
  const int64_t id = call.NextId("hero");
  call.Add(db::Hero{.uid = call.uid,
                    .hero_id = id,
                    .i_hero = Row<table::HeroMain>(levelId).Group,
                    .i_hero_main = levelId,
                    .ctime = call.Now()});
  CountHeroes(call);
  Report(call, deed::GainedHero, Row<table::HeroMain>(levelId).Group);
  return id;
}

// Works out both totals from nothing, so an extra call does no harm. Each hero adds power, but
// only the seated ones add benefits: with powers of 100 and 250 and the second seated, the power
// is 350 and the benefits are the second's alone.
void CountHeroes(Call& call) {
  int64_t power = 0;
  std::vector<Benefit> benefits;
  for (const db::Hero* hero : call.All<db::Hero>(call.uid)) {
    const auto& level = Row<table::HeroMain>(hero->i_hero_main);
    power += level.BattlePower;
    if (IsSeated(call, *hero)) {
      benefits.insert(benefits.end(), level.Benefits.begin(), level.Benefits.end());
    }
  }
  SetPower(call, &db::UserInfoExt::hero_battle_power, power);
  SetBenefits(call, "hero_council", benefits);
}

OPERATION(Hero, ComposeHero) {
  RequireFeature(call, "hero");
  const auto& kind = Row<table::Hero>(in.i_hero);
  Pay(call, {{kind.Chip, kind.ActiveCost}});
  // DefaultHero is the id of a level, as GainHero expects, not that of a kind.
  call.payload.Set("hero_id", GainHero(call, kind.DefaultHero));
}

OPERATION(Hero, UpgradeLevel) {
  const db::Hero& hero = OwnHero(call, in.hero_id);
  const auto& level = Row<table::HeroMain>(hero.i_hero_main);
  const auto* target = TargetOf(level, in.type);
  Require(target != nullptr, refusal::AlreadyDone);
  if (in.type == "full_level") {
    // Counts the levels really gained: from 47 to a last level of 50 it is 3, fewer than five, so
    // no summons are asked for.
    RequireFullUpgrade(call, target->Level - level.Level);
  }
  // Exp is a total, so the price is the difference: from 300 to 1000 costs 700.
  Pay(call, {{HeroExperience(), target->Exp - level.Exp}});
  call.Edit(hero).i_hero_main = target->InternalId;
  CountHeroes(call);
}

OPERATION(Hero, Decompose) {
  int64_t experience = 0;
  for (const int64_t id : in.hero_ids) {
    const db::Hero& hero = OwnHero(call, id);
    Require(!IsBusy(call, hero), refusal::Busy);
    // He yields the whole total of his level, not just the last step. It is read before his row is
    // removed.
    experience += Row<table::HeroMain>(hero.i_hero_main).Exp;
    call.Remove(hero);
  }
  for (const auto& [item, count] : in.chip_items) {
    const auto& chip = Row<table::Itemlist>(item);
    Require(chip.Type == "hero_chip", refusal::NotAllowed);
    // The count comes from the request, so it is checked before it is paid and multiplied.
    RequireCount(count);
    Pay(call, {{item, count}});
    // Five chips with a value of 20 add 100.
    experience += Times(static_cast<int64_t>(chip.Value), count);
  }
  Grant(call, HeroExperience(), experience);
  // Once, after all removals, so that the dismissed heroes no longer count towards the power.
  CountHeroes(call);
}

OPERATION(Hero, DecomposeHero) {
  // With no chips given, the second loop of Decompose has nothing to do; DecomposeHeroChip leaves
  // out the heroes in the same way.
  call.Run(op::HeroDecompose{.hero_ids = {in.hero_id}});
}

OPERATION(Hero, DecomposeHeroChip) {
  call.Run(op::HeroDecompose{.chip_items = {{in.i_item, in.num}}});
}

}  // namespace server
