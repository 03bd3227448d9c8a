// Taps on the ground.
#include "game/features/city/city_terrain.h"

#include "engine/scene/component_type.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"

// Makes the ground marker known as a component, and answers a tap with one event, whichever object
// was hit.
REGISTER_COMPONENT(CityTerrainMarker);

void CityTerrain::OnClick(engine::SceneObject&) {
  RaiseEvent(EventConstant::TOUCH_CIRCLE_CLOSE);
}
