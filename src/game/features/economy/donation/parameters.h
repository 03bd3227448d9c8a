// The windows of the donations to the resistance.
#pragma once

#include "framework/ui/kit/window_parameter.h"

DECLARE_WINDOW(ResistanceDonationUIMediator, void);
/// What the ranks win.
DECLARE_WINDOW(ResistanceDonationRewardsUIMediator, void);
/// The alliances of the last round.
DECLARE_WINDOW(ResistanceDonationAllianceRankUIMediator, void);
