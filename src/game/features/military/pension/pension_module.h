// PensionModule: the gold that the player is paid for troops killed and lost.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"

/// What one battle has earned.
struct PensionRecord {
  int64_t timestamp = 0;  // seconds
  int32_t killing_reward = 0;
  int32_t lose_reward = 0;

  void ReadJson(const Json& token);
};

/// The log; the pension's window is opened with it.
class PensionSummaryPayload : public UIMediator::UIParameter {
 public:
  std::vector<PensionRecord> logs;

  void ReadJson(const Json& token);
};

class PensionModule : public BaseModule {
 public:
  using Self = PensionModule;

  Signal<> pensionLogChanged;

  /// Whether gold waits; the log need not be loaded for that.
  bool HasPensionLog() const;
  void OpenPensionUI() const;
  void SendGetPensionLogs() const;
  /// Empty before the first load.
  const std::vector<PensionRecord>& Logs() const;

  void OnRegister() override;

 private:
  void OnGetPensionResponse(bool success, const BaseServiceResponse& response);
  void ClearPensionLog();

  std::shared_ptr<PensionSummaryPayload> _pensionSummary;  // none before the first load
};
