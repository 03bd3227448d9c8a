// What scripts may ask of every manager that they know.
#pragma once

#include "game/shell/lua/runtime/lua_binding.h"

template <class Manager>
LuaBinding ManagerBinding(const std::string& name) {
  return LuaBinding(name)
      .Function("Initialize", [] { Manager::Instance().Initialize(nullptr); })
      .OfInstance("Reset", &Manager::Reset)
      .OfInstance("Release", &Manager::Release);
}
