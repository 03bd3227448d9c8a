// The steps of a flight.
#include "game/features/hud/shooter.h"

#include <glm/geometric.hpp>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"

using engine::Vector3;

REGISTER_COMPONENT(Shooter);

// Needs a non-null para.go, because the flight starts from where that object stands at the call.
// The delay counts from the call too. A second call replaces the flight under way.
void Shooter::Shoot(ShooterPara para, float delay) {
  sp = std::move(para);
  currentSpeed = sp.initspeed * sp.speedFactor;
  currentPos = sp.go->Place().LocalPosition();
  rTime = sp.reductionTime;
  abSpeed = sp.absorbBaseSpeed;
  _shootBeginTime = engine::Time::Now();
  _delayTime = delay;
  _canShoot = true;
}

void Shooter::OnFrame() {
  if (!_canShoot || engine::Time::Now() - _shootBeginTime < _delayTime) {
    return;
  }
  // An object that is gone ends the flight without a call of onFinished.
  if (!sp.go) {
    _canShoot = false;
    return;
  }
  const float delta = engine::Time::Delta();
  engine::Transform& place = sp.go->Place();
  const Vector3 before = place.LocalPosition();
  abSpeed += sp.absorbAcceleration * delta;
  const Vector3 way = sp.end - before;
  const float length = glm::length(way);
  rTime = std::max(rTime - delta, 0.f);
  currentSpeed *= rTime;
  // Without the test for length, an object already at the end would divide by zero.
  currentPos += (currentSpeed + (length > 0 ? way / length * abSpeed : Vector3(0))) * delta;
  // Above zero, the old and the new place lie on the same side of the end, so the flight goes on.
  // With the end at 10, a step from 9 to 11 gives 1 * -1 = -1 and counts as landed, so a long
  // frame can't carry the object past its goal.
  if (glm::dot(currentPos - sp.end, before - sp.end) > 0) {
    place.SetLocalPosition(currentPos);
    return;
  }
  // Landing puts the object at its parent's origin, not at sp.end.
  place.SetLocalPosition(Vector3(0));
  _canShoot = false;
  sp.onFinished();
}
