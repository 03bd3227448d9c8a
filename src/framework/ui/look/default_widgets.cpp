// Makes the widgets of default templates.
#include "framework/ui/look/default_widgets.h"

#include <algorithm>

#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/scrolling_table.h"
#include "framework/ui/window_template.h"
#include "util/localization/localization.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;
using Block = TemplateBlock;

// Turns one item into one widget. MakeWidget creates a node with the item's name and hands it, by
// role, to a function that adds surfaces, children and components. Except for backdrops, the node
// then passes through Fixed, Stretching or Growing, which write its wishes for the layout groups
// and return its height along with it. Components find their children by paths such as
// "area/fill", so the names of nodes and these strings must change together.
constexpr float BarHeight = 28;
constexpr float HandleSize = 32;
constexpr float CheckBoxSize = 40;

/// A widget that keeps its size.
Block Fixed(Json node, engine::Vector2 size) {
  AddWishes(node, size);
  return {std::move(node), size.y};
}

/// One that takes its share of a row's width.
Block Stretching(Json node, engine::Vector2 size) {
  AddWishes(node, size, {1, -1});
  return {std::move(node), size.y};
}

/// One that takes the height that is left, too.
Block Growing(Json node, float width) {
  AddWishes(node, {width, ListHeight}, {1, 1});
  return {std::move(node), ListHeight, true};
}

// Unlike CaptionFor, this never falls back on the item's name. Texts and input hints stay empty
// until code fills them, instead of showing a made-up caption.
std::string GivenText(const Item& item) {
  return item.hints.text.empty() ? std::string() : CaptionFor(item);
}

Block MakeText(Json node, const Item& item) {
  const bool isTitle = HasWord(item.name, {"title", "heading"});
  AddText(node, GivenText(item), isTitle ? HeadingSize : TextSize, TextColor, TextAnchor::MiddleLeft);
  // Only the item's first field decides whether the text is a rich one.
  if (*item.fields.front()->kind->type == typeid(RichText)) {
    // Draws pictures, too, but has no outline.
    Json& text = node.Find("components")->Items().front();
    // Relies on the text being the node's first component, so nothing may be added to the node
    // before AddText. The component is renamed in place and keeps its other fields.
    text.Set("type", "RichText");
    for (const char* field : {"outlineSize", "onPaper", "outlineColor"}) {
      text.Find("fields")->Remove(field);
    }
  }
  return Stretching(std::move(node), {TextWidth, LineHeight});
}

// The first match wins: a button sprite from the hints, then the tab, then the refusing words,
// then the agreeing ones, and blue for the rest. A name with both "cancel" and "confirm" is
// therefore red, while "cancel" with "green" skips the red test and ends as green.
Surface ButtonSurface(const Item& item) {
  if (item.hints.sprite.starts_with("sp_btn_")) {
    return {item.hints.sprite.c_str(), ButtonBlue.color};
  }
  if (HasWord(item.name, {"tab"})) {
    return Tab;
  }
  if (HasWord(item.name, {"cancel", "refuse", "reject", "delete", "dismiss", "quit", "leave", "red"}) &&
      !HasWord(item.name, {"green"})) {
    return ButtonRed;
  }
  const bool agrees = HasWord(item.name, {"confirm", "ok", "yes", "buy", "use", "build", "upgrade", "start",
                                          "send", "green", "claim", "reward", "rewards", "join"});
  return agrees ? ButtonGreen : ButtonBlue;
}

Block MakeButton(Json node, const Item& item) {
  // A button that is a picture as well shows the sprite that code gives it.
  const bool isPicture = std::ranges::any_of(
      item.fields, [](const FieldDescription* field) { return RoleOf(*field) == WidgetRole::Picture; });
  // Both are needed, a picture field and a word for a picture in the name; otherwise the button
  // gets an ordinary surface.
  if (isPicture && HasWord(item.name, {"icon", "image", "img"})) {
    AddPicture(node, item.hints.sprite);
    // The picture is the only thing here that can catch the touches for the button.
    FieldsOf(node, "Image")->Set("raycastTarget", true);
    return Fixed(std::move(node), engine::Vector2(IconSize));
  }
  AddSurface(node, ButtonSurface(item), true);
  // Plus and minus buttons are squares of ControlHeight instead of the wide format.
  const bool isSign = item.hints.text == "+" || item.hints.text == "-";
  return Fixed(std::move(node),
               isSign ? engine::Vector2(ControlHeight) : engine::Vector2(ButtonWidth, ButtonHeight));
}

/// The track and its fill; gives the fields of the slider.
Json& AddTrack(Json& node, bool takesTouches) {
  // The returned fields lie inside `node`, so callers must set what they need before they move the
  // node away.
  AddSurface(node, Track, takesTouches);
  Json area = Node("area");
  // Leaves a rim of 4 on each side, so that the track shows around the fill.
  Stretch(area, 4, 4, 4, 4);
  Json& fill = AddChild(area, Node("fill"));
  Stretch(fill);
  AddSurface(fill, Fill, false);
  AddChild(node, std::move(area));
  return *AddComponent(node, "Slider", Json::Object({{"fillRect", "area/fill"}})).Find("fields");
}

