// LimitedTimeChestModule: the supply chest that the server grants for a limited time.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/kit/window_parameter.h"

class BigTimerChestInfo {
 public:
  std::string drop_id;
  int64_t expiration_at = 0;  // server seconds

  /// Seconds; below 0 once the chest has expired.
  int64_t GetLeftTime() const;
  void ReadJson(const Json& token);
};
DECLARE_WINDOW(LimitedTimeChestCollectUIMediator, void);

/// "limited_time_chest_update" is raised whenever the chest may have changed.
class LimitedTimeChestModule : public BaseModule {
 public:
  /// The last chest that was announced, or null.
  const std::shared_ptr<::BigTimerChestInfo>& BigTimerChestInfo() const { return bigTimerChestInfo; }
  bool IsChestEventOpen() const { return bigTimerChestInfo && bigTimerChestInfo->GetLeftTime() > 0; }
  void SendGetBigTimerChestInfo();
  void OpenCollectTimeChestUI() const;
  void ClearBigTimerChestInfo() { bigTimerChestInfo = nullptr; }

  void OnRegister() override;

 private:
  void OnGetBigTimerChest(bool success, const BaseServiceResponse& response);
  void OnOpened();

  std::shared_ptr<::BigTimerChestInfo> bigTimerChestInfo;
};
