// LimitedTimeChestModule: the supply chest that the server grants for a limited time.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"

class ListenerSwitch;

/// The chest; its window is opened with it.
class BigTimerChestInfo : public UIMediator::UIParameter {
 public:
  std::string drop_id;
  int64_t expiration_at = 0;  // server seconds

  /// Seconds; below 0 once the chest has expired.
  int64_t GetLeftTime() const;
  void ReadJson(const Json& token);
};

class LimitedTimeChestModule : public BaseModule {
 public:
  /// The last chest that was announced, or null.
  const std::shared_ptr<::BigTimerChestInfo>& BigTimerChestInfo() const { return bigTimerChestInfo; }
  bool IsChestEventOpen() const { return bigTimerChestInfo && bigTimerChestInfo->GetLeftTime() > 0; }
  void OpenCollectTimeChestUI() const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  void Listen(const ListenerSwitch& turn);
  void OnGetBigTimerChest(bool success, const BaseServiceResponse& response);

  std::shared_ptr<::BigTimerChestInfo> bigTimerChestInfo;
};
