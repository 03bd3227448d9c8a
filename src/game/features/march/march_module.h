// MarchModule: sends the player's troops out over the kingdom map, calls them back, and knows the slots for them.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/delegate.h"
#include "data/db/march.h"
#include "engine/scene/transform.h"
#include "framework/core/module_manager.h"
#include "game/base/listener_switch.h"

class MarchStartMarchParameter;
class DefualtMarchUIParam;
namespace Brimwork {
class BaseServiceResponse;
}

class MarchModule : public BaseModule {
 public:
  using AnswerCallback = Delegate<void(bool ret, const BaseServiceResponse& response)>;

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
  void OpenMarchSelectUI(const std::shared_ptr<DefualtMarchUIParam>& param) const;

  // Marches begin. The callback gets the answer, once the player has given up the peace shield if need be.
  void StartMarch(MarchDatabaseCell::EnumType marchType, int32_t x, int32_t y, int32_t tileType,
                  int64_t oppId, const OrderedMap<int32_t, int64_t>& soldiers, int32_t dinoId,
                  Ref<engine::RectTransform> lockable, AnswerCallback callback);
  void StartMarch(std::shared_ptr<MarchStartMarchParameter> param, AnswerCallback callback);
  void ConfirmMarch(const MarchStartMarchParameter& param);
  void SendScoutRequest(int32_t x, int32_t y, int32_t tileType, int64_t opp_id);

  /// Asks the player, then calls the troops back.
  void RecallMarch(int64_t worldId, int64_t marchId, Ref<engine::RectTransform> lockable = {},
                   Delegate<void()> callback = {});
  /// Asks, then sends another player's troops home from an alliance building or a super mine.
  void SendBuildingTroopBack(int64_t kingdom_id, int64_t map_x, int64_t map_y, int64_t back_uid);
  void SendEmbassyTroopBack(int64_t backUid, Ref<engine::RectTransform> lockable);
  void SendEmbassyAllTroopBack(Ref<engine::RectTransform> lockable);

  // Reinforcements.
  /// Their marches by who sent them.
  OrderedMap<int64_t, int64_t> GetReinforceList(int64_t uid) const;
  std::vector<std::shared_ptr<MarchDatabaseCell>> GetReinforceByUid(int64_t uid) const;
  bool IsPlayerReinforcedBySelf(int64_t targetUid) const;

  /// Takes the player's and related marches anew from the server.
  void GetMyRelatedMarches(std::any userData);

  void OnRegister() override { Listen(ListenerSwitch::On); }
  void OnRemove() override { Listen(ListenerSwitch::Off); }

 private:
  void Listen(const ListenerSwitch& turn);
  void OnStartMarchCallback(bool ret, const BaseServiceResponse& response);
  void OnRecallMarchCallback(bool ret, const BaseServiceResponse& response);
  void OnSendEmbassyTroopBack(bool ret, const BaseServiceResponse& response);
  using Rows = std::vector<std::shared_ptr<MarchDatabaseCell>>;
  void OnMarchUpdate(const Rows& rows);
  void OnMarchDelete(const Rows& rows);
  void OnMarchChanged(const Rows& rows);
};
