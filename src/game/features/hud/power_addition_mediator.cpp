// The animation of power changes.
#include "game/features/hud/power_addition_mediator.h"

#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "util/localization/time_texts.h"

using engine::Vector3;

// Plays the queued power changes on two badges, one for each kind, which can run side by side.
// OnLateFrame polls PowerAdditionModule and hands a change that has not started to Play, which
// fills the badge and sets off a chain of tweens: pop in, glow to the total, swell, fade. The last
// tween calls RemoveFromRun, which moves the next waiting change up for a later frame to find.
// Once nothing runs or waits, the window closes itself.
REGISTER_WINDOW(PowerAdditionMediator);

namespace {

// Play calls this while its badge is still hidden, so graphics on inactive objects have to be
// reached too.
void SetAlphaBelow(engine::SceneObject& root, float alpha) {
  for (engine::Graphic* graphic : root.GetAllInChildren<engine::Graphic>(true)) {
    graphic->SetAlpha(alpha);
  }
}

}  // namespace

void PowerAdditionMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(100).Plain();
  window.Bind(FIELD(battleRoot), "p_battle_root");
  window.Bind(FIELD(battleName), "p_battle_name").Label("id_battle_power").In("p_battle_root");
  window.Bind(FIELD(battleValue), "p_battle_value").In("p_battle_root");
  window.Bind(FIELD(battleEffect), "p_battle_effect").In("p_battle_root");
  window.Bind(FIELD(economicRoot), "p_economic_root");
  window.Bind(FIELD(economicName), "p_economic_name").Label("id_economic_power").In("p_economic_root");
  window.Bind(FIELD(economicValue), "p_economic_value").In("p_economic_root");
  window.Bind(FIELD(economicEffect), "p_economic_effect").In("p_economic_root");
  window.Sample([] {
    PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
    for (const auto& [type, value] :
         {std::pair(PowerType::Battle, 1500), std::pair(PowerType::Economic, -240)}) {
      // Goes straight into the lanes, past ShowEffect, which can open the window itself. The kinds
      // differ, so neither change has to wait.
      module.AddToRun(std::make_shared<PowerAdditionModule::Data>(type, value, Delegate<void()>()));
    }
    return std::shared_ptr<UIParameter>();
  });
}

// The offsets are local to the window, because DoRunAnimation hangs the glow there before it
// flies.
PowerAdditionMediator::Lane PowerAdditionMediator::LaneOf(PowerType type) const {
  if (type == PowerType::Battle) {
    return {battleRoot, battleEffect, battleValue, {124, -26}};
  }
  return {economicRoot, economicEffect, economicValue, {124, -66}};
}

void PowerAdditionMediator::OnOpen() {
  // Both badges start out hidden; DoWaitAnimaiton shows one when its change comes up.
  Reset();
  locked = false;
}

/// Closed from outside, by the back key for instance: the totals still get their new values.
void PowerAdditionMediator::OnClose() {
  locked = true;
  PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
  for (const PowerType type : {PowerType::Battle, PowerType::Economic}) {
    // Each removal runs one callback and moves the next waiting change up, so the loop drains the
    // queue too: with one running and two waiting it takes three passes.
    while (module.GetRunData(type)) {
      module.RemoveFromRun(type);
    }
  }
}

void PowerAdditionMediator::Reset() {
  for (const PowerType type : {PowerType::Battle, PowerType::Economic}) {
    const Lane lane = LaneOf(type);
    lane.effect->SetActive(false);
    lane.root->SetActive(false);
  }
}

void PowerAdditionMediator::OnLateFrame() {
  if (locked) {
    return;
  }
  const PowerAdditionModule& module = ModuleRefer::PowerAdditionModule();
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
  // Set first, or the next frame would start the same change again.
  data->SetIsRunning(true);
  const Lane lane = LaneOf(data->Type());
  lane.value->SetText((data->Value() > 0 ? "+" : "") + Utils::FormatThousands(data->Value()));
  // An earlier fade left the graphics at alpha 0.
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
  // Remembered before the glow changes parents, so that OnComplete can put it back.
  const Ref<engine::Transform> home = glow.Parent();
  glow.SetParent(&Place(), false);
  glow.SetLocalScale(Vector3(1));
  glow.SetAsFirstSibling();
  lane.effect->SetActive(true);
  engine::TweenLocalPosition(glow, Vector3(lane.offset, 0), 0.4f)
      .SetEase(engine::Ease::Linear)
      .SetDelay(0.8f)
      .OnStart([this, type] { DoBackAnimation(type); })
      .OnComplete([effect = lane.effect, home] {
        effect->Place().SetParent(home.Get(), false);
        effect->Place().SetLocalPosition(Vector3(0));
        effect->SetActive(false);
      });
}

void PowerAdditionMediator::DoBackAnimation(PowerType type) {
  const Ref<engine::SceneObject> root = LaneOf(type).root;
  engine::TweenScale(root->Place(), Vector3(1.2f), 0.1f).SetDelay(0.1f).OnComplete([root, type] {
    for (engine::Graphic* graphic : root->GetAllInChildren<engine::Graphic>()) {
      // Waits 0.3 s and fades for 0.4 s, so it ends together with the 0.7 s shrink below.
      engine::TweenAlpha(*graphic, 0, 0.4f).SetDelay(0.3f);
    }
    engine::TweenScale(root->Place(), Vector3(0.8f), 0.7f).OnComplete([root, type] {
      root->SetActive(false);
      root->Place().SetLocalScale(Vector3(1));
      // Comes last, since it frees the lane: the badge is hidden and back at scale 1 before
      // OnLateFrame can give it the next change.
      ModuleRefer::PowerAdditionModule().RemoveFromRun(type);
    });
  });
}
