// Choosing a beast: its entry in a list, the list, and the prompt for one that must be healed first.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/delegate.h"
#include "base/ref.h"
#include "data/db/beast.h"
#include "framework/ui/kit/window_parameter.h"

namespace Brimwork {
class TableView;
}

struct DinosaurInfo {
  std::shared_ptr<BeastDatabaseCell> dinoCell;
  bool selected = false;
  bool showStatus = true;  // false: any beast can be chosen, whatever its state
  Delegate<void(DinosaurInfo& chosen)> clickHandler;
  int64_t battlePowner = 0;

  bool CanJoinMarch() const {
    return dinoCell->GetAllStateRet() == static_cast<int32_t>(BeastStateEnum::Beast_In_Ready);
  }
};

/// The player's beasts in a table, of which one at most is chosen.
class BeastChoice {
 public:
  using Beasts = std::vector<std::shared_ptr<DinosaurInfo>>;

  /// None is chosen at first.
  void Show(TableView& table, Beasts beasts, const Delegate<void(DinosaurInfo& clicked)>& onClick);
  /// One of the table, or null.
  void Choose(DinosaurInfo* beast);
  DinosaurInfo* First() const { return _beasts.empty() ? nullptr : _beasts.front().get(); }
  DinosaurInfo* Find(int64_t i_beast) const;
  /// 0 for none.
  int64_t ChosenId() const { return _chosen ? _chosen->dinoCell->i_beast : 0; }

 private:
  Ref<TableView> _table;
  Beasts _beasts;
  DinosaurInfo* _chosen = nullptr;
};

struct BeastSelectConfirmParameter {
  using Callback = Delegate<void(const std::shared_ptr<BeastDatabaseCell>& beast)>;

  std::shared_ptr<BeastDatabaseCell> beastCell;
  Callback buttonACallback;  // to the hospital
  Callback buttonBCallback;  // heal at once
};
DECLARE_WINDOW(BeastSelectConfirmMediator, BeastSelectConfirmParameter);
