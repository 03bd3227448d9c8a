// Fighting a level: the armies, the answers of the server, and the chests.
#include <algorithm>
#include <cmath>

#include "data/config/city_pve.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "data/db/json_columns.h"
#include "data/db/user_info_ext.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/battle_module.h"
#include "game/features/beast/beast_module.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/goto_utils.h"
#include "game/startup/missed_results.h"
#include "net/requests/expedition.h"

// Clears what makes a battle show, the flag and the report. The level, the outcome and the rewards
// stay until TakeResult overwrites them.
void CityPVEModule::AttackResult::Reset() {
  needDisplay = false;
  token = {};
}

// The request carries the level and the beast; the troops passed in aren't sent. The level also
// travels as user data, from which OnAttackResponse learns what was fought.
SentRequest CityPVEModule::AttackLevel(int32_t levelInternalId, Lockable btn, const Troops&,
                                       int32_t beastId) {
  // Announced before sending, under the same key by which RecallMissedBattle later asks for an
  // answer that never arrived.
  MissedResults::Await(MissedResults::Battle);
  return SendRequest(ExpeditionChallengeParameter(levelInternalId, beastId), btn,
                     AttackUserData{levelInternalId});
}

// Sends no level along, since the answer names the special level itself in i_special.
SentRequest CityPVEModule::AttackSpecialLevel(Lockable btn, const Troops&, int32_t beastId) {
  MissedResults::Await(MissedResults::Battle);
  return SendRequest(ExpeditionChallengeSpecialParameter(beastId), btn);
}

// Copies just the fields of the campaign's progress. The whole record isn't replaced, so the
// special level and its time survive an answer about an ordinary one. Before the first record
// there is nothing to update.
void CityPVEModule::TakeProgress(const Json& info) {
  auto& record = _currentData.currentData;
  if (!record || !info.IsObject()) {
    return;
  }
  ChapterData news;
  news.ReadJson(info);
  record->i_main = news.i_main;
  record->is_finish = news.is_finish;
  record->chest_list = news.chest_list;
  // A missing list would read as an empty one and make opened chests look closed, so the known
  // list is kept.
  if (info.Has("chapter_chest_list")) {
    record->chapter_chest_list = news.chapter_chest_list;
  }
  // Chapter and level numbers are derived from i_main and have to follow it.
  _currentData.Synchornize();
}

// An answer without a list of reports brings no battle and leaves the last result alone.
void CityPVEModule::TakeBattle(const Json& payload, int32_t level, int32_t specialLevel) {
  if (payload["battle_result"].IsArray()) {
    TakeResult(payload, level, specialLevel);
    // Set before the routine starts, which stops if it finds nothing to display.
    _attackResult.needDisplay = true;
    CoroutineManager::Start(ShowBattle());
  }
}

void CityPVEModule::TakeResult(const Json& payload, int32_t level, int32_t specialLevel) {
  _attackResult.isWin = payload["is_win"].AsBool();
  _attackResult.battleTime = payload["battle_time"].AsLong();
  _attackResult.token = payload["battle_result"];
  _attackResult.rewards = JsonColumn::Numbered<int32_t, int64_t>(payload["reward_list"]);
  _attackResult.attackLevel = level;
  _attackResult.specialLevel = specialLevel;
}

// Takes the result of an answer that was missed, without starting a replay or asking for display
// itself. The return value tells the caller whether there was one.
bool CityPVEModule::RecallMissedBattle() {
  const Json answer = MissedResults::Missed(MissedResults::Battle);
  if (!answer["battle_result"].IsArray()) {
    return false;
  }
  // A special level is recorded under two numbers: the campaign level it is tied to, from
  // Priority, and its own id. An ordinary one has 0 as the second, which ResultWindow and others
  // read as not special.
  const auto* special = ConfigRefer::CityPveMainSpecialConfig().Find(answer["i_special"].AsInt());
  TakeResult(answer, special ? special->Priority : answer["i_main"].AsInt(),
             special ? special->InternalId : 0);
  _currentData.isFirstKill = false;  // the answer names what a first victory has brought, too
  return true;
}

