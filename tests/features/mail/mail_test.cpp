// Mails as the player counts and finds them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/server_time.h"
#include "game/features/mail/details/battle_player_detail.h"
#include "game/features/mail/mail_module.h"
#include "net/requests/call.h"
#include "net/requests/mail.h"
#include "support/rules_test.h"

namespace {

using testing::ElementsAre;

// Checks the mail module's rules without any window: counting unread mails, sorting and finding
// them, paging, and reading battle details. The constructor sets up two mail configs and the
// player 5001, who speaks English. Tests then feed rows as the server would send them, through
// Deliver, Feed or ReceiveBlock, and ask the module at once. LogIn plays the login answer with the
// server's own counts, which the module combines with what arrives afterwards, so its place among
// the deliveries matters.
class MailTest : public RulesTest {
 protected:
  MailTest()
      : RulesTest({{"mail", R"([{"InternalId": 1, "Id": "system_news", "Title": "t"},
                                {"InternalId": 2, "Id": "iap_package_alliance_rewards", "Title": "t"}])"}}) {
    Feed("user_info", R"([{"uid": 5001, "kid": 1, "name": "Anna", "language": "en"}])");
    // The module is asked for here so that it exists before a test feeds its first mail.
    ModuleRefer::MailModule();
  }

  /// An unread mail that has come just now.
  void Deliver(int id, int category, const std::string& more = "") {
    // The time lies 5 seconds ahead, so the mail is later than a login in the same test and counts
    // as new.
    const int64_t now = ServerTime::Now() + 5;
    Feed("mail", R"([{"uid": 5001, "mail_id": )" + std::to_string(id) + R"(, "category": )" +
                     std::to_string(category) + R"(, "ctime": )" + std::to_string(now) + more + "}]");
  }
  void LogIn(const char* unread) {
    // The counts are passed as raw JSON, since the server may send them as text, such as "3".
    Answer(CallInitParameter::SERVICE_EVENT_NAME, R"({"mail_unread": )" + std::string(unread) + "}");
  }
  std::vector<int64_t> Ids(const std::vector<MailModule::Mail>& mails) {
    std::vector<int64_t> ids;
    for (const auto& mail : mails) {
      ids.push_back(mail->GetMailId());
    }
    return ids;
  }

  MailModule& mails() { return ModuleRefer::MailModule(); }
};

TEST_F(MailTest, CountsWhatTheServerTellsAndWhatComesLater) {
  LogIn(R"({"1": "3", "total": "5"})");
  EXPECT_EQ(mails().GetUnreadMailCount(1), 3);
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 5);
  Deliver(1, 1);
  EXPECT_EQ(mails().GetUnreadMailCount(1), 4);
  // The categories now add up to 4, which is less than the 5 the server told, so the larger number
  // stays.
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 5) << "the server's total still covers it";
  Deliver(2, 1);
  Deliver(3, 1);
  // Two more make 6 in the category, and the sum overtakes the server's total.
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 6);
  ReceiveBlock(Json::Parse(R"({"del": {"mail": [{"uid": 5001, "mail_id": 3}]}})"));
  // The deleted mail was unread, so it is taken off: 6 - 1 = 5.
  EXPECT_EQ(mails().GetUnreadMailCount(1), 5);
  LogIn("{}");
  // A new login replaces all earlier counts, even though two unread mails are still in the
  // database.
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 0);
}

TEST_F(MailTest, ListsTheNewestFirstAndFavouritesTogether) {
  Deliver(4, 3);
  Deliver(9, 3, R"(, "favorite": 1)");
  Deliver(7, 1, R"(, "favorite": 1)");
  // The higher id comes first, whatever the order of arrival. The favourites below follow the same
  // order across categories 3 and 1.
  EXPECT_THAT(Ids(mails().GetMailList(3)), ElementsAre(9, 4));
  EXPECT_THAT(Ids(mails().GetFavoriteMailList()), ElementsAre(9, 7));
  // One favourite is enough to protect the whole selection; here it is mail 9.
  EXPECT_TRUE(mails().IsMailCannotDelete({4, 9}));
  EXPECT_FALSE(mails().IsMailCannotDelete({4}));
}

