// The two envelopes of a request.
#include "framework/service/service_parameter.h"

#include "base/json.h"
#include "framework/core/app_info_manager.h"
#include "framework/service/encryptor.h"
#include "framework/service/publisher_agent.h"
#include "framework/service/service_manager.h"

namespace Brimwork {
namespace {

/// What every envelope carries beside the arguments; it replaces arguments of the same name.
void AddCommonKeys(Json& param) {
  const auto& app = AppInfoManager::Instance();
  const auto& publisher = IPublisherAgent::Current;
  const std::string& token = ServiceManager::Instance().Token;
  // An empty token, as before the login, is sent as JSON null, so the key is present in either
  // case.
  param.Set("token", token.empty() ? Json() : Json(token));
  param.Set("client_version", app.AppVersion);
  param.Set("config_version", app.ConfigVersion.empty() ? Json() : Json(app.ConfigVersion));
  param.Set("channel", app.Channel());
  param.Set("session_id", publisher ? publisher->SessionId() : std::string());
  param.Set("lanuch_id", publisher ? publisher->LaunchId() : std::string());
  // Unlike the keys above, this one is left out when there is no publisher or its message is null.
  if (Json device = publisher ? publisher->DeviceMessage() : Json(); !device.IsNull()) {
    param.Set("device_message", std::move(device));
  }
}

}  // namespace

const char* ServiceTypeName(ServiceType type) {
  switch (type) {
    case ServiceType::REQUEST:
      return "REQUEST";
    case ServiceType::LOADER:
      return "LOADER";
    case ServiceType::ASSET:
      return "ASSET";
    case ServiceType::CONFIG:
      return "CONFIG";
  }
  // Reached only by a value outside the enumeration.
  return "";
}

Json ServiceParameter::GetArguments() const {
  Json arguments = Json::Object();
  WriteArguments(arguments);
  return arguments;
}

// A request class without fields can keep this one, and its arguments are then an empty object.
void ServiceParameter::WriteArguments(Json&) const {}

std::string ServiceParameter::Encode(int64_t sequenceNumber) const {
  Json root = Json::Object();
  if (GetServiceType() == ServiceType::REQUEST) {
    // Service "City" and method "CancelTrain" give the op "City:CancelTrain". The arguments go
    // under "args", apart from the common keys, so here the two cannot overwrite each other.
    Json param = Json::Object({{"op", GetService() + ":" + GetMethod()}});
    if (Json arguments = GetArguments(); !arguments.IsNull()) {
      param.Set("args", std::move(arguments));
    }
    AddCommonKeys(param);
    root.Set("service", "Call");
    root.Set("method", "Commit");
    root.Set("param", std::move(param));
    root.Set("seq", sequenceNumber);
  } else if (GetServiceType() == ServiceType::LOADER) {
    // A loader has no "args" level: the common keys go in among the arguments, and after them, so
    // that they win over an argument called "token".
    Json param = GetArguments();
    AddCommonKeys(param);
    root.Set("method", GetMethod());
    root.Set("service", GetService());
    root.Set("param", std::move(param));
  }
  // ASSET and CONFIG match neither branch and encode an empty object.
  return Encryptor::Encode(root.WritePretty());
}

void ServiceParameter::GetHttpHeader(HttpHeaders& headers) const {
  headers["Content-Type"] = Encrypt ? "application/octet-stream" : "application/json";
}

}  // namespace Brimwork
