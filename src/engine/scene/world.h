// World: what the scene's parts share behind their backs - the roots, who is called each frame, who is to go.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

class CopyMap;

class World {
 public:
  static World& Get();

  /// Makes the component's calls happen: its first one, and those of each frame.
  void Enlist(Component& component);
  /// Takes an object out of the scene at once; its memory stays until the frame ends.
  void Remove(SceneObject& object);
  void Remove(Component& component);
  /// Keeps the memory of what was destroyed until the frame ends, since its own code may still be running.
  void Bury(std::shared_ptr<Tracked> dead) { _graveyard.push_back(std::move(dead)); }

  /// A built tree takes its place below a parent or at the top, and awakes.
  static SceneObject& Attach(std::shared_ptr<SceneObject> object, Transform* parent);
  static std::shared_ptr<SceneObject> CopyTree(const SceneObject& original);
  /// With room for that many components; the transform is the first.
  static std::shared_ptr<SceneObject> Make(std::string name, bool hasRect, size_t componentCount = 1);
  static void PutBelow(std::shared_ptr<SceneObject> child, SceneObject& parent);

  std::vector<std::shared_ptr<SceneObject>> roots;
  uint32_t hierarchyRevision = 0;
  std::vector<Ref<SceneObject>> doomedObjects;
  std::vector<Ref<Component>> doomedComponents;

 private:
  static void RunBegin();
  template <void (Component::*Hook)()>
  static void Run(std::vector<Ref<Component>>& list);
  static void RunDestroy();
  static std::shared_ptr<SceneObject> CopyShape(const SceneObject& from, CopyMap& map);
  static void CopyPlacement(const SceneObject& from, SceneObject& to);
  static void CopySettings(const SceneObject& from, SceneObject& to, const CopyMap& map);
  static void End(SceneObject& object);
  friend struct FrameTasks;

  std::vector<Ref<Component>> _beginning;
  std::vector<Ref<Component>> _frame;
  std::vector<Ref<Component>> _lateFrame;
  std::vector<Ref<Component>> _frameEnd;
  std::vector<std::shared_ptr<Tracked>> _graveyard;
};

}  // namespace engine
