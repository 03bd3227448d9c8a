// Alarms by the server's clock.
#include <gmock/gmock.h>

#include "engine/frame.h"
#include "framework/core/game_facade.h"
#include "util/format/second_timer.h"
#include "util/format/simple_dict_cache.h"

namespace {

// Counts how often an alarm goes off while the test sets the server's clock by hand, and checks
// which text a small cache keeps.
class Alarm : public SecondTimer {
 public:
  int count = 0;

 protected:
  void OnTrigger() override { ++count; }
};

TEST(SecondTimer, TriggersOnceWhenTheServersClockGetsThere) {
  const auto alarm = std::make_shared<Alarm>();
  const int64_t now = ServerTime::Now();
  const auto pass = [](float seconds) {
    engine::Step(seconds);
    GameFacade::Instance().Tick(seconds);
  };
  alarm->SetTriggerTime(0);
  EXPECT_EQ(alarm->count, 1) << "past times trigger at once";
  alarm->SetTriggerTime(now + 1000);
  alarm->SetTriggerTime(now + 3000);  // the later call counts
  pass(1.1f);
  // Seconds turned into milliseconds. The replaced alarm at 1000 is past by now and must stay
  // silent.
  ServerTime::Instance().SetServerTime((now + 2000) * 1000);
  pass(1.1f);
  EXPECT_EQ(alarm->count, 1);
  ServerTime::Instance().SetServerTime((now + 3001) * 1000);
  pass(1.1f);
  // A further tick must not trigger the alarm again.
  pass(1.1f);
  EXPECT_EQ(alarm->count, 2);
  GameFacade::Instance().Release();
}

TEST(SimpleDictCache, KeepsTheFirstText) {
  SimpleDictCache<int> cache;
  // Without a function the empty text is stored, and a later function doesn't replace it.
  EXPECT_EQ(cache.Get(5, 7, nullptr), "");
  EXPECT_EQ(cache.Get(5, 7, [](int id) { return std::to_string(id); }), "");
  EXPECT_EQ(cache.Get(6, 7, [](int id) { return std::to_string(id); }), "7");
}

}  // namespace
