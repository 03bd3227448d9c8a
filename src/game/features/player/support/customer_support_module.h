// CustomerSupportModule: whether support has written something that the player hasn't read.
#pragma once

#include "framework/core/module_manager.h"

class CustomerSupportModule : public BaseModule {
 public:
  bool HaveMsg() const { return _haveMsg; }
  /// The player goes to read what support has written. It isn't told again after a restart.
  void SetRead();
  /// From now on the module hears the support kit; of a message that has come already, at once.
  void SetSupportResponse();

 private:
  void OnSupportResponse(bool haveMsg);
  /// Raises EventConstant::CUSTOMER_SUPPORT_RESPONSE_CALLBACK.
  void SetHaveMsg(bool haveMsg);

  bool _isRegistered = false;
  bool _haveMsg = false;
};
