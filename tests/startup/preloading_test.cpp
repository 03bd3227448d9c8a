// The order of load states, and what the loading screen is told.
#include "game/startup/preloading_module.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Shared by the steps of a test, so that the order between different states shows up in one list.
// It outlives a test, which is why the fixture empties it.
std::vector<std::string> journal;

// A state that writes down when it is entered and left. It ends either when the test calls Finish
// from outside or, with endsInTick, during its first Tick; the module has to cope with both. Its
// progress stays at one half, which keeps the expected totals easy to work out.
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
  // The second tick shows that a running state isn't entered again and that its successor doesn't
  // start early.
  module->Tick(0);
  module->Tick(0);
  EXPECT_THAT(journal, ElementsAre("enter first"));
  EXPECT_EQ(module->Description(), "first");
  // No state is done and the first is half way, so the total is (0 + 0.5) / 3, about 0.17.
  EXPECT_FLOAT_EQ(module->GetCurrentProgress(), 0.5f / 3);

  first->Finish();  // by an answer, between two frames
  module->Tick(0);
  EXPECT_THAT(journal, ElementsAre("enter first", "exit first", "enter second"));
  // The second state calls Finish inside Tick, and the module enters the third before that call
  // returns to it. So "exit second" is missing from the journal here, and the description still
  // names the second.
  module->Tick(0);  // ends in its own tick: its successor enters before it has left
  EXPECT_THAT(journal, ElementsAre("enter first", "exit first", "enter second", "enter third"));
  EXPECT_EQ(module->Description(), "second");
  third->Finish();
  module->Tick(0);
  EXPECT_TRUE(module->Finished());
  EXPECT_EQ(module->GetCurrentProgress(), 1);
  // The states were entered one inside the other, so they are left in reverse: the third first,
  // then the second that was still waiting.
  EXPECT_THAT(std::vector(journal.end() - 2, journal.end()), ElementsAre("exit third", "exit second"));
}

TEST_F(PreloadingTest, RemovalEndsTheRunningState) {
  // This step never finishes by itself, so its exit can come from nothing but OnRemove.
  module->SetupSubStates({std::make_shared<Step>("only")});
  module->Tick(0);
  module->OnRemove();
  EXPECT_THAT(journal, ElementsAre("enter only", "exit only"));
}

}  // namespace
