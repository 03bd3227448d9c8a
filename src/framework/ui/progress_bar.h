// Progress in whole steps: a bar of segments, and a slider with marks.
#pragma once

#include <vector>

#include "engine/scene/transform.h"
#include "engine/ui/widgets_fwd.h"

namespace Brimwork {

class ProgressBar : public engine::Component {
 public:
  /// Holds the segments.
  Ref<engine::LayoutGroup> RootLayout;

  /// Shows that share of the segments, 0..1.
  void SetValue(float value);

  void OnAwake() override;
  static void Describe(engine::ComponentDescription<ProgressBar>& type);

 private:
  std::vector<Ref<engine::SceneObject>> _allChildren;
};

/// For values counted in whole steps.
class CalibrationProgressBar : public engine::Component {
 public:
  Ref<engine::Slider> slider;
  Ref<engine::SceneObject> divider;  // what the marks are copied from
  Ref<engine::HorizontalLayoutGroup> layout;

  int Division() const { return _division; }
  void SetDivision(int division);
  int Value() const { return _value; }
  void SetValue(int value);

  void OnEnable() override;
  static void Describe(engine::ComponentDescription<CalibrationProgressBar>& type);

 private:
  void CalculateProgress();
  void GenerateDivisions();

  int _division = 1;
  int _value = 0;
};

}  // namespace Brimwork
