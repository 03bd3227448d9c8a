// What heroes cost and give back, what the council and the mines allow, and what summoning brings.
#include "server/op/hero.h"
#include "server/db/beast_dungeon.h"
#include "server/db/city_ext.h"
#include "server/db/hero.h"
#include "server/db/hero_parliament.h"
#include "server/db/user_job.h"
#include "server/features/economy/benefits.h"
#include "server/features/hero/heroes.h"
#include "server/features/hud/jobs.h"
#include "server/features/march/marches.h"
#include "server/op/beast_mine.h"
#include "server/op/march.h"
#include "server/table/benefits.h"
#include "server/table/block_resource_tile.h"
#include "server/table/hero_main.h"
#include "server/table/hero_parliament_type.h"
#include "server/table/hero_recruit.h"
#include "server/table/resource_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

class Heroes : public SeasonedServerTest {
 protected:
  /// The player's first hero of a kind; 0 without one.
  int64_t Hero(std::string_view kind) {
    // The return type is written out because the lambda returns both a field of the row and a
    // plain 0.
    return Ask([&](Call& call) -> int64_t {
      for (const db::Hero* hero : call.All<db::Hero>(call.uid)) {
        if (KindOf(*hero).Id == kind) {
          return hero->hero_id;
        }
      }
      return 0;
    });
  }
  int64_t LevelOf(std::string_view kind) {
    // The level comes from the HeroMain row that the hero points to. The player must have a hero
    // of this kind, as Hero would otherwise give 0 for the key.
    return Row<table::HeroMain>(Own<db::Hero>(Hero(kind)).i_hero_main).Level;
  }
  double Benefit(std::string_view id) {
    return Ask([&](Call& call) { return BenefitValue(call, IdOf<table::Benefits>(id)); });
  }
  static int64_t Seat(std::string_view id) { return IdOf<table::HeroParliamentType>(id); }
  // Returns a copy of the mine as it is now, so a test must call it again after an operation to
  // see the change.
  HeroMineData Mine(int64_t index = 1) { return Own<db::CityExt>().beast_mine->mine_list.Get(index); }
};

TEST_F(Heroes, LevelsArePaidByTheDifferenceAndGivenBackWhole) {
  const int64_t experience = Has("resource_hero_exp");
  Do(op::HeroUpgradeLevel{.hero_id = Hero("honjo"), .type = "five_level"});
  EXPECT_EQ(LevelOf("honjo"), 8);
  // Reaching level n costs 60 * 3 * n * (n - 1) in total, and an upgrade costs the difference.
  // From level 3 to 8 that is 180 * (56 - 6) = 9000.
  EXPECT_EQ(Has("resource_hero_exp"), experience - 60 * 3 * (8 * 7 - 3 * 2));
  const op::HeroUpgradeLevel allAtOnce{.hero_id = Hero("honjo"), .type = "full_level"};
  EXPECT_TRUE(IsRefused(allAtOnce, refusal::Locked));
  With([](Call& call) {
    // The upgrade to the full level is tied to the number of summons in the tavern. With 20 on
    // record the lock is gone, and what remains is the lack of experience.
    call.Own<db::HeroParliament>().group_summon_count[IdOf<table::HeroRecruit>("tavern")] = 20;
  });
  EXPECT_TRUE(IsRefused(allAtOnce, refusal::LackOfResources));
  Do(op::HeroDecompose{.hero_ids = {Hero("honjo")}, .chip_items = {{GoodsId("item_hero_chip_bjorn"), 4}}});
  // The 9000 just paid come back, and so do the 1080 (180 * 3 * 2) that his first three levels are
  // worth. With 2400 for himself and 20 for each of the 4 chips, the lord ends 3560 above his
  // start.
  EXPECT_EQ(Has("resource_hero_exp"), experience + 40 * 60 + 60 * 3 * 3 * 2 + 4 * 20)
      << "his tokens count, too";
  EXPECT_EQ(Has("item_hero_chip_bjorn"), 10);
  EXPECT_EQ(Hero("honjo"), 0);
}

