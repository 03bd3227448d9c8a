// Shows a mesh in the scene: the filter holds it, the renderer beside it draws it.
#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/render/mesh.h"
#include "engine/render/scene_renderer.h"

namespace engine {

class MeshFilter final : public Component {
 public:
  std::shared_ptr<Mesh> mesh;

  static void Describe(ComponentDescription<MeshFilter>& type);
};

class MeshRenderer : public SceneRenderer {
 public:
  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  /// Null when there is none.
  virtual const Mesh* ShownMesh() const;
  /// From the mesh's space to the scene, as one joint of its skin has moved it. A rigid mesh has joint 0.
  virtual Matrix JointToWorld(size_t joint) const;
  /// The same for the first joints, and on into the space to which `fromWorld` leads.
  virtual void PlaceJoints(const Matrix& fromWorld, std::span<Matrix> joints) const;
  /// Where the vertices are in the scene, in the present pose. Too slow for every frame.
  std::vector<Vector3> WorldVertices() const;
  static void Describe(ComponentDescription<MeshRenderer>& type);

 private:
  mutable Ref<MeshFilter> _filter;  // the one beside it, once it was found
};

/// A mesh that its bones bend, wherever its own object is.
class SkinnedMeshRenderer final : public MeshRenderer {
 public:
  std::shared_ptr<Mesh> mesh;
  std::vector<Ref<Transform>> bones;
  Ref<Transform> rootBone;  // stands in for missing bones; none: the renderer's own object

  /// Wide enough for every pose, so that only one bone has to be posed to know whether the mesh is seen.
  Bounds WorldBounds() const override;
  const Mesh* ShownMesh() const override { return mesh.get(); }
  Matrix JointToWorld(size_t joint) const override;
  void PlaceJoints(const Matrix& fromWorld, std::span<Matrix> joints) const override;
  static void Describe(ComponentDescription<SkinnedMeshRenderer>& type);

 private:
  /// Where the joints are in the space of the figure: to be filled, if it is empty. Null unless the figure
  /// shows a single moment of a clip.
  std::vector<Matrix>* JointsInFigure() const;
  void FindFigure() const;

  mutable Ref<Animator> _figure;  // which moves all the bones; none: something else may move them
  mutable Ref<Transform> _bone;   // the first one, for which that was found out
};

}  // namespace engine
