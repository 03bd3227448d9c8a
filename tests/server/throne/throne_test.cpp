// The war for the throne and the reign after it: the player leads the Round Table, which rules at first.
#include "server/features/throne/throne.h"
#include "server/db/city_ext.h"
#include "server/db/king_gift_log.h"
#include "server/db/mail.h"
#include "server/db/march.h"
#include "server/db/rally.h"
#include "server/db/reign.h"
#include "server/db/throne_score.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_timer_buff.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/jobs.h"
#include "server/features/kingdom/cities.h"
#include "server/features/march/marches.h"
#include "server/features/march/travel.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/points.h"
#include "server/op/alliance.h"
#include "server/op/city.h"
#include "server/op/kingdom_war.h"
#include "server/op/march.h"
#include "server/op/pvp.h"
#include "server/op/rally.h"
#include "server/table/benefits.h"
#include "server/table/kingdom_war_flag.h"
#include "server/table/kingdom_war_king_gift.h"
#include "server/table/kingdom_war_king_skill.h"
#include "server/table/kingdom_war_king_title.h"
#include "server/table/mail.h"
#include "server/table/unit_stats.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Plays the war for the throne between the player's alliance and one that the fixture founds for a
// rival. Tests prepare a state, send marches as one side or the other, and skip the clock until
// the troops have arrived; then they look at rows, letters and news. Throne and Tower give copies,
// so a change has to go through SetThrone or With. Attacks on a garrison need BeginFights first,
// because the throne is under protection at the start. Neighbours stay still except where a test
// lets them act.
constexpr int64_t Merlin = 101;
constexpr int64_t Arwen = 102;

class ThroneTest : public SeasonedServerTest {
 protected:
  // The base class has made the player by now, so the rival is the second one added and uid
  // remains the player's. Both get 20000 soldiers of the same kind, so that the numbers sent
  // decide the fights.
  ThroneTest() : rival(AddPlayer(Account::Seasoned)) {
    Give("infantry_t5", 20000);
    With([&](Call& call) {
      KeepNeighboursStill(call, true);
      Call enemy = call.As(rival);
      // A seasoned player may begin in an alliance. The rival has to be out of it before he founds
      // his own, and as an outsider he can then be fought.
      if (AllianceOf(enemy) != 0) {
        Dismiss(enemy);
      }
      enemy.Run(op::AllianceCreateAlliance{.name = "Rivals", .public_message = "To war"});
      AddTroops(enemy, {{GoodsId("infantry_t5"), 20000}});
    });
  }

  db::Wonder Throne() { return *Find<db::Wonder>(HomeKingdom); }
  db::WonderTower Tower(int64_t number) { return *Find<db::WonderTower>(HomeKingdom, number); }
  static Tile PlaceOf(const auto& site) { return {site.kid, site.map_x, site.map_y}; }

  void SetThrone(const std::function<void(db::Wonder&)>& change) {
    With([&](Call& call) { change(call.Edit<db::Wonder>(HomeKingdom)); });
  }
  void BeginFights() {
    // Lets the protection run out by the clock instead of writing the new state, so that the world
    // makes the change itself, with all that belongs to it. It ends one second from now, and the
    // skip of two passes it.
    SetThrone([&](db::Wonder& throne) { throne.protected_end_time = Now() + 1; });
    Skip(2);
    ASSERT_EQ(Throne().state, ThroneState::fighting);
  }
  /// That of the player's march that comes first.
  void SkipToArrival() {
    Skip(Ask([](Call& call) {
      // Needs at least one march under way: without one, next stays at its highest value and the
      // skip becomes enormous. The added second puts the clock just past the arrival, so a march
      // that ends in 100 seconds gives 101.
      int64_t next = INT64_MAX;
      for (const db::March* march : OwnMarches(call)) {
        next = march->state == MarchState::marching ? std::min(next, march->end_time) : next;
      }
      return next - call.Now() + 1;
    }));
  }
  // Crowns whoever uid is at the moment, without any fight.
  void BecomeKing() {
    With([&](Call& call) { Crown(call); });
  }

  int64_t MailsTo(int64_t reader, const char* kind) {
    return Ask([&](Call& call) {
      // Counts what is in the mailbox by the kind of letter. The number includes letters from
      // before the test's own steps, so some tests compare it with an earlier count.
      return std::ranges::count(call.All<db::Mail>(reader), IdOf<table::Mail>(kind), &db::Mail::i_mail);
    });
  }

