// Windows on their layers.
#include "framework/ui/ui_manager.h"

#include <algorithm>

#include "engine/camera/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/quick_taps.h"
#include "engine/ui/typed_letters.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/notice.h"
#include "framework/ui/tap_meaning.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/waiting_popups.h"

namespace Brimwork {
namespace {

// Turns registered descriptions into live windows and takes them down again. Open copies the
// description, files a new life circle under a fresh id and lets it build the window, which comes
// back through PlaceWindow before its opening hooks run. Close unwinds the life circle first and
// then drops it from the map and the dialog stack. Both work out the blocker and the sorting
// orders afresh from the scene tree instead of adjusting them. Initialize has to come first, since
// it finds the layer roots and makes the cache that life circles are given.
constexpr const char* CHANNEL = "UIManager";

struct LayerRoot {
  UIMediatorType type;
  const char* name;
};
// Initialize looks these names up below the UIRoot object, so they must match the scene. The
// drawing order comes from the order of the children there, not from this table.
constexpr std::array<LayerRoot, 7> LayerRoots{{{UIMediatorType::SceneUI, "RootSceneUI"},
                                               {UIMediatorType::Hud, "RootHud"},
                                               {UIMediatorType::Dialog, "RootDialog"},
                                               {UIMediatorType::Popup, "RootPopup"},
                                               {UIMediatorType::Tip, "RootTip"},
                                               {UIMediatorType::TopMostHud, "RootTopMostHud"},
                                               {UIMediatorType::SystemMsg, "RootSystemMessage"}}};

/// A window may close others, and does so with those below it: what comes next is decided after the last.
struct Closing {
  Closing() { ++underWay; }
  ~Closing() { --underWay; }
  // When window A closes window B from its close hook, the count goes 1, 2, 1, 0. Close calls
  // WaitingPopups::Update only at 0, so once, after A.
  static inline int underWay = 0;
};

// Takes the map by value because Close erases from the original during the loop. The copied
// pointers keep the life circles alive, and the state is tested right before each Close, so a
// window that an earlier one has already closed is passed over.
template <class LifeCircles>
void CloseOpened(UIManager& manager, const LifeCircles all, UIMediatorType typeMask) {
  for (const auto& [runtimeId, lifeCircle] : all) {
    if (IsInMask(lifeCircle->Property().Type(), typeMask) &&
        lifeCircle->ContainsLifeCircleState(LifeCircleState::Opened)) {
      manager.Close(runtimeId, nullptr, true);
    }
  }
}

// Searches depth first and starts with the object itself; among equal names the first one on that
// walk wins.
engine::SceneObject* FindInTree(engine::SceneObject& object, std::string_view name) {
  if (object.Name() == name) {
    return &object;
  }
  for (const auto& child : object.Place().Children()) {
    if (engine::SceneObject* found = FindInTree(*child, name)) {
      return found;
    }
  }
  return nullptr;
}

}  // namespace

void UIManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("UIManager Initialize");
  _uiRoot = engine::FindByTag("UIRoot");
  const Ref<engine::SceneObject> camera = engine::FindByTag("UICamera");
  _uiCamera = camera ? camera->Get<engine::Camera>() : nullptr;
  for (const LayerRoot& layer : LayerRoots) {
    // A missing root is stored as null, which GetRootForType also returns for an unknown type.
    // PlaceWindow then leaves the window where it was created.
    _allRoot[layer.type] = _uiRoot ? _uiRoot->Place().Find(layer.name) : nullptr;
    NLogger::Assert(static_cast<bool>(_allRoot[layer.type]), "root for {0} can not be null",
                    ToText(layer.type));
  }
  // Listed from low to high, because TopBlockingWindow reads the array backwards: a SystemMsg
  // window gets the blocker before one on Tip, Popup or Dialog. Windows on the other three layers
  // get none.
  _allRootNeedZBlock = {_allRoot[UIMediatorType::Dialog], _allRoot[UIMediatorType::Popup],
                        _allRoot[UIMediatorType::Tip], _allRoot[UIMediatorType::SystemMsg]};
  const engine::Transform* block = _uiRoot ? _uiRoot->Place().Find("ZBlock") : nullptr;
  if (block != nullptr) {
    _zBlock = &block->Object();
    _zBlock->SetActive(false);
    // Kept because UpdateZBlock overwrites the image's colour with a clear one for some windows.
    _zBlockColor = _zBlock->Get<engine::Image>()->GetColor();
  }
  // The same blocker object serves whichever window is topmost, so a tap on it is named after that
  // window, such as "beside 12". The callback captures this manager, so Release has to take it
  // away.
  engine::QuickTaps::meaningOf = [this](const engine::SceneObject& control) {
    const UIMediator* window = &control == _zBlock.Get() ? TopBlockingWindow() : nullptr;
    return window ? std::optional(Format("beside {0}", window->RuntimeId)) : TapMeaning(control);
  };
  _uiMediatorCache = std::make_unique<UIMediatorCache>();
  _uiMediatorStack = std::make_unique<UIMediatorStack>(*this);
}

