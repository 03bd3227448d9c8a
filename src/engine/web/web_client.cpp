// The thread that drives libcurl, and the queue that brings finished requests back to the main thread.
#include "engine/web/web_client.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <strings.h>

#include <chrono>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/frame.h"
#include "engine/web/arrivals.h"

namespace engine {
namespace {

constexpr long ConnectionsPerServer = 10;
constexpr long IdleConnectionSeconds = 300;
// The other end of a connection has to confirm within this time that it is there, while connecting, too.
// Otherwise the connection gives its place to others. How long the server works on an answer doesn't count.
constexpr unsigned MillisecondsToConfirm = 30'000;
constexpr long SecondsUntilAsked = 20;  // of silence
constexpr long SecondsUntilAskedAgain = 10;
constexpr size_t MostBeginnings = 10;

using Clock = std::chrono::steady_clock;

std::atomic<int64_t> downloadedBytes = 0;

const FrameTask pumping(Phase::Input, [] { WebClient::Instance().Pump(); });

struct HeaderList {
  curl_slist* list = nullptr;
  ~HeaderList() { curl_slist_free_all(list); }
  void Add(const std::string& line) { list = curl_slist_append(list, line.c_str()); }
};

bool IsSafeHeader(const std::string& text) {
  return text.find_first_of("\r\n") == std::string::npos;
}

std::string_view Trim(std::string_view text) {
  const size_t begin = text.find_first_not_of(" \t\r\n");
  return begin == std::string_view::npos ? std::string_view()
                                         : text.substr(begin, text.find_last_not_of(" \t\r\n") - begin + 1);
}

std::string HeaderOf(const WebResponse& response, const char* name) {
  for (const auto& [known, value] : response.headers) {
    if (strcasecmp(known.c_str(), name) == 0) {
      return value;
    }
  }
  return {};
}

/// What has arrived of a file before its transfer ended.
struct Beginning {
  std::string body;
  std::string tag;  // by which the server knows this version of the file
};

}  // namespace

/// What libcurl needs for one exchange; belongs to the worker thread.
struct WebExchange::Transfer {
  std::shared_ptr<WebExchange> exchange;
  Beginning beginning;  // of an earlier transfer: this one asks for the rest
  CURL* handle = curl_easy_init();
  HeaderList headers;

