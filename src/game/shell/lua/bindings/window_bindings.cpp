// For scripts: windows, the game's and their own.
#include "engine/camera/camera.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_mediator_processor.h"
#include "game/shell/lua/bindings/manager_binding.h"
#include "game/shell/lua/lua_attribute_helper.h"
#include "game/shell/lua/lua_ui_mediator.h"

namespace {

using WindowName = const std::string&;
using Flag = std::optional<bool>;

/// Any value serves a script as a window's parameter.
UIManager::Parameter WindowParameter(const LuaValue& value) {
  const auto parameter = ObjectOf<UIMediator::UIParameter>(value);
  // The || binds tighter than ?:, so a value that already is a window parameter passes through
  // unchanged and nil ends as a null pointer. Anything else, such as the number 5 or a plain
  // table, is wrapped in a new LuaUIParameter.
  return parameter || IsNil(value) ? parameter : std::make_shared<LuaUIParameter>(value);
}

/// A table with functions named like those of a window processor. Each gets the table and the window.
class ScriptProcessor : public Managed, public IUIMediatorProcessor {
 public:
  explicit ScriptProcessor(LuaTable table) : _table(std::move(table)) {}

  void PreProcessOnCreate(UIMediator& window) override { Tell("PreProcessOnCreate", window); }
  // The parameter stops here: on opening and closing, too, the script's function gets just its
  // table and the window.
  void PreProcessOnOpen(UIMediator& window, const Param&) override { Tell("PreProcessOnOpen", window); }
  void PreProcessOnShow(UIMediator& window) override { Tell("PreProcessOnShow", window); }
  void PreProcessOnHide(UIMediator& window) override { Tell("PreProcessOnHide", window); }
  void PreProcessOnClose(UIMediator& window, const Param&) override { Tell("PreProcessOnClose", window); }
  void PreProcessOnFinalize(UIMediator& window) override { Tell("PreProcessOnFinalize", window); }
  void PostProcessOnCreate(UIMediator& window) override { Tell("PostProcessOnCreate", window); }
  void PostProcessOnOpen(UIMediator& window, const Param&) override { Tell("PostProcessOnOpen", window); }
  void PostProcessOnShow(UIMediator& window) override { Tell("PostProcessOnShow", window); }
  void PostProcessOnHide(UIMediator& window) override { Tell("PostProcessOnHide", window); }
  void PostProcessOnClose(UIMediator& window, const Param&) override { Tell("PostProcessOnClose", window); }
  // No window is concerned here, so the function gets the table alone and Tell isn't used.
  void OnProcessorRemove() override { _table.GetFunction("OnProcessorRemove")(_table); }

 private:
  void Tell(const char* step, const UIMediator& window) const {
    // The function is looked up by name at each step, so a script may replace one in its table
    // after registering. The table goes first, which lets a function declared with a colon receive
    // it as self.
    _table.GetFunction(step)(_table, ToLua(&window));
  }

