// Finds the lines of a typed text, then their display order.
#include "engine/ui/typed_text.h"

#include <utility>

#include "base/unicode.h"
#include "engine/scene/component_type.h"

namespace engine {

REGISTER_COMPONENT(TypedText);
REGISTER_COMPONENT(TypedView);

namespace {

/// The same text in the same order, with the forms that its letters will have: joined ones are narrower.
std::u16string Joined(const std::u16string& typed) {
  constexpr char16_t NoWidth = u'\u200C';  // for a letter that is drawn as part of the one before
  std::vector<int> paragraphs{0};
  for (size_t i = 0; i + 1 < typed.size(); ++i) {
    if (typed[i] == u'\n') {
      paragraphs.push_back(static_cast<int>(i) + 1);
    }
  }
  const DisplayOrder order(typed, paragraphs);
  std::u16string joined(typed.size(), NoWidth);
  for (size_t shown = 0; shown < order.Text().size(); ++shown) {
    if (const int source = order.Source(static_cast<int>(shown)); source >= 0) {
      const char16_t letter = order.Text()[shown];
      const bool isHalf = letter >= 0xD800 && letter < 0xE000;  // of an emoji, whose other one may stand here
      joined[static_cast<size_t>(source)] = isHalf ? typed[static_cast<size_t>(source)] : letter;
    }
  }
  return joined;
}

}  // namespace

std::string TypedText::GetText() const {
  return ToUtf8(_typed);
}

void TypedText::SetText(std::string_view text) {
  std::u16string typed = ToUtf16(text);
  if (typed == _typed) {
    return;
  }
  _typed = std::move(typed);
  _order.reset();
  ReplaceDrawnText(_typed);
  Align();
  SetAllDirty();
}

/// Several lines that begin on the right are aligned there.
void TypedText::Align() {
  const bool isRight = HorizontalOverflow() == HorizontalWrapMode::Wrap && BeginsOnTheRight(_typed);
  if (isRight != std::exchange(_isAlignedRight, isRight)) {
    SetAlignment(static_cast<TextAnchor>(static_cast<int>(Alignment()) + (isRight ? 2 : -2)));
  }
}

void TypedText::FillMesh(MeshBuilder& mesh) {
  if (HasLettersToTheLeft(_typed) && GetFont()) {
    const FillGuard guard(*this);
    CachedTextGenerator().Populate(Joined(_typed), GetGenerationSettings(Rectangle().Size()));
    std::vector<int> starts;
    for (const TextGenerator::Line& line : CachedTextGenerator().Lines()) {
      starts.push_back(line.startCharIdx);
    }
    _order.emplace(_typed, starts);
    ReplaceDrawnText(_order->Text());
  }
  Text::FillMesh(mesh);
}

void TypedText::Describe(ComponentDescription<TypedText>& type) {
  type.Base<Text>();
}

Rect TypedView::Seen(Text& text) const {
  constexpr float Feet = 1;   // so far some letters reach below their line, and accents above it
  constexpr float Slack = 1;  // of rounding
  const Rect view = Mask::WorldRect();
  const Vector2 low(text.Place().ToLocal({view.Min(), 0}));
  const Vector2 high(text.Place().ToLocal({view.Max(), 0}));
  float foot = low.y;
  float top = high.y;
  const auto lines = text.CachedTextGenerator().Lines();
  for (size_t i = 0; i < lines.size() && lines.size() > 1; ++i) {
    const float lineTop = lines[i].topY / text.PixelsPerUnit();
    const float lineFoot = lineTop - lines[i].height / text.PixelsPerUnit();
    if (lineTop > high.y + Slack && lineFoot - Feet < high.y) {
      top = lineFoot - Feet;
    } else if (lineFoot < low.y - Slack && lineTop - Feet > low.y) {
      foot = lineTop - Feet;
    }
  }
  return Rect::MinMax(low.x, foot, high.x, top);
}

Rect TypedView::WorldRect() const {
  auto* text = Object().GetInChildren<Text>();
  if (text == nullptr) {
    return Mask::WorldRect();
  }
  const Rect seen = Seen(*text);
  const Vector2 low(text->Place().ToWorld({seen.Min(), 0}));
  const Vector2 high(text->Place().ToWorld({seen.Max(), 0}));
  return Rect::MinMax(low.x, low.y, high.x, high.y);
}

}  // namespace engine
