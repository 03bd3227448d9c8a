// The UI manager with its layers, for tests of windows.
#pragma once

#include <gmock/gmock.h>

#include "engine/log.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "tests/ui/widget_fixture.h"

class WindowTest : public testing::Test {
 protected:
  WindowTest() {
    engine::Screen::SetSize(1280, 720);
    NLogger::SetSeverity(0);  // the game's own hook comes with its first use, and this one after it
    engine::SetLogHook([this](engine::LogKind kind, std::string_view text, std::string_view) {
      if (kind != engine::LogKind::Message) {
        problems.emplace_back(text);
      }
    });
    root = CreateUIRoot();
    UIManager::Instance().Initialize(nullptr);
  }
  ~WindowTest() override {
    UIManager::Instance().Release();
    UIManager::DestroyInstance();
    engine::InputQueue::Clear();
    for (const auto& object : engine::SceneRoots()) {
      engine::DestroyNow(object);
    }
    engine::Step(0);
    engine::SetLogHook({});
  }

  static UIManager& Manager() { return UIManager::Instance(); }
  static void Frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      engine::Step(1 / 60.f);
    }
  }
  /// Touches the middle of a widget.
  static void Tap(const engine::Component& widget) {
    const auto corners = engine::RectOf(widget.Object())->WorldCorners();
    const engine::Vector2 point =
        engine::Canvas::Around(widget.Object())->WorldToScreen((corners[0] + corners[2]) * 0.5f);
    engine::InputQueue::TouchDown(0, point);
    Frame();
    engine::InputQueue::TouchUp(0, point);
    Frame();
  }

  Ref<engine::SceneObject> root;
  std::vector<std::string> problems;  // warnings and errors of the log
};
