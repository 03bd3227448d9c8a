// UIMediatorLifeCircle: one open window on its way through its states. UIMediatorStack: the dialogs that lie
// one above the other. UIMediatorCache: closed windows that wait to be used again.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/ui_mediator_processor.h"

namespace Brimwork {

class UIManager;

enum class LifeCircleState : int { None = 0, Created = 1, Opened = 2, Shown = 4 };

class UIMediatorCache {
 public:
  static constexpr int MAX_CACHE_SIZE = INT32_MAX;

  UIMediatorCache();

  void AddToCache(const std::string& path, Ref<engine::SceneObject> window);
  /// The window that was parked last, or none.
  Ref<engine::SceneObject> TryGetFromCache(const std::string& path);
  void Clear();
  void Release();

 private:
  std::unordered_map<std::string, std::vector<Ref<engine::SceneObject>>> _allCached;
  std::vector<std::string> _lruQueue;  // in the order in which each was first parked
  Ref<engine::SceneObject> _cacheRoot;
};

using UIProcessors = std::vector<std::shared_ptr<IUIMediatorProcessor>>;

class UIMediatorLifeCircle : public BrimObject {
 public:
  /// Takes the window into the scene; false and null when there is no window.
  using Placement = std::function<void(bool isSuccess, UIMediator* window)>;
  using Parameter = std::shared_ptr<UIMediator::UIParameter>;

  UIMediatorLifeCircle(UIMediatorProperty property, int runtimeId, UIMediatorCache* cache,
                       std::shared_ptr<UIProcessors> processors);

  const int RuntimeId;
  UIMediator* UiMediator() const { return _uiMediator.Get(); }
  const UIMediatorProperty& Property() const { return _uiMediatorProperty; }
  bool UseCacheFeature() const { return _uiMediatorCache != nullptr && _uiMediatorProperty.UseCache(); }

  /// Makes the window, or takes it from the cache, and brings it to the screen.
  void SyncPreparePrefab(const Placement& callback, const Parameter& parameter);
  void PushLifeCircleState(LifeCircleState state, const Parameter& parameter);
  /// Leaves all states down to that one, itself included.
  void PopLifeCircleState(LifeCircleState state, const Parameter& parameter);
  bool ContainsLifeCircleState(LifeCircleState state) const;

 private:
  void OnPrefabInstantiated(bool isSuccess, Ref<engine::SceneObject> object, bool isFromCache,
                            const Placement& callback, const Parameter& parameter);
  bool IsOnTop(LifeCircleState state) const {
    return !_allLifeCircleState.empty() && _allLifeCircleState.back() == state;
  }
  void Leave(LifeCircleState state, const Parameter& parameter);
  /// Runs one step of all processors. They may change their list meanwhile.
  template <class Step>
  void ForEachProcessor(Step&& step) const;

  std::vector<LifeCircleState> _allLifeCircleState;  // the lowest first
  UIMediatorCache* _uiMediatorCache;
  Ref<UIMediator> _uiMediator;
  UIMediatorProperty _uiMediatorProperty;
  std::shared_ptr<UIProcessors> _allUIProcessor;
};

class UIMediatorStack {
 public:
  explicit UIMediatorStack(UIManager& uiManager) : _uiManager(uiManager) {}

  void Push(int runtimeId, bool hidePrevious);
  void Pop();
  void Clear();
  void RemoveFromStack(int runtimeId);
  bool CanPop() const { return _stack.size() > 1; }
  int Count() const { return static_cast<int>(_stack.size()); }

 private:
  UIManager& _uiManager;
  std::vector<int> _stack;
};

}  // namespace Brimwork
