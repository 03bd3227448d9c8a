// Shooter: flies an object to a point, with a kick to the side that dies out while the pull towards the end
// grows.
#pragma once

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "framework/core/brim_behaviour.h"

class Shooter : public BrimBehaviour {
 public:
  struct ShooterPara {
    Ref<engine::SceneObject> go;
    // Places and velocities below the object's parent.
    engine::Vector3 begin{0};
    engine::Vector3 end{0};
    engine::Vector3 initspeed{0};
    Delegate<void()> onFinished;
    float absorbBaseSpeed = 0;     // of the pull
    float absorbAcceleration = 0;  // its growth for each second
    float speedFactor = 20;        // of the kick
    float reductionTime = 1;       // seconds in which the kick dies out
  };

  void Shoot(ShooterPara para, float delay);
  void Release() override {}
  void OnFrame() override;

 private:
  ShooterPara sp;
  engine::Vector3 currentPos{0};
  float abSpeed = 0;
  engine::Vector3 currentSpeed{0};
  float rTime = 0;
  float _shootBeginTime = 0;
  float _delayTime = 0;
  bool _canShoot = false;
};
