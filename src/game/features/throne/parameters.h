// What the windows of the throne are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

struct HeadquarterLobbyParameter {
  int64_t kid = 0;
};
DECLARE_WINDOW(HeadquarterLobbyUIMediator, HeadquarterLobbyParameter);

struct HeadquarterTitleInfoParameter {
  int32_t kindowWarTitleInternalId = 0;
  int64_t uid = 0;  // who holds the title
  int64_t nextAssignTitleTime = 0;
  int64_t assignUid = 0;  // who is to get it; 0 when the title is only looked at
};
DECLARE_WINDOW(HeadquarterTitleInfoUIMediator, HeadquarterTitleInfoParameter);

struct KingdomSkillChooseCastleParameter {
  int32_t skillId = 0;
};
DECLARE_WINDOW(KingdomSkillChooseCastleUIMediator, KingdomSkillChooseCastleParameter);
