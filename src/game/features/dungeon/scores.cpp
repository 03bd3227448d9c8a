// What a run is worth, and the weekly ranking by it.
#include <cmath>

#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "data/config/game_configs.h"
#include "data/db/beast_dungeon.h"
#include "framework/core/data_utils.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/dungeon_run/ranks/rank_data.h"
#include "game/ui/windows/common_rewards_window.h"
#include "net/requests/beast_dungeon.h"
#include "util/localization/i18n.h"

namespace {

// Works out the points of a run and prepares the weekly ranking for the windows. A fixed table
// ties score types to the constants that price them. GetRealTimeScore walks that table, takes the
// counts from the run's stats, prices a single one with PointsOf at the ratio of the difficulty
// and adds up the products. The ranking part sends its requests to the server, passes the sorted
// list on as an event and looks up rewards in the config by bands of ranks.
struct ScoreRule {
  // Also the key under which the run's stats keep the count.
  const char* type;
  const char* points;  // the game's constants
  // Null where the points count in full.
  const char* rate = nullptr;
};

// The order matters: GetScoreNumByType takes the first entry for the one that counts equipment.
constexpr ScoreRule ScoreRules[] = {
    {"dungeon_score_type_1_name", GameConfigNameConstant::DUNGEON_GET_EQUIP_SCORE_BASE},
    {"dungeon_score_type_2_name", GameConfigNameConstant::DUNGEON_MONSTER_SCORE_BASE},
    {"dungeon_score_type_3_name", GameConfigNameConstant::DUNGEON_BOSS_SCORE_BASE},
    {"dungeon_score_type_4_name", GameConfigNameConstant::DUNGEON_MONSTER_SCORE_BASE,
     GameConfigNameConstant::DUNGEON_MONSTER_GRIND_SCORE_RATE},
    {"dungeon_score_type_5_name", GameConfigNameConstant::DUNGEON_BOSS_SCORE_BASE,
     GameConfigNameConstant::DUNGEON_BOSS_GRIND_SCORE_RATE},
    {"dungeon_score_type_6_name", GameConfigNameConstant::DUNGEON_FIND_HIDE_SCORE}};

}  // namespace

const std::vector<std::string>& BeastDungeonModule::TypeList() {
  // Built on the first call and kept, so the reference stays valid for callers.
  static const std::vector<std::string> types = [] {
    std::vector<std::string> names;
    for (const ScoreRule& rule : ScoreRules) {
      names.emplace_back(rule.type);
    }
    return names;
  }();
  return types;
}

// The points of a single one before the difficulty's ratio; 0 for a type that the table lacks.
int64_t BeastDungeonModule::GetScoreByType(const std::string& type) const {
  // The column holds C strings, but comparing them with a std::string goes by content, not by
  // address.
  const auto* rule = std::ranges::find(ScoreRules, type, &ScoreRule::type);
  if (rule == std::end(ScoreRules)) {
    return 0;
  }
  const auto& constants = ConfigRefer::GameConfigsConfig();
  const int32_t points = constants.GetIntValue(rule->points, 0);
  // The cast cuts the fraction off: 25 points at a rate of 0.5 give 12.
  return rule->rate ? static_cast<int64_t>(points * constants.GetDoubleValue(rule->rate, 0)) : points;
}

// For the first type the given value is ignored: what counts is the equipment held right now.
int64_t BeastDungeonModule::GetScoreNumByType(const std::string& type, int64_t value) const {
  return type == TypeList().front() ? GetEquipmentCount() : value;
}

// Rounds up to whole points: 25 at a ratio of 1.5 are 37.5 and become 38. The small subtraction
// keeps an exact 220 from turning into 221.
int64_t BeastDungeonModule::PointsOf(const std::string& type, double ratio) const {
  constexpr double Inexactness = 1e-9;  // 2.2 * 100 is a little more than 220
  return static_cast<int64_t>(std::ceil(ratio * static_cast<double>(GetScoreByType(type)) - Inexactness));
}

