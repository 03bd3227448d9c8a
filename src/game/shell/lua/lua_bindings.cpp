// The white list: what scripts may use of the framework. Nothing here reaches files, processes or the device.
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/service_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_manager.h"
#include "data/config/config_refer.h"
#include "game/base/io_constant.h"
#include "game/shell/lua/config_hook_manager.h"
#include "game/shell/lua/lua_binding.h"
#include "game/shell/lua/lua_classes.h"
#include "game/shell/lua/lua_manager.h"
#include "game/shell/lua/lua_ui_mediator.h"

namespace {

using engine::Component;
using engine::SceneObject;

// Takes the values and ignores their keys, so {"id", "level"} gives the two column names for a
// database's primary key.
std::vector<std::string> TextsOf(const LuaTable& list) {
  std::vector<std::string> texts;
  for (const auto& [place, value] : list.Entries()) {
    texts.push_back(TextOf(value));
  }
  return texts;
}

// A missing child or parent becomes a null pointer here, which Result turns into nil. Scripts can
// therefore test the answer of Child and Parent instead of catching an error.
std::shared_ptr<SceneObject> Shown(const engine::Transform* place) {
  return place ? Shared(&place->Object()) : nullptr;
}

// Passes a script's parameter object on as it is, turns nil into a null pointer and wraps the
// rest, objects of other classes included.
std::shared_ptr<UIMediator::UIParameter> WindowParameter(const LuaValue& value) {
  if (const auto* object = std::get_if<LuaObject>(&value)) {
    if (const auto parameter = std::dynamic_pointer_cast<UIMediator::UIParameter>(object->object)) {
      return parameter;
    }
  }
  // Index 0 is nil, the value of a default LuaValue. The test is for nil alone: false has another
  // index, so it is wrapped and reaches the window.
  return value.index() == 0 ? nullptr : std::make_shared<LuaUIParameter>(value);
}

// A script's listeners stay comparable: one delegate for each name and function that it gave.
struct ScriptListener : Managed {
  // Holds the script's function, so that one object can serve as the handle which the script keeps
  // and later gives back for removal.
  explicit ScriptListener(LuaFunction given) : function(std::move(given)) {}
  LuaFunction function;
  void OnAnswer(bool result, const BaseServiceResponse& response) {
    // An answer may arrive when there is no Lua environment to build its payload in; it is then
    // dropped.
    if (const auto environment = LuaManager::Instance().LuaEnv()) {
      // Naming the bool alternative outright keeps the result from being converted to another kind
      // of LuaValue.
      function(LuaValue(std::in_place_type<bool>, result), environment->ToValue(response.payload));
    }
  }
  // The function is called for any event of the name it listens to, but only a LuaEvent survives
  // the cast. For another class of event a null pointer goes to ToLua.
  void OnEvent(const IEvent& event) { function(ToLua(dynamic_cast<const LuaEvent*>(&event))); }
};

// Texts are converted with TextOf, so scripts needn't turn values into strings first. The
// condition of Assert follows Lua's idea of truth: nil and false fail, while 0 and an empty string
// pass.
const LuaBinding logger =
    LuaBinding("NLogger")
        .Function("Trace", [](std::string text) { NLogger::Trace(text); })
        .Function("TraceChannel", [](std::string channel, std::string text) { NLogger::TraceChannel(channel, text); })
        .Function("Log", [](std::string text) { NLogger::Log(text); })
        .Function("LogChannel", [](std::string channel, std::string text) { NLogger::LogChannel(channel, text); })
        .Function("Warn", [](std::string text) { NLogger::Warn(text); })
        .Function("WarnChannel", [](std::string channel, std::string text) { NLogger::WarnChannel(channel, text); })
        .Function("Error", [](std::string text) { NLogger::Error(text); })
        .Function("ErrorChannel", [](std::string channel, std::string text) { NLogger::ErrorChannel(channel, text); })
        .Function("Assert", [](bool condition, std::string text) { NLogger::Assert(condition, text); })
        .Function("SetSeverity", [](int severity) { NLogger::SetSeverity(severity); });

// The constructor continues an entry that already has this name, and a function given under a name
// already in it replaces the earlier one. Arguments that a script leaves out are read as nil, so
// Open(name) opens the window with a null parameter.
const LuaBinding windows =
    LuaBinding("UIManager")
        .Function("Open", [](std::string name,
                             LuaValue parameter) { return UIManager::Instance().Open(name, WindowParameter(parameter)); })
        .Function("Close", [](int runtimeId) { UIManager::Instance().Close(runtimeId); })
        .Function("CloseByName", [](std::string name) { return UIManager::Instance().CloseByName(name); })
        .Function("CloseAll", [] { UIManager::Instance().CloseAll(); })
        .Function("Show", [](int runtimeId) { UIManager::Instance().Show(runtimeId); })
        .Function("Hide", [](int runtimeId) { UIManager::Instance().Hide(runtimeId); })
        .Function("CanBackToPrevious", [] { return UIManager::Instance().CanBackToPrevious(); })
        .Function("BackToPrevious", [] { UIManager::Instance().BackToPrevious(); })
        .Function("ESCBackToPrevious", [] { return UIManager::Instance().ESCBackToPrevious(); })
        .Function("IsPreventESC", [] { return UIManager::Instance().IsPreventESC(); })
        .Function("IsOpened", [](std::string name) { return UIManager::Instance().IsOpened(name); })
        .Function("GetUIMediator", [](int runtimeId) { return UIManager::Instance().GetUIMediator(runtimeId); })
        .Function("FindUIMediator", [](std::string name) { return UIManager::Instance().FindUIMediator(name); })
        .Function("FindGameObject",
                  [](std::string window, std::string object) {
                    // Get() gives the plain pointer for which Result calls ToLua.
                    return UIManager::Instance().FindGameObject(window, object).Get();
                  })
        .Function("GetAllOpenedUIMediatorCount",
                  [](int mask) {
                    // The number isn't compared with the enumerators, so a mask that combines
                    // several types passes as it is.
                    return UIManager::Instance().GetAllOpenedUIMediatorCount(static_cast<UIMediatorType>(mask));
                  })
        .Function("HasOpenUIMediator",
                  [](int mask) { return UIManager::Instance().HasOpenUIMediator(static_cast<UIMediatorType>(mask)); })
        .Function("HaveFullScreenUIMediator", [] { return UIManager::Instance().HaveFullScreenUIMediator(); })
        .Function("HaveCullSceneUIMediator", [] { return UIManager::Instance().HaveCullSceneUIMediator(); })
        .Function("SetVisibleByType",
                  [](int type, bool visible) {
                    UIManager::Instance().SetVisibleByType(static_cast<UIMediatorType>(type), visible);
                  })
        .Function("HandleLowMemory", [] { UIManager::Instance().HandleLowMemory(); })
        .Function("UIRoot", [] { return UIManager::Instance().UIRoot().Get(); });

// RetrieveModule and RemoveModule take no name. They ask for the type LuaModule, so scripts can't
// fetch or remove one of the client's own modules by them.
const LuaBinding modules =
    LuaBinding("ModuleManager")
        .Function("RegisterModule",
                  [](std::shared_ptr<BaseModule> module) {
                    // The pointer is null when the script passed nil, an object of another class
                    // or a destroyed one. Such a call does nothing and raises no error; the same
                    // holds for the other registrations below.
                    if (module) {
                      ModuleManager::Instance().RegisterModule(module);
                    }
                  })
        .Function("RetrieveModule", [] { return ModuleManager::Instance().RetrieveModule(typeid(LuaModule)); })
        .Function("RemoveModule", [] { return ModuleManager::Instance().RemoveModule(typeid(LuaModule)); });

// Scripts can register a LuaConfig and nothing else, whereas RetrieveConfig may also find
// configurations of the client.
const LuaBinding configs =
    LuaBinding("ConfigManager")
        .Function("RegisterConfig",
                  [](std::shared_ptr<LuaConfig> config) {
                    if (config) {
                      ConfigManager::Instance().RegisterConfig(config);
                    }
                  })
        .Function("RetrieveConfig",
                  [](std::string name) {
                    // Scripts can hold only Managed objects. A configuration that isn't one, like
                    // a name that isn't found, comes back as nil.
                    return std::dynamic_pointer_cast<Managed>(ConfigManager::Instance().RetrieveConfig(name));
                  })
        .Function("RemoveConfig", [](std::string name) { ConfigManager::Instance().RemoveConfig(name); })
        .Function("Path", [] { return std::string(ConfigManager::Path); });

/// A row's columns as a table, nil when there is no such row.
LuaValue RowOf(const IConfig* table, const IConfigCell* cell) {
  // Three things must hold for a table to come back: the configuration is a ConfigTable, the cell
  // was found and a Lua environment exists. The static_cast to ConfigRow rests on the first, since
  // it checks nothing itself.
  const auto* config = dynamic_cast<const ConfigTable*>(table);
  const auto environment = LuaManager::Instance().LuaEnv();
  return config && cell && environment ? environment->ToValue(config->ToJson(static_cast<const ConfigRow&>(*cell)))
                                       : LuaValue();
}

const LuaBinding tables =
    LuaBinding("ConfigRefer")
        .Function("Find",
                  [](std::string name, LuaValue id) {
                    IConfig* table = ConfigRefer::GetConfig(name);
                    const auto* number = std::get_if<int64_t>(&id);
                    // The missing table is ruled out first, because both lookups call it. After
                    // that the kind of the id chooses the lookup: Find("Items", 7) searches by
                    // number and Find("Items", "7") by text. A floating-point id isn't an int64_t,
                    // so it too goes by its text.
                    return table == nullptr ? LuaValue()
                           : number         ? RowOf(table, table->FindCell(static_cast<int32_t>(*number)))
                                            : RowOf(table, table->FindCell(TextOf(id)));
                  })
        .Function("Count",
                  [](std::string name) {
                    const auto* table = dynamic_cast<ConfigTable*>(ConfigRefer::GetConfig(name));
                    // An unknown name and a configuration that isn't a ConfigTable both count 0,
                    // so 0 doesn't prove that the table exists.
                    return table ? table->Count() : 0;
                  })
        .Function("StartHooks", [] { ConfigHookManager::Instance().StartUp(); });

const LuaBinding databases =
    LuaBinding("DatabaseManager")
        .Function("RegisterDatabase",
                  [](std::shared_ptr<IDatabase> database) {
                    // Takes any IDatabase, not just those that scripts made, so a database fetched
                    // with RetrieveDatabase can be registered again.
                    if (database) {
                      DatabaseManager::Instance().RegisterDatabase(database);
                    }
                  })
        .Function("RetrieveDatabase", [](std::string name) { return DatabaseManager::Instance().RetrieveDatabase(name); })
        .Function("RemoveDatabase", [](std::string name) { return DatabaseManager::Instance().RemoveDatabase(name); });

// A request is built with LuaServiceParameter.New and sent here; answers come through callbacks
// that are registered by name.
const LuaBinding services =
    LuaBinding("ServiceManager")
        .Function("Send",
                  [](std::shared_ptr<LuaServiceParameter> parameter) {
                    if (parameter) {
                      ServiceManager::Instance().Send(parameter);
                    }
                  })
        .Function("AddResponseCallback",
                  [](std::string name, LuaFunction function) {
                    // Each call makes a listener of its own, even for a function that was given
                    // before. Adding one function twice thus needs two removals, each with the
                    // listener that its call returned.
                    const auto listener = std::make_shared<ScriptListener>(std::move(function));
                    ServiceManager::Instance().AddResponseCallback(name, Keep<&ScriptListener::OnAnswer>(listener));
                    return listener;
                  })
        .Function("RemoveResponseCallback",
                  [](std::string name, std::shared_ptr<ScriptListener> listener) {
                    if (listener) {
                      // Builds the delegate anew from the same listener and method, which makes it
                      // equal to the one that was added. A script that passes its function instead
                      // of the listener arrives here with null, and nothing is removed.
                      ServiceManager::Instance().RemoveResponseCallback(name, Keep<&ScriptListener::OnAnswer>(listener));
                    }
                  })
        .Function("ServerUrl", [] { return IOConstant::SERVER_URL(); });

// AddListener and RemoveListener work like the callbacks of "ServiceManager": the listener
// returned by the first is what the second needs.
const LuaBinding events =
    LuaBinding("EventManager")
        .Function("TriggerEvent",
                  [](std::shared_ptr<LuaEvent> event) {
                    if (event) {
                      // The event goes out by reference, so the script's own object is what the
                      // manager receives, not a copy made here.
                      EventManager::Instance().TriggerEvent(*event);
                    }
                  })
        .Function("AddListener",
                  [](std::string name, LuaFunction function) {
                    const auto listener = std::make_shared<ScriptListener>(std::move(function));
                    EventManager::Instance().AddListener(name, Keep<&ScriptListener::OnEvent>(listener));
                    return listener;
                  })
        .Function("RemoveListener", [](std::string name, std::shared_ptr<ScriptListener> listener) {
          if (listener) {
            // The method named in Keep must stay the same as in AddListener; with another one the
            // delegates would differ and the listener would stay registered.
            EventManager::Instance().RemoveListener(name, Keep<&ScriptListener::OnEvent>(listener));
          }
        });

// These are functions and not fields, so scripts write Time.deltaTime() with brackets and get the
// value of that moment.
const LuaBinding clocks =
    LuaBinding("Time")
        .Function("time", [] { return engine::Time::Now(); })
        .Function("deltaTime", [] { return engine::Time::Delta(); })
        .Function("realtimeSinceStartup", [] { return engine::Time::RealSinceStartup(); })
        .Function("serverTime", [] { return ServerTime::Instance().ServerTimestampInMilliseconds(); });

// Operations that take the object by reference throw std::invalid_argument when given another
// class or a destroyed object, unlike those that take a shared_ptr and get null. Lua and Name have
// no setter, so scripts can read but not assign them.
const LuaBinding module = LuaBinding::Of<LuaModule>("LuaModule")
                              .Function("New", &LuaModule::Make)
                              .Field("Lua", [](LuaModule& self) { return self.Lua(); })
                              .Field("Name", [](LuaModule& self) { return self.Name(); });

// New is called on the class and LoadJsonString on an object, as config:LoadJsonString(). Both lie
// in the same map of functions, so their names must differ.
const LuaBinding config = LuaBinding::Of<LuaConfig>("LuaConfig")
                              .Function("New", &LuaConfig::Make)
                              .Function("LoadJsonString", [](LuaConfig& self) { return self.LoadJsonString(); })
                              .Field("Lua", [](LuaConfig& self) { return self.Lua(); })
                              .Field("Name", [](LuaConfig& self) { return self.Name(); });

const LuaBinding database =
    LuaBinding::Of<LuaDatabase>("LuaDatabase")
        .Function("New",
                  [](std::string name, LuaTable primaryKey, std::string path) {
                    // The key columns come as a Lua list and are passed on in the order in which
                    // its entries are listed.
                    return LuaDatabase::Make(name, TextsOf(primaryKey), path);
                  })
        .Function("GetAllLuaDatabaseCell",
                  [](LuaDatabase& self) {
                    // Result can't convert a list of cells, so a table is filled by hand. It is
                    // new at each call: adding to it or removing from it doesn't touch the
                    // database, but the cells in it are the database's own objects.
                    const LuaTable rows = LuaManager::Instance().LuaEnv()->NewTable();
                    for (const auto& cell : self.GetAllLuaDatabaseCell()) {
                      rows.Add(LuaObject{cell});
                    }
                    return rows;
                  })
        .Field("Lua", [](LuaDatabase& self) { return self.Lua(); })
        .Field("Name", [](LuaDatabase& self) { return self.Name(); });

// Assigning Data replaces the whole table of the cell. A value that isn't a table is converted to
// a default LuaTable, not refused. PrimaryKey is the key as text and can't be assigned.
const LuaBinding cell = LuaBinding::Of<LuaDatabaseCell>("LuaDatabaseCell")
                            .Field("Lua", [](LuaDatabaseCell& self) { return self.Lua(); })
                            .Field("PrimaryKey", [](LuaDatabaseCell& self) { return self.KeyText(); })
                            .Field("Data", [](LuaDatabaseCell& self) { return self.Data; },
                                   [](LuaDatabaseCell& self, LuaTable data) { self.Data = data; });

const LuaBinding request =
    LuaBinding::Of<LuaServiceParameter>("LuaServiceParameter")
        .Function("New",
                  [](std::string service, std::string method) {
                    // A script chooses the service and the method, while the server's address
                    // comes from the client. It is read when the request is made, so a request
                    // that is kept doesn't follow a later change.
                    return std::make_shared<LuaServiceParameter>(service, method, IOConstant::SERVER_URL());
                  })
        .Function("SetServiceType", [](LuaServiceParameter& self, ServiceType type) { self.SetServiceType(type); })
        .Function("SetArguments", [](LuaServiceParameter& self, std::string json) { self.SetArguments(json); })
        .Function("GetServiceEventName", [](LuaServiceParameter& self) { return self.GetServiceEventName(); });

// The parameter may be any Lua value. When it is left out it is nil, so LuaEvent.New("Opened") is
// enough for an event that carries nothing.
const LuaBinding event =
    LuaBinding::Of<LuaEvent>("LuaEvent")
        .Function("New", [](std::string type, LuaValue parameter) { return std::make_shared<LuaEvent>(type, parameter); })
        .Function("GetEventType", [](LuaEvent& self) { return self.GetEventType(); })
        .Field("Parameter", [](LuaEvent& self) { return self.Parameter; },
               [](LuaEvent& self, LuaValue value) { self.Parameter = value; });

const LuaBinding watchTower = LuaBinding::Of<LuaWatchTowerGoingParam>("LuaWatchTowerGoingParam")
                                  .Function("New", [](bool isGoing) {
                                    // The flag is converted by Lua's rules: New() and New(nil)
                                    // give false, New(0) gives true.
                                    return std::make_shared<LuaWatchTowerGoingParam>(isGoing);
                                  });

// Lets a script make the wrapper itself and change its value afterwards. WindowParameter
// recognizes such an object and passes it on without wrapping it twice.
const LuaBinding windowParameter =
    LuaBinding::Of<LuaUIParameter>("LuaUIParameter")
        .Function("New", [](LuaValue value) { return std::make_shared<LuaUIParameter>(value); })
        .Field("Parameter", [](LuaUIParameter& self) { return self.Parameter; },
               [](LuaUIParameter& self, LuaValue value) { self.Parameter = value; });

// Find is called on the class, the operations with self on an object, as object:Child(path). Copy
// puts the new object under the same parent as its model, and returns its address so that Result
// passes it to ToLua. The name can be assigned; activeSelf can only be read and is changed through
// SetActive.
const LuaBinding sceneObject =
    LuaBinding::Of<SceneObject>("GameObject")
        .Function("Find", [](std::string name) { return engine::FindActive(name).Get(); })
        .Function("Child", [](SceneObject& self, std::string path) { return Shown(self.Place().Find(path)); })
        .Function("Parent", [](SceneObject& self) { return Shown(self.Place().Parent()); })
        .Function("SetActive", [](SceneObject& self, bool isActive) { self.SetActive(isActive); })
        .Function("SetText",
                  [](SceneObject& self, std::string text) {
                    // An object without a Text component is left as it is, and the script isn't
                    // told.
                    if (auto* label = self.Get<engine::Text>()) {
                      label->SetText(text);
                    }
                  })
        .Function("OnClick",
                  [](SceneObject& self, LuaFunction function) {
                    if (auto* button = self.Get<engine::Button>()) {
                      // Adds to the handlers that the button already has, so calling OnClick twice
                      // makes one click run both functions. The function is captured by copy
                      // because the handler outlives this call.
                      button->onClick.Add([function] { function(); });
                    }
                  })
        .Function("Copy",
                  [](SceneObject& self) { return &engine::Instantiate(self, self.Place().Parent()); })
        .Function("Destroy", [](SceneObject& self) { engine::Destroy(Ref<SceneObject>(&self)); })
        .Field("name", [](SceneObject& self) { return self.Name(); },
               [](SceneObject& self, std::string name) { self.SetName(name); })
        .Field("activeSelf", [](SceneObject& self) { return self.ActiveSelf(); });

// Bindings that name "Component" as their base have these fields too. Assigning enabled follows
// Lua's truth: nil and false disable the component, and any other value, 0 included, enables it.
const LuaBinding component = LuaBinding::Of<Component>("Component")
                                 .Field("gameObject", [](Component& self) { return &self.Object(); })
                                 .Field("enabled", [](Component& self) { return self.IsEnabled(); },
                                        [](Component& self, bool isEnabled) { self.SetEnabled(isEnabled); });

}  // namespace
