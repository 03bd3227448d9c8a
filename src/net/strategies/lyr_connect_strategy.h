// The game's way of connecting to the real-time service: six attempts, 5 s apart, the first after 1 s. What
// arrives is applied like an answer of the game server.
#pragma once

#include <mutex>

#include "framework/realtime/lyr_connector.h"

class LyrConnectStrategy : public ILyrConnectStrategy {
 public:
  void Reset() override;
  ConnectOperation GetConnectOperation(float dt) override;
  void OnError() override;
  void ProcessResponse(const std::string& received) override;
  /// Takes only chat messages out of it: another player must not change this player's data.
  void ProcessChat(const std::string& received) override;

 private:
  static constexpr int MAX_TRY_TIMES = 6;
  static constexpr float DELAY_DURATION = 5;    // seconds after a failure
  static constexpr float FIRST_TIME_DELAY = 1;  // seconds

  std::mutex _locker;      // errors come from any thread
  int _totalTimes = 0;     // attempts since the last reset
  float _delayTime = 0;    // runs only between attempts
  bool _retrying = false;  // an attempt is under way
};
