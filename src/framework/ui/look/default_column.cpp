// Sorts items into phrases, and phrases into rows.
#include "framework/ui/look/default_column.h"

#include <algorithm>
#include <vector>

#include "framework/ui/look/default_content.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;
using Block = TemplateBlock;
/// Items that are read together, such as an icon, a label and a value. No row ends inside one.
using Phrase = std::span<const Item>;

constexpr float MarkSize = 4;  // nothing smaller is meant to be seen

bool IsText(const Item& item) {
  return item.role == WidgetRole::Text;
}

// A narrow group counts as an icon by its name alone, since such groups hold a picture in a frame
// or with a badge.
bool IsIcon(const Item& item) {
  return item.role == WidgetRole::Picture ||
         (item.role == WidgetRole::Group && !item.IsWide() && HasWord(item.name, {"icon", "avatar"}));
}

/// A place for code to point at.
bool IsMark(const Item& item) {
  // The width must be given, the height need not be: 4 by 4 is a mark and so is 4 by 0, but 5 by 2
  // is not, nor is an item without a size.
  return item.hints.size.x > 0 && item.hints.size.x <= MarkSize && item.hints.size.y <= MarkSize;
}

bool IsLabel(const Item& item) {
  return IsText(item) && !item.LabelKey().empty();
}

/// The keys of words and short expressions begin that way, those of sentences don't.
bool IsShortLabel(const Item& item) {
  return IsText(item) && item.LabelKey().starts_with("id_");
}

bool IsNamedAsProse(const Item& item) {
  return HasWord(item.name,
                 {"desc", "description", "discription", "hint", "tip", "tips", "content", "message"});
}

// A given height of more than one line makes any text but a value a paragraph. Without it the name
// decides, unless the key is that of a short label: a "desc" with an "id_" key stays a label.
bool IsParagraph(const Item& item) {
  return IsText(item) && !IsValue(item) &&
         (item.hints.size.y > LineHeight || (IsNamedAsProse(item) && !IsShortLabel(item)));
}

/// A short text that code fills in.
bool IsBlank(const Item& item) {
  return IsText(item) && !IsLabel(item) && !IsParagraph(item) && !HasWord(item.name, {"title"});
}

bool IsGauge(const Item& item) {
  return item.role == WidgetRole::Bar || item.role == WidgetRole::Slider || item.role == WidgetRole::Input;
}

/// What a label in a form stands for.
bool IsControl(const Item& item) {
  return IsGauge(item) ||
         (item.role == WidgetRole::Part && !item.IsWide() && HasWord(item.name, {"switch", "toggle"}));
}

/// A title, or a few fixed words above something large or above other labels.
bool IsHeading(const Item& item, const Item* next) {
  // `next` is the item behind the phrase, or null at the end. A last short label therefore
  // introduces nothing and is a heading only by its name.
  const bool introduces =
      IsShortLabel(item) && !IsNamedAsProse(item) && next != nullptr && (next->IsWide() || IsLabel(*next));
  return IsText(item) && !IsParagraph(item) && (introduces || HasWord(item.name, {"title", "heading"}));
}

/// The phrase that the items begin with.
Phrase FirstPhrase(Phrase items) {
  // Looking past the end gives false, so the tests below may reach ahead freely. The result has at
  // least one item, which Flow::Run needs to get on; the items must not be empty.
  const auto is = [items](size_t i, bool (*test)(const Item&)) { return i < items.size() && test(items[i]); };
  if (is(0, IsLabel) && is(1, IsControl)) {
    // A label, a slider and a blank for its number make three items. Behind a switch the blank is
    // left for the next phrase.
    return items.first(is(1, IsGauge) && is(2, IsBlank) ? 3 : 2);
  }
  const size_t text = is(0, IsIcon) ? 1 : 0;
  // A label with its control at the very start was taken above, so the second test only matters
  // behind an icon. The icon then stands alone, and the form row can begin with its label.
  if (!is(text, IsText) || (is(text, IsLabel) && is(text + 1, IsControl))) {
    return items.first(1);
  }
  if (is(text, IsValue) || is(text, IsParagraph)) {
    return items.first(text + 1);
  }
  if (is(text + 1, IsValue) || (is(text, IsShortLabel) && is(text + 1, IsBlank))) {
    return items.first(text + 2);
  }
  // Takes a label, a coin and a number as three items. If no value follows the second icon, that
  // icon begins the next phrase instead.
  return items.first(is(text + 1, IsIcon) && is(text + 2, IsValue) ? text + 3 : text + 1);
}

bool IsFormRow(Phrase phrase) {
  return phrase.size() > 1 && IsControl(phrase[1]);
}

