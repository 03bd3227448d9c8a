// Rallies, scouts, the radar and the pension on the world's clock.
#include "server/op/rally.h"
#include "server/db/beast.h"
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/gve_camp.h"
#include "server/db/mail.h"
#include "server/db/trade.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_profile.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/jobs.h"
#include "server/features/military/rallies.h"
#include "server/features/military/troops.h"
#include "server/op/alliance.h"
#include "server/op/alliance_building.h"
#include "server/op/blood_money.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/op/march.h"
#include "server/op/pvp.h"
#include "server/table/benefits.h"
#include "server/table/gve_boss.h"
#include "server/table/gve_tile_config.h"
#include "server/table/mail.h"
#include "server/table/trading_post_config.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

constexpr int64_t Morgana = 104;

// Most tests here let uid lead a rally on Morgana's city while ally joins it, then move the clock
// and look at copies of the rows. Requests act for uid, so a test that needs another player's view
// swaps uid and puts it back before going on.
class RallyTest : public SeasonedServerTest {
 protected:
  // Joining a rally needs a shared alliance, so ally is moved into uid's. If he is in another one
  // he is dismissed from it before he is admitted, and if both share one already nothing happens.
  RallyTest() : ally(AddPlayer(Account::Seasoned)) {
    With([&](Call& call) {
      Call other = call.As(ally);
      if (AllianceOf(other) != AllianceOf(call)) {
        if (AllianceOf(other) != 0) {
          Dismiss(other);
        }
        Admit(other, AllianceOf(call));
      }
    });
  }

  Tile CityOf(int64_t player) {
    const auto city = *Find<db::City>(player);
    return {city.kid, city.map_x, city.map_y};
  }
  // Gathering lasts 300, which is why the tests skip 299 to stop just before the start, 300 to
  // reach it and 301 to be past it.
  op::RallyStartRally Order() {
    const Tile goal = CityOf(Morgana);
    return {.x = goal.x, .y = goal.y, .rally_time = 300, .troops = Soldiers(1000)};
  }
  Amounts Soldiers(int64_t count) { return {{GoodsId("infantry_t3"), count}}; }
  // Gives a copy of the last rally listed, or nothing when there is none, which is how the tests
  // see that a rally has ended. With several at once it can't tell them apart.
  std::optional<db::Rally> Rally() {
    std::optional<db::Rally> rally;
    With([&](Call& call) {
      for (const db::Rally* each : call.All<db::Rally>()) {
        rally = *each;
      }
    });
    return rally;
  }
  // value() throws if no rally was made, so a test doesn't go on with an empty one.
  db::Rally Start() {
    Do(Order());
    return Rally().value();
  }
  void Join(const db::Rally& rally) {
    DoAs(ally, op::RallyJoinRally{.rally_id = rally.rally_id, .troops = Soldiers(800)});
  }
  // The order of the list matters to the callers: while a rally is on its way, the leader's own
  // share is at 0 and the joint attack at 1.
  std::vector<db::March> MarchesOfPlayer(int64_t player) {
    std::vector<db::March> copies;
    With([&](Call& call) {
      Call owner = call.As(player);
      for (const db::March* march : OwnMarches(owner)) {
        copies.push_back(*march);
      }
    });
    return copies;
  }
  // Counts only the troops in the city's own store, so the tests compare it after the marches have
  // come home.
  int64_t AtHome(int64_t player) { return Sum(Find<db::CityExt>(player)->city_troop); }

  int64_t ally;
};

TEST_F(RallyTest, MembersGatherFightAsOneAndAllReturn) {
  const int64_t leadersTroops = AtHome(uid), allysTroops = AtHome(ally);
  const db::Rally rally = Start();
  Join(rally);
  EXPECT_EQ(MarchesOfPlayer(uid).at(0).state, MarchState::rallying);
  // At 299 everybody still gathers, and the one step after it reaches 300 and sets the rally out.
  Skip(299);
  EXPECT_EQ(MarchesOfPlayer(ally).at(0).state, MarchState::rallying);
  Skip(1);
  const auto marches = MarchesOfPlayer(uid);
  // The leader now owns two marches, his own share and the joint one, which carries 1000 + 800 =
  // 1800 troops.
  ASSERT_EQ(marches.size(), 2U);
  EXPECT_EQ(marches.at(1).type, MarchType::rally_attack);
  EXPECT_EQ(Sum(marches.at(1).troops), 1800);
  EXPECT_EQ(Rally()->march_id, marches.at(1).march_id);

  // end_time is a point on the clock, so the time left is its distance from Now(). At arrival the
  // rally is done but its row still exists, and it goes only later.
  Skip(marches.at(1).end_time - Now());
  EXPECT_EQ(Rally()->state, RallyState::done);
  EXPECT_EQ(MarchesOfPlayer(ally).at(0).state, MarchState::goHome);
  // The left side is the copy taken before the fight, with all 1800. The survivors are back in
  // each member's own march, so their sum has to be smaller.
  EXPECT_GT(Sum(marches.at(1).troops),
            Sum(MarchesOfPlayer(uid).at(0).troops) + Sum(MarchesOfPlayer(ally).at(0).troops));
  Skip(Hour);
  EXPECT_FALSE(Rally());
  EXPECT_TRUE(MarchesOfPlayer(uid).empty());
  EXPECT_TRUE(MarchesOfPlayer(ally).empty());
  EXPECT_LT(AtHome(uid), leadersTroops);  // some have fallen
  // Together with the line before, this bounds the loss: at least one of the leader's 1000 has
  // fallen and at least one has come back.
  EXPECT_GT(AtHome(uid), leadersTroops - 1000);
  EXPECT_GT(AtHome(ally), allysTroops - 800);
}

