// Timed events on the world's clock, and the rewards that they leave.
#include "server/features/activity/events.h"
#include "server/db/alliance_ext.h"
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/gold_score.h"
#include "server/db/gold_stage.h"
#include "server/db/mail.h"
#include "server/db/mini_wonder.h"
#include "server/db/rally.h"
#include "server/db/rebel_invasion.h"
#include "server/db/rebel_score.h"
#include "server/db/reward_center.h"
#include "server/db/user_benefit.h"
#include "server/db/user_info.h"
#include "server/features/activity/compensation.h"
#include "server/features/activity/rewards.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/march/marches.h"
#include "server/op/activity.h"
#include "server/op/alliance.h"
#include "server/op/item.h"
#include "server/op/march.h"
#include "server/op/pvp.h"
#include "server/op/rally.h"
#include "server/op/reward_center.h"
#include "server/rules/deeds.h"
#include "server/rules/hooks.h"
#include "server/table/benefits.h"
#include "server/table/buildings.h"
#include "server/table/event_fallen_knight_difficult.h"
#include "server/table/event_fallen_knight_main.h"
#include "server/table/event_fallen_knight_score_req.h"
#include "server/table/mail.h"
#include "server/table/reward_center.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Fixture for a player in a seasoned world. A test reports deeds through Done, moves the clock
// with Skip, and reads the outcome through Told, as the client sees it, or through Waiting, as the
// rows stand. All of them act for the current `uid`, so a test that reassigns it changes whose
// deeds and rewards are meant.
class EventsTest : public SeasonedServerTest {
 protected:
  EventsTest() { Skip(1); }  // the first events begin

  // The subject is infantry_t1 whatever the kind of deed, so speed-ups, losses and healing are
  // reported with that soldier too. What the tests vary is the kind and the count.
  void Done(DeedKind kind, int64_t count) {
    With([&](Call& call) { Report(call, kind, GoodsId("infantry_t1"), count); });
  }
  // Returns copies, so a test can keep a reward and compare it after the clock has moved on and
  // the row has changed or gone. Tests take back() for the reward that was put aside last.
  std::vector<db::RewardCenter> Waiting(std::string_view kind) {
    std::vector<db::RewardCenter> rewards;
    With([&](Call& call) {
      for (const auto* reward : call.All<db::RewardCenter>(uid)) {
        if (reward->i_reward_center == IdOf<table::RewardCenter>(kind)) {
          rewards.push_back(*reward);
        }
      }
    });
    return rewards;
  }
  /// As the running event of that name tells it, which comes last.
  Json Told(std::string_view name) {
    // Each match replaces the one before, so an earlier run of the same name doesn't hide the
    // running one. Without a match the result stays a null Json.
    Json told;
    const Json list = Do(op::ActivityGetList{});
    for (const Json& entry : list.Items()) {
      told = entry["event_name"].AsText() == name ? entry["data"] : told;
    }
    return told;
  }
};

TEST_F(EventsTest, EachStageOfTheGoldEventCountsItsOwnDeedsAndRewardsStepsOnce) {
  // Rewards may already lie there when the test begins, so the steps are counted as a difference
  // from this number.
  const size_t before = Waiting("gold_event_step").size();
  // Each full ten soldiers bring five points: 95 make nine tens, hence 45. The odd five aren't
  // lost, since the next five complete a tenth ten and the score becomes 50. The 300 reported as
  // speed-ups add nothing in this stage.
  Done(deed::Trained, 95);
  EXPECT_EQ(Told("GoldEvent")["score"].AsInt(), 45) << "ten soldiers bring five points";
  Done(deed::Trained, 5);
  Done(deed::SpedUp, 300);
  EXPECT_EQ(Told("GoldEvent")["score"].AsInt(), 50) << "the rest counts on; speed-ups wait for their stage";
  // A million soldiers pass all three steps of the stage in one report, which must leave three
  // separate rewards. The second million raises the score again, but every step has been paid by
  // then.
  Done(deed::Trained, 1000000);
  EXPECT_EQ(Waiting("gold_event_step").size(), before + 3);
  Done(deed::Trained, 1000000);
  EXPECT_EQ(Waiting("gold_event_step").size(), before + 3);
  EXPECT_EQ(Told("GoldEvent")["rank"].AsInt(), 1);
  // The event notes the stronghold's level for a stage. The building is raised by one here, and
  // the old level must still be told until the next stage begins.
  const int64_t level = Told("GoldEvent")["stronghold_level"].AsInt();
  With([level](Call& call) {
    SetBuilding(call, BestBuilding(call, "stronghold")->i_slot,
                Row<table::Buildings>("stronghold_" + std::to_string(level + 1)));
  });
  EXPECT_EQ(Told("GoldEvent")["stronghold_level"].AsInt(), level)
      << "the steps of a stage stay where they are";

  // Two days on another stage runs. It takes up the raised level, starts again from zero, and has
  // paid one reward for the rank in the stage before. Now speed-ups count, and 300 bring three
  // points.
  Skip(2 * Day);
  EXPECT_EQ(Told("GoldEvent")["stronghold_level"].AsInt(), level + 1);
  EXPECT_EQ(Waiting("gold_event_rank").size(), 1U);
  EXPECT_EQ(Told("GoldEvent")["score"].AsInt(), 0);
  Done(deed::SpedUp, 300);
  EXPECT_EQ(Told("GoldEvent")["score"].AsInt(), 3);

  // Eight days after the start the whole event is over, which leaves one more reward, for the
  // standing over all stages.
  Skip(6 * Day);
  EXPECT_EQ(Waiting("gold_event_victory").size(), 1U);
  EXPECT_FALSE(Do(op::ActivityGetGoldEventTotRank{}).IsNull());
}

