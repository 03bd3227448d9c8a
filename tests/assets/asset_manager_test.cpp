// Loading by name, reference counts, and what is unloaded when.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/assets/object_template.h"
#include "engine/render/shader_variants.h"
#include "support/asset_world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shows the tests which bundles are in memory at the moment, in the order in which the engine
// lists them.
std::vector<std::string> LoadedBundles() {
  std::vector<std::string> names;
  for (const auto& bundle : engine::AssetBundle::AllLoaded()) {
    names.push_back(bundle->Name());
  }
  return names;
}

class AssetManagerTest : public testing::Test {
 protected:
  // Builds a small world for each test: two bundles, of which static+ui needs static+base, and one
  // text that comes with the program.
  AssetManagerTest() {
    world.AddBundle("static+base", {{"base.txt", "base"}});
    // The template calls itself "other" inside, so a test can tell that the loaded object is named
    // after its file.
    world.AddBundle("static+ui", {{"Window.prefab", R"({"name": "other"})"}, {"note.txt", "note"}},
                    {"static+base"});
    // "gone" is listed here, but no such resource is added below. Asking for it gives a load that
    // fails.
    world.AddResource("ResourcesPath.json", R"({"builtin": "Texts/Builtin", "gone": "Texts/Gone"})");
    world.AddResource("Texts/Builtin.txt", "from the program");
    world.Start();
  }

  AssetWorld world;
  // Declared after the world, so the instance is fetched once the world has been constructed.
  AssetManager& assets = AssetManager::Instance();
};

TEST_F(AssetManagerTest, OnlyTheFileNameCounts) {
  const auto a = assets.LoadAsset("UI/NOTE");
  const auto b = assets.LoadAsset("Other/note");
  // Folder and case are both ignored, so the two paths lead to the very same object.
  EXPECT_EQ(a->asset(), b->asset());
  EXPECT_EQ(assets.LoadText("Any/Builtin"), "from the program");
  EXPECT_EQ(assets.LoadText("nowhere"), "");
  EXPECT_EQ(assets.LoadTextBytes("note"), "note");
  // An asset that exists but isn't a text gives no value at all, while a missing text read with
  // LoadText above gives an empty string.
  EXPECT_EQ(assets.LoadTextBytes("window"), std::nullopt);
  EXPECT_EQ(assets.LoadAnimationController("note"), nullptr);
  // The handle itself must not be null here. Only its asset is, so callers can use the result
  // without a test.
  EXPECT_EQ(assets.LoadAsset("")->asset(), nullptr) << "a row may lack a name";
}

TEST_F(AssetManagerTest, ABundleGoesWithTheLastThatNeedsIt) {
  const auto note = assets.LoadAsset("note");
  // The bundle that is needed stands before the one that needs it.
  EXPECT_THAT(LoadedBundles(), ElementsAre("static+base", "static+ui"));
  assets.UnloadAsset(note);
  // The only reference is gone, so static+ui is unloaded at once, and static+base with it, since
  // nothing else needs it.
  EXPECT_THAT(LoadedBundles(), IsEmpty());
  assets.UnloadAsset(note);  // a second time changes nothing

  const auto window = assets.LoadAsset("Prefab/Window");
  EXPECT_EQ(window->As<engine::ObjectTemplate>()->Object().Name(), "Window");
  assets.UnloadAsset(window);
  EXPECT_EQ(LoadedBundles().size(), 2) << "copies may still show a template's parts";
  // Only this sweep drops the bundles of a template. Releasing the handle wasn't enough, unlike
  // with the text above.
  assets.UnloadUnused();
  EXPECT_THAT(LoadedBundles(), IsEmpty());
}

TEST_F(AssetManagerTest, ManyRequestsShareOneLoadAndAreAnsweredInOrder) {
  std::string order;
  // Makes a callback that adds its letter to the order, or '!' when the load failed or brought no
  // asset. One string thus shows who was answered, when and how.
  const auto record = [&order](char name) {
    return [&order, name](bool success, std::shared_ptr<AssetHandle> handle) {
      order += success && handle->asset() ? name : '!';
    };
  };
  const auto first = assets.LoadAsset("note", record('a'));
  const auto second = assets.LoadAsset("note", record('b'));
  const auto third = assets.LoadAsset("note", record('c'));
  // Withdrawn before the load is done, so 'b' must never be called, while 'a' and 'c' still wait
  // for the same load.
  assets.UnloadAsset(second);
  // A request with a callback returns its handle at once, and the asset arrives some frames later.
  EXPECT_EQ(first->asset(), nullptr);
  world.Frames(3);
  EXPECT_EQ(order, "ac");
  // Three requests less the withdrawn one leave two references to the one asset.
  EXPECT_EQ(assets.DumpAssetRefCount()[0].refCount, 2);
  assets.LoadAsset("note", record('d'));
  EXPECT_EQ(order, "acd") << "a loaded asset answers at once";
}

