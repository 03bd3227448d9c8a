// Glyph quads of texts.
#include "engine/ui/text.h"

#include <algorithm>
#include <cmath>
#include <unordered_set>

#include "base/unicode.h"
#include "engine/scene/component_type.h"

namespace engine {

// Lays out a string with its generator in pixels, then copies the quads into the mesh in units of
// the canvas. Glyph positions in a font's texture can change, so shown texts stand in a common set
// and are marked when that happens. Hidden ones aren't in it; they compare a common counter when
// they are enabled again.
REGISTER_COMPONENT(Text);

/// All shown texts: when glyphs move inside a font's texture, those that use it are made anew.
struct TextList {
  // Holds bare pointers, so a text has to leave through OnDisable before it is destroyed.
  static std::unordered_set<Text*>& Shown() {
    static std::unordered_set<Text*> texts;
    return texts;
  }

  /// How often glyphs have moved so far.
  static int& Rebuilds() {
    static int rebuilds = 0;
    return rebuilds;
  }

  static void OnTextureRebuilt(Font& font) {
    ++Rebuilds();
    for (Text* text : Shown()) {
      // A text that is being filled is passed over: its own layout may have brought the new
      // glyphs, and the generator is in use at that moment.
      if (text->GetFont().get() == &font && !text->_isFilling) {
        text->_generator.Invalidate();
        text->SetVerticesDirty();
      }
    }
  }
};

namespace {

// The font may still be null afterwards if there is no default one, so users of the settings check
// it.
void Complete(TextGenerationSettings& settings) {
  if (!settings.font) {
    settings.font = Font::Default();
  }
  if (settings.fontSize == 0) {
    settings.fontSize = 24;
  }
}

}  // namespace

void Text::OnAwake() {
  Complete(_settings);
}

void Text::OnEnable() {
  // The static's initializer runs once, so one listener serves all texts, however often they are
  // enabled.
  static const bool isListening = (Font::TextureRebuilt().Add(&TextList::OnTextureRebuilt), true);
  (void)isListening;
  TextList::Shown().insert(this);
  if (_seenRebuilds != TextList::Rebuilds()) {  // it has missed some while it was hidden
    _seenRebuilds = TextList::Rebuilds();
    _generator.Invalidate();
    SetVerticesDirty();
  }
  Graphic::OnEnable();
}

void Text::OnDisable() {
  // Up to here the text was told of each rebuild directly; only later ones count as missed. The
  // counter covers all fonts, so another font's rebuild also causes a new layout, which costs time
  // but does no harm.
  _seenRebuilds = TextList::Rebuilds();
  TextList::Shown().erase(this);
  Graphic::OnDisable();
}

std::string Text::GetText() const {
  return ToUtf8(_text);
}

void Text::SetText(std::string_view text) {
  Change(_text, ToUtf16(text));
}

std::shared_ptr<Texture> Text::MainTexture() const {
  return _settings.font ? _settings.font->GetTexture() : nullptr;
}

TextGenerationSettings Text::GetGenerationSettings(const Vector2& extents) const {
  TextGenerationSettings settings = _settings;
  Complete(settings);  // a text that has never been active is measured, too
  settings.color = GetColor();
  settings.scaleFactor = PixelsPerUnit();
  settings.generationExtents = extents;
  settings.pivot = Rectangle().Pivot();
  return settings;
}

float Text::PreferredSize(int axis) const {
  if (_text.empty()) {
    return 0;
  }
  // The width is asked for without bounds, the height for the present width. A height is therefore
  // right only once the width is settled.
  const Vector2 extents = axis == 0 ? Vector2(0) : Vector2(Rectangle().Size().x, 0);
  const TextGenerationSettings settings = GetGenerationSettings(extents);
  if (!settings.font) {
    return 0;
  }
  const float pixels =
      axis == 0 ? _generator.PreferredWidth(_text, settings) : _generator.PreferredHeight(_text, settings);
  return pixels / settings.scaleFactor;
}

Vector2 Text::PixelOffset(const Vector2& point) const {
  const float scale = PixelsPerUnit();
  // With 2 pixels per unit, 1.3 lies at pixel 2.6, is rounded to 3, which is 1.5, and gives a
  // shift of 0.2.
  return Vector2(std::round(point.x * scale), std::round(point.y * scale)) / scale - point;
}

void Text::FillMesh(MeshBuilder& mesh) {
  if (!_settings.font) {
    return;
  }
  // Has to stand before Populate, which may put new glyphs into the font's texture.
  const FillGuard guard(*this);
  const TextGenerationSettings settings = GetGenerationSettings(Rectangle().Size());
  _generator.Populate(_text, settings);
  const std::span<const Vertex> vertices = _generator.Vertices();
  // The last quad isn't drawn: of 12 vertices the loop takes the quads at 0 and 4. With four or
  // fewer nothing is left, and vertices[0] below needs at least one.
  if (vertices.size() <= 4) {
    return;
  }
  const float unitsPerPixel = 1 / settings.scaleFactor;
  // One shift, found from the first vertex, serves the whole text, so the distances between
  // letters stay as laid out.
  const Vector3 offset(PixelOffset(Vector2(vertices[0].position) * unitsPerPixel), 0);
  for (size_t i = 0; i + 8 <= vertices.size(); i += 4) {
    const std::span<const Vertex> quad = vertices.subspan(i, 4);
    if (quad[0].position == quad[2].position) {
      continue;  // a blank or a part of a tag
    }
    for (Vertex& vertex : mesh.AddQuads(quad)) {
      vertex.position = vertex.position * unitsPerPixel + offset;
    }
  }
}

void Text::Describe(ComponentDescription<Text>& type) {
  // The settings are described by their setters, so a value that differs also marks the text as
  // dirty.
  type.Base<Graphic>();
  type.Property("font", &Text::GetFont, &Text::SetFont);
  type.Property("fontSize", &Text::FontSize, &Text::SetFontSize);
  type.Property("fontStyle", &Text::GetFontStyle, &Text::SetFontStyle);
  type.Property("lineSpacing", &Text::LineSpacing, &Text::SetLineSpacing);
  type.Property("alignment", &Text::Alignment, &Text::SetAlignment);
  type.Property("horizontalOverflow", &Text::HorizontalOverflow, &Text::SetHorizontalOverflow);
  type.Property("verticalOverflow", &Text::VerticalOverflow, &Text::SetVerticalOverflow);
  type.Property("richText", &Text::SupportsRichText, &Text::SetSupportsRichText);
  type.Property("bestFit", &Text::BestFit, &Text::SetBestFit);
  type.Property("bestFitMinSize", &Text::BestFitMinSize, &Text::SetBestFitMinSize);
  type.Property("bestFitMaxSize", &Text::BestFitMaxSize, &Text::SetBestFitMaxSize);
  type.Property("text", &Text::GetText, &Text::SetText);
}

}  // namespace engine
