// KingdomSkirtScroll: lets the texture of a strip along a kingdom's edge flow.
#pragma once

#include "engine/rect.h"
#include "engine/render/mesh_renderer.h"

class KingdomSkirtScroll : public engine::Component {
 public:
  enum class Boundary { BOTTOM = 0, TOP = 1, LEFT = 2, RIGHT = 3 };

  /// Stands the strip, a square of one unit, along one edge.
  void SetKingdom(const engine::Rect& kingdomRect, float height, Boundary boundary);

  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<KingdomSkirtScroll>& type);

 private:
  float m_Speed = 1;
  Ref<engine::MeshRenderer> m_Layer;
  float m_CurrentOffset0 = 0;
  float m_UVScale = 1;
};
