// Objects from templates, pools of them, effects and sounds.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/audio/audio_source.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/sound_manager.h"
#include "framework/core/visual_effect.h"
#include "support/asset_world.h"
#include "support/wave_file.h"

namespace {

constexpr const char* kBox = R"({"transform": {"position": [1, 2, 3]}, "children": [{"name": "lid"}]})";

class ObjectCreationTest : public testing::Test {
 protected:
  ObjectCreationTest() {
    world.AddBundle("static+boxes", {{"box.prefab", kBox}, {"spark.prefab", kBox}, {"tone.wav", WaveFile(0.2f)}});
    world.AddResource("ResourcesPath.json", R"({"audio": "Audio"})");
    world.AddResource("Audio.json", R"([{"name": "tone", "delay": 9}, {"name": "tone", "delay": 0.1},
                                        {"name": "hum", "looping": true}, {"name": "kept", "autoDelete": false}])");
    world.Start();
    parent = &engine::SceneObject::Create("parent").Place();
    parent->Object().SetLayer(7);
  }
  ~ObjectCreationTest() override {
    SoundManager::Instance().Reset();
    SoundManager::DestroyInstance();
    GameObjectPoolManager::Instance().Release();
    GameObjectPoolManager::DestroyInstance();
  }

  bool IsLoaded() const { return !engine::AssetBundle::AllLoaded().empty(); }

  AssetWorld world;
  engine::Transform* parent;
};

TEST_F(ObjectCreationTest, ATemplateStaysLoadedAsLongAsItsCopy) {
  GameObjectCreateHelper helper;
  Ref<engine::SceneObject> box;
  helper.CreateGameObject("Prefab/box", parent, [&](engine::SceneObject* made) { box = made; });
  EXPECT_FALSE(box);
  world.Frames(3);
  ASSERT_TRUE(box);
  EXPECT_EQ(box->Place().Parent(), parent);
  EXPECT_EQ(box->Place().LocalPosition(), engine::Vector3(1, 2, 3));
  EXPECT_EQ(box->Place().Child(0).Object().Layer(), 7);
  AssetManager::Instance().UnloadUnused();
  EXPECT_TRUE(IsLoaded());
  engine::Destroy(box);  // by the engine's own means
  world.Frames(2);
  AssetManager::Instance().UnloadUnused();
  EXPECT_FALSE(IsLoaded());
}

TEST_F(ObjectCreationTest, WhatIsStillLoadingGoesWithItsOwner) {
  {
    GameObjectCreateHelper helper;
    helper.CreateGameObject("box", [](engine::SceneObject*) { FAIL(); });
  }
  world.Frames(3);
  GameObjectCreateHelper helper;
  bool isAnswered = false;
  helper.CreateGameObject("nothing", [&](engine::SceneObject* made) { isAnswered = made == nullptr; });
  world.Frames(2);
  EXPECT_TRUE(isAnswered);
  EXPECT_EQ(GameObjectCreateHelper::CreateUIGameObject("nothing"), nullptr);
}

TEST_F(ObjectCreationTest, APoolServesTheUrgentFirstAndOneInAFrame) {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
  pool.AddRouteMapping("box", "Prefab/box");
  std::string order;
  const auto record = [&order](engine::SceneObject* go, const std::any& name) {
    order += go != nullptr ? std::any_cast<char>(name) : '!';
  };
  pool.Create("box", parent, record, 'a', 1);
  const auto dropped = pool.Create("box", parent, record, 'b', 9);
  pool.Create("box", parent, record, 'c', 5);
  pool.Create("box", parent, record, 'd', 0, true);
  dropped->cancel = true;
  world.Frames(3);
  EXPECT_EQ(order, "dc");
  world.Frames(1);
  EXPECT_EQ(order, "dca");
  EXPECT_EQ(pool.Create("unknown", parent, record), nullptr);
}

