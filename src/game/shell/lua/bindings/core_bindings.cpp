// For scripts: the log, JSON, routines, modules, events and requests.
#include "framework/core/coroutine_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "game/base/io_constant.h"
#include "game/shell/lua/bindings/manager_binding.h"
#include "game/shell/lua/lua_event.h"
#include "game/shell/lua/lua_manager.h"
#include "game/shell/lua/lua_module.h"
#include "game/shell/lua/lua_routine.h"
#include "game/shell/lua/lua_service_parameter.h"

namespace {

using Text = const std::string&;

// Builds the script-facing tables as constants, by chaining calls on LuaBinding; the lambdas reach
// the manager singletons only when a script calls them. A script's function is wrapped in a
// ScriptListener before it goes to EventManager or ServiceManager. Events raised by a script leave
// through RaiseEvent as a LuaEvent, and OnEvent hands listeners a new one. Requests are made by
// NewRequest and go out through Send, and answers come back to the script through OnAnswer. To
// stop listening, a script must keep the listener it was given and pass it back with the same
// name.
const LuaBinding logger =
    LuaBinding("NLogger")
        .Function("Trace", [](Text text) { NLogger::Trace(text); })
        .Function("TraceChannel", [](Text channel, Text text) { NLogger::TraceChannel(channel, text); })
        .Function("Log", [](Text text) { NLogger::Log(text); })
        .Function("LogChannel", [](Text channel, Text text) { NLogger::LogChannel(channel, text); })
        .Function("Warn", [](Text text) { NLogger::Warn(text); })
        .Function("WarnChannel", [](Text channel, Text text) { NLogger::WarnChannel(channel, text); })
        .Function("Error", [](Text text) { NLogger::Error(text); })
        .Function("ErrorChannel", [](Text channel, Text text) { NLogger::ErrorChannel(channel, text); })
        .Function("Assert", [](bool condition, Text text) { NLogger::Assert(condition, text); })
        .Function("SetSeverity", &NLogger::SetSeverity);

// Both functions are templates, and a binding needs the address of one instance, so the type is
// fixed to Json here.
const LuaBinding dataUtils = LuaBinding("DataUtils")
                                 .Function("FromJson", &DataUtils::FromJson<Json>)
                                 .Function("ToJson", &DataUtils::ToJson<Json>);

// Scripts pass a table, which LuaRoutine wraps so that CoroutineManager can run it. What Start
// returns goes back to the script.
const LuaBinding routines =
    LuaBinding("CoroutineManager")
        .Function("Start",
                  [](const LuaTable& enumerator) { return CoroutineManager::Start(LuaRoutine(enumerator)); })
        .Function("Stop", &CoroutineManager::Stop);

// Modules are known by their class, and scripts have only one.
const LuaBinding modules =
    ManagerBinding<ModuleManager>("ModuleManager")
        .Function("RegisterModule",
                  [](std::shared_ptr<LuaModule> module) {
                    // The lambda holds its own reference to the module, and moving it hands that
                    // reference on. The two functions below look the module up by
                    // typeid(LuaModule), so they take no argument to choose one by.
                    ModuleManager::Instance().RegisterModule(std::move(module));
                  })
        .Function("RetrieveModule",
                  [] { return ModuleManager::Instance().RetrieveModule(typeid(LuaModule)); })
        .Function("RemoveModule", [] { return ModuleManager::Instance().RemoveModule(typeid(LuaModule)); });

const LuaBinding module = LuaBinding::Of<LuaModule>("LuaModule")
                              .Function("New", &LuaModule::Make)
                              .Function("OnRegister", &LuaModule::OnRegister)
                              .Function("OnRemove", &LuaModule::OnRemove)
                              .Function("Release", &LuaModule::Release)
                              .Property("Lua", &LuaModule::Lua)
                              .Property("Name", &LuaModule::Name);

/// A function that listens. Adding one gives the script this object, with which it removes it again.
struct ScriptListener : Managed {
  // The listener keeps its own handle on the function for as long as it lives. Being explicit, it
  // never lets a bare function pass for a listener unnoticed.
  explicit ScriptListener(LuaFunction given) : function(std::move(given)) {}

  /// The client's own events arrive with their names only.
  void OnEvent(const IEvent& event) const {
    // Null when the event is of another class. Casting the pointer, not the reference, makes that
    // an ordinary case and not an exception.
    const auto* own = dynamic_cast<const LuaEvent*>(&event);
    // The script gets a new LuaEvent in both cases, so replacing its Parameter in one listener
    // leaves the raised event as it was. A LuaEvent raised with 5 arrives with 5; an event of
    // another class arrives with an empty LuaValue.
    function(LuaObject{std::make_shared<LuaEvent>(event.GetEventType(), own ? own->Parameter : LuaValue())});
  }