// The cache is emptied after CloseAll because closing parks reusable windows in it. Descriptions
// are dropped too and must be registered again before the next Open, while processors stay.
void UIManager::Reset() {
  TimeUtils::UpdateRecord("UIManager Reset");
  CloseAll();
  UnRegisterAll();
  UILocker::RemoveFullScreenLock();
  HandleLowMemory();
}

// Reset runs first, while the roots, the blocker and the cache are still there for the windows
// being closed.
void UIManager::Release() {
  TimeUtils::UpdateRecord("UIManager Release");
  Reset();
  engine::QuickTaps::meaningOf = nullptr;
  _uiRoot = nullptr;
  _uiCamera = nullptr;
  _allMediatorLifeCircle.clear();
  _allUIProcessor->clear();
  _allRoot.clear();
  _zBlock = nullptr;
  _allRootNeedZBlock = {};
  if (_uiMediatorCache) {
    _uiMediatorCache->Release();
    _uiMediatorCache.reset();
  }
}

void UIManager::HandleLowMemory() {
  if (_uiMediatorCache) {
    _uiMediatorCache->Clear();
  }
}

void UIManager::RegisterUI(UIMediatorProperty property) {
  const std::string name = property.UIName();
  if (_allProperty.contains(name)) {
    NLogger::WarnChannel(CHANNEL, "ui named '{0}' already exist.", name);
  }
  // The last registration of a name wins. Windows that are already open keep the copy they were
  // opened with.
  _allProperty.insert_or_assign(name, std::move(property));
}

void UIManager::RegisterUI(std::string name, std::string prefabPath, UIMediatorType type, int priority,
                           bool fullScreen, bool cullScene, bool useCache, bool doNotUseZBlock,
                           bool useOpenAnimation, bool reserveCanvas) {
  RegisterUI(UIMediatorProperty(std::move(name), std::move(prefabPath), type, priority, fullScreen, cullScene,
                                useCache, doNotUseZBlock, useOpenAnimation, reserveCanvas));
}

// The pointer leads into the map, so it must not be kept across UnRegisterAll.
const UIMediatorProperty* UIManager::GetUIPropertyByName(std::string_view name) const {
  const auto found = _allProperty.find(name);
  return found == _allProperty.end() ? nullptr : &found->second;
}

// Life circles share this list, so a new processor also sees the later steps of windows that are
// already open. Duplicates aren't filtered out: one added twice is called twice.
void UIManager::RegisterUIProcessor(std::shared_ptr<IUIMediatorProcessor> processor) {
  _allUIProcessor->push_back(std::move(processor));
}

void UIManager::UnRegisterUIProcessor(const std::shared_ptr<IUIMediatorProcessor>& processor) {
  // Only the first match goes, so a processor that was added twice stays in once.
  const auto found = std::find(_allUIProcessor->begin(), _allUIProcessor->end(), processor);
  if (found != _allUIProcessor->end()) {
    _allUIProcessor->erase(found);
  }
}

void UIManager::UnRegisterAllUIProcessor() {
  // The shared vector is emptied in place, not replaced, because the life circles hold the same
  // one.
  const UIProcessors removed = std::exchange(*_allUIProcessor, {});
  for (const auto& processor : removed) {
    processor->OnProcessorRemove();  // one may register itself again
  }
}

