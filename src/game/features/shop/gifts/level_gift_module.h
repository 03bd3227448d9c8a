// LevelGiftModule: the free gift of each level of the stronghold, and the packages that are offered for some.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/shop/iap/iap_package_data.h"

class LevelGiftConfigCell;

enum class LevelGiftState { LevelGift_Close = 0, LevelGift_Ready = 1, LevelGift_Opened = 2 };

class LevelGiftModule : public BaseModule {
 public:
  /// The highest level of the stronghold.
  static int32_t MaxLevel();
  /// Null for a level without a gift.
  static const LevelGiftConfigCell* GetGift(int32_t level);
  static LevelGiftState GetGiftState(int32_t level);
  static bool HasGiftCanOpen();
  static bool IsMaxLevelGift();
  /// The gift to show first: one to claim, else the latest package's, else the next level's.
  int32_t GetFirstActiveLevelGift() const;
  /// The next one to claim, going round; else `level` itself, or the last when all are claimed.
  static int32_t GetNextActiveLevelGift(int32_t level);

  static bool IsLevelPackage(const IAPPackageData& package);
  bool HasPackageCanBuy() const { return !_cachedLevelPackage.empty(); }
  /// Null when the level has none on offer.
  std::shared_ptr<IAPPackageData> GetLevelPackage(int32_t level) const;
  bool IsPackageCanBuy(int32_t level) const { return GetLevelPackage(level) != nullptr; }
  int64_t GetLevelPackageLeftTime(int32_t level) const;
  /// The highest level that has one; -1 for none.
  int32_t GetLatestPackage() const;
  void GoLevelPackage(int32_t level) const { GoLevelPackage(GetLevelPackage(level)); }
  static void GoLevelPackage(std::shared_ptr<IAPPackageData> package);
  /// What the level's gift holds flies in, wherever the player is by then.
  SentRequest Claim(int32_t level, Lockable lockable);

  /// Queues the popup when a level that the player hasn't been told of has a package on offer.
  void CheckLevelGiftPackage();
  /// The stronghold's level when the popup was last seen.
  static int32_t LastNotifyLevel();
  static void SetLastNotifyLevel(int32_t level);
  bool ShouldRemindPackageCanBuy() const { return _shouldRemindPackageCanBuy > 0; }
  static bool ShouldDailyRemind();
  void SetReminded();

  void OnRegister() override;

 private:
  void UpdateLevelPackageCache();

  IAPPackageData::List _cachedLevelPackage;  // the highest level first
  int32_t _shouldRemindPackageCanBuy = -1;   // until the first catalogue has come
};
