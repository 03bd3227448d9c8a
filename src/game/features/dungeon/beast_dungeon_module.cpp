// What the player's rows and the tables say of the beast dungeon, and the data that its maze is built from.
#include "game/features/dungeon/beast_dungeon_module.h"

#include <algorithm>
#include <cmath>

#include "data/config/dungeon.h"
#include "data/config/game_configs.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "data/db/row_time.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/maze/dungeon_data.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/backpack/equip_data.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"
#include "net/requests/beast_dungeon.h"

REGISTER_MODULE(BeastDungeonModule, Wake::BeforeFirstData);

namespace {

constexpr int32_t SecondsOfDay = 86400;

using ProgressRow = std::shared_ptr<BeastDungeonDatabaseCell>;

// Null when the player has no such row. The callers below each pick their own fallback for that.
ProgressRow Progress(int32_t secret) {
  return DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(secret);
}

/// The difficulty of the normal dungeon's run, or of its last sweep.
const DungeonDifficultConfigCell* DifficultyOfRun() {
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(0);
  return run ? ConfigRefer::DungeonDifficultConfig().Find(static_cast<int32_t>(run->i_difficult)) : nullptr;
}

// Sweeps are looked up through the normal dungeon's row only. The result is null without that row
// or when no job has its id.
std::shared_ptr<UserJobDatabaseCell> SweepJob() {
  const ProgressRow progress = Progress(0);
  return progress ? DBRefer::UserJobDatabase().GetByJobId(progress->plunder_job_id) : nullptr;
}

int32_t Constant(const char* name) {
  return ConfigRefer::GameConfigsConfig().GetIntValue(name, 0);
}

}  // namespace

// The data exist from the start, so IsSecret and OnDungeonChanged can read them before a dungeon
// has been prepared.
BeastDungeonModule::BeastDungeonModule() : _dungeonData(std::make_shared<::DungeonData>()) {}

void BeastDungeonModule::OnRegister() {
  Listen().Success<BeastDungeonGetInfoParameter>(&BeastDungeonModule::OnInfo);
  Listen().Answer<BeastDungeonGetSecretParameter>([this] { InitBackpack(1); });
  Listen().Success<BeastDungeonEnterParameter>([this] { InitBackpack(0); });
  Listen().Success<BeastDungeonEnterSecretParameter>([this] { InitBackpack(1); });
  Listen().Success<BeastDungeonGetRankListParameter>(&BeastDungeonModule::OnRankList);
  Listen().Answer<BeastDungeonBattleParameter>(&BeastDungeonModule::OnBattleAnswered);
  Listen().Event(EventConstant::LOGGED_IN, &BeastDungeonModule::ReportUntoldFight);
  Listen().Success<BeastDungeonResetParameter>(&BeastDungeonModule::OnReset);
  Listen().Success<BeastDungeonPlunderParameter>(&BeastDungeonModule::OnSweepBegun);
  auto& runs = DBRefer::DungeonDatabase();
  // A row that is added and one that is modified take the same path; OnDungeonChanged tells a new
  // floor from a changed one by the row's creation time.
  Listen().On(runs.OnModify, &BeastDungeonModule::OnDungeonChanged);
  Listen().On(runs.OnAdd, &BeastDungeonModule::OnDungeonChanged);
  Listen().On(runs.OnDelete, &BeastDungeonModule::OnDungeonDeleted);
}

void BeastDungeonModule::OnRemove() {
  ClearBackpack();
  _transparentBlockerRuntimeId = 0;  // the window goes with all others
}

DungeonState BeastDungeonModule::GetDungeonState(int32_t secret) const {
  // The checks go from strongest to weakest. A running sweep job outranks the stored state, and a
  // stored state of 0 is taken at its word only if a run's row exists; without one it means that
  // nothing has started.
  const ProgressRow progress = Progress(secret);
  if (!progress) {
    return DungeonState::NotStart;
  }
  if (progress->plunder_job_id > 0) {
    return DungeonState::Plunder;
  }
  const bool hasRun = DBRefer::DungeonDatabase().GetMyDungeon(secret) != nullptr;
  return progress->state != 0 || hasRun ? static_cast<DungeonState>(progress->state) : DungeonState::NotStart;
}

