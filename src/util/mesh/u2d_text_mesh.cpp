// The mesh of a text in the scene: copies for the effect first, the text itself on top.
#include "util/mesh/u2d_text_mesh.h"

#include <glm/geometric.hpp>

#include "engine/render/mesh_renderer.h"
#include "engine/scene/component_type.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "util/mesh/u2d_utils.h"

using engine::Color;
using engine::Color32;
using engine::Vector2;
using engine::Vector3;
using engine::Vertex;

// Turns a string, a font and layout settings into quads in the buffers inherited from the widget
// base. Setters, enabling and a rebuilt font texture only mark the widget dirty. The base's frame
// step then calls OnGenerateMesh, which joins Arabic letters, lets the text set its own size, lays
// it out and fills the buffers. Effect copies are written before the text, all through m_Quad and
// m_QuadIndex. One cached generator serves shaping, measuring and layout in turn.
REGISTER_COMPONENT(U2DTextMesh);

void U2DTextMesh::Describe(engine::ComponentDescription<U2DTextMesh>& type) {
  type.Base<U2DWidgetMesh>();
  type.Field("font", &U2DTextMesh::m_Font);
  type.Field("fontStyle", &U2DTextMesh::m_FontStyle);
  type.Field("fontSize", &U2DTextMesh::m_FontSize);
  type.Field("fontScale", &U2DTextMesh::m_FontScale);
  type.Field("lineSpacing", &U2DTextMesh::m_LineSpacing);
  type.Field("anchor", &U2DTextMesh::m_Anchor);
  type.Field("horizontalWrapMode", &U2DTextMesh::m_HorizontalWrapMode);
  type.Field("verticalWrapMode", &U2DTextMesh::m_VerticalWrapMode);
  type.Property("text", &U2DTextMesh::text, &U2DTextMesh::SetText);
  type.Field("effect", &U2DTextMesh::m_Effect);
  type.Field("outlineColor", &U2DTextMesh::m_OutlineColor);
  type.Field("outlineSize", &U2DTextMesh::m_OutlineSize);
  type.Field("shadowOffset", &U2DTextMesh::m_ShadowOffset);
  type.Field("shadowColor", &U2DTextMesh::m_ShadowColor);
}

// A rebuilt font texture can move the glyphs and leave the mesh with stale UVs, so the widget
// listens while enabled. Marking it here also covers a rebuild that happened while it was
// disabled.
void U2DTextMesh::OnEnable() {
  engine::Font::TextureRebuilt().Add(To<&U2DTextMesh::OnFontTextureRebuilt>(this));
  SetDirty();
}

void U2DTextMesh::OnDisable() {
  engine::Font::TextureRebuilt().Remove(To<&U2DTextMesh::OnFontTextureRebuilt>(this));
}

void U2DTextMesh::OnFontTextureRebuilt(engine::Font& font) {
  // The event is shared by all fonts; a rebuild of another one must not cost this text a new mesh.
  if (&font == m_Font.get()) {
    SetDirty();
  }
}

void U2DTextMesh::SetShadowOffset(Vector2 offset) {
  const Vector2 change = offset - m_ShadowOffset;
  // Compares the squared length, which spares a root: changes shorter than 0.00001 are dropped, as
  // 0.00001 squared is 1e-10.
  if (glm::dot(change, change) >= 1e-10f) {
    m_ShadowOffset = offset;
    SetDirty();
  }
}

std::shared_ptr<engine::Material> U2DTextMesh::material() const {
  const std::shared_ptr<engine::Material> own = U2DWidgetMesh::material();
  // The widget's own material wins over the font's; with neither a material nor a font the result
  // is null.
  return own || !m_Font ? own : m_Font->GetMaterial();
}

int U2DTextMesh::CalculateVertBufferSize(int vertCount) const {
  // The factors must match the passes in FillBuffers, because AddUIVertexQuad writes without a
  // bounds check. Five letters have 20 vertices: 180 with an outline (eight copies and the text),
  // 40 with a shadow.
  return vertCount * (m_Effect == Effect::Outline ? 9 : m_Effect == Effect::Shadow ? 2 : 1);
}

