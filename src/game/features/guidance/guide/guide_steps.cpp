// Each step listens only between OnEnter and OnExit.
#include "game/features/guidance/guide/guide_steps.h"

#include "data/city_constant.h"
#include "data/config/city_pve.h"
#include "data/config/research.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"
#include "util/scene/delayed_actions.h"

namespace {

GuideModule& Guide() {
  return ModuleRefer::GuideModule();
}
EventManager& Events() {
  return EventManager::Instance();
}

void ClearTarget() {
  Guide().CacheTarget = nullptr;
  Guide().TargetType.clear();
  Guide().TargetCount = -1;
}

}  // namespace

void GuideStep::OnEnter() {
  _guideStatus = GuideStatus::Initialize;
  ClearTarget();
}

void GuideStep::OnExit() {
  _guideStatus = GuideStatus::Invalid;
  ClearTarget();
}

void GuideStep::End(GuideStatus status) {
  _guideStatus = status;
  Events().TriggerEvent(GenericEvent(COMPLETE));
}

// A control of a window.

void GuideStep_HintMediatorUI::OnEnter() {
  GuideStep::OnEnter();
  if (uiMediatorName.empty() || (conditionCallBack && !conditionCallBack())) {
    MarkFailure();
    return;
  }
  Guide().TargetType = s_target_type;
  Guide().TargetCount = target_count;
  Events().AddListener(SpecialButtonClickEvent::NAME,
                       To<&GuideStep_HintMediatorUI::OnSpecialButtonClick>(this));
  Events().AddListener(UIButtonClickEvent::NAME, To<&GuideStep_HintMediatorUI::OnUIButtonClick>(this));
  Events().AddListener(ResearchTreeClickEvent::NAME,
                       To<&GuideStep_HintMediatorUI::OnResearchTreeClick>(this));
}

void GuideStep_HintMediatorUI::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(SpecialButtonClickEvent::NAME,
                          To<&GuideStep_HintMediatorUI::OnSpecialButtonClick>(this));
  Events().RemoveListener(UIButtonClickEvent::NAME, To<&GuideStep_HintMediatorUI::OnUIButtonClick>(this));
  Events().RemoveListener(ResearchTreeClickEvent::NAME,
                          To<&GuideStep_HintMediatorUI::OnResearchTreeClick>(this));
}

void GuideStep_HintMediatorUI::OnSpecialButtonClick(const IEvent& event) {
  const auto* click = dynamic_cast<const SpecialButtonClickEvent*>(&event);
  if (click != nullptr && click->uiMediatorName == uiMediatorName &&
      (click->uiButtonName == uiButtonName ||
       (Guide().CacheTarget && Guide().CacheTarget->Name() == click->uiButtonName))) {
    MarkComplete();
  }
}

void GuideStep_HintMediatorUI::OnUIButtonClick(const IEvent&) {
  _suggestFailure = _suggestFailure || _guideStatus == GuideStatus::Running;
}

void GuideStep_HintMediatorUI::OnResearchTreeClick(const IEvent& event) {
  const auto* click = dynamic_cast<const ResearchTreeClickEvent*>(&event);
  if (click != nullptr &&
      click->treePos == ConfigRefer::ResearchMainConfig().GetResearchTreePosition(s_target_type)) {
    MarkComplete();
  }
}

void GuideStep_HintMediatorUI::OnExecute() {
  if (_guideStatus == GuideStatus::Initialize) {
    Ref<engine::SceneObject> target = UIManager::Instance().FindGameObject(uiMediatorName, uiButtonName);
    if (!target) {
      target = Guide().CacheTarget;
    }
    if (!target) {
      return;
    }
    if (target->ActiveInHierarchy()) {
      const auto* button = target->GetInChildren<engine::Button>(true);
      if (button != nullptr && !button->IsEnabled()) {
        MarkFailure();
        return;
      }
      Utils::ExecuteInSecs(delay, Delegate<void()>([target] {
                             if (target) {
                               Guide().AttachUIHint(*target, GuideMode::Right, true);
                             }
                           }));
    }
    _guideStatus = GuideStatus::Running;
  }
  if (_suggestFailure) {
    MarkFailure();
  }
}

// A button of the HUD.

