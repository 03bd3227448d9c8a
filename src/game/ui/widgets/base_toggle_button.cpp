// The two looks of a tab.
#include "game/ui/widgets/base_toggle_button.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(BaseToggleButton);

void BaseToggleButton::Describe(WindowDescription<Self>& part) {
  part.Size(0, 56);
  Pane looks = part.Stack().Centered();
  // Has no binding and is never hidden; the selected cover is laid over it.
  looks.Cover({}, "sp_tab_off");
  looks.Text(BIND(normaltext, "p_text_normal")).Light();
  looks.Cover(BIND(select1, "p_selected"), "sp_tab_on");
  looks.Text(BIND(select2, "p_text_selected"));
}

void BaseToggleButton::SetButtonLabel(std::string_view label) {
  // Both texts get the label now, because SetSelected just swaps which one is visible and copies
  // nothing.
  normaltext->SetText(label);
  select2->SetText(label);
}

void BaseToggleButton::SetSelected(bool selected) {
  // The base class must learn the state too, beside the change of looks.
  ToggleButton::SetSelected(selected);
  BrimUtils::SetVisible(normaltext, !selected);
  BrimUtils::SetVisible(select1, selected);
  BrimUtils::SetVisible(select2, selected);
}
