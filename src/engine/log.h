// The process's log: every line goes through one hook, on the thread that writes it, before the call returns.
#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogKind { Message, Warning, Error, Assert, Exception };

using LogHook = std::function<void(LogKind kind, std::string_view text, std::string_view stack)>;

void Log(LogKind kind, std::string_view text);

/// Reports an exception that ended a piece of work which nobody waits for.
void LogException(const std::exception& exception, std::string_view where);

/// Replaces the hook; an empty one is none. Lines always go to the standard error stream too.
void SetLogHook(LogHook hook);

/// A second hook, for exceptions and assertions only: whoever tells the player that the game can't go on.
void SetCrashHook(LogHook hook);

/// A third hook, for errors and all that is worse: whoever plays the game in a player's place.
void SetErrorHook(LogHook hook);

/// Lines of a lesser kind no longer go to the standard error stream; the hooks still get them.
void SetLeastWritten(LogKind kind);

/// Runs a piece of work and reports what it throws, so that the frame goes on. Returns whether it ended well.
template <class F>
bool Guarded(std::string_view where, F&& work) {
  try {
    work();
    return true;
  } catch (const std::exception& exception) {
    LogException(exception, where);
    return false;
  }
}

}  // namespace engine
