// Registers the headquarters' module.
#include "game/features/throne/headquarters/headquater_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(HeadquaterModule);
