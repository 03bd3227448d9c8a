// Follows the catalogue and the stronghold's level.
#include "game/features/shop/gifts/level_gift_module.h"

#include <algorithm>

#include "data/config/gifts.h"
#include "data/config/purchase.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/city.h"
#include "util/format/player_prefs_ex.h"

REGISTER_MODULE(LevelGiftModule, Wake::BeforeFirstData);

namespace {

constexpr const char* LastNotifyKey = "last_notify_level_package";
constexpr const char* DailyRemindKey = "level_gift_daily_remind";

int32_t ReachedLevel() {
  return ModuleRefer::PlayerModule().StrongholdLevel();
}

// Has to be in ascending order, as GetGiftState searches it by halves.
std::vector<int32_t> ClaimedLevels() {
  return DBRefer::CityExtDatabase().GetLevelGiftRecord(ModuleRefer::PlayerModule().Uid());
}

// Needs a package that has a group; neither is tested here.
int32_t LevelOf(const std::shared_ptr<IAPPackageData>& package) {
  return package->IapPackageGroupCell()->ValidateValue_0;
}

}  // namespace

// A stronghold change only asks for a new catalogue. The cached packages are replaced on
// IAP_LIST_UPDATE.
void LevelGiftModule::OnRegister() {
  Listen().Event(EventConstant::CITY_STRONG_HOLD_CHANGED, [] { ModuleRefer::IAPModule().ReloadIAPList(); });
  Listen().Event(EventConstant::IAP_LIST_UPDATE, &LevelGiftModule::UpdateLevelPackageCache);
  Listen().Success<CityRewardLevelGiftParameter>([](const BaseServiceResponse& response) {
    // This is the level that Claim attached to its request. Without it, or without a gift for it,
    // nothing flies in.
    const auto* level = response.UserDataAs<int32_t>();
    if (const LevelGiftConfigCell* gift = level ? GetGift(*level) : nullptr) {
      FlyIn(gift->Reward);
    }
  });
}

SentRequest LevelGiftModule::Claim(int32_t level, Lockable lockable) {
  // The level goes in twice: for the server, and as user data for the success handler in
  // OnRegister.
  return SendRequest(CityRewardLevelGiftParameter(level), lockable, level);
}

int32_t LevelGiftModule::MaxLevel() {
  constexpr int32_t UsualMaxLevel = 30;
  const auto stronghold = ModuleRefer::PlayerModule().Stronghold();
  // Falls back to the usual maximum while there is no stronghold to ask.
  return stronghold ? stronghold->MaxConfiguredLevel() : UsualMaxLevel;
}

const LevelGiftConfigCell* LevelGiftModule::GetGift(int32_t level) {
  // The table is keyed by text, so level 7 is looked up as "7".
  return ConfigRefer::LevelGiftConfig().Find(std::to_string(level));
}

// Claimed is tested first, or a claimed level would count as ready. With level 5 reached and 1 to
// 3 claimed, 2 is opened, 4 ready and 6 closed.
LevelGiftState LevelGiftModule::GetGiftState(int32_t level) {
  if (std::ranges::binary_search(ClaimedLevels(), level)) {
    return LevelGiftState::LevelGift_Opened;
  }
  return ReachedLevel() >= level ? LevelGiftState::LevelGift_Ready : LevelGiftState::LevelGift_Close;
}

bool LevelGiftModule::HasGiftCanOpen() {
  // Relies on one gift for each level from 1 up: 4 claims at level 5 leave one open.
  return std::ssize(ClaimedLevels()) < ReachedLevel();
}

bool LevelGiftModule::IsMaxLevelGift() {
  return ReachedLevel() == MaxLevel();
}

// Picks the lowest ready gift, then the level of a package on sale, then the level after the
// reached one, capped at the last. With 30 levels, 12 reached gives 13 and 30 gives 30.
int32_t LevelGiftModule::GetFirstActiveLevelGift() const {
  const int32_t last = MaxLevel();
  for (int32_t level = 1; level <= last; ++level) {
    if (GetGiftState(level) == LevelGiftState::LevelGift_Ready) {
      return level;
    }
  }
  return HasPackageCanBuy() ? GetLatestPackage() : std::min(last - 1, ReachedLevel()) + 1;
}

