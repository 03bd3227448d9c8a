// The size of a monster's army.
#include "data/config/npc.h"

int64_t NpcMonsterConfigCell::TroopsCount() const {
  int64_t sum = 0;
  for (const auto& [unit, count] : Troops) sum += count;
  return sum;
}
