// The frame of a window: a panel with the header, the content, and the main buttons below it.
#include "framework/ui/look/default_template.h"

#include <algorithm>
#include <optional>

#include "engine/render/sprite.h"
#include "framework/ui/look/default_column.h"
#include "framework/ui/look/default_content.h"
#include "framework/ui/look/nested_template.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/ui_mediator_processor.h"
#include "util/localization/localization.h"

namespace Brimwork {

using namespace WindowLook;
using namespace TemplateTree;
using engine::TextAnchor;

namespace {

using Item = TemplateItem;
using Block = TemplateBlock;
using Processor = DefaultUIMediatorProcessor;

// Builds a window's tree. DefaultWindow chooses between bare content, a panel with a header, and a
// notice, judging by the layer and by whether there is a button anywhere. For a panel, the header
// and then the footer take their items out of one shared list, and what remains becomes the
// scrolling body; this order must be kept, or items would show up in the wrong place. MakeFrame
// finally joins the pieces and gives the panel its size.
TemplateItems TakeAll(TemplateItems& items, WidgetRole role) {
  // A stable partition keeps the order within both halves, and that order is the one on the
  // screen. The chosen items end up at the back, from where they are copied and then erased.
  const auto chosen =
      std::ranges::stable_partition(items, [role](const Item& item) { return item.role != role; });
  TemplateItems taken(chosen.begin(), chosen.end());
  items.erase(chosen.begin(), chosen.end());
  return taken;
}

/// The text that names the window, not one that heads a section of it.
std::optional<Item> TakeTitle(TemplateItems& items, const ClassDescription& window) {
  const auto found = std::ranges::find_if(items, [&window](const Item& item) {
    // If the window has a title text of its own, only titles that clearly belong to the window are
    // taken, and others stay to head their sections. Without such a text, any title will do that
    // is not a panel's. An item marked as title in the hints passes in either case, and the first
    // match wins.
    const bool isOfWindow = HasWord(item.name, {"dlg", "screen"}) || StemOf(item.name).empty();
    return item.hints.isTitle || (item.role == WidgetRole::Text && HasWord(item.name, {"title"}) &&
                                  !HasWord(item.name, {"panel"}) && (isOfWindow || window.title.empty()));
  });
  if (found == items.end()) {
    return std::nullopt;
  }
  // Moved out first, because erase destroys or overwrites the element.
  Item title = std::move(*found);
  items.erase(found);
  return title;
}

Json MakeTitle(TemplateItems& items, const ClassDescription& window) {
  const std::optional<Item> own = TakeTitle(items, window);
  Json title = own ? Arrange(*own, ColumnWidth).node : Node("title");
  if (!own) {
    // "ShopUIMediator" holds "UIMediator" at 4 and "Mediator" at 6, so the smaller position leaves
    // "Shop". If neither occurs, both are npos and the whole name is kept.
    const std::string name =
        window.name.substr(0, std::min(window.name.find("UIMediator"), window.name.find("Mediator")));
    AddText(title, CaptionOf(name), TitleSize, TitleColor, TextAnchor::MiddleCenter);
  }
  // The window's title text replaces whatever the title item says; the item then gives only the
  // object and its name.
  if (!window.title.empty()) {
    TextOf(title)->Set("text", Localization::Instance().Get(window.title, true));
  }
  // Overrides what Arrange chose for an ordinary text, such as its alignment to the left. The 90
  // on each side keep the title clear of the header's buttons.
  Stretch(title, 90, 6, 90, 6);
  SetTextAlignment(title, TextAnchor::MiddleCenter);
  SetTextSize(title, TitleSize);
  SetTextColor(title, TitleColor);
  // Only the type of the component changes; its fields stay as they are.
  for (Json& component : title.Find("components")->Items()) {
    if (component["type"].Text() == "ShrinkText") {
      component.Set("type", "TitleText");
    }
  }
  return title;
}

/// `sign` stands in for the button's sprite where there is none.
Json StandardButton(const char* name, const Surface& surface, std::string_view sign) {
  Json button = Node(name);
  AddSurface(button, surface, true);
  AddComponent(button, "Button");
  // Only when the sprite cannot be found does the button show a character, so it is never left
  // without a mark.
  if (!engine::FindAsset<engine::Sprite>(surface.sprite)) {
    Json& text = AddChild(button, Node("sign"));
    Stretch(text);
    AddText(text, sign, TitleSize, ButtonTextColor, TextAnchor::MiddleCenter);
  }
  return button;
}

/// Beside a notch the buttons of full-screen windows are put 60 outwards of their parent's origin and get
/// wider. In this holder that is the place which they have anyway.
Json InEdgeHolder(Json button, float outwards) {
  Json holder = Node("edge");
  Json origin = Node("origin");
  // On the right side the origin lies at -60 and the button at +60 from it, which adds up to 0. On
  // the left both signs are reversed.
  Anchor(origin, {0.5f, 0.5f}, {0, 0}, {-60 * outwards, 0});
  Anchor(button, {0.5f, 0.5f}, engine::Vector2(ControlHeight), {60 * outwards, 0});
  FieldsOf(button, "Image")->Set("preserveAspect", true);
  AddChild(origin, std::move(button));
  AddChild(holder, std::move(origin));
  return holder;
}

/// Has no size until it must fill what a full-screen window leaves free beside a notch.
Json MakeSceneBackground() {
  Json background = Node("scene_bg");
  Anchor(background, {0.5f, 0.5f}, {0, 0});
  AddComponent(background, "Image",
               Json::Object({{"color", Colored(OutlineColor)}, {"raycastTarget", false}}));
  return background;
}

/// The UI manager's own block never comes to the topmost layer, so its windows bring one.
Json MakeTopmostBlock() {
  Json block = Node("block");
  // Negative insets make the block reach beyond its parent on all sides, by the widest margin.
  Stretch(block, -WidestMargin, -WidestMargin, -WidestMargin, -WidestMargin);
  AddComponent(block, "Image", Json::Object({{"color", Colored(DimmingColor)}}));
  return block;
}

Json MakeHeader(TemplateItems& items, const ClassDescription& window) {
  Json header = Node("header");
  Span(header, {0, 1}, {1, 1}, {0, -HeaderHeight, 0, 0});
  AddSurface(header, window.fullScreen ? HeaderScreen : Header, true);
  AddChild(header, MakeTitle(items, window));

  std::array<int, 2> placed{};  // buttons on the left, which go back, and on the right
  const auto add = [&](Json button) {
    // Must be found before the button is wrapped below, because the holder has the name "edge" and
    // its side could no longer be told.
    const size_t side = HasWord(button["name"].Text(), {"back"}) ? 0 : 1;
    // The first button on a side stands 8 from the edge, the second 8 + (ControlHeight + 8), and
    // so on towards the middle. The counter goes up with each call.
    const float inwards = 8 + static_cast<float>(placed[side]++) * (ControlHeight + 8);
    if (button["name"].Text().ends_with("_full_screen")) {
      button = InEdgeHolder(std::move(button), side == 0 ? -1 : 1);
    }
    Anchor(button, {side, 0.5f}, engine::Vector2(ControlHeight), {side == 0 ? inwards : -inwards, 0});
    AddChild(header, std::move(button));
  };
  for (const Item& button : TakeAll(items, WidgetRole::Close)) {
    add(Arrange(button, ControlHeight).node);
  }
  // Buttons from the description come first; standard ones only fill a side that is still empty.
  // Close is added to every header, back only to dialogs.
  if (placed[1] == 0) {
    const char* name =
        window.fullScreen ? Processor::CLOSE_BUTTON_FULL_SCREEN_NAME : Processor::CLOSE_BUTTON_NAME;
    add(StandardButton(name, ButtonClose, "×"));
  }
  if (placed[0] == 0 && window.layer == UIMediatorType::Dialog) {
    add(StandardButton(Processor::BACK_BUTTON_NAME, ButtonBack, "‹"));
  }
  return header;
}

std::optional<Block> MakeFooter(const TemplateItems& buttons) {
  std::vector<Block> cells;
  for (const Item& button : buttons) {
    cells.push_back(Arrange(button, ButtonWidth));
  }
  // No buttons means no footer at all, and MakeFrame then lets the body reach down to the margin.
  return cells.empty() ? std::nullopt : std::optional(MakeRow(std::move(cells), TextAnchor::MiddleCenter));
}

/// The room between header and footer, in which the content scrolls when it has to.
Json MakeBody(Json content, float bottom, float top) {
  // The scroll view below refers to its content by this name, so the column's own name has to go.
  content.Set("name", "content");
  HangFromTop(content);
  AddComponent(content, "ScrolledContent");
  Json view = Node("body_view");
  Stretch(view);
  AddTouchArea(view);
  AddComponent(view, "Mask");
  AddComponent(
      view, "ScrollView",
      Json::Object({{"content", "content"}, {"horizontal", false}, {"verticalScrollbar", "../scrollbar"}}));
  AddChild(view, std::move(content));
  Json body = Node("body");
  Stretch(body, Margin, bottom, Margin, top);
  AddChild(body, std::move(view));
  // Puts the bar into the margin: it starts 2 to the right of the body's edge, so it takes no
  // width from the content.
  AddChild(body, MakeScrollbar(ScrollbarWidth + 2));
  return body;
}

/// In the middle of the screen; it takes its final height when its content is known.
void FitPanel(Json& panel, float width, float estimate, float leastHeight, float listHeight) {
  // The estimate is first cut to the largest height and then raised to the least one, so the least
  // height wins if the two conflict.
  Anchor(panel, {0.5f, 0.5f}, {width, std::max(leastHeight, std::min(estimate, MostWindowHeight))});
  AddComponent(panel, "FittedPanel",
               Json::Object({{"leastHeight", leastHeight}, {"listHeight", listHeight}}));
}

/// Texts that lie on the scene itself, not on a surface.
void LightenTexts(Json& node) {
  // Each node's own text is coloured before the test for an image; the result tells the walk
  // whether to go on below that node.
  ForEachNode(node, [](Json& inner) {
    SetTextColor(inner, ButtonTextColor);
    return FieldsOf(inner, "Image") == nullptr;
  });
}

bool HasButton(const TemplateItems& items) {
  // Searches groups at any depth, and close buttons count, too. One hit is enough to turn a notice
  // into a full panel.
  return std::ranges::any_of(items, [](const Item& item) {
    return item.role == WidgetRole::Button || item.role == WidgetRole::Close || HasButton(item.children);
  });
}

/// Only the content, in a corner of the screen.
Json MakePlain(const TemplateItems& items) {
  Block content = MakeColumn(items, SmallWindowWidth);
  LightenTexts(content.node);
  content.node.Set("name", "content");
  // Hangs in the top left corner and is cut to the screen's height less a margin above and below.
  // There is no scrolling here.
  Anchor(content.node, {0, 1}, {SmallWindowWidth, std::min(content.height, ScreenHeight - 2 * Margin)},
         {Margin, -Margin});
  return std::move(content.node);
}

/// A few words over the game, without a way to answer: a dark plate in the middle.
Json MakeNotice(const TemplateItems& items, const ClassDescription& window) {
  const float width = window.size.x > 0 ? window.size.x : NoticeWidth;
  Block content = MakeColumn(items, width - 2 * Margin);
  LightenTexts(content.node);
  CenterTexts(content.node);
  Json panel = Node("panel");
  AddSurface(panel, Tip, true);
  AddChild(panel, MakeBody(std::move(content.node), Margin, Margin));
  // Without a height in the description both limits are 0, and the plate is just as high as its
  // text and the margins.
  FitPanel(panel, width, content.height + 2 * Margin, window.size.y, window.size.y);
  return panel;
}

float PanelWidth(const TemplateItems& items, const ClassDescription& window) {
  // Fixed sizes come first, with full screen before a given width, and a nested description is
  // measured by its own rule. Only then do the items decide: one wide item gives the large window,
  // more than 8 items the medium one.
  if (window.fullScreen || window.size.x > 0) {
    return window.fullScreen ? ScreenWidth : window.size.x;
  }
  if (window.IsNested()) {
    return NestedPanelWidth(window);
  }
  if (std::ranges::any_of(items, &Item::IsWide)) {
    return LargeWindowWidth;
  }
  return items.size() > 8 ? MediumWindowWidth : SmallWindowWidth;
}

/// `menu`: more buttons than stand in one row.
Block MakeContent(const TemplateItems& items, const TemplateItems& menu, float width) {
  Block content = MakeColumn(items, width);
  // A question, or a few words above a menu.
  if (items.size() <= 2 &&
      std::ranges::all_of(items, [](const Item& item) { return item.role == WidgetRole::Text; })) {
    CenterTexts(content.node);
    FieldsOf(content.node, "VerticalLayoutGroup")
        ->Set("childAlignment", static_cast<int>(TextAnchor::MiddleCenter));
  }
  if (!menu.empty()) {
    Block grid = MakeGrid(menu, width, TextAnchor::UpperCenter);
    // The menu's height is added here by hand, since the estimate from MakeColumn knows nothing of
    // the grid.
    content.height += Gap + grid.height;
    AddChild(content.node, std::move(grid.node));
  }
  return content;
}

Json MakeFrame(const ClassDescription& window, float panelWidth, Json header, Block content,
               std::optional<Block> foot) {
  Json panel = Node("panel");
  AddSurface(panel, window.fullScreen ? Screen : Panel, true);
  // The body's insets: the header's height with a gap above, and below the margin, plus the footer
  // and another gap if there is one. FitPanel gets the same two values on top of the content's
  // height.
  const float top = HeaderHeight + InnerMargin;
  const float bottom = Margin + (foot ? foot->height + InnerMargin : 0);
  AddChild(panel, MakeBody(std::move(content.node), bottom, top));
  if (foot) {
    Span(AddChild(panel, std::move(foot->node)), {0, 0}, {1, 0},
         {Margin, Margin, -Margin, Margin + foot->height});
  }
  AddChild(panel, std::move(header));
  // A full-screen panel fills its parent and needs no fitting, so the estimated height does not
  // matter for it.
  if (window.fullScreen) {
    Stretch(panel);
  } else {
    const float listHeight = window.size.y > 0 ? window.size.y : ListWindowHeight;
    // The height of growing content says little about what will be in it, so the estimate is
    // raised to the height for lists.
    FitPanel(panel, panelWidth, std::max(content.height + top + bottom, content.grows ? listHeight : 0),
             window.size.y > 0 ? window.size.y : LeastWindowHeight, listHeight);
  }
  return panel;
}

Json MakePanel(TemplateItems items, const ClassDescription& window) {
  // Measured before the header and footer take their items, so the title and all buttons count
  // towards the number that makes a window wider.
  const float panelWidth = PanelWidth(items, window);
  const float width = panelWidth - 2 * Margin;
  Json header = MakeHeader(items, window);
  TemplateItems buttons = TakeAll(items, WidgetRole::Button);
  // Three buttons need 3 widths and 2 gaps. Counting a gap with each button and adding one Gap to
  // the room gives the same comparison without a special case for the last.
  const bool isMenu = static_cast<float>(buttons.size()) * (CellButtonWidth + Gap) > width + Gap;
  // The exchange leaves `buttons` empty, so that a menu does not appear a second time as the
  // footer in the next statement.
  Block content = MakeContent(items, isMenu ? std::exchange(buttons, {}) : TemplateItems(), width);
  return MakeFrame(window, panelWidth, std::move(header), std::move(content), MakeFooter(buttons));
}

/// `items`: what the description only names, such as the title and a close button of its own.
Json MakeNestedPanel(TemplateItems items, const ClassDescription& window) {
  const float panelWidth = PanelWidth(items, window);
  const float width = panelWidth - 2 * Margin;
  Json header = MakeHeader(items, window);
  NestedWindow nested = MakeNestedWindow(window, width);
  if (nested.header) {
    AddChild(header, std::move(*nested.header));
  }
  // What the header did not take is appended below the nested layout. Ordinary buttons are among
  // it, as the footer comes from the nested description alone.
  if (!items.empty()) {
    AddChild(nested.body.node, MakeColumn(items, width).node);
  }
  return MakeFrame(window, panelWidth, std::move(header), std::move(nested.body), std::move(nested.foot));
}

}  // namespace

Json DefaultWindow(const ClassDescription& description) {
  Json window = Node(description.name);
  Stretch(window);
  AddComponent(window, description.component->Name());
  const TemplateItems items = CollectItems(description);
  if (description.fullScreen) {
    // Added before everything else, so that it precedes the panel among the window's children.
    AddChild(window, MakeSceneBackground());
  }
  // This test comes first: plain windows and those on the scene's layers stay without a frame,
  // even if they have buttons.
  if (description.isPlain || IsInMask(description.layer, UIMediatorType::Hud | UIMediatorType::SceneUI)) {
    AddChild(window, description.IsNested() ? MakeNestedPlain(description) : MakePlain(items));
  } else if (description.IsNested() || HasButton(items) ||
             IsInMask(description.layer, UIMediatorType::Dialog | UIMediatorType::Popup)) {
    // Full-screen windows go without the block.
    if (description.layer == UIMediatorType::TopMostHud && !description.fullScreen) {
      AddChild(window, MakeTopmostBlock());
    }
    AddChild(window,
             description.IsNested() ? MakeNestedPanel(items, description) : MakePanel(items, description));
  } else {
    // Reached only by flat descriptions without any button, on layers other than those tested
    // above.
    AddChild(window, MakeNotice(items, description));
  }
  return window;
}

}  // namespace Brimwork
