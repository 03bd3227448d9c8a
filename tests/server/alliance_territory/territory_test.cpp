// What an alliance holds on the map, on the world's clock: the player leads one alliance, his rival another.
#include "server/features/alliance_territory/territory.h"
#include "server/db/alliance.h"
#include "server/db/alliance_ext.h"
#include "server/db/alliance_fortress.h"
#include "server/db/alliance_hospital.h"
#include "server/db/alliance_portal.h"
#include "server/db/alliance_vault.h"
#include "server/db/beast.h"
#include "server/db/boss_damage.h"
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/mail.h"
#include "server/db/rally.h"
#include "server/db/rebel_invasion.h"
#include "server/db/super_mine.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/hospital.h"
#include "server/features/march/marches.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/op/alliance_boss.h"
#include "server/op/alliance_building.h"
#include "server/op/alliance_ceremony.h"
#include "server/op/alliance_hospital.h"
#include "server/op/alliance_vault.h"
#include "server/op/march.h"
#include "server/op/rally.h"
#include "server/op/super_mine.h"
#include "server/table/alliance_boss_main.h"
#include "server/table/alliance_ceremony_reward.h"
#include "server/table/beast.h"
#include "server/table/mail.h"
#include "server/table/resource_main.h"
#include "server/table/super_mine_refresh.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using State = db::AllianceFortress::EnumState;
// Player id used where a neighbour has to act or be looked up: the test with the coven reads his
// alliance from this row and lets him take down its fortress.
constexpr int64_t Morgana = 104;

// Three players share this fixture: the inherited uid, an ally in the same alliance, and a rival
// who leads another. Tests switch sides by assigning uid, which Do, Own, Has and IsRefused then
// act for, while DoAs names a player for a single request. Time moves by Skip, so a march, a
// building or a rally has to be given enough of it before its result is read. Rows are copied out
// of the database, so most tests keep a small lambda that looks the row up anew.
class TerritoryTest : public SeasonedServerTest {
 protected:
  // The order matters: the player's alliance is read first, since the ally is compared with it and
  // admitted to it. Neighbours are kept still so that their own building and marching can't
  // disturb counts and timers; the two tests about neighbours turn them loose again.
  TerritoryTest() : rival(AddPlayer(Account::Seasoned)), ally(AddPlayer(Account::Seasoned)) {
    With([&](Call& call) {
      KeepNeighboursStill(call, true);
      alliance = AllianceOf(call);
      Call enemy = call.As(rival);
      // An added account may already be in an alliance, and 0 means none. He is dismissed first,
      // so that the alliance he then creates is his own and enemies holds its id.
      if (AllianceOf(enemy) != 0) {
        Dismiss(enemy);
      }
      enemy.Run(op::AllianceCreateAlliance{.name = "Rivals", .public_message = "To war"});
      enemies = AllianceOf(enemy);
      Call friendly = call.As(ally);
      // Three cases end the same way: an ally who is already in the right alliance is left alone,
      // one from another alliance is dismissed and then admitted, and one without any is admitted
      // directly.
      if (AllianceOf(friendly) != alliance) {
        if (AllianceOf(friendly) != 0) {
          Dismiss(friendly);
        }
        Admit(friendly, alliance);
      }
    });
  }

  Amounts Soldiers(int64_t count) { return {{GoodsId("infantry_t3"), count}}; }
  // Carries x and y but not the kingdom of the goal, and leaves the beast unset; a test that wants
  // a beast fills it in afterwards.
  op::MarchStartMarch March(const Tile& goal, const char* type, int64_t count = 1000) {
    return {.x = goal.x, .y = goal.y, .troops = Soldiers(count), .type = type};
  }
  // Counts what stands in the city at this moment. Troops in a march or a gathering rally are
  // missing from it, which is how tests see them leave and return: 2000 sent to a rally lower it
  // by 2000 at once.
  int64_t AtHome(int64_t player) { return Sum(Find<db::CityExt>(player)->city_troop); }

  Tile PlaceOf(const db::AllianceFortress& fortress) {
    return {fortress.kid, fortress.map_x, fortress.map_y};
  }
  // Takes the first building in the owner's list and returns a copy, which doesn't follow later
  // changes. The owner must hold at least one, as front() has no answer for an empty list.
  db::AllianceFortress FortressOf(int64_t owner) {
    return Ask([&](Call& call) { return *call.All<db::AllianceFortress>(owner).front(); });
  }
  /// Where another tower of the player's alliance can stand.
  Tile FreeLand() {
    // The search starts three tiles off the first fortress in both directions, near the land the
    // alliance holds. A result is insisted on by value(), so a map without a free site there can't
    // go unnoticed.
    const Tile near = PlaceOf(FortressOf(alliance));
    return Ask([&](Call& call) {
      return FreeSiteNear(call, {near.kid, near.x + 3, near.y + 3}, 1, 2).value();
    });
  }
  // Owner 0 marks a free mine, so comparing that test with isFree serves both questions. The
  // result is a copy, good for the place and the building id; whoever wants the present owner or
  // guards must find the row again. Without a match a blank row comes back.
  db::SuperMine AnyMine(bool isFree) {
    return Ask([&](Call& call) {
      for (const auto* mine : call.All<db::SuperMine>(HomeKingdom)) {
        if ((mine->owner_alliance_id == 0) == isFree) {
          return *mine;
        }
      }
      return db::SuperMine{};
    });
  }

  // Both are set in the initializer list, which runs before the constructor's body; the body needs
  // their ids to act for them.
  int64_t rival, ally;
  // Zero until the constructor's body has looked up the one and founded the other.
  int64_t alliance = 0, enemies = 0;
};