int32_t LevelGiftModule::GetNextActiveLevelGift(int32_t level) {
  const int32_t last = MaxLevel();
  bool isAnyClosed = false;
  for (int32_t step = 0; step < last; ++step) {
    // Goes round the levels, starting after the given one and ending with it. With 30 levels and
    // 29 given, the candidates are 30, 1, 2 and so on up to 29.
    const int32_t candidate = (level + step) % last + 1;
    const LevelGiftState state = GetGiftState(candidate);
    if (state == LevelGiftState::LevelGift_Ready) {
      return candidate;
    }
    isAnyClosed = isAnyClosed || state == LevelGiftState::LevelGift_Close;
  }
  // With nothing ready, the view stays where it is, or goes to the last level once every gift is
  // claimed.
  return isAnyClosed ? level : last;
}

bool LevelGiftModule::IsLevelPackage(const IAPPackageData& package) {
  const IapPackageGroupConfigCell* group = package.IapPackageGroupCell();
  return group && ConfigRefer::LevelGiftConfig().First([group](const LevelGiftConfigCell& gift) {
    return gift.IapPackageGroup == group->InternalId;
  });
}

std::shared_ptr<IAPPackageData> LevelGiftModule::GetLevelPackage(int32_t level) const {
  const auto found = std::ranges::find(_cachedLevelPackage, level, &LevelOf);
  return found == _cachedLevelPackage.end() ? nullptr : *found;
}

int64_t LevelGiftModule::GetLevelPackageLeftTime(int32_t level) const {
  const auto package = GetLevelPackage(level);
  return package ? package->GetLeftTime() : 0;
}

int32_t LevelGiftModule::GetLatestPackage() const {
  // The first package in the catalogue's order; -1 if none can be bought.
  return HasPackageCanBuy() ? LevelOf(_cachedLevelPackage.front()) : -1;
}

void LevelGiftModule::GoLevelPackage(std::shared_ptr<IAPPackageData> package) {
  if (package) {
    Open<IAPRecommendUIMediator>({.activePackageData = std::move(package)});
  }
}

void LevelGiftModule::UpdateLevelPackageCache() {
  _cachedLevelPackage = ModuleRefer::IAPModule().LevelGiftPackage();
  // -1 means that no catalogue has been seen yet. It must be replaced before
  // CheckLevelGiftPackage, whose increment would turn -1 into 0 and so lose the reminder.
  if (_shouldRemindPackageCanBuy == -1) {
    _shouldRemindPackageCanBuy = HasPackageCanBuy() ? 1 : 0;
  }
  CheckLevelGiftPackage();
  if (ShouldRemindPackageCanBuy()) {
    RaiseEvent(EventConstant::LEVEL_GIFT_HUD_POINT_UPDATE);
  }
}

void LevelGiftModule::CheckLevelGiftPackage() {
  // Outside the city nothing is recorded, so the news is found again by a later update.
  if (!CityUtils::IsPlayerInCity()) {
    return;
  }
  const bool hasNews = std::ranges::any_of(_cachedLevelPackage, [](const auto& package) {
    const int32_t level = LevelOf(package);
    // If 5 was notified last and 8 is reached, packages for 6, 7 and 8 are news. The mark isn't
    // moved here, so they stay news until SetLastNotifyLevel is called.
    return LastNotifyLevel() < level && level <= ReachedLevel() &&
           ConfigRefer::IapPackageGroupConfig().HasLevelPackage(level);
  });
  if (hasNews) {
    ++_shouldRemindPackageCanBuy;
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::RecommendLevelGiftIapUIMediator);
  }
}

int32_t LevelGiftModule::LastNotifyLevel() {
  return PlayerPrefsEx::GetIntByUid(LastNotifyKey, 0);
}

void LevelGiftModule::SetLastNotifyLevel(int32_t level) {
  PlayerPrefsEx::SetIntByUid(LastNotifyKey, level);
}

bool LevelGiftModule::ShouldDailyRemind() {
  return PlayerPrefsEx::ShouldDailyRemindByUid(DailyRemindKey);
}

void LevelGiftModule::SetReminded() {
  PlayerPrefsEx::SetUidDailyReminded(DailyRemindKey);
  // Set to 0 and not -1, so the next catalogue update doesn't bring the reminder back merely
  // because a package is on sale.
  _shouldRemindPackageCanBuy = 0;
}
