// Places pictures over the room that the text keeps free for them.
#include "framework/ui/rich_text.h"

#include "base/unicode.h"
#include "engine/scene/component_type.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "framework/ui/inline_image.h"
#include "util/sprites/sprite_manager.h"

namespace Brimwork {

// Draws a text with pictures between its letters. SetText keeps the original in text_cache and
// hands a UTF-16 copy on for drawing; SetVerticesDirty then shapes Arabic and readies one child
// image for each picture tag. FillMesh comes later: it lays out the glyphs, moves the images onto
// the quads of their tags and leaves those quads out of the mesh. The tag positions noted by
// GenerateQuadImage must therefore belong to the text that is drawn, which is why shaping comes
// first.
REGISTER_COMPONENT(RichText);

void RichText::Describe(engine::ComponentDescription<RichText>& type) {
  type.Base<engine::Text>();
  type.Field("useAutoArabic", &RichText::useAutoArabic);
}

void RichText::SetText(std::string_view text) {
  if (text == text_cache) {
    // Compared with the original, since the drawn text may be the shaped one.
    return;
  }
  text_cache = text;
  arabic_text_view.clear();  // a Hebrew word may be the last one read backwards
  ReplaceDrawnText(ToUtf16(text));
  SetVerticesDirty();
  if (!text.empty()) {
    SetLayoutDirty();
  }
}

void RichText::SetVerticesDirty() {
  Text::SetVerticesDirty();
  // Replacing the text or changing images below may mark this graphic dirty again; the flag keeps
  // that from starting a second round inside the first.
  if (_isUpdating || !IsActiveAndEnabled()) {
    return;
  }
  _isUpdating = true;
  UpdateArabicText();
  GenerateQuadImage();
  _isUpdating = false;
}

void RichText::OnEnable() {
  Text::OnEnable();
  SetVerticesDirty();  // its pictures may have changed while it was hidden
}

void RichText::UpdateArabicText() {
  // A text that is already shaped is left alone, so that a further call doesn't shape its own
  // result.
  if (text_cache.empty() || !useAutoArabic || DrawnText() == arabic_text_view ||
      !ArabicShapingUtils::IsArabicString(DrawnText())) {
    return;
  }
  arabic_text_view = ArabicShapingUtils::FixArabic(ArabicSetting::Of(*this, DrawnText()), _shapedLines);
  _shapedWidth = Rectangle().Size().x;
  ReplaceDrawnText(arabic_text_view);
}

/// A layout gives the text its width only after it has been set; Arabic lines are then found anew.
void RichText::OnRectChanged() {
  Text::OnRectChanged();
  if (!arabic_text_view.empty() && DrawnText() == arabic_text_view && Rectangle().Size().x != _shapedWidth) {
    arabic_text_view.clear();
    // Shaping starts from the original again, because the shaped text has its lines cut for the
    // old width.
    ReplaceDrawnText(ToUtf16(text_cache));
    SetVerticesDirty();
  }
}

engine::Image& RichText::ImageFor(size_t index) {
  m_UsedImages.clear();
  for (engine::Image* image : Object().GetAllInChildren<engine::Image>(true)) {
    m_UsedImages.emplace_back(image);
  }
  // One new image is enough, as GenerateQuadImage asks for the indices 0, 1, 2 in order.
  if (index >= m_UsedImages.size()) {
    engine::SceneObject& object = engine::SceneObject::CreateRect("Image", &Place());
    object.SetLayer(Object().Layer());
    m_UsedImages.emplace_back(&object.Add<engine::Image>());
  }
  return *m_UsedImages[index];
}

void RichText::GenerateQuadImage() {
  m_ImageStartVertexIndices.clear();
  for (const InlineImageTag& tag : FindInlineImageTags(DrawnText())) {
    engine::Image& image = ImageFor(m_ImageStartVertexIndices.size());
    // Each character has four vertices, so a tag that begins at character 5 starts at vertex 20.
    m_ImageStartVertexIndices.push_back(tag.begin * 4);
    // An image that already shows the named sprite keeps it and loads nothing.
    if (!image.GetSprite() || image.GetSprite()->Name() != tag.name) {
      if (OnLoadSprite) {
        image.SetSprite(OnLoadSprite(image, tag.name));
      } else {
        SpriteManager::Instance().LoadSprite(tag.name, image, "");
      }
    }
    image.raycastTarget = false;
    image.SetPreserveAspect(true);
    image.SetEnabled(true);
    // Its place is a point of the text's own space, whose origin is the pivot.
    image.Rectangle().SetAnchors(Rectangle().Pivot(), Rectangle().Pivot());
    image.Rectangle().SetSizeDelta(engine::Vector2(tag.size));
  }
  // Images left over from a text with more pictures are only hidden, and ImageFor finds them again
  // when they are needed.
  for (size_t i = m_ImageStartVertexIndices.size(); i < m_UsedImages.size(); ++i) {
    if (m_UsedImages[i]) {
      m_UsedImages[i]->SetEnabled(false);
    }
  }
}

std::vector<engine::Vertex> RichText::UpdateText() {
  const FillGuard guard(*this);
  engine::TextGenerationSettings settings = GetGenerationSettings(Rectangle().Size());
  if (!arabic_text_view.empty() && DrawnText() == arabic_text_view) {
    settings.textAnchor = ArabicShapingUtils::AnchorOf(_shapedLines, settings.textAnchor);
  }
  engine::TextGenerator& generator = CachedTextGenerator();
  generator.Populate(DrawnText(), settings);
  const std::span<const engine::Vertex> vertices = generator.Vertices();
  // The last four vertices are not drawn, so with four or fewer nothing is left. This also keeps
  // vertices[0] and the end() - 4 below within the list.
  if (vertices.size() <= 4) {
    return {};
  }
  const float unitsPerPixel = 1 / settings.scaleFactor;
  // Taken from the first vertex and added to all, so the text moves as a whole and its letters
  // keep their distances. At a scale factor of 2, a generated position of 30 becomes 15 before the
  // offset.
  const engine::Vector3 offset(PixelOffset(engine::Vector2(vertices[0].position) * unitsPerPixel), 0);
  std::vector<engine::Vertex> placed(vertices.begin(), vertices.end() - 4);
  for (engine::Vertex& vertex : placed) {
    vertex.position = vertex.position * unitsPerPixel + offset;
  }
  return placed;
}

void RichText::FillMesh(engine::MeshBuilder& mesh) {
  if (!GetFont()) {
    return;
  }
  std::vector<engine::Vertex> placed = UpdateText();
  // Needs the quads of the pictures too, so it runs before they are left out below.
  UpdateQuadImages(placed);
  for (size_t i = 0; i + 4 <= placed.size(); i += 4) {
    const std::span<const engine::Vertex> quad = std::span(placed).subspan(i, 4);
    // A picture's quad spans the whole texture, from 0 at its lower left to 1 at the opposite
    // corner, and so differs from a glyph's. Quads whose opposite corners coincide cover nothing
    // and are skipped as well.
    const bool isPicture = quad[3].uv0 == engine::Vector2(0) && quad[1].uv0 == engine::Vector2(1);
    if (!isPicture && quad[0].position != quad[2].position) {
      mesh.AddQuads(quad);
    }
  }
}

void RichText::UpdateQuadImages(std::span<const engine::Vertex> vertices) {
  for (size_t i = 0; i < m_ImageStartVertexIndices.size(); ++i) {
    const size_t lowerLeft = m_ImageStartVertexIndices[i] + 3;
    // A tag beyond the generated vertices leaves its image where it was.
    if (lowerLeft < vertices.size() && i < m_UsedImages.size() && m_UsedImages[i]) {
      engine::RectTransform& rect = m_UsedImages[i]->Rectangle();
      // Half the size leads from the corner to the middle: a lower left of (10, -20) and a size of
      // 32 by 32 give (26, -4).
      rect.SetAnchoredPosition(engine::Vector2(vertices[lowerLeft].position) + rect.Size() * 0.5f);
    }
  }
}

}  // namespace Brimwork
