// SceneObject: a named node of the scene, with its place in it and its components.
//
//   Ref<SceneObject> row = Instantiate(template, list.Place());  // copies the whole tree, and wakes it
//   row->Get<Button>()->onClick.Add(...);                        // by class or interface; null without one
//   Destroy(row);                                                // at the end of the frame
//
// The scene owns its objects; everybody else holds Ref handles, which read as none once the object is
// destroyed.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/ref.h"

class Json;

namespace engine {

class Component;
class ComponentType;
class Transform;

template <class T>
const ComponentType& ComponentTypeOf();
template <class T>
T* As(Component& component);

class SceneObject final : public Tracked {
 public:
  class Key {
    friend class World;
    Key() = default;
  };
  SceneObject(Key, std::string name);

  static constexpr int LayerDefault = 0;
  static constexpr int LayerUI = 5;

  /// A new, active object at the top of the scene.
  static SceneObject& Create(std::string name = "Object");
  /// A new object with a rectangle instead of a plain transform, as widgets need it.
  static SceneObject& CreateRect(std::string name, Transform* parent = nullptr);

  int64_t Id() const { return _id; }  // never used again
  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }
  int Layer() const { return _layer; }
  void SetLayer(int layer, bool wholeTree = false);

  bool ActiveSelf() const { return _activeSelf; }
  bool ActiveInHierarchy() const { return _activeInHierarchy; }
  void SetActive(bool isActive);
  /// Part of a template: it is only there to be copied, and no hook of it ever runs.
  bool IsTemplate() const { return _isTemplate; }

  Transform& Place() const { return *_transform; }

  /// Adds a component; if the object is active, it is awake and enabled when this returns.
  template <class T>
  T& Add();
  Component& Add(const ComponentType& type);

  // Lookups by class or interface, in the order of the hierarchy, own object first.
  template <class T>
  T* Get() const;
  template <class T>
  std::vector<T*> GetAll() const;
  template <class T>
  T* GetInChildren(bool includeInactive = false) const;
  template <class T>
  std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
  template <class T>
  T* GetInParents(bool includeInactive = false) const;
  template <class T>
  T& GetOrAdd();
  const std::vector<std::shared_ptr<Component>>& Components() const { return _components; }

  /// Calls the operation of that name on every component that has one; nobody needs to have it.
  void Send(std::string_view message, const std::any& argument = {});
  /// The same for the whole tree below.
  void Broadcast(std::string_view message, const std::any& argument = {});

  /// Survives scene changes from now on.
  void KeepAcrossScenes() { _isKept = true; }
  bool IsKeptAcrossScenes() const { return _isKept; }

 private:
  friend class Component;
  friend class Transform;
  friend class World;

  void RefreshActive();
  Component& BecomeRect();
  template <class Visit>
  bool VisitTree(bool includeInactive, Visit&& visit) const;
  /// The object above this one, null at the top.
  SceneObject* ParentObject() const;
  const std::vector<std::shared_ptr<SceneObject>>& ChildObjects() const;
  void SetTemplate(bool isTemplate);

  std::string _name;
  std::string _tag;
  int64_t _id;
  int _layer = LayerDefault;
  bool _activeSelf = true;
  bool _activeInHierarchy = false;
  bool _isTemplate = true;  // until it is built and takes its place in the scene
  bool _isKept = false;
  bool _isEnding = false;
  Transform* _transform = nullptr;
  std::vector<std::shared_ptr<Component>> _components;  // the transform is the first
};

/// Copies an object with everything below it. References inside the tree lead to the copies; then the hooks
/// of its active parts run. The copy goes below `parent` (keeping its local placement) or to the top of the
/// scene.
SceneObject& Instantiate(const SceneObject& original, Transform* parent = nullptr);

/// Builds an object that is only there to be copied, from a tree of
/// {name, tag, layer, active, transform, components: [{type, fields}], children}. What can't be read is
/// reported and left out.
std::shared_ptr<SceneObject> ReadTemplate(const Json& tree, std::string_view name);

/// Destroys at the end of the frame; until then handles still read the object.
void Destroy(Ref<SceneObject> object);
void Destroy(Ref<Component> component);
/// Destroys at once, also from inside the object's own hooks.
void DestroyNow(Ref<SceneObject> object);
void DestroyNow(Ref<Component> component);

/// The first active object with that name or tag; none when there is none.
Ref<SceneObject> FindActive(std::string_view name);
Ref<SceneObject> FindByTag(std::string_view tag);

/// Destroys everything that is not kept across scenes.
void UnloadScene();
/// The objects at the top of the scene.
std::vector<Ref<SceneObject>> SceneRoots();

template <class T>
T& SceneObject::Add() {
  return static_cast<T&>(Add(ComponentTypeOf<T>()));
}

template <class T>
T* SceneObject::Get() const {
  for (const auto& component : _components) {
    if (T* found = As<T>(*component)) {
      return found;
    }
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
  std::vector<T*> all;
  for (const auto& component : _components) {
    if (T* found = As<T>(*component)) {
      all.push_back(found);
    }
  }
  return all;
}

/// Visits this object and all below it until `visit` returns true.
template <class Visit>
bool SceneObject::VisitTree(bool includeInactive, Visit&& visit) const {
  if (!includeInactive && !_activeInHierarchy) {
    return false;
  }
  if (visit(*this)) {
    return true;
  }
  for (const auto& child : ChildObjects()) {
    if (child->VisitTree(includeInactive, visit)) {
      return true;
    }
  }
  return false;
}

template <class T>
T* SceneObject::GetInChildren(bool includeInactive) const {
  T* found = nullptr;
  VisitTree(includeInactive, [&found](const SceneObject& object) {
    found = object.template Get<T>();
    return found != nullptr;
  });
  return found;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(bool includeInactive) const {
  std::vector<T*> all;
  VisitTree(includeInactive, [&all](const SceneObject& object) {
    const auto own = object.template GetAll<T>();
    all.insert(all.end(), own.begin(), own.end());
    return false;
  });
  return all;
}

template <class T>
T* SceneObject::GetInParents(bool includeInactive) const {
  for (const SceneObject* object = this; object != nullptr; object = object->ParentObject()) {
    if (includeInactive || object->_activeInHierarchy) {
      if (T* found = object->template Get<T>()) {
        return found;
      }
    }
  }
  return nullptr;
}

template <class T>
T& SceneObject::GetOrAdd() {
  T* found = Get<T>();
  return found ? *found : Add<T>();
}

}  // namespace engine

#include "engine/scene/component_cast.h"
#include "engine/scene/component_type.h"
