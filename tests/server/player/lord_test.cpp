// Accounts, levels and logins.
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_profile.h"
#include "server/features/buildings/buildings.h"
#include "server/op/call.h"
#include "server/op/loader.h"
#include "server/op/player.h"
#include "server/table/function_open.h"
#include "server/table/lord_level.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Lord = ServerTest;

// Follows an account from its creation through levels and daily logins. The fixture's uid decides
// whose rows are read, so a test that adds an account or starts a game sets it to look through
// that player's eyes. Login days are counted by the login hooks, by midnights passed while online,
// and by the loader's call after a lost connection.
TEST_F(Lord, EachAccountHasComeAsFarAsItsNameSays) {
  EXPECT_EQ(Ask(&StrongholdLevel), 9);
  uid = AddPlayer(Account::New);
  EXPECT_EQ(Ask(&StrongholdLevel), 1);
  uid = AddPlayer(Account::Seasoned);
  constexpr int64_t OpensWithTheStronghold = 1;
  for (const auto& feature : Rows<table::FunctionOpen>()) {
    if (feature.Type == OpensWithTheStronghold) {
      // Only for this type is the parameter a stronghold level. The seasoned account must have
      // reached them all, or tests that use it would meet locked features.
      EXPECT_LE(Json(feature.Param).AsLong(), Ask(&StrongholdLevel)) << feature.Id;
    }
  }
}

TEST_F(Lord, ANewGameBeginsInTheKingdomOfTheLastOne) {
  const auto kingdomOf = [&](int64_t kvid, int64_t lastKingdom) {
    uid = Do(op::CallInit{.kvid = kvid, .kingdom_id = lastKingdom})["uid"].AsLong();
    // The kingdom is kept in two rows, the city's and the user's, and they must agree.
    EXPECT_EQ(Own<db::City>().kid, Own<db::UserInfo>().kid);
    return Own<db::UserInfo>().kid;
  };
  EXPECT_EQ(kingdomOf(901, 7), 7);
  EXPECT_EQ(kingdomOf(901, 2), 7) << "only a new player has the choice";
  // 0 stands for no last kingdom and leads to the first one.
  EXPECT_EQ(kingdomOf(902, 0), 1);
  EXPECT_EQ(kingdomOf(903, 99), 1) << "there is no such kingdom";
}

TEST_F(Lord, ExperienceRaisesSeveralLevelsAtOnceWithTheirPoints) {
  const int64_t points = Own<db::UserInfo>().talent_points;
  // Totals count from the first level, so the difference between two of them lifts a lord of level
  // 9 to 11 in one go.
  Give("resource_lord_exp", Row<table::LordLevel>("lord_level_11").TotalExperience -
                                Row<table::LordLevel>("lord_level_9").TotalExperience);
  EXPECT_EQ(Own<db::UserInfo>().level, 11);
  EXPECT_EQ(Own<db::UserInfo>().talent_points, points + 2);
  EXPECT_EQ(Do(op::PlayerNotifyLastLevel{10})["last_notify_level"].AsLong(), 10);
  // The level is 11 by now: 10 may be noted as seen, 12 hasn't been reached.
  EXPECT_TRUE(IsRefused(op::PlayerNotifyLastLevel{12}, refusal::TooMany));
}

TEST_F(Lord, ADayWithoutALoginEndsTheStreak) {
  // The pauses add up. The first two logins fall on one day, the third on the next and the last
  // two days later, which makes four logins on three days.
  for (const auto& [pause, streak] : {std::pair(Minute, 1), {Hour, 1}, {Day, 2}, {2 * Day, 1}}) {
    Skip(pause);
    With(&RunLoginHooks);
    EXPECT_EQ(Own<db::UserProfile>().consecutive_login_days, streak);
  }
  EXPECT_EQ(Own<db::UserProfile>().total_login_days, 3);
}

TEST_F(Lord, WhoeverPlaysOnPastMidnightKeepsHisStreak) {
  With(&RunLoginHooks);
  ComeOnline(uid);
  const int64_t points = Own<db::UserInfoExt>().vip_points;
  Skip(2 * Day);
  // He never logged in again: the two midnights count by themselves because he is online.
  EXPECT_EQ(Own<db::UserProfile>().consecutive_login_days, 3);
  EXPECT_GT(Own<db::UserInfoExt>().vip_points, points);
  With(&RunLoginHooks);
  EXPECT_EQ(Own<db::UserProfile>().total_login_days, 3) << "a login on the same day is no other day";
  GoOffline(uid);
  Skip(Day);
  // Offline, the midnight passes without counting.
  EXPECT_EQ(Own<db::UserProfile>().consecutive_login_days, 3);
  Do(op::LoaderBranch{});
  EXPECT_EQ(Own<db::UserProfile>().consecutive_login_days, 4) << "the connection was lost at midnight";
}

}  // namespace
}  // namespace server
