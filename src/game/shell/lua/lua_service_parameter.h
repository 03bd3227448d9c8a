// LuaServiceParameter: a request to the game server that a script has built.
#pragma once

#include <string>

#include "base/json.h"
#include "framework/core/brim_object.h"
#include "framework/service/service_parameter.h"

class LuaServiceParameter : public ServiceParameter {
 public:
  LuaServiceParameter(std::string service, std::string method, std::string url)
      : ServiceParameter(std::move(service), std::move(method), std::move(url)) {}

  void SetServiceType(ServiceType serviceType) { _serviceType = serviceType; }
  /// A text that is no JSON leaves the request without arguments.
  void SetArguments(const std::string& jsonString);
  std::string GetServiceEventName() const override { return GetService() + ":" + GetMethod(); }
  ServiceType GetServiceType() const override { return _serviceType; }

 protected:
  void WriteArguments(Json& arguments) const override;

 private:
  Json _args;
  ServiceType _serviceType = ServiceType::REQUEST;
};
