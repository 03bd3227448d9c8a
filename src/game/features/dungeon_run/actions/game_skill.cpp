// Reads and writes the records of animations.
#include "game/features/dungeon_run/actions/game_skill.h"

#include <algorithm>
#include <array>

#include "framework/core/data_utils.h"
#include "game/features/dungeon_run/actions/game_vfx_helper.h"

namespace {

template <class E>
struct EnumName {
  E value;
  std::string_view name;
};

// The table serves both directions: NameOf goes from type to name, ToEventType from name to type.
// A new event type needs its entry here to be read and written by name.
constexpr std::array<EnumName<GameEventType>, 3> EventNames = {{{GameEventType::AttackStart, "AttackStart"},
                                                                {GameEventType::AttackHit, "AttackHit"},
                                                                {GameEventType::AttackEnd, "AttackEnd"}}};
// The type values jump from 1 to 100, so these names are searched by value and can't be indexed by
// it.
constexpr std::array<EnumName<GameActionType>, 3> ActionNames = {
    {{GameActionType::VFX, "VFX"}, {GameActionType::SFX, "SFX"}, {GameActionType::Event, "Event"}}};

// Gives an empty view for a value that the table lacks. The names are string literals, so the view
// stays valid after the call.
template <class E, size_t N>
std::string_view NameIn(const std::array<EnumName<E>, N>& names, E value) {
  const auto found = std::ranges::find(names, value, &EnumName<E>::value);
  return found == names.end() ? std::string_view() : found->name;
}

/// By name or by number; no type for anything else.
GameEventType ToEventType(const Json& token) {
  // "AttackHit" is found in the table and gives 2, while a number falls through to AsInt. The cast
  // doesn't check the range, so 7 becomes a type that NameOf has no name for.
  const auto found = std::ranges::find(EventNames, token.Text(), &EnumName<GameEventType>::name);
  return found == EventNames.end() ? static_cast<GameEventType>(token.AsInt()) : found->value;
}

}  // namespace

std::string_view NameOf(GameEventType type) {
  return NameIn(EventNames, type);
}

// Writes the tag by which ParseAction picks the class. The overrides start from this object and
// add their own members to it.
Json GameAction::Encode() const {
  return Json::Object({{"Action", NameIn(ActionNames, GetActionType())}});
}

// Each member is overwritten, so the defaults in the header don't stand in for missing keys. A
// record without "Scale" gets zero from DecodeVector3, not 1. The keys must stay the same as in
// Encode.
void GameActionVfx::Decode(const Json& orgData) {
  URI = DataUtils::ToObject<std::string>(orgData["URI"]);
  XPath = DataUtils::ToObject<std::string>(orgData["XPath"]);
  Position = GameVFXHelper::DecodeVector3(orgData["Position"]);
  Rotation = GameVFXHelper::DecodeVector3(orgData["Rotation"]);
  Scale = GameVFXHelper::DecodeVector3(orgData["Scale"]);
  UseRootAsParent = DataUtils::ToObject<bool>(orgData["UseRootAsParent"]);
  UseAttachPointPosition = DataUtils::ToObject<bool>(orgData["UseAttachPointPosition"]);
  UseAttachPointRotation = DataUtils::ToObject<bool>(orgData["UseAttachPointRotation"]);
}

Json GameActionVfx::Encode() const {
  Json data = GameAction::Encode();
  data.Set("URI", URI);
  data.Set("XPath", XPath);
  data.Set("Position", GameVFXHelper::EncodeVector3(Position));
  data.Set("Rotation", GameVFXHelper::EncodeVector3(Rotation));
  data.Set("Scale", GameVFXHelper::EncodeVector3(Scale));
  data.Set("UseRootAsParent", UseRootAsParent);
  data.Set("UseAttachPointPosition", UseAttachPointPosition);
  data.Set("UseAttachPointRotation", UseAttachPointRotation);
  return data;
}

