// DailyPackageModule: asks for the packages of the day, one request at a time.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class DailyPackageModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

  /// Without `send` it only notes that an answer is on its way; `force` asks although one is.
  void LoadDailyPackages(bool force, bool send);

 private:
  void OnGetTodayPayment(bool, const BaseServiceResponse&) { _isLoadingPackages = false; }

  bool _isLoadingPackages = false;
};
