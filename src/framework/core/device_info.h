// DeviceInfo: a snapshot of the device and of memory use, for records of crashes and exceptions.
#pragma once

#include <cstdint>
#include <string>

#include "base/json.h"

namespace Brimwork {

struct DeviceInfo {
  static constexpr int64_t MEGA_BYTES = 1048576;

  std::string deviceModel;
  std::string deviceName;
  int64_t monoHeapSize = 0;
  int64_t monoUsedSize = 0;
  int64_t totalAllocatedMemory = 0;
  int64_t totalReservedMemory = 0;
  int64_t totalUnusedReservedMemory = 0;
  int64_t systemMemorySize = 0;  // megabytes

  static DeviceInfo CurrentDeviceInfo();
  Json ToJson() const;
};

}  // namespace Brimwork