// Follows a tower through its states: un_complete when placed, building once troops arrive,
// defending when it is done with the builders still inside. The same marches serve as garrison, so
// no one has to be sent a second time.
TEST_F(TerritoryTest, MembersRaiseATowerTogetherAndStayAsItsGarrison) {
  const int64_t tower = Ask([](Call&) { return IdOf<table::AllianceBuildings>("alliance_tower_2"); });
  const Tile site = FreeLand();
  const op::AllianceBuildingPlaceBuilding place{
      .map_x = site.x, .map_y = site.y, .i_alliance_building = tower};
  uid = ally;
  EXPECT_TRUE(IsRefused(place, refusal::RankTooLow));
  // The creator is read from the alliance's row, because the ally's try has just shown that
  // placing a building takes a higher rank than his.
  uid = Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  Do(place);
  // Reads the row afresh at each use and dereferences it, so it serves only while the tower
  // stands. After the tower is taken back the test calls Find itself.
  const auto built = [&] { return *Find<db::AllianceFortress>(alliance, tower); };
  EXPECT_EQ(built().state, State::un_complete);

  Do(March(site, "build"));
  Skip(2 * Minute);
  EXPECT_EQ(built().state, State::building);
  // Time left with one march of 1000 at work. Ten minutes after the ally sends as many, less than
  // half of it may remain.
  const int64_t alone = built().timer_end - Now();
  DoAs(ally, March(site, "build"));
  Skip(10 * Minute);
  EXPECT_LT(built().timer_end - Now(), alone / 2);
  EXPECT_GT(built().durability, 500);

  Skip(Hour);
  EXPECT_EQ(built().state, State::defending);
  EXPECT_EQ(built().durability, 20000);
  Do(March(site, "reinforce", 100));
  Skip(10 * Minute);
  // The troops of a building map a player to the id of his march, which is the key for finding it.
  // The 100 have merged into the 1000 that built the tower: one march of 1100, and still two
  // entries, his and the ally's.
  EXPECT_EQ(Sum(Find<db::March>(site.kid, uid, built().troops.Get(uid))->troops), 1100);
  EXPECT_EQ(built().troops.size(), 2u);
  Do(op::AllianceBuildingSendTroopsBack{
      .kingdom_id = site.kid, .map_x = site.x, .map_y = site.y, .back_uid = ally});
  Do(op::AllianceBuildingTakeBackFortress{.map_x = site.x, .map_y = site.y});
  EXPECT_FALSE((Find<db::AllianceFortress>(alliance, tower)));
  // Measured after the tower is gone but before the garrison can have walked home, so the hour
  // that follows has to bring back exactly the 1000 and the 100.
  const int64_t before = AtHome(uid);
  Skip(Hour);
  EXPECT_EQ(AtHome(uid), before + 1100);
}

// The test sends no march of its own, so the two found at the site after ten minutes were sent by
// neighbours. They don't stay: the finished tower ends as un_defend, not as defending like one
// whose builders remain, and not one member has a march left outside.
TEST_F(TerritoryTest, NeighboursHelpToBuildATowerAndGoHome) {
  With([](Call& call) { KeepNeighboursStill(call, false); });
  const int64_t tower = Ask([](Call&) { return IdOf<table::AllianceBuildings>("alliance_tower_2"); });
  const Tile site = FreeLand();
  uid = Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  Do(op::AllianceBuildingPlaceBuilding{.map_x = site.x, .map_y = site.y, .i_alliance_building = tower});
  Skip(10 * Minute);
  const auto built = [&] { return *Find<db::AllianceFortress>(alliance, tower); };
  EXPECT_EQ(built().troops.size(), 2u);
  Skip(5 * Hour);
  EXPECT_EQ(built().state, State::un_defend);
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::none_of(MembersOf(call, alliance), [&](int64_t member) {
      Call builder = call.As(member);
      return !OwnMarches(builder).empty();
    });
  }));
}

// An empty fortress falls to a small force, but slowly. The first attack is answered within
// minutes and the fortress recovers; the second, by only 500, is left alone for a day and removes
// it from the table and from the map.
TEST_F(TerritoryTest, EnemiesTearAnEmptyFortressDownUnlessItIsSavedInTime) {
  const db::AllianceFortress fortress = FortressOf(alliance);
  const Tile place = PlaceOf(fortress);
  // Returns the result of Find without dereferencing it, since the last part of the test has to
  // see that there is no row any more.
  const auto now = [&] { return Find<db::AllianceFortress>(alliance, fortress.i_alliance_building); };
  DoAs(rival, March(place, "attack", 1000));
  Skip(5 * Minute);
  EXPECT_EQ(now()->state, State::demolishing);
  // While enemies stand inside, even the owners can't reinforce. They have to come with an attack,
  // as the next march does with 2500 against 1000.
  EXPECT_TRUE(IsRefused(March(place, "reinforce"), "Your troops can't do that there."));

  Do(March(place, "attack", 2500));
  Skip(5 * Minute);
  EXPECT_NE(now()->state, State::demolishing);
  // The winners stay inside: the only entry left is the player's, and the rival's is gone.
  EXPECT_EQ(now()->troops.size(), 1u);
  EXPECT_TRUE(now()->troops.contains(uid));
  Skip(Hour);
  EXPECT_EQ(now()->state, State::defending);

  // The garrison is called home so that the next attack meets an empty fortress again, as the
  // first one did.
  Do(op::AllianceBuildingSendTroopsBack{
      .kingdom_id = place.kid, .map_x = place.x, .map_y = place.y, .back_uid = uid});
  Skip(Hour);
  DoAs(rival, March(place, "attack", 500));
  Skip(Day);
  EXPECT_FALSE(now());
  EXPECT_EQ(Ask([&](Call& call) { return ThingAt(call, place) == nullptr; }), true);
  const op::AllianceGetLog battles{.category = static_cast<int64_t>(LogCategory::Battle), .page = 1};
  // The same event is logged from both sides under different types: building_demolished for those
  // who lost it, building_demolish for those who did it.
  EXPECT_EQ(Do(battles)[0]["type"].AsText(), "building_demolished");
  EXPECT_EQ(DoAs(rival, battles)[0]["type"].AsText(), "building_demolish");
}

// Enemies can attack a site before anything is built on it. The troops that drive them out stay
// and start the work, so the state goes from demolishing to building without a separate build
// march, and two hours later the tower is complete and defended.
TEST_F(TerritoryTest, ASiteThatIsSavedFromEnemiesIsBuiltOn) {
  const int64_t tower = Ask([](Call&) { return IdOf<table::AllianceBuildings>("alliance_tower_2"); });
  const Tile site = FreeLand();
  uid = Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  Do(op::AllianceBuildingPlaceBuilding{.map_x = site.x, .map_y = site.y, .i_alliance_building = tower});
  const auto now = [&] { return *Find<db::AllianceFortress>(alliance, tower); };
  DoAs(rival, March(site, "attack", 10));
  Skip(2 * Minute);
  EXPECT_EQ(now().state, State::demolishing);
  Do(March(site, "attack"));
  Skip(2 * Minute);
  EXPECT_EQ(now().state, State::building);
  Skip(2 * Hour);
  EXPECT_EQ(now().state, State::defending);
  EXPECT_GT(now().complete_time, 0);
}

