// Mails as the player counts and finds them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/db/db_refer.h"
#include "framework/core/server_time.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "net/requests/call.h"
#include "support/tables_folder.h"

namespace {

using testing::ElementsAre;

constexpr int64_t Self = 5001;

class MailTest : public testing::Test {
 protected:
  MailTest() {
    tables.WriteAllEmpty();
    tables.Write("mail", R"([{"InternalId": 1, "Id": "system_news", "Title": "t"},
                             {"InternalId": 2, "Id": "iap_package_alliance_rewards", "Title": "t"}])");
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(Self);
    Receive(R"({"user_info": [{"uid": 5001, "kid": 1, "name": "Anna", "language": "en"}]})");
    ModuleRefer::MailModule();
  }
  ~MailTest() override {
    ModuleManager::Instance().Release();
    EventManager::Instance().Reset();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  void Receive(const std::string& rows) {
    DatabaseManager::Instance().ReceiveData(Json::Parse(R"({"set": )" + rows + "}"), _time += 100);
  }
  /// An unread mail that has come just now.
  void Deliver(int id, int category, const std::string& more = "") {
    const int64_t now = ServerTime::Instance().ServerTimestampInSeconds() + 5;
    Receive(R"({"mail": [{"uid": 5001, "mail_id": )" + std::to_string(id) + R"(, "category": )" +
            std::to_string(category) + R"(, "ctime": )" + std::to_string(now) + more + "}]}");
  }
  void LogIn(const char* unread) {
    ServiceManager::Instance().DispatchCallback(
        CallInitParameter::SERVICE_EVENT_NAME, true,
        ServiceResponse(nullptr, Json::Object({{"mail_unread", Json::Parse(unread)}})));
  }
  std::vector<int64_t> Ids(const std::vector<MailModule::Mail>& mails) {
    std::vector<int64_t> ids;
    for (const auto& mail : mails) {
      ids.push_back(mail->GetMailId());
    }
    return ids;
  }

  TablesFolder tables;
  int64_t _time = 1000;
  MailModule& mails() { return ModuleRefer::MailModule(); }
};

TEST_F(MailTest, CountsWhatTheServerTellsAndWhatComesLater) {
  LogIn(R"({"1": "3", "total": "5"})");
  EXPECT_EQ(mails().GetUnreadMailCount(1), 3);
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 5);
  Deliver(1, 1);
  EXPECT_EQ(mails().GetUnreadMailCount(1), 4);
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 5) << "the server's total still covers it";
  Deliver(2, 1);
  Deliver(3, 1);
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 6);
  DatabaseManager::Instance().ReceiveData(Json::Parse(R"({"del": {"mail": [{"uid": 5001, "mail_id": 3}]}})"),
                                          _time += 100);
  EXPECT_EQ(mails().GetUnreadMailCount(1), 5);
  LogIn("{}");
  EXPECT_EQ(mails().GetUnreadMailTotalCount(), 0);
}

TEST_F(MailTest, ListsTheNewestFirstAndFavouritesTogether) {
  Deliver(4, 3);
  Deliver(9, 3, R"(, "favorite": 1)");
  Deliver(7, 1, R"(, "favorite": 1)");
  EXPECT_THAT(Ids(mails().GetMailList(3)), ElementsAre(9, 4));
  EXPECT_THAT(Ids(mails().GetFavoriteMailList()), ElementsAre(9, 7));
  EXPECT_EQ(mails().GetLastMailId(3), 4) << "older ones are asked for from here";
  EXPECT_TRUE(mails().IsMailCannotDelete({4, 9}));
  EXPECT_FALSE(mails().IsMailCannotDelete({4}));
}

TEST_F(MailTest, MailsToManyReachThoseTheyAreFor) {
  Receive(R"({"kingdom_mail": [
      {"kid": 1, "mail_id": 1, "category": 3, "i_mail": 1, "param": {}},
      {"kid": 1, "mail_id": 2, "category": 3, "i_mail": 1, "param": {"data": {"only_for_lang": ["de", "en"]}}},
      {"kid": 1, "mail_id": 3, "category": 3, "i_mail": 1, "param": {"data": {"only_for_lang": ["de"]}}},
      {"kid": 1, "mail_id": 4, "category": 3, "i_mail": 2, "param": {}}]})");
  EXPECT_THAT(Ids(mails().GetMailList(3)), ElementsAre(2, 1));
  EXPECT_EQ(mails().GetMail(Self, 2)->GetUserId(), Self);
}

TEST_F(MailTest, RemembersTenNamesInARing) {
  for (int i = 0; i < 11; ++i) {
    mails().RecordSuggestionName("Ann" + std::to_string(i));
    mails().RecordSuggestionName("Ann" + std::to_string(i));
  }
  const auto names = mails().GetSuggestionName("aNN");
  ASSERT_EQ(names.size(), 10u);
  EXPECT_EQ(names.front(), "Ann10") << "in the place of the first one";
  EXPECT_TRUE(mails().GetSuggestionName("").empty());
}

}  // namespace
