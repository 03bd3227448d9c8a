// What the windows of potentials are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct ItemViewParameter;

DECLARE_WINDOW(BeastPotentialSquadUIMediator, void);
DECLARE_WINDOW(BeastPotentialHandbookUIMediator, void);
/// Its activeInternalId is a study type.
DECLARE_WINDOW(BeastPotentialItemViewUIMediator, std::optional<ItemViewParameter>);

struct BeastPotentialSquadAssignParameter {
  int32_t studyTypeInternaldId = 0;
  int32_t squadIndex = 0;
};
DECLARE_WINDOW(BeastPotentialSquadAssignUIMediator, BeastPotentialSquadAssignParameter);

struct BeastPotentialStudyParameter {
  int32_t beastInternalId = 0;
};
DECLARE_WINDOW(BeastPotentialStudyUIMediator, BeastPotentialStudyParameter);

struct BeastPotentialDetailParameter {
  int32_t beastInternalId = 0;
  int32_t itemInternalId = 0;  // of the potential that it has learned
};
DECLARE_WINDOW(BeastPotentialDetailUIMediator, BeastPotentialDetailParameter);

struct BeastPotentialParameter {
  int32_t beastInternalId = 0;  // only a break-down has one
  int32_t beastStudyInternalId = 0;
};
DECLARE_WINDOW(BeastPotentialBreakDownConfirmUIMediator, BeastPotentialParameter);
DECLARE_WINDOW(BeastPotentialSellUIMediator, BeastPotentialParameter);
/// It names the level that the potential had before.
DECLARE_WINDOW(BeastPotentialUpgradeUIMediator, BeastPotentialParameter);

/// Opens the item view on a squad, and over it the choice of a beast if that is asked for or the squad is
/// empty.
void OpenPotentialSquad(int32_t studyTypeInternalId, bool alwaysAssign = false);
