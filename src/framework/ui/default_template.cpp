// Arranges the widgets of a class: header, content in rows, buttons below.
#include "framework/ui/default_template.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/text/text_generator.h"
#include "framework/ui/default_widgets.h"
#include "framework/ui/template_item.h"
#include "framework/ui/template_tree.h"
#include "framework/ui/ui_mediator_processor.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "util/localization/localization.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;

namespace {

using Item = TemplateItem;

// Turns the description of a class into a tree of JSON nodes with rects and components. An
// Arranger collects the items of the class and uses them up: in a window with a panel the header
// and the footers take theirs out first, and Column places what is left. Widget and WideBlock call
// each other by way of Column, SideBySide and InGrid, so groups can lie within groups. Heights are
// reckoned along with the nodes and travel upwards in a Block, until Window picks a panel height
// from them or lets the content scroll.
constexpr float kColumnWidth = 260;
constexpr float SignSize = 40;        // in the corner of a card
constexpr float CardLineHeight = 28;  // of the texts on one
constexpr float kSmallWindow = 640;
constexpr float kLargeWindow = 960;

/// A finished piece of layout and the room that it needs.
struct Block {
  Json node;
  // Planned while the tree is built, before any engine layout runs; Column adds these up and
  // Window compares the sum with the panel.
  float height = 0;
  bool grows = false;  // takes whatever room is left
};

float NumberOf(const Json& value) {
  return static_cast<float>(value.AsDouble());
}

// The height planned for a small widget; roles not listed, such as Picture and Group, get
// IconSize. Column and SideBySide size their rows by it, so a changed value here moves everything
// below such a row.
float HeightOf(WidgetRole role) {
  switch (role) {
    case WidgetRole::Text:
      return LineHeight;
    case WidgetRole::Button:
      return ButtonHeight;
    case WidgetRole::Toggle:
      return 48;
    case WidgetRole::Slider:
      return 32;
    case WidgetRole::Input:
    case WidgetRole::Tabs:
    case WidgetRole::Close:
      return 56;
    default:
      return IconSize;
  }
}

float HeightOf(const Item& item) {
  // A height in the hints goes first, and zero means that none was given. A part without one takes
  // the height of its class, which must therefore be in the catalogue.
  if (item.field->hints.size.y > 0) {
    return item.field->hints.size.y;
  }
  return item.role == WidgetRole::Part ? WindowCatalogue::Find(*item.field->kind->type)->size.y
                                       : HeightOf(item.role);
}

/// Texts on a button are light, unless something like paper lies between.
void ColorTextsOnButton(Json& node) {
  if (Json* image = FieldsOf(node, "Image")) {
    // The return leaves out the whole subtree, since whatever hangs below such an image lies on
    // the paper too and keeps its own colour.
    const std::string sprite((*image)["sprite"].Text());
    if (sprite.find("card") != std::string::npos || sprite.find("tab_on") != std::string::npos) {
      return;
    }
  }
  if (Json* text = FieldsOf(node, "ShrinkText")) {
    SetTextColor(*text, ButtonTextColor);
    text->Set("alignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
  }
  for (Json& child : node.Find("children")->Items()) {
    ColorTextsOnButton(child);
  }
}

/// Whether a button's looks are objects on it, one for each state.
bool HasOwnLooks(const Item& button) {
  // AddInside clears the button's own Image when this holds, as it would otherwise show together
  // with the objects for the states.
  return std::any_of(button.children.begin(), button.children.end(), [](const Item& child) {
    return child.role == WidgetRole::Group && !child.field->hints.sprite.empty();
  });
}

/// Gives a part that shows many elements the template of one.
bool PutElement(Json& node, const Json& element) {
  // This node is tried first, then its children in turn, and the search stops at the first
  // placeholder. False means that there was none and the tree is unchanged.
  if (Json* place = FindChild(node, "p_template")) {
    *place = element;
    // The copied element brought its own name along, so the placeholder's name is put back.
    // Inactive, it serves as a pattern and does not show up as an element itself.
    place->Set("name", "p_template");
    place->Set("active", false);
    return true;
  }
  std::span<Json> children = node.Find("children")->Items();
  return std::any_of(children.begin(), children.end(),
                     [&element](Json& child) { return PutElement(child, element); });
}

// Lays out one class, once: Take and TakeAll move items out of the list, so a second run would
// find widgets missing. Widget builds a single item; Column, SideBySide and InGrid arrange lists
// of them and come back to Widget for what lies inside.
class Arranger {
 public:
  explicit Arranger(const ClassDescription& description)
      : _class(description), _items(CollectItems(description)) {}

  Json Window();
  Json Part(float width);

 private:
  Json Widget(const Item& item, float width);
  void AddInside(Json& node, const Item& item, float width);
  Block Column(const std::vector<Item>& items, float width);
  Block SideBySide(const std::vector<Item>& items);
  Block InGrid(const std::vector<Item>& items);
  void AddScrolled(Json& node, const std::vector<Item>& items, float width);
  Block WideBlock(const Item& item, float width);
  Json Layers(float width);
  Json Notice();
  Json Row(std::vector<Json> cells, float height, bool isCentered = false);
  Json Header(bool isFullScreen);
  void AddTitle(Json& header, float left, float right);
  std::optional<Item> Take(bool (*test)(const Item&));
  std::vector<Item> TakeAll(WidgetRole role);

  // A reference, so the description must outlive the arranger.
  const ClassDescription& _class;
  // What is still to be placed.
  std::vector<Item> _items;
};

// The match is moved out and erased, so that a later Column can't place it a second time. Without
// a match the list stays as it is.
std::optional<Item> Arranger::Take(bool (*test)(const Item&)) {
  const auto found = std::find_if(_items.begin(), _items.end(), test);
  if (found == _items.end()) {
    return std::nullopt;
  }
  Item item = std::move(*found);
  _items.erase(found);
  return item;
}

// Both halves keep their order, so buttons stand in the header or footer as they were listed, and
// the rest stays in sequence for Column.
std::vector<Item> Arranger::TakeAll(WidgetRole role) {
  std::vector<Item> taken;
  std::vector<Item> rest;
  for (Item& item : _items) {
    (item.role == role ? taken : rest).push_back(std::move(item));
  }
  _items = std::move(rest);
  return taken;
}

/// On a card the texts stand below the pictures, and small signs in the corner; elsewhere all share the
/// place.
void PlaceInside(Json& inside, const Item& child, int linesBelow, int line) {
  const std::string& sprite = child.field->hints.sprite;
  // A sign has a sprite too, so it must be caught before the general sprite case, which would
  // stretch it over the whole place.
  if (child.role == WidgetRole::Group && sprite.starts_with("sp_icon_")) {
    Anchor(inside, {1, 1}, {SignSize, SignSize}, {-4, -4});
  } else if (child.role == WidgetRole::Group && !sprite.empty()) {
    Stretch(inside);
  } else if (linesBelow > 0 && child.role == WidgetRole::Text) {
    // Lines are stacked from the bottom edge, the last one lowest. With two lines the first spans
    // 32 to 60 and the second 4 to 32; a picture keeps 4 + 2 * 28 = 60 free below it, so they do
    // not overlap.
    const float bottom = 4 + static_cast<float>(linesBelow - 1 - line) * CardLineHeight;
    Stretch(inside);
    // With the upper anchor at the bottom edge as well, the offsets that follow are heights above
    // that edge and not margins.
    inside.Find("rect")->Set("anchorMax", Json::Array({1, 0}));
    inside.Find("rect")->Set("offsets", Json::Array({8, bottom, -8, bottom + CardLineHeight}));
  } else {
    Stretch(inside, 10, 4 + static_cast<float>(linesBelow) * CardLineHeight, 10, linesBelow > 0 ? 10 : 4);
  }
}

/// A button, toggle or picture with what lies on it.
void Arranger::AddInside(Json& node, const Item& item, float width) {
  const bool isButton = item.role == WidgetRole::Button;
  const bool isCard = std::any_of(item.children.begin(), item.children.end(), [](const Item& child) {
    return child.field->hints.sprite.find("card") != std::string::npos;
  });
  const auto texts = std::count_if(item.children.begin(), item.children.end(),
                                   [](const Item& child) { return child.role == WidgetRole::Text; });
  const bool hasPicture = std::any_of(item.children.begin(), item.children.end(),
                                      [](const Item& child) { return child.role == WidgetRole::Picture; });
  // Zero unless a card also has a picture; PlaceInside then reserves no strip and stretches the
  // texts over the whole place.
  const int linesBelow = isCard && hasPicture ? static_cast<int>(texts) : 0;
  int line = 0;
  for (const Item& child : item.children) {
    Json inside = Widget(child, width);
    // Toggles bring a caption of their own. A text child takes its place and its rect and skips
    // PlaceInside; if no caption is found, the text is placed like other children.
    Json* caption = item.role == WidgetRole::Toggle ? FindChild(node, "caption") : nullptr;
    if (caption != nullptr && child.role == WidgetRole::Text) {
      (*inside.Find("rect")) = (*caption)["rect"];  // beside the box, instead of the toggle's own caption
      *caption = std::move(inside);
      continue;
    }
    PlaceInside(inside, child, linesBelow, line);
    // Only texts move the line on, so a picture listed between two of them leaves no empty line.
    line += child.role == WidgetRole::Text ? 1 : 0;
    if (Json* text = FieldsOf(inside, "ShrinkText")) {
      text->Set("alignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
    }
    // The card is a sibling of the texts, which ColorTextsOnButton can't see from a text's own
    // node, so a button with a card is sorted out here.
    if (isButton && !isCard) {
      ColorTextsOnButton(inside);
    }
    AddChild(node, std::move(inside));
  }
  if (isButton && (HasOwnLooks(item) || item.field->hints.isInvisible)) {
    // The whole field set is replaced, which drops the sprite as well as the colour, while the
    // Image component itself stays on the button.
    Json* surface = FieldsOf(node, "Image");  // only takes the touches
    *surface = Json::Object({{"color", Colored(engine::Color::Clear())}});
  }
  // A visible button without children would carry no words. It gets the localized text of its
  // hints or, without one, a caption made from the field's name.
  if (isButton && item.children.empty() && !item.field->hints.isInvisible) {
    const FieldDescription& field = *item.field;
    Json caption = Node("caption");
    Stretch(caption, 10, 4, 10, 4);
    AddText(caption,
            field.hints.text.empty() ? CaptionOf(field.value.UniqueName)
                                     : Localization::Instance().Get(field.hints.text, true),
            TextSize, ButtonTextColor, static_cast<int>(engine::TextAnchor::MiddleCenter));
    AddChild(node, std::move(caption));
  }
}

/// Puts all toggles below an object in its group; `path` leads from them to it.
void GroupToggles(Json& node, const std::string& path) {
  // Called with "..", this gives a direct child "..", a toggle one level deeper "../..", and so
  // on. The walk also goes on below toggles.
  for (Json& child : node.Find("children")->Items()) {
    if (Json* toggle = FieldsOf(child, "Toggle")) {
      toggle->Set("group", path);
    }
    GroupToggles(child, path + "/..");
  }
}

/// Adds what the fields ask of their object beyond its kind.
void Finish(Json& node, const Item& item) {
  // Several fields can refer to one object, and the components that they ask for all end up on
  // this node.
  std::vector<const FieldDescription*> fields = item.others;
  fields.push_back(item.field);
  for (const FieldDescription* field : fields) {
    const engine::ComponentType* type = field->kind->component();
    constexpr std::array<std::string_view, 3> alwaysThere{"Text", "Transform", "RectTransform"};
    // Nothing is added for a field without a component type, for an abstract type, which can't be
    // created, or for a component that the node already has. Text is among the exceptions because
    // nodes here hold their text under the name ShrinkText.
    const bool isThere = type == nullptr || type->IsAbstract() || FieldsOf(node, type->Name()) != nullptr ||
                         std::find(alwaysThere.begin(), alwaysThere.end(), type->Name()) != alwaysThere.end();
    if (!isThere && item.role != WidgetRole::Part) {
      AddComponent(node, type->Name());
    }
  }
  const TemplateHints& hints = item.field->hints;
  if (item.role == WidgetRole::Group && !hints.sprite.empty()) {
    AddSurface(node, {hints.sprite.c_str(), Tab.color}, false);
  }
  // The children must be in place by now: GroupToggles walks the node as it stands, and a toggle
  // added afterwards would belong to no group.
  if (hints.hasChoices) {
    AddComponent(node, "ToggleGroup");
    GroupToggles(node, "..");
  }
  if (hints.startsInactive) {
    node.Set("active", false);
  }
  // A hint with a height but no width adds no wish here; that height still counts in HeightOf and
  // WideBlock.
  if (hints.size.x > 0) {
    AddWishes(node, hints.size);
  }
}

Json Arranger::Widget(const Item& item, float width) {
  // WideBlock runs Finish itself, so going on from here would add surfaces and wishes twice. The
  // reckoned height is dropped; a caller that needs it calls WideBlock directly or reads the rect.
  if (IsWide(item) || item.role == WidgetRole::Part) {
    return WideBlock(item, width).node;
  }
  Json node = MakeWidget(*item.field, item.role, width);
  if (item.role == WidgetRole::Group) {
    AddWishes(node, {IconSize, IconSize});
  } else {
    AddInside(node, item, width);
  }
  Finish(node, item);
  return node;
}

/// What takes a row for itself: a list, a part with a description of its own, or a group of others.
Block Arranger::WideBlock(const Item& item, float width) {
  Block block;
  // The cases run from special to general: a grid, a lone text on a sprite, then other groups.
  // With the general test first, the two before it would not be reached.
  if (item.role == WidgetRole::Group && item.field->hints.isGrid) {
    block = InGrid(item.children);
  } else if (item.role == WidgetRole::Group && !item.field->hints.sprite.empty() &&
             item.children.size() == 1 && item.children.front().role == WidgetRole::Text) {
    // The plate gets no surface here, because Finish adds the sprite of the group to it.
    block.node = Node("plate");
    Json text = Widget(item.children.front(), width);
    Stretch(text, 8, 4, 8, 4);
    AddChild(block.node, std::move(text));
    block.height = LineHeight;
  } else if (item.role == WidgetRole::Group) {
    block = item.field->hints.isHorizontal ? SideBySide(item.children) : Column(item.children, width);
  } else if (item.role == WidgetRole::Part) {
    block.node = WindowTemplates::Tree(*WindowCatalogue::Find(*item.field->kind->type), width);
    // Read back from the finished tree, whose rect must therefore hold a size; Arranger::Part
    // writes one with SetSize.
    block.height = NumberOf(block.node["rect"]["size"][1]);
    if (!IsWide(item)) {
      AddWishes(block.node, {NumberOf(block.node["rect"]["size"][0]), block.height}, {0, 0});
    }
    // The element is built for the width less a Gap on both sides, the same room that an upright
    // part leaves with its padding.
    if (item.field->hints.cell != nullptr) {
      PutElement(block.node,
                 WindowTemplates::Tree(*WindowCatalogue::Find(*item.field->hints.cell), width - 2 * Gap));
    }
    for (const Item& child : item.children) {  // objects that a window adds to a part
      AddChild(block.node, Widget(child, width));
    }
  } else {
    block.node = MakeWidget(*item.field, item.role, width);
    // Apart from tabs, whatever arrives here takes spare room. GrowingHeight is then the share
    // that Column reckons with, not a final size.
    block.grows = item.role != WidgetRole::Tabs;
    block.height = block.grows ? GrowingHeight : HeightOf(item.role);
    if (item.role == WidgetRole::Scroll || item.role == WidgetRole::List) {
      AddScrolled(block.node, item.children, width);
    } else {
      for (const Item& child : item.children) {
        AddChild(block.node, Widget(child, kColumnWidth));
      }
    }
  }
  // Working names such as plate, grid or column give way to the name of the field.
  block.node.Set("name", item.field->value.UniqueName);
  Finish(block.node, item);
  // A hinted height has the last word over the sum of the contents, so Column reserves just that
  // much.
  if (item.field->hints.size.y > 0) {
    block.height = item.field->hints.size.y;
  }
  return block;
}

// The cells are finished nodes and are moved into the row. The caller finds the height, as the row
// does not measure them.
Json Arranger::Row(std::vector<Json> cells, float height, bool isCentered) {
  Json row = Node("row");
  const auto anchor = isCentered ? engine::TextAnchor::MiddleCenter : engine::TextAnchor::MiddleLeft;
  AddLayout(row, true, 0, Gap, static_cast<int>(anchor), false);
  AddWishes(row, {-1, height}, {1, -1});
  for (Json& cell : cells) {
    AddChild(row, std::move(cell));
  }
  return row;
}

Block Arranger::SideBySide(const std::vector<Item>& items) {
  std::vector<Json> cells;
  float height = 0;
  for (const Item& item : items) {
    cells.push_back(Widget(item, kColumnWidth));
    // A wide cell can be higher than HeightOf tells for its role, so its height comes from the
    // rect of the node just built.
    const float wanted = IsWide(item) ? NumberOf(cells.back()["rect"]["size"][1]) : HeightOf(item);
    height = std::max(height, wanted);
  }
  return {Row(std::move(cells), height), height, false};
}

Block Arranger::InGrid(const std::vector<Item>& items) {
  Block grid{Node("grid"), 0, false};
  // All cells share one size, that of the first child: its rect size if it has one, otherwise a
  // column's width and the height from HeightOf. A grid without children keeps this starting
  // value.
  engine::Vector2 cell(kColumnWidth, IconSize);
  for (const Item& item : items) {
    Json inside = Widget(item, kColumnWidth);
    if (&item == &items.front()) {
      const Json& size = inside["rect"]["size"];
      cell = size.IsArray() ? engine::Vector2(NumberOf(size[0]), NumberOf(size[1]))
                            : engine::Vector2(kColumnWidth, HeightOf(item));
    }
    AddChild(grid.node, std::move(inside));
  }
  AddComponent(
      grid.node, "GridLayoutGroup",
      Json::Object({{"cellSize", Json::Array({cell.x, cell.y})}, {"spacing", Json::Array({Gap, Gap})}}));
  grid.height = cell.y;
  return grid;
}

/// What scrolls: texts there are as high as they need, whatever they say. A single text or group is the
/// content itself.
void Arranger::AddScrolled(Json& node, const std::vector<Item>& items, float width) {
  // MakeWidget must supply the content object as the first child. This is a reference into the
  // node, so assigning to it below replaces the child in place.
  Json& content = node.Find("children")->Items().front();
  if (items.size() == 1 && items.front().role == WidgetRole::Group && items.front().children.empty()) {
    const std::string& name = items.front().field->value.UniqueName;
    // The content object takes the group's place under its name. The ScrollView refers to its
    // content by name, so both have to change together.
    content.Set("name", name);
    FieldsOf(node, "ScrollView")->Set("content", name);
    return;
  }
  for (const Item& item : items) {
    Json inside = Widget(item, width - 2 * Gap);
    if (item.role == WidgetRole::Text) {
      // Best fit would squeeze a long text into its box; without it the text keeps its size and
      // its length decides the height.
      FieldsOf(inside, "ShrinkText")->Set("bestFit", false);
      FieldsOf(inside, "ShrinkText")->Set("alignment", static_cast<int>(engine::TextAnchor::UpperLeft));
      AddWishes(inside, {-1, -1});
    }
    // A single text replaces the content object. One that starts inactive stays a child instead,
    // since otherwise the content itself would be switched off.
    if (item.role == WidgetRole::Text && items.size() == 1 && !item.field->hints.startsInactive) {
      (*inside.Find("rect")) = content["rect"];
      inside.Find("rect")->Set("offsets", Json::Array({Gap, -100, -Gap, 0}));
      AddComponent(inside, "ContentSizeFitter", Json::Object({{"verticalFit", 2}}));
      FieldsOf(node, "ScrollView")->Set("content", item.field->value.UniqueName);
      content = std::move(inside);
      return;
    }
    AddChild(content, std::move(inside));
  }
}

/// Small widgets side by side in rows, large ones each on its own.
Block Arranger::Column(const std::vector<Item>& items, float width) {
  Block column{Node("column"), 0, false};
  // A width of 640 gives floor(640 / 260) = 2, so three small widgets make a row of two and a row
  // of one. Below 260 there is still one column.
  const auto columns = static_cast<size_t>(std::max(1.f, std::floor(width / kColumnWidth)));
  std::vector<Json> cells;
  std::vector<Json> behind;
  float rowHeight = 0;
  float hidden = 0;
  int rows = 0;
  // Starts as true and is set back by finishRow, so a row of buttons can be centred while a mixed
  // one begins at the left.
  bool isOnlyButtons = true;
  const auto finishRow = [&] {
    if (!cells.empty()) {
      // A lone cell goes in without a row around it.
      AddChild(column.node, cells.size() == 1 ? std::move(cells.front())
                                              : Row(std::move(cells), rowHeight, isOnlyButtons));
      // A Gap is counted before each block but the first, so three rows of 40 come to 120 + 2 *
      // Gap. The counter is shared with the wide blocks below.
      column.height += rowHeight + (rows++ > 0 ? Gap : 0);
    }
    cells.clear();
    rowHeight = 0;
    isOnlyButtons = true;
  };
  for (const Item& item : items) {
    // A backdrop neither ends the current row nor adds height, since it lies behind the column.
    if (item.role == WidgetRole::Backdrop) {
      behind.push_back(Widget(item, width));
      continue;
    }
    if (IsWide(item)) {
      // The open row has to be closed first, or small widgets listed before this one would land
      // below it.
      finishRow();
      Block block = WideBlock(item, width);
      if (item.field->hints.startsInactive) {
        hidden = std::max(hidden, block.height + Gap);  // of such groups code shows one at a time
      } else {
        column.height += block.height + (rows++ > 0 ? Gap : 0);
      }
      column.grows = column.grows || block.grows;
      AddChild(column.node, std::move(block.node));
      continue;
    }
    cells.push_back(Widget(item, kColumnWidth));
    isOnlyButtons = isOnlyButtons && item.role == WidgetRole::Button;
    rowHeight = std::max(rowHeight, HeightOf(item));
    if (cells.size() == columns) {
      finishRow();
    }
  }
  finishRow();
  // The highest hidden group counts, not the sum: groups of 200 and 300 reserve 300 + Gap, enough
  // for whichever one is shown.
  column.height += hidden;
  for (Json& backdrop : behind) {
    // Drawn first, so that it lies behind.
    Json children = Json::Array({std::move(backdrop)});
    // The existing children follow the backdrop in a new array. Backdrops A and then B end up as
    // B, A, rows, so the one listed last lies furthest behind.
    for (Json& child : column.node.Find("children")->Items()) {
      children.Add(std::move(child));
    }
    column.node.Set("children", std::move(children));
  }
  AddLayout(column.node, false, 0, Gap, 0, true);
  // Passes the wish for spare room on to whatever holds this column; otherwise a list in a nested
  // column would have no claim to it.
  if (column.grows) {
    AddWishes(column.node, engine::Vector2(-1), {1, 1});
  }
  return column;
}

void Arranger::AddTitle(Json& header, float left, float right) {
  // Takes the first such text; others with a similar name stay in the content.
  std::optional<Item> title = Take([](const Item& item) {
    return item.role == WidgetRole::Text && item.field->value.UniqueName.find("title") != std::string::npos;
  });
  // The title of the class goes before the widget's own text. Empty means that the widget keeps
  // what it shows, which is tested below. With neither, the class name is cut before UIMediator,
  // so ShopUIMediator becomes the caption of Shop; a name without that word is used whole.
  const std::string text = !_class.title.empty() ? Localization::Instance().Get(_class.title, true)
                           : title               ? ""
                                   : CaptionOf(_class.name.substr(0, _class.name.find("UIMediator")));
  Json node = title ? Widget(*title, kColumnWidth) : Node("title");
  if (!title) {
    AddText(node, text, TitleSize, TitleColor, 0);
  }
  Stretch(node, left, 6, right, 6);
  if (Json* fields = FieldsOf(node, "ShrinkText")) {
    fields->Set("alignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
    // Both sizes are set, as the upper limit of best fit could otherwise hold the title below
    // TitleSize.
    fields->Set("fontSize", TitleSize);
    fields->Set("bestFitMaxSize", TitleSize);
    SetTextColor(*fields, TitleColor);
    if (!text.empty()) {
      fields->Set("text", text);
    }
  }
  AddChild(header, std::move(node));
}

// A strip along the top edge of the panel, HeaderHeight deep. It has to be built before the
// content, because it takes the title and the close buttons out of the items.
Json Arranger::Header(bool isFullScreen) {
  using Processor = DefaultUIMediatorProcessor;
  Json header = Node("header");
  header.Find("rect")->Set("anchorMin", Json::Array({0, 1}));
  header.Find("rect")->Set("anchorMax", Json::Array({1, 1}));
  header.Find("rect")->Set("offsets", Json::Array({0, -HeaderHeight, 0, 0}));
  AddSurface(header, isFullScreen ? HeaderScreen : WindowLook::Header, true);
  // Clears one button on either side, which reaches 8 + 56 = 64 from the edge.
  AddTitle(header, 90, 90);

  std::vector<Item> buttons = TakeAll(WidgetRole::Close);
  float right = -8;
  bool hasClose = false;
  bool hasBack = false;
  const auto add = [&](Json node, bool isBack) {
    Anchor(node, {isBack ? 0.f : 1.f, 0.5f}, {56, 56}, {isBack ? 8 : right, 0});
    // Buttons on the right line up towards the left, at -8, then -72: 56 for the button and 8
    // between. The back button has a fixed place and moves nothing.
    right -= isBack ? 0 : 64;
    (isBack ? hasBack : hasClose) = true;
    AddChild(header, std::move(node));
  };
  for (const Item& button : buttons) {
    // A close button with back in its name goes to the left and also stands in for the standard
    // back button.
    add(Widget(button, 56), button.field->value.UniqueName.find("back") != std::string::npos);
  }
  const auto standard = [](const char* name, const Surface& surface, std::string_view sign) {
    Json node = Node(name);
    AddSurface(node, surface, true);
    AddComponent(node, "Button");
    Json text = Node("sign");
    Stretch(text);
    AddText(text, sign, TitleSize, ButtonTextColor, static_cast<int>(engine::TextAnchor::MiddleCenter),
            false);
    // The sign replaces a picture that can't be found, so that the button is not left blank.
    if (!engine::FindAsset<engine::Sprite>(surface.sprite)) {
      AddChild(node, std::move(text));
    }
    return node;
  };
  // Standard buttons fill in where the class has none of its own. Their names come from the
  // processor's constants, not from text written here, so the two stay in step.
  if (!hasClose) {
    add(standard(isFullScreen ? Processor::CLOSE_BUTTON_FULL_SCREEN_NAME : Processor::CLOSE_BUTTON_NAME,
                 ButtonClose, "×"),
        false);
  }
  if (!hasBack && _class.layer == UIMediatorType::Dialog) {
    add(standard(Processor::BACK_BUTTON_NAME, ButtonBack, "‹"), true);
  }
  return header;
}

/// Texts that lie on the scene itself, not on a surface.
void LightenTexts(Json& node) {
  // Ends the walk for the whole subtree, so texts below an image keep the colour that suits their
  // surface.
  if (FieldsOf(node, "Image") != nullptr) {
    return;
  }
  if (Json* text = FieldsOf(node, "ShrinkText")) {
    SetTextColor(*text, ButtonTextColor);
  }
  for (Json& child : node.Find("children")->Items()) {
    LightenTexts(child);
  }
}

// Unlike LightenTexts this goes on below images, so texts on buttons and plates are centred too.
void CenterTexts(Json& node) {
  if (Json* text = FieldsOf(node, "ShrinkText")) {
    text->Set("alignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
  }
  for (Json& child : node.Find("children")->Items()) {
    CenterTexts(child);
  }
}

// Looks into children as well, so a button within a group counts. Toggles and inputs do not, and a
// class with nothing else can still become a notice.
bool HasButton(const std::vector<Item>& items) {
  return std::any_of(items.begin(), items.end(), [](const Item& item) {
    return item.role == WidgetRole::Button || item.role == WidgetRole::Close || HasButton(item.children);
  });
}

/// A few words over the game, without a way to answer: a dark plate in the middle.
Json Arranger::Notice() {
  Block content = Column(_items, NoticeWidth - 2 * Margin);
  LightenTexts(content.node);
  CenterTexts(content.node);
  content.node.Set("name", "content");
  Stretch(content.node, Margin, Margin, Margin, Margin);
  Json panel = Node("panel");
  AddSurface(panel, Tip, true);
  // The height follows the content, with Margin above and below; a width in the description
  // replaces NoticeWidth for the panel.
  Anchor(panel, {0.5f, 0.5f}, {_class.size.x > 0 ? _class.size.x : NoticeWidth, content.height + 2 * Margin});
  AddChild(panel, std::move(content.node));
  return panel;
}

// Has three forms: bare content in the top left corner for HUD and plain classes, a plate for
// notices, and otherwise a panel with header, content and footers. In the last, the order is
// fixed: Header, then the buttons, then Column over what is left. An earlier Column would put
// titles and buttons into the content too.
Json Arranger::Window() {
  Json window = Node(_class.name);
  Stretch(window);
  AddComponent(window, _class.component->Name());
  const bool isHud = _class.layer == UIMediatorType::Hud || _class.layer == UIMediatorType::SceneUI;
  if (_class.isPlain || isHud) {
    Block content = Column(_items, kSmallWindow);
    LightenTexts(content.node);
    content.node.Set("name", "content");
    Anchor(content.node, {0, 1}, {kSmallWindow, std::min(content.height, ScreenHeight - 2 * Margin)},
           {Margin, -Margin});
    AddChild(window, std::move(content.node));
    return window;
  }
  // Dialogs and popups keep the panel even without a button, and Header then gives them a standard
  // close button.
  const bool isNotice =
      !HasButton(_items) && !IsInMask(_class.layer, UIMediatorType::Dialog | UIMediatorType::Popup);
  if (isNotice) {
    AddChild(window, Notice());
    return window;
  }
  const bool hasLargeWidget = std::any_of(_items.begin(), _items.end(), &IsWide);
  // Chosen before Header and TakeAll shorten the list, so titles and buttons count too: nine small
  // items make the panel 800 wide, eight leave it at 640. Full screen and a width in the
  // description go first.
  const float panelWidth = _class.fullScreen   ? ScreenWidth
                           : _class.size.x > 0 ? _class.size.x
                           : hasLargeWidget    ? kLargeWindow
                           : _items.size() > 8 ? 800
                                               : kSmallWindow;
  const float width = panelWidth - 2 * Margin;
  Json panel = Node("panel");
  AddSurface(panel, _class.fullScreen ? Screen : Panel, true);
  AddChild(panel, Header(_class.fullScreen));

  std::vector<Item> buttons = TakeAll(WidgetRole::Button);
  std::vector<Json> footers;
  // Rounded down to whole buttons. With two to a row, five buttons make footers of 2, 2 and 1.
  const auto perRow = static_cast<size_t>(width / (ButtonWidth + Gap));
  for (size_t i = 0; i < buttons.size(); i += perRow) {
    std::vector<Json> cells;
    for (size_t k = i; k < std::min(i + perRow, buttons.size()); ++k) {
      cells.push_back(Widget(buttons[k], ButtonWidth));
    }
    Json row = Row(std::move(cells), ButtonHeight);
    FieldsOf(row, "HorizontalLayoutGroup")
        ->Set("childAlignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
    footers.push_back(std::move(row));
  }
  // One Gap for each row: those between the rows, and one that parts the top row from the content.
  // Without buttons this is zero.
  const float footer = static_cast<float>(footers.size()) * (ButtonHeight + Gap);

  Block content = Column(_items, width);
  const float around = HeaderHeight + 2 * Margin + footer;
  const float wanted = content.height + around;
  // The lower bound can exceed MostWindowHeight when the description asks for it. std::clamp needs
  // bounds in order, hence the max, and such a height is then kept as it is.
  const float least = _class.size.y > 0 ? _class.size.y : content.grows ? 640 : LeastWindowHeight;
  const float height =
      _class.fullScreen ? ScreenHeight : std::clamp(wanted, least, std::max(least, MostWindowHeight));
  content.node.Set("name", "content");
  if (wanted > height) {
    // More than the window holds: the content scrolls.
    Json view = Node("scroll");
    AddComponent(view, "Image", Json::Object({{"color", Colored(engine::Color::Clear())}}));
    AddComponent(view, "Mask");
    AddComponent(view, "ScrollView", Json::Object({{"content", "content"}, {"horizontal", false}}));
    // The content hangs from the top edge at its full reckoned height, so it reaches below the
    // view, and the Mask hides what sticks out.
    content.node.Find("rect")->Set("anchorMin", Json::Array({0, 1}));
    content.node.Find("rect")->Set("anchorMax", Json::Array({1, 1}));
    content.node.Find("rect")->Set("pivot", Json::Array({0.5, 1}));
    content.node.Find("rect")->Set("offsets", Json::Array({0, -content.height, 0, 0}));
    AddComponent(content.node, "ContentSizeFitter", Json::Object({{"verticalFit", 2}}));
    AddChild(view, std::move(content.node));
    // From here on the view stands for the content, so the Stretch below places either one between
    // header and footers.
    content.node = std::move(view);
  }
  Stretch(content.node, Margin, Margin + footer, Margin, HeaderHeight + Margin);
  AddChild(panel, std::move(content.node));
  for (size_t i = 0; i < footers.size(); ++i) {
    Json& row = footers[i];
    // The first row lies highest: of three, it starts two steps of ButtonHeight + Gap above
    // Margin, and the last starts at Margin itself.
    const float bottom = Margin + static_cast<float>(footers.size() - 1 - i) * (ButtonHeight + Gap);
    row.Find("rect")->Set("anchorMin", Json::Array({0, 0}));
    row.Find("rect")->Set("anchorMax", Json::Array({1, 0}));
    row.Find("rect")->Set("offsets", Json::Array({Margin, bottom, -Margin, bottom + ButtonHeight}));
    AddChild(panel, std::move(row));
  }
  if (_class.fullScreen) {
    Stretch(panel);
  } else {
    Anchor(panel, {0.5f, 0.5f}, {panelWidth, height});
  }
  AddChild(window, std::move(panel));
  return window;
}

// The items share one place, and the order of the list is the order of depth, the first lying at
// the back.
Json Arranger::Layers(float width) {
  Json part = Node(_class.name);
  for (const Item& item : _items) {
    Json layer = Widget(item, width);
    Stretch(layer);
    if (item.role == WidgetRole::Group && !item.field->hints.isHorizontal &&
        item.field->hints.sprite.empty()) {
      AddSurface(layer, TabOn, false);
    }
    if (Json* text = FieldsOf(layer, "ShrinkText")) {
      // Texts are told apart by name: one with selected in it is coloured for the light surface of
      // a marked tab, the others for the tab below.
      const bool isSelected = item.field->value.UniqueName.find("selected") != std::string::npos;
      SetTextColor(*text, isSelected ? TextColor : ButtonTextColor);
    }
    AddChild(part, std::move(layer));
  }
  CenterTexts(part);
  return part;
}

/// A cell or another part: pictures, then texts below each other, then what can be touched; upright when it
/// is narrow.
Json Arranger::Part(float width) {
  if (_class.size.x > 0) {
    width = _class.size.x;
  }
  // A row needs 520, two columns, unless the class asks for one; a part of 300 stands upright. A
  // wide item or more than nine items lead to a column even in a broad part.
  const bool isRow = _class.isHorizontal || width >= 2 * kColumnWidth;
  const bool isLarge = std::any_of(_items.begin(), _items.end(), &IsWide) || _items.size() > 9;
  Json part;
  float height = 0;
  if (_class.isLayered) {
    part = Layers(width);
    height = _class.size.y > 0 ? _class.size.y : 56;
    AddWishes(part, {_class.size.x > 0 ? _class.size.x : -1, height}, {_class.size.x > 0 ? 0 : 1, -1});
  } else if (_items.size() == 1 && _class.size.x > 0) {
    part = Node(_class.name);
    Json only = Widget(_items.front(), width);
    Stretch(only);
    AddChild(part, std::move(only));
    AddWishes(part, {_class.size.x, _class.size.y > 0 ? _class.size.y : -1}, {0, -1});
  } else if (isLarge || !isRow) {
    Block content = Column(_items, width - 2 * Gap);
    // The column node itself becomes the part, so its name is replaced at the end. The padding is
    // the Gap on both sides by which the column was made narrower.
    part = std::move(content.node);
    height = content.height + 2 * Gap;
    FieldsOf(part, "VerticalLayoutGroup")->Set("padding", Gap);
    if (!isLarge) {
      CenterTexts(part);
    }
  } else {
    part = Node(_class.name);
    std::vector<Json> texts;
    std::vector<Json> controls;
    std::vector<Json> pictures;
    for (const Item& item : _items) {
      const bool isText = item.role == WidgetRole::Text;
      const bool isPicture = item.role == WidgetRole::Picture || item.role == WidgetRole::Group ||
                             item.role == WidgetRole::Backdrop;
      Json widget = Widget(item, kColumnWidth);
      // A button without a hinted width shrinks to suit a cell; a size that Finish took from the
      // hints is left alone.
      if (item.role == WidgetRole::Button && item.field->hints.size.x <= 0) {
        FieldsOf(widget, "LayoutElement")
            ->Set("preferredSize", Json::Array({CellButtonWidth, CellButtonHeight}));
      }
      (isText ? texts : isPicture ? pictures : controls).push_back(std::move(widget));
    }
    // More than two texts are split into groups side by side: five give three lines, so groups of
    // 3 and 2, while two texts stay in one group.
    const size_t lines = texts.size() > 2 ? (texts.size() + 1) / 2 : texts.size();
    // The tallest of the three columns decides, and IconSize is the least even without a picture.
    height = std::max({IconSize, static_cast<float>(lines) * (LineHeight - 4),
                       controls.empty() ? 0 : ButtonHeight}) +
             2 * Gap;
    for (Json& picture : pictures) {
      AddChild(part, std::move(picture));
    }
    for (size_t i = 0; i < texts.size(); i += std::max<size_t>(lines, 1)) {
      Json lineGroup = Node("lines");
      AddLayout(lineGroup, false, 0, 0, static_cast<int>(engine::TextAnchor::MiddleLeft), true);
      AddWishes(lineGroup, {120, -1}, {1, -1});
      for (size_t k = i; k < std::min(i + lines, texts.size()); ++k) {
        AddChild(lineGroup, std::move(texts[k]));
      }
      AddChild(part, std::move(lineGroup));
    }
    for (Json& control : controls) {
      AddChild(part, std::move(control));
    }
    AddLayout(part, true, Gap, Gap, static_cast<int>(engine::TextAnchor::MiddleLeft), false);
  }
  part.Set("name", _class.name);
  // A size in the description goes before the reckoned one. WideBlock reads the rect of a part's
  // tree for its height, so the size is set for all the forms above.
  SetSize(part, _class.size.x > 0 ? _class.size.x : width, _class.size.y > 0 ? _class.size.y : height);
  if (!_class.isPlain) {
    AddSurface(part, _class.isLayered ? Tab : Cell, true);
  }
  AddComponent(part, _class.component->Name());
  return part;
}

}  // namespace

// The width matters to parts alone, and one in the description overrides it; windows choose their
// own. The arranger is made anew for each call, because laying out uses its items up.
Json DefaultTemplate(const ClassDescription& description, float width) {
  Arranger arranger(description);
  return description.isWindow ? arranger.Window() : arranger.Part(width);
}

}  // namespace Brimwork
