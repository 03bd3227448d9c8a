// The inventory module's part in using and composing items: checks before, requests, and what follows an
// answer.
#include "base/parse_number.h"
#include "data/config/items.h"
#include "data/db/city.h"
#include "data/db/package.h"
#include "game/base/amounts_json.h"
#include "game/base/economy_events.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/daily/chests/parameters.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/kingdom/kingdom_map_module.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/parameters.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/toast_module.h"
#include "game/ui/whereabouts.h"
#include "net/requests/item.h"

namespace {

// Serves both as the item type that UseItemInBagView compares with and as an argument in the
// search for a place on the map.
constexpr const char* AllianceTeleport = "allianceteleport";

/// The answer leads to the map.
void HandleBeforeAllianceTeleport() {
  const auto& player = ModuleRefer::PlayerModule();
  // Without an alliance there is only a toast and no request. A member without a city gets
  // neither.
  if (!player.IsInAllince()) {
    Toast("relocator_alliance_cannot_use_join");
  } else if (player.City()) {
    // The whole screen is locked and not only the button that was tapped.
    ModuleRefer::KingdomMapModule().FindMapSlot4Teleport(player.City()->kid, AllianceTeleport,
                                                         Lockable::Screen(), std::string(AllianceTeleport));
  }
}

/// A map that has never been looked at has no properties yet: the server draws them first.
void OpenTreasureMap(int32_t itemId) {
  const auto map = DBRefer::PackageDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), itemId);
  // The package may hold no cell for this map, and then nothing opens.
  if (!map) {
    return;
  }
  // Holds the id by value, because it may run only after an answer, when this function has long
  // returned.
  const auto show = [itemId] { Open<IntelligenceMonsterUIMediator>({.itemId = itemId, .showClose = true}); };
  // With properties the window opens at once. With none, the module is given the same step to run
  // later.
  map->PropertyCount() != 0 ? show() : ModuleRefer::IntelligenceModule().Open(itemId, show);
}

void HandleBeforeTreasuryMapAttack(int32_t itemId) {
  // Nothing is asked of the server for a map the player does not have.
  if (DBRefer::PackageDatabase().GetUserItemCount(itemId) <= 0) {
    return;
  }
  // The map is looked up in the package only after a successful answer; a failed one ends the
  // matter here.
  ModuleRefer::IntelligenceModule().GetMapList([itemId](bool success, const BaseServiceResponse&) {
    if (success) {
      OpenTreasureMap(itemId);
    }
  });
}

void HandleRandomTeleport() {
  // Dialogs and popups are closed first, so that they do not cover the place the view goes to.
  // This happens even if there is no city to go to.
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  if (const auto& city = ModuleRefer::PlayerModule().City()) {
    // The city is read now, after the use has been answered, and not when the request was sent.
    GotoUtils::GotoMapLocation(Coordinate(city->kid, city->map_x, city->map_y));
  }
}

/// Whoever uses it sees his city elsewhere next, and begins nothing else until then.
bool LeadsAway(int32_t itemId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  // The same two types as in HandleAfterItemUsed. A new type that moves the city belongs in both
  // places: here for the lock, there for what follows.
  return item != nullptr &&
         (item->Type == ItemType::RANDOM_TELEPORT || item->Type == ItemType::BEGINNERTELEPORT);
}

void HandleAfterItemUsed(const ItemlistConfigCell& item) {
  if (item.Type == ItemType::RANDOM_TELEPORT) {
    HandleRandomTeleport();
  } else if (item.Type == ItemType::BEGINNERTELEPORT) {
    Utils::RestartGame();
  }
}

}  // namespace

std::optional<SentRequest> InventoryModule::UseItemInBagView(int32_t itemId, int64_t amount,
                                                             Lockable lockable, std::any userData) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  if (item == nullptr) {
    return std::nullopt;
  }
  // Three types open something of their own and send no use from here, so the amount, the lockable
  // and the user data go unused for them. They end in the nullopt at the bottom, from which a
  // caller can tell that there is no request to wait for.
  if (item->Type == AllianceTeleport) {
    HandleBeforeAllianceTeleport();
  } else if (item->Type == ItemType::TREASURY_MAP_ATTACK) {
    HandleBeforeTreasuryMapAttack(itemId);
  } else if (item->Type == ItemType::ITEM_TYPE_CHOOSECHEST) {
    Open<ChooseChestUIMediator>({.item_id = itemId});
  } else {
    return UseItemNotBagView(itemId, amount, lockable, std::move(userData));
  }
  return std::nullopt;
}

