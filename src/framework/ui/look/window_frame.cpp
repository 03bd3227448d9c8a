// Puts the panes of a window into its frame.
#include "framework/ui/look/window_frame.h"

#include <algorithm>
#include <optional>

#include "engine/render/sprite.h"
#include "framework/ui/look/common_widgets.h"
#include "framework/ui/look/nested_piece.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/ui_mediator_processor.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Processor = DefaultUIMediatorProcessor;

// Builds the whole template of a window: a panel with a scrolling body, an optional foot and a
// header, added in this order so that the header lies on top. The contents are made first, because
// their sizes decide the margins of the body and the height of the panel. Full-screen windows fill
// their parent and draw their surfaces on separate children, while others get a width, an
// estimated height and a FittedPanel. Several components refer to others by path, so names and
// nesting have to stay in step with those paths.
bool IsOfFullScreen(std::string_view button) {
  return button.ends_with("_full_screen");
}

Json MakeTitle(const ClassDescription& window) {
  // When the window has a title object of its own, the node takes its name.
  const LayoutNode* bound = window.layout->Find(PaneShape::Title);
  Json title = Node(bound ? bound->Name() : "title");
  // Equal margins at both sides leave room for the header's buttons and keep the title in the
  // middle.
  Stretch(title, 90, 6, 90, 6);
  AddText(title, Localization::Instance().Get(window.title), TitleSize, TitleColor, TextAnchor::MiddleCenter);
  // The text is the node's first and only component, so this turns it into a title after its
  // fields are set.
  title.Find("components")->Items().front().Set("type", "TitleText");
  return title;
}

/// `sign` stands in for the button's sprite where there is none. The picture keeps its size when the button of
/// a full-screen window gets wider.
Json MakeHeaderButton(std::string_view name, const Surface& surface, std::string_view sign) {
  Json picture = Node("picture");
  AddSurface(picture, surface, true);
  if (!engine::FindAsset<engine::Sprite>(surface.sprite)) {
    Json& text = AddChild(picture, Node("sign"));
    Stretch(text);
    AddText(text, sign, TitleSize, ButtonTextColor, TextAnchor::MiddleCenter);
  }
  // Otherwise the picture is the button itself and takes its name.
  if (!IsOfFullScreen(name)) {
    AddComponent(picture, "Button");
    picture.Set("name", name);
    return picture;
  }
  Json button = Node(name);
  AddTouchArea(button);
  // The path is the name of the picture, which is added as a child below.
  AddComponent(button, "Button", Json::Object({{"targetGraphic", "picture"}}));
  Anchor(picture, {0.5f, 0.5f}, engine::Vector2(ControlHeight));
  AddChild(button, std::move(picture));
  return button;
}

/// Beside a notch the buttons of full-screen windows are put 60 outwards of their parent's origin and get
/// wider. In this holder that is the place which they have anyway.
Json InEdgeHolder(Json button, float outwards) {
  Json holder = Node("edge");
  Json origin = Node("origin");
  // The two shifts cancel out: for the right side the origin lies at -60 and the button 60 to the
  // right of it, which is the middle of the holder. For the left side both signs turn.
  Anchor(origin, {0.5f, 0.5f}, {0, 0}, {-60 * outwards, 0});
  Anchor(button, {0.5f, 0.5f}, engine::Vector2(ControlHeight), {60 * outwards, 0});
  AddChild(origin, std::move(button));
  AddChild(holder, std::move(origin));
  return holder;
}

/// The surface of a full-screen window, below all that lies on it.
void AddScreenWide(Json& node, const Surface& surface) {
  // Has to be called before the node gets other children, as later ones lie above it.
  Json& sheet = AddChild(node, Node("surface"));
  Stretch(sheet);
  AddSurface(sheet, surface, true);
  AddComponent(sheet, "ScreenWide");
}

void PutIntoHeader(Json& header, Json button, bool isAtRight) {
  constexpr float Inset = 8;
  if (IsOfFullScreen(button["name"].Text())) {
    // From here on `button` is the holder, so the next step places the holder at the header's edge
    // and leaves the button's place inside it alone.
    button = InEdgeHolder(std::move(button), isAtRight ? 1 : -1);
  }
  Anchor(button, {isAtRight ? 1 : 0, 0.5f}, engine::Vector2(ControlHeight), {isAtRight ? -Inset : Inset, 0});
  AddChild(header, std::move(button));
}

Json MakeHeader(const ClassDescription& window, float width) {
  Json header = Node("header");
  Span(header, {0, 1}, {1, 1}, {0, -HeaderHeight, 0, 0});
  window.fullScreen ? AddScreenWide(header, HeaderScreen) : AddSurface(header, WindowLook::Header, true);
  AddChild(header, MakeTitle(window));
  const LayoutNode* ownClose = window.layout->Find(PaneShape::CloseButton);
  // A close button of the window's own goes before the standard names.
  const std::string_view close = ownClose            ? std::string_view(ownClose->Name())
                                 : window.fullScreen ? Processor::CLOSE_BUTTON_FULL_SCREEN_NAME
                                                     : Processor::CLOSE_BUTTON_NAME;
  PutIntoHeader(header, MakeHeaderButton(close, ButtonClose, "×"), true);
  if (window.layer == UIMediatorType::Dialog) {
    PutIntoHeader(header, MakeHeaderButton(Processor::BACK_BUTTON_NAME, ButtonBack, "‹"), false);
  }
  if (const LayoutNode* row = window.layout->Find(PaneShape::Header)) {
    // Works on a copy, so the window's description stays unchanged. The inset keeps the row clear
    // of the close button.
    LayoutNode beforeClose = *row;
    beforeClose.edge = Edge::Right;
    beforeClose.inset = {ControlHeight + 2 * Gap, 0};
    AddChild(header, Nested::Make(beforeClose, {.width = width / 3}).node);
  }
  return header;
}

