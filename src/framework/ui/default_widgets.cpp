// Makes the widgets of default templates.
#include "framework/ui/default_widgets.h"

#include <algorithm>
#include <array>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/table_view.h"
#include "framework/ui/template_tree.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_list.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "util/localization/localization.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;

namespace {

// Turns the description of one named field into the JSON node of a working widget. RoleOf picks a
// role from the field's component type and its name; MakeWidget then starts a node under the
// unique name and lets the code for that role add surfaces, children, components and a size wish.
// Components refer to their children by paths inside the node, such as "area/fill", so node names
// and these strings must change together. Captions come from the hinted text or, without one, from
// the words of the name.
constexpr int kMiddleCenter = static_cast<int>(engine::TextAnchor::MiddleCenter);
constexpr int kMiddleLeft = static_cast<int>(engine::TextAnchor::MiddleLeft);

/// Words that say what a widget is, not what it is about.
constexpr std::array<std::string_view, 34> kKindWords{
    "p",     "comp",   "btn",  "button", "text",   "txt",     "label",    "lab",  "img",
    "image", "icon",   "sp",   "sprite", "toggle", "tgl",     "slider",   "bar",  "input",
    "table", "list",   "go",   "obj",    "group",  "panel",   "root",     "item", "ui",
    "dlg",   "dialog", "view", "scroll", "title",  "content", "container"};

// Minds case and matches anywhere in the name, not just between underscores: "back" is found in
// "p_background" as well. Think of this before adding short words to a list.
bool HasWord(const std::string& name, std::initializer_list<std::string_view> words) {
  return std::any_of(words.begin(), words.end(),
                     [&name](std::string_view word) { return name.find(word) != std::string::npos; });
}

std::string CaptionFor(const FieldDescription& field) {
  if (field.hints.text.empty()) {
    return CaptionOf(field.value.UniqueName);
  }
  return Localization::Instance().Get(field.hints.text, true);
}

Json Path(std::string_view path) {
  return Json(path);
}

// The red words are tried first, so "p_btn_cancel_upgrade" becomes red although "upgrade" is a
// green word. A name with none of the words gives blue.
const Surface& ButtonSurface(const std::string& name) {
  if (HasWord(name, {"cancel", "refuse", "reject", "delete", "quit", "leave", "red"})) {
    return ButtonRed;
  }
  return HasWord(name,
                 {"confirm", "ok", "buy", "upgrade", "start", "send", "green", "claim", "reward", "join"})
             ? ButtonGreen
             : ButtonBlue;
}

void MakeText(Json& node, const FieldDescription& field) {
  const bool isTitle = HasWord(field.value.UniqueName, {"title"});
  // Without a hinted text the widget starts blank; the caption made from the name is not used
  // here, unlike in toggles and input fields.
  AddText(node, field.hints.text.empty() ? std::string() : CaptionFor(field),
          isTitle ? TitleSize - 6 : TextSize, TextColor, kMiddleLeft);
  AddWishes(node, {160, LineHeight}, {1, -1});
  // Compares the exact type, so a class derived from RichText keeps the plain Text component. The
  // change below takes the first component of the node, which is why AddText has to come before
  // anything else that adds one.
  if (*field.kind->type == typeid(RichText)) {
    // Draws pictures, too, but has no outline.
    Json& text = node.Find("components")->Items().front();
    text.Set("type", "RichText");
    text.Find("fields")->Remove("outlineSize");
    text.Find("fields")->Remove("paleOutlineSize");
    text.Find("fields")->Remove("outlineColor");
  }
}

void MakePicture(Json& node, const FieldDescription& field) {
  Json fields = Json::Object({{"raycastTarget", false}, {"preserveAspect", true}});
  // Order of preference: a sprite that can be found now, one that comes later, the general icon,
  // and a plain colour when even the icon is missing.
  if (engine::FindAsset<engine::Sprite>(field.hints.sprite)) {
    fields.Set("sprite", field.hints.sprite);
  } else if (IsLater(field.hints.sprite)) {
    // NamedSprite fetches it.
  } else if (engine::FindAsset<engine::Sprite>(Icon.sprite)) {
    fields.Set("sprite", Icon.sprite);
  } else {
    fields.Set("color", Colored(Icon.color));
  }
  AddComponent(node, "Image", std::move(fields));
  AddLaterSprite(node, field.hints.sprite);
  AddWishes(node, {IconSize, IconSize});
}

void MakeSlider(Json& node, float width) {
  AddSurface(node, Track, true);
  Json area = Node("area");
  Stretch(area, 4, 4, 4, 4);
  Json fill = Node("fill");
  Stretch(fill);
  AddSurface(fill, Fill, false);
  AddChild(area, std::move(fill));
  AddChild(node, std::move(area));
  Json handles = Node("handles");
  // The side margins of 16 are half the handle's width of 32, so at both ends of its way the
  // handle stays within the track.
  Stretch(handles, 16, 0, 16, 0);
  Json handle = Node("handle");
  SetSize(handle, 32, 8);
  AddSurface(handle, Handle, true);
  AddChild(handles, std::move(handle));
  AddChild(node, std::move(handles));
  AddComponent(node, "Slider", Json::Object({{"fillRect", "area/fill"}, {"handleRect", "handles/handle"}}));
  // Asks for the room that there is, but for no more than 320: a width of 200 gives 200, a width
  // of 600 gives 320.
  AddWishes(node, {std::min(width, 320.f), 32}, {1, -1});
}

void MakeToggle(Json& node, const FieldDescription& field) {
  Json box = Node("box");
  Anchor(box, {0, 0.5f}, {40, 40});
  AddSurface(box, CheckBox, true);
  Json check = Node("check");
  Stretch(check, 7, 7, 7, 7);
  AddSurface(check, Check, false);
  AddChild(box, std::move(check));
  AddChild(node, std::move(box));
  // The invisible image gives the whole node, caption included, a surface to click on, while the
  // box remains the graphic that shows the toggle's state.
  AddComponent(node, "Image", Json::Object({{"color", Colored(engine::Color::Clear())}}));
  AddComponent(node, "Toggle", Json::Object({{"graphic", "box/check"}, {"targetGraphic", "box"}}));
  Json caption = Node("caption");
  // 52 leaves room for the box of 40 and a gap of 12.
  Stretch(caption, 52, 0, 0, 0);
  AddText(caption, CaptionFor(field), TextSize, TextColor, kMiddleLeft);
  AddChild(node, std::move(caption));
  AddWishes(node, {200, 48}, {1, -1});
}

void MakeInput(Json& node, const FieldDescription& field) {
  AddSurface(node, Field, true);
  AddComponent(node, "Mask");
  Json hint = Node("hint");
  Stretch(hint, 14, 6, 14, 6);
  AddText(hint, CaptionFor(field), TextSize, HintColor, kMiddleLeft);
  AddChild(node, std::move(hint));
  // Has the same margins as the hint, so that typed text appears exactly where the hint was.
  Json typed = Node("typed");
  Stretch(typed, 14, 6, 14, 6);
  AddComponent(typed, "Text",
               Json::Object({{"fontSize", TextSize},
                             {"alignment", kMiddleLeft},
                             {"color", Colored(TextColor)},
                             {"horizontalOverflow", 1},
                             {"raycastTarget", false}}));
  AddChild(node, std::move(typed));
  AddComponent(node, "InputField", Json::Object({{"textComponent", "typed"}, {"placeholder", "hint"}}));
  AddWishes(node, {320, 56}, {1, -1});
}

Json MakeScrollbar(std::string_view name) {
  Json bar = Node(name);
  // Both anchors lie on the right edge, from bottom to top, and the offset of -8 makes this a
  // strip 8 wide over the full height of the parent.
  bar.Find("rect")->Set("anchorMin", Json::Array({1, 0}));
  bar.Find("rect")->Set("anchorMax", Json::Array({1, 1}));
  bar.Find("rect")->Set("offsets", Json::Array({-8, 0, 0, 0}));
  AddSurface(bar, ScrollTrack, true);
  Json handle = Node("handle");
  Stretch(handle);
  AddSurface(handle, ScrollHandle, true);
  AddChild(bar, std::move(handle));
  AddComponent(bar, "Scrollbar", Json::Object({{"direction", 2}, {"handleRect", "handle"}}));
  return bar;
}

/// A column that scrolls, its content below the given name.
void MakeScroll(Json& node, std::string_view contentName = "content") {
  AddSurface(node, Inset, true);
  AddComponent(node, "Mask");
  Json content = Node(contentName);
  // Anchors and pivot hold the content at the top edge, so it grows downwards as items come in.
  // The offset of -100 is just a height to start with; the ContentSizeFitter sets the real one.
  content.Find("rect")->Set("anchorMin", Json::Array({0, 1}));
  content.Find("rect")->Set("anchorMax", Json::Array({1, 1}));
  content.Find("rect")->Set("pivot", Json::Array({0.5, 1}));
  content.Find("rect")->Set("offsets", Json::Array({0, -100, 0, 0}));
  AddLayout(content, false, Gap, Gap, 0, true);
  AddComponent(content, "ContentSizeFitter", Json::Object({{"verticalFit", 2}}));
  AddChild(node, std::move(content));
  AddComponent(node, "ScrollView", Json::Object({{"content", contentName}, {"horizontal", false}}));
  AddWishes(node, {320, 240}, {1, 1});
}

void MakeTable(Json& node, const FieldDescription& field, float width) {
  Json box = Node("TableViewBox");
  box.Find("rect")->Set("pivot", Json::Array({0, 1}));
  // A vertical table leaves a margin on the right for the scrollbar that is added below; a
  // horizontal one has no scrollbar and uses the full width.
  Stretch(box, 0, 0, field.hints.isHorizontal ? 0 : ScrollbarWidth, 0);
  AddSurface(box, Inset, true);
  AddComponent(box, "Mask");
  Json home = Node("cellHome");
  // The cells' home is pinned to the top left corner by anchors, pivot and position alike, so
  // places inside it count from there.
  home.Find("rect")->Set("anchorMin", Json::Array({0, 1}));
  home.Find("rect")->Set("anchorMax", Json::Array({0, 1}));
  home.Find("rect")->Set("pivot", Json::Array({0, 1}));
  home.Find("rect")->Set("position", Json::Array({0, 0}));
  AddChild(box, std::move(home));
  AddComponent(box, "ScrollView", Json::Object({{"content", "cellHome"}}));
  AddChild(node, std::move(box));
  // The node gets the field's own component class, not a general table. component() gives a type
  // here because RoleOf answers Table only for fields that have one.
  const std::string& kind = field.kind->component()->Name();
  Json fields = Json::Object(
      {{"type", field.hints.isHorizontal ? 1 : 0}, {"spacing", Json::Array({Gap / 2, Gap / 2})}});
  if (!field.hints.isHorizontal) {
    AddChild(node, MakeScrollbar("scrollbar"));
    fields.Set("scrollbar", Path("scrollbar"));
  }
  if (kind == "TableView") {
    // At least one cell per group, even when the hint says 0.
    fields.Set("inGroupNum", std::max(field.hints.cellsInGroup, 1));
  }
  AddComponent(node, kind, std::move(fields));
  AddWishes(node, {width, 240}, {1, 1}, {-1, 120});
}

// Builds the tabs in advance from the template of the hinted cell class, named "tab_0", "tab_1"
// and so on up to cellsInGroup. Without a hinted class, or without a description of it, the row
// stays empty.
void MakeTabs(Json& node, const FieldDescription& field) {
  AddLayout(node, true, 0, 4, kMiddleCenter, true);
  const ClassDescription* button = field.hints.cell ? WindowCatalogue::Find(*field.hints.cell) : nullptr;
  for (int i = 0; button != nullptr && i < field.hints.cellsInGroup; ++i) {
    Json tab = WindowTemplates::Tree(*button, ButtonWidth);
    tab.Set("name", "tab_" + std::to_string(i));
    // A tab has to be clickable; a template that already brings a Button keeps it, with its
    // settings.
    if (FieldsOf(tab, "Button") == nullptr) {
      AddComponent(tab, "Button");
    }
    AddChild(node, std::move(tab));
  }
  AddWishes(node, {320, 56}, {1, -1});
}

}  // namespace

