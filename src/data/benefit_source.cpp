// Sums of benefits by source.
#include "data/benefit_source.h"

#include <algorithm>

#include "base/json.h"
#include "data/config/records.h"
#include "data/db/json_columns.h"

// Merges into what is there: sources that the object doesn't mention keep their amounts.
void BenefitItem::Update(const Json& orgData) {
  for (const Json::Member& member : orgData.Members()) {
    // Something that is no number answers with the fallback, 0 once and 1 once, so the two differ;
    // a real number gives the same both times.
    if (member.value.AsDouble(0) == member.value.AsDouble(1)) {  // otherwise it is no number
      SetValue(member.Key(), member.value.AsDouble());
    }
  }
}

void BenefitItem::SetValue(std::string_view source, double value) {
  // Replacing a known source keeps one pair for each name, which the sums rely on to count no
  // source twice.
  const auto pair = std::ranges::find(_pairs, source, &std::pair<std::string, double>::first);
  if (pair == _pairs.end()) {
    _pairs.emplace_back(source, value);
  } else {
    pair->second = value;
  }
}

double BenefitItem::GetValue(std::string_view source) const {
  const auto pair = std::ranges::find(_pairs, source, &std::pair<std::string, double>::first);
  return pair == _pairs.end() ? 0 : pair->second;
}

double BenefitItem::GetValueByExclude(const BenefitExcludes& excludes) const {
  double sum = 0;
  for (const auto& [source, amount] : _pairs) {
    if (!excludes.contains(source)) {
      sum += amount;
    }
  }
  return sum;
}

GenericBenefitSource::GenericBenefitSource(const std::vector<Benefit>& benefits) {
  for (const Benefit& benefit : benefits) {
    _benefits[benefit.benefit_id] = benefit.benefit_value;
  }
}

// The excludes have no effect here, since the list carries no source names to compare them with.
double GenericBenefitSource::GetValueByExclude(int32_t internalId, const BenefitExcludes&) const {
  const auto benefit = _benefits.find(internalId);
  return benefit == _benefits.end() ? 0 : benefit->second;
}

namespace BenefitUtils {

BenefitItems UdpateBenefits(const Json& token) {
  BenefitItems items;
  using Amounts = OrderedMap<std::string, double>;
  for (const auto& [benefit, amounts] : JsonColumn::OrEmpty<OrderedMap<int32_t, Amounts>>(token)) {
    // The reference holds only for this pass, because adding the next benefit may move the
    // entries. {"7": {"a": 5, "b": 3}} makes one item under 7 with a total of 8; leaving out "a"
    // gives 3.
    BenefitItem& item = items[benefit];
    for (const auto& [source, amount] : amounts) {
      item.SetValue(source, amount);
    }
  }
  return items;
}

double GetValueByExclude(const BenefitItems& items, int32_t i_benefit, const BenefitExcludes& excludes) {
  const BenefitItem* item = items.Find(i_benefit);
  return item ? item->GetValueByExclude(excludes) : 0;
}

}  // namespace BenefitUtils