  // Only describes the march; it starts when the result is passed to Do, DoAs or IsRefused.
  op::MarchStartMarch March(const Tile& goal, const char* type, int64_t count = 2000) {
    return {.x = goal.x, .y = goal.y, .troops = {{GoodsId("infantry_t5"), count}}, .type = type};
  }

  int64_t rival;
};

TEST_F(ThroneTest, WhoeverHoldsTheThroneToTheEndAppointsTheChief) {
  EXPECT_EQ(Throne().king_uid, Merlin);
  BeginFights();
  const Tile place = PlaceOf(Throne());
  DoAs(rival, March(place, "attack", 200));
  // Throws away the messages so far, so that the news found below can only be about this seizure.
  Received();
  Skip(Hour);
  EXPECT_EQ(Throne().owner_uid, rival);
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("id_news_throne_seized"));

  EXPECT_TRUE(IsRefused(March(place, "reinforce"), "Your troops can't do that there."));
  Do(March(place, "attack"));
  Skip(Hour);
  EXPECT_EQ(Throne().owner_uid, uid);
  const Json log =
      Do(op::KingdomWarGetBattleLog{.kingdom_id = place.kid, .map_x = place.x, .map_y = place.y});
  EXPECT_EQ(log["list"].Items()[0]["key"].AsText(), "battle_win");
  const auto garrison = [&] {
    // The throne keeps the id of each player's march under his uid, and the number of soldiers
    // stands in the march itself. A reinforcement joins that march, which is why the count grows
    // by 300 further down.
    return Sum(Find<db::March>(HomeKingdom, uid, Throne().troops.Get(uid))->troops);
  };
  const int64_t strength = garrison();
  // Makes the rival the ruler, so that he has a reign to lose when the player wins. His letters
  // are counted afterwards, to tell the new one from those he has.
  SetThrone([&](db::Wonder& throne) { throne.king_uid = rival; });
  const int64_t lettersOfKing = MailsTo(rival, "throne_title");
  Do(March(place, "reinforce", 300));
  Skip(Hour);
  EXPECT_EQ(garrison(), strength + 300);
  EXPECT_GT(Find<db::ThroneScore>(HomeKingdom, uid)->kill, 0);

  Skip(Day);
  EXPECT_EQ(Throne().state, ThroneState::protecte);
  // Winning doesn't crown anybody: the throne has no ruler until the winning alliance's leader
  // names one.
  EXPECT_EQ(Throne().king_uid, 0);
  EXPECT_TRUE(Throne().troops.empty());
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("id_news_throne_won"));
  EXPECT_EQ(MailsTo(uid, "throne_won"), 1);
  EXPECT_EQ(MailsTo(rival, "throne_title"), lettersOfKing + 1) << "he no longer rules";
  // The rival leads an alliance too, but not the one that has won, so being a leader isn't enough.
  uid = rival;
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignKing{.king_uid = rival},
                        "Only the leader of the alliance that has won the throne appoints the ruler."));
  // 5001 is the first player that the fixture adds, which means the test's own player again.
  uid = 5001;
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignKing{.king_uid = rival}, "This player is not in your alliance."));
  Do(op::KingdomWarAssignKing{.king_uid = Arwen});
  EXPECT_EQ(Throne().king_uid, Arwen);
  EXPECT_EQ(Find<db::Reign>(HomeKingdom, Throne().king_index)->king_name, "Arwen");
}

TEST_F(ThroneTest, TheRadarWarnsWhoeverHoldsTheThrone) {
  BeginFights();
  Do(March(PlaceOf(Throne()), "attack"));
  Skip(Hour);
  ASSERT_EQ(Throne().owner_uid, uid);
  DoAs(rival, March(PlaceOf(Throne()), "attack"));
  DoAs(rival, op::RallyStartRally{.x = Throne().map_x,
                                  .y = Throne().map_y,
                                  .rally_time = 300,
                                  .troops = {{GoodsId("infantry_t5"), 100}}});
  // The clock hasn't moved since the rival's two operations, so his attack is still on its way and
  // his rally still gathers. Both have to be listed.
  const Json list = Do(op::PvpGetIncomingMarchList{});
  ASSERT_EQ(list.Size(), 2U);
  EXPECT_EQ(list[1]["uid"].AsLong(), rival);
}

