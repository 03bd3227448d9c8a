// Settings of each player on one device, and marks that last a day.
#include <gtest/gtest.h>

#include "data/db/db_refer.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "framework/core/server_time.h"
#include "framework/service/logging/log_utils.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "support/temporary_folder.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/day_marks.h"
#include "util/localization/time_texts.h"

namespace {

using namespace PlayerPrefsEx;
using namespace std::chrono_literals;

// Tests values kept for each player, the day marks built on them and the permissions of the data
// folders. Each test has a temporary folder as the device's storage and reloads the preferences
// from it, so nothing stored carries over. LogIn sets the uid that the ByUid functions work with;
// 0 means that nobody is logged in, and the destructor returns to it because the player module
// outlives the test.
class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() {
    engine::Application::SetPersistentDataPath(device.path);
    engine::Preferences::Reload();
    DatabaseRegister::RegisterAllDatabase();
  }
  ~PreferencesTest() override { LogIn(0); }

  static void LogIn(int64_t uid) { ModuleRefer::PlayerModule().SetUid(uid); }

  const TemporaryFolder device;
};

TEST_F(PreferencesTest, OnlyThePlayerLooksIntoWhatTheGameMakesAndOtherFoldersStayAsTheyWere) {
  using std::filesystem::perms;
  const auto open = [](const std::string& folder) {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, perms(0755));
  };
  const auto permissionsOf = [](const std::string& folder) {
    return std::filesystem::status(folder).permissions();
  };
  const std::string home = device.path + "/home";
  open(home);
  open(home + "/LogCache");
  // A data folder that was there before keeps its 0755, and one that the game makes is open to its
  // owner alone. The log folder ends up with the owner's rights only in both cases, even though
  // the one under home existed with 0755.
  for (const auto& [data, expected] : {std::pair(home, perms(0755)), {home + "/new", perms::owner_all}}) {
    engine::Application::SetPersistentDataPath(data);
    EXPECT_EQ(permissionsOf(data), expected);
    EXPECT_EQ(permissionsOf(Brimwork::LogUtils::LogCacheRootPath()), perms::owner_all);
  }
}

TEST_F(PreferencesTest, EachPlayerHasHisOwnValuesAndNobodyHasNone) {
  // Without a player nothing is stored, so the reads below give the caller's default or no value.
  SetIntByUid("guide", 3);
  EXPECT_FALSE(HasUidKey("guide"));
  EXPECT_EQ(GetIntByUid("guide", 7), 7);
  EXPECT_EQ(GetStringByUid("guide"), std::nullopt);
  LogIn(1234567);
  SetLongByUid("guide", INT64_MAX);
  // The stored key is the name followed directly by the uid.
  EXPECT_EQ(GetLong("guide1234567"), INT64_MAX);
  LogIn(2);
  EXPECT_EQ(GetLongByUid("guide", 7), 7);
  SetStringByUid("guide", "12 apples");
  // A text that merely begins with a number is not read as 12; the default is returned.
  EXPECT_EQ(GetLongByUid("guide", 7), 7);
}

TEST_F(PreferencesTest, TheDailyReminderReturnsWithTheServersNextDay) {
  // The start of the server's next day, so that 23 hours later is still the same day and 24 hours
  // later is the next, whatever the hour at which the test runs.
  const int64_t morning = (ServerTime::Instance().ServerTimestampInDays() + 1) * Utils::DAY;
  ServerTime::Instance().SetServerTime(morning);
  EXPECT_FALSE(ShouldDailyRemindByUid("offer")) << "before the login";
  LogIn(1);
  EXPECT_TRUE(ShouldDailyRemindByUid("offer"));
  SetUidDailyReminded("offer");
  ServerTime::Instance().SetServerTime(morning + 23 * Utils::HOUR);
  EXPECT_FALSE(ShouldDailyRemindByUid("offer"));
  ServerTime::Instance().SetServerTime(morning + Utils::DAY);
  EXPECT_TRUE(ShouldDailyRemindByUid("offer"));
}

TEST_F(PreferencesTest, DayMarksCountWholeDays) {
  LogIn(1);
  // Without a mark any number of days counts as passed, even 1000.
  EXPECT_TRUE(Utils::GetCacheToday("seen", 1000));
  EXPECT_FALSE(Utils::GetCacheSameDay("seen"));
  Utils::SetCacheToday("seen");
  // The number is the least count of whole days since the mark: right after setting it, 0 have
  // passed but not 1.
  EXPECT_TRUE(Utils::GetCacheToday("seen", 0));
  EXPECT_FALSE(Utils::GetCacheToday("seen", 1));

  // 36 hours are one whole day and a half, which counts as 1 and not 2, and they reach back to an
  // earlier date at any time of day.
  const auto earlier = Utils::UnixTimeStampToLocalDateTime(std::time(nullptr)) - 36h;
  SetStringByUid("seen", Utils::FormatDateTime(earlier, Utils::FORMAT_YYYYMMDD_HHMMSS));
  EXPECT_TRUE(Utils::GetCacheToday("seen", 1));
  EXPECT_FALSE(Utils::GetCacheToday("seen", 2));
  EXPECT_FALSE(Utils::GetCacheSameDay("seen"));

  // A mark that is no date differs from a missing one: the answer is false even for 0 days.
  SetStringByUid("seen", "yesterday");
  EXPECT_FALSE(Utils::GetCacheToday("seen", 0));
}

}  // namespace
