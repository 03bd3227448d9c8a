// A soldier's states of mind outside the fight.
#pragma once

#include "game/features/battle/ai/group_ai.h"

template <class Base = AIState>
class GroupAIState : public Base {
 public:
  void InitState() override {
    _groupAI = this->baseActor().template Get<GroupAI>();
    Base::InitState();
  }

 protected:
  GroupAI* _groupAI = nullptr;  // it owns this state
};

/// Reads the next command.
class GroupAIIdle : public GroupAIState<> {
 public:
  void Enter() override;
  void Tick(float delta) override;

 private:
  /// True when it has led to another state.
  bool ProcessCommand();

  float passTime = 0;
};

/// Runs to his place in the formation.
class GroupAIFollow : public GroupAIState<> {
 public:
  void Enter() override;
  void Tick(float delta) override;

 private:
  bool _needToIdle = false;
};

/// Runs off the field, and is gone.
class GroupAIEscape : public GroupAIState<> {
 public:
  void Enter() override;
  void Tick(float delta) override;
};

class GroupAIVictory : public GroupAIState<> {
 public:
  void Enter() override;
};
