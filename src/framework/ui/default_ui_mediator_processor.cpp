// What the framework adds to every window.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/ui/button.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/event_manager.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_mediator_processor.h"

namespace Brimwork {
namespace {

using Processor = DefaultUIMediatorProcessor;

// Wires a window's close and back buttons as it opens and clears them as it closes, turns gestures
// off while a full-screen dialog is shown, and hides the HUD, the scene UI and the scene behind
// covering windows. The steps before an event work on the one window that they get. The steps
// after opening and closing ask the UI manager about the current state as a whole, so nothing here
// remembers what an earlier window has hidden. Clicks on either button first raise a
// UIButtonClickEvent with leavesWindow set, then let the manager act.
engine::Transform* CloseButtonOf(const UIMediator& window) {
  engine::Transform* button = window.GetTransformWithUniqueName(Processor::CLOSE_BUTTON_FULL_SCREEN_NAME);
  return button ? button : window.GetTransformWithUniqueName(Processor::CLOSE_BUTTON_NAME);
}

void TellOfLeaving() {
  UIButtonClickEvent click;
  click.leavesWindow = true;
  RaiseEvent(click);
}

/// One action for all back buttons.
const Delegate<void()>& BackAction() {
  static const Delegate<void()> action = [] {
    TellOfLeaving();
    UIManager::Instance().BackToPrevious();
  };
  return action;
}

void AttachCloseButton(const UIMediator& window) {
  const engine::Transform* place = CloseButtonOf(window);
  if (auto* button = place ? place->Object().Get<engine::Button>() : nullptr) {
    // The handler keeps the runtime id instead of a reference to the window, so it doesn't depend
    // on how long the window object lives.
    button->onClick.Add([runtimeId = window.RuntimeId] {
      TellOfLeaving();
      UIManager::Instance().Close(runtimeId, nullptr, true);
    });
  }
}

void AttachBackButton(const UIMediator& window) {
  const engine::Transform* place = window.GetTransformWithUniqueName(Processor::BACK_BUTTON_NAME);
  if (place == nullptr) {
    return;
  }
  // Decided once, at opening: with nothing to go back to, the object is hidden and gets no
  // handler.
  const bool canGoBack = UIManager::Instance().CanBackToPrevious();
  place->Object().SetActive(canGoBack);
  auto* button = place->Object().Get<engine::Button>();
  if (canGoBack && button != nullptr) {
    button->onClick.Add(BackAction());
  }
}

void ClearButton(const engine::Transform* place) {
  if (auto* button = place ? place->Object().Get<engine::Button>() : nullptr) {
    button->onClick.Clear();
  }
}

bool IsFullScreenDialog(const UIMediator& window) {
  return window.Property.Type() == UIMediatorType::Dialog && window.Property.FullScreen();
}

void AutoCull() {
  UIManager& manager = UIManager::Instance();
  // The same calls hide and show again, because the flags are computed afresh each time. The scene
  // itself follows a separate question to the manager.
  const bool isCovered = manager.HaveFullScreenUIMediator();
  manager.SetVisibleByType(UIMediatorType::Hud, !isCovered);
  manager.SetVisibleByType(UIMediatorType::SceneUI, !isCovered);
  if (const auto scene = SceneManager::Instance().CurrentScene()) {
    scene->SetVisible(!manager.HaveCullSceneUIMediator());
  }
}

}  // namespace

void DefaultUIMediatorProcessor::PreProcessOnOpen(UIMediator& window, const Param&) {
  AttachCloseButton(window);
  AttachBackButton(window);
  if (window.Property.UseOpenAnimation()) {
    auto& animator = window.Object().GetOrAdd<engine::Animator>();
    // A controller that the window brings along is kept; "popup_open" is just the default.
    if (!animator.GetController()) {
      animator.SetController(std::dynamic_pointer_cast<engine::AnimationController>(
          AssetManager::Instance().LoadAnimationController("popup_open")));
    }
  }
}

void DefaultUIMediatorProcessor::PreProcessOnShow(UIMediator& window) {
  // Must stay the same condition as in PreProcessOnHide, or gestures would be left off after the
  // dialog has gone.
  if (IsFullScreenDialog(window)) {
    GestureManager::Instance().SetEnable(false);
  }
}

void DefaultUIMediatorProcessor::PreProcessOnHide(UIMediator& window) {
  if (IsFullScreenDialog(window)) {
    GestureManager::Instance().SetEnable(true);
  }
}

void DefaultUIMediatorProcessor::PreProcessOnClose(UIMediator& window, const Param&) {
  // Undoes both Attach functions. Without this, a window opened again on the same objects would
  // run its handlers twice for one click.
  ClearButton(window.GetTransformWithUniqueName(BACK_BUTTON_NAME));
  ClearButton(CloseButtonOf(window));
}

void DefaultUIMediatorProcessor::PostProcessOnOpen(UIMediator&, const Param&) {
  AutoCull();
}
void DefaultUIMediatorProcessor::PostProcessOnClose(UIMediator&, const Param&) {
  AutoCull();
}

}  // namespace Brimwork
