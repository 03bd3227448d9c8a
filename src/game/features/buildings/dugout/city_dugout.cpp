// CityDugout: the dugout as it stands in the city, with a lock while its feature is closed and a note over it
// while troops hide there.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "engine/scene/component_type.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/dugout/dugout_module.h"
#include "game/features/buildings/dugout/parameters.h"
#include "game/features/city/city_feature_building.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"

// Places the dugout in the city, answers taps with a circle menu, and opens or closes a head
// bubble as troops hide and return. The bubble's state is _headBubble alone, where 0 means none:
// ShowHeadBubble opens one only from 0, and HideHeadBubble sets it back. Enabling, disabling and
// the events registered in OnBegin all go through these two, so repeated calls neither stack
// bubbles nor close one twice.
class CityDugout : public CityFeatureBuilding {
 public:
  using Self = CityDugout;
  static void Describe(engine::ComponentDescription<Self>&) {}

  void OnBegin() override;
  void OnEnable() override;
  void OnDisable() override { HideHeadBubble(); }

  void OnClick(engine::SceneObject& go) override;

 private:
  static DugoutModule& Dugout() { return ModuleRefer::DugoutModule(); }
  bool IsOpen() const override { return !Dugout().IsDugoutLocked(); }
  void ShowHeadBubble();
  void HideHeadBubble();

  int _headBubble = 0;  // the window's runtime id
};

REGISTER_COMPONENT(CityDugout);

void CityDugout::OnBegin() {
  Load(PrefabPathConstant::CITYBUILDING_DUGOUT);
  _listeners.Event(EventConstant::CITY_STRONG_HOLD_CHANGED, [this] { UpdateLock(); });
  _listeners.Event(EventConstant::DUGOUT_RECALL_DONE, &Self::HideHeadBubble);
  _listeners.Event(EventConstant::DUGOUT_HIDE_DONE, [this] {
    // Closing first makes room for a new bubble, as ShowHeadBubble does nothing while an id is
    // stored.
    HideHeadBubble();
    if (Object().ActiveInHierarchy()) {  // else it comes with the city
      ShowHeadBubble();
    }
  });
}

void CityDugout::OnEnable() {
  // Catches up with troops that hid while the object was inactive, when the event opened no
  // bubble.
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
  // The id is cleared before Close runs, so a further call finds 0 and does nothing.
  if (const int bubble = std::exchange(_headBubble, 0)) {
    UIManager::Instance().Close(bubble);
  }
}

void CityDugout::OnClick(engine::SceneObject& go) {
  // While locked, a tap only explains the lock: no sound and no menu.
  if (!IsOpen()) {
    ModuleRefer::FeatureOpenModule().Toast(FeatureNameConstant::DUGOUT);
    return;
  }
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_CLICK_BLAST_SHELTER);
  // Read once per tap and captured by value, so the button's label and the window it opens agree
  // even if the troops move while the menu is up.
  const bool hasTroop = Dugout().DugoutHasTroop();
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(CityConstant::DUGOUT);
  const auto menu = std::make_shared<CityTouchCircleParameter>();
  menu->mountPoint = go.Place().Position();
  menu->title = type ? type->LocNameUppercase() : "";
  menu->Add(hasTroop ? CircleButtonNameConst::CITY_BUILDING_DUGOUT_RECALL
                     : CircleButtonNameConst::CITY_BUILDING_DUGOUT_HIDE,
            [hasTroop](const std::any&) {
              hasTroop ? Open<DugoutRecallUIMediator>() : Open<DugoutHideUIMediator>();
            });
  TouchCircleUtils::OpenCityTouchCircle(menu);
}
