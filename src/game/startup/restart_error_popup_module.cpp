// Failures wait in a queue for the next frame.
#include "game/startup/restart_error_popup_module.h"

#include "framework/assets/asset_loader.h"
#include "framework/core/task_manager.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/module_catalogue.h"
#include "game/ui/restart_dialogs.h"

REGISTER_MODULE(RestartErrorPopupModule);

namespace {

constexpr const char* LOAD_EXIST_BUNDLE_FAIL = "LOAD_EXIST_BUNDLE_FAIL";

}  // namespace

void RestartErrorPopupModule::RestartForNetError(int64_t code, const std::string& content,
                                                 const std::string& message) {
  {
    std::lock_guard guard(_locker);
    _eventQueue.push_back({code, content, message});
  }
  // Makes it, if this is the first.
  TaskManager::QueueOnMainThread([] { ModuleRefer::RestartErrorPopupModule(); });
}

void RestartErrorPopupModule::OnRegister() {
  Listen().EveryFrame(&RestartErrorPopupModule::Tick);
  Listen().Event<LoadExistBundleFail>(LOAD_EXIST_BUNDLE_FAIL, [](const LoadExistBundleFail& failure) {
    RestartForNetError(LogException::ERROR_EXCEPTION_BUNDLE_ERROR, failure.ErrorBundleName(),
                       "Delete error bundle");
  });
}

void RestartErrorPopupModule::DiscardAll() {
  std::lock_guard guard(_locker);
  _eventQueue.clear();
}

void RestartErrorPopupModule::Tick() {
  std::deque<ErrorEvent> events;
  {
    std::lock_guard guard(_locker);
    events.swap(_eventQueue);
  }
  for (const ErrorEvent& event : events) {
    Utils::RestartForNetErrorThreadUnsafe(event.code, event.content, {}, event.message);
  }
}