// The first match wins, so the order matters. A name that begins with "p_comp_btn_" decides before
// any type is looked at. Tables, lists and tab rows come before the catalogue, so they keep their
// role even when their class has a description; a described class in turn comes before texts,
// buttons and the other plain widgets.
WidgetRole RoleOf(const FieldDescription& field) {
  const std::string& name = field.value.UniqueName;
  if (name.starts_with("p_comp_btn_")) {
    return WidgetRole::Close;
  }
  const engine::ComponentType* type = field.kind->component();
  if (type == nullptr) {
    return WidgetRole::Group;
  }
  // A sample object lets dynamic_cast recognise derived classes too. An abstract type has no
  // sample and fails these tests, so it can only become a Part or a Group.
  const auto sample = type->IsAbstract() ? nullptr : type->Create();
  const auto is = [&sample]<class T>(std::type_identity<T>) {
    return dynamic_cast<const T*>(sample.get()) != nullptr;
  };
  if (is(std::type_identity<ScrollingTable>())) {
    return WidgetRole::Table;
  }
  if (is(std::type_identity<UIList>())) {
    return WidgetRole::List;
  }
  if (is(std::type_identity<ToggleButtonList>())) {
    return WidgetRole::Tabs;
  }
  if (WindowCatalogue::Find(*field.kind->type) != nullptr) {
    return WidgetRole::Part;
  }
  if (is(std::type_identity<engine::Text>())) {
    return WidgetRole::Text;
  }
  if (is(std::type_identity<engine::Button>())) {
    return HasWord(name, {"close"}) ? WidgetRole::Close : WidgetRole::Button;
  }
  if (is(std::type_identity<engine::Toggle>())) {
    return WidgetRole::Toggle;
  }
  if (is(std::type_identity<engine::Slider>())) {
    return WidgetRole::Slider;
  }
  if (is(std::type_identity<engine::InputField>())) {
    return WidgetRole::Input;
  }
  if (is(std::type_identity<engine::ScrollView>())) {
    return WidgetRole::Scroll;
  }
  if (is(std::type_identity<engine::Image>()) || is(std::type_identity<engine::RawImage>())) {
    // Pictures are told apart by name alone: "p_img_line" is a Backdrop, "p_img_hero" a Picture.
    return HasWord(name, {"_bg", "back", "line", "divid", "mask"}) ? WidgetRole::Backdrop
                                                                   : WidgetRole::Picture;
  }
  return WidgetRole::Group;
}

