// Events of the city, its menus and research.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "game/base/generic_event.h"

// Carries clicks, collected goods, changed building rows and research news as objects with a NAME
// text and public fields. Changes of rows share the base CityTileEvent and hand over the row's
// cell itself, while clicks and collecting mostly pass just a slot's number. ResearchEvent differs
// from the rest in that one class serves two names. The cell's class is only declared here, which
// is enough for holding a shared pointer to it.
class CityTileDatabaseCell;

/// What all events of a building's row share.
class CityTileEvent : public Brimwork::IEvent {
 public:
  // The pointer is taken by value and moved on, so a caller that moves its own in adds no further
  // owner. Null isn't checked for.
  explicit CityTileEvent(std::shared_ptr<CityTileDatabaseCell> cell) : cell(std::move(cell)) {}

  // The event is one of the owners, so the cell stays readable as long as the event exists, even
  // when others have let go of it.
  std::shared_ptr<CityTileDatabaseCell> cell;
};

// The second template argument puts the common base in place, and the inherited constructor takes
// the cell, so the class needs no code of its own.
class CityTileAddEvent : public NamedEvent<CityTileAddEvent, CityTileEvent> {
 public:
  static constexpr const char* NAME = "cityTileAdd";
  using NamedEvent::NamedEvent;
};

class CityTileDeleteEvent : public NamedEvent<CityTileDeleteEvent, CityTileEvent> {
 public:
  static constexpr const char* NAME = "cityTileDelete";
  using NamedEvent::NamedEvent;
};

class CityTileModifyEvent : public NamedEvent<CityTileModifyEvent, CityTileEvent> {
 public:
  static constexpr const char* NAME = "cityTileModify";
  using NamedEvent::NamedEvent;
};

class CityTileClickEvent : public NamedEvent<CityTileClickEvent> {
 public:
  static constexpr const char* NAME = "cityTileClick";
  explicit CityTileClickEvent(int32_t slotId) : slotId(slotId) {}

  int32_t slotId;
};

class BlankSlotClickEvent : public NamedEvent<BlankSlotClickEvent> {
 public:
  static constexpr const char* NAME = "blankSlotClickEvent";
  explicit BlankSlotClickEvent(int32_t i_slot) : i_slot(i_slot) {}

  int32_t i_slot;
};

class CircleMenuClickEvent : public NamedEvent<CircleMenuClickEvent> {
 public:
  static constexpr const char* NAME = "circleMenuClickEvent";
  // The name is moved into the field, so a temporary string isn't copied on its way.
  CircleMenuClickEvent(int32_t i_slot, std::string buttonName)
      : i_slot(i_slot), buttonName(std::move(buttonName)) {}

  int32_t i_slot;
  std::string buttonName;  // see circle_button_name_const.h
};

// Speaks of a group of slots; its number must not be used as that of a single slot.
class RuralSlotGroupClick : public NamedEvent<RuralSlotGroupClick> {
 public:
  static constexpr const char* NAME = "ruralSlotGroupClick";
  explicit RuralSlotGroupClick(int32_t i_slot_group) : i_slot_group(i_slot_group) {}

  int32_t i_slot_group;
};

class CollectCombinedResourceEvent : public NamedEvent<CollectCombinedResourceEvent> {
 public:
  static constexpr const char* NAME = "collectCombinedResourceEvent";
  explicit CollectCombinedResourceEvent(int32_t i_slot) : i_slot(i_slot) {}

  int32_t i_slot;
};

class CollectForgeEvent : public NamedEvent<CollectForgeEvent> {
 public:
  // The text says "collectForgeEquipmentEvent" and the class CollectForgeEvent, so a search for
  // one doesn't find the other.
  static constexpr const char* NAME = "collectForgeEquipmentEvent";
  explicit CollectForgeEvent(int32_t i_slot) : i_slot(i_slot) {}

  int32_t i_slot;
};

class CollectTroopsEvent : public NamedEvent<CollectTroopsEvent> {
 public:
  static constexpr const char* NAME = "collectTroopsEvent";
  explicit CollectTroopsEvent(int32_t i_slot) : i_slot(i_slot) {}

  int32_t i_slot;
};

// Has no data: that it was sent is the whole message.
class CityPveEntranceClickEvent : public NamedEvent<CityPveEntranceClickEvent> {
 public:
  static constexpr const char* NAME = "cityPveEntranceClickEvent";
};

class CityPveLevelClickEvent : public NamedEvent<CityPveLevelClickEvent> {
 public:
  static constexpr const char* NAME = "cityPveLevelClickEvent";
  explicit CityPveLevelClickEvent(int32_t i_city_pve_main) : i_city_pve_main(i_city_pve_main) {}

  int32_t i_city_pve_main;
};

class ResearchTreeClickEvent : public NamedEvent<ResearchTreeClickEvent> {
 public:
  static constexpr const char* NAME = "researchTreeClickEvent";
  explicit ResearchTreeClickEvent(int32_t treePos) : treePos(treePos) {}

  int32_t treePos;
};

// The name is given to each object instead of being fixed for the class, so the same type arrives
// under either of the two names below, and a listener to both has to look at the name.
class ResearchEvent : public GivenNameEvent {
 public:
  static constexpr const char* RESEARCH_CHANGED = "researchChanged";
  static constexpr const char* RESEARCH_DATA_READY = "researchDataReady";
  using GivenNameEvent::GivenNameEvent;

  // The inherited constructors don't set these three. They start at zero, and the sender fills
  // them in after making the event.
  int32_t ResearchGroupId = 0;
  // Has 64 bits, unlike the two ids beside it; storing it in an int32_t could cut it off.
  int64_t ResearchId = 0;
  int32_t TreeId = 0;
};

/// A button that the guide may be waiting for.
class SpecialButtonClickEvent : public NamedEvent<SpecialButtonClickEvent> {
 public:
  static constexpr const char* NAME = "specialButtonClickEvent";
  // Both arguments are strings, so swapped ones would compile: the window comes first, then the
  // button.
  SpecialButtonClickEvent(std::string uiMediatorName, std::string uiButtonName)
      : uiMediatorName(std::move(uiMediatorName)), uiButtonName(std::move(uiButtonName)) {}

  std::string uiMediatorName;  // the window
  std::string uiButtonName;
};
