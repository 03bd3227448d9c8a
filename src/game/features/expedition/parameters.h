// What the expedition's windows are opened with.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "data/config/records.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/features/march/selection/march_ui_params.h"

class CityPveMainConfigCell;

/// A level as it stands on the map.
struct CityPVELevelData {
  const CityPveMainConfigCell* configCell = nullptr;
  bool isSpecial = false;  // the special level has taken its place
};

struct PveCityLevelDetailParameter {
  CityPVELevelData levelData;
};

/// A cleared level, what each time costs there, and what the player has.
struct PveCitySweepSelectParameter {
  int32_t internalId = 0;
  int64_t maxVitPower = 0;  // military orders
  int32_t perVitConsume = 0;
  int32_t costTicketId = 0;
  int64_t maxTicket = 0;
  int32_t perTicketConsume = 0;

  static PveCitySweepSelectParameter CreateParam(const CityPveMainConfigCell& level);
  int64_t maxSweepTime() const;
};

/// The answer to a sweep: amounts of goods by the number of the time, from 1.
struct SweepRewardParameter {
  using Goods = OrderedMap<int32_t, int64_t>;
  using Rounds = std::map<int32_t, Goods>;  // an answer may name them in any order

  Rounds reward;
  Rounds drop;

  static SweepRewardParameter Read(const Json& payload);
  int32_t GetSweepRound() const { return static_cast<int32_t>(reward.size()); }
};

/// What a battle was fought for. `specialLevel` is 0 for a main level.
std::string PlaceOfBattle(int32_t level, int32_t specialLevel);

struct PveCityBattleResultParameter {
  int64_t battleTime = 0;
  bool isWin = false;
  bool isAnimationPVE = false;  // the tutorial's scripted battle
  int32_t battleInternalId = 0;
  int32_t specaialId = 0;  // 0 for a main level
  Json token;              // the report's sections
};

struct CityPveFirstWinParameter {
  bool isFirstWin = false;
  int32_t cityPveMainId = 0;
  int32_t specialLevel = 0;
  std::vector<Reward> rewards;  // of any later victory
};

struct PVECityRewardParameter {
  const CityPveMainConfigCell* chapterConfig = nullptr;  // the chapter's last level
  bool locked = false;                                   // not earned yet
};

/// For pictures of the windows that show a treasure.
void OfferSampleTreasure();

DECLARE_WINDOW(CityPVEUIMediator, void);
DECLARE_WINDOW(HudCityPveUIMediator, void);
DECLARE_WINDOW(CityPVEGuideUIMediator, void);
DECLARE_WINDOW(PveCityLevelDetailUIMediator, PveCityLevelDetailParameter);
DECLARE_WINDOW(PveCitySpecialLevelDetailUIMediator, PveCityLevelDetailParameter);
DECLARE_WINDOW(PVESoldierSelectUIMediator, CityPVEMarchParam);
DECLARE_WINDOW(PveCitySweepSelectUIMediator, PveCitySweepSelectParameter);
DECLARE_WINDOW(PveCitySweepResultUIMediator, SweepRewardParameter);
DECLARE_WINDOW(CityPveStaminaUseUIMediator, void);
DECLARE_WINDOW(PveCityBattleResultUIMediator, PveCityBattleResultParameter);
DECLARE_WINDOW(CityPveFirstWinUIMediator, CityPveFirstWinParameter);
DECLARE_WINDOW(PveCityChestRewardUIMediator, PVECityRewardParameter);