// The id comes back even when the window could not be created or closed itself in one of its
// hooks. To learn whether it is there, look the id up afterwards.
int UIManager::Open(std::string_view name, const Parameter& parameter) {
  const UIMediatorProperty* property = GetUIPropertyByName(name);
  if (property == nullptr) {
    NLogger::ErrorChannel(CHANNEL, "open failed, ui named {0} have not been registered.", name);
    return 0;
  }
  const UIMediatorProperty opened = *property;  // a listener may change the registrations
  UIMediatorPreOpenEvent event;
  event.UI_Type = opened.Type();
  RaiseEvent(event);
  if (opened.Type() == UIMediatorType::Dialog) {
    CloseOpened(*this, _allMediatorLifeCircle, UIMediatorType::Popup);  // but not those that wait
  }
  const auto lifeCircle = std::make_shared<UIMediatorLifeCircle>(opened, GenerateRuntimeId(),
                                                                 _uiMediatorCache.get(), _allUIProcessor);
  // The life circle must be in the map before the window is built: TopBlockingWindow ignores ids
  // it can't find there, and the opening steps take a missing entry as a sign that the window was
  // closed.
  AddUIMediatorLifeCircle(lifeCircle);
  // The callback holds lifeCircle by reference, which works because it is called before
  // SyncPreparePrefab returns. The window's opening hooks also run inside this call, so they are
  // over when Open returns.
  lifeCircle->SyncPreparePrefab(
      [this, &lifeCircle](bool isSuccess, UIMediator* window) {
        PlaceWindow(*lifeCircle, isSuccess ? window : nullptr);
      },
      parameter);
  return lifeCircle->RuntimeId;
}

// Runs before the window has entered any state. A null window means that creation failed, and then
// the entry made by Open is taken out again.
void UIManager::PlaceWindow(UIMediatorLifeCircle& lifeCircle, UIMediator* window) {
  const UIMediatorProperty& property = lifeCircle.Property();
  if (window == nullptr) {
    RemoveUIMediatorLifeCircle(lifeCircle.RuntimeId);
    NLogger::ErrorChannel(CHANNEL, "Create UI Failed: {0}", property.UIName());
    return;
  }
  engine::SceneObject& object = window->Object();
  engine::Transform* root = GetRootForType(property.Type());
  if (root != nullptr) {
    object.Place().SetParent(root, false);
    // The window takes the render layer its root has now, so one opened while SetVisibleByType has
    // hidden the layer is hidden as well.
    object.SetLayer(root->Object().Layer(), true);
  }
  auto& canvas = object.GetOrAdd<engine::Canvas>();
  canvas.overridePixelPerfect = true;
  canvas.pixelPerfect = false;
  canvas.SetOverrideSorting(true);
  object.GetOrAdd<engine::TouchRaycaster>().SetEnabled(true);
  // A notice that takes no touches lets them through to what lies below it.
  if (const auto* notice = dynamic_cast<const INotice*>(window); notice && !notice->TakesTouches()) {
    object.GetOrAdd<engine::CanvasGroup>().blocksRaycasts = false;
  }
  // With HidePrevious set, this also hides the dialog that was on top until now.
  if (property.RecordToOpenStack()) {
    _uiMediatorStack->Push(lifeCircle.RuntimeId, property.HidePrevious());
  }
  // The order matters. The blocker is put at the window's sibling index, so that index must be
  // final, and the sorting orders follow the child order, so they come after the blocker has
  // moved.
  if (root != nullptr) {
    UpdateIndexByPriority(*root, *window);
  }
  UpdateZBlock();
  UpdateSortingOrder();
  if (!property.ReserveCanvas()) {
    engine::Destroy(Ref<engine::Component>(object.Get<engine::TouchRaycaster>()));
    engine::Destroy(Ref<engine::Component>(&canvas));
  }
}

// An unknown id is no error: the waiting popups are still told, and the blocker and the orders are
// still brought up to date.
void UIManager::Close(int runtimeId, const Parameter& parameter, bool clearStack) {
  WaitingPopups::TakeBack(runtimeId);
  if (const auto lifeCircle = GetUIMediatorLifeCircle(runtimeId)) {
    const Closing closing;
    // The hooks run while the window is still in the map, so they can look it up by its id. The
    // local pointer keeps the life circle alive if a hook closes the window a second time.
    lifeCircle->PopLifeCircleState(LifeCircleState::Opened, parameter);
    RemoveUIMediatorLifeCircle(runtimeId);
    if (lifeCircle->Property().RecordToOpenStack()) {
      // Clear empties the whole stack. It also comes across this window's own id, and the nested
      // Close for that finds no life circle any more.
      clearStack ? _uiMediatorStack->Clear() : _uiMediatorStack->RemoveFromStack(runtimeId);
    }
  }
  UpdateZBlock();
  UpdateSortingOrder();
  if (Closing::underWay == 0) {
    WaitingPopups::Update();
  }
}