TEST_F(MailTest, AGiftWaitsUntilItExpires) {
  const auto deliver = [this](int id, int64_t secondsLeft) {
    Deliver(id, 3,
            R"(, "attachment_status": 1, "attachment_expiration_time": )" +
                std::to_string(ServerTime::Now() + secondsLeft));
    return mails().IsMailCannotDelete({id});
  };
  EXPECT_TRUE(deliver(1, 100));
  // With 0 seconds left the gift already counts as expired and no longer holds the mail back.
  EXPECT_FALSE(deliver(2, 0));
}

TEST_F(MailTest, OnlyACategorysOwnPagesSayFromWhereOlderMailsAreAskedFor) {
  const auto page = [this](int64_t start, int64_t category, const std::string& rows) {
    // The rows are fed before the answer is dispatched, because the module looks at what the page
    // has brought when the answer comes. The start tells it which request is being answered.
    Feed("mail", rows);
    ServiceManager::Instance().DispatchCallback(
        MailGetListParameter::SERVICE_EVENT_NAME, true,
        ServiceResponse(std::make_shared<MailGetListParameter>(start, category)));
    return mails().GetLastMailId(category);
  };
  const std::string kept = R"({"uid": 5001, "mail_id": 5, "category": 1, "favorite": 1})";
  Deliver(30, 1);
  EXPECT_EQ(page(0, MailModule::FAVORITE, "[" + kept + "]"), 5);
  EXPECT_EQ(mails().GetLastMailId(1), 0) << "a favourite has come, not the reports before it";
  // Mail 30 was known before, and the page reaches down to 20, so that is where the next request
  // starts.
  EXPECT_EQ(page(0, 1, R"([{"uid": 5001, "mail_id": 30}, {"uid": 5001, "mail_id": 20, "category": 1}])"), 20);
  Feed("mail", R"([{"uid": 5001, "mail_id": 2, "category": 1}])");  // alone, as for the last report of a place
  Feed("mail", R"([{"uid": 101, "mail_id": 3, "category": 1}])");   // shared by somebody else
  // The page holds only mail 5, already known as a favourite. The start still moves from 20 to 5,
  // and not to the lower ids 2 and 3, which came outside a page.
  EXPECT_EQ(page(20, 1, "[" + kept + "]"), 5) << "a page that brings nothing new leads on, too";
  LogIn("{}");
  // The login has reset the start to 0. An answer that continues from 5 belongs to the time before
  // and must not set it again.
  EXPECT_EQ(page(5, 1, R"([{"uid": 5001, "mail_id": 4, "category": 1}])"), 0) << "asked for before the login";
}

TEST_F(MailTest, AMailCountsOnceHoweverOftenItIsMarkedAsRead) {
  Deliver(1, 1);
  Deliver(2, 1);
  // The second round repeats the same status and must not subtract the mail again.
  for (int times = 0; times < 2; ++times) {
    Feed("mail", R"([{"uid": 5001, "mail_id": 1, "status": 1}])");
    EXPECT_EQ(mails().GetUnreadMailTotalCount(), 1);
  }
  // Mail 1 was read before it is deleted, so the count stays at 1 and the next delivery makes it
  // 2.
  ReceiveBlock(Json::Parse(R"({"del": {"mail": [{"uid": 5001, "mail_id": 1}]}})"));
  Deliver(3, 1);
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 2);
}

TEST_F(MailTest, AMailThatSomebodyHasSharedDoesNotCount) {
  Deliver(8, 3);
  Feed("mail", R"([{"uid": 101, "mail_id": 2, "category": 3}])");
  // Neither the arrival nor the deletion of user 101's mail may move the count, which stays at the
  // player's own one.
  ReceiveBlock(Json::Parse(R"({"del": {"mail": [{"uid": 101, "mail_id": 2}]}})"));
  EXPECT_EQ(mails().GetUnreadMailCount(3), 1);
}