TEST_F(EventsTest, PointsAreKeptAsLongAsTheirEventIsKnown) {
  Done(deed::Trained, 100);
  // The argument is there just so that the compiler can deduce the row type T; its value isn't
  // used. The result is the set of runs that still have at least one row of that type.
  const auto runsOf = [this]<class T>(const T&) {
    return Ask([](Call& call) {
      std::set<int64_t> ids;
      for (const T* row : call.All<T>()) {
        ids.insert(row->run_id);
      }
      return ids;
    });
  };
  const auto runsWithPoints = [&] {
    return std::vector{runsOf(db::GoldScore{}), runsOf(db::GoldStage{}), runsOf(db::RebelScore{})};
  };
  // Without this check the one below could pass for nothing, because an empty set is a subset of
  // any other.
  EXPECT_THAT(runsWithPoints(), testing::Each(testing::Not(testing::IsEmpty())));
  Skip(40 * Day);
  for (const std::set<int64_t>& kept : runsWithPoints()) {
    // Old points may stay as long as the row of their run does. Points whose run has been deleted
    // would have nothing left to refer to.
    EXPECT_THAT(kept, testing::IsSubsetOf(runsOf(db::EventRun{})));
  }
}

TEST_F(EventsTest, BetweenTheWarsForTheShrinesTheListTellsThePause) {
  // Asks for the list anew at each use, so every expectation sees the state at the present time.
  // War and pause share one entry, and there must be exactly one of it at any time.
  const auto war = [this] {
    std::vector<Json> told;
    const Json list = Do(op::ActivityGetList{});
    std::ranges::copy_if(list.Items(), std::back_inserter(told),
                         [](const Json& entry) { return entry["event_name"].AsText() == "MiniWonderWar"; });
    EXPECT_EQ(told.size(), 1U);
    return told.front();
  };
  EXPECT_GT(war()["data"]["fighting_num"].AsInt(), 0);
  const int64_t end = war()["end_time"].AsLong();
  // Moves the clock to the very second of the end. That second already belongs to the pause, so
  // the end is exclusive, and the pause begins where the war stopped without a gap.
  Skip(end - Now());
  EXPECT_EQ(war()["data"]["fighting_num"].AsInt(), 0);
  EXPECT_EQ(war()["start_time"].AsLong(), end);
  // During the pause the entry's end is the start of the next war, which the lines below check by
  // going there.
  const int64_t next = war()["end_time"].AsLong();
  EXPECT_GT(next, end);
  Skip(next - Now());
  EXPECT_GT(war()["data"]["fighting_num"].AsInt(), 0);
  EXPECT_EQ(war()["start_time"].AsLong(), next);
}

