// Finds the size that fits, and draws outlines and shadows.
#include "framework/ui/shrink_text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "base/unicode.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/text/glyph_picture.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "framework/ui/kept_text.h"
#include "framework/ui/look/window_look.h"
#include "framework/ui/text_wrapper.h"
#include "util/localization/localization.h"

namespace Brimwork {

// Draws text at the largest size that fits, with an outline and a shadow under the letters and
// colours made readable on their background. FillMesh reuses the quads kept for the same text and
// look; otherwise, and whenever the text is Arabic, FillAnew has _UseArabicSettings or
// _UseFitSettings fill the cached generator and builds the mesh from it. Shaping replaces the
// drawn text by its joined letters, while _unshapedText keeps the words as they were set, for
// GetText, SetText and any later shaping.
REGISTER_COMPONENT(ShrinkText);

namespace {

constexpr float PaperLuminance = 0.12f;  // letters with more of it are hard to read on paper
constexpr float WhiteBrightness = 0.8f;
constexpr float DarkBrightness = 0.5f;  // coloured letters below this are hard to read on something dark

float ColorfulnessOf(const engine::Color& color) {
  return std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b});
}

/// The same hue, dark enough for paper. White says nothing, and becomes the colour that texts have there.
engine::Color ForPaper(const engine::Color& color) {
  if (color.Grayscale() > WhiteBrightness && ColorfulnessOf(color) < 0.15f) {
    return WindowLook::TextColor.WithAlpha(color.a);
  }
  // The channels are squared, so scaling a colour by k scales this by k squared; hence the root
  // below. Pure green has 0.72 and is multiplied by sqrt(0.12 / 0.72), about 0.41, which brings it
  // to 0.12.
  const float luminance = 0.21f * color.r * color.r + 0.72f * color.g * color.g + 0.07f * color.b * color.b;
  return luminance > PaperLuminance ? (color * std::sqrt(PaperLuminance / luminance)).WithAlpha(color.a)
                                    : color;
}

/// The same hue, light enough for a dark background. Greys are meant to step back.
engine::Color ForDark(const engine::Color& color) {
  const float brightness = color.Grayscale();
  if (brightness >= DarkBrightness || ColorfulnessOf(color) < 0.5f) {
    return color;
  }
  // The share of white that lifts the brightness to 0.5: from 0.2 it is 0.3 / 0.8 = 0.375, and 0.2
  // * 0.625 + 0.375 = 0.5. The divisor stays above 0.5, since brighter colours have returned.
  const float white = (DarkBrightness - brightness) / (1 - brightness);
  return (color * (1 - white) + engine::Color::White() * white).WithAlpha(color.a);
}

/// A text that doesn't fit may become a little smaller than its widget says.
int LowestSize(const engine::Text& text) {
  // 14 becomes 11 and 11 becomes 8, while 10 and less stay as they are; zero or less gives 1.
  const int wanted = text.BestFitMinSize();
  return std::max(wanted >= 11 ? wanted - 3 : wanted, 1);
}

/// An outline or a shadow in one colour, which fades with the letters.
void AddCopy(engine::MeshBuilder& mesh, std::span<const engine::Vertex> glyphs, const engine::Vector2& offset,
             const engine::Color& color) {
  const engine::Vector3 shift(offset, 0);
  const engine::Color32 opaque = color;
  for (engine::Vertex& vertex : mesh.AddQuads(glyphs)) {
    vertex.position += shift;
    const auto alpha = static_cast<uint8_t>(color.a * static_cast<float>(vertex.color.a) + 0.5f);
    vertex.color = {opaque.r, opaque.g, opaque.b, alpha};
  }
}

}  // namespace

std::string ShrinkText::GetText() const {
  return IsShaped() ? ToUtf8(_unshapedText) : Text::GetText();
}

void ShrinkText::SetText(std::string_view text) {
  // Once shaped, the drawn text holds joined letters, so a new text is compared with
  // _unshapedText, and equal words change nothing. Emptying arabic_text makes _UseArabicSettings
  // shape the new ones.
  if (!IsShaped()) {
    Text::SetText(text);
  } else if (std::u16string letters = ToUtf16(text); letters != _unshapedText) {
    arabic_text.clear();  // a Hebrew word may be the last one read backwards
    ReplaceDrawnText(std::move(letters));
    SetAllDirty();
  }
}

