// Texts, layouts and answers of the message boxes.
#include "game/ui/message_boxes.h"

#include "game/ui/kit.h"

REGISTER_WINDOW(MessageBoxOneMediator);
REGISTER_WINDOW(MessageBoxOneTopmostMediator);
REGISTER_WINDOW(MessageBoxTwoMediator);
REGISTER_WINDOW(MessageBoxTwoTopmostMediator);
REGISTER_WINDOW(MessageBoxMediator);

namespace {

constexpr int ContentLines = 4;

std::shared_ptr<UIMediator::UIParameter> SampleOne() {
  const auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = "CONNECTION LOST";
  box->Content = "The network can't be reached. Please check the connection and try again.";
  box->ButtonText = "RECONNECT";
  return box;
}

std::shared_ptr<UIMediator::UIParameter> SampleTwo() {
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = "NOTICE";
  box->content = "Finish the construction now for 120 diamonds?";
  box->confirmText = "FINISH";
  box->cancelText = "LATER";
  return box;
}

std::shared_ptr<UIMediator::UIParameter> SamplePlain() {
  const auto box = std::make_shared<MessageBoxMediator::Parameter>();
  box->Title = "NOTICE";
  box->Content = "Your alliance has moved its fortress to the northern hills.";
  return box;
}

}  // namespace

void MessageBoxOneMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample(&SampleOne);
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);
  Pane foot = window.Foot();
  foot.Button(BIND(greenConfirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmBtn)
      .Green()
      .Caption(BIND(buttonText, "p_text_confirm"));
  foot.Button(BIND(greenProConfirmBtn, "p_btn_confirm_pro"), "id_uppercase_confirm", &Self::OnConfirmBtn)
      .Yellow()
      .Hidden()
      .Caption(BIND(proButtonText, "p_text_confirm_pro"));
}

void MessageBoxOneMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    return;
  }
  SetVisible(greenConfirmBtn, !given->IsProBtn);
  SetVisible(greenProConfirmBtn, given->IsProBtn);
  titleText->SetText(given->Title);
  contentText->SetText(given->Content);
  if (!given->ButtonText.empty()) {
    buttonText->SetText(given->ButtonText);
    proButtonText->SetText(given->ButtonText);
  }
  _confirmCallback = given->ConfirmCallback;
  _closeCallback = given->CloseCallback;
}

void MessageBoxOneMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  std::exchange(_closeCallback, {})();
}

void MessageBoxOneMediator::OnConfirmBtn() {
  const int runtimeId = RuntimeId;  // the callback may close everything
  std::exchange(_confirmCallback, {})();
  UIManager::Instance().Close(runtimeId);
}

void MessageBoxOneMediator::OnClosePressed() {
  CloseSelf();
}

void MessageBoxOneTopmostMediator::Describe(WindowDescription<Self>& window) {
  window.Base<MessageBoxOneMediator>().Layer(UIMediatorType::SystemMsg).Priority(10000);
}

void MessageBoxTwoMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample(&SampleTwo);
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);

  Pane foot = window.Foot();
  const auto answer = [](Pane row, Binding button, Binding caption, const char* color,
                         OwnerMethod<> onClick) {
    row.Button(std::move(button), "", onClick).On(color).Caption(std::move(caption));
  };
  Pane normal = foot.Row(BIND(caseC, "p_group_normal"));
  answer(normal, BIND(yellowCancel, "p_btn_cancel_yellow"), BIND(yellowCancelText, "p_text_cancel_yellow"),
         "sp_btn_yellow", &Self::OnCancelPressed);
  answer(normal, BIND(greenNormalBtn, "p_btn_confirm_normal"), BIND(greenNormalText, "p_text_confirm_normal"),
         "sp_btn_green", &Self::OnConfirmPressed);
  Pane confirmGreen = foot.Row(BIND(caseA, "p_group_confirm_green"));
  answer(confirmGreen, BIND(redCancelBtn, "p_btn_cancel_red"), BIND(redCancelText, "p_text_cancel_red"),
         "sp_btn_red", &Self::OnCancelPressed);
  answer(confirmGreen, BIND(greenConfirmBtn, "p_btn_confirm_green"),
         BIND(greenConfirmText, "p_text_confirm_green"), "sp_btn_green", &Self::OnConfirmPressed);
  Pane cancelGreen = foot.Row(BIND(caseB, "p_group_cancel_green"));
  answer(cancelGreen, BIND(greenCancelBtn, "p_btn_cancel_green"),
         BIND(greenCancelText, "p_text_cancel_green"), "sp_btn_green", &Self::OnCancelPressed);
  answer(cancelGreen, BIND(redConfirmBtn, "p_btn_confirm_red"), BIND(redConfirmText, "p_text_confirm_red"),
         "sp_btn_red", &Self::OnConfirmPressed);
  Pane confirmRight = foot.Row(BIND(caseD, "p_group_confirm_right"));
  answer(confirmRight, BIND(dCancel, "p_btn_cancel_left"), BIND(leftCancelText, "p_text_cancel_left"),
         "sp_btn_blue", &Self::OnCancelPressed);
  answer(confirmRight, BIND(dNormalBtn, "p_btn_confirm_right"), BIND(rightConfim, "p_text_confirm_right"),
         "sp_btn_green", &Self::OnConfirmPressed);
}

void MessageBoxTwoMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_parameter) {
    _parameter = std::make_shared<Parameter>();
  }
  SetVisible(caseC, _parameter->buttonState == MessageBoxButtonState::none);
  SetVisible(caseA, _parameter->buttonState == MessageBoxButtonState::confirmGreen);
  SetVisible(caseB, _parameter->buttonState == MessageBoxButtonState::cancelGreen);
  SetVisible(caseD, _parameter->buttonState == MessageBoxButtonState::lcancelRConfirm);
  const auto caption = [](const std::string& text, const char* standard) {
    return text.empty() ? Utils::I18N(standard) : text;
  };
  for (const auto& confirm : {greenNormalText, greenConfirmText, redConfirmText, rightConfim}) {
    confirm->SetText(caption(_parameter->confirmText, "id_uppercase_yes"));
  }
  for (const auto& cancel : {yellowCancelText, redCancelText, greenCancelText, leftCancelText}) {
    cancel->SetText(caption(_parameter->cancelText, "id_uppercase_no"));
  }
  titleText->SetText(_parameter->title);
  contentText->SetText(_parameter->content);
  contentText->SetAlignment(_parameter->contentTextAnchor);
}

void MessageBoxTwoMediator::Answer(Delegate<void()> callback, bool isConfirmed) {
  const int runtimeId = RuntimeId;  // the callback may close everything
  callback();
  UIManager::Instance().Close(runtimeId, std::make_shared<CloseParameter>(isConfirmed));
}

void MessageBoxTwoMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  const auto answer = std::dynamic_pointer_cast<CloseParameter>(parameter);
  std::exchange(_parameter->onPopupCloseCallback, {})(answer && answer->confirm);
}

void MessageBoxTwoTopmostMediator::Describe(WindowDescription<Self>& window) {
  window.Base<MessageBoxTwoMediator>().Layer(UIMediatorType::TopMostHud).Priority(10000);
}

void MessageBoxMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample(&SamplePlain);
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);
}

void MessageBoxMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  if (const auto given = std::dynamic_pointer_cast<Parameter>(parameter)) {
    titleText->SetText(given->Title);
    contentText->SetText(given->Content);
    _closeCallback = given->CloseCallback;
  }
}

void MessageBoxMediator::OnClosePressed() {
  const int runtimeId = RuntimeId;
  std::exchange(_closeCallback, {})();
  UIManager::Instance().Close(runtimeId);
}
