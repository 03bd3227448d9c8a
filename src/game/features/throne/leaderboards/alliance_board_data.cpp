// Reads the server's leaderboards.
#include "game/features/throne/leaderboards/alliance_board_data.h"

#include "base/json.h"

// The keys match the field names, and every field is assigned. alliance_id and score are read as
// 64-bit numbers, the other numbers as 32-bit ones.
void AllianceBoardData::ReadJson(const Json& token) {
  alliance_id = token["alliance_id"].AsLong();
  kid = token["kid"].AsInt();
  score = token["score"].AsLong();
  name = token["name"].AsText();
  symbol_code = token["symbol_code"].AsInt();
  tag = token["tag"].AsText();
  lang = token["lang"].AsText();
  member = token["member"].AsInt();
  rank = token["rank"].AsInt();
  acronym = token["acronym"].AsText();
}
