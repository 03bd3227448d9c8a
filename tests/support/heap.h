// How much memory the process uses.
#pragma once

#include <malloc.h>

#include <cstddef>

#if __has_feature(address_sanitizer)
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

inline size_t AllocatedBytes() {
#if __has_feature(address_sanitizer)
  return __sanitizer_get_current_allocated_bytes();
#else
  // Large blocks that are mapped on their own are missing from uordblks, so hblkhd is added.
  return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}