// An estimate for deciding what fits into a row, made before anything is arranged. A size from the
// description goes before the usual width of the role.
float WidthOf(const Item& item, bool isInPhrase) {
  if (item.hints.size.x > 0) {
    return item.hints.size.x;
  }
  switch (item.role) {
    case WidgetRole::Text:
      return isInPhrase ? TextWidth : ColumnWidth;
    case WidgetRole::Toggle:
      return ColumnWidth;
    case WidgetRole::Button:
      return ButtonWidth;
    case WidgetRole::Slider:
    case WidgetRole::Bar:
    case WidgetRole::Input:
      return ControlWidth;
    case WidgetRole::Part:
      return item.Class().size.x;
    default:
      return IconSize;
  }
}

float WidthOf(Phrase phrase) {
  float width = 0;
  for (const Item& item : phrase) {
    // Each item brings a gap behind it, also the last one; Fits takes the one too many away.
    width += WidthOf(item, phrase.size() > 1) + Gap;
  }
  return width;
}

bool IsButton(Phrase phrase) {
  return phrase.front().role == WidgetRole::Button;
}

// `item` must be the element of `phrase` itself and not a copy, since its place is told by its
// address.
Block ArrangeInPhrase(const Item& item, Phrase phrase, bool isAlone) {
  Block cell = Arrange(item, ColumnWidth);
  const bool hasValue =
      IsBlank(phrase.back()) && (IsValue(phrase.back()) || std::ranges::any_of(phrase, IsLabel));
  if (IsParagraph(item) && !IsFormRow(phrase)) {
    AddWishes(cell.node, {TextWidth, -1}, {1, -1});  // beside its picture, with as many lines as it needs
  } else if (hasValue && &item == &phrase.back()) {
    SetTextBold(cell.node);
  }
  // A width from the description has been applied by Arrange and must not be overruled by the
  // wishes below.
  if (item.hints.size.x > 0) {
    return cell;
  }
  if (IsFormRow(phrase) && IsGauge(phrase[1]) && IsText(item)) {
    // This holds for the label and for a blank behind the gauge, so both ends of the gauge are
    // fixed.
    AddWishes(cell.node, {CardWidth, LineHeight});  // the gauges of several rows begin and end alike
  } else if (hasValue && IsIcon(item) && &item == &phrase.back() - 1) {
    cell.height = LineHeight;
    AddWishes(cell.node, engine::Vector2(LineHeight));
  } else if (hasValue && !isAlone && IsText(item)) {
    AddWishes(cell.node, {-1, LineHeight}, {&item == &phrase.back() ? 1 : -1, -1});  // the value stays close
  }
  return cell;
}

// Good for one Run, which moves the column out. Rows and backdrops only point into the items, so
// these must live as long as the flow.
class Flow {
 public:
  Flow(float width, bool isOnePerRow) : _width(width), _isOnePerRow(isOnePerRow) {}

  Block Run(Phrase items) {
    while (!items.empty()) {
      const Phrase phrase = _isOnePerRow ? items.first(1) : FirstPhrase(items);
      items = items.subspan(phrase.size());
      Take(phrase, items.empty() ? nullptr : &items.front());
    }
    // The last row is still waiting, as a row is written only when something ends it.
    EndRow();
    // Hidden groups take each other's place, so the highest counts once: heights of 100 and 160
    // add 160 and a gap, not 260.
    _column.height += _hidden;
    // Backdrops come first, so that they are drawn behind.
    std::ranges::stable_partition(_column.node.Find("children")->Items(), [this](const Json& child) {
      return std::ranges::count(_backdrops, child["name"].Text()) > 0;
    });
    return std::move(_column);
  }

 private:
  void Take(Phrase phrase, const Item* next) {
    // The last item speaks for its phrase: an icon with a paragraph ends in the paragraph, and so
    // gets a row of its own.
    const Item& item = phrase.back();
    if (item.role == WidgetRole::Backdrop) {
      _backdrops.push_back(item.name);
      AddChild(_column.node, Arrange(item, _width).node);
    } else if (IsMark(item)) {
      Json& mark = AddChild(_column.node, Arrange(item, _width).node);
      Anchor(mark, {0.5f, 0.5f}, item.hints.size);
      // A mark neither ends the row nor adds to the height, so the layout must not give it a place
      // either.
      IgnoreLayout(mark);
    } else if (phrase.size() == 1 && IsHeading(item, next)) {
      EndRow();
      AddHeading(item);
    } else if (item.IsWide() || item.role == WidgetRole::Line || IsParagraph(item) || IsFormRow(phrase)) {
      // The first call writes what was waiting, to keep the order of the items; the second closes
      // the row behind this phrase.
      EndRow();
      _row.push_back(phrase);
      EndRow();
    } else {
      if (!Fits(phrase, next)) {
        EndRow();
      }
      _row.push_back(phrase);
    }
  }

