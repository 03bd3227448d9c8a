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
    list.Add(item);
  }
}

void SkinnedMeshRenderer::Draw(DrawList& list) {
  if (mesh) {
    DrawItem item = MakeItem();
    item.matrix = rootBone ? rootBone->LocalToWorld() : item.matrix;
    item.sortPoint = glm::vec3(item.matrix[3]);
    item.vertices = mesh->DrawVertices();
    item.indices = mesh->DrawIndices();
    list.Add(item);
  }
}

Bounds MeshRenderer::WorldBounds() const {
  const std::shared_ptr<Mesh> mesh = ShownMesh();
  if (!mesh || mesh->Vertices().empty()) {
    return {Place().Position(), Vector3(0)};
  }
  Bounds bounds{mesh->Vertices().front(), Vector3(0)};
  for (const glm::vec3& vertex : mesh->Vertices()) {
    bounds.Encapsulate(vertex);
  }
  return Transformed(bounds, Place().LocalToWorld());
}

}  // namespace engine
