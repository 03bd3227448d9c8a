// What neighbours do in and around the players' alliances.
#pragma once

#include "server/db/alliance.h"
#include "server/rules/call.h"

namespace server {

/// A neighbour without an alliance applies, with a message, unless somebody is waiting already.
void SendApplicant(Call& call, const db::Alliance& alliance);
/// The call's neighbour has a building raised at no cost, unless his builder is at work.
void BuildAndAskForHelp(Call& call);

}  // namespace server
