// GameEventReceiver: plays a record of an animation on its figure, and carries out the record's actions when
// the clip calls for them. It stands on the animator's own object, where clips call.
#pragma once

#include "framework/core/brim_behaviour.h"
#include "game/features/dungeon_run/actions/game_skill.h"

namespace engine {
class Animator;
}

class GameEventReceiver : public BrimBehaviour {
 public:
  /// With `force` the state starts from its beginning at once, otherwise the figure blends into it.
  void SetSkill(std::shared_ptr<const GameSkill> gameSkill, bool force, const void* userData);
  void Play(bool force);
  void SetSpeedFactor(float factor);
  void ResetSpeedFactor() { SetSpeedFactor(1); }
  void UpdateAnimatorSpeed();
  /// Runs the animation ahead.
  void Advance(float dt);
  const GameEventData* GetEventData(GameEventType eventType) const;
  /// The clips call this with the number of a GameEventType.
  void OnAnimation(int32_t type);

  void Release() override {}
  void OnAwake() override;
  static void Describe(engine::ComponentDescription<GameEventReceiver>& type);

 private:
  Ref<engine::Animator> _animator;
  std::shared_ptr<const GameSkill> _gameSkill;
  const void* _userData = nullptr;
  float _speedFactor = 1;
};
