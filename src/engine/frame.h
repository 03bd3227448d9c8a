// One frame of the engine, and the places in it where each part of the engine does its work.
#pragma once

namespace engine {

/// What a frame does, in this order.
enum class Phase {
  Input,      // takes over touches and keys
  Aim,        // finds out which touches are meant for what they hit
  Touches,    // tells colliders and gestures of them: before widgets, to see the window that a button closes
  Events,     // tells widgets of them
  Begin,      // first calls of new components
  FixedStep,  // as many times as steps of the fixed clock have passed
  Frame,      // OnFrame of all components; the game's root behaviour ticks the facade here
  Routines,
  Tweens,
  LateFrame,  // OnLateFrame: what follows what has moved
  Layout,
  Meshes,
  Draw,
  Overlay,  // the windows of tools, over everything else
  Present,  // shows what was drawn
  FrameEnd,
  Destroy,
  Count
};

/// Adds a function to a phase for the whole run of the program: `static const FrameTask task(Phase::Tweens,
/// &Run);`
class FrameTask {
 public:
  FrameTask(Phase phase, void (*run)());
};

/// Runs exactly one frame that lasts `seconds`. The main loop and tests both call it.
void Step(float seconds);
/// A frame after a stop: more real time has passed than the game makes up for.
void Step(float seconds, double realSeconds);

/// While on, frames are neither drawn nor shown: nobody looks at them.
void SkipDrawing(bool isSkipped);
bool IsDrawingSkipped();

}  // namespace engine
