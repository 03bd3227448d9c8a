// BeastModule: the player's beasts, the level that they share, and the requests that concern them.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class BeastDatabaseCell;
class CityTileDatabaseCell;
enum class BeastStateEnum : int32_t;

class BeastModule : public BaseModule {
 public:
  // Preferences that remember which of the altar's hints the player has followed since the login.
  static constexpr const char* SHOW_CAN_ANY_UNLOCK = "showCanAnyUnlock";
  static constexpr const char* SHOW_CAN_ANY_UPGRADE_RANK = "showCanAnyUpgradeRank";
  static constexpr const char* SHOW_CAN_ANY_UPGRADE_STAR = "showCanAnyUpgradeStar";
  static constexpr const char* SHOW_HAS_ANY_JOIN_SQUAD = "showHasAnyJoinSquad";
  static void DeleteKeys();

  // ---- What the altar keeps; 0 without one ----
  int64_t GetGeneCount() const;
  int64_t GetSkillExpCount() const;
  int64_t GetMilitaryExp() const;

  // ---- The level ----
  /// The last level whose popup the player has seen.
  int32_t LastNotifyLevel = 0;
  /// 1 for a player without an altar.
  int32_t GetBeastAltarLevel(int64_t uid) const;
  /// The highest level that the player's building allows; 0 without one.
  int32_t GetBeastMaxLevel() const;
  bool ReachedMaxControlLevel() const;
  bool ReachedMaxConfigLevel() const;
  /// The text ids of the items that give experience.
  const std::vector<std::string>& GetAllExpItemId();
  /// Queues the popup of the next level that the player hasn't seen.
  void CheckBeastLevelup();
  SentRequest SendLevelUpRequest(const Amounts& allItems, Lockable lockable);
  void SendNotifyLevelup(int32_t level);

  // ---- Single beasts. One that a player lacks counts with rank 1 and no star ----
  int64_t CalculateBattlePower(int64_t uid, int32_t i_beast) const;
  int64_t CalculateBattlePower(int32_t i_beast, int32_t level, int32_t rank, int32_t star) const;
  int64_t CalculateDungeonPower(int64_t uid, int32_t i_beast) const;
  int64_t CalculateDungeonPower(int32_t i_beast, int32_t level, int32_t rank, int32_t star) const;
  int64_t CalculateEconomicPower(int64_t /*uid*/, int32_t /*i_beast*/) const { return 0; }
  /// The sprite behind the number of a rank; empty for an unknown one.
  std::string GetBeastRankBgPath(int32_t rank) const;
  /// The player's beasts that are in any of these states.
  std::vector<std::shared_ptr<BeastDatabaseCell>> GetBeastsByState(
      const std::vector<BeastStateEnum>& states) const;

  // ---- Summoning and growth ----
  /// The job that brings the player's first beast; 0 without one.
  int64_t GetFirstBeastJobId() const;
  bool IsBeastUnlocking(int32_t i_beast) const;
  /// Sends nothing while the beast's chapter lies ahead, and says so.
  std::optional<SentRequest> Unlock(int64_t iBeast, Lockable lockable);
  /// For tests of the game: the server grants the beast.
  void Gain(int64_t i_beast, Lockable lockable);
  SentRequest SendRankLevelUpRequest(int32_t beastId, Lockable lockable);
  SentRequest SendQuickUpgradeRank(int64_t i_beast, int64_t diamond, Lockable lockable);
  void SendStarLevelUpRequest(int32_t beastId, Lockable lockable);
  SentRequest Forge(int64_t i_equipment, Lockable lockable);
  SentRequest Equip(int64_t i_beast, int64_t i_equipment, int64_t slot);

  // ---- Stamina and the hospital ----
  std::shared_ptr<CityTileDatabaseCell> GetBeastHospital() const;
  /// 0 without a hospital.
  int32_t GetBeastHospitalSlotID() const;
  int32_t GetMaxStamina() const;
  /// Seconds of treatment for a point of stamina.
  double RecoverTime() const;
  /// Diamonds; for a beast in the hospital, those that end its treatment.
  int64_t GetInstantHealCost(int32_t beastId) const;
  void SendHealRequest(int32_t slotId, int64_t beastInternalId, Lockable lockable);
  SentRequest SendFinishHealRequest(int32_t slotId, int64_t beastInternalId, Lockable lockable);
  SentRequest SendInstantHealRequest(int64_t beastInternalId, Lockable lockable);
  /// Tells the player when the beast has left the hospital.
  ServiceResult CollectHealBeast(int64_t i_slot, Lockable lockable);

  // ---- The wall ----
  void Defend(int64_t i_beast, Lockable lockable);
  /// Goes on once this beast is off the wall. Another one that has taken its place meanwhile stays there.
  void Retreat(int64_t i_beast, Lockable lockable, Delegate<void()> goOn = {});

  void OnRegister() override;
  void OnRemove() override { DeleteKeys(); }

 private:
  void OnBeastNotifyLevelupCallback(const BaseServiceResponse& response);

  std::set<int32_t> _alreadyDisplay;  // levels whose popup was queued
  std::optional<std::vector<std::string>> _allExpItemId;
};