  LuaTable _table;
};

// Stands between scripts and RegisterUI to fill in what they leave out: without a priority the
// window gets 0, and without reserveCanvas it gets true. An explicit false for reserveCanvas stays
// false, since value_or replaces only an absent value.
void RegisterWindow(WindowName name, const std::string& prefabPath, UIMediatorType type,
                    std::optional<int> priority, bool fullScreen, bool cullScene, bool useCache,
                    bool doNotUseZBlock, bool useOpenAnimation, Flag reserveCanvas) {
  UIManager::Instance().RegisterUI(name, prefabPath, type, priority.value_or(0), fullScreen, cullScene,
                                   useCache, doNotUseZBlock, useOpenAnimation, reserveCanvas.value_or(true));
}

// Entries made with OfInstance name a method of the manager directly. The lambdas are for calls
// that go through Instance() themselves, above all those that must wrap a parameter, fill in a
// default or create an object first. They fetch the manager when a script calls, not while this
// constant is being initialized.
const LuaBinding windows =
    ManagerBinding<UIManager>("UIManager")
        .Function("RegisterUI", &RegisterWindow)
        .OfInstance("UnRegisterAll", &UIManager::UnRegisterAll)
        .OfInstance("GetUIPropertyByName", &UIManager::GetUIPropertyByName)
        .Function("RegisterUIProcessor",
                  [](LuaTable table) {
                    const auto processor = std::make_shared<ScriptProcessor>(std::move(table));
                    UIManager::Instance().RegisterUIProcessor(processor);
                    // The script gets the processor back because it needs this very object to
                    // unregister it; its own table wouldn't do.
                    return processor;
                  })
        .Function("UnRegisterUIProcessor",
                  [](std::shared_ptr<ScriptProcessor> processor) {
                    // The parameter's type admits processors made from script tables, so this call
                    // can't be used to take out one of the client's own.
                    UIManager::Instance().UnRegisterUIProcessor(processor);
                  })
        .OfInstance("UnRegisterAllUIProcessor", &UIManager::UnRegisterAllUIProcessor)
        .Function("Open",
                  [](WindowName name, const LuaValue& parameter) {
                    // Scripts may pass a plain value here. Open("Bag", 5) reaches the manager with
                    // a LuaUIParameter around 5, and Open("Bag") with a null parameter.
                    return UIManager::Instance().Open(name, WindowParameter(parameter));
                  })
        .Function("Close",
                  [](int runtimeId, const LuaValue& parameter, Flag clearStack) {
                    // An absent clearStack counts as true; a script has to pass false to get the
                    // other behaviour.
                    UIManager::Instance().Close(runtimeId, WindowParameter(parameter),
                                                clearStack.value_or(true));
                  })
        .OfInstance("CloseByName", &UIManager::CloseByName)
        .Function("CloseAll",
                  [](std::optional<UIMediatorType> mask) {
                    // The test is whether a mask was given, not what it holds: a mask of value 0
                    // still goes to the overload that takes one.
                    mask ? UIManager::Instance().CloseAll(*mask) : UIManager::Instance().CloseAll();
                  })
        .OfInstance("Show", &UIManager::Show)
        .OfInstance("Hide", &UIManager::Hide)
        .OfInstance("CanBackToPrevious", &UIManager::CanBackToPrevious)
        .OfInstance("BackToPrevious", &UIManager::BackToPrevious)
        .OfInstance("ESCBackToPrevious", &UIManager::ESCBackToPrevious)
        .OfInstance("IsPreventESC", &UIManager::IsPreventESC)
        .OfInstance("IsOpened", &UIManager::IsOpened)
        .OfInstance("GetUIMediator", &UIManager::GetUIMediator)
        .Function("FindUIMediator",
                  [](WindowName name) { return UIManager::Instance().FindUIMediator(name); })
        .OfInstance("FindGameObject", &UIManager::FindGameObject)
        .OfInstance("GetAllOpenedUIMediatorCount", &UIManager::GetAllOpenedUIMediatorCount)
        .OfInstance("HasOpenUIMediator", &UIManager::HasOpenUIMediator)
        .OfInstance("HaveFullScreenUIMediator", &UIManager::HaveFullScreenUIMediator)
        .OfInstance("HaveCullSceneUIMediator", &UIManager::HaveCullSceneUIMediator)
        .OfInstance("GetRootForType", &UIManager::GetRootForType)
        .OfInstance("SetVisibleByType", &UIManager::SetVisibleByType)
        .OfInstance("HandleLowMemory", &UIManager::HandleLowMemory)
        .OfInstance("UICamera", &UIManager::UICamera)
        .OfInstance("UIRoot", &UIManager::UIRoot);

// The quoted names are what scripts write. Renaming a member in C++ leaves them alone, but
// changing a string here breaks scripts without any error from the compiler.
const LuaBinding property = LuaBinding::Of<UIMediatorProperty>("UIMediatorProperty")
                                .Property("UIName", &UIMediatorProperty::UIName)
                                .Property("PrefabPath", &UIMediatorProperty::PrefabPath)
                                .Property("Type", &UIMediatorProperty::Type)
                                .Property("Priority", &UIMediatorProperty::Priority)
                                .Property("FullScreen", &UIMediatorProperty::FullScreen);

// The base is given by name and kept as text, so the binding called "Component" may be declared in
// another file and initialized later than this one.
const LuaBinding attributeHelper =
    LuaBinding::Of<AttributeHelper>("AttributeHelper", "Component")
        .Function("GetTransformWithUniqueName", &AttributeHelper::GetTransformWithUniqueName);

// Windows have the operations of "AttributeHelper" too, and through it those of "Component".
// RuntimeId and Property are read by lambdas because they are data members, not methods.
const LuaBinding window = LuaBinding::Of<UIMediator>("UIMediator", "AttributeHelper")
                              .Function("CloseSelf", &UIMediator::CloseSelf)
                              .Property("RuntimeId", [](const UIMediator& self) { return self.RuntimeId; })
                              .Property("Property", [](const UIMediator& self) { return self.Property; });

// OnOpen wraps its argument just as UIManager.Open does, so a window meets the same kinds of
// parameter by either way. OnClose takes nothing from the script and passes a null parameter.
const LuaBinding scriptedWindow =
    LuaBinding::Of<LuaUIMediator>("LuaUIMediator", "UIMediator")
        .Function("OnCreate", &LuaUIMediator::OnCreate)
        .Function("OnFinalize", &LuaUIMediator::OnFinalize)
        .Function("OnOpen", [](LuaUIMediator& self,
                               const LuaValue& parameter) { self.OnOpen(WindowParameter(parameter)); })
        .Function("OnClose", [](LuaUIMediator& self) { self.OnClose(nullptr); })
        .Function("OnShow", &LuaUIMediator::OnShow)
        .Function("OnHide", &LuaUIMediator::OnHide);

// Lua hands out the table of the script that does the behaviour's work, which lets one script
// reach the functions and state of another.
const LuaBinding scriptedBehaviour =
    LuaBinding::Of<LuaAttributeHelper>("LuaAttributeHelper", "AttributeHelper")
        .Property("Lua", &LuaAttributeHelper::Lua);

// New wraps whatever it gets, nil included. Open(name, LuaUIParameter.New(nil)) therefore gives
// the window a parameter object that holds nil, while Open(name, nil) gives it a null pointer.
const LuaBinding windowParameter =
    LuaBinding::Of<LuaUIParameter>("LuaUIParameter")
        .Function("New", [](const LuaValue& value) { return std::make_shared<LuaUIParameter>(value); })
        .Field("Parameter", &LuaUIParameter::Parameter);

}  // namespace
