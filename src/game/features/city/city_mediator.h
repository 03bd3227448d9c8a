// CityMediator: listens while the player is in the city - to taps, answers and changes of the player's
// records.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/listeners.h"
#include "framework/core/mediator_manager.h"
#include "framework/service/service_response.h"

class CityCamera;

class CityMediator : public BrimObject, public GestureListener, public IMediator {
 public:
  static constexpr const char* NAME = "CityMediator";

  Ref<CityCamera> cityCamera;

  void Release() override {}
  std::string Name() const override { return NAME; }
  void OnRegister() override;
  void OnRemove() override {}

  void AddListeners();
  void RemoveListeners();

  /// A tap on the ground leaves a mark there.
  void OnClick(const TapGesture& tap) override;
  /// Shows the flames while the city burns.
  void UpdateCityFire();

  void OnSlotsUnlock(bool ret, const BaseServiceResponse& response);
  void AddUnlockedTile(int32_t i_slot);
  void RemoveLockedSlotGroup(int32_t i_slot_group);

 private:
  /// The fight for an area is in the mail that tells of it.
  void ReplayBattle(int64_t mail_id);
  void OnDeepLinkUpdate();
  void OnResourcesCollected(const BaseServiceResponse& response);
  void UpdateDungeonEntry();

  Listeners _listeners{this};
};
