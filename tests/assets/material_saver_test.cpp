// Greying out images and figures.
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/scene/transform.h"
#include "engine/ui/image.h"
#include "support/asset_world.h"
#include "util/skeleton/skeleton_material_saver.h"
#include "util/sprites/sprite_reference.h"

namespace {

using namespace engine;

// Puts graphics below a root, lets a saver on that root exchange their materials, and checks that
// the originals come back. Images choose between two grey materials by their sprite, while
// skeleton figures are also frozen and later released. The last test looks at freezing alone,
// through the corners of a figure's mesh.
class MaterialSaverTest : public testing::Test {
 protected:
  MaterialSaverTest() {
    world.AddBundle("static+materials", {{"gray.mat", "{}"}, {"split.mat", "{}"}, {"note.txt", ""}});
    world.Start();
  }
  // This runs before the world is destroyed, so the cached materials go while the asset system
  // they came from still exists.
  ~MaterialSaverTest() override { CommonMaterialCache::DestroyInstance(); }

  template <class T>
  T& Child() {
    return SceneObject::CreateRect("child", &root.Place()).Add<T>();
  }
  static std::string MaterialOf(const Graphic& graphic) {
    return graphic.GetMaterial() ? graphic.GetMaterial()->Name() : "";
  }
  static std::shared_ptr<Sprite> NewSprite() {
    return std::make_shared<Sprite>(std::make_shared<Texture>(4, 2));
  }

  AssetWorld world;
  SceneObject& root = SceneObject::CreateRect("root");
};

TEST_F(MaterialSaverTest, EachImageGetsTheGreyThatItsSpriteNeeds) {
  auto& image = Child<Image>();
  auto& raw = Child<RawImage>();
  auto& saver = root.Add<MaterialSaver>();
  // The note exists in the bundle, but as a text. One unusable name is enough to leave the images
  // as they are.
  saver.ReplaceMaterial("gray", "note");
  EXPECT_EQ(MaterialOf(image), "") << "one of the two is no material";
  saver.ReplaceMaterial("gray", "split");
  EXPECT_EQ(MaterialOf(image), "gray");
  EXPECT_EQ(MaterialOf(raw), "") << "raw images count only where there are no images";

  const auto sprite = NewSprite();
  // The separate alpha texture is what makes the image need the second material instead of the
  // first.
  sprite->alphaTexture = std::make_shared<Texture>(4, 2);
  image.SetSprite(sprite);
  image.Object().Add<SpriteReference>().SetSpriteName("another");
  EXPECT_EQ(MaterialOf(image), "split");
  DestroyNow(&saver);
  EXPECT_EQ(MaterialOf(image), "");
}

TEST_F(MaterialSaverTest, FiguresGetTheirMaterialAndTheirMotionBack) {
  auto& moving = Child<SkeletonGraphic>();
  auto& animator = moving.Object().Add<Animator>();
  // A speed other than 1 shows that the remembered value returns, not just a usual one.
  animator.speed = 2;
  moving.SetMaterial(AssetManager::Instance().LoadMaterial("split"));
  auto& still = Child<SkeletonGraphic>();
  // This figure is frozen before the saver comes, so restoring must leave it frozen.
  still.SetFrozen(true);
  auto& gone = Child<SkeletonGraphic>();

  auto& saver = root.Add<SkeletonMaterialSaver>();
  saver.ReplaceMaterial("gray", "split");
  saver.InitFreeze();
  saver.Freeze();
  EXPECT_EQ(MaterialOf(moving), "gray");
  EXPECT_EQ(animator.speed, 0);
  // One figure disappears between freezing and restoring, and the saver has to pass over it.
  DestroyNow(&gone.Object());
  saver.RestoreMaterials();
  EXPECT_EQ(MaterialOf(moving), "split");
  EXPECT_EQ(animator.speed, 2);
  EXPECT_TRUE(still.IsFrozen());
}

TEST_F(MaterialSaverTest, AFiguresPicturesFollowItsBonesUnlessItIsFrozen) {
  auto& figure = Child<SkeletonGraphic>();
  Transform& arm = SceneObject::Create("arm").Place();
  arm.SetParent(&figure.Place());
  // The sprite is 4 wide and centred on its bone, so its left corner lies 2 before the arm: 10
  // gives 8 and 20 gives 18. Once frozen it stays at 18, where 30 would give 28.
  figure.slots = {{&arm, NewSprite()}};
  const auto cornerWithArmAt = [&](float x) {
    arm.SetLocalPosition({x, 0, 0});
    world.Frames(1);
    return figure.Mesh().Vertices()[0].position.x;
  };
  EXPECT_NEAR(cornerWithArmAt(10), 8, 0.001f);
  EXPECT_NEAR(cornerWithArmAt(20), 18, 0.001f);
  figure.SetFrozen(true);
  EXPECT_NEAR(cornerWithArmAt(30), 18, 0.001f);
}

}  // namespace
