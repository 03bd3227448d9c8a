// The rankings of the kingdom's war, as the server tells them.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Json;

/// A player, or an alliance with its banner in place of a portrait.
struct KingdomWarRank {
  int64_t uid = 0;          // of a player
  int64_t alliance_id = 0;  // of an alliance
  int32_t rank = 0;
  std::string name;
  std::string portrait;  // a row of LordProfileConfig
  std::string icon;      // the player's own picture, or the code of the banner
  std::string acronym;   // the alliance's tag
  int64_t score = 0;

  void ReadJson(const Json& token);
};

/// Of the fights against the throne's monsters.
struct PveRankData {
  bool is_boss_rank = false;  // of the first occupation; else of the daily monster
  int32_t end_time = 0;       // when the ranking is refreshed, server seconds
  int32_t self_score = 0;
  int32_t self_rank = 0;
  int64_t max_total_score = 0;  // the best score ever, and whose it is
  int64_t max_score_leader_uid = 0;
  std::vector<KingdomWarRank> Ranklist;

  void ReadJson(const Json& token);
};

/// Of the war for the throne.
struct PvpRankData {
  int32_t died_score = 0;  // for lost troops
  int32_t kill_score = 0;
  int32_t hold_score = 0;
  int32_t self_user_score = 0;
  int32_t self_user_rank = 0;
  int32_t self_alliance_score = 0;
  int32_t self_alliance_rank = 0;
  std::vector<KingdomWarRank> UserList;
  std::vector<KingdomWarRank> AllianceList;

  void ReadJson(const Json& token);
};
