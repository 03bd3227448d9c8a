// Estate: what a player owns, and the timed work that changes it. Everything the city's operations need.
#pragma once

#include <cstdint>
#include <string_view>

#include "server/kingdom.h"

namespace server {

/// Kinds of timed jobs, as the client knows them.
enum class JobKind {
  Construction = 2,
  Transform = 3,
  Training = 8,
  Composition = 10,
  HiredBuilder = 12,
  Research = 13,
  Healing = 15,
  Repair = 16,
};

class Estate {
 public:
  Estate(Kingdom& kingdom, Player& player) : _kingdom(kingdom), _player(player) {}

  // Resources by their number in the tables, whatever column keeps them.
  int64_t Resource(int64_t id) const;
  void AddResource(int64_t id, int64_t amount);
  /// Takes `costs` times `count`; `diamonds` were paid for whatever is missing.
  void Pay(const Json& costs, int64_t count, int64_t diamonds);
  void AddDiamonds(int64_t amount) { AddTo("user_info_ext", "diamond", amount); }

  int64_t Item(int64_t id) const;
  void AddItem(int64_t id, int64_t amount);
  /// Lets a thing work; `job` is the one that it speeds up.
  void UseItem(int64_t id, int64_t amount, int64_t job);

  const Json& Building(int64_t slot) const;
  void SetBuilding(int64_t slot, const Json& changes);
  /// The player's first building of a type, by its text id.
  int64_t SlotOf(std::string_view buildingType) const;

  int64_t StartJob(JobKind kind, int64_t seconds, Json trace);
  const Json& Job(int64_t id) const;
  void Hurry(int64_t job, int64_t seconds);
  void FinishJob(int64_t id);
  /// Takes a job away without what it would have brought.
  void DropJob(int64_t id);
  /// Ends whatever time has ended.
  void FinishDueJobs();

  const Json& City() const { return _player.records.Find("city_ext"); }
  void SetCity(const Json& changes);
  /// Adds to numbers that a column keeps by id.
  void AddToMap(std::string_view column, int64_t id, int64_t amount);

 private:
  Json Owner() const { return Json::Object({{"uid", _player.uid}}); }
  void AddTo(std::string_view table, std::string_view column, int64_t amount);
  void FinishBuilding(const Json& trace);
  void FinishTransform(const Json& trace);
  void FinishHealing(const Json& trace);
  void ForgetJob(int64_t id);

  Kingdom& _kingdom;
  Player& _player;
};

}  // namespace server
