// Loading by name, reference counts, and what is unloaded when.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/assets/object_template.h"
#include "support/asset_world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> LoadedBundles() {
  std::vector<std::string> names;
  for (const auto& bundle : engine::AssetBundle::AllLoaded()) {
    names.push_back(bundle->Name());
  }
  return names;
}

class AssetManagerTest : public testing::Test {
 protected:
  AssetManagerTest() {
    world.AddBundle("static+base", {{"base.txt", "base"}});
    world.AddBundle("static+ui", {{"Window.prefab", R"({"name": "other"})"}, {"note.txt", "note"}}, {"static+base"});
    world.AddResource("ResourcesPath.json", R"({"builtin": "Texts/Builtin", "gone": "Texts/Gone"})");
    world.AddResource("Texts/Builtin.txt", "from the program");
    world.Start();
  }

  AssetWorld world;
  AssetManager& assets = AssetManager::Instance();
};

TEST_F(AssetManagerTest, OnlyTheFileNameCounts) {
  const auto a = assets.LoadAsset("UI/NOTE");
  const auto b = assets.LoadAsset("Other/note");
  EXPECT_EQ(a->asset(), b->asset());
  EXPECT_EQ(assets.LoadText("Any/Builtin"), "from the program");
  EXPECT_EQ(assets.LoadText("nowhere"), "");
  EXPECT_THROW(assets.LoadAsset(""), std::invalid_argument);
}

TEST_F(AssetManagerTest, ABundleGoesWithTheLastThatNeedsIt) {
  const auto note = assets.LoadAsset("note");
  EXPECT_THAT(LoadedBundles(), ElementsAre("static+base", "static+ui"));
  assets.UnloadAsset(note);
  EXPECT_THAT(LoadedBundles(), IsEmpty());
  assets.UnloadAsset(note);  // a second time changes nothing

  const auto window = assets.LoadAsset("Prefab/Window");
  EXPECT_EQ(window->As<engine::ObjectTemplate>()->Object().Name(), "Window");
  assets.UnloadAsset(window);
  EXPECT_EQ(LoadedBundles().size(), 2) << "copies may still show a template's parts";
  assets.UnloadUnused();
  EXPECT_THAT(LoadedBundles(), IsEmpty());
}

TEST_F(AssetManagerTest, ManyRequestsShareOneLoadAndAreAnsweredInOrder) {
  std::string order;
  const auto record = [&order](char name) {
    return [&order, name](bool success, std::shared_ptr<AssetHandle> handle) {
      order += success && handle->asset() ? name : '!';
    };
  };
  const auto first = assets.LoadAsset("note", record('a'));
  const auto second = assets.LoadAsset("note", record('b'));
  const auto third = assets.LoadAsset("note", record('c'));
  assets.UnloadAsset(second);
  EXPECT_EQ(first->asset(), nullptr);
  world.Frames(3);
  EXPECT_EQ(order, "ac");
  EXPECT_EQ(assets.DumpAssetRefCount()[0].refCount, 2);
  assets.LoadAsset("note", record('d'));
  EXPECT_EQ(order, "acd") << "a loaded asset answers at once";
}

TEST_F(AssetManagerTest, ACallbackThatThrowsDoesNotStopTheOthers) {
  bool isAnswered = false;
  assets.LoadAsset("note", [](bool, std::shared_ptr<AssetHandle>) { throw std::runtime_error("oops"); });
  assets.LoadAsset("note", [&](bool, std::shared_ptr<AssetHandle>) { isAnswered = true; });
  world.Frames(3);
  EXPECT_TRUE(isAnswered);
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
    assets.LoadAsset("gone", again);
  });
  world.Frames(3);
  EXPECT_EQ(answers, 2);
}

TEST_F(AssetManagerTest, ASweepInTheMiddleOfALoadLeavesTheNextRequestWhole) {
  assets.UnloadAsset(assets.LoadAsset("note", [](bool, std::shared_ptr<AssetHandle>) { FAIL(); }));
  assets.UnloadUnused();
  int answers = 0;
  assets.LoadAsset("note", [&](bool success, std::shared_ptr<AssetHandle>) { answers += success; });
  world.Frames(3);
  EXPECT_EQ(answers, 1);
}

TEST_F(AssetManagerTest, HandlesOutliveAClearWithoutTouchingWhatCameAfterIt) {
  const auto old = assets.LoadAsset("note");
  assets.ClearAll();
  EXPECT_EQ(old->asset(), nullptr);
  EXPECT_THAT(LoadedBundles(), IsEmpty());
  const auto fresh = assets.LoadAsset("note");
  assets.UnloadAsset(old);
  EXPECT_NE(fresh->asset(), nullptr);
}

TEST_F(AssetManagerTest, ABrokenBundleIsDeletedSoThatTheNextLoadGetsAWholeOne) {
  const std::string path = "GameAssets/AssetBundle/R/Android/static+base";
  world.device.Write(path, "broken");
  EXPECT_EQ(assets.LoadAsset("base")->asset(), nullptr);
  EXPECT_EQ(world.device.Read(path), "(none)");
  EXPECT_NE(assets.LoadAsset("base")->asset(), nullptr);
}

}  // namespace
