// Orders the player's chips, and carries out what the windows ask for.
#include "game/features/equipment/gems/equipment_stone_module.h"

#include <algorithm>

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "framework/core/sound_manager.h"
#include "game/base/item_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/equipment/chips/chip_selection.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/inventory/item_view/drawing_item.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "game/features/inventory/items/single_item_use_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/gem.h"

REGISTER_MODULE(EquipmentStoneModule);

namespace {

EquipmentStoneModule& Stones() {
  return ModuleRefer::EquipmentStoneModule();
}

int32_t TypePriority(const LordGemMainConfigCell& gem) {
  return ColumnOr(gem.Type2Cell(), &LordGemTypeConfigCell::Priority);
}

int32_t QualityOf(const LordGemMainConfigCell& gem) {
  return ColumnOr(gem.GetItem(), &ItemlistConfigCell::Quality);
}

/// Sorts chips by keys of their rows, the highest first; equal ones keep their order.
template <class List, class Gem, class Key>
void SortDown(List& chips, Gem gemOf, Key keyOf) {
  // The row is dereferenced for each comparison, so chips without one must be removed before
  // sorting.
  std::ranges::stable_sort(chips, std::greater(), [&](const auto& chip) { return keyOf(*gemOf(chip)); });
}

// The tuple compares from left to right: quality 5 at level 1 comes before quality 4 at level 9.
// Type priority decides between equal qualities, and the level comes last.
std::tuple<int32_t, int32_t, int32_t> ByQuality(const LordGemMainConfigCell& gem) {
  return {QualityOf(gem), TypePriority(gem), gem.Level};
}

// This order is used within a single type, where the type's priority would decide nothing. Here
// the level outweighs the quality.
std::tuple<int32_t, int32_t> ByLevel(const LordGemMainConfigCell& gem) {
  return {gem.Level, QualityOf(gem)};
}

LordGemMainConfigCell* GemOfRow(const EquipmentStoneModule::PackageRow& row) {
  return Stones().GetGemConfigCellByDBCell(row);
}

/// News of a chip open where the player looks at his chips.
void Announce(const char* news, ItemViewResultParameter result) {
  // The depot takes precedence when it is open; otherwise the news is bound to the chip window of
  // the equipment.
  const bool isAtPiece = UIManager::Instance().IsOpened(UINameConstant::EquipmentsStoneUIMediator);
  ModuleRefer::GamePopupModule().ShowOnlyIn(
      isAtPiece ? UINameConstant::EquipmentsStoneUIMediator : UINameConstant::EQChipUIMediator, news,
      AsParameter(std::move(result)));
}

}  // namespace

void EquipmentStoneModule::OnRegister() {
  // Both kinds of upgrade, in the bag and in a piece, share one handler. It learns which chip was
  // meant from the item id that SendGemUpgradeMessage attaches as user data.
  Listen().Success<GemUpgradeParameter>(&EquipmentStoneModule::OnUpgradeCallBack);
  Listen().Success<GemUpgradeByEquipmentParameter>(&EquipmentStoneModule::OnUpgradeCallBack);
  Listen().Success<GemActivateParameter>(&EquipmentStoneModule::OnGemActiveCallBack);
}

const std::shared_ptr<EQChipSelectData>& EquipmentStoneModule::EQChipSelectedData() {
  // Created at the first request for it, so callers always get an object. They share that one
  // object through the pointer.
  if (!chipSelectedData) {
    chipSelectedData = std::make_shared<EQChipSelectData>();
  }
  return chipSelectedData;
}

// ---- Chips ----

