// Looks of lines and corners.
#include "game/ui/topology/topology_elements.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/prefab_path_constant.h"
#include "util/ui/brim_gui_utils.h"

// Binds the line and corner parts to the bright and dull images of their prefabs, and gives lines
// a length, a turn and an effect of their own.
REGISTER_PART(TopologyUILine);
REGISTER_PART(InflectionPoint);

void TopologyUILine::Describe(WindowDescription<Self>& part) {
  part.Size(200, 10).Prefab(PrefabPathConstant::CHILD_TREE_LINE_ITEM);
  part.Bind(FIELD(_offImage), "p_line_off");
  part.Bind(FIELD(_image), "p_line_on");
  part.Bind(FIELD(_effect), "p_line_effect").Optional();
}

void TopologyUILine::ResetScaleX(float scale) {
  const engine::Vector3 old = Place().LocalScale();
  Place().SetLocalScale({scale, old.y, old.z});
}

void TopologyUILine::ResetRotate(float degrees) {
  // Adds to the angle that is already there, so two calls with 90 turn the line by 180;
  // ResetScaleX replaces the x scale instead.
  Place().SetLocalEulerAngles(Place().LocalEulerAngles() + engine::Vector3(0, 0, degrees));
}

void TopologyUILine::LightUp() {
  BrimUtils::SetVisible(_effect, true);
}

void TopologyUILine::TakeOff() {
  BrimUtils::SetVisible(_effect, false);
}

void InflectionPoint::Describe(WindowDescription<Self>& part) {
  part.Size(14, 14).Prefab(PrefabPathConstant::CHILD_TREE_DOT_ITEM);
  part.Bind(FIELD(_offImage), "p_dot_off");
  part.Bind(FIELD(_image), "p_dot_on");
}
