// Neighbours: players like any other, with rows and a city on the map, whom the server plays.
//
// They do only what features give them to do. A refusal of that is no fault: it just doesn't happen.
#pragma once

#include <string>
#include <vector>

#include "server/features/kingdom/map.h"

namespace server {

/// The uids of those in a kingdom, from 101 up. The first five of the home kingdom are Merlin, Arwen, Bors,
/// Morgana and Percival in every world.
std::vector<int64_t> Neighbours(Call& call, int64_t kid = HomeKingdom);
/// Also true while the OnNewPlayer hooks make one.
bool IsNeighbour(Call& call, int64_t uid);
/// A real player while his client is connected; a neighbour always or never.
bool IsOnline(Call& call, int64_t uid);
/// One more, with a name from the seed, for an OnNewWorld hook that needs him. Returns his uid.
int64_t AddNeighbour(Call& call, Account account, int64_t kid = HomeKingdom);
/// Gives him more than his account has: no two neighbours are alike on a leaderboard.
void LiveALife(Call& call, int64_t uid);

/// Some soldiers of each kind that is at home, for a march of his; together no more than `most`.
Amounts SomeTroops(Call& neighbour, int64_t ofEach, int64_t most = MaxCount);

/// Whether this member of somebody's alliance is a neighbour who has soldiers at home and a march to spare.
bool CanFollow(Call& member);

/// A player comes to live there. The first one finds lords and alliances that have fought for the throne.
void PeopleKingdom(Call& call, int64_t kid);

/// Still neighbours forget their intentions when these fall due, and skip their habits.
void KeepNeighboursStill(Call& call, bool isOn);
bool AreNeighboursStill(Call& call);

void Intend(Call& call, int64_t uid, int64_t seconds, std::string_view operation, Json arguments);

/// Lets a neighbour carry out an operation in some seconds; does nothing for a real player.
/// `Intend(call, invited, 3, op::ContactAccept{.contact_uid = call.uid});`
template <Generated Arguments>
void Intend(Call& call, int64_t uid, int64_t seconds, const Arguments& arguments) {
  Intend(call, uid, seconds, Arguments::StructLayout().name, ToJson(arguments));
}

/// Something that one of the neighbours in each peopled kingdom, chosen by chance, does every `period`
/// seconds; once after a jump of the clock.
///   const Habit askForHelp("ask_for_help", 5 * Minute, &AskForHelp);
struct Habit {
  Habit(std::string_view name, int64_t period, void (*follow)(Call& neighbour));
};

}  // namespace server
