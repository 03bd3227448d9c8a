// SuperMineData: a super mine as the player sees it. It joins the mine's row with its kind and its marches,
// and holds the server's last figures of it.
#pragma once

#include <map>
#include <vector>

#include "data/db/garrison.h"
#include "framework/service/send_request.h"
#include "game/features/alliance_territory/super_mine/super_mine_slot.h"

class KingdomMapDatabaseCell;
class SuperMineDatabaseCell;
class SuperMineRefreshConfigCell;

enum class SuperMineStatus { None = 0, MonsterOccupy = 1, OthersOccupy = 2, AllianceOccupy = 3 };

class SuperMineData : public BrimObject {
 public:
  using SlotStatus = SuperMineTroopSlotStatus;
  using Slots = std::vector<std::shared_ptr<SuperMineSlotData>>;

  /// The answer to "SuperMine:GetInfo".
  struct SuperMineGetInfoPayloadData {
    int64_t capacity = 0;  // for all guards; 0 is no limit
    int64_t gathering_resources = 0;
    int64_t holding_tax = 0;  // the guard's reward until now
    int64_t gathering_speed = 0;
    double holding_tax_speed = 0;  // in a second
  };

  explicit SuperMineData(std::shared_ptr<SuperMineDatabaseCell> cell);

  // ---- The mine. Numbers of a mine that the tables don't know are 0, its texts empty, its level 1 ----
  int64_t k() const;
  int32_t x() const;
  int32_t y() const;
  /// The row of its tile; null while the map there isn't loaded.
  std::shared_ptr<KingdomMapDatabaseCell> mapTile() const;
  int32_t Level() const;
  /// "Level 3"
  std::string GetMineLevel() const;
  std::string GetDisplayFullName() const;
  int64_t recommendedTroopsPower() const;
  std::string monsterImage() const;
  int64_t basicGatherSpeed() const;  // in an hour

  SuperMineStatus status() const;
  int32_t GetOwnerAllianceSymbolCode() const;
  std::string GetOwnerDisplayName() const;

  // ---- Its two clocks: one runs while an alliance holds the mine, the other while none does ----
  bool IsGathering() const;
  bool IsExpired() const;
  bool IsTimeout() const { return IsExpired(); }
  int64_t gatherRemainTime() const;
  int64_t abandonRemainTime() const;
  // 1 at the start, 0 at the end.
  float gatherRemainTimeProgress() const;
  float abandonRemainTimeProgress() const;

  // ---- The player's part ----
  SlotStatus myStatus() const { return _myStatus; }
  bool IsGuardByMe() const;
  bool IsGatheringByMe() const;
  int64_t GetMarchId(int64_t uid) const;
  int64_t myMarchId() const;
  /// Whether a march of the player is on its way here, or stays here.
  bool HasMarching(MarchDatabaseCell::EnumType marchType) const;
  bool HasGatherMarching() const { return HasMarching(MarchDatabaseCell::EnumType::gather); }
  bool HasGuardMarching() const { return HasMarching(MarchDatabaseCell::EnumType::reinforce); }
  /// Of his gathering, or of the mine's when he doesn't gather.
  int64_t GetGatherMarchRemainTime() const;
  float GetGatherMarchTimeElapsedProgress() const;
  int64_t gatherRewardGained() const { return _myGatherSlotData ? _myGatherSlotData->GetGatherResult() : 0; }
  double gatherRewardSpeedPerHour() const {
    return _myGatherSlotData ? _myGatherSlotData->GetGatherSpeedPerHour() : 0;
  }
  /// As much as his guards can carry.
  double guardRewardMax() const { return _guardRewardMax; }
  int64_t guardRewardGained() const { return _payloadData.holding_tax; }
  double guardRewardSpeed() const { return _payloadData.holding_tax_speed; }
  double guardRewardSpeedPerHour() const { return guardRewardSpeed() * 3600; }

  // ---- Guards and gatherers ----
  const Slots& guardQueue() const { return _guardQueue; }
  const Slots& gatherQueue() const { return _gatherQueue; }
  int64_t guardQueueCount() const;
  int64_t guardQueueMax() const;
  bool IsGuardQueueFull() const { return guardQueueCount() >= guardQueueMax(); }
  int64_t gatherQueueCount() const;
  int64_t gatherQueueMax() const;
  bool IsGatherQueueFull() const { return gatherQueueCount() >= gatherQueueMax(); }
  int64_t guardTroopsCount() const;
  int64_t guardTroopsMax() const { return _payloadData.capacity; }
  /// Of troops that can still come; the largest number there is for no limit.
  int64_t leftCapacity() const;
  /// What all gatherers together have.
  int64_t totalGatherResources() const;
  double gatherRes() const { return static_cast<double>(totalGatherResources()); }

  // ---- Keeping it fresh ----
  /// Asks the server for its figures. The callback runs when they have come, if the player still looks at the
  /// map.
  void GetInfo(Delegate<void()> callback);
  /// The same for a window that is open: the callback runs in any case, and a refusal tells the player
  /// nothing.
  void GetInfoForWindow(Delegate<void()> callback);
  void RefreshCell(std::shared_ptr<SuperMineDatabaseCell> cell);
  void RefreshTroopsQueue();
  void RefreshResources();

 private:
  /// A gathering march, whose row may come and go.
  struct GatherTroopData {
    int64_t startAt = 0;
    int64_t duration = 0;
    int64_t number = 0;  // at its last update
    double speed = 0;
    int64_t resourceNumber() const;
  };

  void FollowInfo(const SentRequest& request, Delegate<void()> callback);
  void OnInfo(const BaseServiceResponse& response);
  void RefreshConfig();
  void RefreshTroops();
  void FillGuardQueue();
  void FillGatherQueue();
  void OfferFreeSlots();
  void RefreshGatherTroopsData();
  int32_t ResourceId() const;
  std::shared_ptr<MarchDatabaseCell> FindMarch(int64_t uid, int64_t marchId) const;

  std::shared_ptr<SuperMineDatabaseCell> _cell;
  const SuperMineRefreshConfigCell* _config = nullptr;
  SlotStatus _myStatus = SlotStatus::None;
  std::shared_ptr<SuperMineSlotData> _myGuardSlotData;
  std::shared_ptr<SuperMineSlotData> _myGatherSlotData;
  double _guardRewardMax = 0;
  SuperMineGetInfoPayloadData _payloadData;
  // By player.
  MarchesByUid _guardTroops;
  MarchesByUid _gatherTroops;
  Slots _guardQueue;
  Slots _gatherQueue;
  std::map<int64_t, GatherTroopData> _gatherTroopsData;  // by march
};
