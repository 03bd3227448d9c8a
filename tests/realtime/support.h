// What the tests of the real-time client share: waiting for other threads, and a client that notes what it
// hears.
#pragma once

#include <chrono>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "framework/realtime/lyr_api.h"

inline constexpr int64_t Anna = 5001;

/// True as soon as the condition holds; false when it still doesn't after a while.
template <class Condition>
bool Soon(Condition condition, std::chrono::milliseconds limit = std::chrono::seconds(10)) {
  const auto end = std::chrono::steady_clock::now() + limit;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) {
      return false;
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

/// Lines that any thread may add.
class Notes {
 public:
  void Add(const std::string& line) {
    std::lock_guard lock(_lock);
    _lines.push_back(line);
  }
  std::vector<std::string> All() const {
    std::lock_guard lock(_lock);
    return _lines;
  }
  size_t Count(const std::string& line) const {
    std::lock_guard lock(_lock);
    return static_cast<size_t>(std::count(_lines.begin(), _lines.end(), line));
  }
  void Clear() {
    std::lock_guard lock(_lock);
    _lines.clear();
  }

 private:
  mutable std::mutex _lock;
  std::vector<std::string> _lines;
};

/// A real-time API whose events are noted as "connected", "error AuthError", "received hello" and so on.
struct NotingApi {
  NotingApi() {
    api->OnReceived.Add(
        [notes = notes](const std::string& text, uint8_t) { notes->Add("received " + text); });
    api->OnConnected.Add([notes = notes] { notes->Add("connected"); });
    api->OnDisconnected.Add([notes = notes](Lyr::LyrDisconnectionReason reason) {
      notes->Add(std::string("disconnected ") + Lyr::ToText(reason));
    });
    api->OnError.Add(
        [notes = notes](Lyr::LyrError error) { notes->Add(std::string("error ") + Lyr::ToText(error)); });
    api->OnKickedOut.Add([notes = notes] { notes->Add("kicked out"); });
  }
  ~NotingApi() { api->Release(); }

  bool Hears(const std::string& line) const {
    return Soon([&] { return notes->Count(line) > 0; });
  }

  std::shared_ptr<Notes> notes = std::make_shared<Notes>();
  std::shared_ptr<Lyr::LyrApi> api = std::make_shared<Lyr::LyrApi>();
};
