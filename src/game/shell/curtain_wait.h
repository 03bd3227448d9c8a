// How a new scene is hidden until it is drawn whole. CurtainWait: how long a loading screen or the clouds stay
// closed over a scene that is there already.
//
//   if (scene->Visible() && _wait.IsOver()) { ... }  // once a frame
#pragma once

#include <cstdint>

/// What a scene shows is read once it is drawn, and that begins below the closed curtain.
class CurtainWait {
 public:
  /// True once all that is drawn has its pictures, and the map its land. After two seconds in any case: a
  /// file or an answer that doesn't come keeps no curtain closed.
  bool IsOver();

 private:
  bool IsDrawn();

  double _begin = -1;       // in real time
  int64_t _lastFrame = -1;  // of those that were drawn
  int _wholeFrames = 0;     // that were drawn in a row
};

/// Whether the loading screen or the clouds still lie over all else.
bool IsCurtainClosed();

/// For a change of scene without a curtain: the player sees the last picture until the next scene is drawn
/// whole, for a quarter of a second at most.
void KeepPictureUntilDrawn();
