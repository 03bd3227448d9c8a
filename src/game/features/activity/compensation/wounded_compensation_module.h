// WoundedCompensationModule: for a while after heavy losses, tasks bring points and points bring rewards.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class UserInfoDatabaseCell;

class WoundedCompensationModule : public BaseModule {
 public:
  /// The push with which the server offers the event during play.
  static constexpr const char* CanStartWoundedCompensation = "need_start_wounded_task";

  enum class WoundedCompensationState {
    State_None = 0,
    State_Can_Start_Login = 1,  // offered before the login
    State_Can_Start = 2,        // offered during play
    State_Going = 3,
    State_Done = 4,
  };

  void OnRegister() override;

  /// The server offers the event, and the player has not begun it.
  bool IsWoundedCompensationCanStart() const;
  /// Seconds.
  int64_t GetWoundedLeftTime() const;
  int32_t GetAllTaskScore() const;
  int32_t GetTaskProgress(int64_t uid, int64_t i_type) const;
  /// Whether the reward of a step was taken.
  bool IsActivityClaimed(int32_t step) const;
  bool HasActivityCanClaim() const;
  void OpenWoundedCompensationUI();

 private:
  void Tick();
  void OnStateChanged();
  void OnOffered();
  void OnStarted();
  void OnRewardGained(bool success, const BaseServiceResponse& response);
  void OnUserChanged(const std::shared_ptr<UserInfoDatabaseCell>& user);

  WoundedCompensationState _compensationState = WoundedCompensationState::State_None;
};
