// The marks of the battlefield's template on which troops and beasts start, and who gets which.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/features/battle/timeline/battle_data.h"

struct ActorData;

class TroopSpawner : public engine::Component {
 public:
  std::string configID;  // the class that the scene has given it; empty for none
  int32_t camp = 0;
  int32_t soldierCount = 0;
  int32_t column = 8;
  int32_t soldierDistance = 1;
  int32_t priority = 0;  // the slot of the formation that it shows

  static void Describe(engine::ComponentDescription<TroopSpawner>& type);
};

class HeroSpawner : public engine::Component {
 public:
  std::string configID;  // the beast that the scene has given it
  bool Used = false;
  bool ismelee = false;
  int32_t camp = 0;
  int32_t priority = 0;

  static void Describe(engine::ComponentDescription<HeroSpawner>& type);
};

namespace Deployment {

/// Classes by slot, 1 to 6. A slot may be absent or empty.
using TroopConfig = OrderedMap<int32_t, std::string>;

/// The first of the army's classes with that rank in the formation; empty when it has none.
std::string GetConfigIdByPriority(int32_t priority, const UnitCounts& allData);
/// The foot's ranks move up when those before them are missing; the riders keep the wings.
TroopConfig GetTroopConfig(const UnitCounts& allData);

struct BeastElement {
  const ActorData* beast_data;
  BeastInfo beast_info;
};

/// The monster that leads the side, if one does, and its beasts.
std::vector<BeastElement> BeastsOf(const BattleData& battle, bool areAttackers);
/// The side's beasts that can be shown, the strongest first.
std::vector<BeastElement> BeastsByPower(const BattleBeastInfo::Beasts& beasts, bool areAttackers);
/// Each gets the first free spawner of its camp and kind; those for whom none is left stay away.
void FindSpawnerForBeast(const std::vector<BeastElement>& beastData,
                         const std::vector<HeroSpawner*>& spawners, bool isOwnCamp);

}  // namespace Deployment