// Membership decides what a march may do, and it is looked at anew each time: the ally first
// guards this fortress, then attacks it without an alliance, and at last is joined by the rival as
// a fellow member of his.
TEST_F(TerritoryTest, WhoLeavesTakesHisTroopsAlongAndCanComeBackAsAnEnemy) {
  const db::AllianceFortress fortress = FortressOf(alliance);
  const Tile place = PlaceOf(fortress);
  const auto now = [&] { return *Find<db::AllianceFortress>(alliance, fortress.i_alliance_building); };
  const int64_t troops = AtHome(ally);
  DoAs(ally, March(place, "reinforce"));
  Skip(5 * Minute);
  EXPECT_TRUE(now().troops.contains(ally));
  DoAs(ally, op::AllianceLeaveAlliance{.alliance_id = alliance});
  // Checked before any time passes: leaving takes his march out of the garrison in the same
  // request. Five minutes later he has as many soldiers at home as before.
  EXPECT_TRUE(now().troops.empty());
  Skip(5 * Minute);
  EXPECT_EQ(AtHome(ally), troops);

  DoAs(ally, March(place, "attack"));
  Skip(5 * Minute);
  EXPECT_EQ(now().state, State::demolishing);
  // The end of the demolition is a point in time, not a remainder, so it can be compared across a
  // Skip: a smaller value means faster work and not merely time gone by.
  const int64_t slow = now().timer_end;
  DoAs(ally, March(place, "attack"));
  Skip(5 * Minute);
  // His second march joins the first, so there is one entry with twice the soldiers, and the end
  // moves nearer.
  EXPECT_EQ(now().troops.size(), 1u);
  EXPECT_LT(now().timer_end, slow);
  uid = rival;
  // Refused because the rival and the ally are not yet in one alliance. After the admission below
  // the same kind of march is accepted and adds a second entry.
  EXPECT_TRUE(IsRefused(March(place, "reinforce"), "Your troops can't do that there."));
  With([&](Call& call) {
    Call friendly = call.As(ally);
    Admit(friendly, enemies);
  });
  const int64_t alone = now().timer_end;
  Do(March(place, "reinforce", 2000));
  Skip(5 * Minute);
  EXPECT_EQ(now().troops.size(), 2u);
  EXPECT_LT(now().timer_end, alone);
}

TEST_F(TerritoryTest, NobodyLeavesHisWoundedBehind) {
  With([&](Call& call) {
    Call friendly = call.As(ally);
    // The soldiers are taken out of the city before they are put to bed, so that the same hundred
    // aren't counted in both places.
    SendOutTroops(friendly, Soldiers(100));
    AdmitToAllianceHospital(friendly, Soldiers(100));
  });
  uid = ally;
  EXPECT_TRUE(IsRefused(op::AllianceLeaveAlliance{.alliance_id = alliance},
                        "Your wounded still lie in the alliance's hospital."));
  Do(op::AllianceHospitalDismissTroop{.troops = Soldiers(100)});
  Do(op::AllianceLeaveAlliance{.alliance_id = alliance});
}

// A kick, unlike a resignation, isn't held up by wounded. They move to his own hospital in full,
// the healing under way is undone, and its price is paid back.
TEST_F(TerritoryTest, WhoIsThrownOutTakesHisWoundedAlongWhateverBedsHeHas) {
  constexpr int64_t MoreThanBeds = 15'000;
  uid = ally;
  Give("infantry_t3", MoreThanBeds);
  Give("resource_alliance_honor", 1000);
  const int64_t unit = GoodsId("infantry_t3");
  const int64_t honour = Has("resource_alliance_honor");
  // He may have wounded of his own already, so the check at the end adds to this figure instead of
  // expecting exactly 15,000.
  const int64_t lying = Own<db::CityExt>().hospital_troop.Get(unit).total;
  With([&](Call& call) {
    SendOutTroops(call, Soldiers(MoreThanBeds));
    AdmitToAllianceHospital(call, Soldiers(100));
    auto& hospital = call.Edit<db::AllianceHospital>(alliance);
    // Only 100 are admitted in the regular way, to create the entry. The total is then written
    // directly, as the hospital's own rules needn't let so many in.
    hospital.hospital_troops[ally][unit].total = MoreThanBeds;
  });
  const int64_t troops = Sum(Own<db::CityExt>().total_troop);
  // Healing 40 costs honour, 3 apiece in the hospital's own test, so 120. As honour was noted
  // before this, finding the same amount after the kick proves the refund; the 40 are also among
  // the wounded who move.
  Do(op::AllianceHospitalHealTroop{.heal_uid = ally, .troops = Soldiers(40)});
  const int64_t leader =
      Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  DoAs(leader, op::AllianceKickUserFromAlliance{.alliance_id = alliance, .kick_uid = ally});
  EXPECT_EQ(Own<db::CityExt>().hospital_troop.Get(unit).total, lying + MoreThanBeds);
  EXPECT_EQ(Sum(Own<db::CityExt>().total_troop), troops);
  EXPECT_EQ(Has("resource_alliance_honor"), honour);
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
            Ask([](Call&) { return IdOf<table::Mail>("alliance_dismissal"); }));
}

TEST_F(TerritoryTest, AnAllianceThatIsNoMoreHoldsNothing) {
  const Tile near = PlaceOf(FortressOf(alliance));
  // Looks for room 25 tiles from the player's fortress, where the rival can found a seat of his
  // own.
  const Tile seat = Ask([&](Call& call) {
    return FreeSiteNear(call, {near.kid, near.x, near.y - 25}, 4).value();
  });
  uid = rival;
  Do(op::AllianceBuildingPlaceBuilding{
      .map_x = seat.x, .map_y = seat.y, .i_alliance_building = Ask([](Call&) {
                                          return IdOf<table::AllianceBuildings>("alliance_fortress");
                                        })});
  // Troops are sent to the site first, so the alliance is disbanded with a march of its leader out
  // for the building.
  Do(March(seat, "build"));
  Skip(5 * Minute);
  Do(op::AllianceDisbandAlliance{.alliance_id = enemies});
  // The row and the thing on the map are separate records, so both are looked up.
  EXPECT_TRUE(Ask([&](Call& call) { return ThingAt(call, seat) == nullptr; }));
  EXPECT_TRUE(Ask([&](Call& call) { return call.All<db::AllianceFortress>(enemies).empty(); }));
}