TEST_F(EventsTest, ARewardIsCollectedOnceAndNotAfterItsTime) {
  With([](Call& call) { PutAside(call, "amends", {{GoodsId("item_diamond_100"), 2}}); });
  const int64_t id = Waiting("amends").back().reward_id;
  const int64_t before = Has("item_diamond_100");
  Do(op::RewardCenterGainReward{.reward_ids = {id}});
  EXPECT_EQ(Has("item_diamond_100"), before + 2);
  // A reward that has been collected is still known and answers AlreadyDone, while one whose time
  // has run out answers NotFound.
  EXPECT_TRUE(IsRefused(op::RewardCenterGainReward{.reward_ids = {id}}, refusal::AlreadyDone));

  // He has to be online for this half. A reward that reaches an absent player gets its full time
  // at his return, as the next test shows, and would then outlast the three days below.
  ComeOnline(uid);
  With([](Call& call) { PutAside(call, "amends", {{GoodsId("item_diamond_100"), 2}}); });
  const int64_t late = Waiting("amends").back().reward_id;
  Skip(3 * Day);
  EXPECT_TRUE(IsRefused(op::RewardCenterGainReward{.reward_ids = {late}}, refusal::NotFound));
  EXPECT_EQ(Has("item_diamond_100"), before + 2);
}

TEST_F(EventsTest, ARewardThatComesInHisAbsenceLastsFromThePlayersReturnOn) {
  With([](Call& call) { PutAside(call, "amends", {{GoodsId("item_diamond_100"), 2}}); });
  const db::RewardCenter reward = Waiting("amends").back();
  // Measured while the reward is new, so the test doesn't depend on how long the table lets this
  // kind last.
  const int64_t lifetime = reward.expiration_time - Now();
  // Zero stands for a reward that is no longer there, which lets the last expectation compare
  // plain numbers.
  const auto end = [&] {
    const auto waiting = Find<db::RewardCenter>(uid, reward.reward_id);
    return waiting ? waiting->expiration_time : 0;
  };
  Skip(40 * Day);
  EXPECT_GT(end(), Now()) << "a client that has only slept doesn't log in";
  // The login starts the reward's time afresh: it ends one full lifetime from now, although forty
  // days have passed since it came.
  With(&RunLoginHooks);
  EXPECT_EQ(end(), Now() + lifetime);
  // One second before the end he logs in again. If this login also renewed the time, the end would
  // be a whole lifetime away instead of one second.
  Skip(lifetime - 1);
  With(&RunLoginHooks);
  EXPECT_EQ(end(), Now() + 1);
  Skip(1);
  EXPECT_EQ(end(), 0);
}

TEST_F(EventsTest, AnAlliancesRewardIsTakenByEachMemberOnce) {
  const int64_t ally = AddPlayer();
  int64_t shared = 0;
  With([&](Call& call) {
    Call other = call.As(ally);
    Admit(other, AllianceOf(call));
    PutAsideForAlliance(call, AllianceOf(call), "alliance_feast", {{GoodsId("item_chest_supplies"), 1}});
    // NextId gives the number after the one that the shared reward has just taken, so the reward's
    // own id is one less. Nothing else may put a reward aside between the two lines.
    shared = call.NextId("reward_center") - 1;
  });
  // Both collect the same id. The first member's taking must neither use the reward up for the
  // second nor be forgotten for himself, so AlreadyDone is decided for each member apart.
  for (const int64_t member : {uid, ally}) {
    uid = member;
    const int64_t before = Has("item_chest_supplies");
    Do(op::RewardCenterGainReward{.reward_ids = {shared}});
    EXPECT_EQ(Has("item_chest_supplies"), before + 1);
    EXPECT_TRUE(IsRefused(op::RewardCenterGainReward{.reward_ids = {shared}}, refusal::AlreadyDone));
  }
}

class RebelsTest : public EventsTest {
 protected:
  // The row is found by run and alliance. This works while the event runs and after the player's
  // alliance has challenged the rebels; otherwise there is no run or no row to read. It reads anew
  // each time, so the result is a snapshot.
  db::RebelInvasion Invasion() {
    const int64_t run = Ask([](Call& call) { return RunningEvent(call, "Knight")->run_id; });
    const int64_t alliance = Ask([](Call& call) { return AllianceOf(call); });
    return Find<db::RebelInvasion>(run, alliance).value();
  }
};

