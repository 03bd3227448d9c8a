// Scripts in the running game: where they may come from, and the modules, tables, databases, windows,
// requests and events whose work they do.
#include "data/config/items.h"
#include "framework/service/database_manager.h"
#include "game/shell/lua/lua_database.h"
#include "game/shell/lua/lua_event.h"
#include "game/shell/lua/lua_manager.h"
#include "game/shell/lua/lua_script_loader.h"
#include "game/ui/restart_dialogs.h"
#include "support/bundle_file.h"
#include "support/game_fixture.h"

namespace {

// Starts the real game with Lua scripts laid into its package, runs chunks in the live Lua
// environment and checks what came of them. Scripts and data have to be packed before
// StartScripts, which brings up the game and defines the global Note. Script functions call Note,
// which appends to one global text, and Notes takes that text out again, so a test compares the
// order of calls as a single string. Checks inside a chunk are Lua asserts: a failing one makes
// Run return false.
class ScriptsTest : public GameTest {
 protected:
  void PackScript(const std::string& path, std::string_view text) const {
    Pack("Resources/LuaScript/" + path, text);
  }

  /// A script whose functions of these names note that they were called.
  void PackNoting(const std::string& path, std::initializer_list<std::string> functions,
                  std::string more = {}) const {
    // The noting functions are put after the caller's own text. In Lua the later definition wins,
    // so a function that is in both places only notes its name. For "OnRemove" the added line is:
    // function OnRemove() Note 'OnRemove' end.
    for (const std::string& name : functions) {
      more += "\nfunction " + name + "() Note '" + name + "' end";
    }
    PackScript(path, more);
  }

