// UIManager: owns every window. It opens and closes them by name, keeps their order on the seven layers, puts
// the blocker below the topmost modal one, and answers the back key.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/ui/ui_mediator_life_circle.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace Brimwork {

class UIManager : public Singleton<UIManager>, public IManager {
 public:
  using Parameter = std::shared_ptr<UIMediator::UIParameter>;

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;
  /// Drops the closed windows that are kept for reuse.
  virtual void HandleLowMemory();

  void RegisterUI(UIMediatorProperty property);
  void RegisterUI(std::string name, std::string prefabPath, UIMediatorType type, int priority = 0,
                  bool fullScreen = false, bool cullScene = false, bool useCache = false,
                  bool doNotUseZBlock = false, bool useOpenAnimation = false, bool reserveCanvas = true);
  void UnRegisterAll() { _allProperty.clear(); }
  const UIMediatorProperty* GetUIPropertyByName(std::string_view name) const;

  void RegisterUIProcessor(std::shared_ptr<IUIMediatorProcessor> processor);
  void UnRegisterUIProcessor(const std::shared_ptr<IUIMediatorProcessor>& processor);
  void UnRegisterAllUIProcessor();

  /// Opens a new instance of a window and returns its runtime id, 0 when the name isn't registered.
  int Open(std::string_view name, const Parameter& parameter = nullptr);
  /// Closes one window. For a dialog `clearStack` also closes all dialogs below it.
  void Close(int runtimeId, const Parameter& parameter = nullptr, bool clearStack = true);
  /// Closes the only live instance of a name; false when there are several.
  bool Close(std::string_view name);
  bool CloseByName(std::string_view name) { return Close(name); }
  void CloseAll();
  void CloseAll(UIMediatorType typeMask);
  void Show(int runTimeId);
  void Hide(int runTimeId);
  /// Closes the top dialog and shows the one below it.
  void BackToPrevious() { _uiMediatorStack->Pop(); }
  bool CanBackToPrevious() const { return _uiMediatorStack->CanPop(); }
  /// The back key; false when there was nothing to close.
  bool ESCBackToPrevious();
  bool IsPreventESC() const;

  UIMediator* GetUIMediator(int runtimeId) const;
  std::shared_ptr<UIMediatorLifeCircle> GetUIMediatorLifeCircle(int runtimeId) const;
  // These look at opened windows only, hidden ones included.
  bool IsOpened(std::string_view name) const { return FindOpened(name) != nullptr; }
  UIMediator* FindUIMediator(std::string_view name) const;
  template <class T>
  T* FindUIMediator(std::string_view name) const {
    return dynamic_cast<T*>(FindUIMediator(name));
  }
  Ref<engine::SceneObject> FindGameObject(std::string_view windowName, std::string_view objectName) const;
  int GetAllOpenedUIMediatorCount(UIMediatorType typeMask) const;
  bool HasOpenUIMediator(UIMediatorType typeMask) const { return GetOpenedUIByType(typeMask) != nullptr; }
  std::shared_ptr<UIMediatorLifeCircle> GetOpenedUIByType(UIMediatorType typeMask) const;
  std::shared_ptr<UIMediatorLifeCircle> GetOpenedUIExceptHud() const;
  bool HaveFullScreenUIMediator() const;
  bool HaveCullSceneUIMediator() const;

  engine::Transform* GetRootForType(UIMediatorType type) const;
  Ref<engine::SceneObject> UIRoot() const { return _uiRoot; }
  Ref<engine::Camera> UICamera() const { return _uiCamera; }

  /// Moves a layer to the render layer that is drawn, or to the one that isn't.
  void SetVisibleByType(UIMediatorType type, bool visible);
  void UpdateZBlock();
  void UpdateSortingOrder();
  bool SetSortingOrder(engine::Canvas* canvas, int order);
  void UpdateIndexByPriority(engine::Transform& root, UIMediator& window);

  void AddUIMediatorLifeCircle(std::shared_ptr<UIMediatorLifeCircle> lifeCircle);
  void RemoveUIMediatorLifeCircle(int runtimeId);
  static int GenerateRuntimeId() { return ++RunTimeId; }

 private:
  /// Opened windows that a test accepts, in the order of their opening.
  template <class Test>
  std::shared_ptr<UIMediatorLifeCircle> FirstOpened(Test&& test) const;
  std::shared_ptr<UIMediatorLifeCircle> FindOpened(std::string_view name) const;
  void PlaceWindow(UIMediatorLifeCircle& lifeCircle, UIMediator* window);
  /// The topmost live window of the blocking layers; null when there is none.
  UIMediator* TopBlockingWindow() const;
  void OnZBlockClicked(int runtimeId);

  Ref<engine::SceneObject> _uiRoot;
  Ref<engine::Camera> _uiCamera;
  std::map<std::string, UIMediatorProperty, std::less<>> _allProperty;
  /// By runtime id, so in the order of their opening.
  std::map<int, std::shared_ptr<UIMediatorLifeCircle>> _allMediatorLifeCircle;
  std::unique_ptr<UIMediatorStack> _uiMediatorStack = std::make_unique<UIMediatorStack>(*this);
  std::unique_ptr<UIMediatorCache> _uiMediatorCache;
  std::shared_ptr<UIProcessors> _allUIProcessor = std::make_shared<UIProcessors>();
  std::map<UIMediatorType, Ref<engine::Transform>> _allRoot;
  Ref<engine::SceneObject> _zBlock;
  std::array<Ref<engine::Transform>, 4> _allRootNeedZBlock;
  engine::Color _zBlockColor;

  static inline int RunTimeId = 0;
};

}  // namespace Brimwork
