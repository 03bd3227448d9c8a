// ButtonStateItem and ImageStateItem: remember how a button or a picture looks and change it only when that
// changes.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/widgets_fwd.h"

class ButtonStateItem {
 public:
  enum class State { Default = 0, Enable = 1, Disable = 2 };

  explicit ButtonStateItem(Ref<engine::Button> button) : _button(button) {}
  void SetState(State newState);

 private:
  State _state = State::Default;
  Ref<engine::Button> _button;
};

class ImageStateItem {
 public:
  enum class State { Default = 0, Normal = 1, Gray = 2 };

  explicit ImageStateItem(Ref<engine::SceneObject> object) : _gameObject(object) {}
  void SetState(State newState);

 private:
  State _state = State::Default;
  Ref<engine::SceneObject> _gameObject;
};
