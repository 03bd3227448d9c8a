// CityModule: tells the game of changes in the player's buildings, opens areas, and moves the view to places.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>

#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class CitySlotGroup;
class CitySlotGroupView;
class CityTile;
class Json;

class CityModule : public BaseModule {
 public:
  /// Goes with a request that fights for an area: its answer brings a battle to show.
  struct CityUnlockUserData {
    int32_t cityUnlock = 1;
  };

  /// The first hired builder comes for free, and has not come yet.
  bool FirstUsingExtraBuildingQueue = false;

  void OnRegister() override;

  // Requests; `lockable` is blocked until the answer comes.
  SentRequest SendUnlockSlotByResource(int32_t i_slot_group, int64_t diamond, Lockable lockable);
  SentRequest SendUnlockSlotByItem(int32_t i_slot_group, Lockable lockable);
  SentRequest SendUnlockSlotByMonster(int32_t i_slot_group, const Json& troops, int64_t beast,
                                      Lockable lockable);
  void SendUnlockCloud(int32_t i_slot_group, std::shared_ptr<CitySlotGroupView> userObject);
  SentRequest SendBuyExtraBuilder(int64_t i_shop, int64_t amount, Lockable lockable);
  SentRequest SendFreeExtreBuilder(Lockable lockable);
  void SendBuildingUnlock(int32_t i_slot);

  /// Areas of one chain open one after the other, each at its level.
  bool IsSlotGroupUnlockConditionSatisfied(int32_t i_slot_group) const;
  std::shared_ptr<CityTile> GeCityTile(int32_t i_slot) const;

  // These do nothing while another scene is shown.
  void TryMove2Slot(int32_t i_slot, bool openMenu);
  void TryMove2SlotAndOpenUpgradeUI(int32_t i_slot);
  std::shared_ptr<CitySlotGroup> TryMove2SlopGroup(int32_t i_rural_group);
  void TryMove2Spy();
  void TryShowSecondBuildingQueueGuide();

  /// The sprite that a job's timer bar shows; empty for jobs without one.
  static std::string GetCityTimebarImageName(int32_t jobType);

 private:
  void OnCityExtChanged();
  void PushReminder();
  int32_t CityLevel() const;

  int32_t cacheCityLevel = 0;
};
