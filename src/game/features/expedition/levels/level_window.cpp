// PveCityLevelDetailUIMediator: a level's enemy, the chances against it, what it brings and what it costs.
#include "data/config/city_pve.h"
#include "data/config/npc.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/levels/enemy_preview.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"

struct BattleEstimateData {
  const CityPveResultConfigCell* configCell = nullptr;
};

/// How a battle would go.
class CityPVEBattleEstimate : public Part<BattleEstimateData> {
 public:
  using Self = CityPVEBattleEstimate;
  static void Describe(WindowDescription<Self>& part) {
    part.Row().Light().Centered().Text(BIND(_resultValue, "p_value_result")).Bold();
  }

 private:
  // The cell is read without a check, so feed this part only with a row that was found.
  void OnFeed(const BattleEstimateData& data) override {
    _resultValue->SetText(Utils::I18N(data.configCell->Description));
  }

  Ref<engine::Text> _resultValue;
};
REGISTER_PART(CityPVEBattleEstimate);

// Shows one level, given by the parameter. The texts, the figure and the rewards are filled once
// on opening; the buttons are worked out again with each second and each change of goods, and the
// estimate when benefits change. The level's status and the troops come from CityPVEModule, so
// nothing about progress is stored here. A click checks the conditions again, then hands over to a
// window where troops or sweeps are chosen.
class PveCityLevelDetailUIMediator : public Window<PveCityLevelDetailParameter> {
 public:
  using Self = PveCityLevelDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PveCityLevelDetailParameter& given) override;
  void OnClose() override { _enemy->Release(); }

  void InitUIView();
  void ShowRewards();
  void RefreshButton();
  void UpdateEstimateResult();
  void OnAttackClick();
  void OnSweepClick();

  // Valid only once OnOpen has found a cell. The listeners are added after that check, so their
  // handlers can rely on it.
  const CityPveMainConfigCell& Level() const { return *Given().levelData.configCell; }
  // Both Current and Cleared pass: a cleared level can be fought again.
  bool IsPassPreLevelReq() const { return Status() != CityPVEModule::LevelStatus::Locked; }
  bool IsCompleteLevel() const { return Status() == CityPVEModule::LevelStatus::Cleared; }
  bool IsPassTicketConsumeReq() const {
    return DBRefer::PackageDatabase().GetUserItemCount(Level().GetTicketId()) >= Level().GetTicketCost();
  }
  CityPVEModule::LevelStatus Status() const { return ModuleRefer::CityPVEModule().GetStatus(Level()); }
  bool HasOrders() const { return ModuleRefer::CityPVEModule().IsMilitaryOrdersEnough(Level().StaminaCost); }

  Ref<engine::Text> _title;
  Ref<EnemyPreview> _enemy;
  Ref<engine::Text> _troopName;
  Ref<engine::Text> _description;
  Ref<engine::Text> _ownPower;
  Ref<engine::Text> _enemyPower;
  Ref<engine::Text> _strongholdLevel;
  // Its states are numbered like the entries of the cases array in UpdateEstimateResult, so the
  // two must keep the same order.
  Ref<StateSwitch> _estimate;
  Ref<CityPVEBattleEstimate> _case1;  // bad
  Ref<CityPVEBattleEstimate> _case2;
  Ref<CityPVEBattleEstimate> _case3;
  Ref<engine::Text> _rewardTitle;
  Ref<TableView> _rewards;
  Ref<engine::Button> _sweepBtn;
  Ref<engine::Text> _sweepCost;
  Ref<engine::Button> _attackBtn;
  Ref<engine::Text> _attackCost;
};
REGISTER_WINDOW(PveCityLevelDetailUIMediator);

void PveCityLevelDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("").Title(BIND(_title, "p_text_title")).Size(1080, 700).Scene("CityPVEScene").Sample([] {
    return PveCityLevelDetailParameter{{ConfigRefer::CityPveMainConfig().GetByChapterAndLevel(1, 2)}};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Part(BIND(_enemy, "p_enemy")).Grow();
  left.Heading(BIND(_troopName, "p_text_troop_name")).Centered();
  right.Paragraph(BIND(_description, "p_text_troop_desc"));
  Pane powers = right.Card();
  powers.Figure("id_expedition_own_power", BIND(_ownPower, "p_value_own_power"), "sp_icon_power");
  powers.Figure("id_recommended_power", BIND(_enemyPower, "p_value_enemy_power"), "sp_hud_icon_combat_power");
  powers.Figure("id_expedition_needed_stronghold", BIND(_strongholdLevel, "p_value_stronghold"),
                "sp_icon_build");
  // The order of the three rows matters: state 0 is red with _case1, 1 is yellow with _case2 and 2
  // is green with _case3.
  Pane estimate = powers.States(BIND(_estimate, "p_estimate")).Size(0, 36);
  estimate.Row().On("sp_bar_red").Part(BIND(_case1, "p_case_1"));
  estimate.Row().On("sp_bar_yellow").Part(BIND(_case2, "p_case_2"));
  estimate.Row().On("sp_bar_green").Part(BIND(_case3, "p_case_3"));
  right.Heading(BIND(_rewardTitle, "p_text_reward"));
  right.List<TableViewBaseIconComponent>(BIND(_rewards, "p_table_reward")).Sideways().Centered().Size(0, 172);
  Pane foot = window.Foot();
  foot.Button(BIND(_sweepBtn, "p_btn_sweep"), "id_uppercase_sweep", &Self::OnSweepClick)
      .Blue()
      .Detail("sp_icon_plunder_ticket", BIND(_sweepCost, "p_value_sweep"));
  foot.Button(BIND(_attackBtn, "p_btn_attack"), "id_uppercase_challenge", &Self::OnAttackClick)
      .Detail("sp_icon_military_orders", BIND(_attackCost, "p_value_attack"));
}

void PveCityLevelDetailUIMediator::OnOpen(const PveCityLevelDetailParameter& given) {
  // Must come before all else, as Level() dereferences this pointer. The return is needed as well:
  // closing the window doesn't end this method.
  if (given.levelData.configCell == nullptr) {
    CloseSelf();
    return;
  }
  InitUIView();
  // Tickets are counted from the player's package, so a change of goods can alter whether a sweep
  // is possible.
  Listen().Event<GoodsChangedEvent>(&Self::RefreshButton);
  Listen().EverySecond(&Self::RefreshButton);  // the orders grow back
  Listen().Event<BenefitsChangedEvent>(&Self::UpdateEstimateResult);
  UpdateEstimateResult();
}

// Fills what stays the same while the window is open. A level without a monster row gets empty
// texts and a power of 0, and one without a chapter row shows chapter 0.
void PveCityLevelDetailUIMediator::InitUIView() {
  RefreshButton();
  const auto* chapter = Level().Chapter2Cell();
  _title->SetText(Utils::I18N("trial_expedition_title_num", "0", chapter ? chapter->ChapterNumber : 0, "1",
                              Level().Priority));
  const auto* monster = Level().NpcMonster2Cell();
  _troopName->SetText(monster ? monster->LocalizedName() : "");
  _description->SetText(monster ? monster->LocalizedDescription() : "");
  _enemyPower->SetText(AmountFormat::Whole(monster ? monster->RecommendedPower : 0));
  _attackCost->SetText(AmountFormat::Whole(Level().StaminaCost));
  _sweepCost->SetText(AmountFormat::Whole(Level().GetTicketCost()));
  _strongholdLevel->SetText(std::to_string(Level().StrongholdLevelReq));
  _enemy->Show(Level());
  ShowRewards();
  // A level of type 0 has no sweep button at all. For the others it is there from the start, but
  // grey until the level is cleared.
  SetVisible(_sweepBtn, Level().Type != 0);
}

void PveCityLevelDetailUIMediator::ShowRewards() {
  // True for a locked level, too, since everything but Cleared counts as a first kill. A player
  // who looks ahead therefore sees the first-kill rewards.
  const bool isFirst = ModuleRefer::CityPVEModule().IsFirstKill(Level());
  _rewardTitle->SetText(Utils::I18N(isFirst ? "city_pve_first_kill" : "id_chance_to_get"));
  std::vector<IconOf::Data> icons;
  // The first kill lists its rewards with their amounts, goods before resources. Later kills list
  // what may drop, without amounts.
  if (isFirst) {
    for (const auto* rewards : {&Level().KillRewards, &Level().KillResourceRewards}) {
      for (const Reward& reward : *rewards) {
        icons.push_back(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
      }
    }
  } else {
    for (const int32_t item : Level().RewardDisplay) {
      const auto icon = RewardIcons::Chance(item, "");
      icon->IsShowCount = false;
      icons.push_back(IconOf::Named(icon));
    }
    for (const RandomReward& reward : Level().RewardCollect) {
      icons.push_back(IconOf::Named(IconOf::Item(reward.i_id)));
    }
  }
  _rewards->SetItems(icons);
}

// The conditions for an attack are the same three that OnAttackClick tests one by one to choose
// its message; a new one belongs in both places.
void PveCityLevelDetailUIMediator::RefreshButton() {
  const bool canAttack = IsPassPreLevelReq() &&
                         ModuleRefer::PlayerModule().StrongholdLevel() >= Level().StrongholdLevelReq &&
                         HasOrders();
  SetGray(_attackBtn, !canAttack);
  // A sweep needs all that an attack needs, and also a cleared level and enough tickets.
  SetGray(_sweepBtn, !canAttack || !IsCompleteLevel() || !IsPassTicketConsumeReq());
}

// The first condition that fails decides the message, so a locked level is reported before a low
// stronghold, and that before missing orders. Nothing is sent from here: the next window gets only
// the level's id.
void PveCityLevelDetailUIMediator::OnAttackClick() {
  CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  if (!IsPassPreLevelReq()) {
    return Toast("toast_trial_challenge_previous_tip");
  }
  if (ModuleRefer::PlayerModule().StrongholdLevel() < Level().StrongholdLevelReq) {
    return Toast("trial_hq_requirements_tip", "0", Level().StrongholdLevelReq);
  }
  if (!HasOrders()) {
    return Toast("toast_city_pve_insufficient_items");
  }
  CityPVEMarchParam march;
  march.i_level = Level().InternalId;
  // The player will come back from the battle to the map, so its scene is kept.
  expedition.NeedDestroyScene = false;
  // The battle's record is written before the next window opens, so that it already names this
  // level when the battle starts.
  expedition.CurrentInfo().battleInternalId = march.i_level;
  expedition.CurrentInfo().isWatchTowerGoing = false;  // the warning isn't shown over the map
  // Asked now because a win makes the level Cleared, and afterwards the answer would be false.
  expedition.CurrentInfo().isFirstKill = expedition.IsFirstKill(Level());
  Open<PVESoldierSelectUIMediator>(march);
}

// Missing progress is reported first, then missing tickets, then missing orders. The sweep window
// opens only when all three checks pass.
void PveCityLevelDetailUIMediator::OnSweepClick() {
  if (!IsCompleteLevel()) {
    Toast("toast_trial_sweep_challenge_tip");
  } else if (!IsPassTicketConsumeReq()) {
    Toast("toast_trial_sweep_insufficient_items");
  } else if (!HasOrders()) {
    Toast("toast_city_pve_insufficient_items");
  } else {
    Open<PveCitySweepSelectUIMediator>(PveCitySweepSelectParameter::CreateParam(Level()));
  }
}

/// How many soldiers the player would lead for each of the enemy's, as one of the bands of a table.
void PveCityLevelDetailUIMediator::UpdateEstimateResult() {
  constexpr int None = -1;
  // Maps a row's position in the table to a state: rows 0 and 1 are red, 2 and 3 yellow, 4 green.
  // Reordering the table's rows changes the colours.
  constexpr std::array CaseOfBand{0, 0, 1, 1, 2};
  const std::array cases{_case1, _case2, _case3};
  const CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  _ownPower->SetText(AmountFormat::Whole(expedition.GetPVETroopPower(Level().InternalId, false)));
  const auto beasts = expedition.GetPVEBeasts();
  // The list has the strongest beast first, so the march is sized as if that one led it. Without a
  // beast the capacity is worked out for id 0.
  const int64_t capacity = expedition.CalculateMaxTroopCount(beasts.empty() ? 0 : beasts.front()->i_beast);
  int64_t own = 0;
  for (const auto& soldier : expedition.GetAllPVESoldiers(Level().InternalId, false, capacity)) {
    own += soldier->selectedCount;
  }
  const auto* monster = Level().NpcMonster2Cell();
  // 600 soldiers against 400 give 1.5. Without enemy troops the floating-point division gives
  // infinity, or NaN for 0 against 0, and neither falls into a band with finite limits.
  const double ratio = static_cast<double>(own) / static_cast<double>(monster ? monster->TroopsCount() : 0);
  size_t place = 0;
  const CityPveResultConfigCell* band = nullptr;
  for (const CityPveResultConfigCell* row : ConfigRefer::CityPveResultConfig().Rows()) {
    // The lower limit belongs to the band and the upper one doesn't, so a ratio of exactly 1.5
    // goes to the band that starts at 1.5, not to the one that ends there.
    if (row->ProportionLowerLimit <= ratio && ratio < row->ProportionUpperLimit) {
      band = row;
      break;
    }
    ++place;
  }
  // Without a band there is no row to feed, so the method ends before the cases are touched.
  if (band == nullptr) {
    _estimate->Show(None);
    return;
  }
  // A row past the fifth has no entry in CaseOfBand and is shown as state 0, which also keeps the
  // index into cases in range.
  const int shown = place < CaseOfBand.size() ? CaseOfBand[place] : 0;
  _estimate->Show(shown);
  cases[static_cast<size_t>(shown)]->Feed(BattleEstimateData{band});
}
