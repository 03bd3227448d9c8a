// LuaEvent: an event that a script raises, with any value.
#pragma once

#include <string>

#include "framework/core/event_manager.h"
#include "game/shell/lua/runtime/lua_value.h"

class LuaEvent : public Managed, public IEvent {
 public:
  LuaEvent(std::string eventType, LuaValue parameter)
      : Parameter(std::move(parameter)), _eventType(std::move(eventType)) {}
  std::string GetEventType() const override { return _eventType; }

  LuaValue Parameter;

 private:
  std::string _eventType;
};

/// The value of the event "Lua_WatchTowerIsGoing", for the window of a battle's replay.
class LuaWatchTowerGoingParam : public Managed {
 public:
  explicit LuaWatchTowerGoingParam(bool isGoing) : isWatchTowerGoing(isGoing) {}
  bool isWatchTowerGoing;
};
