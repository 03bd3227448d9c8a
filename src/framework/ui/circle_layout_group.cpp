// Children on a circle.
#include "framework/ui/circle_layout_group.h"

#include <cmath>

#include "engine/scene/component_type.h"

namespace Brimwork {

// Places the children that take part at equal angles around the circle. TakesPart decides both for
// the count and for the placing, so the two agree; inactive children and those with an active wish
// to be ignored leave no gap. A changed setting waits as a dirty flag until OnFrame, which clears
// the flag and rebuilds.
REGISTER_COMPONENT(CircleLayoutGroup);

namespace {

bool TakesPart(const engine::SceneObject& child) {
  if (!child.ActiveSelf()) {
    return false;
  }
  for (const engine::ILayoutIgnorer* ignorer : child.GetAll<engine::ILayoutIgnorer>()) {
    if (ignorer->IgnoreLayout()) {
      return false;
    }
  }
  return true;
}

}  // namespace

int CircleLayoutGroup::ActivedChildCount() const {
  int count = 0;
  for (const auto& child : Place().Children()) {
    count += TakesPart(*child) ? 1 : 0;
  }
  return count;
}

void CircleLayoutGroup::RebuildLayout() {
  const float step = _direction == LayoutDirection::clockwise ? _paddingAngle : -_paddingAngle;
  float angle = 0;
  if (_positionType == LayoutPositionType::InOrder) {
    angle = _startAngle;
  } else if (_positionType == LayoutPositionType::KeepInCenter) {
    // Three children with a step of 20 around 0 stand at -20, 0 and 20; a single one stands at the
    // centre angle itself.
    angle = _centerAngle - step * static_cast<float>(ActivedChildCount() - 1) * 0.5f;
  }
  for (const auto& child : Place().Children()) {
    if (TakesPart(*child)) {
      const float radians = angle * engine::DegreesToRadians;
      // Sine for x and cosine for y put angle 0 at the top, at (0, radio).
      child->Place().SetLocalPosition({std::sin(radians) * _radio, std::cos(radians) * _radio, 0});
      angle += step;
    }
  }
}

void CircleLayoutGroup::OnFrame() {
  if (_layoutDirty) {
    _layoutDirty = false;
    RebuildLayout();
  }
}

void CircleLayoutGroup::Describe(engine::ComponentDescription<CircleLayoutGroup>& type) {
  type.Field("direction", &CircleLayoutGroup::_direction);
  type.Field("positionType", &CircleLayoutGroup::_positionType);
  type.Field("radio", &CircleLayoutGroup::_radio);
  type.Field("paddingAngle", &CircleLayoutGroup::_paddingAngle);
  type.Field("startAngle", &CircleLayoutGroup::_startAngle);
  type.Field("centerAngle", &CircleLayoutGroup::_centerAngle);
}

}  // namespace Brimwork
