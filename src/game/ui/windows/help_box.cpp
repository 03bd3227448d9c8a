// Help, from its table into the box.
#include "game/ui/windows/help_box.h"

#include "data/config/common.h"
#include "framework/ui/ui_events.h"
#include "game/ui/kit.h"

// Opens a box with a title and an explanation found by a help id, from a button that carries this
// id. HelpButton attaches itself to the Button on its own object when it awakes, and a click opens
// the box with the trimmed id.
REGISTER_WINDOW(HelpBoxMediator);
REGISTER_COMPONENT(HelpButton);

/// A text that fits stands in the middle; a longer one scrolls.
void HelpBoxMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_TitleLabel, "p_text_title")).Size(760, 0).Sample([] {
    return HelpBoxParameter{.helpId = "help_hero"};
  });
  window.CloseButton(BIND(_CloseButton, "p_btn_close"), &Self::OnClosePressed);
  window.Card().Paragraph(BIND(_ContentLabel, "p_text_content")).AlignLeft();
}

void HelpBoxMediator::OnOpen(const HelpBoxParameter& given) {
  if (const auto* row = ConfigRefer::HelpInsideConfig().Find(given.helpId)) {
    _TitleLabel->SetText(Utils::I18N(row->Title));
    _ContentLabel->SetText(Utils::I18N(row->Description));
  }
}

void HelpBoxMediator::OnClosePressed() {
  // The callback is optional and runs before the window closes.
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
  // Raised before the id is checked, so a button without help still reports its click.
  RaiseEvent(UIButtonClickEvent());
  if (helpId.empty()) {
    return;
  }
  constexpr const char* Space = " \t\r\n";
  // For " help_hero " begin is 1 and the last letter is at 9, so 9 + 1 - 1 = 9 characters remain.
  // If the id is all blanks, min turns npos into the size, which substr accepts, and the result is
  // empty.
  const size_t begin = std::min(helpId.find_first_not_of(Space), helpId.size());
  Open<HelpBoxMediator>({.helpId = helpId.substr(begin, helpId.find_last_not_of(Space) + 1 - begin)});
}
