// Events of marches, rallies, the war list and the radar.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "game/base/generic_event.h"

// Transports changes of marches, rallies, soldiers and radar entries to listeners. The events
// follow two patterns: those built on NamedEvent have one fixed NAME per class, while those built
// on GivenNameEvent get their name from the sender, so one class serves several messages. Payloads
// are either moved in by the constructor or left at their defaults for the sender to fill before
// sending. Cells and soldier data are shared pointers to types that are only declared here.
class MarchDatabaseCell;
class RallyDatabaseCell;
struct SoldierInfo;

class MarchUpdateEvent : public NamedEvent<MarchUpdateEvent> {
 public:
  static constexpr const char* NAME = "marchUpdateEvent";
  explicit MarchUpdateEvent(std::vector<std::shared_ptr<MarchDatabaseCell>> data) : Data(std::move(data)) {}

  std::vector<std::shared_ptr<MarchDatabaseCell>> Data;
};

class MarchChangedEvent : public NamedEvent<MarchChangedEvent> {
 public:
  static constexpr const char* NAME = "marchChangedEvent";
  explicit MarchChangedEvent(std::vector<std::shared_ptr<MarchDatabaseCell>> data) : Data(std::move(data)) {}

  std::vector<std::shared_ptr<MarchDatabaseCell>> Data;
};

class MarchDeleteEvent : public NamedEvent<MarchDeleteEvent> {
 public:
  static constexpr const char* NAME = "marchDeleteEvent";
  explicit MarchDeleteEvent(std::vector<std::shared_ptr<MarchDatabaseCell>> data) : Data(std::move(data)) {}

  std::vector<std::shared_ptr<MarchDatabaseCell>> Data;
};

class MarchRecoverEvent : public NamedEvent<MarchRecoverEvent> {
 public:
  static constexpr const char* NAME = "marchRecoverEvent";
  explicit MarchRecoverEvent(std::vector<std::shared_ptr<MarchDatabaseCell>> data) : Data(std::move(data)) {}

  std::vector<std::shared_ptr<MarchDatabaseCell>> Data;
};

class ReinforceTroopCapacityEvent : public NamedEvent<ReinforceTroopCapacityEvent> {
 public:
  static constexpr const char* NAME = "reinforceTroopCapacityEvent";
  explicit ReinforceTroopCapacityEvent(int32_t leftCapacity) : LeftCapacity(leftCapacity) {}

  int32_t LeftCapacity;
};

// The inherited constructor takes the name but neither id. Both ids stay 0 until the sender
// assigns them, which has to happen before the event goes out.
class RallyEvent : public GivenNameEvent {
 public:
  static constexpr const char* RALLY_REMOVE = "rally_remove";
  // WarListEvent has a RALLY_UPDATE as well, but its text is "warlist_rally_update". The two
  // constants aren't interchangeable.
  static constexpr const char* RALLY_UPDATE = "rally_update";
  using GivenNameEvent::GivenNameEvent;

  int64_t RallyId = 0;
  int64_t MarchId = 0;
};

class WarListEvent : public GivenNameEvent {
 public:
  static constexpr const char* RALLY_ADD = "warlist_rally_add";
  static constexpr const char* RALLY_UPDATE = "warlist_rally_update";
  static constexpr const char* RALLY_REMOVE = "warlist_rally_remove";
  static constexpr const char* MARCH_ADD = "warlist_march_add";
  static constexpr const char* MARCH_UPDATE = "warlist_march_update";
  static constexpr const char* MARCH_REMOVE = "warlist_march_remove";
  using GivenNameEvent::GivenNameEvent;

  // Both pointers start out null and no constructor fills them, so a listener must check the one
  // it wants before using it.
  std::shared_ptr<RallyDatabaseCell> Rally;
  std::shared_ptr<MarchDatabaseCell> March;
};

class RadarInfoIgnoreEvent : public NamedEvent<RadarInfoIgnoreEvent> {
 public:
  static constexpr const char* NAME = "radarInfoIgnore";
  // In the initialiser the outer march_ids is the member and the inner one the parameter. Inside a
  // constructor body the bare name would mean the parameter, which has already been moved from.
  explicit RadarInfoIgnoreEvent(std::vector<int64_t> march_ids) : march_ids(std::move(march_ids)) {}

  std::vector<int64_t> march_ids;
};

class RadarDetailInfoCloseEvent : public NamedEvent<RadarDetailInfoCloseEvent> {
 public:
  static constexpr const char* NAME = "radarDetailInfoClose";
};

class DinoDataChangedEvent : public NamedEvent<DinoDataChangedEvent> {
 public:
  static constexpr const char* NAME = "dinoChanged";

  // Empty until the sender assigns it. The reader has to name the exact stored type in
  // std::any_cast: a mismatch throws with the value form and gives null with the pointer form.
  std::any changedData;  // a beast entry of the troop selection window
};

class SoldierCountChangedEvent : public NamedEvent<SoldierCountChangedEvent> {
 public:
  static constexpr const char* NAME = "soldierCountChanged";
};

class SoldierDataChangedEvent : public NamedEvent<SoldierDataChangedEvent> {
 public:
  static constexpr const char* NAME = "soldierChanged";

  // Null unless the sender sets it after construction.
  std::shared_ptr<SoldierInfo> changedData;
};
