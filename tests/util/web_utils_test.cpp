// Posting to a server that never answers.
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/server_time.h"
#include "support/silent_address.h"
#include "util/platform/web_utils.h"

namespace {

// Posts to an address that stays silent and sets the server's clock forward, so the limit is
// reached without waiting for it.
TEST(WebUtils, TheLimitOfAPostCountsTheServersSeconds) {
  const int64_t start = ServerTime::Now();
  bool hasEnded = false;
  CoroutineManager::Start(engine::Routine::From([&]() -> engine::Routine {
    co_await WebUtils::SendPost(SilentAddress(), "{}", WebUtils::HTTP_JSON_HEADER(), start, 1000);
    hasEnded = true;
  }));
  // Halfway the post still has to wait; exactly at its limit of 1000 seconds it has to give up.
  for (const int seconds : {500, 1000}) {
    ServerTime::Instance().SetServerTime((start + seconds) * 1000);
    engine::Step(0.02f);
    engine::Step(0.02f);
    EXPECT_EQ(hasEnded, seconds == 1000);
  }
}

}  // namespace
