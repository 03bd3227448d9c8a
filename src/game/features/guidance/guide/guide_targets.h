// What a goto row about research or talents points at now. It is also asked without running a guide.
#pragma once

#include <string>

class GotoConfigCell;

namespace GuideTargets {

// `param` names one target, which is given as it is, or several groups with "," between them: then the first
// that isn't fully learned counts, and "" says that none is left.
std::string GetResearchMainId(const std::string& param);  // a group's first research
std::string GetTalentGroupId(const std::string& param);

// Whether the row's guide is of that kind and has nothing left to point at.
bool IsResearchExhausted(const GotoConfigCell& row);
bool IsTalentExhausted(const GotoConfigCell& row);

}  // namespace GuideTargets
