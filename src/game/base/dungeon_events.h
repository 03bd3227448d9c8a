// Events of the beast dungeon: its rooms, skills and fights.
#pragma once

#include <cstdint>
#include <utility>

#include "base/ordered_map.h"
#include "base/ref.h"
#include "game/base/generic_event.h"

namespace engine {
// Carries what happens in the dungeon between its rooms, skills and fights, as objects with a NAME
// text and public fields. Rooms are mostly passed by index, not as objects. Some events form
// pairs: opening a chest carries the rewards and its completion just the room, and the message box
// is described by one event and its outcome told by another. The collider's class is only declared
// here, so code that uses the collider must include its header.
class Collider;
}
// With its underlying type fixed, the enum can be held by value without its list of values. The
// full definition must name int32_t as well, or the two won't compile together.
enum class DungeonRoomType : int32_t;

class BeastDungeonEnterTriggerEvent : public NamedEvent<BeastDungeonEnterTriggerEvent> {
 public:
  static constexpr const char* NAME = "BDEnterTriggerEvent";
  // Sets only the room. The collider has to be assigned afterwards, before the event is sent.
  explicit BeastDungeonEnterTriggerEvent(int32_t index) : roomIndex(index) {}

  int32_t roomIndex;
  Ref<engine::Collider> collider;  // who has come in
};

class BeastDungeonOpenChestEvent : public NamedEvent<BeastDungeonOpenChestEvent> {
 public:
  static constexpr const char* NAME = "BDOpenChestEvent";
  // The map is taken by value and moved into the field, so a caller that no longer needs its own
  // can move it in without a copy.
  BeastDungeonOpenChestEvent(int32_t index, OrderedMap<int32_t, int32_t> content)
      : roomIndex(index), rewards(std::move(content)) {}

  int32_t roomIndex;
  OrderedMap<int32_t, int32_t> rewards;  // count by item
};

// Names only the room; a listener that needs the rewards has to keep them from
// BeastDungeonOpenChestEvent.
class BeastDungeonOpenChestCompleteEvent : public NamedEvent<BeastDungeonOpenChestCompleteEvent> {
 public:
  static constexpr const char* NAME = "BDOpenChestCompleteEvent";
  explicit BeastDungeonOpenChestCompleteEvent(int32_t index) : roomIndex(index) {}

  int32_t roomIndex;
};

class BeastDungeonTriggerGearEvent : public NamedEvent<BeastDungeonTriggerGearEvent> {
 public:
  static constexpr const char* NAME = "BDTriggerGearEvent";

  // Both rooms start at 0 and are filled in by the sender, so one that is forgotten reads as index
  // 0.
  int32_t sourceRoomIndex = 0;
  int32_t targetRoomIndex = 0;
};

class BeastDungeonGoNextFloorEvent : public NamedEvent<BeastDungeonGoNextFloorEvent> {
 public:
  static constexpr const char* NAME = "BDGoNextFloor";
  explicit BeastDungeonGoNextFloorEvent(int32_t index) : roomIndex(index) {}

  int32_t roomIndex;
};

class BeastDungeonNextAnimationEvent : public NamedEvent<BeastDungeonNextAnimationEvent> {
 public:
  // The text ends in "Floor", not in "Event", and can't be derived from the class's name.
  static constexpr const char* NAME = "BDNextAnimationFloor";
  explicit BeastDungeonNextAnimationEvent(int32_t index) : roomIndex(index) {}

  int32_t roomIndex;
};

class DungeonSkillBGClick : public NamedEvent<DungeonSkillBGClick> {
 public:
  static constexpr const char* NAME = "DSBGClick";
};

/// Tells which buttons the box shows.
class DungeonSkillMessagebox : public NamedEvent<DungeonSkillMessagebox> {
 public:
  static constexpr const char* NAME = "DSMessage";
  // Cancel comes first: (false, true) gives a box with the confirm button alone.
  DungeonSkillMessagebox(bool cancel, bool confirm) : Cancel(cancel), Confirm(confirm) {}

  bool Cancel;
  bool Confirm;
};

// Holds no hint of which question was answered, so the listener has to know what it asked.
class DungeonSkillMessageBoxResult : public NamedEvent<DungeonSkillMessageBoxResult> {
 public:
  static constexpr const char* NAME = "DSMsgRet";
  explicit DungeonSkillMessageBoxResult(bool result) : Result(result) {}

  bool Result;  // true: confirmed
};

class DungeonSkillUse : public NamedEvent<DungeonSkillUse> {
 public:
  static constexpr const char* NAME = "DSkillUse";
  // Both are plain numbers, so the compiler won't notice a swap: skill first, then item.
  DungeonSkillUse(int32_t skillId, int32_t item) : SkillId(skillId), ItemID(item) {}

  int32_t SkillId;
  int32_t ItemID;
};

class DungeonSkillExploreRoom : public NamedEvent<DungeonSkillExploreRoom> {
 public:
  static constexpr const char* NAME = "DSExplore";
  // The index comes first. Numbers and bools convert silently: (3, true) means room 3 with the big
  // map, while the swapped (true, 3) would mean room 1.
  DungeonSkillExploreRoom(int32_t index, bool openBig) : RoomIndex(index), OpenBigMap(openBig) {}

  int32_t RoomIndex;
  bool OpenBigMap;
};

class DungeonSkillFindRoom : public NamedEvent<DungeonSkillFindRoom> {
 public:
  static constexpr const char* NAME = "DSFindRoom";
  // Gives a kind of room instead of an index, so which room it comes to is left to the receiver.
  explicit DungeonSkillFindRoom(DungeonRoomType roomType) : RoomType(roomType) {}

  DungeonRoomType RoomType;
};

class DungeonSkillEndEvent : public NamedEvent<DungeonSkillEndEvent> {
 public:
  static constexpr const char* NAME = "DungeonSkillEndEvent";
  explicit DungeonSkillEndEvent(int32_t i_beast) : i_beast(i_beast) {}

  int32_t i_beast;
};

class DungeonBattleActorChooseEvent : public NamedEvent<DungeonBattleActorChooseEvent> {
 public:
  static constexpr const char* NAME = "DungeonBattleActorChooseEvent";
  explicit DungeonBattleActorChooseEvent(int32_t actorId) : actorId(actorId) {}

  int32_t actorId;
};

class DungeonBattleSkillChooseEvent : public NamedEvent<DungeonBattleSkillChooseEvent> {
 public:
  static constexpr const char* NAME = "DungeonBattleSkillChooseEvent";
  // The actor comes first, then the skill; both are int32_t, so swapped arguments would still
  // compile.
  DungeonBattleSkillChooseEvent(int32_t actorId, int32_t skillId) : actorId(actorId), skillId(skillId) {}

  int32_t actorId;
  int32_t skillId;
};
