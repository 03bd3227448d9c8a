// The common look of windows: sizes, colours and sprites, in one place.
//
// A sprite that doesn't exist leaves a plain rectangle in the colour given here.
#pragma once

#include "engine/render/color.h"

namespace Brimwork::WindowLook {

using engine::Color;

/// A background: sprite with fixed borders, and the colour that it has without one.
struct Surface {
  const char* sprite;
  Color color;
};

inline constexpr Surface Panel{"sp_panel", {0.96f, 0.90f, 0.78f, 1.f}};
inline constexpr Surface Screen{"sp_screen", {0.96f, 0.90f, 0.78f, 1.f}};
inline constexpr Surface Header{"sp_title", {0.56f, 0.20f, 0.15f, 1.f}};
inline constexpr Surface HeaderScreen{"sp_title_screen", {0.36f, 0.20f, 0.10f, 1.f}};
inline constexpr Surface Inset{"sp_inset", {0.83f, 0.72f, 0.53f, 1.f}};
inline constexpr Surface Cell{"sp_card", {0.99f, 0.95f, 0.86f, 1.f}};
inline constexpr Surface Tip{"sp_panel_dark", {0.12f, 0.06f, 0.04f, 0.85f}};
inline constexpr Surface Field{"sp_input", {1.f, 0.97f, 0.91f, 1.f}};
inline constexpr Surface Icon{"sp_item_frame_0_empty", {0.72f, 0.62f, 0.46f, 1.f}};
inline constexpr Surface ButtonGreen{"sp_btn_green", {0.39f, 0.69f, 0.20f, 1.f}};
inline constexpr Surface ButtonBlue{"sp_btn_blue", {0.23f, 0.58f, 0.83f, 1.f}};
inline constexpr Surface ButtonClose{"sp_icon_close", {0.85f, 0.29f, 0.21f, 1.f}};
inline constexpr Surface ButtonBack{"sp_icon_back", {0.58f, 0.38f, 0.18f, 1.f}};
inline constexpr Surface Tab{"sp_tab_off", {0.54f, 0.34f, 0.19f, 1.f}};
inline constexpr Surface TabOn{"sp_tab_on", {0.97f, 0.92f, 0.81f, 1.f}};
inline constexpr Surface SideTab{"sp_btn_wood", {0.54f, 0.34f, 0.19f, 1.f}};
inline constexpr Surface SideTabOn{"sp_card_on", {0.97f, 0.92f, 0.81f, 1.f}};
inline constexpr Surface Page{"sp_panel_plain", {0.96f, 0.90f, 0.78f, 1.f}};
inline constexpr Surface Sheet{"sp_sheet", {0.96f, 0.90f, 0.78f, 1.f}};  // a page below tabs
inline constexpr Surface Stage{"sp_stage", {0.20f, 0.33f, 0.45f, 1.f}};
inline constexpr Surface Glow{"sp_glow", {1.f, 0.96f, 0.80f, 0.9f}};
inline constexpr Surface RedPoint{"sp_red_point", {0.85f, 0.29f, 0.21f, 1.f}};
inline constexpr Surface Track{"sp_bar_back", {0.23f, 0.14f, 0.08f, 1.f}};
inline constexpr Surface Fill{"sp_bar_green", {0.37f, 0.67f, 0.18f, 1.f}};
inline constexpr Surface Handle{"sp_slider_handle", {0.94f, 0.63f, 0.14f, 1.f}};
inline constexpr Surface ScrollHandle{"sp_scroll_handle", {0.54f, 0.34f, 0.19f, 1.f}};
inline constexpr Surface CheckBox{"sp_toggle_off", {1.f, 0.96f, 0.88f, 1.f}};
inline constexpr Surface Line{"sp_line", {0.54f, 0.34f, 0.19f, 0.5f}};
inline constexpr Surface Check{"sp_toggle_mark", {0.25f, 0.50f, 0.11f, 1.f}};

inline constexpr Color TextColor{0.29f, 0.17f, 0.09f};        // on paper
inline constexpr Color HintColor{0.29f, 0.17f, 0.09f, 0.6f};  // on paper, where something is to be typed
inline constexpr Color EmptyColor{0.38f, 0.24f, 0.12f};       // on the inset of an empty list
inline constexpr Color HeadingColor{0.50f, 0.18f, 0.11f};
inline constexpr Color TitleColor{1.f, 0.94f, 0.80f};
inline constexpr Color ButtonTextColor{1.f, 0.99f, 0.95f};
/// Around light texts, which lie on buttons, headers and the scene itself.
inline constexpr Color OutlineColor{0.24f, 0.12f, 0.06f};
/// Over all that lies behind an open window.
inline constexpr Color DimmingColor{0, 0, 0, 0.6f};

inline constexpr int TitleSize = 34;
inline constexpr int HeadingSize = 26;
inline constexpr int TextSize = 24;
inline constexpr int SmallTextSize = 20;
inline constexpr int LeastTextSize = 17;  // to which a text shrinks

// Windows.
inline constexpr float ScreenWidth = 1280;
inline constexpr float ScreenHeight = 720;
inline constexpr float WidestMargin = 200;  // beside a notch a layer can be so much narrower than the screen
inline constexpr float SmallWindowWidth = 640;
inline constexpr float LargeWindowWidth = 960;
inline constexpr float LeastWindowHeight = 280;
inline constexpr float ListWindowHeight = 640;
inline constexpr float MostWindowHeight = 690;
inline constexpr float HeaderHeight = 72;
inline constexpr float Margin = 32;
inline constexpr float InnerMargin = 20;  // between the header, the content and the buttons below it
inline constexpr float Gap = 12;
inline constexpr float SmallGap = 8;
inline constexpr float CardPadding = 14;

// Widgets.
inline constexpr float TextWidth = 160;  // all texts ask for the same, so that rows share their columns
inline constexpr float LineHeight = 36;
inline constexpr float ButtonWidth = 220;
inline constexpr float ButtonHeight = 64;
inline constexpr float CellButtonWidth = 170;
inline constexpr float CellButtonHeight = 52;
inline constexpr float ControlWidth = 320;
inline constexpr float ControlHeight = 56;
inline constexpr float IconSize = 72;
inline constexpr float SmallIconSize = 32;
inline constexpr float SlotSize = 96;
inline constexpr float BadgeSize = 26;
inline constexpr float TileSize = 136;
inline constexpr float TabWidth = 210;
inline constexpr float StagePictureSize = 180;  // the least
inline constexpr float ListHeight = 200;        // the least for lists, which take what is left
inline constexpr float ListPadding = 8;
inline constexpr float CardWidth = 200;  // of a cell in a list that runs to the side
inline constexpr float ScrollbarWidth = 14;

}  // namespace Brimwork::WindowLook
