// AllianceBoardData and UserBoardData: a place on a leaderboard.
#pragma once

#include <cstdint>
#include <string>

class Json;

struct AllianceBoardData {
  int64_t alliance_id = 0;
  int32_t kid = 0;
  int64_t score = 0;  // what the board ranks by
  std::string name;
  int32_t symbol_code = 0;  // of the banner
  std::string tag;
  std::string lang;
  int32_t member = 0;
  int32_t rank = 0;
  std::string acronym;

  void ReadJson(const Json& token);
};

struct UserBoardData {
  int64_t uid = 0;
  int32_t kid = 0;
  int64_t score = 0;  // what the board ranks by
  std::string name;
  std::string portrait;  // a row of LordProfileConfig
  std::string icon;      // a picture of the player's own; empty without one
  int64_t battle_power = 0;
  int64_t economic_power = 0;
  int32_t rank = 0;
  int32_t lord_level = 0;
  int64_t lord_exp = 0;
  // Of the alliance; empty without one.
  std::string tag;
  int32_t symbol_code = 0;
  std::string alliance_name;
  int64_t chat_channel = 0;
  int32_t pl_tag = 0;

  void ReadJson(const Json& token);
  /// "[TAG]Name", or the name alone.
  std::string DisplayName() const;
  std::string ImagePath() const;
};
