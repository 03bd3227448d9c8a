// Texts, pictures, controls, parts and lists of nested descriptions.
#include <algorithm>
#include <utility>

#include "engine/ui/input_field.h"
#include "framework/ui/look/common_widgets.h"
#include "framework/ui/look/nested_piece.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

namespace Brimwork::Nested {

using namespace WindowLook;
using namespace TemplateTree;
using namespace CommonWidgets;

namespace {

constexpr float StageRim = 3;  // a unit less than the frame has: the picture fades over it
constexpr float StageRadius = 15;
// Used for the padding and for the estimate in WidthOfButton; the two have to agree or captions
// get squeezed.
constexpr float BesideCaption = 18;

// A text of size 20 gets a line of 28.
float LineHeightOf(int textSize) {
  return static_cast<float>(textSize) * 1.4f;
}

/// It takes the width that is left.
Piece Stretching(Json node, float width, float height) {
  // The width is an estimate for the initial rectangle: WishWidth sets the preferred width to 0
  // and lets the piece grow, unless the pane has a width or fits.
  return {.node = std::move(node), .size = {width, height}, .stretches = true};
}

Piece MakeLabel(const LayoutNode& pane, const Surroundings& around) {
  const bool isHeading = pane.shape == PaneShape::Heading;
  // A heading is shifted by a fixed difference, so at the usual TextSize it gets HeadingSize + 2,
  // and a pane's own text size moves it along.
  const int size = around.textSize + (isHeading ? HeadingSize + 2 - TextSize : 0);
  const bool isRich = *pane.MainField().kind->type == typeid(RichText);
  Piece text = Stretching(isRich ? MakeRichText() : MakeText(), around.width, LineHeightOf(size));
  SetTextSize(text.node, size);
  // Best fit must not have a minimum above the size of the text itself.
  TextOf(text.node)->Set("bestFitMinSize", std::min(size, LeastTextSize));
  SetTextAlignment(text.node, AnchorOf(around.alignment));
  SetTextColor(text.node, around.isLight ? (isHeading ? TitleColor : ButtonTextColor)
                                         : (isHeading ? HeadingColor : TextColor));
  if (isHeading || around.isBold) {
    SetTextBold(text.node);
  }
  // A field without a localization has no key to judge by and keeps the usual style in both cases
  // below.
  const auto& label = pane.fields.front()->localization;
  const bool isInCapitals = label && label->LocalizationKey.find("_uppercase_") != std::string::npos;
  if (isHeading && isInCapitals) {
    WriteAs(text.node, "HeadingText");
  } else if (pane.shape == PaneShape::Caption && around.isOnButton && label && !isInCapitals) {
    WriteAs(text.node, "TitleText");
  }
  const bool isParagraph = pane.shape == PaneShape::Paragraph;
  if (isParagraph) {
    // Only an estimate for a paragraph that measures itself. At size 20 a count of 3 gives 84;
    // without a count two lines are assumed, 56.
    text.size.y *= static_cast<float>(pane.count > 0 ? pane.count : 2);
    // In a cell or button of fixed height the estimate becomes the wish instead, so the text can't
    // push the height up.
    text.measuresItself = !around.hasFixedHeight;
    if (text.measuresItself) {
      const float lines = static_cast<float>(std::max(pane.count, 1));
      // WishesOf finds this component again later, and WishHeight leaves the minimum alone unless
      // the pane has a height. Without a count it is one line.
      AddComponent(text.node, "LayoutElement",
                   Json::Object({{"minSize", Json::Array({-1, LineHeightOf(size) * lines})}}));
    }
  }
  // Counts just an alignment taken over from the row; a pane that names its own keeps the full
  // width to align in.
  const bool isBesideOthers =
      around.parent == PaneShape::Row && around.alignment != Alignment::Left && !pane.alignment;
  if (pane.fits || (!isParagraph && (isBesideOthers || (pane.edge && pane.size.x <= 0)))) {
    text.stretches = false;  // it stays beside its neighbours
    // With no width and no stretching WishWidth sets no preferred width, so the text's own measure
    // decides.
    text.size.x = 0;
  }
  // A rectangle that is exactly as wide as its text must not make it shrink through rounding, and the lines
  // of a rich text are found before it has its height.
  if (pane.fits || (text.measuresItself && isRich)) {
    TextOf(text.node)->Set("bestFit", false);
  }
  // With best fit off, overflow keeps a rounding difference from wrapping the line or cutting it
  // off.
  if (pane.fits && !isParagraph) {
    TextOf(text.node)->Set("horizontalOverflow", static_cast<int>(engine::HorizontalWrapMode::Overflow));
    TextOf(text.node)->Set("verticalOverflow", static_cast<int>(engine::VerticalWrapMode::Overflow));
  }
  return text;
}

/// Puts the children on a widget: a caption over the whole of it, the others where they say.
void AddOverlays(Json& node, const LayoutNode& pane, Surroundings inside) {
  inside.parent = PaneShape::Stack;
  for (const LayoutNode& child : pane.children) {
    // A fresh copy for every child, so that the caption's style doesn't reach the ones after it.
    Surroundings own = inside;
    if (child.shape == PaneShape::Caption) {
      if (pane.shape != PaneShape::Bar && pane.shape != PaneShape::Image) {
        continue;  // other widgets have a place for it
      }
      // Starts anew rather than inheriting: a caption on a bar or picture is small, light and
      // centred whatever lies around it.
      own = {
          .width = inside.width, .alignment = Alignment::Center, .textSize = SmallTextSize, .isLight = true};
    }
    Json& overlay = AddChild(node, Make(child, own).node);
    // Make has already placed the overlays; the others would keep a mere initial size without
    // this.
    if (!child.IsOverlay()) {
      Stretch(overlay);
    }
  }
}

Json MakePicture(const std::string& sprite) {
  Json node = Node("picture");
  AddPicture(node, sprite);
  if (sprite.starts_with("sp_sign_")) {  // signs are white, to be coloured
    // Make sets the pane's own colour afterwards, so that one wins.
    FieldsOf(node, "Image")->Set("color", Colored(sprite == "sp_sign_check" ? Check.color : TextColor));
  }
  return node;
}

/// As large as the stage is.
Piece OnStage(Json node) {
  // The weak growth stays below 1, so WishHeight keeps 0.85 of the height as the minimum and not
  // half.
  return {.node = std::move(node),
          .size = engine::Vector2(StagePictureSize),
          .stretches = true,
          .growth = WeakGrowth};
}

Piece MakeImage(const LayoutNode& pane, const Surroundings& around) {
  // At an edge or outside the stage's stack a picture is an ordinary icon or banner.
  if (around.isOnStage && around.parent == PaneShape::Stack && !pane.edge) {
    Json picture = MakePicture(pane.sprite);
    if (pane.grows) {
      // Relies on MakePicture adding its image last. From here on FieldsOf no longer finds it as
      // "Image", so anything that looks for that name must come before.
      Json& image = picture.Find("components")->Items().back();
      image.Set("type", "CroppedImage");
      image.Find("fields")->Set("outset", CardPadding - StageRim);
      image.Find("fields")->Set("radius", StageRadius);
    }
    return OnStage(std::move(picture));
  }
  // A height without a width makes a banner that takes the width that is left.
  const bool isBanner = pane.size.x <= 0 && pane.size.y > 0;
  return {.node = MakePicture(pane.sprite), .size = engine::Vector2(IconSize), .stretches = isBanner};
}

/// About what a button needs for its fixed caption.
float WidthOfButton(const LayoutNode& button, int textSize) {
  // The button must have a caption, as the result of Find isn't checked. Ten letters at size 20
  // give 124, plus 18 on both sides 160; a long caption stops at the limit.
  const auto& label = button.Find(PaneShape::Caption)->fields.front()->localization;
  return std::min(WidthOfCaption(label ? label->LocalizationKey : "", textSize) + 2 * BesideCaption,
                  ControlWidth + Margin);
}

Piece MakePushButton(const LayoutNode& pane, Surroundings inside) {
  Json node = Node("button");
  const Surface& usual = inside.isMainButton ? ButtonGreen : ButtonBlue;
  // The surface points into the pane's string, so the pane has to outlive this call. Its own
  // sprite still gets the usual colour.
  AddSurface(node, {pane.sprite.empty() ? usual.sprite : pane.sprite.c_str(), usual.color}, true);
  const bool isLarge = inside.isInFoot;
  engine::Vector2 size = isLarge ? engine::Vector2(ButtonWidth + Gap, ButtonHeight + 4)
                                 : engine::Vector2(CellButtonWidth, CellButtonHeight + 4);
  // One button with a second line makes its neighbours in the foot taller too, so they stay level.
  size.y += HasSecondLine(pane) || inside.hasTallButtons ? 22 : 0;
  // Replaces the surroundings, so everything that depends on the foot or the main button has to be
  // read above.
  inside = {.width = size.x,
            .alignment = Alignment::Center,
            .textSize = isLarge ? TextSize : TextSize - 2,
            .isLight = true,
            .isOnButton = true,
            .hasFixedHeight = true};
  // A long caption widens the button; a short one doesn't make it narrower than usual.
  size.x = std::max(size.x, WidthOfButton(pane, inside.textSize));
  // Takes over the object but not the size that the children ask for: the button keeps its own.
  // The gap of -2 draws the lines together.
  Json button = FillLine(std::move(node), pane, inside, false, 0, -2).node;
  // Clear of the rim.
  FieldsOf(button, "VerticalLayoutGroup")->Set("padding", Json::Array({BesideCaption, BesideCaption, 5, 11}));
  return {.node = std::move(button), .size = size};
}

Piece MakeIconButton(const LayoutNode& pane, Surroundings inside) {
  const LayoutNode* caption = pane.Find(PaneShape::Caption);
  if (caption == nullptr) {
    return {.node = MakePicture(pane.sprite), .size = engine::Vector2(ControlHeight)};
  }
  Json tile = Node("tile");
  AddSurface(tile, Cell, true);
  // Has to be read before the surroundings are replaced in the next step.
  const bool isInRow = inside.parent == PaneShape::Row;
  inside = {.width = TileSize, .alignment = Alignment::Center, .textSize = SmallTextSize, .isBold = true};
  const float line = LineHeightOf(SmallTextSize);
  // The picture ends 2 above the caption: the caption's strip reaches from Gap - 2 to line + Gap -
  // 2, and the picture starts at line + Gap.
  Stretch(AddChild(tile, MakePicture(pane.sprite)), Gap, line + Gap, Gap, Gap);
  Span(AddChild(tile, Make(*caption, inside).node), {0, 0}, {1, 0},
       {SmallGap, Gap - 2, -SmallGap, line + Gap - 2});
  // Tiles in a column take its width, while in a row they keep TileSize.
  return {.node = std::move(tile), .size = {TileSize, TileSize - Gap}, .stretches = !isInRow};
}

Piece MakeToggle(const LayoutNode& pane, Surroundings inside) {
  Piece toggle = Stretching(MakeCheckBox(), inside.width, CheckBoxHeight);
  inside.alignment = Alignment::Left;
  // The check box brings a placeholder that knows where the caption belongs; the pane's caption
  // takes its place. The toggle must have one, as Find isn't checked.
  Json& place = *FindChild(toggle.node, "caption");
  Json caption = Make(*pane.Find(PaneShape::Caption), inside).node;
  // The placeholder's rectangle has to be copied before the next step overwrites it.
  caption.Set("rect", place["rect"]);
  place = std::move(caption);
  return toggle;
}

Piece MakeProgress(const LayoutNode& pane, float width) {
  Piece bar = Stretching(MakeBar(), width, BarHeight);
  if (!pane.sprite.empty()) {
    FieldsOf(*FindChild(*FindChild(bar.node, "area"), "fill"), "Image")->Set("sprite", pane.sprite);
  }
  // Leaves a little more room for the caption that AddOverlays lays over the bar.
  bar.size.y += pane.Find(PaneShape::Caption) ? 4 : 0;
  return bar;
}

Piece MakeTextField(const LayoutNode& pane, float width) {
  Piece input = Stretching(MakeInput(Localization::Instance().Get(pane.text, true)), width, ControlHeight);
  Json& hint = *FindChild(input.node, "hint");
  Json& view = *FindChild(input.node, "typed");
  // Swapping in place leaves the number of the input's children unchanged, so the reference to the
  // hint stays valid while the text moves one level down.
  Json text = std::exchange(view, Node("view"));
  Stretch(view, 10, 4, 10, 6);
  AddComponent(view, "TypedView");
  Stretch(text, 4, 2, 4, 0);  // some letters lean out
  Json& lines = AddChild(view, std::move(text));
  Json& typed = *FieldsOf(lines, "TypedText");
  Json& field = *FieldsOf(input.node, "InputField");
  // The text now lies below the view, so the path has to name both.
  field.Set("textComponent", "view/typed");
  if (pane.count > 1) {
    // ControlHeight already covers the first line: a count of 3 adds two line heights.
    input.size.y += LineHeightOf(TextSize) * static_cast<float>(pane.count - 1);
    field.Set("lineType", static_cast<int>(engine::InputField::LineType::MultiLine));
    Stretch(hint, 14, 12, 14, 12);
    Stretch(view, 10, 10, 10, 4);
    Stretch(lines, 4, 2, 4, 8);  // accents rise above the first line
    SetTextAlignment(hint, engine::TextAnchor::UpperLeft);
    typed.Set("alignment", static_cast<int>(engine::TextAnchor::UpperLeft));
    typed.Set("horizontalOverflow", static_cast<int>(engine::HorizontalWrapMode::Wrap));
    typed.Set("verticalOverflow", static_cast<int>(engine::VerticalWrapMode::Overflow));
  } else if (pane.alignment == Alignment::Center) {
    SetTextAlignment(hint, engine::TextAnchor::MiddleCenter);
    typed.Set("alignment", static_cast<int>(engine::TextAnchor::MiddleCenter));
  }
  return input;
}

Piece MakeEmbedded(const LayoutNode& pane, const Surroundings& around) {
  const ClassDescription* part = WindowCatalogue::Find(*pane.MainField().kind->type);
  if (part == nullptr) {
    // A class that the catalogue doesn't know still gets an empty object, so the layout keeps a
    // place for it.
    return {.node = Node("part"), .size = engine::Vector2(IconSize)};
  }
  Piece piece{.node = PartTemplate(*part, around.width)};
  piece.size = SizeOf(piece.node);
  // Then WishHeight leaves the wishes in the part's template alone, unless the pane itself gives a
  // height.
  piece.measuresItself = part->IsNested() || (part->size.y <= 0 && part->size.x <= 0);
  piece.stretches = part->size.x <= 0 && !part->layout->fits;
  if (const Json* wishes = FieldsOf(piece.node, "LayoutElement")) {
    // An unset wish is -1 and must not count as negative growth.
    piece.growth = std::max(NumberOf((*wishes)["flexibleSize"][1]), 0.f);
  }
  return piece;
}

Piece MakeList(const LayoutNode& pane, const Surroundings& around) {
  Piece list = Stretching(MakeTable({.component = pane.MainField().kind->component()->Name(),
                                     .columns = pane.count,
                                     .runsSideways = pane.isTurned}),
                          around.width, ListHeight);
  // Height for count rows: two cells of 80 with a gap g need 160 + g and the padding twice. The
  // last gap is taken off again, as cell includes one.
  if (pane.isTurned) {
    // The width is nominal, since just the height of the template is read.
    const float cell = SizeOf(CellTemplate(pane, CardWidth)).y + CellGap;
    list.size.y = cell * static_cast<float>(std::max(pane.count, 1)) - CellGap + 2 * ListPadding;
  } else {
    // A full claim to the height that is left, which also lets WishHeight halve the minimum.
    list.growth = 1;
  }
  if (!pane.sprite.empty()) {
    FieldsOf(list.node, "Image")->Set("sprite", pane.sprite);
  }
  if (Json* table = pane.alignment == Alignment::Center ? FieldsOf(list.node, "TableView") : nullptr) {
    table->Set("AutoDisableDrag", true);
  }
  // The hint starts from default surroundings, so light or bold text around the list doesn't reach
  // it.
  AddEmptyHint(list.node, pane, {.width = around.width});
  return list;
}

Piece MakeBare(const LayoutNode& pane, const Surroundings& around) {
  switch (pane.shape) {
    case PaneShape::Image:
      return MakeImage(pane, around);
    case PaneShape::Cover: {
      Json cover = Node("cover");
      AddSurface(cover, {pane.sprite.c_str(), Cell.color}, false);
      return {.node = std::move(cover)};
    }
    case PaneShape::Line:
      return Stretching(MakeLine(), around.width, LineThickness);
    case PaneShape::Space:
      // Pushes along its parent's direction. In a column it claims 0.002, twice what a stage
      // picture does, yet gives way to whatever grows by 1.
      return {.node = Node("space"),
              .stretches = around.parent == PaneShape::Row,
              .growth = around.parent == PaneShape::Row ? 0 : 2 * WeakGrowth};
    case PaneShape::IconButton:
      return MakeIconButton(pane, around);
    case PaneShape::Toggle:
      return MakeToggle(pane, around);
    case PaneShape::Slider:
      return Stretching(MakeSlider(), around.width, SliderHeight);
    case PaneShape::Bar:
      return MakeProgress(pane, around.width);
    case PaneShape::Input:
      return MakeTextField(pane, around.width);
    case PaneShape::Part:
      return MakeEmbedded(pane, around);
    case PaneShape::Slot:
      return {.node = Node("slot"), .size = engine::Vector2(SlotSize)};
    case PaneShape::ModelView: {
      Json view = Node("view");
      AddComponent(view, "ModelView");
      return OnStage(std::move(view));
    }
    case PaneShape::List:
      return MakeList(pane, around);
    // Headings, captions and paragraphs end here, and so does a shape without a case of its own.
    // Such a pane needs a main field, which MakeLabel reads unchecked.
    default:
      return MakeLabel(pane, around);
  }
}

}  // namespace

float WidthOfCaption(std::string_view key, int textSize) {
  const std::string text = key.empty() ? "" : Localization::Instance().Get(key, true);
  // Counts characters, not bytes: in UTF-8 the bytes after the first of a character begin with the
  // bits 10, so an accented letter of two bytes counts once.
  const auto letters = std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
  return static_cast<float>(letters * textSize) * 0.62f;
}

bool HasSecondLine(const LayoutNode& pane) {
  // A caption and a price count as two lines; an overlay such as a badge doesn't count.
  const auto isLine = [](const LayoutNode& child) { return !child.IsOverlay(); };
  return pane.shape == PaneShape::Button && std::ranges::count_if(pane.children, isLine) > 1;
}

Piece MakeWidget(const LayoutNode& pane, const Surroundings& around) {
  // Returns early because FillLine has already added the button's children; AddOverlays would add
  // them again.
  if (pane.shape == PaneShape::Button) {
    return MakePushButton(pane, around);
  }
  Piece piece = MakeBare(pane, around);
  AddOverlays(piece.node, pane, around);
  return piece;
}

}  // namespace Brimwork::Nested
