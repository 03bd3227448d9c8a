// Shows the restart dialog for fatal failures, which may come from any thread and in the middle of other
// work.
#pragma once

#include <cstdint>
#include <deque>
#include <mutex>
#include <string>

#include "framework/core/module_manager.h"

class RestartErrorPopupModule : public BaseModule {
 public:
  /// From any thread. The next frame reports it and shows the dialog.
  static void RestartForNetError(int64_t code, const std::string& content, const std::string& message);
  static void RestartForDamagedFiles(int64_t code, const std::string& message);

  /// Whether one has been reported in this frame, after which the game starts anew.
  static bool IsAnyNew();
  /// Failures of the run before a restart are none of the new one.
  static void DiscardAll();

  void OnRegister() override;

 private:
  struct ErrorEvent {
    int64_t code = 0;
    std::string content;
    std::string message;
    bool areFilesDamaged = false;
  };

  static void Queue(ErrorEvent event);
  static void Tick();

  // Of the whole program: a failure may be reported before the module exists, and from threads that must not
  // make it.
  static inline std::mutex _locker;
  static inline std::deque<ErrorEvent> _eventQueue;
};
