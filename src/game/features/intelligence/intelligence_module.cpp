// Registers the intelligence station's module.
#include "game/features/intelligence/intelligence_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(IntelligenceModule);
