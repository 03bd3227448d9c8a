// BeastDungeonBackpack: what the squad carries in one dungeon. It follows the player's rows; its commands go
// to the server, whose changes come back through the rows.
#pragma once

#include <memory>
#include <vector>

#include "data/db/dungeon.h"
#include "framework/core/listeners.h"
#include "game/base/generic_event.h"
#include "game/features/dungeon_run/backpack/backpack_tip_data.h"
#include "game/ui/base_icon.h"

class DungeonItemConfigCell;

/// An item was used, or the server has refused it.
class BeastDungeonBackpackUseItemEvent : public NamedEvent<BeastDungeonBackpackUseItemEvent> {
 public:
  static constexpr const char* NAME = "BeastDungeonBackpackUseItem";
  BeastDungeonBackpackUseItemEvent(bool isUsed, int32_t item) : result(isUsed), itemId(item) {}

  bool result;
  int32_t itemId;
};

class BeastDungeonBackpackDataBase;

/// One stack. It stays the same object while its row exists.
class BeastDungeonBackpackItemData {
 public:
  using Row = std::shared_ptr<DungeonPackageDatabaseCell>;

  BeastDungeonBackpackItemData(const Row& row, const std::shared_ptr<BeastDungeonBackpackDataBase>& owner);

  int64_t Key() const { return _cell->item_id; }
  int32_t Id() const { return _cell->i_item; }
  int64_t Count() const { return _cell->quantity; }
  const Row& Cell() const { return _cell; }
  /// The list that holds it; null once that is gone.
  std::shared_ptr<BeastDungeonBackpackDataBase> BackpackData() const { return _backpackData.lock(); }
  const std::shared_ptr<BaseIcon::BaseIconData>& ItemIconData() const { return _itemIconData; }
  void RefreshCell(const Row& row);

 private:
  Row _cell;
  std::weak_ptr<BeastDungeonBackpackDataBase> _backpackData;
  std::shared_ptr<BaseIcon::BaseIconData> _itemIconData;
};

using BackpackEntry = std::shared_ptr<BeastDungeonBackpackItemData>;

/// One of the two lists of a backpack, with what the tips of its entries can do.
class BeastDungeonBackpackDataBase : public BrimObject,
                                     public IBeastDungeonBackpackAction,
                                     public IBeastDungeonItemTip {
 public:
  /// What a request "BeastDungeon:UseItem" carries along, whoever sends it.
  struct UseItemUserData {
    int32_t itemId = 0;
  };

  void Release() override { _items.clear(); }

  void AddItem(const BeastDungeonBackpackItemData::Row& row);
  void RemoveItem(const BeastDungeonBackpackItemData::Row& row);
  void RefreshItem(const BeastDungeonBackpackItemData::Row& row);
  /// By the priority of the items; equal ones stay as they came.
  const std::vector<BackpackEntry>& SortedItems();
  const std::vector<BackpackEntry>& Items() const { return _items; }
  /// The first entry with that item, or null.
  BackpackEntry GetItem(int32_t id) const;
  BackpackEntry GetItem(int64_t key) const;

  /// Tells the player when nobody needs healing.
  bool CanUseItem(const DungeonItemConfigCell* item) const;
  /// Whether another one of a healing item would help.
  bool CanUseMoreItem(int32_t itemId) const;
  void UseItem(int32_t itemId, const Brimwork::Lockable& button);

  void OnRemove(int64_t key, const Brimwork::Lockable& button) override;
  void OnEquip(int64_t key, const Brimwork::Lockable& button) override { Equip("OnEquip", key, button); }
  void OnReplace(int64_t key, const Brimwork::Lockable& button) override { Equip("OnReplace", key, button); }
  void OnUse(int64_t key, const Brimwork::Lockable& button) override;

 protected:
  virtual int32_t PriorityOf(const BeastDungeonBackpackItemData& entry) const = 0;
  std::shared_ptr<IBeastDungeonBackpackAction> Handler() const;

 private:
  void Equip(const char* action, int64_t key, const Brimwork::Lockable& button);
  BackpackEntry EntryFor(const char* action, int64_t key) const;

  std::vector<BackpackEntry> _items;
  bool _needSort = true;
};

/// What can be used and worn.
class BeastDungeonBackpackDataEquip : public BeastDungeonBackpackDataBase {
 public:
  void Release() override;

  static bool IsEquipItem(int32_t id);
  /// Items that chests have given since the player last looked.
  int32_t NewItemsCount() const { return _newItemsCount; }
  void ClearNewItems();
  /// The item that is worn in the place of this one; 0 for none.
  int32_t GetEquippedItemId(int32_t id) const;
  void OnOpenChestResponse(const Json& payload);

  BeastDungeonBackpackTipPair GetTipData(int64_t key) const override { return TipOf(GetItem(key)); }
  BeastDungeonBackpackTipPair GetTipData(int32_t id) const override { return TipOf(GetItem(id)); }

 private:
  int32_t PriorityOf(const BeastDungeonBackpackItemData& entry) const override;
  BeastDungeonBackpackTipPair TipOf(const BackpackEntry& entry) const;

  int32_t _newItemsCount = 0;
};

/// What the player may take home at the end.
class BeastDungeonBackpackDataReward : public BeastDungeonBackpackDataBase {
 public:
  BeastDungeonBackpackTipPair GetTipData(int64_t key) const override { return TipOf(GetItem(key)); }
  BeastDungeonBackpackTipPair GetTipData(int32_t id) const override { return TipOf(GetItem(id)); }

 private:
  int32_t PriorityOf(const BeastDungeonBackpackItemData& entry) const override;
  BeastDungeonBackpackTipPair TipOf(const BackpackEntry& entry) const;
};

class BeastDungeonBackpack : public BrimObject {
 public:
  explicit BeastDungeonBackpack(int32_t secret) : _secret(secret) {}
  /// Takes over the player's rows and follows them from now on.
  void Initialize();
  void Release() override;

  BeastDungeonBackpackDataEquip& EquipData() const { return *_equipData; }
  BeastDungeonBackpackDataReward& RewardData() const { return *_rewardData; }
  const std::vector<BackpackEntry>& EquipItems() const { return _equipData->SortedItems(); }
  const std::vector<BackpackEntry>& RewardItems() const { return _rewardData->SortedItems(); }

  /// Whether the squad wears the item.
  static bool IsEquipped(int32_t id);
  /// How many rewards the player may take home.
  static int32_t TakeawayMax();

 private:
  using Rows = std::vector<BeastDungeonBackpackItemData::Row>;

  /// The list that a row belongs to; null for rows of others or of the other dungeon.
  BeastDungeonBackpackDataBase* ListOf(const DungeonPackageDatabaseCell& row) const;
  void Follow(const char* change, const Rows& rows,
              void (BeastDungeonBackpackDataBase::*apply)(const BeastDungeonBackpackItemData::Row&));

  int32_t _secret;
  std::shared_ptr<BeastDungeonBackpackDataEquip> _equipData =
      std::make_shared<BeastDungeonBackpackDataEquip>();
  std::shared_ptr<BeastDungeonBackpackDataReward> _rewardData =
      std::make_shared<BeastDungeonBackpackDataReward>();
  Listeners _listeners{this};
};
