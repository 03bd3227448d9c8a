// Follows a widget's size, as a label's background does.
#include "util/mesh/u2d_stretch.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "util/mesh/u2d_utils.h"

// Fits a target widget around a source widget in every late frame, with a margin on each side. The
// target first takes the source's rotation and the centre of the enlarged rectangle; only then is
// the rectangle measured in the target's own space, and the position corrected for its pivot.
REGISTER_COMPONENT(U2DStretch);

void U2DStretch::Describe(engine::ComponentDescription<U2DStretch>& type) {
  type.Field("source", &U2DStretch::m_Source);
  type.Field("left", &U2DStretch::m_Left);
  type.Field("right", &U2DStretch::m_Right);
  type.Field("bottom", &U2DStretch::m_Bottom);
  type.Field("top", &U2DStretch::m_Top);
  type.Field("target", &U2DStretch::m_Target);
}

void U2DStretch::OnBegin() {
  // A target that is already set wins over the search among the children.
  if (!m_Target) {
    m_Target = Object().GetInChildren<U2DWidgetMesh>(true);
  }
}

void U2DStretch::OnLateFrame() {
  if (!m_Source || !m_Target) {
    return;
  }
  const engine::Rect source = m_Source->rect();
  // Margins are in widget units: at 0.01 per unit, a left margin of 10 moves the edge by 0.1.
  const float unit = m_Source->pixelSize();
  const engine::Rect covered =
      engine::Rect::MinMax(source.XMin() - unit * m_Left, source.YMin() - unit * m_Bottom,
                           source.XMax() + unit * m_Right, source.YMax() + unit * m_Top);
  engine::Transform& place = m_Target->Place();
  place.SetRotation(m_Source->Place().Rotation());
  const auto corners = U2DUtils::CalculateRectCorners(covered);
  U2DUtils::TransformCorners(corners, m_Source->Place().LocalToWorld());
  // Corners 0 and 2 are opposite, so their mean is the centre.
  place.SetPosition((corners[0] + corners[2]) * 0.5f);

  U2DUtils::TransformCorners(corners, place.WorldToLocal());
  const float width = corners[2].x - corners[1].x;
  const float height = corners[1].y - corners[0].y;
  m_Target->SetWidth(width / m_Target->pixelSize());
  m_Target->SetHeight(height / m_Target->pixelSize());
  const engine::Vector2 pivot = m_Target->pivot();
  // A pivot of 0.5 needs no shift; at 0, a width of 2 gives -1.
  place.SetLocalPosition(place.LocalPosition() +
                         engine::Vector3(width * (pivot.x - 0.5f), height * (pivot.y - 0.5f), 0));
}
