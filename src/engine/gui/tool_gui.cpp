// Two passes over the same calls: the first builds a tree of sizes, the second walks it with the final
// places.
#include "engine/gui/tool_gui.h"

#include <map>
#include <memory>

#include "base/unicode.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/render/renderer.h"
#include "engine/render/sprite.h"
#include "engine/screen.h"
#include "engine/text/text_generator.h"

namespace engine {

namespace {

constexpr float Gap = 4;
// Kept free on the left and right of a text, but only half of it above and below: one line needs
// 20 + 6 = 26 pixels in height.
constexpr float Margin = 6;
constexpr int FontSize = 16;
constexpr float LineHeight = 20;
constexpr float TitleHeight = 24;

enum class Layout { Leaf, Row, Column, Scroll, Space };

// A node of the layout tree. The measuring pass creates it with its options and natural size,
// Arrange sets `rect`, and the drawing pass finds it again by its position among its siblings.
// Listeners therefore have to make the same calls in the same order in both passes.
struct Element {
  Layout layout = Layout::Leaf;
  ToolGui::Options options;
  Vector2 natural{0};  // size of the content
  Rect rect;           // from the upper left corner
  // Held by pointer, so that an element keeps its address while its siblings are added;
  // `Gui::open` and the group constructors hold on to such addresses.
  std::vector<std::unique_ptr<Element>> children;
  // Points to the caller's own variable, which Arrange reads and corrects after the listeners have
  // returned. It must therefore outlive the listener's call.
  Vector2* scroll = nullptr;
  size_t next = 0;  // in the second pass
};

// State shared by all calls between the two passes. The back of `open` is the group that receives
// the next element, and the back of `clips` is the area that may be drawn and touched. Rects here
// count from the top, except `covered` and those in `pieces`, which FromTop has already turned
// over.
struct Gui {
  bool isMeasuring = true;
  std::unique_ptr<Element> root;
  std::vector<Element*> open;
  std::vector<Rect> clips;
  Rect last;
  std::vector<Rect> covered;
  std::string focus;  // the place of the text field that has the keyboard

