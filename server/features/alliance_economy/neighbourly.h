// What neighbours do for the economy of their alliances.
#pragma once

#include "server/db/alliance_trade.h"
#include "server/rules/call.h"

namespace server {

/// Some of the allies of the call's player send him a part of what he asks for. Where he has friends who play,
/// these can be first.
void LetNeighboursHelp(Call& call, const db::AllianceTrade& wish);

}  // namespace server
