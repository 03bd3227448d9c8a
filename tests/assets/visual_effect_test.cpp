// Effects: their particles, their times and their way back into the pool.
#include "framework/assets/visual_effect.h"

#include <gmock/gmock.h>

#include "engine/time.h"
#include "support/asset_world.h"

namespace {

// Drives effects through a creater: a request loads a template, takes an object from a named pool
// and puts it below the parent, and destroying the creater's effect gives the object back. Loading
// takes frames, so the tests wait for the done state before they touch the effect. The last test
// runs a particle system alone, without creater or pool.
constexpr const char* Smoke = R"({"components": [
  {"type": "SimpleVisualEffect", "fields": {"delay": 1, "autoPlay": true}},
  {"type": "ParticleSystem", "fields": {"rate": 100, "lifetime": 99, "duration": 99}}]})";

class VisualEffectTest : public testing::Test {
 protected:
  VisualEffectTest() {
    world.AddBundle("static+effects", {{"spark.prefab", "{}"}, {"smoke.prefab", Smoke}});
    world.Start();
  }
  ~VisualEffectTest() override {
    // The effect has to go back before the pools are released and their manager is destroyed.
    creater.Destroy();
    GameObjectPoolManager::Instance().Release();
    GameObjectPoolManager::DestroyInstance();
  }

  bool IsMade() {
    return world.FramesUntil([this] { return creater.GetCreateState() == EffectCreater::CreateState::done; });
  }

  AssetWorld world;
  engine::Transform* parent = &engine::SceneObject::Create("parent").Place();
  EffectCreater creater;
};

TEST_F(VisualEffectTest, RunsForItsTimeAndGoesBackToItsPoolOnce) {
  creater.Create("Vfx/spark", "battle", parent, engine::Vector3(5, 0, 0), false);
  EXPECT_EQ(creater.GetCreateState(), EffectCreater::CreateState::creating);
  ASSERT_TRUE(IsMade());
  engine::SceneObject* object = creater.Effect()->AttachedObject();
  EXPECT_EQ(object->Place().LocalPosition(), engine::Vector3(5, 0, 0));
  creater.Effect()->SetDuration(1);
  engine::Step(0.9f);
  EXPECT_TRUE(object->ActiveInHierarchy());
  // After 1.1 s the duration of 1 s is over, and the effect has switched its object off without
  // being told.
  engine::Step(0.2f);
  EXPECT_FALSE(object->ActiveInHierarchy());

  // The effect has already ended by itself. If this put the object back a second time, the pool
  // would hand it out twice, and the second Create below would return the same object again.
  creater.Destroy();
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("battle");
  EXPECT_EQ(pool.Create("spark", parent), object);
  EXPECT_NE(pool.Create("spark", parent), object);
}

TEST_F(VisualEffectTest, WhatNobodyWantsAnyMoreIsNotShown) {
  creater.Create("Vfx/spark", "battle", parent, false);
  creater.Destroy();
  EXPECT_EQ(creater.GetCreateState(), EffectCreater::CreateState::none);
  auto hasty = std::make_unique<EffectCreater>();
  hasty->Create("Vfx/spark", "battle", parent, false);
  // Replaces a request that is still loading, and the reset then drops the new one too. Neither
  // may leave an object below the parent once the frames have passed.
  hasty->Create("Vfx/spark", "battle", parent, false);
  hasty.reset();
  world.Frames(6);
  EXPECT_EQ(parent->ChildCount(), 0);
}

TEST_F(VisualEffectTest, ParticlesBeginAfterTheDelayAndRunAtTheEffectsSpeed) {
  creater.Create("Vfx/smoke", "battle", parent, false);
  ASSERT_TRUE(IsMade());
  const auto* particles = creater.Effect()->AttachedObject()->Get<engine::ParticleSystem>();
  // Particles live for 99 s, so none fades during the test and the growth of the count equals the
  // births.
  const auto birthsInASecond = [&](float speed) {
    creater.Effect()->SetPlaySpeed(speed);
    const int before = particles->ParticleCount();
    world.Frames(50);
    return particles->ParticleCount() - before;
  };
  // The first second falls into the effect's delay of 1 s; the few births allowed are for frames
  // beyond its end.
  EXPECT_LT(birthsInASecond(1), 8);
  EXPECT_NEAR(birthsInASecond(1), 100, 4);
  EXPECT_NEAR(birthsInASecond(2), 200, 4);
  // The speed scales the rate: 100 births a second at a quarter of the speed make 25.
  EXPECT_NEAR(birthsInASecond(0.25f), 25, 4);
  creater.Effect()->Stop();
  EXPECT_EQ(particles->ParticleCount(), 0);
}

TEST(ParticleSystem, ParticlesAreBornAndFade) {
  auto& particles = engine::SceneObject::Create("smoke").Add<engine::ParticleSystem>();
  particles.rate = 10;
  particles.lifetime = 0.5f;
  particles.Simulate(0.4f);
  EXPECT_NEAR(particles.ParticleCount(), 4, 1);
  particles.Stop();
  // 0.6 s is longer than the lifetime of 0.5 s, so the last particle born before the stop is gone
  // too.
  particles.Simulate(0.6f, true, false);
  EXPECT_FALSE(particles.IsShowing());
  engine::UnloadScene();
}

}  // namespace
