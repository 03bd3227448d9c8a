// The finger stands over its target like everything that belongs to a point of the scene.
#include "game/features/guidance/guide/guide_windows.h"

#include "engine/camera/camera.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/ui_name_constant.h"

// Shows a finger that bobs over a target until the target's button is pressed, the target
// disappears or the time runs out. Opening hooks the button and starts the movement, each frame
// decides whether the finger may be seen and whether the target is still there, and closing undoes
// the hook and tells the opener. The scene and HUD variants reuse all of this and differ in how
// they yield to other windows and which point of the target they take.
REGISTER_WINDOW(GuideUIMediator);
REGISTER_WINDOW(GuideSceneUIMediator);
REGISTER_WINDOW(GuideHudUIMediator);

void GuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Plain().DoNotUseZBlock().Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    if (const auto button =
            UIManager::Instance().FindGameObject(UINameConstant::HudLowerRightMediator, "p_btn_quest")) {
      parameter->Target = &button->Place();
    }
    parameter->Mode = GuideMode::Right;
    parameter->AlwaysShow = true;
    return parameter;
  });
  window.Bind(FIELD(_finger), "p_finger_icon");
}

void GuideUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  constexpr float Life = 5;
  SceneUIMediator::OnOpen(parameter);
  // A parameter of another type leaves this null. The window then has no target, and OnFrame
  // closes it.
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  if (_parameter && _parameter->Target) {
    _targetButton = _parameter->Target->Object().GetInChildren<engine::Button>();
    if (_targetButton) {
      _targetButton->onClick.Add(To<&GuideUIMediator::HideFinger>(this));
    }
  }
  Bob();
  if (!_parameter || !_parameter->AlwaysShow) {
    engine::DelayedCall(this, Life, To<&GuideUIMediator::HideFinger>(this));
  }
  RaiseEvent(EventConstant::GUIDE_UI_EVENT, true);
}

void GuideUIMediator::Bob() {
  constexpr float Way = 30, Down = 20, Seconds = 0.5f;
  const bool isRight = _parameter && _parameter->Mode == GuideMode::Right;
  // It reaches the middle of a lot or a building, but leaves a button's caption free.
  const bool isInScene = isRight && !_parameter->UseUICamera;
  const engine::Vector2 pivot = isInScene ? engine::Vector2(0.37f, 0.12f)
                                : isRight ? engine::Vector2(0.42f, 0.26f)
                                          : engine::Vector2(0.5f);
  engine::RectOf(_finger->Object())->SetPivot(pivot);
  _finger->SetLocalRotation(
      engine::Euler(isRight ? engine::Vector3(180, 0, 45) : engine::Vector3(0, 180, -20)));
  _finger->SetLocalPosition(isRight ? engine::Vector3(50, 60, 0) : engine::Vector3(-2, -30, 0));
  // Measured from the position just set, so that has to come first. For Right the finger moves
  // between y 60 and 90, otherwise between -30 and -50.
  const float start = _finger->LocalPosition().y;
  _bob = engine::TweenLocalAxis(*_finger, 1, isRight ? start + Way : start - Down, Seconds);
  // The loops have no end, so OnClose has to stop them.
  _bob.SetEase(engine::Ease::Linear).SetLoops(-1, engine::Tween::Loop::Yoyo);
}

void GuideUIMediator::OnFrame() {
  SceneUIMediator::OnFrame();
  // It would point through the character's window, or into one that has opened above its target.
  const UIManager& windows = UIManager::Instance();
  // Only the finger's object is switched off, not the window, so it shows again once the covering
  // window is gone.
  _finger->Object().SetActive(
      !windows.IsOpened(UINameConstant::GuideNpcUIMediator) &&
      !(IsBelowWindows() && windows.HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup)));
  if (!_parameter || !_parameter->Target || !_parameter->Target->Object().ActiveInHierarchy()) {
    HideFinger();
  }
}

engine::Camera* GuideUIMediator::GetActiveSceneCamera() {
  return !_parameter || _parameter->UseUICamera ? UIManager::Instance().UICamera().Get() : _cityCamera.Find();
}

engine::Vector3 GuideUIMediator::RootPosition() const {
  if (!_parameter || !_parameter->Target) {
    return SceneUIMediator::RootPosition();
  }
  const engine::Transform& target = *_parameter->Target;
  const auto* rect = NeedFix() ? dynamic_cast<const engine::RectTransform*>(&target) : nullptr;
  if (rect == nullptr) {
    return target.Position();
  }
  // The rectangle is in the target's own coordinates, hence ToWorld. One that spans (0, 0) to
  // (100, 40) gives (50, 20), wherever its pivot lies.
  const engine::Vector2 middle = rect->GetRect().Center();
  return target.ToWorld({middle.x, middle.y, 0});
}

void GuideUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnClose(parameter);
  _bob.Stop();
  // The button belongs to something else and can outlive this window, so the handler must not stay
  // on it.
  if (_targetButton) {
    _targetButton->onClick.Remove(To<&GuideUIMediator::HideFinger>(this));
    _targetButton = nullptr;
  }
  // The callback lives in the parameter, so the parameter is released only after the call.
  if (_parameter && _parameter->closeCallBack) {
    _parameter->closeCallBack();
  }
  _parameter.reset();
  RaiseEvent(EventConstant::GUIDE_UI_EVENT, false);
}

void GuideSceneUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<GuideUIMediator>();
}

void GuideSceneUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  GuideUIMediator::OnOpen(parameter);
  // Closing the circle menu takes the finger with it, even when it stands on something else in the
  // city.
  Listen().Event(EventConstant::ON_TOUCH_CIRCLE_CLOSE, &Self::CloseSelf);
}

void GuideHudUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<GuideUIMediator>();
}