// A defeat passes on the report and the time of the battle, a victory the rewards. Both name the
// level, so the caller just opens the window returned.
std::pair<std::string, std::shared_ptr<UIMediator::UIParameter>> CityPVEModule::ResultWindow() const {
  if (!_attackResult.isWin) {
    return {UINameConstant::PveCityBattleResultUIMediator,
            AsParameter(PveCityBattleResultParameter{.battleTime = _attackResult.battleTime,
                                                     .battleInternalId = _attackResult.attackLevel,
                                                     .specaialId = _attackResult.specialLevel,
                                                     .token = _attackResult.token})};
  }
  // A special level is never announced as a first victory, whatever isFirstKill says.
  CityPveFirstWinParameter victory{.isFirstWin = _currentData.isFirstKill && _attackResult.specialLevel == 0,
                                   .cityPveMainId = _attackResult.attackLevel,
                                   .specialLevel = _attackResult.specialLevel};
  for (const auto& [id, amount] : _attackResult.rewards) {
    victory.rewards.push_back({id, static_cast<int32_t>(amount)});
  }
  return {UINameConstant::CityPveFirstWinUIMediator, AsParameter(std::move(victory))};
}

/// Whoever has left the map since the attack sees the result when he is back there.
engine::Routine CityPVEModule::ShowBattle() {
  // The player may leave or the result may be reset during this wait, so both are checked after
  // it. If he has left, needDisplay stays set for his return.
  co_await CloudUtils::WaitUntilGone();
  if (!IsOnMap() || !_attackResult.needDisplay) {
    co_return;
  }
  const Json& report = _attackResult.token;
  BattleModule& battle = ModuleRefer::BattleModule();
  // The first report is the one replayed. The emptiness test has to come first, as front() needs
  // an element.
  if (report.Items().empty() || !battle.InitializeBattle(report.Items().front()["data"])) {
    RaiseEvent(EventConstant::CITY_PVE_DATA_READY);  // without a replay, the map shows the result at once
    co_return;
  }
  battle.StartFromMail = false;
  battle.CityPVE = CityPVEInfo{_attackResult.attackLevel};
  GotoUtils::GotoBattleState();
}

// Progress is taken before the battle, so the map's numbers are current when the result appears.
// Without user data the level falls back to battleInternalId.
void CityPVEModule::OnAttackResponse(const BaseServiceResponse& response) {
  TakeProgress(response.payload["info"]);
  const auto* sent = response.UserDataAs<AttackUserData>();
  TakeBattle(response.payload, sent ? sent->levelId : _currentData.battleInternalId, 0);
}

void CityPVEModule::OnAttackSpecialResponse(const BaseServiceResponse& response) {
  const Json& payload = response.payload;
  TakeProgress(payload["info"]);
  const auto* special = ConfigRefer::CityPveMainSpecialConfig().Find(payload["i_special"].AsInt());
  // If the answer's special level isn't configured, the numbers of the previous result are kept.
  TakeBattle(payload, special ? special->Priority : _attackResult.attackLevel,
             special ? special->InternalId : _attackResult.specialLevel);
  if (payload["is_win"].AsBool() && _currentData.currentData) {
    // A beaten special level is over before its time. With 0 here GetSpecialLeftTime gives 0, and
    // the next Tick stops the clock.
    _currentData.currentData->i_special = 0;
  }
}

SentRequest CityPVEModule::SendOpenChest(int32_t chapterId, Lockable btn) {
  // Remembered for OnGetOpenChestRet, which marks the chest of this chapter.
  _cacheChestId = chapterId;
  return SendRequest(ExpeditionOpenChapterChestParameter(chapterId), btn);
}

void CityPVEModule::OnGetOpenChestRet(bool success, const BaseServiceResponse& response) {
  if (success && _currentData.currentData) {
    // Marked in the local record at once, so the map needn't ask for news. On failure nothing is
    // marked, but the event below still goes out and lets the views refresh.
    _currentData.currentData->chapter_chest_list[_cacheChestId] = 1;
    FlyIn({JsonColumn::Numbered<int32_t, int64_t>(response.payload["chest_reward"])});
  }
  RaiseEvent(EventConstant::CITY_PVE_CHAPTER_STATUS_UPDATED);
}

// ---- Estimates ----

