// What a player is told while he looks for monsters.
#include "features/kingdom/map_story.h"

namespace {

using namespace std::chrono_literals;

class SearchStory : public MapStory {
 protected:
  void AnswerSearches(bool isAgreed) {
    server.Faults(R"([{"kind": "answer", "match": "Map:FindNearby", "code": 0, "msg": "Not now.", "ok": )" +
                  std::to_string(isAgreed ? 1 : 0) + "}]");
  }
};

TEST_F(SearchStory, OnlyAnAnswerTellsThatNothingIsNear) {
  constexpr const char* Nothing = "[kingdom_quick_search_pve_none_description]";
  player.Hurry("Map:FindNearby").Tap("p_btn_quick_search").Sees("QuickSearchUIMediator").Wait(1s);
  player.SeesNo(Nothing).Calm();
  AnswerSearches(false);
  player.Tap("p_btn_nearby").Sees("MessageBoxOneMediator").Close("MessageBoxOneMediator");
  player.Sees("SearchPVPUIMediator").SeesNo(Nothing).CloseWindows();
  AnswerSearches(true);
  player.Tap("p_btn_quick_search").Sees(Nothing);
}

}  // namespace