  bool Fits(Phrase phrase, const Item* next) const {
    // Every phrase in the row counts with its trailing gap and the new one without, so phrases of
    // 100 and 150 need 250 and one gap.
    float taken = WidthOf(phrase) - Gap;
    for (const Phrase other : _row) {
      taken += WidthOf(other);
    }
    if (_isOnePerRow || _row.empty() || taken > _width) {
      return false;
    }
    // Buttons keep to themselves, except a single one behind the one thing that it is for.
    const bool isSingleButton = IsButton(phrase) && (next == nullptr || next->role != WidgetRole::Button);
    // With a text in the row, a lone button joins it. Of two buttons the first begins a new row,
    // and the second then joins the first.
    return IsButton(phrase) == IsButton(_row.back()) || (isSingleButton && _row.size() == 1);
  }

  void AddHeading(const Item& item) {
    Block heading = Arrange(item, _width);
    SetTextColor(heading.node, HeadingColor);
    SetTextBold(heading.node);
    Add(std::move(heading), false);
  }

  Block ArrangePhrase(Phrase phrase, bool isAlone) const {
    if (phrase.size() == 1) {
      return Arrange(phrase.front(), isAlone ? _width : ColumnWidth);
    }
    std::vector<Block> cells;
    for (const Item& item : phrase) {
      cells.push_back(ArrangeInPhrase(item, phrase, isAlone));
    }
    Block row = MakeRow(std::move(cells), TextAnchor::MiddleLeft);
    AddWishes(row.node, {isAlone ? TextWidth : 2 * TextWidth, -1}, {1, -1});
    return row;
  }

  void EndRow() {
    // Emptying the row first lets EndRow be called at any time; with nothing waiting it adds
    // nothing.
    const std::vector<Phrase> phrases = std::exchange(_row, {});
    std::vector<Block> cells;
    for (const Phrase phrase : phrases) {
      cells.push_back(ArrangePhrase(phrase, phrases.size() == 1));
    }
    if (cells.empty()) {
      return;
    }
    const Item& first = phrases.front().front();
    // By itself a button would be drawn out to the width of the column.
    if (cells.size() > 1 || (IsButton(phrases.front()) && WidthOf(first, false) < _width / 2)) {
      const bool isCentered = std::ranges::all_of(phrases, IsButton);
      Add(MakeRow(std::move(cells), isCentered ? TextAnchor::MiddleCenter : TextAnchor::MiddleLeft), false);
      return;
    }
    if (IsText(first) && first.mayGrow && phrases.front().size() == 1) {
      LetGrow(cells.front().node);
    }
    Add(std::move(cells.front()), first.IsWide() && first.hints.startsInactive);
  }

  void Add(Block block, bool isHidden) {
    if (isHidden) {
      _hidden = std::max(_hidden, block.height + Gap);  // of such groups code shows one at a time
    } else {
      // The gap goes between blocks, so the first adds none: 30 and 50 give 80 and one gap.
      _column.height += block.height + (_column.height > 0 ? Gap : 0);
    }
    _column.grows = _column.grows || block.grows;
    AddChild(_column.node, std::move(block.node));
  }

  const float _width;
  const bool _isOnePerRow;
  Block _column{Node("column")};
  std::vector<Phrase> _row;  // the one that is being filled
  std::vector<std::string_view> _backdrops;
  float _hidden = 0;
};

}  // namespace

bool IsValue(const TemplateItem& item) {
  // Looks only at the kind, the key and the name, not at the size, so even a tall text named
  // "count" is no paragraph.
  return IsText(item) && item.LabelKey().empty() && HasWord(item.name, {"value", "num", "count", "amount"});
}

TemplateBlock MakeColumn(std::span<const TemplateItem> items, float width, float padding, ColumnFlow flow) {
  // Less than two texts' width has no room for a phrase, so then each item gets its own row. The
  // test is on the full width, before the padding is taken off.
  const bool isNarrow = flow == ColumnFlow::OnePerRow || width < 2 * TextWidth;
  Block column = Flow(width - 2 * padding, isNarrow).Run(items);
  AddColumnLayout(column.node, TextAnchor::UpperLeft, padding);
  // The flow counted only what lies inside the padding.
  column.height += 2 * padding;
  return column;
}

}  // namespace Brimwork
