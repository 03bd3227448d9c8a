// Estate: what a player owns, and the timed work that changes it. Everything the city's operations need.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "server/call.h"
#include "server/kingdom.h"

namespace server {

/// Kinds of timed jobs, as the client knows them.
enum class JobKind {
  Construction = 2,
  Transform = 3,
  MaterialBoost = 4,
  EnergyBoost = 5,
  AmmoBoost = 6,
  GoldBoost = 7,
  Training = 8,
  Composition = 10,
  HiredBuilder = 12,
  Research = 13,
  Healing = 15,
  Repair = 16,
};

/// A type of building that yields a resource.
struct Producer {
  const char* buildingType;
  const char* resource;
  JobKind boost;
};
inline constexpr std::array<Producer, 4> Producers{
    {{"ammo_plant", "resource_ammo", JobKind::AmmoBoost},
     {"energy_plant", "resource_energy", JobKind::EnergyBoost},
     {"material_plant", "resource_material", JobKind::MaterialBoost},
     {"house", "resource_gold", JobKind::GoldBoost}}};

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
  /// Lets a thing work; `target` names the "job_id" that it speeds up, or the "i_slot" that it boosts.
  void UseItem(int64_t id, int64_t amount, const Json& target);

  const Json& Building(int64_t slot) const;
  void SetBuilding(int64_t slot, const Json& changes);
  /// The player's first building of a type, by its text id.
  int64_t SlotOf(std::string_view buildingType) const;

  /// Makes the producer in a slot yield more for a while.
  void Boost(int64_t slot, int64_t seconds);

  int64_t StartJob(JobKind kind, int64_t seconds, Json trace);
  const Json& Job(int64_t id) const;
  void Hurry(int64_t job, int64_t seconds);
  void FinishJob(int64_t id);
  /// Takes a job away without what it would have brought.
  void DropJob(int64_t id);
  /// Ends whatever time has ended; false when there was nothing.
  bool FinishDueJobs();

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

  Kingdom& _kingdom;
  Player& _player;
};

inline Estate EstateOf(Call& call) {
  return Estate(call.kingdom, *call.player);
}

}  // namespace server
