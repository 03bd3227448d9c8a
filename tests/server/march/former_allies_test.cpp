// Whoever has left his alliance on the way conquers nothing for it, wherever he was going.
#include "server/db/alliance.h"
#include "server/db/alliance_fortress.h"
#include "server/db/city_ext.h"
#include "server/db/mini_wonder.h"
#include "server/db/rally.h"
#include "server/db/super_mine.h"
#include "server/db/wonder_tower.h"
#include "server/features/alliance/alliances.h"
#include "server/features/march/marches.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/march.h"
#include "server/op/pvp.h"
#include "server/op/rally.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Lets a player leave or change his alliance while his troops are under way, then checks where
// they end up and who is warned of them. The fixture puts a second player into the first one's
// alliance and gives both an army. A march test picks a site, sends troops, switches the alliance
// with Join, skips the clock to the arrival and asks IsThere. Tests that go through several sites
// then put the ally back and call everyone home, so that the next round starts from the same
// state.
class FormerAlliesTest : public SeasonedServerTest {
 protected:
  FormerAlliesTest() : ally(AddPlayer(Account::Seasoned)) {
    With([&](Call& call) {
      KeepNeighboursStill(call, true);
      alliance = AllianceOf(call);
      Join(call, ally, alliance);
    });
    // Give serves whoever uid names, so uid is lent to each player in turn and put back
    // afterwards.
    for (const int64_t player : {uid, ally}) {
      const int64_t self = std::exchange(uid, player);
      Give("infantry_t5", 20000);
      uid = self;
    }
  }

  // Zero for joined means that he belongs to nobody afterwards. The old alliance is left before
  // the new one admits him, and asking for the one he is in already changes nothing.
  static void Join(Call& call, int64_t player, int64_t joined) {
    Call member = call.As(player);
    if (AllianceOf(member) == joined) return;
    if (AllianceOf(member) != 0) Dismiss(member);
    if (joined != 0) Admit(member, joined);
  }

  /// One of each kind that alliances fight for, in others' hands or nobody's.
  std::vector<std::pair<const char*, Tile>> Sites() {
    // Asking for the sites also changes the world: the shrine and the tower are opened for
    // fighting on the way.
    return Ask([&](Call& call) {
      const auto openFights = [&](const auto* row) {
        auto& site = call.Edit(*row);
        site.state = std::decay_t<decltype(site)>::EnumState::fighting;
        return Tile{site.kid, site.map_x, site.map_y};
      };
      // Needs a row held by some other alliance. An owner of 0 is nobody and is passed over.
      const auto ofOthers = [&](const auto& rows, auto owner) {
        const auto found = std::ranges::find_if(
            rows, [&](const auto* row) { return row->*owner != 0 && row->*owner != alliance; });
        return Tile{(*found)->kid, (*found)->map_x, (*found)->map_y};
      };
      return std::vector<std::pair<const char*, Tile>>{
          {"mine", ofOthers(call.All<db::SuperMine>(HomeKingdom), &db::SuperMine::owner_alliance_id)},
          {"shrine", openFights(call.All<db::MiniWonder>(HomeKingdom).front())},
          {"tower", openFights(call.All<db::WonderTower>(HomeKingdom).front())},
          {"fortress", ofOthers(call.All<db::AllianceFortress>(), &db::AllianceFortress::alliance_id)}};
    });
  }
  Amounts Soldiers(int64_t count) { return {{GoodsId("infantry_t5"), count}}; }
  // Troops still marching or on their way home don't count, even if their march names this place.
  bool IsThere(int64_t player, const Tile& place) {
    return Ask([&](Call& call) {
      return std::ranges::any_of(MarchesAt(call, place), [&](const db::March* march) {
        return march->uid == player && IsStaying(*march);
      });
    });
  }
  // Goes to the latest arrival: with marches due in 40 and 100 seconds it skips 100. If nobody is
  // marching there, the clock stays where it is.
  void SkipToArrivalAt(const Tile& place) {
    Skip(Ask([&](Call& call) {
      int64_t arrival = call.Now();
      for (const db::March* march : MarchesAt(call, place)) {
        if (march->state == MarchState::marching) arrival = std::max(arrival, march->end_time);
      }
      return arrival - call.Now();
    }));
  }
  // Marches that are going home already are left alone. The two hours give the troops time to
  // arrive before the city is counted again.
  void CallAllHome() {
    With([&](Call& call) {
      for (const int64_t player : {uid, ally}) {
        Call owner = call.As(player);
        for (const db::March* march : OwnMarches(owner)) {
          if (march->state != MarchState::goHome) GoHome(call, *march);
        }
      }
    });
    Skip(2 * Hour);
  }

  int64_t ally;
  int64_t alliance = 0;
};

