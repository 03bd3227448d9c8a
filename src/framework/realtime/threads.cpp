// Detached threads, counted.
#include "framework/realtime/threads.h"

#include <pthread.h>

#include <condition_variable>
#include <thread>

namespace Lyr::Rpc {
namespace {

struct Running {
  std::mutex lock;
  std::condition_variable ended;
  int count = 0;
};

/// Held by each thread too, since the last ones may outlive the program's statics.
const std::shared_ptr<Running>& AllThreads() {
  static const auto running = std::make_shared<Running>();
  return running;
}

}  // namespace

void RunThread(const char* name, std::function<void()> body) {
  const auto running = AllThreads();
  const auto leave = [running] {
    std::lock_guard lock(running->lock);
    --running->count;
    running->ended.notify_all();
  };
  {
    std::lock_guard lock(running->lock);
    ++running->count;
  }
  try {
    std::thread([name, leave, body = std::move(body)]() mutable {
      pthread_setname_np(pthread_self(), name);
      try {
        body();
      } catch (const std::exception& problem) {
        std::fprintf(stderr, "[%s] %s\n", name, problem.what());
      }
      body = nullptr;  // lets go of what it held before it counts as ended
      leave();
    }).detach();
  } catch (...) {
    leave();
    throw;
  }
}

bool WaitForThreads(std::chrono::milliseconds limit) {
  const auto running = AllThreads();
  std::unique_lock lock(running->lock);
  return running->ended.wait_for(lock, limit, [&] { return running->count == 0; });
}

}  // namespace Lyr::Rpc
