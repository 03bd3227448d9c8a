// Texts, layouts and answers of the message boxes.
#include "game/ui/message_boxes.h"

#include "game/ui/kit.h"

// Shows notices and questions in boxes with one button, two buttons or only a close button.
// Describe lays out the widgets, OnOpen fills them from the parameter the box was opened with, and
// a press runs its callback and then closes the box by its runtime id. Callbacks that belong to
// the closing itself run in OnClose, so they also cover a box that is closed from elsewhere. The
// topmost variants inherit all this and change the layer and the priority, one of them the back
// key too.
constexpr int ContentLines = 4;

class MessageBoxOneMediator : public Window<std::optional<MessageBoxOneParameter>> {
 public:
  using Self = MessageBoxOneMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MessageBoxOneParameter& given) override;
  // Runs however the box is closed, after a confirm too. The exchange empties the callback before
  // calling it, so it can't run a second time.
  void OnClose() override { std::exchange(Given().CloseCallback, {})(); }
  void OnConfirmBtn();

  Ref<engine::Text> titleText;
  Ref<engine::Text> contentText;
  Ref<engine::Text> buttonText;
  Ref<engine::Text> proButtonText;
  Ref<engine::Button> closeBtn;
  Ref<engine::Button> greenConfirmBtn;
  Ref<engine::Button> greenProConfirmBtn;
};

class MessageBoxOneTopmostMediator : public MessageBoxOneMediator {
 public:
  using Self = MessageBoxOneTopmostMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Base<MessageBoxOneMediator>().Layer(UIMediatorType::SystemMsg).Priority(10000);
  }
  /// The back key can't close it, and would close what lies below.
  bool IsPreventESC() override { return true; }
};

// Holds a separate pair of buttons for each MessageBoxButtonState, of which OnOpen shows one. The
// letters don't follow the order of the enum: caseC belongs to none, caseA to confirmGreen, caseB
// to cancelGreen and caseD to lcancelRConfirm.
class MessageBoxTwoMediator : public Window<std::optional<MessageBoxTwoParameter>> {
 public:
  using Self = MessageBoxTwoMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Carries the player's answer from Answer through the UIManager to OnClose.
  struct CloseParameter {
    bool confirm = false;
  };

  void OnOpen(const MessageBoxTwoParameter& given) override;
  void OnClose(const UIManager::Parameter& parameter) override;
  void OnConfirmPressed() { Answer(Given().confirmCallback, true); }
  void OnCancelPressed() { Answer(Given().cancelCallback, false); }
  // Closing with this button isn't a cancel: it runs closeCallback instead of cancelCallback.
  // onPopupCloseCallback gets false in both cases.
  void OnClosePressed() { Answer(Given().closeCallback, false); }
  void Answer(Delegate<void()> callback, bool isConfirmed);

  Ref<engine::Text> titleText;
  Ref<engine::Text> contentText;
  Ref<engine::Button> closeBtn;

  Ref<engine::SceneObject> caseA;
  Ref<engine::Button> greenConfirmBtn;
  Ref<engine::Text> greenConfirmText;
  Ref<engine::Button> redCancelBtn;
  Ref<engine::Text> redCancelText;

  Ref<engine::SceneObject> caseB;
  Ref<engine::Button> redConfirmBtn;
  Ref<engine::Text> redConfirmText;
  Ref<engine::Button> greenCancelBtn;
  Ref<engine::Text> greenCancelText;

  Ref<engine::SceneObject> caseC;
  Ref<engine::Button> greenNormalBtn;
  Ref<engine::Text> greenNormalText;
  Ref<engine::Button> yellowCancel;
  Ref<engine::Text> yellowCancelText;

  Ref<engine::SceneObject> caseD;
  Ref<engine::Button> dNormalBtn;
  Ref<engine::Text> rightConfim;
  Ref<engine::Button> dCancel;
  Ref<engine::Text> leftCancelText;
};

class MessageBoxTwoTopmostMediator : public MessageBoxTwoMediator {
 public:
  using Self = MessageBoxTwoTopmostMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Base<MessageBoxTwoMediator>().Layer(UIMediatorType::TopMostHud).Priority(10000);
  }
};

class MessageBoxMediator : public Window<std::optional<MessageBoxParameter>> {
 public:
  using Self = MessageBoxMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MessageBoxParameter& given) override;
  void OnClosePressed();

  Ref<engine::Text> titleText;
  Ref<engine::Text> contentText;
  Ref<engine::Button> closeBtn;
};

REGISTER_WINDOW(MessageBoxOneMediator);
REGISTER_WINDOW(MessageBoxOneTopmostMediator);
REGISTER_WINDOW(MessageBoxTwoMediator);
REGISTER_WINDOW(MessageBoxTwoTopmostMediator);
REGISTER_WINDOW(MessageBoxMediator);

void MessageBoxOneMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample([] {
    return MessageBoxOneParameter{
        .Title = "CONNECTION LOST",
        .Content = "The network can't be reached. Please check the connection and try again.",
        .ButtonText = "RECONNECT"};
  });
  window.CloseButton(BIND(closeBtn, "p_btn_close"), &Self::CloseSelf);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);
  Pane foot = window.Foot();
  foot.Button(BIND(greenConfirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmBtn)
      .Green()
      .Caption(BIND(buttonText, "p_text_confirm"));
  // The second style shares its handler with the first and differs only in look. It starts hidden,
  // and OnOpen decides which of the two is seen.
  foot.Button(BIND(greenProConfirmBtn, "p_btn_confirm_pro"), "id_uppercase_confirm", &Self::OnConfirmBtn)
      .Yellow()
      .Hidden()
      .Caption(BIND(proButtonText, "p_text_confirm_pro"));
}

