// The mesh of a sprite in the scene.
#include "util/mesh/u2d_sprite_mesh.h"

#include "engine/render/mesh_renderer.h"
#include "engine/scene/component_type.h"

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

// Builds the mesh of a sprite in one of three ways and hands its textures to the renderer.
// OnGenerateMesh chooses between the sprite's own outline and a rectangle; RectFill then reads the
// texture coordinates that the simple and sliced fills depend on. Each fill writes the vertex,
// colour, coordinate and index lists of the base class and ends in GenerateMesh.
REGISTER_COMPONENT(U2DSpriteMesh);

void U2DSpriteMesh::Describe(engine::ComponentDescription<U2DSpriteMesh>& type) {
  type.Base<U2DWidgetMesh>();
  type.Field("sprite", &U2DSpriteMesh::m_Sprite);
  type.Field("fillType", &U2DSpriteMesh::m_FillType);
  type.Field("aspectRatio", &U2DSpriteMesh::m_AspectRatioSource);
}

bool U2DSpriteMesh::IsOriginal() const {
  // A tightly packed sprite is drawn by its outline whatever the fill type, since its rectangle in
  // the atlas may take in parts of neighbours.
  return m_FillType == FillType::Original ||
         (m_Sprite && m_Sprite->isPacked && m_Sprite->packing == engine::Sprite::Packing::Tight);
}

void U2DSpriteMesh::OnGenerateMesh() {
  if (m_Sprite) {
    IsOriginal() ? OriginalFill() : RectFill();
  }
}

void U2DSpriteMesh::RectFill() {
  if (!GetTexture()) {
    return;
  }
  m_OuterUV = m_Sprite->OuterUv();
  // Read anew for each mesh, because SlicedFill may widen the inner rectangle.
  m_InnerUV = m_Sprite->InnerUv();
  EnsureMesh();
  m_FillType == FillType::Sliced ? SlicedFill() : SimpleFill();
}

void U2DSpriteMesh::AdjustSize() {
  const Vector2 size = m_Sprite->Size();
  if (size.x <= 0 || size.y <= 0) {
    return;
  }
  // A sprite of 200 by 100 with a width of 50 gets a height of 25. This has to precede
  // OffsetForPivot, which uses both sizes.
  if (m_AspectRatioSource == AspectRatioSource::BasedOnWidth) {
    SetHeight(width() / (size.x / size.y));
  } else if (m_AspectRatioSource == AspectRatioSource::BasedOnHeight) {
    SetWidth(size.x / size.y * height());
  }
}

void U2DSpriteMesh::SimpleFill() {
  AdjustSize();
  const Vector2 low = -OffsetForPivot();
  const Vector2 high = low + Vector2(width(), height());
  // Lower left, upper left, upper right, lower right; the texture coordinates below must keep the
  // same order. With size 100 by 40 and a central pivot, low is (-50, -20) and high is (50, 20).
  m_Vertices = {{low, 0}, {low.x, high.y, 0}, {high, 0}, {high.x, low.y, 0}};
  for (Vector3& vertex : m_Vertices) {
    vertex *= pixelSize();
  }
  m_Colors.assign(SIMPLE_VERTEX_COUNT, color());
  m_UVs = {m_OuterUV.Min(),
           {m_OuterUV.XMin(), m_OuterUV.YMax()},
           m_OuterUV.Max(),
           {m_OuterUV.XMax(), m_OuterUV.YMin()}};
  m_Indices = {0, 1, 2, 0, 2, 3};
  GenerateMesh();
}

void U2DSpriteMesh::SlicedFill() {
  engine::Border border = GetBorder();
  if (border.IsEmpty()) {
    SimpleFill();
    return;
  }
  AdjustSize();
  const Vector2 offset = OffsetForPivot();
  // Borders that don't fit give way to the whole texture stretched along that axis.
  if (border.left + border.right > width()) {
    // Borders of 30 and 30 on a width of 50 become zero. The outer columns then have no width, and
    // the middle one shows the texture from edge to edge.
    m_InnerUV = Rect::MinMax(m_OuterUV.XMin(), m_InnerUV.YMin(), m_OuterUV.XMax(), m_InnerUV.YMax());
    border.left = border.right = 0;
  }
  if (border.bottom + border.top > height()) {
    m_InnerUV = Rect::MinMax(m_InnerUV.XMin(), m_OuterUV.YMin(), m_InnerUV.XMax(), m_OuterUV.YMax());
    border.bottom = border.top = 0;
  }
  // Width 100 with borders 10 and 20 and the pivot at the left gives 0, 10, 80 and 100. Rows run
  // from top to bottom, as do their texture coordinates.
  const std::array columns{-offset.x, border.left - offset.x, width() - offset.x - border.right,
                           width() - offset.x};
  const std::array rows{height() - offset.y, height() - offset.y - border.top, border.bottom - offset.y,
                        -offset.y};
  const std::array us{m_OuterUV.XMin(), m_InnerUV.XMin(), m_InnerUV.XMax(), m_OuterUV.XMax()};
  const std::array vs{m_OuterUV.YMax(), m_InnerUV.YMax(), m_InnerUV.YMin(), m_OuterUV.YMin()};

  m_Vertices.clear();
  m_UVs.clear();
  m_Indices.clear();
  for (size_t row = 0; row < 4; ++row) {
    for (size_t column = 0; column < 4; ++column) {
      m_Vertices.push_back(Vector3(columns[column], rows[row], 0) * pixelSize());
      m_UVs.emplace_back(us[column], vs[row]);
      if (row < 3 && column < 3) {
        // The cell's upper left vertex; v + 4 lies one row below. The first cell gives 4, 0, 1 and
        // 4, 1, 5, and nine cells make 54 indices.
        const int v = static_cast<int>(4 * row + column);
        m_Indices.insert(m_Indices.end(), {v + 4, v, v + 1, v + 4, v + 1, v + 5});
      }
    }
  }
  m_Colors.assign(SLICED_VERTEX_COUNT, color());
  GenerateMesh();
}

void U2DSpriteMesh::OriginalFill() {
  EnsureMesh();
  m_Vertices.clear();
  for (const Vector2& vertex : m_Sprite->Vertices()) {
    // The sprite's own vertices set the size here; width, height and pivot play no part.
    m_Vertices.emplace_back(vertex, 0);
  }
  m_Colors.assign(m_Vertices.size(), color());
  m_UVs = m_Sprite->Uvs();
  m_Indices.assign(m_Sprite->Triangles().begin(), m_Sprite->Triangles().end());
  GenerateMesh();
}

void U2DSpriteMesh::GenerateMesh() {
  ShowMesh();
  if (!m_MeshRenderer) {
    return;
  }
  engine::PropertyBlock properties = m_MeshRenderer->Properties();
  properties.SetTexture("_MainTex", m_Sprite->GetTexture());
  if (m_Sprite->alphaTexture) {
    properties.SetTexture("_AlphaTex", m_Sprite->alphaTexture);
  }
  // Written in both cases, so that a sprite without an alpha texture switches off what an earlier
  // one had switched on.
  properties.SetFloat("_EnableExternalAlpha", m_Sprite->alphaTexture ? 1 : 0);
  m_MeshRenderer->SetProperties(std::move(properties));
}
