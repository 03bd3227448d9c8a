/*
 * Lets the player pick how many of each unit will march and hands the choice to the parameter
 * given on opening, which starts the march. OnOpen works out the limits, reads the city's troops
 * into _soldiers and makes a first selection. The buttons and the cells then change selectedCount
 * in those same objects, with _curTroopSelected kept as their sum and held within _maxTroopCount.
 * Such a change ends in ShowMarchStateInfo, which works out the figures anew.
 */
#include "game/features/march/selection/march_solider_select_ui_mediator.h"

#include <algorithm>
#include <cmath>

#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/unit_cell.h"
#include "util/format/num_utils.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(MarchSoliderSelectUIMediator);

namespace {

const UnitStatsConfigCell& StatsOf(const SoldierInfo& soldier) {
  static const UnitStatsConfigCell none;
  const auto* stats = ConfigRefer::UnitStatsConfig().Find(soldier.unitId);
  return stats ? *stats : none;
}

double WithBenefits(int64_t load) {
  return ModuleRefer::BenefitModule().GetValue("calc_army_load", static_cast<float>(load));
}

std::string Shown(int64_t number) {
  return NumUtils::Format(number, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

}  // namespace

void MarchSoliderSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).FullScreen().Title("id_uppercase_march");
  window.Child<engine::Text>("p_text_troop_amount").Label("id_troops");
  window.Bind(FIELD(_troopCountInfo), "p_value_troop_amount");
  window.Child<engine::Text>("p_text_troop_load").Label("id_troop_load");
  window.Bind(FIELD(_troopLoadIamge), "p_icon_troop_load");
  window.Bind(FIELD(_troopLoad), "p_value_troop_load");
  window.Child<engine::Text>("p_text_troop_power").Label("id_troop_power");
  window.Bind(FIELD(_troopPower), "p_value_troop_power");
  window.Bind(FIELD(_soldiertable), "p_soldier_table").Cells<UnitCell>();
  window.Child<engine::Button>("p_btn_equalize_1").Text("id_uppercase_equalize").Click(&Self::OnEqualize);
  window.Child<engine::Button>("p_btn_quick_queue_1")
      .Text("id_uppercase_quick_select")
      .Click(&Self::OnQuickQueue);
  window.Bind(FIELD(_marchTime), "p_value_march_1");
  window.Bind(FIELD(_marchBtn), "p_btn_march_1").Text("id_uppercase_send_march").Click(&Self::OnMarchStart);
}

void MarchSoliderSelectUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _activeParam = std::dynamic_pointer_cast<DefualtMarchUIParam>(parameter);
  if (!_activeParam) _activeParam = std::make_shared<DefualtMarchUIParam>();
  if (_activeParam->IsGatherMarch()) _maxTroopResLoad = _activeParam->GetMaxGatherResourceLoad();
  SpriteManager::Instance().LoadSprite(_activeParam->GetTroopLoadImage(), *_troopLoadIamge,
                                       "sp_icon_missing");
  const double capacity =
      ModuleRefer::BenefitModule().GetValue("calc_march_capacity", std::numeric_limits<float>::lowest());
  // Raised to zero before the cast, because the lowest float doesn't fit into int64_t. The
  // parameter can lower the limit but not raise it.
  _maxTroopCount = std::min(static_cast<int64_t>(std::max(capacity, 0.0)), _activeParam->GetMaxTroopCount());
  ShowSoliderTable();
  // Needs the limits and the table from above. A gathering march starts with just enough troops to
  // empty the mine, any other with as many as fit.
  SelectSoldierPercent(1, _activeParam->IsGatherMarch());
  EventManager::Instance().AddListener(EventConstant::MARCH_START_RESULT,
                                       To<&MarchSoliderSelectUIMediator::OnMarchStarted>(this));
}

void MarchSoliderSelectUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Matches the AddListener in OnOpen; without it, the event would still call into a closed
  // window.
  EventManager::Instance().RemoveListener(EventConstant::MARCH_START_RESULT,
                                          To<&MarchSoliderSelectUIMediator::OnMarchStarted>(this));
  SpriteManager::Instance().UnLoadSprite(*_troopLoadIamge);
  _soldiertable->clear();
}

void MarchSoliderSelectUIMediator::ShowSoliderTable() {
  _soldiers.clear();
  _allTroopCount = 0;
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  if (!city) return;
  for (const auto& [unit, count] : city->GetCityTroop()) {
    if (count <= 0) continue;
    auto& soldier = _soldiers.emplace_back(std::make_shared<SoldierInfo>());
    soldier->unitId = unit;
    soldier->totalCount = count;
    soldier->needDisplayCount = false;
    soldier->valueHandler = To<&MarchSoliderSelectUIMediator::OnSoldierCountChanged>(this);
    _allTroopCount += count;
  }
  // The best troops first.
  std::ranges::stable_sort(_soldiers, {}, [](const auto& soldier) {
    // The tier is negated to sort downwards; within a tier the lower Priority comes first, and
    // equal ones keep the city's order. Selection fills from the top of this order.
    return std::pair(-StatsOf(*soldier).Tier, StatsOf(*soldier).Priority);
  });
  _soldiertable->clear();
  for (const auto& soldier : _soldiers) _soldiertable->addChild(std::shared_ptr<UnitInfo>(soldier));
}

