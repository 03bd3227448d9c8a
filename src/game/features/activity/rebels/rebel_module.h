// RebelModule: the event in which rebels attack the alliance, wave by wave.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class EventFallenKnightGroupConfigCell;
struct ActivityData;

struct RebelActivityData {
  int64_t start_time = 0;  // server seconds, like all times here
  int64_t end_time = 0;
  const EventFallenKnightGroupConfigCell* activityGroup = nullptr;
  int64_t attack_time = 0;  // when the invasion began; 0 before
  int32_t difficult = 0;
  int32_t is_end = 0;     // 1 when all waves are over
  int64_t max_score = 0;  // opens the higher difficulties
  int32_t level = 0;      // the current wave, from 1; beyond the table after the last one
  int32_t x = 0;          // where the current wave comes from, in the player's kingdom
  int32_t y = 0;

  void ReadJson(const Json& token);
};

class RebelModule : public BaseModule {
 public:
  enum class RebelState {
    NOTOPEN = 0,
    OPEN = 1,   // an officer may start the invasion
    DOING = 2,  // the waves come
    LOCK = 3,   // nobody has started it in time
    CLOSE = 4,  // it is over, and the rewards can still be looked at
  };

  void OnRegister() override;

  /// Takes over what a fresh list of events says; null when the event has left it.
  void LoadRebelActivityData(const std::shared_ptr<ActivityData>& activity);
  /// Null without the event.
  const std::shared_ptr<::RebelActivityData>& RebelActivityData() const { return _data; }
  /// As of the last frame; GetActivityState as of now.
  RebelState CurrentState() const { return _state; }
  RebelState GetActivityState() const;
  RebelState GetActivityState(int64_t utcTime) const;
  /// A line that says how long the state lasts.
  std::string GetActivityStateTimeString() const;
  std::string GetActivityStateTimeString(RebelState state, int64_t utcTime) const;
  /// Whether the event has begun; it stays so until it leaves the list of events.
  bool IsRebelStart() const;
  /// The seconds after the event's beginning in which the invasion can be started.
  int64_t CanRewardSecond() const;

  /// Counted from 1; 0 unless the rebels are attacking.
  int32_t CurrentWave() const;
  /// Seconds until the current wave ends; negative when none runs.
  int64_t WaveLeftTime() const;

  /// The answers open the windows that show them.
  void LoadScoreAndRank();
  void LoadAllRank(bool isAlliance);
  void SendGetKnightInfo();

 private:
  void Adopt(std::shared_ptr<::RebelActivityData> data);
  void Tick();
  void FollowWaves();
  void TriggerRebelStateChange();
  void OnActivityListUpdate();
  void OnStarted(const Json& payload);
  void OnNextAttack(const Json& payload);
  void OnKnightInfo(bool success, const BaseServiceResponse& response);
  void OnScoreAndRank(const BaseServiceResponse& response);
  void OnHistory(const BaseServiceResponse& response);

  std::shared_ptr<::RebelActivityData> _data;
  RebelState _state = RebelState::NOTOPEN;
  bool getKnightLock = false;
  Listeners _frames{this};  // only while there is an event
};
