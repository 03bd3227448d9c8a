// CityRandomRewardModule: the reward that flies over the city when its time has come.
#pragma once

#include "base/ref.h"
#include "engine/scene/transform.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class CityRandomRewardDatabaseCell;

class CityRandomRewardModule : public BaseModule {
 public:
  bool IsRandomRewardReady();
  /// From what is seen of the reward in the city. Before its time nothing happens.
  void SendCliamRandomReward(const Ref<engine::Transform>& effect);
  /// Tells the city to show or to hide the reward.
  void SendRandomRewardTrigger();

  void OnRegister() override;

 private:
  void OnRowChanged(const std::shared_ptr<CityRandomRewardDatabaseCell>& row);
  void Tick();
  void OnGetClaimReward(const BaseServiceResponse& response);

  bool _cacheRewardState = false;
  Ref<engine::Transform> _cachePterosaur;
};