TEST_F(ThroneTest, NeighboursOccupyItInForceAndStormWhoeverTakesIt) {
  With([](Call& call) {
    // Undoes what the fixture's constructor has set, since here the neighbours are the ones who
    // must act.
    KeepNeighboursStill(call, false);
    RunLoginHooks(call);
  });
  BeginFights();
  Skip(Hour);
  With([](Call& call) {
    int64_t soldiers = 0;
    for (const db::March* march : GarrisonOf(call, HomeKingdom, call.Get<db::Wonder>(HomeKingdom).troops)) {
      soldiers += Sum(march->troops);
      // The garrison goes home once it has been counted, so that the player's 2000 soldiers can
      // take the throne from it.
      GoHome(call, *march);
    }
    EXPECT_GT(soldiers, MarchCapacity(call)) << "enough for a rally";
  });
  Do(March(PlaceOf(Throne()), "attack"));
  Skip(Hour);
  ASSERT_EQ(Throne().owner_uid, uid);
  const auto isStormed = [&] {
    return Ask([](Call& call) {
      const auto rallies = call.All<db::Rally>(HomeKingdom);
      return std::ranges::count(rallies, AllianceOf(call), &db::Rally::opp_alliance_id) > 0;
    });
  };
  // Looks every five minutes for up to two hours and stops at the first rally against the player's
  // alliance. One long skip could step over the whole life of a rally and leave nothing to see.
  for (int64_t waited = 0; waited < 2 * Hour && !isStormed(); waited += 5 * Minute) {
    Skip(5 * Minute);
  }
  EXPECT_TRUE(isStormed());

  // Nor does the throne stay empty when its holder leaves it.
  With([](Call& call) {
    // The rally has to go before the throne is emptied. It could otherwise take the place itself,
    // and the test wouldn't show that neighbours also come to a throne that nobody holds.
    call.Remove(*call.All<db::Rally>(HomeKingdom).back());
    for (const db::March* march : GarrisonOf(call, HomeKingdom, call.Get<db::Wonder>(HomeKingdom).troops)) {
      GoHome(call, *march);
    }
  });
  ASSERT_EQ(Throne().owner_alliance_id, 0);
  Skip(2 * Hour);
  EXPECT_NE(Throne().owner_alliance_id, 0);
}

TEST_F(ThroneTest, ALeaderWhoAppointsNobodyRulesHimself) {
  BeginFights();
  Do(March(PlaceOf(Throne()), "attack"));
  // The first day ends the fights, and the leader may still choose. Only when the second has
  // passed without a choice does the crown fall to him.
  Skip(Day);
  EXPECT_EQ(Throne().king_uid, 0);
  Skip(Day);
  EXPECT_EQ(Throne().king_uid, uid);
}

TEST_F(ThroneTest, AHostileTowerFiresAtTheThronesGarrison) {
  BeginFights();
  // Tower 2 and the throne must be in different hands, as it is the hostile owner that makes the
  // tower fire.
  DoAs(rival, March(PlaceOf(Tower(2)), "attack"));
  Do(March(PlaceOf(Throne()), "attack"));
  Skip(Hour);
  ASSERT_EQ(Throne().owner_uid, uid);
  ASSERT_EQ(Tower(2).owner_uid, rival);
  const auto garrison = [&] {
    return Sum(Find<db::March>(HomeKingdom, uid, Throne().troops.Get(uid))->troops);
  };
  const int64_t before = garrison();
  // Empties the messages, so that the attack found below comes from the time after the count.
  Received();
  Skip(21 * Minute);
  EXPECT_LT(garrison(), before);
  EXPECT_NE(Received().Write().find("wonder_tower_attack"), std::string::npos);
  EXPECT_EQ(MailsTo(uid, "tower_fires"), 1) << "one letter for all shots";
  // The shots count like a battle: the player has points for his fallen and the rival for those he
  // has killed, although their troops never met.
  EXPECT_GT(Find<db::ThroneScore>(HomeKingdom, uid)->died, 0);
  EXPECT_GT(Find<db::ThroneScore>(HomeKingdom, rival)->kill, 0);
  EXPECT_GT(Own<db::CityExt>().kingdom_war_lost_power["1"].AsLong(), 0) << "they can be replaced, too";
  EXPECT_GT(Own<db::CityExt>().lose_reward, 0);
  EXPECT_GT(Find<db::CityExt>(rival)->killing_reward, 0);
}

