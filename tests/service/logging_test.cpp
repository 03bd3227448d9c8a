// Records of errors: at once, or by way of files that are sent in batches until the server has them.
#include <filesystem>

#include "engine/system/application.h"
#include "framework/core/n_logger.h"
#include "framework/service/logging/log_agent.h"
#include "framework/service/logging/log_utils.h"
#include "framework/service/logging/logger_manager.h"
#include "service/service_fixture.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

class LoggingTest : public ServiceTest {
 protected:
  // The path is set before the managers start, so that LogCache lies in the temporary folder and
  // no test finds the records of another.
  void SetUp() override {
    ServiceTest::SetUp();
    engine::Application::SetPersistentDataPath(folder.path);
    IOManager::Instance().Initialize(nullptr);
    logger.Initialize(nullptr);
  }

  void TearDown() override {
    // The logger is a single instance that outlives the test. Tag and configuration are emptied so
    // that the next test does not inherit them.
    logger.BehaviorTag.clear();
    logger.LoadConfig({}, {}, {}, {});
    logger.Release();
    ServiceTest::TearDown();
  }

  size_t WaitingFiles(const std::string& channel) const {
    return LogUtils::DirectoryGetFiles(LogUtils::LogCacheRootPath() + "/" + channel).size();
  }

  /// Frames in real time: the uploader looks once a second.
  bool Wait(const std::function<bool()>& isDone, int milliseconds = 20'000) {
    // Each round moves the game's time and the real clock by 20 ms, at most 1000 rounds by
    // default. The real pause gives the server time to answer.
    for (int time = 0; time < milliseconds && !isDone(); time += 20) {
      Step(0.02f);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return isDone();
  }

  const TemporaryFolder folder;
  const LocalServer server;
  // Members are initialized in the order of their declaration, so the server has to stand above
  // this line.
  const std::string secret = server.Control("publisher")["sdk"]["biAppSecret"].AsText();
  LoggerManager& logger = LoggerManager::Instance();
};

TEST_F(LoggingTest, WaitingRecordsGoInBatchesOldestFirst) {
  logger.LoadConfig(server.Address() + "/log", "app", secret, {"core"});
  // Only record 0 is certain to be the oldest. The others may share a moment, which is why just
  // the start of the first batch is compared.
  LogAgent::Log("app.core", "record {0}", false, 0);
  std::this_thread::sleep_for(std::chrono::milliseconds(20));  // files of one moment have no order
  for (int i = 1; i < 25; ++i) {
    LogAgent::Log("app.core", "record {0}", false, i);
    // "unknown" is not among the configured channels, so these 24 calls leave the count of files
    // at 25.
    LogAgent::Log("app.unknown", "dropped", false);
  }
  EXPECT_EQ(WaitingFiles("app.core"), 25u);
  ASSERT_TRUE(Wait([this] { return WaitingFiles("app.core") == 0; }));
  const Json batches = server.Log();
  ASSERT_EQ(batches.Size(), 3u);
  // 25 files make batches of 10, 10 and 5.
  EXPECT_EQ(batches[0]["num"].Text(), "10");
  EXPECT_EQ(batches[2]["num"].Text(), "5");
  EXPECT_THAT(batches[0]["records"].AsText(), testing::StartsWith("record 0\n"));
  EXPECT_EQ(batches[0]["tag"].Text(), "app.core");
}

TEST_F(LoggingTest, RecordsStayUntilTheServerHasThem) {
  logger.LoadConfig(server.Address() + "/missing", "app", secret, {"core"});
  LogAgent::Log("app.core", "record", false);
  // The condition never holds, so this simply lets 1.5 s pass, enough for the uploader to look at
  // least once.
  Wait([] { return false; }, 1500);
  EXPECT_EQ(WaitingFiles("app.core"), 1u);
  // The new address must also pick up the file written under the old configuration.
  logger.LoadConfig(server.Address() + "/log", "app", secret, {"core"});
  EXPECT_TRUE(Wait([this] { return WaitingFiles("app.core") == 0; }));
}

TEST_F(LoggingTest, AnEmptyFileHoldsUpNobody) {
  logger.LoadConfig(server.Address() + "/log", "app", secret, {"core", "other"});
  // The empty file waits in one channel while the real record waits in another.
  folder.Write("LogCache/app.core/stopped-while-it-was-written.log", "");
  LogAgent::Log("app.other", "record", false);
  EXPECT_TRUE(Wait([this] { return server.Log().Size() == 1; }));
}

TEST_F(LoggingTest, ErrorLinesAreReportedAtOnce) {
  logger.BehaviorTag = "behavior";
  logger.BehaviorSecret = secret;
  logger.LoadConfig(server.Address() + "/log", "app", secret, {});
  NLogger::Warn("only a warning");
  NLogger::Error("something broke: {0}", 7);
  Run(0.1f);
  // 8 s of the game's time.
  ASSERT_TRUE(RunUntil([this] { return server.Log().Size() > 0; }, 20'000, Frame / 40));
  // The record is JSON kept as text inside the batch, hence the second parse. Being the first
  // entry, it also shows that the warning was not sent ahead of it.
  const Json record = Json::Parse(server.Log()[0]["records"].AsText());
  EXPECT_EQ(server.Log()[0]["tag"].Text(), "behavior");
  EXPECT_EQ(record["error"]["error_msg"].Text(), "something broke: 7");
  EXPECT_EQ(record["level"].Text(), "CLIENT_ERROR");
}

TEST_F(LoggingTest, ChannelsStayInTheirFolder) {
  // Lies beside LogCache. Files are removed once they are sent, so a channel name that led out of
  // its folder could cost this one.
  const std::string outside = folder.Write("precious", "content");
  logger.LoadConfig(server.Address() + "/log", "../..", secret, {"/../precious"});
  LogAgent::Log(".././/../precious", "x", false);
  Run(2.5f);
  EXPECT_TRUE(std::filesystem::exists(outside));
}

}  // namespace