Block MakeBar(Json node, float width) {
  Json& slider = AddTrack(node, false);
  // A bar only displays a value: it takes no touches, has no handle and needs no look for being
  // pressed.
  slider.Set("transition", static_cast<int>(engine::Selectable::Transition::None));
  return Stretching(std::move(node), {std::min(width, ControlWidth), BarHeight});
}

Block MakeSlider(Json node, float width) {
  AddTrack(node, true).Set("handleRect", "handles/handle");
  Json handles = Node("handles");
  // Half a handle, 32 / 2 = 16, stays free at the left and right ends. The handle is centred on
  // its value, so at the lowest and highest value it still ends flush with the slider.
  Stretch(handles, HandleSize / 2, 0, HandleSize / 2, 0);
  Json& handle = AddChild(handles, Node("handle"));
  SetSize(handle, HandleSize, 8);  // a little higher than the track
  AddSurface(handle, Handle, true);
  AddChild(node, std::move(handles));
  return Stretching(std::move(node), {std::min(width, ControlWidth), HandleSize});
}

Block MakeToggle(Json node, const Item& item) {
  Json box = Node("box");
  Anchor(box, {0, 0.5f}, engine::Vector2(CheckBoxSize));
  AddSurface(box, CheckBox, true);
  Json& check = AddChild(box, Node("check"));
  Stretch(check, 7, 7, 7, 7);
  AddSurface(check, Check, false);
  AddChild(node, std::move(box));
  // The whole widget takes touches, not just the box, so the caption beside it can be tapped as
  // well.
  AddTouchArea(node);
  AddComponent(node, "Toggle", Json::Object({{"graphic", "box/check"}, {"targetGraphic", "box"}}));
  Json& caption = AddChild(node, Node("caption"));
  Stretch(caption, CheckBoxSize + Gap, 0, 0, 0);
  AddText(caption, CaptionFor(item), TextSize, TextColor, TextAnchor::MiddleLeft);
  // With 48 units of height, the centred box of 40 has 4 above and 4 below it.
  return Stretching(std::move(node), {TextWidth + CheckBoxSize, 48});
}

Block MakeInput(Json node, const Item& item) {
  AddSurface(node, Field, true);
  // Cuts off typed text that is longer than the field, since the text below is set to overflow
  // sideways instead of wrapping.
  AddComponent(node, "Mask");
  Json& hint = AddChild(node, Node("hint"));
  Stretch(hint, 14, 6, 14, 6);
  AddText(hint, GivenText(item), TextSize, HintColor, TextAnchor::MiddleLeft);
  Json& typed = AddChild(node, Node("typed"));
  // The same insets as for the hint, so that typed text begins exactly where the hint stood.
  Stretch(typed, 14, 6, 14, 6);
  AddComponent(typed, "TypedText",
               Json::Object({{"fontSize", TextSize},
                             {"alignment", static_cast<int>(TextAnchor::MiddleLeft)},
                             {"color", Colored(TextColor)},
                             {"horizontalOverflow", static_cast<int>(engine::HorizontalWrapMode::Overflow)},
                             {"raycastTarget", false}}));
  AddComponent(node, "InputField", Json::Object({{"textComponent", "typed"}, {"placeholder", "hint"}}));
  return Stretching(std::move(node), {TextWidth, ControlHeight});
}

/// A column that scrolls.
Block MakeScroll(Json node, std::string_view contentName, float width) {
  AddSurface(node, Inset, true);
  AddComponent(node, "Mask");
  // `contentName` is used twice, as the child's name and as the scroll view's reference to it.
  // Lists and plain scroll areas differ in this name.
  Json& content = AddChild(node, Node(contentName));
  HangFromTop(content);
  AddColumnLayout(content, TextAnchor::UpperLeft, ListPadding, ListPadding);
  // The content grows with its children while the node around it keeps its size; the difference is
  // what can be scrolled.
  FitHeight(content);
  AddComponent(node, "ScrollView", Json::Object({{"content", contentName}, {"horizontal", false}}));
  return Growing(std::move(node), width);
}

Json MakeTableBox(bool hasScrollbar) {
  Json box = Node("TableViewBox");
  box.Find("rect")->Set("pivot", Json::Array({0, 1}));
  // The right inset is wider when there is a scrollbar, so that cells do not lie under it.
  Stretch(box, ListPadding, ListPadding, hasScrollbar ? ScrollbarWidth : ListPadding, ListPadding);
  AddTouchArea(box);
  AddComponent(box, "Mask");
  // A point without size in the top left corner, to which the scroll view refers as its content.
  Anchor(AddChild(box, Node("cellHome")), {0, 1}, engine::Vector2(0));
  AddComponent(box, "ScrollView", Json::Object({{"content", "cellHome"}}));
  return box;
}