LordGemMainConfigCell* EquipmentStoneModule::GetGemConfigCellByItem(const ItemlistConfigCell* item) const {
  // Chip rows are keyed by the item id written as text: item 1203 is found under "1203".
  return item ? ConfigRefer::LordGemMainConfig().Find(std::to_string(item->InternalId)) : nullptr;
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemConfigCellByItem(int32_t i_item) const {
  // Ids of 0 or less give null without a search. Callers rely on this for a missing next level and
  // for the 0 that ChipIn returns for an empty slot.
  return i_item > 0 ? GetGemConfigCellByItem(ConfigRefer::ItemlistConfig().Find(i_item)) : nullptr;
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemConfigCellByDBCell(const PackageRow& db_cell) const {
  return db_cell ? GetGemConfigCellByItem(db_cell->i_item) : nullptr;
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemUpMaxConfigCellByItem(
    const ItemlistConfigCell* item) const {
  auto* gem = GetGemConfigCellByItem(item);
  // Follows Next, which is an item id, until no further chip is found. The number of steps is
  // capped by the number of rows, so that rows pointing at each other in a circle end the loop
  // instead of hanging it.
  for (size_t steps = 0; gem && steps < ConfigRefer::LordGemMainConfig().Count(); ++steps) {
    auto* next = GetGemConfigCellByItem(gem->Next);
    if (!next) {
      break;
    }
    gem = next;
  }
  return gem;
}

LordGemMainConfigCell* EquipmentStoneModule::GetGemOfDrawing(int32_t i_drawing) const {
  // A chip without a drawing would match a search for 0, so 0 is answered with null first.
  return i_drawing == 0 ? nullptr
                        : ConfigRefer::LordGemMainConfig().First(
                              [=](const LordGemMainConfigCell& gem) { return gem.Drawing == i_drawing; });
}

std::vector<EquipmentStoneModule::PackageRow> EquipmentStoneModule::PackageGems() const {
  auto rows = DBRefer::PackageDatabase().GetItemListByType(ItemType::GEM);
  // Dropping the rows without a chip row here lets the sorting and filtering below dereference
  // GemOfRow without a check.
  std::erase_if(rows, [](const PackageRow& row) { return GemOfRow(row) == nullptr; });
  return rows;
}

std::vector<EquipmentStoneModule::PackageRow> EquipmentStoneModule::GetGemOrderList() const {
  auto rows = PackageGems();
  SortDown(rows, &GemOfRow, &ByQuality);
  return rows;
}

std::vector<EquipmentGemData> EquipmentStoneModule::GetGemOrderList(
    std::vector<EquipmentGemData> source_list) const {
  // The list is taken by value, so filtering and sorting leave the caller's own list as it was.
  // Unknown chips go first, because the sort dereferences their rows.
  const auto gemOf = [this](const EquipmentGemData& chip) { return GetGemConfigCellByItem(chip.i_item); };
  std::erase_if(source_list, [&](const EquipmentGemData& chip) { return gemOf(chip) == nullptr; });
  SortDown(source_list, gemOf, &ByQuality);
  return source_list;
}

std::vector<EquipmentStoneModule::PackageRow> EquipmentStoneModule::GetGemOrderListByType(
    int32_t type) const {
  auto rows = GetGemOrderList();
  // Filtering after the sort keeps the order by quality. The overload that takes the type's text
  // id sorts by level instead.
  std::erase_if(rows, [=](const PackageRow& row) { return GemOfRow(row)->Type != type; });
  return rows;
}

std::vector<EquipmentStoneModule::PackageRow> EquipmentStoneModule::GetGemOrderListByType(
    const std::string& type) const {
  auto rows = PackageGems();
  std::erase_if(rows, [&](const PackageRow& row) {
    // A chip whose type has no row can't match a text id and is removed.
    const auto* own = GemOfRow(row)->Type2Cell();
    return own == nullptr || own->Id != type;
  });
  SortDown(rows, &GemOfRow, &ByLevel);
  return rows;
}

int32_t EquipmentStoneModule::ChipIn(int32_t i_equipment, int32_t slot) const {
  // The id names a row of the config, while owned equipment is found by group, so the piece is
  // looked up first to get its group.
  const auto* piece = ConfigRefer::EquipmentMainConfig().Find(i_equipment);
  const auto owned = piece ? ModuleRefer::EquipmentModule().FindOwned(piece->EquipmentGroup) : nullptr;
  // Slots count from 1 here but from 0 in the owned piece, so slot 1 reads index 0. A negative id
  // is raised to 0, which leaves 0 as the one answer for an empty slot, an unknown piece and a
  // piece that isn't owned.
  return owned ? std::max(0, owned->GetGemIdBySlot(slot - 1)) : 0;
}

int32_t EquipmentStoneModule::GetGemHaveByType(const std::string& type) const {
  // This counts rows of the bag and not single chips: a stack of five adds one.
  return static_cast<int32_t>(GetGemOrderListByType(type).size());
}

// ---- Drawings, and what is enough ----

bool EquipmentStoneModule::GemBookIsActive(int32_t i_drawing) const {
  const auto& lord = ModuleRefer::PlayerModule().UserInfoExt();
  // Without the extended user info no drawing counts as active.
  return lord && std::ranges::count(lord->ActivatedGemBookList, i_drawing) > 0;
}

bool EquipmentStoneModule::EnoughActiveGemBook(int32_t i_drawing) const {
  const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(i_drawing);
  return drawing && ModuleRefer::SingleItemUseModule().GetLackItems(drawing->ActivateItem).empty();
}

bool EquipmentStoneModule::EnoughBuildGemBook(int32_t i_gem) const {
  const auto* gem = ConfigRefer::LordGemMainConfig().Find(i_gem);
  return gem && ModuleRefer::ResourceModule().GetLackResources(gem->ResourceConsumeProduct).empty();
}

bool EquipmentStoneModule::EnoughUpGradeGem(int32_t i_gem) const {
  const auto* gem = ConfigRefer::LordGemMainConfig().Find(i_gem);
  // A chip at its last level has no next row and is never enough, whatever the player owns. Owning
  // exactly the needed amount suffices.
  return gem && gem->Next2Cell() &&
         ModuleRefer::ResourceModule().GetResourceAmount(ResourceConstant::LORD_EQUIPMENT_STONE) >=
             gem->GetNextNeedEXP();
}

int32_t EquipmentStoneModule::GetGemNotification(int32_t i_gem, int32_t type) {
  // Without equipment there is no slot to put a chip into, so no hint is given.
  if (!EQChipSelectData::HaveEquipemnt()) {
    return 0;
  }
  const auto* inlaid = i_gem == 0 ? nullptr : ConfigRefer::LordGemMainConfig().Find(i_gem);
  // Each slot in a window asks, and chips are a small part of a full bag.
  const auto isBetter = [=](const LordGemMainConfigCell& gem) {
    // In an empty slot every chip of the type is better. Otherwise the rating must be strictly
    // higher: against an inlaid chip rated 30, another 30 gives no hint and a 31 does.
    return gem.Type == type && (inlaid == nullptr || gem.RatingLevel > inlaid->RatingLevel);
  };
  // The cheap comparison runs before the lookup in the bag, and the search stops at the first
  // match. The result becomes 1 or 0, so it tells that a better chip exists and not how many.
  return ConfigRefer::LordGemMainConfig().First([&](const LordGemMainConfigCell& gem) {
    return isBetter(gem) && DBRefer::PackageDatabase().GetUserItemCount(gem.GetItemID()) > 0;
  }) != nullptr;
}

// ---- Requests ----

void EquipmentStoneModule::DoUpGradeAlert(int32_t i_item, int32_t i_equipment, int32_t i_slot,
                                          Lockable lockable) {
  const auto* gem = GetGemConfigCellByItem(i_item);
  const auto* exp = ConfigRefer::ResourceMainConfig().Find(ResourceConstant::LORD_EQUIPMENT_STONE);
  if (gem == nullptr || exp == nullptr) {
    return;
  }
  // With 500 needed and 350 owned, 150 are lacking. Zero or less means that the player can pay in
  // full, and the upgrade goes out without diamonds or a question.
  const int64_t lacking =
      gem->GetNextNeedEXP() - ModuleRefer::ResourceModule().GetResourceAmount(exp->InternalId);
  if (lacking <= 0) {
    return SendGemUpgradeMessage(i_item, i_equipment, i_slot, 0, lockable);
  }
  // Without a rate for diamonds the shortfall can't be bought, so a toast ends the matter before a
  // price is worked out.
  if (!(exp->QuickBuyPerDiamond > 0)) {
    return Toast("toast_not_enough_material");
  }
  const int64_t price = FormulaHelper::Resources2Diamond({{exp->InternalId, lacking}});
  ResourceNotEnoughParameter shortfall;
  shortfall.LocSecondryTitle = Utils::I18N("construction_build_resource_not_enough");
  shortfall.LocDescription = exp->LocDescription();
  shortfall.LocBtnText = Utils::I18N("id_uppercase_microchip_upgrade");
  shortfall.AddLackResource(exp->InternalId, lacking);
  // The ids and the price are copied into the callback, so the player pays what was worked out
  // when the question was opened. The answer may come much later, and for a chip in a piece
  // SendGemUpgradeMessage checks the slot again before it sends anything.
  shortfall.callback = Weakly<bool>(this, [=, this](bool isAgreed) {
    if (isAgreed) {
      SendGemUpgradeMessage(i_item, i_equipment, i_slot, price, lockable);
    }
  });
  Open<ResourceNotEnoughMediator>(std::move(shortfall));
}

SentRequest EquipmentStoneModule::SendGemSelMessage(int32_t i_gem_item, int64_t amount, int32_t i_equipment,
                                                    int32_t slot, Lockable lockable) {
  // A chip in the bag has the piece -1 and is sold by amount. In a piece the slot identifies the
  // single chip, and the amount is ignored.
  if (i_equipment < 1) {
    return SendRequest(GemSellParameter(i_gem_item, amount), lockable);
  }
  return SendRequest(GemSellOnEquipmentParameter(i_gem_item, i_equipment, slot), lockable,
                     EQChipSelectedData());
}

void EquipmentStoneModule::SendGemUpgradeMessage(int32_t i_item, int32_t i_equipment, int32_t i_slot,
                                                 int64_t diamond, Lockable lockable) {
  // The item id goes along as user data because the handler of the answer needs the level from
  // before the upgrade.
  if (i_equipment < 1 || i_slot < 0) {
    SendRequest(GemUpgradeParameter(i_item, diamond), lockable, i_item);
  } else if (ChipIn(i_equipment, i_slot) == i_item) {
    SendRequest(GemUpgradeByEquipmentParameter(i_equipment, i_slot, diamond), lockable, i_item);
  }
}

void EquipmentStoneModule::SendGemRemoveMessage(int32_t i_item, int32_t i_equipment, int32_t slot,
                                                Lockable lockable) {
  DoWhenFree(lockable, [=, this] {
    // The slot is read when the control is free again and not at the press, because a request
    // under way may have changed the chip in it.
    const int32_t chip = ChipIn(i_equipment, slot);
    if (IsRaisedFrom(GetGemConfigCellByItem(i_item), chip)) {
      // The request names the chip found in the slot, whose id can differ from i_item after an
      // upgrade.
      SendRequest(GemDisassembleParameter(chip, i_equipment, slot), lockable).Then(this, [this, slot] {
        ChangeSlotID = slot;
      });
    }
  });
}

void EquipmentStoneModule::SetIntoSlot(int32_t i_item, int32_t i_equipment, int32_t slot, Lockable lockable) {
  // An occupied slot needs one request that names both the old and the new chip; an empty one
  // takes a plain inlay.
  const int32_t inlaid = ChipIn(i_equipment, slot);
  if (inlaid > 0) {
    SendRequest(GemReplaceParameter(inlaid, i_item, i_equipment, slot), lockable);
  } else {
    SendGemInlayMessage(i_item, i_equipment, slot, lockable);
  }
}

SentRequest EquipmentStoneModule::SendGemInlayMessage(int32_t i_item, int32_t i_equipment, int32_t slot,
                                                      Lockable lockable, std::any userData) {
  return SendRequest(GemInlayParameter(i_item, i_equipment, slot), lockable, std::move(userData))
      .Then(this, [this, slot] {
        // The choice for installing is dropped once the request is answered and not when it is
        // sent, and the changed slot is noted together with it.
        SelectedItemData_Install = nullptr;
        ChangeSlotID = slot;
      });
}

void EquipmentStoneModule::SendGemActive(int32_t i_material, int64_t diamond, Lockable lockable) {
  SendRequest(GemActivateParameter(i_material, diamond), lockable, i_material);
}

void EquipmentStoneModule::SendGemCompose(int32_t i_gem, int64_t diamond, int32_t i_equipment, int32_t slot,
                                          Lockable lockable) {
  // The announcement hangs on this very request, since it needs the piece and slot, which the user
  // data doesn't carry. Upgrades and activations are announced by the listeners set up in
  // OnRegister.
  SendRequest(GemComposeParameter(i_gem, diamond), lockable, i_gem).Then(this, [=, this] {
    AnnounceComposed(i_gem, i_equipment, slot);
  });
}

// ---- Answers ----

void EquipmentStoneModule::OnUpgradeCallBack(const BaseServiceResponse& response) {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE);
  // The attached id is that of the chip before the upgrade. If it is missing or has no chip row,
  // the sound still plays but nothing is announced.
  const auto* item = response.UserDataAs<int32_t>();
  const auto* former = item ? GetGemConfigCellByItem(*item) : nullptr;
  // The former chip must have a next level, as the announcement is built from the former row
  // alone.
  if (former != nullptr && former->HasNextLevel()) {
    Announce(UINameConstant::ItemViewUpgradeUIMediator, ItemViewResultParameter::Upgraded(*former));
  }
}

void EquipmentStoneModule::OnGemActiveCallBack(const BaseServiceResponse& response) {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_BEAST_EQUIPMENT_ENHANCE);
  // The id attached by SendGemActive is used as the key of a drawing, and an unknown one gives no
  // announcement.
  const auto* drawing = response.UserDataAs<int32_t>();
  if (drawing != nullptr && ConfigRefer::ItemDrawingConfig().Find(*drawing)) {
    Announce(UINameConstant::ItemViewUnlockUIMediator, ItemViewResultParameter::Activated(*drawing));
  }
}

void EquipmentStoneModule::AnnounceComposed(int32_t i_gem, int32_t i_equipment, int32_t slot) {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT);
  // The news carries a button to insert the new chip, which needs its item id, whereas i_gem is
  // the key of the chip's row.
  if (const auto* gem = ConfigRefer::LordGemMainConfig().Find(i_gem)) {
    Announce(UINameConstant::ItemViewForgeUIMediator,
             ItemViewResultParameter::Forged(*gem, Utils::I18N("id_uppercase_insert"),
                                             Weakly(this, [=, this, item = gem->GetItemID()] {
                                               // The test runs when the button is pressed, as the
                                               // slot may have changed since. A chip composed
                                               // without a piece has no slot to go to, and one that
                                               // already sits there needs no second request.
                                               if (i_equipment > 0 && ChipIn(i_equipment, slot) != item) {
                                                 SetIntoSlot(item, i_equipment, slot, Lockable::Screen());
                                               }
                                             })));
  }
}
