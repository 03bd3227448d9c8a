// HelpBoxMediator: a title and an explanation from the help table. HelpButton: opens it, on any button of a
// window.
//
//   _help->SetHelpId("help_hero");         // or the setting "helpId" in the window's template
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

class HelpBoxMediator : public UIMediator {
 public:
  using Self = HelpBoxMediator;

  class Parameter : public UIParameter {
   public:
    std::string helpId;
  };

  Delegate<void()> onCloseBtn;

  void Bind() override;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  /// A text that fits stands in the middle and can't be scrolled.
  void Reposition();
  void OnClosePressed();

  Ref<engine::Text> _TitleLabel;
  Ref<engine::Text> _ContentLabel;
  Ref<engine::Button> _CloseButton;
  Ref<engine::ScrollView> _scrollRect;
  float originalPosY = 0;
};

class HelpButton : public engine::Component {
 public:
  void SetHelpId(std::string id) { helpId = std::move(id); }

  void OnAwake() override;
  static void Describe(engine::ComponentDescription<HelpButton>& type);

 private:
  void OnClick();

  std::string helpId;
};
