// What neighbours do by themselves.
#include "server/features/neighbours/neighbours.h"

#include "server/db/city_ext.h"
#include "server/db/contact.h"
#include "server/db/king_skill_log.h"
#include "server/db/mail.h"
#include "server/db/throne_score.h"
#include "server/db/user_info.h"
#include "server/db/wonder.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/op/alliance.h"
#include "server/op/call.h"
#include "server/op/contact.h"
#include "server/op/kingdom_war.h"
#include "server/op/mail.h"
#include "server/op/map.h"
#include "server/rules/weeks.h"
#include "server/table/mini_wonder_config.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Lets the clock run and looks at what the neighbours, the lords played by the server, have done
// meanwhile. They act through intentions, which come due once, and habits, which come back at an
// interval; both run while a test skips time. Tests that count letters or deeds log in first and
// then take the count they compare with, so that whatever the login brings is left out.
constexpr int64_t Merlin = 101;
// Both are values of the status in a contact's row: 20 from the invitation on, 30 once it is
// accepted.
constexpr int64_t Invites = 20;
constexpr int64_t Friend = 30;

/// All tests of this program have the habit: it does something only while one of them names a reader.
int64_t readerOfLetters = 0;
// This is built along with the program's other globals, when there is no fixture to ask, so it
// learns its reader from the variable above.
const Habit writeLetters("write_letters", Hour, [](Call& neighbour) {
  if (readerOfLetters != 0) {
    neighbour.Run(op::MailSendUserMail{.to_uids = {readerOfLetters}, .text = "Any news?"});
  }
});

class NeighboursTest : public ServerTest {
 protected:
  NeighboursTest() { KeepStill(false); }
  // The variable outlives the test, so without this the habit would go on writing to this reader
  // in the tests that follow.
  ~NeighboursTest() override { readerOfLetters = 0; }

  void KeepStill(bool isOn) {
    With([=](Call& call) { KeepNeighboursStill(call, isOn); });
  }
  size_t Mails() {
    return Ask([](Call& call) { return call.All<db::Mail>(call.uid).size(); });
  }
};

TEST_F(NeighboursTest, OneAcceptsAnInvitationAfterAWhileAndARealPlayerDoesNot) {
  const int64_t stranger = AddPlayer();
  Do(op::ContactAdd{.contact_uid = Merlin});
  Do(op::ContactAdd{.contact_uid = stranger});
  EXPECT_EQ(Own<db::Contact>(Merlin).status, Invites);
  Skip(Minute);
  EXPECT_EQ(Own<db::Contact>(Merlin).status, Friend);
  // The same minute has passed for both, so it is the neighbour who accepts and not the clock.
  EXPECT_EQ(Own<db::Contact>(stranger).status, Invites);
}

TEST_F(NeighboursTest, OneWhoIsKingServesHisPeople) {
  const auto deeds = [&] {
    return Ask([](Call& call) { return call.All<db::KingSkillLog>(HomeKingdom).size(); });
  };
  With(&RunLoginHooks);
  const size_t before = deeds();
  Skip(8 * Hour);
  EXPECT_EQ(deeds(), before + 1);
}

TEST_F(NeighboursTest, AnIntentionThatIsRefusedLeavesNothingBehind) {
  const size_t before = Mails();
  With([](Call& call) {
    // One recipient exists and the other doesn't. The letter is refused as a whole, so the first
    // must not find it either, and the refusal must not disturb the skip in which it happens.
    Intend(call, Merlin, 5, op::MailSendUserMail{.to_uids = {call.uid, 424242}, .text = "Hi"});
  });
  Skip(Minute);
  EXPECT_EQ(Mails(), before);
}

TEST_F(NeighboursTest, AHabitIsFollowedOnceAfterAJumpOfTheClock) {
  readerOfLetters = uid;
  Do(op::AllianceCreateAlliance{.name = "Readers"});  // or alliances would write to him too
  With(&RunLoginHooks);
  const size_t before = Mails();
  // The habit is due each hour, yet ten hours in one jump bring one letter and not ten. The next
  // hour brings the second, so the jump leaves no backlog.
  Skip(10 * Hour);
  EXPECT_EQ(Mails(), before + 1);
  Skip(Hour);
  EXPECT_EQ(Mails(), before + 2);
}

