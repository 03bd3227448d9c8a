// Events that the UI framework raises on the event bus.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/ui/ui_mediator_property.h"

namespace Brimwork {

/// A control was used; whoever plays sounds asks for `playSFX`.
class UIEvent : public IEvent {
 public:
  bool playSFX = true;
};

class UIButtonClickEvent : public UIEvent {
 public:
  bool leavesWindow = false;  // it was the close or back button that all windows have
  static constexpr const char* NAME = "UIButtonClickEvent";
  std::string GetEventType() const override { return NAME; }
};

class UIToggleOnEvent : public UIEvent {
 public:
  static constexpr const char* NAME = "UIToggleClickEvent";
  std::string GetEventType() const override { return NAME; }
};

/// A window is about to open.
class UIMediatorPreOpenEvent : public IEvent {
 public:
  static constexpr const char* NAME = "UIMediatorOpenEvent";
  std::string GetEventType() const override { return NAME; }

  UIMediatorType UI_Type = {};
};

}  // namespace Brimwork
