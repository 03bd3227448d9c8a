// ChooseModule: what the player wants from the choice chest whose window is open.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"
#include "game/base/amounts.h"

class ChooseChestMainConfigCell;

class ChooseModule : public BaseModule {
 public:
  using Picks = std::vector<const ChooseChestMainConfigCell*>;

  /// In the order in which they were picked.
  Picks& SelectedList() { return selected_list; }
  bool ContainsItem(int32_t item) const;
  /// Lets fly in what a conversion has given to a player who has left the altar.
  void Tell(Amounts reward);

 private:
  Picks selected_list;
};
