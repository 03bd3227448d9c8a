// UIRoot keeps all windows at the size that they are made for; UICanvasScaler fits one area to the screen.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

class UIRoot : public engine::Component {
 public:
  static constexpr float referenceWidth = 1280;
  static constexpr float referenceHeight = 720;

  void OnResize();

  void OnAwake() override { OnResize(); }
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<UIRoot>& type);

 private:
  int _width = 0;
  int _height = 0;
};

/// Gives its rectangle the shape of the screen, at the reference width or height.
class UICanvasScaler : public engine::Component {
 public:
  enum class ScaleType { Width = 0, Height = 1 };
  ScaleType Type = ScaleType::Height;

  void OnResize();

  void OnAwake() override { OnResize(); }
  void OnLateFrame() override { OnResize(); }
  static void Describe(engine::ComponentDescription<UICanvasScaler>& type);

 private:
  Ref<UIRoot> _root;
};
