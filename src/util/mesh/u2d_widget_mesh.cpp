// What all widgets in the scene share: size, colour, and the rebuild once a frame.
#include "util/mesh/u2d_widget_mesh.h"

#include <glm/geometric.hpp>

#include "engine/render/mesh_renderer.h"
#include "engine/scene/component_type.h"

using engine::MeshFilter;
using engine::MeshRenderer;

// Keeps the settings and the dirty mark common to scene widgets and passes their finished buffers
// to a mesh. OnBegin marks the widget, and OnFrame calls the derived OnGenerateMesh while the mark
// is set. EnsureMesh has to run before ShowMesh, which uses m_Mesh unchecked.
void U2DWidgetMesh::Describe(engine::ComponentDescription<U2DWidgetMesh>& type) {
  type.Field("material", &U2DWidgetMesh::m_Material);
  type.Field("color", &U2DWidgetMesh::m_Color);
  type.Field("width", &U2DWidgetMesh::m_Width);
  type.Field("height", &U2DWidgetMesh::m_Height);
  type.Field("pivot", &U2DWidgetMesh::m_Pivot);
  type.Field("pixelSize", &U2DWidgetMesh::m_PixelSize);
}

void U2DWidgetMesh::SetPivot(engine::Vector2 pivot) {
  const engine::Vector2 change = pivot - m_Pivot;
  if (glm::dot(change, change) >= 1e-10f) {
    m_Pivot = pivot;
    m_Dirty = true;
  }
}

engine::Rect U2DWidgetMesh::rect() const {
  const engine::Vector2 size = engine::Vector2(m_Width, m_Height) * m_PixelSize;
  // A size of 100 by 40 with pivot (0.5, 0) and pixelSize 0.01 gives x -0.5, y 0, width 1 and
  // height 0.4.
  return {-size.x * m_Pivot.x, -size.y * m_Pivot.y, size.x, size.y};
}

void U2DWidgetMesh::OnBegin() {
  EnsureMesh();
  SetDirty();
}

void U2DWidgetMesh::OnFrame() {
  if (m_Dirty) {
    OnGenerateMesh();
    m_Dirty = false;  // what the widget changed about itself meanwhile is in the mesh already
  }
}

void U2DWidgetMesh::EnsureMesh() {
  if (!m_MeshFilter) {
    m_MeshFilter = Object().GetInChildren<MeshFilter>(true);
  }
  if (!m_MeshRenderer) {
    m_MeshRenderer = Object().GetInChildren<MeshRenderer>(true);
  }
  if (!m_Mesh) {
    m_Mesh = std::make_shared<engine::Mesh>("Mesh");
  }
}

void U2DWidgetMesh::ShowMesh() {
  // Cleared first, since old triangles could refer to vertices that a shorter new list no longer
  // has.
  m_Mesh->Clear();
  m_Mesh->SetVertices(m_Vertices);
  m_Mesh->SetUvs(m_UVs);
  m_Mesh->SetColors(m_Colors);
  m_Mesh->SetTriangles(m_Indices);
  if (m_MeshFilter) {
    m_MeshFilter->mesh = m_Mesh;
  }
  if (m_MeshRenderer) {
    // Goes through the virtual getter, so a text can supply its font's material.
    m_MeshRenderer->SetMaterial(material());
  }
}
