// Timers: an alarm at a time of the server, and two stopwatches.
#pragma once

#include <cstdint>

#include "framework/core/brim_object.h"
#include "framework/core/server_time.h"
#include "framework/core/ticker.h"

/// Calls OnTrigger once, when the server's clock has reached a second. It ticks only while it waits.
class SecondTimer : public BrimObject, public ISecondTicker {
 public:
  /// Takes the place of an earlier time; one that has passed already triggers at once.
  void SetTriggerTime(int64_t triggerTime);
  void Tick(float delta) override;
  void Release() override;

 protected:
  virtual void OnTrigger() = 0;

 private:
  int64_t _triggerTime = 0;  // server seconds; 0 is none
};

/// Measures whole seconds of the server's clock.
class ServerTimer {
 public:
  void Start() { _begin = ServerTime::Now(); }
  int64_t duration() const { return ServerTime::Now() - _begin; }
  double durationHour() const { return static_cast<double>(duration()) / 3600; }

 private:
  int64_t _begin = 0;
};

/// Measures real time.
class ClientTimer {
 public:
  static float time() { return static_cast<float>(TimeUtils::RealtimeSinceStartup()); }
  void Start() { _begin = time(); }
  float duration() const { return time() - _begin; }

 private:
  float _begin = 0;
};
