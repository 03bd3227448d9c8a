// The calls of each frame, copying of trees, and destruction.
#include "engine/scene/world.h"

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Runs the components' calls for each frame, copies object trees and takes destroyed ones apart.
// Enlist sorts components into lists, RunBegin makes the first calls, and Run then makes the
// repeated ones for those that have begun. CopyTree builds a whole tree outside the scene, which
// Attach later puts in place and awakes. Removal ends an object or component at once but parks its
// memory in the graveyard until RunDestroy empties it.
World& World::Get() {
  static World& world = *std::make_unique<World>().release();  // outlives whatever is destroyed at exit
  return world;
}

// May be called again for the same component. One that hasn't begun then gets a second entry in
// _beginning, which RunBegin skips by its flag, while _isListed keeps the frame lists to one entry
// each.
void World::Enlist(Component& component) {
  if (!component._hasBegun) {
    _beginning.emplace_back(&component);
  }
  if (!component._isListed) {
    component._isListed = true;
    const ComponentType::Hooks& hooks = component.Type().GetHooks();
    if (hooks.frame) {
      _frame.emplace_back(&component);
    }
    if (hooks.lateFrame) {
      _lateFrame.emplace_back(&component);
    }
    if (hooks.frameEnd) {
      _frameEnd.emplace_back(&component);
    }
  }
}

void World::RunBegin() {
  auto& beginning = Get()._beginning;
  for (size_t i = 0; i < beginning.size(); ++i) {  // a first call may bring new ones
    Component* component = beginning[i].Get();
    // A component that is switched off by now loses its entry with the clear below, so it needs
    // another Enlist to begin. The flag is set before the call, so that a second entry can't
    // repeat it.
    if (component && component->_isRunning && !component->_hasBegun) {
      component->_hasBegun = true;
      Guarded(component->Type().Name(), [component] { component->OnBegin(); });
    }
  }
  beginning.clear();
}

template <void (Component::*Hook)()>
void World::Run(std::vector<Ref<Component>>& list) {
  bool hasDead = false;
  // The count is taken first: what a hook enlists waits for the next run. Entries are reached by
  // index because the list may grow and move meanwhile. Dead ones go only after the loop, and
  // those switched off stay listed.
  for (size_t i = 0, count = list.size(); i < count; ++i) {
    Component* component = list[i].Get();
    hasDead |= component == nullptr;
    if (component && component->_isRunning && component->_hasBegun) {
      Guarded(component->Type().Name(), [component] { (component->*Hook)(); });
    }
  }
  if (hasDead) {
    std::erase_if(list, [](const Ref<Component>& component) { return !component; });
  }
}

void World::RunDestroy() {
  World& world = Get();
  // Last calls may doom more, so both loops ask for the size anew each time. A component that is
  // doomed while the objects go waits for the next run.
  for (size_t i = 0; i < world.doomedComponents.size(); ++i) {
    if (Component* component = world.doomedComponents[i].Get()) {
      world.Remove(*component);
    }
  }
  world.doomedComponents.clear();
  for (size_t i = 0; i < world.doomedObjects.size(); ++i) {
    if (SceneObject* object = world.doomedObjects[i].Get()) {
      world.Remove(*object);
    }
  }
  world.doomedObjects.clear();
  // The old graveyard is freed when this function returns, after the clear. What its destructors
  // bury therefore lands in the emptied list and stays until the next run.
  const auto dead = std::move(world._graveyard);  // destructors may bury more
  world._graveyard.clear();
}

/// Last calls for a tree that has just been switched off; from then on its handles read as none.
void World::End(SceneObject& object) {
  // Loops over copies, because a last call may change the lists; the copied pointers also keep
  // each component and child alive meanwhile.
  for (const auto& component : std::vector(object._components)) {
    component->End();
  }
  for (const auto& child : std::vector(object.ChildObjects())) {
    End(*child);
  }
  object.Expire();
}

