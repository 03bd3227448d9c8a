// What a report tells of each fighter's troops, as the battle's details show it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/features/mail/components/mail_parts.h"
#include "game/features/march/troops.h"

/// One kind of troops.
struct BattlePlayerSubTroop {
  int32_t i_troop = 0;
  int64_t kills = 0;
  int64_t losses = 0;
  int64_t wounded = 0;
  int64_t survived = 0;
};

/// The kinds of one type, such as infantry.
struct BattlePlayerTroops {
  int32_t troopParentType = 0;
  std::vector<BattlePlayerSubTroop> subTroops{};
};

/// A player, or a monster that leads troops.
struct BattlePlayerDetail {
  int64_t uid = 0;
  std::string name{};
  std::string type{};
  Troops start_troops{};
  Troops end_troops{};
  Troops wounded_troops{};
  Troops kill_troops{};
  std::optional<MailInfoBeastData> beast{};
  bool is_attacker = false;

  static BattlePlayerDetail Read(const Json& data);

  std::string GetDisplayName() const;
  int64_t GetSurvived(int32_t troop) const { return end_troops.Get(troop); }
  int64_t GetWounded(int32_t troop) const { return wounded_troops.Get(troop); }
  int64_t GetKills(int32_t troop) const { return kill_troops.Get(troop); }
  /// Neither there at the end nor in a hospital.
  int64_t GetLosses(int32_t troop) const {
    return start_troops.Get(troop) - end_troops.Get(troop) - wounded_troops.Get(troop);
  }
  /// All kinds that have fought or killed, by the priorities of their types and their own.
  std::vector<BattlePlayerTroops> ParsePlayerTroops() const;
};

/// One side.
struct BattleDetailData {
  bool is_attacker = false;
  std::vector<BattlePlayerDetail> troop_detail{};

  /// Empty unless the report tells of two sides.
  static std::vector<BattleDetailData> ReadSides(const Json& data);
};
