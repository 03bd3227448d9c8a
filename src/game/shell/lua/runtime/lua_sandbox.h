// All that a fresh environment offers its scripts. Both run as functions of the Lua library.
#pragma once

struct lua_State;

namespace LuaSandbox {

/// The source of the library's functions that are themselves written in Lua.
inline constexpr const char* LibraryChunk = "=library";

/// The parts of the language's own library that reach nothing outside, with `require` and `print`.
int OpenLibraries(lua_State* state);
/// The classes of the white list as global tables, and how their objects behave.
int OpenBindings(lua_State* state);

}  // namespace LuaSandbox