int32_t BeastDungeonModule::IsSecret() const {
  return _dungeonData->isSecret;
}

int32_t BeastDungeonModule::Difficulty() const {
  const auto* difficulty = DifficultyOfRun();
  return difficulty ? difficulty->Difficult : MaxDifficulty();
}

int32_t BeastDungeonModule::PlunderDifficulty() const {
  const auto* difficulty = DifficultyOfRun();
  return difficulty ? difficulty->Difficult : PlunderableMaxDifficulty();
}

int32_t BeastDungeonModule::MaxDifficulty() const {
  const ProgressRow progress = Progress(0);
  // The row may name a difficulty beyond the table: if the row says 12 and the table ends at 10,
  // the result is 10.
  return progress ? std::min(ConfigRefer::DungeonDifficultConfig().MaxDifficulty(), progress->max_difficult)
                  : 1;
}

int32_t BeastDungeonModule::PlunderableMaxDifficulty() const {
  const ProgressRow progress = Progress(0);
  // Unlike max_difficult, this field holds the id of a table row, not a difficulty, so it has to
  // be looked up first. An unknown id counts like a missing row and gives 0.
  const auto* highest =
      progress
          ? ConfigRefer::DungeonDifficultConfig().Find(static_cast<int32_t>(progress->plunder_max_difficult))
          : nullptr;
  return highest ? highest->Difficult : 0;
}

const IDungeonDifficult* BeastDungeonModule::GetDungeonDifficult(int64_t i_difficult) const {
  const auto id = static_cast<int32_t>(i_difficult);
  // The normal table is asked first, so an id that stood in both tables would give the normal row.
  if (const auto* normal = ConfigRefer::DungeonDifficultConfig().Find(id)) {
    return normal;
  }
  return ConfigRefer::DungeonSecretConfig().Find(id);
}

int32_t BeastDungeonModule::GetUnlockDifficulty(int32_t slot) const {
  // The first place is open from the start and is not looked up in the table.
  return slot == 1 ? 0 : ConfigRefer::DungeonDifficultConfig().GetUnlockDifficulties().Get(slot);
}

int64_t BeastDungeonModule::GetFirstBeast(int32_t secret) const {
  const ProgressRow progress = Progress(secret);
  return progress ? progress->GetFirstValidBeast() : -1;
}

int64_t BeastDungeonModule::GetCoins(int32_t secret) const {
  const ProgressRow progress = Progress(secret);
  return progress ? progress->coin : 0;
}

int64_t BeastDungeonModule::ResetTimes() const {
  const ProgressRow progress = Progress(0);
  return progress ? progress->reset_num : 0;
}

int64_t BeastDungeonModule::MaxResetTimes() const {
  return static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_dungeon_enter_times", 0));
}

int64_t BeastDungeonModule::ResetTimeRecoverRemaining() const {
  const ProgressRow progress = Progress(0);
  return progress ? RowTime::Until(progress->reset_recover_time) : 0;
}

// Works out the resets from the time left until all are back, instead of the stored count. With 3
// at most, one day per reset and 100000 seconds left, 3 - 100000 / 86400 is about 1.84, so 1 is
// available. A reset that is partly recovered doesn't count.
int64_t BeastDungeonModule::RealtimeResetTimes() const {
  const int32_t days = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::DUNGEON_ENTER_TIMES_RECOVER_SPEED, 1);
  // At least 1, so that a constant of 0 days can't lead to a division by zero.
  const auto period = static_cast<float>(std::max(1, days * SecondsOfDay));
  return static_cast<int64_t>(std::floor(static_cast<float>(MaxResetTimes()) -
                                         static_cast<float>(ResetTimeRecoverRemaining()) / period));
}

int64_t BeastDungeonModule::RemainingPlunderTime() const {
  const auto job = SweepJob();
  return job ? RowTime::Until(job->time_end) : 0;
}

int64_t BeastDungeonModule::PlunderDuration() const {
  const auto job = SweepJob();
  // The whole length of the sweep, whereas RemainingPlunderTime counts down to its end.
  return job ? job->time_end - job->time_start : 0;
}

