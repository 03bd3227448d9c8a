// Scene objects: their components, their state of being active, and how they are found.
#include "engine/scene/scene_object.h"

#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/scene/world.h"

namespace engine {

namespace {

// Builds scene objects, works out which of them are active and finds them in the tree. New and
// copied objects come from World, which then attaches them to a parent or to the top. The active
// state is derived from an object's own flags and its parent, and RefreshActive carries a change
// to the components first and then down to the children. Searches walk the roots depth first, and
// destruction is either queued in World or carried out there at once.
int64_t NextId() {
  static int64_t last = 0;
  return ++last;
}

template <class Wanted>
Ref<SceneObject> FindInScene(Wanted&& isWanted) {
  // The lambda is handed itself as `self`, since it has no name to call itself by.
  const auto find = [&isWanted](const auto& objects, auto&& self) -> SceneObject* {
    for (const auto& object : objects) {
      // Nothing below an inactive object is active, so the whole branch is skipped.
      if (object->ActiveInHierarchy()) {
        if (isWanted(*object)) {
          return object.get();
        }
        if (SceneObject* found = self(object->Place().Children(), self)) {
          return found;
        }
      }
    }
    return nullptr;
  };
  return find(World::Get().roots, find);
}

}  // namespace

SceneObject::SceneObject(Key, std::string name) : _name(std::move(name)), _id(NextId()) {}

SceneObject& SceneObject::Create(std::string name) {
  return World::Attach(World::Make(std::move(name), false), nullptr);
}

SceneObject& SceneObject::CreateRect(std::string name, Transform* parent) {
  return World::Attach(World::Make(std::move(name), true), parent);
}

// Without `wholeTree`, the children keep the layers they have.
void SceneObject::SetLayer(int layer, bool wholeTree) {
  _layer = layer;
  if (wholeTree) {
    for (const auto& child : ChildObjects()) {
      child->SetLayer(layer, true);
    }
  }
}

void SceneObject::SetActive(bool isActive) {
  if (_activeSelf != isActive) {
    _activeSelf = isActive;
    RefreshActive();
  }
}

void SceneObject::RefreshActive() {
  const SceneObject* parent = ParentObject();
  // An object switched on below an inactive parent is therefore inactive, yet remembers its own
  // setting for when the parent wakes.
  const bool isActive = _activeSelf && !_isTemplate && !_isEnding && (!parent || parent->_activeInHierarchy);
  if (isActive == _activeInHierarchy) {
    return;
  }
  // Set before any component is refreshed, so a nested call compares with the new state instead of
  // starting the same change again.
  _activeInHierarchy = isActive;
  if (parent != nullptr) {
    parent->Place().MarkStructureChanged();
  }
  // A hook may destroy this very object: its memory and that of its parts stays until the frame ends.
  for (size_t i = 0; i < _components.size(); ++i) {
    // Index and size are read anew each round, since a hook may add components and so invalidate
    // iterators.
    _components[i]->Refresh();
  }
  // Or it may add, remove or move children. Then all are looked at again; those that are right stay so.
  const uint32_t& revision = World::Get().hierarchyRevision;
  for (size_t i = 0; i < ChildObjects().size();) {
    const uint32_t before = revision;
    ChildObjects()[i]->RefreshActive();
    // If refreshing the child at index 2 changes the hierarchy, the walk goes back to 0, where
    // children already in the right state return early.
    i = revision == before ? i + 1 : 0;
  }
}

Component& SceneObject::Add(const ComponentType& type) {
  // Keeps the object alive while hooks run in Refresh.
  const auto keep = Shared(this);
  const bool isRect = &type == &ComponentType::Of<RectTransform>();
  if (isRect || &type == &ComponentType::Of<Transform>()) {
    // An object has one transform: asking for a type it already meets returns the present one, and
    // only a plain transform is turned into a rectangle.
    return isRect && !RectOf(*this) ? BecomeRect() : *_transform;
  }
  std::shared_ptr<Component> component = type.Create();
  // Owner and type must be set before Refresh, which may run code that asks for them.
  component->_object = this;
  component->_type = &type;
  _components.push_back(component);
  component->Refresh();
  return *component;
}

/// A rectangle takes over place, parent and children from a plain transform.
Component& SceneObject::BecomeRect() {
  Transform& old = *_transform;
  const ComponentType& type = ComponentType::Of<RectTransform>();
  const auto made = type.Create();
  auto& rect = static_cast<RectTransform&>(*made);
  rect._object = this;
  rect._type = &type;
  // Read while the old transform is still whole, as it may have to be worked out first.
  const Vector3 position = old.LocalPosition();
  rect._parent = old._parent;
  rect._children = std::move(old._children);
  rect._rotation = old._rotation;
  rect._scale = old._scale;
  for (const auto& child : rect._children) {
    // Children point at their parent directly, so each has to be led to the new transform.
    child->Place()._parent = &rect;
    child->Place().MarkDirty();
  }
  // Takes the first slot, where the transform belongs, while `keep` holds the old one that `old`
  // still refers to.
  const auto keep = std::exchange(_components.front(), made);
  _transform = &rect;
  // Comes after the switch of `_transform`, because marking the place dirty looks up the object's
  // current transform.
  rect.SetLocalPosition(position);
  keep->Expire();
  World::Get().Bury(keep);
  rect.MarkStructureChanged();
  rect.Refresh();
  return rect;
}

SceneObject* SceneObject::ParentObject() const {
  return _transform->Parent() ? &_transform->Parent()->Object() : nullptr;
}

const std::vector<std::shared_ptr<SceneObject>>& SceneObject::ChildObjects() const {
  return _transform->Children();
}

void SceneObject::SetTemplate(bool isTemplate) {
  _isTemplate = isTemplate;
  for (const auto& child : ChildObjects()) {
    child->SetTemplate(isTemplate);
  }
}

void SceneObject::Send(std::string_view message, const std::any& argument) {
  // The copy lets an operation add or remove components; added ones miss this message, and dead
  // ones are skipped by the check before the call.
  for (const auto& component : std::vector(_components)) {
    if (const auto* entry = component->Type().FindMessage(message); entry && component->IsAlive()) {
      Guarded(component->Type().Name(), [&] { entry->call(*component, argument); });
    }
  }
}

void SceneObject::Broadcast(std::string_view message, const std::any& argument) {
  const auto keep = Shared(this);
  Send(message, argument);
  // Copied after Send, so children added by this object's own components still get the message.
  for (const auto& child : std::vector(ChildObjects())) {
    child->Broadcast(message, argument);
  }
}

SceneObject& Instantiate(const SceneObject& original, Transform* parent) {
  // The copy is complete before it is attached, so it enters the scene as a whole tree.
  return World::Attach(World::CopyTree(original), parent);
}

void Destroy(Ref<SceneObject> object) {
  if (object) {
    World::Get().doomedObjects.push_back(object);
  }
}

void Destroy(Ref<Component> component) {
  if (component) {
    World::Get().doomedComponents.push_back(component);
  }
}

void DestroyNow(Ref<SceneObject> object) {
  if (object) {
    World::Get().Remove(*object);
  }
}

void DestroyNow(Ref<Component> component) {
  if (component) {
    World::Get().Remove(*component);
  }
}

Ref<SceneObject> FindActive(std::string_view name) {
  return FindInScene([name](const SceneObject& object) { return object.Name() == name; });
}

Ref<SceneObject> FindByTag(std::string_view tag) {
  return FindInScene([tag](const SceneObject& object) { return object.Tag() == tag; });
}

void UnloadScene() {
  // Removing a root changes the list, hence the copy. Only the mark on the root counts: a kept
  // object below an unkept root goes with it.
  for (const auto& root : std::vector(World::Get().roots)) {
    if (!root->IsKeptAcrossScenes()) {
      DestroyNow(root.get());
    }
  }
}

std::vector<Ref<SceneObject>> SceneRoots() {
  std::vector<Ref<SceneObject>> roots;
  for (const auto& root : World::Get().roots) {
    roots.emplace_back(root.get());
  }
  return roots;
}

}  // namespace engine
