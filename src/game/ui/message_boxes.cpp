// Texts, layouts and answers of the message boxes.
#include "game/ui/message_boxes.h"

#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "util/localization/i18n.h"

REGISTER_WINDOW(MessageBoxOneMediator);
REGISTER_WINDOW(MessageBoxOneTopmostMediator);
REGISTER_WINDOW(MessageBoxTwoMediator);
REGISTER_WINDOW(MessageBoxTwoTopmostMediator);
REGISTER_WINDOW(MessageBoxMediator);

namespace {

constexpr float BoxWidth = 640;
constexpr float ContentHeight = 150;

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
  window.Layer(UIMediatorType::Popup).Priority(5000).Size(BoxWidth, 0).Sample(&SampleOne);
  window.Bind(FIELD(titleText), "p_text_title");
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Bind(FIELD(contentText), "p_text_content").Size(BoxWidth - 80, ContentHeight);
  window.Bind(FIELD(greenConfirmBtn), "p_btn_confirm").Click(&Self::OnConfirmBtn);
  window.Bind(FIELD(buttonText), "p_text_confirm").In("p_btn_confirm").Label("id_uppercase_confirm");
  window.Bind(FIELD(greenProConfirmBtn), "p_btn_confirm_pro").Click(&Self::OnConfirmBtn).Optional().Hidden();
  window.Bind(FIELD(proButtonText), "p_text_confirm_pro")
      .In("p_btn_confirm_pro")
      .Label("id_uppercase_confirm")
      .Optional();
}

void MessageBoxOneMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    return;
  }
  greenConfirmBtn->Object().SetActive(!given->IsProBtn);
  if (greenProConfirmBtn) {
    greenProConfirmBtn->Object().SetActive(given->IsProBtn);
  }
  titleText->SetText(given->Title);
  contentText->SetText(given->Content);
  if (!given->ButtonText.empty()) {
    buttonText->SetText(given->ButtonText);
    if (proButtonText) {
      proButtonText->SetText(given->ButtonText);
    }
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
  window.Layer(UIMediatorType::Popup).Priority(5000).Size(BoxWidth, 346).Sample(&SampleTwo);
  window.Bind(FIELD(titleText), "p_text_title");
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Bind(FIELD(contentText), "p_text_content").Size(BoxWidth - 80, ContentHeight);

  window.Bind(FIELD(caseA), "p_group_confirm_green").Hidden();
  window.Bind(FIELD(redCancelBtn), "p_btn_cancel_red")
      .In("p_group_confirm_green")
      .Click(&Self::OnCancelPressed);
  window.Bind(FIELD(redCancelText), "p_text_cancel_red").In("p_btn_cancel_red");
  window.Bind(FIELD(greenConfirmBtn), "p_btn_confirm_green")
      .In("p_group_confirm_green")
      .Click(&Self::OnConfirmPressed);
  window.Bind(FIELD(greenConfirmText), "p_text_confirm_green").In("p_btn_confirm_green");

  window.Bind(FIELD(caseB), "p_group_cancel_green").Hidden();
  window.Bind(FIELD(greenCancelBtn), "p_btn_cancel_green")
      .In("p_group_cancel_green")
      .Click(&Self::OnCancelPressed);
  window.Bind(FIELD(greenCancelText), "p_text_cancel_green").In("p_btn_cancel_green");
  window.Bind(FIELD(redConfirmBtn), "p_btn_confirm_red")
      .In("p_group_cancel_green")
      .Click(&Self::OnConfirmPressed);
  window.Bind(FIELD(redConfirmText), "p_text_confirm_red").In("p_btn_confirm_red");

  window.Bind(FIELD(caseC), "p_group_normal").Hidden();
  window.Bind(FIELD(yellowCancel), "p_btn_cancel_yellow").In("p_group_normal").Click(&Self::OnCancelPressed);
  window.Bind(FIELD(yellowCancelText), "p_text_cancel_yellow").In("p_btn_cancel_yellow");
  window.Bind(FIELD(greenNormalBtn), "p_btn_confirm_normal")
      .In("p_group_normal")
      .Click(&Self::OnConfirmPressed);
  window.Bind(FIELD(greenNormalText), "p_text_confirm_normal").In("p_btn_confirm_normal");

  window.Bind(FIELD(caseD), "p_group_confirm_right").Hidden();
  window.Bind(FIELD(dCancel), "p_btn_cancel_left").In("p_group_confirm_right").Click(&Self::OnCancelPressed);
  window.Bind(FIELD(leftCancelText), "p_text_cancel_left").In("p_btn_cancel_left");
  window.Bind(FIELD(dNormalBtn), "p_btn_confirm_right")
      .In("p_group_confirm_right")
      .Click(&Self::OnConfirmPressed);
  window.Bind(FIELD(rightConfim), "p_text_confirm_right").In("p_btn_confirm_right");
}

void MessageBoxTwoMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_parameter) {
    _parameter = std::make_shared<Parameter>();
  }
  struct Layout {
    Ref<engine::SceneObject> group;
    Ref<engine::Text> confirm;
    Ref<engine::Text> cancel;
  };
  const Layout layouts[] = {{caseC, greenNormalText, yellowCancelText},
                            {caseA, greenConfirmText, redCancelText},
                            {caseB, redConfirmText, greenCancelText},
                            {caseD, rightConfim, leftCancelText}};
  for (size_t i = 0; i < std::size(layouts); ++i) {
    const Layout& layout = layouts[i];
    const bool isShown = i == static_cast<size_t>(_parameter->buttonState);
    layout.group->SetActive(isShown);
    if (isShown) {
      const auto label = [](const std::string& text, const char* standard) {
        return text.empty() ? Utils::I18N(standard) : text;
      };
      layout.confirm->SetText(label(_parameter->confirmText, "id_uppercase_yes"));
      layout.cancel->SetText(label(_parameter->cancelText, "id_uppercase_no"));
    }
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
  window.Layer(UIMediatorType::Popup).Priority(5000).Size(BoxWidth, 0).Sample(&SamplePlain);
  window.Bind(FIELD(titleText), "p_text_title");
  window.Bind(FIELD(closeBtn), "p_btn_close").Click(&Self::OnClosePressed);
  window.Bind(FIELD(contentText), "p_text_content").Size(BoxWidth - 80, ContentHeight);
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
