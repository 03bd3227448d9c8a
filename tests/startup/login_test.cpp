// The login init call: what its answer sets, what follows it, and the pushes that concern the whole game.
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/beast/beast_module.h"
#include "game/features/chat/community/community_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/city/city_module.h"
#include "game/features/daily/sign_in/daily_signin_module.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/startup/call_init_module.h"
#include "game/startup/europe_module.h"
#include "game/startup/startup_loader_module.h"
#include "game/ui/marquee_module.h"
#include "net/requests/contact.h"
#include "sdk/device/outside_kits.h"
#include "support/game_fixture.h"

namespace {

using testing::ElementsAre;

// Checks what the answer to the login init call sets in the modules, in which order its listeners
// hear of it, and what the start waits for. The tests change the server's answer before the call
// goes out, or deliver answers and pushes directly, and then read the modules. The support desk
// here writes down the calls it gets, so that one test can compare their order as well as their
// values. The last tests turn to private chats after a restart without the gate, and to
// announcements in several languages.
class SupportDesk : public CustomerSupportKit {
 public:
  void Initialize(const std::string&) override { heard.push_back("ready"); }
  // The calls with empty bodies leave no entry in the list, so the order expected later says
  // nothing about them.
  void SetProductName(const std::string&) override {}
  void SetReceivers(Delegate<void(const std::string&)>, Delegate<void(const std::string&)>) override {}
  void SetUserId(const std::string& id) override { heard.push_back("account " + id); }
  void SetServerId(const std::string& id) override { heard.push_back("server " + id); }
  void SetSDKLanguage(const std::string& language) override { heard.push_back(language); }
  void SetUserInfo(const UserInfo& user) override { heard.push_back("user " + user.userId); }
  void SetUnreadMessageFetchUid(const std::string& id) override { heard.push_back("inbox " + id); }
  void ShowFAQs() override {}
  void ShowConversation(const std::string&, const std::string&, const std::string&,
                        const std::string&) override {}

  // One entry for each recorded call, in the order of the calls.
  std::vector<std::string> heard;
};

using LoginTest = GameTest;

TEST_F(LoginTest, TheAnswerReachesEveryModuleThatKeepsOneOfItsValues) {
  const auto support = std::make_shared<SupportDesk>();
  // The desk must be in place before the game starts, because "ready" is expected as the very
  // first entry.
  CustomerSupportKit::Current() = support;
  // The amended values differ from one another, such as 21 and 22 for the two notify levels, so a
  // value that ends up in the wrong module shows.
  Amend("Call:Init", R"({"consecutive_login_days": 12, "kingdom_war_flag_group": 3,
      "alliance_donation": {"cd": 77, "can_donation": 0}, "feature": {"profanity_filter": true},
      "user_status": {"last_notify_level": 21, "beast_last_notify_level": 22, "social_like_reward": 1,
                      "alliance_join": 1, "early_free_build_queue": 0}})");
  ASSERT_TRUE(StartAndArrive());
  const PlayerModule& player = ModuleRefer::PlayerModule();
  EXPECT_EQ(player.LastNotifyLevel, 21);
  EXPECT_TRUE(player.AllianceJoined && player.ProfanityFilter);
  EXPECT_EQ(ModuleRefer::BeastModule().LastNotifyLevel, 22);
  EXPECT_TRUE(ModuleRefer::CommunityModule().IsGotReward);
  // This flag is the reverse of its source: early_free_build_queue is 0 in the answer.
  EXPECT_TRUE(ModuleRefer::CityModule().FirstUsingExtraBuildingQueue);
  EXPECT_TRUE(ModuleRefer::FeatureOpenModule().IsFeatureOpen("profanity_filter"));
  EXPECT_FALSE(ModuleRefer::FeatureOpenModule().IsFeatureOpen("alliance_ceremony"));
  EXPECT_EQ(ModuleRefer::VipModule().ConsecutiveLoginDays, 12);
  // Follows from can_donation being 0 while a cooldown is given.
  EXPECT_TRUE(ModuleRefer::AllianceTechModule().NeedClearCD());
  EXPECT_EQ(ModuleRefer::HeadquaterModule().kingdomWarFlagGroup, 3);
  // The inbox goes by the account number 1001, not by the player's 5001.
  EXPECT_THAT(support->heard,
              ElementsAre("ready", "account 1001", "server 1", "en", "user 5001", "inbox 1001"));
}

