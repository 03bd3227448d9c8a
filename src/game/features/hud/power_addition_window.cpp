// PowerAdditionMediator: shows changes of power as badges that pop up, send a glow to the total and fade
// away.
#include "engine/animation/tween.h"
#include "framework/ui/notice.h"
#include "game/base/module_refer.h"
#include "game/features/hud/power_addition_module.h"
#include "game/ui/kit.h"

using engine::Vector3;

// Builds a window with two hidden badges and animates the changes that PowerAdditionModule holds.
// Each late frame looks for a change not yet started; Play writes its amount, and tween callbacks
// lead from DoWaitAnimaiton to DoRunAnimation to DoBackAnimation. That ends with RemoveFromRun, so
// the module decides what comes next and the window keeps no queue. The two kinds use separate
// badges and can overlap. OnOpen and OnClose switch the polling on and off through locked.
class PowerAdditionMediator : public Window<>, public INotice {
 public:
  using Self = PowerAdditionMediator;
  static void Describe(WindowDescription<Self>& window);

  void OnLateFrame() override;

 private:
  using PowerType = PowerAdditionModule::PowerType;
  /// What one kind of power is shown with.
  struct Lane {
    Ref<engine::SceneObject> root;
    Ref<engine::SceneObject> effect;
    Ref<engine::Text> value;
    engine::Vector2 offset;  // where the glow flies to
  };
  Lane LaneOf(PowerType type) const;

  void OnOpen() override;
  void OnClose() override;
  void Play(const PowerAdditionModule::DataPointer& data);
  void DoWaitAnimaiton(PowerType type);
  /// Sends the glow off a second from now.
  engine::Routine BattleStartCounter(PowerType type);
  void DoRunAnimation(PowerType type);
  void DoBackAnimation(PowerType type);

  Ref<engine::SceneObject> battleRoot;
  Ref<engine::Text> battleValue;
  Ref<engine::SceneObject> battleEffect;
  Ref<engine::SceneObject> economicRoot;
  Ref<engine::Text> economicValue;
  Ref<engine::SceneObject> economicEffect;
  // Starts as true so that OnLateFrame does nothing until OnOpen has run.
  bool locked = true;
};

REGISTER_WINDOW(PowerAdditionMediator);

namespace {

void SetAlphaBelow(engine::SceneObject& root, float alpha) {
  for (engine::Graphic* graphic : root.GetAllInChildren<engine::Graphic>(true)) {
    graphic->SetAlpha(alpha);
  }
}

/// A badge with the name of a kind of power; the change of it is still missing.
Pane DescribeBadge(Pane badge, const char* sprite, const char* name, Binding effect) {
  badge.On("sp_panel_dark").Size(248, 0).AlignLeft().Hidden();
  badge.Image(sprite).Size(34, 34);
  badge.Image(std::move(effect), "sp_glow").Size(60, 60).At(Edge::Middle).Hidden();
  Pane texts = badge.Column().Spacing(-4);
  texts.Text(name).Small();
  // The caller adds the amount to this column, so it stands under the name.
  return texts;
}

}  // namespace

void PowerAdditionMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(100).Plain().Sample([] {
    PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
    // One gain and one loss, of different kinds, so that both badges play at once and both signs
    // are seen.
    for (const auto& [type, value] :
         {std::pair(PowerType::Battle, 1500), std::pair(PowerType::Economic, -240)}) {
      module.AddToRun(std::make_shared<PowerAdditionModule::Data>(type, value, Delegate<void()>()));
    }
    return NoParameter();
  });
  Pane battle = window.Row(BIND(battleRoot, "p_battle_root")).At(Edge::TopLeft, {92, 116});
  DescribeBadge(battle, "sp_hud_icon_combat_power", "id_battle_power", BIND(battleEffect, "p_battle_effect"))
      .Text(BIND(battleValue, "p_battle_value"))
      .Bold();
  Pane economic = window.Row(BIND(economicRoot, "p_economic_root")).At(Edge::TopLeft, {92, 204});
  DescribeBadge(economic, "sp_hud_icon_economy_power", "id_economic_power",
                BIND(economicEffect, "p_economic_effect"))
      .Text(BIND(economicValue, "p_economic_value"))
      .Bold();
}

// Anything but Battle gets the economic badge, so a new kind would need its own case here.
PowerAdditionMediator::Lane PowerAdditionMediator::LaneOf(PowerType type) const {
  if (type == PowerType::Battle) {
    return {battleRoot, battleEffect, battleValue, {124, -26}};
  }
  return {economicRoot, economicEffect, economicValue, {124, -66}};
}

