// Callbacks that can be compared and removed, and that never reach a dead object.
#include "base/delegate.h"

#include <gtest/gtest.h>

namespace {

// Gives the delegates an object with two opposite methods, one adding to a sum and one subtracting
// from it, so the sum tells which of them ran. The tests compare delegates, let their objects die
// and change a signal's list from inside a call.
struct Listener : Managed {
  int calls = 0;
  void OnCall(int by) { calls += by; }
  void OnOther(int by) { calls -= by; }
};

TEST(Delegate, EqualsByObjectAndMethod) {
  const auto a = std::make_shared<Listener>(), b = std::make_shared<Listener>();
  EXPECT_EQ(To<&Listener::OnCall>(a.get()), To<&Listener::OnCall>(a.get()));
  EXPECT_FALSE(To<&Listener::OnCall>(a.get()) == To<&Listener::OnCall>(b.get()));
  EXPECT_FALSE(To<&Listener::OnCall>(a.get()) == To<&Listener::OnOther>(a.get()));
  const Delegate<void(int)> lambda = [](int) {};
  const Delegate<void(int)> copy = lambda, other = [](int) {};
  // A lambda has no object and method to compare, so only copies of one delegate are equal.
  EXPECT_EQ(lambda, copy);
  EXPECT_FALSE(lambda == other);
}

TEST(Delegate, ToLetsItsObjectGoAndKeepHoldsIt) {
  auto weak = std::make_shared<Listener>(), held = std::make_shared<Listener>();
  const std::weak_ptr<Listener> watch = held;
  const auto listener = To<&Listener::OnCall>(weak.get());
  auto callback = Keep<&Listener::OnCall>(held);
  weak.reset();
  held.reset();
  // The object is dead, and the call must simply do nothing.
  listener(1);
  EXPECT_FALSE(listener.IsAlive());
  callback(3);
  ASSERT_FALSE(watch.expired());
  EXPECT_EQ(watch.lock()->calls, 3);
  callback = nullptr;
  EXPECT_TRUE(watch.expired());
}

TEST(Signal, CallsTheListAsItWasAtTheStart) {
  Signal<int> signal;
  const auto listener = std::make_shared<Listener>();
  const Delegate<void(int)> first = [&](int) {
    signal.Remove(To<&Listener::OnCall>(listener.get()));
    signal.Add(To<&Listener::OnOther>(listener.get()));
  };
  signal.Add(first);
  signal.Add(To<&Listener::OnCall>(listener.get()));
  // OnCall is removed during the call but still runs, and OnOther waits: 5. The next call runs
  // only OnOther: 5 - 5 = 0.
  signal(5);
  EXPECT_EQ(listener->calls, 5);
  signal.Remove(first);
  signal(5);
  EXPECT_EQ(listener->calls, 0);
}

}  // namespace