void MarchSoliderSelectUIMediator::SelectSoldierPercent(float percent, bool consideGatherLoad) {
  std::vector<int64_t> counts;
  // Rounded up, so a small row isn't lost: 3 soldiers at 0.5 give 2.
  for (const auto& soldier : _soldiers)
    counts.push_back(static_cast<int64_t>(std::ceil(static_cast<float>(soldier->totalCount) * percent)));
  SelectSoldierPercent(counts, consideGatherLoad);
}

// Expects one count for each row of _soldiers, in the same order. Rows fill from the top: with a
// limit of 100, rows of 80 and 50 give 80 and 20.
void MarchSoliderSelectUIMediator::SelectSoldierPercent(const std::vector<int64_t>& counts,
                                                        bool consideGatherLoad) {
  _curTroopSelected = 0;
  int64_t load = 0;
  bool isFull = false;
  for (size_t i = 0; i < _soldiers.size(); ++i) {
    SoldierInfo& soldier = *_soldiers[i];
    soldier.selectedCount =
        isFull ? 0 : std::min({counts[i], soldier.totalCount, _maxTroopCount - _curTroopSelected});
    const int64_t loadOfOne = StatsOf(soldier).Load;
    load += loadOfOne * soldier.selectedCount;
    // Here load still holds the whole row. After the trim it isn't corrected, because isFull
    // zeroes the later rows and skips this test.
    if (consideGatherLoad && !isFull && WithBenefits(load) > static_cast<double>(_maxTroopResLoad)) {
      soldier.selectedCount = TrimToLoad(soldier.selectedCount, load, loadOfOne);
      isFull = true;
    }
    _curTroopSelected += soldier.selectedCount;
    _soldiertable->updateChild(std::shared_ptr<UnitInfo>(_soldiers[i]));
  }
  ShowMarchStateInfo();
}

// Finds the smallest count whose load goes over the limit, so the last soldier tops it off. At 10
// each, with 8 picked, a load of 80, a limit of 45 and no benefits, the search tries 4 (40), 6
// (60) and 5 (50) and returns 5. The whole count has to be over the limit already.
int64_t MarchSoliderSelectUIMediator::TrimToLoad(int64_t count, int64_t load, int64_t loadOfOne) const {
  // One soldier fewer always carries less, so the border can be searched for.
  int64_t most = count, least = 1;
  while (least < most) {
    const int64_t middle = (least + most) / 2;
    if (WithBenefits(load - (count - middle) * loadOfOne) > static_cast<double>(_maxTroopResLoad)) {
      most = middle;
    } else {
      least = middle + 1;
    }
  }
  return most;
}

std::vector<int32_t> MarchSoliderSelectUIMediator::SelectedUnits() const {
  std::vector<int32_t> units;
  for (const auto& soldier : _soldiers)
    if (soldier->selectedCount > 0) units.push_back(soldier->unitId);
  return units;
}

void MarchSoliderSelectUIMediator::ShowMarchStateInfo() {
  int64_t power = 0, load = 0;
  for (const auto& soldier : _soldiers) {
    power += StatsOf(*soldier).BattlePower * soldier->selectedCount;
    load += StatsOf(*soldier).Load * soldier->selectedCount;
  }
  _troopCountInfo->SetText(Shown(_curTroopSelected) + "/" + Shown(_maxTroopCount));
  _troopLoad->SetText(Shown(_activeParam->GetRealLoadValue(WithBenefits(load))));
  _troopPower->SetText(Shown(power));
  _marchTime->SetText(Utils::FormattedSeconds(_activeParam->GetMarchTime(SelectedUnits())));
  BrimGUIUtils::ButtonEnable(*_marchBtn, _curTroopSelected > 0);
}

void MarchSoliderSelectUIMediator::OnSoldierCountChanged(const UnitInfo& unit, int64_t value) {
  const auto row = std::ranges::find(_soldiers, unit.unitId, &SoldierInfo::unitId);
  if (row == _soldiers.end()) return;
  // A rise is capped by the room left: with 90 of 100 selected, a row going from 20 to 40 gains
  // only 10. A fall is negative and passes as it is.
  const int64_t change = std::min(value - (*row)->selectedCount, _maxTroopCount - _curTroopSelected);
  if (value == (*row)->selectedCount) return;
  (*row)->selectedCount += change;
  _curTroopSelected += change;
  _soldiertable->updateChild(std::shared_ptr<UnitInfo>(*row));
  ShowMarchStateInfo();
}

void MarchSoliderSelectUIMediator::OnEqualize() {
  const int64_t slots = ModuleRefer::MarchModule().GetRemainSlot();
  if (_allTroopCount == 0 || slots <= 0) return;
  // Divides all troops among the free slots, rounded up: 1000 over 3 give 334. The checks above
  // keep both divisions from a zero.
  const int64_t share = (_allTroopCount + slots - 1) / slots;
  SelectSoldierPercent(
      static_cast<float>(std::min(share, _maxTroopCount)) / static_cast<float>(_allTroopCount), false);
}

void MarchSoliderSelectUIMediator::OnQuickQueue() {
  // Clicks take turns between selecting all that fits and clearing it; OnEqualize leaves the flag
  // alone.
  SelectSoldierPercent(isQuickClick ? 0.0f : 1.0f, false);
  isQuickClick = !isQuickClick;
}

void MarchSoliderSelectUIMediator::OnMarchStart() {
  Troops troops;
  // Units with a count of 0 go in as well; the 0 passed below stands for no beast.
  for (const auto& soldier : _soldiers) troops[soldier->unitId] = soldier->selectedCount;
  _activeParam->OnMarchStart(troops, 0, engine::RectOf(_marchBtn->Object()));
}
