// Progress of jobs.
#include "data/job.h"

#include <algorithm>

#include "framework/core/server_time.h"

namespace {

float Share(int64_t part, int64_t whole) {
  // A job without length has 0 for both shares. Running from 100 to 200, at 250 it has passed 150
  // of 100, cut to 1, and has -50 left, cut to 0.
  return whole <= 0 ? 0.f : std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.f, 1.f);
}

}  // namespace

int64_t IJob::LeftTime() const {
  return EndTimestamp() - ServerTime::Now();
}

int64_t IJob::PastTime() const {
  return ServerTime::Now() - StartTimestamp();
}

float IJob::PastPercent() const {
  return Share(PastTime(), Duration());
}

float IJob::LeftPercent() const {
  return Share(LeftTime(), Duration());
}
