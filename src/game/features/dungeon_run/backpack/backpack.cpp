// Keeps the backpack's lists by the rows of dungeon_package, and sends the commands of their tips.
#include "game/features/dungeon_run/backpack/backpack.h"

#include <algorithm>
#include <limits>

#include "base/parse_number.h"
#include "data/config/dungeon_monster.h"
#include "data/config/items.h"
#include "data/db/beast_dungeon.h"
#include "framework/core/n_logger.h"
#include "framework/service/send_request.h"
#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/amount_format.h"
#include "game/ui/do_when_free.h"
#include "game/ui/messages.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/beast_dungeon.h"

namespace {

using ItemStatus = BeastDungeonBackpackTipData::ItemStatus;
using ItemType = DungeonItemConfigCell::ItemType;

/// Where an item without a row stands.
constexpr int32_t First = std::numeric_limits<int32_t>::min();

// For callers to whom a missing row is an error. Those that take it as a plain "no" ask
// DungeonItemConfig directly and log nothing.
const DungeonItemConfigCell* DungeonItem(int32_t id) {
  const auto* item = ConfigRefer::DungeonItemConfig().Find(id);
  if (item == nullptr) {
    NLogger::Error("DungeonItemConfig not found id:{0}", id);
  }
  return item;
}

// Without a run the squad counts as unhurt, so healing items are refused then.
bool IsSquadHurt() {
  const auto run =
      DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(ModuleRefer::BeastDungeonModule().IsSecret());
  return run && run->hp < run->max_hp;
}

// These types have a place in the equip data; the others are used instead. TipOf and
// GetEquippedItemId both rely on this list, so a new type that can be worn must be added here.
bool IsWorn(ItemType type) {
  return type == ItemType::Weapon || type == ItemType::Armor || type == ItemType::Gadget;
}

}  // namespace

BeastDungeonBackpackItemData::BeastDungeonBackpackItemData(
    const Row& row, const std::shared_ptr<BeastDungeonBackpackDataBase>& owner)
    : _cell(row),
      _backpackData(owner),
      _itemIconData(std::make_shared<BaseIcon::BeastDungeonItemIconData>()) {
  _itemIconData->ItemId = Id();
  _itemIconData->ItemCount = Count();
  if (row->ItemType() == BeastDungeonBackpackItemType::Equip) {  // a tap opens the run's own tip
    _itemIconData->UiTipsType = BaseIcon::BaseIconData::UITipsType::Click;
    // DungeonItem also logs the id when the config has no row for it.
    _itemIconData->IsShowCount = DungeonItem(Id()) != nullptr;
  } else {
    _itemIconData->IsShowCount = true;  // the player chooses among them
  }
}

// Only the count is passed on to the icon. The item's id, the kind of tip and the mark for new
// items stay as they were.
void BeastDungeonBackpackItemData::RefreshCell(const Row& row) {
  _cell = row;
  _itemIconData->ItemCount = Count();
}

void BeastDungeonBackpackDataBase::AddItem(const BeastDungeonBackpackItemData::Row& row) {
  // A key that is already listed is refreshed, so a row reported twice doesn't make two entries.
  if (GetItem(row->item_id)) {
    RefreshItem(row);
    return;
  }
  // shared_from_this requires that a shared_ptr already owns the list when rows are added.
  _items.push_back(std::make_shared<BeastDungeonBackpackItemData>(
      row, std::static_pointer_cast<BeastDungeonBackpackDataBase>(shared_from_this())));
  // Only adding sets this. Removal keeps the order of the remaining entries, and the priorities
  // are looked up by item id, not by count.
  _needSort = true;
}

void BeastDungeonBackpackDataBase::RemoveItem(const BeastDungeonBackpackItemData::Row& row) {
  std::erase_if(_items, [&](const BackpackEntry& entry) { return entry->Key() == row->item_id; });
}

void BeastDungeonBackpackDataBase::RefreshItem(const BeastDungeonBackpackItemData::Row& row) {
  if (const auto entry = GetItem(row->item_id)) {
    entry->RefreshCell(row);
  }
}

// Sorts when something was added since the last call, otherwise returns the list as it stands.
// Lower priorities come first and equal ones keep their order of arrival: 5, no row, 2 becomes no
// row, 2, 5.
const std::vector<BackpackEntry>& BeastDungeonBackpackDataBase::SortedItems() {
  if (std::exchange(_needSort, false)) {
    std::ranges::stable_sort(_items, {}, [this](const BackpackEntry& entry) { return PriorityOf(*entry); });
  }
  return _items;
}

