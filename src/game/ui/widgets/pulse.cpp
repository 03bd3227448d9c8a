/*
 * Swells a picture to 1.15 and back without end, or stops and restores its scale to 1.
 */
#include "game/ui/widgets/pulse.h"

void Pulse::Run(engine::Transform& picture, bool isRunning) {
  if (isRunning == _tween.IsPlaying()) {
    return;
  }
  _tween.Stop();
  picture.SetLocalScale(engine::Vector3(1));
  if (isRunning) {
    _tween =
        engine::TweenScale(picture, engine::Vector3(1.15f), 0.5f).SetLoops(-1, engine::Tween::Loop::Yoyo);
  }
}