// One mine from its capture to its end: a rally takes it, the leader's troops guard it, the ally
// gathers, and the vault gains points meanwhile. Later parts rely on the earlier ones, since the
// guards, the beast and the gatherer stay in place until the mine is spent.
TEST_F(TerritoryTest, ARalliedAllianceTakesAMineGuardsItAndFillsItsVault) {
  const db::SuperMine mine = AnyMine(true);
  const Tile place{mine.kid, mine.map_x, mine.map_y};
  EXPECT_TRUE(IsRefused(March(place, "gather"), "Your troops can't do that there."));
  Do(op::RallyStartRally{.x = place.x, .y = place.y, .rally_time = 300, .troops = Soldiers(2500)});
  // Covers the 300 seconds in which the rally gathers, the way to the mine and the fight there.
  Skip(30 * Minute);
  const auto now = [&] { return *Find<db::SuperMine>(mine.kid, mine.map_x, mine.map_y); };
  ASSERT_EQ(now().owner_alliance_id, alliance);
  EXPECT_TRUE(now().troops.contains(uid));
  // Received() takes no player, so uid is lent to the ally for this one look and handed back right
  // after.
  const int64_t leader = std::exchange(uid, ally);
  EXPECT_THAT(Received()["data"].Write(), testing::HasSubstr("\"super_mine\"")) << "he hasn't looked there";
  uid = leader;
  const auto lastMail = [&](int64_t player) {
    return Ask([&](Call& call) { return call.All<db::Mail>(player).back()->i_mail; });
  };
  EXPECT_EQ(lastMail(uid), IdOf<table::Mail>("guard_slain"));

  // More troops join those that are there, and bring a beast.
  const auto guards = [&] { return *Find<db::March>(mine.kid, uid, now().troops.Get(uid)); };
  const int64_t strength = Sum(guards().troops);
  const int64_t beast = Ask([](Call& call) { return call.All<db::Beast>(call.uid).front()->i_beast; });
  op::MarchStartMarch reinforcement = March(place, "reinforce", 300);
  reinforcement.i_beast = beast;
  // Enough for both marches to come: 300 that reinforce the guards, and 10 that try to gather and
  // are refused.
  Give("infantry_t3", 310);
  Do(reinforcement);
  Skip(10 * Minute);
  EXPECT_EQ(Sum(guards().troops), strength + 300);
  EXPECT_EQ(guards().i_beast, beast);
  // The reinforcement has merged into the march of the guards, so one march is left and not two,
  // and it now has the beast.
  EXPECT_EQ(Ask([](Call& call) { return OwnMarches(call).size(); }), 1u);
  EXPECT_TRUE(IsRefused(March(place, "gather", 10), "You already have troops there."));

  const db::SuperMine other = AnyMine(true);
  EXPECT_TRUE(IsRefused(op::RallyStartRally{.x = other.map_x, .y = other.map_y, .rally_time = 300},
                        "Your alliance already holds a super mine."));

  const int64_t before = DoAs(ally, op::AllianceVaultGetInfo{})["point"].AsLong();
  DoAs(ally, March(place, "gather"));
  Skip(Hour);
  // Gatherers are kept in a list of their own, apart from the guards in troops. That is why the
  // scout's report further down names one player although two have marches here.
  EXPECT_TRUE(now().gatherer_troops.contains(ally));
  const Json figures = Do(op::SuperMineGetInfo{.kingdom_id = place.kid, .map_x = place.x, .map_y = place.y});
  EXPECT_GT(figures["holding_tax"].AsLong(), 0);
  const int64_t growing = Do(op::AllianceVaultGetInfo{})["point"].AsLong();
  EXPECT_GT(growing, before);
  DoAs(rival, op::MarchStartMarch{.x = place.x, .y = place.y, .type = "scout"});
  Skip(20 * Minute);
  const Json seen =
      Ask([&](Call& call) { return call.All<db::Mail>(rival).back()->data[1]["data"]["troops"]; });
  ASSERT_EQ(seen.Size(), 1U) << "gatherers guard nothing";
  EXPECT_EQ(seen[0]["uid"].AsLong(), uid);

  // When the mine is spent, everybody goes home with his share, and another one opens.
  const int64_t materials = Has("resource_material");
  // Start plus remaining time is when the mine runs dry, so this stops ten seconds short of it.
  // The rival's rally would gather for 300 seconds; ten seconds later the mine is spent and the
  // rally must be gone, with 290 seconds still to run.
  Skip(now().start_gather_time + now().remain_gather_time - Now() - 10);
  DoAs(rival, op::RallyStartRally{.x = place.x, .y = place.y, .rally_time = 300, .troops = Soldiers(10)});
  Skip(10);
  const auto rallies = [&] {
    return Ask([&](Call& call) { return call.All<db::Rally>(place.kid, enemies); });
  };
  EXPECT_TRUE(rallies().empty()) << "nobody waits for a mine that is gone";
  Skip(Hour);
  EXPECT_FALSE((Find<db::SuperMine>(mine.kid, mine.map_x, mine.map_y)));
  EXPECT_GT(Has("resource_material"), materials);
  EXPECT_EQ(lastMail(ally), IdOf<table::Mail>("gathering_done"));
  // March id 0 means that the beast is free again. It had been bound to the guards' march, which
  // came home.
  EXPECT_EQ((Find<db::Beast>(uid, beast)->march_id), 0);
  EXPECT_GT(Do(op::AllianceVaultGetInfo{})["point"].AsLong(), growing);
}