TEST_F(ThroneTest, AStepOfPointsIsRewardedOnceThoughTheCityGrows) {
  const auto fight = [&](int64_t cityLevel, int64_t points) {
    With([&](Call& call) {
      // The level is set in the same transaction in which the points are counted, because the
      // steps depend on it.
      call.Own<db::UserInfo>().city_level = cityLevel;
      Battle battle;
      battle.attackers.emplace_back().told.uid = call.uid;
      // Ten fallen soldiers of this kind make one point, so 65 points take 650 of them.
      battle.defenderFallen = {{GoodsId("infantry_t5"), 10 * points}};
      CountBattle(call, battle);
    });
    return MailsTo(uid, "throne_war_points");
  };
  // The first step lies at 50 + 10 * level points. At level 1 that is 60, and 65 points pass it.
  EXPECT_EQ(fight(1, 65), 1);
  // At level 10 the first step is at 150. The sum of 65 + 100 = 165 passes it as well, but this
  // step has been rewarded already.
  EXPECT_EQ(fight(10, 100), 1) << "the first step is higher now";
  // With 415 points in all the player reaches the second step, which brings the second letter.
  EXPECT_EQ(fight(10, 250), 2);
}

TEST_F(ThroneTest, EachHasThePointsOfHisOwnSoldiers) {
  const int64_t unit = GoodsId("infantry_t5");
  With([&](Call& call) {
    Battle battle;
    battle.attackers.resize(2);
    battle.attackers[0].told = {.uid = uid, .start_troops = {{unit, 1900}}, .end_troops = {{unit, 900}}};
    battle.attackers[1].told = {.uid = Arwen, .start_troops = {{unit, 100}}, .end_troops = {{unit, 100}}};
    battle.attackerFallen = {{unit, 1000}};
    battle.defenderFallen = {{unit, 2000}};
    // Clears earlier points, so that the exact numbers below come from this battle alone.
    ForgetWarPoints(call, HomeKingdom);
    CountBattle(call, battle);
  });
  const auto own = *Find<db::ThroneScore>(HomeKingdom, uid);
  const auto arwens = *Find<db::ThroneScore>(HomeKingdom, Arwen);
  // All 1000 fallen attackers are the player's, whose troops went from 1900 to 900. At ten
  // soldiers a point that is 100 for him and nothing for his ally, who lost nobody.
  EXPECT_EQ(own.died, 100);
  // Kills are shared by the soldiers that each brought. The 2000 fallen defenders make 200 points,
  // of which 1900 / 2000 give 190 to the player and 100 / 2000 give 10 to the ally.
  EXPECT_EQ(own.kill, 190);
  EXPECT_EQ(arwens.died, 0);
  EXPECT_EQ(arwens.kill, 10);
}

TEST_F(ThroneTest, WhoeverHoldsItHasHisRewardsAtOnce) {
  BeginFights();
  Do(March(PlaceOf(Throne()), "attack"));
  // Points for holding run from the arrival on, so the clock stops right there; an hour's skip
  // would blur the count of minutes.
  SkipToArrival();
  ASSERT_EQ(Throne().owner_uid, uid);
  // Holding brings ten points a minute. At level 20 the first step is at 50 + 200 = 250 points,
  // which takes 25 minutes.
  const int64_t minutes = (50 + 10 * Own<db::UserInfo>().city_level) / 10;  // to the first step
  // Two minutes before the step there must be no letter, and two minutes later exactly one, while
  // the troops are still in place.
  Skip((minutes - 2) * Minute);
  EXPECT_EQ(MailsTo(uid, "throne_war_points"), 0);
  Skip(2 * Minute);
  EXPECT_EQ(MailsTo(uid, "throne_war_points"), 1);
  // The departure ends the holding. The points that have been rewarded on the way must not bring a
  // second letter then.
  With([](Call& call) { GoHome(call, *OwnMarches(call).front()); });
  Skip(Hour);
  EXPECT_EQ(MailsTo(uid, "throne_war_points"), 1) << "not once more when his troops leave";
}

