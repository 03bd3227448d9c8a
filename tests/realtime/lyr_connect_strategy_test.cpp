// When the game tries to reach the real-time service.
#include "net/strategies/lyr_connect_strategy.h"

#include <gtest/gtest.h>

namespace {

using Operation = ILyrConnectStrategy::ConnectOperation;

/// Ticks of half a second before the strategy says something else than to hold on; `last` is what it says.
int TicksUntil(LyrConnectStrategy& strategy, Operation& last) {
  int ticks = 0;
  do {
    last = strategy.GetConnectOperation(0.5f);
    ++ticks;
  } while (last == Operation::HoldOn && ticks < 100);
  return ticks;
}

TEST(LyrConnectStrategy, TriesSixTimesThenGivesUp) {
  LyrConnectStrategy strategy;
  strategy.Reset();
  Operation operation;
  EXPECT_EQ(TicksUntil(strategy, operation), 3);  // a little over a second
  for (int attempt = 1; attempt < 6; ++attempt) {
    ASSERT_EQ(operation, Operation::Connect);
    EXPECT_EQ(strategy.GetConnectOperation(60), Operation::HoldOn) << "while an attempt runs";
    strategy.OnError();
    EXPECT_EQ(TicksUntil(strategy, operation), 11);  // a little over five seconds after the failure
  }
  ASSERT_EQ(operation, Operation::Connect);
  strategy.OnError();
  EXPECT_EQ(strategy.GetConnectOperation(0), Operation::Break);
  strategy.Reset();
  EXPECT_EQ(TicksUntil(strategy, operation), 3);
}

}  // namespace