TEST_F(RallyTest, OneWhoIsStillOnHisWayIsWaitedFor) {
  // The wait ends in two ways, by the late member's arrival or by the leader sending him home.
  // Both must set the rally marching at once.
  for (const bool isSentHome : {false, true}) {
    const db::Rally rally = Start();
    Skip(299);
    // Joining with 1 left means that ally can't arrive in time, so the rally goes to wait_attack
    // instead of setting out.
    Join(rally);
    Skip(1);
    EXPECT_EQ(Rally()->state, RallyState::wait_attack);
    if (isSentHome) {
      Do(op::RallyRepatriate{.rally_id = rally.rally_id, .cancel_uid = ally});
    } else {
      Skip(MarchesOfPlayer(ally).at(0).end_time - Now());
    }
    EXPECT_EQ(Rally()->state, RallyState::marching);
    // The hour lets this rally run to its end, since a leader can't start a second one against the
    // same target.
    Skip(Hour);
  }
  // The third round stops in the same waiting state, where the leader may still cancel although
  // the gathering time is over. Once the rally marches, that is refused.
  const db::Rally rally = Start();
  Skip(299);
  Join(rally);
  Skip(1);
  Do(op::RallyCancelRally{.rally_id = rally.rally_id});  // its leader was asked before the time was over
  EXPECT_FALSE(Rally());
}

TEST_F(RallyTest, MembersCanBeSentHomeAndRalliesDisbandedOrRecalled) {
  const db::Rally first = Start();
  EXPECT_TRUE(IsRefused(Order(), "You already lead a rally against this target."));
  Join(first);
  Skip(100);
  Do(op::RallyRepatriate{.rally_id = first.rally_id, .cancel_uid = ally});
  EXPECT_EQ(MarchesOfPlayer(ally).at(0).state, MarchState::goHome);
  // The slot of the member sent home is gone and only the leader's own is left, so sending him
  // home again finds no troops.
  EXPECT_EQ(std::ssize(Rally()->slots_info), 1);
  EXPECT_TRUE(IsRefused(op::RallyRepatriate{.rally_id = first.rally_id, .cancel_uid = ally},
                        "These troops are no longer there."));
  Do(op::RallyCancelRally{.rally_id = first.rally_id});
  EXPECT_FALSE(Rally());
  Skip(Hour);
  EXPECT_TRUE(MarchesOfPlayer(uid).empty());

  // Taken once the first rally's troops are home, so it can be compared with the count after the
  // second.
  const int64_t home = AtHome(uid);
  const db::Rally second = Start();
  Skip(301);
  EXPECT_TRUE(
      IsRefused(op::RallyCancelRally{.rally_id = second.rally_id}, "This rally has already set out."));
  // Past 300 a plain cancel is refused and only the recall item turns the attack round. It does so
  // before the fight, so the number at home must match exactly.
  Do(op::ItemUseItem{.i_item = GoodsId("item_rally_recall"), .amount = 1, .rally_id = second.rally_id});
  Skip(Hour);
  EXPECT_TRUE(MarchesOfPlayer(uid).empty());
  EXPECT_EQ(AtHome(uid), home);
}

TEST_F(RallyTest, NobodyTakesHisTroopsOutOfAnAttackOnItsWay) {
  Start();
  Skip(301);
  const Tile target = CityOf(Morgana);
  EXPECT_TRUE(IsRefused(
      op::AllianceBuildingSendTroopsBack{
          .kingdom_id = target.kid, .map_x = target.x, .map_y = target.y, .back_uid = uid},
      "These troops are no longer there."));
  // With clear_away at 2, Morgana's city is moved away from the spot that is under attack. Neither
  // this nor the request above may free the leader's share, which stays bound to the joint march.
  With([](Call& call) { call.Edit<db::City>(Morgana).clear_away = 2; });
  DoAs(Morgana, op::CityReplace{});
  EXPECT_EQ(MarchesOfPlayer(uid).at(0).state, MarchState::rally_attacking);
}

