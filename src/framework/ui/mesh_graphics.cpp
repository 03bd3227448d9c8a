// Graphics at the level of triangles.
#include "framework/ui/mesh_graphics.h"

#include "engine/scene/component_type.h"

namespace Brimwork {

// Works on UI graphics as lists of triangles. TextGlow takes the finished triangles of a text and
// puts them back with extra data at each corner, while UiMesh copies the vertices and indices of a
// mesh into the UI. The setters of UiMesh only store values and mark the vertices dirty; FillMesh
// reads them later.
REGISTER_COMPONENT(TextGlow);
REGISTER_COMPONENT(UiMesh);
REGISTER_COMPONENT(EmptyMaskableGraphic);
REGISTER_COMPONENT(RaycastProbe);

void TextGlow::Describe(engine::ComponentDescription<TextGlow>& type) {
  type.Field("size", &TextGlow::m_size);
  type.Field("glowColor", &TextGlow::m_glowColor);
}

void TextGlow::ModifyMesh(engine::MeshBuilder& mesh) {
  // Both buffers are shared by all TextGlow objects, so calls must not overlap.
  static std::vector<engine::Vertex> triangles;  // kept, since texts change often
  static std::vector<engine::VertexExtra> extras;
  triangles.clear();
  triangles.reserve(32);
  mesh.ReadTriangles(triangles);
  extras.assign(triangles.size(), {});
  for (size_t i = 0; i + 3 <= triangles.size(); i += 3) {
    const engine::Vertex* corners = &triangles[i];
    // The two triangles of a glyph's quad meet at its diagonal, so three corners already span the
    // whole quad: (0.1, 0.2), (0.3, 0.2) and (0.3, 0.5) give the bounds (0.1, 0.2) to (0.3, 0.5).
    const engine::Vector2 uvMin = glm::min(glm::min(corners[0].uv0, corners[1].uv0), corners[2].uv0);
    const engine::Vector2 uvMax = glm::max(glm::max(corners[0].uv0, corners[1].uv0), corners[2].uv0);
    std::fill_n(&extras[i], 3,
                engine::VertexExtra{{m_glowColor.r, m_glowColor.g, m_glowColor.b},
                                    engine::Vector2(m_size),
                                    engine::Vector4(uvMin, uvMax)});
  }
  mesh.ReplaceByTriangles(triangles, extras);
}

void UiMesh::Describe(engine::ComponentDescription<UiMesh>& type) {
  type.Base<engine::Graphic>();
  type.Field("mesh", &UiMesh::_mesh);
  type.Field("position", &UiMesh::_position);
  type.Field("rotation", &UiMesh::_rotation);
  type.Field("scale", &UiMesh::_scale);
}

void UiMesh::SetShape(std::shared_ptr<engine::Mesh> mesh) {
  _mesh = std::move(mesh);
  SetVerticesDirty();
}

void UiMesh::SetPlacement(const engine::Vector3& position, const engine::Vector3& rotation,
                          const engine::Vector3& scale) {
  _position = position;
  _rotation = rotation;
  _scale = scale;
  SetVerticesDirty();
}

std::shared_ptr<engine::Texture> UiMesh::MainTexture() const {
  const auto texture = GetMaterial() ? GetMaterial()->GetTexture("_MainTex") : nullptr;
  return texture ? texture : engine::Texture::White();
}

void UiMesh::FillMesh(engine::MeshBuilder& mesh) {
  if (!_mesh || !_mesh->isReadable) {
    return;
  }
  const engine::Quaternion rotation = engine::Euler(_rotation);
  const auto& vertices = _mesh->Vertices();
  for (size_t i = 0; i < vertices.size(); ++i) {
    engine::Vertex vertex;
    // Scaled, then turned, then moved: with scale 2, a turn of 90 degrees about z and position
    // (10, 0, 0), the point (1, 0, 0) ends at (10, 2, 0).
    vertex.position = rotation * (vertices[i] * _scale) + _position;
    vertex.uv0 = i < _mesh->Uvs().size() ? _mesh->Uvs()[i] : engine::Vector2(0);
    vertex.color = GetColor();
    mesh.AddVertex(vertex);
  }
  // The indices are passed on unchanged, so the vertices above must go in in the mesh's own order,
  // with none left out.
  const auto& indices = _mesh->Triangles();
  for (size_t i = 0; i + 3 <= indices.size(); i += 3) {
    mesh.AddTriangle(static_cast<int>(indices[i]), static_cast<int>(indices[i + 1]),
                     static_cast<int>(indices[i + 2]));
  }
}

}  // namespace Brimwork