TEST_F(ObjectCreationTest, APoolUsesItsObjectsAgain) {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
  pool.AddRouteMapping("box", "Prefab/box");
  engine::SceneObject* box = pool.Create("box", parent);
  ASSERT_NE(box, nullptr);
  EXPECT_EQ(box->Place().LocalPosition(), engine::Vector3(0));
  pool.Destroy(box);
  EXPECT_FALSE(box->ActiveInHierarchy());
  EXPECT_EQ(pool.Create("box", parent), box);
  box->SetName("mine now");
  pool.Destroy(box);
  EXPECT_NE(pool.Create("box", parent), box);
  pool.ClearCache();
  EXPECT_EQ(pool.Create("box", parent), nullptr);
}

TEST_F(ObjectCreationTest, APoolAnswersThoseWhoWaitForABrokenTemplate) {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
  pool.AddRouteMapping("nothing", "nothing");
  int failures = 0;
  for (int i = 0; i < 2; ++i) {
    pool.Create("nothing", parent, [&](engine::SceneObject* go, const std::any&) { failures += go == nullptr; });
  }
  world.Frames(3);
  EXPECT_EQ(failures, 2);
}

TEST_F(ObjectCreationTest, AnEffectRunsForItsTimeAndGoesBackToItsPool) {
  EffectCreater creater;
  creater.Create("Vfx/spark", "battle", parent, engine::Vector3(5, 0, 0), false);
  EXPECT_EQ(creater.GetCreateState(), EffectCreater::CreateState::creating);
  world.Frames(4);
  ASSERT_EQ(creater.GetCreateState(), EffectCreater::CreateState::done);
  engine::SceneObject* object = creater.Effect()->AttachedObject();
  EXPECT_EQ(object->Place().LocalPosition(), engine::Vector3(5, 0, 0));
  creater.Effect()->SetDuration(1);
  engine::Step(0.9f);
  EXPECT_TRUE(object->ActiveInHierarchy());
  engine::Step(0.2f);
  EXPECT_FALSE(object->ActiveInHierarchy());
  EXPECT_EQ(GameObjectPoolManager::Instance().GetPool("battle").Create("spark", parent), object);

  creater.Destroy();
  creater.Create("Vfx/spark", "battle", parent, false);
  creater.Destroy();
  EXPECT_EQ(creater.GetCreateState(), EffectCreater::CreateState::none);
  world.Frames(3);
  EXPECT_EQ(creater.Effect(), nullptr);
}

TEST_F(ObjectCreationTest, ParticlesAreBornFlyAndFade) {
  auto& particles = engine::SceneObject::Create("smoke").Add<engine::ParticleSystem>();
  particles.rate = 10;
  particles.lifetime = 0.5f;
  particles.Simulate(0.4f);
  EXPECT_NEAR(particles.ParticleCount(), 4, 1);
  particles.Stop();
  particles.Simulate(0.6f, true, false);
  EXPECT_FALSE(particles.IsShowing());
}

TEST_F(ObjectCreationTest, ASoundBeginsWhenItsClipHasArrivedAndEndsByItself) {
  SoundManager& sounds = SoundManager::Instance();
  sounds.Initialize(nullptr);
  const Ref<ISoundEffect> tone = sounds.Create("tone", parent);
  ASSERT_TRUE(tone);
  world.Frames(2);
  EXPECT_TRUE(tone->IsPlaying());
  engine::Step(0.25f);  // 0.1 s of delay, 0.2 s of sound
  EXPECT_TRUE(tone->IsPlaying());
  engine::Step(0.2f);
  EXPECT_FALSE(tone);
  EXPECT_EQ(sounds.Create("unknown", parent), nullptr);
}

TEST_F(ObjectCreationTest, MusicHasAVolumeOfItsOwn) {
  SoundManager& sounds = SoundManager::Instance();
  sounds.Initialize(nullptr);
  sounds.SetBgmVolume(0.5f);
  sounds.PlayBGM("tone");
  const auto music = engine::FindActive("tone");
  const Ref<ISoundEffect> effect = sounds.Create("tone", parent);
  sounds.SetSfxVolume(0);
  EXPECT_EQ(effect->Volume(), 0);
  EXPECT_EQ(music->Get<ISoundEffect>()->Volume(), 0.5f);
  sounds.StopBGM();
  world.Frames(1);
  EXPECT_FALSE(music);
}

}  // namespace