// Points belong to a day, and gathering here runs across midnight. What was counted before and
// after it must add up to what both players carried away, so that no unit is lost or counted twice
// at the change.
TEST_F(TerritoryTest, AtAMineEverybodyGathersWhatHisTroopsCarryAndEachVaultCountsItOnce) {
  const db::SuperMine mine = AnyMine(true);
  const Tile place{mine.kid, mine.map_x, mine.map_y};
  // The next midnight: three days and five hours on the clock have a remainder of five hours,
  // which gives four days. The test begins an hour before it.
  const int64_t midnight = Now() + Day - Now() % Day;
  Skip(midnight - Hour - Now());
  With([&](Call& call) {
    auto& taken = call.Edit<db::SuperMine>(mine.kid, mine.map_x, mine.map_y);
    // The mine's row and the thing on the map each name the owner, and both must agree. This
    // spares the rally and lets the mine start now, with eight hours to run.
    taken.owner_alliance_id = call.Edit(*ThingAt(call, place)).alliance_id = alliance;
    taken.start_gather_time = call.Now();
    taken.remain_gather_time = 8 * Hour;
    // Replaces the vault's row, so that it begins with no points, and gives it the same midnight
    // as the test.
    call.Make<db::AllianceVault>(alliance) = {alliance, 0, midnight};
  });
  const auto points = [&] { return Do(op::AllianceVaultGetInfo{})["point"].AsLong(); };
  const auto load = [&](int64_t soldiers) {
    return Ask([&](Call& call) {
      // What the soldiers can carry, divided by the weight of one unit, is a number of units: a
      // load of 1000 at a weight of 4 would make 250.
      return LoadOf(call, {.troops = Soldiers(soldiers)}) /
             Row<table::ResourceMain>(Row<table::SuperMineRefresh>(mine.building_id).ResourceType).Weight;
    });
  };
  const std::string& resource = Ask([&](Call&) {
    return Row<table::ResourceMain>(Row<table::SuperMineRefresh>(mine.building_id).ResourceType).Id;
  });
  const int64_t before = Has(resource);
  Do(March(place, "gather", 10));
  DoAs(ally, March(place, "gather", 1500));
  // Stops one second before midnight. The ten soldiers are full and home by then, while the ally's
  // 1500 go on gathering.
  Skip(Hour - 1);
  EXPECT_TRUE(Ask([](Call& call) { return OwnMarches(call).empty(); })) << "ten soldiers are full soon";
  EXPECT_EQ(Has(resource) - before, load(10));
  const int64_t untilMidnight = points();
  EXPECT_GT(untilMidnight, 0);
  Skip(2);
  // One second after midnight the count has begun anew; a tenth of yesterday's points leaves room
  // for what has come in since.
  EXPECT_LT(points(), untilMidnight / 10);
  Skip(8 * Hour);
  const double perUnit = Row<table::SuperMineRefresh>(mine.building_id).RobPoint;
  // The mine has run out by now, so both marches are finished. Units times the points for one unit
  // is the expected sum of the two days; the tolerance of 100 takes up rounding.
  EXPECT_NEAR(static_cast<double>(untilMidnight + points()),
              static_cast<double>(load(10) + load(1500)) * perUnit, 100);
}

TEST_F(TerritoryTest, AMineTakesNoMoreGuardsFromARallyThanOtherwise) {
  const db::SuperMine mine = AnyMine(true);
  // The limit is read from the table rather than written here. With the leader's own march and as
  // many members as the limit allows, the rally is one march too big.
  const int64_t most = Ask([](Call&) { return WholeConstant("super_mine_defend_max_people_num"); });
  Do(op::RallyStartRally{.x = mine.map_x, .y = mine.map_y, .rally_time = 300, .troops = Soldiers(2500)});
  std::vector<int64_t> members;
  for (int64_t i = 0; i < most; ++i) {
    members.push_back(AddPlayer(Account::Seasoned));
    With([&](Call& call) {
      Call member = call.As(members.back());
      if (AllianceOf(member) != 0) {
        Dismiss(member);
      }
      Admit(member, alliance);
      member.Run(
          op::RallyJoinRally{.rally_id = call.All<db::Rally>().back()->rally_id, .troops = Soldiers(100)});
    });
  }
  Skip(20 * Minute);
  const db::SuperMine held = *Find<db::SuperMine>(mine.kid, mine.map_x, mine.map_y);
  ASSERT_EQ(held.owner_alliance_id, alliance);
  EXPECT_EQ(std::ssize(held.troops), most);
  Skip(2 * Hour);
  const int64_t rest = members.back();
  // The last to join is the one turned away. His march goes home, and exactly one mail tells him
  // that the mine is full.
  EXPECT_FALSE(held.troops.contains(rest));
  EXPECT_TRUE(Ask([&](Call& call) {
    Call member = call.As(rest);
    return OwnMarches(member).empty();
  }));
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::count(call.All<db::Mail>(rest), IdOf<table::Mail>("mine_full"), &db::Mail::i_mail) ==
           1;
  }));
}

// A rally that set out for a free mine must not turn into an attack on players. It ends with the
// soldiers unhurt, the shield unbroken and a mail that it was in vain.
TEST_F(TerritoryTest, ARallyForAFreeMineFightsNobodyWhoTakesItFirst) {
  const db::SuperMine mine = AnyMine(true);
  // Hands the mine over without a fight, and 0 frees it again for the next round. It also sets the
  // player's shield, so that the check afterwards can tell whether the rally broke it.
  const auto setHolder = [&](int64_t holder) {
    With([&](Call& call) {
      auto& taken = call.Edit<db::SuperMine>(mine.kid, mine.map_x, mine.map_y);
      taken.owner_alliance_id = holder;
      taken.start_gather_time = taken.start_idle_time = call.Now();
      call.Own<db::City>().peace_shield_job_id = 1;
    });
  };
  const int64_t troops = AtHome(uid);
  // The rally gathers for 300 seconds: after 10 it still waits at home, after 301 it has just
  // left. Both moments must end alike.
  for (const int64_t takenAfter : {10, 301}) {  // while it gathers, and on its way
    Do(op::RallyStartRally{.x = mine.map_x, .y = mine.map_y, .rally_time = 300, .troops = Soldiers(1000)});
    Skip(takenAfter);
    setHolder(enemies);
    Skip(Hour);
    EXPECT_EQ(Own<db::City>().peace_shield_job_id, 1);
    EXPECT_EQ(AtHome(uid), troops);
    EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
              IdOf<table::Mail>("rally_in_vain"));
    setHolder(0);
  }
}

