// HTTP of the engine layer. Requests run on one thread of their own; their ends are told on the main thread,
// by Pump(), which every engine step calls.
#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct WebRequest {
  std::string url;
  bool isPost = false;
  std::string body;
  std::vector<std::pair<std::string, std::string>> headers;
  int timeoutSeconds = 3600;
  /// An earlier try has got no answer in time. Its connection may belong to a network that is gone, and so may
  /// all that are as old: from now on, only new ones are used.
  bool isRetry = false;
};

struct WebResponse {
  int status = 0;  // 0: no answer arrived
  std::string statusText;
  std::string body;
  std::vector<std::pair<std::string, std::string>> headers;  // in the order and spelling of the server
  std::string error;                                         // why no answer arrived; empty otherwise
};

/// A request under way. Whoever started it may watch it, or drop the handle.
class WebExchange {
 public:
  bool IsDone() const { return _isDone.load(std::memory_order_acquire); }
  /// Valid once IsDone() is true.
  const WebResponse& Response() const { return _response; }
  /// Share of the body that has arrived, from 0 to 1; 0 while its length is unknown.
  float Progress() const;
  /// Bytes of the body that have arrived.
  int64_t Received() const { return _received; }
  /// Ends the exchange without telling anybody.
  void Cancel();
  bool IsCancelled() const { return _isCancelled; }

 private:
  friend class WebClient;
  struct Transfer;

  WebRequest _request;
  WebResponse _response;
  std::function<void(const WebResponse&)> _onDone;
  std::atomic<int64_t> _received = 0;
  std::atomic<int64_t> _expected = 0;
  std::atomic<bool> _isCancelled = false;
  std::atomic<bool> _isDone = false;
};

class WebClient {
 public:
  static WebClient& Instance();

  /// Starts a request; callable from any thread. `onDone` runs on the main thread, exactly once. Of a file
  /// whose last download has broken off, only the rest is fetched, if the server can.
  std::shared_ptr<WebExchange> Send(WebRequest request, std::function<void(const WebResponse&)> onDone = {});

  /// Runs the callbacks of all requests that have ended since the last call. Main thread.
  void Pump();
  /// How many requests have not yet been told of their end.
  int UnderWay() const { return _underWay; }
  bool IsBusy() const { return _underWay > 0; }

  /// Later requests go through this proxy ("http://host:port"); an empty text means none.
  void SetProxy(std::string address);

  WebClient(const WebClient&) = delete;
  WebClient& operator=(const WebClient&) = delete;

 private:
  class Worker;

  WebClient();
  ~WebClient();

  std::unique_ptr<Worker> _worker;
  std::atomic<int> _underWay = 0;
  std::deque<std::shared_ptr<WebExchange>> _ended;  // main thread only
};

}  // namespace engine
