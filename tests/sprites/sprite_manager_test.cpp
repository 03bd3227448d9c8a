// Showing sprites by name, and giving back what nobody shows.
#include "util/sprites/sprite_manager.h"

#include <gtest/gtest.h>

#include "engine/scene/transform.h"
#include "engine/ui/image.h"
#include "support/asset_world.h"
#include "util/sprites/sprite_reference.h"

namespace {

// Makes a blank picture that is recognised by its width alone, so each picture in these tests
// needs a width of its own. Zero is left for "no picture".
std::string Picture(int width) {
  const engine::Texture texture(width, 4);
  const std::vector<uint8_t> png = texture.EncodePng();
  return {png.begin(), png.end()};
}

// Builds the JSON of a prefab with a single component. The name map and the atlases have the same
// form: a list called allSprites.
std::string Atlas(const std::string& component, const std::string& sprites) {
  return R"({"components": [{"type": ")" + component + R"(", "fields": {"allSprites": [)" + sprites + "]}}]}";
}

// Checks the sprite manager against a small world with one bundle: a map from sprite names to
// atlases, two atlases and five pictures. "gold" stands in the map twice, and the tests rely on
// the first entry, atlas_a, being used. "portrait" is not in the map, so it is loaded as a texture
// of its own. The world has to be started before the manager is initialised, because the manager
// loads its map from there.
class SpriteManagerTest : public testing::Test {
 protected:
  SpriteManagerTest() {
    world.AddBundle(
        "static+sprites",
        {{"SpriteNameMap.prefab", Atlas("SpriteNameMap", R"(
                       {"spriteName": "gold", "prefabPath": "atlas_a"}, {"spriteName": "wood", "prefabPath": "atlas_a"},
                       {"spriteName": "gold", "prefabPath": "atlas_b"}, {"spriteName": "stone", "prefabPath": "atlas_b"},
                       {"spriteName": "sp_icon_missing_2", "prefabPath": "atlas_b"})")},
         {"atlas_a.prefab", Atlas("SpriteList", R"({"spriteName": "gold", "sprite": "picture_gold"},
                                                               {"spriteName": "wood", "sprite": "picture_wood"})")},
         {"atlas_b.prefab", Atlas("SpriteList", R"({"spriteName": "stone", "sprite": "picture_stone"},
                                          {"spriteName": "sp_icon_missing_2", "sprite": "picture_missing"})")},
         {"picture_gold.png", Picture(1)},
         {"picture_wood.png", Picture(2)},
         {"picture_stone.png", Picture(3)},
         {"picture_missing.png", Picture(4)},
         {"portrait.png", Picture(5)}});
    world.Start();
    sprites.Initialize(nullptr);
  }
  // The manager is a singleton and has to go here, while the world whose assets it holds still
  // exists. Otherwise its counts and atlases would also reach the next test.
  ~SpriteManagerTest() override { SpriteManager::DestroyInstance(); }

  engine::Image& NewImage() { return engine::SceneObject::CreateRect("image").Add<engine::Image>(); }

  /// The width of the shown picture tells which one it is.
  static int Shown(const engine::Image& image) {
    return image.GetSprite() ? image.GetSprite()->GetTexture()->Width() : 0;
  }

  AssetWorld world;
  SpriteManager& sprites = SpriteManager::Instance();
};

}  // namespace

// While the atlas of "gold" is loading, the image shows the placeholder of width 4 and not the
// default "stone". The callback hears of both pictures, hence {4, 1}. "wood" adds a third call at
// once. The call without a target adds none, so three remain.
TEST_F(SpriteManagerTest, ShowsAPlaceholderUntilTheSpriteIsThere) {
  engine::Image& image = NewImage();
  std::vector<int> seen;
  const auto note = [&seen](const std::shared_ptr<engine::Sprite>& sprite) {
    seen.push_back(sprite->GetTexture()->Width());
  };
  sprites.LoadSprite("gold", image, "stone", note);
  EXPECT_EQ(Shown(image), 4);
  world.Frames(4);
  EXPECT_EQ(Shown(image), 1);
  EXPECT_EQ(seen, (std::vector<int>{4, 1}));
  sprites.LoadSprite("wood", image, "stone", note);
  EXPECT_EQ(Shown(image), 2) << "its atlas is loaded, so it is there at once";
  sprites.LoadSprite("", image, "gold");
  EXPECT_EQ(Shown(image), 1) << "an empty name stands for the default";
  sprites.LoadSprite("gold", Ref<engine::Image>(), "stone", note);
  EXPECT_EQ(seen.size(), 3u);
}

// ReadNextAtlas loads one atlas at a time and returns false when none is left. Reading ahead
// counts as no use, so UnloadUnused drops both atlases and they have to be read again.
TEST_F(SpriteManagerTest, AnAtlasThatWasReadAheadNeedsNoPlaceholder) {
  const auto readAll = [this] {
    int count = 0;
    while (sprites.ReadNextAtlas()) ++count;
    return count;
  };
  EXPECT_EQ(readAll(), 2);
  AssetManager::Instance().UnloadUnused();
  EXPECT_EQ(readAll(), 2) << "nobody had shown them";
  engine::Image& image = NewImage();
  sprites.LoadSprite("gold", image, "stone");
  EXPECT_EQ(Shown(image), 1);
}

// Asking again for the sprite that an image already shows must not count twice, or its atlas could
// never be released. An atlas without users stays until a later Tick, here one of a little over a
// second.
TEST_F(SpriteManagerTest, CountsWhoShowsWhat) {
  engine::Image& image = NewImage();
  sprites.LoadSprite("gold", image, "");
  world.Frames(4);
  sprites.LoadSprite("gold", image, "");
  EXPECT_EQ(sprites.GetAtlas("gold")->RefCount("gold"), 1);
  sprites.LoadSprite("stone", image, "");
  world.Frames(4);
  EXPECT_EQ(sprites.GetAtlas("gold")->RefCount("gold"), 0);
  sprites.Tick(1.1f);
  EXPECT_EQ(sprites.GetAtlas("gold"), nullptr) << "nobody shows a sprite of it any more";
  ASSERT_NE(sprites.GetAtlas("stone"), nullptr);
  sprites.UnLoadSprite(image);
  EXPECT_EQ(Shown(image), 3) << "the picture stays";
  sprites.Tick(1.1f);
  EXPECT_EQ(sprites.GetAtlas("stone"), nullptr);
}

// An inactive target has to give its sprite back just like an active one. The count is read after
// one more frame, and without a Tick the atlas is still there to be asked.
TEST_F(SpriteManagerTest, DestroyedTargetsGiveTheirSpritesBack) {
  for (const bool isActive : {true, false}) {
    engine::Image& image = NewImage();
    image.Object().SetActive(isActive);
    sprites.LoadSprite("gold", image, "");
    world.Frames(4);
    EXPECT_EQ(sprites.GetAtlas("gold")->RefCount("gold"), 1);
    engine::DestroyNow(&image.Object());
    world.Frames(1);
    EXPECT_EQ(sprites.GetAtlas("gold")->RefCount("gold"), 0);
  }
}

// The last request decides, not the last arrival. Without that, "portrait" would replace "stone"
// within the four frames.
TEST_F(SpriteManagerTest, AnEarlierSpriteThatArrivesLateIsNotShown) {
  engine::Image& image = NewImage();
  sprites.LoadSprite("portrait", image, "");  // a texture of its own, still on its way
  sprites.LoadSprite("stone", image, "");     // its atlas came with the placeholder
  EXPECT_EQ(Shown(image), 3);
  world.Frames(4);
  EXPECT_EQ(Shown(image), 3);
}

TEST_F(SpriteManagerTest, KeepsATextureOfItsOwnForAMinute) {
  engine::Image& image = NewImage();
  sprites.LoadSprite("portrait", image, "");
  world.Frames(4);
  EXPECT_EQ(Shown(image), 5);
  sprites.UnLoadSprite(image);
  const auto isHeld = [] {
    return std::ranges::any_of(AssetManager::Instance().DumpAssetRefCount(), [](const auto& asset) {
      return asset.assetPath == "portrait" && asset.refCount > 0;
    });
  };
  // The time runs from UnLoadSprite. At 59 seconds the texture is still held, at 61 it is not.
  // Tick is needed both times because that is where the manager looks.
  engine::Step(59);
  sprites.Tick(1);
  EXPECT_TRUE(isHeld());
  engine::Step(2);
  sprites.Tick(1);
  EXPECT_FALSE(isHeld());
}

TEST_F(SpriteManagerTest, ClearForgetsAtlasesAndReadsTheMapAgain) {
  engine::Image& image = NewImage();
  EXPECT_NE(sprites.LoadSprite("gold"), nullptr);
  EXPECT_EQ(sprites.LoadSprite("portrait"), nullptr) << "at once only from atlases";
  sprites.LoadSprite("gold", image, "");
  // The image keeps its picture, but the manager no longer has the atlas that counted it. When
  // "wood" then replaces "gold", the give-back meets a newly loaded atlas whose count is 0 and
  // must not fall below that.
  sprites.Clear();
  EXPECT_EQ(sprites.GetAtlas("gold"), nullptr);
  EXPECT_EQ(Shown(image), 1);
  EXPECT_NE(sprites.LoadSprite("wood"), nullptr);
  sprites.LoadSprite("wood", image, "");  // gives "gold" back, which no atlas counts now
  EXPECT_EQ(sprites.GetAtlas("gold")->RefCount("gold"), 0);
}

// Makes a bundle known that is on the server but not on the device: the file with its MD5, its
// update type, and an entry in the asset table. The type map is regenerated and the config
// reloaded only after these changes, because both are built from them.
TEST_F(SpriteManagerTest, WhileItsBundleIsDownloadedASmallImageShowsTheDefault) {
  const std::string bundle = world.Bundle("ota+heroes", {{"hero.png", Picture(6)}});
  world.server->files["http://cdn/assets/bundle/1/R/Android/ota%2Bheroes"] = bundle;
  AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
  auto remote = synchro.GetRemoteBundleMd5s("R");
  remote["ota+heroes"] = Md5Utils::GetMd5(bundle);
  synchro.SetRemoteBundleMd5s("R", remote);
  synchro.SetBundleUpdateType("R", "ota", {"ota+heroes"});
  synchro.RegenerateBundleTypeMap();
  const std::string table = "GameAssets/AssetBundle/R/Android/bundle_assets_R.json";
  Json assets = Json::Parse(world.device.Read(table));
  assets.Set("hero", "ota+heroes");
  world.device.Write(table, assets.Write());
  AssetManager::Instance().ReloadConfig();

  engine::Image& small = NewImage();
  engine::Image& large = NewImage();
  // 256 by 256 still counts as small, 300 by 100 does not. The second has the smaller area, so it
  // is not the area that decides. The small image shows the default "gold" of width 1, the large
  // one the placeholder of width 4.
  small.Rectangle().SetSizeDelta({256, 256});
  large.Rectangle().SetSizeDelta({300, 100});
  sprites.LoadSprite("hero", small, "gold");
  sprites.LoadSprite("hero", large, "gold");
  EXPECT_EQ(Shown(small), 1);
  EXPECT_EQ(Shown(large), 4);
  EXPECT_TRUE(world.FramesUntil([&] { return Shown(small) == 6 && Shown(large) == 6; }));
  // Both images wait for the same download, so the bundle is requested only once.
  EXPECT_EQ(world.server->requests.size(), 1u);
}
