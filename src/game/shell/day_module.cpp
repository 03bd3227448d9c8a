// DayModule: tells at midnight, UTC, that a new day has begun.
#include "data/db/row_time.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"

class DayModule : public BaseModule {
  void OnRegister() override {
    Listen().EverySecond([this] {
      if (std::exchange(_today, RowTime::StartOfToday()) != RowTime::StartOfToday()) {
        RaiseEvent(DayChangedEvent());
      }
    });
  }

  int64_t _today = RowTime::StartOfToday();
};

REGISTER_MODULE_WITHOUT_ACCESSOR(DayModule, Wake::AtFirstScene);
