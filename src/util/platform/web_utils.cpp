// Posting without waiting for the answer.
#include "util/platform/web_utils.h"

#include "engine/web/web_client.h"
#include "framework/core/server_time.h"

namespace WebUtils {

// Builds the header list for JSON bodies, and posts by a routine that looks at its exchange once a
// frame until it is done or the limit has passed.
const Headers& HTTP_JSON_HEADER() {
  static const Headers headers{{"Content-Type", "application/json"}};
  return headers;
}

engine::Routine SendPost(std::string url, std::string bytes, Headers headers, int64_t startTimestamp,
                         int64_t timeOutMilliseconds, Delegate<void(bool)> onEnd) {
  const auto exchange = engine::WebClient::Instance().Send(
      {.url = std::move(url), .isPost = true, .body = std::move(bytes), .headers = std::move(headers)});
  while (!exchange->IsDone()) {
    // Tested only while no answer is there, so one that comes in the same frame as the limit still
    // counts.
    if (ServerTime::Now() - startTimestamp >= timeOutMilliseconds) {
      exchange->Cancel();
      onEnd(false);
      co_return;
    }
    co_await engine::NextFrame();
  }
  // Any status but 0 counts as an answer, even 404.
  onEnd(exchange->Response().status != 0);
}

}  // namespace WebUtils
