// Events of the kingdom map, the mini map and the world map.
#pragma once

#include <any>
#include <memory>
#include <utility>
#include <vector>

#include "engine/math/shapes.h"
#include "game/base/generic_event.h"
#include "util/coordinate.h"

// Reports changes of the maps, each event under its own NAME. Some carry the affected cells,
// kingdom, place or viewport; others are bare signals, after which a listener must fetch what it
// needs elsewhere.
class ActiveKingdom;
class KingdomMapDatabaseCell;

class KingdomUpdateEvent : public NamedEvent<KingdomUpdateEvent> {
 public:
  static constexpr const char* NAME = "kingdomUpdate";
  // Takes the list by value: a caller that moves its vector in avoids copying it, and the cells
  // themselves are shared either way.
  explicit KingdomUpdateEvent(std::vector<std::shared_ptr<KingdomMapDatabaseCell>> data)
      : Data(std::move(data)) {}

  std::vector<std::shared_ptr<KingdomMapDatabaseCell>> Data;
};

class KingdomDeleteEvent : public NamedEvent<KingdomDeleteEvent> {
 public:
  static constexpr const char* NAME = "kingdomDelete";
  explicit KingdomDeleteEvent(std::vector<std::shared_ptr<KingdomMapDatabaseCell>> data)
      : Data(std::move(data)) {}

  // The event shares ownership of the removed cells, so listeners can still read them while it
  // lives, even when no one else holds them.
  std::vector<std::shared_ptr<KingdomMapDatabaseCell>> Data;
};

// Carries no block; its counterpart for the end is KingdomEnterBlockEndEvent, under a separate
// name, so a listener that needs both must subscribe twice.
class KingdomEnterBlockBeginEvent : public NamedEvent<KingdomEnterBlockBeginEvent> {
 public:
  static constexpr const char* NAME = "KingdomEnterBlockBeginEvent";
};

class KingdomEnterBlockEndEvent : public NamedEvent<KingdomEnterBlockEndEvent> {
 public:
  static constexpr const char* NAME = "KingdomEnterBlockEndEvent";
};

class KingdomLocationChanged : public NamedEvent<KingdomLocationChanged> {
 public:
  static constexpr const char* NAME = "kingdomLocationChanged";
  explicit KingdomLocationChanged(Coordinate location) : location(location) {}

  Coordinate location;
};

class MiniMapCenterKingdomChangedEvent : public NamedEvent<MiniMapCenterKingdomChangedEvent> {
 public:
  static constexpr const char* NAME = "miniMapCenterKingdomChanged";
  explicit MiniMapCenterKingdomChangedEvent(std::shared_ptr<ActiveKingdom> kingdom)
      : centerKingdom(std::move(kingdom)) {}

  // Listeners get the same kingdom object as the raiser, not a snapshot.
  std::shared_ptr<ActiveKingdom> centerKingdom;
};

class WorldMapUpdateEvent : public NamedEvent<WorldMapUpdateEvent> {
 public:
  static constexpr const char* NAME = "worldMapsUpdate";
  explicit WorldMapUpdateEvent(std::any data) : data(std::move(data)) {}

  // The type is checked only at run time: a listener must any_cast to exactly the type that was
  // stored. A mismatch or an empty value throws std::bad_any_cast, or gives null with the pointer
  // form.
  std::any data;
};

class WorldMapViewportChangedEvent : public NamedEvent<WorldMapViewportChangedEvent> {
 public:
  static constexpr const char* NAME = "worldMapViewportChanged";
  explicit WorldMapViewportChangedEvent(engine::Bounds viewport) : viewport(std::move(viewport)) {}

  engine::Bounds viewport;
};

class NotifyAllianceTeleStart : public NamedEvent<NotifyAllianceTeleStart> {
 public:
  // The text is not spelled like the class, so use NAME rather than typing it again.
  static constexpr const char* NAME = "nofityAllianceTeleStart";
  explicit NotifyAllianceTeleStart(Coordinate coord) : coord(coord) {}

  Coordinate coord;
};

class AlliancePutBuilding : public NamedEvent<AlliancePutBuilding> {
 public:
  static constexpr const char* NAME = "AlliancePutBuilding";
};