TEST_F(RallyTest, NobodyRaisesAShieldFromTheCallOfARallyToItsFight) {
  const op::ItemUseItem shield{.i_item = GoodsId("item_peace_shield_8h"), .amount = 1};
  Join(Start());
  // The waits add up: after 1 the rally still gathers, and after 1 + 300 = 301 it is on its way.
  for (const int64_t wait : {1, 300}) {  // while they gather, and on their way
    Skip(wait);
    for (const int64_t player : {uid, ally}) {
      // Give and IsRefused act for uid, so each member takes its place in turn. It is put back at
      // the end of the round because the code below needs the leader.
      const int64_t self = std::exchange(uid, player);
      Give("item_peace_shield_8h", 1);
      EXPECT_TRUE(IsRefused(shield, "Your troops are on the attack or in a rally."));
      uid = self;
    }
  }
  // The ban ends with the fight and not with the return: at the arrival of the joint march the
  // shield is accepted, though the survivors still have to walk home.
  Skip(MarchesOfPlayer(uid).at(1).end_time - Now());
  Do(shield);
}

TEST_F(RallyTest, OnlyTheBeastThatFightsTires) {
  const auto beastOf = [&](int64_t player) {
    return Ask([&](Call& call) {
      const auto beasts = call.All<db::Beast>(player);
      // Takes the beast with the most stamina. The first star follows the iterator and the second
      // the pointer it leads to, so the player must have at least one beast.
      return **std::ranges::max_element(beasts, {}, &db::Beast::stamina);
    });
  };
  const db::Beast leaders = beastOf(uid), allys = beastOf(ally);
  op::RallyStartRally order = Order();
  order.i_beast = leaders.i_beast;
  Do(order);
  DoAs(ally,
       op::RallyJoinRally{.rally_id = Rally()->rally_id, .troops = Soldiers(800), .i_beast = allys.i_beast});
  const auto stamina = [&](const db::Beast& beast) {
    return Find<db::Beast>(beast.uid, beast.i_beast)->stamina;
  };
  Skip(301);
  Skip(MarchesOfPlayer(uid).at(1).end_time - Now());
  // Both beasts were sent along, but only the leader's pays for the fight. The member's may have
  // gained stamina meanwhile, hence no test for equality.
  EXPECT_LT(stamina(leaders), leaders.stamina);
  EXPECT_GE(stamina(allys), allys.stamina);
}

TEST_F(RallyTest, WithoutATargetNobodySetsOut) {
  Join(Start());
  With([&](Call& call) {  // his city has become an ally's
    Call enemy = call.As(Morgana);
    // The alliance is written straight into the row while the rally gathers, so the change can
    // only be noticed when the troops are about to set out at 300.
    enemy.Own<db::UserInfo>().alliance_id = AllianceOf(call);
  });
  Skip(300);
  EXPECT_FALSE(Rally());
  EXPECT_EQ(MarchesOfPlayer(ally).at(0).state, MarchState::goHome);
}

TEST_F(RallyTest, ItsMembersReadWhyTheyComeHomeWhenTheLeaderGivesUp) {
  const auto letters = [&](int64_t reader) {
    return Ask([&](Call& call) {
      // Counts only the letters of this one kind, so other mail that arrives meanwhile doesn't
      // disturb the comparison.
      return std::ranges::count(call.All<db::Mail>(reader), IdOf<table::Mail>("rally_in_vain"),
                                &db::Mail::i_mail);
    });
  };
  const int64_t own = letters(uid);
  for (const bool isBurntDown : {false, true}) {
    const int64_t before = letters(ally);
    const db::Rally rally = Start();
    Join(rally);
    // At 200 of 300 the rally still gathers, so both endings, the leader's cancel and the move of
    // his own city, come before it sets out.
    Skip(200);
    if (isBurntDown) {
      With([](Call& call) { call.Own<db::City>().clear_away = 2; });
      Do(op::CityReplace{});
    } else {
      Do(op::RallyCancelRally{.rally_id = rally.rally_id});
    }
    EXPECT_FALSE(Rally());
    EXPECT_EQ(letters(ally), before + 1) << isBurntDown;
    Skip(Hour);
  }
  // The leader ended both rallies himself, so he gets no such letter, while each member gets
  // exactly one per rally.
  EXPECT_EQ(letters(uid), own);
}