  struct Piece {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::shared_ptr<Texture> texture;
    Rect clip;
  };
  std::vector<Piece> pieces;
};

Gui gui;

// Turns a point over between the two origins, and serves both directions: at a screen height of
// 1080, 100 becomes 980 and 980 becomes 100.
Vector2 FromTop(const Vector2& point) {
  return {point.x, static_cast<float>(Screen::Height()) - point.y};
}
Rect FromTop(const Rect& rect) {
  // The lower edge becomes the new y: a rect at 100 with height 50 on a screen of 1080 lands at
  // 1080 - 150 = 930.
  return {rect.x, Screen::Height() - rect.YMax(), rect.width, rect.height};
}

TextGenerationSettings TextSettings(const ToolGui::Options& options) {
  TextGenerationSettings settings;
  settings.font = Font::Default();
  settings.fontSize = FontSize;
  settings.color = options.textColor;
  settings.richText = options.richText;
  settings.horizontalOverflow = options.wrapText ? HorizontalWrapMode::Wrap : HorizontalWrapMode::Overflow;
  // The text wraps between the margins: a width of 200 leaves 188 for the lines.
  settings.generationExtents.x = options.width - 2 * Margin;
  settings.verticalOverflow = VerticalWrapMode::Overflow;
  return settings;
}

/// Icons are as high as a line.
float RoomForIcon(const ToolGui::Options& options) {
  return options.icon ? Margin + LineHeight : 0;
}

Vector2 Measure(std::string_view text, const ToolGui::Options& options) {
  TextGenerator generator;
  const std::u16string units = ToUtf16(text);
  const TextGenerationSettings settings = TextSettings(options);
  // Only a wrapped text needs the generator for its height. Otherwise line breaks are counted: two
  // lines give 2 * 20, and with the margin 46.
  const float height = options.wrapText ? generator.PreferredHeight(units, settings)
                                        : LineHeight * (std::count(text.begin(), text.end(), '\n') + 1);
  return {RoomForIcon(options) + generator.PreferredWidth(units, settings) + 2 * Margin, height + Margin};
}

// A fixed height replaces the measured one but still obeys the limits: height 50 with maxHeight 40
// gives 40.
float Clamp(float height, const ToolGui::Options& options) {
  return std::clamp(options.height > 0 ? options.height : height, options.minHeight, options.maxHeight);
}

/// What an element needs, from its content upwards.
Vector2 Size(const Element& element) {
  Vector2 size = element.natural;
  // A gap follows each child, the last one too: two buttons of 26 in a column need 26 + 4 + 26 + 4
  // = 60. Arrange subtracts gaps the same way, so both must change together.
  for (const auto& child : element.children) {
    const Vector2 inner = Size(*child);
    if (element.layout == Layout::Row) {
      size = {size.x + inner.x + Gap, std::max(size.y, inner.y)};
    } else {
      size = {std::max(size.x, inner.x), size.y + inner.y + Gap};
    }
  }
  if (element.layout == Layout::Scroll && element.options.expandHeight) {
    size.y = 0;  // takes what is left, and not what it shows
  }
  return {element.options.width > 0 ? element.options.width : size.x, Clamp(size.y, element.options)};
}

/// Gives each child its place; what is left goes to those that expand.
void Arrange(Element& element) {
  const bool isRow = element.layout == Layout::Row;
  // What remains along the group's direction. A row of 300 with two children of 80 keeps 300 - 84
  // - 84 = 132; if one of them expands, it becomes 212 wide.
  float left = isRow ? element.rect.width : element.rect.height;
  int expanding = 0;
  std::vector<Vector2> sizes;
  for (const auto& child : element.children) {
    sizes.push_back(Size(*child));
    left -= (isRow ? sizes.back().x : sizes.back().y) + Gap;
    expanding += isRow ? child->options.expandWidth : child->options.expandHeight;
  }
  // The contents of a scroll may be longer than the scroll itself, so nothing is shared out there.
  // When the children don't fit, the share is 0 and they keep their sizes.
  const float share =
      expanding > 0 && element.layout != Layout::Scroll ? std::max(0.0f, left) / expanding : 0;
  Vector2 at(element.rect.x, element.rect.y);
  if (element.scroll != nullptr) {
    // How far the content reaches beyond the lower edge: 500 pixels of content in a height of 300
    // leave -200 in `left`, so 200 are hidden. The caller's position is held between 0 and that.
    const float hidden = std::max(0.0f, element.rect.height - left - element.rect.height);
    element.scroll->y = std::clamp(element.scroll->y, 0.0f, hidden);
    at.y -= element.scroll->y;
  }
  for (size_t i = 0; i < element.children.size(); ++i) {
    Element& child = *element.children[i];
    Vector2 size = sizes[i];
    if (isRow) {
      size.x += child.options.expandWidth ? share : 0;
      // Across the row a child fills the whole height unless it has a fixed one. Columns do the
      // same with the width below.
      size.y = child.options.height > 0 ? size.y : element.rect.height;
    } else {
      // What maxHeight cuts off here is not handed on to the other expanding children.
      size.y = std::min(size.y + (child.options.expandHeight ? share : 0), child.options.maxHeight);
      size.x = child.options.width > 0 ? size.x : element.rect.width;
    }
    child.rect = {at.x, at.y, size.x, size.y};
    (isRow ? at.x : at.y) += (isRow ? size.x : size.y) + Gap;
    // Comes after the child's rect is set, because the child divides that rect among its own
    // children.
    Arrange(child);
  }
}

/// The element of this call: a new one in the first pass, the same one again in the second.
Element& Next(Layout layout, const ToolGui::Options& options, const Vector2& natural) {
  Element& parent = *gui.open.back();
  if (gui.isMeasuring) {
    auto element = std::make_unique<Element>();
    element->layout = layout;
    element->options = options;
    element->natural = natural;
    parent.children.push_back(std::move(element));
    return *parent.children.back();
  }
  if (parent.next >= parent.children.size()) {  // the second pass shows more than the first: it waits a frame
    parent.children.push_back(std::make_unique<Element>());
  }
  // In the drawing pass the arguments of the call are not stored: layout, options and natural size
  // stay as they were measured.
  Element& element = *parent.children[parent.next++];
  element.next = 0;
  gui.last = element.rect;
  return element;
}

// Without a sprite the piece has no texture. The piece takes the clip of the innermost scroll, or
// of the whole screen, as it is at the time of this call.
void Fill(const Rect& rect, const Color& color, const Sprite* sprite = nullptr) {
  MeshBuilder mesh;
  const Rect place = FromTop(rect);
  const Rect uv = sprite ? sprite->OuterUv() : Rect(0, 0, 1, 1);
  mesh.AddQuad(place.Min(), place.Max(), color, uv.Min(), uv.Max());
  gui.pieces.push_back({{mesh.Vertices().begin(), mesh.Vertices().end()},
                        {mesh.Indices().begin(), mesh.Indices().end()},
                        sprite ? sprite->GetTexture() : nullptr,
                        FromTop(gui.clips.back())});
}

void Write(const Rect& rect, std::string_view text, const ToolGui::Options& options) {
  TextGenerator generator;
  generator.Populate(ToUtf16(text), TextSettings(options));
  Gui::Piece piece;
  const Rect place = FromTop(rect);
  for (Vertex vertex : generator.Vertices()) {
    // Moves the text to the upper left corner of its place, 6 pixels in and 3 down. The y axis
    // points up here, hence the subtraction from YMax.
    vertex.position += Vector3(place.x + Margin, place.YMax() - Margin / 2, 0);
    piece.vertices.push_back(vertex);
  }
  const auto quads = static_cast<uint32_t>(piece.vertices.size() / 4);
  for (uint32_t quad = 0; quad + 1 < quads; ++quad) {
    // Two triangles share the corners 0 and 2 of each quad: quad 2 gives 8, 9, 10 and 8, 10, 11.
    for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) {
      piece.indices.push_back(quad * 4 + corner);
    }
  }
  piece.texture = Font::Default()->GetTexture();
  // Cut to the element as well as to the group, so a long text doesn't run over its neighbours.
  piece.clip = FromTop(gui.clips.back().Intersection(rect));
  gui.pieces.push_back(std::move(piece));
}

const Touch* Pointer() {
  return Input::Touches().empty() ? nullptr : &Input::Touches().front();
}

// Takes a point from the lower left corner, as touches have it. The clip is tested too, so the
// part of a button that is scrolled out of sight doesn't react.
bool IsUnder(const Rect& rect, const Vector2& point) {
  return rect.Contains(FromTop(point)) && gui.clips.back().Contains(FromTop(point));
}

// The finger must have gone down and come up on the same element; sliding off before letting go
// cancels the click.
bool IsClicked(const Rect& rect) {
  const Touch* touch = Pointer();
  return touch && touch->phase == Touch::Phase::Ended && IsUnder(rect, touch->position) &&
         IsUnder(rect, touch->start);
}

/// One element with a face and a text. True when it was clicked.
bool Face(std::string_view text, const ToolGui::Options& options, bool isLabel) {
  const Element& element = Next(Layout::Leaf, options, gui.isMeasuring ? Measure(text, options) : Vector2(0));
  // Next has already been called at this point, and must be: an element out of sight still takes
  // its turn in the tree, or those after it would get the wrong places.
  if (gui.isMeasuring || !gui.clips.back().Overlaps(element.rect)) {
    return false;
  }
  if (!isLabel) {
    const Touch* touch = Pointer();
    const bool isHeld = touch && touch->IsDown() && IsUnder(element.rect, touch->position);
    Fill(element.rect, isHeld ? options.color * 1.4f : options.color);
    // Labels add nothing here, so by themselves they keep no touches from what lies behind them.
    gui.covered.push_back(FromTop(gui.clips.back().Intersection(element.rect)));
  }
  Rect place = element.rect;
  // Centres the content: in a height of 40, a natural height of 26 starts 7 pixels lower. An
  // element that is too low starts at its top edge.
  place.y += std::max(0.0f, (place.height - element.natural.y) / 2);
  if (options.icon) {
    Fill({place.x + Margin, place.y + Margin / 2, LineHeight, LineHeight}, Color::White(),
         options.icon.get());
    place.x += RoomForIcon(options);
    place.width -= RoomForIcon(options);
  }
  Write(place, text, options);
  return !isLabel && IsClicked(element.rect);
}

void OpenGroup(Element& element) {
  gui.open.push_back(&element);
}

void Pass(bool isMeasuring) {
  gui.isMeasuring = isMeasuring;
  gui.root->next = 0;
  gui.open = {gui.root.get()};
  gui.clips = {gui.root->rect};
  ToolGui::Draw()();
}

void RunTools() {
  // Cleared before the early return, so that no area stays covered once the last listener is gone.
  gui.covered.clear();
  if (ToolGui::Draw().IsEmpty()) {
    return;
  }
  const Rect screen(0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()));
  gui.root = std::make_unique<Element>();
  gui.root->layout = Layout::Column;
  // Set before the first pass, because Pass takes the outermost clip from it and Arrange divides
  // it.
  gui.root->rect = screen;
  Pass(true);
  Arrange(*gui.root);
  gui.pieces.clear();
  // Needs the places from Arrange. Fill and Write append to the pieces, so the list was emptied
  // just before.
  Pass(false);

