// Groups, parts and scrolled contents.
#include "framework/ui/look/default_content.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "framework/ui/look/default_column.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/look/widget_face.h"
#include "framework/ui/window_template.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;
using Block = TemplateBlock;

Block SideBySide(const Item& group, float width) {
  const TemplateItems& items = group.children;
  const auto wide = std::ranges::count_if(items, &Item::IsWide);
  std::vector<Block> cells;
  float leastHeight = 0;
  // If `width` is 1000 and a gap, two wide items get 500 each, or TextWidth less when a small one
  // stands beside them, but never less than ColumnWidth. With no wide item the divisor is 1.
  for (const Item& item : items) {
    // Large things share the row; beside small ones they have most of it.
    const float share = std::max((width - Gap) / static_cast<float>(std::max<ptrdiff_t>(wide, 1)) -
                                     (std::ssize(items) > wide ? TextWidth : 0),
                                 ColumnWidth);
    cells.push_back(Arrange(item, item.IsWide() ? share : ColumnWidth));
    // An item that already has a LayoutElement keeps its own wishes.
    if (item.IsWide() && FieldsOf(cells.back().node, "LayoutElement") == nullptr) {
      AddWishes(cells.back().node, {TextWidth, -1}, {1, -1});  // its long texts don't push the others aside
    }
    // Only the small items set the least height; the wide ones may shrink when room is short.
    leastHeight = std::max(leastHeight, item.IsWide() ? 0 : cells.back().height);
  }
  const bool hasOnlyButtons = std::ranges::count(items, WidgetRole::Button, &Item::role) == std::ssize(items);
  Block row = MakeRow(std::move(cells), hasOnlyButtons ? TextAnchor::MiddleCenter
                                        : wide > 1     ? TextAnchor::UpperLeft
                                                       : TextAnchor::MiddleLeft);
  AddWishes(row.node, {-1, leastHeight}, {1, -1});
  LetGrow(row.node);
  return row;
}

/// A sprite with one text on it.
Block MakePlate(const Item& text, float width) {
  // The sprite isn't set here: Arrange passes the plate on to ApplyHints, which adds the surface
  // of any group with a sprite.
  Json plate = Node("plate");
  Json& inside = AddChild(plate, Arrange(text, width).node);
  Stretch(inside, 8, 4, 8, 4);
  SetTextAlignment(inside, TextAnchor::MiddleCenter);
  AddWishes(plate, {TextWidth, LineHeight + 8});
  LetGrow(plate);
  // The margins of 4 above and below leave the text exactly one line.
  return {std::move(plate), LineHeight + 8};
}

Block ArrangeGroup(const Item& group, float width) {
  // The order matters: a grid stays a grid even with a sprite or a horizontal hint, and a sprite
  // with a single text is a plate whatever its direction. What remains is a column, kept off the
  // edge by a gap if it has a sprite.
  if (group.hints.isGrid) {
    return MakeGrid(group.children, width, TextAnchor::UpperLeft);
  }
  if (!group.hints.sprite.empty() && group.children.size() == 1 &&
      group.children.front().role == WidgetRole::Text) {
    return MakePlate(group.children.front(), width);
  }
  if (group.hints.isHorizontal) {
    return SideBySide(group, width);
  }
  return MakeColumn(group.children, width, group.hints.sprite.empty() ? 0 : Gap);
}

/// Gives a part that shows many elements the template of one.
void PutElement(Json& part, const Json& element) {
  ForEachNode(part, [&element](Json& node) {
    if (node["name"].Text() != "p_template") {
      return true;
    }
    // This replaces the whole node, so the name and the inactive state have to be set again
    // afterwards. Returning false keeps the walk out of the element just put in.
    node = element;
    node.Set("name", "p_template");
    node.Set("active", false);
    return false;
  });
}

