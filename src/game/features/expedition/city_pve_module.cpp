// Registers the expedition's module.
#include "game/features/expedition/city_pve_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(CityPVEModule);
