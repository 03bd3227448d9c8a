// What a new player owns: the rows that the client's databases need before its first frame of the city.
#include <fstream>
#include <iterator>

#include "server/estate.h"
#include "server/kingdom.h"
#include "server/quests.h"

namespace server {
namespace {

// Turns first_city.json and some fixed amounts into the rows of one new player. Settle writes the
// player and city rows first, then lets Estate add resources and items, fills the building slots,
// and ends with the courier's time, the quests and the kingdom's channels. The file names things
// by text while the rows hold numbers, so names are looked up in the content tables on the way.
// The rows written here are keyed by the uid, except for the kingdom's lookup row.
constexpr int KingdomId = 1;
constexpr int64_t SecondsToFirstCourier = 45;
constexpr int OpenBlock = 200;  // the state of a city block that is cleared and can be built on

/// first_city.json: {"level": 9, "open": ["<RuralSlotGroup>"], "buildings": [{"slot": "<RuralSlot>", "type":
/// "<BuildingType>", "level": 3}]}
Json ReadFirstCity(const std::filesystem::path& content) {
  std::ifstream file(content / "first_city.json");
  return Json::Parse(std::string{std::istreambuf_iterator<char>(file), {}});
}

}  // namespace

void Kingdom::Settle(Player& player) {
  const int64_t uid = player.uid;
  const Json city = ReadFirstCity(_content);
  // One level serves the player, the city and the experience below, so that the three agree.
  const int level = city["level"].AsInt(9);
  Records& records = player.records;
  const Json owner = Json::Object({{"uid", uid}});

  records.Set("user_info", owner,
              Json::Object({{"kvid", player.kvid},
                            {"kid", KingdomId},
                            {"alliance_id", 0},
                            {"level", level},
                            {"city_level", level},
                            {"name", "Lord" + std::to_string(uid)},
                            {"chat_channel", uid},
                            {"portrait", "lord_portrait_1"},
                            {"icon", ""},
                            {"notification_config", Json::Object()},
                            {"is_pay", 0},
                            {"pl_tag", "0"},
                            {"talent_points", 0}}));
  // Experience starts 600 above the total in the row of the player's level. Now() counts
  // milliseconds and this row seconds, hence the division.
  records.Set(
      "user_info_ext", owner,
      Json::Object(
          {{"diamond", 5000},
           {"battle_power", 125000},
           {"economic_power", 48000},
           {"vip_points", 0},
           {"xp", Row("lord_level", "lord_level_" + std::to_string(level))["TotalExperience"].AsLong() + 600},
           {"stamina", 100},
           {"stamina_recover_time", Now() / 1000}}));
  // For a uid of zero or more, map_x stays within 100 to 149: uid 1234567 gives 100 + 17 = 117.
  // All these tiles lie in map block 43, as 100 / 50 * 20 + 100 / 50 + 1 = 43.
  records.Set("city", owner,
              Json::Object({{"kid", KingdomId},
                            {"current_kid", KingdomId},
                            {"map_x", 100 + static_cast<int>(uid % 50)},
                            {"map_y", 100},
                            {"level", level},
                            {"state", "normal"},
                            {"clear_away", 0}}));
  Json blocks = Json::Object();
  for (const Json& block : city["open"].Items()) {
    blocks.Set(std::to_string(Row("rural_slot_group", block.Text())["InternalId"].AsLong()), OpenBlock);
  }
  records.Set("city_ext", owner,
              Json::Object({{"block_info", std::move(blocks)},
                            {"gold", 250000},
                            {"reservist", 1000},
                            {"total_troop", city["troops"]},
                            {"city_troop", city["troops"]}}));
  records.Set("user_benefit", owner, {});
  Estate estate(*this, player);
  // The keys are numeric ids written as text; std::stoll throws on one that doesn't begin with a
  // number, which ends Settle halfway. The same holds for the items.
  for (const Json::Member& resource : city["resources"].Members()) {
    estate.AddResource(std::stoll(std::string(resource.Key())), resource.value.AsLong());
  }
  for (const Json::Member& item : city["items"].Members()) {
    estate.AddItem(std::stoll(std::string(item.Key())), item.value.AsLong());
  }
  for (const Json& building : city["buildings"].Items()) {
    const int64_t type = Row("building_type", building["type"].Text())["InternalId"].AsLong();
    const int64_t slot = Row("rural_slot", building["slot"].Text())["InternalId"].AsLong();
    // The slot is part of the key, so a slot can hold one building. A locked building differs from
    // the others only by status 1.
    records.Set("city_tile", Json::Object({{"uid", uid}, {"i_slot", slot}}),
                Json::Object({{"i_building_type", type},
                              {"i_building", BuildingOf(type, building["level"].AsInt(1))},
                              {"level", building["level"].AsInt(1)},
                              {"job_id", 0},
                              {"task_job_id", 0},
                              {"status", building["locked"].AsBool() ? 1 : 0}}));
  }
  // The time is in seconds: at 1,700,000,000,000 ms it becomes 1,700,000,045.
  records.Set("intelligence", owner, Json::Object({{"active_time", Now() / 1000 + SecondsToFirstCourier}}));
  Quests(*this, player).Begin();
  // Keyed by the kingdom alone: each new player writes this same row with the same values.
  records.Set("kingdom_lookup", Json::Object({{"kid", KingdomId}}),
              Json::Object({{"push_channel", 900001}, {"chat_channel", 900002}}));
}

// Searches the table row by row for the first with both type and level, and gives 0 when there is
// none.
int64_t Kingdom::BuildingOf(int64_t type, int level) {
  for (const Json& row : Table("buildings")) {
    if (row["Type"].AsLong() == type && row["Level"].AsInt() == level) {
      return row["InternalId"].AsLong();
    }
  }
  return 0;
}

}  // namespace server