TEST_F(FormerAlliesTest, AnAttackOfHisOwnTurnsRound) {
  const int64_t others = Ask([&](Call& call) {
    const auto alliances = call.All<db::Alliance>();
    return (alliances[0]->alliance_id == alliance ? alliances[1] : alliances[0])->alliance_id;
  });
  for (const auto& [name, place] : Sites()) {
    // No alliance, a strange one, and his own. The last is the counter-check: Join does nothing
    // then, and the attack has to succeed.
    for (const int64_t later : {int64_t{0}, others, alliance}) {
      const int64_t troops = Sum(Find<db::CityExt>(ally)->city_troop);
      DoAs(ally,
           op::MarchStartMarch{
               .x = place.x, .y = place.y, .troops = Soldiers(3000), .type = "attack", .confirm = true});
      With([&](Call& call) { Join(call, ally, later); });
      SkipToArrivalAt(place);
      EXPECT_EQ(IsThere(ally, place), later == alliance) << name << " " << later;
      With([&](Call& call) { Join(call, ally, alliance); });
      CallAllHome();
      // Who turns round hasn't fought, so every soldier must be back. When he stays an ally the
      // fight may cost troops, and nothing is asked.
      if (later != alliance) {
        EXPECT_EQ(Sum(Find<db::CityExt>(ally)->city_troop), troops) << name;
      }
    }
  }
}

TEST_F(FormerAlliesTest, TheOthersOfHisRallyGoOnWithoutHim) {
  for (const auto& [name, place] : Sites()) {
    Do(op::RallyStartRally{
        .x = place.x, .y = place.y, .rally_time = 300, .troops = Soldiers(3000), .confirm = true});
    const int64_t rally = Ask([](Call& call) { return call.All<db::Rally>().back()->rally_id; });
    DoAs(ally, op::RallyJoinRally{.rally_id = rally, .troops = Soldiers(1000), .confirm = true});
    // One second past the 300 of gathering, so the rally is on its way when the ally leaves.
    Skip(301);
    With([&](Call& call) { Join(call, ally, 0); });
    SkipToArrivalAt(place);
    EXPECT_TRUE(IsThere(uid, place)) << name;
    EXPECT_FALSE(IsThere(ally, place)) << name;
    With([&](Call& call) { Join(call, ally, alliance); });
    CallAllHome();
  }
}

TEST_F(FormerAlliesTest, WhoMeantToSaveTheirFortressDoesNotTearItDown) {
  constexpr int64_t Morgana = 104;
  const auto fortress = Ask([&](Call& call) { return *call.All<db::AllianceFortress>(alliance).front(); });
  const Tile place{fortress.kid, fortress.map_x, fortress.map_y};
  const auto storm = [&](int64_t player, int64_t count) {
    DoAs(player,
         op::MarchStartMarch{
             .x = place.x, .y = place.y, .troops = Soldiers(count), .type = "attack", .confirm = true});
  };
  // Ten soldiers could hardly hold out against the 3000 that follow, so finding her still there
  // shows that no fight took place.
  With([&](Call& call) {
    Call enemy = call.As(Morgana);
    AddTroops(enemy, Soldiers(10));
  });
  storm(Morgana, 10);
  SkipToArrivalAt(place);
  ASSERT_TRUE(IsThere(Morgana, place));
  storm(ally, 3000);
  With([&](Call& call) { Join(call, ally, 0); });
  SkipToArrivalAt(place);
  EXPECT_TRUE(IsThere(Morgana, place));
  EXPECT_FALSE(IsThere(ally, place));
}

TEST_F(FormerAlliesTest, NobodyIsWarnedForThem) {
  const Tile place = Sites().front().second;
  const auto warnings = [&](int64_t player) { return DoAs(player, op::PvpGetIncomingMarchList{}).Size(); };
  // The mine is handed to the ally directly in its row, so that a march towards it concerns him.
  With([&](Call& call) {
    auto& mine = call.Edit<db::SuperMine>(place.kid, place.x, place.y);
    mine.owner_alliance_id = alliance;
    mine.owner_uid = ally;
  });
  constexpr int64_t Morgana = 104;
  const size_t before = warnings(ally);
  DoAs(Morgana, op::MarchStartMarch{.x = place.x, .y = place.y, .type = "scout"});
  EXPECT_EQ(warnings(ally), before + 1);
  // The scout is still under way. Leaving the alliance that owns the mine is enough to end the
  // warning.
  With([&](Call& call) { Join(call, ally, 0); });
  EXPECT_EQ(warnings(ally), before);
}

TEST_F(FormerAlliesTest, ARallyDoesNotWarnTheAllyWhoWasFaster) {
  const Tile place = Sites().front().second;
  const auto warnings = [&] { return DoAs(ally, op::PvpGetIncomingMarchList{}).Size(); };
  const size_t before = warnings();
  Do(op::RallyStartRally{
      .x = place.x, .y = place.y, .rally_time = 300, .troops = Soldiers(3000), .confirm = true});
  DoAs(ally, op::MarchStartMarch{
                 .x = place.x, .y = place.y, .troops = Soldiers(3000), .type = "attack", .confirm = true});
  // His own attack is made to arrive in a second, long before the rally's 300 seconds are over, so
  // he holds the goal while his allies still gather against it.
  With([&](Call& call) {
    Call faster = call.As(ally);
    for (const db::March* march : OwnMarches(faster)) {
      call.Edit(*march).end_time = call.Now() + 1;
    }
  });
  Skip(1);
  ASSERT_TRUE(IsThere(ally, place));
  EXPECT_EQ(warnings(), before);
}

}  // namespace
}  // namespace server