Block MakeTable(Json node, const Item& item, float width) {
  using Type = ScrollingTable::TableType;
  const bool isVertical = !item.hints.isHorizontal;
  // A count of 0 or less is treated as 1; otherwise the height of a horizontal table below would
  // come out too small or negative.
  const int inGroup = std::max(item.hints.cellsInGroup, 1);
  AddSurface(node, Inset, false);
  AddChild(node, MakeTableBox(isVertical));
  Json fields = Json::Object({{"type", static_cast<int>(isVertical ? Type::Vertical : Type::Horizontal)},
                              {"spacing", Json::Array({Gap / 2, Gap / 2})}});
  if (isVertical) {
    AddChild(node, MakeScrollbar(0));
    fields.Set("scrollbar", "scrollbar");
  }
  const std::string& kind = item.fields.front()->kind->component()->Name();
  // The group count is written for this component only; tables of other kinds do not get the
  // field.
  if (kind == "TableView") {
    fields.Set("inGroupNum", inGroup);
  }
  AddComponent(node, kind, std::move(fields));
  // Vertical tables take the height that is left. So does a horizontal one whose cell class is
  // unknown, as its height cannot be worked out.
  if (isVertical || item.CellClass() == nullptr) {
    return Growing(std::move(node), width);
  }
  // Builds the cell's template just to read its height. Two cells in a group give 2 * (cell + Gap
  // / 2) - Gap / 2, that is two cells with one gap between them, plus the padding above and below.
  const float cell = SizeOf(WindowTemplates::Tree(*item.CellClass(), CardWidth)).y;
  return Stretching(std::move(node),
                    {width, (cell + Gap / 2) * static_cast<float>(inGroup) - Gap / 2 + 2 * ListPadding});
}

Block MakeTabs(Json node, const Item& item) {
  AddRowLayout(node, TextAnchor::MiddleCenter, 0, 4);
  // Lets the tabs share the whole width of the row.
  FieldsOf(node, "HorizontalLayoutGroup")->Set("childForceExpandWidth", true);
  // Without a cell class or a count the row stays empty, but it still takes its place in the
  // layout.
  for (int i = 0; item.CellClass() != nullptr && i < item.hints.cellsInGroup; ++i) {
    Json& tab = AddChild(node, WindowTemplates::Tree(*item.CellClass(), ButtonWidth));
    tab.Set("name", "tab_" + std::to_string(i));
    // A cell template may bring its own button; a second one is not added.
    if (FieldsOf(tab, "Button") == nullptr) {
      AddComponent(tab, "Button");
    }
  }
  return Stretching(std::move(node), {ControlWidth, ControlHeight});
}

}  // namespace

std::string CaptionFor(const TemplateItem& item) {
  // The text in the hints is a key that is looked up in the localization, not the caption itself.
  return item.hints.text.empty() ? CaptionOf(item.name) : Localization::Instance().Get(item.hints.text, true);
}

Json MakeScrollbar(float right) {
  Json bar = Node("scrollbar");
  bar.Set("active", false);
  // Both anchors lie on the parent's right edge. With `right` at 0 the bar covers the last
  // ScrollbarWidth units inside the parent; a larger value moves it outwards.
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

TemplateBlock MakeWidget(const TemplateItem& item, float width) {
  Json node = Node(item.name);
  switch (item.role) {
    case WidgetRole::Text:
      return MakeText(std::move(node), item);
    case WidgetRole::Picture:
      AddPicture(node, item.hints.sprite);
      break;
    // Fills its parent and stands outside the layout, so it has no wishes and a height of 0.
    case WidgetRole::Backdrop:
      Stretch(node);
      AddSurface(node, Inset, false);
      IgnoreLayout(node);
      return {std::move(node)};
    case WidgetRole::Line:
      AddSurface(node, Line, false);
      return Stretching(std::move(node), {TextWidth, 4});
    case WidgetRole::Button:
      return MakeButton(std::move(node), item);
    case WidgetRole::Close:
      AddSurface(node, HasWord(item.name, {"back"}) ? ButtonBack : ButtonClose, true);
      return Fixed(std::move(node), engine::Vector2(ControlHeight));
    case WidgetRole::Toggle:
      return MakeToggle(std::move(node), item);
    case WidgetRole::Slider:
      return MakeSlider(std::move(node), width);
    case WidgetRole::Bar:
      return MakeBar(std::move(node), width);
    case WidgetRole::Input:
      return MakeInput(std::move(node), item);
    case WidgetRole::Scroll:
      // Uses a fixed width as its wish, whereas a list asks for the room that it was offered.
      return MakeScroll(std::move(node), "content", ControlWidth);
    case WidgetRole::List:
      return MakeScroll(std::move(node), "p_item_content", width);
    case WidgetRole::Table:
      return MakeTable(std::move(node), item, width);
    case WidgetRole::Tabs:
      return MakeTabs(std::move(node), item);
    case WidgetRole::Part:
    case WidgetRole::Group:
      break;
  }
  // Reached by pictures, and by parts and groups, which get no more than a bare node of an icon's
  // size here.
  return Fixed(std::move(node), engine::Vector2(IconSize));
}

}  // namespace Brimwork
