// Finds the size that fits, and draws outlines and shadows.
#include "framework/ui/shrink_text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "framework/ui/text_wrapper.h"
#include "util/localization/localization.h"

namespace Brimwork {

REGISTER_COMPONENT(ShrinkText);

namespace {

constexpr float kReferenceHeight = 720;
constexpr float kPaperBrightness = 0.4f;  // letters brighter than this are hard to read on paper
constexpr float kDarkBrightness = 0.5f;   // and coloured ones below this are on something dark

/// The same hue, dark enough for paper.
engine::Color ForPaper(const engine::Color& color) {
  const float brightness = color.Grayscale();
  return brightness > kPaperBrightness ? (color * (kPaperBrightness / brightness)).WithAlpha(color.a) : color;
}

/// The same hue, light enough for a dark background. Greys are meant to step back.
engine::Color ForDark(const engine::Color& color) {
  const float brightness = color.Grayscale();
  const float colorfulness = std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b});
  if (brightness >= kDarkBrightness || colorfulness < 0.5f) {
    return color;
  }
  const float white = (kDarkBrightness - brightness) / (1 - brightness);
  return (color * (1 - white) + engine::Color::White() * white).WithAlpha(color.a);
}

}  // namespace

void ShrinkText::SetIntValue(int nv, std::string_view suffix) {
  if (nv != _lastInt) {
    _lastInt = nv;
    SetText(std::to_string(nv).append(suffix));
  }
}

engine::Color ShrinkText::HexToColor(std::string_view hex) {
  uint32_t bits = 0;
  const auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
  if (error != std::errc() || end != hex.data() + hex.size() || (hex.size() != 6 && hex.size() != 8)) {
    return engine::Color::Black();
  }
  if (hex.size() == 6) {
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

void ShrinkText::_UseFitSettings(engine::TextGenerationSettings& settings) {
  settings.resizeTextForBestFit = false;
  engine::TextGenerator& generator = CachedTextGenerator();
  const std::u16string& text = DrawnText();
  if (!BestFit() || text.empty()) {
    generator.Populate(text, settings);
    return;
  }
  const int lowest = std::max(BestFitMinSize() >= 11 ? BestFitMinSize() - 3 : BestFitMinSize(), 1);
  const bool hasSize = PreferredWidth() >= 1 && PreferredHeight() >= 1;
  const WrapArea area{{GetWidthByPixel(settings), GetHeightByPixel(settings)},
                      Localization::Instance().CurrentLanguage() == "th"};
  bool isFilled = false;
  for (int size = BestFitMaxSize(); hasSize && size >= lowest; --size) {
    settings.fontSize = size;
    if (const std::optional<std::u16string> wrapped = WrapText(text, settings, area)) {
      generator.Populate(*wrapped, settings);
      isFilled = true;
      if (generator.CharacterCountVisible() >= static_cast<int>(text.size())) {
        return;
      }
    }
  }
  if (!isFilled) {  // it wraps at no size: the smallest one shows the most of it
    settings.fontSize = lowest;
    generator.Populate(text, settings);
  }
}

void ShrinkText::_UseArabicSettings(engine::TextGenerationSettings& settings) {
  if (!_useAutoArabic) {
    CachedTextGenerator().Populate(DrawnText(), settings);
    return;
  }
  const bool isNew = DrawnText() != arabic_text;
  if (isNew || Rectangle().Size().x != _shapedWidth) {
    if (isNew) {
      _unshapedText = DrawnText();
    }
    ArabicSetting shaping = ArabicSetting::Of(*this, _unshapedText);
    shaping.singleLine = _singleLine;
    arabic_text = ArabicShapingUtils::FixArabic(shaping, _shapedLines);
    _shapedWidth = shaping.rectSize.x;
    ReplaceDrawnText(arabic_text);
  }
  const int anchor = static_cast<int>(settings.textAnchor);
  if (_shapedLines >= 2 && anchor % 3 == 0) {  // lines that begin on the right are aligned there
    settings.textAnchor = static_cast<engine::TextAnchor>(anchor + 2);
  }
  CachedTextGenerator().Populate(DrawnText(), settings);
}

void ShrinkText::AddCopy(engine::MeshBuilder& mesh, const engine::Vector2& offset,
                         const engine::Vector2& rounding, const engine::Color* color) {
  const std::span<const engine::Vertex> vertices = CachedTextGenerator().Vertices();
  const float unitsPerPixel = 1 / PixelsPerUnit();
  std::array<engine::Vertex, 4> quad;
  for (size_t i = 0; i + 8 <= vertices.size(); i += 4) {
    if (vertices[i].position == vertices[i + 2].position) {
      continue;  // a blank or a part of a tag
    }
    for (size_t corner = 0; corner < 4; ++corner) {
      engine::Vertex& vertex = quad[corner] = vertices[i + corner];
      vertex.position =
          (vertex.position + engine::Vector3(offset, 0)) * unitsPerPixel + engine::Vector3(rounding, 0);
      if (color != nullptr) {
        vertex.color = color->WithAlpha(color->a * static_cast<float>(vertex.color.a) / 255);
      } else if (!_isOnPaper) {
        vertex.color = ForDark(vertex.color);
      } else if (_glowSize <= 0) {
        vertex.color = ForPaper(vertex.color);
      }
    }
    mesh.AddQuad(std::span<const engine::Vertex, 4>(quad));
  }
}

void ShrinkText::FillMesh(engine::MeshBuilder& mesh) {
  if (!GetFont()) {
    return;
  }
  const FillGuard guard(*this);
  const engine::Rect rect = Rectangle().GetRect();
  engine::TextGenerationSettings settings = GetGenerationSettings(rect.Size());
  if (ArabicShapingUtils::IsArabicString(DrawnText())) {
    _UseArabicSettings(settings);
  } else {
    _UseFitSettings(settings);
  }
  const int anchor = static_cast<int>(Alignment());
  const engine::Vector2 pivot(static_cast<float>(anchor % 3) * 0.5f,
                              1 - static_cast<float>(anchor / 3) * 0.5f);
  const engine::Vector2 rounding = PixelOffset(rect.Min() + rect.Size() * pivot);

  const float factor = static_cast<float>(engine::Screen::Height()) / kReferenceHeight;
  const float m = _glowSize * factor;
  if (m > 0) {
    for (const engine::Vector2& offset :
         {engine::Vector2(0, m), engine::Vector2(m, m), engine::Vector2(m, 0), engine::Vector2(m, -m),
          engine::Vector2(0, -m), engine::Vector2(-m, -m), engine::Vector2(-m, 0), engine::Vector2(-m, m)}) {
      AddCopy(mesh, offset, rounding, &_glowColor);
    }
  }
  if (_shadowOffset != engine::Vector2(0)) {
    AddCopy(mesh, _shadowOffset * factor, rounding, &_shadowColor);
  }
  AddCopy(mesh, engine::Vector2(0), rounding, nullptr);
  _visibleLines = CachedTextGenerator().LineCount();
}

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
