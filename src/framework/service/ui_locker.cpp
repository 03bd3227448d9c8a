// Locks and spinners.
#include "framework/service/ui_locker.h"

#include <algorithm>

#include "engine/animation/tween.h"
#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer_event.h"
#include "framework/core/coroutine_manager.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {

REGISTER_COMPONENT(UILocker);
REGISTER_COMPONENT(LoadingFlag);

/// Takes the taps on what is locked. Otherwise the row in which a locked button lies would get them.
class LockCover : public engine::Component, public engine::IPointerClickHandler {
 public:
  void OnPointerClick(engine::PointerEvent&) override {}
};
REGISTER_COMPONENT(LockCover);

namespace {

std::vector<Ref<engine::RectTransform>> WholeScreen() {
  auto* root =
      dynamic_cast<engine::RectTransform*>(UIManager::Instance().GetRootForType(UIMediatorType::TopMostHud));
  return {Ref<engine::RectTransform>(root)};
}

/// The application's own spinner; a plain turning square when its package has none.
engine::SceneObject& MakeLoadingFlag(engine::Transform& parent) {
  const auto made = std::dynamic_pointer_cast<engine::ObjectTemplate>(engine::Resources::Load("LoadingFlag"));
  if (made) {
    return engine::Instantiate(*made, &parent);
  }
  engine::SceneObject& cover = engine::SceneObject::CreateRect("LoadingFlag", &parent);
  cover.Add<engine::Image>().SetColor(engine::Color::Clear());
  engine::SceneObject& sign = engine::SceneObject::CreateRect("sign", &cover.Place());
  engine::RectOf(sign)->SetSizeDelta({48, 48});
  sign.Add<engine::Image>().raycastTarget = false;
  sign.Add<LoadingFlag>();
  return cover;
}

}  // namespace

void UILocker::DoLock(const Lockables& allLockable, float) {
  const float wait =
      !allLockable || isFullscreenLocked ? FULL_SCREEN_LOCKER_WAIT_TIME : NONE_FULL_SCREEN_LOCKER_WAIT_TIME;
  for (const Ref<engine::RectTransform>& rect : allLockable ? *allLockable : WholeScreen()) {
    if (rect) {
      rect->Object().GetOrAdd<UILocker>().AddLockCounter(wait);
    }
  }
}

void UILocker::DoUnlock(const Lockables& allLockable) {
  for (const Ref<engine::RectTransform>& rect : allLockable ? *allLockable : WholeScreen()) {
    if (auto* locker = rect ? rect->Get<UILocker>() : nullptr) {
      locker->DelLockCounter();
    }
  }
}

void UILocker::AddFullScreenLock(float timeout, Delegate<void()> TimeOutCallBack) {
  if (isFullscreenLocked) {
    return;
  }
  DoLock(WholeScreen());
  isFullscreenLocked = true;
  CoroutineManager::Start(AutoRemove(++_fullScreenLocks, timeout, std::move(TimeOutCallBack)));
}

void UILocker::RemoveFullScreenLock() {
  if (isFullscreenLocked) {
    DoUnlock(WholeScreen());
    isFullscreenLocked = false;
  }
}

engine::Routine UILocker::AutoRemove(int lock, float timeout, Delegate<void()> callback) {
  co_await engine::Seconds(timeout);
  if (lock == _fullScreenLocks) {
    RemoveFullScreenLock();
  }
  callback();
}

void UILocker::AddLockCounter(float loakerWaitTime) {
  ++_lockCounter;
  if (_lockCounter > 0 && !_loadingFlag && !std::exchange(_isFlagScheduled, true)) {
    // The touches of the next frame find it there; only its sign waits.
    engine::DelayedCall(this, 0, [this, loakerWaitTime] { DelayAddLoadingFlag(loakerWaitTime); });
  }
}

void UILocker::DelLockCounter() {
  if (--_lockCounter < 1) {
    engine::DestroyNow(_loadingFlag);  // OnDestroy doesn't come on an object that was hidden all the time
    engine::DestroyNow(Ref<engine::Component>(this));
  }
}

void UILocker::OnDestroy() {
  engine::DestroyNow(_loadingFlag);
}

/// Lays the spinner over the locked object, as its next sibling.
void UILocker::DelayAddLoadingFlag(float signDelay) {
  _isFlagScheduled = false;
  auto* locked = dynamic_cast<engine::RectTransform*>(&Place());
  if (locked == nullptr || locked->Parent() == nullptr || _loadingFlag) {
    return;
  }
  engine::SceneObject& flag = MakeLoadingFlag(*locked);
  _loadingFlag = &flag;
  flag.Add<LockCover>();
  flag.SetName(FLAG_NAME);
  for (LoadingFlag* part : flag.GetAllInChildren<LoadingFlag>()) {
    part->ShowDelay += signDelay;
  }
  flag.SetLayer(Object().Layer(), true);
  if (engine::RectTransform* cover = engine::RectOf(flag)) {
    cover->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  }
  flag.Place().SetParent(locked->Parent());
  OnLateFrame();
  flag.Place().SetSiblingIndex(locked->SiblingIndex() + 1);
  // Over a canvas of its own only another canvas can lie.
  int order = -1;
  for (const engine::Canvas* canvas : Object().GetAllInChildren<engine::Canvas>()) {
    order = canvas->OverrideSorting() ? std::max(order, canvas->SortingOrder()) : order;
  }
  if (order >= 0) {
    auto& canvas = flag.GetOrAdd<engine::Canvas>();
    canvas.SetOverrideSorting(true);
    canvas.SetSortingOrder(order + 1);
    flag.GetOrAdd<engine::TouchRaycaster>();
  }
}

/// What is locked may be laid out only later, as in a window that asks the server while it opens, or move.
void UILocker::OnLateFrame() {
  const engine::RectTransform* locked = engine::RectOf(Object());
  engine::RectTransform* cover = _loadingFlag ? engine::RectOf(*_loadingFlag) : nullptr;
  if (locked != nullptr && cover != nullptr) {
    const auto corners = locked->WorldCorners();
    cover->SetSizeDelta(locked->Size());
    cover->SetPosition((corners[0] + corners[2]) * 0.5f);
  }
}

void LoadingFlag::Describe(engine::ComponentDescription<LoadingFlag>& type) {
  type.Field("ShowDelay", &LoadingFlag::ShowDelay);
  type.Field("LoopDuration", &LoadingFlag::LoopDuration);
}

void LoadingFlag::OnAwake() {
  if (auto* image = Get<engine::Image>()) {
    image->SetEnabled(false);
  }
}

/// Begins anew whenever its window is back from being hidden.
engine::Routine LoadingFlag::Turn() {
  co_await engine::NextFrame();  // until then, whoever has made it may set its times
  if (auto* image = Get<engine::Image>()) {
    co_await engine::Seconds(ShowDelay);
    image->SetEnabled(true);
  }
  while (true) {
    engine::TweenLocalRotationBy(Place(), {0, 0, -360}, LoopDuration);
    co_await engine::Seconds(LoopDuration);
  }
}

}  // namespace Brimwork
