// Behaviours that fill themselves from a path, and the export settings of templates.
#include <gtest/gtest.h>

#include "engine/scene/transform.h"
#include "game/ui/prefab_export.h"
#include "support/asset_world.h"
#include "util/devtools/auto_generators.h"

namespace {

// Gives a UIPrefabAutoGenerator paths to two small templates and looks at which children its
// object ends up with. SetPrefab does not show its result at once, so Shown first runs some frames
// and then joins the children's names; an empty text means that there are none. The export
// settings are tried on the same object.
class GeneratorTest : public testing::Test {
 protected:
  GeneratorTest() {
    world.AddBundle("static+parts",
                    {{"first.prefab", R"({"name": "first"})"}, {"second.prefab", R"({"name": "second"})"}});
    world.Start();
  }

  std::string Shown() {
    world.Frames(5);
    std::string names;
    for (const auto& child : generator.Place().Children()) {
      names += child->Name();
    }
    return names;
  }

  AssetWorld world;
  // Made after world, by the order of the members, but before the constructor's body adds the
  // bundle and starts the world.
  UIPrefabAutoGenerator& generator = engine::SceneObject::Create("holder").Add<UIPrefabAutoGenerator>();
};

TEST_F(GeneratorTest, OnlyTheLastWishIsShown) {
  generator.SetPrefab("first");
  // No frame runs between the two calls, so the first wish is replaced before it can be shown.
  generator.SetPrefab("second");
  EXPECT_EQ(Shown(), "second");
  generator.SetPrefab("");
  EXPECT_EQ(Shown(), "");
}

TEST_F(GeneratorTest, AnObjectWhoseCallbackFailsIsDestroyed) {
  // The exception must not escape from the frames run in Shown, and the half-prepared object must
  // not stay among the children.
  generator.SetPrefab("first", [](engine::SceneObject*) { throw std::runtime_error("no use"); });
  EXPECT_EQ(Shown(), "");
}

TEST_F(GeneratorTest, ATemplateWithoutAWindowGoesToThePlainFolder) {
  auto& config = generator.Object().Add<UIPrefabExportConfig>();
  EXPECT_EQ(config.UIName(), "");
  EXPECT_EQ(config.exportPath(), "Assets/__UIData/_Resources/Prefab/UI_static/");
}

}  // namespace