Block ArrangePart(const Item& item, float width) {
  Json node = WindowTemplates::Tree(item.Class(), width);
  const engine::Vector2 size = SizeOf(node);
  // Any component with "Layout" in its type counts, be it a LayoutElement or a layout group. A
  // wide part with one is left to size itself.
  const bool knowsItsSize = std::ranges::any_of(node["components"].Items(), [](const Json& component) {
    return component["type"].Text().find("Layout") != std::string_view::npos;
  });
  if (!item.IsWide()) {
    // A narrow part keeps exactly its size and takes no share of spare room.
    AddWishes(node, size, {0, 0});
  } else if (!knowsItsSize) {
    AddWishes(node, size, {1, -1});
  }
  if (const ClassDescription* element = item.CellClass()) {
    // The element lies inside the padding of the list, so it gets that much less width.
    PutElement(node, WindowTemplates::Tree(*element, width - 2 * ListPadding));
  }
  for (const Item& child : item.children) {  // objects that a window adds to a part
    AddChild(node, Arrange(child, width).node);
  }
  return {std::move(node), size.y};
}

/// Texts that scroll keep their size and are as high as they need.
Json ScrolledText(const Item& item, float width) {
  Json text = Arrange(item, width).node;
  // Otherwise the letters would shrink to fit the box instead of making the content longer.
  TextOf(text)->Set("bestFit", false);
  SetTextAlignment(text, TextAnchor::UpperLeft);
  AddWishes(text, engine::Vector2(-1));
  return text;
}

/// A single text or empty group is the content itself; anything else lies in it.
void FillScroll(Json& node, const TemplateItems& items, float width) {
  // MakeWidget must put the content first among the children.
  Json& content = node.Find("children")->Items().front();
  // An item that starts inactive can't be the content, or the whole scroll would begin with its
  // content switched off.
  const Item* only = items.size() == 1 && !items.front().hints.startsInactive ? &items.front() : nullptr;
  if (only != nullptr && only->role == WidgetRole::Text) {
    content = ScrolledText(*only, width);
    HangFromTop(content, Gap);
    FitHeight(content);
  } else if (only != nullptr && only->role == WidgetRole::Group && only->children.empty()) {
    // The existing content node takes over the name, so that it is what code finds under the name
    // of the group.
    content.Set("name", only->name);
  } else {
    for (const Item& item : items) {
      AddChild(content,
               item.role == WidgetRole::Text ? ScrolledText(item, width) : Arrange(item, width).node);
    }
  }
  // Comes last, because the content may have got another name above.
  FieldsOf(node, "ScrollView")->Set("content", content["name"]);
}

Block ArrangeWidget(const Item& item, float width) {
  Block block = MakeWidget(item, width);
  if (item.role == WidgetRole::Scroll || item.role == WidgetRole::List) {
    FillScroll(block.node, item.children, width - 2 * ListPadding);
  } else if (item.IsWide()) {
    for (const Item& child : item.children) {
      AddChild(block.node, Arrange(child, ColumnWidth).node);
    }
  } else {
    AddFace(block.node, item, width);
  }
  return block;
}

/// `path` leads from the toggles below an object to their group.
void JoinToggles(Json& node, const std::string& path) {
  // A toggle right below gets "..", one level deeper "../..", and so on. The walk also goes on
  // below toggles.
  for (Json& child : node.Find("children")->Items()) {
    if (Json* toggle = FieldsOf(child, "Toggle")) {
      toggle->Set("group", path);
    }
    JoinToggles(child, path + "/..");
  }
}

/// The components that fields ask for and the widget doesn't have by its kind.
void AddFieldComponents(Json& node, const Item& item) {
  constexpr std::array<std::string_view, 3> AlwaysThere{"Text", "Transform", "RectTransform"};
  // Several fields may name one object; looking up the component first keeps it from being added
  // twice.
  for (const FieldDescription* field : item.fields) {
    const engine::ComponentType* type = field->kind->component();
    if (type != nullptr && !type->IsAbstract() && FieldsOf(node, type->Name()) == nullptr &&
        std::ranges::find(AlwaysThere, type->Name()) == AlwaysThere.end()) {
      AddComponent(node, type->Name());
    }
  }
}

