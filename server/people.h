// The neighbours: players of the kingdom who live in the server. They say something in the kingdom's chat,
// answer when one writes to them, and have profiles like everybody.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/kingdom.h"

namespace server {

struct Neighbour {
  int64_t uid;
  const char* name;
  const char* portrait;
  int level;
  const char* greeting;  // in the kingdom's chat
  const char* answer;    // to a private message
};

const std::vector<Neighbour>& Neighbours();

/// Gives a player's client the rows of another player: a neighbour or somebody who plays here. False for
/// nobody.
bool ShowPlayer(Kingdom& kingdom, Player& to, int64_t uid);

/// A chat message as it travels.
std::string ChatMessage(const Neighbour& from, int64_t channel, const std::string& text);

}  // namespace server
