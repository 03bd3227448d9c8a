// StateButton: steps through its states with each click, each shown by a sprite or by a turn.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/ui/button.h"

namespace engine {
class Image;
}

namespace Brimwork {

class StateButton : public engine::Button {
 public:
  std::vector<std::shared_ptr<engine::Sprite>> States;
  std::vector<int> Rotation;  // degrees
  bool useImageSize = false;
  bool useRotation = false;
  Delegate<void(int)> StateChangeCallBack;

  int StateValue() const { return stateValue; }
  engine::Image* Image();

  void ChangeState();
  void SetState(int index);
  void ResetState(int state) { SetState(state); }

  void OnPointerClick(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<StateButton>& type);

 private:
  void SetState();

  int stateValue = 0;
  Ref<engine::Image> image;
};

}  // namespace Brimwork
