// A small canvas for tests of widgets, and fingers that touch it.
#pragma once

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/quick_taps.h"

/// Frames of a sixtieth of a second, and touches on a screen of 1280 x 720.
struct Fingers {
  static void Frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      engine::Step(1 / 60.f);
    }
  }
  /// The point of the screen at a distance from the middle.
  static engine::Vector2 At(float x, float y) { return {640 + x, 360 + y}; }
  /// By somebody who looks at what he taps.
  static void Tap(engine::Vector2 point) {
    engine::QuickTaps::Forget();
    TapAgain(point);
  }
  /// Just as quickly after the last one.
  static void TapAgain(engine::Vector2 point) {
    engine::InputQueue::TouchDown(0, point);
    Frame();
    engine::InputQueue::TouchUp(0, point);
    Frame();
  }
  static void Drag(engine::Vector2 from, engine::Vector2 to, int frames = 10) {
    engine::InputQueue::TouchDown(0, from);
    Frame();
    for (int i = 1; i <= frames; ++i) {
      engine::InputQueue::TouchMove(
          0, from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
      Frame();
    }
    engine::InputQueue::TouchUp(0, to);
    Frame();
  }
};

/// A canvas of 1280 x 720 with touches; everything is destroyed after the test.
class WidgetTest : public testing::Test, protected Fingers {
 protected:
  WidgetTest() {
    engine::Screen::SetSize(1280, 720);
    engine::SceneObject& object = engine::SceneObject::CreateRect("canvas");
    canvas = &object.Add<engine::Canvas>();
    object.Add<engine::TouchRaycaster>();
  }
  ~WidgetTest() override {
    engine::InputQueue::Clear();
    engine::UnloadScene();
    Frame();
  }

  /// A widget in the middle of the canvas or of another widget.
  template <class T>
  T& Add(const std::string& name, engine::Vector2 size = {100, 100}, engine::Transform* parent = nullptr) {
    engine::SceneObject& object = engine::SceneObject::CreateRect(name, parent ? parent : &canvas->Place());
    RectOf(object).SetSizeDelta(size);
    return object.Add<T>();
  }
  static engine::RectTransform& RectOf(const engine::SceneObject& object) { return *engine::RectOf(object); }
  static engine::RectTransform& RectOf(const engine::Component& component) {
    return *engine::RectOf(component.Object());
  }

  Ref<engine::Canvas> canvas;
};
