// The UI manager with its layers, for tests of windows.
#pragma once

#include <gmock/gmock.h>

#include "engine/log.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "tests/ui/widget_fixture.h"

/// Ends the UI manager and destroys the whole scene.
inline void ReleaseUI() {
  UIManager::Instance().Release();
  UIManager::DestroyInstance();
  engine::InputQueue::Clear();
  for (const auto& object : engine::SceneRoots()) {
    engine::DestroyNow(object);
  }
  engine::Step(0);
}

class WindowTest : public testing::Test, protected Fingers {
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
    ReleaseUI();
    engine::SetLogHook({});
  }

  static UIManager& Manager() { return UIManager::Instance(); }
  /// The middle of a widget on the screen.
  static engine::Vector2 MiddleOf(const engine::Component& widget) {
    const auto corners = engine::RectOf(widget.Object())->WorldCorners();
    return engine::Canvas::Around(widget.Object())->WorldToScreen((corners[0] + corners[2]) * 0.5f);
  }
  static void Tap(const engine::Component& widget) { Tap(MiddleOf(widget)); }
  using Fingers::Tap;

  Ref<engine::SceneObject> root;
  std::vector<std::string> problems;  // warnings and errors of the log
};
