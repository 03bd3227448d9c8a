// Registers the headquarters' module.
#include "game/features/headquater/headquater_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(HeadquaterModule);
