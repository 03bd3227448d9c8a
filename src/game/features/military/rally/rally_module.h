// RallyModule: starts, joins and recalls rallies, in which the members of an alliance attack together.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/march/troops.h"
#include "util/coordinate.h"

class IRallyData;
class MarchDatabaseCell;
class RallyDatabaseCell;
struct SelectedItemData;

class RallyModule : public BaseModule {
 public:
  using Self = RallyModule;

  /// Whether the player may call a rally against a place; tells him why not.
  bool CanStartRally(const Coordinate& target) const;
  /// The first of the times for which a rally may wait, in seconds.
  std::vector<SelectedItemData> GetTimeData(int32_t max) const;

  // `time` is the seconds for which the rally waits for members. The troop selection that is open now closes
  // once the server has agreed, and stays open for whoever keeps his peace shield. `lord` and `boss` are whom
  // the player has seen there; 0 for anyone. A rally against monsters isn't called once players hold the place.
  void StartRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId, int64_t lord,
                  bool isAgainstMonsters, Lockable lockable);
  void StartSuperMineRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId,
                           bool isAgainstMonsters, Lockable lockable);
  void StartGVERally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t bossIndex,
                     int64_t boss, int64_t beastId, Lockable lockable);
  void StartAllianceBossRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId,
                              Lockable lockable);

  /// Lets the player choose as many troops as the rally has room for.
  void StartJoin(int64_t rallyId, int64_t remainCount) const;
  /// Does nothing for a rally that is gone, has set off, or has the player in it.
  void JoinRally(int64_t rallyId, const Json& troops, int64_t beastId, Lockable lockable);
  /// Lets the player choose troops for the city that a rally attacks.
  void StartReinforce(const Coordinate& city, int64_t uid) const;

  // ---- Calling back; all ask the player ----
  /// Offers the item that turns a marching rally round.
  void RecallRally(int64_t rallyId);
  void RepatriatedMarch(int64_t rallyId, int64_t uid) const;
  /// `callback` runs once the request has been sent.
  void RepatriatedBuildingTroops(const Coordinate& building, int64_t uid, Delegate<void()> callback) const;
  void DisbandRally(int64_t rallyId) const;

  // ---- The rally's details ----
  void OpenRallyDetail(int64_t rallyId, Lockable lockable) const;
  /// For a rally of rebels.
  void OpenRallyDetail(const std::shared_ptr<MarchDatabaseCell>& march) const;
  void OpenFakeRallyDetail(const std::shared_ptr<IRallyData>& rally) const;

  /// Whether the rows of all members have arrived.
  bool RallyDataCheck(int64_t rallyId) const;
  std::shared_ptr<MarchDatabaseCell> GetSlotMarchData(int64_t kid, int64_t uid, int64_t marchId) const;
  /// 0 to 1; 0 for a march that the client doesn't know.
  float GetSlotProgress(int64_t kid, int64_t uid, int64_t marchId) const;

  void OnRegister() override;

 private:
  void OnJoinRally(bool ret, const BaseServiceResponse& response);
  void OnRallyModified(const std::shared_ptr<RallyDatabaseCell>& rally);
  void OnRallyDeleted(const std::shared_ptr<RallyDatabaseCell>& rally);
};
