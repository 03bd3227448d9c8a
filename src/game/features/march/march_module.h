// MarchModule: sends the player's troops out over the kingdom map, calls them back, and knows the slots for
// them.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/db/march.h"
#include "data/tile_type.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/march/parameters.h"
#include "game/features/march/troops.h"

class DefualtMarchUIParam;
struct MapMarchParam;
class MarchStartMarchParameter;

class MarchModule : public BaseModule {
 public:
  using Self = MarchModule;
  using AnswerCallback = Delegate<void(bool ret, const BaseServiceResponse& response)>;
  using CapacityCallback = Delegate<void(int64_t troopsAmount, int64_t capacity)>;

  static constexpr const char* NAME = "MarchModule";
  /// Seconds after its end at which a march counts as stuck.
  static constexpr int64_t RECOVER_THRESHOLD = 3;

  /// Chooses the newer of the two troop selections.
  bool IsEnableRefactorMarchUI = true;

  // ---- Slots ----
  int32_t GetMaxSlotCount() const;
  /// A rally's attack doesn't take a slot.
  int32_t GetCurrentMarchCount(int64_t uid) const;
  int32_t GetMyMarchCount() const;
  int32_t GetRemainSlot() const { return GetMaxSlotCount() - GetMyMarchCount(); }
  /// Attacks and scouts on their way to the player; they don't count without a peace shield.
  int32_t GetRan2MeMarchCount() const;
  bool HasGatherTroops() const;
  /// The first research that would bring another slot; 0 when all are learned.
  int32_t CheckMarchResearchComplete() const;
  bool IsVipMarchSlotAvaliable() const;
  /// Whether one more march can start; tells the player when it can't.
  bool CheckMarchSlots() const;

  /// Lets the player choose the troops of a march, if one more can start.
  bool OpenMarchPanel(const std::shared_ptr<DefualtMarchUIParam>& param) const;
  /// The same for troops that join their friends in a building: no more than it has room for.
  void OpenGarrisonPanel(const std::shared_ptr<MapMarchParam>& march);
  void OpenMarchSelectUI(const std::shared_ptr<DefualtMarchUIParam>& param) const;
  void CloseMarchSelectUI() const;
  /// Closes the selection that is open now, whenever it is called, and never a later one.
  Delegate<void()> ClosingOfSelection() const;

  // ---- Starting. The callback gets the answer, once the player has given up the peace shield if need be
  // ----
  SentRequest StartMarch(MarchDatabaseCell::EnumType marchType, const Coordinate& target, int32_t tileType,
                         int64_t oppId, const Troops& soldiers, int32_t dinoId, Lockable lockable,
                         AnswerCallback callback);
  void StartMarch(MarchStartMarchParameter param, AnswerCallback callback);
  void StartTutorialMarch(int32_t x, int32_t y, const Troops& soldiers, AnswerCallback callback);
  void ConfirmMarch(const MarchStartMarchParameter& param);
  SentRequest SendScoutRequest(const Coordinate& target, int32_t tileType, int64_t opp_id);

  // ---- Calling back. The first three ask the player ----
  void RecallMarch(int64_t worldId, int64_t marchId, Lockable lockable = Lockable::Screen(),
                   Delegate<void()> callback = {});
  void SendBuildingTroopBack(int64_t kingdom_id, int64_t map_x, int64_t map_y, int64_t back_uid);
  void SendSuperMineTroopBack(int64_t kingdom_id, int64_t map_x, int64_t map_y, int64_t back_uid) {
    SendBuildingTroopBack(kingdom_id, map_x, map_y, back_uid);
  }
  void SendEmbassyTroopBack(int64_t backUid, Lockable lockable);
  void SendEmbassyAllTroopBack(Lockable lockable);

  // ---- Reinforcements ----
  /// The ids of their marches by who sent them.
  OrderedMap<int64_t, int64_t> GetReinforceList(int64_t uid) const;
  OrderedMap<int64_t, int64_t> GetAllianceBuildingReinforceList(int64_t allianceId, int64_t kid,
                                                                int32_t map_x, int32_t map_y) const;
  /// Those that have arrived in a player's city.
  std::vector<MarchRow> GetReinforceByUid(int64_t uid) const;
  bool IsPlayerReinforcedBySelf(int64_t targetUid) const;
  /// Asks how full a player's embassy is.
  void RequestReinforceList(int64_t oppUid, Lockable lockable, CapacityCallback callback);
  void StartReinforce(const Coordinate& location, TileType targetType, int64_t oppUid);

  // ---- Repairs ----
  /// Takes the player's and related marches anew from the server.
  void GetMyRelatedMarches(std::any userData);
  /// Asks the server after the player's stuck marches. The module does so now and then.
  void Tick(float delta);

  void OnRegister() override;

 private:
  void OnStartMarchCallback(bool ret, const BaseServiceResponse& response);
  void OnStartTutorialMarchCallback(bool ret, const BaseServiceResponse& response);
  template <class Event>
  void Raise(const std::vector<MarchRow>& rows);

  int _seconds = 0;  // that the module has lived
};
