// Scene objects: when hooks run, how trees are copied and destroyed, where things stand.
#include <gtest/gtest.h>

#include "base/json.h"
#include "engine/frame.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

std::string calls;

struct Probe : Component {
  std::string label = "p";
  Ref<SceneObject> other;
  void Note(const char* hook) { calls += label + "." + hook + " "; }
  void OnAwake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void OnBegin() override { Note("begin"); }
  void OnFrame() override { Note("frame"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }
  void OnPing(int by) { calls += label + ".ping" + std::to_string(by) + " "; }

  static void Describe(ComponentDescription<Probe>& type) {
    type.Field("label", &Probe::label);
    type.Field("other", &Probe::other);
    type.Message("OnPing", &Probe::OnPing);
  }
};
REGISTER_COMPONENT(Probe);

class Scene : public testing::Test {
 protected:
  void SetUp() override { calls.clear(); }
  void TearDown() override {
    UnloadScene();
    Step(0);
  }
  static std::string Take() { return std::exchange(calls, {}); }
};

TEST_F(Scene, HooksRunInOrderAndOnlyOnce) {
  SceneObject& object = SceneObject::Create("a");
  Probe& probe = object.Add<Probe>();
  EXPECT_EQ(Take(), "p.awake p.enable ");
  Step(0.1f);
  EXPECT_EQ(Take(), "p.begin p.frame ");
  object.SetActive(false);
  Step(0.1f);
  object.SetActive(true);
  Step(0.1f);
  EXPECT_EQ(Take(), "p.disable p.enable p.frame ");
  probe.SetEnabled(false);
  const Ref<Probe> handle = &probe;
  Destroy(&object);
  EXPECT_TRUE(handle);
  Step(0.1f);
  EXPECT_EQ(Take(), "p.disable p.destroy ");
  EXPECT_FALSE(handle);
  EXPECT_THROW(handle->Note(""), NoneError);
}

TEST_F(Scene, TemplatesAreCopiedWithTheirSettingsAndReferencesInside) {
  const Json tree = Json::Parse(R"({"name": "window", "children": [
      {"name": "row", "components": [{"type": "Probe", "fields": {"label": "r", "other": "../title"}}]},
      {"name": "title", "rect": {"size": [40, 10]}},
      {"name": "hidden", "active": false, "components": [{"type": "Probe"}, {"type": "Nonsense"}]}]})");
  const auto original = ReadTemplate(tree, "window");
  EXPECT_EQ(Take(), "");
  SceneObject& copy = Instantiate(*original);
  EXPECT_EQ(Take(), "r.awake r.enable ");
  const Probe& probe = *copy.GetInChildren<Probe>();
  EXPECT_EQ(probe.other, &copy.Place().Find("title")->Object());
  EXPECT_EQ(RectOf(*probe.other)->Size(), Vector2(40, 10));
  SceneObject& second = Instantiate(copy);
  EXPECT_EQ(second.GetInChildren<Probe>()->other, &second.Place().Find("title")->Object());
  EXPECT_EQ(copy.GetAllInChildren<Probe>(true).size(), 2u);
  Take();
  copy.Place().Find("hidden")->Object().SetActive(true);
  EXPECT_EQ(Take(), "p.awake p.enable ");
}

struct SelfDestroying : Component {
  void OnEnable() override {
    DestroyNow(&Object());
    survived = Object().Name();  // the memory is still there
  }
  static inline std::string survived;
};

TEST_F(Scene, AnObjectMayDestroyItselfInsideItsHook) {
  SceneObject& object = SceneObject::Create("suicidal");
  const Ref<SceneObject> handle = &object;
  object.Add<SelfDestroying>();
  EXPECT_FALSE(handle);
  EXPECT_EQ(SelfDestroying::survived, "suicidal");
}

TEST_F(Scene, MessagesReachInactiveObjectsToo) {
  SceneObject& object = SceneObject::Create();
  object.SetActive(false);
  object.Add<Probe>();
  object.Send("OnPing", 7);
  object.Send("OnNothing");
  EXPECT_EQ(Take(), "p.ping7 ");
}

TEST_F(Scene, NewParentsKeepThePlaceInTheSceneOrTheLocalOne) {
  Transform& parent = SceneObject::Create("parent").Place();
  parent.SetPosition({10, 0, 0});
  parent.SetLocalScale({2, 2, 2});
  Transform& world = SceneObject::Create("world").Place();
  Transform& local = SceneObject::Create("local").Place();
  world.SetPosition({1, 2, 3});
  local.SetPosition({1, 2, 3});
  world.SetParent(&parent, true);
  local.SetParent(&parent, false);
  EXPECT_TRUE(IsNearlyEqual(world.Position(), {1, 2, 3}));
  EXPECT_TRUE(IsNearlyEqual(local.Position(), {12, 4, 6}));
  parent.SetParent(&local);  // a circle is refused
  EXPECT_EQ(parent.Parent(), nullptr);
  local.SetAsFirstSibling();
  EXPECT_EQ(parent.Child(0).Object().Name(), "local");
}

TEST_F(Scene, RectanglesFollowTheirParent) {
  auto* outer = RectOf(SceneObject::CreateRect("outer"));
  outer->SetSizeDelta({200, 100});
  auto* inner = RectOf(SceneObject::CreateRect("inner", outer));
  inner->SetAnchors({0, 0}, {1, 0.5f});
  inner->SetOffsets({10, 5}, {-10, -5});
  EXPECT_EQ(inner->Size(), Vector2(180, 40));
  EXPECT_TRUE(IsNearlyEqual(inner->WorldCorners()[0], {-90, -45, 0}));
  outer->SetSizeDelta({400, 100});
  EXPECT_EQ(inner->Size(), Vector2(380, 40));
  inner->SetLocalPosition({0, 0, 0});
  EXPECT_TRUE(IsNearlyEqual(inner->Position(), {0, 0, 0}));
}

}  // namespace
}  // namespace engine
