// Amounts as requests carry them: {"12": 5}.
#pragma once

#include <string>

#include "base/json.h"
#include "game/base/amounts.h"

// An empty map gives an empty object, and entries whose count is zero are written too.
inline Json AmountsToJson(const Amounts& amounts) {
  Json json = Json::Object();
  for (const auto& [id, count] : amounts) {
    json.Set(std::to_string(id), count);
  }
  return json;
}