  /// Takes no connection that is older than `oldest` seconds, unless that is 0.
  Transfer(std::shared_ptr<WebExchange> started, Beginning known, const std::string& proxy, long oldest)
      : exchange(std::move(started)), beginning(std::move(known)) {
    const WebRequest& request = exchange->_request;
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, static_cast<long>(request.timeoutSeconds));
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, IdleConnectionSeconds);
    curl_easy_setopt(handle, CURLOPT_MAXLIFETIME_CONN, oldest);
    curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, request.isRetry ? 1L : 0L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPALIVE, 1L);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPIDLE, SecondsUntilAsked);
    curl_easy_setopt(handle, CURLOPT_TCP_KEEPINTVL, SecondsUntilAskedAgain);
    curl_easy_setopt(handle, CURLOPT_SOCKOPTFUNCTION, &OnSocket);
    // An empty text also switches off the environment's.
    curl_easy_setopt(handle, CURLOPT_PROXY, proxy.c_str());
    if (request.isPost) {
      curl_easy_setopt(handle, CURLOPT_POST, 1L);
      curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
      headers.Add("Expect:");  // no second round trip before large bodies
    }
    for (const auto& [name, value] : request.headers) {
      if (name == "Accept-Encoding") {
        curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, value.c_str());  // sends the header, and unpacks
      } else if (IsSafeHeader(name) && IsSafeHeader(value)) {
        headers.Add(value.empty() ? name + ";" : name + ": " + value);
      }
    }
    if (!beginning.body.empty()) {
      headers.Add("Range: bytes=" + std::to_string(beginning.body.size()) + "-");
      headers.Add("If-Range: " + beginning.tag);
    }
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers.list);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &OnBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &OnHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
  }

  ~Transfer() { curl_easy_cleanup(handle); }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  static int OnSocket(void*, curl_socket_t socket, curlsocktype) {
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &MillisecondsToConfirm, sizeof MillisecondsToConfirm);
    return CURL_SOCKOPT_OK;
  }

  static size_t OnBody(char* data, size_t, size_t length, void* self) {
    Transfer& transfer = *static_cast<Transfer*>(self);
    WebExchange& exchange = *transfer.exchange;
    if (exchange._isCancelled || (exchange._response.body.empty() && !transfer.BeginBody())) {
      return 0;  // ends the transfer
    }
    exchange._response.body.append(data, length);
    exchange._received += static_cast<int64_t>(length);
    if (transfer.IsFile()) {
      downloadedBytes += static_cast<int64_t>(length);
    }
    return length;
  }

  long Status() const {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return status;
  }

  bool IsFile() const { return !exchange->_request.isPost && (Status() == 200 || Status() == 206); }

  /// False if the server sends another part than the missing one.
  bool BeginBody() {
    curl_off_t expected = 0;
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    Beginning known = std::exchange(beginning, {});
    if (!known.body.empty() && Status() == 206) {
      WebResponse& response = exchange->_response;
      const std::string place = "bytes " + std::to_string(known.body.size()) + "-";
      if (HeaderOf(response, "ETag") != known.tag ||
          !HeaderOf(response, "Content-Range").starts_with(place)) {
        return false;
      }
      response.body = std::move(known.body);
      exchange->_received = static_cast<int64_t>(response.body.size());
      expected += expected > 0 ? exchange->_received.load() : 0;
    }
    exchange->_expected = expected;
    return true;
  }

  static size_t OnHeader(char* data, size_t, size_t length, void* self) {
    WebResponse& response = static_cast<Transfer*>(self)->exchange->_response;
    const std::string_view line = Trim({data, length});
    if (line.starts_with("HTTP/")) {  // a new answer: the one before was a redirect
      response = {};
      const size_t code = line.find(' ');
      const size_t text = code == std::string_view::npos ? code : line.find(' ', code + 1);
      response.statusText =
          text == std::string_view::npos ? std::string() : std::string(line.substr(text + 1));
    } else if (const size_t colon = line.find(':'); colon != std::string_view::npos) {
      response.headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
    }
    return length;
  }

  /// Gives what has arrived of a file that isn't complete, if the server can go on there.
  Beginning Finish(CURLcode result) {
    WebResponse& response = exchange->_response;
    if (result == CURLE_OK) {
      // Whoever has asked for the file gets it whole, in however many parts it has come.
      response.status = static_cast<int>(IsFile() ? 200 : Status());
      return {};
    }
    std::string tag = HeaderOf(response, "ETag");
    const bool canGoOn = IsFile() && tag.starts_with('"') && HeaderOf(response, "Content-Encoding").empty();
    if (!response.body.empty()) {
      beginning = canGoOn ? Beginning{std::move(response.body), std::move(tag)} : Beginning();
    }
    response = {};
    response.error = curl_easy_strerror(result);
    return std::move(beginning);
  }
};

class WebClient::Worker {
 public:
  Worker() : _multi(curl_multi_init()), _thread([this](std::stop_token stop) { Run(stop); }) {}

  ~Worker() {
    _thread.request_stop();
    curl_multi_wakeup(_multi);
    _thread.join();
    // A callback may hold the request that holds it.
    for (auto& [handle, transfer] : _running) {
      curl_multi_remove_handle(_multi, handle);
      transfer->exchange->_onDone = {};
    }
    for (const auto* left : {&_waiting, &_finished}) {
      for (const auto& exchange : *left) {
        exchange->_onDone = {};
      }
    }
    _running.clear();
    curl_multi_cleanup(_multi);
  }

  void Start(std::shared_ptr<WebExchange> exchange) {
    {
      std::lock_guard lock(_lock);
      _waiting.push_back(std::move(exchange));
    }
    curl_multi_wakeup(_multi);
  }

  std::vector<std::shared_ptr<WebExchange>> TakeFinished() {
    std::lock_guard lock(_lock);
    return std::exchange(_finished, {});
  }

  void SetProxy(std::string address) {
    std::lock_guard lock(_lock);
    _proxy = std::move(address);
  }

 private:
  using Transfer = WebExchange::Transfer;

