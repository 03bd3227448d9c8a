// The engine's clocks. Only engine::Step moves them, so that tests can drive them too.
#pragma once

#include <cstdint>

namespace engine {

struct Time {
  static float Now();                // seconds of game time, the same all through one frame
  static double NowExactly();        // the same for differences, also after weeks without a break
  static float Delta();              // game time since the last frame
  static float UnscaledDelta();      // real time since the last frame; a stop counts as a quarter of a second
  static double RealSinceStartup();  // not touched by the scale, and runs on while the device sleeps
  static int64_t FrameCount();
  static float Scale();
  static void SetScale(float scale);  // 0 stops the game time
  static constexpr float FixedDelta = 0.02f;
};

}  // namespace engine