TEST_F(ThroneTest, MonstersGuardFiveLocksAndAttacksOnThemComeBackOneByOne) {
  // Sets the war back to the time before its opening: five locks on the throne, monsters in tower
  // 1 alone, and the other towers closed.
  With([&](Call& call) {
    db::Wonder& throne = call.Edit<db::Wonder>(HomeKingdom);
    throne.state = ThroneState::unOpen;
    throne.lock_num = 5;
    throne.open_time = call.Now();
    for (int64_t tower = 1; tower <= 4; ++tower) {
      call.Edit<db::WonderTower>(HomeKingdom, tower).state = db::WonderTower::EnumState::unOpen;
    }
    call.Edit<db::WonderTower>(HomeKingdom, 1).state = db::WonderTower::EnumState::monster_occupied;
  });
  EXPECT_TRUE(
      IsRefused(March(PlaceOf(Tower(2)), "wonder_monster_attack"), "Your troops can't do that there."));
  // The order matters, since a tower can be attacked only after the one before it has been
  // unlocked. Each takes one lock away, so the fifth is left for the monsters at the throne
  // itself.
  for (int64_t tower = 1; tower <= 4; ++tower) {
    Do(March(PlaceOf(Tower(tower)), "wonder_monster_attack"));
    // Long enough for the way there, the fight, the way back and the recovery of the attack that
    // was spent.
    Skip(12 * Hour);
    EXPECT_EQ(Tower(tower).state, db::WonderTower::EnumState::unlock) << tower;
    EXPECT_EQ(Throne().lock_num, 5 - tower);
  }
  EXPECT_EQ(Throne().state, ThroneState::monster_occupied);
  for (int i = 0; i < 5; ++i) {
    Do(March(PlaceOf(Throne()), "wonder_monster_attack", 10));
    With([&](Call& call) {
      // Ends the march at once instead of skipping to its end, because attacks recover with time.
      // Without a pause exactly five can be started, and the sixth is refused.
      for (const db::March* march : OwnMarches(call)) EndMarch(call, *march);
    });
  }
  EXPECT_TRUE(IsRefused(March(PlaceOf(Throne()), "wonder_monster_attack", 10),
                        "You have no attacks on these monsters left."));
  // Time alone brings back an attack; nothing else has changed since the refusal.
  Skip(3 * Hour);
  Do(March(PlaceOf(Throne()), "wonder_monster_attack"));
  With([](Call& call) {
    const db::March& march = *OwnMarches(call).front();
    // Marches against the war's monsters have a speed of their own: the usual one times a
    // constant.
    EXPECT_DOUBLE_EQ(march.speed,
                     SpeedOf(call, march.troops, 0, true) * Constant("kingdom_pve_army_speed_rate"));
  });
}

TEST_F(ThroneTest, AlliesRallyAgainstItsGuardianAndAgainstItsGarrison) {
  const Tile place = PlaceOf(Throne());
  const op::RallyStartRally rally{
      .x = place.x, .y = place.y, .rally_time = 300, .troops = {{GoodsId("infantry_t5"), 2000}}};
  // This time moves further into the future when an attack on the monsters is spent, and back when
  // one is returned.
  const auto recovered = [&] { return Own<db::UserInfoExt>().wonder_monster_recover_time; };
  const int64_t before = recovered();
  Do(rally);
  EXPECT_GT(recovered(), before);
  With([&](Call& call) {
    Call ally = call.As(Arwen);
    // The ally is given soldiers and joins within the rally's 300 seconds, as nobody joins by
    // himself while neighbours are still.
    AddTroops(ally, {{GoodsId("infantry_t5"), 2000}});
    const int64_t called = call.All<db::Rally>(HomeKingdom).back()->rally_id;
    ally.Run(op::RallyJoinRally{.rally_id = called, .troops = {{GoodsId("infantry_t5"), 1000}}});
  });
  const auto hunted = [&](int64_t player) {
    const auto score = Find<db::ThroneScore>(HomeKingdom, player);
    // A player without a row has no points yet, which counts as 0.
    return score ? score->hunt : 0;
  };
  const int64_t ofArwen = hunted(Arwen);
  Skip(2 * Hour);
  EXPECT_GT(hunted(uid), 0);
  // The ally may have points from before the test, so only her gain is compared. It equals the
  // player's, although she brought 1000 soldiers and he 2000.
  EXPECT_EQ(hunted(Arwen) - ofArwen, hunted(uid)) << "each has the points of an attack";

  BeginFights();
  DoAs(rival, March(place, "attack", 300));
  Skip(Hour);
  // The same operation as before now meets the rival's garrison, because the throne's state has
  // changed in between.
  Do(rally);
  Skip(Hour);
  EXPECT_EQ(Throne().owner_uid, uid);
}

