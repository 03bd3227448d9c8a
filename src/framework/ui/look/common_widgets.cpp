// Makes the common widgets.
#include "framework/ui/look/common_widgets.h"

#include <algorithm>

#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/scrolling_table.h"

namespace Brimwork::CommonWidgets {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

// MakeCheckBox uses it for the side of the box and for where the caption begins, so the two stay
// in step. With CheckBoxHeight at 48, a box of 40 leaves 4 units free above and below.
constexpr float BoxSize = 40;

/// The track and its fill; gives the fields of the slider.
Json& AddTrack(Json& node, bool takesTouches) {
  AddSurface(node, Track, takesTouches);
  Json area = Node("area");
  Stretch(area, 4, 4, 4, 4);
  Json& fill = AddChild(area, Node("fill"));
  Stretch(fill);
  AddSurface(fill, Fill, false);
  AddChild(node, std::move(area));
  // The fill is found by its path from this node, so the names "area" and "fill" must change
  // together with "fillRect". The result refers to fields inside the node; both callers write to
  // it at once, before they add anything else.
  return *AddComponent(node, "Slider", Json::Object({{"fillRect", "area/fill"}})).Find("fields");
}

/// The window through which a table's cells are seen.
Json MakeTableBox(bool hasScrollbar) {
  Json box = Node("TableViewBox");
  box.Find("rect")->Set("pivot", Json::Array({0, 1}));
  // A table with a scrollbar leaves a strip of ScrollbarWidth free at the right, exactly where
  // MakeScrollbar(0) puts the bar.
  Stretch(box, ListPadding, ListPadding, hasScrollbar ? ScrollbarWidth : ListPadding, ListPadding);
  AddTouchArea(box);
  AddComponent(box, "Mask");
  Json& cells = AddChild(box, Node("cellHome"));
  Anchor(cells, {0, 1}, engine::Vector2(0));
  AddComponent(cells, "EvenTexts");
  // "content" is the name of the child made above, seen from the box.
  AddComponent(box, "ScrollView", Json::Object({{"content", "cellHome"}}));
  return box;
}

}  // namespace

Json MakeText(std::string_view text) {
  Json node = Node("text");
  AddText(node, text, TextSize, TextColor, TextAnchor::MiddleLeft);
  return node;
}

Json MakeRichText() {
  // Takes the plain text and turns its component into a RichText, so both share size, colour and
  // alignment. This relies on the text being the first component of the node. The three fields
  // must go because they belong to the outline of the plain kind.
  Json node = MakeText();
  Json& text = node.Find("components")->Items().front();
  text.Set("type", "RichText");
  for (const char* field : {"outlineSize", "onPaper", "outlineColor"}) {
    text.Find("fields")->Remove(field);
  }
  return node;
}

Json MakeLine() {
  Json node = Node("line");
  AddSurface(node, Line, false);
  return node;
}

Json MakeBar() {
  Json node = Node("bar");
  // A bar isn't there to be pressed, so its look must not change with the state of a Selectable.
  AddTrack(node, false).Set("transition", static_cast<int>(engine::Selectable::Transition::None));
  return node;
}

Json MakeSlider() {
  Json node = Node("slider");
  // Only a path is stored here, so it may be set before the handle exists. The names below must
  // match it.
  AddTrack(node, true).Set("handleRect", "handles/handle");
  Json handles = Node("handles");
  // Half a handle is left free at each end: at 32 units the centre of the handle travels from 16
  // to 16 before the end, and its edges never leave the slider.
  Stretch(handles, SliderHeight / 2, 0, SliderHeight / 2, 0);
  Json& handle = AddChild(handles, Node("handle"));
  SetSize(handle, SliderHeight, 8);  // a little higher than the track
  AddSurface(handle, Handle, true);
  // Added after the area, so that the handle is drawn over the fill.
  AddChild(node, std::move(handles));
  return node;
}

Json MakeCheckBox() {
  Json node = Node("toggle");
  Json box = Node("box");
  Anchor(box, {0, 0.5f}, engine::Vector2(BoxSize));
  AddSurface(box, CheckBox, true);
  Json& check = AddChild(box, Node("check"));
  Stretch(check, 7, 7, 7, 7);
  AddSurface(check, Check, false);
  AddChild(node, std::move(box));
  // The whole row takes touches, so that one on the caption ticks the box as well.
  AddTouchArea(node);
  AddComponent(node, "Toggle", Json::Object({{"graphic", "box/check"}, {"targetGraphic", "box"}}));
  Json caption = MakeText();
  caption.Set("name", "caption");
  Stretch(caption, BoxSize + Gap, 0, 0, 0);
  AddChild(node, std::move(caption));
  return node;
}

Json MakeInput(std::string_view hintText) {
  Json node = Node("input");
  AddSurface(node, Field, true);
  AddComponent(node, "Mask");
  Json& hint = AddChild(node, Node("hint"));
  // The hint and the typed text have the same margins, so that typing begins where the hint stood.
  // The mask of the parent cuts off typed text that runs over the edge.
  Stretch(hint, 14, 6, 14, 6);
  AddText(hint, hintText, TextSize, HintColor, TextAnchor::MiddleLeft);
  Json& typed = AddChild(node, Node("typed"));
  Stretch(typed, 14, 6, 14, 6);
  AddComponent(typed, "TypedText",
               Json::Object({{"fontSize", TextSize},
                             {"alignment", static_cast<int>(TextAnchor::MiddleLeft)},
                             {"color", Colored(TextColor)},
                             {"horizontalOverflow", static_cast<int>(engine::HorizontalWrapMode::Overflow)},
                             {"raycastTarget", false}}));
  AddComponent(node, "InputField", Json::Object({{"textComponent", "typed"}, {"placeholder", "hint"}}));
  return node;
}

Json MakeTable(const TableShape& shape) {
  using Type = ScrollingTable::TableType;
  Json node = Node("table");
  AddSurface(node, Inset, false);
  AddChild(node, MakeTableBox(!shape.runsSideways));
  const Type type = shape.runsSideways ? Type::Horizontal : Type::Vertical;
  Json fields =
      Json::Object({{"type", static_cast<int>(type)}, {"spacing", Json::Array({CellGap, CellGap})}});
  // Only a table that runs downwards has a bar, and only then does the component get a reference
  // to one.
  if (!shape.runsSideways) {
    AddChild(node, MakeScrollbar(0));
    fields.Set("scrollbar", "scrollbar");
  }
  if (shape.component == "TableView") {
    // Zero or fewer columns count as one.
    fields.Set("inGroupNum", std::max(shape.columns, 1));
  }
  AddComponent(node, shape.component, std::move(fields));
  return node;
}

Json MakeScrollbar(float right) {
  Json bar = Node("scrollbar");
  bar.Set("active", false);
  // With `right` at 0 the bar lies just inside the edge of its parent; with ScrollbarWidth it
  // would lie just outside.
  Span(bar, {1, 0}, {1, 1}, {right - ScrollbarWidth, ListPadding, right, -ListPadding});
  AddTouchArea(bar);
  Json& handle = AddChild(bar, Node("handle"));
  Stretch(handle, 2, 0, 2, 0);  // thinner than what takes the touches
  AddSurface(handle, ScrollHandle, false);
  AddComponent(bar, "Scrollbar",
               Json::Object({{"direction", static_cast<int>(engine::SlideDirection::BottomToTop)},
                             {"size", 1},
                             {"handleRect", "handle"},
                             {"targetGraphic", "handle"}}));
  return bar;
}

}  // namespace Brimwork::CommonWidgets
