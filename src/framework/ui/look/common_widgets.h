// The widgets that all windows share, as template trees without a place of their own.
#pragma once

#include <string_view>

#include "base/json.h"

namespace Brimwork::CommonWidgets {

inline constexpr float BarHeight = 28;
inline constexpr float SliderHeight = 32;
inline constexpr float CheckBoxHeight = 48;
inline constexpr float LineThickness = 4;
inline constexpr float CellGap = 6;  // between those of a table

Json MakeText(std::string_view text = {});
/// Draws pictures among its letters, too, but has no outline.
Json MakeRichText();
/// Parts what lies above it from what lies below.
Json MakeLine();

/// A slider that only shows progress.
Json MakeBar();
Json MakeSlider();
/// A box to tick; what it means stands beside it, in the place of the child "caption".
Json MakeCheckBox();
/// The hint shows while nothing is typed.
Json MakeInput(std::string_view hint = {});

struct TableShape {
  std::string_view component = "TableView";
  int columns = 1;
  bool runsSideways = false;
};
Json MakeTable(const TableShape& shape);

/// A bar at the right edge of its parent, `right` units further out. It shows once there is more to see.
Json MakeScrollbar(float right);

}  // namespace Brimwork::CommonWidgets
