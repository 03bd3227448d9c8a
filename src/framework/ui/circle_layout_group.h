// CircleLayoutGroup: places its children on a circle. Angles are degrees from the top, clockwise.
#pragma once

#include "engine/ui/layout.h"

namespace Brimwork {

// Keeps the settings of the circle and decides when the children are placed again. Each setter
// stores its value and marks the layout dirty, so several changes within a frame lead to one
// rebuild in OnFrame. The layout pass of the engine goes straight to RebuildLayout through
// SetLayoutVertical, and OnEnable asks for such a pass.
class CircleLayoutGroup : public engine::Component, public engine::ILayoutGroup {
 public:
  enum class LayoutDirection : int { clockwise = 0, anticlockwise = 1 };
  enum class LayoutPositionType : int { InOrder = 0, KeepInCenter = 1 };

  LayoutDirection Direction() const { return _direction; }
  void SetDirection(LayoutDirection value) { Change(_direction, value); }
  LayoutPositionType PositionType() const { return _positionType; }
  void SetPositionType(LayoutPositionType value) { Change(_positionType, value); }
  float Radio() const { return _radio; }
  void SetRadio(float value) { Change(_radio, value); }
  float PaddingAngle() const { return _paddingAngle; }
  void SetPaddingAngle(float value) { Change(_paddingAngle, value); }
  /// Of the first child, when they follow in order.
  float StartAngle() const { return _startAngle; }
  void SetStartAngle(float value) { Change(_startAngle, value); }
  /// Around which the children are spread otherwise.
  float CenterAngle() const { return _centerAngle; }
  void SetCenterAngle(float value) { Change(_centerAngle, value); }

  void RebuildLayout();
  int ActivedChildCount() const;

  // Empty because RebuildLayout sets x and y together; doing it here as well would place the
  // children twice.
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override { RebuildLayout(); }
  void OnEnable() override { engine::Layout::MarkForRebuild(static_cast<engine::RectTransform&>(Place())); }
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<CircleLayoutGroup>& type);

 private:
  // The mark is set even for an equal value, and new positions appear with the next OnFrame, not
  // at once.
  template <class T>
  void Change(T& setting, T value) {
    setting = value;
    _layoutDirty = true;
  }

  LayoutDirection _direction = LayoutDirection::clockwise;
  LayoutPositionType _positionType = LayoutPositionType::InOrder;
  float _radio = 200;
  float _paddingAngle = 20;
  float _startAngle = 0;
  float _centerAngle = 0;
  bool _layoutDirty = false;
};

}  // namespace Brimwork
