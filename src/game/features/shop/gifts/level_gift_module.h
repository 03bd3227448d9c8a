// LevelGiftModule: the packages that are offered for levels of the stronghold, and the popup that tells of
// them.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"

class ListenerSwitch;
class IAPPackageData;

class LevelGiftModule : public BaseModule {
 public:
  /// Queues the popup when a level that the player hasn't been told of has a package on offer.
  void CheckLevelGiftPackage();
  /// Null when the level has none on offer.
  std::shared_ptr<IAPPackageData> GetLevelPackage(int32_t level) const;
  static bool IsLevelPackage(const IAPPackageData& package);
  bool HasPackageCanBuy() const { return !_cachedLevelPackage.empty(); }
  bool ShouldRemindPackageCanBuy() const { return _shouldRemindPackageCanBuy > 0; }
  /// The stronghold's level when the popup was last seen.
  static int32_t LastNotifyLevel();

  void OnRegister() override;
  void OnRemove() override;

 private:
  void Listen(const ListenerSwitch& turn);
  void OnStrongHoldLevelChanged(const IEvent& event);
  void UpdateLevelPackageCache(const IEvent& event);

  std::vector<std::shared_ptr<IAPPackageData>> _cachedLevelPackage;
  int32_t _shouldRemindPackageCanBuy = -1;  // until the first catalogue has come
};
