// The curves along which tweens run.
#pragma once

#include <string_view>

namespace engine {

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InExpo,
  OutExpo,
  InOutExpo,
  InBack,
  OutBack,
  InOutBack,
  Default = OutQuad,
};

/// The share of the way done after a share of the time; both 0 at the start and 1 at the end.
float Evaluate(Ease ease, float time);

/// The curve of that name, as files write it: "OutBack". Unknown names give Linear.
Ease EaseOf(std::string_view name);

}  // namespace engine
