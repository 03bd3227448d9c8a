// CollectingModule: collections and the state of their pieces.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"

class CollectCombineConfigCell;
class CollectMainConfigCell;

class CollectingModule : public BaseModule {
 public:
  enum class CollectState : int32_t { Lock = 0, UnCollect = 1, Collect = 2 };

  // The state of a piece by its row, its name or its number.
  CollectState GetStateByID(const CollectMainConfigCell* config) const;
  CollectState GetStateByID(const std::string& s_collecting) const;
  CollectState GetStateByID(int32_t i_collecting) const;

  // What the player could do now.
  bool IsEnoughUnLock(const CollectMainConfigCell& piece) const;
  bool IsEnoughCollect(const CollectMainConfigCell& piece) const;
  bool IsEnoughExchange(const CollectCombineConfigCell& combination) const;

  /// Counts over the groups of a type.
  struct Notification {
    int32_t red = 0;     // one for a piece to unlock, one for a piece to collect
    int32_t yellow = 0;  // one for an exchange
  };
  Notification GetCollectingMainNotification(int32_t i_type) const;
};