TEST_F(RallyTest, WhoLeavesTheAllianceOnTheWayDoesNotFightForIt) {
  for (const int64_t leaver : {ally, uid}) {
    const int64_t alliance = Find<db::UserInfo>(leaver)->alliance_id;
    const int64_t allysTroops = AtHome(ally), ownTroops = AtHome(uid);
    Join(Start());
    Skip(301);
    // Written directly once the rally is under way, and restored after the hour so that the next
    // round again has two members of one alliance.
    With([&](Call& call) { call.Edit<db::UserInfo>(leaver).alliance_id = 0; });
    Skip(Hour);
    With([&](Call& call) { call.Edit<db::UserInfo>(leaver).alliance_id = alliance; });
    EXPECT_EQ(AtHome(ally), allysTroops);
    // If ally leaves, the leader fights on alone and loses troops, so his numbers differ. If the
    // leader leaves, there is no fight and his numbers are equal. Ally's troops come home whole in
    // both rounds.
    EXPECT_EQ(AtHome(uid) == ownTroops, leaver == uid) << "without its leader nobody fights";
  }
}

TEST_F(RallyTest, RefusesStrangersAndTooManyTroops) {
  const db::Rally rally = Start();
  const op::RallyJoinRally join{.rally_id = rally.rally_id, .troops = Soldiers(10)};
  // The leader is part of his own rally from the start, so joining it counts as done already.
  EXPECT_TRUE(IsRefused(join, refusal::AlreadyDone));
  const int64_t self = std::exchange(uid, Morgana);
  EXPECT_TRUE(IsRefused(join, refusal::NotInAlliance));
  uid = self;
  op::RallyStartRally wrong = Order();
  wrong.rally_time = 5;
  EXPECT_TRUE(IsRefused(wrong, refusal::BadArgument));
  const Tile friendly = CityOf(ally);
  wrong = Order();
  wrong.x = friendly.x;
  wrong.y = friendly.y;
  EXPECT_TRUE(IsRefused(wrong, "Your troops can't do that there."));
  wrong = Order();
  // The coordinates are still Morgana's but opp_uid names ally. The order says whom it is meant
  // for, and it is refused when somebody else holds the place.
  wrong.opp_uid = ally;
  EXPECT_TRUE(IsRefused(wrong, ReasonToStay(tile_type::City))) << "another lord has come there";
}

TEST_F(RallyTest, ACampsBossFallsToARallyAndRewardsEachMember) {
  db::GveCamp camp;
  With([&](Call& call) {
    const Tile site = FreeSiteNear(call, {HomeKingdom, HomeOf(call).x + 12, HomeOf(call).y}, 2).value();
    PutOnMap(call, site, tile_type::GveCamp, 2).resource_id = 1;
    db::GveCamp& made = call.Make<db::GveCamp>(site.kid, site.x, site.y);
    // The camp's bosses are keyed by index, and boss_index in the order picks one of them. This
    // camp has a single boss at 1.
    made.boss = {{1, IdOf<table::GveBoss>("rebel_scout_1")}};
    camp = made;
  });
  const int64_t diamonds = Has("resource_diamond");
  const op::RallyStartGveRally order{.x = camp.map_x,
                                     .y = camp.map_y,
                                     .rally_time = 300,
                                     .troops = {{GoodsId("infantry_t3"), 2400}, {GoodsId("ranged_t3"), 1900}},
                                     .boss_index = 1};
  const int64_t stamina = Own<db::UserInfoExt>().stamina;
  op::RallyStartGveRally outdated = order;
  // One more than the real id, as if the player still saw a different boss there. Naming no
  // i_boss, as in the plain order, is accepted.
  outdated.i_boss = camp.boss.Get(1) + 1;
  EXPECT_TRUE(IsRefused(outdated, ReasonToStay(tile_type::Monster)));
  Do(order);
  EXPECT_LT(Own<db::UserInfoExt>().stamina, stamina);
  Do(op::RallyCancelRally{.rally_id = Rally()->rally_id});
  // Stamina is taken when the rally starts and given back in full on a cancel. No time has passed
  // in between, so the numbers can be compared exactly.
  EXPECT_EQ(Own<db::UserInfoExt>().stamina, stamina);
  Skip(1);  // the troops are back
  Do(order);
  Skip(301);
  Do(op::ItemUseItem{.i_item = GoodsId("item_rally_recall"), .amount = 1, .rally_id = Rally()->rally_id});
  // A recall gives the stamina back as well, but time has passed since, so it may be higher than
  // before.
  EXPECT_GE(Own<db::UserInfoExt>().stamina, stamina);
  Skip(Hour);
  const int64_t energy = Has("resource_energy");
  // A single soldier is sure to lose, which shows that a defeat brings neither energy nor a list
  // of rewards in the letter.
  op::RallyStartGveRally hopeless = order;
  hopeless.troops = Soldiers(1);
  Do(hopeless);
  Skip(Hour);
  EXPECT_EQ(Has("resource_energy"), energy) << "only victories pay";
  const Json defeat = Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->data; });
  EXPECT_THAT(defeat.Write(), testing::Not(testing::HasSubstr("gve_rewards"))) << "and promise it";
  Do(order);
  Join(*Rally());
  const auto before = *Find<db::UserProfile>(ally);
  Skip(Hour);
  // The victory counts one monster for the member too, though the leader gave the order.
  EXPECT_EQ(Find<db::UserProfile>(ally)->monsters_killed, before.monsters_killed + 1);
  EXPECT_GT(Find<db::UserProfile>(ally)->troops_killed, before.troops_killed);
  // The only boss has fallen, so the whole camp goes, and the same order has no target any more.
  EXPECT_FALSE((Find<db::GveCamp>(camp.kid, camp.map_x, camp.map_y)));
  // The diamonds were counted before the first rally and the energy after the recalled one. The
  // exact sums thus show that the cancelled, recalled and lost rallies paid nothing.
  EXPECT_EQ(Has("resource_diamond"), diamonds + 1);
  EXPECT_EQ(Has("resource_energy"), energy + 20000);
  EXPECT_EQ(Try("Rally:StartGveRally", ToJson(order)).isRefused, true);
}

