// IJob: something that takes time, as the server's job rows tell it. All times in seconds of the server's
// clock.
#pragma once

#include <cstdint>

class Json;

class IJob {
 public:
  virtual ~IJob() = default;
  virtual int64_t StartTimestamp() const = 0;
  virtual int64_t EndTimestamp() const = 0;
  virtual int64_t JobId() const = 0;
  virtual int32_t JobType() const = 0;
  /// What the kind of job adds; Null when it adds nothing.
  virtual const Json& JobData() const = 0;

  int64_t Duration() const { return EndTimestamp() - StartTimestamp(); }
  /// Below 0 once the end has passed.
  int64_t LeftTime() const;
  int64_t PastTime() const;
  bool IsFinished() const { return LeftTime() <= 0; }
  // 0..1
  float PastPercent() const;
  float LeftPercent() const;
};
