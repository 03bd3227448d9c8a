// Draws one row of a table by weights.
#pragma once

#include "server/rules/call.h"
#include "server/rules/refusal.h"
#include "server/rules/tables.h"

namespace server {

/// Rows of weight 0 are never drawn. Refuses when there are no others.
template <class T, class WeightOf>
const T& DrawLot(Call& call, WeightOf weightOf) {
  int64_t total = 0;
  for (const T& row : Rows<T>()) {
    total += weightOf(row);
  }
  Require(total > 0, refusal::NotFound);
  int64_t lot = call.Random(total);
  return *FindRow<T>([&](const T& row) { return (lot -= weightOf(row)) < 0; });
}

}  // namespace server