TEST_F(ThroneTest, WhoComesTooLateForItsMonstersKeepsHisAttack) {
  const Tile place = PlaceOf(Throne());
  const op::RallyStartRally rally{
      .x = place.x, .y = place.y, .rally_time = 300, .troops = {{GoodsId("infantry_t5"), 2000}}};
  const auto recovered = [&] { return Own<db::UserInfoExt>().wonder_monster_recover_time; };
  for (const bool isRally : {false, true}) {
    isRally ? Do(rally) : Do(March(place, "wonder_monster_attack"));
    // A march is on its way at once, whereas a rally gathers for 300 seconds first and is on its
    // way after 301. The state has to change while the troops travel.
    Skip(isRally ? 301 : 1);
    const int64_t spent = recovered();
    // The monsters vanish before the troops arrive, so no fight takes place and the attack spent
    // at the start has to come back.
    SetThrone([](db::Wonder& throne) { throne.state = ThroneState::unlock; });
    SkipToArrival();
    EXPECT_LT(recovered(), spent) << isRally;
    // Puts the throne back into a state in which its monsters can be attacked, for the round with
    // the rally. The two hours let the troops get home.
    SetThrone([](db::Wonder& throne) { throne.state = ThroneState::protecte; });
    Skip(2 * Hour);
  }
}

TEST_F(ThroneTest, TheRankingsTellWhatPlayersHaveDoneAndRewardThem) {
  const auto hunters = [&] { return Do(op::KingdomWarGetPveRank{}); };
  const auto mails = [&](const char* kind) { return MailsTo(uid, kind); };
  EXPECT_EQ(hunters()["self_rank"].AsLong(), 0);
  EXPECT_GT(hunters()["list"].Size(), 4u) << "neighbours have been there";
  EXPECT_EQ(Do(op::KingdomWarGetPveRank{.is_boss_rank = true})["list"].Size(), 0u);
  Do(March(PlaceOf(Throne()), "wonder_monster_attack"));
  Skip(2 * Hour);
  EXPECT_EQ(hunters()["self_score"].AsLong(), Find<db::ThroneScore>(HomeKingdom, uid)->hunt);
  EXPECT_EQ(
      hunters()["list"].Items()[static_cast<size_t>(hunters()["self_rank"].AsLong() - 1)]["uid"].AsLong(),
      uid);
  EXPECT_GT(mails("throne_hunt_points"), 0);
  // Within the day the ranking of the hunt is closed: its reward has come once and the list is
  // empty, but the highest total remains to be seen.
  Skip(Day);
  EXPECT_EQ(mails("throne_hunt_rank"), 1);
  EXPECT_EQ(hunters()["list"].Size(), 0u);
  EXPECT_GT(hunters()["max_total_score"].AsLong(), 0);

  BeginFights();
  Do(March(PlaceOf(Throne()), "attack"));
  DoAs(rival, March(PlaceOf(Tower(1)), "attack", 100));
  Skip(Hour);
  const Json holding = Do(op::KingdomWarGetPvpRank{});
  EXPECT_GT(holding["hold_score"].AsLong(), 0) << "also while the troops are there";
  EXPECT_EQ(holding["user_list"].Size(), 2u);
  EXPECT_EQ(holding["alliance_list"].Size(), 2u);
  // The player is the only one of his alliance with points here, so its score has to be the same
  // as his own.
  EXPECT_EQ(holding["self_alliance_score"].AsLong(), holding["self_user_score"].AsLong());
  Skip(Day);
  EXPECT_GT(mails("throne_war_points"), 0);
}

