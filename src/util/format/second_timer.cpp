// The alarm that ticks once a second.
#include "util/format/second_timer.h"

#include "framework/core/game_facade.h"

// Registers the object as a ticker only while its time lies ahead; removing it first clears what
// an earlier call registered.
void SecondTimer::SetTriggerTime(int64_t triggerTime) {
  _triggerTime = triggerTime;
  GameFacade::Instance().RemoveTicker(this);
  if (ServerTime::Now() < triggerTime) {
    GameFacade::Instance().AddTicker(this);
  } else {
    OnTrigger();
  }
}

void SecondTimer::Tick(float) {
  if (_triggerTime > 0 && ServerTime::Now() >= _triggerTime) {
    // Removed before OnTrigger, so that a new time set in there keeps its ticker.
    GameFacade::Instance().RemoveTicker(this);
    OnTrigger();
  }
}

void SecondTimer::Release() {
  GameFacade::Instance().RemoveTicker(this);
}
