// The hall where rewards wait for their owners.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/rules/operation.h"

namespace server {

/// Puts a reward aside for the call's player. `kind` is an Id of reward_center, whose text `values` fill.
/// One that comes while he is away lasts from his return on.
void PutAside(Call& call, std::string_view kind, const Amounts& reward,
              const std::vector<std::string>& values = {});
/// Puts one aside for every member of an alliance. It expires at the same time for all, whoever is away.
void PutAsideForAlliance(Call& call, int64_t allianceId, std::string_view kind, const Amounts& reward);
/// The call's player is there again: what has come in his absence lasts from now on as long as it would have from
/// its coming.
void BeginRewardsAnew(Call& call);

}  // namespace server
