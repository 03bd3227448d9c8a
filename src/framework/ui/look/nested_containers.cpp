// Rows, columns, grids, stacks and tabs of nested descriptions.
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "framework/ui/look/common_widgets.h"
#include "framework/ui/look/nested_piece.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "util/localization/localization.h"

namespace Brimwork::Nested {

using namespace WindowLook;
using namespace TemplateTree;

namespace {

// Turns the container nodes of a nested description into Json trees, each wrapped in a Piece that
// tells its holder the size and whether it stretches or grows. MakeContainer picks the builder by
// the pane's shape. Widths travel down: a builder takes its padding and gaps off Surroundings and
// calls Make for its children. Sizes and growth travel back up and are summed along a line by
// FillLine or reduced to the largest by FillCells. Repeated lists and toggle lists take their
// cells from CellTemplate instead.
constexpr float EmptyPictureSize = 80;
constexpr float Rim = 4;       // of the surfaces that hold scrolling contents
constexpr float SheetRim = 2;  // of the page below tabs, and as much again is clear around it

// A pane without a sprite has no visible edge, so its contents need no distance from one.
float PaddingOf(const LayoutNode& pane) {
  return pane.sprite.empty() ? 0 : CardPadding;
}

/// The width that each stretching child of a row gets for a share of 1.
float WidthPerShare(const LayoutNode& row, const Surroundings& inside, float gap) {
  // Starts with one gap extra because the loop takes one off per child. With a width of 510 and
  // gaps of 10, a fixed child of 100 and two with shares 1 and 2 leave 520 - 110 - 10 - 10 = 390,
  // so a share is worth 130 if TextWidth isn't more.
  float left = inside.width + gap;
  float shares = 0;
  for (const LayoutNode& child : row.children) {
    if (!child.IsOverlay()) {
      const bool isSmall = child.shape == PaneShape::Image || child.shape == PaneShape::Slot || child.fits;
      const float own = child.size.x > 0                   ? child.size.x
                        : child.shape == PaneShape::Button ? ButtonWidth
                                                           : IconSize;
      // A positive share wins over a size of its own. A child with neither, if it is no button and
      // not small, counts as one share.
      const bool isFixed =
          child.share <= 0 && (child.size.x > 0 || child.shape == PaneShape::Button || isSmall);
      left -= gap + (isFixed ? own : 0);
      shares += isFixed ? 0 : child.share > 0 ? child.share : 1;
    }
  }
  // The lower bounds keep a crowded row from handing out negative widths and a row without shares
  // from dividing by 0.
  return std::max(left, TextWidth) / std::max(shares, 1.f);
}

/// Buttons beside each other have captions of one size.
void EvenCaptions(Json& node, const LayoutNode& pane) {
  const auto isButton = [](const LayoutNode& child) {
    return child.shape == PaneShape::Button || child.shape == PaneShape::IconButton || child.isClickable;
  };
  const auto holdsButton = [&](const LayoutNode& child) {
    const bool isStack = child.shape == PaneShape::Stack || child.shape == PaneShape::States;
    return isButton(child) || (isStack && std::ranges::any_of(child.children, isButton));
  };
  // A single button has no neighbour to match. Stacks and states count by their direct children,
  // since EvenTexts also looks just one level deeper for buttons that take turns.
  if (std::ranges::count_if(pane.children, holdsButton) > 1) {
    AddComponent(node, "EvenTexts", Json::Object({{"ofButtons", true}}));
  }
}

// Asks for no height of its own and takes spare height only weakly; FillLine puts it above a foot.
Json WeakSpace() {
  Json space = Node("space");
  AddWishes(space, {0, 0}, {0, WeakGrowth});
  return space;
}

Json WithSurface(const LayoutNode& pane) {
  Json node = Node("container");
  if (!pane.sprite.empty()) {
    AddSurface(node, {pane.sprite.c_str(), Cell.color}, false);
  }
  return node;
}

/// Adds the children to an object whose layout gives each one a cell; gives the largest cell.
Piece FillCells(Json node, const LayoutNode& pane, Surroundings inside) {
  Piece all{.node = std::move(node), .measuresItself = true};
  inside.parent = PaneShape::Stack;
  for (const LayoutNode& child : pane.children) {
    Piece piece = Make(child, inside);
    if (!child.IsOverlay()) {
      // Hidden children and states not shown yet count as well, so the cell already has room for
      // them when they appear. Overlays are added to the tree but don't count.
      all.size = glm::max(all.size, piece.size);
      all.stretches |= piece.stretches;
      all.growth = std::max(all.growth, piece.growth);
    }
    // Of several states, the first one starts visible. It is recognised by its address, so the
    // loop has to go by reference.
    const bool isOtherState = pane.shape == PaneShape::States && &child != &pane.children.front();
    AddChild(all.node, std::move(piece.node)).Set("active", !child.isHidden && !isOtherState);
  }
  return all;
}

Piece MakeStack(Json node, const LayoutNode& pane, Surroundings inside, float padding) {
  AddComponent(node, "StackLayoutGroup", Json::Object({{"padding", padding}}));
  // The padding comes off the width before the children are made and is added to the size
  // afterwards: with 400 and a padding of 20, they get 360, and a largest child of 360 makes the
  // stack 400 again.
  inside.width -= 2 * padding;
  Piece stack = FillCells(std::move(node), pane, inside);
  stack.size += 2 * padding;
  return stack;
}

Piece MakeStage(const LayoutNode& pane, Surroundings inside) {
  Json node = Node("stage");
  AddSurface(node, {pane.sprite.empty() ? Stage.sprite : pane.sprite.c_str(), Stage.color}, false);
  Json& glow = AddChild(node, Node("glow"));
  Stretch(glow, Gap, Gap, Gap, Gap);
  AddComponent(
      glow, "Image",
      Json::Object({{"sprite", Glow.sprite}, {"color", Colored(Glow.color)}, {"raycastTarget", false}}));
  // Otherwise the stack would give the glow a cell and measure it like a child.
  IgnoreLayout(glow);
  inside.isOnStage = true;
  Piece stage = MakeStack(std::move(node), pane, inside, CardPadding);
  stage.stretches = true;
  // Twice the growth of a WeakSpace, so that spare height goes to the stage rather than to the
  // space above a foot.
  stage.growth = std::max(stage.growth, 2 * WeakGrowth);
  return stage;
}

void AddEvenGrid(Json& node, int columns, float padding) {
  // EvenGridLayoutGroup divides by its columns, so a count of 0 becomes 1 here.
  AddComponent(
      node, "EvenGridLayoutGroup",
      Json::Object({{"columns", std::max(columns, 1)}, {"spacing", SmallGap}, {"padding", padding}}));
}

Piece MakeGrid(const LayoutNode& pane, Surroundings inside) {
  Json node = WithSurface(pane);
  AddEvenGrid(node, pane.count, PaddingOf(pane));
  EvenCaptions(node, pane);
  const auto columns = static_cast<float>(std::max(pane.count, 1));
  // The same sum as in EvenGridLayoutGroup::Arrange: with a width of 320, no padding, 3 columns
  // and a SmallGap of 10, it is 330 / 3 - 10 = 100 for each cell.
  inside.width = (inside.width - 2 * PaddingOf(pane) + SmallGap) / columns - SmallGap;
  Piece grid = FillCells(std::move(node), pane, inside);
  const float rows = std::ceil(static_cast<float>(pane.children.size()) / columns);
  // Goes back from the largest cell to the whole grid: every cell brings a gap, and the one too
  // many is taken off again.
  grid.size = (grid.size + SmallGap) * engine::Vector2(columns, rows) - SmallGap + 2 * PaddingOf(pane);
  grid.stretches = true;
  // The group reports no flexible size, so growth among the cells must not reach the grid's
  // holder.
  grid.growth = 0;
  return grid;
}

Piece MakeScroll(const LayoutNode& pane, const Surroundings& around) {
  Surroundings inside = around;
  Json node = Node("scroll");
  AddSurface(node, pane.sprite.empty() ? Inset : Surface{pane.sprite.c_str(), Cell.color}, true);
  Json view = Node("view");  // the content never covers the rim
  Stretch(view, Rim, Rim, Rim, Rim);
  AddComponent(view, "Mask");
  inside.width -= 2 * Rim;
  // The light ground lasts only if the pane brings its own sprite; on the Inset it ends.
  inside.isLight &= !pane.sprite.empty();
  inside.hasFixedHeight = false;
  // The view already keeps Rim clear, so this padding puts the contents at a distance of Gap from
  // the outer edge, above and below.
  Json content = FillLine(Node("content"), pane, inside, false, Gap - Rim, SmallGap).node;
  HangFromTop(content);
  Json& filling = AddComponent(content, "FillingContent");
  // The hint can stand for the whole content only when the list is its sole child.
  const bool isOneList = pane.children.size() == 1 && pane.children.front().shape == PaneShape::Repeat;
  if (const LayoutNode* hint = isOneList ? pane.children.front().Find(PaneShape::Caption) : nullptr) {
    filling.Set("fields", Json::Object({{"emptyHint", hint->Name()}}));
    // The list is the first node because FillLine adds the children in order. Its LayoutElement
    // exists, as MakeRepeat gives wishes to a list that has a caption.
    Json& list = content.Find("children")->Items().front();
    FieldsOf(list, "LayoutElement")->Find("flexibleSize")->Items()[1] = 1;  // the hint stands in its middle
  }
  AddChild(view, std::move(content));
  AddChild(node, std::move(view));
  AddChild(node, CommonWidgets::MakeScrollbar(-Rim));
  AddComponent(node, "ScrollView",
               Json::Object({{"viewport", "view"},
                             {"content", "view/content"},
                             {"horizontal", false},
                             {"verticalScrollbar", "scrollbar"}}));
  // The height doesn't depend on the contents, which scroll; growth lets the pane take more where
  // there is room.
  return {.node = std::move(node), .size = {around.width, ListHeight}, .stretches = true, .growth = 1};
}

/// A copy of a fixed size that is too high for its row becomes smaller, not flatter.
void KeepShapeIn(Json& copy, float height) {
  const engine::Vector2 size = SizeOf(copy);
  const Json* wishes = FieldsOf(copy, "LayoutElement");
  // The wished width equals the real one only for a copy of fixed width; one that stretches is
  // left alone. A copy of 200 by 100 in a height of 50 becomes 100 by 50.
  if (size.y > height && wishes != nullptr && NumberOf((*wishes)["preferredSize"][0]) == size.x) {
    AddWishes(copy, size * (height / size.y), {0, 0});
  }
}

Piece MakeRepeat(const LayoutNode& pane, const Surroundings& around) {
  Json node = WithSurface(pane);
  const float padding = PaddingOf(pane);
  const float gap = pane.spacing.value_or(SmallGap);
  // Being turned comes before the count, so a turned list is a single row whatever its count says.
  if (pane.isTurned) {
    AddRowLayout(node, AnchorOf(pane.alignment.value_or(Alignment::Center)), padding, gap);
  } else if (pane.count > 1) {
    AddEvenGrid(node, pane.count, padding);
  } else {
    AddColumnLayout(node, engine::TextAnchor::UpperCenter, padding, gap);
  }
  const float width = (around.width - 2 * padding) / static_cast<float>(std::max(pane.count, 1));
  Json& source = AddChild(node, CellTemplate(pane, pane.isTurned ? CardWidth : width));
  // It is the pattern for the copies and isn't shown itself.
  source.Set("active", false);
  if (pane.isTurned && pane.size.y > 0) {
    KeepShapeIn(source, pane.size.y - 2 * padding);
  }
  const float height = SizeOf(source).y + 2 * padding;
  AddComponent(node, "PartList");
  AddComponent(node, "EvenTexts");
  if (pane.Find(PaneShape::Caption) != nullptr) {
    AddEmptyHint(node, pane, around);
    // Keeps a height for the hint while the list has no copies to give it one.
    AddWishes(node, {-1, IconSize});
    LetGrow(node);
  }
  return {.node = std::move(node), .size = {around.width, height}, .measuresItself = true, .stretches = true};
}

/// Tabs or toggle buttons beside or below each other.
Json MakeTabBar(const char* name, bool isUpright) {
  Json bar = Node(name);
  if (isUpright) {
    AddColumnLayout(bar, engine::TextAnchor::UpperLeft, 0, SmallGap);
  } else {
    AddRowLayout(bar, engine::TextAnchor::MiddleLeft, 0, SmallGap / 2);
  }
  // Without ofButtons, texts are matched by wanted size and object name, so the captions of the
  // tabs even out among themselves, apart from the counts on their badges.
  AddComponent(bar, "EvenTexts");
  return bar;
}

Json MakeTabLook(const char* name, const Surface& surface, const engine::Color& color,
                 const std::string& key) {
  Json look = Node(name);
  Stretch(look);
  AddSurface(look, surface, false);
  Json& caption = AddChild(look, Node("caption"));
  Stretch(caption, Gap, 6, Gap, 6);
  AddText(caption, Localization::Instance().Get(key, true), TextSize, color,
          engine::TextAnchor::MiddleCenter);
  SetTextBold(caption);
  WriteAs(caption, "TitleText");
  return look;
}

/// `isOnSheet`: it joins the page that it shows, and the others end at the page's rim.
Json MakeTab(const LayoutNode& page, bool isOnSheet, bool isUpright, bool isChosen, float width) {
  // Both looks are built at once and lie over each other, with just one of them active. Touch area
  // and button belong to the tab itself, so they don't depend on which look is shown.
  Json looks = Node("looks");
  Stretch(looks);
  Json& off = AddChild(looks, MakeTabLook("off", isOnSheet ? Tab : SideTab, ButtonTextColor, page.text));
  off.Set("active", !isChosen);
  if (isOnSheet) {
    // Ends where the rim of the page begins, so the rim runs on visibly below the tabs that aren't
    // chosen.
    Stretch(off, 0, SheetRim, 0, 0);
  }
  Json& on = AddChild(looks, MakeTabLook("on", isOnSheet ? TabOn : SideTabOn, TextColor, page.text));
  on.Set("active", isChosen);
  if (isOnSheet) {
    Stretch(on, 0, -1, 0, 0);  // covers the page's rim also where it lies between two pixels
  }
  Json tab = Node(page.tabName);
  AddTouchArea(tab);
  AddComponent(tab, "Button");
  AddWishes(tab, {width, isUpright ? ButtonHeight : ControlHeight});
  AddChild(tab, std::move(looks));
  Json& badge = AddChild(tab, Node("badge"));
  Anchor(badge, {1, 1}, engine::Vector2(BadgeSize));
  AddPicture(badge, RedPoint.sprite);
  badge.Set("active", false);
  Json& count = AddChild(badge, Node("count"));
  Stretch(count);
  AddText(count, "", LeastTextSize, ButtonTextColor, engine::TextAnchor::MiddleCenter);
  return tab;
}

Piece MakeTabs(const LayoutNode& pane, Surroundings inside) {
  const bool isUpright = pane.isTurned;
  const bool hasPages =
      std::ranges::any_of(pane.children, [](const LayoutNode& page) { return !page.children.empty(); });
  // An upright bar may set its own width only when it has no pages; with pages the width of
  // TabWidth is counted on further down.
  float tabWidth = !hasPages && isUpright && pane.size.x > 0 ? pane.size.x : TabWidth;
  for (const LayoutNode& page : pane.children) {  // all are as wide as the longest needs
    // If the longest caption needs 140 and InnerMargin were 10, every tab would be 160 wide,
    // unless TabWidth is more. Upright tabs keep their width.
    tabWidth =
        isUpright ? tabWidth : std::max(tabWidth, WidthOfCaption(page.text, TextSize) + 2 * InnerMargin);
  }
  Json bar = MakeTabBar("tabs", isUpright);
  for (const LayoutNode& page : pane.children) {
    AddChild(bar,
             MakeTab(page, hasPages && !isUpright, isUpright, &page == &pane.children.front(), tabWidth));
  }
  const engine::Vector2 least =
      isUpright ? engine::Vector2(tabWidth, -1) : engine::Vector2(-1, ControlHeight);
  AddWishes(bar, least, isUpright ? engine::Vector2(0, 1) : engine::Vector2(1, 0));
  // Set as the minimum as well as the wish, so that high or wide pages can't squeeze the bar.
  FieldsOf(bar, "LayoutElement")->Set("minSize", Json::Array({least.x, least.y}));

  Piece tabs{.node = Node("tabs"), .size = {TabWidth, ControlHeight}, .measuresItself = true};
  tabs.stretches = !isUpright;
  isUpright ? AddRowLayout(tabs.node, engine::TextAnchor::UpperLeft)
            : AddColumnLayout(tabs.node, engine::TextAnchor::UpperLeft, 0, 0);
  AddComponent(tabs.node, "TabPages");
  if (hasPages && !isUpright) {  // below the tabs, so that the chosen one covers its rim
    Json& sheet = AddChild(tabs.node, Node("sheet"));
    // Reaches 2 * SheetRim = 4 units up behind the bar. The upper 2 are the clear border and the
    // lower 2 the rim, which the chosen tab covers and at which the others end.
    Stretch(sheet, 0, 0, 0, ControlHeight - 2 * SheetRim);
    AddSurface(sheet, Sheet, false);
    IgnoreLayout(sheet);
  }
  AddChild(tabs.node, std::move(bar));
  if (!hasPages) {
    tabs.growth = isUpright ? WeakGrowth : 0;
    return tabs;
  }
  // As States, a copy of the pane makes FillCells show the first page and hide the others.
  LayoutNode states = pane;
  states.shape = PaneShape::States;
  inside.width -= isUpright ? TabWidth + Gap : 0;
  // Beside upright tabs, what lies on the pages has frames of its own.
  Piece pages = MakeStack(Node("pages"), states, inside, isUpright ? 0 : CardPadding);
  AddWishes(pages.node, {0, -1}, {1, 1});
  AddChild(tabs.node, std::move(pages.node));
  tabs.size.y += pages.size.y;
  tabs.stretches = true;
  tabs.growth = 1;  // the window is as high on each of its pages
  return tabs;
}

Piece MakeToggleList(const LayoutNode& pane) {
  Json bar = MakeTabBar("toggles", pane.isTurned);
  float height = 0;
  for (int i = 0; i < pane.count; ++i) {
    Json& button = AddChild(bar, CellTemplate(pane, TabWidth));
    button.Set("name", "tab_" + std::to_string(i));
    // Upright buttons add up their heights and gaps; in a row the height of one is enough, as they
    // all come from the same template.
    height = pane.isTurned ? height + SizeOf(button).y + SmallGap : SizeOf(button).y;
    // The cell's own description may already have an image or a button, and these must not be
    // added twice.
    if (FieldsOf(button, "Image") == nullptr) {
      AddTouchArea(button);
    }
    if (FieldsOf(button, "Button") == nullptr) {
      AddComponent(button, "Button");
    }
  }
  return {.node = std::move(bar), .size = {TabWidth, height}, .measuresItself = true, .stretches = true};
}

}  // namespace

Piece FillLine(Json node, const LayoutNode& pane, Surroundings inside, bool isRow, float padding, float gap) {
  // A spacing in the description goes before the one that the caller suggests.
  gap = pane.spacing.value_or(gap);
  // The sides get 4 units more than top and bottom: a padding of 20 gives 24, which takes 48 off
  // the width. Without padding the sides stay at 0.
  const float beside = padding > 0 ? padding + 4 : 0;
  const bool isInMiddle = inside.hasFixedHeight || inside.alignment == Alignment::Center;
  const Alignment across =
      pane.alignment.value_or(inside.alignment == Alignment::Right ? Alignment::Right : Alignment::Center);
  AddComponent(node, isRow ? "HorizontalLayoutGroup" : "VerticalLayoutGroup",
               Json::Object({{"padding", Json::Array({beside, beside, padding, padding})},
                             {"spacing", gap},
                             {"childAlignment", static_cast<int>(isRow ? AnchorOf(inside.alignment)
                                                                       : AnchorOf(across, !isInMiddle))}}));
  if (isRow) {
    EvenCaptions(node, pane);
  }
  inside.width -= 2 * beside;
  inside.parent = isRow ? PaneShape::Row : PaneShape::Column;
  const float perShare = isRow ? WidthPerShare(pane, inside, gap) : inside.width;
  // Searches from the end, since the last button of a foot is its main one. A foot without buttons
  // gives rend(), which has to be ruled out before it is dereferenced.
  const auto lastButton =
      std::ranges::find(pane.children.rbegin(), pane.children.rend(), PaneShape::Button, &LayoutNode::shape);
  const int along = isRow ? 0 : 1;
  Piece line{.node = std::move(node), .measuresItself = true};
  for (const LayoutNode& child : pane.children) {
    // With 130 per share, a child of share 2 gets 260. In a column, each child has the whole
    // width.
    inside.width = perShare * (isRow && child.share > 0 ? child.share : 1);
    inside.isMainButton =
        pane.shape == PaneShape::Foot && lastButton != pane.children.rend() && &child == &*lastButton;
    Piece piece = Make(child, inside);
    if (child.shape == PaneShape::Foot) {
      // The space must come directly before the foot: FootRoom on a childless object looks at the
      // next sibling for its buttons. As both carry it, they leave the layout together when the
      // buttons are hidden.
      AddComponent(AddChild(line.node, WeakSpace()), "FootRoom");
      AddComponent(piece.node, "FootRoom");
      // The space is one more child in the line and brings one more gap.
      line.size[along] += gap;
      line.growth = std::max(line.growth, WeakGrowth);
    }
    if (!child.IsOverlay()) {
      // A gap is added only once something has length: children of 100 and 50 with a gap of 10
      // give 160. Hidden ones add nothing along the line, but still count across it.
      line.size[along] += child.isHidden ? 0 : piece.size[along] + (line.size[along] > 0 ? gap : 0);
      line.size[1 - along] = std::max(line.size[1 - along], piece.size[1 - along]);
      line.stretches |= piece.stretches;
      line.growth = std::max(line.growth, piece.growth);
    }
    AddChild(line.node, std::move(piece.node));
  }
  line.size += 2.f * engine::Vector2(beside, padding);
  return line;
}

void AddEmptyHint(Json& list, const LayoutNode& pane, Surroundings around) {
  if (const LayoutNode* hint = pane.Find(PaneShape::Caption)) {
    around.alignment = Alignment::Center;
    Json& text = AddChild(list, Make(*hint, around).node);
    const bool hasPicture = pane.size.y <= 0;
    // The text moves 40 down, and the picture's centre lies 80 above the text's, thus 40 above the
    // middle of the list.
    const float lower = hasPicture ? EmptyPictureSize / 2 : 0;  // the two of them stand in the middle
    Stretch(text, Margin, -lower, Margin, lower);
    // Lies over the list instead of taking a place among its copies, and starts hidden. EmptyHint
    // refers to it by name.
    IgnoreLayout(text);
    SetTextColor(text, EmptyColor);
    if (hasPicture) {
      Json& picture = AddChild(text, Node("picture"));
      Anchor(picture, {0.5f, 0.5f}, engine::Vector2(EmptyPictureSize), {0, EmptyPictureSize});
      AddPicture(picture, "sp_icon_empty");
    }
    text.Set("active", false);
    AddComponent(list, "EmptyHint", Json::Object({{"hint", hint->Name()}, {"isAwaited", pane.isAwaited}}));
  }
}

Json PartTemplate(const ClassDescription& part, float width) {
  Json node = WindowTemplates::Tree(part, width);
  // A tree without a size gets a fresh rect: the part's own width if it has one, otherwise the
  // width offered here.
  if (SizeOf(node) == engine::Vector2(0)) {
    node.Set("rect", Json::Object());
    SetSize(node, part.size.x > 0 ? part.size.x : width, part.size.y);
  }
  return node;
}

Json CellTemplate(const LayoutNode& pane, float width) {
  // The pane's first field has to name at least one cell type; the template is made from the first
  // of them.
  const std::type_info& type = *pane.fields.front()->cells.front();
  const ClassDescription* cell = WindowCatalogue::Find(type);
  if (cell == nullptr) {
    throw std::logic_error(TypeName(type) + " lacks its REGISTER_PART");
  }
  Json node = PartTemplate(*cell, width);
  // A flat cell with a width keeps its size and doesn't grow. One without a width wishes only for
  // its height and stretches sideways, unless it already has a LayoutElement. A nested cell keeps
  // the wishes it came with.
  if (!cell->IsNested() && cell->size.x > 0) {  // a flat description leaves its wishes to its holder
    AddWishes(node, SizeOf(node), {0, 0});
  } else if (!cell->IsNested() && FieldsOf(node, "LayoutElement") == nullptr) {
    AddWishes(node, {0, SizeOf(node).y}, {1, 0});
    LetGrow(node);
  }
  return node;
}

Piece MakeContainer(const LayoutNode& pane, const Surroundings& around) {
  switch (pane.shape) {
    case PaneShape::Row:
    case PaneShape::Header: {
      // Two children of which the second fits its content are read as an amount and stand closer
      // together.
      const bool isAmount = pane.children.size() == 2 && pane.children.back().fits;
      return FillLine(WithSurface(pane), pane, around, true, PaddingOf(pane), isAmount ? SmallGap : Gap);
    }
    case PaneShape::Foot: {
      Surroundings inside = around;
      // One button with a second line makes the whole foot use tall buttons, so the flag is set
      // before any of them is made.
      inside.hasTallButtons = std::ranges::any_of(pane.children, HasSecondLine);
      return FillLine(WithSurface(pane), pane, inside, true, 0, InnerMargin);
    }
    case PaneShape::Grid:
      return MakeGrid(pane, around);
    case PaneShape::Scroll:
      return MakeScroll(pane, around);
    case PaneShape::Stack:
      return MakeStack(WithSurface(pane), pane, around, PaddingOf(pane));
    case PaneShape::States: {
      Piece states = MakeStack(WithSurface(pane), pane, around, PaddingOf(pane));
      // The stack has already left just the first state visible; this component is what sets
      // States apart from a plain Stack.
      AddComponent(states.node, "StateSwitch");
      return states;
    }
    case PaneShape::Stage:
      return MakeStage(pane, around);
    case PaneShape::Tabs:
      return MakeTabs(pane, around);
    case PaneShape::Repeat:
      return MakeRepeat(pane, around);
    case PaneShape::ToggleList:
      return MakeToggleList(pane);
    default: {
      // Lines of text stand closer together than panes do.
      const bool isDense = !pane.sprite.empty() || around.hasFixedHeight ||
                           (around.parent == PaneShape::Row && pane.share <= 0 && !pane.fields.empty());
      return FillLine(WithSurface(pane), pane, around, false, PaddingOf(pane), isDense ? SmallGap / 2 : Gap);
    }
  }
}

}  // namespace Brimwork::Nested
