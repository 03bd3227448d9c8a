// The flights, and the bounce of the icon that they hit.
#include "game/features/hud/resource_flight.h"

#include <glm/geometric.hpp>

#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/hud/shooter.h"

using engine::Vector3;

// Sends up to five effects from a place in the city to an icon of the interface and makes the icon
// bounce at each hit. ResourceFlight::Start checks its input and starts Fan, which spaces out the
// shots; Shoot gives each loaded effect a Shooter on the icon, and its onFinished cleans up.
// Flight positions are local to the icon's parent, and MiddleOf gives the target there whatever
// the icon's pivot is.
Vector3 MiddleOf(const engine::SceneObject& widget) {
  return widget.Place().LocalPosition() + Vector3(engine::RectOf(widget)->GetRect().Center(), 0);
}

namespace {

/// The running bounce of an icon and the scale that it had before the first one.
class IconBounce : public BrimBehaviour {
 public:
  void Start() {
    // A hit during a bounce starts over from the first scale, so quick hits do not add up.
    if (_originalScale) {
      _tween.Stop();
      Place().SetLocalScale(*_originalScale);
    } else {
      _originalScale = Place().LocalScale();
      // Taken before the pivot moves, since the rect's centre is measured from the pivot. At scale
      // 1, a 100 by 100 icon at (0, 0) with its pivot in the lower left corner moves to (50, 50)
      // and looks unmoved.
      const Vector3 middle = MiddleOf(Object());  // it grows to all sides
      engine::RectOf(Object())->SetPivot(engine::Vector2(0.5f));
      Place().SetLocalPosition(middle);
      if (auto* picture = Get<engine::Graphic>()) {
        picture->SetVerticesDirty();  // it is drawn round its pivot
      }
    }
    _tween = engine::PunchScale(Place(), *_originalScale * 1.2f, 0.2f, 10, 1);
  }
  void Release() override {}

 private:
  std::optional<Vector3> _originalScale;
  engine::Tween _tween;
};

/// A place of the city as it is seen, below the icon's parent.
Vector3 StartPoint(const engine::SceneObject& icon, const Vector3& from) {
  const engine::Camera* city = SceneRefer::CityScene()->EngineCamera();
  const Ref<engine::Camera> interface = UIManager::Instance().UICamera();
  // The viewport links the two cameras: the point keeps its place on the screen while it changes
  // worlds.
  const Vector3 seen = interface->ViewportToWorld(city->WorldToViewport(from));
  const Vector3 start = icon.Place().Parent()->ToLocal(seen);
  return {start.x, start.y, -1};
}

void Shoot(const ResourceFlight& flight, const Ref<engine::SceneObject>& icon, const std::string& effect,
           const Vector3& start, const Vector3& direction) {
  VisualEffectManager::Instance().Create(
      effect, PoolUsage::CITY, icon->Place().Parent(),
      [flight, icon, start, direction](bool success, IVisualEffect* made) {
        auto* component = dynamic_cast<engine::Component*>(made);
        if (!success || component == nullptr) {
          return;
        }
        // The icon can be gone by the time the effect is ready, which then has to be given back
        // here.
        if (!icon) {
          VisualEffectManager::Instance().Destroy(made);
          return;
        }
        component->Place().SetLocalPosition(start);
        // A new one for each shot, because several can be in the air at once.
        auto& shooter = icon->Add<Shooter>();
        Shooter::ShooterPara para;
        para.go = &component->Object();
        para.begin = start;
        para.end = MiddleOf(*icon);
        para.initspeed = glm::normalize(direction);
        para.absorbBaseSpeed = flight.absorbBaseSpeed;
        para.absorbAcceleration = flight.absorbAcceleration;
        para.speedFactor = flight.speedFactor;
        para.reductionTime = flight.reductionTime;
        para.onFinished = [made, icon, shooter = Ref<Shooter>(&shooter)] {
          VisualEffectManager::Instance().Destroy(made);
          BounceIcon(*icon);
          engine::Destroy(shooter);
        };
        shooter.Shoot(std::move(para), 0);
      },
      false);
}

// Takes its arguments by value, as the routine outlives the call that started it.
engine::Routine Fan(ResourceFlight flight, Ref<engine::SceneObject> icon, std::string effect, Vector3 from) {
  const Vector3 start = StartPoint(*icon, from);
  const Vector3 base = MiddleOf(*icon) - start;
  for (int i = 0; i < 5; ++i) {
    // Integer division pairs the shots, each pair 10 degrees wider: the angles are -5, 5, -15, 15
    // and -25.
    const float angle = static_cast<float>(i / 2 * 10 + 5) * (i % 2 == 0 ? -1.f : 1.f);
    NLogger::Log("[DebugInfo]PlayCollectionEffect path {0}, Shoot beginpos ({1}, {2}, {3})", effect, start.x,
                 start.y, start.z);
    if (icon) {
      Shoot(flight, icon, effect, start, engine::Euler({0, 0, angle}) * base);
    }
    co_await engine::Seconds(flight.timeInterval);
  }
}

}  // namespace

void BounceIcon(engine::SceneObject& icon) {
  // One IconBounce for each icon, or a second one could take a scale in mid-bounce for the
  // original.
  icon.GetOrAdd<IconBounce>().Start();
}

void ResourceFlight::Start(const Ref<engine::SceneObject>& icon, const std::string& effect,
                           const Vector3& from) const {
  if (icon && SceneRefer::CityScene()->EngineCamera() != nullptr) {
    CoroutineManager::Start(Fan(*this, icon, effect, from));
  }
}
