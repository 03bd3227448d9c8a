// HelpBoxMediator: a title and an explanation from the help table. HelpButton: opens it, on any button of a
// window.
//
//   _help->SetHelpId("help_hero");         // or the setting "helpId" in the window's template
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/window_description.h"

struct HelpBoxParameter {
  std::string helpId;
};

class HelpBoxMediator : public Window<HelpBoxParameter> {
 public:
  using Self = HelpBoxMediator;
  static void Describe(WindowDescription<Self>& window);

  Delegate<void()> onCloseBtn;

 private:
  void OnOpen(const HelpBoxParameter& given) override;
  void OnClosePressed();

  Ref<engine::Text> _TitleLabel;
  Ref<engine::Text> _ContentLabel;
  Ref<engine::Button> _CloseButton;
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
