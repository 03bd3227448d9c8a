// Opens the windows of the marquees when there is something to show.
#include "game/ui/marquee_module.h"

#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/kit.h"

// Queues announcements and sees to it that a window is open to show them. The windows take the
// entries out of the queues by themselves.
REGISTER_MODULE(MarqueeModule);

void MarqueeModule::AddMarqueeHorizontal(const std::string& content) {
  HorizontalQueue.push_back(content);
  if (!UIManager::Instance().IsOpened(UINameConstant::MarqueeHorizontalUIMediator)) {
    Open<MarqueeHorizontalUIMediator>();
  }
}

void MarqueeModule::AddMarqueeVertical(const MarqueeVerticalData& data, int32_t max) {
  auto& windows = UIManager::Instance();
  // The number of lines is fixed when the window opens, so a call with max 3 closes the open one
  // and opens another.
  if (windows.IsOpened(UINameConstant::MarqueeUIMediator) && max != 2 && ui_runtimeId != 0) {
    windows.Close(ui_runtimeId, nullptr, true);
  }
  if (!windows.IsOpened(UINameConstant::MarqueeUIMediator)) {
    ui_runtimeId = Open<MarqueeUIMediator>({.max_count = max});
  }
  VerticalQueue.push_back(data);
}
