// The states of open windows.
#include "framework/ui/ui_mediator_life_circle.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/ui/canvas.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_template.h"

namespace Brimwork {

// Takes a window through Created, Opened and Shown, kept as a stack of states. Entering a state
// runs the window's hook between the processors' steps before and after it, and leaving unwinds
// from the top. UIMediatorStack remembers open dialogs by id and asks the manager to hide, show or
// close them, while UIMediatorCache parks closed windows by prefab path. Hooks may call back into
// the manager at any point, so states and ids are taken off their lists before the matching hooks
// run.
UIMediatorLifeCircle::UIMediatorLifeCircle(UIMediatorProperty property, int runtimeId, UIMediatorCache* cache,
                                           std::shared_ptr<UIProcessors> processors)
    : RuntimeId(runtimeId),
      _uiMediatorCache(cache),
      _uiMediatorProperty(std::move(property)),
      _allUIProcessor(std::move(processors)) {}

template <class Step>
void UIMediatorLifeCircle::ForEachProcessor(Step&& step) const {
  // Works on a copy, so a processor may register or unregister others during the step.
  const UIProcessors processors = *_allUIProcessor;
  for (const auto& processor : processors) {
    step(*processor);
  }
}

void UIMediatorLifeCircle::SyncPreparePrefab(const Placement& callback, const Parameter& parameter) {
  const std::string& path = _uiMediatorProperty.PrefabPath();
  // When nothing usable is parked, the window is built from its template below the root of its
  // layer.
  Ref<engine::SceneObject> object = UseCacheFeature() ? _uiMediatorCache->TryGetFromCache(path) : nullptr;
  const bool isFromCache = static_cast<bool>(object);
  if (!isFromCache) {
    engine::Transform* root = UIManager::Instance().GetRootForType(_uiMediatorProperty.Type());
    object = WindowTemplates::Create(_uiMediatorProperty, root);
  }
  OnPrefabInstantiated(static_cast<bool>(object), object, isFromCache, callback, parameter);
}

void UIMediatorLifeCircle::OnPrefabInstantiated(bool isSuccess, Ref<engine::SceneObject> object,
                                                bool isFromCache, const Placement& callback,
                                                const Parameter& parameter) {
  _uiMediator = isSuccess ? object->Get<UIMediator>() : nullptr;
  if (!_uiMediator) {
    if (object) {
      engine::DestroyNow(object);  // an object that is no window
    }
    callback(false, nullptr);
    return;
  }
  // Set before the callback, because PlaceWindow reads the priority and the id from the window. A
  // reused window still carries the values of its last opening, and the name it is registered
  // under contains the id.
  _uiMediator->Property = _uiMediatorProperty;
  _uiMediator->RuntimeId = RuntimeId;
  callback(true, _uiMediator.Get());
  MediatorManager::Instance().RegisterMediator(Shared(_uiMediator.Get()));
  // A hook may close the window that it belongs to; then it goes no further.
  if (!isFromCache) {
    PushLifeCircleState(LifeCircleState::Created, parameter);
    // OnCreate may have closed the window. Without the cache, Close has already left Created and
    // the pop does nothing. With it, Close looked for Opened, which wasn't entered yet, so Created
    // is left here and the window is destroyed.
    if (UIManager::Instance().GetUIMediatorLifeCircle(RuntimeId) == nullptr) {
      PopLifeCircleState(LifeCircleState::Created, parameter);  // never opened, it isn't kept in the cache
    }
    if (!IsOnTop(LifeCircleState::Created)) {
      return;
    }
  }
  PushLifeCircleState(LifeCircleState::Opened, parameter);
  if (IsOnTop(LifeCircleState::Opened)) {
    PushLifeCircleState(LifeCircleState::Shown, parameter);
  }
}

bool UIMediatorLifeCircle::ContainsLifeCircleState(LifeCircleState state) const {
  return std::find(_allLifeCircleState.rbegin(), _allLifeCircleState.rend(), state) !=
         _allLifeCircleState.rend();
}

void UIMediatorLifeCircle::PushLifeCircleState(LifeCircleState state, const Parameter& parameter) {
  if (!_uiMediator) {
    return;
  }
  UIMediator& window = *_uiMediator;
  // Each state is held at most once, so a repeated push runs no entry hook again. For Shown it
  // means that the window above has gone.
  if (ContainsLifeCircleState(state)) {
    if (state == LifeCircleState::Shown) {
      window.OnUnCover();
    }
    return;
  }
  // Recorded before the hooks run, so that a hook which closes its own window finds the state to
  // leave.
  _allLifeCircleState.push_back(state);
  switch (state) {
    case LifeCircleState::Created:
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PreProcessOnCreate(window); });
      window.OnCreate();
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PostProcessOnCreate(window); });
      break;
    case LifeCircleState::Opened:
      window.Object().SetActive(true);
      ForEachProcessor(
          [&](IUIMediatorProcessor& processor) { processor.PreProcessOnOpen(window, parameter); });
      window.OnOpen(parameter);
      ForEachProcessor(
          [&](IUIMediatorProcessor& processor) { processor.PostProcessOnOpen(window, parameter); });
      break;
    case LifeCircleState::Shown:
      window.Object().SetActive(true);
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PreProcessOnShow(window); });
      window.OnShow();
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PostProcessOnShow(window); });
      break;
    case LifeCircleState::None:
      break;
  }
}