TEST_F(ThroneTest, OnlyTheChiefGoverns) {
  const int64_t marshal = Ask([](Call&) { return IdOf<table::KingdomWarKingTitle>("title_scholar"); });
  const int64_t gift = Ask([](Call&) { return IdOf<table::KingdomWarKingGift>("kingdom_war_king_gift_3"); });
  const int64_t flag = Ask([](Call&) { return IdOf<table::KingdomWarFlag>("kingdom_flag_3"); });
  const int64_t mint = Ask([](Call&) { return IdOf<table::KingdomWarKingSkill>("skill_exchange"); });
  constexpr Refusal OnlyChief = "Only the ruler of the kingdom can do this.";
  // The player leads the winning side's alliance but isn't the ruler, so each of these six is
  // refused to him, even where its arguments are in order.
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignTitle{.title_uid = rival, .i_title_id = marshal}, OnlyChief));
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignGift{.to_uid = rival, .i_king_gift = gift}, OnlyChief));
  EXPECT_TRUE(IsRefused(op::KingdomWarSetKingdomFlag{.flag = flag}, OnlyChief));
  EXPECT_TRUE(IsRefused(op::KingdomWarSetKingdomName{.name = "North"}, OnlyChief));
  EXPECT_TRUE(IsRefused(op::KingdomWarSetAnnouncement{.announcement = "Hear me"}, OnlyChief));
  EXPECT_TRUE(IsRefused(op::KingdomWarUseSkill{.i_king_skill = mint}, OnlyChief));

  BecomeKing();
  // The crowning may have sent letters too, so they are counted after it.
  const int64_t mails = MailsTo(rival, "throne_title");
  Do(op::KingdomWarAssignTitle{.title_uid = rival, .i_title_id = marshal});
  EXPECT_EQ(Find<db::UserInfo>(rival)->title, marshal);
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignTitle{.title_uid = Arwen, .i_title_id = marshal},
                        "Somebody else has this title."));
  Do(op::KingdomWarCancelTitle{.i_title_id = marshal});
  EXPECT_EQ(Find<db::UserInfo>(rival)->title, 0);
  EXPECT_EQ(MailsTo(rival, "throne_title"), mails + 2) << "one when it is given, one when it is taken back";
  // The title is free again, yet it can't be given anew right after it was taken back, not even to
  // somebody else.
  EXPECT_TRUE(
      IsRefused(op::KingdomWarAssignTitle{.title_uid = Arwen, .i_title_id = marshal}, refusal::NotReady));

  Do(op::KingdomWarAssignGift{.to_uid = rival, .i_king_gift = gift});
  EXPECT_TRUE(IsRefused(op::KingdomWarAssignGift{.to_uid = rival, .i_king_gift = gift},
                        "This player already has a gift of yours."));
  EXPECT_EQ(Do(op::KingdomWarGetGiftLog{})["list"].Items()[0]["uid"].AsLong(), rival);

  for (const char* name : {"    #1", "Девять букв"}) {  // it has room for eight such letters
    EXPECT_TRUE(IsRefused(op::KingdomWarSetKingdomName{.name = name},
                          "This name is too short or too long, or has characters that aren't allowed."));
  }
  // The name ends at the "#", so "North" is left of this one. The refused "    #1" has only blanks
  // before that sign.
  Do(op::KingdomWarSetKingdomName{.name = "North#1"});
  EXPECT_EQ(Throne().name, "North");
  EXPECT_TRUE(IsRefused(op::KingdomWarSetKingdomName{.name = "South"}, refusal::NotReady));

  Do(op::KingdomWarSetAnnouncement{.announcement = "Hear me"});
  // BecomeKing goes by uid, so this crowns the rival. The announcement must leave with the ruler
  // who made it.
  uid = rival;
  BecomeKing();
  EXPECT_EQ(Throne().announcement, "") << "the next chief has yet to speak";
}

TEST_F(ThroneTest, TheFallenAreReplacedFasterOnceTheKingCallsForIt) {
  BeginFights();
  const Tile place = PlaceOf(Throne());
  // A strong garrison, so that the player's victory costs him soldiers and his losses are
  // recorded.
  DoAs(rival, March(place, "attack", 1500));
  Skip(Hour);
  Do(March(place, "attack"));
  Skip(Hour);
  EXPECT_GT(Own<db::CityExt>().kingdom_war_lost_power["1"].AsLong(), 0);

  const auto& recruit = Row<table::UnitStats>("infantry_t1");
  With([&](Call& call) {
    // Replaces the real losses by the power of exactly 30 recruits. Of a batch of 40, then, 30 can
    // replace the fallen and 10 are trained at the usual speed.
    call.Own<db::CityExt>().kingdom_war_lost_power = Json::Object({{"1", 30 * recruit.BattlePower}});
  });
  const int64_t barracks = SlotOf("barracks");
  const op::CityTrainTroop batch{.i_troop = recruit.InternalId, .count = 40, .i_slot = barracks};
  const auto secondsOfBatch = [&] {
    Do(batch);
    const int64_t seconds =
        Ask([](Call& call) { return FindJob(call, JobKind::Training)->time_end - call.Now(); });
    // The batch is cancelled once its time has been read, so that the barracks are free for the
    // next measurement and the number of those to be replaced stays as it was.
    Do(op::CityCancelTrain{.i_slot = barracks});
    return seconds;
  };
  BecomeKing();
  const int64_t usual = secondsOfBatch();
  Do(op::KingdomWarUseSkill{.i_king_skill = IdOf<table::KingdomWarKingSkill>("skill_ranks")});
  EXPECT_LT(secondsOfBatch(), usual * 3 / 4);
  EXPECT_LT(secondsOfBatch(), usual * 3 / 4) << "a cancelled batch has replaced nobody";
  Skip(Day);
  // The day has ended the fights, which leaves the throne without a ruler, and only a ruler can
  // use the skill.
  BecomeKing();
  Do(op::KingdomWarUseSkill{.i_king_skill = IdOf<table::KingdomWarKingSkill>("skill_ranks")});
  EXPECT_LT(secondsOfBatch(), usual * 3 / 4) << "the next call includes what the first has left over";
  Do(batch);
  // The usual time is more than enough for the shortened batch. This one is collected, not
  // cancelled, so it uses up the 30 replacements.
  Skip(usual);
  Do(op::CityCollectTroop{.i_slot = barracks});
  EXPECT_EQ(secondsOfBatch(), usual) << "all are replaced";

  Skip(Day);
  const auto secondsOfOne = Ask([&](Call& call) {
    // Enters new losses without a new call by the ruler. They shorten nothing, so the talent's
    // bonus is the only thing that changes the time.
    call.Own<db::CityExt>().kingdom_war_lost_power = Json::Object({{"1", 30 * recruit.BattlePower}});
    SetBenefits(call, "talent", {{IdOf<table::Benefits>("training_speed"), 0.3}});
    // The time of one soldier is cut to whole seconds before it is multiplied. If it were 12.3
    // seconds, a batch of 40 would take 40 * 12 = 480 and not 492.
    return static_cast<int64_t>(
        Boosted(call, "calc_training_time_cost", static_cast<double>(recruit.TrainingTime)));
  });
  EXPECT_EQ(secondsOfBatch(), 40 * secondsOfOne) << "clients go on to round each soldier's time";
}

