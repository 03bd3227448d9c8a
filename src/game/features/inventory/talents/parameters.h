// What the windows of talents are opened with. LordTalentModule::OpenTalent leads to the trees.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct LordTalentParameter {
  int32_t TreeId = 0;  // 0 for the one with more points
};
DECLARE_WINDOW(LordTalentMediator, std::optional<LordTalentParameter>);

struct LordTalentInfoParameter {
  int32_t GroupId = 0;
};
DECLARE_WINDOW(LordTalentInfoMediator, LordTalentInfoParameter);

DECLARE_WINDOW(LordTalentActiveMediator, void);