// Also true when no instance is live. Ids start at 1, so 0 can stand for "none yet". With two or
// more instances nothing is closed, and the Close comes after the loop because it erases from the
// map.
bool UIManager::Close(std::string_view name) {
  int found = 0;
  for (const auto& [runtimeId, lifeCircle] : _allMediatorLifeCircle) {
    if (lifeCircle->Property().UIName() != name) {
      continue;
    }
    if (found != 0) {
      return false;
    }
    found = runtimeId;
  }
  if (found != 0) {
    Close(found, nullptr, true);
  }
  return true;
}

void UIManager::CloseAll() {
  // Waiting popups go first, or the first Close below could let one of them in. Unlike the
  // overload with a mask, this one closes windows in whatever state they are.
  WaitingPopups::TakeBackAll();
  const auto all = _allMediatorLifeCircle;
  for (const auto& [runtimeId, lifeCircle] : all) {
    Close(runtimeId, nullptr, true);
  }
}

void UIManager::CloseAll(UIMediatorType typeMask) {
  if (IsInMask(UIMediatorType::Popup, typeMask)) {
    WaitingPopups::TakeBackAll();
  }
  CloseOpened(*this, _allMediatorLifeCircle, typeMask);
}

// A window that is already shown gets OnUnCover instead of a second OnShow.
void UIManager::Show(int runTimeId) {
  if (const auto lifeCircle = GetUIMediatorLifeCircle(runTimeId)) {
    lifeCircle->PushLifeCircleState(LifeCircleState::Shown, nullptr);
  }
}

// The window stays in the Opened state, so IsOpened and the other searches for opened windows
// still find it.
void UIManager::Hide(int runTimeId) {
  if (const auto lifeCircle = GetUIMediatorLifeCircle(runTimeId)) {
    lifeCircle->PopLifeCircleState(LifeCircleState::Shown, nullptr);
  }
}

// Windows above the dialogs go first, one per call; the dialog stack is touched only when there
// are none. IsPreventESC isn't asked here.
bool UIManager::ESCBackToPrevious() {
  if (const auto window = GetOpenedUIExceptHud()) {
    Close(window->RuntimeId, nullptr, true);
    return true;
  }
  if (_uiMediatorStack->Count() == 0) {
    return false;
  }
  _uiMediatorStack->Pop();
  return true;
}

// Walks the map by ascending id, so the oldest match wins. The window pointer is checked before
// the test, which may therefore use it freely.
template <class Test>
std::shared_ptr<UIMediatorLifeCircle> UIManager::FirstOpened(Test&& test) const {
  for (const auto& [runtimeId, lifeCircle] : _allMediatorLifeCircle) {
    if (lifeCircle->ContainsLifeCircleState(LifeCircleState::Opened) && lifeCircle->UiMediator() &&
        test(*lifeCircle)) {
      return lifeCircle;
    }
  }
  return nullptr;
}

// One opened window is enough to hold the key back, even a hidden one.
bool UIManager::IsPreventESC() const {
  return FirstOpened([](const UIMediatorLifeCircle& window) {
           return window.UiMediator()->IsPreventESC();
         }) != nullptr;
}

UIMediator* UIManager::GetUIMediator(int runtimeId) const {
  const auto lifeCircle = GetUIMediatorLifeCircle(runtimeId);
  return lifeCircle ? lifeCircle->UiMediator() : nullptr;
}

std::shared_ptr<UIMediatorLifeCircle> UIManager::GetUIMediatorLifeCircle(int runtimeId) const {
  const auto found = _allMediatorLifeCircle.find(runtimeId);
  return found == _allMediatorLifeCircle.end() ? nullptr : found->second;
}

std::shared_ptr<UIMediatorLifeCircle> UIManager::FindOpened(std::string_view name) const {
  return FirstOpened(
      [name](const UIMediatorLifeCircle& window) { return window.Property().UIName() == name; });
}

UIMediator* UIManager::FindUIMediator(std::string_view name) const {
  const auto window = FindOpened(name);
  return window ? window->UiMediator() : nullptr;
}

