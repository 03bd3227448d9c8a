// A snapshot of the device and of memory use.
#include "framework/core/device_info.h"

#include "engine/system/system_info.h"

namespace Brimwork {

// Copies the engine's figures into a plain record and writes that record as JSON.
// CurrentDeviceInfo asks for the memory figures once, so the heap, allocated and reserved numbers
// come from one reading.
DeviceInfo DeviceInfo::CurrentDeviceInfo() {
  const engine::SystemInfo::MemoryUse memory = engine::SystemInfo::Memory();
  DeviceInfo info;
  info.deviceModel = engine::SystemInfo::DeviceModel();
  info.deviceName = engine::SystemInfo::DeviceName();
  info.monoHeapSize = memory.heapSize;
  info.monoUsedSize = memory.heapUsed;
  info.totalAllocatedMemory = memory.totalAllocated;
  info.totalReservedMemory = memory.totalReserved;
  // Reserved but not in use: 300 reserved and 220 allocated leave 80.
  info.totalUnusedReservedMemory = memory.totalReserved - memory.totalAllocated;
  info.systemMemorySize = engine::SystemInfo::SystemMemoryMegabytes();
  return info;
}

Json DeviceInfo::ToJson() const {
  // The keys repeat the member names by hand; a new member has to be added here too, or it is
  // missing from the JSON.
  return Json::Object({{"deviceModel", deviceModel},
                       {"deviceName", deviceName},
                       {"monoHeapSize", monoHeapSize},
                       {"monoUsedSize", monoUsedSize},
                       {"totalAllocatedMemory", totalAllocatedMemory},
                       {"totalReservedMemory", totalReservedMemory},
                       {"totalUnusedReservedMemory", totalUnusedReservedMemory},
                       {"systemMemorySize", systemMemorySize}});
}

}  // namespace Brimwork
