// A troop's AI moves the block as a whole, a cell at a time, and tells its soldiers when to fight.
#pragma once

#include <memory>
#include <optional>

#include "framework/core/state_machine.h"
#include "game/features/battle/scene/troop.h"

enum class TroopContactState : int32_t { none, sameCamp, otherCamp, allCamp };

/// Who stands in the way.
struct TroopContact {
  TroopContactState state = TroopContactState::none;
  Troop* contactTroop = nullptr;

  bool IsFree() const { return state == TroopContactState::none; }
};

struct TroopStep {
  AICoordinate delta;    // zero when the troop stays
  TroopContact contact;  // of the last cell that was tried
};

class TroopAIStateMachine : public StateMachine {
 public:
  static constexpr const char* TroopAIStateIdle = "idle";
  static constexpr const char* TroopAIStateMove = "move";
  static constexpr const char* TroopAIStateCombat = "combat";
  static constexpr const char* TroopAIStateAvoid = "avoid";
  static constexpr const char* TroopAIStateEscape = "escape";
  static constexpr const char* TroopAIStateVictory = "victory";
  // Parameters.
  static constexpr const char* TroopAIAvoidTargetX = "avoidX";
  static constexpr const char* TroopAIAvoidTargetY = "avoidY";
  static constexpr const char* ForceIdle = "forceIdl";  // the next idling doesn't begin with a search
};

class BaseTroopAI : public engine::Component {
 public:
  /// A troop with no more than this share of its soldiers left stands in nobody's way.
  static constexpr float ignoreCollideRatio = 0.2f;

  Ref<BaseTroopAI> TargetTroop;

  Troop& InTroop() const { return *_troop; }
  AICoordinate CurrentCoord() const { return _currentCoord; }
  /// Moves the troop's object and its box there, but not its soldiers.
  void SetCurrentCoord(AICoordinate coord);
  /// Changes only the cell that the AI knows.
  void Move(AICoordinate delta) { _currentCoord = _currentCoord + delta; }

  /// The nearest troop of the class that is attacked first.
  void FindTargetTroop();
  TroopContact CheckCoordCanMove(AICoordinate coord) const;
  TroopStep GetTargetMoveWithTroopCollide(AICoordinate targetCoord) const {
    return StepAlong(targetCoord - _currentCoord, true);
  }
  /// Whether it walks round friends who stand in its way.
  virtual bool NeedAvoid() const { return false; }

  // These need a target troop.
  bool ShouldAttack() const;
  /// The step that lines the troop up with its target and brings it into range, whoever stands there.
  virtual AICoordinate GetTargetMove() const;
  TroopStep GetTargetMoveWithTroopCollide() const;
  /// A free cell beside the friend who is in the way.
  std::optional<AICoordinate> GetAvoidCoord(const Troop& collideTroop) const;
  AICoordinate GetTargetDir() const { return WayToTarget().Signs(); }
  engine::Vector3 GetDirWithTargetTroop() const;

  void OnAwake() override;
  void OnBegin() override;
  void OnFrame() override;

 protected:
  virtual std::shared_ptr<State> MakeCombatState() = 0;
  AICoordinate WayToTarget() const {
    return TargetTroop ? TargetTroop->_currentCoord - _currentCoord : AICoordinate();
  }

 private:
  /// Rows first, then columns if it may.
  TroopStep StepAlong(AICoordinate way, bool mayGoSideways) const;

  Ref<Troop> _troop;
  AICoordinate _currentCoord;
  TroopAIStateMachine _stateMachine;
};

class MeleeTroopAI : public BaseTroopAI {
 public:
  enum class TroopLocation : int32_t { forward, left, right, back, count };

  TroopLocation targetlocation = TroopLocation::forward;  // the enemy's side on which it lines up

  AICoordinate GetTargetMove() const override;

 private:
  std::shared_ptr<State> MakeCombatState() override;
};

class RangedTroopAI : public BaseTroopAI {
 public:
  bool NeedAvoid() const override { return true; }

 private:
  std::shared_ptr<State> MakeCombatState() override;
};
