// Keeps the bag's list in step with the player's things.
#include "game/features/inventory/inventory_module.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/db/package.h"
#include "framework/core/event_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/red_point_events.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/toast_module.h"
#include "net/requests/item.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(InventoryModule);

namespace {

void Tell(const char* event) {
  EventManager::Instance().TriggerEvent(GenericEvent(event));
}

}  // namespace

void InventoryModule::OnRegister() {
  BaseModule::OnRegister();
  ServiceManager::Instance().AddResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                 To<&InventoryModule::OnItemUsed>(this));
  DBRefer::PackageDatabase().OnAdd.Add(To<&InventoryModule::OnPackageAdd>(this));
  DBRefer::PackageDatabase().OnModify.Add(To<&InventoryModule::OnPackageModify>(this));
  DBRefer::PackageDatabase().OnDelete.Add(To<&InventoryModule::OnPackageRemove>(this));
}

void InventoryModule::OnRemove() {
  BaseModule::OnRemove();
  ServiceManager::Instance().RemoveResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                    To<&InventoryModule::OnItemUsed>(this));
  DBRefer::PackageDatabase().OnAdd.Remove(To<&InventoryModule::OnPackageAdd>(this));
  DBRefer::PackageDatabase().OnModify.Remove(To<&InventoryModule::OnPackageModify>(this));
  DBRefer::PackageDatabase().OnDelete.Remove(To<&InventoryModule::OnPackageRemove>(this));
}

const std::vector<InventoryModule::Entry>& InventoryModule::GetAllInventoryData() {
  PrepareData();
  return _allData;
}

bool InventoryModule::ShouldProcess(const Row& cell) {
  if (!cell || cell->uid != ModuleRefer::PlayerModule().Uid()) {
    return false;
  }
  const auto* item = cell->GetItemConfigCell();
  return item != nullptr && item->InventoryType == "inventory";
}

void InventoryModule::PrepareData() {
  if (!_allData.empty()) {
    return;
  }
  for (const Row& row : DBRefer::PackageDatabase().All()) {
    if (!ShouldProcess(row)) {
      continue;
    }
    const auto entry = std::make_shared<InventoryData>();
    entry->item = row;
    entry->lastCount = row->quantity;
    _allData.push_back(entry);
  }
  Sort();
}

void InventoryModule::Sort() {
  std::ranges::stable_sort(_allData, {},
                           [](const Entry& entry) { return entry->item->GetItemConfigCell()->Priority; });
}

std::vector<InventoryModule::Entry>::iterator InventoryModule::Find(int32_t i_item) {
  return std::ranges::find_if(_allData,
                              [i_item](const Entry& entry) { return entry->item->i_item == i_item; });
}

int32_t InventoryModule::GetRedPoint() {
  return static_cast<int32_t>(
      std::ranges::count_if(GetAllInventoryData(), [](const Entry& entry) { return entry->isNew; }));
}

void InventoryModule::UpdateRedPoint() {
  EventManager::Instance().TriggerEvent(RedPointEvent(HudRedPointId::ID_INVENTORY_CHANGED, GetRedPoint()));
}

void InventoryModule::RemoveRedPoint(const Entry& data) {
  if (std::ranges::find(_allData, data) != _allData.end()) {
    data->isNew = false;
    Tell(EventConstant::INVENTORY_UPDATE);
    UpdateRedPoint();
  }
}

void InventoryModule::ClearAllNews() {
  for (const Entry& entry : _allData) {
    entry->isNew = false;
  }
  UpdateRedPoint();
}

void InventoryModule::ClearSelected() {
  for (const Entry& entry : _allData) {
    entry->selected = false;
  }
}

void InventoryModule::OnPackageAdd(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  if (const auto found = Find(row->i_item); found != _allData.end()) {
    (*found)->item = row;
  } else {
    const auto entry = std::make_shared<InventoryData>();
    entry->item = row;
    entry->isNew = true;
    _allData.push_back(entry);
  }
  Sort();
  Tell(EventConstant::INVENTORY_REFRESH);
  UpdateRedPoint();
}

void InventoryModule::OnPackageModify(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  if (const auto found = Find(row->i_item); found != _allData.end()) {
    InventoryData& entry = **found;
    entry.isNew |= entry.lastCount < row->quantity;
    entry.lastCount = row->quantity;
    Tell(EventConstant::INVENTORY_UPDATE);
  }
  UpdateRedPoint();
}

void InventoryModule::OnPackageRemove(const Row& row) {
  if (!ShouldProcess(row)) {
    return;
  }
  if (const auto found = Find(row->i_item); found != _allData.end()) {
    _allData.erase(found);
  }
  UpdateRedPoint();
  Tell(EventConstant::INVENTORY_REFRESH);
}

void InventoryModule::UseItemInBagView(int32_t itemId, int64_t amount, Lockable lockable, std::any userData) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  if (item == nullptr) {
    return;
  }
  if (item->Type == "allianceteleport" && !ModuleRefer::PlayerModule().IsInAllince()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("relocator_alliance_cannot_use_join"));
    return;
  }
  UseItemNotBagView(itemId, amount, lockable, std::move(userData));
}

void InventoryModule::UseItemNotBagView(std::shared_ptr<ItemUseItemParameter> param, Lockable lockable,
                                        std::any userData) {
  ServiceManager::Instance().Send(std::move(param), lockable, std::move(userData));
}

void InventoryModule::UseItemNotBagView(int32_t itemId, int64_t amount, Lockable lockable,
                                        std::any userData) {
  UseItemNotBagView(std::make_shared<ItemUseItemParameter>(itemId, amount), lockable, std::move(userData));
}

void InventoryModule::RequestItemCompose(int32_t i_item_compose, int64_t amount, Lockable lockable,
                                         std::any userData) {
  ServiceManager::Instance().Send(std::make_shared<ItemComposeParameter>(i_item_compose, amount), lockable,
                                  std::move(userData));
}

void InventoryModule::RequestItemQuickCompose(int32_t i_item_compose, int64_t amount, const Amounts& shopMap,
                                              Lockable lockable, std::any userData) {
  Json offers = Json::Object();
  for (const auto& [offer, count] : shopMap) {
    offers.Set(std::to_string(offer), count);
  }
  ServiceManager::Instance().Send(
      std::make_shared<ItemBuyAndComposeParameter>(i_item_compose, amount, offers), lockable,
      std::move(userData));
}

void InventoryModule::OnItemUsed(bool result, const BaseServiceResponse& response) {
  if (!result || !response.payload.IsObject()) {
    return;
  }
  const auto used = static_cast<int32_t>(response.payload["consume_item_id"].AsLong());
  const auto* item = ConfigRefer::ItemlistConfig().Find(used);
  if (item != nullptr) {
    ModuleRefer::ToastModule().AddBasicToast(
        item->ImageCentral, Utils::I18N("toast_item_used_title"),
        Utils::I18N("toast_item_used_description", "0", item->LocName(), "1",
                    response.payload["consume_item_amount"].AsLong()));
  }
  EventManager::Instance().TriggerEvent(ItemUseEvent(used));
  if (item != nullptr && item->Type == "beginnerteleport") {
    Utils::RestartGame();
  }
}
