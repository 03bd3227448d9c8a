// Quests: what each asks for, how far the player is, and what it gives.
#pragma once

#include <cstdint>

#include "server/kingdom.h"

namespace server {

class Quests {
 public:
  Quests(Kingdom& kingdom, Player& player) : _kingdom(kingdom), _player(player) {}

  /// The quests that a new player begins with.
  void Begin();
  /// Counts work that has been done: troops trained, researches finished.
  void Count(std::string_view type, int64_t amount);
  /// Compares the buildings with what quests ask of them.
  void LookAtBuildings();
  /// Pays a finished quest; false when it isn't finished.
  bool Claim(int64_t quest);
  bool ClaimChapter();

 private:
  Json Owner() const { return Json::Object({{"uid", _player.uid}}); }
  const Json& RowOf(int64_t quest);
  void Progress(const Json& quest, int64_t done);

  Kingdom& _kingdom;
  Player& _player;
};

}  // namespace server
