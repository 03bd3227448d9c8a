// PveCitySpecialLevelDetailUIMediator: the level that is there only for some hours.
#include "data/config/beast.h"
#include "data/config/city_pve.h"
#include "data/config/npc.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/countdown.h"
#include "game/features/expedition/levels/enemy_preview.h"
#include "game/features/expedition/parameters.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"

// Shows a level that is open for a limited time, with its enemy, powers and rewards, and leads on
// to the choice of a beast. Nearly everything shown comes from the module's current record, while
// the window's parameter supplies the enemy's config cell. OnOpen fills the lasting parts once;
// ShowTime then runs each second, and closes the window when no time is left. A click on the
// attack button writes the battle's id and flags into the module before PVESoldierSelectUIMediator
// opens.
class PveCitySpecialLevelDetailUIMediator : public Window<PveCityLevelDetailParameter> {
 public:
  using Self = PveCitySpecialLevelDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PveCityLevelDetailParameter& given) override;
  // This is the counterpart of the Show call in OnOpen.
  void OnClose() override { _enemy->Release(); }
  void ShowTime();
  static bool HasOrders();
  void OnChanllegeClick();

  Ref<EnemyPreview> _enemy;
  Ref<engine::Text> _troopName;
  Ref<engine::Text> _time;
  Ref<engine::Text> _ownPower;
  Ref<engine::Text> _enemyPower;
  Ref<TableView> _baseRewards;
  Ref<engine::Text> _beastRewardTip;
  Ref<TableView> _beastRewards;
  Ref<engine::Button> _attackBtn;
  Ref<engine::Text> _attackCost;
};
REGISTER_WINDOW(PveCitySpecialLevelDetailUIMediator);

// Puts a made-up record into the module, because OnOpen takes the level from there and not from
// its parameter. If the config has no special levels, the id is 0 rather than that of a first row.
void OfferSampleTreasure() {
  const auto& treasures = ConfigRefer::CityPveMainSpecialConfig().Rows();
  ModuleRefer::CityPVEModule().CurrentInfo().currentData =
      CityPVEModule::ChapterData{.i_main = 1,
                                 .special_beast = ConfigRefer::BeastConfig().Rows()[0]->InternalId,
                                 .special_expire_time = ServerTime::Now() + 7200,
                                 .i_special = treasures.empty() ? 0 : treasures[0]->InternalId};
}

void PveCitySpecialLevelDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_trail_treasure").Size(1080, 700).Scene("CityPVEScene").Sample([] {
    // The record has to be in the module before the parameter is built and the window opens.
    OfferSampleTreasure();
    return PveCityLevelDetailParameter{{ModuleRefer::CityPVEModule().GetSpecialPriorityCell(), true}};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Part(BIND(_enemy, "p_enemy")).Grow();
  left.Heading(BIND(_troopName, "p_text_troop_name")).Centered();
  Pane facts = left.Card();
  facts.Figure("id_time_remaining", BIND(_time, "p_value_time"), "sp_icon_time");
  facts.Figure("id_expedition_own_power", BIND(_ownPower, "p_value_own_power"), "sp_icon_power");
  facts.Figure("id_recommended_power", BIND(_enemyPower, "p_value_enemy_power"), "sp_hud_icon_combat_power");
  right.Paragraph("trail_treasure_help").Name("p_text_troop_desc");
  right.Heading("id_rewards");
  right.List<TableViewBaseIconComponent>(BIND(_baseRewards, "p_table_base_reward"))
      .Sideways()
      .Centered()
      .Size(0, 150);
  right.Text(BIND(_beastRewardTip, "p_text_beast_reward")).Bold();
  right.List<TableViewBaseIconComponent>(BIND(_beastRewards, "p_table_beast_reward"))
      .Sideways()
      .Centered()
      .Size(0, 150);
  window.Foot()
      .Button(BIND(_attackBtn, "p_btn_attack"), "id_uppercase_challenge", &Self::OnChanllegeClick)
      .Detail("sp_icon_military_orders", BIND(_attackCost, "p_value_attack"));
}

