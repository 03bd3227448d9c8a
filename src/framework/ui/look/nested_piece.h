// Templates of panes. Nothing is guessed from names here: a pane is what its description says.
#pragma once

#include "base/json.h"
#include "engine/text/text_generator.h"
#include "framework/ui/kit/layout_node.h"
#include "framework/ui/look/window_look.h"

namespace Brimwork::Nested {

/// What a pane takes over from those around it.
struct Surroundings {
  float width = 0;                       // that it will roughly have
  PaneShape parent = PaneShape::Column;  // Row for all that runs to the side, Stack for all that has cells
  Alignment alignment = Alignment::Left;
  int textSize = WindowLook::TextSize;
  bool isLight = false;
  bool isBold = false;
  bool isInFoot = false;
  bool isOnStage = false;
  bool hasTallButtons = false;  // one of the foot's buttons has a second line
  bool isMainButton = false;
  bool isOnButton = false;
  bool hasFixedHeight = false;  // it lies in a cell or a button
};

/// A finished object and what it asks of its parent's layout.
struct Piece {
  Json node;
  /// What a widget prefers. Of a container, a part and a paragraph only an estimate: these measure
  /// themselves.
  engine::Vector2 size{0};
  bool measuresItself = false;
  bool stretches = false;  // takes the width that is left
  float growth = 0;        // its claim to the height that is left
};

/// A foot takes the height that is left only when nothing else wants it, and makes no window higher.
inline constexpr float WeakGrowth = 0.001f;

/// What lies between the title bar and the foot of a window.
Piece MakeBody(const ClassDescription& window, float width);
/// The content of a window without a frame: it lies on the whole screen.
Json MakeFrameless(const ClassDescription& window);
Json MakePart(const ClassDescription& part, float width);

/// The object of a pane with all that lies in it.
Piece Make(const LayoutNode& pane, Surroundings around);
Piece MakeContainer(const LayoutNode& pane, const Surroundings& around);
Piece MakeWidget(const LayoutNode& pane, const Surroundings& around);

/// Adds the pane's children to a row or column of the object; gives what they ask for together.
Piece FillLine(Json node, const LayoutNode& pane, Surroundings inside, bool isRow, float padding, float gap);
/// Adds the hint of a list, if it has one.
void AddEmptyHint(Json& list, const LayoutNode& pane, Surroundings around);
/// The template of a part with its size, also where a .window file stretches it over a slot.
Json PartTemplate(const ClassDescription& part, float width);
/// The template of the class that a list or a repetition names.
Json CellTemplate(const LayoutNode& pane, float width);
/// About how wide the text of that key is in bold capitals.
float WidthOfCaption(std::string_view key, int textSize);
/// Whether it is a button with a price or the like below its caption.
bool HasSecondLine(const LayoutNode& pane);
engine::TextAnchor AnchorOf(Alignment alignment, bool isAtTop = false);

}  // namespace Brimwork::Nested
