// AllianceRecommendModule: offers a player without an alliance one at a time, every few minutes.
#pragma once

#include <cstdint>
#include <optional>

#include "data/db/alliance_answers.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class UserInfoDatabaseCell;

class AllianceRecommendModule : public BaseModule {
 public:
  using Self = AllianceRecommendModule;
  static constexpr const char* ModuleName = "AllianceRecommend";

  /// The first offer is due a minute after the login.
  void FirstLoginCheckRecommend();
  bool IsTimeToShowRecommend() const;

  void OnRegister() override;

 private:
  void CheckRecommendEnable();
  void AddNextShowRecommendTime(int64_t seconds);
  void Tick();
  void SendGetAllianceRecommend();
  void TryShowRecommendUI(const BaseServiceResponse& response);
  void TryReOpenRecommendUI() const;
  void OnRecommendUIClosed();
  void OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user);

  bool _isRecommendEnable = true;
  int64_t _nextRecommendTime = 0;  // server seconds
  /// It stays current while its popup is away with the scene.
  std::optional<RecommendAllianceData> _offer;
};