engine::TextGenerationSettings U2DTextMesh::GetGenerationSettings(Vector2 extents) const {
  engine::TextGenerationSettings settings;
  settings.font = m_Font;
  settings.color = color();
  // Only a dynamic font is given the chosen size; for others m_FontSize has no effect.
  settings.fontSize = m_Font && m_Font->IsDynamic() ? m_FontSize : 0;
  settings.lineSpacing = m_LineSpacing;
  settings.richText = false;
  settings.scaleFactor = m_FontScale;
  settings.fontStyle = m_FontStyle;
  settings.textAnchor = m_Anchor;
  settings.verticalOverflow = m_VerticalWrapMode;
  settings.horizontalOverflow = m_HorizontalWrapMode;
  settings.generationExtents = extents;
  // Stays at the centre whatever the widget's pivot is. FillBuffers adds the difference later, so
  // passing the real pivot here would apply it twice.
  settings.pivot = {0.5f, 0.5f};
  return settings;
}

engine::TextGenerator& U2DTextMesh::CachedTextGen() {
  if (!m_TextCache) {
    m_TextCache = m_Text.empty() ? std::make_unique<engine::TextGenerator>()
                                 : std::make_unique<engine::TextGenerator>(static_cast<int>(m_Text.size()));
  }
  return *m_TextCache;
}

void U2DTextMesh::UpdateArabicText(Vector2 extents, const engine::TextGenerationSettings& settings) {
  // The shaped result replaces m_Text below, so a rebuild for another reason, such as a new
  // colour, finds the two equal and stops here.
  if (m_Text == m_ShapedText || !ArabicShapingUtils::IsArabicString(m_Text)) {
    return;
  }
  ArabicSetting shaping;
  shaping.content = m_Text;
  shaping.rectSize = extents;
  shaping.spacing = m_LineSpacing;
  shaping.preferredWidth = extents.x;
  shaping.preferredHeight = extents.y;
  shaping.pixelsPerUnit = pixelSize();
  shaping.maxFontSize = shaping.minFontSize = static_cast<int>(pixelSize());
  shaping.textGenerator = &CachedTextGen();
  shaping.textSetting = settings;
  shaping.font = m_Font;
  int lineCount = 1;
  m_Text = m_ShapedText = ArabicShapingUtils::FixArabic(shaping, lineCount);
}

void U2DTextMesh::TakeSizeOfText(const engine::TextGenerationSettings& settings) {
  // Where the text may overflow, its measured size replaces the widget's; where it wraps, the set
  // size stays as the limit. The dirty mark this may set is cleared by OnFrame once the mesh is
  // built.
  if (m_HorizontalWrapMode == engine::HorizontalWrapMode::Overflow) {
    SetWidth(CachedTextGen().PreferredWidth(m_Text, settings));
  }
  if (m_VerticalWrapMode == engine::VerticalWrapMode::Overflow) {
    SetHeight(CachedTextGen().PreferredHeight(m_Text, settings));
  }
}

void U2DTextMesh::OnGenerateMesh() {
  EnsureMesh();
  // Without a font or text the emptied mesh is still handed over, so that the previous text
  // disappears.
  if (!m_Font || m_Text.empty()) {
    m_Mesh->Clear();
    if (m_MeshFilter) {
      m_MeshFilter->mesh = m_Mesh;
    }
    return;
  }
  const Vector2 extents(width(), height());
  UpdateArabicText(extents, GetGenerationSettings(extents));
  // The size first: a text that keeps to one side would otherwise stand where the previous one ended.
  TakeSizeOfText(GetGenerationSettings(extents));
  engine::TextGenerator& generator = CachedTextGen();
  // After a font texture rebuild, text and settings are the same as before, so the generator must
  // first forget its last layout.
  generator.Invalidate();
  generator.Populate(m_Text, GetGenerationSettings({width(), height()}));
  FillBuffers(generator.Vertices());
  ShowMesh();
}

