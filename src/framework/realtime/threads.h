// Threads of the real-time client. Nobody joins them, because a connection may be dropped by its own receive
// thread: each owns what it uses and ends when its connection does.
#pragma once

#include <chrono>
#include <functional>

namespace Lyr::Rpc {

/// Runs `body` on a thread of its own. What it throws is logged and goes no further.
void RunThread(const char* name, std::function<void()> body);

/// Waits until all of them have ended, at most `limit`; false when some still run. For the end of the
/// program.
bool WaitForThreads(std::chrono::milliseconds limit);

}  // namespace Lyr::Rpc
