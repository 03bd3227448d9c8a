// The user agreement, and the two texts that it links to.
#pragma once

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/startup/text_window.h"

// Declares the agreement window, with handlers for its service, policy and confirm buttons, and a
// detail window for one text. The detail window uses the parameter type of TextUIMediator, so the
// same kind of data can open either.
class UserAgreementUIMediator : public UIMediator {
 public:
  using Self = UserAgreementUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  // The detail window has no such override, so it keeps whatever UIMediator does by default.
  bool IsPreventESC() override { return true; }
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnService();
  void OnPolicy();
  void OnConfirm();

  Ref<engine::Text> _titleText;
  Ref<engine::Text> _descriptionText;
  Ref<engine::Button> _serviceButton;
  Ref<engine::Text> _serviceText;
  Ref<engine::Button> _policyButton;
  Ref<engine::Text> _policyText;
  Ref<engine::Button> _confirmButton;
  Ref<engine::Text> _confirmText;
};

class UserAgreementDetailUIMediator : public UIMediator {
 public:
  using Self = UserAgreementDetailUIMediator;

  using Parameter = TextUIMediator::Parameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _content;
  // Shared, so the parameter lives as long as the window holds it, whatever the opener does with
  // its own pointer.
  std::shared_ptr<Parameter> _param;
};
