// DungeonEquipData: the weapon, the armor and the trinket that the squad wears in one dungeon.
#pragma once

#include <array>

#include "data/config/dungeon_monster.h"
#include "framework/core/listeners.h"
#include "game/features/dungeon_run/backpack/backpack_tip_data.h"

class BeastDungeonDatabaseCell;
class DungeonEquipData;

class DungeonEquipSlotData {
 public:
  using ItemType = DungeonItemConfigCell::ItemType;
  static constexpr int32_t EMPTY = 0;

  DungeonEquipSlotData() = default;
  DungeonEquipSlotData(const std::shared_ptr<DungeonEquipData>& owner, ItemType type)
      : _itemType(type), _equipData(owner) {}

  ItemType Type() const { return _itemType; }
  int32_t ItemId() const { return _itemId; }
  void SetItemId(int32_t id);
  /// Empty without an item, or for an item without a row.
  const std::string& Icon() const { return _icon; }
  bool HasEquip() const { return _itemId > 0; }
  std::shared_ptr<DungeonEquipData> EquipData() const { return _equipData.lock(); }
  std::shared_ptr<const BeastDungeonBackpackTipData> TipData() const;
  std::string ToString() const;

 private:
  int32_t _itemId = EMPTY;
  ItemType _itemType = ItemType::None;
  std::string _icon;
  std::weak_ptr<DungeonEquipData> _equipData;
};

class DungeonEquipData : public BrimObject, public IBeastDungeonItemTip {
 public:
  using ItemType = DungeonItemConfigCell::ItemType;
  // Keys of the column "equipment".
  static constexpr const char* SLOT_WEAPON = "1";
  static constexpr const char* SLOT_ARMOR = "2";
  static constexpr const char* SLOT_GADGET = "3";

  explicit DungeonEquipData(int32_t secret) : _secret(secret) {}
  /// Follows the player's row from now on.
  void Initialize();
  void Release() override;

  /// For a weapon, an armor or a gadget.
  const DungeonEquipSlotData& GetItem(ItemType type) const;
  /// The first slot with that item, or null.
  const DungeonEquipSlotData* GetItem(int32_t id) const;
  bool IsEquipped(int32_t id) const { return GetItem(id) != nullptr; }
  int64_t GetEquippedCount() const;

  /// None: what is worn has no entry in the backpack.
  BeastDungeonBackpackTipPair GetTipData(int64_t key) const override;
  BeastDungeonBackpackTipPair GetTipData(int32_t id) const override;

 private:
  void Refresh();

  std::array<DungeonEquipSlotData, 3> _slots;
  int32_t _secret;
  Listeners _listeners{this};
};
