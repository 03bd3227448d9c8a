// WoundedCompensationModule: compensation for soldiers wounded in a war.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class ListenerSwitch;

class WoundedCompensationModule : public BaseModule {
 public:
  /// The push with which the server offers the event during play.
  static constexpr const char* CanStartWoundedCompensation = "need_start_wounded_task";

  void OnRegister() override;
  void OnRemove() override;

  /// The server offers the event, and the player has not begun it.
  bool IsWoundedCompensationCanStart() const { return _canStart; }
  int32_t GetAllTaskScore() const;
  int32_t GetTaskProgress(int64_t uid, int64_t i_type) const;
  /// Whether the reward of a step was taken.
  bool IsActivityClaimed(int32_t step) const;

 private:
  void Listen(const ListenerSwitch& turn);
  void OnOffered(bool, const BaseServiceResponse&) { _canStart = true; }
  void OnStarted(bool, const BaseServiceResponse&) { _canStart = false; }

  bool _canStart = false;
};
