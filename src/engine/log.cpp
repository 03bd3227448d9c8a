// Writes log lines to the standard error stream and hands them to the hook.
#include "engine/log.h"

#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

#include "base/type_name.h"
#include "engine/thrown_stack.h"

namespace engine {

namespace {

// Guards the three hook pointers below. It is held while they are copied or swapped, never while a
// hook runs, so a hook can itself call Log or set a hook without waiting for its own lock.
std::mutex hookLock;
std::shared_ptr<const LogHook> currentHook;
std::shared_ptr<const LogHook> crashHook;
std::shared_ptr<const LogHook> errorHook;
std::atomic<LogKind> leastWritten = LogKind::Message;

// Starts at 2 to leave out Stack and Hand themselves, as long as neither is inlined. The names
// come in one allocated block, so a single free releases them all; if that allocation fails, the
// text stays empty.
std::string Stack() {
  void* frames[32];
  const int count = backtrace(frames, 32);
  const std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames, count), &std::free);
  std::string text;
  for (int i = 2; names && i < count; ++i) {
    text.append(names.get()[i]).append("\n");
  }
  return text;
}

void Write(LogKind kind, std::string_view text) {
  // Indexed by the number of the kind, so the order must follow LogKind.
  static constexpr const char* Names[] = {"", "warning: ", "error: ", "assert: ", "exception: "};
  // Only the written line loses the mark; the hooks get the whole text. Without an opening part,
  // rfind gives npos and nothing is cut.
  if (text.ends_with("\"></color>")) {
    text = text.substr(0, text.rfind("<color=\""));  // a mark for the game's log window
  }
  std::fprintf(stderr, "%s%.*s\n", Names[static_cast<int>(kind)], static_cast<int>(text.size()), text.data());
}

/// Without a stack, that of the caller counts.
void Hand(LogKind kind, std::string_view text, std::string stack) {
  // These copies keep a hook alive through its call, even when another thread replaces it
  // meanwhile.
  std::shared_ptr<const LogHook> hook;
  std::shared_ptr<const LogHook> crash;
  std::shared_ptr<const LogHook> error;
  {
    std::lock_guard guard(hookLock);
    hook = currentHook;
    // Relies on the order of LogKind: an Error reaches the error hook but not the crash hook, an
    // Exception reaches both.
    crash = kind >= LogKind::Assert ? crashHook : nullptr;
    error = kind >= LogKind::Error ? errorHook : nullptr;
  }
  if (!hook && !crash && !error) {
    return;
  }
  if (stack.empty() && kind >= LogKind::Error) {
    stack = Stack();
  }
  for (const auto& listener : {hook, crash, error}) {
    if (listener) {
      (*listener)(kind, text, stack);
    }
  }
}

}  // namespace

void Log(LogKind kind, std::string_view text) {
  if (kind >= leastWritten) {
    Write(kind, text);
  }
  Hand(kind, text, {});
}

void LogException(const std::exception& exception, std::string_view where) {
  std::string text(TypeNameOf(exception));
  text.append(": ").append(exception.what()).append(" (in ").append(where).append(")");
  const std::string stack = StackOfThrow(exception);
  if (LogKind::Exception >= leastWritten) {
    Write(LogKind::Exception, text);
    std::fputs(stack.c_str(), stderr);
  }
  Hand(LogKind::Exception, text, stack);
}

static void Replace(std::shared_ptr<const LogHook>& place, LogHook hook) {
  // An empty function becomes a null pointer, which is what Hand tests for.
  auto next = hook ? std::make_shared<const LogHook>(std::move(hook)) : nullptr;
  std::lock_guard guard(hookLock);
  place = std::move(next);
}

void SetLogHook(LogHook hook) {
  Replace(currentHook, std::move(hook));
}

void SetErrorHook(LogHook hook) {
  Replace(errorHook, std::move(hook));
}

void SetLeastWritten(LogKind kind) {
  leastWritten = kind;
}

void SetCrashHook(LogHook hook) {
  Replace(crashHook, std::move(hook));
}

}  // namespace engine
