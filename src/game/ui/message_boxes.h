// The boxes through which every feature tells the player something or asks for a confirmation.
//
//   Open<MessageBoxTwoMediator>({.title = Utils::I18N("id_uppercase_notice"), .confirmCallback = [] {...}});
//
// ShowMessage and Ask (game/ui/messages.h) are shorter where one text and one answer are enough.
#pragma once

#include <optional>
#include <string>

#include "base/delegate.h"
#include "engine/text/text_generator.h"
#include "framework/ui/kit/window_parameter.h"

/// One button. Whatever closes the box calls CloseCallback.
struct MessageBoxOneParameter {
  std::string Title;
  std::string Content;
  std::string ButtonText;  // empty: the template's own
  Delegate<void()> CloseCallback;
  Delegate<void()> ConfirmCallback;
  bool IsProBtn = false;  // the second style of the button
};
DECLARE_WINDOW(MessageBoxOneMediator, std::optional<MessageBoxOneParameter>);
/// The same above every other window.
DECLARE_WINDOW(MessageBoxOneTopmostMediator, std::optional<MessageBoxOneParameter>);

enum class MessageBoxButtonState { none = 0, confirmGreen = 1, cancelGreen = 2, lcancelRConfirm = 3 };

/// Two buttons, in one of four layouts.
struct MessageBoxTwoParameter {
  std::string title;
  std::string content;
  std::string confirmText;  // empty: yes
  std::string cancelText;   // empty: no
  Delegate<void()> closeCallback;
  Delegate<void()> confirmCallback;
  Delegate<void()> cancelCallback;
  Delegate<void(bool)> onPopupCloseCallback;  // whatever closes the box; true after a confirm
  MessageBoxButtonState buttonState = MessageBoxButtonState::confirmGreen;
  engine::TextAnchor contentTextAnchor = engine::TextAnchor::MiddleCenter;
};
DECLARE_WINDOW(MessageBoxTwoMediator, std::optional<MessageBoxTwoParameter>);
/// The same above every other window.
DECLARE_WINDOW(MessageBoxTwoTopmostMediator, std::optional<MessageBoxTwoParameter>);

/// Only a close button.
struct MessageBoxParameter {
  std::string Title;
  std::string Content;
  Delegate<void()> CloseCallback;
};
DECLARE_WINDOW(MessageBoxMediator, std::optional<MessageBoxParameter>);
