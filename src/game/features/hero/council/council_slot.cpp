// What a seat says about itself.
#include "game/features/hero/council/council_slot.h"

#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

// Holds the state of one seat and derives its lock, skill and cool-down from it on request. The
// config row is kept by reference and has to outlive the slot. Reset empties the seat, then
// SetHero and SetSkillCD fill it independently of each other. Details of the hero are looked up
// through the stored hero row, so they are null or 0 while that row is missing.
HeroicParliamentSlotData::HeroicParliamentSlotData(const ::HeroParliamentTypeConfigCell& position)
    : ParliamentType(position.InternalId), HeroParliamentTypeConfigCell(position) {}

// The unlock level itself already opens the seat: with 10 required, level 9 is locked and level 10
// is not.
bool HeroicParliamentSlotData::IsLocked() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() < UnlockLevel();
}

int32_t HeroicParliamentSlotData::UnlockLevel() const {
  return HeroParliamentTypeConfigCell.UnlockStrongholdLevel;
}

// With an end at 1000 and the time at 940 this gives 60. An end of 0 gives a large negative
// number, which IsInCD reads as ready.
int64_t HeroicParliamentSlotData::SkillCdLeft() const {
  return _skillCdEndAt - ServerTime::Now();
}

const HeroConfigCell* HeroicParliamentSlotData::HeroConfigCell() const {
  return _row ? ConfigRefer::HeroConfig().Find(_row->i_hero) : nullptr;
}

const HeroMainConfigCell* HeroicParliamentSlotData::HeroMainCongfigCell() const {
  return _row ? ConfigRefer::HeroMainConfig().Find(_row->i_hero_main) : nullptr;
}

int32_t HeroicParliamentSlotData::SkillId() const {
  const auto* hero = HeroConfigCell();
  return hero ? hero->ParliamentSkill : 0;
}

// Comes from the seat and not from the hero, so a vacant seat has a skill type too.
int32_t HeroicParliamentSlotData::SkillType() const {
  return HeroParliamentTypeConfigCell.SkillType;
}

const HeroParliamentSkillTypeConfigCell* HeroicParliamentSlotData::ParliamentSkillTypeConfigCell() const {
  return HeroParliamentTypeConfigCell.SkillType2Cell();
}

void HeroicParliamentSlotData::Reset() {
  _heroId = 0;
  _row = nullptr;
  _skillCdEndAt = 0;
}

void HeroicParliamentSlotData::SetHero(int64_t uid, int64_t heroId) {
  NLogger::Warn("{0}:{1}", ParliamentType, _heroId);
  _heroId = heroId;
  // The row may be missing although the id is set. IsAssignedHero goes by the row, so such a seat
  // counts as vacant while HeroId still returns the id.
  _row = DBRefer::HeroDatabase().FindCell(uid, heroId);
}

void HeroicParliamentSlotData::SetSkillCD(int64_t uid, int64_t cdEndAt) {
  NLogger::Warn("{0}.SetSkillCD:{1}", uid, cdEndAt);
  _skillCdEndAt = cdEndAt;
}
