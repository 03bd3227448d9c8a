// DayModule: tells shortly after midnight, UTC, that a new day has begun.
#include "data/db/row_time.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"
#include "net/requests/loader.h"

class DayModule : public BaseModule {
  void OnRegister() override {
    Listen().EverySecond([this] {
      // An answer that was long on its way sets the clock back by some seconds, maybe into yesterday.
      constexpr int64_t LongestWay = 60;
      const int64_t today = Today();
      if (today > _today || (ServerTime::Now() + LongestWay) / RowTime::Day < _today) {
        _today = today;
        _mayLackRows = true;
        RaiseEvent(DayChangedEvent());
      }
    });
    // While the connection was lost, the new day's rows couldn't come. Now they have.
    Listen().Success<LoaderBranchParameter>([this] {
      if (std::exchange(_mayLackRows, false)) {
        RaiseEvent(DayChangedEvent());
      }
    });
  }

  /// The server's news of midnight need a moment.
  static int64_t Today() {
    constexpr int64_t Moment = 2;
    return (ServerTime::Now() - Moment) / RowTime::Day;
  }

  int64_t _today = Today();
  bool _mayLackRows = false;
};

REGISTER_MODULE_WITHOUT_ACCESSOR(DayModule, Wake::AtFirstScene);