TEST_F(RebelsTest, AnOfficerChallengesThemOnceAndAllWavesCome) {
  EXPECT_TRUE(IsRefused(op::ActivityStartKnight{.difficult = 2}, refusal::Locked));
  Do(op::ActivityStartKnight{.difficult = 1});
  EXPECT_TRUE(IsRefused(op::ActivityStartKnight{.difficult = 1}, refusal::AlreadyDone));
  // Waves are 300 seconds apart. At 299 the first level still stands but its fight is over, and
  // the next second brings level 2.
  Skip(299);
  EXPECT_EQ(Invasion().level, 1);
  EXPECT_GT(Invasion().score, 0) << "the first wave has met the walls";
  Skip(1);
  EXPECT_EQ(Invasion().level, 2);
  // This makes 900 seconds in all, when the fourth wave is due. It sends a single march, against
  // the alliance's fortress instead of the members' cities.
  Skip(2 * 300);
  const auto against = Ask([&](Call& call) {
    std::vector<int64_t> goals;
    for (const db::March* march : call.All<db::March>(HomeKingdom)) {
      if (march->uid == NoPlayer + 4) {
        goals.push_back(march->opp_resource_type);
      }
    }
    return goals;
  });
  EXPECT_EQ(against, std::vector{tile_type::AllianceFortress});
  // Scores are written directly, as a fight wouldn't give exact numbers. This has to happen before
  // the last 300 seconds pass, because the spoils are reckoned from the scores when the invasion
  // ends.
  With([this, invasion = Invasion()](Call& call) {
    call.Edit<db::RebelInvasion>(invasion.run_id, invasion.alliance_id).score = 6000;
    call.Edit<db::RebelScore>(invasion.run_id, uid).score = 600;
  });
  Skip(300);
  EXPECT_EQ(Invasion().is_end, 1);
  // An assertion and not an expectation, since the next line reads element 0 and the test must
  // stop if there is none.
  ASSERT_EQ(Waiting("rebels_beaten").size(), 1U);
  const Amounts spoils = Waiting("rebels_beaten")[0].reward;
  EXPECT_EQ(spoils.Get(GoodsId("resource_gold")), 20000 + 50000 + 120000) << "of all levels reached";
  // Puts everyone who has points in this run on 600. With equal scores nobody is ahead of the
  // player, so his rank must be 1.
  With([this, invasion = Invasion()](Call& call) {
    for (const db::RebelScore* other : call.All<db::RebelScore>(invasion.run_id)) {
      if (other->uid != uid) call.Edit(*other).score = 600;
    }
    call.Edit<db::RebelScore>(invasion.run_id, uid).score = 600;
  });
  const Json standing = Do(op::ActivityGetKnightScoreAndRank{});
  EXPECT_EQ(standing["user_rank"].AsInt(), 1) << "as good as all others";
  EXPECT_EQ(standing["alliance_rank"].AsInt(), 1);

  Skip(3 * Day);
  EXPECT_EQ(Waiting("rebels_alliance_rank").size(), 1U);
  ASSERT_EQ(Waiting("rebels_rank").size(), 1U);
  EXPECT_EQ(Waiting("rebels_rank")[0].param[0].AsText(), "1") << "the rank that he has read";
  const Json history = Do(op::ActivityGetKnightHistory{})["user_history"];
  EXPECT_GT(history[0]["time"].AsLong(), history[1]["time"].AsLong()) << "the latest first";
  EXPECT_TRUE(IsRefused(op::ActivityStartKnight{.difficult = 1}, "The rebels have left."));
  // Seven days have passed since the end of that invasion, so the rebels are back with a new run.
  Skip(4 * Day);
  Do(op::ActivityStartKnight{.difficult = 5});  // opened by what the alliance has reached a week ago
}

TEST_F(RebelsTest, TheySpareWhoeverIsUnderAShield) {
  Do(op::ActivityStartKnight{.difficult = 1});
  // True while a march in the kingdom has this player as its goal, whoever sent it.
  const auto isTarget = [&] {
    return Ask([&](Call& call) {
      return std::ranges::count(call.All<db::March>(HomeKingdom), uid, &db::March::opp_uid) > 0;
    });
  };
  EXPECT_TRUE(isTarget());
  const Amounts troops = Own<db::CityExt>().city_troop;
  Do(op::ItemUseItem{.i_item = GoodsId("item_peace_shield_8h"), .amount = 1});
  // The wave was already on its way when the shield went up. By now it has arrived, and the
  // unchanged troops show that there was no fight.
  Skip(299);
  EXPECT_EQ(Own<db::CityExt>().city_troop, troops) << "they go home";
  // At 359 seconds the second wave has been sent out, and it has passed over the shielded city
  // from the start.
  Skip(Minute);
  EXPECT_EQ(Invasion().level, 2);
  EXPECT_FALSE(isTarget());
}

