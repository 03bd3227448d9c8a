// Benefits by source: the maps that rows of databases keep, and the contract of everything that gives
// benefits.
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/ordered_map.h"

class Json;
struct Benefit;

/// Names of sources that a calculation leaves out; empty leaves out none.
using BenefitExcludes = std::set<std::string, std::less<>>;

/// Whatever can give benefits: a row, an alliance, a buff.
class IBenefitSource {
 public:
  virtual ~IBenefitSource() = default;
  /// How much of a benefit comes from here; 0 when nothing does.
  virtual double GetValueByExclude(int32_t internalId, const BenefitExcludes& excludes) const = 0;
};

/// The amounts of one benefit by the name of their source.
class BenefitItem {
 public:
  /// Takes over all members of an object that are numbers.
  void Update(const Json& orgData);
  void SetValue(std::string_view source, double value);
  double GetValue(std::string_view source) const;
  double GetTotalValue() const { return GetValueByExclude({}); }
  double GetValueByExclude(const BenefitExcludes& excludes) const;
  void Clear() { _pairs.clear(); }

 private:
  std::vector<std::pair<std::string, double>> _pairs;
};

/// By the internal id of the benefit.
using BenefitItems = OrderedMap<int32_t, BenefitItem>;

/// A source over a list of benefits, as tables have them. Of two entries for one benefit the later counts.
class GenericBenefitSource : public IBenefitSource {
 public:
  explicit GenericBenefitSource(const std::vector<Benefit>& benefits);
  double GetValueByExclude(int32_t internalId, const BenefitExcludes& excludes) const override;

 private:
  std::unordered_map<int32_t, double> _benefits;
};

namespace BenefitUtils {

/// Reads {"benefit id": {"source": amount}}; empty when the token is anything else.
BenefitItems UdpateBenefits(const Json& token);
double GetValueByExclude(const BenefitItems& items, int32_t i_benefit, const BenefitExcludes& excludes);

}  // namespace BenefitUtils
