// One perk in a list of what a rank or a level gives.
#pragma once

#include <string>

#include "data/config/records.h"

struct VipBenefitItemData {
  Benefit benefit;
  bool isNull = false;     // the level lacks this perk
  bool isBetter = false;   // the value differs from the other level's
  bool isMaxOnly = false;  // in the one-column list of the top level
  std::string customDesc;  // in place of a benefit: what the perk allows
};
