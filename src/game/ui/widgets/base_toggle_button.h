// BaseToggleButton: a tab with a label for each of its two looks.
#pragma once

#include "framework/ui/toggle_button_list.h"

class BaseToggleButton : public ToggleButton {
 public:
  using Self = BaseToggleButton;
  void SetButtonLabel(std::string_view label) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> select1;
  Ref<engine::Text> select2;
  Ref<engine::Text> normaltext;
};
