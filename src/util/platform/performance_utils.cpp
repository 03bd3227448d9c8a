// The device's memory, or what a switch of the debug tools pretends.
#include "util/platform/performance_utils.h"

#include "engine/system/system_info.h"
#include "util/format/player_prefs_ex.h"

namespace PerformanceUtils {

bool IsLowMemoryDevice() {
  return engine::SystemInfo::SystemMemoryMegabytes() <= 1024;
}

bool SimulateLowMemoryDevice() {
  return PlayerPrefsEx::GetInt(SIMULATE_LOW_MEMORY_DEVICE) == 1;
}

void SetSimulateLowMemoryDevice(bool value) {
  PlayerPrefsEx::SetInt(SIMULATE_LOW_MEMORY_DEVICE, value ? 1 : 0);
}

}  // namespace PerformanceUtils
