// What one can do with a message: copy its text, or report it.
#pragma once

#include <optional>

#include "framework/service/service_response.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_message.h"

// A popup that keeps its own copy of one message and acts on it when a button is clicked. OnOpen
// takes the message and starts listening for report answers, and OnClose ends that.
class ChatTextUIMediator : public UIMediator {
 public:
  using Self = ChatTextUIMediator;

  class Parameter : public UIParameter {
   public:
    std::optional<ChatMessageResponse> message;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnCopyClick();
  void OnReportClick();
  void OnReportCallback(bool success, const BaseServiceResponse& response);

  Ref<engine::Button> _copyButton;
  Ref<engine::Button> _reportButton;
  // Empty when the window was opened without a message, so the click handlers test it first.
  std::optional<ChatMessageResponse> _message;
};
