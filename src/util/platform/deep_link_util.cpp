// Acting on links.
#include "util/platform/deep_link_util.h"

#include <charconv>
#include <optional>

#include "engine/assets/asset_path.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/http_api.h"
#include "framework/service/io_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/startup/setting_module.h"
#include "net/requests/player.h"
#include "sdk/distribution_manager.h"

namespace DeepLinkUtil {

namespace {

constexpr std::string_view kChannel = "DeepLinkUtil";

std::optional<Params> _collections;

bool IsTrue(std::string_view text) { return engine::Lower(text) == "true"; }

void DebugEnableProxy(const std::string& text) {
  IOManager::Instance().Http()->SetEnableProxy(IsTrue(text));
  NLogger::TraceChannel(kChannel, "[DeepLinkUtil]DebugEnableProxy: {0}", IsTrue(text));
}

void DebugProxyIP(const std::string& text) {
  IOManager::Instance().Http()->SetProxyIP(text);
  NLogger::TraceChannel(kChannel, "[DeepLinkUtil]DebugProxyIP: {0}", text);
}

void DebugProxyPort(const std::string& text) {
  int port = 0;
  std::from_chars(text.data(), text.data() + text.size(), port);
  IOManager::Instance().Http()->SetProxyPort(port);
  NLogger::TraceChannel(kChannel, "[DeepLinkUtil]DebugProxyPort: {0}", port);
}

void DebugUseLog(const std::string& text) {
  ModuleRefer::SettingModule().SetEnableLog(IsTrue(text));
  NLogger::TraceChannel(kChannel, "[DeepLinkUtil]DebugUseLog: {0}", IsTrue(text));
}

const std::string* Find(std::string_view name) {
  const auto found = DeepLinkParams().find(std::string(name));
  return found == DeepLinkParams().end() ? nullptr : &found->second;
}

}  // namespace

Params ParseDeepLink(std::string_view link) {
  Params params;
  const size_t start = link.find('?');
  if (link.find("pelloran") == std::string_view::npos || start == std::string_view::npos) {
    return params;
  }
  for (std::string_view rest = link.substr(start + 1); !rest.empty();) {
    const std::string_view part = rest.substr(0, rest.find('&'));
    rest.remove_prefix(std::min(part.size() + 1, rest.size()));
    const size_t equals = part.find('=');
    if (equals == std::string_view::npos || equals + 1 == part.size()) {
      continue;
    }
    // A name is the word straight before "=".
    const std::string_view before = part.substr(0, equals);
    const size_t other = before.find_last_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_");
    const std::string name = engine::Lower(before.substr(other == std::string_view::npos ? 0 : other + 1));
    if (!name.empty()) {
      std::string& value = params[name];
      value.append(value.empty() ? "" : ",").append(part.substr(equals + 1));
    }
  }
  return params;
}

const Params& DeepLinkParams() {
  if (!_collections) {
    _collections = ParseDeepLink(DistributionManager::Instance().DeepLinkUrl());
  }
  return *_collections;
}

void Reset() { _collections.reset(); }

void ExecuteAll() {
  ExecuteCodeExchange();
  ExecuteDebugTricks();
  ExecuteGoto();
}

void ExecuteCodeExchange() {
  if (const std::string* code = Find("code")) {
    ServiceManager::Instance().Send(std::make_shared<PlayerExchangeDeepLinkParameter>(*code));
  }
}

bool ExecuteGoto() {
  const std::string* place = Find("goto");
  if (place != nullptr && *place == "event_center") {
    UIManager::Instance().Open(UINameConstant::ActivityCenterTableUIMediator);
    return true;
  }
  if (place != nullptr && *place == "alliance_ui") {
    UIManager::Instance().Open(ModuleRefer::PlayerModule().AllianceID() != 0 ? UINameConstant::AllianceUIMediator
                                                                             : UINameConstant::JoinAllianceUIMediator);
    return true;
  }
  return false;
}

void ExecuteDebugTricks() {
  NLogger::TraceChannel(kChannel, "[DeepLinkUtil]ExecuteDebugTricks: Begin");
  if (!AssetManager::Instance().EnvironmentVariable().ENGINE_DEBUG()) {
    return;
  }
  if (DeepLinkParams().empty()) {
    NLogger::TraceChannel(kChannel, "[DeepLinkUtil]ExecuteDebugTricks: no params.");
    return;
  }
  constexpr std::pair<std::string_view, void (*)(const std::string&)> kSwitches[] = {
      {"enable_proxy", &DebugEnableProxy},
      {"proxy_ip", &DebugProxyIP},
      {"proxy_port", &DebugProxyPort},
      {"use_log", &DebugUseLog}};
  for (const auto& [name, run] : kSwitches) {
    if (const std::string* text = Find(name)) {
      run(*text);
    }
  }
}

}  // namespace DeepLinkUtil
