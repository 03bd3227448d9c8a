// Figures made of parts: a model with a skeleton, and separately loaded parts whose meshes follow its bones.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/mesh_renderer.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/brim_behaviour.h"

namespace Brimwork {

namespace ShareSkeletonUtils {

/// An object and everything below it by name; of namesakes the first one in the order of the hierarchy.
std::map<std::string, engine::Transform*> CollectAllTransformToDictionary(engine::Transform& target);

/// Lets a mesh follow the bones below another root. A missing bone leaves the mesh as it was.
void ShareSkeletonWithTarget(engine::SkinnedMeshRenderer& target, engine::Transform& skeletonRoot);

}  // namespace ShareSkeletonUtils

/// The names of the bones that a mesh expects, in its own order.
class SkeletonInformation : public BrimBehaviour {
 public:
  const std::vector<std::string>& AllNameOfBone() const { return _allNameOfBone; }
  void Clear() { _allNameOfBone.clear(); }
  void Add(std::string boneName) { _allNameOfBone.push_back(std::move(boneName)); }
  void Release() override {}
  static void Describe(engine::ComponentDescription<SkeletonInformation>& type);

 private:
  std::vector<std::string> _allNameOfBone;
};

/// A part of a figure.
class CharacterCustomization : public engine::Component {
 public:
  std::string dummyPoint;  // the object of the model that the part is put below

  void BindSkeleton(engine::Transform* root);
  /// Sets a property on the own material of every mesh of the part.
  void SetMaterialFloat(std::string_view name, float value);
  void Clear();
  void Add(engine::SkinnedMeshRenderer* renderer) { _renderers.push_back(renderer); }
  void Add(engine::MeshRenderer* renderer) { _meshRenderers.push_back(renderer); }
  /// What the part is bound to; null before.
  engine::SceneObject* GetRoot() const;
  static void Describe(engine::ComponentDescription<CharacterCustomization>& type);

 private:
  std::vector<Ref<engine::SkinnedMeshRenderer>> _renderers;
  std::vector<Ref<engine::MeshRenderer>> _meshRenderers;
  Ref<engine::Transform> _root;
};

/// An effect without behaviour of its own.
class SimpleVisualEffect : public VisualEffect {};

}  // namespace Brimwork
