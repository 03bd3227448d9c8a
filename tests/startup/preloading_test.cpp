// The order of load states, and what the loading screen is told.
#include "game/startup/preloading_module.h"

#include <gmock/gmock.h>

#include "game/startup/performance_module.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> journal;

class Step : public BaseLoadState {
 public:
  Step(std::string name, bool endsInTick = false) : _name(std::move(name)), _endsInTick(endsInTick) {}
  void Enter() override { journal.push_back("enter " + _name); }
  void Tick(float) override {
    if (_endsInTick) {
      Finish();
    }
  }
  void Exit() override { journal.push_back("exit " + _name); }
  float Progress() const override { return 0.5f; }
  std::string Description() const override { return _name; }
  int StateNumber() const override { return 0; }

 private:
  std::string _name;
  bool _endsInTick;
};

class PreloadingTest : public testing::Test {
 protected:
  PreloadingTest() { journal.clear(); }
  std::shared_ptr<PreloadingModule> module = std::make_shared<PreloadingModule>();
};

TEST_F(PreloadingTest, EachStateWaitsForTheOneBefore) {
  const auto first = std::make_shared<Step>("first");
  const auto second = std::make_shared<Step>("second", true);
  const auto third = std::make_shared<Step>("third");
  module->SetupSubStates({first, second, third});
  EXPECT_FALSE(module->Finished());
  module->Tick(0);
  module->Tick(0);
  EXPECT_THAT(journal, ElementsAre("enter first"));
  EXPECT_EQ(module->Description(), "first");
  EXPECT_FLOAT_EQ(module->GetCurrentProgress(), 0.5f / 3);

  first->Finish();  // by an answer, between two frames
  module->Tick(0);
  EXPECT_THAT(journal, ElementsAre("enter first", "exit first", "enter second"));
  module->Tick(0);  // ends in its own tick: its successor enters before it has left
  EXPECT_THAT(journal, ElementsAre("enter first", "exit first", "enter second", "enter third"));
  EXPECT_EQ(module->Description(), "second");
  third->Finish();
  module->Tick(0);
  EXPECT_TRUE(module->Finished());
  EXPECT_EQ(module->GetCurrentProgress(), 1);
  EXPECT_THAT(std::vector(journal.end() - 2, journal.end()), ElementsAre("exit third", "exit second"));
}

TEST_F(PreloadingTest, RemovalEndsTheRunningState) {
  module->SetupSubStates({std::make_shared<Step>("only")});
  module->Tick(0);
  module->OnRemove();
  EXPECT_THAT(journal, ElementsAre("enter only", "exit only"));
}

TEST(PerformanceSettingsTest, BestClassThatAdmitsTheDevice) {
  PerformanceSettings settings;
  settings.ReadJson(Json::Parse(R"({"platforms": {"android": [
      {"rating": 1000, "systemMemorySize": 8192}, {"rating": 3000, "systemMemorySize": 4096},
      {"rating": 2000, "systemMemorySize": 2048}]}})"));
  settings.Sort();
  const auto rating = [&settings](const std::string& platform, int memory) {
    PerformanceConfiguration device;
    device.systemMemorySize = memory;
    const auto* found = settings.GetConfiguration(platform, device);
    return found ? found->rating : 0;
  };
  EXPECT_EQ(rating("android", 3000), 2000);
  EXPECT_EQ(rating("android", 5000), 3000);
  EXPECT_EQ(rating("android", 1024), 1000);  // the last class takes whatever is left
  EXPECT_EQ(rating("ios", 5000), 0);
}

}  // namespace
