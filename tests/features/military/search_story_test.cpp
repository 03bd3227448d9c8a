// What a player is told while he looks for monsters.
#include "data/config/troops.h"
#include "data/db/city.h"
#include "data/tile_type.h"
#include "features/kingdom/map_story.h"
#include "game/features/military/search/found_tile.h"

namespace {

using namespace std::chrono_literals;

// Lets a test decide how the server answers a search, on top of what the map stories offer.
class SearchStory : public MapStory {
 protected:
  // Both answers carry code 0, the same message and no tiles. Only "ok" differs: 0 is a refusal,
  // which says nothing about monsters, and 1 is a true answer that found none.
  void AnswerSearches(bool isAgreed) {
    server.Faults(R"([{"kind": "answer", "match": "Map:FindNearby", "code": 0, "msg": "Not now.", "ok": )" +
                  std::to_string(isAgreed ? 1 : 0) + "}]");
  }
};

TEST_F(SearchStory, OnlyAnAnswerTellsThatNothingIsNear) {
  constexpr const char* Nothing = "[kingdom_quick_search_pve_none_description]";
  // The search is not waited for here, so the window stands open before its result is known and
  // must not yet claim that nothing is near.
  player.Hurry("Map:FindNearby").Tap("p_btn_quick_search").Sees("QuickSearchUIMediator").Wait(1s);
  player.SeesNo(Nothing).Calm();
  AnswerSearches(false);
  player.Tap("p_btn_nearby").Sees("MessageBoxOneMediator").Close("MessageBoxOneMediator");
  player.Sees("SearchPVPUIMediator").SeesNo(Nothing).CloseWindows();
  AnswerSearches(true);
  player.Tap("p_btn_quick_search").Sees(Nothing);
}

TEST_F(SearchStory, BeginsWithMonstersThatTheArmyCanSlay) {
  const std::string recruit = std::to_string(ConfigRefer::UnitStatsConfig().s2i("infantry_t1"));
  player.Put("user_info", Json::Object({{"uid", Uid()}, {"monster_level", 5}}));
  // The level of 5 allows more, but 180 recruits are enough only for level 2. With 100 of them
  // wounded below, 80 are left and the search begins at 1.
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"total_troop", Json::Object({{recruit, 180}})}}));
  player.Tap("p_btn_quick_search").Sees("p_input_count", "2").CloseWindows();
  const Json wounded = Json::Object({{recruit, Json::Object({{"total", 100}})}});
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"hospital_troop", wounded}}));
  player.Tap("p_btn_quick_search").Sees("p_input_count", "1");
}

/// The server may measure another way than the list, from corner to corner.
TEST_F(SearchStory, ListsTheNearestFirst) {
  const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
  Json answer = Json::Array();
  // Each tile lies in the row of the city, so its distance is the plain offset: 20, 30 and 10 must
  // come out as 10, -20, 30.
  for (const int32_t toTheRight : {-20, 30, 10}) {
    answer.Add(Json::Object({{"kid", 1},
                             {"map_x", home.X + toTheRight},
                             {"map_y", home.Y},
                             {"resource_type", static_cast<int>(TileType::Monster)}}));
  }
  std::vector<int32_t> shown;
  for (const auto& tile : FoundTile::Read(answer)) {
    shown.push_back(tile->map_x - home.X);
  }
  EXPECT_EQ(shown, (std::vector<int32_t>{10, -20, 30}));
}

TEST_F(SearchStory, EachSearchBeginsWithTheNearestAgain) {
  const std::string nearest = player.Tap("p_btn_quick_search").Read("p_value_distance");
  player.DragAt({500, 500}, {500, 200}).Wait(1s);
  // Proves that the list has really scrolled. Otherwise the check after the second search would
  // pass without any return to the top.
  EXPECT_NE(player.Read("p_value_distance"), nearest);
  player.Tap("p_btn_search").Wait(1s);
  EXPECT_EQ(player.Read("p_value_distance"), nearest);

  player.Tap("p_btn_nearby").Tap("p_tab_gve");
  const std::string camp = player.Read("SearchPVPItemRenderer");
  // The scrolling happens under the other tab, and the list of camps must still begin with the
  // same one.
  player.Tap("[id_uppercase_monsters]").DragAt({500, 500}, {500, 200}).Wait(1s).Tap("p_tab_gve");
  EXPECT_EQ(player.Read("SearchPVPItemRenderer"), camp);
}

}  // namespace
