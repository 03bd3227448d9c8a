// BeastModule: the player's beasts and what they grow on.
#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_mediator.h"

class BeastAltarDatabaseCell;
class ListenerSwitch;

/// What the popup of the beasts' new level is opened with.
class BeastSquadLevelupParameter : public UIMediator::UIParameter {
 public:
  int32_t level = 0;
};

class BeastModule : public BaseModule {
 public:
  using OnAnswer = Delegate<void(bool success, const BaseServiceResponse& response)>;

  /// The last level of the beasts whose popup the player has seen.
  int32_t LastNotifyLevel = 0;

  /// The job that brings the player's first beast; 0 without one.
  int64_t GetFirstBeastJobId() const;
  int64_t GetGeneCount() const;
  int64_t GetMilitaryExp() const;
  bool ReachedMaxConfigLevel() const;

  /// Queues the popup of the next level that the player hasn't seen.
  void CheckBeastLevelup();
  ServiceResult CollectHealBeast(int64_t i_slot, Ref<engine::RectTransform> lockable, OnAnswer callback);

  void OnRegister() override;
  void OnRemove() override;

 private:
  void Listen(const ListenerSwitch& turn);
  void OnAltarChanged(const std::vector<std::shared_ptr<BeastAltarDatabaseCell>>&) { CheckBeastLevelup(); }
  void OnResponse(bool success, const BaseServiceResponse& response);
  void OnBeastNotifyLevelupCallback(bool success, const BaseServiceResponse& response);

  std::set<int32_t> _alreadyDisplay;  // levels whose popup was queued
};