void UIMediatorLifeCircle::PopLifeCircleState(LifeCircleState state, const Parameter& parameter) {
  if (state == LifeCircleState::Opened && !UseCacheFeature()) {
    state = LifeCircleState::Created;  // without a cache a closed window is gone
  }
  // From Created, Opened, Shown, a window that can be cached leaves Shown and Opened and keeps
  // Created; otherwise all three go. Each state is taken off before its hooks run, so a nested
  // Close carries on with the rest instead of repeating it.
  while (ContainsLifeCircleState(state)) {  // a hook may have left it meanwhile
    const LifeCircleState left = _allLifeCircleState.back();
    _allLifeCircleState.pop_back();
    Leave(left, parameter);
    if (left == state) {
      return;
    }
  }
}

void UIMediatorLifeCircle::Leave(LifeCircleState state, const Parameter& parameter) {
  if (!_uiMediator) {
    return;
  }
  const std::shared_ptr<UIMediator> held = Shared(_uiMediator.Get());  // the last step still reads it
  UIMediator& window = *held;
  // A window that can't end its work goes all the same, or it would stay in the way for ever.
  const auto end = [this](const auto& hook) { engine::Guarded(_uiMediatorProperty.UIName(), hook); };
  switch (state) {
    case LifeCircleState::Shown:
      // Listening stops before OnHide, so events raised from there on no longer reach the window
      // through these listeners.
      window.ListenWhileShown().End();
      window.Object().SetActive(false);
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PreProcessOnHide(window); });
      end([&] { window.OnHide(); });
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PostProcessOnHide(window); });
      break;
    case LifeCircleState::Opened:
      window.Listen().End();
      window.Object().SetActive(false);
      ForEachProcessor(
          [&](IUIMediatorProcessor& processor) { processor.PreProcessOnClose(window, parameter); });
      end([&] { window.OnClose(parameter); });
      // A window that isn't cached is taken out of MediatorManager when it leaves Created, which
      // follows directly.
      if (UseCacheFeature()) {
        MediatorManager::Instance().RemoveMediator(window.Name());  // it will come back under another name
        _uiMediatorCache->AddToCache(_uiMediatorProperty.PrefabPath(), &window.Object());
      }
      ForEachProcessor(
          [&](IUIMediatorProcessor& processor) { processor.PostProcessOnClose(window, parameter); });
      break;
    case LifeCircleState::Created:
      MediatorManager::Instance().RemoveMediator(window.Name());
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PreProcessOnFinalize(window); });
      end([&] { window.OnFinalize(); });
      engine::DestroyNow(Ref<engine::SceneObject>(&window.Object()));
      ForEachProcessor([&](IUIMediatorProcessor& processor) { processor.PostProcessOnFinalize(window); });
      break;
    case LifeCircleState::None:
      break;
  }
}

