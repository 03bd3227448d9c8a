// The look of default templates: sizes, colours and sprites, in one place.
//
// A sprite that doesn't exist leaves a plain rectangle in the colour given here.
#pragma once

#include "engine/render/color.h"

namespace Brimwork::WindowLook {

using engine::Color;

/// A background: sprite with fixed borders, and the colour that it has without one.
struct Surface {
  // Not owned: the surfaces below point to string literals, which last as long as the program.
  const char* sprite;
  Color color;
};

// The fourth number is the alpha: 0.98 lets a trace of what lies behind show through, 1 nothing.
inline constexpr Surface Panel{"sp_ui_panel", {0.13f, 0.16f, 0.21f, 0.98f}};
inline constexpr Surface Screen{"sp_ui_screen", {0.10f, 0.12f, 0.16f, 1.f}};
inline constexpr Surface Header{"sp_ui_header", {0.19f, 0.24f, 0.32f, 1.f}};
inline constexpr Surface Inset{"sp_ui_inset", {0.09f, 0.11f, 0.15f, 0.75f}};
inline constexpr Surface Cell{"sp_ui_cell", {0.18f, 0.22f, 0.29f, 1.f}};
inline constexpr Surface Tip{"sp_ui_tip", {0.08f, 0.09f, 0.12f, 0.95f}};
inline constexpr Surface Field{"sp_ui_field", {0.07f, 0.08f, 0.11f, 1.f}};
inline constexpr Surface Icon{"sp_ui_icon", {0.30f, 0.36f, 0.46f, 1.f}};
inline constexpr Surface ButtonGreen{"sp_ui_button_green", {0.24f, 0.55f, 0.30f, 1.f}};
inline constexpr Surface ButtonBlue{"sp_ui_button_blue", {0.22f, 0.42f, 0.66f, 1.f}};
inline constexpr Surface ButtonRed{"sp_ui_button_red", {0.66f, 0.25f, 0.22f, 1.f}};
inline constexpr Surface ButtonClose{"sp_ui_button_close", {0.55f, 0.22f, 0.20f, 1.f}};
// The same colour as ButtonBlue, so the two look alike when their sprites don't exist. Track and
// Field share one as well.
inline constexpr Surface ButtonBack{"sp_ui_button_back", {0.22f, 0.42f, 0.66f, 1.f}};
inline constexpr Surface Track{"sp_ui_track", {0.07f, 0.08f, 0.11f, 1.f}};
inline constexpr Surface Fill{"sp_ui_fill", {0.30f, 0.62f, 0.36f, 1.f}};
inline constexpr Surface Handle{"sp_ui_handle", {0.85f, 0.87f, 0.90f, 1.f}};
inline constexpr Surface Check{"sp_ui_check", {0.45f, 0.80f, 0.45f, 1.f}};

inline constexpr Color TextColor{0.92f, 0.93f, 0.95f};
inline constexpr Color TitleColor{1.f, 0.90f, 0.66f};
// TextColor at an alpha of 0.45; a change of the first three numbers there belongs here too.
inline constexpr Color HintColor{0.92f, 0.93f, 0.95f, 0.45f};

inline constexpr int TitleSize = 34;
inline constexpr int TextSize = 24;
inline constexpr int SmallTextSize = 18;

inline constexpr float ScreenWidth = 1280;
inline constexpr float ScreenHeight = 720;
// A button 64 high fits in with 4 to spare above and below.
inline constexpr float HeaderHeight = 72;
// Taken off both sides, it leaves 1232 of ScreenWidth.
inline constexpr float Margin = 24;
inline constexpr float Gap = 12;
// One and a half times TextSize; a title of 34 still fits.
inline constexpr float LineHeight = 36;
// Five in a row with four gaps take 1148 and fit between the margins; six would take 1380.
inline constexpr float ButtonWidth = 220;
inline constexpr float ButtonHeight = 64;
inline constexpr float IconSize = 72;
inline constexpr float ScrollbarWidth = 14;

}  // namespace Brimwork::WindowLook
