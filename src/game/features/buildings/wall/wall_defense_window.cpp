// WallDefenseUIMediator: the strength of the city's wall, what mends it, and the beast that stands on it. The
// wall itself is seen beside the panel.
#include "data/config/game_configs.h"
#include "data/config/shop.h"
#include "data/db/city_ext.h"
#include "data/db/package.h"
#include "data/job.h"
#include "framework/core/scene_contracts.h"
#include "game/base/economy_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/beast/garrison/garrison_parts.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/buildings/wall/parameters.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/player/player_module.h"

// Shows the wall's strength, its repair and fire panels, and the beast on guard. OnOpen draws
// everything once and then subscribes: beast changes redraw the guard, and city or benefit changes
// redraw the strength. Tick covers what changes with time alone, which is the repair countdown and
// a burning wall. The clicks only pass requests to other modules, and the new state comes back
// through the same data that the drawing methods read.
class WallDefenseUIMediator : public Window<WallDefenseParameter>, public IFocusable {
 public:
  using Self = WallDefenseUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _wallPlace; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  static constexpr int32_t COOL_DOWN = 1800;  // seconds between two repairs
  // 1800 / 60 = 30, the number of minutes put into the window's texts, so they follow COOL_DOWN
  // when it changes.
  static constexpr int32_t CoolDownMinutes = COOL_DOWN / 60;
  // The values follow the order in which Describe adds the parts to _guard: the selection first,
  // then the garrison. Keep both orders the same.
  enum class Guard { None, Beast };
  // Same order as the three paragraphs that Describe adds to _hint.
  enum class Hint { Intact, Broken, Burning };

  void OnOpen(const WallDefenseParameter& given) override;
  void ShowBeast();
  void ShowDurability();
  void ShowRepair();
  void Tick();
  void OnIncreaseDefenseClick();
  void OnExtinguishClick();

  engine::Vector3 _wallPlace{0};
  Ref<engine::SceneObject> _objInUI;
  Ref<StateSwitch> _guard;
  Ref<BeastSelectIconComponent> _selection;
  Ref<BeastGarrisonIconComponent> _garrison;
  Ref<engine::Slider> _fullProgress;
  Ref<engine::Slider> _brokenProgress;
  Ref<engine::Text> _defenseValue;
  Ref<engine::Text> _defenseDesc;
  Ref<StateSwitch> _hint;
  Ref<engine::SceneObject> _increaseDurabilityGo;
  Ref<engine::Text> _increaseDurabilityDesc;
  Ref<engine::Button> _increaseDefenseButton;
  Ref<engine::Text> _increaseDefenseValue;
  Ref<engine::SceneObject> _extinguishGo;
  Ref<engine::Text> _burningTime;
  Ref<engine::Button> _extinguishButton;
  Ref<PriceTag> _extinguishValue;
};

REGISTER_WINDOW(WallDefenseUIMediator);

namespace {

// Positive while the player must wait, zero or less once a repair is allowed. With the last repair
// at 1000, a cooldown of 1800 and the time at 1900, 900 seconds are left.
int64_t SecondsUntilRepair(const CityExtDatabaseCell& city, int64_t coolDown) {
  return city.last_add_defense_time + coolDown - ServerTime::Now();
}

/// The row keeps the strength that the wall had when it caught fire.
int64_t StrengthNow(const CityExtDatabaseCell& city) {
  constexpr float SecondsPerMinute = 60;
  // Without a running fire job or its trace, nothing is subtracted and the stored value stands.
  const auto fire = ModuleRefer::JobModule().GetUserJob(city.fire_job_id);
  const auto trace = WallFireTraceData::GetData(fire);
  const int64_t burned = trace
                             ? static_cast<int64_t>(static_cast<float>(fire->PastTime()) / SecondsPerMinute *
                                                    static_cast<float>(trace->burning_speed))
                             : 0;
  // A long fire stops at zero instead of giving a negative strength.
  return std::max<int64_t>(0, city.city_defense_value - burned);
}

// False for a missing offer, so callers may read the offer's fields whenever this returns true.
bool OwnsItemOf(const ShopLinkConfigCell* offer) {
  return offer != nullptr && DBRefer::PackageDatabase().GetUserItemCount(offer->Itemid) > 0;
}

}  // namespace

void WallDefenseUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_base_defense").Size(980, 0).Sample([] { return WallDefenseParameter(); });
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image("buildings/sp_building_walls");

  Pane wall = right.Card();
  wall.Heading("id_uppercase_wall_defense");
  // Both bars lie in the same place, and ShowDurability shows one of them at a time.
  Pane bars = wall.Stack().Size(0, 34);
  bars.Bar(BIND(_fullProgress, "p_progress_bar_wall_defense_fill_intact")).Grow();
  bars.Bar(BIND(_brokenProgress, "p_progress_bar_wall_defense_fill_broken")).On("sp_bar_red").Grow();
  wall.Text(BIND(_defenseValue, "p_progress_bar_wall_defense_value")).Centered().Bold();
  Pane hints = wall.States(BIND(_hint)).Centered();
  hints.Paragraph("wall_defense_full_status").Name("p_text_hint_intact");
  hints.Paragraph("wall_defense_repair_status").Name("p_text_hint_broken_not_on_fire");
  hints.Paragraph("wall_defense_repair_status").Name("p_text_hint_broken_on_fire");  // the fire has a panel
  wall.Paragraph(BIND(_defenseDesc, "p_text_wall_defense_discription")).Small().Centered();

  right.Heading("id_uppercase_patrol");
  Pane guard = right.States(BIND(_guard));
  guard.Part(BIND(_selection, "p_case_0"));
  guard.Part(BIND(_garrison, "p_case_1"));

  Pane work = window.Row();
  Pane repair = work.CardRow(BIND(_increaseDurabilityGo, "p_panel_increase_wall_durability")).Share(1);
  Pane repairTexts = repair.Column();
  repairTexts.Text("id_uppercase_repair_wall").Bold();
  repairTexts.Paragraph(BIND(_increaseDurabilityDesc, "p_text_increase_discription")).Small();
  repair.Button(BIND(_increaseDefenseButton, "p_btn_increase_defense"), "", &Self::OnIncreaseDefenseClick)
      .Caption(BIND(_increaseDefenseValue, "p_text_increase_defense"))
      .Size(190, 64)
      .Green();
  Pane fire = work.CardRow(BIND(_extinguishGo, "p_panel_burning_time")).Share(1);
  Pane fireTexts = fire.Column();
  fireTexts.Text(BIND(_burningTime, "p_text_burning_time")).Bold();
  fireTexts.Paragraph("wall_defense_burning_status").Name("p_text_burning_time_discription").Small();
  fire.Button(BIND(_extinguishButton, "p_btn_extinguish"), "id_uppercase_extinguish",
              &Self::OnExtinguishClick)
      .Price(BIND(_extinguishValue, "p_value_extinguish"))
      .Size(190, 72)
      .Blue();
}

void WallDefenseUIMediator::OnOpen(const WallDefenseParameter& given) {
  // A parameter without a slot is allowed, as in the sample from Describe, and gives the zero
  // position.
  _wallPlace = given.targetSlot ? given.targetSlot->Place().Position() : engine::Vector3(0);
  _defenseDesc->SetText(Utils::I18N("wall_defense_tip", "0", CoolDownMinutes));
  _increaseDurabilityDesc->SetText(Utils::I18N("wall_defense_repair_tip", "0", CoolDownMinutes));
  // Everything is drawn before the listeners are added, since they report only later changes.
  ShowBeast();
  ShowDurability();
  ShowRepair();
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::ShowBeast);
  Listen().On(DBRefer::CityExtDatabase().OnChanged, &Self::ShowDurability);
  Listen().Event<BenefitsChangedEvent>(&Self::ShowDurability);
  Listen().EveryFrame(&Self::Tick);
}

void WallDefenseUIMediator::Tick() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // The strength falls with time during a fire, though the row itself doesn't change. Without a
  // fire, the listeners from OnOpen are enough, and this redraw is skipped.
  if (city && city->fire_job_id > 0) {
    ShowDurability();
  }
  // The wait runs down by the server clock without any event, so the button and its caption are
  // refreshed each frame.
  ShowRepair();
}

