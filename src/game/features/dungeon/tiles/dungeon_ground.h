// DungeonGround: the floor plane below a maze, with its surroundings.
#pragma once

#include "framework/core/brim_behaviour.h"

class DungeonGround : public BrimBehaviour {
 public:
  float size = 0;          // of a side of the maze, in units of the scene
  float textureSize = 40;  // that the floor's picture covers

  /// Puts the plane below the maze and eight copies around it.
  void SetData(float mazeSize);
  void Clear();
  void Release() override { Clear(); }
  void OnAwake() override;
  static void Describe(engine::ComponentDescription<DungeonGround>& type);

 private:
  Ref<engine::Transform> _scaleRoot;
  Ref<engine::SceneObject> _center;
  std::vector<Ref<engine::SceneObject>> _gameObjects;
};
