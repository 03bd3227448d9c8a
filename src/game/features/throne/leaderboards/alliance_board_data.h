// AllianceBoardData: an alliance on a leaderboard.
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