TEST_F(RallyTest, ARallyWhoseBossOthersHaveSlainIsCalledOffAndCostsNothing) {
  const Tile site = Ask([](Call& call) {
    return *FreeSiteNear(call, {HomeKingdom, HomeOf(call).x + 12, HomeOf(call).y}, 2);
  });
  With([&](Call& call) {
    PutOnMap(call, site, tile_type::GveCamp, 2).resource_id = IdOf<table::GveTileConfig>("rebel_camp_1");
    db::GveCamp& camp = call.Make<db::GveCamp>(site.kid, site.x, site.y);
    camp.internal_id = IdOf<table::GveTileConfig>("rebel_camp_1");
    // A second boss keeps the camp standing when the first one falls, so the other rally loses its
    // boss but not the camp.
    camp.boss = {{1, IdOf<table::GveBoss>("rebel_scout_1")}, {2, IdOf<table::GveBoss>("rebel_scout_1")}};
  });
  op::RallyStartGveRally order{.x = site.x,
                               .y = site.y,
                               .rally_time = 300,
                               .troops = {{GoodsId("infantry_t3"), 2400}, {GoodsId("ranged_t3"), 1900}},
                               .boss_index = 1};
  Do(order);
  const int64_t stamina = Find<db::UserInfoExt>(ally)->stamina;
  // Both rallies aim at boss 1, but this one gathers for 3600 and the leader's for 300, so the
  // boss is dead long before ally would set out.
  order.rally_time = 3600;
  order.troops = Soldiers(100);
  DoAs(ally, order);
  EXPECT_LT(Find<db::UserInfoExt>(ally)->stamina, stamina);
  const auto mails = [&](Call& call) { return call.All<db::Mail>(ally).size(); };
  const size_t before = Ask(mails);
  // After half an hour ally's rally would still be gathering, so having no marches means that it
  // was called off. His stamina is back, and exactly one letter tells him.
  Skip(Hour / 2);
  EXPECT_TRUE(MarchesOfPlayer(ally).empty());
  EXPECT_GE(Find<db::UserInfoExt>(ally)->stamina, stamina);
  EXPECT_EQ(Ask(mails), before + 1);
}

TEST_F(RallyTest, WhoeverIsThrownOutOnTheWaySeesTheRallyToItsEnd) {
  const db::Rally rally = Start();
  Join(rally);
  Skip(301);
  // Read before the member is dismissed, so that the clock can later be moved to the very moment
  // of arrival.
  const int64_t arrival = MarchesOfPlayer(uid).at(1).end_time;
  With([&](Call& call) {
    Call member = call.As(ally);
    Dismiss(member);
  });
  const int64_t self = std::exchange(uid, ally);
  // Empties what has been sent so far. What is read after the arrival is then news that came
  // later.
  Received();
  Do(op::AllianceGetWarDetail{.rally_id = rally.rally_id});
  Skip(arrival - Now());
  // Although ally is no longer in the alliance, the change in the rally on its arrival still
  // reaches him.
  EXPECT_FALSE(Received()["data"]["set"]["rally"].IsNull()) << "it has arrived";
  uid = self;
}

TEST_F(RallyTest, WhoeverLeavesHisAllianceNoLongerSeesItsRallies) {
  Start();
  const int64_t self = std::exchange(uid, ally);
  Do(op::AllianceGetWarList{});
  // Drops the war list's own answer, so that the next reading holds only what leaving the alliance
  // sends: the removal of the one rally.
  Received();
  With([](Call& call) { Dismiss(call); });
  EXPECT_EQ(Received()["data"]["del"]["rally"].Size(), 1U);
  uid = self;
}

