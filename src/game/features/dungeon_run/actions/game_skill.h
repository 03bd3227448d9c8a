// GameSkill: what one animation of a fighter does. It names the animation's state, and lists for the moments
// at which the clip calls (start, hit, end) the effects, sounds and events that belong there.
//
//   {"Take": "attack", "Speed": 1, "Stages": [{"Event": "AttackHit", "Actions": [
//     {"Action": "VFX", "URI": "vfx_dungeon_bite", "XPath": "point_weapon", "Scale": [1, 1, 1]},
//     {"Action": "SFX", "URI": "sfx_dungeon_bite"},
//     {"Action": "Event", "EventType": "AttackHit"}]}]}
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "engine/math/vector.h"
#include "game/base/generic_event.h"

class GameEventReceiver;

enum class GameEventType : int32_t { AttackStart = 1, AttackHit = 2, AttackEnd = 3 };
std::string_view NameOf(GameEventType type);
enum class GameActionType : int32_t { VFX = 0, SFX = 1, Event = 100 };

/// Records are shared by all figures that play them, so an action keeps nothing of a run.
class GameAction {
 public:
  virtual ~GameAction() = default;
  virtual GameActionType GetActionType() const = 0;
  virtual void Decode(const Json&) {}
  virtual Json Encode() const;
  /// `userData` names whoever had the animation played; it is compared, never read.
  virtual void Process(GameEventReceiver&, const void* /*userData*/) const {}
};

class GameActionVfx : public GameAction {
 public:
  std::string URI;
  std::string XPath;  // from the figure's root to the attach point; empty for the root itself
  engine::Vector3 Position{0};
  engine::Vector3 Rotation{0};  // degrees
  engine::Vector3 Scale{1};
  bool UseRootAsParent = false;  // the scene's root: the effect stays where it began
  bool UseAttachPointPosition = false;
  bool UseAttachPointRotation = false;

  GameActionType GetActionType() const override { return GameActionType::VFX; }
  void Decode(const Json& orgData) override;
  Json Encode() const override;
  void Process(GameEventReceiver& receiver, const void* userData) const override;
};

class GameActionSfx : public GameAction {
 public:
  std::string URI;

  GameActionType GetActionType() const override { return GameActionType::SFX; }
  void Decode(const Json& orgData) override;
  Json Encode() const override;
  void Process(GameEventReceiver& receiver, const void* userData) const override;
};

class GameActionEvent : public GameAction {
 public:
  static constexpr const char* ATTACK_HIT = "AttackHit";  // the event type that skills wait for

  std::string eventType;

  GameActionType GetActionType() const override { return GameActionType::Event; }
  void Decode(const Json& orgData) override;
  Json Encode() const override;
  void Process(GameEventReceiver& receiver, const void* userData) const override;
};

/// An "Event" action has come up in a figure's animation.
class GameCustomEvent : public IEvent {
 public:
  static constexpr const char* EVENT_NAME = "GameCustomEvent";
  static constexpr const char* NAME = EVENT_NAME;
  std::string GetEventType() const override { return EVENT_NAME; }

  std::string eventType;
  GameEventReceiver* receiver = nullptr;
  const void* userData = nullptr;
};

struct GameEventData {
  GameEventType EventType{};
  std::vector<std::shared_ptr<const GameAction>> Actions;
};

struct GameSkill {
  std::string Take;
  float Speed = 1;
  int32_t Layer = 0;
  std::vector<GameEventData> EventData;

  /// The first stage of that type; null without one.
  const GameEventData* GetEventData(GameEventType type) const;
};

namespace GameEventDataParser {

std::vector<std::shared_ptr<const GameAction>> ParseActions(const Json& stage);
/// Null for what is no action.
std::shared_ptr<const GameAction> ParseAction(const Json& data);

}  // namespace GameEventDataParser

namespace GameSkillHelper {

/// Null for a text without a state's name or without a list of stages.
std::shared_ptr<const GameSkill> Decode(std::string_view text);
std::string Encode(const GameSkill& gameSkill);

}  // namespace GameSkillHelper