void WallDefenseUIMediator::ShowBeast() {
  const BeastPointer beast = DBRefer::BeastDatabase().GetBeastInGarrison();
  // The switch and the part that gets filled must agree: the garrison part needs a beast, and the
  // selection part is only refreshed.
  _guard->Show(beast ? Guard::Beast : Guard::None);
  if (beast) {
    _garrison->SetData(beast);
  } else {
    _selection->UpdateUI();
  }
}

void WallDefenseUIMediator::ShowDurability() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // Without a city row there is nothing to compute, and the widgets keep what they showed before.
  if (!city) {
    return;
  }
  const int64_t strength = StrengthNow(*city);
  const int64_t whole = ModuleRefer::BuildingsModule().GetWallTotalDurability();
  // Broken means below the present total, which can itself change with benefits. That is why
  // OnOpen also listens for them.
  const bool isBroken = strength < whole;
  const bool isBurning = city->fire_job_id > 0;
  _defenseValue->SetText(Format("{0}: {1}/{2}", Utils::I18N("id_wall_defense_level"),
                                AmountFormat::Whole(strength), AmountFormat::Whole(whole)));
  // Being whole is tested before the fire, so a wall at full strength shows the intact hint even
  // while fire_job_id is set.
  _hint->Show(!isBroken ? Hint::Intact : isBurning ? Hint::Burning : Hint::Broken);
  SetVisible(_fullProgress, !isBroken);
  _fullProgress->SetValue(1);
  SetVisible(_brokenProgress, isBroken);
  // The bar takes a share from 0 to 1: 750 of 1000 gives 0.75. A total of zero gives 0 and avoids
  // the division.
  _brokenProgress->SetValue(whole > 0 ? static_cast<float>(strength) / static_cast<float>(whole) : 0);
  SetVisible(_increaseDurabilityGo, isBroken);
  SetVisible(_extinguishGo, isBroken);
  // The fire panel is visible for any broken wall, but its button works only while there is a
  // fire.
  BrimGUIUtils::ButtonEnable(*_extinguishButton, isBroken && isBurning);
  const auto fire = ModuleRefer::JobModule().GetUserJob(city->fire_job_id);
  _burningTime->SetText(Utils::I18N("id_uppercase_burning_time") +
                        (fire ? " " + Utils::FormatSimpleTime(fire->LeftTime()) : ""));
  // Uses the same test as OnExtinguishClick, so the tag shows an item when a click would use one,
  // and diamonds when it would spend them.
  if (const auto* offer = ModuleRefer::BuildingsModule().ExtinguisherOffer(); OwnsItemOf(offer)) {
    _extinguishValue->ShowItem(offer->Itemid, 1);
  } else {
    _extinguishValue->ShowDiamonds(offer ? offer->Price : 0);
  }
}

void WallDefenseUIMediator::ShowRepair() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // With no city row the wait is zero, so the button shows the repair caption and not a countdown.
  const int64_t left = city ? SecondsUntilRepair(*city, COOL_DOWN) : 0;
  BrimGUIUtils::ButtonEnable(*_increaseDefenseButton, left <= 0);
  const int32_t effect =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::CITY_WALL_REPAIR_EFFECT, 0);
  _increaseDefenseValue->SetText(left > 0
                                     ? Utils::FormatSimpleTime(left)
                                     : Utils::I18N("id_uppercase_repair", "0", AmountFormat::Whole(effect)));
}

void WallDefenseUIMediator::OnIncreaseDefenseClick() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // The wait is computed again at the moment of the click, with the same function that feeds the
  // countdown.
  if (city && SecondsUntilRepair(*city, COOL_DOWN) > 0) {
    Toast("wall_defense_repair_tip", "0", CoolDownMinutes);
  } else {
    ModuleRefer::BuildingsModule().SendAddCityDefense(_increaseDefenseButton->Get<engine::RectTransform>());
  }
}

/// What the player has of it already needn't be bought.
void WallDefenseUIMediator::OnExtinguishClick() {
  if (const auto* offer = ModuleRefer::BuildingsModule().ExtinguisherOffer(); OwnsItemOf(offer)) {
    ModuleRefer::InventoryModule().UseItemInBagView(offer->Itemid, 1, _extinguishButton);
  } else if (AffordDiamonds(_extinguishValue->Price())) {
    ModuleRefer::BuildingsModule().SendExtinguish(_extinguishButton->Get<engine::RectTransform>());
  }
}
