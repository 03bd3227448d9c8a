// The battle scene's camera, and what turns towards it.
#include "framework/core/animation/scene_cameras.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace Brimwork {

REGISTER_COMPONENT(BattleCamera);
REGISTER_COMPONENT(LookAtCamera);

void BattleCamera::OnAwake() {
  _Instance = this;
  _camera = Get<engine::Camera>();
}

void LookAtCamera::OnLateFrame() {
  engine::Camera* camera = _focusCamera.Get();
  if (camera == nullptr && BattleCamera::Instance() != nullptr) {
    camera = BattleCamera::Instance()->camera();
  }
  if (camera == nullptr || _turned == Turned{camera, camera->Place().Revision(), Place().Revision()}) {
    return;
  }
  Place().SetRotation(camera->Place().Rotation());
  Place().LocalToWorld();  // only once its place was read, the next change counts
  camera->Place().LocalToWorld();
  _turned = {camera, camera->Place().Revision(), Place().Revision()};
}

}  // namespace Brimwork
