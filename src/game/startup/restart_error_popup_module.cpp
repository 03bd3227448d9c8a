// Failures wait in a queue for the next frame.
#include "game/startup/restart_error_popup_module.h"

#include "framework/assets/asset_loader.h"
#include "framework/core/task_manager.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/module_catalogue.h"
#include "game/ui/restart_dialogs.h"

// Carries fatal failures over to the main thread and turns them into restart dialogs there. The
// reporting methods fill a static queue under _locker and then ask the main thread for the module,
// whose Tick empties the queue. A LOAD_EXIST_BUNDLE_FAIL event joins the same queue as a case of
// damaged files.
REGISTER_MODULE(RestartErrorPopupModule);

namespace {

constexpr const char* LOAD_EXIST_BUNDLE_FAIL = "LOAD_EXIST_BUNDLE_FAIL";

}  // namespace

void RestartErrorPopupModule::RestartForNetError(int64_t code, const std::string& content,
                                                 const std::string& message) {
  Queue({code, content, message});
}

void RestartErrorPopupModule::RestartForDamagedFiles(int64_t code, const std::string& message) {
  Queue({.code = code, .content = {}, .message = message, .areFilesDamaged = true});
}

void RestartErrorPopupModule::Queue(ErrorEvent event) {
  {
    // Held for the push alone, so the lock is free again before the main thread is given its task.
    std::lock_guard guard(_locker);
    _eventQueue.push_back(std::move(event));
  }
  // Makes it, if this is the first.
  TaskManager::QueueOnMainThread([] { ModuleRefer::RestartErrorPopupModule(); });
}

void RestartErrorPopupModule::OnRegister() {
  Listen().EveryFrame(&RestartErrorPopupModule::Tick);
  Listen().Event<LoadExistBundleFail>(LOAD_EXIST_BUNDLE_FAIL, [](const LoadExistBundleFail& failure) {
    RestartForDamagedFiles(LogException::ERROR_EXCEPTION_BUNDLE_ERROR,
                           "Delete error bundle " + failure.ErrorBundleName());
  });
}

bool RestartErrorPopupModule::IsAnyNew() {
  std::lock_guard guard(_locker);
  return !_eventQueue.empty();
}

void RestartErrorPopupModule::DiscardAll() {
  std::lock_guard guard(_locker);
  _eventQueue.clear();
}

void RestartErrorPopupModule::Tick() {
  std::deque<ErrorEvent> events;
  {
    std::lock_guard guard(_locker);
    // The swap keeps the lock short, and the dialogs below open without it. A failure reported
    // from inside them would otherwise lock the same std::mutex twice; as it is, it lands in the
    // emptied queue and waits for the next Tick.
    events.swap(_eventQueue);
  }
  for (const ErrorEvent& event : events) {
    if (event.areFilesDamaged) {
      Utils::RestartForDamagedFilesThreadUnsafe(event.code, event.message);
    } else {
      Utils::RestartForNetErrorThreadUnsafe(event.code, event.content, {}, event.message);
    }
  }
}