// A mine that has an owner can be taken by a single attack march; no rally is started here.
TEST_F(TerritoryTest, AMineGoesToWhoeverDrivesItsGuardsOut) {
  const db::SuperMine mine = AnyMine(false);
  const Tile place{mine.kid, mine.map_x, mine.map_y};
  Skip(Hour);
  DoAs(rival, March(place, "attack", 2500));
  Skip(10 * Minute);
  EXPECT_EQ((Find<db::SuperMine>(mine.kid, mine.map_x, mine.map_y)->owner_alliance_id), enemies);
}

TEST_F(TerritoryTest, OnlyARallyAgainstPlayersInAMineAsksForTheShield) {
  With([&](Call& call) {
    call.Own<db::City>().peace_shield_job_id = 1;
    for (const auto* mine : call.All<db::SuperMine>(HomeKingdom)) {
      // An alliance that holds a mine is refused a rally for another one, so the player's must
      // hold none before the loop. The shield is set because the answer under test is about
      // breaking it.
      if (mine->owner_alliance_id == alliance) call.Edit(*mine).owner_alliance_id = 0;
    }
  });
  for (const bool isFree : {false, true}) {
    // The held mine comes first and must bring break_shield in the answer; the free one must not,
    // though the shield is up in both rounds.
    const db::SuperMine mine = AnyMine(isFree);
    const Json answer =
        Do(op::RallyStartRally{.x = mine.map_x, .y = mine.map_y, .rally_time = 300, .troops = Soldiers(100)});
    EXPECT_EQ(answer.Has("break_shield"), !isFree);
  }
}

TEST_F(TerritoryTest, AScoutSeesThatNobodyGuardsAMine) {
  const db::SuperMine mine = AnyMine(true);
  With([&](Call& call) {
    auto& taken = call.Edit<db::SuperMine>(mine.kid, mine.map_x, mine.map_y);
    // Only the owner is written and no troops are added, which makes a mine that is held but not
    // guarded.
    taken.owner_alliance_id = enemies;
    taken.start_gather_time = call.Now();
  });
  Do(March({mine.kid, mine.map_x, mine.map_y}, "scout", 0));
  Skip(Hour);
  const Json report = Ask([&](Call& call) { return call.All<db::Mail>(uid).back()->data; });
  EXPECT_EQ(report[1]["template"].AsText(), "radar_super_mine_no_guard") << report.Write();
}

// Claims are a matter for each member, packages for the leader. With 200,000 points stage 1 can be
// claimed and stage 4 is still locked, and the ally is turned away because he has only just
// joined.
TEST_F(TerritoryTest, EachMemberClaimsAStageOnceAndTheLeaderGrantsItsPackage) {
  With([&](Call& call) { call.Make<db::AllianceVault>(alliance).point = 200'000; });
  const int64_t leader =
      Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  const int64_t gold = Has("resource_gold");
  const int64_t self = std::exchange(uid, ally);
  EXPECT_TRUE(
      IsRefused(op::AllianceVaultClaimReward{.index = 1}, Refusal(4000010, "new members have to wait")));
  uid = self;
  Do(op::AllianceVaultClaimReward{.index = 1});
  EXPECT_GT(Has("resource_gold"), gold);
  EXPECT_TRUE(IsRefused(op::AllianceVaultClaimReward{.index = 1}, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::AllianceVaultClaimReward{.index = 4}, refusal::Locked));
  uid = leader;
  EXPECT_TRUE(IsRefused(op::AllianceVaultSendPackage{.opp_uid = rival, .index = 0},
                        "This player is not in your alliance."));
  uid = self;
  DoAs(leader, op::AllianceVaultSendPackage{.opp_uid = ally, .index = 0});
  const Json info = DoAs(ally, op::AllianceVaultGetInfo{});
  EXPECT_EQ(info["package"]["index_0"][0].AsLong(), ally);
  // The player's own claim doesn't show up in what the ally is told: his list of claimed stages is
  // empty.
  EXPECT_EQ(info["stage_reward"].Size(), 0u);
  EXPECT_EQ(Do(op::AllianceVaultGetPackageLog{}).Size(), 1u);
  const auto logIn = [this](const char* zone) {
    // The log's times are written in the zone of the process, so the same log must differ between
    // the two. In this notation a minus sign means ahead of UTC: HERE-5:30 is five and a half
    // hours ahead.
    setenv("TZ", zone, 1);
    return Do(op::AllianceVaultGetPackageLog{});
  };
  EXPECT_NE(logIn("UTC0"), logIn("HERE-5:30")) << "times are the player's own";
  // The setting belongs to the whole process, and tests that run later would inherit it.
  unsetenv("TZ");
  // What it returns is dropped, so that the next call speaks for the week that follows.
  Received();
  Skip(7 * Day);
  EXPECT_THAT(Received()["cmds"].Write(), testing::HasSubstr("alliance_vault")) << "it is empty now";
}

TEST_F(TerritoryTest, APortalIsChargedOpenedAndItsBossRewardsThoseWhoFight) {
  Give("item_portal_crystal", 1000);
  int donations = 0;
  // Try hands a refusal back instead of failing the test, so the loop can run until the cooldown
  // stops it: four donations pass and the fifth is refused.
  while (Try("AllianceBoss:Donate", Json::Object()).isRefused == false) {
    ++donations;
  }
  EXPECT_EQ(donations, 4);
  Do(op::AllianceBossClearDonateCd{});
  const int64_t boss = Ask([](Call&) { return IdOf<table::AllianceBossMain>("alliance_boss_1"); });
  EXPECT_TRUE(
      IsRefused(op::AllianceBossSummonBoss{.i_alliance_boss = boss}, "The portal needs more energy."));
  // An hour between donations lets the cooldown run off. With the four above this makes ten, and
  // they give the energy that four didn't.
  for (int i = 0; i < 6; ++i) {
    Do(op::AllianceBossDonate{});
    Skip(Hour);
  }
  Do(op::AllianceBossSummonBoss{.i_alliance_boss = boss});
  EXPECT_TRUE(IsRefused(op::AllianceBossSummonBoss{.i_alliance_boss = boss}, "The boss is here already."));
  const auto portal = [&] { return *Find<db::AlliancePortal>(alliance); };
  const int64_t health = portal().boss_hp;
  op::RallyStartAllianceBossRally rally{
      .x = portal().map_x, .y = portal().map_y, .troops = Soldiers(2500), .rally_time = 300};
  // A beast goes along because the report must also say what the fight has done to it.
  rally.i_beast = IdOf<table::Beast>("beast_tyrannosaurus");
  Do(rally);
  Skip(20 * Minute);
  EXPECT_LT(portal().boss_hp, health);
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::any_of(call.All<db::Mail>(uid), [](const db::Mail* mail) {
      return mail->i_mail == IdOf<table::Mail>("portal_report") &&
             mail->data.Write().find("beast_stats") != std::string::npos;
    });
  })) << "what it has cost his beast";
  const Json ranking = Do(op::AllianceBossGetDamageRank{});
  EXPECT_EQ(ranking["self_rank"].AsLong(), 1);
  // Nobody else has struck the boss, so the player's score equals the health it has lost.
  EXPECT_EQ(ranking["list"][0]["score"].AsLong(), health - portal().boss_hp);

  Skip(Hour);
  // Id 0 means that no boss is there any more. The cooldown's time lies within the hour just
  // skipped, so it was set when the boss left.
  EXPECT_EQ(portal().i_alliance_boss, 0);
  EXPECT_GT(portal().cd_time, Now() - Hour);
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::any_of(call.All<db::Mail>(uid),
                               [](const db::Mail* mail) { return mail->attachment.Size() > 0; });
  }));
}

