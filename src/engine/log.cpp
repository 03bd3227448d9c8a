// Writes log lines to the standard error stream and hands them to the hook.
#include "engine/log.h"

#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

#include "base/type_name.h"

namespace engine {

namespace {

std::mutex hookLock;
std::shared_ptr<const LogHook> currentHook;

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
  static constexpr const char* Names[] = {"", "warning: ", "error: ", "assert: ", "exception: "};
  if (text.ends_with("\"></color>")) {
    text = text.substr(0, text.rfind("<color=\""));  // a mark for the game's log window
  }
  std::fprintf(stderr, "%s%.*s\n", Names[static_cast<int>(kind)], static_cast<int>(text.size()), text.data());
}

}  // namespace

void Log(LogKind kind, std::string_view text) {
  Write(kind, text);
  std::shared_ptr<const LogHook> hook;
  {
    std::lock_guard guard(hookLock);
    hook = currentHook;
  }
  if (hook && *hook) {
    (*hook)(kind, text, kind >= LogKind::Error ? Stack() : std::string());
  }
}

void LogException(const std::exception& exception, std::string_view where) {
  std::string text(TypeNameOf(exception));
  text.append(": ").append(exception.what()).append(" (in ").append(where).append(")");
  Log(LogKind::Exception, text);
}

void SetLogHook(LogHook hook) {
  auto next = hook ? std::make_shared<const LogHook>(std::move(hook)) : nullptr;
  std::lock_guard guard(hookLock);
  currentHook = std::move(next);
}

}  // namespace engine
