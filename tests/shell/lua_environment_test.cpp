// Scripts: what they can reach, what ends them, and how values pass.
#include "game/shell/lua/runtime/lua_environment.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/scene/transform.h"
#include "game/shell/lua/runtime/lua_binding.h"
#include "support/log_capture.h"

namespace {

// A small type for scripts to handle, with a field to change and a method whose result shows both
// the object and the argument: a new pet called with 3 answers "Rex3". Each test makes its own
// environment and runs chunks in it; DoString answers false when a chunk fails, so most checks are
// Lua asserts or scripts that have to fail.
struct Pet : Managed {
  std::string name = "Rex";
  std::string Call(int times) const { return name + ToText(times); }
};
// A constant of the file, so the binding exists before the first environment is made. Fail throws
// a C++ exception to see it arrive as a Lua error, and Fetch calls back into Lua and hands on what
// the function returned.
const LuaBinding pets = LuaBinding::Of<Pet>("Pet")
                            .Function("New", [] { return std::make_shared<Pet>(); })
                            .Function("Call", &Pet::Call)
                            .Function("Fail", []() -> bool { throw std::runtime_error("no pet"); })
                            .Function("Fetch", [](const LuaFunction& function) { return function(); })
                            .Field("name", &Pet::name);

TEST(LuaEnvironment, ReachesOnlyWhatTheWhiteListNames) {
  LuaEnvironment lua;
  // This loader has a module for every name, so when '../secret' fails below, it is the name that
  // was refused.
  lua.AddLoader([](const std::string&) { return "return 1"; });
  for (const char* claim : {
           "io == nil and os == nil and debug == nil and package == nil",
           "dofile == nil and loadfile == nil and load == nil and string.dump == nil and ('').dump == nil",
           "getmetatable(Pet.New()) == false",
           "require 'a.b' and not pcall(require, '../secret')",
           "not pcall(WWW.New, 'file:///etc/passwd') and not pcall(WWW.New, 'http://127.0.0.1:22/')",
           "not pcall(LuaServiceParameter.New, 'Call', 'Init', 'http://elsewhere/')",
       }) {
    // The claim is also the name of the chunk and the message of the expectation, so a failure
    // tells which one it was.
    EXPECT_TRUE(lua.DoString(std::string("assert(") + claim + ")", claim));
  }
}

TEST(LuaEnvironment, ReadsNoCompiledChunks) {
  const LogCapture log;
  LuaEnvironment lua;
  // A compiled Lua chunk begins with the escape byte and "Lua". It has to be refused both when run
  // directly and when it comes from a loader, hence two log lines.
  lua.AddLoader([](const std::string&) { return "\x1bLuaT"; });
  EXPECT_FALSE(lua.DoString("\x1bLuaT", "direct"));
  EXPECT_FALSE(lua.DoString("require 'compiled'", "module"));
  EXPECT_EQ(log.Count("attempt to load a binary chunk"), 2);
}

TEST(LuaEnvironment, PassesValuesAndObjects) {
  LuaEnvironment lua;
  const LuaTable scope = lua.NewScope();
  EXPECT_TRUE(lua.DoString(R"(
      pet = Pet.New()
      pet.name = pet.name .. '!'
      function Ask(n) return pet:Call(n) end
      ok, problem = pcall(Pet.Fail)
      big = 9007199254740993
      assert(Pet.Fetch(function() return pet end) == pet and pet ~= Pet.New())
      assert(DataUtils.ToJson { rows = DataUtils.FromJson('[3, "b", {"c": true}]') } == '{"rows":[3,"b",{"c":true}]}'))",
                           "test", scope));
  // The script has made the name "Rex!", and Call appends the number as an integer: "Rex!3", not
  // "Rex!3.0".
  EXPECT_EQ(TextOf(scope.GetFunction("Ask")(int64_t{3})), "Rex!3");
  EXPECT_EQ(TextOf(scope.Get("problem")), "no pet");
  // The number is 2^53 + 1, which a double can't hold. It arrives unchanged only if integers never
  // pass through a floating-point value.
  EXPECT_EQ(std::get<int64_t>(scope.Get("big")), 9007199254740993);
  EXPECT_TRUE(IsNil(lua.Globals().Get("pet"))) << "a scope keeps its own";
}

TEST(LuaEnvironment, RefusesArgumentsThatDoNotFit) {
  LuaEnvironment lua;
  // In turn: a table and a vector in place of a pet, three numbers that no int can hold (too
  // large, not a number, and 2^40), an unknown field, an index into an empty list, and a table
  // that contains itself.
  for (const char* call : {"Pet.Call({}, 1)", "Pet.Call(Vector2.New(), 1)", "Pet.New():Call(1e300)",
                           "Pet.New():Call(0/0)", "Pet.New():Call(1 << 40)", "Pet.New().age = 1",
                           "IntList.New():Get(0)", "local t = {} t.t = t DataUtils.ToJson(t)"}) {
    EXPECT_FALSE(lua.DoString(call, call));
  }
  EXPECT_TRUE(lua.DoString("object = GameObject.New('short-lived') object:Destroy()", "alive"));
  // The object goes with the step, while the script's global still refers to it. Using it then
  // must fail as an error in Lua.
  engine::Step(0);
  EXPECT_FALSE(lua.DoString("object:SetActive(true)", "destroyed"));
}