void ShrinkText::SetIntValue(int nv, std::string_view suffix) {
  if (nv != _lastInt) {
    _lastInt = nv;
    SetText(std::to_string(nv).append(suffix));
  }
}

engine::Color ShrinkText::HexToColor(std::string_view hex) {
  uint32_t bits = 0;
  const auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
  // from_chars stops at the first character that is no hex digit, so end tells whether all were
  // read. A leading #, a bad digit or a length other than 6 or 8 gives black.
  if (error != std::errc() || end != hex.data() + hex.size() || (hex.size() != 6 && hex.size() != 8)) {
    return engine::Color::Black();
  }
  if (hex.size() == 6) {
    // FF8000 becomes FF8000FF, which is opaque.
    bits = bits << 8 | 0xFF;
  }
  return engine::Color32{static_cast<uint8_t>(bits >> 24), static_cast<uint8_t>(bits >> 16),
                         static_cast<uint8_t>(bits >> 8), static_cast<uint8_t>(bits)};
}

std::string ShrinkText::ColorToHex(const engine::Color& color, bool withAlpha) {
  const engine::Color32 bytes = color;
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string text;
  for (const uint8_t byte : {bytes.r, bytes.g, bytes.b, bytes.a}) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text.substr(0, withAlpha ? 8 : 6);
}

float ShrinkText::GetWidthByPixel(const engine::TextGenerationSettings& settings) const {
  return Rectangle().Size().x * PixelsPerUnit() / settings.scaleFactor;
}

float ShrinkText::GetHeightByPixel(const engine::TextGenerationSettings& settings) const {
  return Rectangle().Size().y * PixelsPerUnit() / settings.scaleFactor;
}

std::u16string ShrinkText::_UseFitSettings(engine::TextGenerationSettings& settings) {
  // The loop below searches for the size itself, as the lines have to be wrapped anew for each
  // one.
  settings.resizeTextForBestFit = false;
  engine::TextGenerator& generator = CachedTextGenerator();
  const std::u16string& text = DrawnText();
  if (!BestFit() || text.empty()) {
    generator.Populate(text, settings);
    return text;
  }
  const int lowest = LowestSize(*this);
  const bool hasSize = PreferredWidth() >= 1 && PreferredHeight() >= 1;
  const WrapArea area{{GetWidthByPixel(settings), GetHeightByPixel(settings)},
                      Localization::Instance().CurrentLanguage() == "th"};
  std::optional<std::u16string> filled;
  // Goes down from the largest size and stops at the first that shows all characters: from 20 to
  // 11, ten tries at most. If none does, filled and the generator keep the smallest size that
  // could be wrapped.
  for (int size = BestFitMaxSize(); hasSize && size >= lowest; --size) {
    settings.fontSize = size;
    if (std::optional<std::u16string> wrapped = WrapText(text, settings, area)) {
      generator.Populate(*wrapped, settings);
      filled = std::move(wrapped);
      if (generator.CharacterCountVisible() >= static_cast<int>(text.size())) {
        return *filled;
      }
    }
  }
  if (!filled) {  // it wraps at no size: the smallest one shows the most of it
    settings.fontSize = lowest;
    generator.Populate(text, settings);
  }
  return filled.value_or(text);
}