TEST_F(RallyTest, EachBossWhoFallsShortensTheCampsTime) {
  const int64_t scout = IdOf<table::GveBoss>("rebel_scout_1");
  db::GveCamp camp;
  With([&](Call& call) {
    const Tile site = FreeSiteNear(call, {HomeKingdom, HomeOf(call).x + 12, HomeOf(call).y}, 2).value();
    PutOnMap(call, site, tile_type::GveCamp, 2).resource_id = IdOf<table::GveTileConfig>("rebel_camp_1");
    db::GveCamp& made = call.Make<db::GveCamp>(site.kid, site.x, site.y);
    made.internal_id = IdOf<table::GveTileConfig>("rebel_camp_1");
    made.boss = {{1, scout}, {2, scout}};
    camp = made;
  });
  op::RallyStartGveRally order{.x = camp.map_x,
                               .y = camp.map_y,
                               .rally_time = 300,
                               .troops = {{GoodsId("infantry_t3"), 2400}, {GoodsId("ranged_t3"), 1900}},
                               .boss_index = 1};
  Do(order);
  Join(*Rally());
  const int64_t start = Now();
  Skip(Hour);
  const auto left = Find<db::GveCamp>(camp.kid, camp.map_x, camp.map_y);
  ASSERT_TRUE(left);
  EXPECT_EQ(left->boss.size(), 1U);
  // One boss of two has fallen, so the camp stays, but its end now lies a day less that boss's
  // RefreshTime after the start, give or take an hour.
  EXPECT_NEAR(left->death_time - start, Day - Row<table::GveBoss>(scout).RefreshTime, Hour);

  order.boss_index = 2;
  order.troops = {{GoodsId("infantry_t3"), 1800}, {GoodsId("ranged_t3"), 1500}};
  Do(order);
  // While the rally gathers, another boss takes the same index 2. The rally was called against the
  // former one, so it must not clear the camp.
  With([&](Call& call) {
    call.Edit<db::GveCamp>(camp.kid, camp.map_x, camp.map_y).boss = {
        {2, IdOf<table::GveBoss>("rebel_guard_1")}};
  });
  Skip(Hour);
  EXPECT_TRUE((Find<db::GveCamp>(camp.kid, camp.map_x, camp.map_y))) << "this one was not their target";
}

TEST_F(RallyTest, ARallyBeatsTheGuardOfATradePostAndOpensIt) {
  // The target comes from the second row of the table, and the order names no boss because a post
  // has only its guard. Once the post is open, the same order is refused.
  const auto& post = Rows<table::TradingPostConfig>()[1];
  const op::RallyStartGveRally order{
      .x = post.CoordinateX, .y = post.CoordinateY, .rally_time = 300, .troops = Soldiers(2000)};
  Do(order);
  Skip(Day);
  EXPECT_EQ(Find<db::Trade>(HomeKingdom, post.InternalId)->unlock, 1);
  EXPECT_EQ(Try("Rally:StartGveRally", ToJson(order)).isRefused, true);
}

TEST_F(RallyTest, EvenTheSmallestHallHasRoomForItsOwnersMarch) {
  op::RallyStartRally order = Order();
  With([&](Call& call) {
    call.Edit(*BestBuilding(call, "war_rally")).level = 1;
    order.i_beast = call.All<db::Beast>(uid).front()->i_beast;
    // The capacity depends on the beast, so the beast is chosen first. The troops are added to the
    // city as well, so that only the level 1 hall could stand in the way.
    order.troops = Soldiers(MarchCapacity(call, order.i_beast));
    AddTroops(call, order.troops);
  });
  Do(order);
  EXPECT_TRUE(Rally());
}