TEST_F(RebelsTest, AllWhoDefendACityReadWhoseSoldiersHaveFallen) {
  const int64_t ally = AddPlayer(Account::Seasoned);
  const auto city = Own<db::City>();
  With([&](Call& call) {
    Call friendly = call.As(ally);
    // A seasoned player can already belong to an alliance, which he must leave before another
    // admits him.
    if (AllianceOf(friendly) != 0) Dismiss(friendly);
    Admit(friendly, AllianceOf(call));
    friendly.Run(op::MarchStartMarch{
        .x = city.map_x, .y = city.map_y, .troops = {{GoodsId("infantry_t3"), 1000}}, .type = "reinforce"});
  });
  // Gives the reinforcement time to arrive, so that it stands in the city before the first wave
  // does.
  Skip(Hour);
  Do(op::ActivityStartKnight{.difficult = 1});
  Skip(299);
  const db::Mail letter = Ask([&](Call& call) { return *call.All<db::Mail>(ally).back(); });
  ASSERT_EQ(letter.i_mail, IdOf<table::Mail>("knights_report"));
  std::vector<int64_t> defenders;
  for (const Json& section : letter.data.Items()) {
    if (section["template"].AsText() == "knight_memeber_stats") {
      defenders.push_back(section["data"]["uid"].AsLong());
    }
  }
  // The owner of the city comes first, then those who reinforce it. The outer parentheses keep the
  // macro from taking the comma between the braces for the end of an argument.
  EXPECT_EQ(defenders, (std::vector{uid, ally}));
}

TEST_F(RebelsTest, EachLevelOpensByWhatTheOneBeforeCanBring) {
  constexpr int64_t AgainstFortress = 3;
  int64_t most = 0;
  for (const auto& wave : Rows<table::EventFallenKnightMain>()) {
    // The highest score that one invasion can bring. A wave counts once for each of its
    // commanders, but a wave against the fortress just once.
    most += wave.Score * (wave.Type == AgainstFortress ? 1 : wave.CommanderCount);
  }
  // As the comparison is strict, a start of 1 lets the first level pass only if it requires less
  // than one point. Each later level is held against the most that the level before it can bring,
  // so the rows must come in rising order.
  double reachable = 1;  // the first level needs nothing
  for (const auto& level : Rows<table::EventFallenKnightDifficult>()) {
    EXPECT_LT(static_cast<double>(level.RequireScore), reachable) << level.Id;
    reachable = static_cast<double>(most) * level.ScoreRate;
  }
  // After the loop `reachable` holds the maximum of the last level, so no spoils may ask for more
  // than the hardest invasion yields.
  for (const auto& spoils : Rows<table::EventFallenKnightScoreReq>()) {
    EXPECT_LT(static_cast<double>(spoils.NeedAllianceScore), reachable) << spoils.Id;
  }
}

TEST_F(RebelsTest, TheyNeedTimeForTheirWaves) {
  // Goes to 13:00 two days from now: 72 hours less 11 are 61 hours after today's midnight. A
  // challenge is refused there, with 11 hours left until the third midnight.
  Skip(3 * Day - 11 * Hour - Now() % Day);
  EXPECT_TRUE(IsRefused(op::ActivityStartKnight{.difficult = 1}, "The rebels have left."));
}

TEST_F(RebelsTest, TheyHaveNothingToSeekWhereAnAllianceIsNoMore) {
  With([](Call& call) { Dismiss(call); });
  // He founds an alliance of his own because disbanding is possible just for a leader without
  // other members.
  Do(op::AllianceCreateAlliance{.name = "Loners", .public_message = "Alone"});
  const int64_t alliance = Ask([](Call& call) { return AllianceOf(call); });
  Do(op::ActivityStartKnight{.difficult = 1});
  Do(op::AllianceDisbandAlliance{.alliance_id = alliance});
  // Long enough for all waves to come due, so one that still looked for the disbanded alliance
  // would show here.
  Skip(Hour);
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::none_of(call.All<db::RebelInvasion>(), [&](const db::RebelInvasion* invasion) {
      return invasion->alliance_id == alliance;
    });
  }));
}

