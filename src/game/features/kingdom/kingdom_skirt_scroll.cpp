// Places a strip and scrolls its texture.
#include "game/features/kingdom/kingdom_skirt_scroll.h"

#include <cmath>

#include "engine/scene/transform.h"
#include "engine/time.h"

REGISTER_COMPONENT(KingdomSkirtScroll);

void KingdomSkirtScroll::Describe(engine::ComponentDescription<KingdomSkirtScroll>& type) {
  type.Field("speed", &KingdomSkirtScroll::m_Speed);
  type.Field("layer", &KingdomSkirtScroll::m_Layer);
}

// Puts the strip's centre on the middle of one edge and half its height off the map's plane, so
// that one long side touches the map. For a rect from (0, 0) of 100 by 100 and height 8, BOTTOM
// gives (50, 100, -4).
void KingdomSkirtScroll::SetKingdom(const engine::Rect& kingdomRect, float height, Boundary boundary) {
  const auto stand = [&](engine::Vector2 share, engine::Vector3 rotation) {
    Place().SetLocalPosition({kingdomRect.Min() + kingdomRect.Size() * share, -height * 0.5f});
    Place().SetLocalEulerAngles(rotation);
    Place().SetLocalScale({kingdomRect.width, height, 1});
  };
  if (boundary == Boundary::BOTTOM) stand({0.5f, 1}, {-90, 0, 0});
  if (boundary == Boundary::TOP) stand({0.5f, 0}, {-90, 0, 0});
  if (boundary == Boundary::LEFT) stand({0, 0.5f}, {0, -90, 90});
  if (boundary == Boundary::RIGHT) stand({1, 0.5f}, {0, -90, 90});
  m_UVScale = kingdomRect.width / height;
  // The layer may not have been looked up yet when the kingdom is set; OnBegin keeps one that is
  // already there.
  OnBegin();
  if (m_Layer) m_Layer->OwnMaterial().mainTextureScale = {m_UVScale, 1};
}

void KingdomSkirtScroll::OnBegin() {
  if (!m_Layer) m_Layer = Get<engine::MeshRenderer>();
}

void KingdomSkirtScroll::OnFrame() {
  // fmod keeps the offset smaller in size than m_UVScale, so it doesn't lose precision over a long
  // session.
  m_CurrentOffset0 = std::fmod(m_CurrentOffset0 - m_Speed * engine::Time::Delta(), m_UVScale);
  if (m_Layer) m_Layer->OwnMaterial().mainTextureOffset = {0, m_CurrentOffset0};
}
