// The two kinds of speed-up items that the members of an alliance earn for each other.
#pragma once

#include <cstdint>
#include <string_view>

/// The preference in which the speed-up window leaves the time of its last opening.
inline constexpr const char* SpeedUpsLastSeen = "alliance_speed_open";

struct SpeedUpKind {
  const char* name;  // as item types and benefits spell it

  int64_t Held() const;
  int64_t MostHeld() const { return Benefit("speedup_save"); }
  int64_t MostPerDay() const { return Benefit("speedup_receive"); }
  // What a full charge of points brings.
  int64_t OwnShare() const { return Benefit("get_speedup"); }
  int64_t MembersShare() const { return Benefit("send_speedup"); }
  bool IsStoreFull() const { return Held() >= MostHeld(); }

  /// "calc_alliance_<name>_<ending>", without its fraction.
  int64_t Benefit(std::string_view ending) const;
};

inline constexpr SpeedUpKind BuildingSpeedUps{"building"};
inline constexpr SpeedUpKind ResearchSpeedUps{"research"};
