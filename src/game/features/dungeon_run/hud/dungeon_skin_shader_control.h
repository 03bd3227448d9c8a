// DungeonSkinShaderControl: lets a figure's skin change while a buff lasts.
#pragma once

#include <string>
#include <vector>

#include "framework/core/brim_behaviour.h"

// Holds the settings of a fade and plays it forwards or backwards. Each direction starts at its
// fixed end, not at the current value: by default 0 to 1 in one second, then 1 to 0.
class DungeonSkinShaderControl : public BrimBehaviour {
 public:
  std::vector<Ref<engine::SceneObject>> targets;
  std::string propertyName = "_Reflect";

  void ChangeProperty() { Fade(_from, _to); }
  void ResetProperty() { Fade(_to, _from); }

  void Release() override {}
  static void Describe(engine::ComponentDescription<DungeonSkinShaderControl>& type);

 private:
  void Fade(float from, float to);

  float _from = 0;
  float _to = 1;
  float _duraton = 1;  // seconds
};