// The overloads differ just in the argument's type: an int32_t searches by Id, an int64_t by Key.
// Changing the type of a variable at a call changes the search without any error.
BackpackEntry BeastDungeonBackpackDataBase::GetItem(int32_t id) const {
  const auto entry = std::ranges::find(_items, id, [](const BackpackEntry& one) { return one->Id(); });
  return entry == _items.end() ? nullptr : *entry;
}

BackpackEntry BeastDungeonBackpackDataBase::GetItem(int64_t key) const {
  const auto entry = std::ranges::find(_items, key, [](const BackpackEntry& one) { return one->Key(); });
  return entry == _items.end() ? nullptr : *entry;
}

// Tips need a handler that they can act on, while TipOf is const, hence the cast. The tip shares
// ownership, so the list outlives a tip that is still open.
std::shared_ptr<IBeastDungeonBackpackAction> BeastDungeonBackpackDataBase::Handler() const {
  return std::const_pointer_cast<BeastDungeonBackpackDataBase>(
      std::static_pointer_cast<const BeastDungeonBackpackDataBase>(shared_from_this()));
}

// Explains itself to the player only when a healing item meets a squad at full health; a null item
// is refused silently. Items that don't heal pass whatever the squad's health.
bool BeastDungeonBackpackDataBase::CanUseItem(const DungeonItemConfigCell* item) const {
  if (item != nullptr && item->Heal > 0 && !IsSquadHurt()) {
    Toast("toast_dungeon_hp_full");
    return false;
  }
  return item != nullptr;
}

// Tells without a toast whether another of the same healing item would do any good. Items that
// don't heal give false, however many are left.
bool BeastDungeonBackpackDataBase::CanUseMoreItem(int32_t itemId) const {
  const auto entry = GetItem(itemId);
  const auto* item = ConfigRefer::DungeonItemConfig().Find(itemId);
  return entry && entry->Count() > 0 && item != nullptr && item->Heal > 0 && IsSquadHurt();
}

void BeastDungeonBackpackDataBase::UseItem(int32_t itemId, const Lockable& button) {
  // Asks for one item at a time. The user data carries the id through to the answer, where the
  // listener set in Initialize names the item even if the use failed.
  PlayWhenDone(
      PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
      SendRequest(BeastDungeonUseItemParameter(itemId, 1, ModuleRefer::BeastDungeonModule().IsSecret()),
                  button, UseItemUserData{itemId}));
}

// A tip may hold a key whose row has since been removed, so each command looks its entry up again.
// `action` serves only the log.
BackpackEntry BeastDungeonBackpackDataBase::EntryFor(const char* action, int64_t key) const {
  auto entry = GetItem(key);
  if (!entry) {
    NLogger::Error("{0}: not found key:{1}", action, key);
  }
  return entry;
}

void BeastDungeonBackpackDataBase::OnRemove(int64_t key, const Lockable& button) {
  const auto asked = EntryFor("OnRemove", key);
  if (!asked) {
    return;
  }
  // The question covers the whole stack, and the count the player agrees to is captured by value.
  Ask("id_uppercase_warning", "dungeon_discard_confirm", 0, asked->ItemIconData()->GetName(), 1,
      AmountFormat::Whole(asked->Count()))
      .Risky()
      .OnYes(this, [this, key, count = asked->Count(), button] {
        // One of them may be on its way to the squad.
        DoWhenFree(button, Weakly<>(this, [this, key, count, button] {
                     // Looked up again, since the stack may have changed after the question was
                     // asked. With 5 confirmed and 4 left, 4 are discarded; with 8 there by now,
                     // still 5; if the entry is gone, nothing is sent.
                     if (const auto entry = GetItem(key)) {
                       SendRequest(
                           BeastDungeonDiscardItemParameter(entry->Id(), std::min(count, entry->Count()),
                                                            ModuleRefer::BeastDungeonModule().IsSecret()),
                           button);
                     }
                   }));
      });
}

// Turns the entry's key into the item id that the request takes. The list isn't changed here; it
// follows the rows of the database.
void BeastDungeonBackpackDataBase::Equip(const char* action, int64_t key, const Lockable& button) {
  if (const auto entry = EntryFor(action, key)) {
    SendRequest(BeastDungeonEquipParameter(entry->Id(), ModuleRefer::BeastDungeonModule().IsSecret()),
                button);
  }
}

void BeastDungeonBackpackDataBase::OnUse(int64_t key, const Lockable& button) {
  const auto entry = EntryFor("OnUse", key);
  const auto* item = entry ? ConfigRefer::DungeonItemConfig().Find(entry->Id()) : nullptr;
  // CanUseItem is false for null, so below this line both `item` and `entry` are set.
  if (!CanUseItem(item)) {
    return;
  }
  if (item->ItemEffect > 0) {  // the skill asks the server once the player has chosen where it is to work
    RaiseEvent(DungeonSkillUse(item->ItemEffect, item->InternalId));
  } else {
    UseItem(entry->Id(), button);
  }
}

