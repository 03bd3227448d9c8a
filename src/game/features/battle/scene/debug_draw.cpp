// Makes the development scenes' helpers known to templates.
#include "game/features/battle/scene/debug_draw.h"

#include "engine/time.h"
#include "framework/core/game_facade.h"

REGISTER_COMPONENT(GameFacadeUpdater);
REGISTER_COMPONENT(DebugMenu);

void GameFacadeUpdater::OnFrame() {
  GameFacade::Instance().Tick(engine::Time::Delta());
}
