// What all scenes with actors do alike.
#include "game/features/battle/scene/base_scene.h"

#include "game/features/battle/actors/base_actor.h"
#include "game/features/battle/scene/troop.h"

// Supplies the defaults that scenes inherit: destroying an actor takes its whole scene object
// along, and the search for enemies walks the attack priority until one class yields living
// troops, returning an empty list if none does.
void BaseScene::DestroyActor(BaseActor& actor) {
  engine::Destroy(&actor.Object());
}

std::vector<Troop*> BaseScene::ForemostEnemiesOf(int32_t camp) const {
  std::vector<Troop*> enemies;
  for (const int32_t soldierId : ActorTypeData::Instance().GetAttackPriority(0)) {
    for (const Ref<Troop>& troop : GetAllTroops()) {
      if (troop->Alive() && troop->Camp() != camp && troop->SoldierID() == soldierId) {
        enemies.push_back(troop.Get());
      }
    }
    if (!enemies.empty()) {
      break;
    }
  }
  return enemies;
}
