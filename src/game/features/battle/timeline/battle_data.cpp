// Reads a battle's log: troops and rounds strictly, all else leniently.
#include "game/features/battle/timeline/battle_data.h"

#include <algorithm>

#include "data/config/troops.h"
#include "framework/core/data_utils.h"

namespace {

/// No army is larger, and sums of such counts stay far from the end of 64 bits.
constexpr int64_t LargestCount = 1'000'000'000'000;

// A null token is accepted as no counts. One entry below 0 or above LargestCount is enough to
// reject the whole table, and through Init the whole battle.
bool ReadCounts(const Json& token, UnitCounts& counts) {
  return token.IsNull() ||
         (DataUtils::TryParse(token, counts) && std::ranges::all_of(counts, [](const auto& entry) {
            return entry.second >= 0 && entry.second <= LargestCount;
          }));
}

// The object itself must be there, though either side in it may be null.
bool ReadTroops(const Json& token, BattleTroopInfo& troops) {
  return token.IsObject() && ReadCounts(token["attacker"], troops.attacker) &&
         ReadCounts(token["defender"], troops.defender);
}

bool ReadKills(const Json& token, TroopKillInfo& kills) {
  return ReadCounts(token["army_kill"], kills.soldierKillInfo.killInfo) &&
         ReadCounts(token["beast_kill"], kills.beastKillInfo.killInfo) &&
         ReadCounts(token["skill_kill"], kills.beastSkillKillInfo.killInfo);
}

// A null token means no rounds. Each item gets its round before it is checked, and all_of stops at
// the first bad one, so a failed read leaves that round at the list's end.
bool ReadRounds(const Json& token, std::vector<BattleRound>& rounds) {
  rounds.reserve(token.Size());
  return token.IsNull() || (token.IsArray() && std::ranges::all_of(token.Items(), [&](const Json& item) {
                              BattleRound& round = rounds.emplace_back();
                              return item.IsObject() && ReadKills(item["attacker"], round.attackerKill) &&
                                     ReadKills(item["defender"], round.defenderKill);
                            }));
}

}  // namespace

void OverViewData::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  alliance_id = token["alliance_id"].AsLong();
  name = token["name"].AsText();
  portrait = token["portrait"].AsInt();
  icon = token["icon"].AsText();
  type = token["type"].AsText();
}

void BattleOverView::ReadJson(const Json& token) {
  // A side stays empty unless its token is an object, so readers must test it first.
  if (token["attacker"].IsObject()) {
    attacker.emplace().ReadJson(token["attacker"]);
  }
  if (token["defender"].IsObject()) {
    defender.emplace().ReadJson(token["defender"]);
  }
}

void BeastInfo::ReadJson(const Json& token) {
  i_beast = token["i_beast"].AsInt();
  level = token["level"].AsInt();
  rank = token["rank"].AsInt();
  star = token["star"].AsInt();
  DataUtils::TryParse(token["skill"], skill);
}

OrderedMap<int32_t, int64_t> BattleKillInfo::GetKillInfo() const {
  OrderedMap<int32_t, int64_t> kills;
  for (const auto& [unit, count] : killInfo) {
    // Adds instead of assigning, because several names can share one id: two unknown names with 5
    // and 7 give 12 under 0.
    kills[ConfigRefer::UnitTypeClassConfig().s2i(unit)] += count;
  }
  return kills;
}

bool BattleData::Init(const Json& token) {
  battleRole = token["role"].AsText();
  if (token.Has("overview")) {
    battleOverview = DataUtils::ToObject<BattleOverView>(token["overview"]);
  }
  const Json& log = token["battle_log"];
  // The results of these two reads are not looked at, so beasts that can't be read don't fail the
  // battle.
  DataUtils::TryParse(log["beast"]["attacker"], battleLog.beast.attackerBeast);
  DataUtils::TryParse(log["beast"]["defender"], battleLog.beast.defenderBeast);
  battleLog.winner = log["winner"].AsText();
  // Stops at the first failure, so after false the parts that follow it are unread.
  return ReadTroops(log["start_troops"], battleLog.start) && ReadTroops(log["end_troops"], battleLog.end) &&
         ReadRounds(log["round"], battleLog.allRound);
}
