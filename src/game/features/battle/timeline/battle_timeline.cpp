// Builds the frames and their running totals.
#include "game/features/battle/timeline/battle_timeline.h"

#include <algorithm>
#include <cmath>

#include "data/config/troops.h"
#include "engine/time.h"

namespace {

// Turns the log's rounds into frames that hold the dead of both sides. Init files one side's kills
// as the other side's dead, lets SyncData copy them as the round's own, and only then has
// Accumulate add the earlier rounds to the totals. The replay spends the copies, while the last
// frame's totals describe the whole battle. Separately, Start and GetCurrentFrameIndex map elapsed
// time to a frame through frameDelta.
constexpr float UsualFrameSeconds = 0.5f;
constexpr float LongestBattleSeconds = 120;

void AddKills(BattleFrame& frame, const TroopKillInfo& kills, bool areAttackersDead) {
  // Kills by beasts and by their skills go into one sum, as a frame only tells soldiers from
  // beasts.
  for (const BattleKillInfo* byBeasts : {&kills.beastKillInfo, &kills.beastSkillKillInfo}) {
    for (const auto& [unit, count] : byBeasts->GetKillInfo()) {
      frame.AddData(unit, areAttackersDead, 0, count);
    }
  }
  for (const auto& [unit, count] : kills.soldierKillInfo.GetKillInfo()) {
    frame.AddData(unit, areAttackersDead, count, 0);
  }
}

int64_t TotalOf(const BattleFrame::Deaths& deaths) {
  int64_t total = 0;
  for (const auto& [unit, count] : deaths) {
    total += count.soldierKill + count.beastKill;
  }
  return total;
}

}  // namespace

// Touches the running totals alone. A unit the frame lacks gets an entry, so Accumulate also gives
// later frames the units that lost nobody there.
void BattleFrame::AddData(int32_t unit, bool attacker, int64_t soldierKill, int64_t beastKill) {
  SoldierCount& count = Side(attacker)[unit];
  count.soldierKill += soldierKill;
  count.beastKill += beastKill;
}

void BattleFrame::SyncData() {
  for (Deaths* side : {&_attackers, &_defenders}) {
    for (auto& [unit, count] : *side) {
      count.frameSoldierKill = count.curFrameSoldierLeft = count.soldierKill;
      count.frameBeastKill = count.curFrameBeastLeft = count.beastKill;
    }
  }
}

std::pair<int64_t, int64_t> BattleFrame::GetSoldierCount(int32_t unit, bool attacker) const {
  const SoldierCount count = (attacker ? _attackers : _defenders).Get(unit);
  return {count.soldierKill, count.beastKill};
}

std::pair<int64_t, int64_t> BattleFrame::GetTotalKill() const {
  return {TotalOf(_attackers), TotalOf(_defenders)};
}

// A round without kills counts as shown from the start, since all_of is true for an empty map.
bool BattleFrame::IsFrameEnd() const {
  const auto isShown = [](const Deaths::Entry& entry) {
    return entry.second.curFrameSoldierLeft == 0 && entry.second.curFrameBeastLeft == 0;
  };
  return std::ranges::all_of(_attackers, isShown) && std::ranges::all_of(_defenders, isShown);
}

void BattleTimeline::Init(const BattleLog& battleLog) {
  allBattleFrame.reserve(battleLog.allRound.size());
  for (const BattleRound& round : battleLog.allRound) {
    BattleFrame& frame = allBattleFrame.emplace_back();
    AddKills(frame, round.attackerKill, false);
    AddKills(frame, round.defenderKill, true);
    frame.FrameIndex = GetMaxFrameIndex();
    frame.SyncData();
  }
  for (const bool attacker : {true, false}) {
    Accumulate(GetAllSoldier(battleLog.start, attacker), attacker);
  }
  const auto frames = static_cast<float>(allBattleFrame.size());
  // 240 rounds at 0.5 s just fill the 120 s; 400 rounds are squeezed to 0.3 s each.
  frameDelta =
      frames * UsualFrameSeconds > LongestBattleSeconds ? LongestBattleSeconds / frames : UsualFrameSeconds;
}

// Goes upward because frame i - 1 must already hold its total: kills of 5, 3 and 2 become 5, 8 and
// 10. A unit listed twice would be added twice.
void BattleTimeline::Accumulate(const std::vector<int32_t>& units, bool attacker) {
  for (size_t i = 1; i < allBattleFrame.size(); ++i) {
    for (const int32_t unit : units) {
      const auto [bySoldiers, byBeasts] = allBattleFrame[i - 1].GetSoldierCount(unit, attacker);
      allBattleFrame[i].AddData(unit, attacker, bySoldiers, byBeasts);
    }
  }
}

void BattleTimeline::Start() {
  _startTime = engine::Time::Now();
}

int32_t BattleTimeline::GetCurrentFrameIndex() const {
  // Rounds up: 1.2 s at 0.5 s per frame is 2.4, so frame 3. The range is tested before the cast,
  // and a time outside it gives the last frame.
  const float index = std::ceil((engine::Time::Now() - _startTime) / frameDelta);
  return index >= 0 && index < static_cast<float>(allBattleFrame.size()) ? static_cast<int32_t>(index)
                                                                         : GetMaxFrameIndex();
}

std::vector<int32_t> BattleTimeline::GetAllSoldier(const BattleTroopInfo& troopInfo, bool attacker) {
  std::vector<int32_t> units;
  for (const auto& [name, count] : troopInfo.Of(attacker)) {
    // Unknown units share the id 0, whose totals must be carried forward only once.
    if (const int32_t unit = ConfigRefer::UnitTypeClassConfig().s2i(name);
        std::ranges::count(units, unit) == 0) {
      units.push_back(unit);
    }
  }
  return units;
}
