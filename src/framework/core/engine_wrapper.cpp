// From the engine's calls to the facade's.
#include "framework/core/engine_wrapper.h"

#include "engine/platform/app_events.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/service/encryptor.h"
#include "framework/service/logging/logger_manager.h"
#include "sdk/pl_bi.h"

namespace Brimwork {

void EngineWrapper::OnBegin() {
  AesCoder::Initialize();
  engine::AppEvents::Pause().Add(To<&EngineWrapper::OnPause>(this));
  engine::AppEvents::Focus().Add(To<&EngineWrapper::OnFocus>(this));
  InitializeGameFacade();
}

void EngineWrapper::OnFrame() {
  GameFacade::Instance().Tick(engine::Time::Delta());
  UpdateWrapper();
}

void EngineWrapper::OnPause(bool isPaused) {
  GameFacade::Instance().OnApplicationPause(isPaused);
}

void EngineWrapper::OnFocus(bool hasFocus) {
  GameFacade::Instance().OnApplicationFocus(hasFocus);
  PLBI::GetInstance().applicationFocus(hasFocus);
}

void EngineWrapper::OnDestroy() {
  engine::AppEvents::Pause().Remove(To<&EngineWrapper::OnPause>(this));
  engine::AppEvents::Focus().Remove(To<&EngineWrapper::OnFocus>(this));
  GameFacade::Instance().Release();
  AesCoder::Release();
}

}  // namespace Brimwork
