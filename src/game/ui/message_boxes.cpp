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
  window.Bind(FIELD(greenProConfirmBtn), "p_btn_confirm_pro")
      .Click(&Self::OnConfirmBtn)
      .Sprite("sp_btn_yellow")
      .Optional()
      .Hidden();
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

  std::string layout;
  const auto begin = [&](auto group, const char* groupField, const std::string& name) {
    layout = "p_group_" + name;
    window.Bind(group, groupField, layout).Hidden();
  };
  const auto answer = [&](auto button, const char* buttonField, auto label, const char* labelField,
                          const std::string& name, const std::string& color) {
    window.Bind(button, buttonField, "p_btn_" + name)
        .In(layout)
        .Sprite("sp_btn_" + color)
        .Click(name.starts_with("confirm") ? &Self::OnConfirmPressed : &Self::OnCancelPressed);
    window.Bind(label, labelField, "p_text_" + name).In("p_btn_" + name);
  };
  begin(FIELD(caseA), "confirm_green");
  answer(FIELD(redCancelBtn), FIELD(redCancelText), "cancel_red", "red");
  answer(FIELD(greenConfirmBtn), FIELD(greenConfirmText), "confirm_green", "green");
  begin(FIELD(caseB), "cancel_green");
  answer(FIELD(greenCancelBtn), FIELD(greenCancelText), "cancel_green", "green");
  answer(FIELD(redConfirmBtn), FIELD(redConfirmText), "confirm_red", "red");
  begin(FIELD(caseC), "normal");
  answer(FIELD(yellowCancel), FIELD(yellowCancelText), "cancel_yellow", "yellow");
  answer(FIELD(greenNormalBtn), FIELD(greenNormalText), "confirm_normal", "green");
  begin(FIELD(caseD), "confirm_right");
  answer(FIELD(dCancel), FIELD(leftCancelText), "cancel_left", "blue");
  answer(FIELD(dNormalBtn), FIELD(rightConfim), "confirm_right", "green");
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
