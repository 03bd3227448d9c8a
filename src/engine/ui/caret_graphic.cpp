// The caret's place, and how far the text moves for it.
#include "engine/ui/caret_graphic.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/platform/window.h"
#include "engine/text/display_order.h"
#include "engine/ui/canvas.h"
#include "engine/ui/caret_places.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

namespace engine {

namespace {

// Draws the caret or the selection of an input field and shifts the field's text to keep the caret
// in view. Follow gets the shift from Scrolled, which weighs Caret against View, and MoveText
// applies it; Turn scrolls by notches through MoveText as well. Places come from the text's
// generator, so the text's Mesh() has to run before they are read, and they are scaled by one over
// the pixels per unit.
constexpr float CaretWidth = 2;

}  // namespace

void CaretGraphic::Follow() {
  // Moves the text first, so that the window below is told the caret's new place. Without focus,
  // the text returns to its unshifted place.
  MoveText(field->IsFocused() ? Scrolled() : Vector2(0));
  const RectTransform& text = field->textComponent->Rectangle();
  const Canvas* canvas = Canvas::Around(Object());
  if (Window* window = field->IsFocused() && canvas ? Window::Current() : nullptr) {
    const Rect caret = Caret();
    const Vector2 low = canvas->WorldToScreen(text.ToWorld({caret.Min(), 0}));
    const Vector2 high = canvas->WorldToScreen(text.ToWorld({caret.Max(), 0}));
    window->PlaceTyping(Rect::MinMax(low.x, low.y, high.x, high.y));
  }
}

void CaretGraphic::MoveText(Vector2 scrolled) {
  RectTransform& text = field->textComponent->Rectangle();
  // Adds only the difference to the last shift, which leaves the rest of the position alone: at 5,
  // going from a shift of 20 to 30 gives 15.
  text.SetAnchoredPosition(text.AnchoredPosition() + scrolled - std::exchange(_scrolled, scrolled));
}

bool CaretGraphic::Turn(float notches) {
  constexpr float LinesOfNotch = 3;
  Text& text = *field->textComponent;
  text.Mesh();  // lays it out
  const auto lines = text.CachedTextGenerator().Lines();
  if (lines.empty()) {
    return false;
  }
  const float unit = 1 / text.PixelsPerUnit();
  const float end = (lines.back().topY - lines.back().height) * unit;
  // The text's rectangle moves along with it, so this is measured without the shift: it is the
  // farthest the text may scroll up.
  const float hidden = View().YMin() - end;
  if (hidden <= 0) {
    return false;
  }
  // Positive notches lead back to the beginning: with lines of 20 units, one notch turns a shift
  // of 100 into 40.
  const float way = notches * LinesOfNotch * lines.front().height * unit;
  MoveText({_scrolled.x, std::clamp(_scrolled.y - way, 0.f, hidden)});
  return true;
}

void CaretGraphic::FillMesh(MeshBuilder& mesh) {
  if (!field || !field->IsFocused() || !field->textComponent) {
    return;
  }
  field->textComponent->Mesh();  // lays the text out: on a screen of another size, it may still have to be
  TextGenerator& generator = field->textComponent->CachedTextGenerator();
  const float unit = 1 / PixelsPerUnit();
  const auto characters = generator.Characters();
  const auto lines = generator.Lines();
  if (characters.empty() || lines.empty()) {
    return;
  }
  // The selection may have been made backwards, so its ends are sorted. Equal ends mean there is
  // none, and the caret is drawn instead.
  const auto [from, to] = std::minmax({field->CaretPosition(), field->SelectionAnchor()});
  const DisplayOrder* order = OrderOf(*field);
  const CaretSpot caret = SpotOf(*field);
  const int last = static_cast<int>(characters.size()) - 1;
  for (size_t i = 0; i < lines.size(); ++i) {
    // Leaves out a line's last character, such as its break; in the last line, this is the entry
    // that marks the text's end.
    const int lineEnd = i + 1 < lines.size() ? lines[i + 1].startCharIdx - 1 : last;
    const float top = lines[i].topY * unit;
    const auto add = [&](float x, float width, const Color& color) {
      const float left = x * unit;
      mesh.AddQuad({left, top - lines[i].height * unit}, {left + width, top}, color, {0, 0}, {1, 1});
    };
    if (from == to && caret.line == i) {
      add(caret.x, CaretWidth, GetColor());
    }
    for (int shown = lines[i].startCharIdx; from < to && shown < lineEnd; ++shown) {
      // Letters are shown in another order than typed where directions mix, so a selection can
      // fall into several pieces and is drawn letter by letter.
      const int typed = order == nullptr ? shown : order->Source(shown);
      if (typed >= from && typed < to) {
        const auto& letter = characters[static_cast<size_t>(shown)];
        // The width is scaled here because add scales only x; CaretWidth is in units already.
        add(letter.cursorPos.x, letter.charWidth * unit, GetColor().WithAlpha(0.35f));
      }
    }
  }
}

Rect CaretGraphic::Caret() const {
  Text& text = *field->textComponent;
  text.Mesh();  // lays it out
  const auto characters = text.CachedTextGenerator().Characters();
  const auto lines = text.CachedTextGenerator().Lines();
  if (characters.empty() || lines.empty()) {
    return {};
  }
  const CaretSpot caret = SpotOf(*field);
  const auto& line = lines[caret.line];
  const float unit = 1 / text.PixelsPerUnit();
  const Vector2 foot = Vector2(caret.x, line.topY - line.height) * unit;
  return {foot.x, foot.y, CaretWidth, line.height * unit};
}

// Needs at least one line; both callers check that first.
Rect CaretGraphic::View() const {
  Text& text = *field->textComponent;
  const Rect& place = text.Rectangle().GetRect();
  const auto lines = text.CachedTextGenerator().Lines();
  const float line = lines.front().height / text.PixelsPerUnit();
  // With a height of 50 and lines of 20, two lines fit and the lower 10 are cut off, so no half
  // line counts as visible. The 0.01 keeps a height of 59.99 at three lines.
  const float whole = std::floor(place.height / line + 0.01f) * line;
  const float spare = lines.size() > 1 && whole > 0 ? place.height - whole : 0;
  return {place.x, place.y + spare, place.width, place.height - spare};
}

Vector2 CaretGraphic::Scrolled() const {
  Text& text = *field->textComponent;
  const Rect caret = Caret();
  const auto characters = text.CachedTextGenerator().Characters();
  const auto lines = text.CachedTextGenerator().Lines();
  if (characters.empty() || lines.empty()) {
    return _scrolled;
  }
  const Vector2 low = caret.Min();
  const Vector2 high = caret.Max();
  const float unit = 1 / text.PixelsPerUnit();
  const Vector2 end = Vector2(characters.back().cursorPos.x, lines.back().topY - lines.back().height) * unit;
  const Rect view = View();
  const auto follow = [&](int axis) {
    // Moves no more than needed: in a view from 0 to 100, a caret from 120 to 122 turns shift 0
    // into -22, and one from 50 to 52 then leaves it there.
    return std::max(view.Min()[axis] - low[axis], std::min(_scrolled[axis], view.Max()[axis] - high[axis]));
  };
  // No room stays free behind the end.
  return {std::max(follow(0), std::min(0.f, view.XMax() - end.x - CaretWidth)),
          std::min(follow(1), std::max(0.f, view.YMin() - end.y))};
}

}  // namespace engine