void PveCitySpecialLevelDetailUIMediator::OnOpen(const PveCityLevelDetailParameter& given) {
  const auto& record = ModuleRefer::CityPVEModule().CurrentInfo().currentData;
  // There may be no record at all, and its id may be unknown to the config. Both cases end as null
  // and are handled together below.
  const auto* special = record ? ConfigRefer::CityPveMainSpecialConfig().Find(record->i_special) : nullptr;
  // This check stands before any text is set or listener added, and the lines below use both
  // pointers freely because of it.
  if (special == nullptr || given.levelData.configCell == nullptr) {
    CloseSelf();
    return;
  }
  ModuleRefer::CityPVEModule().CurrentInfo().needDisplayGuide = false;  // the player knows it now
  const auto* beast = ConfigRefer::BeastConfig().Find(record->special_beast);
  // A beast that isn't in the config leaves its name empty in the tip, and the window still opens.
  _beastRewardTip->SetText(Utils::I18N("trail_treasure_beast_tip", "0", beast ? beast->LocMiniName() : ""));
  // A missing monster is no reason to close either: the name is then empty and the power is 0.
  const auto* monster = special->NpcMonster2Cell();
  _troopName->SetText(monster ? monster->LocalizedName() : "");
  _enemyPower->SetText(AmountFormat::Whole(monster ? monster->RecommendedPower : 0));
  _attackCost->SetText(AmountFormat::Whole(special->StaminaCost));
  _enemy->Show(*given.levelData.configCell);

  std::vector<IconOf::Data> icons;
  // The loop runs over pointers to the two lists, so neither list is copied. Resources come before
  // items in the table.
  for (const auto* rewards : {&special->RewardResource, &special->RewardItemlist}) {
    for (const Reward& reward : *rewards) {
      icons.push_back(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
    }
  }
  // These rewards are a matter of chance, so they carry their count as a text instead of a plain
  // number.
  for (const RandomReward& reward : special->RewardCollect) {
    icons.push_back(IconOf::Named(RewardIcons::Chance(reward.i_id, reward.CountStr())));
  }
  _baseRewards->SetItems(icons);
  // The vector is used again for the second table. Without this the base rewards would appear
  // among those of the beast, too.
  icons.clear();
  for (const Reward& reward : special->BeastReward) {
    icons.push_back(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
  }
  _beastRewards->SetItems(icons);
  // The id is captured by value, so a later event doesn't depend on the local pointer. The same
  // lambda serves the first display and each change of benefits.
  const auto showOwnPower = [this, id = special->InternalId] {
    _ownPower->SetText(AmountFormat::Whole(ModuleRefer::CityPVEModule().GetPVETroopPower(id, true)));
  };
  showOwnPower();
  Listen().Event<BenefitsChangedEvent>(showOwnPower);
  // Called at once, so that the time and the button's state needn't wait for the first tick.
  ShowTime();
  Listen().EverySecond(&Self::ShowTime);
  // Goods that change may include the orders, so the button is checked again without waiting for
  // the next second.
  Listen().Event<GoodsChangedEvent>(&Self::ShowTime);
}

void PveCitySpecialLevelDetailUIMediator::ShowTime() {
  const int64_t left = ModuleRefer::CityPVEModule().GetSpecialLeftTime();
  if (left <= 0) {
    CloseSelf();
  } else {
    _time->SetText(ExpeditionCountdown::Text(left));
    // OnChanllegeClick checks the orders for itself and answers with a toast if they are short, so
    // the gray is not what protects the start.
    SetGray(_attackBtn, !HasOrders());  // they grow back
  }
}

bool PveCitySpecialLevelDetailUIMediator::HasOrders() {
  CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  const auto& record = expedition.CurrentInfo().currentData;
  const auto* special = record ? ConfigRefer::CityPveMainSpecialConfig().Find(record->i_special) : nullptr;
  // The result is false when there is no record or no such level. True therefore means that the
  // record exists, and OnChanllegeClick relies on this.
  return special && expedition.IsMilitaryOrdersEnough(special->StaminaCost);
}

void PveCitySpecialLevelDetailUIMediator::OnChanllegeClick() {
  // Past this check the record is known to be there, which the access to currentData below needs.
  if (!HasOrders()) {
    return Toast("toast_city_pve_insufficient_items");
  }
  CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  CityPVEMarchParam march;
  // The id below belongs to the special levels' config and not to the main one. This flag travels
  // with it, and the next window passes both on when it asks for the soldiers.
  march.special = true;
  march.i_level = expedition.CurrentInfo().currentData->i_special;
  expedition.NeedDestroyScene = false;
  // The module and the march parameter have to name the same level, so this is copied from the
  // march.
  expedition.CurrentInfo().battleInternalId = march.i_level;
  expedition.CurrentInfo().isWatchTowerGoing = false;  // the warning isn't shown over the map
  Open<PVESoldierSelectUIMediator>(march);
}
