// Looks once a frame.
#include "game/ui/do_when_free.h"

#include "framework/service/http_processors.h"
#include "framework/service/ui_locker.h"

namespace {

/// Stands on the window, and ends with it.
class AwaitedDeed : public engine::Component {
 public:
  void Await(const Lockable& button, Delegate<void()> deed) {
    if (!std::exchange(_deed, std::move(deed))) {
      _locked = button.All();
      UILocker::DoLock(_locked);
    }
  }
  void OnFrame() override {
    if (_deed && !HttpRequestRequest::IsAnyUnderWay()) {
      UILocker::DoUnlock(_locked);
      std::exchange(_deed, {})();
    }
  }

 private:
  Delegate<void()> _deed;
  Lockables _locked;
};

}  // namespace

void DoWhenFree(const UIMediator& window, const Lockable& button, Delegate<void()> deed) {
  if (HttpRequestRequest::IsAnyUnderWay()) {
    window.Object().GetOrAdd<AwaitedDeed>().Await(button, std::move(deed));
  } else {
    deed();
  }
}