TEST_F(EventsTest, WhoeverHoldsAShrineWhenTheWarEndsHasWonIt) {
  Give("infantry_t3", 20000);
  const auto shrine = Ask([](Call& call) { return *call.All<db::MiniWonder>(HomeKingdom).front(); });
  const op::MarchStartMarch order{
      .x = shrine.map_x, .y = shrine.map_y, .troops = {{GoodsId("infantry_t3"), 1000}}, .type = "attack"};
  Do(order);
  const auto march = Ask([](Call& call) { return *OwnMarches(call).front(); });
  Skip(march.end_time - Now());
  const auto held = Find<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id).value();
  EXPECT_EQ(held.owner_uid, uid);
  op::MarchStartMarch more = order;
  more.type = "reinforce";
  Do(more);
  // The reinforcement has the same way to go as the attack, so the first march's duration is also
  // its own.
  Skip(march.end_time - march.start_time);
  const auto garrison = Ask([](Call& call) { return *OwnMarches(call).front(); });
  // `held` was read before the reinforcement came. The march it names is still the one that stands
  // there, and the newcomers have joined it: 1000 and 1000 make 2000.
  EXPECT_EQ(garrison.march_id, held.troops.Get(uid));
  EXPECT_EQ(Sum(garrison.troops), 2000) << "all in one march";
  EXPECT_EQ(held.win_uid, shrine.win_uid) << "the war goes on";

  const auto blessing = [this] {
    return Ask([](Call& call) {
      return call.Get<db::AllianceExt>(AllianceOf(call))
          .benefits.Get(IdOf<table::Benefits>("alliance_help_time"))
          .Get("mini_wonder");
    });
  };
  EXPECT_GT(blessing(), 5) << "of more than one shrine that his alliance has won before";
  // Goes to the second midnight from now, when the war ends. Whoever holds the shrine at that
  // moment becomes its winner.
  Skip(2 * Day - Now() % Day);
  const auto won = Find<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id).value();
  EXPECT_EQ(won.win_uid, uid);
  EXPECT_EQ(won.state, db::MiniWonder::EnumState::protecte);
  EXPECT_EQ(won.state_change_time, Now() + 5 * Day) << "the next war";
  EXPECT_EQ(won.protected_end_time, won.state_change_time);
  EXPECT_EQ(blessing(), 5) << "of this one";
  Skip(Day);
  EXPECT_TRUE(Ask([](Call& call) { return OwnMarches(call).empty(); })) << "its garrison is home";
  EXPECT_TRUE(Try("March:StartMarch", ToJson(order)).isRefused);

  // Clears the field to imitate a world whose shrines were saved without it. The login must fill
  // in the same end that the war has set.
  With([&](Call& call) {
    call.Edit<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id).protected_end_time = 0;
    RunLoginHooks(call);
  });
  EXPECT_EQ(Find<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id)->protected_end_time,
            won.protected_end_time)
      << "a world that was begun earlier learns it at a login";
}

TEST_F(EventsTest, ARallyStaysInTheShrineThatItHasTaken) {
  Give("infantry_t3", 90000);
  const auto shrine = Ask([](Call& call) { return *call.All<db::MiniWonder>(HomeKingdom).front(); });
  constexpr int64_t Morgana = 104;
  With([&](Call& call) {
    Call enemy = call.As(Morgana);
    auto& held = call.Edit<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id);
    // Takes whatever unit stands first among her troops, so the test doesn't depend on which kinds
    // she owns.
    const auto& unit = *call.Get<db::CityExt>(Morgana).city_troop.begin();
    enemy.Run(op::MarchStartMarch{
        .x = held.map_x, .y = held.map_y, .troops = {{unit.first, 10}}, .type = "attack"});
  });
  Skip(Hour);
  Do(op::RallyStartRally{
      .x = shrine.map_x, .y = shrine.map_y, .rally_time = 300, .troops = {{GoodsId("infantry_t3"), 2000}}});
  const auto rally = Ask([](Call& call) { return *call.All<db::Rally>().front(); });
  EXPECT_EQ(rally.opp_uid, Morgana);
  EXPECT_EQ(rally.opp_alliance_id,
            Ask([&](Call& call) { return call.Get<db::UserInfo>(Morgana).alliance_id; }))
      << "her allies are warned";
  const Json sides = Do(op::AllianceGetWarDetail{.rally_id = rally.rally_id})["rally_limit"];
  EXPECT_EQ(sides[std::to_string(rally.rally_id)]["DefendNumer"].AsInt(), 1);
  EXPECT_GT(sides[std::to_string(rally.rally_id)]["DefendCapacity"].AsInt(), 10);
  // Covers the 300 seconds of gathering and the way to the shrine. Troops are listed by player, so
  // the change of hands shows in whose uid is there.
  Skip(3 * Hour);
  const auto taken = Find<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id).value();
  EXPECT_EQ(taken.owner_uid, uid);
  EXPECT_TRUE(taken.troops.contains(uid));
  EXPECT_FALSE(taken.troops.contains(Morgana));
}

