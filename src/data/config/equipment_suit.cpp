// The benefits of a suit by the number of its pieces.
#include "data/config/equipment_suit.h"

// Gives the benefits of a suit for one number of pieces, or the sum of those reached so far.
// BenefitMap ties the counts 1 to 6 to their columns on first use, and the other methods read the
// columns through it.
const EquipmentSuitGroupConfigCell::BenefitsByCount& EquipmentSuitGroupConfigCell::BenefitMap() const {
  if (_benefitMap.empty()) {
    _benefitMap = {{1, &Benefits_1}, {2, &Benefits_2}, {3, &Benefits_3},
                   {4, &Benefits_4}, {5, &Benefits_5}, {6, &Benefits_6}};
  }
  return _benefitMap;
}

const std::vector<::Benefit>* EquipmentSuitGroupConfigCell::GetBenefitsByCount(int32_t count) const {
  return BenefitMap().Get(count);
}

bool EquipmentSuitGroupConfigCell::IsHaveSuitBenefit() const {
  return std::ranges::any_of(BenefitMap(), [](const auto& entry) { return !entry.second->empty(); });
}

std::vector<::Benefit> EquipmentSuitGroupConfigCell::GetActiveBenefitsByCount(int32_t count) const {
  std::vector<::Benefit> active;
  // Capping at 6 keeps each lookup below on an existing entry, as its result is dereferenced
  // unchecked.
  for (int32_t pieces = std::min(count, 6); pieces > 0; --pieces) {
    for (const ::Benefit& benefit : *GetBenefitsByCount(pieces)) {
      const auto known = std::ranges::find(active, benefit.benefit_id, &::Benefit::benefit_id);
      if (known == active.end())
        active.push_back(benefit);
      else
        known->benefit_value += benefit.benefit_value;
    }
  }
  return active;
}
