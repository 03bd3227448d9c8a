// KingdomSkillModule: skills that the king casts, and the buffs that they bring the player.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class KingdomWarKingSkillConfigCell;

class KingdomSkillModule : public BaseModule {
 public:
  void OnRegister() override;

  /// In the order in which they are shown.
  std::vector<const KingdomWarKingSkillConfigCell*> GetSkills() const;

  // ---- A skill, by its InternalId. An unknown one has empty texts and no uses ----
  std::string GetSkillDisplayName(int32_t skillId) const;
  std::string GetSkillDisplayDesc(int32_t skillId) const;
  std::string GetSkillIcon(int32_t skillId) const;
  bool IsTargetSinglePlayer(int32_t skillId) const;
  /// Casts on a city ask on the map.
  bool CastRequireConfirm(int32_t skillId) const;
  int64_t GetRequirementCoin(int32_t skillId) const;
  int32_t GetTotalTimes(int32_t skillId) const;

  // ---- The player and the state of a kingdom ----
  bool IsKing(int64_t kid) const;
  int64_t GetCurrentCoin(int64_t kid) const;
  bool HasEnoughCoin(int64_t kid, int32_t skillId) const {
    return GetCurrentCoin(kid) >= GetRequirementCoin(skillId);
  }
  /// How often a skill was cast in a kingdom today.
  int32_t GetTodayUseTime(int64_t kid, int32_t skillId) const;
  int32_t GetRemainTimes(int64_t kid, int32_t skillId) const;
  bool HasEnoughTimes(int64_t kid, int32_t skillId) const { return GetRemainTimes(kid, skillId) > 0; }
  /// Seconds.
  int64_t GetCD(int64_t kid, int32_t skillId) const;
  bool IsInCD(int64_t kid, int32_t skillId) const { return GetCD(kid, skillId) > 0; }
  /// Doesn't look at the remaining uses.
  bool CanCastSkill(int64_t kid, int32_t skillId) const;

  // ---- Casting ----
  /// By the skill's kind of target: at once, on the player of that name, or on a city that the player then
  /// chooses. A refused one, as for a name that nobody has, doesn't call back.
  void CastSkill(int32_t skillId, const std::string& playerName, const Delegate<void()>& onCast);
  /// Casts a skill on that player's city.
  SentRequest CastSkill(int32_t skillId, int64_t uid);
  void ShowSkillLog(int64_t kid);

  /// Whether a city is being chosen on the map.
  void SetKingdomSkillHud(bool isActive) { _hudActive = isActive; }
  bool IsCasting() const { return _hudActive; }

 private:
  void OnCast(const BaseServiceResponse& response);
  void OnBuffStart(const Json& buff);
  void OnBuffEnd(const Json& buff);

  bool _hudActive = false;
};