void U2DTextMesh::FillBuffers(std::span<const Vertex> verts) {
  // The check keeps the unsigned subtraction from wrapping around when there are fewer than four
  // vertices; 24 vertices give 20, which is five quads.
  const size_t maxLoop = verts.size() < 4 ? 0 : verts.size() - 4;  // the last quad is not part of the text
  const auto count = static_cast<size_t>(CalculateVertBufferSize(static_cast<int>(maxLoop)));
  // Buffers that are long enough keep their length. After a longer text the unused tail holds
  // indices of 0, whose triangles have no area and draw nothing.
  U2DUtils::ReallocateWhenNeeded(m_Vertices, count, Vector3(0));
  U2DUtils::ReallocateWhenNeeded(m_Colors, count, Color::Clear());
  U2DUtils::ReallocateWhenNeeded(m_UVs, count, Vector2(0));
  U2DUtils::ReallocateWhenNeeded(m_Indices, count / 4 * 6, 0);
  m_QuadIndex = 0;

  // The generator lays the text out around the centre.
  const Vector3 base((0.5f - pivot().x) * width(), (0.5f - pivot().y) * height(), 0);
  if (m_Effect == Effect::Shadow) {
    ApplyShadow(verts, pixelSize(), maxLoop, base + Vector3(m_ShadowOffset, 0), m_ShadowColor);
  } else if (m_Effect == Effect::Outline) {
    const float d = m_OutlineSize;
    for (const Vector2 offset : std::initializer_list<Vector2>{
             {0, d}, {d, d}, {d, 0}, {d, -d}, {0, -d}, {-d, -d}, {-d, 0}, {-d, d}}) {
      ApplyShadow(verts, pixelSize(), maxLoop, base + Vector3(offset, 0), m_OutlineColor);
    }
  }
  for (size_t i = 0; i < maxLoop; ++i) {
    Vertex& vertex = m_Quad[i % 4] = verts[i];
    // With pivot (0, 0) and a size of 200 by 50, base is (100, 25): x from -100 to 100 becomes 0
    // to 200. Only then are widget units scaled to the object's space.
    vertex.position = (vertex.position + base) * pixelSize();
    if (i % 4 == 3) {
      AddUIVertexQuad(m_Quad);
    }
  }
}

void U2DTextMesh::ApplyShadow(std::span<const Vertex> verts, float unitPerPixel, size_t maxLoop,
                              Vector3 offset, Color color) {
  for (size_t i = 0; i < maxLoop; ++i) {
    Vertex& vertex = m_Quad[i % 4] = verts[i];
    vertex.position = (vertex.position + offset) * unitPerPixel;
    // The copy takes the effect's colour but fades with the text: an effect alpha of 0.5 and a
    // vertex alpha of 128 give about 0.25.
    vertex.color = Color32(color.WithAlpha(color.a * static_cast<float>(vertex.color.a) / 255));
    if (i % 4 == 3) {
      AddUIVertexQuad(m_Quad);
    }
  }
}

// Appends one quad as two triangles that share a diagonal. Quad 2 fills vertices 8 to 11 and, from
// slot 12 on, the indices 8, 9, 10, 8, 10, 11.
void U2DTextMesh::AddUIVertexQuad(const std::array<Vertex, 4>& verts) {
  const size_t first = m_QuadIndex * 4;
  for (size_t k = 0; k < 4; ++k) {
    m_Vertices[first + k] = verts[k].position;
    m_Colors[first + k] = verts[k].color;
    m_UVs[first + k] = verts[k].uv0;
  }
  const int b = static_cast<int>(first);
  std::ranges::copy(std::array{b, b + 1, b + 2, b, b + 2, b + 3},
                    m_Indices.begin() + static_cast<int>(m_QuadIndex) * 6);
  ++m_QuadIndex;
}
