// HeroicParliamentSlotData: one seat of the council, as the player's row of it has it.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/brim_object.h"

class HeroConfigCell;
class HeroDatabaseCell;
class HeroMainConfigCell;
class HeroParliamentSkillTypeConfigCell;
class HeroParliamentTypeConfigCell;

class HeroicParliamentSlotData : public BrimObject {
 public:
  explicit HeroicParliamentSlotData(const ::HeroParliamentTypeConfigCell& position);

  const int32_t ParliamentType;
  const ::HeroParliamentTypeConfigCell& HeroParliamentTypeConfigCell;

  int64_t HeroId() const { return _heroId; }
  /// Null while nobody sits here, and for a hero whose row isn't there.
  const std::shared_ptr<HeroDatabaseCell>& DBCell() const { return _row; }
  /// Server seconds; 0 when the skill was never used.
  int64_t SkillCdEndAt() const { return _skillCdEndAt; }

  bool IsLocked() const;
  int32_t UnlockLevel() const;
  bool IsAssignedHero() const { return _row != nullptr; }
  bool IsInCD() const { return SkillCdLeft() > 0; }
  /// Seconds, below 0 when it has been over for a while.
  int64_t SkillCdLeft() const;
  // Null while nobody sits here.
  const HeroConfigCell* HeroConfigCell() const;
  const HeroMainConfigCell* HeroMainCongfigCell() const;
  /// The council skill of the hero; 0 without one.
  int32_t SkillId() const;
  int32_t SkillType() const;
  const HeroParliamentSkillTypeConfigCell* ParliamentSkillTypeConfigCell() const;

  void Reset();
  void SetHero(int64_t uid, int64_t heroId);
  void SetSkillCD(int64_t uid, int64_t cdEndAt);

 private:
  int64_t _heroId = 0;
  std::shared_ptr<HeroDatabaseCell> _row;
  int64_t _skillCdEndAt = 0;
};
