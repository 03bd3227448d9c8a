// StartupLoaderModule: whether the three data sets have arrived that the first screen depends on.
#pragma once

#include "framework/core/module_manager.h"

class StartupLoaderModule : public BaseModule {
 public:
  enum LoadState { NotReady = 0, Activity = 1, DailySignIn = 2, IapRecommend = 4, Ready = 7 };

  void OnRegister() override;

  /// Starts waiting anew. The data come with the loader queries.
  void LoadData();
  LoadState State() const { return static_cast<LoadState>(_state); }
  /// The query that brings the data has failed: they will never come.
  bool HasFailed() const { return _hasFailed; }

 private:
  int _state = NotReady;
  bool _hasFailed = false;
};
