// GoldEventModule: the gold event and the stage that it is in.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"

struct GoldEventData {
  struct StageData {
    int32_t start_time = 0;  // server seconds
    int32_t end_time = 0;
  };

  std::vector<StageData> stages;

  /// The stage that runs now; -1 between stages.
  int32_t CurStageIndex() const;
  /// Null for a stage that doesn't exist.
  const StageData* GetStageData(int32_t index) const;
};

class GoldEventModule : public BaseModule {
 public:
  /// The running event, or null.
  const std::shared_ptr<::GoldEventData>& GoldEventData() const { return _goldEventData; }
  void SetGoldEventData(std::shared_ptr<::GoldEventData> data) { _goldEventData = std::move(data); }

 private:
  std::shared_ptr<::GoldEventData> _goldEventData;
};
