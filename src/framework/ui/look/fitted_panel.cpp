// Sizes panels and their contents during the layout pass.
#include "framework/ui/look/fitted_panel.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "framework/ui/look/window_look.h"

namespace Brimwork {

// Fits heights and widths to the content and to the screen. In a window, ScrolledContent compares
// its preferred height with the view, lets the FittedPanel above it grow by the difference, and
// then decides from the view's new height whether to scroll. The contents remember what their last
// layout was based on; their OnLateFrame compares that with the present state and asks for a new
// layout when it differs.
REGISTER_COMPONENT(FittedPanel);
REGISTER_COMPONENT(ScreenWide);
REGISTER_COMPONENT(FillingContent);
REGISTER_COMPONENT(ScrolledContent);

namespace {

constexpr float MostSqueezing = 1.1f;  // a content that is only a little too high is pressed together

engine::RectTransform& RectOf(const engine::Transform& place) {
  return *engine::RectOf(place.Object());
}

}  // namespace

void FittedPanel::Describe(engine::ComponentDescription<FittedPanel>& type) {
  type.Field("leastHeight", &FittedPanel::leastHeight);
  type.Field("listHeight", &FittedPanel::listHeight);
}

void FittedPanel::Fit(float lacking, bool hasList) {
  engine::RectTransform& panel = RectOf(Place());
  // The highest demand since the panel was enabled wins, so a negative lack doesn't lower it. It
  // is kept without the cap below, and the height is rounded up to an even number, so that half of
  // it is whole: 681 becomes 682.
  _reached = std::max({_reached, panel.Size().y + lacking, hasList ? listHeight : 0, leastHeight});
  // Keeps the same distance to the parent's height that MostWindowHeight has to ScreenHeight,
  // however high the parent is.
  const float most =
      RectOf(*panel.Parent()).Size().y - (WindowLook::ScreenHeight - WindowLook::MostWindowHeight);
  // Edges on whole units.
  const float height = std::min(std::ceil(_reached / 2) * 2, std::max(most, WindowLook::LeastWindowHeight));
  if (panel.Size().y != height) {
    panel.SetSize({panel.Size().x, height});
  }
}

void ScreenWide::OnLateFrame() {
  engine::RectTransform& surface = RectOf(Place());
  const float shape =
      static_cast<float>(engine::Screen::Width()) / static_cast<float>(engine::Screen::Height());
  // The screen's width in layout units, taken from its shape, but at least the reference width.
  const float screen = std::max(WindowLook::ScreenWidth, WindowLook::ScreenHeight * shape);
  // Half of the excess goes to each side: a screen of 1600 over a parent of 1400 gives 100. A
  // parent wider than the screen gives 0.
  const float beside = std::max((screen - RectOf(*surface.Parent()).Size().x) / 2, 0.f);
  if (surface.OffsetMax().x != beside) {
    surface.SetOffsets({-beside, surface.OffsetMin().y}, {beside, surface.OffsetMax().y});
  }
}

void FillingContent::SetLayoutVertical() {
  engine::RectTransform& content = RectOf(Place());
  // This height and _wasEmpty are what OnLateFrame compares with, so both are noted at every
  // layout.
  _viewHeight = RectOf(*content.Parent()).Size().y;
  _wasEmpty = IsEmpty();
  const float wanted = engine::Layout::PreferredSize(content, 1);
  content.SetSize({content.Size().x, _wasEmpty ? std::max(wanted, _viewHeight) : wanted});
}

void FillingContent::OnLateFrame() {
  const bool hasOtherView = RectOf(*Place().Parent()).Size().y != _viewHeight;  // the screen has another size
  if (hasOtherView || IsEmpty() != _wasEmpty) {
    engine::Layout::MarkForRebuild(RectOf(Place()));
  }
}

void FillingContent::Describe(engine::ComponentDescription<FillingContent>& type) {
  type.Field("emptyHint", &FillingContent::_emptyHint);
}

bool ScrolledContent::HasButtons() const {
  // Without a foot this is true, like the initial _hadButtons, so the body's offsets stay as they
  // were described.
  return !_foot || std::ranges::any_of(_foot->Children(), &engine::SceneObject::ActiveSelf);
}

void ScrolledContent::OnLateFrame() {
  if (HasButtons() != _hadButtons) {
    engine::Layout::MarkForRebuild(RectOf(Place()));
  }
  FillingContent::OnLateFrame();
}

void ScrolledContent::Describe(engine::ComponentDescription<ScrolledContent>& type) {
  type.Base<FillingContent>();
  type.Field("foot", &ScrolledContent::_foot);
  type.Field("footRoom", &ScrolledContent::_footRoom);
}

void ScrolledContent::SetLayoutVertical() {
  engine::RectTransform& content = RectOf(Place());
  const engine::RectTransform& view = RectOf(*content.Parent());
  // The offsets move relative to where they are, so this may run only at a change, or the room
  // would add up. It also has to come before the view is measured.
  if (const bool hasButtons = HasButtons(); hasButtons != _hadButtons) {
    _hadButtons = hasButtons;
    engine::RectTransform& body = RectOf(*view.Parent());
    const engine::Vector2 taken(0, hasButtons ? _footRoom : -_footRoom);
    body.SetOffsets(body.OffsetMin() + taken, body.OffsetMax());
  }
  const float wanted = engine::Layout::PreferredSize(content, 1);
  if (auto* panel = Object().GetInParents<FittedPanel>()) {
    panel->Fit(wanted - view.Size().y, engine::Layout::FlexibleSize(content, 1) > 0);
  }
  // Read after Fit, since a higher panel can change the view's height.
  _viewHeight = view.Size().y;
  // In a view of 400, a content of 430 is pressed into 400, while one of 450 keeps its height and
  // scrolls.
  const bool isScrolling = wanted > _viewHeight * MostSqueezing;
  content.SetSize({content.Size().x, isScrolling ? wanted : _viewHeight});
  SetScrolling(isScrolling);
}

void ScrolledContent::SetScrolling(bool isScrolling) {
  const engine::SceneObject& view = Place().Parent()->Object();
  auto& scrollView = *view.Get<engine::ScrollView>();
  scrollView.SetEnabled(isScrolling);
  view.Get<engine::Mask>()->SetEnabled(isScrolling);
  scrollView.VerticalScrollbar()->Object().SetActive(isScrolling);
  // A content that was scrolled before would otherwise stay shifted, with no scrolling left to
  // bring it back.
  if (!isScrolling) {
    RectOf(Place()).SetAnchoredPosition(engine::Vector2(0));
  }
}

}  // namespace Brimwork