TEST_F(Heroes, WhoWorksCantBeDismissedUntilHeIsRelieved) {
  const op::HeroDecompose dismissal{.hero_ids = {Hero("aldric")}};
  const double before = Benefit("material_production");
  EXPECT_TRUE(IsRefused(dismissal, refusal::Busy));
  // Relieves him of all his posts at once: the mine loses its manager, and the city loses the 6%
  // of material production that he gave.
  Do(op::HeroCancelAllTitle{.hero_id = Hero("aldric")});
  EXPECT_EQ(Mine().manager_hero_id, 0);
  EXPECT_NEAR(Benefit("material_production"), before - .06, 1e-9);
  Do(dismissal);
}

TEST_F(Heroes, ChipsMakeAHeroOfTheFirstLevel) {
  // This is the id of the kind of hero, as there is no hero_id before he is made. The answer
  // brings the new one.
  const int64_t cipher = IdOf<table::Hero>("cipher");
  const Json answer = Do(op::HeroComposeHero{.i_hero = cipher});
  EXPECT_EQ(answer["hero_id"].AsLong(), Hero("cipher"));
  EXPECT_EQ(Has("item_hero_chip_cipher"), 3);
  // The three chips that are left don't make a second one.
  EXPECT_TRUE(IsRefused(op::HeroComposeHero{.i_hero = cipher}, refusal::LackOfItems));
}

TEST_F(Heroes, ASeatTakesItsOwnHeroesAndTheCityFollows) {
  const double before = Benefit("training_speed");
  // Setting a hero doesn't push out the one who holds the seat, for which there is the
  // replacement. That one also names the seat, which must be one that suits the hero.
  EXPECT_TRUE(IsRefused(op::HeroParliamentTitleSet{.hero_id = Hero("honjo")}, refusal::Busy));
  EXPECT_TRUE(IsRefused(op::HeroParliamentTitleReplace{Seat("5"), Hero("honjo")}, refusal::BadArgument));
  Do(op::HeroParliamentTitleReplace{Seat("4"), Hero("honjo")});
  // The former holder's 4% go and honjo's 3.6% come, so the speed falls a little. Once the seat is
  // empty, his share is gone as well.
  EXPECT_NEAR(Benefit("training_speed"), before - .04 + .036, 1e-9);
  Do(op::HeroParliamentTitleCancel{Seat("4")});
  EXPECT_NEAR(Benefit("training_speed"), before - .04, 1e-9);
  EXPECT_TRUE(IsRefused(op::HeroUseSkill{Seat("4")}, refusal::Locked));
}

TEST_F(Heroes, ASkillActsOnceAndThenCoolsDown) {
  const int64_t material = Has("resource_material");
  const Json gains = Do(op::HeroUseSkill{Seat("1")});
  // The answer lists the gains by goods id. The amount isn't fixed here; it just has to agree with
  // what was credited.
  const int64_t gained = gains[std::to_string(GoodsId("resource_material"))].AsLong();
  EXPECT_GT(gained, 0);
  EXPECT_EQ(Has("resource_material"), material + gained);
  EXPECT_TRUE(IsRefused(op::HeroUseSkill{Seat("1")}, refusal::NotReady));
  Skip(8 * Hour);
  Do(op::HeroUseSkill{Seat("1")});
}

TEST_F(Heroes, ASkillShortensEveryJobOfItsKind) {
  // Without a research there is nothing to shorten. The refusal mustn't use up the skill either,
  // or the same call below would fail.
  EXPECT_TRUE(IsRefused(op::HeroUseSkill{Seat("6")}, refusal::NotReady));
  const int64_t job = Ask([](Call& call) { return StartJob(call, JobKind::Research, 2 * Hour); });
  const Json work = Do(op::HeroUseSkill{Seat("6")})[std::to_string(job)];
  // Both values are end times: the job of two hours now ends 5400 seconds earlier, and its row
  // carries the new end.
  EXPECT_EQ(work["from"].AsLong() - work["to"].AsLong(), 5400);
  EXPECT_EQ(Own<db::UserJob>(job).time_end, work["to"].AsLong());
}

