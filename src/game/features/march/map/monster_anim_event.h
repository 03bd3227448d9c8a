// MonsterAnimEvent: the behaviour on a monster of the map. The monster strikes back while marches attack it,
// and dies when one of them wins.
#pragma once

#include <set>

#include "engine/animation/animator.h"
#include "framework/core/state_machine.h"

class MonsterAnimEvent : public engine::Component {
 public:
  MonsterAnimEvent();

  /// The monster is idle again and has no attackers.
  void Reset();
  /// The first call chooses which way the monster looks at rest.
  void RotationOnce();
  void RestoreRotation();
  void LookAt(engine::Vector3 dir);

  void AddAttacker(int64_t marchId) { _attackers.insert(marchId); }
  void RemoveAttacker(int64_t marchId) { _attackers.erase(marchId); }
  bool HasAttacker() const { return !_attackers.empty(); }
  /// It stays dead until Reset.
  void Kill();

  engine::Animator* Animator();
  Brimwork::StateMachine& StateMachine() const { return *_stateMachine; }

  void OnBegin() override;
  void OnFrame() override;

 private:
  Ref<engine::Animator> _animator;
  std::shared_ptr<Brimwork::StateMachine> _stateMachine = std::make_shared<Brimwork::StateMachine>();
  std::set<int64_t> _attackers;
  float _rotation = 0;  // degrees
  bool _rotated = false;
  bool _wasReset = false;
};