TEST_F(LoginTest, ASynchronisationCallsBackFirstAndAsksForNoAgreement) {
  ASSERT_TRUE(StartAndArrive());
  // Read before the call, since the callback is expected to see this older value still.
  const std::string newestBefore = std::to_string(ModuleRefer::WorldModule().MaxKid);
  Amend("Call:Init", R"({"max_kid": 40, "show_user_agreement": true})");
  std::vector<std::string> heard;
  // By the time of this event the modules have taken over the answer, so a listener may read
  // either the payload or the module. The callback runs earlier and cannot rely on the modules.
  EventManager::Instance().AddListener(CallInitEvent::NAME, [&heard](const IEvent& event) {
    heard.push_back("event " + std::to_string(dynamic_cast<const CallInitEvent&>(event).payload->max_kid));
    EXPECT_EQ(ModuleRefer::WorldModule().MaxKid, 40);
  });
  EventManager::Instance().AddListener("dataInit", [&heard](const IEvent&) { heard.push_back("scripts"); });
  ModuleRefer::CallInitModule().CallInit(false, true, [&heard](bool, const auto&) {
    heard.push_back("callback " + std::to_string(ModuleRefer::WorldModule().MaxKid));
  });
  // Waiting ends with the first entry, yet all three are expected right after it: event and
  // scripts have to follow the callback without a pause.
  ASSERT_TRUE(RunUntil([&heard] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre("callback " + newestBefore, "event 40", "scripts"));
  // The answer did ask for the agreement, but this kind of call leaves the flag alone.
  EXPECT_FALSE(ModuleRefer::EuropeModule().ShouldShowUserAgreement);
}

TEST_F(LoginTest, TheStartWaitsForAllThreeSetsOfData) {
  // The loader's own call gets a bare answer, so the three sets of data come from the deliveries
  // below and the test controls when each one arrives.
  server.Faults(R"([{"kind":"answer","match":"Loader:Main","ok":1}])");
  StartGame();
  ASSERT_TRUE(RunUntil(&IsConnected));
  // A failed activity list and an empty package answer both count as arrived, since neither is
  // sent again before the city opens. The failed sign-in answer does not count, and that is what
  // holds the start back.
  Deliver("Activity:GetList", "null", false);
  Deliver("Player:GetIapPackages", "{}");
  Deliver("Player:GetSignIn", "{}", false);
  Pass(3);
  EXPECT_FALSE(IsIn<CityState>());
  // Six of the seven days are missing, so no sign-in data result and one error is logged. The
  // start goes on regardless, for it waits for the answer and not for its content.
  Deliver("Player:GetSignIn", R"({"day_1": 1, "sign_in_day_num": 1, "status": 1})");
  ASSERT_TRUE(RunUntil(&HasArrived)) << "also data that can't be read have arrived";
  EXPECT_FALSE(ModuleRefer::DailySigninModule().DailySigninData());
  EXPECT_EQ(log.Count("[DailySignIn] Data error!"), 1);
}

TEST_F(LoginTest, PrivateChatsAreFetchedOnceTheGateIsThere) {
  ASSERT_TRUE(StartAndArrive());
  // The new contact gives the player a private chat whose history has to be fetched after the
  // restart.
  ServiceManager::Instance().Send(std::make_shared<ContactAddParameter>(101));
  ASSERT_TRUE(RunUntil([this] { return Carried("Contact:Add") == 1; }));
  server.Control("clock", Json::Object({{"skip", 60}}));  // the neighbour accepts

  // The gate has to refuse before the restart, otherwise the history could be loaded by the time
  // of the check. Arriving in the city does not depend on the gate.
  server.Ask("/control/gate", R"({"action": "refuse"})");
  Deliver("restart", "null");
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_FALSE(ModuleRefer::ContactsChatModule().IsAllHistoryLoaded());
  server.Ask("/control/gate", R"({"action": "accept"})");
  EXPECT_TRUE(RunUntil([] { return ModuleRefer::ContactsChatModule().IsAllHistoryLoaded(); }));
}

TEST_F(LoginTest, AnnouncementsAreShownInThePlayersLanguageOnly) {
  ASSERT_TRUE(StartAndArrive());
  UseStandIn(UINameConstant::MarqueeHorizontalUIMediator);  // leaves them in the queue
  ASSERT_TRUE(RunUntil(&IsConnected));
  // The first announcement takes the whole way through the server and has to be waited for; the
  // later ones are delivered directly.
  server.Control("command", Json::Object({{"as", ModuleRefer::PlayerModule().Uid()},
                                          {"command", "announcement_gannet"},
                                          {"payload", Json::Parse(R"({"content": {"en": "Hello"}})")}}));
  // A reference, so that the last expectation sees what was added in the meantime.
  const auto& queue = ModuleRefer::MarqueeModule().HorizontalQueue;
  ASSERT_TRUE(RunUntil([&queue] { return !queue.empty(); }));
  // Of these five, two reach the queue: the one that has an English text beside the German, and
  // the key whose parameter 17 is put into its text. German alone, a failed answer and a plain
  // string in place of a record add nothing.
  Deliver("announcement_gannet", R"({"content": {"de": "Wartung"}})");
  Deliver("announcement_gannet", R"({"content": {"en": "Failed"}})", false);
  Deliver("announcement_gannet", R"({"content": {"de": "Wartung", "en": "Maintenance"}})");
  Deliver("announcement_gannet_with_key", R"("no record")");
  Deliver("announcement_gannet_with_key", R"({"key": "id_hq_unlock_num", "param": ["17"]})");
  EXPECT_THAT(queue, ElementsAre("Hello", "Maintenance", testing::HasSubstr("17")));
}

}  // namespace
