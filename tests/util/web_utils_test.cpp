// Posting to a server that never answers.
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

#include "base/format.h"
#include "engine/frame.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/server_time.h"
#include "util/platform/web_utils.h"

namespace {

TEST(WebUtils, TheLimitOfAPostCountsTheServersSeconds) {
  const int silent = socket(AF_INET, SOCK_STREAM, 0);
  ASSERT_EQ(listen(silent, 1), 0);
  sockaddr_in address{};
  socklen_t size = sizeof address;
  getsockname(silent, reinterpret_cast<sockaddr*>(&address), &size);

  const int64_t start = ServerTime::Now();
  bool hasEnded = false;
  CoroutineManager::Start(engine::Routine::From([&]() -> engine::Routine {
    const std::string url = Format("http://127.0.0.1:{0}/", int{ntohs(address.sin_port)});
    co_await WebUtils::SendPost(url, "{}", WebUtils::HTTP_JSON_HEADER(), start, 1000);
    hasEnded = true;
  }));
  for (const int seconds : {500, 1000}) {
    ServerTime::Instance().SetServerTime((start + seconds) * 1000);
    engine::Step(0.02f);
    engine::Step(0.02f);
    EXPECT_EQ(hasEnded, seconds == 1000);
  }
  close(silent);
}

}  // namespace