// The flag turns away a second removal, also one that comes from the object's own last calls. The
// object is switched off before End, and `keep` holds it when its siblings' list lets go. Only the
// top enters the graveyard, since it still owns its children.
void World::Remove(SceneObject& object) {
  if (object._isEnding) {
    return;
  }
  object._isEnding = true;
  const auto keep = Shared(&object);
  object.RefreshActive();
  End(object);
  std::erase(object.Place().Siblings(), keep);
  ++hierarchyRevision;
  _graveyard.push_back(keep);
}

void World::Remove(Component& component) {
  SceneObject& object = component.Object();
  // The transform has to stay the first component: copying relies on that place, and the object
  // points to it.
  if (&component == &object.Place()) {
    Log(LogKind::Error, "the transform of \"" + object.Name() + "\" can't be removed");
    return;
  }
  const auto keep = Shared(&component);
  component._isEnabled = false;
  component.Refresh();
  component.End();
  std::erase(object._components, keep);
  _graveyard.push_back(keep);
}

// The result has no parent and is not among the roots, so only the returned pointer owns it until
// Attach or PutBelow takes it.
std::shared_ptr<SceneObject> World::Make(std::string name, bool hasRect, size_t componentCount) {
  auto object = MakeRecycled<SceneObject>(SceneObject::Key(), std::move(name));
  const ComponentType& type = hasRect ? ComponentType::Of<RectTransform>() : ComponentType::Of<Transform>();
  object->_components.reserve(componentCount);
  Component& transform = *object->_components.emplace_back(type.Create());
  transform._object = object.get();
  transform._type = &type;
  object->_transform = static_cast<Transform*>(&transform);
  return object;
}

SceneObject& World::Attach(std::shared_ptr<SceneObject> object, Transform* parent) {
  SceneObject& attached = *object;
  Transform& place = attached.Place();
  ++Get().hierarchyRevision;
  // The parent is set before Siblings is asked, since that decides which list takes the object.
  // RefreshActive comes last, when parent and template mark are both known.
  place._parent = parent;
  place.Siblings().push_back(std::move(object));
  place.MarkDirty();  // a copy may have been measured while it had no parent
  attached.SetTemplate(parent != nullptr && parent->Object().IsTemplate());
  attached.RefreshActive();
  return attached;
}

void World::CopyPlacement(const SceneObject& from, SceneObject& to) {
  const Transform& place = from.Place();
  // A bone's stored pose may lag behind its poser, so it is brought up to date first. The copy
  // gets no poser and keeps this pose.
  if (place._poser != nullptr) {
    place.Update();
  }
  to.Place()._position = place._position;
  to.Place()._rotation = place._rotation;
  to.Place()._scale = place._scale;
  if (const RectTransform* rect = RectOf(from)) {
    RectTransform& copy = *RectOf(to);
    copy.SetAnchors(rect->AnchorMin(), rect->AnchorMax());
    copy.SetPivot(rect->Pivot());
    copy.SetSizeDelta(rect->SizeDelta());
    copy.SetAnchoredPosition(rect->AnchoredPosition());
  }
}

/// Objects with this tag are only there for others to copy: a copy of the template around them goes without
/// them, and its references to them lead to the template's own.
static bool StaysInTemplate(const SceneObject& object) {
  return object.Tag() == "TemplateOnly";
}

/// The copy has the same components and children already.
void World::CopySettings(const SceneObject& from, SceneObject& to, const CopyMap& map) {
  // CopyShape has entered the whole tree in the map before this starts, so a field can refer to an
  // object that comes later in the tree.
  CopyPlacement(from, to);
  for (size_t i = 1; i < from._components.size(); ++i) {
    const Component& component = *from._components[i];
    component.Type().CopyFields(component, *to._components[i], map);
  }
  // Moves on only for children that were copied. If the second of three stays in the template, the
  // third one's settings go to the copy's second child. The test must be the same as in CopyShape.
  auto copy = to.ChildObjects().begin();
  for (const auto& child : from.ChildObjects()) {
    if (!StaysInTemplate(*child)) {
      CopySettings(*child, **copy++, map);
    }
  }
}

