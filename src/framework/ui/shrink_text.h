// ShrinkText: the text widget of nearly every window. It breaks lines itself, shrinks a text until it fits,
// joins Arabic letters, and can draw an outline and a shadow.
#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

#include "engine/ui/text.h"

namespace Brimwork {

class ShrinkText : public engine::Text {
 public:
  /// The text as it was set; what is drawn may have its letters joined and in another order.
  std::string GetText() const override;
  void SetText(std::string_view text) override;

  // Sizes and offsets are pixels of a screen 720 pixels high. Changes show when the text is next drawn anew.
  const engine::Color& OutlineColor() const { return _glowColor; }
  void SetOutlineColor(const engine::Color& color) { _glowColor = color; }
  float OutlineSize() const { return _glowSize; }
  void SetOutlineSize(float size) { _glowSize = size; }
  const engine::Color& ShadowColor() const { return _shadowColor; }
  void SetShadowColor(const engine::Color& color) { _shadowColor = color; }
  const engine::Vector2& ShadowOffset() const { return _shadowOffset; }
  void SetShadowOffset(const engine::Vector2& offset) { _shadowOffset = offset; }

  /// Grows whenever a text is drawn that may have another size than its neighbours: for the first time, or
  /// smaller than it should be.
  static int UnevenDrawings() { return _unevenDrawings; }
  /// Lines of the text as it was last drawn.
  int VisibleLines() const { return _visibleLines; }

  /// Shows a number; costs nothing while it stays the same, even if only the suffix changes.
  void SetIntValue(int nv, std::string_view suffix = {});

  /// Two hexadecimal digits for each channel: "RRGGBB", or "RRGGBBAA". Anything else gives black.
  static engine::Color HexToColor(std::string_view hex);
  static std::string ColorToHex(const engine::Color& color, bool withAlpha);

  static void Describe(engine::ComponentDescription<ShrinkText>& type);

 protected:
  void FillMesh(engine::MeshBuilder& mesh) override;

 private:
  bool IsShaped() const { return !arabic_text.empty() && DrawnText() == arabic_text; }
  void FillAnew(engine::MeshBuilder& mesh, engine::TextGenerationSettings settings);
  // They lay the text out, and give it as it then stands there.
  std::u16string _UseFitSettings(engine::TextGenerationSettings& settings);
  std::u16string _UseArabicSettings(engine::TextGenerationSettings& settings);
  float GetWidthByPixel(const engine::TextGenerationSettings& settings) const;
  float GetHeightByPixel(const engine::TextGenerationSettings& settings) const;
  /// The letters' colour, changed where it would be lost on what lies below.
  engine::Color Readable(const engine::Color& color) const;
  /// The quads of all glyphs that are drawn, in the widget's own space.
  std::span<const engine::Vertex> PlacedGlyphs(const engine::TextGenerator& generator,
                                               const engine::Vector2& rounding) const;
  void AddOutline(engine::MeshBuilder& mesh, const std::u16string& text,
                  const engine::TextGenerationSettings& settings, const engine::Vector2& rounding);

  static inline int _unevenDrawings = 0;

  bool _singleLine = false;
  bool _useAutoArabic = true;
  engine::Color _glowColor = engine::Color::Black();
  float _glowSize = 1;
  bool _isOnPaper = false;  // without an outline: colours too light for paper are drawn darker
  engine::Vector2 _shadowOffset{0};
  engine::Color _shadowColor = engine::Color::Black();
  int _visibleLines = 0;
  int _lastInt = std::numeric_limits<int>::min();
  std::u16string arabic_text;    // what the joining of letters last gave
  std::u16string _unshapedText;  // and from what: another width needs other lines
  float _shapedWidth = 0;
  int _shapedLines = 0;
};

}  // namespace Brimwork
