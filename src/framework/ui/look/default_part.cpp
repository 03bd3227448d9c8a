// Cells and other parts of windows: a row when there is room for one, else an upright card.
#include "framework/ui/look/default_template.h"

#include <algorithm>
#include <vector>

#include "framework/ui/look/default_column.h"
#include "framework/ui/look/default_content.h"
#include "framework/ui/look/nested_template.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;
using Block = TemplateBlock;

// Builds the default template of a part. DefaultPart passes nested descriptions on to
// MakeNestedPart; for the others it collects the items, lets MakeContent choose how they lie, and
// then names, sizes and dresses the node that comes back. The choice is between layers, a single
// widget, a line and a column, tested in an order that matters. Heights travel upwards in the
// blocks as estimates, and the final size uses them only where the description gives no height.
constexpr size_t MostInRow = 9;

/// The looks of one button, one over the other.
Block MakeLayers(const TemplateItems& items, const ClassDescription& part, float width) {
  Block layers{Node(part.name), part.size.y > 0 ? part.size.y : ControlHeight};
  for (const Item& item : items) {
    Json& layer = AddChild(layers.node, Arrange(item, width).node);
    Stretch(layer);
    // Only upright groups without a sprite get the tab's surface; a sprite given in the hints is
    // not covered by another.
    if (item.role == WidgetRole::Group && !item.hints.isHorizontal && item.hints.sprite.empty()) {
      AddSurface(layer, TabOn, false);
    }
    SetTextColor(layer, HasWord(item.name, {"selected"}) ? TextColor : ButtonTextColor);
  }
  CenterTexts(layers.node);
  const bool hasWidth = part.size.x > 0;
  // A part with a width keeps it and takes no share of spare room; one without leaves its width
  // open and takes a share of the row.
  AddWishes(layers.node, {hasWidth ? width : -1, layers.height}, {hasWidth ? 0 : 1, -1});
  return layers;
}

/// A part of a given size that is nothing but one widget.
Block MakeSingle(const Item& item, const ClassDescription& part) {
  Block only = Arrange(item, part.size.x);
  Stretch(only.node);
  Block single{Node(part.name), part.size.y > 0 ? part.size.y : only.height};
  AddChild(single.node, std::move(only.node));
  AddWishes(single.node, {part.size.x, single.height}, {0, -1});
  return single;
}

/// Texts in one or two columns. A name and its value, or values only, stand in one line as in a table.
std::vector<Block> MakeLines(const std::vector<const Item*>& texts, bool isHorizontal) {
  const auto values = std::ranges::count_if(texts, [](const Item* text) { return IsValue(*text); });
  // A name with two values in a horizontal part: 2 values >= 3 texts - 1, so each text becomes a
  // column of one line. Otherwise 5 texts give (5 + 1) / 2 = 3 lines, in columns of 3 and 2, and
  // two texts share one column.
  const bool isOneLine = isHorizontal && texts.size() <= 4 && values >= std::ssize(texts) - 1;
  const size_t lines = isOneLine ? 1 : texts.size() > 2 ? (texts.size() + 1) / 2 : texts.size();
  std::vector<Block> columns;
  for (size_t i = 0; i < texts.size(); ++i) {
    // A new column starts after every `lines` texts. The reference to it holds only until the next
    // emplace_back, which may move the elements.
    if (i % lines == 0) {
      Json& column = columns.emplace_back(Node("lines"), static_cast<float>(lines) * (LineHeight - 4)).node;
      AddColumnLayout(column, TextAnchor::MiddleLeft, 0, 0);
      AddWishes(column, {TextWidth, -1}, {1, -1});
    }
    AddChild(columns.back().node, Arrange(*texts[i], ColumnWidth).node);
  }
  return columns;
}

/// `room`: the height inside the row; 0 when the row is as high as it needs.
Block ArrangeInRow(const Item& item, float room) {
  Block block = Arrange(item, ColumnWidth);
  const Json* wishes = FieldsOf(block.node, "LayoutElement");
  if (item.hints.size.x > 0 || item.role == WidgetRole::Part || wishes == nullptr) {
    return block;
  }
  // Compared before the wishes are changed below. Square widgets shrink to the room of a low row;
  // other buttons take the size of buttons in cells.
  const bool isSquare = NumberOf((*wishes)["preferredSize"][0]) == block.height;
  if (isSquare && room > 0 && room < block.height) {
    block.height = room;
    AddWishes(block.node, engine::Vector2(room));
  } else if (!isSquare && item.role == WidgetRole::Button) {
    block.height = CellButtonHeight;
    AddWishes(block.node, {CellButtonWidth, CellButtonHeight});
  }
  return block;
}