TEST_F(AssetManagerTest, ACallbackThatThrowsDoesNotStopTheOthers) {
  bool isAnswered = false;
  // Comes first in the queue, so its exception is thrown before the second callback has had its
  // turn.
  assets.LoadAsset("note", [](bool, std::shared_ptr<AssetHandle>) { throw std::runtime_error("oops"); });
  assets.LoadAsset("note", [&](bool, std::shared_ptr<AssetHandle>) { isAnswered = true; });
  world.Frames(3);
  EXPECT_TRUE(isAnswered);
  // The exception isn't lost either: it appears in the log, once.
  EXPECT_EQ(world.log.Count("oops"), 1);
}

TEST_F(AssetManagerTest, AFailedLoadIsAnsweredAndMayBeTriedAgainAtOnce) {
  int answers = 0;
  const auto again = [&](bool success, std::shared_ptr<AssetHandle>) {
    EXPECT_FALSE(success);
    ++answers;
  };
  assets.LoadAsset("gone", [&](bool success, std::shared_ptr<AssetHandle>) {
    again(success, nullptr);
    // Asks for the same asset from inside the answer to its failure, while the manager is still
    // busy with the first request. The new one must neither be swallowed nor answered together
    // with the old.
    assets.LoadAsset("gone", again);
  });
  world.Frames(3);
  // One answer for the outer request and one for the inner, both failures.
  EXPECT_EQ(answers, 2);
}

TEST_F(AssetManagerTest, ASweepInTheMiddleOfALoadLeavesTheNextRequestWhole) {
  // The handle is released as soon as it is returned, so the load is under way with nobody
  // waiting. The callback fails the test if it is called after all.
  assets.UnloadAsset(assets.LoadAsset("note", [](bool, std::shared_ptr<AssetHandle>) { FAIL(); }));
  // The sweep meets an asset that is no longer wanted but not yet loaded.
  assets.UnloadUnused();
  int answers = 0;
  // Adds 1 only for a success, so the final count of 1 means a single answer that was also a good
  // one.
  assets.LoadAsset("note", [&](bool success, std::shared_ptr<AssetHandle>) { answers += success; });
  world.Frames(3);
  EXPECT_EQ(answers, 1);
}

TEST_F(AssetManagerTest, HandlesOutliveAClearWithoutTouchingWhatCameAfterIt) {
  const auto old = assets.LoadAsset("note");
  assets.ClearAll();
  // The handle can still be asked after the clear, but it has lost its asset.
  EXPECT_EQ(old->asset(), nullptr);
  EXPECT_THAT(LoadedBundles(), IsEmpty());
  const auto fresh = assets.LoadAsset("note");
  // The old handle has the same asset name as the fresh one. If its release were counted by name,
  // it would take away the only reference of the fresh one.
  assets.UnloadAsset(old);
  EXPECT_NE(fresh->asset(), nullptr);
}

TEST_F(AssetManagerTest, ABrokenBundleIsReportedAndDeletedSoThatTheNextLoadGetsAWholeOne) {
  // Shared with the listener, which this test doesn't remove, so the string lives as long as the
  // listener does.
  const auto reported = std::make_shared<std::string>();
  EventManager::Instance().AddListener("LOAD_EXIST_BUNDLE_FAIL", [reported](const IEvent& event) {
    *reported += dynamic_cast<const LoadExistBundleFail&>(event).ErrorBundleName();
  });
  const std::string path = "GameAssets/AssetBundle/R/Android/static+base";
  // Damages the copy on the device of the bundle that static+ui needs, not of static+ui itself.
  world.device.Write(path, "broken");
  EXPECT_EQ(assets.LoadText("note"), "note") << "a bundle is loaded also without one that it needs";
  EXPECT_EQ(*reported, "static+base");
  // The damaged file is removed as soon as it has been found out, which lets the load below
  // succeed.
  EXPECT_EQ(world.device.Read(path), "(none)");
  EXPECT_EQ(assets.LoadText("base"), "base");
}

