// SkillStanding: how far a beast has come with one of its skills.
#pragma once

#include <optional>
#include <string>

#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/parameters.h"

struct SkillStanding {
  enum class State {
    Locked = 0,    // not learned yet
    Full = 1,      // the next level waits for a higher level of the beasts
    Maxed = 2,     // there is no next level
    Available = 3  // it can be raised, for a price
  };

  const BeastSkillTypeConfigCell* type = nullptr;
  const BeastSkillMainConfigCell* current = nullptr;  // null while it is locked
  const BeastSkillMainConfigCell* next = nullptr;     // of a locked skill, its first level
  int32_t beastLevel = 0;
  int32_t unlockRank = 0;

  /// None for an unknown beast or skill.
  static std::optional<SkillStanding> Of(const BeastSkillLevelUpParameter& skill);

  State GetState() const;
  bool IsNextOpen() const { return next && beastLevel >= next->BeastLevelReq; }
  std::string UnlockHint() const;
};