TEST_F(Heroes, AForesterFetchesWhatGatherersWouldDig) {
  Do(op::HeroParliamentTitleSet{.hero_id = Hero("sylva")});
  // The forester has his seat, but nobody is gathering yet that he could fetch from.
  EXPECT_TRUE(IsRefused(op::HeroUseSkill{Seat("2")}, refusal::NotReady));
  // Looks for a free place for the mine, starting 20 tiles beside the city and going on row by
  // row, since the map may already have something there.
  const Tile mine = Ask([](Call& call) {
    Tile tile{HomeKingdom, HomeOf(call).x + 20, HomeOf(call).y};
    while (!IsFree(call, tile, 1)) {
      ++tile.y;
    }
    return tile;
  });
  With([&](Call& call) {
    db::KingdomMap& thing = PutOnMap(call, mine, tile_type::Mine);
    thing.resource_id = IdOf<table::BlockResourceTile>("mine_gold_1");
    thing.resource_amt = 100000;
  });
  Give("infantry_t2", 1000);
  Do(op::MarchStartMarch{
      .x = mine.x, .y = mine.y, .troops = {{GoodsId("infantry_t2"), 1000}}, .type = "gather"});
  // Leaves the march time to arrive and dig, because the skill works on marches that are
  // gathering.
  Skip(10 * Minute);
  const int64_t gold = Has("resource_gold");
  Do(op::HeroUseSkill{Seat("2")});
  EXPECT_GT(Has("resource_gold"), gold);
  // Copies the march out of the call, as its id and troops are still needed after the call has
  // ended.
  const auto march = Ask([](Call& call) { return *OwnMarches(call).at(0); });
  const int64_t load = Ask([&](Call& call) { return LoadOf(call, march); });
  Do(op::MarchRecallMarch{.k = HomeKingdom, .march_id = march.march_id});
  Skip(10 * Minute);
  // What the skill brought and what the soldiers carry home make one load together, so gold that
  // was fetched isn't paid again on return. The load is a weight and is divided by that of one
  // gold.
  EXPECT_EQ(Has("resource_gold") - gold, load / Row<table::ResourceMain>("resource_gold").Weight);
}

TEST_F(Heroes, ASummonIsFreeFromTimeToTimeAndTheTenthBringsMore) {
  const int64_t tavern = IdOf<table::HeroRecruit>("tavern");
  const int64_t letters = Has("item_hero_letter");
  // The first summon is free, and nine more are needed until the extra reward.
  EXPECT_EQ(Do(op::HeroSummon{tavern, false})["next_reward_times"].AsLong(), 9);
  EXPECT_EQ(Has("item_hero_letter"), letters);
  Do(op::HeroSummon{tavern, false});
  EXPECT_EQ(Has("item_hero_letter"), letters - 1);
  const Json ten = Do(op::HeroSummon{tavern, true});
  EXPECT_EQ(ten["gain_items"].Size(), 10);
  EXPECT_EQ(ten["ten_times_reward"][std::to_string(GoodsId("item_hero_exp_500"))].AsLong(), 4);
  // Two single summons left 8 to go. The ten pass that mark once, which pays the reward, and the 2
  // after it start the next round, so again 8 are to go.
  EXPECT_EQ(ten["next_reward_times"].AsLong(), 8);
  Skip(8 * Hour);
  Do(op::HeroSummon{tavern, false});
  // One letter for the second summon and ten for the tenfold one. The last summon is free again
  // after eight hours.
  EXPECT_EQ(Has("item_hero_letter"), letters - 11);
}

TEST_F(Heroes, AWeeklyPoolIsClosedAtTheWeekend) {
  const int64_t festival = IdOf<table::HeroRecruit>("festival");
  // Day 0 of the clock was a Thursday, so adding 3 makes Monday 0 and Sunday 6.
  const int64_t daysSinceMonday = (Now() / Day + 3) % 7;
  // Goes on to the next Monday, a whole week if today is one. Five days later it is Saturday, when
  // the pool is closed.
  Skip((7 - daysSinceMonday) * Day);  // a Monday
  Do(op::HeroSummon{festival, false});
  Skip(5 * Day);
  EXPECT_TRUE(IsRefused(op::HeroSummon{festival, false}, refusal::NotReady));
}

