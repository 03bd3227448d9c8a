// CrashManager: takes the first unhandled error, pauses the game and offers a restart, with or without the
// downloaded tables. One dialog from one restart to the next, however many errors follow.
#pragma once

#include <mutex>
#include <string>
#include <string_view>

#include "framework/core/brim_behaviour.h"

class CrashManager : public BehaviourSingleton<CrashManager> {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

  /// Lets the next error be taken; every restart calls it.
  void Reset();

 private:
  /// From any thread.
  void HandleException(std::string_view logString, std::string_view stackTrace);

  std::mutex _locker;
  bool _handlingException = false;
  bool _showPopup = false;
  std::string _logString;
  std::string _stackTrace;
};