void GameActionSfx::Decode(const Json& orgData) {
  URI = DataUtils::ToObject<std::string>(orgData["URI"]);
}

Json GameActionSfx::Encode() const {
  Json data = GameAction::Encode();
  data.Set("URI", URI);
  return data;
}

void GameActionEvent::Decode(const Json& orgData) {
  // This is the name that listeners receive in GameCustomEvent. The moment at which the clip calls
  // is read from the stage's "Event" key instead.
  eventType = DataUtils::ToObject<std::string>(orgData["EventType"]);
}

Json GameActionEvent::Encode() const {
  Json data = GameAction::Encode();
  data.Set("EventType", eventType);
  return data;
}

// The pointer leads into EventData, so it is good only while the record lives. Of two stages with
// one type, the second is never returned.
const GameEventData* GameSkill::GetEventData(GameEventType type) const {
  const auto found = std::ranges::find(EventData, type, &GameEventData::EventType);
  return found == EventData.end() ? nullptr : &*found;
}

// Picks the class by the "Action" tag and lets the new object read its own members. It is changed
// only here; callers get it as const, since figures share it.
std::shared_ptr<const GameAction> GameEventDataParser::ParseAction(const Json& data) {
  const std::string_view name = data["Action"].Text();
  std::shared_ptr<GameAction> action;
  if (name == NameIn(ActionNames, GameActionType::VFX)) {
    action = std::make_shared<GameActionVfx>();
  } else if (name == NameIn(ActionNames, GameActionType::SFX)) {
    action = std::make_shared<GameActionSfx>();
  } else if (name == NameIn(ActionNames, GameActionType::Event)) {
    action = std::make_shared<GameActionEvent>();
  }
  if (action) {
    action->Decode(data);
  }
  return action;
}

std::vector<std::shared_ptr<const GameAction>> GameEventDataParser::ParseActions(const Json& stage) {
  std::vector<std::shared_ptr<const GameAction>> actions;
  for (const Json& element : stage["Actions"].Items()) {
    // An entry with an unknown tag is left out without losing its neighbours. The rest keep the
    // order of the list, which is the order in which OnAnimation runs them.
    if (auto action = ParseAction(element)) {
      actions.push_back(std::move(action));
    }
  }
  return actions;
}

std::shared_ptr<const GameSkill> GameSkillHelper::Decode(std::string_view text) {
  const Json data = DataUtils::FromJson<Json>(text);
  const std::string take = data["Take"].AsText();
  // An empty list of stages passes: such a record plays its state and does nothing when the clip
  // calls.
  if (!data["Stages"].IsArray() || take.empty()) {
    return nullptr;
  }
  // The text has no key for Layer, so it keeps its default of 0.
  const auto skill = std::make_shared<GameSkill>();
  skill->Take = take;
  // Falls back to 1, which leaves the receiver's speed factor as it is.
  skill->Speed = static_cast<float>(data["Speed"].AsDouble(1));
  for (const Json& stage : data["Stages"].Items()) {
    if (stage.IsObject()) {
      skill->EventData.push_back({ToEventType(stage["Event"]), GameEventDataParser::ParseActions(stage)});
    }
  }
  return skill;
}

// Uses the keys that Decode reads. Each action writes itself through its virtual Encode, so a new
// kind of action needs no change here, but it does need a branch in ParseAction.
std::string GameSkillHelper::Encode(const GameSkill& gameSkill) {
  Json stages = Json::Array();
  for (const GameEventData& stage : gameSkill.EventData) {
    Json actions = Json::Array();
    for (const auto& action : stage.Actions) {
      actions.Add(action->Encode());
    }
    stages.Add(
        Json::Object({{"Event", NameOf(stage.EventType)}, {"Actions", std::move(actions)}}));
  }
  return Json::Object({{"Take", gameSkill.Take}, {"Speed", gameSkill.Speed}, {"Stages", std::move(stages)}})
      .WritePretty();
}