SentRequest InventoryModule::UseItemNotBagView(std::shared_ptr<ItemUseItemParameter> param, Lockable lockable,
                                               std::any userData) {
  // The item id has to be read before the next line moves the parameter away. For an item that
  // leads away, the whole screen takes the place of the lockable that was given.
  const Lockable locked = LeadsAway(static_cast<int32_t>(param->i_item)) ? Lockable::Screen() : lockable;
  const SentRequest request(std::move(param), locked, std::move(userData));
  // The whereabouts are noted when the request is sent and compared when the answer comes. This
  // decides whether the player still waits in the same place for what he receives.
  return request.Then(this, [this, here = Whereabouts()](const BaseServiceResponse& response) {
    OpenInventoryManifest(response, here.IsSame());
  });
}

SentRequest InventoryModule::UseItemNotBagView(int32_t itemId, int64_t amount, Lockable lockable,
                                               std::any userData) {
  // Goes through the overload above, so that the lock and the list of what was received are the
  // same for both.
  return UseItemNotBagView(std::make_shared<ItemUseItemParameter>(itemId, amount), lockable,
                           std::move(userData));
}

SentRequest InventoryModule::RequestItemCompose(int32_t i_item_compose, int64_t amount, Lockable lockable,
                                                std::any userData) {
  // Unlike a use, composing adds no step of its own for the answer; what should follow is up to
  // the caller, through the returned request.
  return SendRequest(ItemComposeParameter(i_item_compose, amount), lockable, std::move(userData));
}

SentRequest InventoryModule::RequestItemQuickCompose(int32_t i_item_compose, int64_t amount,
                                                     const Amounts& shopMap, Lockable lockable,
                                                     std::any userData) {
  return SendRequest(ItemBuyAndComposeParameter(i_item_compose, amount, AmountsToJson(shopMap)), lockable,
                     std::move(userData));
}

void InventoryModule::OnItemUseItemCallback(const BaseServiceResponse& response) {
  // Without an object there is no telling what was used, so neither the toast nor the event
  // follows.
  if (!response.payload.IsObject()) {
    return;
  }
  const int32_t used = response.payload["consume_item_id"].AsInt();
  const auto* item = ConfigRefer::ItemlistConfig().Find(used);
  // Only the toast and the last step need the config cell.
  if (item != nullptr) {
    ModuleRefer::ToastModule().AddBasicToast(
        item->ImageCentral, Utils::I18N("toast_item_used_title"),
        Utils::I18N("toast_item_used_description", "0", item->LocName(), "1",
                    AmountFormat::Whole(response.payload["consume_item_amount"].AsLong())));
  }
  // Raised for an item unknown to the config as well. It comes before HandleAfterItemUsed, which
  // may restart the game; the other way round, listeners could miss it.
  RaiseEvent(ItemUseEvent(used));
  if (item != nullptr) {
    HandleAfterItemUsed(*item);
  }
}

void InventoryModule::OpenInventoryManifest(const BaseServiceResponse& response, bool isAwaited) {
  InventoryManifestParameter received;
  for (const Json::Member& member : response.payload.Members()) {
    const int32_t itemId = ParseInt(member.Key());
    // The payload mixes what was received with other members, and only a key that parses to 1 or
    // more counts as an item. If an id comes twice, the first amount stands and the item is listed
    // once.
    if (itemId >= 1 && received.Items.Find(itemId) == nullptr) {
      received.Items[itemId] = member.value.AsLong();
      // Items gives the amount for an id, while ItemsList keeps the order of the payload. Both
      // have to be filled together.
      received.ItemsList.push_back(itemId);
    }
  }
  // A use that yields no items opens no window.
  if (received.ItemsList.empty()) {
    return;
  }
  // Opens at once only if the player is still where he was when he used the item. Otherwise the
  // popup module gets the list, together with the names of the bag and of the window that shows
  // it.
  if (isAwaited) {
    Open<InventoryManifestMediator>(std::move(received));
  } else {
    ModuleRefer::GamePopupModule().ShowAwaited(UINameConstant::InventoryMediator,
                                               UINameConstant::InventoryManifestMediator,
                                               AsParameter(std::move(received)));
  }
}
