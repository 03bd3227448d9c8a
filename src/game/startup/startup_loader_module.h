// StartupLoaderModule: whether the three data sets have arrived that the first screen depends on.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class ListenerSwitch;

class StartupLoaderModule : public BaseModule {
 public:
  enum LoadState { NotReady = 0, Activity = 1, DailySignIn = 2, IapRecommend = 4, Ready = 7 };

  void OnRegister() override;
  void OnRemove() override;

  /// Starts waiting anew. The data come with the loader queries.
  void LoadData();
  LoadState State() const { return static_cast<LoadState>(_state); }
  /// The query that brings the data has failed: they will never come.
  bool HasFailed() const { return _hasFailed; }

 private:
  void Listen(const ListenerSwitch& turn);
  void OnMainQuery(bool result, const BaseServiceResponse&) { _hasFailed = !result; }
  void OnActivityList(bool, const BaseServiceResponse&) { _state |= Activity; }  // a failed answer, too
  void OnDailySignInUpdate(const IEvent&) { _state |= DailySignIn; }
  void OnIapListUpdate(const IEvent&) { _state |= IapRecommend; }

  int _state = NotReady;
  bool _hasFailed = false;
};
