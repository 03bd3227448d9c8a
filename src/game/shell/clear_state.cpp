// Unloads, waits until what was released is really gone, and unloads again.
#include "game/shell/clear_state.h"

#include "framework/assets/asset_manager.h"

namespace {

constexpr int FramesToWait = 6;

}  // namespace

void ClearState::Enter() {
  AssetManager::Instance().UnloadUnused();
  _waitedFrame = 0;
}

void ClearState::Tick(float) {
  if (++_waitedFrame >= FramesToWait) {
    AssetManager::Instance().UnloadUnused();
    _stateMachine->ChangeState(NextState);
  }
}