void UIMediatorStack::Push(int runtimeId, bool hidePrevious) {
  // The covered dialog keeps its place in the stack, so Pop can show it again.
  if (!_stack.empty() && hidePrevious) {
    _uiManager.Hide(_stack.back());
  }
  _stack.push_back(runtimeId);
}

void UIMediatorStack::Pop() {
  if (_stack.empty()) {
    return;
  }
  const int top = _stack.back();
  // The id goes before Close, which calls RemoveFromStack. With 3 and 7 stacked, 7 is no longer
  // the top by then, so 3 is shown once, below; otherwise it would get OnUnCover on top of OnShow.
  _stack.pop_back();
  _uiManager.Close(top, nullptr, false);
  if (!_stack.empty()) {
    _uiManager.Show(_stack.back());
  }
}

// Shows nothing in between, since the dialogs below are closed as well. The stack is read anew on
// each round, so a dialog that a hook pushes meanwhile is closed too.
void UIMediatorStack::Clear() {
  while (!_stack.empty()) {
    const int top = _stack.back();
    _stack.pop_back();
    _uiManager.Close(top, nullptr, false);
  }
}

void UIMediatorStack::RemoveFromStack(int runtimeId) {
  // Only the loss of the top uncovers another dialog. From 3, 5, 7, taking out 5 shows nothing,
  // while taking out 7 shows 5.
  const bool wasTop = !_stack.empty() && _stack.back() == runtimeId;
  std::erase(_stack, runtimeId);
  if (wasTop && !_stack.empty()) {
    _uiManager.Show(_stack.back());
  }
}

UIMediatorCache::UIMediatorCache() {
  engine::SceneObject& root = engine::SceneObject::CreateRect("UIMediatorCache_CacheRoot");
  // Parked windows hang below this root and so outlive a change of scene.
  root.KeepAcrossScenes();
  _cacheRoot = &root;
}

void UIMediatorCache::AddToCache(const std::string& path, Ref<engine::SceneObject> window) {
  if (!window) {
    NLogger::Error("error: game object want to cache have already destroyed");
    return;
  }
  if (!_allCached.contains(path)) {
    _lruQueue.push_back(path);
    NLogger::Log(path + " has added to lrustack");
  }
  std::vector<Ref<engine::SceneObject>>& parked = _allCached[path];
  // Parking the same object twice would hand it to two openings at once.
  if (std::find(parked.begin(), parked.end(), window) != parked.end()) {
    NLogger::Error("error: game object want to cache already cached");
    return;
  }
  parked.push_back(window);
  window->Place().SetParent(&_cacheRoot->Place(), false);
  // PlaceWindow switches it on again when the window is reused.
  if (auto* raycaster = window->Get<engine::TouchRaycaster>()) {
    raycaster->SetEnabled(false);
  }
}

// The window parked last is reused first, and destroyed ones are dropped on the way. It comes back
// without a parent and still inactive; PlaceWindow and the Opened state see to both.
Ref<engine::SceneObject> UIMediatorCache::TryGetFromCache(const std::string& path) {
  const auto found = _allCached.find(path);
  while (found != _allCached.end() && !found->second.empty()) {
    const Ref<engine::SceneObject> window = found->second.back();
    found->second.pop_back();
    if (window) {
      window->Place().SetParent(nullptr, false);
      return window;
    }
    NLogger::Error("error: object cahced already destroyed, try to find next one");
  }
  return nullptr;
}

void UIMediatorCache::Clear() {
  for (const auto& [path, parked] : _allCached) {
    for (auto window = parked.rbegin(); window != parked.rend(); ++window) {
      if (*window) {
        engine::Destroy(*window);
      } else {
        NLogger::Error("error: object cahced already destroyed");
      }
    }
  }
  _allCached.clear();
  _lruQueue.clear();
}

// The root goes too, so nothing can be parked afterwards; the manager drops the cache right after
// this.
void UIMediatorCache::Release() {
  Clear();
  engine::Destroy(_cacheRoot);
}

}  // namespace Brimwork