// Splits at underscores and drops empty words and kind words: "p_btn__gift_2" gives "gift_2". A
// name made of kind words alone, such as "p_btn", gives an empty stem.
std::string StemOf(const std::string& uniqueName) {
  std::string stem;
  for (size_t begin = 0; begin < uniqueName.size();) {
    // After the last underscore find returns npos; the smaller value is then the size, so the last
    // word is taken and the loop ends.
    const size_t end = std::min(uniqueName.find('_', begin), uniqueName.size());
    const std::string_view word = std::string_view(uniqueName).substr(begin, end - begin);
    if (!word.empty() && std::find(kKindWords.begin(), kKindWords.end(), word) == kKindWords.end()) {
      stem.append(stem.empty() ? "" : "_").append(word);
    }
    begin = end + 1;
  }
  return stem;
}

std::string CaptionOf(const std::string& name) {
  std::string caption;
  for (const char c : StemOf(name)) {
    const bool startsWord = c >= 'A' && c <= 'Z' && !caption.empty() && caption.back() != ' ';
    // No space inside a run of capitals: "p_text_playerID" has the stem "playerID" and becomes
    // "Player ID", not "Player I D".
    if (startsWord && !(caption.back() >= 'A' && caption.back() <= 'Z')) {
      caption += ' ';
    }
    caption += c == '_'                                  ? ' '
               : caption.empty() && c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A')
                                                         : c;
  }
  return caption;
}