int32_t BeastDungeonModule::SecretDifficulty() const {
  const ProgressRow progress = Progress(1);
  return progress ? progress->max_difficult : 1;
}

int32_t BeastDungeonModule::SecretEnergyCount() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user ? user->dungeon_secret_energy : 0;
}

int32_t BeastDungeonModule::SecretEnergyCost() const {
  return Constant(GameConfigNameConstant::DUNGEON_SECRET_ENERGY_COST);
}

int32_t BeastDungeonModule::SecretEnergyMax() const {
  return Constant(GameConfigNameConstant::DUNGEON_SECRET_ENERGY_MAX);
}

int32_t BeastDungeonModule::UnlockHiddenLevelDifficulty() const {
  return Constant(GameConfigNameConstant::DUNGEON_SECRET_UNLOCK_DUNGEON_DIFF);
}

int32_t BeastDungeonModule::RequiredShLvl() const {
  // Only a positive level is kept. As long as the constant is missing, -1 is both the fallback and
  // the result, and the next call looks again. The field is mutable because this getter is const.
  if (_requiredShLvl <= 0) {
    _requiredShLvl = ConfigRefer::GameConfigsConfig().GetIntValue(
        GameConfigNameConstant::DUNGEON_ENTER_NEED_STRONGHOLD_LEVEL, _requiredShLvl);
  }
  return _requiredShLvl;
}

void BeastDungeonModule::PrepareDungeonData(int32_t secret) {
  // Must be set before the row is handed on below, since OnDungeonChanged ignores rows of the
  // dungeon that isSecret doesn't name. The theme comes before it too, because a new floor's data
  // are copied from these.
  _dungeonData->isSecret = secret;
  _dungeonData->theme =
      DungeonTheme::Load(secret == 1 ? DungeonConstants::ASSET_CONFIG_1 : DungeonConstants::ASSET_CONFIG_0);
  if (const auto run = DBRefer::DungeonDatabase().GetMyDungeon(secret)) {
    OnDungeonChanged(run);
  }
}

/// A sweep of the one dungeon may end while the squad is in the other.
void BeastDungeonModule::OnDungeonChanged(const std::shared_ptr<DungeonDatabaseCell>& row) {
  if (row->uid == ModuleRefer::PlayerModule().Uid() && row->is_secret == _dungeonData->isSecret) {
    // The exchange stores the new creation time and compares the old one. If they differ, a copy
    // replaces the shared data, so whoever holds the old pointer keeps the old maze, while
    // isSecret and the theme carry over. If they match, the maze is decoded in place and all
    // holders see the change.
    if (std::exchange(_floorTime, row->ctime) != row->ctime) {
      // The squad is still on its way out of the old floor, which keeps its own data.
      _dungeonData = std::make_shared<::DungeonData>(*_dungeonData);
    }
    _dungeonData->maze.Decode(row->maze);
    _dungeonData->maze_ext.Decode(row->maze_ext);
    // Raised last, so that listeners find the maze and its extension already decoded.
    RaiseEvent(EventConstant::BEAST_DUNGEON_SHOULD_RESET);
  }
}

void BeastDungeonModule::OnDungeonDeleted(const std::shared_ptr<DungeonDatabaseCell>& row) {
  // Which dungeon was prepared doesn't matter here, unlike in OnDungeonChanged: the row itself
  // says whose fog and state to delete.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    DungeonUtils::DeleteFogOfWar(row->is_secret);
    DungeonUtils::DeleteDungeonState(row->is_secret);
  }
}

void BeastDungeonModule::InitBackpack(int32_t secret) {
  // The old backpack and equipment are released before their pointers are replaced. Afterwards
  // this module could no longer reach them.
  ClearBackpack();
  _backpack = std::make_shared<BeastDungeonBackpack>(secret);
  _backpack->Initialize();
  _equipData = std::make_shared<DungeonEquipData>(secret);
  _equipData->Initialize();
}

void BeastDungeonModule::ClearBackpack() {
  if (_backpack) {
    _backpack->Release();
  }
  if (_equipData) {
    _equipData->Release();
  }
}
