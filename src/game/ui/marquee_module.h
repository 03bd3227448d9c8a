// MarqueeModule: announcements that run over the screen, from right to left or as a stack of rising lines.
#pragma once

#include <cstdint>
#include <deque>
#include <string>

#include "engine/render/color.h"
#include "framework/core/module_manager.h"
#include "framework/ui/kit/window_parameter.h"

struct MarqueeParameter {
  int32_t max_count = 2;
};
DECLARE_WINDOW(MarqueeUIMediator, MarqueeParameter);  // the rising lines
DECLARE_WINDOW(MarqueeHorizontalUIMediator, void);

class MarqueeModule : public BaseModule {
 public:
  struct MarqueeVerticalData {
    std::string content;
    engine::Color color;
  };

  // What the windows still have to show; they take it from here.
  std::deque<MarqueeVerticalData> VerticalQueue;
  std::deque<std::string> HorizontalQueue;

  void AddMarqueeHorizontal(const std::string& content);
  /// `max`: lines that are shown at once.
  void AddMarqueeVertical(const MarqueeVerticalData& data, int32_t max = 2);

 private:
  int32_t ui_runtimeId = 0;  // of the window with the rising lines
};
