// The kingdom map and the marches on it. What stands where follows from the place alone, so nothing has to be stored
// but what the player has changed.
#include <algorithm>
#include <cmath>
#include <random>
#include <set>

#include "server/call.h"

namespace server {
namespace {

// As tools/content/kingdom.py lays the map out.
constexpr int kTilesPerBlock = 50;
// Blocks are numbered from 1 to 400, row by row, so the map has 1000 by 1000 tiles.
constexpr int kBlocksPerMap = 20;

// Kinds of tiles.
constexpr int City = 4, Camp = 5, Monster = 6, Mine = 7;

// The number of tries, not of things: ShowBlock drops a try that lands on a tile already taken.
constexpr int kThingsPerBlock = 90;
constexpr int kCitySize = 2;
// How long a gathering march stays on its tile before the next AdvanceMarches sends it home.
constexpr int64_t kGatherSeconds = 60;

using Place = std::pair<int, int>;
using Maps = std::map<int64_t, std::set<Place>>;

/// Monsters that each player has beaten; the kingdom's lock guards it.
std::set<Place>& BeatenBy(const Player& player) {
  // Kept in memory only and not in the records, so it lasts as long as the process. The first
  // question for a player creates an empty set.
  static Maps beaten;
  return beaten[player.uid];
}

// The keys of one tile's row. ShowBlock, Arrive and RecallMarch all build them here, so they meet
// at the same row of "kingdom_map".
Json Key(int x, int y) {
  return Json::Object({{"kid", 1}, {"map_x", x}, {"map_y", y}});
}

Json Owner(const Player& player) {
  return Json::Object({{"uid", player.uid}});
}

/// The far lands hold the strong monsters and the rich mines.
int LevelAt(int x, int y, int chance) {
  // The larger of the two offsets counts, so levels form square rings around tile 500, 500. On
  // that tile the sum is 5 plus chance % 4, which gives 5 to 8; at a distance of 450 it is 0 to 3,
  // and the clamp lifts the 0 to 1. ShowBlock uses level - 1 as an index, so a level below 1 must
  // not get out.
  const int fromMiddle = std::max(std::abs(x - 500), std::abs(y - 500));
  return std::clamp(1 + (500 - fromMiddle) / 100 + chance % 4 + (fromMiddle < 500 ? 0 : 1) - 1, 1, 10);
}

// Writes the block into the caller's records: first the cities, then monsters and mines drawn from
// a generator. The cities have to come first, because they reserve the tiles that the drawn things
// must keep off.
void ShowBlock(Call& call, int block) {
  Records& records = call.player->records;
  // Block 23, for example, is index 22: column 22 % 20 = 2 and row 22 / 20 = 1, so its first tile
  // is 100, 50.
  const int firstX = (block - 1) % kBlocksPerMap * kTilesPerBlock;
  const int firstY = (block - 1) / kBlocksPerMap * kTilesPerBlock;
  std::set<Place> taken;
  for (const Player* player : call.kingdom.Players()) {
    const Json& city = player->records.Find("city");
    const int x = city["map_x"].AsInt(), y = city["map_y"].AsInt();
    // Reserves the city's 2 by 2 tiles and a margin of one tile around them, 4 by 4 in all. This
    // happens before the test for the block, since a city just beyond the border can reach into
    // this one.
    for (int dx = -1; dx <= kCitySize; ++dx)
      for (int dy = -1; dy <= kCitySize; ++dy) taken.emplace(x + dx, y + dy);
    if (x < firstX || x >= firstX + kTilesPerBlock || y < firstY || y >= firstY + kTilesPerBlock) continue;
    records.Set("kingdom_map", Key(x, y),
                Json::Object({{"block_id", block},
                              {"resource_type", City},
                              {"owner_id", player->uid},
                              {"resource_id", 0},
                              {"resource_level", city["level"]},
                              {"size_x", kCitySize},
                              {"size_y", kCitySize},
                              {"mtime", Now()}}));
    // The client needs the owner's profile and city to show a foreign city; the caller's own rows
    // are in these records already.
    if (player != call.player) {
      records.Set("user_info", Owner(*player), player->records.Find("user_info"));
      records.Set("city", Owner(*player), city);
    }
  }
  // Seeded with the block's number alone, so each player finds the same things at the same places
  // on every visit. A change to the seed, or to the number or order of the draws, lays out the
  // whole map anew.
  std::mt19937 chance(static_cast<unsigned>(block));
  const auto& mines = call.kingdom.Table("block_resource_tile");
  for (int i = 0; i < kThingsPerBlock; ++i) {
    const int x = firstX + static_cast<int>(chance() % kTilesPerBlock),
              y = firstY + static_cast<int>(chance() % kTilesPerBlock);
    // All three draws are made before anything can be skipped; otherwise one beaten monster would
    // shift every later thing in the block.
    const int dice = static_cast<int>(chance() % 1000);
    // The tile is reserved even if its monster was beaten, so a later draw on the same tile can't
    // fill the gap.
    if (!taken.emplace(x, y).second || BeatenBy(*call.player).contains({x, y})) continue;
    const int level = LevelAt(x, y, dice);
    // 550 of the 1000 values give a monster, the others a mine. Without a table of mines
    // everything is a monster, which also keeps the division by its size below from being reached.
    const bool isMonster = dice < 550 || mines.empty();
    // The mines are read as groups of ten rows, one row for each level. With 40 rows, dice 701 and
    // level 3, the group is 701 % 4 = 1 and the index 10 + 2 = 12.
    const Json& thing =
        isMonster
            ? call.kingdom.Row("monster", "monster_" + std::to_string(level))
            : mines[static_cast<size_t>(dice) % (mines.size() / 10) * 10 + static_cast<size_t>(level - 1)];
    // A tile that a march has written to has a march_id, even if it is 0 again, and keeps its row
    // as the march left it.
    if (thing.IsNull() || !records.Find("kingdom_map", Key(x, y))["march_id"].IsNull()) continue;
    records.Set("kingdom_map", Key(x, y),
                Json::Object({{"block_id", block},
                              {"resource_type", isMonster ? Monster : Mine},
                              {"owner_id", 0},
                              {"resource_id", thing["InternalId"]},
                              {"resource_level", level},
                              {"resource_amt", thing["AmountStored"].AsLong()},
                              {"size_x", 1},
                              {"size_y", 1},
                              {"mtime", Now()}}));
  }
}

// Each entry is a pair of kingdom and block. Pairs outside kingdom 1 or blocks 1 to 400 are passed
// over without an error.
void EnterKingdomBlock(Call& call) {
  for (const Json& entry : call.arguments["enter"].Items()) {
    const int block = entry[1].AsInt();
    if (entry[0].AsInt() == 1 && block >= 1 && block <= kBlocksPerMap * kBlocksPerMap) ShowBlock(call, block);
  }
}

/// Adds troops to those in the city; below zero they leave it.
void MoveTroops(Player& player, const Json& troops, int sign) {
  const Json& city = player.records.Find("city_ext", Owner(player));
  // A copy, to which the changes are made before the whole column is written back. No kind falls
  // below zero: 100 at home less 30 sent leaves 70, and the way back with sign 1 makes it 100
  // again.
  Json home = city["city_troop"].IsObject() ? city["city_troop"] : Json::Object();
  for (const Json::Member& kind : troops.Members())
    home.Set(kind.Key(), std::max<int64_t>(0, home[kind.Key()].AsLong() + sign * kind.value.AsLong()));
  player.records.Set("city_ext", Owner(player), Json::Object({{"city_troop", std::move(home)}}));
}

// Writes the march as a row with a start and an end time. Nothing happens at the target yet; that
// is left to Arrive, once AdvanceMarches finds the end time passed.
void StartMarch(Call& call) {
  Player& player = *call.player;
  const Json& city = player.records.Find("city", Owner(player));
  const int x = static_cast<int>(call.Long("x")), y = static_cast<int>(call.Long("y"));
  const int fromX = city["map_x"].AsInt(), fromY = city["map_y"].AsInt();
  // One second for each tile of the straight line, but at least 5 and at most 60. From 100, 100 to
  // 130, 140 it is 50 seconds.
  const auto seconds = static_cast<int64_t>(std::clamp(std::hypot(x - fromX, y - fromY), 5.0, 60.0));
  // One counter for all players, so no two marches get the same id while the process runs.
  static int64_t lastMarch = 0;
  const int64_t now = Now() / 1000;
  const std::string type = call.Text("type");
  // Arrive goes by "type" and, like "sub_type" here, takes everything but "gather" and "encamp"
  // for an attack.
  player.records.Set("march", Json::Object({{"kid", 1}, {"uid", player.uid}, {"march_id", ++lastMarch}}),
                     Json::Object({{"type", type},
                                   {"sub_type", type == "gather"   ? "gather"
                                                : type == "encamp" ? "encamp"
                                                                   : "monster_attack"},
                                   {"state", "marching"},
                                   {"start_x", fromX},
                                   {"start_y", fromY},
                                   {"end_x", x},
                                   {"end_y", y},
                                   {"start_time", now},
                                   {"end_time", now + seconds},
                                   {"opp_id", call.Long("opp_id")},
                                   {"opp_resource_type", call.Long("tile_type")},
                                   {"troops", call.arguments["troops"]},
                                   {"start_troops", call.arguments["troops"]},
                                   {"rally_id", 0},
                                   {"speed", 1}}));
  // The troops leave the city at once. They are also kept in the march's row, from which Arrive
  // returns them at the end.
  MoveTroops(player, call.arguments["troops"], -1);
  call.payload = Json::Object({{"confirm", 0}});
}

// Turns the march around: it starts now from the tile where it was to end, and leads to where the
// city stands now. The troops aren't named in this change, but Arrive reads them from the row
// later, so they have to stay in it.
void GoHome(Player& player, const Json& keys, const Json& march, int64_t now) {
  const Json& city = player.records.Find("city", Owner(player));
  const int64_t seconds =
      std::clamp<int64_t>(static_cast<int64_t>(std::hypot(march["end_x"].AsInt() - city["map_x"].AsInt(),
                                                          march["end_y"].AsInt() - city["map_y"].AsInt())),
                          5, 60);
  player.records.Set("march", keys,
                     Json::Object({{"state", "goHome"},
                                   {"start_x", march["end_x"]},
                                   {"start_y", march["end_y"]},
                                   {"end_x", city["map_x"]},
                                   {"end_y", city["map_y"]},
                                   {"start_time", now},
                                   {"end_time", now + seconds}}));
}

/// What a march does when its time is over.
void Arrive(Player& player, const Json& keys, const Json& march, int64_t now) {
  Records& records = player.records;
  const std::string state = march["state"].AsText(), type = march["type"].AsText();
  const int x = march["end_x"].AsInt(), y = march["end_y"].AsInt();
  const Json holder =
      Json::Object({{"owner_id", player.uid}, {"march_id", march["march_id"]}, {"mtime", Now()}});
  const Json nobody = Json::Object({{"owner_id", 0}, {"march_id", 0}, {"mtime", Now()}});
  // The state is tested before the type, because the type stays the same for the whole journey: a
  // gatherer on its way home would otherwise begin to gather again.
  if (state == "goHome") {
    MoveTroops(player, march["troops"], 1);
    // With the row gone, the troops can't be returned a second time.
    records.Remove("march", keys);
  } else if (state == "gathering") {
    records.Set("kingdom_map", Key(x, y), nobody);
    GoHome(player, keys, march, now);
  } else if (type == "gather") {
    records.Set("kingdom_map", Key(x, y), holder);
    // The new end time makes AdvanceMarches pick the march up again after gathering; the state
    // then leads to the branch above, which frees the tile and sends it home.
    records.Set("march", keys,
                Json::Object({{"state", "gathering"},
                              {"start_time", now},
                              {"end_time", now + kGatherSeconds},
                              {"battle_log", Json::Object({{"gather_per_hour", 36000}})}}));
  } else if (type == "encamp") {
    records.Set("kingdom_map", Key(x, y), holder);
    // The tile has its holder already; this turns it into a camp of a single tile.
    records.Set("kingdom_map", Key(x, y),
                Json::Object({{"resource_type", Camp}, {"resource_id", 0}, {"size_x", 1}, {"size_y", 1}}));
    // When the day is over, Arrive comes to this branch again and adds another, so a camp stays
    // until RecallMarch ends it.
    records.Set("march", keys, Json::Object({{"state", "encamping"}, {"end_time", now + 86400}}));
  } else {
    // No strengths are compared: an attack on a monster always wins. Removing the row alone would
    // not do, as ShowBlock would draw the monster again; the entry in BeatenBy prevents that. On
    // any other tile the march just turns back.
    if (records.Find("kingdom_map", Key(x, y))["resource_type"].AsInt() == Monster) {
      BeatenBy(player).emplace(x, y);
      records.Remove("kingdom_map", Key(x, y));
    }
    GoHome(player, keys, march, now);
  }
}

// Takes each march whose time is over one step further. The next step counts from now and not from
// the old end: a gatherer due at second 100 but first asked about at 500 gathers from 500 to 560.
void AdvanceMarches(Call& call) {
  const int64_t now = Now() / 1000;
  // Copies, because Arrive changes and removes rows of the very table that the pointers from All
  // lead into.
  std::vector<Json> due;
  for (const Json* march : call.player->records.All("march"))
    if ((*march)["end_time"].AsLong() <= now) due.push_back(*march);
  for (const Json& march : due)
    Arrive(*call.player,
           Json::Object({{"kid", 1}, {"uid", call.player->uid}, {"march_id", march["march_id"]}}), march,
           now);
}

void RecallMarch(Call& call) {
  // Brings the marches up to date first, so that the recall sees the real state: one that is due
  // may have begun to gather or be home already.
  AdvanceMarches(call);
  Player& player = *call.player;
  const Json keys = Json::Object({{"kid", 1}, {"uid", player.uid}, {"march_id", call.Long("march_id")}});
  const Json march = player.records.Find("march", keys);
  // An unknown or finished march, or one already on its way home, is left alone.
  if (march.IsNull() || march["state"].AsText() == "goHome") return;
  const int x = march["end_x"].AsInt(), y = march["end_y"].AsInt();
  // A camp exists only through its march and goes with it, while a mine stays and merely loses its
  // holder. A march still under way holds no tile yet.
  if (march["state"].AsText() == "encamping") {
    player.records.Remove("kingdom_map", Key(x, y));
  } else if (march["state"].AsText() == "gathering") {
    player.records.Set("kingdom_map", Key(x, y),
                       Json::Object({{"owner_id", 0}, {"march_id", 0}, {"mtime", Now()}}));
  }
  GoHome(player, keys, march, Now() / 1000);
}

const Operations kMap({
    {"Map:EnterKingdomBlock", &EnterKingdomBlock},
    {"March:StartMarch", &StartMarch},
    {"March:RecallMarch", &RecallMarch},
    {"March:MyRelatedMarches", &AdvanceMarches},
    {"City:MarchRecover", &AdvanceMarches},
});

}  // namespace
}  // namespace server
