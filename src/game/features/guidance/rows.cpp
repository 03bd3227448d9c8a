// Members of this feature's table and database rows that need the game's modules.
#include "data/config/common.h"
#include "data/config/dialog.h"
#include "data/config/power_advice.h"
#include "data/config/quest.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "data/db/row_time.h"
#include "data/db/user_job.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"

namespace {

// Values of FunctionOpenConfigCell::Type.
constexpr int32_t OpensAtStrongholdLevel = 1;
constexpr int32_t OpensAtDungeonDifficulty = 2;

/// The quest's chain by its table; quests that the table lacks have none.
std::optional<int32_t> ChainOf(const UserQuestDatabaseCell& quest) {
  // Looks in the table by the quest's id and ignores the chain stored in the quest's own row.
  const QuestMainConfigCell* row = ConfigRefer::QuestMainConfig().Find(quest.i_quest);
  return row ? std::optional(row->Chain) : std::nullopt;
}

}  // namespace

bool BeStrongerConfigCell::IsFunctionOpen() const {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(Unlock);
}

// Tells whether there is nothing left to gain along this way. Just four ids have a check; any
// other row is never at its maximum.
bool BeStrongerConfigCell::IsMaximum() const {
  if (Id == "stronghold_1") {
    const auto stronghold = DBRefer::CityTileDatabase().GetStronghold(ModuleRefer::PlayerModule().Uid());
    // A player without a stronghold row counts as being at the maximum, as there is nothing to
    // upgrade.
    return !stronghold || !stronghold->CanUpgrade();
  }
  if (Id == "research_1" || Id == "talent_1") {
    // A way that leads elsewhere says nothing about research or talents.
    const GotoConfigCell* way = Goto2Cell();
    // Each id accepts only its own type of way: "research_1" needs "research" and "talent_1" needs
    // "lord_talent".
    const bool leadsThere = way && way->Type == (Id == "research_1" ? "research" : "lord_talent");
    const auto guide = leadsThere ? GuideElementFactory::Create(way, Goto) : nullptr;
    // At the maximum when the guide finds no target any more. Without a guide nothing is known,
    // and the answer is no.
    return guide && !guide->HasGoto();
  }
  return Id == "beast_level_1" && ModuleRefer::BeastModule().ReachedMaxConfigLevel();
}

double BeStrongerConfigCell::GetMaxScore() const {
  const int32_t level = ModuleRefer::PlayerModule().StrongholdLevel();
  const EvaluationScoreShLvConfigCell* row = ConfigRefer::EvaluationScoreShLvConfig().GetCellByShLevel(level);
  // A stronghold level that the table lacks gives 1, not 0.
  return row ? row->GetExpectScore(InternalId) : 1;
}

BeStrongerConfigCell* BeStrongerConfig::GetLockedByStronghold() const {
  return FirstLocked(OpensAtStrongholdLevel, ModuleRefer::PlayerModule().StrongholdLevel());
}

// With 5 as the greatest difficulty, 4 is passed on as the one already done.
BeStrongerConfigCell* BeStrongerConfig::GetLockedByDungeonDiff() const {
  // A depth opens something once it is done; the deepest one that is open isn't yet.
  return FirstLocked(OpensAtDungeonDifficulty, ModuleRefer::BeastDungeonModule().MaxDifficulty() - 1);
}

bool TimerQuestDatabaseCell::CanStart() const {
  // Strictly later: in the very second of next_start_time the answer is still no.
  return ServerTime::Now() > next_start_time && ModuleRefer::TimerQuestModule().IsTimerQuestUnlock();
}

std::shared_ptr<UserQuestDatabaseCell> UserQuestDatabase::GetMainQuest() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return First([player](const UserQuestDatabaseCell& quest) {
    // A quest missing from the table has no chain, and an empty optional never equals CHAIN_MAIN,
    // so it can't be taken for the main quest.
    return quest.uid == player && ChainOf(quest) == UserQuestDatabaseCell::CHAIN_MAIN;
  });
}

std::vector<std::shared_ptr<UserQuestDatabaseCell>> UserQuestDatabase::GetBranchQuests() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([player](const UserQuestDatabaseCell& quest) {
    // Every chain above CHAIN_MAIN is a branch. A quest without a table row is compared as chain
    // 0.
    return quest.uid == player && ChainOf(quest).value_or(0) > UserQuestDatabaseCell::CHAIN_MAIN;
  });
}

std::vector<std::shared_ptr<UserQuestDatabaseCell>> UserQuestDatabase::GetChapterQuests() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All([player](const UserQuestDatabaseCell& quest) {
    // Uses the chain in the quest's own row, unlike the two methods above, so a chapter quest
    // needs no row in QuestMainConfig.
    return quest.uid == player && quest.chain == UserQuestDatabaseCell::CHAIN_CHAPTER;
  });
}
