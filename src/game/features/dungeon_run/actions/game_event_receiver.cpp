// Plays records on animators.
#include "game/features/dungeon_run/actions/game_event_receiver.h"

#include "engine/animation/animator.h"
#include "framework/core/n_logger.h"

// Starts the animator state named in a shared record and, when a clip calls OnAnimation, runs the
// actions of the record's matching stage. SetSkill must store the record and user data before
// Play, because Play and the later calls from the clip read them from the members. The animator's
// speed is the product of the record's speed and the receiver's own factor, and both Play and
// SetSpeedFactor compute it afresh.
REGISTER_COMPONENT(GameEventReceiver);

void GameEventReceiver::Describe(engine::ComponentDescription<GameEventReceiver>& type) {
  type.Message("OnAnimation", &GameEventReceiver::OnAnimation);
}

void GameEventReceiver::OnAwake() {
  _animator = Get<engine::Animator>();
}

void GameEventReceiver::SetSkill(std::shared_ptr<const GameSkill> gameSkill, bool force,
                                 const void* userData) {
  _gameSkill = std::move(gameSkill);
  _userData = userData;
  Play(force);
}

void GameEventReceiver::Play(bool force) {
  if (!_animator || !_gameSkill || _gameSkill->Take.empty()) {
    return;
  }
  UpdateAnimatorSpeed();
  if (force) {
    _animator->Play(_gameSkill->Take, _gameSkill->Layer, 0);
  } else {
    _animator->CrossFade(_gameSkill->Take, 0.2f, _gameSkill->Layer);
  }
}

void GameEventReceiver::SetSpeedFactor(float factor) {
  // Kept even when there is no record yet; the next Play applies it.
  _speedFactor = factor;
  UpdateAnimatorSpeed();
}

void GameEventReceiver::UpdateAnimatorSpeed() {
  if (_animator && _gameSkill) {
    // A factor of 2 on a record with Speed 0.5 gives 1.
    _animator->speed = _speedFactor * _gameSkill->Speed;
  }
}

void GameEventReceiver::Advance(float dt) {
  if (_animator) {
    _animator->Advance(dt);
  }
}

const GameEventData* GameEventReceiver::GetEventData(GameEventType eventType) const {
  return _gameSkill ? _gameSkill->GetEventData(eventType) : nullptr;
}

void GameEventReceiver::OnAnimation(int32_t type) {
  // The copy also keeps alive the record that `stage` points into while the loop runs.
  const auto record = _gameSkill;  // an action may have another one played
  const GameEventData* stage = GetEventData(static_cast<GameEventType>(type));
  if (stage == nullptr) {
    return;
  }
  NLogger::TraceChannel("DungeonBattle", "OnAnimation {0}", NameOf(stage->EventType));
  // Copied too, so that one stage's actions all get the same user data.
  const void* const userData = _userData;
  for (const auto& action : stage->Actions) {
    action->Process(*this, userData);
  }
}
