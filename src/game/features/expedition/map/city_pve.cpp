// CityPVE: the way to the expedition, as it stands in the city. A bubble counts down a special level.
#include "engine/effects/particle_system.h"
#include "engine/scene/component_type.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/overlays/city_timer_bubble_view.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/countdown.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

// Places the expedition's building in the city, shows by its effects whether the feature is open,
// and leads a click into the expedition. InitCityPVEHeadUI derives the visible state from the
// module afresh, so it can be called at any moment: on enabling, after loading and on two events.
// It copes with a building or a bubble that isn't there yet. The bubble draws its time, text and
// color from this object, which therefore releases it on destruction.
class CityPVE : public BrimBehaviour, public IInteractiveableReceiver, public ICityTimerBubbleView {
 public:
  using Self = CityPVE;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  // The state may have changed while the object was disabled, so it is derived again.
  void OnEnable() override { InitCityPVEHeadUI(); }
  void OnDestroy() override;
  void Release() override {}

  void OnClick(engine::SceneObject& go) override;

  // The bubble's countdown and the decision to show it both use this value; at 0 or below the
  // bubble is hidden.
  int64_t GetRemainTime() const override { return ModuleRefer::CityPVEModule().GetSpecialLeftTime(); }
  std::string GetTimerText(int64_t remainTime) const override { return Utils::FormatSimpleTime(remainTime); }
  engine::Color GetTimerColor(int64_t remainTime) const override;
  void OnClickBubble(engine::SceneObject&) override { ModuleRefer::CityPVEModule().GotoSpecialLevel(); }

 private:
  static bool IsOpen() {
    return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::CITY_PVE);
  }
  void OnLoaded(engine::SceneObject* building);
  void InitCityPVEHeadUI();
  void EnableEffect(bool enable);

  Ref<engine::SceneObject> _expeditionInst;
  std::shared_ptr<CityTimerBubbleView> pVEBubbleView;
  GameObjectCreateHelper _helper;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityPVE);

void CityPVE::OnBegin() {
  // The building is handed over in OnLoaded. Nothing below relies on it being there already.
  _helper.CreateGameObject(PrefabPathConstant::CITYBUILDING_EXPEDITION, &Place(), To<&Self::OnLoaded>(this));
  pVEBubbleView = std::make_shared<CityTimerBubbleView>();
  pVEBubbleView->Create(
      {.attach = Place().Find("bubble"), .icon = "sp_icon_pve_city_specific_missions", .bubbleScale = 1.2f},
      CityTimerBubbleView::Style::Default, *this);
  _listeners.Event(EventConstant::CITY_PVE_SPECIAL_LEVEL_READY, &Self::InitCityPVEHeadUI);
  _listeners.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::InitCityPVEHeadUI);
  // The events tell of later changes, so the state at the start has to be derived here.
  InitCityPVEHeadUI();
}

void CityPVE::OnDestroy() {
  // A building still on its way must not reach OnLoaded once this object is gone.
  _helper.CancelAllCreate();
  _listeners.End();
  // The member is emptied before the release, so the bubble is released once and InitCityPVEHeadUI
  // would find none afterwards.
  if (const auto bubble = std::exchange(pVEBubbleView, nullptr)) {
    bubble->Release();
  }
}

void CityPVE::OnLoaded(engine::SceneObject* building) {
  _expeditionInst = building;
  // From here on, clicks on the loaded building arrive in OnClick.
  InteractiveTrigger::SetReceiver(building, *this);
  // Earlier calls found no building and could not switch its effects, so this is made up for now.
  InitCityPVEHeadUI();
}

void CityPVE::InitCityPVEHeadUI() {
  const bool isOpen = IsOpen();
  EnableEffect(isOpen);
  if (pVEBubbleView) {
    // Both conditions are needed: a closed feature hides the bubble even with an hour left, and an
    // open one hides it when the time is 0.
    isOpen&& GetRemainTime() > 0 ? pVEBubbleView->Show() : pVEBubbleView->Hide();
  }
}

void CityPVE::EnableEffect(bool enable) {
  if (_expeditionInst) {
    for (auto* effect : _expeditionInst->GetAllInChildren<engine::ParticleSystem>(true)) {
      // This switches the objects that carry the particle systems, not the systems themselves.
      effect->Object().SetActive(enable);
    }
  }
}

engine::Color CityPVE::GetTimerColor(int64_t remainTime) const {
  return ExpeditionCountdown::ColorOf(remainTime);
}

void CityPVE::OnClick(engine::SceneObject&) {
  if (!IsOpen()) {
    // While the feature is closed the player gets the reason as a toast, and neither the event nor
    // the change of place below happens.
    Toast(ModuleRefer::FeatureOpenModule().GetCommonTips(FeatureNameConstant::CITY_PVE));
    ModuleRefer::GuideModule().DeattachHint();  // a finger that led here has nothing more to show
    return;
  }
  RaiseEvent(CityPveEntranceClickEvent());
  GotoUtils::GotoExpedition();
}