  void Run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      StartWaiting();
      int running = 0;
      curl_multi_perform(_multi, &running);
      CollectFinished();
      curl_multi_poll(_multi, nullptr, 0, _running.empty() ? 60'000 : 250, nullptr);
    }
  }

  void StartWaiting() {
    std::vector<std::shared_ptr<WebExchange>> waiting;
    std::string proxy;
    {
      std::lock_guard lock(_lock);
      waiting.swap(_waiting);
      proxy = _proxy;
    }
    DropCancelled();  // what has arrived there may be the beginning of what follows
    for (auto& exchange : waiting) {
      if (exchange->_request.isRetry) {
        _lastRetry = Clock::now();
      }
      Beginning beginning;
      if (const auto known = _beginnings.find(exchange->_request.url);
          known != _beginnings.end() && !exchange->_request.isPost) {
        beginning = std::move(known->second);
        _beginnings.erase(known);
      }
      auto transfer =
          std::make_unique<Transfer>(std::move(exchange), std::move(beginning), proxy, SecondsSinceRetry());
      curl_multi_add_handle(_multi, transfer->handle);
      _running.emplace(transfer->handle, std::move(transfer));
    }
    const auto retries = std::ranges::count_if(
        _running, [](const auto& running) { return running.second->exchange->_request.isRetry; });
    // The lost ones keep no retry waiting.
    curl_multi_setopt(_multi, CURLMOPT_MAX_HOST_CONNECTIONS,
                      ConnectionsPerServer + static_cast<long>(retries));
  }

  /// At least 1, or 0 if there was none.
  long SecondsSinceRetry() const {
    using namespace std::chrono;
    return _lastRetry
               ? std::max(1L, static_cast<long>(duration_cast<seconds>(Clock::now() - *_lastRetry).count()))
               : 0;
  }

  void CollectFinished() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
      if (message->msg == CURLMSG_DONE) {
        const CURLcode result = message->data.result;  // the message dies with the next call
        End(message->easy_handle, result);
      }
    }
  }

  void End(CURL* handle, CURLcode result) {
    auto node = _running.extract(handle);
    curl_multi_remove_handle(_multi, handle);
    Beginning beginning = node.mapped()->Finish(result);
    auto exchange = std::move(node.mapped()->exchange);
    if (!beginning.body.empty()) {
      if (_beginnings.size() >= MostBeginnings) {
        _beginnings.clear();  // nobody has asked for them any more
      }
      _beginnings[exchange->_request.url] = std::move(beginning);
    }
    exchange->_isDone.store(true, std::memory_order_release);
    std::lock_guard lock(_lock);
    _finished.push_back(std::move(exchange));
  }

  void DropCancelled() {
    for (auto it = _running.begin(); it != _running.end();) {
      CURL* handle = it->first;
      const bool isCancelled = it->second->exchange->_isCancelled;
      ++it;
      if (isCancelled) {
        End(handle, CURLE_ABORTED_BY_CALLBACK);
      }
    }
  }

  CURLM* _multi;
  std::unordered_map<CURL*, std::unique_ptr<Transfer>> _running;  // worker thread only
  std::optional<Clock::time_point> _lastRetry;                    // the same
  std::unordered_map<std::string, Beginning> _beginnings;         // the same; by address
  std::mutex _lock;                                               // guards what follows
  std::vector<std::shared_ptr<WebExchange>> _waiting;
  std::vector<std::shared_ptr<WebExchange>> _finished;
  std::string _proxy;
  std::jthread _thread;  // last: it uses all of the above
};

int64_t DownloadedBytes() {
  return downloadedBytes;
}

float WebExchange::Progress() const {
  const int64_t expected = _expected;
  return expected > 0 ? static_cast<float>(_received) / static_cast<float>(expected) : 0;
}

void WebExchange::Cancel() {
  _isCancelled = true;
}

WebClient& WebClient::Instance() {
  static WebClient client;
  return client;
}

WebClient::WebClient() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  _worker = std::make_unique<Worker>();
}

WebClient::~WebClient() = default;

std::shared_ptr<WebExchange> WebClient::Send(WebRequest request,
                                             std::function<void(const WebResponse&)> onDone) {
  auto exchange = std::make_shared<WebExchange>();
  exchange->_request = std::move(request);
  exchange->_onDone = std::move(onDone);
  ++_underWay;
  _worker->Start(exchange);
  return exchange;
}

void WebClient::Pump() {
  for (auto& exchange : _worker->TakeFinished()) {
    _ended.push_back(std::move(exchange));
  }
  while (!_ended.empty()) {
    const auto exchange = std::move(_ended.front());  // taken out first: a callback may throw, or pump again
    _ended.pop_front();
    --_underWay;
    const auto onDone = std::exchange(exchange->_onDone, {});
    if (onDone && !exchange->_isCancelled) {
      onDone(exchange->_response);
    }
  }
}

void WebClient::SetProxy(std::string address) {
  _worker->SetProxy(std::move(address));
}

}  // namespace engine
