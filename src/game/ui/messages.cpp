// Fills the toast and the shared message boxes.
#include "game/ui/messages.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"

// Localizes texts and shows them as toasts or message boxes. A Question gathers its captions,
// colours and refusal handler through calls that each move it on into the next, and nothing
// appears until OnYes opens the box.
void Toast(std::string_view text) {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(text));
}

void ShowMessage(std::string_view title, std::string_view content) {
  Open<MessageBoxOneMediator>({.Title = Utils::I18N(title), .Content = Utils::I18N(content)});
}

Question Question::Buttons(std::string yes, std::string no) && {
  _yes = std::move(yes);
  _no = std::move(no);
  return std::move(*this);
}

Question Question::Risky() && {
  _isRisky = true;
  return std::move(*this);
}

void Question::OnYes(Delegate<void()> handler) const {
  // A handler that closes all windows makes the box report "not confirmed" as well.
  const auto onNo = std::make_shared<Delegate<void()>>(_onNo);
  // Emptying the shared handler before calling it means that a refusal runs at most once, even if
  // the handler itself closes windows.
  const Delegate<void()> decline = [onNo] { std::exchange(*onNo, {})(); };
  // Cancel gets no callback of its own: a refusal is noticed through onPopupCloseCallback, whose
  // argument isn't needed, as a yes has already emptied onNo.
  Open<MessageBoxTwoMediator>(
      {.title = _title,
       .content = _content,
       .confirmText = Utils::I18N(_yes),
       .cancelText = Utils::I18N(_no),
       .confirmCallback =
           [onYes = std::move(handler), onNo] {
             *onNo = {};
             onYes();
           },
       .onPopupCloseCallback = [decline](bool) { decline(); },
       .buttonState = _isRisky ? MessageBoxButtonState::cancelGreen : MessageBoxButtonState::confirmGreen});
}