  // Note exists only once the game has arrived. A packed script may mention it earlier, because
  // Lua looks the global up when the function is called, but a function that calls it during the
  // start would fail.
  [[nodiscard]] bool StartScripts() {
    return StartAndArrive() &&
           Run("notes = '' function Note(text) notes = notes .. tostring(text) .. ' ' end");
  }
  // Chunks share their globals, so a name that one of them sets without "local", such as pets in
  // the database test, can be used by the next.
  static bool Run(std::string_view chunk) { return LuaManager::Instance().LuaEnv()->DoString(chunk, "test"); }
  /// Since the last call.
  static std::string Notes() {
    // The text has to be read before it is emptied. Each note ends in a space, which is why the
    // expected strings do too.
    const std::string notes = TextOf(LuaManager::Instance().LuaEnv()->Globals().Get("notes"));
    Run("notes = ''");
    return notes;
  }
};

// Goes through three states of the downloaded scripts: whole, with a replaced bundle, and with an
// altered list. A restart then has to bring the whole ones back.
TEST_F(ScriptsTest, SignedDownloadsReplaceThePackagesScriptsUntilTheyAreTouched) {
  PackScript("main.lua", "print 'the packaged entrance'");
  PackScript("ui/main.lua", "return 'another main'");
  ASSERT_TRUE(StartScripts());
  // The packaged main.lua prints when it runs, so a count of zero means that the downloaded one
  // ran in its place.
  EXPECT_EQ(log.Count("the packaged entrance"), 0);
  // Reset is not defined by either packed script, so it must come from the downloaded entrance.
  // The require shows that 'ui.main' leads to ui/main.lua and is not mistaken for the main.lua at
  // the top.
  EXPECT_TRUE(Run("assert(Reset and require 'ui.main' == 'another main')"));

  // The replaced bundle is well formed, but its content no longer matches the signed list. Reload
  // has to drop it, and the loader then falls back to the package's text.
  const std::string bundle = Written("AssetBundle/G/Android/static+lua_script");
  WriteBundle(bundle, "static+lua_script", {{"LuaScript/main.lua", "evil()"}});
  LuaScriptLoader::Reload();
  EXPECT_EQ(log.Count("is not the bundle that was signed"), 1);
  EXPECT_EQ(LuaScriptLoader::LoadLuaString("main.lua"), "print 'the packaged entrance'");

  // Here the list itself is altered. Its signature covers the entries, so any change to one of
  // them makes the whole list invalid.
  const std::string listFile = Written("AssetBundle/G/Android/script_bundles.json");
  Json list = Json::Parse(*engine::ReadWholeFile(listFile));
  list.Find("bundles")->Set("static+lua_script", std::string(64, '0'));
  engine::ReplaceFile(listFile, list.Write());
  LuaScriptLoader::Reload();
  EXPECT_EQ(log.Count("no valid signature"), 1) << "a list can't be made to fit";

  // LoadLuaString above only returned the packaged text without running it, so the count over the
  // whole test must still be zero after the restart.
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  EXPECT_EQ(log.Count("the packaged entrance"), 0) << "whole ones have taken their place";
}

TEST_F(ScriptsTest, DownloadsSignedBySomebodyElseAreNotRun) {
  // Puts another public key into the package, so that the signature of the server's list does not
  // fit it. The downloads are refused and the packaged entrance has to run.
  Pack("Resources/TextAsset/ScriptKey.txt",
       "-----BEGIN PUBLIC KEY-----\nMCowBQYDK2VwAyEAUD/RnN++7uxIFLTm2YC/1pbT8hjNeORUtlxllIHWLYY=\n-----END "
       "PUBLIC KEY-----\n");
  PackScript("main.lua", "print 'the packaged entrance' function Reset() print 'told of the restart' end");
  ASSERT_TRUE(StartScripts());
  EXPECT_EQ(log.Count("no valid signature"), 1);

  Utils::RestartGame();
  engine::Step(0);
  ASSERT_TRUE(RunUntil(&HasArrived));
  // The log keeps counting over the restart. Reset is called once when the game is left, and the
  // entrance is not run a second time for the new start.
  EXPECT_EQ(log.Count("told of the restart"), 1);
  EXPECT_EQ(log.Count("the packaged entrance"), 1) << "it runs once";
}

// Registering 'first' notes its name. 'second' is refused with a log line while 'first' is there,
// although 'Pets.Module' is a valid way to write the same path. After RemoveModule has noted
// OnRemove, calling first:OnRegister() does nothing, so the notes stay "first OnRemove ". That the
// global OnRemove is nil shows that a script's functions live in its own environment.
TEST_F(ScriptsTest, OneModuleAtATime) {
  PackNoting("Pets/Module.lua", {"OnRemove"}, "function OnRegister() Note(self.Name) end");
  ASSERT_TRUE(StartScripts());
  EXPECT_TRUE(Run(R"(
      local first = LuaModule.New('first', 'Pets/Module.lua')
      ModuleManager.RegisterModule(first)
      ModuleManager.RegisterModule(LuaModule.New('second', 'Pets.Module'))
      assert(ModuleManager.RetrieveModule() == first and first.Lua.self == first and OnRemove == nil)
      ModuleManager.RemoveModule()
      first:OnRegister()
      ModuleManager.RegisterModule(LuaModule.New('third', 'Missing.lua')))"));
  EXPECT_EQ(Notes(), "first OnRemove ");
  EXPECT_EQ(log.Count("already exist module with name"), 1);
  EXPECT_EQ(log.Count("Can Not Find Lua Script: Missing"), 1);
}

// The script's rows are filled in OnRegister from pets.json and read from outside through
// Lua.rows. On removal Release comes before OnRemove. A file name that leads out of the config
// folder gives an empty text. The second half checks that the text Id and the numeric InternalId
// lead to the same row, whichever lookup is used.
TEST_F(ScriptsTest, ATableReadsItsOwnFileAndTheGamesTables) {
  Pack("GameAssets/Config/pets.json", R"([{"name": "Rex"}])");
  PackNoting("Pets.lua", {"OnRemove", "Release"},
             "function OnRegister() rows = DataUtils.FromJson(self:LoadJsonString()) end");
  ASSERT_TRUE(StartScripts());
  EXPECT_TRUE(Run(R"(
      ConfigManager.RegisterConfig(LuaConfig.New('Pets', 'pets.json', 'Pets.lua'))
      Note(ConfigManager.RetrieveConfig('Pets').Lua.rows[1].name)
      ConfigManager.RemoveConfig('Pets')
      assert(LuaConfig.New('Nosy', '../version.json', 'Pets.lua'):LoadJsonString() == '')

      local items = ConfigManager.RetrieveConfig('ItemlistConfig')
      local item = items.dataArray[1]
      assert(items:Find(item.Id).InternalId == items:s2i(item.Id) and items:FindCell(item.InternalId).Id == item.Id)
      assert(items.datasById[item.Id].Id == items.datasByInternalId[item.InternalId].Id and items:Find('none') == nil)
      assert(items:FilterItems(item.Type)[1].Type == item.Type))"));
  EXPECT_EQ(Notes(), "Rex Release OnRemove ");
}

// HotfixList names the hooked tables, divided by semicolons, and an unknown name among them does
// no harm. A hook is asked only when a table has no such row.
TEST_F(ScriptsTest, HooksSupplyOnlyTheMissingRowsOfTheirTables) {
  PackScript("Hook/ConfigHook.lua", R"(
      function HotfixList() return 'ItemlistConfig;NoSuchConfig' end
      function HookStringAction(name, id) Note(id) if id == 'gift' then return {InternalId = 99, Id = id, Priority = 4} end end
      function HookIntAction(name, id) Note(name .. id) return 'no row' end)");
  ASSERT_TRUE(StartScripts());
  ASSERT_TRUE(Run("ConfigHookManager.StartUp()"));
  const ItemlistConfig& items = ConfigRefer::ItemlistConfig();
  ASSERT_TRUE(items.Find("gift"));
  EXPECT_EQ(items.Find("gift")->Priority, 4);
  EXPECT_EQ(items.Find("other"), nullptr);
  EXPECT_TRUE(items.Find(items.Rows()[0]->Id));
  EXPECT_TRUE(Run("assert(ConfigManager.RetrieveConfig('LanguageConfig'):Find('gift') == nil)"));
  // "gift" is noted once although it is looked up twice, so the supplied row is kept. The existing
  // first row and the unlisted LanguageConfig leave no note. The numeric hook was asked for 0, and
  // its answer, a text instead of a table, does not disturb the later lookups.
  EXPECT_EQ(Notes(), "ItemlistConfig0 gift other ");
}

// Each column remembers the time of its last change. Age is 1 at time 100 and 2 at 300, so the 9
// that arrives with time 200 is skipped. The name was last set at 100, so "Max" from the same late
// block is taken. The key joins uid and id with an underscore: "5_7", or "_8" for the row without
// a uid.
TEST_F(ScriptsTest, ADatabaseMergesRowsColumnByColumnAndLetsThemGo) {
  PackNoting("Pets.lua", {"OnRegister", "OnRemove", "OnRelease"});
  ASSERT_TRUE(StartScripts());
  ASSERT_TRUE(
      Run("pets = DatabaseManager.RegisterDatabase(LuaDatabase.New('pets', {'uid', 'id'}, 'Pets.lua'))"));
  const auto receive = [](const char* block, int64_t time) {
    DatabaseManager::Instance().ReceiveData(Json::Parse(block), time);
  };
  receive(R"({"set": {"pets": [{"uid": 5, "id": 7, "name": "Rex", "age": 1}, {"id": 8}]}})", 100);
  receive(R"({"set": {"pets": [{"uid": 5, "id": 7, "age": 2}]}})", 300);
  receive(R"({"set": {"pets": [{"uid": 5, "id": 7, "age": 9, "name": "Max"}]}})", 200);
  EXPECT_TRUE(Run(R"(
      for _, row in ipairs(pets:GetAllLuaDatabaseCell()) do Note(row.PrimaryKey) Note(row.Data.name) Note(row.Data.age) end)"));
  EXPECT_EQ(Notes(), "OnRegister 5_7 Max 2 _8 nil nil ");
  EXPECT_EQ(log.Count("out of time property skipped: age"), 1);
  EXPECT_GE(log.Count("have no value for primary key: uid"), 1);

  const auto pets =
      std::dynamic_pointer_cast<LuaDatabase>(DatabaseManager::Instance().RetrieveDatabase("pets"));
  // Only a weak pointer is kept, so the test itself doesn't hold the row. The wait below allows
  // for a row that isn't freed in the very frame of its deletion.
  const std::weak_ptr<LuaDatabaseCell> row = pets->Find("5_7");
  receive(R"({"del": {"pets": [{"uid": 5, "id": 7}]}})", 400);
  EXPECT_TRUE(RunUntil([&row] { return row.expired(); })) << "a row and its script don't keep each other";
  EXPECT_TRUE(Run("DatabaseManager.RemoveDatabase('pets')"));
  EXPECT_EQ(Notes(), "OnRelease OnRemove ");
}

// Follows a window from opening to destruction, with a second script on its button. OnOpen is
// missing from the notes because the script has its own, which fills in the text and connects the
// button instead of noting.
TEST_F(ScriptsTest, AWindowAndItsPartLiveThroughTheirScripts) {
  PackAsset("pet_window", ".prefab", R"({"name": "pet_window", "rect": {"size": [400, 300]},
      "components": [{"type": "LuaUIMediator", "fields": {"luaScriptPath": "PetWindow.lua"}}], "children": [
      {"name": "p_text", "rect": {"size": [200, 40]}, "components": [{"type": "Text"}]},
      {"name": "p_btn", "rect": {"size": [200, 40]},
       "components": [{"type": "Image"}, {"type": "Button"}, {"type": "LuaAttributeHelper", "fields": {"luaScriptPath": "PetPart.lua"}}]}]})");
  PackNoting("PetWindow.lua", {"OnCreate", "OnShow", "OnHide", "OnClose", "OnFinalize", "OnDestroy"}, R"(
      function OnOpen(parameter)
        self:GetTransformWithUniqueName('p_text'):GetComponent('Text').text = parameter and parameter.Parameter.name or 'nobody'
        self.transform:Find('p_btn'):GetComponent('Button'):OnClick(function() self:CloseSelf() end)
      end)");
  PackScript("PetPart.lua", "function Update() frames = (frames or 0) + 1 end");
  ASSERT_TRUE(StartScripts());
  ASSERT_TRUE(
      Run("UIManager.RegisterUI('Pets', 'pet_window', 8) UIManager.Open('Pets', LuaUIParameter.New {name = "
          "'Rex'})"));
  ASSERT_TRUE(RunUntilOpen("Pets"));
  Pass(0.1f);
  EXPECT_EQ(TextIn("Pets", "p_text"), "Rex");
  EXPECT_TRUE(Run(
      "assert(UIManager.FindGameObject('Pets', 'p_btn'):GetComponent('LuaAttributeHelper').Lua.frames > 1)"));
  // The press runs the handler that OnOpen connected, and CloseSelf sets off the closing calls.
  // The second that passes lets them get as far as OnDestroy.
  Press("Pets", "p_btn");
  Pass(1);
  EXPECT_EQ(Notes(), "OnCreate OnShow OnHide OnClose OnFinalize OnDestroy ");

  ASSERT_TRUE(
      Run("UIManager.RegisterUIProcessor { PostProcessOnOpen = function(_, window) "
          "Note(window.Property.UIName) end }"));
  // The parameter is of the plain base class, so the script receives nil and writes 'nobody'. The
  // window notes its own calls as well, so the processor's note is only looked for among them.
  UIManager::Instance().Open("Pets", std::make_shared<UIMediator::UIParameter>());
  ASSERT_TRUE(RunUntilOpen("Pets"));
  EXPECT_EQ(TextIn("Pets", "p_text"), "nobody") << "a parameter of another class is none";
  EXPECT_THAT(Notes(), testing::HasSubstr("Pets "));
}

// The callback is registered under the request's event name before the request is sent. The
// server's journal shows that the arguments arrive as JSON values and not as a quoted text.
TEST_F(ScriptsTest, RequestsReachTheServerAndTheirAnswersTheScript) {
  ASSERT_TRUE(StartScripts());
  Amend("Test:Set", R"({"mood": "glad"})");
  ASSERT_TRUE(Run(R"(
      local request = LuaServiceParameter.New('Test', 'Set', ServiceManager.ServerUrl())
      request:SetArguments('{"bones": 3}')
      ServiceManager.AddResponseCallback(request:GetServiceEventName(), function(ok, payload) Note(payload.mood) end)
      ServiceManager.Send(request))"));
  std::string notes;
  // Notes empties the text when it reads it, so the condition has to store what it got. Asking
  // again after the loop would give nothing.
  ASSERT_TRUE(RunUntil([&notes] { return !(notes = Notes()).empty(); }));
  EXPECT_EQ(notes, "glad ");
  EXPECT_THAT(server.Journal().Write(), testing::HasSubstr(R"("op":"Test:Set","args":{"bones":3})"));
}

// The listener for 'fed' removes itself while it is being called, so "bone" is noted and "again"
// is not. The routine runs its first step at once and then waits Current seconds, here 1, between
// steps: 1 at the start, 2 after one second, 3 after two. There it returns false, so the remaining
// time brings no further step.
TEST_F(ScriptsTest, EventsGoBothWaysAndRoutinesWait) {
  ASSERT_TRUE(StartScripts());
  bool isGoing = false;
  EventManager::Instance().AddListener("Lua_WatchTowerIsGoing", [&isGoing](const IEvent& event) {
    isGoing =
        ObjectOf<LuaWatchTowerGoingParam>(dynamic_cast<const LuaEvent&>(event).Parameter)->isWatchTowerGoing;
  });
  EXPECT_TRUE(Run(R"(
      EventManager.TriggerEvent(LuaEvent.New('Lua_WatchTowerIsGoing', LuaWatchTowerGoingParam.New(true)))
      local once
      once = EventManager.AddListener('fed', function(event) Note(event.Parameter) EventManager.RemoveListener('fed', once) end)
      CoroutineManager.Start { step = 0, Current = 1, MoveNext = function(routine)
        routine.step = routine.step + 1
        Note(routine.step)
        return routine.step < 3
      end })"));
  EXPECT_TRUE(isGoing);
  RaiseEvent(LuaEvent("fed", std::string("bone")));
  RaiseEvent(LuaEvent("fed", std::string("again")));
  Pass(1.5f);
  EXPECT_EQ(Notes(), "1 bone 2 ");
  Pass(3);
  EXPECT_EQ(Notes(), "3 ");
}

}  // namespace
