// DinosaurIcon: a beast with its level and its stars.
#pragma once

#include <string>

#include "framework/ui/base_component.h"

class DinosaurIcon : public BaseComponent {
 public:
  using Self = DinosaurIcon;
  void SetLevel(int level);
  void SetUseGreenFrame(bool isGreen);
  void SetDinosaurIcon(const std::string& icon);
  /// `open` of `max` stars are lit; those for which the template has no place are left out.
  void SetStarInfo(int max, int open);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> dinoAvatar;
  Ref<engine::Image> dinoGreenFrame;
  Ref<engine::SceneObject> startContainer;
  Ref<engine::Text> lvText;
};
