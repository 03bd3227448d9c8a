// AllianceOverview: an alliance as the server's recommendations and searches describe it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/json.h"
#include "framework/ui/kit/window_parameter.h"

// Carries one alliance from the server's JSON to the window that offers it, keeping both powers
// apart and the language as sent, with the total and the language's name worked out on request.
struct AllianceOverview {
  int64_t alliance_id = 0;
  std::string name;
  std::string creator_name;
  std::string language;
  int32_t member_count = 0;
  int32_t member_max = 0;
  int32_t symbol_code = 0;
  int64_t battle_power = 0;
  int64_t economic_power = 0;

  // Summed anew at each call: 1200 battle and 300 economic power give 1500.
  int64_t Power() const { return battle_power + economic_power; }
  std::string Language() const;

  static std::vector<AllianceOverview> ListOf(const Json& alliances);
};

struct AllianceRecommendParameter {
  AllianceOverview allianceData;
};
DECLARE_WINDOW(AllianceRecommendUIMediator, AllianceRecommendParameter);