/// Everything in the order of the description, but all texts together where the first one stands.
Block MakeLine(const TemplateItems& items, const ClassDescription& part, float padding) {
  std::vector<const Item*> texts;
  for (const Item& item : items) {
    if (item.role == WidgetRole::Text && !item.hints.startsInactive) {
      texts.push_back(&item);
    }
  }
  std::vector<Block> cells;
  for (const Item& item : items) {
    // Items are told apart by address, so `texts` must point into this very list. Inactive texts
    // are not among them and become cells of their own.
    if (std::ranges::count(texts, &item) == 0) {
      // A backdrop goes before all cells gathered so far, wherever the description names it.
      // Without a height, 0 - 2 * padding is cut to 0, which ArrangeInRow takes as no limit.
      cells.insert(item.role == WidgetRole::Backdrop ? cells.begin() : cells.end(),
                   ArrangeInRow(item, std::max(part.size.y - 2 * padding, 0.f)));
    } else if (&item == texts.front()) {
      std::ranges::move(MakeLines(texts, part.isHorizontal), std::back_inserter(cells));
    }
  }
  Block line = MakeRow(std::move(cells), TextAnchor::MiddleLeft);
  FieldsOf(line.node, "HorizontalLayoutGroup")->Set("padding", padding);
  line.height = std::max(line.height, LineHeight) + 2 * padding;
  return line;
}

/// A part that is one button with looks for its states needs nothing behind them.
bool BringsItsOwnCard(const TemplateItems& items) {
  // Looks only at the direct children of a sole item. Both the padding and the surface depend on
  // the answer, so they are left out together.
  return items.size() == 1 && std::ranges::any_of(items.front().children, [](const Item& child) {
           return HasWord(child.hints.sprite, {"card"});
         });
}

Block MakeContent(const TemplateItems& items, const ClassDescription& part, float width) {
  // Comes first, as a layered part with one item and a width would otherwise end in MakeSingle.
  if (part.isLayered) {
    return MakeLayers(items, part, width);
  }
  if (items.size() == 1 && part.size.x > 0) {
    return MakeSingle(items.front(), part);
  }
  // Low parts get a thinner edge: a height of 40 allows at most 40 / 8 = 5, and no edge exceeds
  // Gap.
  const float padding = part.isPlain || BringsItsOwnCard(items) ? 0
                        : part.size.y > 0                       ? std::min(Gap, part.size.y / 8)
                                                                : Gap;
  // One wide item forces a column, except for a horizontal part inside a horizontal part. The role
  // is tested before Class() is asked.
  const bool needsRows = std::ranges::any_of(items, [&part](const Item& item) {
    return item.IsWide() &&
           !(part.isHorizontal && item.role == WidgetRole::Part && item.Class().isHorizontal);
  });
  if (needsRows || items.size() > MostInRow) {
    return MakeColumn(items, width, padding);
  }
  if (part.isHorizontal || width >= 2 * ColumnWidth) {
    return MakeLine(items, part, padding);
  }
  Block card = MakeColumn(items, width, padding, ColumnFlow::OnePerRow);
  CenterTexts(card.node);
  return card;
}

}  // namespace

Json DefaultPart(const ClassDescription& description, float width) {
  if (description.IsNested()) {
    return MakeNestedPart(description, width);
  }
  const engine::Vector2 size = description.size;
  // A width in the description overrides the room that the caller offers, and the content is laid
  // out for it.
  width = size.x > 0 ? size.x : width;
  const TemplateItems items = CollectItems(description);
  Block part = MakeContent(items, description, width);
  part.node.Set("name", description.name);
  SetSize(part.node, width, size.y > 0 ? size.y : part.height);
  if (!description.isPlain && !BringsItsOwnCard(items)) {
    AddSurface(part.node, description.isLayered ? Tab : Cell, true);
  }
  AddComponent(part.node, description.component->Name());
  // Without the move the node would be copied, since a member of a local variable is not moved on
  // return by itself.
  return std::move(part.node);
}

}  // namespace Brimwork
