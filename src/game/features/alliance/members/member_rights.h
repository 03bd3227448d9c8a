// MemberRights: what one member of an alliance may do to another, by their titles.
#pragma once

#include "game/features/alliance/alliance_module.h"

struct MemberRights {
  using Title = AllianceModule::AllianceTitle;

  int32_t own = Title::CANDIDATE;    // CANDIDATE when the player is not in that alliance
  int32_t other = Title::CANDIDATE;  // CANDIDATE for an applicant

  constexpr bool MayDecideOnApplication() const { return other == Title::CANDIDATE && own >= Title::DUKE; }
  constexpr bool AreAllies() const { return own > Title::CANDIDATE && other > Title::CANDIDATE; }
  constexpr bool MayPromote() const {
    return Outranks(Title::BARON) && own - other >= 2 && other < Title::DUKE;
  }
  constexpr bool MayDemote() const { return Outranks(Title::BARON) && other > Title::VASSAL; }
  constexpr bool MayKickOut() const { return Outranks(Title::DUKE); }
  constexpr bool MayTransferLeadership() const { return Outranks(Title::LORD); }

  constexpr bool Outranks(int32_t leastTitle) const {
    return AreAllies() && own >= leastTitle && own > other;
  }
};
