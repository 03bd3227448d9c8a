// CityDugout: the dugout as it stands in the city, with a lock while its feature is closed and a note over it while
// troops hide there.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/city_buff.h"
#include "engine/scene/component_type.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/dugout/dugout_module.h"
#include "game/features/buildings/dugout/parameters.h"
#include "game/features/city/interactive_trigger.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

class CityDugout : public BrimBehaviour, public IInteractiveableReceiver {
 public:
  using Self = CityDugout;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override;
  void OnDisable() override { HideHeadBubble(); }
  void Release() override {}

  void OnClick(engine::SceneObject& go) override;
  void OnDrag(engine::SceneObject&, engine::Vector3) override {}
  void OnHover(engine::SceneObject&) override {}
  void OnMouseDown(engine::SceneObject&) override {}
  void RegisterObject(engine::SceneObject&) override {}

 private:
  static DugoutModule& Dugout() { return ModuleRefer::DugoutModule(); }
  void OnModelLoaded(engine::SceneObject* model);
  void OnLockLoaded(engine::SceneObject* lock);
  void UpdateLock();
  void ShowHeadBubble();
  void HideHeadBubble();

  Ref<engine::SceneObject> _lockGo;  // only if the feature was closed when the city was entered
  int _headBubble = 0;               // the window's runtime id
  GameObjectCreateHelper _helper;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityDugout);

void CityDugout::OnBegin() {
  _helper.CreateGameObject("citybuilding_dugout", &Place(), To<&Self::OnModelLoaded>(this));
  if (Dugout().IsDugoutLocked()) {
    _helper.CreateGameObject("vfx_scene_build_unlock_1", &Place(), To<&Self::OnLockLoaded>(this));
  }
  _listeners.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::UpdateLock);
  _listeners.Event(EventConstant::DUGOUT_RECALL_DONE, &Self::HideHeadBubble);
  _listeners.Event(EventConstant::DUGOUT_HIDE_DONE, [this] {
    HideHeadBubble();
    ShowHeadBubble();
  });
}

void CityDugout::OnModelLoaded(engine::SceneObject* model) {
  if (auto* trigger = model ? model->GetInChildren<InteractiveTrigger>(true) : nullptr) {
    trigger->SetReceiver(*this);
  }
}

void CityDugout::OnLockLoaded(engine::SceneObject* lock) {
  if (lock) {
    _lockGo = lock;
    lock->Place().SetLocalPosition(engine::Vector3(0));
    UpdateLock();
  }
}

void CityDugout::UpdateLock() {
  if (_lockGo) {
    SetVisible(_lockGo, Dugout().IsDugoutLocked());
  }
}

void CityDugout::OnEnable() {
  if (Dugout().DugoutHasTroop()) {
    ShowHeadBubble();
  }
}

void CityDugout::ShowHeadBubble() {
  if (_headBubble == 0) {
    CityHeadUIMediator::CityHeadUIParameter parameter;
    parameter.mountPoint = Place().Position();
    _headBubble = Open<DugoutBubbleUIMediator>(parameter);
  }
}

void CityDugout::HideHeadBubble() {
  if (const int bubble = std::exchange(_headBubble, 0)) {
    UIManager::Instance().Close(bubble);
  }
}

void CityDugout::OnClick(engine::SceneObject& go) {
  if (Dugout().IsDugoutLocked()) {
    ModuleRefer::FeatureOpenModule().Toast("dugout");
    return;
  }
  SoundManager::Instance().PlayUI("sfx_city_click_blast_shelter");
  const bool hasTroop = Dugout().DugoutHasTroop();
  const auto* button = ConfigRefer::CircleMenuButtonConfig().Find(
      hasTroop ? CircleButtonNameConst::CITY_BUILDING_DUGOUT_RECALL
               : CircleButtonNameConst::CITY_BUILDING_DUGOUT_HIDE);
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(CityConstant::DUGOUT);
  const auto menu = std::make_shared<CityTouchCircleParameter>();
  menu->mountPoint = go.Place().Position();
  menu->title = type ? type->LocNameUppercase() : "";
  menu->buttonDataList = {std::make_shared<SceneUIButtonComponentData>(button, [hasTroop](const std::any&) {
    hasTroop ? Open<DugoutRecallUIMediator>() : Open<DugoutHideUIMediator>();
  })};
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
