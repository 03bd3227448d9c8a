// Opens the windows of the marquees when there is something to show.
#include "game/ui/marquee_module.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/notices/marquee_ui_mediator.h"

REGISTER_MODULE(MarqueeModule);

void MarqueeModule::AddMarqueeHorizontal(const std::string& content) {
  HorizontalQueue.push_back(content);
  if (!UIManager::Instance().IsOpened(UINameConstant::MarqueeHorizontalUIMediator)) {
    UIManager::Instance().Open(UINameConstant::MarqueeHorizontalUIMediator);
  }
}

void MarqueeModule::AddMarqueeVertical(const MarqueeVerticalData& data, int32_t max) {
  auto& windows = UIManager::Instance();
  if (windows.IsOpened(UINameConstant::MarqueeUIMediator) && max != 2 && ui_runtimeId != 0) {
    windows.Close(ui_runtimeId, nullptr, true);
  }
  if (!windows.IsOpened(UINameConstant::MarqueeUIMediator)) {
    const auto parameter = std::make_shared<MarqueeUIMediator::Parameter>();
    parameter->max_count = max;
    ui_runtimeId = windows.Open(UINameConstant::MarqueeUIMediator, parameter);
  }
  VerticalQueue.push_back(data);
}
