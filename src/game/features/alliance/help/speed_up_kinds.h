// The two kinds of speed-up items that the members of an alliance earn for each other.
#pragma once

#include <cstdint>

/// The preference in which the speed-up window leaves the time of its last opening.
inline constexpr const char* CahceOpenTime = "alliance_speed_open";

struct SpeedUpKind {
  const char* itemType;
  // Benefits.
  const char* mostHeld;
  const char* mostPerDay;
  const char* ownShare;  // of a full charge of points
  const char* membersShare;

  int64_t Held() const;
  int64_t MostHeld() const { return Value(mostHeld); }
  int64_t MostPerDay() const { return Value(mostPerDay); }
  int64_t OwnShare() const { return Value(ownShare); }
  int64_t MembersShare() const { return Value(membersShare); }
  bool IsStoreFull() const { return Held() >= MostHeld(); }

 private:
  /// Without its fraction.
  static int64_t Value(const char* benefit);
};

inline constexpr SpeedUpKind BuildingSpeedUps{.itemType = "building_speedup",
                                              .mostHeld = "calc_alliance_building_speedup_save",
                                              .mostPerDay = "calc_alliance_building_speedup_receive",
                                              .ownShare = "calc_alliance_building_get_speedup",
                                              .membersShare = "calc_alliance_building_send_speedup"};
inline constexpr SpeedUpKind ResearchSpeedUps{.itemType = "research_speedup",
                                              .mostHeld = "calc_alliance_research_speedup_save",
                                              .mostPerDay = "calc_alliance_research_speedup_receive",
                                              .ownShare = "calc_alliance_research_get_speedup",
                                              .membersShare = "calc_alliance_research_send_speedup"};