TEST_F(NeighboursTest, StillOnesDoNothing) {
  readerOfLetters = uid;
  With(&RunLoginHooks);
  const size_t before = Mails();
  KeepStill(true);
  Do(op::ContactAdd{.contact_uid = Merlin});
  // A minute was enough for Merlin to accept in the first test, and an hour makes the habit due as
  // well.
  Skip(Hour);
  EXPECT_EQ(Own<db::Contact>(Merlin).status, Invites);
  EXPECT_EQ(Mails(), before);
}

/// With all their hunts and wars.
TEST_F(NeighboursTest, TheirArmiesLastForWeeks) {
  With(&RunLoginHooks);
  // Small steps matter here: a habit is followed once per jump, so three weeks at one stroke would
  // give a single round. This way there are 168.
  for (int64_t time = 0; time < 3 * Week; time += 3 * Hour) {
    Skip(3 * Hour);
  }
  With([](Call& call) {
    const std::vector<int64_t> lords = Neighbours(call);
    // Strong is a lord with more than half of his troops at home, neither marching nor lost from
    // the city's count.
    const auto strong = std::ranges::count_if(lords, [&](int64_t lord) {
      const auto& city = call.Get<db::CityExt>(lord);
      return Sum(city.city_troop) > Sum(city.total_troop) / 2;
    });
    // With 8 lords at least 5 must be strong, and with 9 also 5, as the division rounds down.
    EXPECT_GT(strong, std::ssize(lords) / 2);
    EXPECT_TRUE(std::ranges::all_of(lords, [&](int64_t lord) {
      Call neighbour = call.As(lord);
      return BestBuilding(neighbour, "hospital") != nullptr;
    })) << "also those who began with a stronghold only";
    const auto gone = [&](const db::Alliance* alliance) { return IsLeaderAbsent(call, *alliance); };
    EXPECT_EQ(std::ranges::count_if(AlliancesIn(call, HomeKingdom), gone), 1) << "the Sleeping Giants'";
    EXPECT_LT(call.All<db::Mail>().size(), 1000U) << "what nobody reads goes each day";
  });
}

/// The kingdom of a new game is that of the last one.
TEST_F(NeighboursTest, TheFirstPlayerOfAnotherKingdomFindsLifeThere) {
  constexpr int64_t Gorre = 3;
  const auto people = [&] { return Ask([&](Call& call) { return Neighbours(call, Gorre); }); };
  EXPECT_THAT(people(), testing::IsEmpty());
  // The fixture acts for whoever its uid names, so from here on all calls are those of the new
  // player.
  uid = Do(op::CallInit{.kvid = 901, .kingdom_id = Gorre})["uid"].AsLong();
  const auto lords = people();
  EXPECT_GE(lords.size(), 8U);
  EXPECT_EQ(Do(op::AllianceRecommendAllianceList{})["list"].Size(), 2U);
  EXPECT_THAT(lords, testing::Contains(Find<db::Wonder>(Gorre)->king_uid));
  EXPECT_GT(Do(op::KingdomWarGetPveRank{})["list"].Size(), 0U);
  EXPECT_GT(Do(op::KingdomWarGetPvpRank{})["alliance_list"].Size(), 1U);
  const int64_t shrine = Rows<table::MiniWonderConfig>().front().InternalId;
  const Json owners = Do(op::MapGetMiniWonderOwnerList{.kingdom_id = Gorre, .resource_id = shrine});
  // The kingdom has only just been settled, and still its shrine has had owners before.
  EXPECT_GT(owners["history"].Size(), 0U);

  const auto fameAtHome = Find<db::ThroneScore>(HomeKingdom, Merlin)->kill;
  // The protection ends a tick from now, so the minute skipped next carries the kingdom into a new
  // war.
  With([&](Call& call) { call.Edit<db::Wonder>(Gorre).protected_end_time = call.Now() + 1; });
  Skip(Minute);
  EXPECT_EQ(Do(op::KingdomWarGetPvpRank{})["alliance_list"].Size(), 0U) << "a new war has begun";
  EXPECT_EQ(Find<db::ThroneScore>(HomeKingdom, Merlin)->kill, fameAtHome) << "but not in other kingdoms";

  // A second newcomer must find the same lords, not a second settlement.
  Do(op::CallInit{.kvid = 902, .kingdom_id = Gorre});
  EXPECT_EQ(people(), lords);
}

}  // namespace
}  // namespace server