TEST_F(RallyTest, AScoutCostsGoldAndEachPlayerHasHisOwnReport) {
  const Tile goal = CityOf(Morgana);
  // The scout's id is kept because uid becomes ally further down, while the last check still looks
  // up the first player's report.
  const int64_t scout = uid, gold = Has("resource_gold");
  Do(op::MarchStartMarch{.x = goal.x, .y = goal.y, .type = "scout"});
  // The price follows the level of the scouted city: level 10 would cost 1000 gold.
  EXPECT_EQ(gold - Has("resource_gold"), Find<db::City>(Morgana)->level * 100);
  With([](Call& call) { call.Edit(*call.All<db::Beast>(Morgana).front()).is_defend = 1; });
  Skip(Hour);
  With([&](Call& call) { call.Watch(ViewersOf(goal)); });
  Json seen;
  const Json own = Received();
  for (const Json& tile : own["data"]["set"]["kingdom_map"].Items()) {
    // Many tiles may come with the view, so the loop keeps only the one at the goal.
    seen = tile["map_x"].AsLong() == goal.x && tile["map_y"].AsLong() == goal.y ? tile : seen;
  }
  const int64_t mailId = seen["scout_info"]["mail_id"].AsLong();
  const auto mail = Find<db::Mail>(uid, mailId);
  ASSERT_TRUE(mail);
  // The tile shows a player his own scout_info, but never the full list of who has scouted it.
  EXPECT_FALSE(seen.Has("scout_reports"));
  std::string sections;
  for (const Json& section : mail->data.Items()) {
    sections += section["template"].AsText() + " ";
  }
  // The order counts as well as the set, since the checks below reach for the resources at 2 and
  // the troops at 3.
  EXPECT_EQ(sections, "banner radar_player radar_res radar_troops hide_troops radar_stats radar_stats ");
  EXPECT_FALSE(mail->data[2]["data"]["un_collect"].IsEmpty());  // what lies in the plants
  EXPECT_TRUE(mail->data[3]["data"]["troops"][0].Has("beast")) << "it stands on the wall";
  uid = ally;
  With([&](Call& call) { call.Watch(ViewersOf(goal)); });
  const Json others = Received();
  for (const Json& tile : others["data"]["set"]["kingdom_map"].Items()) {
    EXPECT_TRUE(tile["scout_info"].IsNull());
  }
  // Makes the report look like one that doesn't say whom it is about. The attack then changes the
  // tile, and the first player's report has to survive that.
  With([&](Call& call) { call.Edit(*ThingAt(call, goal)).scouted_holder = 0; });
  Do(op::MarchStartMarch{.x = goal.x, .y = goal.y, .troops = Soldiers(10), .type = "attack"});
  Skip(Hour);
  EXPECT_EQ(Find<db::KingdomMap>(goal.kid, goal.x, goal.y)->scout_reports.Get(scout).mail_id, mailId)
      << "older reports don't tell whom they are about, but a city stays its owner's";
}

TEST_F(RallyTest, ACampCostsAScoutAsMuchAsItsOwnersCity) {
  const Tile home = CityOf(Morgana);
  const Tile ground = Ask([&](Call& call) { return *FreeSiteNear(call, home, 1, 20); });
  DoAs(Morgana, op::MarchStartMarch{.x = ground.x, .y = ground.y, .troops = Soldiers(100), .type = "encamp"});
  Skip(Hour);
  const int64_t gold = Has("resource_gold");
  Do(op::MarchStartMarch{.x = ground.x, .y = ground.y, .type = "scout"});
  // The camp has no level of its own to charge for, so the price comes from Morgana's city.
  EXPECT_EQ(gold - Has("resource_gold"), Find<db::City>(Morgana)->level * 100);
  Skip(Hour);
  const Json report = Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->data; });
  EXPECT_EQ(report[1]["template"].AsText(), "radar_player");
  EXPECT_FALSE(report[1]["data"].Has("max_city_defense")) << "his wall is far away";
}

TEST_F(RallyTest, ScoutsMarchFasterWithTheArmy) {
  const Tile goal = CityOf(Morgana);
  const auto duration = [&] {
    Do(op::MarchStartMarch{.x = goal.x, .y = goal.y, .type = "scout"});
    return Ask([](Call& call) {
      // The march just sent is the last in the list, and its length is the span between its two
      // times, so it doesn't depend on when it was sent.
      const db::March* last = call.All<db::March>().back();
      return last->end_time - last->start_time;
    });
  };
  const int64_t slow = duration();
  With([](Call& call) { SetBenefits(call, "talent", {{IdOf<table::Benefits>("march_speed"), 1.0}}); });
  EXPECT_LT(duration(), slow);
}

TEST_F(RallyTest, ASmokeScreenKeepsScoutsAway) {
  const Tile goal = CityOf(Morgana);
  const op::MarchStartMarch scout{.x = goal.x, .y = goal.y, .type = "scout"};
  // This scout leaves before the smoke, so it isn't refused but finds out on arrival. The same
  // order sent afterwards is refused at once.
  Do(scout);
  With([](Call& call) { call.As(Morgana).Own<db::City>().anti_scout_job_id = 1; });
  EXPECT_TRUE(IsRefused(scout, "Smoke hides this city."));
  Skip(Hour);  // the first one finds nothing
  // A mail_id of 0 stands for a visit without a report, and the player gets a letter that says so
  // instead.
  EXPECT_EQ(Find<db::KingdomMap>(goal.kid, goal.x, goal.y)->scout_reports.Get(uid).mail_id, 0);
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
            IdOf<table::Mail>("scouted_nothing"));
}

