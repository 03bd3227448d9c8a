// Fills the toast and the shared message boxes.
#include "game/ui/messages.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/message_boxes.h"
#include "game/ui/toast_module.h"

void Toast(std::string_view text) {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(text));
}

void ShowMessage(std::string_view title, std::string_view content) {
  const auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N(title);
  box->Content = Utils::I18N(content);
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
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
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = _title;
  box->content = _content;
  box->confirmText = Utils::I18N(_yes);
  box->cancelText = Utils::I18N(_no);
  box->buttonState = _isRisky ? MessageBoxButtonState::cancelGreen : MessageBoxButtonState::confirmGreen;
  // A handler that closes all windows makes the box report "not confirmed" as well.
  const auto onNo = std::make_shared<Delegate<void()>>(_onNo);
  box->confirmCallback = [onYes = std::move(handler), onNo] {
    *onNo = {};
    onYes();
  };
  box->cancelCallback = [onNo] { std::exchange(*onNo, {})(); };
  box->onPopupCloseCallback = [decline = box->cancelCallback](bool) { decline(); };
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}