void MessageBoxOneMediator::OnOpen(const MessageBoxOneParameter& given) {
  // The two calls use opposite conditions, so there is one confirm button at a time.
  SetVisible(greenConfirmBtn, !given.IsProBtn);
  SetVisible(greenProConfirmBtn, given.IsProBtn);
  titleText->SetText(given.Title);
  contentText->SetText(given.Content);
  // An empty text keeps the captions that Describe gave the buttons. Otherwise both are set, the
  // hidden one too, so this doesn't depend on IsProBtn.
  if (!given.ButtonText.empty()) {
    buttonText->SetText(given.ButtonText);
    proButtonText->SetText(given.ButtonText);
  }
}

void MessageBoxOneMediator::OnConfirmBtn() {
  const int runtimeId = RuntimeId;  // the callback may close everything
  // The confirm comes first; closing the box then leads to OnClose and its CloseCallback. A
  // confirm therefore runs both callbacks, in this order.
  std::exchange(Given().ConfirmCallback, {})();
  UIManager::Instance().Close(runtimeId);
}

void MessageBoxTwoMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample([] {
    return MessageBoxTwoParameter{.title = "NOTICE",
                                  .content = "Finish the construction now for 120 diamonds?",
                                  .confirmText = "FINISH",
                                  .cancelText = "LATER"};
  });
  window.CloseButton(BIND(closeBtn, "p_btn_close"), &Self::OnClosePressed);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);

  Pane foot = window.Foot();
  // Adds one button to a layout. The caption key is empty because OnOpen writes the texts.
  const auto answer = [](Pane row, Binding button, Binding caption, const char* color,
                         OwnerMethod<> onClick) {
    row.Button(std::move(button), "", onClick).On(color).Caption(std::move(caption));
  };
  // In each of the four rows the cancel button is added before the confirm button. The rows differ
  // in their colours: the first has a yellow cancel, the second a red one, the third a green one
  // next to a red confirm, and the last a blue one.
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

void MessageBoxTwoMediator::OnOpen(const MessageBoxTwoParameter& given) {
  // The four conditions exclude each other, so two layouts can't be visible together.
  SetVisible(caseC, given.buttonState == MessageBoxButtonState::none);
  SetVisible(caseA, given.buttonState == MessageBoxButtonState::confirmGreen);
  SetVisible(caseB, given.buttonState == MessageBoxButtonState::cancelGreen);
  SetVisible(caseD, given.buttonState == MessageBoxButtonState::lcancelRConfirm);
  // Uses the caller's text, or the translated standard when it is empty: a cancelText of "LATER"
  // stays, while an empty one becomes id_uppercase_no.
  const auto caption = [](const std::string& text, const char* standard) {
    return text.empty() ? Utils::I18N(standard) : text;
  };
  // Fills the captions of all layouts, hidden ones included. A new layout needs its texts added to
  // this list and to the one for cancel, or its buttons stay without a caption.
  for (const auto& confirm : {greenNormalText, greenConfirmText, redConfirmText, rightConfim}) {
    confirm->SetText(caption(given.confirmText, "id_uppercase_yes"));
  }
  for (const auto& cancel : {yellowCancelText, redCancelText, greenCancelText, leftCancelText}) {
    cancel->SetText(caption(given.cancelText, "id_uppercase_no"));
  }
  titleText->SetText(given.title);
  contentText->SetText(given.content);
  contentText->SetAlignment(given.contentTextAnchor);
}

// The common way out for all three buttons. The callback is taken by value, so it doesn't depend
// on the box's parameter while it runs. The answer is sent along with the close, and OnClose
// reports it after the callback has returned.
void MessageBoxTwoMediator::Answer(Delegate<void()> callback, bool isConfirmed) {
  const int runtimeId = RuntimeId;  // the callback may close everything
  callback();
  UIManager::Instance().Close(runtimeId, AsParameter(CloseParameter{isConfirmed}));
}

void MessageBoxTwoMediator::OnClose(const UIManager::Parameter& parameter) {
  // A box closed without an answer brings no CloseParameter; the cast then gives null and the
  // callback hears false. Only a confirm leads to true.
  const auto answer = std::dynamic_pointer_cast<CloseParameter>(parameter);
  std::exchange(Given().onPopupCloseCallback, {})(answer && answer->confirm);
}

void MessageBoxMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Priority(5000).Title(BIND(titleText, "p_text_title")).Sample([] {
    return MessageBoxParameter{.Title = "NOTICE",
                               .Content = "Your alliance has moved its fortress to the northern hills."};
  });
  window.CloseButton(BIND(closeBtn, "p_btn_close"), &Self::OnClosePressed);
  window.Paragraph(BIND(contentText, "p_text_content")).Centered().Lines(ContentLines);
}

void MessageBoxMediator::OnOpen(const MessageBoxParameter& given) {
  titleText->SetText(given.Title);
  contentText->SetText(given.Content);
}

// Here CloseCallback belongs to the button, unlike in the one-button box, where OnClose calls it:
// closing this box from elsewhere doesn't run it. The id is copied first because the callback may
// itself close the box.
void MessageBoxMediator::OnClosePressed() {
  const int runtimeId = RuntimeId;
  std::exchange(Given().CloseCallback, {})();
  UIManager::Instance().Close(runtimeId);
}
