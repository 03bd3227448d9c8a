// Segments and marks of progress bars.
#include "framework/ui/progress_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/slider.h"

namespace Brimwork {

// Shows progress in whole steps. ProgressBar collects its segments once on awaking and then
// switches them on or off. CalibrationProgressBar shows value over division on a slider and spaces
// copies of one mark in a layout; a new division changes both, a new value only the slider.
REGISTER_COMPONENT(ProgressBar);
REGISTER_COMPONENT(CalibrationProgressBar);

void ProgressBar::Describe(engine::ComponentDescription<ProgressBar>& type) {
  type.Field("RootLayout", &ProgressBar::RootLayout);
}

void ProgressBar::OnAwake() {
  if (!RootLayout) {
    RootLayout = Object().GetInChildren<engine::LayoutGroup>(true);
  }
  for (const auto& child : RootLayout ? RootLayout->Place().Children() : Place().Children()) {
    _allChildren.emplace_back(child.get());
  }
}

void ProgressBar::SetValue(float value) {
  // Rounded down, so a segment shows only once it is full: 10 segments at 0.57 give 5. Values
  // above 1 show all, those below 0 none.
  const auto shown = static_cast<int>(std::floor(static_cast<float>(_allChildren.size()) * value));
  for (int i = 0; i < static_cast<int>(_allChildren.size()); ++i) {
    if (_allChildren[static_cast<size_t>(i)]) {
      _allChildren[static_cast<size_t>(i)]->SetActive(i < shown);
    }
  }
}

void CalibrationProgressBar::Describe(engine::ComponentDescription<CalibrationProgressBar>& type) {
  type.Field("slider", &CalibrationProgressBar::slider);
  type.Field("divider", &CalibrationProgressBar::divider);
  type.Field("layout", &CalibrationProgressBar::layout);
  type.Field("division", &CalibrationProgressBar::_division);
}

void CalibrationProgressBar::OnEnable() {
  CalculateProgress();
  GenerateDivisions();
}

void CalibrationProgressBar::SetDivision(int division) {
  // CalculateProgress divides by the division, so 0 or less becomes 1.
  division = std::max(division, 1);
  if (_division != division) {
    _division = division;
    CalculateProgress();
    GenerateDivisions();
  }
}

void CalibrationProgressBar::SetValue(int value) {
  if (_value != value) {
    _value = value;
    CalculateProgress();
  }
}

void CalibrationProgressBar::CalculateProgress() {
  if (slider) {
    // A value of 3 in 5 parts gives 0.6, and 7 in 5 stays at 1.
    slider->SetValue(std::clamp(static_cast<float>(_value) / static_cast<float>(_division), 0.f, 1.f));
  }
}

void CalibrationProgressBar::GenerateDivisions() {
  if (!layout) {
    return;
  }
  // Walks a copy, since taking a mark from its parent changes the list of children.
  for (const auto& mark : std::vector(layout->Place().Children())) {
    mark->Place().SetParent(nullptr);
    engine::Destroy(Ref<engine::SceneObject>(mark.get()));
  }
  if (!divider || _division == 1) {
    return;
  }
  for (int i = 1; i < _division; ++i) {
    engine::SceneObject& mark = engine::Instantiate(*divider, &layout->Place());
    mark.SetLayer(Object().Layer(), true);
    mark.SetActive(true);
  }
  const float width = engine::RectOf(layout->Object())->Size().x;
  const float markWidth = engine::RectOf(*divider)->Size().x;
  const auto parts = static_cast<float>(_division);
  // From one mark to the next is the width of one part: with a width of 400, marks of 4 and 5
  // parts, the spacing is (400 - 20) / 5 = 76, and 76 + 4 = 80.
  layout->SetSpacing((width - markWidth * parts) / parts);
}

}  // namespace Brimwork
