// Trying one mechanism by hand.
#include "util/devtools/test_scenes.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"

// Offers buttons that try path finding and skeleton sharing by hand. Enabling a behaviour
// registers its buttons with the tool drawing, and their presses call back into it. For path
// finding, RunSearch prepares the finder and keeps the way found, and RunWalk then starts the walk
// on that same finder.
REGISTER_COMPONENT(TestCase1);
REGISTER_COMPONENT(TestShareSkeleton);

namespace {

/// A button that is there as long as its owner is enabled.
template <class T>
void ShowButton(T* owner, std::string text, void (T::*press)()) {
  engine::ToolGui::Draw().Add(Delegate<void()>::While(owner, [=] {
    // Tested at each drawing, since disabling the owner does not remove the delegate.
    if (owner->IsActiveAndEnabled() && engine::ToolGui::Button(text)) {
      (owner->*press)();
    }
  }));
}

}  // namespace

void TestCase1::Describe(engine::ComponentDescription<TestCase1>& type) {
  type.Field("graphTag", &TestCase1::graphTag);
  type.Field("finder", &TestCase1::finder);
  type.Field("target", &TestCase1::target);
}

void TestCase1::OnEnable() {
  ShowButton(this, "Run search", &TestCase1::RunSearch);
  ShowButton(this, "Run walk", &TestCase1::RunWalk);
}

void TestCase1::RunSearch() {
  NLogger::Log("Run test");
  // Without a target the run ends before anything changes, so an earlier result stays.
  if (!target) {
    NLogger::Error("No target for path finder.");
    return;
  }
  if (!finder) {
    engine::SceneObject& object = engine::SceneObject::Create("finder");
    object.Place().SetPosition(Place().Position());
    // Kept in the field, so later searches and RunWalk use the same finder.
    finder = &object.Add<WayPointFinder>();
  }
  // Stops a walk under way before the graph is exchanged beneath it.
  finder->StopWalk();
  // The cast yields null for a graph of another kind, and the finder's graph is then null as well.
  finder->graph = dynamic_cast<WayPointGraph*>(GraphManager::FindGraphWithTag(graphTag));
  // Starts where the finder stands, which need not be where this object is.
  _result = finder->Search(finder->Place().Position(), target->Position());
  NLogger::Log("End test");
}

void TestCase1::RunWalk() {
  if (finder) {
    finder->StartWalk();
  }
}

void TestShareSkeleton::Describe(engine::ComponentDescription<TestShareSkeleton>& type) {
  type.Field("part", &TestShareSkeleton::_skinnedMeshPart);
  type.Field("root", &TestShareSkeleton::_rootTarget);
}

void TestShareSkeleton::OnEnable() {
  engine::ToolGui::Draw().AddOnce(Delegate<void()>::While(this, [this] {
    // The part is tested before the button is drawn, so without a part no button appears.
    if (IsActiveAndEnabled() && _skinnedMeshPart && engine::ToolGui::Button("ShareSkeletonWithTarget")) {
      _skinnedMeshPart->BindSkeleton(_rootTarget.Get());
    }
  }));
}