CityPVEModule::Soldiers CityPVEModule::GetAllPVESoldiers(int32_t i_level, bool special,
                                                         int64_t maxCount) const {
  // Stays null for a level that isn't configured; the loop below then runs over an empty map and
  // the army is empty.
  const OrderedMap<int32_t, double>* weights = nullptr;
  if (special) {
    const auto* level = ConfigRefer::CityPveMainSpecialConfig().Find(i_level);
    weights = level ? &level->UnitWeight : nullptr;
  } else {
    const auto* level = ConfigRefer::CityPveMainConfig().Find(i_level);
    weights = level ? &level->UnitWeight : nullptr;
  }
  Soldiers soldiers;
  int64_t total = 0;
  for (const auto& [type, weight] : weights ? *weights : OrderedMap<int32_t, double>()) {
    const auto* row = ConfigRefer::UnitTypeConfig().Find(type);
    const int32_t level = row ? DBRefer::CityTileDatabase().GetMaxLevelOf(row->BuildingType) : 0;
    const auto units = ConfigRefer::UnitStatsConfig().GetAllUnitWithUnitType(type);
    // The first unit that the building allows is taken, so the order of the configured list
    // decides which one counts as best.
    const auto best = std::ranges::find_if(
        units, [level](const UnitStatsConfigCell* unit) { return unit->ReqBuildingLevel <= level; });
    // Level 0 means that the lord lacks the building, so the kind is left out even if one of its
    // units asked for no level.
    if (level == 0 || best == units.end()) {
      continue;
    }
    SoldierInfo& soldier = *soldiers.emplace_back(std::make_shared<SoldierInfo>());
    soldier.unitId = (*best)->InternalId;
    soldier.totalCount = static_cast<int64_t>(std::floor(static_cast<double>(maxCount) * weight));
    soldier.needDisplayCount = false;
    total += soldier.totalCount;
  }
  // What rounding has left over goes to the last kind. More than that is meant.
  constexpr int64_t MostRounding = 3;
  // A capacity of 1001 with two weights of 0.5 gives 500 and 500; the missing 1 makes the last
  // 501. With 1000 and two weights of 0.25 the gap is 500, so both stay at 250. A kind skipped
  // above can leave such a gap as well.
  if (!soldiers.empty() && std::abs(total - maxCount) <= MostRounding) {
    soldiers.back()->totalCount += maxCount - total;
  }
  // Done after the correction, so the selection includes the rounding.
  for (const auto& soldier : soldiers) {
    soldier->selectedCount = soldier->totalCount;
  }
  return soldiers;
}

std::vector<std::shared_ptr<BeastDatabaseCell>> CityPVEModule::GetPVEBeasts() const {
  using enum BeastStateEnum;
  const BeastModule& module = ModuleRefer::BeastModule();
  auto beasts = module.GetBeastsByState(
      {Beast_In_March, Beast_In_Defend, Beast_In_Hitted, Beast_In_Healing, Beast_In_Ready});
  // Falling by battle power: GetPVETroopPower takes the first beast as the strongest.
  std::ranges::stable_sort(beasts, std::greater(), [&module](const auto& beast) {
    return module.CalculateBattlePower(ModuleRefer::PlayerModule().Uid(),
                                       static_cast<int32_t>(beast->i_beast));
  });
  return beasts;
}

int64_t CityPVEModule::CalculateMaxTroopCount(int64_t i_beast) const {
  return TroopSelection::CapacityWith(i_beast);
}

// Estimates the best army: the strongest beast sets the capacity, GetAllPVESoldiers shares it out,
// and each unit counts with its own power. Without a beast the capacity is asked for with id 0.
// The beast's own power isn't added.
int64_t CityPVEModule::GetPVETroopPower(int32_t levelId, bool special) const {
  const auto beasts = GetPVEBeasts();
  const int64_t capacity = CalculateMaxTroopCount(beasts.empty() ? 0 : beasts.front()->i_beast);
  int64_t power = 0;
  for (const auto& soldier : GetAllPVESoldiers(levelId, special, capacity)) {
    const auto* unit = ConfigRefer::UnitStatsConfig().Find(soldier->unitId);
    power += unit ? soldier->selectedCount * unit->BattlePower : 0;
  }
  return power;
}

// Without the lord's extended record the answer is no, even for a cost of 0.
bool CityPVEModule::IsMilitaryOrdersEnough(int64_t cost) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user && user->MilitaryOrders() >= cost;
}
