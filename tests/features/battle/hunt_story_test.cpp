// From a monster on the map to the replay of the fight, and back.
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/db/city.h"
#include "features/kingdom/map_story.h"
#include "game/features/battle/actors/heroes.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/battle/scene/battle_scene.h"
#include "util/localization/time_texts.h"

namespace {

// Plays a hunt through the map's own windows and checks the replay against the server's tables.
// The helpers write the monster to the database and read the city's troops back from it, so the
// expected losses don't come from the client that is being tested.
class HuntStory : public MapStory {
 protected:
  Coordinate PutMonsterNearHome(const char* monster) {
    Coordinate lair = ModuleRefer::PlayerModule().City()->Location();
    // Starts 7 tiles from the city and goes on along X until a tile has no type of its own and no
    // reference either, so the monster doesn't land on something that is already there.
    for (lair.X += 7;
         TileAt(lair.X, lair.Y).Type() != TileType::None || TileAt(lair.X, lair.Y).UseReference();) {
      ++lair.X;
    }
    player.Put("kingdom_map", Json::Object({{"kid", 1},
                                            {"map_x", lair.X},
                                            {"map_y", lair.Y},
                                            {"resource_type", static_cast<int>(TileType::Monster)},
                                            {"resource_id", ConfigRefer::MonsterConfig().s2i(monster)},
                                            {"size_x", 1},
                                            {"size_y", 1}}));
    return lair;
  }

  // Counts what the server holds at home. Troops on the march are missing from the sum, so it is a
  // measure of losses only before they leave and after they are back.
  int64_t TroopsInCity() const {
    const Json city = server.Rows("city_ext", {ModuleRefer::PlayerModule().Uid()})[0];
    int64_t count = 0;
    for (const Json::Member& troop : city["city_troop"].Members()) {
      count += troop.value.AsLong();
    }
    return count;
  }
};

TEST_F(HuntStory, TheReplayShowsTheLossesThatTheServerHasTaken) {
  const int64_t before = TroopsInCity();
  const Coordinate lair = PutMonsterNearHome("monster_7");
  // The hour has to cover the way there, the fight and the way back, or the survivors would be
  // counted among the fallen.
  player.TapTile(lair.X, lair.Y).Tap("p_btn_attack").Tap("p_btn_equalize_1").Tap("p_btn_march_1").Skip(1h);
  const int64_t fallen = before - TroopsInCity();
  EXPECT_GT(fallen, 0);

  player.Open("MailMainUIMediator").Tap("[Reports]").Tap("p_btn_slot[Monster slain]").Tap("p_btn_replay");
  player.Sees("p_text_name_enemy", "Tiger").Arrive();
  EXPECT_TRUE(
      std::ranges::any_of(SceneRefer::BattleScene()->Field()->Object().GetAllInChildren<GroundHero>(),
                          [](const GroundHero* beast) { return beast->Data->dataId == "monster_tiger"; }))
      << "it leads its side itself";
  // Two taps bring the replay to its highest speed, which keeps the fight within the limit of 90
  // seconds.
  player.Tap("p_btn_speed").Tap("p_btn_speed");
  player.Until(
      "the battle ends", [&] { return player.Count("BattleEndMediator") > 0; }, 90s);
  player.Sees("p_result_victory").Sees("p_value_kills_player", "1,250");
  // The number worked out from the city's table must be the one in the window, so replay and
  // server agree on the player's losses.
  player.Sees("p_value_kills_enemy", Utils::BigNumberString(fallen));
  player.Tap("p_btn_leave").Sees("MailDetailUIMediator").Arrive();
  // Leaving leads back to the mail it was opened from, with the map still behind it.
  EXPECT_TRUE(Map().Visible());
}

}  // namespace
