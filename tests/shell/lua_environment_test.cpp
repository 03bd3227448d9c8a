// Scripts: what they can reach, what ends them, and how values pass.
#include "game/shell/lua/lua_environment.h"

#include <gtest/gtest.h>

#include "game/shell/lua/lua_binding.h"

namespace {

struct Pet : Managed {
  std::string name = "Rex";
};
const LuaBinding pets = LuaBinding::Of<Pet>("Pet")
                            .Function("New", [] { return std::make_shared<Pet>(); })
                            .Function("Call", [](Pet& pet, int times) { return pet.name + ToText(times); })
                            .Function("Fail", []() -> bool { throw std::runtime_error("no pet"); })
                            .Field("name", [](Pet& pet) { return pet.name; },
                                   [](Pet& pet, std::string name) { pet.name = name; });

TEST(LuaEnvironment, ReachesOnlyWhatTheWhiteListNames) {
  LuaEnvironment lua;
  for (const char* name : {"io", "os", "debug", "package", "dofile", "loadfile", "load", "string.dump"}) {
    EXPECT_TRUE(lua.DoString(std::string("assert(") + name + " == nil)", name));
  }
  EXPECT_FALSE(lua.DoString("\x1bLua", "bytecode"));
  EXPECT_TRUE(lua.DoString("assert(getmetatable(Pet.New()) == false)", "metatable"));
  EXPECT_TRUE(lua.DoString("assert(not pcall(require, '../secret'))", "path"));
}

TEST(LuaEnvironment, PassesValuesAndObjects) {
  LuaEnvironment lua;
  const LuaTable scope = lua.NewScope();
  EXPECT_TRUE(lua.DoString(R"(
      pet = Pet.New()
      pet.name = pet.name .. '!'
      function Ask(n) return pet:Call(n) end
      ok, problem = pcall(Pet.Fail)
      wrong = pcall(Pet.Call, {}, 1)
      big = 9007199254740993)", "test", scope));
  EXPECT_EQ(std::get<std::string>(scope.GetFunction("Ask")(int64_t{3})), "Rex!3");
  EXPECT_EQ(std::get<std::string>(scope.Get("problem")), "no pet");
  EXPECT_FALSE(std::get<bool>(scope.Get("wrong")));
  EXPECT_EQ(std::get<int64_t>(scope.Get("big")), 9007199254740993);
  EXPECT_EQ(lua.Globals().Get("pet").index(), 0u);  // a scope keeps its own
}

TEST(LuaEnvironment, EndsScriptsThatRunOrGrowWithoutEnd) {
  LuaEnvironment lua({.bytes = 4 << 20, .instructions = 3'000'000});
  EXPECT_FALSE(lua.DoString("while true do end", "endless"));
  EXPECT_FALSE(lua.DoString("while true do pcall(function() while true do end end) end", "stubborn"));
  EXPECT_FALSE(lua.DoString("local t = {} for i = 1, 1e9 do t[i] = 'x' .. i end", "greedy"));
  EXPECT_TRUE(lua.DoString("x = 1", "a good one afterwards"));
}

TEST(LuaEnvironment, LoadsModulesOnceThroughItsLoaders) {
  LuaEnvironment lua;
  int loads = 0;
  lua.AddLoader([&](std::string& name) -> std::optional<std::string> {
    ++loads;
    return name == "ui.login" ? std::optional<std::string>("return {title = 'in'}") : std::nullopt;
  });
  EXPECT_TRUE(lua.DoString("assert(require('ui.login').title == 'in' and require 'ui.login' == require 'ui.login')", "a"));
  EXPECT_EQ(loads, 1);
  EXPECT_FALSE(lua.DoString("require 'nowhere'", "b"));
}

TEST(LuaEnvironment, ReferencesMayOutliveIt) {
  LuaTable table;
  LuaFunction function;
  {
    LuaEnvironment lua;
    lua.DoString("function F() return 1 end", "f");
    table = lua.Globals();
    function = table.GetFunction("F");
  }
  EXPECT_EQ(function().index(), 0u);
  EXPECT_EQ(table.Get("F").index(), 0u);
}

}  // namespace
