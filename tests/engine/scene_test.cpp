// Scene objects: the life of their components, copies, destruction, placement and lookups.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/json.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "support/scene_test.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// One list for all witnesses, so the order of calls across several components can be compared. It
// lies outside them because it has to outlive those that are destroyed.
std::vector<std::string> calls;

// Deliberately no Component: lookups have to find a component through an unrelated base class.
struct Greeter {
  virtual ~Greeter() = default;
  virtual std::string Greeting() const = 0;
};

/// Writes down what happens to it, and does what a test wants from inside its hooks.
class Witness : public Component, public Greeter {
 public:
  std::string label = "w";
  Ref<SceneObject> friendObject;
  Ref<Witness> friendWitness;
  // Runs inside the hook itself, with the hook's name. That lets a test add components, destroy
  // the object or throw while the engine is in the middle of calling this one.
  std::function<void(const std::string& hook)> onHook;

  std::string Greeting() const override { return label; }
  void Receive(int value) { Note("message " + std::to_string(value)); }

  void OnAwake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void OnBegin() override { Note("begin"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }

  // These names are the keys under "fields" in the templates below, and "Receive" is the name that
  // Send looks for. A copy takes over label and both references, too.
  static void Describe(ComponentDescription<Witness>& type) {
    type.Field("label", &Witness::label);
    type.Field("object", &Witness::friendObject);
    type.Field("witness", &Witness::friendWitness);
    type.Message("Receive", &Witness::Receive);
  }

 private:
  // The entry is written before onHook runs, so a hook that throws or destroys its own object is
  // still on record.
  void Note(const std::string& hook) {
    calls.push_back(label + " " + hook);
    if (onHook) {
      onHook(hook);
    }
  }
};
REGISTER_COMPONENT(Witness);

std::vector<std::string> TakeCalls() {
  return std::exchange(calls, {});
}

class Scene : public SceneTest {
 protected:
  // The list is global and may hold calls from the end of the previous test.
  void SetUp() override { TakeCalls(); }
  void TearDown() override {
    SceneTest::TearDown();
    SetLogHook(nullptr);
  }
};

// Positions that went through rotations and scales carry rounding errors, so a distance below
// 0.0001 counts as equal.
void ExpectAt(Vector3 actual, Vector3 expected) {
  EXPECT_LT(glm::distance(actual, expected), 1e-4f) << actual.x << " " << actual.y << " " << actual.z;
}

}  // namespace

TEST_F(Scene, CallsAComponentFromItsFirstMomentToItsLast) {
  SceneObject& object = SceneObject::Create("one");
  Ref<Witness> witness(&object.Add<Witness>());
  // Both calls come from within Add, before it returns. "begin" waits for the first frame.
  EXPECT_THAT(TakeCalls(), ElementsAre("w awake", "w enable"));
  Step(0.1f);
  EXPECT_THAT(TakeCalls(), ElementsAre("w begin", "w frame", "w late"));
  witness->SetEnabled(false);
  Step(0.1f);
  witness->SetEnabled(true);
  Step(0.1f);
  // Nothing comes from the frame in which the component was disabled, and enabling it again
  // repeats neither "awake" nor "begin".
  EXPECT_THAT(TakeCalls(), ElementsAre("w disable", "w enable", "w frame", "w late"));

  Destroy(&object);
  EXPECT_TRUE(witness) << "destruction waits for the end of the frame";
  Step(0.1f);
  // The object still takes part in the whole frame and gets "disable" and "destroy" after its last
  // "late". The handle then turns false by itself.
  EXPECT_THAT(TakeCalls(), ElementsAre("w frame", "w late", "w disable", "w destroy"));
  EXPECT_FALSE(witness);
}

TEST_F(Scene, WakesWhatIsInactiveOnlyWhenItIsFirstShown) {
  SceneObject& parent = SceneObject::Create("parent");
  parent.SetActive(false);
  SceneObject& child = SceneObject::Create("child");
  // The parent is already inactive here, so the component added next lies in an inactive tree
  // although its own object is active.
  child.Place().SetParent(&parent.Place());
  child.Add<Witness>();
  Step(0.1f);
  EXPECT_THAT(TakeCalls(), ElementsAre());
  parent.SetActive(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("w awake", "w enable"));
  parent.SetActive(false);
  parent.SetActive(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("w disable", "w enable"));
  parent.SetActive(false);
  TakeCalls();
  DestroyNow(&parent);
  // "disable" was sent when the parent was hidden, in the calls dropped above, and isn't repeated
  // on destruction.
  EXPECT_THAT(TakeCalls(), ElementsAre("w destroy"));
}

