// Behaviours for the templates of any scene: one loads an effect below its object, one animates a shader's
// value.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/assets/visual_effect.h"

class EffectLoader : public engine::Component {
 public:
  std::string effect;
  bool createAtStart = true;

  void LoadEffect();
  /// Also one that is still being made.
  void DestroyEffect();

  void OnBegin() override;
  void OnDestroy() override;
  static void Describe(engine::ComponentDescription<EffectLoader>& type);

 private:
  void Create();

  Ref<IVisualEffect> _effect;
  std::shared_ptr<GameObjectRequest> _request;
};

/// Runs a float of its targets' materials from one value to another, once, when it starts.
class AnimationShaderControl : public engine::Component {
 public:
  std::vector<Ref<engine::SceneObject>> targets;
  std::string propertyName = "_DissolveAmount";
  float delayTime = 0;  // seconds of real time
  float duration = 2;
  float from = 0;
  float to = 1;

  void OnBegin() override;
  static void Describe(engine::ComponentDescription<AnimationShaderControl>& type);

 private:
  void Run();
  void Apply(float value);
};