void GuideStep_HintSceneUI::OnEnter() {
  GuideStep::OnEnter();
  Events().AddListener(SpecialButtonClickEvent::NAME, To<&GuideStep_HintSceneUI::OnSpecialButtonClick>(this));
  Events().AddListener(UIButtonClickEvent::NAME, To<&GuideStep_HintSceneUI::OnUIButtonClick>(this));
}

void GuideStep_HintSceneUI::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(SpecialButtonClickEvent::NAME,
                          To<&GuideStep_HintSceneUI::OnSpecialButtonClick>(this));
  Events().RemoveListener(UIButtonClickEvent::NAME, To<&GuideStep_HintSceneUI::OnUIButtonClick>(this));
}

void GuideStep_HintSceneUI::OnSpecialButtonClick(const IEvent& event) {
  const auto* click = dynamic_cast<const SpecialButtonClickEvent*>(&event);
  if (click != nullptr && click->uiMediatorName == uiMediatorName && click->uiButtonName == uiButtonName) {
    MarkComplete();
  }
}

void GuideStep_HintSceneUI::OnUIButtonClick(const IEvent&) {
  if (autoClose && _guideStatus == GuideStatus::Running) {
    MarkComplete();
  }
}

void GuideStep_HintSceneUI::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  if (const auto target = UIManager::Instance().FindGameObject(uiMediatorName, uiButtonName)) {
    Guide().AttachHudHint(*target, mode);
    _guideStatus = GuideStatus::Running;
  }
}

// A slot of the city.

void GuideStep_HintTile::OnEnter() {
  GuideStep::OnEnter();
  Events().AddListener(BlankSlotClickEvent::NAME, To<&GuideStep_HintTile::OnBlankSlotClick>(this));
  Events().AddListener(CircleMenuClickEvent::NAME, To<&GuideStep_HintTile::OnCircleMenuClick>(this));
}

void GuideStep_HintTile::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(BlankSlotClickEvent::NAME, To<&GuideStep_HintTile::OnBlankSlotClick>(this));
  Events().RemoveListener(CircleMenuClickEvent::NAME, To<&GuideStep_HintTile::OnCircleMenuClick>(this));
  Events().RemoveListener(EventConstant::CITY_TOUCH_CIRCLE_READY,
                          To<&GuideStep_HintTile::OnTouchCircleReady>(this));
}

void GuideStep_HintTile::OnBlankSlotClick(const IEvent& event) {
  const auto* click = dynamic_cast<const BlankSlotClickEvent*>(&event);
  if (click != nullptr && click->i_slot == i_slot) {
    MarkComplete();
  }
}

void GuideStep_HintTile::OnCircleMenuClick(const IEvent& event) {
  const auto* click = dynamic_cast<const CircleMenuClickEvent*>(&event);
  if (click != nullptr && click->i_slot == i_slot && !click->buttonName.empty() && !uiButtonName.empty()) {
    MarkComplete();
  }
}

void GuideStep_HintTile::OnTouchCircleReady(const IEvent&) {
  Events().RemoveListener(EventConstant::CITY_TOUCH_CIRCLE_READY,
                          To<&GuideStep_HintTile::OnTouchCircleReady>(this));
  if (uiButtonName.empty()) {
    return;
  }
  if (const auto button =
          UIManager::Instance().FindGameObject(UINameConstant::CityTouchCircleUIMediator, uiButtonName)) {
    Guide().AttachHint(*button, GuideMode::Right, true);
  }
}

void GuideStep_HintTile::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  const auto tile = ModuleRefer::CityModule().GeCityTile(i_slot);
  if (!tile || tile->GetAttachRoot() == nullptr) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_city_rural_area_full_tip"));
    MarkFailure();
    return;
  }
  bool opensMenu = false;
  if (tile->IsBlankTile()) {
    Guide().AttachHint(*tile->GetAttachRoot(), GuideMode::Right, false);
  } else if (!tile->IsTileAvaliable()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_construction_land_not_unlocked"));
    MarkFailure();
    return;
  } else {
    constexpr int Locked = 1;
    const auto row = DBRefer::CityTileDatabase().GetBySlotId(i_slot);
    opensMenu = !row || row->status != Locked;
    if (opensMenu) {
      Events().AddListener(EventConstant::CITY_TOUCH_CIRCLE_READY,
                           To<&GuideStep_HintTile::OnTouchCircleReady>(this));
    } else {
      Guide().AttachHint(*tile->GetAttachRoot(), GuideMode::Right, false);
    }
  }
  _guideStatus = GuideStatus::Running;
  ModuleRefer::CityModule().TryMove2Slot(i_slot, opensMenu);
}

