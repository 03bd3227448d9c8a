// AllianceRecommendModule: when a player without an alliance is due to be offered one.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class AllianceRecommendModule : public BaseModule {
 public:
  static constexpr const char* ModuleName = "AllianceRecommend";

  /// The first offer is due a minute after the login.
  void FirstLoginCheckRecommend();
  bool IsTimeToShowRecommend() const;

 private:
  void CheckRecommendEnable();
  void AddNextShowRecommendTime(int64_t seconds);

  bool _isRecommendEnable = true;
  int64_t _nextRecommendTime = 0;  // server seconds
};
