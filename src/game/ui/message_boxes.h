// The boxes through which every feature tells the player something or asks for a confirmation.
//
//   auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
//   box->title = Utils::I18N("id_uppercase_notice");
//   box->confirmCallback = [] { ... };
//   UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
#pragma once

#include <memory>
#include <string>

#include "base/delegate.h"
#include "engine/text/text_generator.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

/// One button. Whatever closes the box calls CloseCallback.
class MessageBoxOneMediator : public UIMediator {
 public:
  using Self = MessageBoxOneMediator;

  class Parameter : public UIParameter {
   public:
    std::string Title;
    std::string Content;
    std::string ButtonText;  // empty: the template's own
    Delegate<void()> CloseCallback;
    Delegate<void()> ConfirmCallback;
    bool IsProBtn = false;  // the second style of the button
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnConfirmBtn();
  void OnClosePressed();

  Ref<engine::Text> titleText;
  Ref<engine::Text> contentText;
  Ref<engine::Text> buttonText;
  Ref<engine::Text> proButtonText;
  Ref<engine::Button> closeBtn;
  Ref<engine::Button> greenConfirmBtn;
  Ref<engine::Button> greenProConfirmBtn;
  Delegate<void()> _confirmCallback;
  Delegate<void()> _closeCallback;
};

/// The same above every other window.
class MessageBoxOneTopmostMediator : public MessageBoxOneMediator {
 public:
  using Self = MessageBoxOneTopmostMediator;
  static void Describe(WindowDescription<Self>& window);
};

enum class MessageBoxButtonState { none = 0, confirmGreen = 1, cancelGreen = 2, lcancelRConfirm = 3 };

/// Two buttons, in one of four layouts.
class MessageBoxTwoMediator : public UIMediator {
 public:
  using Self = MessageBoxTwoMediator;

  class Parameter : public UIParameter {
   public:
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
  class CloseParameter : public UIParameter {
   public:
    explicit CloseParameter(bool isConfirmed) : confirm(isConfirmed) {}
    bool confirm;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnConfirmPressed() { Answer(_parameter->confirmCallback, true); }
  void OnCancelPressed() { Answer(_parameter->cancelCallback, false); }
  void OnClosePressed() { Answer(_parameter->closeCallback, false); }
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

  std::shared_ptr<Parameter> _parameter;
};

/// The same above every other window.
class MessageBoxTwoTopmostMediator : public MessageBoxTwoMediator {
 public:
  using Self = MessageBoxTwoTopmostMediator;
  static void Describe(WindowDescription<Self>& window);
};

/// Only a close button.
class MessageBoxMediator : public UIMediator {
 public:
  using Self = MessageBoxMediator;

  class Parameter : public UIParameter {
   public:
    std::string Title;
    std::string Content;
    Delegate<void()> CloseCallback;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnClosePressed();

  Ref<engine::Text> titleText;
  Ref<engine::Text> contentText;
  Ref<engine::Button> closeBtn;
  Delegate<void()> _closeCallback;
};
