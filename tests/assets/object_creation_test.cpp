// Objects from templates, and pools of them.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/game_object_pool.h"
#include "support/asset_world.h"

namespace {

// Brings copies of one small template into the scene in two ways: through a helper that owns its
// pending requests, and through named pools that queue requests and hand out returned objects
// again. Calls with a callback answer in a later frame, so the tests step the world before they
// look; a pool asked without one returns the object directly. The pools belong to a singleton,
// which the fixture releases after each test.
constexpr const char* Box = R"({"transform": {"position": [1, 2, 3]}, "children": [{"name": "lid"}]})";

class ObjectCreationTest : public testing::Test {
 protected:
  ObjectCreationTest() {
    world.AddBundle("static+boxes", {{"box.prefab", Box}});
    world.Start();
    parent = &engine::SceneObject::Create("parent").Place();
    // An unusual layer makes it visible whether a copy takes over the layer of its parent.
    parent->Object().SetLayer(7);
  }
  ~ObjectCreationTest() override {
    GameObjectPoolManager::Instance().Release();
    GameObjectPoolManager::DestroyInstance();
  }

  // The fixture has a single bundle, so any loaded bundle is the one with the boxes.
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
  // The layer must reach the lid as well, not only the top object of the copy.
  EXPECT_EQ(box->Place().Child(0).Object().Layer(), 7);
  AssetManager::Instance().UnloadUnused();
  EXPECT_TRUE(IsLoaded());
  engine::Destroy(box);  // by the engine's own means
  world.Frames(2);
  // The copy was not destroyed through the helper, yet its reference must be gone by now, or this
  // sweep would leave the bundle loaded.
  AssetManager::Instance().UnloadUnused();
  EXPECT_FALSE(IsLoaded());
}

TEST_F(ObjectCreationTest, WhatIsStillLoadingGoesWithItsOwner) {
  {
    // The helper ends before the load does, and its callback must then never run, since what it
    // refers to may be gone too.
    GameObjectCreateHelper helper;
    helper.CreateGameObject("box", [](engine::SceneObject*) { FAIL(); });
  }
  world.Frames(3);
  GameObjectCreateHelper helper;
  bool isAnswered = false;
  // A missing template is answered with null, so callbacks have to check what they are given.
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
  // The numbers are priorities. The last request goes first in spite of its 0, because it is
  // marked urgent; b would follow with 9 but is cancelled, so c with 5 and a with 1 remain.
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
  // The template stands at (1, 2, 3), but the pool places its objects at the origin of the parent.
  EXPECT_EQ(box->Place().LocalPosition(), engine::Vector3(0));
  pool.Destroy(box);
  EXPECT_FALSE(box->ActiveInHierarchy());
  EXPECT_EQ(pool.Create("box", parent), box);
  // A returned object that was renamed is not handed out again under its old key.
  box->SetName("mine now");
  pool.Destroy(box);
  EXPECT_NE(pool.Create("box", parent), box);
  pool.ClearCache();
  EXPECT_EQ(pool.Create("box", parent), nullptr);
}

TEST_F(ObjectCreationTest, APoolAnswersThoseWhoWaitForABrokenTemplate) {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
  // The route is known, so the requests are accepted and the failure arrives through the
  // callbacks. Each of the two that wait must get its own answer.
  pool.AddRouteMapping("nothing", "nothing");
  int failures = 0;
  for (int i = 0; i < 2; ++i) {
    pool.Create("nothing", parent,
                [&](engine::SceneObject* go, const std::any&) { failures += go == nullptr; });
  }
  world.Frames(3);
  EXPECT_EQ(failures, 2);
}

TEST_F(ObjectCreationTest, ClearingOnePoolTakesTheIdleObjectsOfAll) {
  GameObjectPool& map = GameObjectPoolManager::Instance().GetPool("map");
  map.AddRouteMapping("box", "Prefab/box");
  map.Destroy(map.Create("box", parent));
  // The idle box of the map pool is destroyed although another pool is cleared. The map pool has
  // to notice this, log it, and make a new box.
  GameObjectPoolManager::Instance().GetPool("battle").ClearCache();
  const Ref<engine::SceneObject> box = map.Create("box", parent);
  world.Frames(1);
  EXPECT_TRUE(box);
  EXPECT_EQ(world.log.Count("externally deleted: box"), 1);
}

TEST_F(ObjectCreationTest, ARequestIsUsedAgainOnlyWhenItsOwnerHasLetGo) {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool("city");
  pool.AddRouteMapping("box", "Prefab/box");
  int made = 0;
  const auto ask = [&] {
    return pool.Create("box", parent, [&](engine::SceneObject*, const std::any&) { ++made; });
  };
  const auto held = ask();
  const std::weak_ptr<GameObjectRequest> forgotten = ask();
  ASSERT_TRUE(world.FramesUntil([&] { return made == 2; }));
  // Nobody outside holds this request any more, so the pool may give it out again.
  EXPECT_EQ(ask(), forgotten.lock());
  ask();
  // Had the held request been reused for the last call, this late cancel would stop that one and
  // the count would end at 3.
  held->cancel = true;
  EXPECT_TRUE(world.FramesUntil([&] { return made == 4; }));
}

}  // namespace
