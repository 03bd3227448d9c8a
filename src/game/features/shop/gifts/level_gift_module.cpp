// Follows the catalogue and the stronghold's level.
#include "game/features/shop/gifts/level_gift_module.h"

#include <algorithm>

#include "data/config/gifts.h"
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/startup/game_popup_module.h"
#include "util/format/player_prefs_ex.h"

REGISTER_MODULE(LevelGiftModule);

void LevelGiftModule::OnRegister() {
  Listen(ListenerSwitch::On);
}
void LevelGiftModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void LevelGiftModule::Listen(const ListenerSwitch& turn) {
  turn.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, To<&LevelGiftModule::OnStrongHoldLevelChanged>(this));
  turn.Event(EventConstant::IAP_LIST_UPDATE, To<&LevelGiftModule::UpdateLevelPackageCache>(this));
}

int32_t LevelGiftModule::LastNotifyLevel() {
  return PlayerPrefsEx::GetIntByUid("last_notify_level_package", 0);
}

bool LevelGiftModule::IsLevelPackage(const IAPPackageData& package) {
  const IapPackageGroupConfigCell* group = package.IapPackageGroupCell();
  return group && ConfigRefer::LevelGiftConfig().First([group](const LevelGiftConfigCell& gift) {
    return gift.IapPackageGroup == group->InternalId;
  });
}

std::shared_ptr<IAPPackageData> LevelGiftModule::GetLevelPackage(int32_t level) const {
  const auto found = std::ranges::find_if(_cachedLevelPackage, [level](const auto& package) {
    return package->IapPackageGroupCell()->ValidateValue_0 == level;
  });
  return found == _cachedLevelPackage.end() ? nullptr : *found;
}

void LevelGiftModule::OnStrongHoldLevelChanged(const IEvent&) {
  ModuleRefer::IAPModule().LoadIAPList(true);
}

void LevelGiftModule::UpdateLevelPackageCache(const IEvent&) {
  _cachedLevelPackage = ModuleRefer::IAPModule().PackageList.value_or(IAPPackageData::List());
  std::erase_if(_cachedLevelPackage,
                [](const auto& package) { return package->GetLeftTime() <= 0 || !IsLevelPackage(*package); });
  if (_shouldRemindPackageCanBuy == -1) {
    _shouldRemindPackageCanBuy = HasPackageCanBuy() ? 1 : 0;
  }
  CheckLevelGiftPackage();
  if (ShouldRemindPackageCanBuy()) {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::LEVEL_GIFT_HUD_POINT_UPDATE));
  }
}

void LevelGiftModule::CheckLevelGiftPackage() {
  if (!CityUtils::IsPlayerInCity()) {
    return;
  }
  for (int32_t level = LastNotifyLevel() + 1; level <= ModuleRefer::PlayerModule().StrongholdLevel();
       ++level) {
    if (GetLevelPackage(level) && ConfigRefer::IapPackageGroupConfig().HasLevelPackage(level)) {
      ++_shouldRemindPackageCanBuy;
      ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::RecommendLevelGiftIapUIMediator);
      return;
    }
  }
}