TEST_F(Scene, NeverTellsOfTheEndWhatWasNeverAwake) {
  SceneObject& object = SceneObject::Create("hidden");
  object.SetActive(false);
  object.Add<Witness>();
  DestroyNow(&object);
  // Calls come in pairs: without "awake" there is no "destroy", so a component may rely in
  // OnDestroy on what OnAwake has set up.
  EXPECT_THAT(TakeCalls(), ElementsAre());
}

TEST_F(Scene, BeginsComponentsThatWereAddedInAFrameBeforeTheirOwnFirstOne) {
  SceneObject& object = SceneObject::Create("maker");
  Witness& maker = object.Add<Witness>();
  maker.label = "a";
  maker.onHook = [&](const std::string& hook) {
    // The count keeps this to one new component. Without it each later frame would add another.
    if (hook == "frame" && object.GetAll<Witness>().size() == 1) {
      object.Add<Witness>().label = "b";
      calls.push_back("made");
    }
  };
  // Drops what the maker logged under its default label when it was added.
  TakeCalls();
  Step(0.1f);
  // The new component wakes inside Add, before its label is set, hence "w". It takes no part in
  // the current frame any more, not even in its late half, and begins in the next one.
  EXPECT_THAT(TakeCalls(), ElementsAre("a begin", "a frame", "w awake", "w enable", "made", "a late"));
  Step(0.1f);
  EXPECT_THAT(TakeCalls(), ElementsAre("b begin", "a frame", "b frame", "a late", "b late"));
}

TEST_F(Scene, CopiesATreeWithItsSettingsAndInnerReferencesBeforeItWakes) {
  // References are written as paths: "door" leads to the child of that name, "/" to the root of
  // the template.
  const auto original = ReadTemplate(Json::Parse(R"({
    "name": "house", "tag": "building", "layer": 3, "transform": {"position": [1, 2, 3]},
    "components": [{"type": "Witness", "fields": {"label": "house", "object": "door", "witness": "door"}}],
    "children": [
      {"name": "door", "components": [{"type": "Witness", "fields": {"label": "door", "witness": "/"}}]},
      {"name": "cellar", "active": false, "components": [{"type": "Witness", "fields": {"label": "cellar"}}]}
    ]})"),
                                     "house");
  EXPECT_THAT(TakeCalls(), ElementsAre()) << "templates never wake";

  SceneObject& copy = Instantiate(*original);
  // The labels are already in place in "awake", so the fields are set before anything wakes. A
  // parent comes before its children, and the inactive cellar stays asleep.
  EXPECT_THAT(TakeCalls(), ElementsAre("house awake", "house enable", "door awake", "door enable"));
  EXPECT_EQ(copy.Tag(), "building");
  EXPECT_EQ(copy.Layer(), 3);
  ExpectAt(copy.Place().Position(), {1, 2, 3});
  const Witness& house = *copy.Get<Witness>();
  EXPECT_EQ(house.friendObject.Get(), &copy.Place().Find("door")->Object());
  // From the house to its door and back: both references have to lead into the copy, not into the
  // template.
  EXPECT_EQ(house.friendWitness->friendWitness.Get(), &house);

  // A living object can be copied like a template, and its inner references are moved over to the
  // new tree in the same way.
  SceneObject& second = Instantiate(copy);
  EXPECT_EQ(second.Get<Witness>()->friendObject.Get(), &second.Place().Find("door")->Object());
}

TEST_F(Scene, KeepsAnOutsideReferenceOfACopy) {
  SceneObject& other = SceneObject::Create("other");
  SceneObject& object = SceneObject::Create("original");
  object.Add<Witness>().friendObject = &other;
  // The target isn't part of the copied tree, so there is no counterpart to switch to and the
  // reference stays as it is.
  EXPECT_EQ(Instantiate(object).Get<Witness>()->friendObject, &other);
}