void BeastDungeonBackpackDataEquip::Release() {
  BeastDungeonBackpackDataBase::Release();
  _newItemsCount = 0;
}

// Any row in DungeonItemConfig will do, so items to be used count here as well as those that
// IsWorn accepts.
bool BeastDungeonBackpackDataEquip::IsEquipItem(int32_t id) {
  return ConfigRefer::DungeonItemConfig().Find(id) != nullptr;
}

void BeastDungeonBackpackDataEquip::ClearNewItems() {
  _newItemsCount = 0;
  for (const BackpackEntry& entry : Items()) {
    entry->ItemIconData()->IsNew = false;
  }
}

// Gives the item now worn in the place that `id` would take, which is usually a different one. It
// is 0 when `id` has no row or can't be worn, or when there is no equip data.
int32_t BeastDungeonBackpackDataEquip::GetEquippedItemId(int32_t id) const {
  const auto* item = ConfigRefer::DungeonItemConfig().Find(id);
  const auto& worn = ModuleRefer::BeastDungeonModule().EquipData();
  return item && worn && IsWorn(item->GetItemType()) ? worn->GetItem(item->GetItemType()).ItemId() : 0;
}

void BeastDungeonBackpackDataEquip::OnOpenChestResponse(const Json& payload) {
  int32_t found = 0;
  // The members are item ids with their counts. With 2 of one dungeon item and 1 of another,
  // `found` becomes 3; rewards of other kinds are passed over.
  for (const Json::Member& reward : payload["reward"].Members()) {
    const int32_t id = ParseInt(reward.Key());
    const int32_t count = reward.value.AsInt();
    if (count > 0 && IsEquipItem(id)) {
      found += count;
      if (const auto entry = GetItem(id)) {
        entry->ItemIconData()->IsNew = true;
      }
    }
  }
  _newItemsCount += found;
  // Raised after the total has been updated, so listeners already read the new number.
  if (found > 0) {
    RaiseEvent(EventConstant::BEAST_DUNGEON_BACKPACK_NEW_ITEMS);
  }
}

int32_t BeastDungeonBackpackDataEquip::PriorityOf(const BeastDungeonBackpackItemData& entry) const {
  const auto* item = DungeonItem(entry.Id());
  return item ? item->Priority : First;
}

// Gives the chosen entry's tip alone, or next to the tip of the worn item that it would replace.
// The pair is empty without an entry, without a config row, or for an item of type None.
BeastDungeonBackpackTipPair BeastDungeonBackpackDataEquip::TipOf(const BackpackEntry& entry) const {
  const auto* item = entry ? DungeonItem(entry->Id()) : nullptr;
  if (item == nullptr || item->GetItemType() == ItemType::None) {
    return {};
  }
  auto chosen = std::make_shared<BeastDungeonBackpackTipData>(item->CreateTipData());
  chosen->key = entry->Key();
  chosen->handler = Handler();
  // Provisional for items to wear: it turns into ToReplace below if the place is taken.
  chosen->status = IsWorn(item->GetItemType()) ? ItemStatus::ToEquip : ItemStatus::ToUse;
  const auto& worn = ModuleRefer::BeastDungeonModule().EquipData();
  const int32_t wornId = GetEquippedItemId(entry->Id());
  // Items that can't be worn leave here, as their id from GetEquippedItemId is 0. An id above 0
  // was read from the equip data, so `worn` is set from here on.
  if (wornId < 1) {
    return {.currentData = chosen};
  }
  chosen->status = ItemStatus::ToReplace;
  // A copy, so that the status and handler set below don't change the data that the worn item
  // keeps.
  auto replaced = std::make_shared<BeastDungeonBackpackTipData>(*worn->GetItem(wornId)->TipData());
  replaced->status = ItemStatus::Equipped;
  replaced->handler = Handler();
  return {.oldData = replaced, .currentData = chosen};
}

// Rewards take their priority from ItemlistConfig, not from the dungeon's own items. One without a
// row is logged and sorts to the front.
int32_t BeastDungeonBackpackDataReward::PriorityOf(const BeastDungeonBackpackItemData& entry) const {
  const auto* item = ConfigRefer::ItemlistConfig().Find(entry.Id());
  if (item == nullptr) {
    NLogger::Error("ItemlistConfig not cell found id:{0}", entry.Id());
  }
  return item ? item->Priority : First;
}

