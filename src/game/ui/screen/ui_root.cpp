// Scales the UI to the screen.
#include "game/ui/screen/ui_root.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/canvas.h"

// Keeps the UI in proportion to the screen. UIRoot sets the canvas scale from the reference size,
// again whenever the screen's size changes. UICanvasScaler finds that root among its parents and
// fits its own rectangle to the root's area in every late frame.
REGISTER_COMPONENT(UIRoot);
REGISTER_COMPONENT(UICanvasScaler);

void UIRoot::Describe(engine::ComponentDescription<UIRoot>&) {}

void UICanvasScaler::Describe(engine::ComponentDescription<UICanvasScaler>& type) {
  type.Field("type", &UICanvasScaler::Type);
}

void UIRoot::OnLateFrame() {
  if (engine::Screen::Width() != _width || engine::Screen::Height() != _height) {
    OnResize();
  }
}

void UIRoot::OnResize() {
  Place().SetPosition({10000, 10000, 0});  // far from everything in the scenes
  _width = engine::Screen::Width();
  _height = engine::Screen::Height();
  if (auto* scaler = Get<engine::CanvasScaler>()) {
    scaler->uiScaleMode = engine::CanvasScaler::ScaleMode::ConstantPixelSize;
    // The smaller ratio wins, so the whole reference area stays visible. A screen of 2400 x 1080
    // gives 1.875 and 1.5, hence 1.5.
    scaler->SetScaleFactor(
        std::min(static_cast<float>(_width) / referenceWidth, static_cast<float>(_height) / referenceHeight));
  }
}

void UICanvasScaler::OnResize() {
  if (!_root) {
    _root = Object().GetInParents<UIRoot>(true);
  }
  auto* rect = engine::RectOf(Object());
  const auto* area = _root ? engine::RectOf(_root->Object()) : nullptr;
  const auto width = static_cast<float>(engine::Screen::Width());
  const auto height = static_cast<float>(engine::Screen::Height());
  if (width <= 0 || height <= 0 || !rect || !area) {
    return;
  }
  rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect->SetPivot({0.5f, 0.5f});
  rect->SetAnchoredPosition({0, 0});
  if (Type != ScaleType::Width && Type != ScaleType::Height) {
    return;
  }
  const int axis = Type == ScaleType::Width ? 0 : 1;
  const engine::Vector2 screen(width, height);
  const engine::Vector2 reference(UIRoot::referenceWidth, UIRoot::referenceHeight);
  // For 1024 x 768 and ScaleType::Height this gives 960 x 720. If the root's area is 1280 x 960,
  // the scale below is 960 / 720 = 1.33, and the rectangle covers 1280 x 960.
  const engine::Vector2 size = screen * reference[axis] / screen[axis];
  const float scale = area->Size()[axis] / reference[axis];
  // Both anchors are at the centre, so the size delta is the size itself.
  rect->SetSizeDelta(size);
  rect->SetLocalScale(engine::Vector3(scale));
}
