// What neighbours do in and around the players' alliances.
#pragma once

#include <vector>

#include "server/db/alliance.h"
#include "server/rules/call.h"

namespace server {

/// A neighbour without an alliance applies, with a message, unless somebody is waiting already or was refused
/// today.
void SendApplicant(Call& call, const db::Alliance& alliance);
/// Whether neighbours still invite the call's player to this alliance: nobody tries again, and after a refusal
/// he has a day's peace.
bool CanBeAsked(Call& player, int64_t allianceId);
/// Days on which nobody played are nobody's absence: the server slept or didn't run. What counts is the time until
/// the clock's, also while the world has yet to catch up with it.
void ForgiveQuietDays(Call& call);
/// The neighbours who lead a player of the call's kingdom who is there: what only an officer can begin, they
/// begin for him.
std::vector<int64_t> LeadersOfPlayers(Call& call);
/// The call's neighbour has a building raised at no cost, unless his builder is at work.
void BuildAndAskForHelp(Call& call);

}  // namespace server
