// Lines of analytics: launches, sessions, counters and who takes part in monitoring.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_utils.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace {

using testing::ElementsAre;

// Takes the place of an agent that sends: each line is parsed and kept in memory, where the tests
// look at it. A line that went out stays until Events() or a test clears it.
class CollectingAgent : public PLBaseLogAgent {
 public:
  void logTrace(const std::string& tag, int32_t, const std::string& line) override {
    tags.push_back(tag);
    lines.push_back(Json::Parse(line));
  }
  std::vector<std::string> Events() {
    std::vector<std::string> events;
    // The exchange empties the list, so each call gives only the events since the last one. The
    // tags are left as they are.
    for (const Json& line : std::exchange(lines, {})) {
      events.push_back(line["event"].AsText());
    }
    return events;
  }
  std::vector<std::string> tags;
  std::vector<Json> lines;
};

class AnalyticsTest : public testing::Test {
 protected:
  // PLBI is a single instance shared by all tests, so it is reset before it gets this test's
  // agent. The tag must be set before initBIModule, which opens a launch and traces launch_start
  // at once. Preferences are read again after the path has changed, so nothing comes from an
  // earlier folder.
  AnalyticsTest() {
    engine::Application::SetPersistentDataPath(folder.path);
    engine::Preferences::Reload();
    agent->LogAppId = "app";
    analytics.Reset();
    analytics.initBIModule(agent, 1);
  }
  // Passport first, then game server. Together they open a session and end the launch, which
  // leaves session_start and launch_end among the collected lines.
  void LogIn() {
    analytics.passportUserLoggedIn("1001", 5);
    analytics.gameServerUserLoggedIn("77", std::nullopt, "1", "9", "0", "en");
  }

  TemporaryFolder folder;
  std::shared_ptr<CollectingAgent> agent = std::make_shared<CollectingAgent>();
  PLBI& analytics = PLBI::GetInstance();
};

TEST_F(AnalyticsTest, ALaunchEndsWithTheLoginAndFocusOpensAndClosesSessions) {
  // Both calls are dropped: the one launch_start that is collected comes from the constructor.
  analytics.traceEvent("launch_start");   // one is open
  analytics.traceEvent("session_start");  // nobody is logged in
  EXPECT_THAT(agent->Events(), ElementsAre("launch_start"));
  LogIn();
  EXPECT_TRUE(analytics.getBILaunchId().empty());
  const std::string session = analytics.getBISessionId();
  analytics.applicationFocus(false);
  analytics.applicationFocus(true);
  // The session closes after focus_out and opens before focus_in, so both focus events fall inside
  // a session.
  EXPECT_THAT(agent->Events(), ElementsAre("session_start", "launch_end", "focus_out", "session_end",
                                           "session_start", "focus_in"));
  EXPECT_NE(analytics.getBISessionId(), session);
  analytics.userLoggedOut();
  // After the logout the focus is still traced, but it opens no session.
  analytics.applicationFocus(true);
  EXPECT_THAT(agent->Events(), ElementsAre("session_end", "focus_in"));
}

TEST_F(AnalyticsTest, TheCallersPropertiesWinAndUnknownOnesStayAway) {
  LogIn();
  analytics.setBIExtendJobj("pl_tag", "5");
  // LogIn has given the level 9, and that wins over an extension of the same name. The caller's
  // own value wins over both, as "lang" shows, while an extension without a rival, such as
  // "pl_tag", goes through.
  analytics.setBIExtendJobj("level", "extension");
  // Drops the lines of the launch and the login, so that the first one is the shop event.
  agent->lines.clear();
  analytics.traceEvent("shop", Json::Object({{"lang", "mine"}, {"user_id", "forged"}}));
  const Json& properties = agent->lines.at(0)["properties"];
  EXPECT_EQ(properties["lang"].AsText(), "mine");
  EXPECT_EQ(properties["level"].AsText(), "9");
  EXPECT_EQ(properties["pl_tag"].AsText(), "5");
  // The caller cannot put a user_id among the properties, although he may replace others.
  EXPECT_FALSE(properties.Has("user_id"));
  EXPECT_FALSE(properties.Has("game_uid_create_ts"));
}