void ApplyHints(Block& block, const Item& item) {
  const TemplateHints& hints = item.hints;
  if (item.role == WidgetRole::Group && !hints.sprite.empty()) {
    AddSurface(block.node, {hints.sprite.c_str(), Tab.color}, false);
  }
  if (Json* image = hints.sprite.starts_with("sp_sign_") && item.role != WidgetRole::Button
                        ? FieldsOf(block.node, "Image")
                        : nullptr) {
    // Signs are white, to be coloured.
    image->Set("color", Colored(HasWord(hints.sprite, {"check"}) ? Check.color : TextColor));
  }
  if (hints.hasChoices) {
    GroupToggles(block.node);
  }
  if (hints.startsInactive) {
    block.node.Set("active", false);
  }
  if (hints.size != engine::Vector2(0)) {
    const bool followsCells = item.role == WidgetRole::Table && !block.grows;
    // A table that doesn't grow is as high as its cells, so a height from the description is
    // passed over.
    const bool isFreeInHeight = hints.size.y <= 0 || followsCells;
    const bool isFreeInWidth = hints.size.x <= 0;
    block.height = isFreeInHeight ? block.height : hints.size.y;
    block.grows = block.grows && isFreeInHeight;
    // A hint of 300 by 0 on a block 80 high fixes the width at 300 and keeps the 80. A hint of 0
    // by 50 lets the width stretch from TextWidth and sets the height to 50, which also stops the
    // block from growing.
    AddWishes(block.node, {isFreeInWidth ? TextWidth : hints.size.x, block.height},
              {isFreeInWidth ? 1 : -1, block.grows ? 1 : 0});
  }
}

}  // namespace

TemplateBlock Arrange(const TemplateItem& item, float width) {
  const bool isGroup = item.role == WidgetRole::Group && item.IsWide();
  // Only wide groups arrange their children as contents; a narrow one goes the way of a widget and
  // gets a face.
  Block block = isGroup                         ? ArrangeGroup(item, width)
                : item.role == WidgetRole::Part ? ArrangePart(item, width)
                                                : ArrangeWidget(item, width);
  block.node.Set("name", item.name);
  AddFieldComponents(block.node, item);
  // Hints come after the field components, since a sign's colour needs the Image that a field may
  // have brought, and the toggles to be joined must already be in place.
  ApplyHints(block, item);
  return block;
}

TemplateBlock MakeRow(std::vector<TemplateBlock> cells, TextAnchor alignment) {
  Block row{Node("row")};
  AddRowLayout(row.node, alignment);
  for (Block& cell : cells) {
    // A row is as high as its highest cell and grows if one of them does; MakeColumn and the hints
    // rely on both.
    row.height = std::max(row.height, cell.height);
    row.grows = row.grows || cell.grows;
    AddChild(row.node, std::move(cell.node));
  }
  return row;
}

TemplateBlock MakeGrid(std::span<const TemplateItem> items, float width, TextAnchor alignment) {
  Json grid = Node("grid");
  engine::Vector2 cell(ColumnWidth, IconSize);
  for (const Item& item : items) {
    Block inside = Arrange(item, ColumnWidth);
    // The first item sets the size of all cells: a width from the description, else its own, else
    // ColumnWidth. The others are fitted into it.
    if (&item == &items.front()) {
      const float own = item.role == WidgetRole::Button ? ButtonWidth : SizeOf(inside.node).x;
      cell = {item.hints.size.x > 0 ? item.hints.size.x : own > 0 ? own : ColumnWidth, inside.height};
    }
    AddChild(grid, std::move(inside.node));
  }
  AddComponent(grid, "GridLayoutGroup",
               Json::Object({{"cellSize", Json::Array({cell.x, cell.y})},
                             {"spacing", Json::Array({Gap, Gap})},
                             {"childAlignment", static_cast<int>(alignment)}}));
  // The last column needs no gap, so one is added to the width. If Gap were 10, a width of 320
  // with cells of 100 by 50 would give 330 / 110 = 3 columns; 7 items would make 3 rows, 3 * 60 -
  // 10 = 170 high. A cell wider than the grid still gets one column.
  const float columns = std::max(std::floor((width + Gap) / (cell.x + Gap)), 1.f);
  return {std::move(grid), std::ceil(static_cast<float>(items.size()) / columns) * (cell.y + Gap) - Gap};
}

void GroupToggles(Json& node) {
  AddComponent(node, "ToggleGroup");
  // Needs the finished tree: toggles added later would not know the group.
  JoinToggles(node, "..");
}

void CenterTexts(Json& node) {
  ForEachNode(node, [](Json& inner) {
    SetTextAlignment(inner, TextAnchor::MiddleCenter);
    // A toggle's caption and the texts of an input stay at the left, so the walk doesn't go below
    // those two.
    return FieldsOf(inner, "Toggle") == nullptr && FieldsOf(inner, "InputField") == nullptr;
  });
}

}  // namespace Brimwork