/// Nothing of a template is in the processor's cache when its window opens. Asked for one after the other,
/// its parts take longer than their copying.
static void Fetch(const void* memory, size_t size) {
  constexpr size_t Line = 64;
  // One request for each cache line: 320 bytes make five, at 0, 64, 128, 192 and 256. They are
  // hints and don't fault, so the size may be a rough one.
  for (size_t at = 0; at < size; at += Line) {
    __builtin_prefetch(static_cast<const std::byte*>(memory) + at);
  }
}

/// The same objects and components, without their settings.
std::shared_ptr<SceneObject> World::CopyShape(const SceneObject& from, CopyMap& map) {
  constexpr size_t LargeComponent = 320;
  for (const auto& component : from._components) {
    Fetch(component.get(), LargeComponent);
  }
  for (const auto& child : from.ChildObjects()) {
    Fetch(child.get(), sizeof(SceneObject));
  }
  auto to = Make(from._name, RectOf(from) != nullptr, from._components.size());
  to->_tag = from._tag;
  to->_layer = from._layer;
  to->_activeSelf = from._activeSelf;
  map.Add(from, *to);
  for (size_t i = 0; i < from._components.size(); ++i) {
    const Component& component = *from._components[i];
    // Make has created the transform already; the others are created from their types in the same
    // order, because CopySettings pairs them by index.
    Component& copy =
        *(i == 0 ? to->_components[0] : to->_components.emplace_back(component.Type().Create()));
    copy._object = to.get();
    copy._type = component._type;
    copy._isEnabled = component._isEnabled;
    map.Add(component, copy);
  }
  // The second step of fetching: the children themselves were asked for above, so their pointers
  // can now be read with less waiting.
  for (const auto& child : from.ChildObjects()) {
    Fetch(child->_components.data(), child->_components.size() * sizeof(child->_components[0]));
    Fetch(child->_transform, LargeComponent);
  }
  to->Place()._children.reserve(from.ChildObjects().size());
  for (const auto& child : from.ChildObjects()) {
    if (!StaysInTemplate(*child)) {
      PutBelow(CopyShape(*child, map), *to);
    }
  }
  return to;
}

std::shared_ptr<SceneObject> World::CopyTree(const SceneObject& original) {
  static const CopyMap nothing;
  static CopyMap spare;
  // Taking the spare map out leaves a nested copy with one of its own, instead of the one in use
  // here.
  CopyMap map = std::move(spare);
  map = nothing;  // but it keeps its memory: a window has thousands of entries
  auto copy = CopyShape(original, map);
  CopySettings(original, *copy, map);
  spare = std::move(map);
  return copy;
}

// Unlike Attach it neither counts a revision nor awakes anything, as the tree is still being
// built. Attach does that once for the top.
void World::PutBelow(std::shared_ptr<SceneObject> child, SceneObject& parent) {
  child->Place()._parent = &parent.Place();
  parent.Place()._children.push_back(std::move(child));
}

// World's functions for the phases are private; as its friend, this gives the table below plain
// functions without arguments.
struct FrameTasks {
  static void Begin() { World::RunBegin(); }
  static void Frame() { World::Run<&Component::OnFrame>(World::Get()._frame); }
  static void LateFrame() { World::Run<&Component::OnLateFrame>(World::Get()._lateFrame); }
  static void FrameEnd() { World::Run<&Component::OnFrameEnd>(World::Get()._frameEnd); }
  static void Destroy() { World::RunDestroy(); }
};

static const FrameTask tasks[] = {{Phase::Begin, &FrameTasks::Begin},
                                  {Phase::Frame, &FrameTasks::Frame},
                                  {Phase::LateFrame, &FrameTasks::LateFrame},
                                  {Phase::FrameEnd, &FrameTasks::FrameEnd},
                                  {Phase::Destroy, &FrameTasks::Destroy}};

}  // namespace engine
