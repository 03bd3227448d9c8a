// CollectingModule: collections and the state of their pieces.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"

class CollectMainConfigCell;

class CollectingModule : public BaseModule {
 public:
  enum class CollectState : int32_t { Lock = 0, UnCollect = 1, Collect = 2 };

  // The state of a piece by its row, its name or its number.
  CollectState GetStateByID(const CollectMainConfigCell* config) const;
  CollectState GetStateByID(const std::string& s_collecting) const;
  CollectState GetStateByID(int32_t i_collecting) const;
};
