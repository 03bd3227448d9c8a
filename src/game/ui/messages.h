// One line each to tell the player something or to ask before acting.
//
//   Toast("toast_level_too_low", "0", level);
//   Ask("id_uppercase_confirm", "dismiss_confirm").Risky().OnYes(this, &Self::Dismiss);
//
// A text is a key, followed by the names and values of its arguments, or a finished text.
#pragma once

#include <string>
#include <string_view>

#include "framework/core/listeners.h"
#include "util/localization/i18n.h"

/// A line that comes and goes by itself.
void Toast(std::string_view text);
template <class... A>
void Toast(std::string_view key, const A&... arguments) {
  Toast(Utils::I18N(key, arguments...));
}

/// A box with one button.
void ShowMessage(std::string_view title, std::string_view content);

/// A box with two buttons. It opens with OnYes. Handlers are those of Listeners, without arguments.
class [[nodiscard]] Question {
 public:
  Question(std::string title, std::string content) : _title(std::move(title)), _content(std::move(content)) {}

  /// Other captions than "confirm" and "cancel".
  Question Buttons(std::string yes, std::string no = "id_uppercase_cancel") &&;
  /// For what can't be undone: the red button agrees, the green one declines.
  Question Risky() &&;
  /// Also when the box is closed without an answer.
  template <class Handler>
  Question OnNo(Managed* owner, Handler handler) && {
    _onNo = Weakly(owner, std::move(handler));
    return std::move(*this);
  }
  /// Time passes while the player is asked: the handler reads counts and prices anew.
  template <class Handler>
  void OnYes(Managed* owner, Handler handler) const {
    OnYes(Weakly(owner, std::move(handler)));
  }
  /// For a handler that needs no object.
  void OnYes(Delegate<void()> handler) const;

 private:
  std::string _title;
  std::string _content;
  std::string _yes = "id_uppercase_confirm";
  std::string _no = "id_uppercase_cancel";
  bool _isRisky = false;
  Delegate<void()> _onNo;
};

template <class... A>
Question Ask(std::string_view title, std::string_view content, const A&... arguments) {
  return {Utils::I18N(title), Utils::I18N(content, arguments...)};
}
