// RallyModule: starts, joins and recalls rallies, in which the members of an alliance attack together.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/march/troops.h"

class RallyModule : public BaseModule {
 public:
  using Self = RallyModule;

  // `time` is the seconds for which the rally waits for members.
  void StartRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId,
                  Lockable lockable);
  void StartSuperMineRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId);
  void StartGVERally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t bossIndex,
                     int64_t beastId);
  void StartAllianceBossRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId);

  /// Does nothing for a rally that is gone, has set off, or has the player in it.
  void JoinRally(int64_t rallyId, const Json& troops, int64_t beastId, Lockable lockable);
  /// Offers the item that turns a marching rally round.
  void RecallRally(int64_t rallyId);

  void OnRegister() override;

 private:
  void OnStartRally(bool ret, const BaseServiceResponse& response);
  void OnJoinRally(bool ret, const BaseServiceResponse& response);
};
