// Steps a script's enumerator.
#include "game/shell/lua/lua_routine.h"

#include "game/shell/lua/runtime/lua_conversion.h"

// Takes the table by value so that it outlives each wait: a Current of 2 waits two seconds, a nil
// or text one frame.
engine::Routine LuaRoutine(LuaTable enumerator) {
  while (IsTrue(enumerator.GetFunction("MoveNext")(enumerator))) {
    const LuaValue current = enumerator.Get("Current");
    const bool isTime = std::holds_alternative<int64_t>(current) || std::holds_alternative<double>(current);
    co_await (isTime ? engine::Seconds(lua_conversion::From<float>(current)) : engine::NextFrame());
  }
}