/// The room between header and footer, in which the content scrolls when it has to.
Json MakeBody(Json content, const std::optional<Nested::Piece>& foot) {
  // The scroll view below looks for its content by this name.
  content.Set("name", "content");
  HangFromTop(content);
  Json& scrolled = AddComponent(content, "ScrolledContent");
  if (foot) {
    // The path climbs from the content over "body_view" and "body" to the panel, so the foot has
    // to be a direct child of the panel. The room is the same amount by which the body's lower
    // margin grows for a foot.
    scrolled.Set("fields", Json::Object({{"foot", "../../../" + std::string(foot->node["name"].Text())},
                                         {"footRoom", foot->size.y + InnerMargin}}));
  }
  Json view = Node("body_view");
  Stretch(view);
  AddTouchArea(view);
  AddComponent(view, "Mask");
  AddComponent(
      view, "ScrollView",
      Json::Object({{"content", "content"}, {"horizontal", false}, {"verticalScrollbar", "../scrollbar"}}));
  AddChild(view, std::move(content));
  Json body = Node("body");
  Stretch(body, Margin, Margin + (foot ? foot->size.y + InnerMargin : 0), Margin, HeaderHeight + InnerMargin);
  AddChild(body, std::move(view));
  // Lies beside the view and not in it, as the path "../scrollbar" expects; there the mask doesn't
  // cut it off.
  AddChild(body, CommonWidgets::MakeScrollbar(ScrollbarWidth + 2));
  return body;
}

/// How far a window moves aside for what it marks beyond its left edge, so that this has as much room on both
/// sides.
float StepAside(const ClassDescription& window, float width) {
  float beyond = 0;
  for (const LayoutNode& pane : window.layout->children) {
    if (pane.edge == Edge::Left) {
      // Panes start within the panel's margin, so that part of a negative inset still lies inside
      // the window: an inset of -100 with a margin of 20 reaches 80 beyond the edge.
      beyond = std::max(beyond, -pane.inset.x - Margin);
    }
  }
  const float room = (ScreenWidth - width) / 2;
  // With 100 free on each side and 80 marked, the window moves by 160 - 100 = 60, if Gap is at
  // most 40. That leaves 160 at the left, so the mark has 40 on both sides. The second limit keeps
  // a Gap free at the right of the screen, and a mark that has enough room moves nothing.
  return std::max(0.f, std::min(2 * beyond, 2 * room - Gap) - room);
}

/// In the middle of the screen or right of it; it takes its final height when its content is known.
void FitPanel(Json& panel, engine::Vector2 size, float aside, float leastHeight, float listHeight) {
  // The least height is applied last, so it wins even over the greatest height.
  Anchor(panel, {0.5f, 0.5f}, {size.x, std::max(leastHeight, std::min(size.y, MostWindowHeight))},
         {aside, 0});
  AddComponent(panel, "FittedPanel",
               Json::Object({{"leastHeight", leastHeight}, {"listHeight", listHeight}}));
}

// One list, one row of tabs or one column with a share is enough, however deep it lies.
bool NeedsWidth(const LayoutNode& pane) {
  const bool isColumn = pane.shape == PaneShape::Column && pane.share > 0;
  return isColumn || pane.shape == PaneShape::List || pane.shape == PaneShape::Tabs ||
         std::ranges::any_of(pane.children, NeedsWidth);
}

float PanelWidth(const ClassDescription& window) {
  // Full screen goes before a width of the window's own, and the layout is asked only when there
  // is neither.
  return window.fullScreen            ? ScreenWidth
         : window.size.x > 0          ? window.size.x
         : NeedsWidth(*window.layout) ? LargeWindowWidth
                                      : SmallWindowWidth;
}

}  // namespace

Json MakeFramedWindow(const ClassDescription& window) {
  const float panelWidth = PanelWidth(window);
  const float width = panelWidth - 2 * Margin;
  Nested::Piece content = Nested::MakeBody(window, width);
  std::optional<Nested::Piece> foot;
  if (const LayoutNode* buttons = window.layout->Find(PaneShape::Foot)) {
    foot = Nested::Make(*buttons, {.width = width});
  }
  Json panel = Node("panel");
  window.fullScreen ? AddScreenWide(panel, Screen) : AddSurface(panel, Panel, true);
  // Only the content's node is moved; its size and growth are still needed for the height. The
  // foot must still be whole here, since the body reads its name and size.
  AddChild(panel, MakeBody(std::move(content.node), foot));
  if (foot) {
    // The node is moved into the panel, but the size stays readable in the piece. The foot's upper
    // edge lies at the margin plus its height.
    Span(AddChild(panel, std::move(foot->node)), {0, 0}, {1, 0},
         {Margin, Margin, -Margin, Margin + foot->size.y});
  }
  AddChild(panel, MakeHeader(window, width));
  if (window.fullScreen) {
    Stretch(panel);
  } else {
    // A height of the window's own serves both as the height for lists and as the least height:
    // with 600 the panel starts no lower than 600.
    const float listHeight = window.size.y > 0 ? window.size.y : ListWindowHeight;
    const float around = HeaderHeight + InnerMargin + Margin + (foot ? foot->size.y + InnerMargin : 0);
    // Content that grows has no final height yet, so the estimate is at least the height for
    // lists.
    const float estimate = std::max(content.size.y + around, content.growth >= 1 ? listHeight : 0);
    FitPanel(panel, {panelWidth, estimate}, StepAside(window, panelWidth),
             window.size.y > 0 ? window.size.y : LeastWindowHeight, listHeight);
  }
  return panel;
}

}  // namespace Brimwork