  Renderer* renderer = Renderer::Current();
  // Checked only after both passes: buttons react and areas are covered even without a renderer.
  if (renderer == nullptr) {
    return;
  }
  DrawList list;
  for (const Gui::Piece& piece : gui.pieces) {
    DrawItem item;
    item.name = "tool";
    item.vertices = piece.vertices;
    item.indices = piece.indices;
    item.texture = piece.texture.get();
    item.clip = piece.clip;
    list.Add(item);
  }
  CameraView view;
  // One unit is one pixel, with the origin at the lower left corner. This is why Fill and Write
  // turn their places over.
  view.projection = glm::ortho(0.0f, screen.width, 0.0f, screen.height, -1.0f, 1.0f);
  renderer->Draw(view, list);
}

const FrameTask tools(Phase::Overlay, &RunTools);

}  // namespace

Signal<>& ToolGui::Draw() {
  static Signal<> draw;
  return draw;
}

ToolGui::Row::Row(const Options& options) {
  // Next puts the row into the group that is open now; only then is the row opened for the calls
  // that follow.
  OpenGroup(Next(Layout::Row, options, Vector2(0)));
}
ToolGui::Column::Column(const Options& options) {
  OpenGroup(Next(Layout::Column, options, Vector2(0)));
}

ToolGui::Box::Box(const Options& options) {
  Element& element = Next(Layout::Column, options, Vector2(0));
  OpenGroup(element);
  if (!gui.isMeasuring) {
    // Filled in the constructor, so the background comes before the pieces of the contents in the
    // list.
    Fill(element.rect, options.color);
  }
}

