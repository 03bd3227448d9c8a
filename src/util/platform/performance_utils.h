// Tells weak devices apart.
#pragma once

namespace PerformanceUtils {

/// At most 1024 MB of memory.
bool IsLowMemoryDevice();

/// A developer's switch, kept on the device. IsLowMemoryDevice doesn't ask it.
inline constexpr const char* SIMULATE_LOW_MEMORY_DEVICE = "simulate_low_memory_device";
bool SimulateLowMemoryDevice();
void SetSimulateLowMemoryDevice(bool value);

}  // namespace PerformanceUtils
