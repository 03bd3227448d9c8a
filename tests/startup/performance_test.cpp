// The device's class in a profile, and the monitor of the frame rate.
#include <gtest/gtest.h>

#include "game/startup/performance_module.h"
#include "support/asset_world.h"

namespace {

// The classes stand out of order on purpose: the lowest rating comes first and asks for the most
// memory. The empty ios list is there too, since a platform without classes is a case of its own.
constexpr const char* Profile = R"({"platforms": {"android": [
    {"rating": 1000, "systemMemorySize": 8192}, {"rating": 3000, "systemMemorySize": 4096, "processorCount": 4},
    {"rating": 2500, "systemMemorySize": 2048}], "ios": []}})";

// A device gets the highest rating whose demands it meets, and a demand that a class doesn't name
// doesn't count. With 5000 MB and 4 processors it reaches 3000; with 3 processors that class is
// out, and 2500 asks just for 2048 MB. Exactly 2048 MB is still enough for 2500. An empty list
// (IPhone) and a platform that the profile doesn't mention (Linux) both give 2000.
TEST(PerformanceSettings, TheBestClassThatTheDeviceReaches) {
  using engine::Platform;
  auto settings = DataUtils::FromJson<PerformanceSettings>(Profile);
  // Without this the class of 1000 would stay first, although it has to come last to serve as the
  // one for the leftovers.
  settings.Sort();
  const std::tuple<Platform, int, int, int> cases[] = {
      {Platform::Android, 5000, 4, 3000},
      {Platform::Android, 5000, 3, 2500},
      {Platform::Android, 2048, 4, 2500},
      {Platform::Android, 1024, 4, 1000},  // the last class takes whatever is left
      {Platform::IPhone, 5000, 4, 2000},
      {Platform::Linux, 5000, 4, 2000}};
  for (const auto& [platform, memory, processors, rating] : cases) {
    DeviceFigures device;
    device.platform = platform;
    device.systemMemorySize = memory;
    device.processorCount = processors;
    EXPECT_EQ(settings.Rating(device), rating) << memory << " MB, " << processors << " processors";
  }
}

TEST(PerformanceModule, ABrokenProfileLeavesTheOneBeforeAndAMissingOneLeavesNone) {
  AssetWorld world;
  world.AddResource("ResourcesPath.json", R"({"good": "good", "broken": "broken"})");
  world.AddResource("good.json", Profile);
  // A number in place of the list of classes: the file is valid JSON, but it doesn't fit the type
  // that is read from it.
  world.AddResource("broken.json", R"({"platforms": {"android": 7}})");
  world.Start();
  PerformanceModule module;
  module.LoadDefault("good");
  module.LoadRemote("broken");
  // Counts the platforms android and ios of the good profile, not its three classes.
  EXPECT_EQ(module.Settings().platforms.size(), 2);
  EXPECT_EQ(world.log.Count("[PerformanceModule]Initialize: "), 1);
  module.LoadDefault("missing");
  EXPECT_TRUE(module.Settings().platforms.empty());
  EXPECT_EQ(world.log.Count("[PerformanceModule]InitializeDefault: "), 1);
}

class FrameRateTest : public testing::Test {
 protected:
  FrameRateTest() {
    module.OnLowFPS.Add([this] { ++warnings; });
  }

  // Advances the engine's clock by whole seconds in equal frames: Run(15, 30) takes 450 steps of
  // 1/30 s. Tick gets 0, so the module can't take the rate from its argument.
  void Run(int seconds, int rate) {
    for (int frame = 0; frame < seconds * rate; ++frame) {
      engine::Step(1.0f / static_cast<float>(rate));
      module.Tick(0);
    }
  }

  PerformanceModule module;
  int warnings = 0;
};

TEST_F(FrameRateTest, WarnsOnceForEachFall) {
  EXPECT_GT(module.FPS(), 1000) << "before the first second";
  Run(15, 30);
  EXPECT_NEAR(module.FPS(), 30, 0.1);
  warnings = 0;  // the first sample counts from the start of the program
  // The rate is an average over several seconds, so 6 seconds at 8 frames aren't yet a fall after
  // 15 seconds at 30, while 12 more are.
  Run(6, 8);
  EXPECT_EQ(warnings, 0) << "the average is still high";
  Run(12, 8);
  EXPECT_EQ(warnings, 1);
  // A spell at the normal rate arms the warning again. Without it the 14 slow seconds that follow
  // would belong to the same fall and add no second warning.
  Run(12, 30);
  Run(14, 8);
  EXPECT_EQ(warnings, 2);
}

TEST_F(FrameRateTest, AFakedLowRateWarnsEverySecond) {
  Run(15, 30);
  warnings = 0;
  module.FakeLowFPS = true;
  EXPECT_EQ(module.FPS(), 10);
  Run(4, 30);
  // Four seconds may hold just three full samples, because the sampling needn't start together
  // with this run.
  EXPECT_GE(warnings, 3);
}

}  // namespace
