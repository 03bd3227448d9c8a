// What the nodes of the red-point tree count, remember and announce.
#include "framework/core/event_manager.h"
#include "framework/core/server_time.h"
#include "game/base/red_point_events.h"
#include "game/features/activity/gold_event/gold_event_module.h"
#include "game/ui/red_point_module.h"
#include "tests/gameui/game_ui_fixture.h"
#include "util/localization/day_marks.h"

namespace {

using testing::ElementsAre;

// Changes the data behind the red points and checks both the counts and the events they send. The
// fixture fixes the server time, listens to RedPointEvent and writes each event down as id and
// count; Heard returns what has come in and empties the list. A change at a leaf is announced for
// the leaf first and then for its parent, which is why the expected lists come in pairs.
class RedPointTreeTest : public GameUiTest {
 protected:
  // In seconds. It stays below the int32 limit of 2,147,483,647 even with the 200,000 that a test
  // adds.
  static constexpr int32_t Now = 2'000'000'000;

  RedPointTreeTest() {
    // The server time is in milliseconds. The LL makes the product 64 bits wide, as
    // 2,000,000,000,000 would overflow an int32.
    ServerTime::Instance().SetServerTime(Now * 1000LL);
    EventManager::Instance().AddListener(RedPointEvent::NAME, _listener);
  }
  // The listener captures this fixture, so it must go before the fixture does. Removing it takes
  // the same delegate that was added.
  ~RedPointTreeTest() override { EventManager::Instance().RemoveListener(RedPointEvent::NAME, _listener); }

  static void SetStage(int32_t start, int32_t end) {
    const auto event = std::make_shared<GoldEventData>();
    event->stages = {{.start_time = start, .end_time = end}};
    ModuleRefer::GoldEventModule().SetGoldEventData(event);
  }
  std::vector<std::string> Heard() { return std::exchange(_heard, {}); }

  RedPointModule& points = ModuleRefer::RedPointModule();

 private:
  std::vector<std::string> _heard;
  const Delegate<void(const IEvent&)> _listener = [this](const IEvent& event) {
    const auto& change = dynamic_cast<const RedPointEvent&>(event);
    _heard.push_back(change.Id + " " + std::to_string(change.Point));
  };
};

TEST_F(RedPointTreeTest, OnlyANewerChangeBringsBackWhatWasCleared) {
  SetStage(Now - 1000, Now + 100'000);
  points.UpdateRedPoint("gold_event_stage", 500);
  EXPECT_THAT(Heard(), ElementsAre("gold_event_stage 1", "activity 1"));
  // Marks the parent as seen today. From here on it stays at 0, even in the last step, where the
  // stage counts 1 again.
  Utils::SetCacheSameDay("activity");
  points.ClearRedPoint("gold_event_stage");
  EXPECT_THAT(Heard(), ElementsAre("gold_event_stage 0", "activity 0"));
  // 500 was already there when the point was cleared, so it stays off, though the event is still
  // sent. 501 is newer and brings it back.
  points.UpdateRedPoint("gold_event_stage", 500);
  EXPECT_THAT(Heard(), ElementsAre("gold_event_stage 0", "activity 0"));
  points.UpdateRedPoint("gold_event_stage", 501);
  EXPECT_THAT(Heard(), ElementsAre("gold_event_stage 1", "activity 0"));
}

TEST_F(RedPointTreeTest, AStageCountsOnlyWhileItRuns) {
  // One stage has yet to begin, the other ends exactly now: the end no longer belongs to it.
  for (const auto& [start, end] : {std::pair(Now + 100'000, Now + 200'000), {Now - 1000, Now}}) {
    SetStage(start, end);
    EXPECT_EQ(points.GetRedPointCount("gold_event_stage"), 0);
  }
}

TEST_F(RedPointTreeTest, ThePlayersFinishedSalesCountEvenAfterALook) {
  // The player is uid 7. Two of the four own slots count as finished; the fifth row belongs to uid
  // 8 and is left out.
  Receive(R"("trade_sell_slot": [{"kid": 1, "uid": 7, "slot_id": 1, "status": 1},
    {"kid": 1, "uid": 7, "slot_id": 2, "status": 2}, {"kid": 1, "uid": 7, "slot_id": 3, "status": 4},
    {"kid": 1, "uid": 7, "slot_id": 4, "status": 5}, {"kid": 1, "uid": 8, "slot_id": 1, "status": 3}])");
  points.ClearRedPoint("tradepost_sell");
  // An unknown id is neither an error nor announced.
  points.ClearRedPoint("nothing");
  EXPECT_THAT(Heard(), ElementsAre("tradepost_sell 2"));
  EXPECT_EQ(points.GetRedPointCount("nothing"), 0);
}

}  // namespace
