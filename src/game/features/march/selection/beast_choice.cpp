/*
 * Keeps the list entries' marks and the pointer to the chosen one in step.
 */
#include "game/features/march/selection/beast_choice.h"

#include <algorithm>

#include "framework/ui/table_view.h"

void BeastChoice::Show(TableView& table, Beasts beasts, const Delegate<void(DinosaurInfo&)>& onClick) {
  _table = &table;
  _beasts = std::move(beasts);
  for (const auto& beast : _beasts) {
    beast->clickHandler = onClick;
  }
  _table->SetItems(_beasts);
  // Drops the pointer into the old list, whose entries may be gone by now.
  Choose(nullptr);
}

// Compared by address, so null clears every mark and the beast has to be one of _beasts.
void BeastChoice::Choose(DinosaurInfo* beast) {
  _chosen = beast;
  for (const auto& each : _beasts) {
    each->selected = each.get() == beast;
  }
  _table->UpdateAllData();
}

DinosaurInfo* BeastChoice::Find(int64_t i_beast) const {
  const auto found =
      std::ranges::find(_beasts, i_beast, [](const auto& beast) { return beast->dinoCell->i_beast; });
  return found == _beasts.end() ? nullptr : found->get();
}