TEST_F(Heroes, CrystalsComeByThemselvesUntilTheMineIsExhausted) {
  const int64_t crystals = Has("resource_beast_mine");
  const int64_t speed = Mine().gather_speed;
  EXPECT_TRUE(IsRefused(op::BeastMineResetMine{1}, refusal::NotReady));
  Skip(Hour);
  // The speed is what the mine yields in an hour.
  EXPECT_EQ(Has("resource_beast_mine"), crystals + speed);
  Do(op::BeastMineUpgradeFloor{.mine_index = 1, .floor = 1});
  EXPECT_EQ(Has("resource_beast_mine"), crystals + speed - 500);
  EXPECT_GT(Mine().gather_speed, speed);
  Skip(60 * Day);
  // The mine holds 12000 crystals, and those of the first hour are part of them. However long the
  // wait, no more come, and the 500 spent on the floor stay spent.
  EXPECT_EQ(Has("resource_beast_mine"), crystals + 12000 - 500);
  // Refused at the start while there was still something to dig; now it makes the mine yield
  // again.
  Do(op::BeastMineResetMine{1});
  Skip(Hour);
  EXPECT_GT(Has("resource_beast_mine"), crystals + 12000 - 500);
}

TEST_F(Heroes, AFloorOpensByItselfAndFollowsItsSupervisor) {
  Do(op::BeastMineUnlockFloor{.mine_index = 1, .floor = 3});
  // Opening the floor takes its time, and until then there is no place for a supervisor.
  EXPECT_TRUE(IsRefused(op::BeastMineAssignSupervisor{1, 3, Hero("mira")}, refusal::NotFound));
  Skip(90 * Minute);
  EXPECT_EQ(Mine().floor_list.Get(3).status, 2);
  Do(op::BeastMineAssignSupervisor{1, 3, Hero("mira")});
  const double speed = Mine().floor_list.Get(3).gather_speed;
  Do(op::BeastMineUseSupervisorSkill{1, 3});
  EXPECT_GT(Mine().floor_list.Get(3).gather_speed, speed);
  // While his skill is at work the supervisor can't leave.
  EXPECT_TRUE(IsRefused(op::BeastMineCancelSupervisor{1, 3}, refusal::Busy));
  Skip(2 * Hour);
  // The speed must return to exactly what it was, so nothing of the skill's bonus may remain in
  // the stored value.
  EXPECT_EQ(Mine().floor_list.Get(3).gather_speed, speed);
  Skip(4 * Hour);
  Do(op::BeastMineAssignSupervisor{1, 2, Hero("mira")});
  // A hero supervises one floor at a time: sending her to floor 2 takes her off floor 3.
  EXPECT_EQ(Mine().floor_list.Get(3).supervisor_hero_id, 0);
}

TEST_F(Heroes, AMineOpensOnceTheFirstDepthOfTheCavesIsCleared) {
  const auto reach = [this](int64_t depth) {
    // Writes the depth directly into the row. A value of 1 is where everyone begins, and 2 means
    // that the first depth has been cleared.
    With([=](Call& call) { call.Own<db::BeastDungeon>(0).max_difficult = depth; });
  };
  reach(1);
  EXPECT_TRUE(IsRefused(op::BeastMineUnlockMine{}, refusal::Locked));
  reach(2);
  Do(op::BeastMineUnlockMine{});
}

TEST_F(Heroes, TheMilitaryRankLimitsMinesAndManagers) {
  Do(op::BeastMineUnlockMine{});
  // The caves would allow more, but the rank doesn't yet: the same operation succeeds below, once
  // the rank has risen.
  EXPECT_TRUE(IsRefused(op::BeastMineUnlockMine{}, refusal::Locked));
  // The order of the reasons shows here: mira isn't fit to be a manager at all, while tarek is and
  // fails on the number of managers.
  EXPECT_TRUE(IsRefused(op::BeastMineAssignManager{2, Hero("mira")}, refusal::NotAllowed));
  EXPECT_TRUE(IsRefused(op::BeastMineAssignManager{2, Hero("tarek")}, refusal::TooMany));
  // Enough experience to raise the rank, which lifts both limits: another mine opens, and tarek
  // gets the post he was just refused.
  Give("resource_beast_military_exp", 3500);
  Do(op::BeastMineUnlockMine{});
  Do(op::BeastMineAssignManager{2, Hero("tarek")});
}

}  // namespace
}  // namespace server