ToolGui::Scroll::Scroll(Vector2& position, const Options& options) {
  Element& element = Next(Layout::Scroll, options, Vector2(0));
  element.scroll = &position;
  OpenGroup(element);
  if (!gui.isMeasuring) {
    Fill(element.rect, Color(0.08f, 0.09f, 0.11f, 0.92f));
    gui.covered.push_back(FromTop(element.rect));
    // Nested scrolls show only what lies inside both areas. The group's destructor takes this clip
    // off again.
    gui.clips.push_back(gui.clips.back().Intersection(element.rect));
    if (IsUnder(element.rect, Input::PointerPosition())) {
      // One unit of the wheel moves 60 pixels. The children have their places already, so the
      // movement shows in the next frame, after Arrange has limited it.
      position.y -= Input::Scroll() * LineHeight * 3;
    }
  }
}

ToolGui::Window::Window(Rect& place, std::string_view title) {
  Options options;
  options.width = place.width;
  options.height = place.height;
  Element& element = Next(Layout::Column, options, Vector2(0));
  element.natural = {0, TitleHeight};
  OpenGroup(element);
  if (gui.isMeasuring) {
    return;
  }
  const Rect bar{place.x, place.y, place.width, TitleHeight};
  // The bar is tested against where the finger was before this frame's movement, because `place`
  // hasn't moved yet either. A quick drag thus doesn't lose the window. Touches count y upwards
  // and `place` downwards, hence the minus.
  if (const Touch* touch = Pointer();
      touch && touch->IsDown() && bar.Contains(FromTop(touch->position - touch->delta))) {
    place.x += touch->delta.x;
    place.y -= touch->delta.y;
  }
  element.rect = {place.x, place.y + TitleHeight, place.width, place.height - TitleHeight};
  // The first Arrange placed the window as a plain child of its parent. The contents have to be
  // placed again inside the window's own rect, below the title.
  Arrange(element);
  Fill(place, Color(0.12f, 0.13f, 0.16f, 0.95f));
  Write(bar, title, {.textColor = Color(1, 0.85f, 0.5f)});
  gui.covered.push_back(FromTop(place));
}

