// Lays a text out inside a rectangle and makes the quads of its glyphs.
#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/vertex.h"
#include "engine/text/font.h"

namespace engine {

enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
enum class HorizontalWrapMode { Wrap, Overflow };
enum class VerticalWrapMode { Truncate, Overflow };

struct TextGenerationSettings {
  std::shared_ptr<Font> font;
  Color color;
  int fontSize = 0;  // 0: the font's base size
  float lineSpacing = 1;
  bool richText = true;
  float scaleFactor = 1;  // pixels of the result for each unit of the extents and of the font size
  FontStyle fontStyle = FontStyle::Normal;
  TextAnchor textAnchor = TextAnchor::UpperLeft;
  bool alignByGeometry = false;       // by what is seen of the glyphs instead of their lines
  bool resizeTextForBestFit = false;  // takes the largest size, between the two below, at which all fits
  int resizeTextMinSize = 0;
  int resizeTextMaxSize = 0;
  VerticalWrapMode verticalOverflow = VerticalWrapMode::Truncate;
  HorizontalWrapMode horizontalOverflow = HorizontalWrapMode::Wrap;
  glm::vec2 generationExtents{0};
  glm::vec2 pivot{0};                // the point of the extents that becomes (0, 0)
  bool generateOutOfBounds = false;  // also lays out lines that would be cut off

  bool operator==(const TextGenerationSettings&) const = default;
};

/// The result holds four vertices for every UTF-16 unit of the text (upper left, upper right, lower right,
/// lower left), those of tags and blanks lying in one point, and four more at the end that are not to be
/// drawn. Tags: <b>, <i>, <size=N>, <color=#rrggbbaa or a name>, each with its closing one, and <quad name=..
/// size=.. width=.. />, which keeps a square free: its quad has texture coordinates (0, 0) at the lower left
/// and (1, 1) at the upper right.
class TextGenerator {
 public:
  explicit TextGenerator(int initialCapacity = 50);

  /// Does nothing when text and settings are those of the last call.
  void Populate(std::u16string_view text, const TextGenerationSettings& settings);
  void Invalidate() { _isValid = false; }

  /// Positions are pixels (units times the scale factor); y points up.
  std::span<const Vertex> Vertices() const { return _vertices; }
  int VertexCount() const { return static_cast<int>(_vertices.size()); }
  int LineCount() const { return static_cast<int>(_lines.size()); }
  /// Characters that were laid out; fewer than the text has when the rest was cut off.
  int CharacterCountVisible() const { return _visibleCharacters; }
  /// Font size in use: the one found by best fit, else the one of the settings.
  int FontSizeUsedForBestFit() const { return _usedSize; }

  struct Line {
    int startCharIdx;
    float topY;
    float height;
  };
  std::span<const Line> Lines() const { return _lines; }
  /// The pen before each UTF-16 unit (upper left corner) and its advance, with one more entry for the end.
  struct Character {
    glm::vec2 cursorPos;
    float charWidth;
  };
  std::span<const Character> Characters() const { return _characters; }

  /// Size in pixels that the text would like to have: without wrapping, and wrapped into the extents' width.
  float PreferredWidth(std::u16string_view text, const TextGenerationSettings& settings) const;
  float PreferredHeight(std::u16string_view text, const TextGenerationSettings& settings) const;

 private:
  void AlignByGeometry(glm::vec2 room, glm::vec2 origin, glm::vec2 anchor);

  bool _isValid = false;
  std::u16string _text;
  TextGenerationSettings _settings;
  std::vector<Vertex> _vertices;
  std::vector<Line> _lines;
  std::vector<Character> _characters;
  int _visibleCharacters = 0;
  int _usedSize = 0;
};

}  // namespace engine