TEST_F(AnalyticsTest, AnEventThatCannotBeSentIsLoggedAndLost) {
  struct FullAgent : PLBaseLogAgent {
    void logTrace(const std::string&, int32_t, const std::string&) override {
      throw std::runtime_error("no room");
    }
  };
  const auto full = std::make_shared<FullAgent>();
  full->LogAppId = "app";
  LogCapture log;
  // There is no Reset here, so the launch of the constructor is still open and the only line that
  // fails is the one for "shop". The exception must end inside traceEvent, or the test would fail
  // with it.
  analytics.initBIModule(full, 1);
  analytics.traceEvent("shop");
  EXPECT_EQ(log.Count("[PLBI] traceEvent exception = no room"), 1);
}

TEST_F(AnalyticsTest, WithoutATagNothingIsTraced) {
  analytics.Reset();
  agent->LogAppId.clear();
  // The constructor has already traced a launch with a valid tag, and that must not be mistaken
  // for a line sent now.
  agent->tags.clear();
  analytics.initBIModule(agent, 1);
  analytics.traceEvent("loading");
  EXPECT_TRUE(agent->tags.empty());
  EXPECT_EQ(analytics.getBILaunchId(), "");
}

TEST_F(AnalyticsTest, CountersRunToThirtyOneAndStartAgainAtZero) {
  LogIn();
  agent->lines.clear();
  for (int i = 0; i < 33; ++i) {
    analytics.traceEvent("custom");
  }
  // The number is (i + 1) % 32: the first line has 1, the 31st has 31, the 32nd has 0. Lines of
  // the launch and the login went out before, yet they do not count towards this event.
  EXPECT_EQ(agent->lines[0]["loop_id"].AsText(), "1");
  EXPECT_EQ(agent->lines[30]["loop_id"].AsText(), "31");
  EXPECT_EQ(agent->lines[31]["loop_id"].AsText(), "0");
  EXPECT_EQ(agent->lines[32]["loop_id"].AsText(), "1");
}

TEST_F(AnalyticsTest, TheRateDecidesOnceForEachDevice) {
  // Reset and initBIModule stand for a new launch on the same device. The tags are cleared after
  // them, so that only the monitoring event decides the answer.
  const auto takesPart = [this](float rate) {
    analytics.Reset();
    analytics.initBIModule(agent, rate);
    agent->tags.clear();
    analytics.traceEvent("service_monitoring");
    return !agent->tags.empty();
  };
  engine::Preferences::DeleteAll();
  EXPECT_FALSE(takesPart(0)) << "a new device at rate 0";
  int count = 0;
  for (int device = 0; device < 3000; ++device) {
    // Empty preferences make a new device. The second call below leaves them alone and must
    // therefore find the first decision again.
    engine::Preferences::DeleteAll();
    const bool isIn = takesPart(0.01f);
    EXPECT_EQ(takesPart(0.01f), isIn) << "decided once";
    count += isIn;
  }
  // The bounds are wide because the draw is random: 3000 x 0.01 = 30 with a deviation of about
  // 5.4, so a correct rate practically never leaves them.
  EXPECT_GT(count, 0);  // 30 are expected
  EXPECT_LT(count, 120);
}

TEST(PublisherUtils, TimesFollowTheServerAndDigestsTheStandard) {
  PLUtils::plServerTs = PLUtils::plServerResponseTs = 0;
  EXPECT_NEAR(PLUtils::getServerTimeStampNow(), PLUtils::getTimeStampNow(), 100);
  // The server's clock is the local one plus the difference of these two: 1000000 - 400000 =
  // 600000. While both are 0, local time is used.
  PLUtils::plServerTs = 1000000;
  PLUtils::plServerResponseTs = 400000;
  EXPECT_NEAR(PLUtils::getServerTimeStampNow(), PLUtils::getTimeStampNow() + 600000, 100);
  // The two values are static and would shift the times of later tests.
  PLUtils::plServerTs = PLUtils::plServerResponseTs = 0;

  EXPECT_EQ(PLUtils::Md5Sum("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(PLUtils::HmacSum("key", "The quick brown fox jumps over the lazy dog"),
            "97yD9DBThCSxMpjmqm+xQ+9NWaFJRhdZl0edvC0aPNg=");
  EXPECT_EQ(PLUtils::getGuid().size(), 36u);
  EXPECT_NE(PLUtils::getGuid(), PLUtils::getGuid());
}

}  // namespace
