// Waves, difficulties and rewards of the fallen knight event.
#include "data/config/fallen_knight.h"

#include "base/parse_number.h"
#include "data/config/lookups.h"
#include "data/config/npc.h"
#include "framework/core/server_time.h"

namespace {

// These numbers are compared with the Type column, so they have to agree with the table.
constexpr int32_t AllianceRanking = 0;
constexpr int32_t PersonRanking = 1;

auto IsFirstOf(int32_t ranking) {
  return [ranking](const EventFallenKnightRankRewardConfigCell& row) {
    // Picks the band that ends at rank 1, which is the reward of the winner alone.
    return row.Type == ranking && row.RankMax == 1;
  };
}

}  // namespace

int64_t EventFallenKnightMainConfigCell::GetTroopCount() const {
  const NpcMonsterConfigCell* army = NpcId2Cell();
  // A wave whose army has no row counts as having no troops.
  return army ? army->TroopsCount() : 0;
}

int64_t EventFallenKnightMainConfig::GetTotalTime() const {
  int64_t sum = 0;
  for (const EventFallenKnightMainConfigCell* wave : Rows()) sum += wave->InvadeTime;
  return sum;
}

// Walks the waves in the table's order and adds up their times until the sum passes the time since
// the start. With waves of 60 and 90, an elapsed time of 70 is past the first end at 60 and before
// the second at 150, so the second wave's Level is the answer.
int32_t EventFallenKnightMainConfig::GetCurrentWave(int64_t startTime) const {
  const int64_t elapsed = ServerTime::Now() - startTime;
  int64_t end = 0;
  for (const EventFallenKnightMainConfigCell* wave : Rows()) {
    end += wave->InvadeTime;
    // The moment a wave ends belongs to the next one: at exactly 60 the first wave is over. A
    // start that lies ahead makes elapsed negative, which gives the first wave if its time is not
    // negative.
    if (elapsed < end) return wave->Level;
  }
  // Reached when the time of all waves is used up, or when there are no rows.
  return Rows().empty() ? 0 : Rows()[0]->Level;
}

int64_t EventFallenKnightMainConfig::GetTotalTimeByWave(int32_t wave) const {
  // Wave numbers are taken to run from 1 to the number of rows; a larger one gives 0, not the
  // total.
  if (wave > static_cast<int32_t>(Count())) return 0;
  int64_t sum = 0;
  // Sums the waves before this one: wave 3 adds the times of 1 and 2, and wave 1 gives 0. A level
  // without a row adds nothing.
  for (int32_t level = 1; level < wave; ++level)
    if (const EventFallenKnightMainConfigCell* row = GetByWawe(level)) sum += row->InvadeTime;
  return sum;
}

int64_t EventFallenKnightMainConfig::GetTimeByWave(int32_t wave) const {
  const EventFallenKnightMainConfigCell* row =
      wave > static_cast<int32_t>(Count()) ? nullptr : GetByWawe(wave);
  return row ? row->InvadeTime : 0;
}

EventFallenKnightMainConfigCell* EventFallenKnightMainConfig::GetByWawe(int32_t wave) const {
  return First([wave](const EventFallenKnightMainConfigCell& row) { return row.Level == wave; });
}

int32_t EventFallenKnightDifficultConfig::GetDifficultByScore(int64_t score) const {
  int32_t highest = 1;
  for (const EventFallenKnightDifficultConfigCell* row : Rows())
    if (row->RequireScore < score) highest = std::max(highest, ParseInt(row->Id));
  return highest;
}

EventFallenKnightDifficultConfigCell* EventFallenKnightDifficultConfig::GetNextDifficult(
    int32_t difficult) const {
  // The rows are keyed by text. The sum is made in 64 bits so that the largest int32_t does not
  // overflow.
  return FindLoaded(std::to_string(int64_t{difficult} + 1));
}

EventFallenKnightScoreReqConfigCell* EventFallenKnightScoreReqConfig::GetCurrentScore(
    int64_t self, int64_t alliance) const {
  if (Rows().empty()) return nullptr;
  EventFallenKnightScoreReqConfigCell* first = Rows()[0];
  auto* reached = First([&](const EventFallenKnightScoreReqConfigCell& row) {
    // The player and the alliance must both have reached their needs; one high score does not make
    // up for the other.
    return self >= row.NeedSelfScore && alliance >= row.NeedAllianceScore &&
           row.RewardLevel >= first->RewardLevel;
  });
  // While no row is reached, the first one is shown.
  return reached ? reached : first;
}

std::vector<EventFallenKnightScoreReqConfigCell*> EventFallenKnightScoreReqConfig::GetNextScoreList(
    EventFallenKnightScoreReqConfigCell* current, bool /*include*/) const {
  if (!current) return {};
  // From level 2 of four the list is 2, 3, 4. Other rows of the current level are left out, and
  // the current row goes in front after the sorting.
  auto list = SortedBy(All([&](const Row& row) { return row.RewardLevel > current->RewardLevel; }),
                       &Row::RewardLevel);
  list.insert(list.begin(), current);
  return list;
}

EventFallenKnightRankRewardConfigCell* EventFallenKnightRankRewardConfig::GetAllianceRankFirst() const {
  return First(IsFirstOf(AllianceRanking));
}

EventFallenKnightRankRewardConfigCell* EventFallenKnightRankRewardConfig::GetPresonRankFirst() const {
  return First(IsFirstOf(PersonRanking));
}

std::vector<EventFallenKnightRankRewardConfigCell*> EventFallenKnightRankRewardConfig::GetList(
    int32_t type) const {
  // Ascending RankMax puts the best ranks first.
  return SortedBy(All([type](const Row& row) { return row.Type == type; }), &Row::RankMax);
}

std::vector<EventFallenKnightRankRewardConfigCell*> EventFallenKnightRankRewardConfig::GetAllianceList()
    const {
  return GetList(AllianceRanking);
}

std::vector<EventFallenKnightRankRewardConfigCell*> EventFallenKnightRankRewardConfig::GetPersonList() const {
  return GetList(PersonRanking);
}
