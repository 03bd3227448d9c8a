// The facade's tick lists, the state machine, the event bus and the module registry.
#include "framework/core/game_facade.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "support/log_capture.h"

namespace {

// Tests the framework's core by counting calls: tickers, listeners, states and modules that do
// nothing but record what reached them. Many of them change the list that is calling them, through
// a work function or from inside a callback, because that is where a plain loop over the list
// would break. Time comes from engine::Step, so the tests decide how long each frame is. State
// names go to one shared text, which shows the order of calls.
struct Counter : Managed, virtual ITicker {
  int calls = 0;
  float last = -1;
  std::function<void()> work;
  void Tick(float delta) override {
    ++calls;
    last = delta;
    if (work) {
      work();
    }
  }
};
// The interfaces alone decide which list a ticker joins. One that is both gap and second ticker
// belongs to the slow list only.
struct GapCounter : Counter, IGapTicker {};
struct SecondCounter : Counter, IGapTicker, ISecondTicker {};

// Moves the clock first and then ticks, since the lists measure their pauses by the engine's time.
void Frames(GameFacade& facade, int count, float seconds) {
  for (int i = 0; i < count; ++i) {
    engine::Step(seconds);
    facade.Tick(seconds);
  }
}

TEST(GameFacade, EachListTicksAtItsOwnPace) {
  GameFacade facade;
  const auto every = std::make_shared<Counter>();
  const auto gap = std::make_shared<GapCounter>();
  const auto second = std::make_shared<SecondCounter>();
  // A long frame with empty lists makes every pace run its pass now, so the counting below starts
  // from a known time.
  Frames(facade, 1, 5);
  // The first ticker is added twice but must tick only once a frame: 9 calls, not 18.
  for (ITicker* ticker : std::initializer_list<ITicker*>{every.get(), every.get(), gap.get(), second.get()}) {
    facade.AddTicker(ticker);
  }
  Frames(facade, 9, 0.25f);
  EXPECT_EQ(every->calls, 9);
  EXPECT_FLOAT_EQ(every->last, 0.25f);
  // At 0.25 s a frame the gap list runs in every second frame: in frames 2, 4, 6 and 8, each time
  // with 0.5 s.
  EXPECT_EQ(gap->calls, 4);
  EXPECT_FLOAT_EQ(gap->last, 0.5f);
  EXPECT_EQ(second->calls, 1);  // 1.25 s after the pass at the start; exactly 1 s is not enough
  // A paused game keeps the count at 9.
  facade.SetGamePause(true);
  Frames(facade, 4, 0.25f);
  EXPECT_EQ(every->calls, 9);
}

TEST(TickerList, MayChangeWhileItTicks) {
  TickerList list;
  const auto first = std::make_shared<Counter>(), second = std::make_shared<Counter>(),
             third = std::make_shared<Counter>(), late = std::make_shared<Counter>();
  // Runs in the middle of a pass: it removes itself and the one that is next, and adds a new one.
  first->work = [&] {
    list.Remove(first.get());
    list.Remove(second.get());
    list.Add(third.get());
  };
  third->work = [&] { list.Add(late.get()); };
  list.Add(first.get());
  list.Add(second.get());
  list.Tick();
  // The second is skipped although the pass had begun. The third still joins this pass, but what
  // it adds in turn waits for the next one.
  EXPECT_EQ(std::tuple(first->calls, second->calls, third->calls, late->calls), std::tuple(1, 0, 1, 0));
  list.Tick();
  EXPECT_EQ(std::tuple(first->calls, second->calls, third->calls, late->calls), std::tuple(1, 0, 2, 1));
  list.Remove(third.get());
  list.Add(third.get());
  // Clearing from inside a tick must end the pass without touching what is gone, and it also
  // forgets the time of the last one.
  third->work = [&] { list.Clear(); };
  list.Tick();
  EXPECT_EQ(third->calls, 3);
  EXPECT_EQ(list.LastTickTime(), -1);
}

TEST(TickerList, TellsTheTimeExactlyAfterAWeek) {
  TickerList list;
  const auto counter = std::make_shared<Counter>();
  list.Add(counter.get());
  // A week is 604800 s, where neighbouring floats lie 0.0625 s apart. A time kept as a float would
  // lose the 16 ms step completely.
  engine::Step(7 * 86400);
  list.Tick();
  engine::Step(0.016f);
  list.Tick();
  EXPECT_NEAR(counter->last, 0.016f, 1e-6f);
}

TEST(TickerList, APassEndsAlthoughTickersReplaceThemselves) {
  TickerList list;
  std::vector<std::shared_ptr<Counter>> all;
  // Each ticker made here adds another one like itself whenever it ticks. The limit of 100 turns
  // an endless pass into a failure.
  const std::function<void()> addAnother = [&] {
    ASSERT_LT(all.size(), 100u);
    all.push_back(std::make_shared<Counter>());
    all.back()->work = addAnother;
    list.Add(all.back().get());
  };
  addAnother();
  addAnother();
  list.Tick();
  // Four tick in this pass, and each adds one: 2 + 2 + 2 = 6. The last two have to wait.
  EXPECT_EQ(all.size(), 6u);  // the first two and the two that they have added
}

// Shared by the states below, so a test clears it before it starts.
std::string steps;

struct First : State {
  void Enter() override { steps += "+first "; }
  void Tick(float) override { steps += "first "; }
  void Exit() override { steps += "-first "; }
  void ReEnter() override { steps += "again "; }
};
// Inherits ReEnter from First, so only entering, ticking and leaving tell the two apart.
struct Second : First {
  void Enter() override { steps += "+second "; }
  void Tick(float) override { steps += "second "; }
  void Exit() override { steps += "-second "; }
};
// Leaves again while it is still being entered, so one change of state runs inside another.
struct Passing : First {
  void Enter() override { _stateMachine->ChangeState<Second>(); }
  void Exit() override {}
};
struct Switch : BaseCondition {
  bool isOn = false;
  bool IsSatisfied() override { return isOn; }
};

TEST(StateMachine, ChangesTicksAndTransitions) {
  steps.clear();
  StateMachine machine;
  for (const std::shared_ptr<State>& state : std::initializer_list<std::shared_ptr<State>>{
           std::make_shared<First>(), std::make_shared<Second>(), std::make_shared<Passing>()}) {
    machine.AddState(state);
  }
  machine.OnStateChanged.Add([](std::shared_ptr<State> from, std::shared_ptr<State> to) {
    steps += "(" + (from ? TypeNameOf(*from) : "none") + ">" + (to ? TypeNameOf(*to) : "none") + ") ";
  });
  const auto condition = std::make_shared<Switch>();
  machine.AddTransition<First, Second>(condition);
  machine.ChangeState<First>();
  // Changing to the current state does nothing until re-entering is allowed; then it gives "again"
  // without leaving or reporting.
  machine.ChangeState<First>();
  machine.AllowReEnter(true);
  machine.ChangeState<First>();
  machine.Tick(0);
  condition->isOn = true;
  // The condition is checked before the state ticks, and the new state does not tick in the same
  // call, so "second" is missing from the text.
  machine.Tick(0);
  EXPECT_EQ(steps, "+first (none>First) again first -first +second (First>Second) ");
  steps.clear();
  // An unknown name still leaves the current state, and a tick without any state does nothing.
  machine.ChangeState("nowhere");
  machine.Tick(0);
  // The inner change finishes first and reports Passing>Second. The outer one then reports
  // none>Second, because it started from no state.
  machine.ChangeState<Passing>();  // what is current after Enter is reported
  EXPECT_EQ(steps, "-second (Second>none) +second (Passing>Second) (none>Second) ");
  machine.ClearAllStates();
  machine.Tick(0);
}

struct Ping : IEvent {
  std::string GetEventType() const override { return "ping"; }
};
struct Hearer : Managed {
  int heard = 0;
  void OnPing(const IEvent&) { ++heard; }
};

TEST(EventManager, ListenersMayComeAndGoDuringACall) {
  EventManager bus;
  const auto hearer = std::make_shared<Hearer>(), other = std::make_shared<Hearer>();
  // Removes itself by comparing with its own delegate, which it can reach because it is captured
  // by reference.
  const EventListener once = [&](const IEvent&) {
    bus.RemoveListener("ping", once);
    bus.AddListener("ping", To<&Hearer::OnPing>(other.get()));
  };
  bus.AddListener("ping", once);
  bus.AddListener("ping", To<&Hearer::OnPing>(hearer.get()));
  // Adding the same method of the same object again has no effect, so one event is heard once.
  bus.AddListener("ping", To<&Hearer::OnPing>(hearer.get()));
  bus.TriggerEvent(Ping());
  // The other listener was added during the event by one that was not last, so it still heard it.
  EXPECT_EQ(std::pair(hearer->heard, other->heard), std::pair(1, 1));
  const EventListener adds = [&](const IEvent&) {
    bus.AddListener("ping", [&](const IEvent&) { hearer->heard += 10; });
  };
  bus.AddListener("ping", adds);
  bus.TriggerEvent(Ping());
  EXPECT_EQ(hearer->heard, 2);  // what the last listener adds is called from the next event on
  bus.Reset();
  bus.TriggerEvent(Ping());
  EXPECT_EQ(hearer->heard, 2);
}

TEST(EventManager, NamesItsListenersInTheLog) {
  const LogCapture log;
  EventManager bus;
  const auto hearer = std::make_shared<Hearer>();
  bus.AddListener("ping", To<&Hearer::OnPing>(hearer.get()));
  bus.AddListener("pong", [](const IEvent&) {});
  bus.DumpAllListeners();
  // Only the listener bound to an object has a target to name; the lambda is listed with its
  // function alone.
  EXPECT_EQ(log.Count("target is "), 1);
  EXPECT_EQ(log.Count("OnPing"), 1);
  EXPECT_EQ(log.Count("event name : pong\r\nfunction is "), 1);
}

struct Inner : BaseModule {
  static inline int removed = 0;
  void OnRemove() override { ++removed; }
};
struct Outer : BaseModule {
  // Fetches a second module, and also itself, while it is being registered. It must be findable by
  // then, or the call would make another Outer.
  void OnRegister() override {
    auto& modules = ModuleManager::Instance();
    modules.RetrieveModule<Inner>();
    EXPECT_EQ(&modules.RetrieveModule<Outer>(), this);
  }
};

TEST(ModuleManager, MakesEachModuleOnceAndOnFirstUse) {
  auto& modules = ModuleManager::Instance();
  const Outer* outer = &modules.RetrieveModule<Outer>();
  EXPECT_EQ(&modules.RetrieveModule<Outer>(), outer);
  EXPECT_NE(modules.RetrieveModule(typeid(Inner)), nullptr);
  // Inner exists since Outer was registered, so registering it by hand is a mistake and throws.
  EXPECT_THROW(modules.RegisterModule<Inner>(), std::logic_error);
  modules.Reset();
  EXPECT_EQ(Inner::removed, 1);
  // Asking by type id only looks and makes nothing, unlike the template form, so after the reset
  // it finds no module.
  EXPECT_EQ(modules.RetrieveModule(typeid(Inner)), nullptr);
}

}  // namespace
