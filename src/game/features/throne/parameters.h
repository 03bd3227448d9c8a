// What the windows of the throne are opened with.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/ui/kit/window_parameter.h"

class KingdomMapDatabaseCell;

struct ThroneStatusParameter {
  int32_t ThroneStatusPageIndex = 0;  // 0: the occupant, 1: the battles, 2: the chiefs
  std::shared_ptr<KingdomMapDatabaseCell> Tile;  // the throne or a tower
};
DECLARE_WINDOW(ThroneStatusUIMediator, ThroneStatusParameter);

struct HeadquarterLobbyParameter {
  int64_t kid = 0;
};
DECLARE_WINDOW(HeadquarterLobbyUIMediator, HeadquarterLobbyParameter);

struct HeadquarterFlagParameter {
  int32_t kingdomFlgInternalId = -1;  // the present flag
  int64_t cooldownTime = 0;           // when it may be changed again
};
DECLARE_WINDOW(HeadquarterFlagUIMediator, HeadquarterFlagParameter);

struct HeadquarterRenameParameter {
  int64_t kid = 0;
};
DECLARE_WINDOW(HeadquarterRenameUIMediator, HeadquarterRenameParameter);

DECLARE_WINDOW(HeadquarterAssignChiefUIMediator, void);

struct HeadquarterTitleInfoParameter {
  int32_t kindowWarTitleInternalId = 0;
  int64_t uid = 0;  // who holds the title
  int64_t nextAssignTitleTime = 0;
  int64_t assignUid = 0;  // who is to get it; 0 when the title is only looked at
};
DECLARE_WINDOW(HeadquarterTitleInfoUIMediator, HeadquarterTitleInfoParameter);

struct KingdomSkillDetailParameter {
  int64_t kid = 0;
  int32_t skillId = 0;
};
DECLARE_WINDOW(KingdomSkillDetailUIMediator, KingdomSkillDetailParameter);

struct KingdomSkillChooseCastleParameter {
  int32_t skillId = 0;
};
DECLARE_WINDOW(KingdomSkillChooseCastleUIMediator, KingdomSkillChooseCastleParameter);

struct HeadquarterTitleParameter {
  int32_t HeadquarterTitlePageIndex = 0;  // 0: the titles that honour, 1: those that shame
  int64_t assignUid = 0;                  // the player to appoint; 0 only to look
  bool hasAssigned = false;               // he holds a title already
  int64_t kid = 0;
};
DECLARE_WINDOW(HeadquarterTitleUIMediator, std::optional<HeadquarterTitleParameter>);

struct KingdomWarGitParameter {
  int64_t to_uid = -1;  // who gets a gift; -1 only to look
};
DECLARE_WINDOW(KingdomWarGitUIMediator, KingdomWarGitParameter);
