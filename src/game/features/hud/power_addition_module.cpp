// The two lanes of power changes.
#include "game/features/hud/power_addition_module.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"

// Keeps at most one change of each kind in run and queues the rest in wait. ShowEffect lets a
// change in and opens the window if needed. The window plays what is in run, then calls
// RemoveFromRun, which moves the next one up.
REGISTER_MODULE(PowerAdditionModule);

void PowerAdditionModule::ShowEffect(const DataPointer& data) {
  if (_quickMode) {
    data->ExecuteCallBack();
    return;
  }
  // AddToRun stands first so that a change is still queued when the window is already open.
  if (AddToRun(data) && !UIManager::Instance().IsOpened(UINameConstant::PowerAdditionMediator)) {
    UIManager::Instance().Open(UINameConstant::PowerAdditionMediator);
  }
}

PowerAdditionModule::DataPointer PowerAdditionModule::GetRunData(PowerType type) const {
  const auto found = run.find(type);
  return found != run.end() ? found->second : nullptr;
}

bool PowerAdditionModule::GetTypeNeedRuning(PowerType type) const {
  const DataPointer data = GetRunData(type);
  return data && !data->IsRunning();
}

bool PowerAdditionModule::AddToRun(const DataPointer& data) {
  if (data->Value() == 0) {
    return false;
  }
  if (run.emplace(data->Type(), data).second) {
    return true;
  }
  AddToWait(data);
  return false;
}

PowerAdditionModule::DataPointer PowerAdditionModule::GetFromWait(PowerType type) {
  const auto queue = wait.find(type);
  if (queue == wait.end()) {
    return nullptr;
  }
  DataPointer next = std::move(queue->second.front());
  queue->second.pop_front();
  if (queue->second.empty()) {
    // DataIsNull counts on this: an empty queue left behind would keep the window open.
    wait.erase(queue);
  }
  return next;
}

void PowerAdditionModule::RemoveFromRun(PowerType type) {
  if (const DataPointer shown = GetRunData(type)) {
    // Runs while the change still holds its lane, so one of the same kind added by the callback
    // queues up.
    shown->ExecuteCallBack();
    run.erase(type);
  }
  if (const DataPointer next = GetFromWait(type)) {
    AddToRun(next);
  }
}
