// What a march's target does while the fight is shown. The server has decided the result by then.
#pragma once

#include <memory>

class March;

class IMarchFighting {
 public:
  virtual ~IMarchFighting() = default;
  virtual void Start() = 0;
  virtual void Finish() = 0;
};

/// By the march's row; null for a target that shows no fight of its own.
std::unique_ptr<IMarchFighting> ChooseFight(March& march);
