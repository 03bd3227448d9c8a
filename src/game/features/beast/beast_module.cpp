// What the beasts' rows and tables add up to, and the news of their level.
#include "game/features/beast/beast_module.h"

#include "base/parse_number.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "game/base/item_constant.h"
#include "game/base/job_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/parameters.h"
#include "game/features/city/city_utils.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/startup/call_init_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/beast.h"
#include "util/format/player_prefs_ex.h"

// Works out levels, powers, stamina and healing costs from the player's rows and the config
// tables, and announces new beast levels. OnRegister hooks up the news: a change of the altar
// leads to CheckBeastLevelup, and the server's answer raises LastNotifyLevel and checks again. The
// lookups read the rows afresh, apart from the cached list of experience items. Missing rows give
// a fallback such as 0, null or rank 1.
REGISTER_MODULE(BeastModule, Wake::AtBoot);

namespace {

// Takes a pointer to a column, so that the getters of the altar's counts share one null check; no
// altar gives 0.
int64_t InAltar(int64_t BeastAltarDatabaseCell::*column) {
  const auto altar = Beasts::OwnAltar();
  return altar ? (*altar).*column : 0;
}

std::shared_ptr<CityTileDatabaseCell> BuildingOfType(const char* typeName) {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(typeName);
  return type ? DBRefer::CityTileDatabase().GetByBuildingType(type->InternalId) : nullptr;
}

// A beast without a row counts as rank 1 with no stars, which the power sums build on.
std::pair<int32_t, int32_t> RankAndStar(int64_t uid, int32_t i_beast) {
  const auto beast = DBRefer::BeastDatabase().FindCell(uid, i_beast);
  return beast ? std::pair(beast->rank, beast->star) : std::pair(1, 0);
}

}  // namespace

void BeastModule::OnRegister() {
  Listen().Success<BeastNotifyLastLevelParameter>(&BeastModule::OnBeastNotifyLevelupCallback);
  Listen().On(DBRefer::BeastAltarDatabase().OnBatchChanged, &BeastModule::CheckBeastLevelup);
  Listen().Event<CallInitEvent>([] { DeleteKeys(); });
}

// The keys are kept per player and go on every CallInitEvent, so what they remember lasts until
// the next one at most.
void BeastModule::DeleteKeys() {
  for (const char* key :
       {SHOW_CAN_ANY_UNLOCK, SHOW_CAN_ANY_UPGRADE_RANK, SHOW_CAN_ANY_UPGRADE_STAR, SHOW_HAS_ANY_JOIN_SQUAD}) {
    PlayerPrefsEx::DeleteKeyByUid(key);
  }
}

int64_t BeastModule::GetGeneCount() const {
  return InAltar(&BeastAltarDatabaseCell::gene_fragment);
}

int64_t BeastModule::GetSkillExpCount() const {
  return InAltar(&BeastAltarDatabaseCell::skill_point);
}

int64_t BeastModule::GetMilitaryExp() const {
  return InAltar(&BeastAltarDatabaseCell::military_exp);
}

int32_t BeastModule::GetBeastAltarLevel(int64_t uid) const {
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(uid);
  return altar ? altar->beast_level : 1;
}

// The highest beast level whose required building is no higher than the player's centre. With the
// centre at 5 and beast levels 10, 11 and 12 asking for 4, 5 and 6, the cap is 11. Without a
// centre it is 0.
int32_t BeastModule::GetBeastMaxLevel() const {
  const auto centre = BuildingOfType(CityConstant::DINOSAUR_CENTER);
  if (!centre) {
    return 0;
  }
  int32_t cap = 0;
  for (const BeastLevelConfigCell* level : ConfigRefer::BeastLevelConfig().Rows()) {
    const auto* building = ConfigRefer::BuildingsConfig().Find(level->BuildingReq);
    if (building && building->Level <= centre->level) {
      cap = std::max(cap, ParseInt(level->Id));
    }
  }
  return cap;
}

// Without a centre the cap is 0, so an altar at level 1 already counts as at its maximum; without
// an altar this is false.
bool BeastModule::ReachedMaxControlLevel() const {
  const auto altar = Beasts::OwnAltar();
  return altar && altar->beast_level >= GetBeastMaxLevel();
}

bool BeastModule::ReachedMaxConfigLevel() const {
  const auto altar = Beasts::OwnAltar();
  return altar && altar->beast_level >= ConfigRefer::BeastLevelConfig().LevelCount();
}

const std::vector<std::string>& BeastModule::GetAllExpItemId() {
  if (!_allExpItemId) {
    // Filled on the first call alone; an empty result is kept too, as the optional then holds an
    // empty list.
    _allExpItemId.emplace();
    for (const ItemlistConfigCell* item : ConfigRefer::ItemlistConfig().Rows()) {
      if (item->Type == ItemType::RESOURCE && item->Para1 == ItemParam::RESOURCE_BEAST_EXP) {
        _allExpItemId->push_back(item->Id);
      }
    }
  }
  return *_allExpItemId;
}

