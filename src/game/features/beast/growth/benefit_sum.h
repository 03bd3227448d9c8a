// BenefitSum: benefits added up by their kind, in the order in which the kinds first came.
#pragma once

#include <vector>

#include "base/ordered_map.h"
#include "game/features/beast/beast_lookups.h"

class BenefitSum {
 public:
  BenefitSum& Add(const std::vector<Benefit>& benefits);
  BenefitSum& AddLevel(int32_t level);
  /// The three pieces that a rank names.
  BenefitSum& AddPieces(const BeastRankConfigCell& rank);
  /// The ranks from `first` to the beast's own, and the pieces of those that it has passed.
  BenefitSum& AddRanks(const BeastDatabaseCell& beast, int32_t first);
  BenefitSum& AddWorn(const BeastDatabaseCell& beast);

  const OrderedMap<int32_t, double>& Values() const { return _values; }
  std::vector<Benefit> List() const;

 private:
  void AddPiece(int32_t equipmentId);

  OrderedMap<int32_t, double> _values;
};
