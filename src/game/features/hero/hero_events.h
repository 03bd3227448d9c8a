// Events of the heroes, the council and the summoning. Whoever hears one finds the new state already there.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/json.h"
#include "game/base/generic_event.h"

class HeroicSummonItemData;
struct HeroicPayload_Summon;
struct HeroicSummonItemInfo;

class HeroicEvent_Compose : public NamedEvent<HeroicEvent_Compose> {
 public:
  static constexpr const char* NAME = "HeroicEvent_Compose";
  explicit HeroicEvent_Compose(int64_t heroId) : HeroId(heroId) {}

  int64_t HeroId;  // of the new hero
};

class HeroicEvent_ExpChanged : public NamedEvent<HeroicEvent_ExpChanged> {
 public:
  static constexpr const char* NAME = "HeroicEvent_ExpChanged";
};

/// Heroes have come or gone.
class HeroicEvent_HeroDatabaseChanged : public NamedEvent<HeroicEvent_HeroDatabaseChanged> {
 public:
  static constexpr const char* NAME = "HeroicEvent_HeroDatabaseChanged";
};

class HeroicEvent_SummonInfoChanged : public NamedEvent<HeroicEvent_SummonInfoChanged> {
 public:
  static constexpr const char* NAME = "HeroicEvent_SummonInfoChanged";
  explicit HeroicEvent_SummonInfoChanged(std::vector<HeroicSummonItemInfo> data);
  ~HeroicEvent_SummonInfoChanged() override;

  std::vector<HeroicSummonItemInfo> Data;
};

/// A hero has taken or left a seat of the council.
class HeroicEvent_TitleChanged : public NamedEvent<HeroicEvent_TitleChanged> {
 public:
  static constexpr const char* NAME = "HeroicEvent_TitleChanged";
};

class HeroicEvent_UpgradeLevel : public NamedEvent<HeroicEvent_UpgradeLevel> {
 public:
  static constexpr const char* NAME = "HeroicEvent_UpgradeLevel";
  HeroicEvent_UpgradeLevel(int64_t hero, int32_t from) : heroId(hero), fromMainId(from) {}

  int64_t heroId;
  int32_t fromMainId;  // the hero's level row before
};

class HeroicSummonEvent_Summon : public NamedEvent<HeroicSummonEvent_Summon> {
 public:
  static constexpr const char* NAME = "HeroicSummonEvent_Summon";
  HeroicSummonEvent_Summon(std::shared_ptr<const HeroicPayload_Summon> result,
                           std::shared_ptr<HeroicSummonItemData> item)
      : Result(std::move(result)), Item(std::move(item)) {}

  std::shared_ptr<const HeroicPayload_Summon> Result;  // null when the answer was no use
  std::shared_ptr<HeroicSummonItemData> Item;          // the pool; null when the request named none
};

class HeroicParliamentEvent_UseSkill : public NamedEvent<HeroicParliamentEvent_UseSkill> {
 public:
  static constexpr const char* NAME = "HeroicParliamentEvent_UseSkill";
  explicit HeroicParliamentEvent_UseSkill(Json answer) : payload(std::move(answer)) {}

  Json payload;  // what the skill has done; windows keep it after the answer is gone
};