Json MakeWidget(const FieldDescription& field, WidgetRole role, float width) {
  const std::string& name = field.value.UniqueName;
  Json node = Node(name);
  switch (role) {
    case WidgetRole::Text:
      MakeText(node, field);
      break;
    case WidgetRole::Picture:
      MakePicture(node, field);
      break;
    case WidgetRole::Backdrop:
      Stretch(node);
      AddSurface(node, Inset, false);
      // Keeps the backdrop out of the parent's row or column, so that it can stretch behind the
      // other children without taking up a place.
      AddComponent(node, "LayoutElement", Json::Object({{"ignoreLayout", true}}));
      break;
    case WidgetRole::Button:
      AddSurface(node, ButtonSurface(name), true);
      AddWishes(node, {ButtonWidth, ButtonHeight});
      break;
    case WidgetRole::Close:
      AddSurface(node, HasWord(name, {"back"}) ? ButtonBack : ButtonClose, true);
      AddWishes(node, {56, 56});
      break;
    case WidgetRole::Toggle:
      MakeToggle(node, field);
      break;
    case WidgetRole::Slider:
      MakeSlider(node, width);
      break;
    case WidgetRole::Input:
      MakeInput(node, field);
      break;
    case WidgetRole::Scroll:
      MakeScroll(node);
      break;
    case WidgetRole::List:
      MakeScroll(node, "p_item_content");
      // Replaces the width of 320 that MakeScroll has wished for with the room that there is.
      // MakeScroll must run first, as it adds the LayoutElement changed here.
      FieldsOf(node, "LayoutElement")->Set("preferredSize", Json::Array({width, 240}));
      break;
    case WidgetRole::Table:
      MakeTable(node, field, width);
      break;
    case WidgetRole::Tabs:
      MakeTabs(node, field);
      break;
    // These get a bare node with a name; whoever asked for it has to fill it.
    case WidgetRole::Part:
    case WidgetRole::Group:
      break;
  }
  return node;
}

}  // namespace Brimwork
