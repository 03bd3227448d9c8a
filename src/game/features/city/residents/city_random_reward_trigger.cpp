// CityRandomRewardTrigger: a creature that carries a gift over the city, and drops it when it is tapped.
#include "engine/scene/component_type.h"
#include "framework/core/scene_contracts.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/daily/random_reward/city_random_reward_module.h"

class CityRandomRewardTrigger : public BrimBehaviour, public IInteractiveableReceiver {
 public:
  using Self = CityRandomRewardTrigger;
  static void Describe(engine::ComponentDescription<Self>& type);

  // Taps land on the trigger, which passes them on to OnClick once this is its receiver.
  void OnBegin() override { _trigger->SetReceiver(*this); }
  void OnEnable() override;
  // Pairs with OnEnable, so that switching the object off and on doesn't add the listeners twice.
  void OnDisable() override { _listeners.End(); }
  void Release() override {}

  void OnClick(engine::SceneObject&) override {
    // The creature isn't hidden here; it stays until the disable event arrives.
    ModuleRefer::CityRandomRewardModule().SendCliamRandomReward(&_vfxPterosaur->Place());
  }

 private:
  void Show() { _vfxPterosaur->SetActive(true); }
  // This must not be the component's own object or a parent of it: switching that off would run
  // OnDisable, and the enable event would no longer be heard.
  void Hide() { _vfxPterosaur->SetActive(false); }

  Ref<InteractiveTrigger> _trigger;
  Ref<engine::SceneObject> _vfxPterosaur;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityRandomRewardTrigger);

void CityRandomRewardTrigger::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("trigger", &Self::_trigger);
  type.Field("vfxPterosaur", &Self::_vfxPterosaur);
}

void CityRandomRewardTrigger::OnEnable() {
  _listeners.Event(EventConstant::CITY_RANDOM_REWARD_ENABLE, &Self::Show);
  _listeners.Event(EventConstant::CITY_RANDOM_REWARD_DISABLE, &Self::Hide);
  // Events sent while this was disabled were missed, so the current state is asked for.
  _vfxPterosaur->SetActive(ModuleRefer::CityRandomRewardModule().IsRandomRewardReady());
}
