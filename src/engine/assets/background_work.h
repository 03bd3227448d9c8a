// BackgroundWork: decoding that other threads do while the frames go on.
#pragma once

#include <atomic>
#include <future>
#include <memory>
#include <utility>

namespace engine::BackgroundWork {

inline std::atomic<int> underWay = 0;

/// Runs the work on a thread of its own. The future waits for its end, also when it is only dropped.
template <class Work>
auto Start(Work work) {
  ++underWay;
  return std::async(std::launch::async, [work = std::move(work)]() mutable {
    const std::unique_ptr<std::atomic<int>, void (*)(std::atomic<int>*)> ended(&underWay,
                                                                               [](auto* count) { --*count; });
    return work();
  });
}

/// Whether some of it goes on.
inline bool IsUnderWay() {
  return underWay > 0;
}

}  // namespace engine::BackgroundWork
