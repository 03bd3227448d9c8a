// BaseScene: all that actors know of the scene in which they fight, be it a replay or a march's fight on the
// map. What a scene doesn't override, it doesn't have.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/brim_behaviour.h"

class BaseActor;
class BattleController;
class GridSystem;
class Troop;

class BaseScene : public BrimBehaviour {
 public:
  static constexpr const char* LogChannel = "BattleScene";

  void Release() override {}

  /// The actor of a row of ActorTypeData, null without that row. A scene may put it on the object `inst`.
  virtual BaseActor* CreateActor(const std::string& configID, engine::SceneObject* inst) = 0;
  virtual void DestroyActor(BaseActor& actor);
  /// Makes the actors' models.
  virtual GameObjectCreateHelper& GetCreateHelper() = 0;

  virtual GridSystem* GetGrid() { return nullptr; }
  virtual BattleController* GetController() { return nullptr; }
  virtual std::span<const Ref<Troop>> GetAllTroops() const { return {}; }
  virtual engine::Transform* GetTagPoint(const std::string& /*tag*/, int32_t /*camp*/) const {
    return nullptr;
  }
  virtual void PlaySound(int32_t /*soundId*/) {}

  /// The fight may begin.
  virtual bool IsReady() const { return false; }
  virtual bool IsEnd() const { return false; }
  virtual bool Released() const { return false; }

  /// The speed of battle time, and a frame's length in it.
  virtual float TimeScale() const { return 1; }
  float DeltaTime() const { return engine::Time::Delta() * TimeScale(); }
  /// Real seconds for each second of battle time.
  float TimeMultiple() const { return 1 / TimeScale(); }

  /// The living troops of the class that is attacked first, among those of all camps but this one.
  std::vector<Troop*> ForemostEnemiesOf(int32_t camp) const;
};
