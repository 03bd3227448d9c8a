// The development scenes of the asset system play their sequences to the end.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/scene/transform.h"
#include "support/asset_world.h"
#include "util/devtools/scenes/asset_manager_tester.h"

namespace {

// Places a development behaviour in the scene by its name, steps frames until its sequence has
// run, and judges it by what it leaves: names of scene roots, reference counts from AssetManager,
// loaded bundles and log lines. The constructor adds two bundles and then starts the world. One
// more bundle is put into the package later, by the test that needs it.
class AssetScenesTest : public testing::Test {
 protected:
  AssetScenesTest() {
    world.AddBundle("static+city", {{"city_terrain.prefab", "{}"}, {"city_tiles.prefab", "{}"}});
    world.AddBundle("static+prefab_kingdomstatic_ui", {{"kingdom_city_banner.prefab", "{}"},
                                                       {"kingdom_gve_banner.prefab", "{}"},
                                                       {"kingdom_fortress_border.prefab", "{}"}});
    world.Start();
  }

  // The fields are pasted into the tree as they are, so they must be a JSON object themselves.
  static engine::SceneObject& Play(const std::string& behaviour, const std::string& fields = "{}") {
    const std::string tree =
        R"({"components": [{"type": ")" + behaviour + R"(", "fields": )" + fields + "}]}";
    return engine::Instantiate(*engine::ReadTemplate(Json::Parse(tree), "scene"));
  }

  /// The copies in the scene, without the word that all their names begin with.
  static std::string Shown() {
    std::string names;
    for (const auto& root : engine::SceneRoots()) {
      if (root->Name().starts_with("kingdom_")) {
        // The prefix has 8 characters, so kingdom_city_banner becomes "city_banner ". Expected
        // texts therefore end with a space too.
        names += root->Name().substr(8) + " ";
      }
    }
    return names;
  }

  static int References(const std::string& asset) {
    const auto counts = AssetManager::Instance().DumpAssetRefCount();
    const auto found = std::ranges::find(counts, asset, &AssetCacheRefInfo::assetPath);
    // An asset without an entry counts as 0, so a sequence that releases the last reference needs
    // no case of its own.
    return found == counts.end() ? 0 : found->refCount;
  }

  AssetWorld world;
};

TEST_F(AssetScenesTest, EveryButtonOfTheTesterLeavesTheCountsThatItShould) {
  auto& tester = *Play("AssetManagerTester").Get<AssetManagerTester>();
  // References on the ground that each sequence leaves behind. It is loaded from the first one on, so that a
  // creation is over before it can be cancelled.
  const std::vector<int> expected{1, 0, 0, 2, 0, 1, 1, 0, 1, 0};
  int total = 0;
  for (size_t i = 0; i < expected.size(); ++i) {
    const auto& sequence = AssetManagerTester::Sequences().at(i);
    (tester.*sequence.run)();
    world.Frames(4);
    // The expected values are changes, not totals: the counts checked run 1, 1, 1, 3, 3, 4, 5, 5,
    // 6, 6.
    total += expected[i];
    EXPECT_EQ(References("city_terrain"), total) << sequence.text;
  }
  engine::Step(1.1f);
  EXPECT_THAT(tester.engineLoadedBundles, testing::ElementsAre("static+city"));
  EXPECT_THAT(tester.allBundleCacheRefInfo.at(0).reasons, testing::ElementsAre("city_terrain", "city_tiles"));
}

TEST_F(AssetScenesTest, WhatWasDestroyedAndSweptIsMadeAgain) {
  const std::pair<const char*, const char*> scenes[] = {
      {"BundleMultipleLoadTest", "city_banner fortress_border "},
      {"BundleMultipleLoadTest1", "gve_banner city_banner "},
      {"BundleUnloadPrefabTest", "gve_banner city_banner "}};
  for (const auto& [behaviour, shown] : scenes) {
    Play(behaviour);
    world.Frames(30);
    EXPECT_EQ(Shown(), shown) << behaviour;
    // Shown looks at the whole scene, so copies left from one behaviour would appear in the text
    // of the next.
    engine::UnloadScene();
  }
}

TEST_F(AssetScenesTest, TheBundleOfADestroyedObjectGoesWithTheSweep) {
  Play("PrefabReferenceBundleTest", R"({"prefab": "kingdom_city_banner"})");
  // No bundle is loaded at first either, so without this wait the next one would succeed at once
  // and prove nothing.
  ASSERT_TRUE(world.FramesUntil([] { return !engine::AssetBundle::AllLoaded().empty(); }));
  EXPECT_TRUE(world.FramesUntil([] { return engine::AssetBundle::AllLoaded().empty(); }));
  EXPECT_EQ(Shown(), "");
}

TEST_F(AssetScenesTest, ABundleThatIsLoadedAlreadyIsLoadedAnew) {
  world.AddPackageFile("AssetBundle/G/Android/ota+hero", world.Bundle("ota+hero", {{"hat.txt", ""}}));
  Play("BundleMultipleLoadTest1", R"({"characterBundle": "ota+hero"})").Send("Test");
  EXPECT_EQ(world.log.Count("asset bundle ota+hero already loaded"), 1);
  EXPECT_EQ(world.log.Count("hat.txt"), 1);
}

}  // namespace
