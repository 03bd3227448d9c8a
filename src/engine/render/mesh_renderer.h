// Shows a mesh in the scene: the filter holds it, the renderer beside it draws it.
#pragma once

#include <vector>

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
  static void Describe(ComponentDescription<MeshRenderer>& type);

 protected:
  virtual std::shared_ptr<Mesh> ShownMesh() const;
};

/// A mesh that belongs to a skeleton. It is drawn where its root bone is; the single bones don't bend it.
class SkinnedMeshRenderer final : public MeshRenderer {
 public:
  std::shared_ptr<Mesh> mesh;
  std::vector<Ref<Transform>> bones;
  Ref<Transform> rootBone;

  void Draw(DrawList& list) override;
  static void Describe(ComponentDescription<SkinnedMeshRenderer>& type);

 protected:
  std::shared_ptr<Mesh> ShownMesh() const override { return mesh; }
};

}  // namespace engine
