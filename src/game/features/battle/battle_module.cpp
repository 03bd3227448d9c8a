// Registers the module of battle replays.
#include "game/features/battle/battle_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(BattleModule);
