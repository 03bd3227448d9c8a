// SceneTest: for tests that put objects into the scene, touch the screen or resize it. The next test finds
// all as this one has found it.
#pragma once

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/screen.h"
#include "engine/time.h"

class SceneTest : public testing::Test {
 protected:
  void TearDown() override {
    engine::InputQueue::Clear();
    engine::Time::SetScale(1);
    engine::UnloadScene();
    engine::Step(0);
    engine::Screen::SetSize(1280, 720);
  }
};
