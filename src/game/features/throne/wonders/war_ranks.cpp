// Reads the rankings of the kingdom's war.
#include "game/features/throne/wonders/war_ranks.h"

#include "framework/core/data_utils.h"

namespace {

// Anything but an array gives an empty list, so a ranking without entries reads as no rows, and
// the conversion to a vector is tried on arrays alone.
std::vector<KingdomWarRank> ListIn(const Json& token) {
  return token.IsArray() ? DataUtils::ToObject<std::vector<KingdomWarRank>>(token)
                         : std::vector<KingdomWarRank>();
}

}  // namespace

// Overwrites all eight fields. Rows of players and rows of alliances share this type, so a reader
// must know from the list which of the two ids counts.
void KingdomWarRank::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  alliance_id = token["alliance_id"].AsLong();
  rank = token["rank"].AsInt();
  name = token["name"].AsText();
  portrait = token["portrait"].AsText();
  icon = token["icon"].AsText();
  acronym = token["acronym"].AsText();
  score = token["score"].AsLong();
}

void PveRankData::ReadJson(const Json& token) {
  is_boss_rank = token["is_boss_rank"].AsBool();
  end_time = token["end_time"].AsInt();
  self_score = token["self_score"].AsInt();
  self_rank = token["self_rank"].AsInt();
  max_total_score = token["max_total_score"].AsLong();
  max_score_leader_uid = token["max_score_leader_uid"].AsLong();
  // The assignment replaces the whole list, so a second reading into the same object leaves no
  // rows of the first behind.
  Ranklist = ListIn(token["list"]);
}

void PvpRankData::ReadJson(const Json& token) {
  died_score = token["died_score"].AsInt();
  kill_score = token["kill_score"].AsInt();
  hold_score = token["hold_score"].AsInt();
  self_user_score = token["self_user_score"].AsInt();
  self_user_rank = token["self_user_rank"].AsInt();
  self_alliance_score = token["self_alliance_score"].AsInt();
  self_alliance_rank = token["self_alliance_rank"].AsInt();
  // Both rankings go through the same helper, so one may be empty while the other has rows.
  UserList = ListIn(token["user_list"]);
  AllianceList = ListIn(token["alliance_list"]);
}
