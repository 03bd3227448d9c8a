// TroopFormationModule: the player's saved formations, each a beast and troops that fill a march at one tap.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/march/troops.h"

class BeastDatabaseCell;
struct DinosaurInfo;
struct SoldierInfo;

struct SoldierSelectedRet {
  int32_t unitId = 0;
  int64_t selectedCount = 0;
};

struct TroopFormationRet {
  int32_t troopFormationIndex = 0;
  int64_t beast = 0;
  std::vector<SoldierSelectedRet> soldiers;

  Troops AsTroops() const;
  void ReadJson(const Json& token);
  Json ToJson() const;
};

class TroopFormationModule : public BaseModule {
 public:
  using Soldiers = std::vector<std::shared_ptr<SoldierInfo>>;
  static constexpr int32_t SlotCount = 3;

  int32_t GetEnabledTroopFormationCount() const;
  bool IsTroopFormationEnbale() const { return GetEnabledTroopFormationCount() > 0; }
  bool IsTroopFormationUnlocked(int32_t index) const { return index < GetEnabledTroopFormationCount(); }

  /// Null for an empty slot. The pointer holds until the next save.
  TroopFormationRet* GetTroopFormationRet(int32_t formationIndex);
  /// What the other slots hold stays, also while they are locked. The formation counts as saved at once, unless
  /// the server refuses it: the next save may be on its way before the answer, and brings all slots again.
  SentRequest SaveTroopFormationRet(int32_t formationIndex, TroopFormationRet ret, const Lockable& button);

  /// The player's beasts, the strongest first.
  std::vector<std::shared_ptr<DinosaurInfo>> GetDinosaurInfos() const;
  enum class BeastGroup { Available, DefendingOrHealing, Exhausted, Marching };
  static BeastGroup GroupOf(const BeastDatabaseCell& beast);

  Soldiers GetSoldierInfos() const;
  Soldiers GetCitySoldierInfos() const;

  void OnRegister() override;

 private:
  /// None empties the slot.
  void Keep(int32_t formationIndex, std::optional<TroopFormationRet> formation);

  std::optional<std::vector<TroopFormationRet>> TroopFomationList;  // read from the city's row once
};
