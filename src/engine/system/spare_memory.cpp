// Through the GNU library's allocator. With another one there is no reserve.
#include "engine/system/spare_memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>

#include "engine/assets/background_work.h"
#include "engine/frame.h"
#include "engine/platform/app_events.h"
#include "engine/system/system_info.h"
#include "engine/time.h"

namespace engine {

#if defined(__GLIBC__) && defined(MADV_POPULATE_WRITE)

namespace {

constexpr size_t Megabyte = 1 << 20;
constexpr size_t Reserve = 30 * Megabyte;  // for a large sheet of pictures, or a window with a model
constexpr size_t PieceSize = 2 * Megabyte;

bool isKept = false;
bool isWatched = false;

/// Freed memory stays with the program until the system runs short of it.
void Begin() {
  isKept = mallopt(M_MMAP_THRESHOLD, 32 * Megabyte) && mallopt(M_TRIM_THRESHOLD, 96 * Megabyte) &&
           mallopt(M_TOP_PAD, 16 * Megabyte);
  static const Delegate<void()> giveBack = [] {
    isKept = false;
    malloc_trim(0);
  };
  AppEvents::LowMemory().Add(giveBack);
  isWatched = true;
}

/// Linux tells no program that memory runs short, so the game looks.
void NoticeShortage() {
  constexpr double Pause = 5;  // seconds
  constexpr double PauseWhileShort = 60;
  static double next = 0;
  if (!isWatched || Time::RealSinceStartup() < next) {
    return;
  }
  static const int64_t enough = std::min<int64_t>(SystemInfo::SystemMemoryMegabytes() / 10, 1024);
  const bool isShort = SystemInfo::FreeMemoryMegabytes() < enough;
  next = Time::RealSinceStartup() + (isShort ? PauseWhileShort : Pause);
  if (isShort) {
    AppEvents::LowMemory()();
  }
}

const FrameTask noticing(Phase::Input, &NoticeShortage);

}  // namespace

bool RefillSpareMemory() {
  constexpr double Pause = 4;  // seconds
  static std::once_flag hasBegun;
  static double next = 0;
  static uintptr_t last = 0;
  static std::future<void> filling;
  std::call_once(hasBegun, &Begin);
  if (!isKept || Time::RealSinceStartup() < next) {
    return false;
  }
  next = Time::RealSinceStartup() + Pause;
  void* const memory = std::malloc(Reserve);
  const auto begin = reinterpret_cast<uintptr_t>(memory);
  std::free(memory);
  if (begin == 0 || std::exchange(last, begin) == begin) {
    return false;  // nobody has needed any
  }
  // Whoever gets some of it meanwhile isn't disturbed: the pages keep what is written there.
  filling = BackgroundWork::Start([begin] {
    const uintptr_t first = (begin + PieceSize - 1) / PieceSize * PieceSize;
    const uintptr_t end = (begin + Reserve) / PieceSize * PieceSize;
    madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
    madvise(reinterpret_cast<void*>(first), end - first, MADV_POPULATE_WRITE);
  });
  return true;
}

#else

bool RefillSpareMemory() {
  return false;
}

#endif

}  // namespace engine
