// From the engine's calls to the facade's.
#include "framework/core/engine_wrapper.h"

#include "engine/log.h"
#include "engine/platform/app_events.h"
#include "engine/time.h"
#include "framework/assets/asset_utils.h"
#include "framework/core/game_facade.h"
#include "framework/service/encryptor.h"
#include "framework/service/logging/logger_manager.h"
#include "sdk/pl_bi.h"

namespace Brimwork {

// Ties the facade's life to that of this behaviour. OnBegin prepares AesCoder and the asset access
// before it starts the facade, OnFrame ticks it, and OnDestroy releases it before AesCoder. In
// between, pause and focus events are passed on to it.
void EngineWrapper::OnBegin() {
  AesCoder::Initialize();
  AssetUtils::UseAssetManager();
  engine::AppEvents::Pause().Add(To<&EngineWrapper::OnPause>(this));
  engine::AppEvents::Focus().Add(To<&EngineWrapper::OnFocus>(this));
  InitializeGameFacade();
}

void EngineWrapper::OnFrame() {
  // An error may end the tick on purpose; the rest of the frame goes on.
  engine::Guarded("GameFacade.Tick", [] { GameFacade::Instance().Tick(engine::Time::Delta()); });
  UpdateWrapper();
  // Comes after UpdateWrapper, so that a subclass's own work is done before the tick is finished.
  GameFacade::Instance().FinishTick();
}

void EngineWrapper::OnPause(bool isPaused) {
  GameFacade::Instance().OnApplicationPause(isPaused);
}

void EngineWrapper::OnFocus(bool hasFocus) {
  GameFacade::Instance().OnApplicationFocus(hasFocus);
  PLBI::GetInstance().applicationFocus(hasFocus);
}

void EngineWrapper::OnDestroy() {
  // Both handlers go first, so that no pause or focus event is passed to a released facade.
  engine::AppEvents::Pause().Remove(To<&EngineWrapper::OnPause>(this));
  engine::AppEvents::Focus().Remove(To<&EngineWrapper::OnFocus>(this));
  GameFacade::Instance().Release();
  AesCoder::Release();
}

}  // namespace Brimwork