// When several windows of that name are open, only the oldest is searched.
Ref<engine::SceneObject> UIManager::FindGameObject(std::string_view windowName,
                                                   std::string_view objectName) const {
  const UIMediator* window = FindUIMediator(windowName);
  return window ? FindInTree(window->Object(), objectName) : nullptr;
}

int UIManager::GetAllOpenedUIMediatorCount(UIMediatorType typeMask) const {
  return static_cast<int>(
      std::count_if(_allMediatorLifeCircle.begin(), _allMediatorLifeCircle.end(), [&](const auto& entry) {
        return IsInMask(entry.second->Property().Type(), typeMask) &&
               entry.second->ContainsLifeCircleState(LifeCircleState::Opened);
      }));
}

std::shared_ptr<UIMediatorLifeCircle> UIManager::GetOpenedUIByType(UIMediatorType typeMask) const {
  return FirstOpened([typeMask](const UIMediatorLifeCircle& window) {
    return IsInMask(window.Property().Type(), typeMask);
  });
}

// Despite the name, TopMostHud is searched, and first. Each layer is read from its last child, the
// topmost, down: with 3 children i takes 2, 1, 0, and a missing root gives no rounds. Notices are
// passed over, so the back key doesn't close them.
std::shared_ptr<UIMediatorLifeCircle> UIManager::GetOpenedUIExceptHud() const {
  for (const UIMediatorType type : {UIMediatorType::TopMostHud, UIMediatorType::Tip, UIMediatorType::Popup}) {
    const engine::Transform* root = GetRootForType(type);
    for (size_t i = root ? root->ChildCount() : 0; i-- > 0;) {
      const auto* window = root->Child(i).Object().Get<UIMediator>();
      auto lifeCircle = window ? GetUIMediatorLifeCircle(window->RuntimeId) : nullptr;
      if (lifeCircle && lifeCircle->ContainsLifeCircleState(LifeCircleState::Opened) &&
          dynamic_cast<const INotice*>(window) == nullptr) {
        return lifeCircle;
      }
    }
  }
  return nullptr;
}

bool UIManager::HaveFullScreenUIMediator() const {
  return FirstOpened([](const UIMediatorLifeCircle& window) { return window.Property().FullScreen(); }) !=
         nullptr;
}

bool UIManager::HaveCullSceneUIMediator() const {
  return FirstOpened([](const UIMediatorLifeCircle& window) { return window.Property().CullScene(); }) !=
         nullptr;
}

engine::Transform* UIManager::GetRootForType(UIMediatorType type) const {
  const auto found = _allRoot.find(type);
  return found == _allRoot.end() ? nullptr : found->second.Get();
}

// Only the render layer changes: the windows stay open and none of their hooks is called.
void UIManager::SetVisibleByType(UIMediatorType type, bool visible) {
  engine::Transform* root = GetRootForType(type);
  const int layer = visible ? UILayer::UI_LAYER : UILayer::UI_CACHE_LAYER;
  if (root == nullptr || root->Object().Layer() == layer) {
    return;
  }
  NLogger::LogChannel(CHANNEL, "UIManager:SetVisibleByType({0},{1})", ToText(type), visible);
  root->Object().SetLayer(layer, true);
}

/// Puts the window directly above the highest one of the same or a lower priority.
void UIManager::UpdateIndexByPriority(engine::Transform& root, UIMediator& window) {
  // Starts from the new window as the last child. With priorities 0, 5 and a new 0, index goes
  // from 2 to 1 at the 5 and the walk stops at the first 0, giving 0, new, 5. Children that are no
  // windows, such as the blocker, are stepped over.
  int index = static_cast<int>(root.ChildCount()) - 1;
  for (int i = index; i >= 0; --i) {
    const auto* other = root.Child(static_cast<size_t>(i)).Object().Get<UIMediator>();
    if (other == nullptr) {
      continue;
    }
    if (other != &window && other->Property.Priority() <= window.Property.Priority()) {
      break;
    }
    index = i;
  }
  window.Place().SetSiblingIndex(index);
}

