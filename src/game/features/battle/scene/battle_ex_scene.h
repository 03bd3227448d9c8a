// BattleExScene: the game's scene for replays. Each one gets a fresh copy of the template "battleScene".
#pragma once

#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/scene_manager.h"

class BattleScene;
class BattleSceneCamera;

class BattleExScene : public BrimObject, public IScene {
 public:
  void EnterScene(const std::any& para) override;
  void ExitScene(const std::any& para) override;
  bool Visible() const override { return _ready; }

  bool IsReady() const { return _ready; }
  // Null outside a replay.
  BattleScene* Field() const;
  BattleSceneCamera* MainCamera() const;
  engine::Transform* Center() const;

  /// Goes back to the game's state from which the replay was started, and opens the clouds when its scene is
  /// there. The clouds must be closed.
  static void Leave();

 private:
  void OnCreated(engine::SceneObject* instance);

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _battleInstance;
  Ref<BattleScene> _battleScene;
  Ref<BattleSceneCamera> _camera;
  bool _ready = false;
};
