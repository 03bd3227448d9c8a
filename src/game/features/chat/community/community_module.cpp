// Registers the community's module.
#include "game/features/chat/community/community_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(CommunityModule);