TEST_F(Scene, DestroysAtOnceFromInsideTheObjectsOwnHooks) {
  // Three different moments: the first and the second come up while Step goes through the
  // components, the third while SetActive switches the object off.
  for (const std::string hook : {"begin", "frame", "disable"}) {
    SceneObject& object = SceneObject::Create("short-lived");
    SceneObject& child = SceneObject::Create("child");
    child.Place().SetParent(&object.Place());
    child.Add<Witness>().label = "child";
    Witness& witness = object.Add<Witness>();
    Ref<SceneObject> handle(&object);
    witness.onHook = [&](const std::string& now) {
      if (now == hook) {
        DestroyNow(&object);
        // Handles are empty as soon as DestroyNow returns, even though the witness is still
        // executing its hook.
        EXPECT_FALSE(handle);
        witness.label = "still in memory";  // the call that runs in here may go on
      }
    };
    TakeCalls();
    Step(0.1f);
    if (hook == "disable") {
      object.SetActive(false);
    }
    EXPECT_FALSE(handle) << hook;
    // The child goes down with its parent exactly once, although the destruction starts in the
    // middle of another pass over the same objects.
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "child destroy"), 1) << hook;
    // One more frame after the destruction, to show that no list of the engine still leads to the
    // destroyed objects.
    Step(0.1f);
  }
}

TEST_F(Scene, ReportsAHookThatThrowsAndGoesOn) {
  std::vector<std::string> reported;
  SetLogHook([&](LogKind kind, std::string_view text, std::string_view) {
    // Other kinds of messages don't matter here and would spoil the exact comparison below.
    if (kind == LogKind::Exception) {
      reported.emplace_back(text);
    }
  });
  SceneObject& object = SceneObject::Create("clumsy");
  object.Add<Witness>().onHook = [](const std::string& hook) {
    if (hook == "frame") {
      throw std::runtime_error("dropped it");
    }
  };
  object.Add<Witness>().label = "next";
  TakeCalls();
  Step(0.1f);
  // The second component on the same object still gets its frame, and the exception is reported
  // once for the one frame that ran.
  EXPECT_THAT(TakeCalls(), testing::Contains("next frame"));
  EXPECT_THAT(reported, ElementsAre(testing::HasSubstr("dropped it")));
}

TEST_F(Scene, FindsComponentsByInterfaceInTheOrderOfTheHierarchy) {
  SceneObject& root = SceneObject::Create("root");
  const auto add = [](SceneObject& parent, const std::string& label, bool isActive) -> SceneObject& {
    SceneObject& child = SceneObject::Create(label);
    child.SetActive(isActive);
    child.Place().SetParent(&parent.Place());
    child.Add<Witness>().label = label;
    return child;
  };
  SceneObject& hidden = add(root, "hidden", false);
  SceneObject& inner = add(hidden, "inner", true);
  add(root, "shown", true);

  // By default a lookup passes over inactive objects and what lies below them, so "shown" comes
  // first. With true, "hidden" does, being the earlier child.
  EXPECT_EQ(root.GetInChildren<Greeter>()->Greeting(), "shown");
  EXPECT_EQ(root.GetInChildren<Greeter>(true)->Greeting(), "hidden");
  std::vector<std::string> greetings;
  for (const Greeter* greeter : root.GetAllInChildren<Greeter>(true)) {
    greetings.push_back(greeter->Greeting());
  }
  // Depth first: "inner" comes right after its parent and before the parent's sibling.
  EXPECT_THAT(greetings, ElementsAre("hidden", "inner", "shown"));
  // The search starts at the object itself, which is active on its own but hidden by its parent.
  // It therefore finds nothing until inactive objects are allowed.
  EXPECT_EQ(inner.GetInParents<Greeter>(), nullptr);
  EXPECT_EQ(inner.GetInParents<Greeter>(true)->Greeting(), "inner");
}

TEST_F(Scene, SendsMessagesToWhoeverKnowsThem) {
  SceneObject& object = SceneObject::Create("deaf");
  object.SetActive(false);
  object.Add<Witness>();
  object.Send("Receive", 3);
  object.Send("Receive", std::string("not a number"));
  object.Send("NobodyKnowsThis");
  // An inactive object that has never woken still receives messages. A wrong type of argument and
  // an unknown name are passed over without an exception.
  EXPECT_THAT(TakeCalls(), ElementsAre("w message 3"));
}

