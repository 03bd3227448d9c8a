// PensionModule: the gold that the player is paid for troops killed and lost.
#pragma once

#include <cstdint>
#include <vector>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

/// What one battle has earned.
struct PensionRecord {
  int64_t timestamp = 0;  // seconds
  int32_t killing_reward = 0;
  int32_t lose_reward = 0;

  void ReadJson(const Json& token);
};

struct PensionSummaryPayload {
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
  const std::vector<PensionRecord>& Logs() const { return _pensionSummary.logs; }

  void OnRegister() override;

 private:
  void OnGetPensionResponse(bool success, const BaseServiceResponse& response);
  void ClearPensionLog();

  PensionSummaryPayload _pensionSummary;
};