// The ally leaves after the rally has set out. The rest goes on and hits the boss, he gets no
// place in the ranking, and his 500 return in full.
TEST_F(TerritoryTest, WhoeverLeavesTheAllianceOnTheWayToItsBossGoesHome) {
  Skip(Day);  // the ally has only just joined
  const int64_t troops = AtHome(ally);
  With([&](Call& call) { call.Edit<db::AlliancePortal>(alliance).energy = 1'000'000; });
  Do(op::AllianceBossSummonBoss{
      .i_alliance_boss = Ask([](Call&) { return IdOf<table::AllianceBossMain>("alliance_boss_1"); })});
  const auto portal = [&] { return *Find<db::AlliancePortal>(alliance); };
  const int64_t health = portal().boss_hp;
  Do(op::RallyStartAllianceBossRally{
      .x = portal().map_x, .y = portal().map_y, .troops = Soldiers(2000), .rally_time = 300});
  With([&](Call& call) {
    const int64_t rally = call.All<db::Rally>().back()->rally_id;
    call.As(ally).Run(op::RallyJoinRally{.rally_id = rally, .troops = Soldiers(500)});
  });
  // One second more than the 300 of gathering, so the rally is on its way when he leaves.
  Skip(301);
  With([&](Call& call) {
    Call leaver = call.As(ally);
    Dismiss(leaver);
  });
  Skip(20 * Minute);
  EXPECT_LT(portal().boss_hp, health);
  EXPECT_EQ(Do(op::AllianceBossGetDamageRank{})["list"].Size(), 1u);
  Skip(Hour);
  EXPECT_EQ(AtHome(ally), troops);
}

// Neighbours act for an alliance they lead once a player is in it, so the ally is moved to theirs.
// When he comes online they must rebuild the fortress, summon a boss, open a ceremony and call a
// rebel invasion.
TEST_F(TerritoryTest, NeighboursWhoLeadPlayersBuildAndCallRebelsBossesAndCeremonies) {
  int64_t coven = 0;
  With([&](Call& call) {
    KeepNeighboursStill(call, false);
    RunLoginHooks(call);
    coven = call.Get<db::UserInfo>(Morgana).alliance_id;
    Call friendly = call.As(ally);
    Dismiss(friendly);
    Admit(friendly, coven);
    call.Edit<db::AlliancePortal>(coven).energy = 1'000'000;
    // Old invasions are cleared away, so that the count at the end can be exactly one.
    for (const db::RebelInvasion* past : call.All<db::RebelInvasion>()) {
      call.Remove(*past);
    }
  });
  const auto seat = [&] {
    return Find<db::AllianceFortress>(coven, IdOf<table::AllianceBuildings>("alliance_fortress"));
  };
  // Their fortress is taken down first; whatever stands half an hour later must therefore have
  // been newly placed.
  DoAs(Morgana, op::AllianceBuildingTakeBackFortress{.map_x = seat()->map_x, .map_y = seat()->map_y});
  ASSERT_FALSE(seat());
  ComeOnline(ally);
  Skip(Hour / 2);
  EXPECT_TRUE(seat());
  EXPECT_NE(Find<db::AlliancePortal>(coven)->i_alliance_boss, 0);
  EXPECT_GT(Find<db::UserInfo>(ally)->alliance_ceremony.end_time, Now());
  EXPECT_TRUE(Ask([&](Call& call) {
    return std::ranges::count(call.All<db::RebelInvasion>(), coven, &db::RebelInvasion::alliance_id) == 1;
  }));
}

// Taking the portal back ends the boss at once. The rally still gathering for it is dissolved, its
// soldiers go home, and whoever has done damage gets a mail.
TEST_F(TerritoryTest, ABossWhosePortalIsTornDownLeavesRewardsAndNoRally) {
  With([&](Call& call) { call.Edit<db::AlliancePortal>(alliance).energy = 1'000'000; });
  Do(op::AllianceBossSummonBoss{
      .i_alliance_boss = Ask([](Call&) { return IdOf<table::AllianceBossMain>("alliance_boss_1"); })});
  // A copy, because the coordinates are still needed for the request that takes the portal down.
  const db::AlliancePortal portal = *Find<db::AlliancePortal>(alliance);
  const int64_t home = AtHome(uid);
  Do(op::RallyStartAllianceBossRally{
      .x = portal.map_x, .y = portal.map_y, .troops = Soldiers(2000), .rally_time = 300});
  ASSERT_EQ(AtHome(uid), home - 2000);
  // Gives the ally a score without a fight, so that he has a claim when the boss goes.
  With([&](Call& call) { call.Make<db::BossDamage>(alliance, ally).score = 10; });
  Do(op::AllianceBuildingTakeBackPortal{.map_x = portal.map_x, .map_y = portal.map_y});
  EXPECT_TRUE(Ask([](Call& call) { return call.All<db::Rally>().empty(); }));
  EXPECT_TRUE(Ask([&](Call& call) {
    return call.All<db::Mail>(ally).back()->i_mail == IdOf<table::Mail>("portal_boss_gone");
  }));
  Skip(Minute);
  EXPECT_EQ(AtHome(uid), home);
}

