// UIButton: a button that shrinks a little while it is pressed.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/button.h"

namespace Brimwork {

class UIButton : public engine::Button {
 public:
  float scaleFactor = 0.95f;
  float scaleDuration = 0.018f;

  /// To be called after the button has been given another scale.
  void OnScaleChanged();

  void OnAwake() override;
  void OnDisable() override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<UIButton>& type);

 private:
  void ScaleTo(float factor);

  engine::Vector3 _originScale{1};
  engine::Tween _tween;
};

}  // namespace Brimwork