void PowerAdditionMediator::OnOpen() {
  engine::RectOf(Object())->SetPivot({0, 1});  // the glows' ways are measured from the corner
  locked = false;
}

/// Closed from outside, by the back key for instance: the totals still get their new values.
void PowerAdditionMediator::OnClose() {
  locked = true;
  PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
  for (const PowerType type : {PowerType::Battle, PowerType::Economic}) {
    while (module.GetRunData(type)) {
      // Runs the callback of the current change and moves up the next one of its kind, which the
      // loop then finds, until GetRunData gives null.
      module.RemoveFromRun(type);
    }
  }
}

void PowerAdditionMediator::OnLateFrame() {
  if (locked) {
    return;
  }
  const PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
  // A change stays in run until its badge has faded, so this does not cut off an animation.
  if (module.DataIsNull()) {
    CloseSelf();
    return;
  }
  for (const PowerType type : {PowerType::Battle, PowerType::Economic}) {
    if (module.GetTypeNeedRuning(type)) {
      Play(module.GetRunData(type));
    }
  }
}

void PowerAdditionMediator::Play(const PowerAdditionModule::DataPointer& data) {
  // GetTypeNeedRuning is false from here on, so later frames leave this change alone.
  data->SetIsRunning(true);
  const Lane lane = LaneOf(data->Type());
  // Only a gain needs a sign added: 1500 gets a plus in front, while -240 brings its own minus.
  lane.value->SetText((data->Value() > 0 ? "+" : "") + AmountFormat::Whole(data->Value()));
  // Undoes the fade of DoBackAnimation, which leaves a badge at alpha 0; without it the next
  // change would stay invisible.
  SetAlphaBelow(*battleRoot, 1);
  SetAlphaBelow(*economicRoot, 1);
  DoWaitAnimaiton(data->Type());
}

void PowerAdditionMediator::DoWaitAnimaiton(PowerType type) {
  const Lane lane = LaneOf(type);
  lane.root->Place().SetLocalScale(Vector3(0.7f));
  lane.root->SetActive(true);
  engine::TweenScale(lane.root->Place(), Vector3(1), 0.2f).OnComplete([this, type] { DoRunAnimation(type); });
}

engine::Routine PowerAdditionMediator::BattleStartCounter(PowerType type) {
  co_await engine::Seconds(1);
  DoRunAnimation(type);
}

void PowerAdditionMediator::DoRunAnimation(PowerType type) {
  const Lane lane = LaneOf(type);
  engine::Transform& glow = lane.effect->Place();
  // Must be read before SetParent, which replaces it; OnComplete uses it to return the glow.
  const Ref<engine::Transform> home = glow.Parent();
  glow.SetParent(&Place());  // it leaves from the badge
  glow.SetLocalScale(Vector3(1));
  glow.SetAsFirstSibling();
  lane.effect->SetActive(true);
  engine::TweenLocalPosition(glow, Vector3(lane.offset, 0), 0.4f)
      .SetEase(engine::Ease::Linear)
      .SetDelay(0.8f)
      .OnStart([this, type] { DoBackAnimation(type); })
      .OnComplete([effect = lane.effect, home] {
        effect->Place().SetParent(home.Get(), false);
        // Takes back the flight, so that the next one leaves from the badge again.
        engine::RectOf(*effect)->SetAnchoredPosition({0, 0});
        effect->SetActive(false);
      });
}

void PowerAdditionMediator::DoBackAnimation(PowerType type) {
  const Ref<engine::SceneObject> root = LaneOf(type).root;
  engine::TweenScale(root->Place(), Vector3(1.2f), 0.1f).SetDelay(0.1f).OnComplete([root, type] {
    for (engine::Graphic* graphic : root->GetAllInChildren<engine::Graphic>()) {
      // The delay of 0.3 s and the fade of 0.4 s fill the 0.7 s of the shrink, so the badge is
      // already invisible when it is switched off.
      engine::TweenAlpha(*graphic, 0, 0.4f).SetDelay(0.3f);
    }
    engine::TweenScale(root->Place(), Vector3(0.8f), 0.7f).OnComplete([root, type] {
      root->SetActive(false);
      root->Place().SetLocalScale(Vector3(1));
      // Runs the change's callback and frees the lane. A waiting change is then picked up by
      // OnLateFrame, which starts the chain over.
      ModuleRefer::PowerAdditionModule().RemoveFromRun(type);
    });
  });
}
