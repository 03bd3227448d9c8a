// DailySigninModule: where the player stands in the cycle of seven daily rewards, and signing in.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

struct DailySigninData {
  static constexpr int DAYS = 7;

  std::vector<int32_t> rewardIds;  // rows of DailySignInMainConfig, one for each day
  int32_t signedInDays = 0;
  bool todayClaimed = false;
};

class DailySigninModule : public BaseModule {
 public:
  void OnRegister() override;

  /// None before the first answer, and after one that could not be read.
  const std::optional<::DailySigninData>& DailySigninData() const { return _signinData; }
  void LoadDailySigninList();
  SentRequest RequestDailySignin(Lockable lockable);
  void RecordUpdateDay();
  /// The server's day has changed since the data came.
  bool IsAnotherDay() const;

 private:
  void OnGetSignIn(const BaseServiceResponse& response);
  void OnSignIn();
  void OnNewDay();
  void GreetOnNewDay();

  std::optional<::DailySigninData> _signinData;
  bool _isGreetingDue = false;
};
