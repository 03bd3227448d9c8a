// Follows a widget after all widgets have taken their size.
#include "util/mesh/u2d_anchor.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "util/mesh/u2d_utils.h"

REGISTER_COMPONENT(U2DAnchor);

void U2DAnchor::Describe(engine::ComponentDescription<U2DAnchor>& type) {
  type.Field("source", &U2DAnchor::m_Source);
  type.Field("side", &U2DAnchor::m_Side);
}

void U2DAnchor::OnLateFrame() {
  if (!m_Source) {
    return;
  }
  const auto corners = U2DUtils::CalculateRectCorners(m_Source->rect());
  U2DUtils::TransformCorners(corners, m_Source->Place().LocalToWorld());
  // Each side lies half-way between two corners; for a corner both are the same.
  enum { LowerLeft, UpperLeft, UpperRight, LowerRight };
  constexpr std::pair<size_t, size_t> Ends[] = {
      {LowerLeft, LowerLeft},   {LowerLeft, UpperLeft},   {UpperLeft, UpperLeft},
      {UpperLeft, UpperRight},  {UpperRight, UpperRight}, {UpperRight, LowerRight},
      {LowerRight, LowerRight}, {LowerLeft, LowerRight},  {LowerLeft, UpperRight}};
  const auto [from, to] = Ends[static_cast<size_t>(m_Side)];
  Place().SetRotation(m_Source->Place().Rotation());
  Place().SetPosition((corners[from] + corners[to]) * 0.5f);
}
