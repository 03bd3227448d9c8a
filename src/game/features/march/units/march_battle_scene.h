// A march's beast fights on the map with the skills and effects of the battle's actors. Nothing is hit: the
// server has decided the result.
#pragma once

#include "game/features/battle/actors/actor_animation.h"
#include "game/features/battle/actors/actor_renderer.h"
#include "game/features/battle/ai/base_ai.h"
#include "game/features/battle/scene/base_scene.h"

/// Lies on the beast's own model.
class MarchBattleActor : public BaseActor {
 public:
  BaseAI& baseAI() const override { return *_baseAI; }
  void OnAttack(engine::Vector3, const SkillData&, const ActorData&) override {}
  void OnGodKill(bool) override {}
  /// Also takes its components off the model, which goes back to its pool.
  void Release() override;

  /// Starts the last of its common skills.
  void Strike(engine::Vector3 target);
  bool IsSkillEnd() const { return SkillSystem().IsSkillEnd(); }

  void OnAwake() override;
  void OnBegin() override;
  void OnFrame() override;

 private:
  Ref<ActorAnimation> _animation;
  Ref<ActorRenderer> _renderer;
  Ref<BaseAI> _baseAI;
  bool _isReady = false;
};

/// Lies on the root of a fighting formation.
class MarchBattleScene : public BaseScene {
 public:
  MarchBattleActor* CreateActor(const std::string& configID, engine::SceneObject* inst) override;
  GameObjectCreateHelper& GetCreateHelper() override { return _helper; }

 private:
  int64_t IdStart = 0;  // numbers the actors
  GameObjectCreateHelper _helper;
};
