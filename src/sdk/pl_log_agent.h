// Where analytics lines go. The publisher's log server takes them over HTTP, each with a signature.
#pragma once

#include <cstdint>
#include <string>

class ILogAgent {
 public:
  virtual ~ILogAgent() = default;
  virtual void logTrace(const std::string& logTag, int32_t logNumber, const std::string& logMessage) = 0;
};

class PLBaseLogAgent : public ILogAgent {
 public:
  std::string LogAppId;
  std::string LogSecret;  // signs uploads and appears nowhere else
  std::string LogServerUrl;

  void logTrace(const std::string&, int32_t, const std::string&) override {}

 protected:
  /// Posts one line to the log server. Nothing is tried again.
  void upload(const std::string& logTag, int32_t logNumber, const std::string& logMessage);
};

class PLLogAgent : public PLBaseLogAgent {
 public:
  void logTrace(const std::string& logTag, int32_t logNumber, const std::string& logMessage) override {
    upload(logTag, logNumber, logMessage);
  }
};

/// The same with a line in the log for each event.
class CustomLogAgent : public PLBaseLogAgent {
 public:
  void logTrace(const std::string& logTag, int32_t logNumber, const std::string& logMessage) override;
};
