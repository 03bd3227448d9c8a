// KingdomSkillModule: skills that the king casts.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"

class KingdomSkillModule : public BaseModule {
 public:
  /// How often a skill was cast in a kingdom today.
  int32_t GetTodayUseTime(int64_t kid, int32_t skillId) const;
  /// Empty for an unknown skill.
  std::string GetSkillDisplayName(int32_t skillId) const;
  /// Casts a skill on that player's city.
  void CastSkill(int32_t skillId, int64_t uid);
  /// Whether a city is being chosen on the map.
  void SetKingdomSkillHud(bool isActive) { _hudActive = isActive; }
  bool IsKingdomSkillHudActive() const { return _hudActive; }

 private:
  bool _hudActive = false;
};
