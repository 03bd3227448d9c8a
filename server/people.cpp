// Neighbours and profiles.
#include "server/people.h"

#include <algorithm>

namespace server {

// Built at the first call and the same list ever after, so references and iterators from separate
// calls fit together; ShowPlayer relies on this when it searches.
const std::vector<Neighbour>& Neighbours() {
  static const std::vector<Neighbour> neighbours{
      {101, "Merlin", "lord_portrait_4", 18, "The stars are kind tonight. Who trades wood for stone?",
       "A wise question. Ask the stars, and then your builders."},
      {102, "Arwen", "lord_portrait_3", 15, "My archers have seen wolves near the river #010",
       "Thank you for writing! Shall we stand together?"},
      {103, "Bors", "lord_portrait_8", 12, "Two towers more and my wall is done.",
       "No time to talk, the wall waits."},
      {104, "Morgana", "lord_portrait_5", 20, "Whoever wants peace should leave my forest alone.",
       "Hm. #012"},
      {105, "Percival", "lord_portrait_6", 9, "New here. How do I get more food?", "Hello neighbour! #001"}};
  return neighbours;
}

// Puts a profile into the records of the player who is to see it, and returns whether the uid is
// known at all. Neighbours are tried first, then the kingdom's players.
bool ShowPlayer(Kingdom& kingdom, Player& to, int64_t uid) {
  const Json owner = Json::Object({{"uid", uid}});
  const auto neighbour = std::find_if(Neighbours().begin(), Neighbours().end(),
                                      [uid](const Neighbour& person) { return person.uid == uid; });
  if (neighbour != Neighbours().end()) {
    // Neighbours have no records to copy from, so their rows are made up here from the list, the
    // same at each call.
    to.records.Set("user_info", owner,
                   Json::Object({{"kid", 1},
                                 {"alliance_id", 0},
                                 {"level", neighbour->level},
                                 {"name", neighbour->name},
                                 {"chat_channel", uid},
                                 {"portrait", neighbour->portrait},
                                 {"icon", ""},
                                 {"language", "en"},
                                 {"pl_tag", 0},
                                 {"signature", neighbour->greeting}}));
    // The power follows from the level alone: level 18 gives 378000.
    to.records.Set("user_info_ext", owner, Json::Object({{"battle_power", neighbour->level * 21000}}));
    // The place follows from the uid, so a neighbour never moves: 101 % 17 = 16 puts Merlin at
    // 116, 110, and 102 % 17 = 0 puts Arwen at 100, 110. No two of the five get the same tile.
    to.records.Set(
        "city", owner,
        Json::Object({{"kid", 1}, {"map_x", 100 + uid % 17}, {"map_y", 110}, {"level", neighbour->level}}));
    return true;
  }
  for (const Player* player : kingdom.Players()) {
    if (player->uid == uid) {
      // For a real player the rows are copied as they are now; later changes show only after
      // another call.
      for (const char* table : {"user_info", "user_info_ext", "city"}) {
        to.records.Set(table, owner, player->records.Find(table, owner));
      }
      return true;
    }
  }
  // Nobody has this uid, and nothing was written; Relate turns this into an error.
  return false;
}

// Builds the text of a chat message that comes from a neighbour. The uid, both channels, the time
// and the kingdom are written as text and not as numbers, unlike in the records.
std::string ChatMessage(const Neighbour& from, int64_t channel, const std::string& text) {
  const std::string uid = std::to_string(from.uid);
  const Json payload = Json::Object({{"uid", uid},
                                     {"source_channel", uid},
                                     {"target_channel", std::to_string(channel)},
                                     {"timestamp", std::to_string(Now())},
                                     {"kid", "1"},
                                     {"name", from.name},
                                     {"full_name", from.name},
                                     {"portrait", from.portrait},
                                     {"custom_portrait", ""},
                                     {"language", "en"},
                                     {"mod_type", 0},
                                     {"is_system", false},
                                     {"text", text}});
  // The message is wrapped as the only entry in a list of commands, and the whole is returned as
  // JSON text.
  return Json::Object(
             {{"cmds", Json::Array({Json::Object({{"cmd", "chat_message"}, {"payload", payload}})})}})
      .Write();
}

}  // namespace server