std::u16string ShrinkText::_UseArabicSettings(engine::TextGenerationSettings& settings) {
  if (!_useAutoArabic) {
    CachedTextGenerator().Populate(DrawnText(), settings);
    return DrawnText();
  }
  settings.resizeTextMinSize = LowestSize(*this);
  // After a shaping the drawn text equals arabic_text, so a difference means that a new text was
  // set. A new width shapes again as well, but from _unshapedText, as joined letters must not be
  // shaped twice.
  const bool isNew = DrawnText() != arabic_text;
  if (isNew || Rectangle().Size().x != _shapedWidth) {
    if (isNew) {
      _unshapedText = DrawnText();
    }
    ArabicSetting shaping = ArabicSetting::Of(*this, _unshapedText);
    shaping.singleLine = _singleLine;
    shaping.minFontSize = BestFit() ? LowestSize(*this) : shaping.minFontSize;
    arabic_text = ArabicShapingUtils::FixArabic(shaping, _shapedLines);
    _shapedWidth = shaping.rectSize.x;
    ReplaceDrawnText(arabic_text);
  }
  if (const float widest = PreferredWidth(); BestFit() && widest > 0) {
    // At a larger size the generator would break a line once more, and its last words would come first.
    const int most = static_cast<int>(static_cast<float>(FontSize()) * Rectangle().Size().x / widest);
    // Size 30 with a widest line of 250 in a rectangle of 200 gives 24 at most.
    settings.resizeTextMaxSize = std::clamp(most, settings.resizeTextMinSize, settings.resizeTextMaxSize);
  }
  settings.textAnchor = ArabicShapingUtils::AnchorOf(_shapedLines, settings.textAnchor);
  CachedTextGenerator().Populate(DrawnText(), settings);
  return DrawnText();
}

engine::Color ShrinkText::Readable(const engine::Color& color) const {
  if (!_isOnPaper) {
    return ForDark(color);
  }
  // On paper, letters with an outline keep their colour; just bare ones are darkened.
  return _glowSize <= 0 ? ForPaper(color) : color;
}

// The span points into one static buffer that the next call overwrites, for whichever text, so the
// quads have to be copied into a mesh before then. AddOutline does so before FillAnew calls this
// again.
std::span<const engine::Vertex> ShrinkText::PlacedGlyphs(const engine::TextGenerator& generator,
                                                         const engine::Vector2& rounding) const {
  static std::vector<engine::Vertex> placed;  // kept, since a window has hundreds of texts
  placed.clear();
  const std::span<const engine::Vertex> vertices = generator.Vertices();
  const float unitsPerPixel = 1 / PixelsPerUnit();
  const engine::Vector3 shift(rounding, 0);
  // The last four vertices are left out: of 12, the quads at 0 and 4 are looked at. Fewer than 8
  // give nothing.
  for (size_t i = 0; i + 8 <= vertices.size(); i += 4) {
    if (vertices[i].position == vertices[i + 2].position) {
      continue;  // a blank or a part of a tag
    }
    for (const engine::Vertex& vertex : vertices.subspan(i, 4)) {
      placed.push_back({vertex.position * unitsPerPixel + shift, vertex.color, vertex.uv0});
    }
  }
  return placed;
}

void ShrinkText::AddOutline(engine::MeshBuilder& mesh, const std::u16string& text,
                            const engine::TextGenerationSettings& settings, const engine::Vector2& rounding) {
  const float width = PixelsOnScreen(_glowSize);
  if (width <= 0) {
    return;
  }
  // Held until the comparison below: were it released, a new texture might get the same address
  // and pass for the old one.
  const std::shared_ptr<engine::Texture> texture = GetFont()->GetTexture();
  engine::TextGenerationSettings outlined = settings;
  outlined.fontStyle = engine::OutlineOf(settings.fontStyle, width);
  outlined.fontSize = CachedTextGenerator().FontSizeUsedForBestFit();
  // A generator of its own, since the cached one must keep the letters, which FillAnew adds after
  // this.
  engine::TextGenerator outline;
  outline.Populate(text, outlined);
  if (GetFont()->GetTexture() != texture) {  // it was full and began anew, without the letters
    CachedTextGenerator().Invalidate();
    CachedTextGenerator().Populate(text, settings);
  }
  const engine::Color32 opaque = _glowColor;
  const std::span<const engine::Vertex> glyphs = PlacedGlyphs(outline, rounding);
  mesh.Reserve(2 * glyphs.size());  // the letters, too
  for (engine::Vertex& vertex : mesh.AddQuads(glyphs)) {
    // With an opaque outline colour, a letter's alpha of 51 leaves 0.8 missing; cubed that is
    // 0.512, so the outline gets 0.488, or 124. Invisible letters still get none.
    const float missing = 1 - _glowColor.a * static_cast<float>(vertex.color.a) / 255;
    const float alpha = 1 - missing * missing * missing;  // pale letters need their outline to be read
    vertex.color = {opaque.r, opaque.g, opaque.b, static_cast<uint8_t>(255 * alpha + 0.5f)};
  }
}

