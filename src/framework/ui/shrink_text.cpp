// Breaks lines, finds the size that fits, and draws outlines.
#include "framework/ui/shrink_text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "util/localization/localization.h"

namespace Brimwork {

REGISTER_COMPONENT(ShrinkText);

namespace {

constexpr float kReferenceHeight = 720;
constexpr int kMostLines = 1000;

bool IsSpace(char16_t ch) {
  return ch == u' ' || ch == 0x2009 || ch == 0x200A || ch == 0x200B;
}

/// Ends a line of the output: a space at its end becomes the line feed.
void EndLine(std::u16string& text) {
  if (text.size() > 1 && IsSpace(text.back())) {
    text.back() = u'\n';
  } else {
    text += u'\n';
  }
}

void ReplaceSpaceWithNewline(std::u16string& text) {
  if (text.size() > 1 && IsSpace(text.back())) {
    text.back() = u'\n';
  }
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

float ShrinkText::GetCharSpace(char16_t ch, const engine::TextGenerationSettings& settings) {
  engine::Font& font = *settings.font;
  auto glyph = font.GetCharacter(ch, font.BaseSize(), settings.fontStyle);
  if (!glyph) {
    font.Request(DrawnText(), font.BaseSize(), settings.fontStyle);
    glyph = font.GetCharacter(ch, font.BaseSize(), settings.fontStyle);
  }
  const float extra = ch >= u'0' && ch <= u'9' ? 1.f : 0.2f;
  return static_cast<float>(settings.fontSize) / static_cast<float>(font.BaseSize()) *
         ((glyph ? glyph->advance : 0) + extra);
}

/// Breaks the text into lines at the font size of the settings. False when it doesn't fit.
bool ShrinkText::WrapText(const engine::TextGenerationSettings& settings, std::u16string& wrapped) {
  wrapped.clear();
  const float lineHeight = static_cast<float>(settings.fontSize) + LineSpacing() + 2;
  if (lineHeight < 1) {
    return false;
  }
  const int maxLines =
      static_cast<int>(std::floor(std::min(10000.f, GetHeightByPixel(settings) / lineHeight) + 0.01f));
  if (maxLines == 0) {
    return false;
  }
  const std::u16string text = DrawnText().empty() ? u" " : DrawnText();
  const int length = static_cast<int>(text.size());
  const bool breaksAnywhere = Localization::Instance().CurrentLanguage() == "th";
  const float width = GetWidthByPixel(settings);
  const auto append = [&](int from, int to) {
    if (from < to) {
      wrapped.append(text, static_cast<size_t>(from), static_cast<size_t>(to - from));
    }
  };

  float remaining = width;
  int start = 0;
  int lineCount = 1;
  bool isLineEmpty = true;
  int offset = 0;
  for (; offset < length; ++offset) {
    const char16_t ch = text[static_cast<size_t>(offset)];
    const bool isEastAsian = ch >= 0x3000 || breaksAnywhere;
    if (ch == u'\n') {
      if (lineCount == maxLines) {
        break;
      }
      remaining = width;
      append(start, offset);
      wrapped += u'\n';
      isLineEmpty = true;
      ++lineCount;
      start = offset + 1;
      continue;
    }
    if (ch == u'<' && offset + 2 < length) {
      const size_t close = text.find(u'>', static_cast<size_t>(offset));
      if (close != std::u16string::npos) {
        offset = static_cast<int>(close);  // a tag takes no room
        continue;
      }
    }
    const float glyphWidth = GetCharSpace(ch, settings);
    remaining -= glyphWidth;
    if (IsSpace(ch) && start < offset && !isEastAsian) {
      const bool isCut = lineCount == maxLines && remaining <= 0;
      append(start, isCut ? offset : offset + 1);
      isLineEmpty = false;
      start = offset + 1;
    }
    if (std::lround(remaining) >= 0) {
      continue;
    }
    if (isLineEmpty || lineCount == maxLines) {
      append(start, offset);
      if (!IsSpace(ch) && !isEastAsian) {
        wrapped.clear();  // a word that is wider than a line
        return false;
      }
      if (lineCount++ == maxLines) {
        break;
      }
      if (isEastAsian && IsSpace(ch)) {
        ReplaceSpaceWithNewline(wrapped);
      } else {
        EndLine(wrapped);
      }
      isLineEmpty = true;
      if (IsSpace(ch)) {
        start = offset + 1;
        remaining = width;
      } else {
        start = offset;
        remaining = width - glyphWidth;
      }
      continue;
    }
    if (isEastAsian) {
      append(start, offset);
      start = offset;
      remaining = width - glyphWidth;
    } else {
      offset = start - 1;  // the word begins the next line
      remaining = width;
    }
    ++lineCount;
    EndLine(wrapped);
    isLineEmpty = true;
  }
  append(start, offset);
  return offset == length && lineCount <= std::min(kMostLines, maxLines);
}

void ShrinkText::_UseFitSettings(engine::TextGenerationSettings& settings) {
  settings.resizeTextForBestFit = false;
  engine::TextGenerator& generator = CachedTextGenerator();
  if (!BestFit() || DrawnText().empty()) {
    generator.Populate(DrawnText(), settings);
    return;
  }
  const int lowest = BestFitMinSize() >= 11 ? BestFitMinSize() - 3 : BestFitMinSize();
  const int length = static_cast<int>(DrawnText().size());
  const bool hasSize = PreferredWidth() >= 1 && PreferredHeight() >= 1;
  std::u16string wrapped;
  for (int size = BestFitMaxSize(); hasSize && size >= lowest; --size) {
    settings.fontSize = size;
    if (WrapText(settings, wrapped)) {
      generator.Populate(wrapped, settings);
      if (generator.CharacterCountVisible() >= length) {
        return;
      }
    }
  }
  // It fits at no size: the smallest one shows the most of it.
  settings.fontSize = std::max(lowest, 1);
  generator.Populate(DrawnText(), settings);
}

void ShrinkText::_UseArabicSettings(engine::TextGenerationSettings& settings) {
  int lineCount = 1;
  if (DrawnText() != arabic_text && _useAutoArabic) {
    ArabicSetting shaping;
    shaping.content = DrawnText();
    shaping.rectSize = Rectangle().Size();
    shaping.spacing = LineSpacing();
    shaping.preferredWidth = PreferredWidth();
    shaping.preferredHeight = PreferredHeight();
    shaping.pixelsPerUnit = PixelsPerUnit();
    shaping.maxFontSize = BestFitMaxSize();
    shaping.minFontSize = BestFitMinSize();
    shaping.textGenerator = &CachedTextGenerator();
    shaping.textSetting = settings;
    shaping.font = GetFont();
    shaping.singleLine = _singleLine;
    arabic_text = ArabicShapingUtils::FixArabic(shaping, lineCount);
    ReplaceDrawnText(arabic_text);
  } else {
    // Shaped before: its line feeds tell how many lines it has, so that a new colour doesn't move the text.
    lineCount += static_cast<int>(std::count(arabic_text.begin(), arabic_text.end(), u'\n'));
  }
  if (lineCount >= 2 && _useAutoArabic) {
    const int anchor = static_cast<int>(settings.textAnchor);
    settings.textAnchor = static_cast<engine::TextAnchor>(anchor % 3 == 0 ? anchor + 2 : anchor);
  }
  CachedTextGenerator().Populate(DrawnText(), settings);
}

void ShrinkText::AddCopy(engine::MeshBuilder& mesh, const engine::Vector2& offset,
                         const engine::Vector2& rounding, const engine::Color* color) const {
  const std::span<const engine::Vertex> vertices =
      const_cast<ShrinkText*>(this)->CachedTextGenerator().Vertices();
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
  if (_glowSize > 0) {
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
  type.Field("shadowOffset", &ShrinkText::_shadowOffset);
  type.Field("shadowColor", &ShrinkText::_shadowColor);
}

}  // namespace Brimwork