// An area of the city.

void GuideStep_HintSlotGroup::OnEnter() {
  GuideStep::OnEnter();
  Events().AddListener(RuralSlotGroupClick::NAME, To<&GuideStep_HintSlotGroup::OnGroupClick>(this));
}

void GuideStep_HintSlotGroup::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(RuralSlotGroupClick::NAME, To<&GuideStep_HintSlotGroup::OnGroupClick>(this));
}

void GuideStep_HintSlotGroup::OnGroupClick(const IEvent& event) {
  const auto* click = dynamic_cast<const RuralSlotGroupClick*>(&event);
  if (click != nullptr && click->i_slot_group == i_rural_group) {
    MarkComplete();
  }
}

void GuideStep_HintSlotGroup::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  const auto group = ModuleRefer::CityModule().TryMove2SlopGroup(i_rural_group);
  if (!group || group->GetAttachRoot() == nullptr) {
    MarkFailure();
    return;
  }
  Guide().AttachHint(group->GetAttachRoot()->Object(), GuideMode::Right, false);
  _guideStatus = GuideStatus::Running;
}

// A level of the expedition.

void GuideStep_HintCityPveLevel::OnEnter() {
  GuideStep::OnEnter();
  Events().AddListener(CityPveLevelClickEvent::NAME, To<&GuideStep_HintCityPveLevel::OnLevelClick>(this));
}

void GuideStep_HintCityPveLevel::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(CityPveLevelClickEvent::NAME, To<&GuideStep_HintCityPveLevel::OnLevelClick>(this));
}

void GuideStep_HintCityPveLevel::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  if (cityPveMainConfigCell == nullptr) {
    MarkFailure();
  } else if (ModuleRefer::CityPVEModule().GotoLevel(*cityPveMainConfigCell)) {
    _guideStatus = GuideStatus::Running;
  }
}

void GuideStep_HintCityPveLevel::OnLevelClick(const IEvent& event) {
  const auto* click = dynamic_cast<const CityPveLevelClickEvent*>(&event);
  if (click && cityPveMainConfigCell && click->i_city_pve_main == cityPveMainConfigCell->InternalId) {
    MarkComplete();
  }
}

// Other things in the city.

void GuideStep_HintCityObject::OnEnter() {
  GuideStep::OnEnter();
  Events().AddListener(completedBy, To<&GuideStep_HintCityObject::OnEvent>(this));
}

void GuideStep_HintCityObject::OnExit() {
  GuideStep::OnExit();
  Events().RemoveListener(completedBy, To<&GuideStep_HintCityObject::OnEvent>(this));
  Events().RemoveListener(EventConstant::CITY_TOUCH_CIRCLE_READY, To<&GuideStep_HintCityObject::OnMenuReady>(this));
}

void GuideStep_HintCityObject::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  CityCamera* camera = SceneRefer::CityScene() == nullptr ? nullptr : SceneRefer::CityScene()->CityCamera();
  if (camera == nullptr) {
    MarkFailure();
    return;
  }
  engine::SceneObject* target = find();
  if (target == nullptr) {
    return;
  }
  _guideStatus = GuideStatus::Running;
  camera->LookAt(target->Place().Position());
  if (menuButton.empty()) {
    Guide().AttachHint(*target, GuideMode::Right, false);
    return;
  }
  Events().AddListener(EventConstant::CITY_TOUCH_CIRCLE_READY, To<&GuideStep_HintCityObject::OnMenuReady>(this));
  if (auto* trigger = target->GetInChildren<InteractiveTrigger>(true)) {
    trigger->SimulateClick();
  }
}

void GuideStep_HintCityObject::OnMenuReady(const IEvent&) {
  if (const auto button = UIManager::Instance().FindGameObject(UINameConstant::CityTouchCircleUIMediator, menuButton)) {
    Guide().AttachHint(*button, GuideMode::Right, true);
  }
}
