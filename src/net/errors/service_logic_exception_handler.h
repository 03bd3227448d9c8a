// Shows the player what a server error means: an error box, maintenance, restart, ban, new tables or upgrade.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/singleton.h"
#include "framework/service/request_strategy.h"

/// What a failed answer says about itself.
struct ExpectionData {
  int ok = 0;
  int64_t code = 0;
  std::string msg;
  int reason = 0;
  int64_t end_time = 0;
  bool isQuiet = false;  // a mere refusal isn't shown
};

class ServiceLogicExceptionHandler : public Singleton<ServiceLogicExceptionHandler> {
 public:
  // An error whose code ends in this digit shows nothing.
  static constexpr int64_t EXCEPTION_0_DEFAULT = 0;
  static constexpr int64_t EXCEPTION_0_WITHOUT_POPUP = 1;
  static constexpr int64_t EXCEPTION_0_MAX_COUNT = 10;

  /// The service manager's hook for failed answers. True: dealt with, the request's listeners aren't called.
  static bool ProcessServiceException(const ProtocolPtr& protocol);
  bool HandleException(const ExpectionData& expection);

  // The latest failure.
  int64_t errorCode = 0;
  std::string msg;

 private:
  bool HandleNormalException();
  bool HandleServerMaintenance(const std::string& end);
  bool HandleRestartException();
  bool HandleUserBanded(const ExpectionData& expection);
  bool HandleGameConfigUpdate();
  bool HandleClientNeedUpdate();
  void OpenUrl();

  int _updateNotice = 0;  // its runtime id
};
