// A script's table as a routine of the engine.
#pragma once

#include "engine/scene/routine.h"
#include "game/shell/lua/runtime/lua_value.h"

/// Calls enumerator:MoveNext() until that says false, once a frame. Where `enumerator.Current` is a number,
/// the routine waits that many seconds instead.
engine::Routine LuaRoutine(LuaTable enumerator);
