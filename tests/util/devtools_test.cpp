// Developers' tools in the running game.
#include <gmock/gmock.h>

#include "engine/frame.h"
#include "engine/scene/transform.h"
#include "support/asset_world.h"
#include "util/devtools/asset_test_scenes.h"

namespace {

TEST(AssetManagerTester, EverySequenceEndsWithTheCountsThatItShould) {
  AssetWorld world;
  world.AddBundle("static+city", {{"city_terrain.prefab", "{}"}, {"city_tiles.prefab", "{}"}});
  world.Start();
  auto& tester = engine::SceneObject::Create("tester").Add<AssetManagerTester>();
  // References on the ground that each sequence leaves behind. It is loaded from the first one on, so that a
  // creation is over before it can be cancelled.
  const std::vector<int> expected{1, 0, 0, 2, 0, 1, 1, 0, 1, 0};
  int total = 0;
  for (size_t i = 0; i < AssetManagerTester::Sequences().size(); ++i) {
    const auto& sequence = AssetManagerTester::Sequences()[i];
    (tester.*sequence.run)();
    world.Frames(4);
    total += expected[i];
    const auto counts = AssetManager::Instance().DumpAssetRefCount();
    const auto terrain = std::find_if(counts.begin(), counts.end(),
                                      [](const auto& info) { return info.assetPath == "city_terrain"; });
    EXPECT_EQ(terrain == counts.end() ? 0 : terrain->refCount, total) << sequence.text;
  }
}

}  // namespace
