// Hands listeners to their sources.
#include "framework/core/listeners.h"

#include <set>

#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"

namespace Brimwork {

// Ties the listeners of one owner to a shared term that their delegates watch, so that ending the
// term silences them together. The term is created when first needed; listening again after End
// therefore starts a new one that remembers no methods. The header's templates wrap the handlers
// and pass them here, where they go to the service manager or into tickers that leave once their
// delegate is dead.
class Listeners::Term : public Managed {
 public:
  bool IsAlive() const override { return !isOver; }

  bool isOver = false;
  std::set<std::string> methods;  // each with the source that it listens to
};

namespace {

/// Ticks until `step` says that it is done.
template <class Kind>
class SelfEndingTicker : public Managed, public Kind {
 public:
  using Step = std::function<bool(float delta)>;

  static void Start(Step step) {
    const auto ticker = std::make_shared<SelfEndingTicker>();
    ticker->_step = std::move(step);
    GameFacade::Instance().AddTicker(ticker.get());  // the facade keeps it
  }

  void Tick(float delta) override {
    if (!_step(delta)) {
      GameFacade::Instance().RemoveTicker(this);
    }
  }

 private:
  Step _step;
};

}  // namespace

void Listeners::End() {
  // The term is marked as over before it is let go, so a source that still holds it in the middle
  // of a call sees the end too.
  if (const auto term = std::exchange(_term, {})) {
    term->isOver = true;
  }
}

const Managed& Listeners::CurrentTerm() {
  if (!_term) {
    _term = std::make_shared<Term>();
  }
  return *_term;
}

bool Listeners::IsNew(std::string key) {
  // Makes sure that there is a term to insert into.
  CurrentTerm();
  return _term->methods.insert(std::move(key)).second;
}

std::string Listeners::KeyOf(const void* signal) {
  return "signal " + std::to_string(reinterpret_cast<uintptr_t>(signal));
}

void Listeners::AddAnswer(const std::string& name, ServiceResponseCallback listener) {
  ServiceManager::Instance().AddResponseCallback(name, std::move(listener));
}

// An empty listener is a method that already listens to this source. One that isn't empty was
// bound to the current term, so `_term` is set here.
void Listeners::AddSuccess(const std::string& name, Delegate<void(const BaseServiceResponse&)> listener) {
  if (listener) {
    AddAnswer(name, ServiceResponseCallback::While(
                        _term.get(), [listener](bool result, const BaseServiceResponse& response) {
                          if (result) {
                            listener(response);
                          }
                        }));
  }
}

void Listeners::AddPush(const std::string& name, Delegate<void(const Json&)> listener) {
  if (listener) {
    AddSuccess(name, [listener](const BaseServiceResponse& response) { listener(response.payload); });
  }
}

void Listeners::AddTicker(Cadence cadence, Delegate<void(float)> listener) {
  if (!listener) {
    return;
  }
  // Asked after the call, so a listener that ends its term while it runs is removed in the same
  // tick.
  const auto step = [listener](float delta) {
    listener(delta);
    return listener.IsAlive();
  };
  switch (cadence) {
    case Cadence::Frame:
      return SelfEndingTicker<ITicker>::Start(step);
    case Cadence::OtherFrame:
      return SelfEndingTicker<IGapTicker>::Start(step);
    case Cadence::Second:
      return SelfEndingTicker<ISecondTicker>::Start(step);
  }
}

void Listeners::AddTimer(float seconds, Delegate<void()> listener) {
  // The wait is measured by the clock, not by adding up deltas: 2.5 seconds from time 10 fire on
  // the first tick at 12.5 or later. Firing leaves an empty delegate behind, which ends the
  // ticker; the end of the term does so earlier.
  SelfEndingTicker<ITicker>::Start([due = engine::Time::NowExactly() + seconds, listener](float) mutable {
    if (engine::Time::NowExactly() >= due) {
      std::exchange(listener, {})();
    }
    return listener.IsAlive();
  });
}

}  // namespace Brimwork
