// Timed events. The table event_schedule says when which is held; a kind of event is one constant:
//
//   const EventKind rebels({.name = "Knight", .tell = &TellOfRebels, .end = &EndInvasions});
#pragma once

#include <string_view>
#include <vector>

#include "server/db/event_run.h"
#include "server/rules/operation.h"

namespace server {

namespace event_phase {
constexpr int64_t Announced = 0, Running = 1, Over = 2;
}

struct EventRules {
  using Hook = void (*)(Call&, db::EventRun&);

  std::string_view name;  // as the client knows it
  bool tellsPauses = false;  // between two runs the list holds the pause
  /// What the list of events tells the call's player beyond the event's times.
  Json (*tell)(Call&, const db::EventRun&) = nullptr;
  /// A run has been planned: may change its end.
  Hook plan = nullptr;
  // As nobody.
  Hook begin = nullptr;
  Hook end = nullptr;
};

struct EventKind {
  explicit EventKind(const EventRules& rules);
};

/// The event of that name that runs now; null for none.
const db::EventRun* RunningEvent(Call& call, std::string_view name);
/// The running event of that name and group; else one that is announced or over.
const db::EventRun* FindRunOf(Call& call, std::string_view name, int64_t group);
/// An event as the client reads it, in the list and in pushes.
Json EntryOf(Call& call, const db::EventRun& run);

}  // namespace server