TEST_F(RallyTest, TheRadarShowsWhatComesAndForgetsWhatHasArrived) {
  const Tile city = CityOf(uid);
  // A scout, a rally and a friend's reinforcement are under way to the same city. All three are
  // listed, with the rally first.
  DoAs(Morgana, op::MarchStartMarch{.x = city.x, .y = city.y, .type = "scout"});
  DoAs(Morgana, op::RallyStartRally{.x = city.x, .y = city.y, .rally_time = 300, .troops = Soldiers(500)});
  DoAs(ally, op::MarchStartMarch{.x = city.x, .y = city.y, .troops = Soldiers(100), .type = "reinforce"});
  const Json list = Do(op::PvpGetIncomingMarchList{});
  ASSERT_EQ(list.Size(), 3U);
  EXPECT_EQ(list[0]["type"].AsInt(), 5);  // the rally
  EXPECT_GT(list[0]["end_time"].AsLong(), Now() + 300) << "the troops have to walk, too";
  const Json detail = Do(op::PvpGetIncomingMarchDetail{
      .opp_uid = Morgana, .entity_id = list[0]["entity_id"].AsLong(), .type = "rally"});
  EXPECT_EQ(detail.Size(), 2U);
  Do(op::PvpIgnoreIncomingRally{.opp_alliance_id = list[0]["alliance_id"].AsLong(),
                                .rally_id = list[0]["entity_id"].AsLong()});
  // Ignoring only marks the entry; it stays in the list.
  EXPECT_TRUE(Do(op::PvpGetIncomingMarchList{})[0]["mark_ignore"].AsBool());
  EXPECT_EQ(Do(op::PvpIgnoreAllIncomingMarch{}).Size(), 3U);
  const int64_t guest = MarchesOfPlayer(ally).at(0).march_id;
  Do(op::PvpSendIncomingReinforceBack{.opp_uid = ally, .march_id = guest});
  EXPECT_TRUE(IsRefused(op::PvpSendIncomingReinforceBack{.opp_uid = ally, .march_id = guest},
                        "These troops are no longer on their way there."));
  // The reinforcement was sent back, so of three entries two are left. The scout and the rally go
  // only when they arrive.
  EXPECT_EQ(Do(op::PvpGetIncomingMarchList{}).Size(), 2U);
  Skip(Hour);
  EXPECT_EQ(Do(op::PvpGetIncomingMarchList{}).Size(), 0U);
  DoAs(ally, op::MarchStartMarch{.x = city.x, .y = city.y, .troops = Soldiers(100), .type = "reinforce"});
  const int64_t arrived = MarchesOfPlayer(ally).at(0).march_id;
  Skip(Hour);
  EXPECT_TRUE(IsRefused(op::PvpSendIncomingReinforceBack{.opp_uid = ally, .march_id = arrived},
                        "These troops have arrived already."));
  // Ignoring something that has arrived or is over isn't refused but answered with its id, so a
  // player who is a moment late gets no error.
  EXPECT_EQ(Do(op::PvpIgnoreIncomingMarch{.opp_uid = ally, .march_id = arrived})["entity_id"], arrived);
  const int64_t over = list[0]["entity_id"].AsLong();
  EXPECT_EQ(Do(op::PvpIgnoreIncomingRally{.rally_id = over})["entity_id"], over);
}

TEST_F(RallyTest, AllWhoFightTogetherHaveTheirShareOfTheKills) {
  const auto kills = [&](int64_t player) { return Find<db::UserProfile>(player)->troops_killed; };
  const int64_t mine = kills(uid), allys = kills(ally), defenders = kills(Morgana);
  Join(Start());
  Skip(Hour);
  EXPECT_GT(kills(uid), mine);
  EXPECT_GT(kills(ally), allys);
  // Kills are shared by the troops sent, so the leader's 1000 earn more than the member's 800.
  EXPECT_GT(kills(uid) - mine, kills(ally) - allys) << "who sends more kills more";
  EXPECT_GT(kills(Morgana), defenders);
}

TEST_F(RallyTest, AFightEarnsAPensionThatIsPaidOnce) {
  EXPECT_TRUE(IsRefused(op::BloodMoneyClaim{}, "There is nothing to collect."));
  const Tile goal = CityOf(Morgana);
  Do(op::MarchStartMarch{.x = goal.x, .y = goal.y, .troops = Soldiers(2000), .type = "attack"});
  Skip(Hour);
  // A copy from before the claim, since it tells what the claim has to pay: both rewards together,
  // in gold. The claim also empties the log.
  const auto city = Own<db::CityExt>();
  EXPECT_GT(city.killing_reward, 0);
  EXPECT_GT(city.lose_reward, 0);
  EXPECT_EQ(Do(op::BloodMoneyGetLogs{})["logs"].Size(), 1U);
  const int64_t gold = Has("resource_gold");
  Do(op::BloodMoneyClaim{});
  EXPECT_EQ(Has("resource_gold"), gold + city.killing_reward + city.lose_reward);
  EXPECT_EQ(Do(op::BloodMoneyGetLogs{})["logs"].Size(), 0U);
}

}  // namespace
}  // namespace server
