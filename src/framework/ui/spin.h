// Spin: turns its object for ever, as the sign of a wait does.
#pragma once

#include "engine/math/vector.h"
#include "engine/scene/component.h"

namespace Brimwork {

class Spin : public engine::Component {
 public:
  engine::Vector3 rotationsPerSecond{0, 0.1f, 0};
  bool ignoreTimeScale = false;

  /// Stops without any turn left.
  void Stop();
  void Restart() { _stop = false; }

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<Spin>& type);

 private:
  bool _stop = false;
};

}  // namespace Brimwork