TEST_F(ThroneTest, SkillsCostCoinsAndHaveTheirLimits) {
  BecomeKing();
  const auto skill = [&](const char* id) {
    return Ask([id](Call&) { return IdOf<table::KingdomWarKingSkill>(id); });
  };
  const int64_t coins = Throne().kingdom_coin;
  EXPECT_TRUE(Do(op::KingdomWarUseSkill{.i_king_skill = skill("skill_blessing")}).IsNull());
  EXPECT_EQ(Throne().kingdom_coin, coins - 2000);
  const auto blessings = [&] {
    return Ask([&](Call& call) {
      // Counts the effects on the rival, who isn't the ruler and not even in his alliance, so that
      // 1 shows that the skill reaches others.
      return std::ranges::count(call.All<db::UserTimerBuff>(rival), "king_skill",
                                &db::UserTimerBuff::buff_trace);
    });
  };
  EXPECT_EQ(blessings(), 1);
  EXPECT_TRUE(IsRefused(op::KingdomWarUseSkill{.i_king_skill = skill("skill_blessing")}, refusal::NotReady));
  Skip(Hour);
  Do(op::KingdomWarUseSkill{.i_king_skill = skill("skill_blessing")});
  // This player is made after both uses of the skill, and still has the effect until the same
  // moment as everybody else.
  const int64_t newcomer = AddPlayer();
  const auto endOf = [&](int64_t player) {
    return Ask([&](Call& call) { return call.All<db::UserTimerBuff>(player).back()->end_time; });
  };
  EXPECT_EQ(endOf(newcomer), endOf(rival)) << "everybody in the kingdom has it";
  With([&](Call& call) {
    Call emigrant = call.As(newcomer);
    MoveCity(emigrant, *FreeSiteNear(emigrant, {3, 150, 150}, 4));
  });
  // The effect isn't gone with the move itself; the clock has to run for a second first.
  Skip(1);
  EXPECT_TRUE(Ask([&](Call& call) { return call.All<db::UserTimerBuff>(newcomer).empty(); }))
      << "another king rules there";
  // One use lasts two hours. The second came after one, so the remaining hour and two more make
  // three from then on. With the second skipped above, this stops one second before the end, and
  // the next skip goes one second past it.
  Skip(3 * Hour - 2);
  EXPECT_EQ(blessings(), 1) << "the second adds to the rest of the first";
  Skip(2);
  EXPECT_EQ(blessings(), 0);
  // Enough time has passed, so this refusal has another reason than the first: the number of uses
  // is limited.
  EXPECT_TRUE(IsRefused(op::KingdomWarUseSkill{.i_king_skill = skill("skill_blessing")}, refusal::TooMany));

  const Json place =
      Do(op::KingdomWarUseSkill{.i_king_skill = skill("skill_hunt"), .target_name = "morGana"});
  EXPECT_EQ(place["kid"].AsLong(), HomeKingdom);
  // The name is found whatever its capitals, and the log has it as the player writes it, not as it
  // was typed.
  EXPECT_EQ(Do(op::KingdomWarGetSkillLog{})["list"].Items()[0]["param"].Items()[0].AsText(), "Morgana");
}

}  // namespace
}  // namespace server