int64_t BeastDungeonModule::GetEquipmentCount() const {
  int64_t count = _equipData ? _equipData->GetEquippedCount() : 0;
  if (_backpack) {
    for (const BackpackEntry& entry : _backpack->EquipData().Items()) {
      const auto* item = ConfigRefer::DungeonItemConfig().Find(entry->Id());
      // Leans on the order of the enum: types from Weapon on count as equipment. Items that the
      // config does not know add nothing.
      count += item && item->GetItemType() >= DungeonItemConfigCell::ItemType::Weapon ? entry->Count() : 0;
    }
  }
  return count;
}

// 0 without a run, or when its stats cannot be parsed.
int64_t BeastDungeonModule::GetRealTimeScore() const {
  const auto run = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(IsSecret());
  OrderedMap<std::string, int64_t> stats;
  if (!run || !DataUtils::TryParse(run->stats, stats)) {
    return 0;
  }
  const double ratio = GetScoreRatio(Difficulty());
  int64_t score = 0;
  for (const std::string& type : TypeList()) {
    // A single one is rounded before it is multiplied: three at 37.5 give 3 * 38 = 114, not 113.
    score += GetScoreNumByType(type, stats.Get(type)) * PointsOf(type, ratio);
  }
  return score;
}

// An unknown difficulty yields 0, which makes the whole score 0.
double BeastDungeonModule::GetScoreRatio(int32_t difficulty) const {
  const auto* row = ConfigRefer::DungeonDifficultConfig().GetByDifficulty(difficulty);
  return row ? row->ScoreFactor : 0;
}

int64_t BeastDungeonModule::GetRecommendPower(int32_t difficulty) const {
  const auto* row = ConfigRefer::DungeonDifficultConfig().GetByDifficulty(difficulty);
  return row ? row->RecommendPower : 0;
}

void BeastDungeonModule::GetRankList(const Lockable& lockable) {
  SendRequest(BeastDungeonGetRankListParameter(), lockable);
}

void BeastDungeonModule::OnRankList(const BaseServiceResponse& response) {
  auto ranks = std::make_shared<BeastDungeonRankData>(response.payload);
  // Sorting comes before the event, as listeners get the list as const.
  ranks->Sort();
  RaiseEvent(EventConstant::BEAST_DUNGEON_RANK_LIST_RESULT,
             std::shared_ptr<const BeastDungeonRankData>(ranks));
}

// Points into the config's own row instead of copying it; null when no band holds the rank.
const std::vector<Reward>* BeastDungeonModule::GetWeeklyRankRewards(int64_t rank) const {
  const auto* band = ConfigRefer::DungeonRankRewardConfig().GetCellByRank(rank);
  return band ? &band->Reward : nullptr;
}

// Rank 0 stands for no place in the ranking, and a rank outside of the bands has nothing to claim,
// even if the flag is set.
bool BeastDungeonModule::HasRankReward() const {
  return rankRewardInfo.reward && rankRewardInfo.rank > 0 && GetWeeklyRankRewards(rankRewardInfo.rank);
}

SentRequest BeastDungeonModule::TakeRankRewards() {
  return SendRequest(BeastDungeonClaimRewardParameter(), Lockable::Screen());
}

// Lists the rewards of all bands, whatever the player's own rank is.
CommonRewardsParameter BeastDungeonModule::RankRewards() const {
  CommonRewardsParameter parameter{.uiTitle = Utils::I18N("id_uppercase_all_rewards"),
                                   .panelTitle = Utils::I18N("id_ranking_rewards")};
  for (const auto* band : ConfigRefer::DungeonRankRewardConfig().Rows()) {
    parameter.RewardItemDatas.push_back(
        {.Min = band->RankMin, .Max = band->RankMax, .Rewards = band->Reward});
  }
  return parameter;
}
