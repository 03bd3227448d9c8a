// The loading screen: progress, what is being loaded, and the version. It closes itself over the first
// visible scene.
#pragma once

#include <string>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

class PreloadingModule;

class PreloadingUIMediator : public UIMediator, public ITicker {
 public:
  using Self = PreloadingUIMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  bool IsPreventESC() override { return true; }
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnCinematicStart(const IEvent& event);

  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textDescription;
  Ref<engine::Text> _textVersion;
  std::shared_ptr<PreloadingModule> _module;  // which leaves the registry before the scene is there
  std::string _appVersion;
};