TEST(LuaEnvironment, CalculatesWithTheEnginesValues) {
  LuaEnvironment lua;
  // Some results by hand: (2, 4, 6) - (0, 1, 0) = (2, 3, 6). The box around z = 5 with size 2
  // begins at z = 4, and the ray gives 4 although its direction is 9 long. The keys are added out
  // of order, and halfway between 0 and 10 lies 5. The list goes 7, then 5 7, then 5 7 9, and
  // Remove takes the value 7, not an index.
  EXPECT_TRUE(lua.DoString(R"(
      local V = Vector3.New
      assert(2 * V(1, 2, 3) - V(0, 1, 0) == V(2, 3, 6) and (-Vector2.New(3, 4)).magnitude == 5)
      assert(Quaternion.Euler(0, 90, 0):Rotate(V(0, 0, 1)):Distance(V(1, 0, 0)) < 1e-5)
      assert(Bounds.New(V(0, 0, 5), V(2, 2, 2)):IntersectRay(Ray.New(V(), V(0, 0, 9))) == 4)
      local curve = AnimationCurve.New()
      curve:AddKey(Keyframe.New(2, 10))
      curve:AddKey(Keyframe.New(0, 0))
      assert(curve:Evaluate(1) == 5)
      local list = IntList.New()
      list:Add(7) list:Insert(0, 5) list:Add(9) list:Remove(7)
      assert(table.concat(list:ToArray(), ' ') == '5 9' and list.Count == 2)

      local parent, child = GameObject.New('parent').transform, GameObject.New('child').transform
      parent.position = V(1, 0, 0)
      child:SetParent(parent, false)
      child.localPosition = V(0, 2, 0)
      assert(parent:Find('child').position == V(1, 2, 0) and child.parent.gameObject.name == 'parent')
      parent.gameObject:Destroy())",
                           "values"));
  engine::Step(0);
}

TEST(LuaEnvironment, EndsAndNamesScriptsThatRunOrGrowWithoutEnd) {
  // Several of these catch the error that should end them and go on, in pcall, in an error
  // handler, in a closing variable or in nested coroutines. string.rep and table.move loop inside
  // a single library call, and the last ones use up stack or memory instead of instructions.
  for (const char* script : {
           "while true do end",
           "while true do pcall(function() while true do end end) end",
           "while true do Pet.Fetch(function() while true do end end) end",
           "xpcall(function() while true do end end, function() while true do end end) while true do end",
           "coroutine.wrap(function() local x <close> = setmetatable({}, {__close = function() while true do "
           "end end}) while true do end end)()",
           "local function f() for i = 1, 9 do pcall(coroutine.wrap(f)) end end f()",
           "setmetatable({}, {__gc = function() while true do end end})",
           "string.rep('', math.maxinteger)",
           "table.move({}, 1, math.maxinteger - 1, 2)",
           "local function f() return 1 + f() end f()",
           "local t = {} for i = 1, 1e9 do t[i] = {} end",
           "local s = 'x' while true do s = s .. s end",
       }) {
    const LogCapture log;
    // Limits of 4 MiB and three million instructions. The script comes in as the module culprit,
    // so the log has to name the module and not just the chunk that required it.
    LuaEnvironment lua({.bytes = 4 << 20, .instructions = 3'000'000});
    lua.AddLoader([script](const std::string&) { return script; });
    EXPECT_FALSE(lua.DoString("require 'culprit'", "chunk")) << script;
    EXPECT_GE(log.Count("culprit"), 1) << script;
    // The environment must stay usable after the failure, with a fresh allowance. Each table
    // replaces the last, so this runs within the memory limit only if garbage is collected.
    EXPECT_TRUE(lua.DoString("for i = 1, 1e5 do x = {} end", "a good one afterwards")) << script;
  }
}

TEST(LuaEnvironment, EndsAScriptThatKeepsTheClientBusy) {
  const LogCapture log;
  // With the largest possible number of instructions, only the time limit can end the loop.
  LuaEnvironment lua({.instructions = INT64_MAX, .seconds = 0.05});
  lua.DoString("function Update() while true do Pet.New() end end", "hud/clock");
  // Called from C++ and not through DoString. The error must not come out as an exception, but as
  // one log line with the name of the chunk that defined the function.
  lua.Globals().GetFunction("Update")();
  EXPECT_EQ(log.Count("[Lua] hud/clock failed"), 1);
}

TEST(LuaEnvironment, LoadsModulesOnceThroughItsLoadersAlsoInCoroutines) {
  LuaEnvironment lua;
  int loads = 0;
  // A loader that returns nothing passes the question on to the next.
  lua.AddLoader([](const std::string&) { return std::nullopt; });
  lua.AddLoader([&loads](const std::string& name) -> std::optional<std::string> {
    ++loads;
    return name == "ui.login" ? std::optional<std::string>("return {title = 'in'}") : std::nullopt;
  });
  // The coroutine yields the module, and the main chunk requires it again. Both must get the same
  // table, so the second loader has run just once by then.
  EXPECT_TRUE(lua.DoString(R"(
      local steps = coroutine.wrap(function() coroutine.yield(require 'ui.login') return Pet.New():Call(1) end)
      assert(steps() == require 'ui.login' and steps() == 'Rex1'))",
                           "a"));
  EXPECT_EQ(loads, 1);
  EXPECT_FALSE(lua.DoString("require 'nowhere'", "b"));
}

TEST(LuaEnvironment, ReferencesMayOutliveIt) {
  // Declared outside the block, so both are used and destroyed after the environment has gone.
  // They must then give nil.
  LuaTable table;
  LuaFunction function;
  {
    LuaEnvironment lua;
    lua.DoString("function F() return 1 end", "f");
    table = lua.Globals();
    function = table.GetFunction("F");
  }
  EXPECT_TRUE(IsNil(function()));
  EXPECT_TRUE(IsNil(table.Get("F")));
}

}  // namespace
