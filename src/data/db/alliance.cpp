// The benefits that an alliance gives.
#include "data/db/alliance.h"

// Keeps the alliance's benefits in a map by id and answers queries for their values. The map is
// rebuilt only by UpdateBenefits, so it must run after the raw benefits change.
void AllianceExtDatabaseCell::UpdateBenefits() {
  _benefits = BenefitUtils::UdpateBenefits(benefits);
}

std::vector<int32_t> AllianceExtDatabaseCell::GetBenefitIds() const {
  std::vector<int32_t> ids;
  for (const auto& [id, item] : _benefits) ids.push_back(id);
  return ids;
}

double AllianceExtDatabaseCell::GetBenefitValue(int32_t i_benefit) const {
  // An empty exclusion list leaves no source out.
  return GetValueByExclude(i_benefit, {});
}

double AllianceExtDatabaseCell::GetBenefitValue(int32_t i_benefit, const std::string& source) const {
  const BenefitItem* item = _benefits.Find(i_benefit);
  return item ? item->GetValue(source) : 0;
}

double AllianceExtDatabaseCell::GetValueByExclude(int32_t i_benefit, const BenefitExcludes& excludes) const {
  return BenefitUtils::GetValueByExclude(_benefits, i_benefit, excludes);
}