// Closes the innermost group without checking which one it is, so groups must end in the reverse
// order of their opening. LastRect then gives the whole group and not its last child.
ToolGui::Group::~Group() {
  const Element& element = *gui.open.back();
  if (element.layout == Layout::Scroll && !gui.isMeasuring) {
    gui.clips.pop_back();
  }
  gui.last = element.rect;
  gui.open.pop_back();
}

void ToolGui::Label(std::string_view text, const Options& options) {
  Face(text, options, true);
}

bool ToolGui::Button(std::string_view text, const Options& options) {
  return Face(text, options, false);
}

// Returns the state after this call. While measuring no click is reported, so the state comes back
// unchanged.
bool ToolGui::Toggle(bool isOn, std::string_view text, const Options& options) {
  Options look = options;
  look.color = isOn ? Color(0.2f, 0.45f, 0.3f) : options.color;
  return Button(text, look) ? !isOn : isOn;
}

// `columns` must be at least 1, since the outer loop advances by it. Five texts in three columns
// give rows of three and two.
int ToolGui::SelectionGrid(int selected, const std::vector<std::string>& texts, int columns,
                           const Options& options) {
  const Column column(options);
  for (size_t first = 0; first < texts.size(); first += static_cast<size_t>(columns)) {
    const Row row;
    for (size_t i = first; i < std::min(texts.size(), first + static_cast<size_t>(columns)); ++i) {
      Options look = options;
      // A fixed width in the options is that of the whole grid; the buttons of a row share it by
      // expanding.
      look.width = 0;
      look.expandWidth = true;
      look.color = static_cast<int>(i) == selected ? Color(0.2f, 0.4f, 0.65f) : options.color;
      if (Button(texts[i], look)) {
        selected = static_cast<int>(i);
      }
    }
  }
  return selected;
}

std::string ToolGui::TextField(const std::string& text, const Options& options) {
  const bool isClicked = Button(text.empty() ? " " : text, options);
  if (gui.isMeasuring) {
    return text;
  }
  // A field has no other identity than its upper left corner. It keeps the keyboard as long as it
  // stays in the same place from frame to frame.
  const std::string place = std::to_string(gui.last.x) + "," + std::to_string(gui.last.y);
  const Touch* touch = Pointer();
  if (isClicked) {
    gui.focus = place;
  } else if (touch && touch->phase == Touch::Phase::Began && gui.focus == place) {
    gui.focus.clear();
  }
  if (gui.focus != place) {
    return text;
  }
  // Typing goes to the end of the text, and Backspace is applied after it: "ab" with a typed "c"
  // and Backspace in one frame stays "ab". The caller has to keep the result and pass it in again.
  std::u16string edited = ToUtf16(text + Input::TypedText());
  if (Input::IsPressed(Key::Backspace) && !edited.empty()) {
    edited.pop_back();
  }
  return ToUtf8(edited);
}

void ToolGui::FlexibleSpace() {
  Options options;
  // Arrange looks only at the direction of the parent, so the same element pushes sideways in a
  // row and downwards in a column.
  options.expandWidth = options.expandHeight = true;
  Next(Layout::Space, options, Vector2(0));
}

Rect ToolGui::LastRect() {
  return gui.last;
}

// The phases for touches and widgets run before Overlay, so when they ask, the answer comes from
// the tools as they stood in the previous frame.
bool ToolGui::Covers(const Vector2& point) {
  return std::any_of(gui.covered.begin(), gui.covered.end(),
                     [&](const Rect& rect) { return rect.Contains(point); });
}

}  // namespace engine