  void OnAnswer(bool result, const BaseServiceResponse& response) const {
    // The payload can be turned into a script value only by a Lua environment. When there is none,
    // the answer is dropped and the function isn't called.
    if (const auto environment = LuaManager::Instance().LuaEnv()) {
      function(result, environment->ToValue(response.payload), response.errorCode);
    }
  }

  // Called with one argument by OnEvent and with three by OnAnswer, so a function written for
  // events doesn't fit as a response callback.
  LuaFunction function;
};
using Listener = std::shared_ptr<ScriptListener>;

const LuaBinding events =
    LuaBinding("EventManager")
        .Function("TriggerEvent", [](const LuaEvent& event) { RaiseEvent(event); })
        .Function("AddListener",
                  [](Text name, LuaFunction function) {
                    const auto listener = std::make_shared<ScriptListener>(std::move(function));
                    // RemoveListener builds this Keep again from the method and the listener, so
                    // both places must name the same method.
                    EventManager::Instance().AddListener(name, Keep<&ScriptListener::OnEvent>(listener));
                    return listener;
                  })
        .Function("RemoveListener", [](Text name, const Listener& listener) {
          // The listener must be the one that AddListener returned. Adding one function twice
          // makes two listeners, and each has to be removed with its own object.
          EventManager::Instance().RemoveListener(name, Keep<&ScriptListener::OnEvent>(listener));
        });

const LuaBinding event = LuaBinding::Of<LuaEvent>("LuaEvent")
                             .Function("New",
                                       [](Text type, const LuaValue& parameter) {
                                         return std::make_shared<LuaEvent>(type, parameter);
                                       })
                             .Function("GetEventType", &LuaEvent::GetEventType)
                             .Field("Parameter", &LuaEvent::Parameter);

const LuaBinding watchTower =
    LuaBinding::Of<LuaWatchTowerGoingParam>("LuaWatchTowerGoingParam")
        .Function("New", [](bool isGoing) { return std::make_shared<LuaWatchTowerGoingParam>(isGoing); })
        .Field("isWatchTowerGoing", &LuaWatchTowerGoingParam::isWatchTowerGoing);

const LuaBinding services = LuaBinding("ServiceManager")
                                .Function("Send",
                                          [](std::shared_ptr<LuaServiceParameter> request) {
                                            // The request is moved on to the manager, and the
                                            // result of Send goes back to the script.
                                            return ServiceManager::Instance().Send(std::move(request));
                                          })
                                .Function("AddResponseCallback",
                                          [](Text name, LuaFunction function) {
                                            // The same wrapper as for events, but tied to OnAnswer
                                            // below. A listener made here is therefore removed
                                            // with RemoveResponseCallback, not with the event
                                            // manager's RemoveListener.
                                            const auto listener =
                                                std::make_shared<ScriptListener>(std::move(function));
                                            ServiceManager::Instance().AddResponseCallback(
                                                name, Keep<&ScriptListener::OnAnswer>(listener));
                                            return listener;
                                          })
                                .Function("RemoveResponseCallback",
                                          [](Text name, const Listener& listener) {
                                            ServiceManager::Instance().RemoveResponseCallback(
                                                name, Keep<&ScriptListener::OnAnswer>(listener));
                                          })
                                .Function("ServerUrl", &IOConstant::SERVER_URL);

/// Every request carries the session's token: it goes to the game's server and nowhere else.
std::shared_ptr<LuaServiceParameter> NewRequest(Text service, Text method,
                                                const std::optional<std::string>& url) {
  // The address may be left out. If it is given it must equal the server's exactly: even one slash
  // more at the end makes the call throw, and no request is made.
  if (url && *url != IOConstant::SERVER_URL()) {
    throw std::invalid_argument("not the address of the game server");
  }
  // The address is taken from IOConstant and not from the argument, which serves only for the
  // check above.
  return std::make_shared<LuaServiceParameter>(service, method, IOConstant::SERVER_URL());
}

// New is bound to NewRequest and not to the constructor, so requests made through it pass the
// address check. No setter for the address is bound, so keep it that way when adding functions.
const LuaBinding request = LuaBinding::Of<LuaServiceParameter>("LuaServiceParameter")
                               .Function("New", &NewRequest)
                               .Function("SetServiceType", &LuaServiceParameter::SetServiceType)
                               .Function("GetServiceType", &LuaServiceParameter::GetServiceType)
                               .Function("SetArguments", &LuaServiceParameter::SetArguments)
                               .Function("GetArguments", &LuaServiceParameter::GetArguments)
                               .Function("GetServiceEventName", &LuaServiceParameter::GetServiceEventName);

}  // namespace
