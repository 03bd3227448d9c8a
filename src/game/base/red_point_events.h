// Events of red points.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "game/base/generic_event.h"

// Announces new counts for the point with the given id: one number here, or separate red and
// yellow numbers in PriorityPointEvent, which goes out under a different NAME.
class RedPointEvent : public NamedEvent<RedPointEvent> {
 public:
  static constexpr const char* NAME = "red_point_changed";
  RedPointEvent(std::string id, int32_t point) : Id(std::move(id)), Point(point) {}

  std::string Id;
  int32_t Point;
};

class PriorityPointEvent : public NamedEvent<PriorityPointEvent> {
 public:
  static constexpr const char* NAME = "red_yellow_point_changed";
  PriorityPointEvent(std::string id, int32_t red, int32_t yellow)
      : Id(std::move(id)), Red(red), Yellow(yellow) {}

  std::string Id;
  int32_t Red;
  int32_t Yellow;
  // Not a constructor argument: it stays false unless the sender sets it before sending.
  bool HideView = false;
};
