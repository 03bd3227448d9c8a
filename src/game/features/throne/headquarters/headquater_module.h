// HeadquaterModule: the kingdom's headquarters.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"

enum class RoleInHeadquater { NO_KING_ALLIANCE_LEADER = 0, CHIEF = 1, CITIZEN = 2 };

class HeadquaterModule : public BaseModule {
 public:
  /// Which picture of a kingdom flag this client shows; from the login answer.
  int32_t kingdomWarFlagGroup = 0;

  /// "North#12" for a kingdom that has been given a name, else its number.
  std::string GetZoneName(int64_t kid) const;
  /// The title that the king has given a player; 0 for none.
  int64_t GetTitleForUid(int64_t kid, int64_t uid) const;
  /// The player's role in his own kingdom.
  RoleInHeadquater GetRoleInHeadquater() const;
  bool IsInSameHeadquater(int64_t uid) const;
  /// Turns the view to the throne of a kingdom: to the lock that holds its monsters, or to its middle.
  void GotoLocation(int64_t kid) const;
};
