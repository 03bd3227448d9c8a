// BattleData: a battle as the server has recorded it. Units are the Ids of the table unit_type_class, and all
// maps keep the log's order.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"

using UnitCounts = OrderedMap<std::string, int64_t>;

/// Who leads one side.
struct OverViewData {
  int64_t uid = 0;  // of a side that no player leads, a row of the table that `type` names
  int64_t alliance_id = 0;
  std::string name;
  int32_t portrait = 0;
  std::string icon;
  std::string type;

  void ReadJson(const Json& token);
};

struct BattleOverView {
  std::optional<OverViewData> attacker;
  std::optional<OverViewData> defender;

  void ReadJson(const Json& token);
};

struct BattleTroopInfo {
  UnitCounts attacker;
  UnitCounts defender;

  const UnitCounts& Of(bool isAttacker) const { return isAttacker ? attacker : defender; }
};

struct BeastInfo {
  int32_t i_beast = 0;
  int32_t level = 0;
  int32_t rank = 0;
  int32_t star = 0;
  std::vector<int32_t> skill;

  void ReadJson(const Json& token);
};

struct BattleBeastInfo {
  using Beasts = OrderedMap<std::string, BeastInfo>;

  Beasts attackerBeast;
  Beasts defenderBeast;
};

struct BattleKillInfo {
  UnitCounts killInfo;

  /// By the units' internal ids. Unknown units add up under 0.
  OrderedMap<int32_t, int64_t> GetKillInfo() const;
};

/// The enemies that one side has killed in one round.
struct TroopKillInfo {
  BattleKillInfo soldierKillInfo;
  BattleKillInfo beastKillInfo;
  BattleKillInfo beastSkillKillInfo;
};

struct BattleRound {
  TroopKillInfo attackerKill;
  TroopKillInfo defenderKill;
};

struct BattleLog {
  BattleTroopInfo start;
  BattleTroopInfo end;
  BattleBeastInfo beast;
  std::vector<BattleRound> allRound;  // from round 1 on
  std::string winner;
};

struct BattleData {
  BattleLog battleLog;
  BattleOverView battleOverview;  // without sides when it can't be read
  std::string battleRole;         // the viewer's side, if the log names it

  /// False when the troops or the rounds are malformed.
  bool Init(const Json& token);
};
