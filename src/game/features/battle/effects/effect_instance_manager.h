// EffectInstanceManager: plays the rows of the effect table for one actor, and ends those that it still has.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/assets/visual_effect.h"
#include "game/features/battle/effects/effect_data.h"

namespace engine {
class LineRenderer;
}
class ActorRenderer;

class EffectInstanceManager {
 public:
  explicit EffectInstanceManager(ActorRenderer& owner) : render(owner) {}

  /// An effect on the actor itself.
  void HandleEffect(int32_t dataId);
  /// A line from the actor to a point.
  void HandleEffect(int32_t dataId, engine::Vector3 targetPos);
  /// An effect on a target, or a line to it.
  void HandleEffect(int32_t dataId, engine::SceneObject& target);
  /// An effect on the actor that one of its clips calls for. It takes the actor's scale and layer.
  void HandleTriggeredEffect(int32_t dataId);

  void AddInstance(int32_t id, IVisualEffect& effect);
  /// Ends the effects of that id. A line with an animator plays its state "destroy" instead.
  void DeleteInstance(int32_t id);
  void Release();

 private:
  struct Instance {
    int32_t id;
    Ref<VisualEffect> effect;
    uint32_t use;

    /// False once the effect has gone back to its pool, which may have given it to somebody else since.
    bool IsLive() const { return effect && effect->Use() == use && effect->Object().ActiveSelf(); }
  };
  /// Gets the new effect, and the manager if its actor still exists.
  using Placement = std::function<void(IVisualEffect&, EffectInstanceManager&)>;

  engine::Transform* FindOwnPoint(const EffectData& row) const;
  void PlayAt(const EffectData& row, engine::Vector3 position);
  void PlayLine(const EffectData& row, engine::Transform& start, engine::Vector3 end);
  void PlayOnTarget(const EffectData& row, engine::SceneObject& target);
  void Play(const EffectData& row, engine::Transform* parent, Placement place);

  ActorRenderer& render;
  std::vector<Instance> allInstance;
};

/// Keeps the start of a line effect on the attach point that carries it.
class LineEffectUpdater : public engine::Component {
 public:
  void OnAwake() override;
  void OnFrame() override;

 private:
  std::vector<Ref<engine::LineRenderer>> allLines;
};
