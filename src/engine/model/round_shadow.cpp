// The one disc that all round shadows show. It needs no texture, so they share a draw call.
#include "engine/model/round_shadow.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/transform.h"

namespace engine {

REGISTER_COMPONENT(RoundShadow);

namespace {

/// Of radius 1: black in its inner part, fading towards the rim.
MeshBuilder MakeShadowDisc() {
  constexpr int corners = 12;
  constexpr float core = 0.55f;
  constexpr float lift = 0.02f;  // above a solid ground
  constexpr Color32 black{0, 0, 0, 255};
  MeshBuilder disc;
  for (int i = 0; i < corners; ++i) {
    const float angle = static_cast<float>(i) * 360 / corners * DegreesToRadians;
    const Vector3 outwards(std::cos(angle), 0, std::sin(angle));
    disc.AddVertex(outwards * core + up * lift, black, {});
    disc.AddVertex(outwards + up * lift, {0, 0, 0, 0}, {});
    const int inner = 2 * i;
    const int next = (inner + 2) % (2 * corners);
    disc.AddTriangle(inner, inner + 1, next + 1);
    disc.AddTriangle(inner, next + 1, next);
    if (i > 0 && next != 0) {
      disc.AddTriangle(0, inner, next);
    }
  }
  return disc;
}

}  // namespace

void RoundShadow::Describe(ComponentDescription<RoundShadow>& type) {
  type.Base<SceneRenderer>();
  type.Field("radius", &RoundShadow::radius);
  type.Field("stretch", &RoundShadow::stretch);
  type.Field("strength", &RoundShadow::strength);
}

void RoundShadow::Draw(DrawList& list) {
  static const MeshBuilder disc = MakeShadowDisc();
  DrawItem item = MakeItem();
  item.matrix = glm::scale(item.matrix, {radius, 1, radius * stretch});
  item.vertices = disc.Vertices();
  item.indices = disc.Indices();
  item.alpha = strength;
  list.Add(item);
}

Bounds RoundShadow::WorldBounds() const {
  return Transformed({Vector3(0), {radius, 0, radius * stretch}}, Place().LocalToWorld());
}

}  // namespace engine