TEST_F(EventsTest, AShrineIsGivenUpByWhoeverLeavesHisAlliance) {
  constexpr int64_t Morgana = 104;
  const auto shrine = Ask([](Call& call) { return *call.All<db::MiniWonder>(HomeKingdom).front(); });
  const auto holders = [&] {
    return Find<db::MiniWonder>(HomeKingdom, shrine.i_mini_wonder_id).value().troops;
  };
  With([&](Call& call) {
    const auto& unit = *call.Get<db::CityExt>(Morgana).city_troop.begin();
    call.As(Morgana).Run(op::MarchStartMarch{
        .x = shrine.map_x, .y = shrine.map_y, .troops = {{unit.first, 10}}, .type = "attack"});
  });
  Skip(Hour);
  EXPECT_TRUE(holders().contains(Morgana));
  With([](Call& call) {
    Call leaver = call.As(Morgana);
    Dismiss(leaver);
  });
  // The clock hasn't moved since she left, so her troops must be gone from the shrine at once.
  EXPECT_TRUE(holders().empty());
}

TEST_F(EventsTest, HeavyLossesAreCompensatedByTasks) {
  Done(deed::Fallen, 10);
  EXPECT_TRUE(IsRefused(op::PvpStartWoundedTask{}, refusal::NotReady));
  Done(deed::Fallen, 100000);
  const auto isOfferedTo = [this](bool isThere) {
    // Takes away what has already been received, so that the search below sees just what this
    // change of connection has sent.
    Received();
    With([&](Call& call) { FollowConnection(call, isThere); });
    return Received()["cmds"].Write().find("need_start_wounded_task") != std::string::npos;
  };
  EXPECT_FALSE(isOfferedTo(true)) << "his client has heard it, or looks at the login";
  EXPECT_FALSE(isOfferedTo(false));
  EXPECT_TRUE(isOfferedTo(true)) << "it may have been lost";
  Do(op::PvpStartWoundedTask{});
  EXPECT_TRUE(IsRefused(op::PvpGainWoundedTaskReward{.step = 1}, refusal::Locked));
  // Five healed soldiers bring one point, so 250 bring the 50 that open the first step. A million
  // would bring far more than the 200 at which the points stop.
  Done(deed::Healed, 250);
  EXPECT_EQ(Own<db::UserInfo>().wounded_task_point, 50);
  const int64_t before = Has("item_healing_speedup_1h");
  Do(op::PvpGainWoundedTaskReward{.step = 1});
  EXPECT_EQ(Has("item_healing_speedup_1h"), before + 3);
  EXPECT_TRUE(IsRefused(op::PvpGainWoundedTaskReward{.step = 1}, refusal::AlreadyDone));
  Done(deed::Healed, 1000000);
  EXPECT_EQ(Own<db::UserInfo>().wounded_task_point, 200) << "one task brings only so much";
  const auto speed = [this] {
    return Own<db::UserBenefit>().benefits.Get(IdOf<table::Benefits>("training_speed")).Get("wounded_reward");
  };
  EXPECT_EQ(speed(), 0);
  Do(op::PvpGainWoundedTaskReward{.step = 2});
  EXPECT_EQ(speed(), 0.2);
  // The faster training has run out after five hours. A day later the task itself is over, so the
  // second step answers NotReady and no longer AlreadyDone.
  Skip(5 * Hour);
  EXPECT_EQ(speed(), 0);
  Skip(Day + 1);
  EXPECT_TRUE(IsRefused(op::PvpGainWoundedTaskReward{.step = 2}, refusal::NotReady));
}

}  // namespace
}  // namespace server
