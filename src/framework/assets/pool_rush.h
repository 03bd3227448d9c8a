// PoolRush: a pool makes one copy in a frame, since that takes time. Below a closed curtain it makes all at
// once.
#pragma once

#include "engine/time.h"

namespace Brimwork::PoolRush {

inline int64_t lastFrame = -1;    // in which pools hurry
inline int64_t behindFrame = -1;  // in which one has last had to leave copies for later

/// For this frame and the next one.
inline void GoOn() {
  lastFrame = engine::Time::FrameCount() + 1;
}
inline bool IsOn() {
  return engine::Time::FrameCount() <= lastFrame;
}
/// Whether copies were left for later in this frame or in the one before.
inline bool IsBehind() {
  return behindFrame >= engine::Time::FrameCount() - 1;
}

}  // namespace Brimwork::PoolRush