// A missing config row costs only the name and description; the tip still carries key, id and
// handler. There is never an old item beside it, as rewards aren't worn.
BeastDungeonBackpackTipPair BeastDungeonBackpackDataReward::TipOf(const BackpackEntry& entry) const {
  if (!entry) {
    return {};
  }
  auto tip = std::make_shared<BeastDungeonBackpackTipData>();
  tip->key = entry->Key();
  tip->id = entry->Id();
  tip->status = ItemStatus::Reward;
  tip->handler = Handler();
  if (const auto* item = ConfigRefer::ItemlistConfig().Find(entry->Id())) {
    tip->name = item->LocName();
    tip->desc = item->LocDescription();
  } else {
    NLogger::Error("ItemlistConfig not found ItemId:{0}", entry->Id());
  }
  return {.currentData = tip};
}

void BeastDungeonBackpack::Initialize() {
  auto& packages = DBRefer::DungeonPackageDatabase();
  // Rows that are already there are taken in first; the batch listeners below bring later changes.
  for (const auto& row : packages.All()) {
    if (auto* list = ListOf(*row)) {
      list->AddItem(row);
    }
  }
  _listeners.On(packages.OnBatchAdd, [this](const Rows& rows) {
    Follow("OnDungeonPackageDatabaseBatchAdded:", rows, &BeastDungeonBackpackDataBase::AddItem);
  });
  _listeners.On(packages.OnBatchDelete, [this](const Rows& rows) {
    Follow("OnDungeonPackageDatabaseBatchDeleted:", rows, &BeastDungeonBackpackDataBase::RemoveItem);
  });
  _listeners.On(packages.OnBatchModify, [this](const Rows& rows) {
    Follow("OnDungeonPackageDatabaseBatchModified:", rows, &BeastDungeonBackpackDataBase::RefreshItem);
  });
  // The answers to discarding and equipping only raise events. The lists themselves change through
  // the package rows.
  _listeners.Success<BeastDungeonDiscardItemParameter>(
      [] { RaiseEvent(EventConstant::BEAST_DUNGEON_BACKPACK_CHANGED); });
  _listeners.Success<BeastDungeonEquipParameter>(
      [] { RaiseEvent(EventConstant::BEAST_DUNGEON_EQUIP_CHANGED); });
  // Listens to failures too and passes on the result. The item id is 0 if the answer carries no
  // user data of this kind.
  _listeners.Answer<BeastDungeonUseItemParameter>([](bool result, const BaseServiceResponse& response) {
    const auto* used = response.UserDataAs<BeastDungeonBackpackDataBase::UseItemUserData>();
    RaiseEvent(BeastDungeonBackpackUseItemEvent(result, used ? used->itemId : 0));
  });
  _listeners.Success<BeastDungeonOpenChestParameter>([this](const BaseServiceResponse& response) {
    // Counts and marks the new items before the event, so that listeners find both up to date.
    _equipData->OnOpenChestResponse(response.payload);
    RaiseEvent(EventConstant::BEAST_DUNGEON_BACKPACK_CHANGED);
  });
}

void BeastDungeonBackpack::Release() {
  // The listeners capture `this` and change the lists, so they end before the lists are released.
  _listeners.End();
  _rewardData->Release();
  _equipData->Release();
}

// Decides which rows concern this backpack: those of the player and of the same secret or ordinary
// run. Equipment goes to one list, all other types to the other; null means that the row is to be
// ignored.
BeastDungeonBackpackDataBase* BeastDungeonBackpack::ListOf(const DungeonPackageDatabaseCell& row) const {
  if (row.uid != ModuleRefer::PlayerModule().Uid() || row.is_secret != _secret) {
    return nullptr;
  }
  if (row.ItemType() == BeastDungeonBackpackItemType::Equip) {
    return _equipData.get();
  }
  return _rewardData.get();
}

// Applies one list method to each row of a batch. The list is chosen row by row, so one batch may
// change both. The logged number counts all rows, including those that ListOf then turns away.
void BeastDungeonBackpack::Follow(
    const char* change, const Rows& rows,
    void (BeastDungeonBackpackDataBase::*apply)(const BeastDungeonBackpackItemData::Row&)) {
  NLogger::LogChannel("BeastDungeonBackpack", "{0}{1}", change, rows.size());
  for (const auto& row : rows) {
    if (auto* list = ListOf(*row)) {
      (list->*apply)(row);
    }
  }
}

// False as long as there is no equip data.
bool BeastDungeonBackpack::IsEquipped(int32_t id) {
  const auto& worn = ModuleRefer::BeastDungeonModule().EquipData();
  return worn && worn->IsEquipped(id);
}

int32_t BeastDungeonBackpack::TakeawayMax() {
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_dungeon_take_reward_num", 0));
}
