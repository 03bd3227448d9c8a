// Follows the databases of heroes and items. An item belongs to one row object: a row that comes again is a
// new item.
#include "game/features/hero/backpack/heroic_backpack.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/db/package.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hero/hero_events.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/mine/hero_mine_module.h"

namespace {

// Mirrors the rows of two databases as shared item objects: heroes in one list, chips in another,
// and both in a common list that holds the same pointers. Init fills the lists and then subscribes
// the batch handlers, which go through Append and Remove so that the common list and the special
// one change together. The two hero handlers raise HeroicEvent_HeroDatabaseChanged once a batch
// that is not empty has been taken in; the chip handlers raise nothing. Council and mine status is
// worked out on request by UpdateHeroStatus, not by the handlers.
bool IsChip(const PackageDatabaseCell& row) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(row.i_item);
  return item && item->Type == ItemType::HERO_CHIP;
}

// Compares the pointers, not the contents: two row objects with equal fields count as different.
template <class Item, class Row>
bool Holds(const std::vector<std::shared_ptr<Item>>& items, const std::shared_ptr<Row>& row) {
  return std::ranges::find(items, row, &Item::DBCell) != items.end();
}

template <class Item, class Row>
void Append(std::vector<std::shared_ptr<BaseHeroicItemData>>& all, std::vector<std::shared_ptr<Item>>& items,
            const std::shared_ptr<Row>& row) {
  // If a row object read by Init also comes in a batch, the second offer changes nothing.
  if (!Holds(items, row)) {
    items.push_back(std::make_shared<Item>(row));
    all.push_back(items.back());
  }
}

template <class Item, class Row>
void Remove(std::vector<std::shared_ptr<BaseHeroicItemData>>& all, std::vector<std::shared_ptr<Item>>& items,
            const std::shared_ptr<Row>& row) {
  const auto found = std::ranges::find(items, row, &Item::DBCell);
  if (found != items.end()) {
    // This has to come before the next line: erasing from items invalidates found, and with it the
    // pointer that is looked up in all.
    std::erase(all, *found);
    items.erase(found);
  }
}

}  // namespace

void HeroicBackpack::Init() {
  // Makes a second Init start afresh, without doubled listeners or items of the earlier run.
  Release();
  for (const auto& row : DBRefer::HeroDatabase().All()) {
    Append(_allItems, _heros, row);
  }
  for (const auto& row : DBRefer::PackageDatabase().All()) {
    // IsChip would answer false for an unknown id too; the lookup here is what lets the error be
    // logged.
    if (!ConfigRefer::ItemlistConfig().Find(row->i_item)) {
      NLogger::Error("ItemlistConfig NOT FOUND id:{0}", row->i_item);
    } else if (IsChip(*row)) {
      Append(_allItems, _chips, row);
    }
  }
  _listeners.On(DBRefer::HeroDatabase().OnBatchAdd, &HeroicBackpack::OnHeroDatabaseBatchAdded);
  _listeners.On(DBRefer::HeroDatabase().OnBatchDelete, &HeroicBackpack::OnHeroDatabaseBatchDeleted);
  _listeners.On(DBRefer::PackageDatabase().OnBatchAdd, &HeroicBackpack::OnHeroChipDatabaseBatchAdded);
  _listeners.On(DBRefer::PackageDatabase().OnBatchDelete, &HeroicBackpack::OnHeroChipDatabaseBatchDeleted);
}

void HeroicBackpack::Release() {
  _listeners.End();
  _allItems.clear();
  _heros.clear();
  _chips.clear();
}

void HeroicBackpack::OnHeroDatabaseBatchAdded(const HeroRows& rows) {
  if (rows.empty()) {
    return;
  }
  for (const auto& row : rows) {
    Append(_allItems, _heros, row);
  }
  // After the loop, so that a listener which reads Heros() finds the whole batch in place.
  RaiseEvent(HeroicEvent_HeroDatabaseChanged());
}

void HeroicBackpack::OnHeroDatabaseBatchDeleted(const HeroRows& rows) {
  if (rows.empty()) {
    return;
  }
  for (const auto& row : rows) {
    Remove(_allItems, _heros, row);
  }
  RaiseEvent(HeroicEvent_HeroDatabaseChanged());
}

void HeroicBackpack::OnHeroChipDatabaseBatchAdded(const PackageRows& rows) {
  for (const auto& row : rows) {
    if (IsChip(*row)) {
      Append(_allItems, _chips, row);
    }
  }
}

void HeroicBackpack::OnHeroChipDatabaseBatchDeleted(const PackageRows& rows) {
  for (const auto& row : rows) {
    // Needs no IsChip test, as Remove passes over a row that has no item in _chips.
    Remove(_allItems, _chips, row);
  }
}

void HeroicBackpack::UpdateHeroStatus() {
  for (const auto& hero : _heros) {
    const bool isSeated = ModuleRefer::HeroModule().IsHeroInParliament(*hero);
    const bool digs = ModuleRefer::HeroMineModule().HeroIsAssigned(hero->HeroId());
    hero->SetStatus(isSeated && digs ? HeroicStatus::InBoth
                    : isSeated       ? HeroicStatus::InParliament
                    : digs           ? HeroicStatus::InMine
                                     : HeroicStatus::Default);
  }
}

void HeroicBackpack::ClearAllHeroStatus() {
  for (const auto& hero : _heros) {
    hero->SetStatus(HeroicStatus::Default);
  }
}

std::shared_ptr<HeroicItemData> HeroicBackpack::GetHeroData(int64_t heroId) const {
  const auto found = std::ranges::find(_heros, heroId, &HeroicItemData::HeroId);
  return found == _heros.end() ? nullptr : *found;
}
