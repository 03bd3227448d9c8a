// Letters are made of lines and curves with one control point, in the font's own units.
#include "letter_font.h"

#include FT_OUTLINE_H

#include <algorithm>
#include <stdexcept>

#include "base/unicode.h"

namespace {

// Turns a text into outlines by letting FreeType walk along each letter and hand its steps to
// callbacks. A Pen, passed through as a plain pointer, gathers the points and the place where the
// next letter begins. The constructor must have opened a font with outlines; Draw then collects
// everything in font units and fits it into the box at the end.
constexpr float HighestLetter = 0.76f;  // of the font's size
constexpr int LinesOfACurve = 6;

struct Pen {
  std::vector<std::vector<glm::vec2>> outlines;
  float left = 0;

  glm::vec2 Place(const FT_Vector& point) const {
    return {left + static_cast<float>(point.x), static_cast<float>(point.y)};
  }
};

int MoveTo(const FT_Vector* to, void* pen) {
  Pen& self = *static_cast<Pen*>(pen);
  self.outlines.push_back({self.Place(*to)});
  return 0;
}

int LineTo(const FT_Vector* to, void* pen) {
  Pen& self = *static_cast<Pen*>(pen);
  self.outlines.back().push_back(self.Place(*to));
  return 0;
}

int CurveTo(const FT_Vector* control, const FT_Vector* to, void* pen) {
  Pen& self = *static_cast<Pen*>(pen);
  std::vector<glm::vec2>& outline = self.outlines.back();
  const glm::vec2 from = outline.back();
  for (int i = 1; i <= LinesOfACurve; ++i) {
    const float share = static_cast<float>(i) / LinesOfACurve;
    // The point moves along both arms of the curve and then between them. Halfway from (0, 0) over
    // (1, 2) to (2, 0), first is (0.5, 1), second is (1.5, 1) and the result (1, 1).
    const glm::vec2 first = from + (self.Place(*control) - from) * share;
    const glm::vec2 second = self.Place(*control) + (self.Place(*to) - self.Place(*control)) * share;
    outline.push_back(first + (second - first) * share);
  }
  return 0;
}

int RefuseCurve(const FT_Vector*, const FT_Vector*, const FT_Vector*, void*) {
  // Anything but 0 stops FT_Outline_Decompose, which makes Draw throw for cubic curves.
  return 1;
}

}  // namespace

LetterFont::LetterFont(const std::filesystem::path& path) {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  const bool isOpen = FT_Init_FreeType(&library) == 0 && FT_New_Face(library, path.c_str(), 0, &face) == 0;
  _library.reset(library);
  _face.reset(face);
  if (!isOpen || !FT_IS_SCALABLE(face)) {
    throw std::runtime_error(path.string() + " is no font with outlines");
  }
}

std::vector<std::vector<glm::vec2>> LetterFont::Draw(const std::string& text, const engine::Rect& box) {
  constexpr FT_Outline_Funcs Steps{&MoveTo, &LineTo, &CurveTo, &RefuseCurve, 0, 0};
  Pen pen;
  for (const char16_t letter : ToUtf16(text)) {
    // Index 0 means that the font lacks the letter; its placeholder would be drawn otherwise.
    if (FT_Get_Char_Index(_face.get(), letter) == 0 ||
        FT_Load_Char(_face.get(), letter, FT_LOAD_NO_SCALE) != 0 ||
        FT_Outline_Decompose(&_face->glyph->outline, &Steps, &pen) != 0) {
      throw std::runtime_error("the letters of \"" + text + "\" can't be drawn");
    }
    pen.left += static_cast<float>(_face->glyph->advance.x);
  }
  const float height = HighestLetter * static_cast<float>(_face->units_per_EM);
  // With 1000 units per em, height is 760. A box 38 high allows a scale of 0.05, but 2000 units of
  // text in a width of 50 only 0.025, and the smaller one wins. The 1 keeps a text without width
  // from dividing by zero.
  const float scale = std::min(box.Size().y / height, box.Size().x / std::max(pen.left, 1.f));
  for (std::vector<glm::vec2>& outline : pen.outlines) {
    for (glm::vec2& point : outline) {
      point = box.Min() + point * scale;
    }
  }
  return std::move(pen.outlines);
}
