// Help, from its table into the box.
#include "game/ui/windows/help_box.h"

#include <algorithm>

#include "data/config/common.h"
#include "data/config/config_refer.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "util/localization/i18n.h"

REGISTER_WINDOW(HelpBoxMediator);
REGISTER_COMPONENT(HelpButton);

void HelpBoxMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(760, 560);
  window.Bind(FIELD(_TitleLabel), "p_text_title");
  window.Bind(FIELD(_CloseButton), "p_btn_close").Click(&Self::OnClosePressed);
  window.Bind(FIELD(_scrollRect), "p_scroll").Optional();
  window.Bind(FIELD(_ContentLabel), "p_text_content").In("p_scroll");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->helpId = "help_hero";
    return parameter;
  });
}

void HelpBoxMediator::Bind() {
  if (!initialized) {
    UIMediator::Bind();
    originalPosY = _ContentLabel->Get<engine::RectTransform>()->AnchoredPosition().y;
  }
}

void HelpBoxMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    return;
  }
  if (const auto* row = ConfigRefer::HelpInsideConfig().Find(given->helpId)) {
    _TitleLabel->SetText(Utils::I18N(row->Title));
    _ContentLabel->SetText(Utils::I18N(row->Description));
  }
  Reposition();
}

void HelpBoxMediator::Reposition() {
  engine::Layout::RebuildNow(*Get<engine::RectTransform>());
  auto& label = *_ContentLabel->Get<engine::RectTransform>();
  const float needed = _ContentLabel->PreferredHeight();
  const float shown = label.Parent()->Get<engine::RectTransform>()->Size().y;
  const bool fits = needed < shown;
  label.SetAnchoredPosition({label.AnchoredPosition().x, originalPosY - (fits ? (shown - needed) / 2 : 0)});
  if (_scrollRect) {
    _scrollRect->SetEnabled(!fits);
  }
}

void HelpBoxMediator::OnClosePressed() {
  if (onCloseBtn) {
    onCloseBtn();
  }
  CloseSelf();
}

void HelpButton::Describe(engine::ComponentDescription<HelpButton>& type) {
  type.Field("helpId", &HelpButton::helpId);
}

void HelpButton::OnAwake() {
  if (auto* button = Get<engine::Button>()) {
    button->onClick.Add(To<&HelpButton::OnClick>(this));
  }
}

void HelpButton::OnClick() {
  if (helpId.empty()) {
    return;
  }
  constexpr const char* kSpace = " \t\r\n";
  const size_t begin = std::min(helpId.find_first_not_of(kSpace), helpId.size());
  const auto parameter = std::make_shared<HelpBoxMediator::Parameter>();
  parameter->helpId = helpId.substr(begin, helpId.find_last_not_of(kSpace) + 1 - begin);
  UIManager::Instance().Open(UINameConstant::HelpBoxMediator, parameter);
}
