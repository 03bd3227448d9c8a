// GuideUIButtonElement: points at any button, in whatever scene it is.
//
//   auto way = std::make_shared<GuideUIButtonElement>();
//   way->SetData(UINameConstant::HudLowerRightMediator, "p_btn_alliance");  // without: what its row names
//   ModuleRefer::GuideModule().Execute(way);
#pragma once

#include <string>
#include <utility>

#include "data/config/dialog.h"
#include "game/features/guidance/guide/guide_element.h"

class GuideUIButtonElement : public GuideElement {
 public:
  void SetData(std::string mediatorName, std::string buttonName) {
    _mediatorName = std::move(mediatorName);
    _buttonName = std::move(buttonName);
  }

 protected:
  const std::string& MediatorName() const {
    return _mediatorName.empty() ? Cell().MediatorName() : _mediatorName;
  }
  const std::string& ButtonName() const { return _buttonName.empty() ? Cell().ButtonName() : _buttonName; }

  bool NeedEnterCity() const override { return false; }
  void SetupSteps() override {
    if (!ButtonName().empty()) {
      AddHud(MediatorName(), ButtonName()).autoClose = true;
    }
  }

 private:
  std::string _mediatorName;
  std::string _buttonName;
};
