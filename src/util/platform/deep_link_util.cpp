// Acting on links.
#include "util/platform/deep_link_util.h"

#include <re2/re2.h>

#include <charconv>
#include <optional>

#include "engine/assets/asset_path.h"
#include "engine/system/application.h"
#include "framework/core/n_logger.h"
#include "framework/service/http_api.h"
#include "framework/service/io_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/setting_module.h"
#include "sdk/distribution_manager.h"

namespace DeepLinkUtil {

namespace {

// Turns the parameters of the opening link into actions: a code exchange, developers' switches and
// a window to open. They are parsed once and cached without those already used up. UseUp records a
// name with the DistributionManager and clears the cache, so the next reading leaves that name
// out.
constexpr std::string_view Channel = "DeepLinkUtil";

// No value means not read yet; an empty collection means the link was read and gave nothing.
std::optional<Params> _collections;

// Capitals don't matter, but "1" or "yes" count as false.
bool IsTrue(std::string_view text) {
  return engine::Lower(text) == "true";
}

void DebugEnableProxy(const std::string& text) {
  IOManager::Instance().Http()->SetEnableProxy(IsTrue(text));
  NLogger::TraceChannel(Channel, "[DeepLinkUtil]DebugEnableProxy: {0}", IsTrue(text));
}

void DebugProxyIP(const std::string& text) {
  IOManager::Instance().Http()->SetProxyIP(text);
  NLogger::TraceChannel(Channel, "[DeepLinkUtil]DebugProxyIP: {0}", text);
}

void DebugProxyPort(const std::string& text) {
  int port = 0;
  const char* end = text.data() + text.size();
  // The whole text must be a number: "8080" gives 8080, while "80a" stops early and gives 0. Empty
  // or overflowing text leaves the 0 from above.
  if (std::from_chars(text.data(), end, port).ptr != end) {
    port = 0;
  }
  IOManager::Instance().Http()->SetProxyPort(port);
  NLogger::TraceChannel(Channel, "[DeepLinkUtil]DebugProxyPort: {0}", port);
}

void DebugUseLog(const std::string& text) {
  ModuleRefer::SettingModule().SetEnableLog(IsTrue(text));
  NLogger::TraceChannel(Channel, "[DeepLinkUtil]DebugUseLog: {0}", IsTrue(text));
}

void GotoEventCenter() {
  UIManager::Instance().Open(UINameConstant::ActivityCenterTableUIMediator);
}

void GotoAlliance() {
  const bool isMember = ModuleRefer::PlayerModule().AllianceID() != 0;
  UIManager::Instance().Open(isMember ? UINameConstant::AllianceUIMediator
                                      : UINameConstant::JoinAllianceUIMediator);
}

using GotoFunc = void (*)();
using DebugFunc = void (*)(const std::string& text);

// Keys are compared as written. ParseDeepLink lowers names but not values, so "goto=Event_Center"
// finds no window.
const OrderedMap<std::string, GotoFunc> _gotoProcess{{PARAM_EVENT_CENTER, &GotoEventCenter},
                                                     {PARAM_ALLIANCE_UI, &GotoAlliance}};
const OrderedMap<std::string, DebugFunc> _debugProcess{{ACTION_ENABLE_PROXY, &DebugEnableProxy},
                                                       {ACTION_PROXY_IP, &DebugProxyIP},
                                                       {ACTION_PROXY_PORT, &DebugProxyPort},
                                                       {ACTION_USE_LOG, &DebugUseLog}};

}  // namespace

// Takes name and value pairs in turn, passing over names without a value. "?Code=A1&x=&code=B2"
// gives only code, as "A1,B2". Values stay as they stand in the link, with escapes undecoded.
Params ParseDeepLink(std::string_view link) {
  static const RE2 Parameter(R"((\w+)=([^&]+))");
  Params params;
  const size_t start = link.find('?');
  if (link.find("pelloran") == std::string_view::npos || start == std::string_view::npos) {
    return params;
  }
  const std::string_view parameters = link.substr(start + 1);
  re2::StringPiece query(parameters.data(), parameters.size());  // newer ones take no std::string_view
  for (std::string name, value; RE2::FindAndConsume(&query, Parameter, &name, &value);) {
    std::string& values = params[engine::Lower(name)];
    values.append(values.empty() ? "" : ",").append(value);
  }
  return params;
}

// The reference points into the cache, so it must not be used after Reset or UseUp.
const Params& DeepLinkParams() {
  if (!_collections) {
    _collections = ParseDeepLink(DistributionManager::Instance().DeepLinkUrl());
    for (const std::string& used : DistributionManager::Instance().UsedLinkParameters) {
      _collections->erase(used);
    }
  }
  return *_collections;
}

void Reset() {
  _collections.reset();
}

void UseUp(const std::string& name) {
  DistributionManager::Instance().UsedLinkParameters.insert(name);
  Reset();
}

void ExecuteAll() {
  ExecuteCodeExchange();
  ExecuteDebugTricks();
  ExecuteGoto();
}

void ExecuteCodeExchange() {
  if (const std::string* code = DeepLinkParams().Find(ACTION_CODE)) {
    ModuleRefer::PlayerModule().LoadDeepLinkExchange(*code);
  }
}

bool ExecuteGoto() {
  const GotoFunc open = _gotoProcess.Get(DeepLinkParams().Get(ACTION_GOTO));
  if (open != nullptr) {
    // Used up before the window opens, so that anything asking during the opening no longer sees
    // it. A value without a window isn't used up.
    UseUp(ACTION_GOTO);
    open();
  }
  return open != nullptr;
}

// These switches aren't used up, so each call applies them again.
void ExecuteDebugTricks() {
  NLogger::TraceChannel(Channel, "[DeepLinkUtil]ExecuteDebugTricks: Begin");
  if (!engine::Application::IsDevelopmentBuild()) {
    return;
  }
  if (DeepLinkParams().empty()) {
    NLogger::TraceChannel(Channel, "[DeepLinkUtil]ExecuteDebugTricks: no params.");
    return;
  }
  // Walks the cache itself; a switch that called UseUp or Reset would pull it away under the loop.
  for (const auto& [name, text] : DeepLinkParams()) {
    if (const DebugFunc apply = _debugProcess.Get(name)) {
      apply(text);
    }
  }
}

}  // namespace DeepLinkUtil