TEST_F(TerritoryTest, TheHospitalHealsForHonourOrDiamondsAndAlliesCanPay) {
  const Amounts wounded = Soldiers(100);
  With([&](Call& call) {
    SendOutTroops(call, wounded);
    // What comes back from the admission is empty here: the whole hundred found a bed.
    EXPECT_TRUE(AdmitToAllianceHospital(call, wounded).empty());
  });
  const auto lying = [&] {
    return Find<db::AllianceHospital>(alliance)->hospital_troops.Get(uid).Get(wounded.begin()->first).total;
  };
  const int64_t home = AtHome(uid);
  Give("resource_alliance_honor", 1000);
  const int64_t honour = Has("resource_alliance_honor");
  Do(op::AllianceHospitalHealTroop{.heal_uid = uid, .troops = Soldiers(40)});
  EXPECT_EQ(Has("resource_alliance_honor"), honour - 40 * 3);
  EXPECT_TRUE(
      IsRefused(op::AllianceHospitalHealTroop{.heal_uid = uid, .troops = Soldiers(10)}, refusal::Busy));
  // Of the 100 lying here 40 are being healed, which leaves 60. A request for 70 would reach into
  // those 40, so it is refused even though it is to be instant.
  EXPECT_TRUE(
      IsRefused(op::AllianceHospitalHealTroop{.heal_uid = uid, .troops = Soldiers(70), .instant = true},
                "These troops are being healed already."));
  Skip(Hour);
  EXPECT_EQ(AtHome(uid), home + 40);
  EXPECT_EQ(lying(), 60);
  EXPECT_TRUE(IsRefused(op::AllianceHospitalCancelHealTroop{}, "This work is over already."));

  Received();
  // The ally pays in diamonds and the player's soldiers are healed at once, with no Skip: 60 less
  // 50 leaves 10 lying, and with the first 40 the city is up by 90.
  DoAs(ally, op::AllianceHospitalHealTroop{
                 .heal_uid = uid, .troops = Soldiers(50), .diamond = 1000, .instant = true});
  EXPECT_EQ(lying(), 10);
  EXPECT_EQ(AtHome(uid), home + 90);
  Do(op::AllianceHospitalDismissTroop{.troops = Soldiers(10)});
  EXPECT_EQ(lying(), 0);
  uid = rival;
  EXPECT_TRUE(
      IsRefused(op::AllianceHospitalHealTroop{.heal_uid = ally, .troops = Soldiers(1), .instant = true},
                "Your alliance has no hospital."));
}

// Points are kept twice, for the member and for the alliance. A chest opens by the alliance's sum
// but is claimed by each member for himself, and neither his points nor his claims start over when
// he leaves and comes back.
TEST_F(TerritoryTest, ACeremonyRewardsWhatMembersDoAnyway) {
  const int64_t chest = Ask([](Call&) { return IdOf<table::AllianceCeremonyReward>("ceremony_chest_1"); });
  const int64_t leader =
      Ask([&](Call& call) { return call.Get<db::Alliance>(alliance).alliance_creator_id; });
  uid = leader;
  Do(op::AllianceCeremonyStartActivity{});
  EXPECT_TRUE(IsRefused(op::AllianceCeremonyStartActivity{}, "The ceremony has begun already."));
  // Reports the training as a deed without training anyone, which is how the ceremony learns of
  // it.
  With([&](Call& call) { Report(call, deed::Trained, GoodsId("infantry_t1"), 450); });
  EXPECT_EQ(Own<db::UserInfo>().alliance_ceremony_point, 20);
  EXPECT_TRUE(IsRefused(op::AllianceCeremonyGainReward{.i_id = chest}, refusal::Locked));
  With([&](Call& call) {
    Call friendly = call.As(ally);
    Report(friendly, deed::Trained, GoodsId("infantry_t1"), 100'000);
  });
  EXPECT_EQ(Find<db::UserInfo>(ally)->alliance_ceremony_point, 300);  // the most for one member
  // The leader's 20 and the ally's 300. The chest that was locked at 20 now opens for the leader,
  // whose own points haven't changed.
  EXPECT_EQ(Find<db::AllianceExt>(alliance)->alliance_ceremony_point, 320);
  Do(op::AllianceCeremonyGainReward{.i_id = chest});
  EXPECT_TRUE(IsRefused(op::AllianceCeremonyGainReward{.i_id = chest}, refusal::AlreadyDone));
  EXPECT_EQ(Do(op::AllianceCeremonyGetRank{})["list"][0]["uid"].AsLong(), ally);

  uid = ally;
  Do(op::AllianceCeremonyGainReward{.i_id = chest});
  With([&](Call& call) {
    // Leaving and returning must not open a second allowance: his 300 stay with him, the new deed
    // adds nothing, and the chest counts as taken.
    Dismiss(call);
    Admit(call, alliance);
    Report(call, deed::Trained, GoodsId("infantry_t1"), 100'000);
  });
  EXPECT_TRUE(IsRefused(op::AllianceCeremonyGainReward{.i_id = chest}, refusal::AlreadyDone));
  EXPECT_EQ(Own<db::UserInfo>().alliance_ceremony_point, 300);
  EXPECT_EQ(Find<db::AllianceExt>(alliance)->alliance_ceremony_point, 320) << "he has given his most before";
  uid = leader;

  Skip(49 * Hour);
  // After 49 hours a new ceremony can't be started yet. Another 24 hours, 73 in all, are enough.
  EXPECT_TRUE(IsRefused(op::AllianceCeremonyStartActivity{}, refusal::NotReady));
  const int64_t newcomer = AddPlayer();
  With([&](Call& call) {
    Call member = call.As(newcomer);
    Admit(member, alliance);
  });
  // A newcomer takes over the end time of the ceremony he missed, so he comes under the same wait
  // as the others.
  EXPECT_EQ(Find<db::UserInfo>(newcomer)->alliance_ceremony.end_time,
            Find<db::UserInfo>(leader)->alliance_ceremony.end_time)
      << "he has to wait for the next one, too";
  Skip(24 * Hour);
  Do(op::AllianceCeremonyStartActivity{});
  // The leader's 20 points from the last ceremony are gone as soon as the new one begins.
  EXPECT_EQ(Own<db::UserInfo>().alliance_ceremony_point, 0);
}

}  // namespace
}  // namespace server
