// Collects the process's log lines while a test runs.
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/log.h"
#include "framework/core/logging/logger_handler.h"

class LogCapture {
 public:
  LogCapture() {
    LoggerHandler::SetSeverity(0);  // on its first use the handler takes the hook for itself
    engine::SetLogHook([this](engine::LogKind kind, std::string_view text, std::string_view) {
      std::lock_guard guard(lock);
      lines.emplace_back(kind, text);
    });
  }
  ~LogCapture() { LoggerHandler::TakeHook(); }
  LogCapture(const LogCapture&) = delete;
  LogCapture& operator=(const LogCapture&) = delete;

  /// How many lines hold this text.
  int Count(std::string_view text) const {
    std::lock_guard guard(lock);
    int count = 0;
    for (const auto& [kind, line] : lines) {
      count += line.find(text) != std::string::npos;
    }
    return count;
  }

  mutable std::mutex lock;  // lines come from any thread
  std::vector<std::pair<engine::LogKind, std::string>> lines;
};
