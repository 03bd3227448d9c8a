// Drawing meshes.
#include "engine/render/mesh_renderer.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

REGISTER_COMPONENT(MeshFilter);
REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(SkinnedMeshRenderer);

void MeshFilter::Describe(ComponentDescription<MeshFilter>& type) {
  type.Field("mesh", &MeshFilter::mesh);
}

void MeshRenderer::Describe(ComponentDescription<MeshRenderer>& type) {
  type.Base<SceneRenderer>();
}

void SkinnedMeshRenderer::Describe(ComponentDescription<SkinnedMeshRenderer>& type) {
  type.Base<MeshRenderer>();
  type.Field("mesh", &SkinnedMeshRenderer::mesh);
  type.Field("bones", &SkinnedMeshRenderer::bones);
  type.Field("rootBone", &SkinnedMeshRenderer::rootBone);
}

std::shared_ptr<Mesh> MeshRenderer::ShownMesh() const {
  const MeshFilter* filter = Get<MeshFilter>();
  return filter ? filter->mesh : nullptr;
}

void MeshRenderer::Draw(DrawList& list) {
  if (const std::shared_ptr<Mesh> mesh = ShownMesh()) {
    DrawItem item = MakeItem();
    item.vertices = mesh->DrawVertices();
    item.indices = mesh->DrawIndices();
    item.solid = mesh->IsSolid() ? this : nullptr;
    list.Add(item);
  }
}

Matrix MeshRenderer::JointToWorld(size_t) const {
  return Place().LocalToWorld();
}

Bounds MeshRenderer::WorldBounds() const {
  const std::shared_ptr<Mesh> mesh = ShownMesh();
  return Transformed(mesh ? mesh->GetBounds() : Bounds(), Place().LocalToWorld());
}

std::vector<Vector3> MeshRenderer::WorldVertices() const {
  const std::shared_ptr<Mesh> mesh = ShownMesh();
  if (!mesh) {
    return {};
  }
  const Skin& skin = mesh->GetSkin();
  std::vector<Matrix> joints;
  for (size_t joint = 0; joint < std::max<size_t>(skin.joints.size(), 1); ++joint) {
    joints.push_back(JointToWorld(joint));
  }
  std::vector<Vector3> vertices = mesh->Vertices();
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Vector4 vertex(vertices[i], 1);
    if (!mesh->IsSkinned()) {
      vertices[i] = joints[0] * vertex;
      continue;
    }
    const Skin::Influence& influence = skin.influences[i];
    Vector4 sum(0);
    for (int n = 0; n < 4; ++n) {
      if (influence.weights[n] > 0) {  // most vertices hang on one or two
        sum += joints[influence.joints[n]] * vertex * influence.weights[n];
      }
    }
    vertices[i] = sum;
  }
  return vertices;
}

Matrix SkinnedMeshRenderer::JointToWorld(size_t joint) const {
  if (mesh && joint < mesh->GetSkin().joints.size()) {
    const auto& [bone, inverseBind] = mesh->GetSkin().joints[joint];
    if (const Transform* place = bone < bones.size() ? bones[bone].Get() : nullptr) {
      return place->LocalToWorld() * inverseBind;
    }
  }
  return (rootBone ? *rootBone : Place()).LocalToWorld();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  constexpr float reach = 1.5f;  // of limbs in motion, against the mesh at rest
  const Bounds atRest = mesh ? mesh->GetBounds() : Bounds();
  return Transformed({atRest.center, Vector3(glm::length(atRest.extents) * reach)}, JointToWorld(0));
}

}  // namespace engine