TEST_F(AssetManagerTest, BundlesThatNeedEachOtherAreLoaded) {
  // Each of the two names the other as needed. A loader that followed the needs without
  // remembering where it has been would never come to an end.
  world.AddBundle("static+egg", {{"egg.txt", "egg"}}, {"static+hen"});
  world.AddBundle("static+hen", {{"hen.txt", "hen"}}, {"static+egg"});
  // The fixture has already started once without these bundles. Its files on the device are
  // removed, so that the second start sets up everything anew.
  std::filesystem::remove_all(world.device.path + "/GameAssets");
  world.Start();
  EXPECT_EQ(assets.LoadText("egg"), "egg");
}

TEST_F(AssetManagerTest, AConstantBundleStaysAndTheShadersOfOneAreWarmedUp) {
  world.AddBundle("ota+shaders", {{"ShaderVariants.variants", R"([{"shader": "Gray"}])"}});
  std::filesystem::remove_all(world.device.path + "/GameAssets");
  world.Start();
  AssetBundleConfig::Instance().SetConstBundles({"ota+shaders"});
  AssetBundleConfig::Instance().SetShaderBundle("ota+shaders");
  const auto handle = assets.LoadAsset("ShaderVariants");
  EXPECT_TRUE(handle->As<engine::ShaderVariants>()->IsWarmedUp());
  assets.UnloadAsset(handle);
  assets.UnloadUnused();
  // Neither the release nor the sweep removes the bundle, since it is listed as constant.
  EXPECT_THAT(LoadedBundles(), ElementsAre("ota+shaders"));
  // The settings above live in a singleton and would otherwise reach the tests that follow.
  AssetBundleConfig::DestroyInstance();
}

TEST(AssetTables, OfTwoEntriesWithOneNameTheFirstStays) {
  AssetWorld world;
  world.Start();
  world.device.Write("GameAssets/AssetBundle/R/Android/bundle_assets_R.json",
                     R"({"Other/a": "ota+first", "a": "ota+second", "b": "ota+second"})");
  world.device.Write("GameAssets/AssetBundle/R/Android/bundle_dependences_R.json",
                     R"({"ota+first": ["ota+base", ""], "ota+second": ["ota+base"]})");
  AssetManager::Instance().ReloadConfig();
  EXPECT_EQ(world.log.Count("asset a has been added once,bundle ota+second"), 1);
  // "a" brings ota+first and then ota+base, which it needs. "unknown" is skipped, "b" adds
  // ota+second, whose ota+base is already in the list, and the second "a" adds nothing.
  EXPECT_THAT(AssetBundleSynchro::GetSyncList({"a", "unknown", "b", "a"}),
              ElementsAre("ota+first", "ota+base", "ota+second"));
}

TEST(Editor, TakesAssetsFromTheProjectsFoldersFirst) {
  struct InEditor : EnvironmentVariable {
    bool ENGINE_EDITOR() override { return true; }
  };
  AssetWorld world;
  // The same name is also in the table of built-in resources below, with another text, so the
  // result tells which place was searched first.
  world.device.Write("Assets/__UIData/_Resources/Texts/Draft.txt", "draft");
  world.AddResource("ResourcesPath.json", R"({"draft": "Old", "old": "Old"})");
  world.AddResource("Old.txt", "built in");
  engine::Resources::SetFolder(world.package.path + "/Resources");
  const std::filesystem::path before = std::filesystem::current_path();
  // The project's folders are looked up from the current directory, so it has to be the one in
  // which the draft was written.
  std::filesystem::current_path(world.device.path);
  const auto config = std::make_shared<AssetManagerConfig>();
  config->environmentVariable = std::make_shared<InEditor>();
  AssetManager& assets = AssetManager::Instance();
  assets.Initialize(config);
  EXPECT_EQ(assets.LoadText("draft"), "draft");
  EXPECT_EQ(assets.LoadText("old"), "built in");
  // Even an empty callback makes this a request that is answered later: there is no asset until a
  // frame has passed.
  const auto later = assets.LoadAsset("draft", AssetHandle::Callback());
  EXPECT_EQ(later->asset(), nullptr);
  world.Frames(1);
  EXPECT_NE(later->asset(), nullptr);
  // The current directory belongs to the whole process, so later tests would be affected without
  // this.
  std::filesystem::current_path(before);
}

}  // namespace