void ShrinkText::FillMesh(engine::MeshBuilder& mesh) {
  if (!GetFont()) {
    return;
  }
  const FillGuard guard(*this);
  const engine::TextGenerationSettings settings = GetGenerationSettings(Rectangle().Size());
  if (ArabicShapingUtils::IsArabicString(DrawnText())) {  // how its letters join depends on what was before
    FillAnew(mesh, settings);
  } else {
    const TextLook look{
        settings, _glowColor, _glowSize, _isOnPaper, _shadowOffset, _shadowColor, engine::Screen::Height()};
    KeptText& kept = KeptText::PlaceOf(DrawnText(), look);
    // The place may hold another text or look, so both are compared; a miss overwrites it with
    // what FillAnew makes.
    if (kept.text == DrawnText() && kept.look == look) {
      mesh.AddQuads(kept.quads);
      CachedTextGenerator() = kept.generator;
    } else {
      FillAnew(mesh, settings);
      // Takes all vertices of the mesh, which therefore has to be empty when FillMesh begins, or
      // foreign quads would be kept and drawn again.
      const std::span<const engine::Vertex> quads = std::as_const(mesh).Vertices();
      kept = {DrawnText(), look, CachedTextGenerator(), {quads.begin(), quads.end()}};
    }
  }
  const bool isNew = _visibleLines == 0 && !DrawnText().empty();
  _visibleLines = CachedTextGenerator().LineCount();
  if (BestFit() && (isNew || CachedTextGenerator().FontSizeUsedForBestFit() < BestFitMaxSize())) {
    ++_unevenDrawings;
  }
}

// settings is a copy that the method chosen below changes before AddOutline gets it. The outline
// goes in first, then the shadow, then the letters, because later quads are drawn over earlier
// ones.
void ShrinkText::FillAnew(engine::MeshBuilder& mesh, engine::TextGenerationSettings settings) {
  const engine::Rect rect = Rectangle().GetRect();
  const std::u16string text = ArabicShapingUtils::IsArabicString(DrawnText()) ? _UseArabicSettings(settings)
                                                                              : _UseFitSettings(settings);
  // Anchors count by rows from the upper left: 5 gives column 2 and row 1, so the pivot is (1,
  // 0.5), the middle of the right edge.
  const int anchor = static_cast<int>(Alignment());
  const engine::Vector2 pivot(static_cast<float>(anchor % 3) * 0.5f,
                              1 - static_cast<float>(anchor / 3) * 0.5f);
  const engine::Vector2 rounding = PixelOffset(rect.Min() + rect.Size() * pivot);
  AddOutline(mesh, text, settings, rounding);
  const std::span<const engine::Vertex> glyphs = PlacedGlyphs(CachedTextGenerator(), rounding);
  if (_shadowOffset != engine::Vector2(0)) {
    const float unitsPerPixel = 1 / PixelsPerUnit();
    AddCopy(mesh, glyphs, _shadowOffset * PixelsOnScreen(unitsPerPixel), _shadowColor);
  }
  engine::Color32 given;
  // Worked out for the default colour beforehand, so that shown is right even if the first vertex
  // has just that one.
  engine::Color32 shown = Readable(given);
  for (engine::Vertex& vertex : mesh.AddQuads(glyphs)) {
    if (vertex.color != given) {  // most texts have one colour
      given = vertex.color;
      shown = Readable(given);
    }
    vertex.color = shown;
  }
}

// outlineColor and outlineSize are the names under which _glowColor and _glowSize are described.
void ShrinkText::Describe(engine::ComponentDescription<ShrinkText>& type) {
  type.Base<engine::Text>();
  type.Field("singleLine", &ShrinkText::_singleLine);
  type.Field("useAutoArabic", &ShrinkText::_useAutoArabic);
  type.Field("outlineColor", &ShrinkText::_glowColor);
  type.Field("outlineSize", &ShrinkText::_glowSize);
  type.Field("onPaper", &ShrinkText::_isOnPaper);
  type.Field("shadowOffset", &ShrinkText::_shadowOffset);
  type.Field("shadowColor", &ShrinkText::_shadowColor);
}

}  // namespace Brimwork