TEST_F(MailTest, MailsToManyReachThoseTheyAreFor) {
  Feed("kingdom_mail", R"([
      {"kid": 1, "mail_id": 1, "category": 3, "i_mail": 1, "param": {}},
      {"kid": 1, "mail_id": 2, "category": 3, "i_mail": 1, "param": {"data": {"only_for_lang": ["de", "en"]}}},
      {"kid": 1, "mail_id": 3, "category": 3, "i_mail": 1, "param": {"data": {"only_for_lang": ["de"]}}},
      {"kid": 1, "mail_id": 4, "category": 3, "i_mail": 2, "param": {}}])");
  // Mail 1 names no language and reaches everybody, and mail 2 includes the player's "en". Mail 3
  // is for "de" only, and mail 4 is left out because of its config, the alliance rewards.
  EXPECT_THAT(Ids(mails().GetMailList(3)), ElementsAre(2, 1));
  // These rows carry a kingdom but no user, so the module has to file them under the player's own
  // id.
  EXPECT_EQ(mails().GetMail(Player, 2)->GetUserId(), Player);
}

TEST_F(MailTest, RemembersTenNamesInARing) {
  for (int i = 0; i < 11; ++i) {
    mails().RecordSuggestionName("Ann" + std::to_string(i));
    // The repetition must not take a second place in the ring, or fewer than ten different names
    // would remain.
    mails().RecordSuggestionName("Ann" + std::to_string(i));
  }
  const auto names = mails().GetSuggestionName("aNN");
  ASSERT_EQ(names.size(), 10u);
  // With ten places, the eleventh name overwrites Ann0 at the front instead of being appended.
  EXPECT_EQ(names.front(), "Ann10") << "in the place of the first one";
  EXPECT_TRUE(mails().GetSuggestionName("").empty());
  mails().RecordSuggestionName("Жанна");
  // Ignoring case has to work beyond ASCII, too.
  EXPECT_THAT(mails().GetSuggestionName("жАН"), ElementsAre("Жанна"));
}

TEST_F(MailTest, DetailsListAllTroopsThatTookPartByTheirPriorities) {
  tables.Write(
      "unit_type",
      R"([{"InternalId": 71, "Id": "row_71", "Priority": 2}, {"InternalId": 72, "Id": "row_72", "Priority": 1}])");
  tables.Write(
      "unit_type_class",
      R"([{"InternalId": 81, "Id": "row_81", "ParentType": 71}, {"InternalId": 82, "Id": "row_82", "ParentType": 72}])");
  // Units 1 and 2 belong to type 71 through class 81, and unit 3 to type 72 through class 82. The
  // lower priority comes first, both among the types and within one.
  tables.Write("unit_stats", R"([{"InternalId": 1, "Id": "row_1", "TroopClass": 81, "Priority": 5},
                                 {"InternalId": 2, "Id": "row_2", "TroopClass": 81, "Priority": 3},
                                 {"InternalId": 3, "Id": "row_3", "TroopClass": 82, "Priority": 9}])");
  const auto sides = BattleDetailData::ReadSides(Json::Parse(R"([
      {"is_attacker": true, "troop_detail": [{"name": "Anna", "is_attacker": false,
          "start_troops": {"1": 1000, "9": 5}, "end_troops": {"1": 600}, "wounded_troops": {"1": 300},
          "kill_troops": {"2": 500, "3": 7}}]},
      {"is_attacker": false}])"));
  ASSERT_EQ(sides.size(), 2u);
  EXPECT_TRUE(sides[0].troop_detail.at(0).is_attacker) << "the side decides";
  EXPECT_TRUE(sides[1].troop_detail.empty());
  const auto troops = sides[0].troop_detail[0].ParsePlayerTroops();
  ASSERT_EQ(troops.size(), 2u) << "troops that no table knows are left out";
  // Type 72 has priority 1 and precedes type 71 with 2. Its unit 3 appears only among the kills,
  // which is enough to be listed.
  EXPECT_EQ(troops[0].troopParentType, 72);
  const auto& [first, second] = std::tie(troops[1].subTroops.at(0), troops[1].subTroops.at(1));
  // Unit 2 has priority 3 and stands before unit 1 with 5.
  EXPECT_EQ(first.i_troop, 2);
  EXPECT_EQ(first.kills, 500);
  EXPECT_EQ(first.losses, 0);
  // Losses are what is neither left nor wounded: 1000 - 600 - 300 = 100.
  EXPECT_EQ(second.losses, 100);
  EXPECT_EQ(second.survived, 600);
  // An entry that doesn't say which side it is gives no side, unlike the one above that only lacks
  // its troops.
  EXPECT_TRUE(BattleDetailData::ReadSides(Json::Parse("[{}]")).empty());
}

}  // namespace
