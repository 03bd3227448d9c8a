// From the engine's log to the dialog.
#include "game/shell/crash_manager.h"

#include "engine/log.h"
#include "framework/core/game_facade.h"
#include "framework/service/logging/log_exception.h"
#include "game/ui/restart_dialogs.h"

// Catches errors through the engine's crash hook and turns the first into a restart dialog. The
// hook may run on any thread, so it only stores the texts and raises a flag under the lock.
// OnFrame picks the flag up and does the rest.
REGISTER_COMPONENT(CrashManager);

void CrashManager::OnEnable() {
  engine::SetCrashHook([this](engine::LogKind, std::string_view text, std::string_view stack) {
    HandleException(text, stack);
  });
}

void CrashManager::OnDisable() {
  engine::SetCrashHook({});
}

void CrashManager::Reset() {
  std::lock_guard guard(_locker);
  _handlingException = false;
  _showPopup = false;  // what failed at the end of the old game doesn't concern the new one
}

void CrashManager::HandleException(std::string_view logString, std::string_view stackTrace) {
  std::lock_guard guard(_locker);
  // Stays true after the dialog is shown, until Reset, so later errors return here and can't
  // overwrite the stored texts.
  if (std::exchange(_handlingException, true)) {
    return;
  }
  _logString = logString;
  _stackTrace = stackTrace;
  // "boom" with the stack "A\nB" becomes "boom | A"; a stack without a line break adds nothing.
  if (const size_t end = stackTrace.find('\n'); end != std::string_view::npos) {
    _logString.append(" | ").append(stackTrace.substr(0, end));
  }
  _showPopup = true;
}

void CrashManager::OnFrame() {
  std::string logString;
  std::string stackTrace;
  {
    // The texts are copied and the lock is released before the dialog is made, because an error
    // logged meanwhile takes the same lock.
    std::lock_guard guard(_locker);
    if (!std::exchange(_showPopup, false)) {
      return;
    }
    logString = _logString;
    stackTrace = _stackTrace;
  }
  GameFacade::Instance().SetGamePause(true);
  Utils::RestartForNetErrorThreadUnsafeWithClearCache(LogException::ERROR_EXCEPTION_RESTART, {}, stackTrace,
                                                      logString);
}
