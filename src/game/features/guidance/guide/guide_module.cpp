// Starts guides and owns the pointing finger.
#include "game/features/guidance/guide/guide_module.h"

#include "data/config/building_type.h"
#include "data/config/dialog.h"
#include "framework/core/coroutine_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_building_element.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/guidance/guide/guide_windows.h"

// Starts a guide from a GotoConfig id, a type or a building, and keeps track of the one finger
// window that points at the thing to press. The other starting methods build an element and end in
// the first Execute, which runs it as a coroutine. The public attach calls differ in window and
// flags and meet in Attach, which replaces the finger shown before. _enable gates that path, and
// _guidWindowId ties opening, closing and IsPointing together.
REGISTER_MODULE(GuideModule);

// A null element is ignored and leaves the current guide in place. The member is set before the
// coroutine starts, so IsGuiding asks the new element from then on.
void GuideModule::Execute(std::shared_ptr<GuideElement> element) {
  if (element) {
    _currentGuideElement = std::move(element);
    CoroutineManager::Start(_currentGuideElement->Execute());
  }
}

void GuideModule::Execute(int32_t gotoId) {
  Execute(GuideElement::Create(gotoId));
}

void GuideModule::Execute(std::string_view gotoId) {
  Execute(GuideElement::Create(ConfigRefer::GotoConfig().s2i(std::string(gotoId))));
}

void GuideModule::ExecuteByType(std::string_view type) {
  Execute(GuideElementFactory::CreateByType(type));
}

void GuideModule::ExecuteNewBuilding(int32_t i_building_type, int32_t targetLevel) {
  const auto element = std::make_shared<GuideBuildingElement>();
  element->SetData(ConfigRefer::BuildingTypeConfig().i2s(i_building_type), targetLevel);
  Execute(element);
}

bool GuideModule::IsGuiding() const {
  return _currentGuideElement && _currentGuideElement->Executing();
}

void GuideModule::AttachHudHint(engine::SceneObject& target, GuideMode mode) {
  Attach(UINameConstant::GuideHudUIMediator, target, mode, true, true, {});
}

void GuideModule::AttachHint(engine::SceneObject& target, GuideMode mode, bool useUICamera) {
  Attach(UINameConstant::GuideSceneUIMediator, target, mode, useUICamera, true, {});
}

void GuideModule::AttachUIHint(engine::SceneObject& target, GuideMode mode, bool alwaysShow,
                               const Delegate<void()>& closeCallBack) {
  Attach(UINameConstant::GuideUIMediator, target, mode, true, alwaysShow, closeCallBack);
}

void GuideModule::Attach(const char* window, engine::SceneObject& target, GuideMode mode, bool useUICamera,
                         bool alwaysShow, const Delegate<void()>& closeCallBack) {
  // While hints are off a request is dropped, not kept for later, so switching them on again shows
  // nothing until the next attach.
  if (!_enable) {
    return;
  }
  DeattachHint();
  const auto parameter = std::make_shared<GuideUIMediator::Parameter>();
  parameter->mountPoint = target.Place().Position();
  parameter->Mode = mode;
  parameter->Target = &target.Place();
  parameter->UseUICamera = useUICamera;
  parameter->AlwaysShow = alwaysShow;
  parameter->closeCallBack = closeCallBack;
  _guidWindowId = UIManager::Instance().Open(window, parameter);
}

void GuideModule::DeattachHint() {
  // Id 0 stands for no window, so a second call in a row does nothing.
  if (_guidWindowId != 0) {
    UIManager::Instance().Close(_guidWindowId);
    _guidWindowId = 0;
  }
}

bool GuideModule::IsPointing() const {
  return UIManager::Instance().GetUIMediator(_guidWindowId) != nullptr;
}

void GuideModule::EnableGuidHint(bool enable) {
  _enable = enable;
  if (!enable) {
    DeattachHint();
  }
}
