// What the tips of the dungeon's items show, and who answers their buttons.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/config/records.h"

namespace Brimwork {
class Lockable;
}

/// Carries out the buttons of a tip. `button` takes no touches until the server has answered.
class IBeastDungeonBackpackAction {
 public:
  virtual ~IBeastDungeonBackpackAction() = default;
  virtual void OnRemove(int64_t key, const Brimwork::Lockable& button) = 0;
  virtual void OnEquip(int64_t key, const Brimwork::Lockable& button) = 0;
  virtual void OnReplace(int64_t key, const Brimwork::Lockable& button) = 0;
  virtual void OnUse(int64_t key, const Brimwork::Lockable& button) = 0;
};

/// One item's tip.
struct BeastDungeonBackpackTipData {
  enum class ItemStatus { None, ToUse, ToEquip, ToReplace, Equipped, Reward, Slot };

  int64_t key = 0;  // the entry in the backpack; 0 for an item that is worn
  int32_t id = 0;
  std::string name;
  std::string desc;
  std::string type;
  ItemStatus status = ItemStatus::None;
  std::vector<Benefit> benefits;
  std::weak_ptr<IBeastDungeonBackpackAction> handler;
};

/// An item, and the worn one that it would replace.
struct BeastDungeonBackpackTipPair {
  std::shared_ptr<const BeastDungeonBackpackTipData> oldData;
  std::shared_ptr<const BeastDungeonBackpackTipData> currentData;
};

/// Knows the tips of items, by their entries or by their ids.
class IBeastDungeonItemTip {
 public:
  virtual ~IBeastDungeonItemTip() = default;
  virtual BeastDungeonBackpackTipPair GetTipData(int64_t key) const = 0;
  virtual BeastDungeonBackpackTipPair GetTipData(int32_t id) const = 0;
};
