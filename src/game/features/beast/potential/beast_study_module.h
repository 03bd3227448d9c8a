// BeastStudyModule: the study of the beasts' potentials.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class BeastStudyModule : public BaseModule {
 public:
  /// What the player has to spend on studies.
  int64_t ExpOwn() const;
  /// The beast at a place of the study squad, counted from 1; 0 for none.
  int32_t GetBeastInSquad(int32_t squadIndex) const;
  /// Whether the bag holds a potential that is better than what a beast of the squad has learned.
  bool HasBeastStudyCanEquipOrUpgrade() const;
};
