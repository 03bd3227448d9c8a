// The arguments of a scripted request.
#include "game/shell/lua/lua_service_parameter.h"

#include "framework/core/data_utils.h"

// Parses the JSON once and keeps it, replacing earlier arguments; WriteArguments later copies its
// top-level members into the request's own.
void LuaServiceParameter::SetArguments(const std::string& jsonString) {
  _args = DataUtils::FromJson<Json>(jsonString);
}

void LuaServiceParameter::WriteArguments(Json& arguments) const {
  for (const Json::Member& member : _args.Members()) {
    arguments.Set(member.Key(), member.value);
  }
}