TEST_F(Scene, MovesBetweenParentsInBothForms) {
  SceneObject& parent = SceneObject::Create("parent");
  parent.Place().SetLocalPosition({10, 0, 0});
  parent.Place().SetLocalEulerAngles({0, 0, 90});
  parent.Place().SetLocalScale({2, 2, 2});
  SceneObject& child = SceneObject::Create("child");
  child.Place().SetLocalPosition({1, 2, 3});

  // With true the child keeps its place in the world and its local values are worked out anew. The
  // local scale becomes 0.5 here, since the parent's is 2.
  child.Place().SetParent(&parent.Place(), true);
  ExpectAt(child.Place().Position(), {1, 2, 3});
  ExpectAt(child.Place().LossyScale(), {1, 1, 1});
  // The child's own x axis still points along the world's, which shows that the parent's turn by
  // 90 degrees has been cancelled.
  ExpectAt(child.Place().LocalToWorld() * Vector4(1, 0, 0, 1), {2, 2, 3});
  child.Place().SetParent(nullptr, true);
  ExpectAt(child.Place().LocalPosition(), {1, 2, 3});

  child.Place().SetParent(&parent.Place(), false);
  ExpectAt(child.Place().LocalPosition(), {1, 2, 3});
  // With false the local values stay and the parent's apply: (1, 2, 3) doubled is (2, 4, 6),
  // turned by 90 degrees (-4, 2, 6), and moved by 10 along x.
  ExpectAt(child.Place().Position(), {10 - 4, 2, 6});
}

TEST_F(Scene, ParentsDecideWhetherAMovedObjectIsActive) {
  SceneObject& hidden = SceneObject::Create("hidden");
  hidden.SetActive(false);
  SceneObject& object = SceneObject::Create("moved");
  object.Add<Witness>();
  TakeCalls();
  object.Place().SetParent(&hidden.Place());
  object.Place().SetParent(nullptr);
  // Only the change of the effective state is told. The object had woken before, so no second
  // "awake" comes.
  EXPECT_THAT(TakeCalls(), ElementsAre("w disable", "w enable"));
}

TEST_F(Scene, FollowsItsParentsRectangle) {
  SceneObject& screen = SceneObject::CreateRect("screen");
  RectOf(screen)->SetSize({1000, 600});
  SceneObject& panel = SceneObject::CreateRect("panel", &screen.Place());
  RectTransform& rect = *RectOf(panel);
  // A margin of 50 on each side: 1000 - 100 = 900 and 600 - 100 = 500. The margin stays when the
  // screen grows, so 2000 gives 1900.
  rect.Stretch(50);
  EXPECT_EQ(rect.Size(), Vector2(900, 500));
  RectOf(screen)->SetSize({2000, 600});
  EXPECT_EQ(rect.Size(), Vector2(1900, 500));

  rect.SetAnchors({1, 1}, {1, 1});
  rect.SetPivot({1, 1});
  rect.SetSizeDelta({100, 40});
  rect.SetAnchoredPosition({-10, -20});
  // The screen is 2000 by 600 around its centre, so the anchor lies at (1000, 300). The pivot is
  // the panel's own upper right corner, offset from there by (-10, -20).
  ExpectAt(rect.WorldCorners()[2], {990, 280, 0});  // upper right
  rect.SetLocalPosition({0, 0, 0});
  // The local position counts from the screen's centre and the anchored one from its corner.
  // Moving to the centre therefore gives minus the corner.
  EXPECT_EQ(rect.AnchoredPosition(), Vector2(-1000, -300));
}

TEST_F(Scene, LeavesOutWhatATemplateGetsWrong) {
  int warnings = 0;
  SetLogHook([&](LogKind kind, std::string_view, std::string_view) { warnings += kind == LogKind::Warning; });
  const auto object = ReadTemplate(Json::Parse(R"({
    "components": [{"type": "NoSuchThing"}, {"type": "Witness", "fields": {"label": "kept", "colour": 3, "object": "nowhere"}}]
  })"),
                                   "broken");
  EXPECT_EQ(object->Get<Witness>()->label, "kept");
  // One each for the unknown type, the unknown field and the path that leads nowhere. The rest of
  // the same component is still read.
  EXPECT_EQ(warnings, 3);
  // Even a null document gives an object, named after the second argument.
  EXPECT_EQ(ReadTemplate(Json(), "empty")->Name(), "empty");
}
