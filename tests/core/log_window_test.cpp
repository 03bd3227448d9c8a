// The console's channels, pages and filters.
#include "framework/core/logging/logger_app_window.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/gui/tool_gui.h"
#include "engine/input/input.h"

namespace {

// Feeds a log window directly and reads back the channel names it would show, then drives the same
// window through drawn frames and touches. A window without lines already offers two entries. With
// seven, the second page slides back to the last full five, from a to e, and turning far below the
// first page stops there.
TEST(LoggerAppWindow, ShowsChannelsInPagesOfFive) {
  LoggerAppWindow window;
  EXPECT_EQ(window.ShownChannels(), (std::vector<std::string>{"All", "No Channel"}));
  window.Log({LogSeverity::Message, "plain", ""});
  for (const char* channel : {"a", "b", "c", "d", "e"}) {
    window.Log({LogSeverity::Warning, std::string("x<color=\"") + channel + "\"></color>", ""});
  }
  EXPECT_EQ(window.ShownChannels(), (std::vector<std::string>{"All", "No Channel", "a", "b", "c"}));
  window.TurnPage(1);
  EXPECT_EQ(window.ShownChannels(), (std::vector<std::string>{"a", "b", "c", "d", "e"}));
  window.TurnPage(-5);
  EXPECT_EQ(window.ShownChannels().front(), "All");
}

TEST(LoggerAppWindow, ReactsToTouches) {
  const auto window = std::make_shared<LoggerAppWindow>();
  // The only line has a channel, so "No Channel" is not offered until the window is cleared.
  window->Log({LogSeverity::Message, "a\nline<color=\"Net\"></color>", "stack"});
  const Delegate<void()> draw = [window] { window->ShowGUI(); };
  engine::ToolGui::Draw().Add(draw);
  engine::Step(0.1f);
  EXPECT_EQ(window->ShownChannels(), (std::vector<std::string>{"All", "Net"}));
  const engine::Vector2 clear(20, 720 - 15);
  // Press and release get a frame each, so the window is drawn once with the finger down and once
  // after it.
  engine::InputQueue::TouchDown(1, clear);
  engine::Step(0.1f);
  engine::InputQueue::TouchUp(1, clear);
  engine::Step(0.1f);
  engine::ToolGui::Draw().Remove(draw);
  EXPECT_EQ(window->ShownChannels(), (std::vector<std::string>{"All", "No Channel"}));
}

}  // namespace
