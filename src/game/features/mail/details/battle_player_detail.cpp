/*
 * Turns a battle report's JSON into sides, fighters and troops ready to be shown. ReadSides walks
 * the sides and has each fighter read by BattlePlayerDetail, whose four troop tables stay apart as
 * the report gives them. ParsePlayerTroops later merges these tables into one entry for each kind
 * of troops, grouped by type and sorted by the priorities in the config.
 */
#include "game/features/mail/details/battle_player_detail.h"

#include <algorithm>

#include "data/config/troops.h"

namespace {

// The names of the members are troop ids. Counts under the same id add up.
Troops ReadTroops(const Json& counts) {
  Troops troops;
  for (const Json::Member& entry : counts.Members()) {
    troops[entry.name.AsInt()] += entry.value.AsLong();
  }
  return troops;
}

// Types without a row in the config count as priority 0.
int32_t PriorityOfType(int32_t type) {
  const auto* row = ConfigRefer::UnitTypeConfig().Find(type);
  return row ? row->Priority : 0;
}

// Needs an id that the config knows. ParsePlayerTroops admits no others to its groups.
int32_t PriorityOfTroop(int32_t troop) {
  return ConfigRefer::UnitStatsConfig().Find(troop)->Priority;
}

}  // namespace

BattlePlayerDetail BattlePlayerDetail::Read(const Json& data) {
  return {.uid = data["uid"].AsLong(),
          .name = data["name"].AsText(),
          .type = data["type"].AsText(),
          .start_troops = ReadTroops(data["start_troops"]),
          .end_troops = ReadTroops(data["end_troops"]),
          .wounded_troops = ReadTroops(data["wounded_troops"]),
          .kill_troops = ReadTroops(data["kill_troops"]),
          .beast = MailInfoBeastData::Read(data["beast"])};
}

// For these three types the name is looked up by type and uid instead of taken from the report. If
// nothing is found, it is empty.
std::string BattlePlayerDetail::GetDisplayName() const {
  if (type != MailOpponent::GVE_BOSS && type != MailOpponent::TRADE_POST &&
      type != MailOpponent::CITY_PVE_MONSTER) {
    return name;
  }
  const auto opponent = MailOpponent::Find(type, uid);
  return opponent ? opponent->name : "";
}

std::vector<BattlePlayerTroops> BattlePlayerDetail::ParsePlayerTroops() const {
  std::vector<BattlePlayerTroops> groups;
  Troops known;
  // All four tables are searched, because a kind may be missing from some of them, such as one
  // that appears only among the kills.
  for (const Troops* troops : {&start_troops, &end_troops, &wounded_troops, &kill_troops}) {
    for (const auto& [troop, count] : *troops) {
      const auto* stats = ConfigRefer::UnitStatsConfig().Find(troop);
      // The exchange marks the kind and returns the old mark: 0 at the first meeting, 1
      // afterwards. A kind found in both start_troops and end_troops is thus added once.
      if (stats == nullptr || std::exchange(known[troop], 1) == 1) {
        continue;
      }
      const int32_t type = stats->UnitParentType();
      auto group = std::ranges::find(groups, type, &BattlePlayerTroops::troopParentType);
      if (group == groups.end()) {
        group = groups.insert(group, {.troopParentType = type});
      }
      // The counts come from all four tables, whichever one led here. A start of 2400 with 1200 at
      // the end and 800 wounded gives 400 losses.
      group->subTroops.push_back({.i_troop = troop,
                                  .kills = GetKills(troop),
                                  .losses = GetLosses(troop),
                                  .wounded = GetWounded(troop),
                                  .survived = GetSurvived(troop)});
    }
  }
  // Lower priorities come first, and equal ones keep the order in which they were met.
  std::ranges::stable_sort(groups, {},
                           [](const auto& group) { return PriorityOfType(group.troopParentType); });
  for (BattlePlayerTroops& group : groups) {
    std::ranges::stable_sort(group.subTroops, {},
                             [](const auto& troop) { return PriorityOfTroop(troop.i_troop); });
  }
  return groups;
}

std::vector<BattleDetailData> BattleDetailData::ReadSides(const Json& data) {
  std::vector<BattleDetailData> sides;
  for (const Json& side : data.Items()) {
    sides.push_back({.is_attacker = side["is_attacker"].AsBool()});
    for (const Json& player : side["troop_detail"].Items()) {
      sides.back().troop_detail.push_back(BattlePlayerDetail::Read(player));
      // A fighter's own data is read without its side, so the side is copied in here.
      sides.back().troop_detail.back().is_attacker = sides.back().is_attacker;
    }
  }
  // Callers can rely on exactly two sides or none.
  return sides.size() == 2 ? sides : std::vector<BattleDetailData>();
}