UIMediator* UIManager::TopBlockingWindow() const {
  for (auto root = _allRootNeedZBlock.rbegin(); root != _allRootNeedZBlock.rend(); ++root) {
    for (size_t i = *root ? (*root)->ChildCount() : 0; i-- > 0;) {
      auto* window = (*root)->Child(i).Object().Get<UIMediator>();
      // Being in the map is enough. Asking for the Opened state would miss a new window, since
      // PlaceWindow gets here before that state is entered.
      if (window != nullptr && _allMediatorLifeCircle.contains(window->RuntimeId)) {
        return window;
      }
    }
  }
  return nullptr;
}

void UIManager::UpdateZBlock() {
  if (!_zBlock || !_uiRoot) {
    return;
  }
  // The blocker leaves its layer before the window's index is read. If it stayed as child 0 with
  // the window as child 1, moving it to index 1 would put it above the window.
  _zBlock->SetActive(false);
  _zBlock->Place().SetParent(&_uiRoot->Place());
  const UIMediator* window = TopBlockingWindow();
  if (window == nullptr) {
    return;
  }
  // DoNotUseZBlock only makes the blocker invisible; it is still active and still takes the
  // clicks.
  const bool isClear = window->Property.DoNotUseZBlock();
  _zBlock->Get<engine::Image>()->SetColor(isClear ? engine::Color::Clear() : _zBlockColor);
  if (auto* canvas = _zBlock->Get<engine::Canvas>()) {
    canvas->SetEnabled(window->Property.ReserveCanvas());  // or it would cover the window it belongs to
  }
  _zBlock->SetActive(true);
  _zBlock->Place().SetParent(window->Place().Parent());
  _zBlock->Place().SetSiblingIndex(window->Place().SiblingIndex());
  if (auto* button = _zBlock->Get<engine::Button>()) {
    // The button is shared by successive windows, so the former handler must go. The new one keeps
    // the id, not the pointer, because the window may be gone by the time of the click.
    button->onClick.Clear();
    button->onClick.Add([this, runtimeId = window->RuntimeId] { OnZBlockClicked(runtimeId); });
  }
}

void UIManager::OnZBlockClicked(int runtimeId) {
  UIMediator* window = GetUIMediator(runtimeId);
  // A touch beside the window is also how one puts a phone's keyboard away.
  if (window == nullptr || !window->IsRespondZBlock() || engine::HoldsTypedLetters(window->Object())) {
    return;
  }
  // A dialog steps back to the one before it when there is one. A SystemMsg window stays open, and
  // anything else is closed.
  const UIMediatorType type = window->Property.Type();
  if (type == UIMediatorType::Dialog && CanBackToPrevious()) {
    BackToPrevious();
  } else if (type != UIMediatorType::SystemMsg) {
    Close(runtimeId, nullptr, true);
  }
}

void UIManager::UpdateSortingOrder() {
  if (!_uiRoot) {
    return;
  }
  // Only objects with a canvas use up a number. A layer with a canvas gets 2, its two windows 4
  // and 6, and the next layer 8; a window without a canvas leaves no gap.
  int order = 2;
  const auto number = [&](const engine::SceneObject& object) {
    if (SetSortingOrder(object.Get<engine::Canvas>(), order)) {
      order += 2;
    }
  };
  // The child lists are copied because SetSortingOrder sends a message, and whoever receives it
  // could change them.
  for (const auto& layer : std::vector(_uiRoot->Place().Children())) {
    number(*layer);
    for (const auto& window : std::vector(layer->Place().Children())) {
      number(*window);
    }
  }
}

bool UIManager::SetSortingOrder(engine::Canvas* canvas, int order) {
  if (canvas == nullptr) {
    return false;
  }
  canvas->SetSortingOrder(order);
  canvas->SetOverrideSorting(true);
  // Sent on each renumbering, even when the number is the same as before.
  canvas->Object().Send("OnSortingOrderChanged", order);
  return true;
}

void UIManager::AddUIMediatorLifeCircle(std::shared_ptr<UIMediatorLifeCircle> lifeCircle) {
  // With an id that is already taken, emplace leaves the first life circle in place.
  if (!_allMediatorLifeCircle.emplace(lifeCircle->RuntimeId, lifeCircle).second) {
    NLogger::ErrorChannel(CHANNEL, "UIMediatorLifeCircle with the same runtimeId already exist");
  }
}

void UIManager::RemoveUIMediatorLifeCircle(int runtimeId) {
  _allMediatorLifeCircle.erase(runtimeId);
}

}  // namespace Brimwork