void BeastModule::CheckBeastLevelup() {
  // Leaves before the level is marked as displayed, so a later check can still announce it.
  if (!CityUtils::IsPlayerInCity() || ModuleRefer::NewbieModule().IsRunning()) {
    return;
  }
  const int32_t level = GetBeastAltarLevel(Beasts::PlayerUid());
  // After a last notified level of 4, level 5 is announced; level 1 never is, because of the 2.
  // The insert comes last, so a level is marked only when it is about to be shown, and then not
  // shown twice.
  if (level >= std::max(LastNotifyLevel + 1, 2) && _alreadyDisplay.insert(level).second) {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::BeastSquadLevelupUIMediator,
                                                 AsParameter(BeastSquadLevelupParameter{.level = level}));
  }
}

void BeastModule::OnBeastNotifyLevelupCallback(const BaseServiceResponse& response) {
  if (const Json* level = response.payload.Find("beast_last_notify_level")) {
    // Cannot fall here: with 6 held, a late answer of 5 leaves 6.
    LastNotifyLevel = std::max(LastNotifyLevel, level->AsInt());
    CheckBeastLevelup();
  }
}

int64_t BeastModule::CalculateBattlePower(int64_t uid, int32_t i_beast) const {
  const auto [rank, star] = RankAndStar(uid, i_beast);
  return CalculateBattlePower(i_beast, GetBeastAltarLevel(uid), rank, star);
}

// Level, rank and star each add their own share: 100, 50 and 20 make 170.
int64_t BeastModule::CalculateBattlePower(int32_t i_beast, int32_t level, int32_t rank, int32_t star) const {
  return ConfigRefer::BeastLevelConfig().GetBattlePower(level) +
         ConfigRefer::BeastRankConfig().GetBattlePower(i_beast, rank) +
         ConfigRefer::BeastStarConfig().GetBattlePower(i_beast, star);
}

int64_t BeastModule::CalculateDungeonPower(int64_t uid, int32_t i_beast) const {
  const auto [rank, star] = RankAndStar(uid, i_beast);
  return CalculateDungeonPower(i_beast, GetBeastAltarLevel(uid), rank, star);
}

int64_t BeastModule::CalculateDungeonPower(int32_t i_beast, int32_t level, int32_t rank, int32_t star) const {
  return ConfigRefer::BeastLevelConfig().GetDungeonPower(level) +
         ConfigRefer::BeastRankConfig().GetDungeonPower(i_beast, rank) +
         ConfigRefer::BeastStarConfig().GetDungeonPower(i_beast, star);
}

std::string BeastModule::GetBeastRankBgPath(int32_t rank) const {
  const auto* row = ConfigRefer::BeastRankLevelConfig().GetByRankLevel(rank);
  return row ? row->RankImage : "";
}

std::vector<BeastPointer> BeastModule::GetBeastsByState(const std::vector<BeastStateEnum>& states) const {
  int32_t mask = 0;
  // States are bits: 1 and 4 give the mask 5, which keeps a beast with either bit set. An empty
  // list gives 0 and drops every beast.
  for (const BeastStateEnum state : states) {
    mask |= static_cast<int32_t>(state);
  }
  auto beasts = DBRefer::BeastDatabase().GetAllBeastsByUid(Beasts::PlayerUid());
  std::erase_if(beasts, [mask](const BeastPointer& beast) { return (beast->GetAllStateRet() & mask) == 0; });
  return beasts;
}

int64_t BeastModule::GetFirstBeastJobId() const {
  return ModuleRefer::JobModule().GetJobId(UserJobConstant::FIRST_BEAST);
}

bool BeastModule::IsBeastUnlocking(int32_t i_beast) const {
  const auto job = ModuleRefer::JobModule().GetUserJob(GetFirstBeastJobId());
  // A finished or missing job counts as no trace, so only a job still under way can name the
  // beast.
  const auto trace = job && !job->IsFinished() ? FirstBeastTraceData::GetData(job) : std::nullopt;
  return trace && trace->i_beast == i_beast;
}

std::shared_ptr<CityTileDatabaseCell> BeastModule::GetBeastHospital() const {
  return BuildingOfType(CityConstant::DINOSAUR_HOSPITAL);
}

int32_t BeastModule::GetBeastHospitalSlotID() const {
  const auto hospital = GetBeastHospital();
  return hospital ? hospital->i_slot : 0;
}

int32_t BeastModule::GetMaxStamina() const {
  const auto altar = Beasts::OwnAltar();
  const auto* level = altar ? ConfigRefer::BeastLevelConfig().GetByLevel(altar->beast_level) : nullptr;
  return level ? level->MaxStamina : 0;
}

double BeastModule::RecoverTime() const {
  return ModuleRefer::BenefitModule().GetValue("calc_dinosaur_recover_time", 0);
}

int64_t BeastModule::GetInstantHealCost(int32_t beastId) const {
  const BeastPointer beast = Beasts::Own(beastId);
  if (!beast) {
    return 0;
  }
  // Two prices: a beast not yet healing pays for all its missing stamina, one in healing for the
  // time left of the hospital's job.
  if (beast->is_healing < 1) {
    // At 10 seconds a point, 70 of 100 stamina gives 300 seconds. Stamina above the maximum counts
    // as nothing missing, not as a negative time.
    const double seconds = RecoverTime() * std::max(GetMaxStamina() - beast->stamina, 0);
    return FormulaHelper::Time2Diamond(static_cast<float>(seconds), TimeCategory::BeastHealing);
  }
  const auto hospital = GetBeastHospital();
  const auto job = hospital ? ModuleRefer::JobModule().GetUserJob(hospital->task_job_id) : nullptr;
  return job ? FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()), TimeCategory::BeastHealing)
             : 0;
}
