// Pulse: lets a picture swell and shrink for as long as it asks for attention.
#pragma once

#include "engine/animation/tween.h"

class Pulse {
 public:
  void Run(engine::Transform& picture, bool isRunning);

 private:
  engine::Tween _tween;
};
